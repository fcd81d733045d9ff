/*
 * Shows the two banners of an auction, one at its start and one when somebody is sold, each for
 * three seconds. Both put their content on a card from the same helpers but differ in what carries
 * it: the start opens a dialog of its own, the deal lays a cover over the layer that the caller
 * gives. The deal takes all it shows from the push and not from the seat data, so it can appear
 * after that data has been cleared. Taking its cover away also sets off
 * PlayHunterUpLevelAnimation.
 */
#include "game_room/modes/auction/auctionBanners.h"

#include <memory>
#include <string>

#include "foundation/color/palette.h"
#include "foundation/events/EventBus.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/widgets/coverPage.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/events/ActivityEvents.h"
#include "game_room/modes/auction/AuctionData.h"
#include "game_room/modes/auction/KXRoomLRMMV2PlayerInfo.h"
#include "platform/values/Text.h"
#include "platform/views/HostAnimation.h"
#include "platform/views/HostDialog.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr double BannerTime = 3, DrawnWidth = 375;
constexpr Color Grey{243, 243, 243}, PaleGrey{245, 245, 245}, VioletVeil{125, 75, 232, 0.3};

// Sizes are given for a column 375 wide and the whole card is scaled to the real one: at 750 the
// factor is 2, and a card of 315 appears 630 wide.
HostView& addCard(RoomContext& room, HostView& parent, Size size) {
  return parent.add<HostView>()
      .size(size.width, size.height)
      .center()
      .corner(15)
      .background(white())
      .scale(room.screen().column / DrawnWidth);
}

void addTitle(HostView& card, std::string_view text, Color color) {
  card.add<HostLabel>().text(text).font(18, Weight::Medium).color(color).centerX().top(30);
}

// What was sold, in a capsule at the lower edge.
HostLinearLayout& addCapsule(HostView& card, double height, double bottom) {
  HostLinearLayout& capsule = card.add<HostLinearLayout>().across().gap(8).height(height).centerX().bottom(bottom);
  // Half the height as corner gives round ends, 25 for a height of 50. The caller may still
  // replace the padding and the gap.
  return capsule.corner(height / 2).padding({20, 0, 20, 0}).contentGravity({Align::Center, Align::Center});
}

// The pair is 185 wide and each column 95, so the left one covers 0 to 95 and the right one 90 to
// 185: the heads overlap by 5.
void addPartner(RoomContext& room, HostView& pair, const Value& user, Color color, bool atRight) {
  HostLinearLayout& column = pair.add<HostLinearLayout>().width(95).gap(8);
  if (atRight) {
    column.right(0);
  } else {
    column.left(0);
  }
  HostImageView& head = column.add<HostImageView>().image(room.bridge().pictureUrl(user["avatar"].text()));
  head.size(95, 95).corner(47.5).border(2, white());
  column.add<HostLabel>().text(cutText(user["name"].text(), 4, "..")).font(14, Weight::Medium).color(color).centerX();
}

}  // namespace

void showAuctionBegin(RoomContext& room, const AuctionData& auction, const KXRoomLRMMV2PlayerInfo& seller) {
  // Shared, because the timer at the end needs the dialog after this function has returned.
  const auto dialog = std::make_shared<HostDialog>(room.page());
  HostView& card = addCard(room, dialog->cancelable(false).unasked().content(), {315, 355});
  addTitle(card, "拍卖开始", Ink);
  HostView& stage = card.add<HostView>().size(150, 150).centerX().top(75);
  stage.add<HostImageView>().image("auction_glow").fill();
  // The anchor lies near the lower right corner, at 99 and 93.5 of 110, so the gavel swings about
  // that point and not about its middle.
  HostImageView& gavel = stage.add<HostImageView>().image("auction_gavel").size(110, 110).center().anchor(0.9, 0.85);
  room.page()
      .animate(gavel)
      .rotate(24, 0)
      .seconds(0.35)
      .curve(Curve::Accel)
      .andBack()
      .times(HostAnimation::Forever)
      .start();

  // With 75 for the capsule and 65 for the picture, 5 stay free above and below; the left padding
  // of 5 matches them.
  HostLinearLayout& capsule = addCapsule(card, 75, 35).padding({5, 0, 28, 0}).gap(25).background(Grey);
  capsule.add<HostImageView>().image(room.bridge().pictureUrl(seller.avatar)).size(65, 65).corner(32.5);
  HostLinearLayout& relation = capsule.add<HostLinearLayout>().gap(5);
  relation.add<HostImageView>()
      .image(auction.auctionIcon)
      .size(36, 16)
      .fit(PictureFit::Fit)
      .background(VioletVeil)
      .corner(8)
      .centerX();
  relation.add<HostLabel>().text(auction.relation()).font(16).color(Quiet).centerX();
  dialog->show();
  room.page().after(BannerTime, room.life(), [dialog] { dialog->dismiss(); });
}

void showAuctionDeal(RoomContext& room, HostView& layer, const Value& push) {
  const Value seller = push["auctioneer"], buyer = push["bidder"], sold = push["auctionInfo"];
  // An auction that ended without a buyer has nothing to show, so no cover is laid and no event
  // posted.
  if (seller.empty() || buyer.empty() || sold.empty()) return;
  const AuctionData auction = AuctionData::from(sold);
  const int days = int(push["totalDays"].num());  // of a relation of their own; 0: they have not earned one
  const Color ink = days ? white() : Ink;

  // Catches touches and ignores back: only the timer below takes the banner away.
  HostView& cover = layer.add<HostView>().background(black(0.4)).swallow().onBack([] {});
  coverPage(cover);
  HostView& card = addCard(room, cover, {315, 329});
  // Replaces the white that addCard has set; the ink turns white to match.
  if (days) card.background(Gradient{{{255, 98, 164}, {122, 60, 210}}, Gradient::TopToBottom});
  addTitle(card, "拍卖成交", ink);
  card.add<HostImageView>().image("auction_deal_glow").size(263, 126).centerX().top(83);
  HostView& pair = card.add<HostView>().size(185, 125).centerX().top(99);
  addPartner(room, pair, seller, ink, false);
  addPartner(room, pair, buyer, ink, true);
  card.add<HostImageView>().image(days ? "auction_seal_exclusive" : "auction_seal").size(46, 46).centerX().top(126);

  HostLinearLayout& capsule = addCapsule(card, 50, 40).background(days ? white(0.2) : PaleGrey);
  // The exclusive icon is a picture of the app, the other one comes from the offer by its address,
  // and their sizes differ accordingly.
  const std::string icon = days ? "auction_exclusive" : room.bridge().pictureUrl(auction.auctionIcon);
  capsule.add<HostImageView>().image(icon).size(days ? 40 : 36, days ? 40 : 16).fit(PictureFit::Fit);
  // Seven days give "专属关系·7天"; without days the relation that was offered is named.
  const std::string words = days ? "专属关系·" + std::to_string(days) + "天" : auction.relation();
  capsule.add<HostLabel>().text(words).font(14).color(ink);

  // The card is made invisible first, so that it does not flash before the fade begins.
  room.page().animate(card.alpha(0)).alpha(0, 1).seconds(0.2).start();
  // The timer is tied to the room's life, which is why it may hold the room by reference.
  room.page().after(BannerTime, room.life(), [&room, view = Ref<HostView>(cover)] {
    silence(*view);
    room.events().post(PlayHunterUpLevelAnimation{});
  });
}

}  // namespace kx::room
