/*
 * Shows the user's props in a paged grid on a sheet, with the person they go to above it. The
 * opening loads the list; a tap on a prop sends it and lowers its number at once, without waiting
 * for the server. When the last prop under way has been answered, the list is loaded again, and
 * that puts right whatever was counted wrongly. Entries keep their places as long as the panel is
 * open and the list isn't empty, so that quick taps don't hit a neighbour.
 */
#include "game_room/modes/matchmaking/SSXLSendPropPanel.h"

#include <algorithm>
#include <cmath>
#include <ctime>
#include <string>

#include "foundation/color/palette.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "foundation/widgets/KXWolfNoDataView.h"
#include "foundation/widgets/PagedGrid.h"
#include "foundation/widgets/safeClick.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/ShowRows.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/SeatedUsers.h"
#include "game_room/core/state/seatList.h"
#include "game_room/core/widgets/micUsers.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr Color BadgeRed{248, 85, 67};
constexpr double HeadHeight = 60, DotsHeight = 56, GuestListHeight = 385, Aspect = 36. / 47, Gap = 2, GridEdge = 4.5,
                 GridTop = 10;
constexpr int PropRows = 2, PropColumns = 4;

// Rounds down to thousandths. The small addend keeps a product that lands a hair below a whole
// number from losing a full step.
double cut(double points) { return std::floor(points * 1000 + 1e-6) / 1000; }

// For a width of 375 an item is (375 - 9 - 8) / 4 = 89.5 wide and 89.5 * 47 / 36, cut to 116.847,
// high. Rounding down keeps a row from outgrowing the width.
PagedGrid::Look gridOn(double width) {
  const double item = cut((width - 2 * GridEdge - PropColumns * Gap) / PropColumns);
  return {.rows = PropRows,
          .columns = PropColumns,
          .item = {item, cut(item / Aspect)},
          .acrossGap = Gap,
          .downGap = Gap,
          .left = GridEdge,
          .top = GridTop,
          .dotsBottom = 46,
          .dotsForOne = false};
}

// Takes milliseconds since the epoch and gives the phone's local time without a year, such as
// "03.05 18:30失效". `strftime` returns the length that the string is made with.
std::string expiryText(const Value& milliseconds) {
  const std::time_t seconds = std::time_t(milliseconds.whole() / 1000);
  std::tm local{};
  localtime_r(&seconds, &local);
  char text[32];
  return std::string(text, std::strftime(text, sizeof text, "%m.%d %H:%M", &local)) + "失效";
}

// One entry of the user's list at its place in the panel.
struct OwnedProp {
  Value record;  // absent: it was used up
  Ref<HostView> place = {};
  Ref<HostLabel> count = {};

  void fill(HostView& cell, double scale);
  // An entry without a record is hidden but keeps its cell. The number may fall below zero when
  // taps outrun the server, so the badge goes at anything up to 0.
  void show() const {
    if (!place) return;  // its page hasn't been seen yet
    place->hidden(!record);
    count->text(record["num"].text()).gone(record["num"].num() <= 0);
  }
};

// Also runs for an entry that was used up, when its page is built anew; the `show` at the end then
// hides the cell.
void OwnedProp::fill(HostView& cell, double scale) {
  const double side = std::floor(60 * scale), top = std::floor(12.5 * scale);
  cell.add<HostImageView>().image(record["icon"].text()).fit(PictureFit::Fit).size(side, side).centerX().top(top);
  cell.add<HostLabel>()
      .text(record["propsName"].text())
      .font(14 * scale)
      .color(Ink)
      .centerX()
      .top(top + side + std::floor(2.5 * scale));
  cell.add<HostLabel>()
      .text(expiryText(record["expireTime"]))
      .font(10 * scale)
      .color(Quiet)
      .centerX()
      .bottom(std::floor(10 * scale));
  count = cell.add<HostLabel>().font(11).color(white()).align(Align::Center).touchable(false);
  count->height(16)
      .minWidth(16)
      .corner(8)
      .padding({5, 0, 5, 0})
      .background(BadgeRed)
      .right(std::floor(7.5 * scale))
      .top(std::floor(10 * scale));
  place = cell;
  show();
}

