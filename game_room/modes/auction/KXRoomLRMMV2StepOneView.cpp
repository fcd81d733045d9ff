/*
 * Builds the auction board: a card with the seller, two tiles for relation and gift and two
 * buttons, and beside it the ranking. The constructor makes the views once and ties the taps to
 * the presenter; updateUI() then sets them from the presenter's pool. Taps on the gift and the
 * buttons don't rely on what was last drawn: they read the pool afresh or leave the decision to
 * the presenter.
 */
#include "game_room/modes/auction/KXRoomLRMMV2StepOneView.h"

#include "foundation/color/palette.h"
#include "foundation/widgets/safeClick.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/modes/auction/KXRoomLRMMV2GamePresenter.h"
#include "game_room/modes/auction/auctionLook.h"
#include "platform/Host.h"
#include "platform/values/Text.h"
#include "platform/views/LastTap.h"

namespace kx::room {
namespace {

constexpr Size Card{195, 225};
// The ranking begins 30 inside the card of 195; its grounds start 34 further in, at 199, and so
// clear the card's edge by 4.
constexpr double Top = 16, RankLeft = 165, HeadWidth = 83, ButtonHeight = 35, ButtonEdge = 12;

class SellerHead : public KXRoomLRMMV2HeadView {
 public:
  SellerHead(KXRoomLRMMV2GamePresenter& game, HostView& place)
      : KXRoomLRMMV2HeadView(game, place, HeadWidth, Seat::Seller) {
    setHeadBgUrl("auction_ring");
    moveMenuIn(5);
  }

