/*
 * Shows the user's flow cards in a grid of two columns and puts one to use. The service's list is
 * kept in m_cards, from which the grid's adapter methods build and fill cells by row. Between two
 * fetches the second timer and the visitor events write into single cards and redraw just their
 * cells. Using a card goes through checks that need no service, then through the sale, which may
 * ask first and then pays. The answer ends the sale, tells the user and calls `used`.
 */
#include "game_room/parts/activities/flow_card/KXWolfRoomFlowCardListView.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "foundation/api/sayLate.h"
#include "foundation/color/palette.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/question/QuestionCard.h"
#include "foundation/question/Sale.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/RoomRows.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/ActivityEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/parts/activities/activityLook.h"
#include "game_room/parts/activities/flow_card/flowCardCells.h"
#include "platform/Host.h"

namespace kx::room {
namespace {

constexpr double BarHeight = 50;
constexpr std::string_view Taken = "当前房间正在使用流量卡，不能重复使用", Used = "使用成功",
                           Failed = "网络请求失败，请稍后重试";

// What the service refuses for a reason that everybody should read.
struct Refusal {
  int code;
  std::string_view reason;
};
// Has a name of its own because use() also shows this refusal without asking the service.
constexpr Refusal NotInGames{410, "狼人杀模版不能使用流量卡"};
constexpr Refusal refusals[] = {NotInGames, {409, "房间已设置密码，不能使用流量卡"}, {514, Taken}};

void showErrorDialog(RoomContext& room, const Value& error) {
  // The code is looked for under ec and then errcode, the message below under em and then errmsg.
  // Known codes get a dialog that has to be confirmed, other errors a toast with the service's
  // message or, without one, the general text.
  const double code = error["ec"].num(error["errcode"].num());
  for (const Refusal& known : refusals) {
    if (code != known.code) continue;
    return void(ask(room.page(),
                    {.title = "使用失败", .message = known.reason, .answers = {{"确定", {}, QuestionCard::Confirm}}}));
  }
  const std::string why = error["em"].text(error["errmsg"].text());
  room.toast(why.empty() ? Failed : why, 2);
}

HostView& confirmUse(RoomContext& room, const Value& card, std::function<void()> use) {
  // Small phones show the whole card smaller.
  constexpr Size Card{315, 406};
  // Never above 1. The panel gets the scaled size, while the column keeps 315 by 406 and is scaled
  // as a whole from its top left corner. At 0.8 both cover 252 by 324.8.
  const double scale = std::min(1., room.screen().scale);
  PopoverContainerView& sheet = openCard(room, {.width = Card.width * scale, .hasCross = false});
  HostLinearLayout& column = sheet.panel().padding({}).height(Card.height * scale).add<HostLinearLayout>();
  column.size(Card.width, Card.height).gravity({}).anchor(0, 0).scale(scale);
  column.padding({20, 6, 20, 24}).contentGravity({Align::Center, Align::Start});
  // Added to the column and not by openCard, so that the cross shrinks with the rest.
  addCross(column, [&sheet] { sheet.dismiss(); });
  column.add<HostImageView>().image(coverOf(card)).fit(PictureFit::Fit).size(150, 150);
  addCardText(column, card["name"].text(), 17, Ink, Weight::Semibold).marginTop(14);
  addCardText(column, "将开始给" + room.store().getRoomShowRoomId() + "房间引流，是否继续？", 14, Muted).marginTop(10);
  // Takes up the height that is left, which keeps the two answers at the lower end however long
  // the texts are.
  column.add<HostView>().weight(1);
  addCardButton(column, "确定", [&sheet, use = std::move(use)] {
    sheet.dismiss();
    use();
  });
  addCardText(column, "取消", 15, Muted).padding({30, 12, 30, 8}).onTap([&sheet] { sheet.dismiss(); });
  return sheet;
}

}  // namespace

KXWolfRoomFlowCardListView::KXWolfRoomFlowCardListView(HostView& body, PopoverContainerView& sheet, RoomContext& room,
                                                       Sale& sale, std::function<void()> used)
    : m_room(room), m_sale(sale), m_used(std::move(used)), m_help(room.page()), m_timer(room.page()) {
  const double scale = room.screen().scale;
  body.height(550);
  addBar(body, sheet);
  m_empty = body.add<KXWolfNoDataView>().top(BarHeight).gone();
  m_empty->setNoDataIconAndText("empty_list", "暂无数据");
  m_grid = body.add<HostCollectionView>().left(0).right(0).top(BarHeight).bottom(0);
  m_grid->grid(
      {.span = 2, .itemGap = 10 * scale, .lineGap = 10 * scale, .inset = {15 * scale, 5 * scale, 15 * scale, 30}});
  // Restarting m_slide inside its own handler ends the subscription, so the statistic is sent for
  // the first drag only.
  m_grid->adapter(m_life, *this).onDragBegin(m_slide, [this] {
    m_slide.restart();
    m_room.api().DDStatistic("flow_slide");
  });
  refreshCardList();
  m_timer.start([this](int passed) { tick(passed); });
}

void KXWolfRoomFlowCardListView::addBar(HostView& body, PopoverContainerView& sheet) {
  HostView& bar = body.add<HostView>().width(Dim::match()).height(BarHeight).top(0);
  bar.add<HostLabel>().text("流量卡").font(17, Weight::Semibold).color(Ink).center();
  HostView& back = bar.add<HostView>().size(BarHeight, BarHeight).left(0).onTap([&sheet] { sheet.dismiss(); });
  back.add<HostImageView>().image("back_dark").size(24, 24).center();
  HostView& help =
      bar.add<HostView>().size(BarHeight, BarHeight).right(0).onTap([this] { m_help.show({"flow_card_help"}); });
  help.add<HostImageView>().image("help_gray").size(22, 22).center();
}

// ---- The cards

// Whoever asks again has done something that the earlier answer doesn't know.
void KXWolfRoomFlowCardListView::refreshCardList() {
  m_loading.restart();
  m_room.api().call(op::getFlowCardList, {}, m_loading, [this](const ApiReply& reply) {
    // A failed fetch leaves the cards and the grid as they were.
    if (!reply.ok) return;
    m_cards.clear();
    // The cards are kept as records because tick() and updateEnterRoomPeopleNum() change them
    // later.
    for (const Value& card : reply.data["list"].items()) m_cards.push_back(card.copy());
    // After an answer either the grid or the note about no data shows, never both. Until the first
    // answer the note stays away.
    m_grid->gone(m_cards.empty()).reload();
    m_empty->gone(!m_cards.empty());
  });
}

std::string KXWolfRoomFlowCardListView::reuseId(RowAt at) {
  // create() makes the cell's type from this name and fill() picks the type by isRunning() again.
  // The three must agree, or fill() would treat a cell as the wrong type.
  return isRunning(m_cards[std::size_t(at.row)]) ? "used" : "normal";
}

Dim KXWolfRoomFlowCardListView::height(RowAt) { return 240.5 * m_room.screen().scale; }

void KXWolfRoomFlowCardListView::create(HostCell& cell) {
  if (cell.reuseId() == "used") {
    cell.make<KXWolfRoomFlowCardUsedCell>(m_room);
  } else {
    cell.make<KXWolfRoomFlowCardNormalCell>(m_room);
  }
}

void KXWolfRoomFlowCardListView::fill(HostCell& cell, RowAt at) {
  const Value card = m_cards[std::size_t(at.row)];
  if (isRunning(card)) return cell.as<KXWolfRoomFlowCardUsedCell>().updateUI(card);
  // The handler holds the card itself and not its row, since a refresh may put another card there
  // before the tap.
  cell.as<KXWolfRoomFlowCardNormalCell>().updateUI(card, [this, card] { use(card); });
}

// Counts running cards down by the seconds passed, which may be more than one: 3 left and 5 passed
// give 0. A card at 0 is skipped, so its cell isn't redrawn any more, and it stays in the list
// until the next fetch.
void KXWolfRoomFlowCardListView::tick(int passed) {
  for (int i = 0; i < int(m_cards.size()); ++i) {
    Record card = m_cards[std::size_t(i)];
    const double left = card["count_down"].num();
    if (!isRunning(card) || left <= 0) continue;
    card.set("count_down", std::max(left - passed, 0.));
    m_grid->reloadRow(i);
  }
}

void KXWolfRoomFlowCardListView::updateEnterRoomPeopleNum(const FlowCardVisitors& visitors) {
  for (int i = 0; i < int(m_cards.size()); ++i) {
    Record card = m_cards[std::size_t(i)];
    // Both ids have to match, so a count for the same card in another room is ignored.
    if (!sameId(card["roomid"], visitors.roomId) || !sameId(card["id"], visitors.cardId)) continue;
    card.set("enter_num", visitors.count);
    m_grid->reloadRow(i);
  }
}

// ---- Using one

void KXWolfRoomFlowCardListView::use(const Value& card) {
  if (card["num"].num() <= 0) return m_room.toast("流量卡剩余数量不足", 2);
  const KXWolfRoomMsgDataPool& store = m_room.store();
  // Captures the room, `used` and the card's id but not `this`, because the sheet and this view
  // may be gone when the answer comes. The handler is bound to the room's life instead.
  const auto pay = [&room = m_room, used = m_used, id = card["id"].text()](const Sale::Ended& ended) {
    const Host& host = room.host();
    room.api().call(op::useFlowCard, {{"card_id", id}}, host.life(), sayLate(host, room.life(), Used), room.life(),
                    [&room, used, ended](const ApiReply& reply) {
                      // The sale hears of the answer first, whatever it says. A lost answer shows
                      // no message here, but `used` is called in every case, so that an open list
                      // is fetched again.
                      ended(reply);
                      if (reply.ok) {
                        room.toast(Used);
                      } else if (!reply.isLost()) {
                        showErrorDialog(room, reply.error);
                      }
                      used();
                    });
  };
  // With a card running already nobody is asked to confirm. If it runs in another room while this
  // room has a working card too, a toast ends it here. Otherwise the sale goes straight to paying
  // and the service decides.
  if (const auto running = std::ranges::find_if(m_cards, isRunning); running != m_cards.end()) {
    const bool isElsewhere = (*running)["roomid"].text() != store.getRoomShowRoomId();
    return isElsewhere && store.switches.getFlowCardUsing() ? m_room.toast(Taken, 2) : m_sale.buy({pay});
  }
  if (gameMode(store.getGameMode()).is(GameMode::AnyGame))
    return showErrorDialog(m_room, Value::map({{"ec", NotInGames.code}}));
  // The confirming card goes back to the sale as a view, and paying waits for its yes.
  m_sale.buy({.pay = pay, .ask = [&room = m_room, card](const std::function<void()>& yes) -> HostView& {
                return confirmUse(room, card, yes);
              }});
}

}  // namespace kx::room