class PropPanel : public Chained<PropPanel, HostView> {
 public:
  PropPanel(RoomContext& room, PopoverContainerView& sheet, const Person& target, bool mayUse)
      : m_room(room), m_sheet(sheet), m_mayUse(mayUse), m_grid(gridOn(room.screen().column)) {
    size(Dim::match(), HeadHeight + m_grid.height() + DotsHeight);
    m_head = add<HostLinearLayout>().across().height(40).left(15).top(10);
    add<HostView>().height(0.5).left(15).right(15).top(HeadHeight).background(Hairline);
    m_props = add<HostView>().width(room.screen().column).centerX().top(HeadHeight).bottom(0);
    showTarget(target);
    sheet.wait();
    load();
  }

 protected:
  void silenced() override { m_life.restart(), m_counted.restart(); }  // its opener may keep it longer than it shows

 private:
  // Runs again for each newly chosen person, so the head is emptied first, and a tap handler from
  // before is taken off when nobody can be given anything.
  void showTarget(const Person& target) {
    m_target = target;
    m_head->removeAll();
    if (!m_mayUse || target.kanuid.empty()) {
      m_head->add<HostLabel>().text("本阶段不支持赠送道具").font(14).color(Quiet).centerY();
      m_head->onTap(nullptr);
      return;
    }
    m_head->add<HostImageView>().image(m_room.bridge().pictureUrl(target.avatar)).size(30, 30).corner(15).centerY();
    m_head->add<HostLabel>().text("送给").font(14).color(Quiet).centerY().marginLeft(5).marginRight(2);
    // Everything in the row but the name: margins, picture, the two characters at 14 points, gaps
    // and arrow, 116 in all. On a column of 375 the name gets at most 259 and the arrow stays
    // visible.
    const double besideName = 2 * 15 + 30 + 5 + 28 + 2 + 5 + 16;
    m_head->add<HostLabel>()
        .text(target.name)
        .font(14)
        .color(Quiet)
        .maxWidth(m_room.screen().column - besideName)
        .centerY();
    m_head->add<HostImageView>().image("arrow_right_gray").size(16, 16).centerY().marginLeft(5);
    m_head->onTap([this] {
      safeClick(m_room.page(), *m_head);
      chooseTarget();
    });
  }

  void chooseTarget() {
    std::vector<SeatEntry> guests;
    for (const Person& guest : m_room.store().seated.getGameInMicUserData({.ignoreSelf = true}))
      guests.push_back({guest, 0});
    // The guard ties the choice to `m_life`, so one that is made after the panel was silenced
    // changes nothing.
    chooseMicUser(m_room, guests, m_life.guard([this](const Person& guest) { showTarget(guest); }), &m_sheet,
                  GuestListHeight);
  }

  void load() {
    // Drops the answer to an earlier request for the list, so that only the latest one counts.
    m_counted.restart();
    m_room.api().call(op::getPropsList, Value::map(), m_counted, [this](const ApiReply& reply) {
      // A first load that fails goes on, as nothing stands there yet; a later one leaves the grid
      // as it is.
      if (!m_sheet.endWait() || (!reply.ok && !m_props->children().empty())) return;  // what is known stays
      // `take` has to come first, because it is what brings `m_owned` up to date. The grid is only
      // rebuilt for new entries or an empty list; otherwise the cells are updated in place.
      if (take(reply.data["propsList"]) || m_owned.empty()) return build();
      for (const OwnedProp& prop : m_owned) prop.show();
    });
  }