 private:
  void onClickHead() override {
    if (!info()) return game().tapEmptySeat();
    const RoomSwitches& switches = room().store().switches;
    // The room flag goes along just when canLeaveSeat() holds; otherwise the presenter gets
    // nullopt.
    game().onClickHeadIcon(*info(), switches.canLeaveSeat() ? std::optional(switches.getRoomFlag()) : std::nullopt);
  }
};

}  // namespace

KXRoomLRMMV2StepOneView::KXRoomLRMMV2StepOneView(KXRoomLRMMV2GamePresenter& game, HostView& board) : m_game(game) {
  HostView& card = board.add<HostView>().size(Card.width, Card.height).left(0).top(Top);
  card.add<HostImageView>().image("auction_card").fill();
  m_relation = addTile(card, 8);
  // Mirrors the tile at 8: 195 - 98 = 97, and a tile of 90 from there leaves 8 at the right.
  m_gift = addTile(card, Card.width - 98);
  m_gift.view->onTap([this] {
    const KXWolfRoomModeLRMMV2DataPool& pool = m_game.pool();
    if (pool.auctionData && pool.sellerInfo)
      m_game.bid(*m_gift.view, *pool.auctionData, pool.sellerInfo->kanuid, "网络请求失败，请稍后重试");
  });
  m_setting = card.add<HostLabel>().font(12).color(white(0.8)).centerX().bottom(20);
  m_first = addButton(card, 88, [this] {
    // The step is asked at the tap: while it is AuctionSetting the button opens the settings, in
    // any other step it joins.
    if (m_game.pool().currentGameStep == AuctionSetting) return m_game.showV2AuctionSet();
    m_game.join();
  });
  m_first->background(Gradient{{{146, 84, 255}, {214, 72, 240}}});
  m_second = addButton(card, 64, [this] { m_game.decide(); });
  m_second->right(ButtonEdge).background(Gradient{{{255, 120, 170}, Magenta}});
  buildSeller(card);
  m_rank = std::make_unique<KXRoomLRMMV2RankView>(game, board.add<HostView>().left(RankLeft).top(Top));
}

// The plus and the invitation lie over the head in the same place and take no touches, so that
// taps on them reach SellerHead::onClickHead().
void KXRoomLRMMV2StepOneView::buildSeller(HostView& card) {
  m_name = card.add<HostLabel>().font(12, Weight::Bold).color(white()).centerX().top(102);
  HostView& place = card.add<HostView>().size(HeadWidth, HeadWidth).centerX().top(12);
  m_seller = std::make_unique<SellerHead>(m_game, place);
  m_apply = place.add<HostImageView>().image("add").size(24, 24).center().touchable(false);
  m_invitation = place.add<HostLabel>().font(12).color(white()).center().touchable(false);
}

KXRoomLRMMV2StepOneView::Tile KXRoomLRMMV2StepOneView::addTile(HostView& card, double left) const {
  HostView& tile = card.add<HostView>().size(90, 58).left(left).top(120);
  HostView& disc =
      tile.add<HostView>().size(45, 45).corner(22.5).centerX().background(white(0.1)).border(1, white(0.14));
  return {tile, disc.add<HostImageView>().fit(PictureFit::Fit).center(),
          tile.add<HostLabel>().font(10).color(white(0.85)).maxWidth(88).centerX().bottom(0)};
}

void KXRoomLRMMV2StepOneView::Tile::show(std::string_view picture, Size size, std::string_view text) const {
  icon->image(picture).size(size.width, size.height);
  caption->text(text);
}

HostLabel& KXRoomLRMMV2StepOneView::addButton(HostView& card, double width, std::function<void()> action) const {
  HostLabel& button = card.add<HostLabel>().font(12, Weight::Medium).color(white()).align(Align::Center);
  button.size(width, ButtonHeight).corner(ButtonHeight / 2).bottom(8);
  return button.onTap([this, &button, action = std::move(action)] {
    safeClick(m_game.room().page(), button, ButtonPause);
    action();
  });
}

// ---- Showing

void KXRoomLRMMV2StepOneView::updateUI() {
  showSeller();
  showGoods();
  showButtons();
  m_rank->updateRankData();
}

// The seller comes first, then the rows by rank. The heads stay owned by this board, so the
// pointers must not be used after it is gone.
std::vector<KXRoomLRMMV2HeadView*> KXRoomLRMMV2StepOneView::heads() {
  std::vector<KXRoomLRMMV2HeadView*> all{m_seller.get()};
  for (const auto& row : m_rank->rows()) all.push_back(&row->head());
  return all;
}

void KXRoomLRMMV2StepOneView::showSeller() {
  const AuctionPlayer& seller = m_game.pool().sellerInfo;
  m_seller->updateInfo(seller);
  m_seller->setMenu(seller && m_game.isAbove(*seller));
  m_name->text(seller ? cutText(seller->name, 4, "..") : "拍卖嘉宾");
  // The first that holds decides: a seller leaves no offer, a host reads 邀请 even if he has
  // applied, and an applicant reads 已申请. With neither seller nor offer the plus is shown.
  const std::string_view offer = seller ? "" : m_game.isHost() ? "邀请" : m_game.isApplied() ? "已申请" : "";
  m_invitation->text(offer);
  m_apply->hidden(seller || !offer.empty());
}

// They are on sale only while somebody sits there.
void KXRoomLRMMV2StepOneView::showGoods() {
  const auto& auction = m_game.pool().auctionData;
  const AuctionPlayer& seller = m_game.pool().sellerInfo;
  const bool isOnSale = auction && seller;
  // The key joins offer and seller, so it changes when either of them does.
  m_game.room().host().lastTap.guard(*m_gift.view, isOnSale ? auction->offer() + " of " + seller->kanuid : "");
  if (!isOnSale) {
    m_relation.show("ring", {24, 24}, "拍卖关系");
    return m_gift.show("gift", {24, 24}, "竞拍礼物");
  }
  const bool isNamed = !auction->auctionType.empty();
  m_relation.show(auction->auctionIcon, {35, 16}, isNamed ? auction->relation() : "拍卖关系");
  m_gift.show(auction->shownIcon(), {37, 37}, auction->shownName());
}

void KXRoomLRMMV2StepOneView::showButtons() {
  const KXWolfRoomModeLRMMV2DataPool& pool = m_game.pool();
  // Steps are compared by their order, so those after AuctionStarted count as started too.
  const bool isStarted = pool.currentGameStep >= AuctionStarted, decides = isStarted && m_game.isHost();
  m_setting->text(pool.isSetting && !isStarted ? "正在设置拍卖内容…" : "");
  const bool sells = pool.sellerInfo && m_game.isSelf(pool.sellerInfo->kanuid);
  // Without a seller both buttons are gone. Before the start the seller alone gets this one, as
  // 拍卖设置; from the start on everybody does, as 参与拍卖.
  m_first->gone(!pool.sellerInfo || (!isStarted && !sells)).text(isStarted ? "参与拍卖" : "拍卖设置");
  m_second->gone(!pool.sellerInfo || !decides);
  m_second->text(!pool.hasGift() ? "流拍" : pool.hasUnLockStep2() ? "下一阶段" : "成交");
  // Side by side the buttons take 12 to 100 and 119 to 183 of the 195; alone, the first goes to
  // the middle.
  if (decides) {
    m_first->left(ButtonEdge);
  } else {
    m_first->centerX();
  }
}

}  // namespace kx::room
