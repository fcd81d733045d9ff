/*
 * Fills a scrolling page with six cards of small room widgets, fed with sample data. The
 * constructor runs the build methods one after the other, and each fills the card it is given.
 * Plain views belong to the view tree, while the voice ripples and dice are kept in vectors of the
 * wall, because a timer and a tap handler use them again later. The ripples, the dice and the gift
 * view share one room context.
 */
#include "app/gallery/RoomWidgetWall.h"

#include <string>

#include "app/gallery/look.h"
#include "foundation/widgets/KXBubbleTipView.h"
#include "foundation/widgets/KXWolfComponenSexAndAgeView.h"
#include "foundation/widgets/KXWolfFamilyBadgeTagView.h"
#include "foundation/widgets/KXWolfFamilyEmptyView.h"
#include "foundation/widgets/KXWolfIndicator.h"
#include "foundation/widgets/KXWolfMarqueeView.h"
#include "foundation/widgets/KXWolfNoDataView.h"
#include "foundation/widgets/KXWolfRankTagLayout.h"
#include "foundation/widgets/KXWolfRoomTouchMoveFloatButton.h"
#include "game_room/core/widgets/KXWolfCompanyGiftAnimationView.h"
#include "platform/PageHost.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx::gallery {
namespace {

using namespace room;

// A card has 311 inside on a page 375 wide: 375 less 16 of margin and 16 of padding on both sides.
// The number is fixed and does not follow the window.
constexpr double SeatSize = 56, CardWidth = 311;

HostLinearLayout& addShelf(HostView& card, double height) {
  return card.add<HostLinearLayout>().across().width(Dim::match()).height(height);
}

}  // namespace

RoomWidgetWall::RoomWidgetWall(HostView& in, PageHost& page)
    : m_page(page), m_room(page, m_settings), m_help(page), m_bubble(page.window()) {
  HostView& column = addWall(in);
  buildSeats(addCard(column, "座位"));
  buildTags(addCard(column, "名字旁边"));
  buildNews(addCard(column, "滚动的消息"));
  buildDice(addCard(column, "骰子"));
  buildTips(addCard(column, "气泡与帮助"));
  buildEmpty(addCard(column, "什么也没有"));
  // Added to the page itself and not to the column, so it does not scroll away with the cards. It
  // is 56 wide and starts 66 before the right edge, which leaves 10: in a window of 375 it covers
  // 309 to 365.
  HostView& button = in.add<KXWolfRoomTouchMoveFloatButton>(page, Rect{page.window().size().width - 66, 420, 56, 56});
  button.corner(28).background(Gradient{{Sky, Dusk}, Gradient::TopLeftToBottomRight}).shadow({black(0.3), {0, 4}, 10});
  button.add<HostImageView>().image("gift").size(30, 30).center();
}

void RoomWidgetWall::buildSeats(HostView& card) {
  HostLinearLayout& row = addShelf(card, 64);
  // The outer view takes an equal share of the row, the inner one is the fixed square in its
  // middle. Four seats are added below, so each gets a quarter of the width.
  const auto addSeat = [&row]() -> HostView& {
    return row.add<HostView>().weight(1).height(64).add<HostView>().size(SeatSize, SeatSize).center();
  };
  for (const char* state : {"seat_host", "seat_empty"}) addSeat().add<HostImageView>().image(state).fill();
  HostView& speaker = addSeat();
  // The wall owns the effect, as speak() must reach it long after this method has returned.
  m_ripples.push_back(std::make_unique<KXWolfRoomCpnSeatVoiceEffect>(m_room, speaker, SeatSize));
  HostView& face = addFace(speaker, SeatSize);
  showFace(face, "星", 2);
  speaker.add<HostImageView>().image("seat_mic_off").size(18, 18).right(0).bottom(0);
  KXWolfCompanyGiftAnimationView& gift =
      addSeat().add<KXWolfCompanyGiftAnimationView>(m_room, 44, "rose", "avatar_placeholder");
  gift.setProgress(0.25);
  // Starts the endless repeat, after the ripple is in the vector. Call it once: a second call
  // would start a second chain beside the first.
  speak();
}

// Shows every ripple again and books itself for half a second later. Nothing in here ends the
// chain, so it is booked with m_life, which goes with the wall.
void RoomWidgetWall::speak() {
  for (const auto& ripple : m_ripples) ripple->show(true);
  m_page.after(0.5, m_life, [this] { speak(); });
}