  // Who taps on after the last of an entry must not use another one. So its place stays free until the panel is opened
  // anew. True: there are new entries.
  bool take(const Value& list) {
    // With A and B owned and B and C in the reply, A loses its record but keeps its place, B gets
    // its new number, and C is appended third, which makes the result true.
    if (list.empty()) m_owned.clear();
    std::vector<Value> others(list.items().begin(), list.items().end());
    for (OwnedProp& prop : m_owned) {
      const auto same = std::ranges::find_if(others, [&prop](const Value& record) {
        // The same prop can be listed with different expiry times, and each of these is an entry
        // of its own.
        return sameId(record["propsId"], prop.record["propsId"]) && record["expireTime"] == prop.record["expireTime"];
      });
      prop.record = same == others.end() ? Value() : *same;
      // A matched record is taken out, so it can't serve a second entry, and what remains at the
      // end is new.
      if (prop.record) others.erase(same);
    }
    for (const Value& record : others) m_owned.push_back({record});
    return !others.empty();
  }

  void build() {
    // The page has to be read before the old grid is removed; the new one is scrolled back to it,
    // so a reload doesn't throw the user to the start.
    const int page = m_pages ? m_pages->pager().current() : 0;
    m_props->removeAll();
    if (m_owned.empty()) {
      m_props->add<KXWolfNoDataView>()
          .setNoDataIconAndText("empty_list", "暂无道具", "可在dovi游戏中获取")
          .top(-HeadHeight);
      return;
    }
    m_pages = m_props
                  ->add<PagedGrid>(m_grid, int(m_owned.size()),
                                   [this](HostView& cell, int at) {
                                     m_owned[std::size_t(at)].fill(cell, m_room.screen().scale);
                                     // Keeps the index and not the entry, since `m_owned` may move
                                     // its elements when `take` appends to it.
                                     cell.onTap([this, at] { use(m_owned[std::size_t(at)]); });
                                   })
                  .fill();
    m_pages->pager().scrollTo(page);
  }

  // Each tap is meant, and counted at once.
  void use(OwnedProp& prop) {
    const Value id = prop.record["propsId"];
    const std::string_view refusal = !m_mayUse                 ? "仅互动阶段支持使用道具!"
                                     : m_target.kanuid.empty() ? "请选择用户!"
                                     : id.text().empty()       ? "请选择要赠送的道具!"
                                                               : "";
    if (!refusal.empty()) return m_room.page().toast(refusal, 1.5);
    // Bound to the room's life and holding only the page, so success is reported even if the panel
    // has been closed meanwhile. The second handler touches the panel and is therefore bound to
    // `m_life`.
    const auto told = [&page = m_room.page()](const ApiReply& reply) {
      if (reply.ok) page.toast("使用道具成功", 1.5);
    };
    m_room.api().call(op::sendProps, {{"propsId", id}, {"targetKanuId", m_target.kanuid}}, m_room.life(), told, m_life,
                      [this](const ApiReply&) {
                        // Failed uses count here too. Three quick taps on a prop with 5 left show
                        // 2 at once, and only the third answer loads the list, which brings the
                        // server's number.
                        if (--m_underWay == 0) load();
                      });
    ++m_underWay;
    // A list requested before this use may not include it, and its late answer would put the old
    // number back.
    m_counted.restart();
    prop.record = prop.record.copy().set("num", prop.record["num"].whole() - 1);
    prop.show();
  }

  RoomContext& m_room;
  PopoverContainerView& m_sheet;
  const bool m_mayUse;
  const PagedGrid::Look m_grid;
  Person m_target;
  int m_underWay = 0;  // props that were used, and not yet answered
  Ref<HostLinearLayout> m_head;
  Ref<HostView> m_props;
  Ref<PagedGrid> m_pages;
  std::vector<OwnedProp> m_owned;
  Lifetime m_life, m_counted;  // `m_counted`: until one more is used, or they are counted anew
};

}  // namespace

// `mayUse` holds for the whole life of the panel, so a change of stage needs a new one. If it is
// false the props are still listed, but each tap only shows why it is refused.
PopoverContainerView& openSendPropPanel(RoomContext& room, HostView& layer, const Person& target, bool mayUse) {
  PopoverContainerView& sheet = openSheet(room.page(), &layer);
  sheet.panel().corner(10, Corners::Top).background(white(0.99)).padding({0, 0, 0, room.bridge().windowBottomMargin()});
  sheet.panel().add<PropPanel>(room, sheet, target, mayUse);
  return sheet;
}

}  // namespace kx::room
