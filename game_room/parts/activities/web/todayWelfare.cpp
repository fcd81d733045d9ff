/*
 * Shows a card that sells one gift at a lower price, and sends the gift to somebody in the room
 * when its button is tapped. Both entry points build the same card from the activity's `giftInfo`.
 * The unasked one first compares and stores the date and later closes the card by itself, while
 * the other does neither. The button closes the card before the gift is sent, so the outcome is
 * told by `sent` or by the room's handling of failed gifts.
 */
#include "game_room/parts/activities/web/todayWelfare.h"

#include <optional>
#include <string>
#include <utility>

#include "foundation/api/ServiceClient.h"
#include "foundation/color/palette.h"
#include "foundation/notices/Film.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/widgets/safeClick.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/GiftSender.h"
#include "game_room/core/api/KXWolfRoomDataProvider.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/core/state/SeatedUsers.h"
#include "game_room/parts/activities/activityLook.h"
#include "platform/Host.h"
#include "platform/services/TextStore.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::room {
namespace {

constexpr double SideRoom = 30, PictureHeight = 240, ShownFor = 5;
constexpr std::string_view LastDay = "kx_wolf_room_activity_today_welfare";

// A film that begins anew when it has run out.
class EndlessFilm {
 public:
  EndlessFilm(HostView& area, RoomContext& room, const std::string& address)
      : m_film(room.page(), room.files(), area, {0, 0, room.screen().column - 2 * SideRoom, PictureHeight}),
        m_address(address) {
    play();
  }

 private:
  void play() {
    m_film.play(m_address, [this](bool seen) {
      // A film that was not seen is left alone, since starting it again could go on failing
      // without end.
      if (seen) play();
    });
  }
  Film m_film;
  const std::string m_address;
};

void addPicture(HostCell& area, RoomContext& room, const std::string& address) {
  // The end of the address decides; whatever has neither ending, a plain name like "cake" too, is
  // taken for a picture.
  if (address.ends_with(".mp4")) {
    area.make<EndlessFilm>(room, address);
  } else if (address.ends_with(".svga")) {
    area.add<HostSvgaPlayer>(room.page()).fill().play(address);
  } else {
    area.add<HostImageView>().image(address).fit(PictureFit::Fit).fill();
  }
}

// The host, else somebody of the other sex who sits, else the room's owner.
std::string receiverIn(const RoomContext& room) {
  const KXWolfRoomMsgDataPool& store = room.store();
  if (store.roles.isHasHost()) return store.roles.getHostInfoKanuId();
  const std::vector<SeatedUser> others = store.seated.getMaiShangDiffSexGuest(true);
  // The first one found is taken. The owner needs no seat to receive the gift.
  return others.empty() ? store.roles.getRoomOwnerId() : others.front().kanuid;
}

void quickSendGift(RoomContext& room, const Value& gift, const std::function<void()>& sent) {
  const std::string receiver = receiverIn(room), category = gift["category"].text(),
                    package = gift["is_package"].text();
  // Without a gift id or a receiver nothing is sent and `sent` is not called.
  if (gift["id"].text().empty() || receiver.empty()) return;
  // A gift without a category goes under the app id of the current game. A missing `is_package`
  // stays unset, which is not the same as a 0 that was given.
  room.gifts().send(
      {.appId = category.empty() ? Value(room.store().switches.getCurrentGameGiftAppid()) : Value(category),
       .receiver = receiver,
       .giftId = gift["id"],
       .isCombo = false,
       .isPackage = package.empty() ? std::nullopt : std::optional(int(gift["is_package"].num()))},
      room.life(), [&room, sent, receiver, id = gift["id"]](const ApiReply& reply) {
        if (reply.ok) return sent();
        // A lost reply leaves open whether the gift was paid for. It is therefore neither taken as
        // success nor reported as failure; `sent` is passed on with the gift and its receiver
        // instead.
        if (reply.isLost()) return room.gifts().whenShown(id, receiver, sent);
        room.provider().bottomGiftFailed(reply);
      });
}

PopoverContainerView& showCard(RoomContext& room, const Value& gift, std::function<void()> sent) {
  PopoverContainerView& sheet = openSheet(room.page(), nullptr, AnimationDirection::Center).ground(clear());
  HostLinearLayout& card = sheet.panel().width(room.screen().column - 2 * SideRoom).corner(16).clip();
  card.contentGravity({Align::Center, Align::Start}).padding({0, 0, 0, 18}).shadow({.blur = 24});
  HostCell& area = card.add<HostCell>("picture");
  area.width(Dim::match())
      .height(PictureHeight)
      .background(Gradient{{{255, 226, 238}, {232, 224, 255}}, Gradient::TopToBottom});
  addPicture(area, room, gift["icon"].text());
  HostLabel& tag = area.add<HostLabel>().text(gift["activityName"].text()).font(12, Weight::Semibold).color(white());
  tag.padding({12, 5, 12, 5}).corner(12, Corners::BottomRight).background(Magenta).left(0).top(0);

  addCardText(card, gift["title"].text(), 18, Ink, Weight::Semibold).marginTop(16);
  addCardText(card, gift["note"].text(), 13, Muted).marginTop(5);
  HostView& buy = card.add<HostView>().size(200, 50).corner(25).background(Festive).marginTop(16);
  HostLinearLayout& price =
      buy.add<HostLinearLayout>().across().gap(5).contentGravity({Align::Unset, Align::Center}).center();
  addCardText(price, gift["price"].text() + "缇缇币", 17, white(), Weight::Semibold);
  HostView& before = price.add<HostView>();
  before.add<HostLabel>().text("(" + gift["beforePrice"].text() + "缇缇币)").font(11).color(white(0.8));
  // A thin line across the middle strikes out the former price.
  before.add<HostView>().height(1).left(0).right(0).centerY().background(white(0.8));
  // The sheet and the button are captured by reference, as the button is part of the sheet. The
  // gift and `sent` are held by value, because the tap comes after this function has returned.
  buy.onTap([&room, &sheet, &buy, gift, sent = std::move(sent)] {
    safeClick(room.page(), buy, 0.5);
    sheet.dismiss();
    quickSendGift(room, gift, sent);
  });
  addCardText(card, "关闭", 14, Muted).padding({20, 10, 20, 4}).onTap([&sheet] { sheet.dismiss(); });
  return sheet;
}

}  // namespace

void showTodayWelfareDialog(RoomContext& room, const Value& activity, std::function<void()> sent) {
  // The phone's local date decides, so a new offer is possible from midnight and not 24 hours
  // after the last one.
  const std::string today = room.host().localDate("%Y-%m-%d");
  if (room.host().preferences.get(LastDay, "") == today) return;
  // Stored before the card appears, so the offer counts for today even if nothing is bought.
  room.host().preferences.set(LastDay, today);
  const Ref<PopoverContainerView> sheet(showCard(room, activity["giftInfo"], std::move(sent)));
  // The user may close the card within these five seconds, so the timer holds a `Ref` and not the
  // bare reference.
  room.page().after(ShownFor, room.life(), [sheet] { sheet->dismiss(); });
}

// The date is neither read nor stored here, so the card can be opened any number of times a day
// and doesn't use up the room's own offer.
void showTodayWelfareDialogWithoutAutoDismiss(RoomContext& room, const Value& activity, std::function<void()> sent) {
  showCard(room, activity["giftInfo"], std::move(sent));
}

}  // namespace kx::room
