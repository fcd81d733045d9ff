/*
 * Shows one broadcast at a time in a card and goes on to the next by a timer. `fillData` takes the
 * list and shows its first item; each tick calls `next`, which adds the coming lines with
 * `addLines`, moves old and new together, and later removes the old. `m_at` and `m_shown` name the
 * current item and its views, and both change as the move begins. The timer rests while the row is
 * out of sight or the page or tab is not in front.
 */
#include "game_hall/rooms/PromotionBroadcastPresent.h"

#include "foundation/color/palette.h"
#include "foundation/page/AppBridge.h"
#include "foundation/widgets/safeClick.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/LastTap.h"

namespace kx::hall {
namespace {

// One change takes 0.6 to move and 0.3 to settle, well within the 5 seconds between ticks. Keep it
// so, or two changes would overlap.
constexpr double ChangeTime = 5, MoveTime = 0.6, FadeTime = 0.5, SettleTime = 0.3, Overshoot = 1.1;
constexpr int FriendTab = 2;

}  // namespace

// `m_timer` takes its loop from `m_hall`, so `m_hall` has to stay declared above it.
PromotionBroadcastPresent::PromotionBroadcastPresent(HostView& cell, const ListPlace& place)
    : m_hall(place.hall), m_timer(m_hall.host().loop, ChangeTime) {
  HostView& box = cell.add<HostView>().left(15).right(15).top(5).bottom(10);
  m_card = box.add<HostView>().fill().corner(10).clip();
  m_card->background(Gradient{{Color{238, 227, 255}, Color{250, 247, 255}}}).onTap([this] {
    safeClick(m_hall.page(), *m_card);
    // The item is looked up at the tap, not when the card is built. During a move this is already
    // the coming one.
    m_hall.open(m_list[m_at]["gotoUrl"].text());
  });
  // Both windows clip, so lines waiting below or gone above are not seen. Their heights, 23 and
  // 18, are the distances that `next` moves the lines.
  m_messages = m_card->add<HostView>().height(23).left(78).right(80).top(14).clip();
  m_names = m_card->add<HostView>().height(18).left(78).right(80).top(41).clip();
  HostLabel& more =
      box.add<HostLabel>().text("更多").font(16, Weight::Bold).color(Ink).align(Align::Center).size(58, 30);
  more.corner(15).background(white()).right(15).centerY().onTap([this, &more] {
    safeClick(m_hall.page(), more);
    m_hall.gotoPage("WolfPromotionBroadcastListPage");
  });

  // Nobody looks while another page or tab is in front.
  HostEventChannel& events = m_hall.host().events;
  events.on("NTF_KX_HALL_HOMEPAGE_DISAPPEAR", m_life, [this](const Value&) { m_timer.stop(); });
  for (const std::string_view event : {"NTF_KX_HALL_HOMEPAGE_APPEAR", "NTF_KX_HALL_HOMEPAGE_ENTRY_TAB_INDEX"}) {
    events.on(event, m_life, [this](const Value&) {
      // The page may return with another tab in front, or the tab may change with this row
      // scrolled away, so both conditions are needed.
      const bool isSeen = m_isInSight && m_hall.known.tab == FriendTab;
      if (isSeen) return resumeTimer();
      m_timer.stop();
    });
  }
}

// The list of the row is the same one until new broadcasts have come.
void PromotionBroadcastPresent::fillData(const Value& row) {
  if (row["list"] == m_list) return;
  m_list = row["list"];
  m_at = 0;
  for (const Ref<HostView>& window : {m_messages, m_names}) window->removeAll();
  // The avatar lies in the card itself, not in one of the windows, so emptying those does not
  // remove it. Before the first filling there is none.
  if (m_shown.avatar) m_shown.avatar->removeFromParent();
  m_shown = addLines(m_list[0]);
  resumeTimer();
}

PromotionBroadcastPresent::Lines PromotionBroadcastPresent::addLines(const Value& item) {
  m_hall.host().lastTap.guard(*m_card, item["gotoUrl"].text());
  AvatarView& avatar = m_card->add<AvatarView>(55).left(10).top(9);
  avatar.avatar(m_hall.app().pictureUrl(item["avatar"].text())).gender(item["sex"]).picture().border(1.375, white());
  HostLabel& message =
      m_messages->add<HostLabel>().text(item["message"].text()).font(16, Weight::Bold).color(Ink).left(0).right(0);
  HostLinearLayout& name =
      m_names->add<HostLinearLayout>().across().gap(4).left(0).top(0).contentGravity({.y = Align::Center});
  // Margins of 15 twice, the window's 78 and 80, the gap of 4 and the mark of 46 make 238. A long
  // name thus leaves the mark visible; at a width of 390 it gets 152.
  name.add<HostLabel>().text(item["nickname"].text()).font(12).color(Ink.withAlpha(0.5)).maxWidth(m_hall.width() - 238);
  HostLabel& mark =
      name.add<HostLabel>().text("寻人广播").font(8, Weight::Semibold).color(white()).align(Align::Center);
  mark.size(46, 12).corner(6).background(Color{150, 110, 255});
  return {avatar, message, name};
}

void PromotionBroadcastPresent::resumeTimer() {
  // Several callers may come one after another; stopping first leaves one timer running with its
  // full time ahead. A single broadcast has nothing to change to.
  m_timer.stop();
  if (m_list.size() > 1) m_timer.start([this] { next(); });
}

void PromotionBroadcastPresent::next() {
  PageHost& page = m_hall.page();
  // After the last item comes the first again: of three, place 2 is followed by 0.
  m_at = (m_at + 1) % m_list.size();
  const Lines gone = m_shown, come = addLines(m_list[m_at]);
  m_shown = come;
  // The old line leaves upwards by its window's height while the new one rises from the same
  // distance below.
  const auto moveUp = [&page](HostView& out, HostView& in, double height) {
    page.animate(out).y(0, -height).alpha(1, 0).seconds(MoveTime).start();
    page.animate(in).y(height, 0).alpha(0, 1).seconds(MoveTime).start();
  };
  // Nobody can read it before it is half there.
  page.after(MoveTime / 2, m_life,
             [this] { m_hall.host().lastTap.guard(*m_card, "seen " + m_list[m_at]["gotoUrl"].text()); });
  moveUp(*gone.message, *come.message, 23);
  moveUp(*gone.name, *come.name, 18);
  page.animate(*gone.avatar).alpha(1, 0).seconds(FadeTime).curve(Curve::Linear).start();
  // The avatars do not slide: the old one fades where it is, and the new one grows to 1.1 before
  // the last step below brings it back to 1.
  page.animate(*come.avatar).alpha(0, 1).scale(0, Overshoot).seconds(MoveTime).curve(Curve::Linear).start();
  // By now the old avatar's fade of 0.5 is over. The views are captured as they were, since
  // `m_shown` may be others by then.
  page.after(MoveTime, m_life, [&page, gone, come] {
    for (const Ref<HostView>& view :
         {Ref<HostView>(gone.avatar), Ref<HostView>(gone.message), Ref<HostView>(gone.name)})
      view->removeFromParent();
    page.animate(*come.avatar).scale(Overshoot, 1).seconds(SettleTime).start();
  });
}

}  // namespace kx::hall