void RoomWidgetWall::buildTags(HostView& card) {
  // The sample people are worked out from the level: 101 gives F and 16, 105 gives M and 20, 109
  // gives F and 24. The last view in the row gets level - 80 instead, so 21, 25 and 29.
  for (const int level : {101, 105, 109}) {
    HostLinearLayout& row = addShelf(card, 20).gap(6);
    addText(row, "星河入梦", 14).centerY();
    row.add<KXWolfRankTagLayout>().centerY().update({{.sex = level == 105 ? "M" : "F", .age = level - 85}, level});
    KXWolfFamilyBadgeTagView& clan = row.add<KXWolfFamilyBadgeTagView>().centerY();
    clan.update(Value::map(
        {{"name", level == 105 ? "摘星楼" : "月下"}, {"icon", "family"}, {"bgColor", level == 105 ? "#f31c79" : ""}}));
    row.add<KXWolfComponenSexAndAgeView>(level != 105, level - 80).centerY();
  }
}

void RoomWidgetWall::buildNews(HostView& card) {
  // The first message is far longer than the second, so this view has to cope with both. The one
  // below is held to OnlyVertical and gets two short ones.
  KXWolfMarqueeView& both = card.add<KXWolfMarqueeView>(m_page, Size{CardWidth, 28});
  both.setShowMessages(
      {"恭喜“晚风”在星沙夜局的六人局里连胜十场，获得今夜最亮的一颗星，大家快去看看", "今晚八点，庭院里放烟花"});
  both.startAnimation();
  KXWolfMarqueeView& vertical =
      card.add<KXWolfMarqueeView>(m_page, Size{CardWidth, 28}, "", KXWolfMarqueeView::OnlyVertical);
  vertical.showNoticeIcon(false);
  vertical.setShowMessages({"守护榜更新了", "新的房间正在开局"});
  vertical.startAnimation();
  card.add<KXWolfIndicator>(5, white(), white(0.3)).setCurrentPageColor(2);
}

void RoomWidgetWall::buildDice(HostView& card) {
  HostLinearLayout& row = addShelf(card, 60);
  for (int face = 1; face <= 4; ++face) {
    m_dice.push_back(std::make_unique<KXDiceView>(m_room, row.add<HostView>().weight(1).height(60), Size{60, 60}));
    // Both ways to set a face are on show: 1 and 2 go through showDiceImage(), 3 and 4 through
    // update().
    if (face > 2) {
      m_dice.back()->update(face);
    } else {
      m_dice.back()->showDiceImage(face);
    }
  }
  // The clock picks the faces. A step of 5 is one less than 6, so neighbours differ by one, with a
  // wrap, and all four dice differ. At 10 seconds the sums are 70, 75, 80 and 85, which give 5, 4,
  // 3 and 2. The + 1 moves the remainder 0 to 5 into the range 1 to 6.
  row.onTap([this] {
    for (int i = 0; i < int(m_dice.size()); ++i)
      m_dice[std::size_t(i)]->update((int(m_page.now() * 7) + i * 5) % 6 + 1);
  });
}

void RoomWidgetWall::buildTips(HostView& card) {
  HostView& stage = card.add<HostView>().width(Dim::match()).height(58);
  stage.insert(makeBubbleTip("想说话？先坐下", 40, TipPlace::ArrowAtLeft));
  HostLinearLayout& row = addShelf(card, 38).gap(10);
  addPill(row, "指给我看", Sky).onTap([this] {
    showPointerTip(m_page.window(), {.text = "从这里回到大厅", .top = 100});
  });
  addPill(row, "帮助").onTap([this] {
    m_help.setTitle("怎么玩");
    m_help.show({"gallery_cat", "werewolf_vote", "gallery_cat"});
  });
  // Each tap makes a new label and shows it in the wall's one bubble, which was made for the
  // window; that is why the point in the row is first turned into window coordinates. The row may
  // be held by reference because the pill is its child.
  addPill(row, "说一句", Mint).onTap([this, &row] {
    const Ref<HostLabel> words = makeRef<HostLabel>();
    words->text("送一朵玫瑰").font(15).color(white()).align(Align::Center).size(115, 45).corner(10).background(Pink);
    m_bubble.show(words, {.at = row.toWindow({230, 0})});
    m_page.after(2, m_life, [this] { m_bubble.hide(); });
  });
}

void RoomWidgetWall::buildEmpty(HostView& card) {
  HostLinearLayout& row = addShelf(card, 160);
  // The White variant stands straight on the dark card, the other view gets a white ground of its
  // own.
  HostView& dark = row.add<HostView>().weight(1).height(160);
  dark.add<KXWolfFamilyEmptyView>(KXWolfFamilyEmptyView::White, "暂无排队", "赶快申请上麦参与吧")
      .center()
      .hidden(false);
  HostView& light = row.add<HostView>().weight(1).height(160).background(white()).corner(12);
  light.add<KXWolfNoDataView>().setNoDataIconAndText("empty_list", "暂无排行", "在等你做第一位");
}

}  // namespace kx::gallery
