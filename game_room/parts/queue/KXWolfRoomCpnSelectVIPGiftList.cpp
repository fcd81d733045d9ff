/*
 * Covers the screen with the gifts a place in the priority channel can cost, and tells the server
 * which one the host taps. The constructor darkens the status bar's signs, then builds the top bar
 * and the list. A tapped row goes through choose(), which ends in close() once the server agrees;
 * the arrow and the system's way back go to close() directly. silenced() undoes the status bar
 * change, so the two must stay a pair.
 */
#include "game_room/parts/queue/KXWolfRoomCpnSelectVIPGiftList.h"

#include <algorithm>

#include "foundation/page/ScreenMetrics.h"
#include "foundation/sheet/endDialog.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/GiftRows.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/defs/RoomColors.h"
#include "game_room/parts/queue/queueViews.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostTableView.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

constexpr double BarHeight = 44, RowHeight = 73;

// A tall status bar leaves the words above the list their line.
double listTop(const ScreenMetrics& screen) { return std::max(110., screen.statusBarHeight + BarHeight + 22); }

// The name sits 11 above the middle and the price 13 below it. Both stop 50 short of the right
// edge, which keeps long words clear of the mark at 15 to 35 from it.
struct GiftRow {
  explicit GiftRow(HostView& cell) {
    cell.height(RowHeight);
    name = cell.add<HostLabel>().font(16).color(SETTING_ITEM_TITLE).left(QueueMargin).right(50).centerY(-11);
    price = cell.add<HostLabel>().font(12).color(SETTING_NODATA_HINT_COLOR).left(QueueMargin).right(50).centerY(13);
    mark = cell.add<HostImageView>().image("check_round").size(20, 20).right(QueueMargin).centerY();
    cell.add<HostView>().height(0.5).left(QueueMargin).right(0).bottom(0).background(LINE_COL);
  }
  Ref<HostLabel> name, price;
  Ref<HostImageView> mark;
};

}  // namespace

KXWolfRoomCpnSelectVIPGiftList::KXWolfRoomCpnSelectVIPGiftList(RoomContext& room, const Value& gifts,
                                                               const Value& chosen)
    : m_room(room) {
  fill().background({245, 245, 247}).swallow().onBack([this] { close(); });
  room.page().window().statusBarLight(false);
  addTopBar();
  addList(gifts, chosen);
}

void KXWolfRoomCpnSelectVIPGiftList::addTopBar() {
  const double statusBar = m_room.screen().statusBarHeight;
  HostView& bar =
      add<HostView>().width(Dim::match()).height(statusBar + BarHeight).top(0).background(white()).swallow();
  bar.add<HostLabel>().text("插队费设置").font(17, Weight::Medium).color(TITLE_COL).centerX().bottom(11);
  HostView& back = bar.add<HostView>().size(BarHeight, BarHeight).left(4).bottom(0).onTap([this] { close(); });
  back.add<HostImageView>().image("back_dark").size(24, 24).center();
  // The hint fills what lies between bar and list. With a status bar of 20 the list starts at 110
  // and the hint gets 46; with one of 60 it starts at 126 and the hint gets 22.
  add<HostLabel>()
      .text("设置插队费后，游戏内插队的玩家需要支付相应礼物")
      .font(12)
      .color(SETTING_ITEM_INFO_TITLE)
      .left(QueueMargin)
      .top(statusBar + BarHeight)
      .height(listTop(m_room.screen()) - statusBar - BarHeight);
}

void KXWolfRoomCpnSelectVIPGiftList::addList(const Value& gifts, const Value& chosen) {
  m_table = add<HostTableView>().width(Dim::match()).top(listTop(m_room.screen())).bottom(0);
  // The closures hold their own `gifts` and `chosen`, because rows are filled after the
  // constructor's arguments may have gone.
  m_table->background(white()).rows<GiftRow>(
      m_life, [gifts] { return gifts.size(); },
      [gifts, chosen](GiftRow& row, int at) {
        const Value gift = gifts[at];
        row.name->text(gift["name"].text());
        row.price->text(gift["pricelabel"].text());
        row.mark->gone(!sameId(gift["id"], chosen));
      });
  m_table->onRowTap(m_life, [this, gifts](int row) { choose(gifts[row]); });
  m_table->sayEnd();
}

void KXWolfRoomCpnSelectVIPGiftList::choose(const Value& gift) {
  m_room.api().call(op::setupFisrtGift, {{"giftid", gift["id"]}}, m_life, [this](const ApiReply& reply) {
    // A call that got through can still be refused by `ec`. The page then stays, so that the host
    // can tap another gift.
    if (reply.ok && reply.reply["ec"].num() == 0) close();
  });
}

// The room behind it is dark again.
void KXWolfRoomCpnSelectVIPGiftList::silenced() { m_room.page().window().statusBarLight(true); }

void KXWolfRoomCpnSelectVIPGiftList::close() { endDialog(*this, m_life); }

}  // namespace kx::room
