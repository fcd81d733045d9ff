/*
 * Builds the bar over the gift panel that shows the relation on sale, its gift and the floor
 * price, and that bids when the card is tapped. makeAuctionBar hands the view out while the pool
 * holds both a seller and auction data; the view keeps its own hold on both, so a tap still bids
 * for what is shown. What can change afterwards is the gift's skin: the pool's giftSkinChanged
 * makes the view copy the data again and redraw icon and name, provided the same offer still runs.
 */
#include "game_room/modes/auction/KXWolfRoomLRMMV2GiftMenuView.h"

#include <string>
#include <utility>

#include "foundation/color/palette.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/widgets/KXBubbleTipView.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/modes/auction/KXRoomLRMMV2GamePresenter.h"
#include "game_room/modes/auction/auctionLook.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr Size Bar{375, 128.5};
constexpr double OverPanel = 10;  // it covers the panel's round corners
constexpr Color Green{9, 207, 147};

class KXWolfRoomLRMMV2GiftMenuView : public Chained<KXWolfRoomLRMMV2GiftMenuView, HostView> {
 public:
  explicit KXWolfRoomLRMMV2GiftMenuView(KXRoomLRMMV2GamePresenter& game)
      : m_room(game.room()), m_seller(game.pool().sellerInfo), m_auction(*game.pool().auctionData) {
    // The bar is laid out for a width of 375 and scaled as a whole: a column of 750 gives a scale
    // of 2 and a height of 257.
    const double scale = game.room().screen().column / Bar.width;
    size(Dim::match(), Bar.height * scale);
    HostView& ground = add<HostView>().fill().shift({0, OverPanel}).corner(12, Corners::Top).swallow();
    ground.background(Gradient{{{104, 58, 214}, {196, 62, 196}}});
    HostView& bar = ground.add<HostView>().size(Bar.width, Bar.height).center().scale(scale);
    buildHead(bar);
    buildGift(bar, game);
    showGift();
    game.pool().giftSkinChanged.add(m_life, [this, &pool = game.pool()] {
      if (!pool.auctionData || pool.auctionData->offer() != m_auction.offer()) return;  // another is on sale by now
      m_auction = *pool.auctionData;
      showGift();
    });
  }

 private:
  void buildHead(HostView& bar) {
    HostLinearLayout& row = bar.add<HostLinearLayout>().across().gap(6).height(20).left(15).top(10);
    row.add<HostImageView>().image("auction_gavel").size(18.5, 18.5).centerY();
    row.add<HostLabel>().text("拍卖关系：").font(12).color(white()).centerY();
    // Parts of a day are said here.
    const std::string days = Value(m_auction.auctionTime / 86'400).text();
    // An auctionTime of 604'800 reads as 7天 behind the relation and the dot.
    HostLabel& relation = row.add<HostLabel>().text(m_auction.auctionType + "·" + days + "天").font(10).color(white());
    relation.height(16).corner(8).padding({7, 0, 7, 0}).background(Green).centerY();
    HostImageView& help = bar.add<HostImageView>().image("help").size(20, 20).right(15).top(10);
    help.onTap([this, &help] {
      showPointerTip(m_room.layers().getLayerView(LAYER::WINDOW),
                     {.text = "送出礼物累计价值需高于底价，竞拍才能成\n功，背包礼物也可以赠送",
                      .top = help.frameInWindow().y + 18,
                      .right = 5,
                      .ground = Blue,
                      .corner = 10,
                      .beside = 20});
    });
  }

  void buildGift(HostView& bar, KXRoomLRMMV2GamePresenter& game) {
    HostView& card = bar.add<HostView>().size(345, 70.5).centerX().bottom(19.5).corner(12).background(white(0.16));
    m_icon = card.add<HostImageView>().size(64.5, 64.5).left(15).centerY().fit(PictureFit::Fit);
    m_name = card.add<HostLabel>().font(16, Weight::Medium).color(white()).left(87.5).centerY(-11);
    const std::string price = "拍卖底价: " + Value(m_auction.giftPrice).text() + "缇币";
    card.add<HostLabel>().text(price).font(12).color(white(0.8)).left(87.5).centerY(12);
    // 送她 is the default: an "M" or an open mask turns it into 送他, an unknown sex doesn't.
    const bool isWoman = m_seller->sex != "M" && m_seller->maskState != OpenMask;
    HostLabel& send = card.add<HostLabel>().text(isWoman ? "送她" : "送他").font(14, Weight::Medium).color(BidPink);
    send.align(Align::Center).size(58, 30).corner(15).background(white()).right(15).centerY();
    // The panel may outlive the game by a moment.
    card.onTap(game.life().guard([this, &game, &send] { game.bid(send, m_auction, m_seller->kanuid, ""); }));
  }

  // Runs once while building and again for each skin that fits the offer; nothing else on the bar
  // depends on the skin.
  void showGift() {
    m_icon->image(m_auction.shownIcon());
    m_name->text(m_auction.shownName());
  }

  RoomContext& m_room;
  // A shared pointer of its own: the person stays alive for the tap even after the pool has
  // dropped or replaced him.
  const AuctionPlayer m_seller;
  AuctionData m_auction;
  Ref<HostImageView> m_icon;
  Ref<HostLabel> m_name;
  Lifetime m_life;
};

}  // namespace

Ref<HostView> makeAuctionBar(KXRoomLRMMV2GamePresenter& game) {
  // Both are needed, as the constructor and buildGift dereference them without asking. Callers
  // have to expect an empty Ref.
  if (!game.pool().sellerInfo || !game.pool().auctionData) return {};
  return makeRef<KXWolfRoomLRMMV2GiftMenuView>(game);
}

}  // namespace kx::room
