#include "game_room/core/actions/RoomJumps.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/page/PageParams.h"
#include "foundation/page/leadOn.h"
#include "foundation/question/QuestionCard.h"
#include "foundation/toast/KZToast.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/KXWolfBuild.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/switchMedia.h"
#include "game_room/core/events/PageEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomGotos.h"
#include "game_room/core/state/SeatedUsers.h"
#include "game_room/core/state/smallRoom.h"
#include "platform/Host.h"
#include "platform/services/Goto.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostWolfBridge.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

constexpr std::string_view HereAlready = "您已在当前房间";
constexpr double PageClosing = 0.8;  // a page above the room goes by itself
constexpr double Settling = 0.5;     // until the room lies on top again
constexpr double Rest = 1;           // between two jumps

bool contains(std::string_view text, std::string_view part) { return text.find(part) != text.npos; }

bool leadsIntoPackage(std::string_view gotoText) {
  return contains(gotoText, "goto_universal_velapage") &&
         (contains(gotoText, "_ibid=" + std::string(PackageIdIos)) ||
          contains(gotoText, "_abid=" + std::string(PackageIdAndroid)));
}

Value paramsOf(std::string_view gotoText) {
  const auto way = readGoto(gotoText);
  return way ? way->pageParams()["urlParams"] : Value();
}

// A caller may not know the room, but its goto does. Whoever has said that he leaves comes back if he wants to.
bool isHere(const Jump& jump, const RoomId& here) {
  RoomId room = jump.roomId;
  if (room.empty() && !jump.isFarewell) room = paramsOf(jump.gotoText)["roomid"].text();
  return !room.empty() && room == here;
}

// Such a page finds that user first, and only then ends the room that lies below it: nobody is left in no room for
// somebody who has gone. But whoever has said that he leaves does so.
bool followsSomebody(const Jump& jump) {
  return !jump.isFarewell && paramsOf(jump.gotoText)["enter_type"].num() == FollowsSomebody;
}

// False while another jump is under way. Each try prolongs nothing: the way is free a second after the first.
bool begin(RoomContext& room) {
  room.page().after(Rest, room.life(), [&room] { room.store().gotos.isJumping = false; });
  return !std::exchange(room.store().gotos.isJumping, true);
}

// Only the room gives way, whatever has been opened above it since. A plain web address takes no page's place.
void openInstead(RoomContext& room, const std::string& gotoText) {
  const bool isReplaced = isOnTop(room.page()) && readGoto(gotoText);
  room.host().navigator.open(gotoText, PageAnimation::RightToLeft, isReplaced);
  if (!isReplaced) room.host().navigator.close(room.page(), PageAnimation::None);
}

// Uncovers the room, which the next page then replaces. What has been opened since the tap stays where it is.
void uncover(RoomContext& room, double delay, std::function<void()> then) {
  const auto hasGoneOn = watchForPages(room.host().navigator);
  room.page().after(delay, room.life(), [&room, hasGoneOn, then = std::move(then)] {
    if (!hasGoneOn()) room.host().navigator.popTo(MainScript);
    room.page().after(Settling, room.life(), then);
  });
}

bool hasLeft(const RoomContext& room) {
  const auto status = room.store().roomStatus;
  return status == KX_WOLF_ROOM_STATUS::Destroy || status == KX_WOLF_ROOM_STATUS::HandedOver;
}

// The other room's join ends this visit on the server: no quit request follows it.
void leaveForRoom(RoomContext& room, const Jump& jump) {
  if (followsSomebody(jump)) return room.host().navigator.open(jump.gotoText, PageAnimation::RightToLeft);
  room.store().roomStatus = KX_WOLF_ROOM_STATUS::Destroy;
  room.events().post(LeaveRoom{});
  openInstead(room, jump.gotoText);
}

bool ownUserSits(const RoomContext& room) {
  const std::string self = room.bridge().getCurrentKanuId();
  return std::ranges::any_of(room.store().seated.getGameInMicUserData({.hostAndGuest = true}),
                             [&](const SeatedUser& user) { return user.kanuid == self; });
}

// A new question takes the place of an older one. The phone may have rung while it stood.
void askOnSeat(RoomContext& room, const Jump& jump) {
  room.store().gotos.question.reset();
  const auto go = [&room, jump] {
    if (!room.bridge().checkMediaIsBusy()) leaveForRoom(room, jump);
  };
  QuestionCard& card = ask(room.page(), {.title = "您正在麦上，是否跳转前往？",
                                         .answers = {{"取消", {}}, {"前往", go, QuestionCard::Confirm}}});
  room.store().gotos.question = std::make_shared<Owned<QuestionCard>>(card);
}

// No other room takes the place of this one.
void leave(const RoomContext& room, const Jump& jump) {
  room.events().post(LeaveRoom{jump.favorite, jump.leaveReason});
  room.store().roomStatus = KX_WOLF_ROOM_STATUS::Destroy;
}

