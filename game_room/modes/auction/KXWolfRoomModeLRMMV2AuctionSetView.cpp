/*
 * Builds the sheet on which a seller picks a relation, a duration and a gift and starts the
 * auction. Relations and durations come with the constructor's offers and become pills at once;
 * the gifts are requested and fill a paged grid when the reply is there. The choices live in
 * m_relation, m_time and m_gift, and startToAuction sends their ids together once there is
 * something to choose in all three. The reply to that closes the sheet through m_close.
 */
#include "game_room/modes/auction/KXWolfRoomModeLRMMV2AuctionSetView.h"

#include <algorithm>
#include <utility>

#include "foundation/color/palette.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/widgets/KXWolfNoDataView.h"
#include "foundation/widgets/PagedGrid.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/ModeRows.h"
#include "game_room/modes/auction/auctionLook.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostScrollView.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

constexpr double SettingHeight = 595, Beside = 15;
constexpr double GiftsHeight = 224, GiftsBottom = 94;  // dots included
constexpr int Durations = 3;
constexpr Color PillInk{110, 110, 110}, PillGround{249, 249, 249};

void markPill(HostLabel& pill, bool chosen) {
  pill.color(chosen ? white() : PillInk).background(chosen ? Blue : PillGround);
}

}  // namespace

KXWolfRoomModeLRMMV2AuctionSetView::KXWolfRoomModeLRMMV2AuctionSetView(RoomContext& room, const Value& offers,
                                                                       std::function<void()> close)
    : m_room(room), m_close(std::move(close)) {
  size(Dim::match(), SettingHeight);
  add<HostLabel>().text("拍卖设置").font(17, Weight::Bold).color(Ink).centerX().top(13);
  add<HostView>().size(Dim::match(), 0.5).top(SheetHead).background(black(0.08));
  addTitle("拍卖关系", 66);
  HostScrollView& relations =
      add<HostScrollView>().across().indicator(false).height(30).left(Beside).right(Beside).top(96);
  m_relations = relations.add<HostLinearLayout>().across().gap(15);
  addTitle("时间", 156);
  m_times = add<HostLinearLayout>().across().gap(15).left(Beside).top(186);
  addTitle("拍卖礼物", 246);
  m_giftArea = add<HostView>().height(GiftsHeight).left(Beside).right(Beside).bottom(GiftsBottom);
  HostLabel& start = add<HostLabel>().text("开始竞拍").font(17, Weight::Medium).color(white()).align(Align::Center);
  start.height(55).left(20).right(20).bottom(34).corner(27.5).background(Blue).onTap([this] { startToAuction(); });

  fillAuctionRelationshipData(offers);
  room.api().call(op::getAuctionGiftList, {}, m_life,
                  [this](const ApiReply& reply) { fillAuctionGiftData(reply.ok ? reply.data["gift_list"] : Value()); });
}

void KXWolfRoomModeLRMMV2AuctionSetView::addTitle(std::string_view text, double top) {
  add<HostLabel>().text(text).font(15, Weight::Medium).color(Ink).left(Beside).top(top);
}

// ---- Relation and duration

HostLabel& KXWolfRoomModeLRMMV2AuctionSetView::addPill(HostView& row, Choice& choice, const Value& entry) const {
  // The tap handler keeps `choice` by reference, so it must outlive the pill; m_relation and
  // m_time do, being members. The entry is copied.
  HostLabel& pill = row.add<HostLabel>().text(entry["txt"].text()).font(13).align(Align::Center).height(30).corner(15);
  markPill(pill, false);
  // The old pill is unmarked before the new one is marked. In this order a second tap on the
  // chosen pill leaves it marked.
  const auto choose = [&choice, &pill, entry] {
    if (choice.pill) markPill(*choice.pill, false);
    choice = {entry, pill};
    markPill(pill, true);
  };
  // The first pill of a row finds the choice empty and takes it; those after it wait for a tap.
  if (!choice.pill) choose();
  return pill.onTap(choose);
}

