#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game_room/core/events/ChatSender.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

// Events for gifts, their effects and the room's notices.
namespace kx::room {

// The gift panel for one receiver, on the layer above the keyboard.
struct ShowGiftPanel {
  static constexpr std::string_view name = "ShowGiftPanel";
  Person receiver;
  RoomId roomId;
  bool whiteBackground = false;
  int giftListId = 0;  // a GiftListAppID; 0: that of the running game
  bool auctionGifts = false;
  bool showsMore = false;
};
struct ShowGiftPanel2Default : ShowGiftPanel {
  static constexpr std::string_view name = "ShowGiftPanel2Default";
};
// A user was chosen: opens the gift panel for him, or his card.
struct ShowGiftAndProfilePanel {
  static constexpr std::string_view name = "ShowGiftAndProfilePanel";
  Person user;
  bool showsGifts = true, showsCard = true;
  int giftListId = 0;  // as above
  int source = 1;      // of the card
  bool ignoresOwnGifts = false;
  bool onDimGround = false;
  std::optional<int> leaveSeatFlag = {};  // for the card
};
struct DismissGiftPanel {
  static constexpr std::string_view name = "DismissGiftPanel";
};
// Ask before you open the panel by itself: an open one keeps its receiver.
struct IsGiftPanelShown {
  static constexpr std::string_view name = "IsGiftPanelShown";
  using Answer = bool;
};
struct UpdateCurrentOnMicUsers {
  static constexpr std::string_view name = "UpdateCurrentOnMicUsers";
};
// The own coins have become less, or an answer has told how many are left.
struct CoinsChanged {
  static constexpr std::string_view name = "CoinsChanged";
};
// The bar for bids in a running auction, to stand above the gift panel.
struct GetAuctionBar {
  static constexpr std::string_view name = "GetAuctionBar";
  using Answer = Ref<HostView>;  // nothing: there is no auction
};

struct ShowGiftEffect {
  static constexpr std::string_view name = "ShowGiftEffect";
  Value gift;  // "sender", "receiver", "gift_info", "vgift_info", "extra_info"
};
struct CloseEffect {
  static constexpr std::string_view name = "CloseEffect";
};
struct PlayGiftStart {
  static constexpr std::string_view name = "playGiftStart";
};
struct GiftPlayed {
  static constexpr std::string_view name = "GiftPlayed";
};
// A film for a gift to several receivers begins or has ended: the banners of users who come in wait for it.
struct GiftFilmPlays {
  static constexpr std::string_view name = "GiftFilmPlays";
  bool plays = false;
};
// A gift flies from seat to seat; its "extra" says how it looks.
struct AddFaceGiftEffectQueue {
  static constexpr std::string_view name = "AddFaceGiftEffectQueue";
  Value extra;
  UserId sender, receiver;
};
// A gift to several seats, each time that it is given in one run.
struct AddMicGiftEffectQueue {
  static constexpr std::string_view name = "AddMicGiftEffectQueue";
  struct Receiver {
    UserId kanuid;
    int count = 0;  // until now
  };
  std::string run, icon;
  std::vector<Receiver> receivers;
};
struct AddHostClawEffect {
  static constexpr std::string_view name = "AddHostClawEffect";
};
struct ClearHostClawEffectQueue {
  static constexpr std::string_view name = "ClearHostClawEffectQueue";
};

// A user has become today's best in his kind of game.
struct ModelRankChanged {
  static constexpr std::string_view name = "ModelRankChanged";
  Value best;  // "type", "leftInfo" and, for pairs, "rightInfo"
};
// A user with a special relation to another user has sat down.
struct SpecialRelationUpSeat {
  static constexpr std::string_view name = "SpecialRelationUpSeat";
  Value pair;  // "kanuid", "relationKanuid"; "mode" and "flag" of his seat
};
// The film of a couple, to play after the next gift.
struct CoupleEffect {
  static constexpr std::string_view name = "CoupleEffect";
  Value film;
};

// ---- Effects that cover the whole room take turns: each calls `finish` at its end.
enum class EffectLevel : std::uint8_t { HighLevel, MiddleLevel, LowLevel };
struct AddRoomEffect {
  static constexpr std::string_view name = "AddRoomEffect";
  LifeSign owner;  // the effect goes with it
  std::function<void(std::function<void()> finish)> start;
  std::function<void()> stop = {};  // runs when the room is left
  EffectLevel level = EffectLevel::HighLevel;
  bool ofMode = true;         // dropped when another mode begins
  bool waitsForFilm = false;  // of a gift
};

// ---- Users who come in
struct AddUserToWelcomeQueue {
  static constexpr std::string_view name = "AddUserToWelcomeQueue";
  ChatSender guest;
  std::string friendName, friendAvatar;
  int animationLevel = 1;  // 3 with wings
  int effectType = 0;
  std::string svga, wingVideo;
  Value wing;
};
struct AddNormalUserToWelcomeQueue {
  static constexpr std::string_view name = "AddNormalUserToWelcomeQueue";
  ChatSender guest;
  std::string carSmallSource;                                // his car beside the banner
  std::string welcomeBgSkin, welcomeBgSkinCar;               // behind the middle banner, the second with a car
  std::string nobleWelcomeBgNoIcon, nobleWelcomeBgWithIcon;  // behind the large one, the first with a car
};
struct AddCarSvgaToWelcomeQueue {
  static constexpr std::string_view name = "AddCarSvgaToWelcomeQueue";
  UserId kanuid;
  std::string carSvgaUrl;
  std::string sound;
  // The users in the car: each with his picture, the upper left corner of his place, and a frame. Empty: no users are
  // shown.
  struct Passenger {
    std::string avatar;
    Point place;
    std::string frame;
  };
  std::vector<Passenger> passengers;
  std::optional<double> avatar_into, avatar_duration;  // when they come, and for how long they stay, in milliseconds
};

// ---- Notices, each as its push describes it
struct ShowBroadCast {
  static constexpr std::string_view name = "ShowBroadCast";
  Value broadcast;
};
struct ShowBroadCastToast {
  static constexpr std::string_view name = "ShowBroadCastToast";
  Value notice;  // "text", "gotoUrl", "windowType"
};
struct NewTopMarquee {
  static constexpr std::string_view name = "NewTopMarquee";
  Value strip;  // "background", "textArr", "gotoUrl", "playAction" and its icons
};
struct RoomMessageTopViewMsg {
  static constexpr std::string_view name = "RoomMessageTopViewMsg";
  Value view;
};
struct LuckyGiftEntrance {
  static constexpr std::string_view name = "luckyGiftEntrance";
  Value data;
};
struct RoomVideoEffect {
  static constexpr std::string_view name = "RoomVideoEffect";
  Value film;  // as the phone's player takes it
};
struct RefreshRoomBackground {
  static constexpr std::string_view name = "RefreshRoomBackground";
  std::string address;  // empty: the room's own
};
struct CharmUpgrade {
  static constexpr std::string_view name = "CharmUpgrade";
  UserId kanuid;
  std::string user, icon;
  int level = 0;
};
struct ShowNobleLevelUp {
  static constexpr std::string_view name = "ShowNobleLevelUp";
  std::string svga, mp4, avatar;
  std::string tip1, tip2;
};

// ---- Activities with gifts
struct SweetGiftPush {
  static constexpr std::string_view name = "SweetGiftPush";
  double timestamp = 0;
  int index = 0;  // in its run, from 1
  bool isShown = false;
  Value gifts;
  UserId receiver;
};
struct DealMarryActivity {
  static constexpr std::string_view name = "DealMarryActivity";
};
struct MarryActivityAgreeBtnClick {
  static constexpr std::string_view name = "MarryActivityAgreeBtnClick";
  Value line;
};
// How an activity wants its chat line to look: listeners that know add a map to the answers.
struct GetActivityConfig {
  static constexpr std::string_view name = "GetActivityConfig";
  int subType = 0, actionType = 0;
  std::vector<Value>& answers;
};

}  // namespace kx::room