void jumptoBigRoom(RoomContext& room, const Jump& jump, double delay) {
  if (!begin(room) && !jump.isFarewell) return;  // a user who has said that he leaves does so
  uncover(room, delay, [&room, jump, wasHere = !hasLeft(room)] {
    if (wasHere && hasLeft(room)) return;  // for a hut meanwhile, which opens by itself
    if (!isOnTop(room.page())) {           // he has gone elsewhere since
      if (!jump.isFarewell) return;
      leave(room, jump);
      return room.host().navigator.close(room.page(), PageAnimation::None);
    }
    if (jump.isFarewell || isSmallRoom(room) || !ownUserSits(room)) return leaveForRoom(room, jump);
    askOnSeat(room, jump);
  });
}

// Whoever names no room may have tapped on a page above this one, and wants to come here.
void stayHere(RoomContext& room, const Jump& jump, double delay) {
  const auto say = [&room] { room.page().toast(HereAlready, isSmallRoom(room) ? 1 : 2); };
  if (jump.roomId.empty() && !isOnTop(room.page())) return uncover(room, delay, say);
  room.page().post(room.life(), say);
}

// An earlier jump leads on only if it has left the room, too: otherwise it may still ask whether to leave.
void leaveAndOpen(RoomContext& room, const Jump& jump, double delay) {
  const bool wasHere = !hasLeft(room);
  leave(room, jump);
  if (!begin(room) && !wasHere) return;
  room.store().gotos.leadsOn = true;
  uncover(room, delay, [&room, gotoText = jump.gotoText] { openInstead(room, gotoText); });
}

}  // namespace

JumpRoad classifyJump(const Jump& jump, const RoomId& currentRoomId) {
  if (jump.gotoText.empty()) return JumpRoad::Nowhere;
  if (jump.gotoText == "blank") return JumpRoad::Blank;
  if (!leadsIntoPackage(jump.gotoText)) return jump.kind == JumpKind::Instead ? JumpRoad::Away : JumpRoad::Above;
  if (contains(jump.gotoText, "loveSmallRoom")) return JumpRoad::SmallRoom;
  return isHere(jump, currentRoomId) ? JumpRoad::SameRoom : JumpRoad::BigRoom;
}

bool isCalling(const RoomContext& room) {
  const auto& isBusy = room.host().wolf.mediaBusy;
  return isBusy && isBusy(false);
}

bool isWayOpen(const RoomContext& room, std::string_view way) {
  return readGoto(way) && !(leadsIntoPackage(way) && isCalling(room));
}

// From a small room every way into a room is the same: it is left at once, and the server hears why. During a call no
// room can begin, so whoever left this one would be in none: he stays, and the phone tells him why.
void jumptoOtherRoom(RoomContext& room, const Jump& jump) {
  const double delay = jump.kind == JumpKind::OverLater ? PageClosing : 0;
  const std::string here = room.store().getRoomId();
  JumpRoad road = classifyJump(jump, here);
  if (road == JumpRoad::BigRoom || road == JumpRoad::SmallRoom) {
    if (isSmallRoom(room) && isHere(jump, here)) {
      road = JumpRoad::SameRoom;
    } else if (room.bridge().checkMediaIsBusy()) {
      return;
    } else if (isSmallRoom(room) && !followsSomebody(jump)) {
      return leaveAndOpen(room, jump, delay);
    }
  }
  switch (road) {
    case JumpRoad::Nowhere: return;
    case JumpRoad::Blank:
      return room.page().post(room.life(), [&room] { KZToast(room.page(), HereAlready, {.seconds = 2}); });
    case JumpRoad::SameRoom: return stayHere(room, jump, delay);
    case JumpRoad::BigRoom: return jumptoBigRoom(room, jump, delay);
    case JumpRoad::SmallRoom:
      keepMicrophoneClosedIn(room, paramsOf(jump.gotoText)["roomid"].text());
      return leaveAndOpen(room, {.gotoText = jump.gotoText}, delay);
    case JumpRoad::Away: return leaveAndOpen(room, jump, 0);
    case JumpRoad::Above: return room.host().navigator.open(jump.gotoText);
  }
}

bool hasClosed(const RoomContext& room) { return hasLeft(room) && !room.store().gotos.leadsOn; }

bool isKnownHere(const RoomContext& room) {
  const KXWolfBridge& app = room.bridge();
  const RoomId here = room.store().getRoomId();
  return app.getBusinessDataFromNative(SharedRoomId) == here || app.getBusinessDataFromNative(RoomInWindow) == here;
}

bool belongsHere(const RoomContext& room) {
  const RoomId& here = room.store().getRoomId();
  if (room.params().num(LedToOwnHut) == 1 || isKnownHere(room)) return true;
  // An older page of the same room may not have been let in yet.
  return std::ranges::any_of(room.host().navigator.pages(), [&room, &here](const auto& open) {
    return open.get() != &room.page() && contains(open->window().scriptUrl(), MainScript) &&
           PageParams(*open).text("roomid") == here;
  });
}

void forgetLargeRoom(const RoomContext& room) {
  const KXWolfBridge& app = room.bridge();
  if (!app.getBusinessDataFromNative(RoomInWindow).value_or("").empty()) app.setBusinessDataToNative(RoomInWindow, "");
  if (app.getBusinessDataFromNative(SharedRoomId).value_or("").empty()) return;
  app.setBusinessDataToNative("kxwolf_can_send_self", "0");
  app.setBusinessDataToNative(SharedRoomId, "");
}

}  // namespace kx::room