void KXWolfRoomModeLRMMV2AuctionSetView::fillAuctionRelationshipData(const Value& offers) {
  // With an empty list the durations are left out too, and as no relation gets chosen,
  // startToAuction sends nothing.
  if (offers["content"].isList() && offers["content"].empty()) return;  // nothing can be sold
  for (const Value& relation : offers["content"].items())
    addPill(*m_relations, m_relation, relation).padding({15, 0, 15, 0});
  // At most three fit the plan: 3 pills of 52 with 2 gaps of 15 take 186.
  for (int i = 0; i < std::min(Durations, offers["time"].size()); ++i)
    addPill(*m_times, m_time, offers["time"][i]).width(52);
}

// ---- The gift

void KXWolfRoomModeLRMMV2AuctionSetView::fillAuctionGiftData(const Value& tabs) {
  m_giftArea->removeAll();  // without a line it said that there are none
  // A failed request comes in as an absent Value and ends here too, with m_gifts left empty.
  if (!tabs[0]["list"]) {
    m_giftArea->add<KXWolfNoDataView>().setNoDataIconAndText("empty_list", "暂无数据");
    return;
  }
  for (const Value& tab : tabs.items()) {
    const std::int64_t id = tab["tab_id"].whole();
    // The remaining tabs are joined into one list, so m_gift is an index across all of them and
    // not within a tab.
    if (id == -1 || id == -2) continue;  // never offered
    for (const Value& gift : tab["list"].items()) m_gifts.push_back(gift);
  }
  if (m_gifts.empty()) return;
  showGifts();
  // Registered once there are gifts to show. The cell width follows from the screen's width, so a
  // new size needs a new grid.
  m_room.page().window().onSizeChanged(m_life, [this](Size) { showGifts(); });
}

void KXWolfRoomModeLRMMV2AuctionSetView::showGifts() {
  m_giftArea->removeAll();
  // The marked cell went with the old grid, so it is forgotten before mark could touch its border.
  // The choice itself survives as the index m_gift.
  m_giftCell = {};
  // Four cells share what three gaps and both margins leave: a width of 375 gives (375 - 64.5 -
  // 30) / 4 = 70.125.
  const double gap = 21.5, width = (m_room.screen().width - 3 * gap - 2 * Beside) / 4;
  // Downwards 10 + 2 * 102.5 + 2 = 217 of the area's 224 are used, which leaves 7 for the dots.
  const PagedGrid::Look look{.rows = 2,
                             .columns = 4,
                             .item = {width, 102.5},
                             .acrossGap = gap,
                             .downGap = 2,
                             .left = 0,
                             .top = 10,
                             .dotsBottom = 0};
  m_giftArea->add<PagedGrid>(look, int(m_gifts.size()), [this](HostView& cell, int at) { showGift(cell, at); }).fill();
}

void KXWolfRoomModeLRMMV2AuctionSetView::showGift(HostView& cell, int at) {
  const Value& gift = m_gifts[std::size_t(at)];
  const double most = 70;
  cell.add<HostImageView>().image(gift["img"].text()).size(60, 60).fit(PictureFit::Fit).centerX().top(5);
  cell.add<HostLabel>().text(gift["name"].text()).font(12).color(Ink).maxWidth(most).centerX().top(67);
  cell.add<HostLabel>().text(gift["pricelabel"].text()).font(10).color(PillInk).maxWidth(most).centerX().top(84);
  const auto mark = [this, &cell] {
    if (m_giftCell) m_giftCell->border(0, clear());
    m_giftCell = cell.corner(8).border(1, Blue);
  };
  // Marks the first gift at the start, and the chosen one again after the grid was rebuilt.
  if (at == m_gift) mark();
  cell.onTap([this, at, mark] {
    m_gift = at;
    mark();
  });
}

void KXWolfRoomModeLRMMV2AuctionSetView::startToAuction() {
  m_room.api().DDStatistic("newpaimai002");
  // The exchange stands last, so the flag is set only when everything else is there: a tap before
  // the gifts have come doesn't block a later one. Once it is set, further taps send nothing.
  if (!m_relation.entry || !m_time.entry || m_gifts.empty() || std::exchange(m_isStarting, true)) return;
  // The sheet closes on any reply, failed or not, so m_isStarting is not set back.
  m_room.api().call(op::startToAuction,
                    {{"type", m_relation.entry["content_id"]},
                     {"time", m_time.entry["time_id"]},
                     {"gift", m_gifts[std::size_t(m_gift)]["id"]}},
                    m_life, [this](const ApiReply&) { m_close(); });
}

}  // namespace kx::room
