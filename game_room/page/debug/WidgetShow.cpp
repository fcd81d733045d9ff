/*
 * Builds a column of four sample cards that show the room's widgets with fixed data: messages
 * above the page, a marquee, the badges beside a name, and animations. The order of the calls in
 * build is the order of the cards. Most widgets belong to the view tree once they are added, while
 * the ripple and the dice are kept as members, the ripple because a timer goes on using it. Call
 * build once: another call would replace both and start a second timer chain.
 */
#include "game_room/page/debug/WidgetShow.h"

#include "foundation/question/QuestionCard.h"
#include "foundation/question/SpendConfirm.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "foundation/widgets/KXBubbleTipView.h"
#include "foundation/widgets/KXWolfComponenSexAndAgeView.h"
#include "foundation/widgets/KXWolfFamilyBadgeTagView.h"
#include "foundation/widgets/KXWolfMarqueeView.h"
#include "foundation/widgets/KXWolfRankTagLayout.h"
#include "game_room/core/RoomContext.h"
#include "platform/PageHost.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

// Side is the margin outside a card and Inside its padding; buildNews needs both to work out the
// width that is left.
constexpr double Side = 16, Inside = 14;
constexpr Color Pink{243, 28, 121}, Gold{224, 184, 77};

HostLinearLayout& addCard(HostView& column, std::string_view heading) {
  HostLinearLayout& card = column.add<HostLinearLayout>().width(Dim::match()).gap(12).padding(Insets::all(Inside));
  card.marginLeft(Side).marginRight(Side).marginTop(14).background(white(0.08)).corner(16);
  card.add<HostLabel>().text(heading).font(12).color(Gold);
  return card;
}

}  // namespace

void WidgetShow::build(HostView& column) {
  buildMessages(column);
  buildNews(column);
  buildPeople(column);
  buildMovies(column);
}

// Equal weights let the buttons of a row share its width evenly, whatever their texts. The action
// is moved into the tap handler, so it may own what it captures.
void WidgetShow::addButton(HostView& row, std::string_view text, std::function<void()> action) {
  HostView& button = row.add<HostView>().weight(1).height(34).corner(17).background(Pink).onTap(std::move(action));
  button.add<HostLabel>().text(text).font(14, Weight::Medium).color(white()).center();
}

void WidgetShow::buildMessages(HostView& column) {
  HostView& card = addCard(column, "说一句话");
  PageHost& page = m_room.page();
  HostView& first = card.add<HostLinearLayout>().across().width(Dim::match()).gap(8);
  addButton(first, "提示", [this] { m_room.toast("今晚的星星很亮"); });
  addButton(first, "询问", [this, &page] {
    // m_life goes along because the answer comes later and its callback uses this object.
    askYesOrNo(page, "要留下来看星星吗？", m_life, [this] { m_room.toast("那就再坐一会儿"); });
  });
  addButton(first, "花费", [this, &page] {
    confirmSpend(page, "demo_spend", "点亮一颗星需要 10 缇缇币", m_life, [this] { m_room.toast("亮了"); });
  });
  HostView& second = card.add<HostLinearLayout>().across().width(Dim::match()).gap(8);
  addButton(second, "气泡", [&page] { showPointerTip(page.window(), {.text = "从这里离开", .top = 60}); });
  addButton(second, "面板", [this] { openPanel(); });
}

void WidgetShow::openPanel() {
  HostLinearLayout& panel = openSheet(m_room.page()).panel().corner(16, Corners::Top);
  panel.add<HostLabel>().text("夜里的安排").font(17, Weight::Semibold).centerX().marginTop(18);
  for (const std::string_view line : {"八点，六人局", "九点，烟花", "十点，早点睡"}) {
    panel.add<HostLabel>().text(line).font(15).centerX().marginTop(14);
  }
  // An empty view that leaves 32 of room below the last line.
  panel.add<HostView>().height(32);
}

void WidgetShow::buildNews(HostView& column) {
  HostView& card = addCard(column, "滚动的消息");
  // The marquee takes a fixed size when it is made, so the width is computed instead of matched.
  // Margin and padding count on both sides: a window of 375 leaves 375 - 2 * (16 + 14) = 315.
  const double width = m_room.page().window().size().width - 2 * (Side + Inside);
  KXWolfMarqueeView& news = card.add<KXWolfMarqueeView>(m_room.page(), Size{width, 28});
  news.setShowMessages({"恭喜“晚风”在六人局里连胜十场，获得今夜最亮的一颗星，大家快去看看", "今晚八点，庭院里放烟花"});
  news.startAnimation();
}

void WidgetShow::buildPeople(HostView& column) {
  HostLinearLayout& card = addCard(column, "名字旁边");
  HostLinearLayout& row = card.add<HostLinearLayout>().across().height(20).gap(6);
  row.add<HostLabel>().text("星河入梦").font(14).color(white()).centerY();
  row.add<KXWolfRankTagLayout>().centerY().update(Value::map({{"nobility_level", 105}, {"sex", "F"}, {"age", 20}}));
  row.add<KXWolfFamilyBadgeTagView>().centerY().update(Value::map({{"name", "摘星楼"}, {"icon", "family"}}));
  row.add<KXWolfComponenSexAndAgeView>(true, 22).centerY();
}

void WidgetShow::buildMovies(HostView& column) {
  HostView& card = addCard(column, "会动的");
  HostLinearLayout& row = card.add<HostLinearLayout>().across().width(Dim::match()).height(72);
  HostView& seat = row.add<HostView>().weight(1).height(72).add<HostView>().size(56, 56).center();
  // The ripple gets the same 56 as the seat's size, and the avatar's corner of 28 is half of it,
  // which makes the picture a circle. The ripple must exist before speak is called below, as speak
  // uses it without a check.
  m_ripple = std::make_unique<KXWolfRoomCpnSeatVoiceEffect>(m_room, seat, 56);
  seat.add<HostImageView>().image("avatar_placeholder").fill().corner(28);
  speak();
  HostView& table = row.add<HostView>().weight(1).height(72);
  m_dice = std::make_unique<KXWolfRoomCpnSVGAView>(m_room, table, Size{64, 64}, KXWolfRoomCpnSVGAView::Endless);
  m_dice->show("dice_roll");
}

// Shows the ripple and books itself again half a second later, so the seat seems to speak without
// end. The chain hangs on m_life, which is declared after m_ripple and so ends before the ripple
// is destroyed.
void WidgetShow::speak() {
  m_ripple->show(true);
  m_room.page().after(0.5, m_life, [this] { speak(); });
}

}  // namespace kx::room
