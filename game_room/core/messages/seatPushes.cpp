/*
 * Keeps the seats in step with pushes about sitting down, getting up and what a seat shows. The
 * flag of a push chooses the way: the host's and the guest's seat live in the store, any other
 * seat is left to the running mode. Since news can get lost, sitting down also clears a seat the
 * user held before, and notices when the own user has been replaced. The own user's last flag is
 * kept in `in.lastSeat` for that. Both a push and such a replacement free a seat through offSeat.
 */
#include <string>

#include "foundation/page/leadOn.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/actions/freeSeatBeside.h"
#include "game_room/core/api/KXWolfRoomDataProvider.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/messages/pushActions.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RedDots.h"
#include "game_room/core/state/RoomRoles.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"

namespace kx::room {
namespace {

enum : int { NoSeat = 0 };

}  // namespace

// ---- Sitting down

namespace {

// Brings a push into the form of a seat record, where seatId is called position, voiceState
// mic_status and videoState video_status. Missing fortune fields become empty texts.
Value seatRecord(const Value& push) {
  return Value::map({{"kanuid", push["kanuid"].text()},
                     {"uid", push["uid"]},
                     {"avatar", push["avatar"]},
                     {"name", push["name"]},
                     {"sex", push["sex"]},
                     {"position", asNumber(push["seatId"])},
                     {"mic_status", asInt(push["voiceState"])},
                     {"video_status", asInt(push["videoState"])},
                     {"flag", asNumber(push["flag"])},
                     {"age", asInt(push["age"])},
                     {"stick_gift", push["stick_gift"]},
                     {"maskState", asInt(push["maskState"])},
                     {"headFrame", push["headFrame"]},
                     {"fortune_icon", push["fortuneIcon"] ? push["fortuneIcon"] : Value("")},
                     {"fortune_level", push["fortuneLevel"] ? push["fortuneLevel"] : Value("")}});
}

// The store is filled before the mode and the widgets are told, so that they find the new user
// there. Flag 0 seats nobody; -1, which readPacket sets for a missing flag, goes to the default
// branch as a seat of the game.
void seat(PushedRoom& in, const std::string& id, int flag, int seatId, const Value& user) {
  RunningMode* mode = in.mode();
  switch (flag) {
    case NoSeat: return;
    case HostSeat:
      in.store().setHostInfo(user);
      if (mode) mode->refreshHostInfoData(user);
      return in.post(RefreshHostInfoData{});
    case GuestSeat:
      in.store().setGuestInfo(user);
      if (mode) mode->refreshGuestInfoData(user);
      return;
    default:
      if (mode) mode->refreshUserSeatStatus(id, true, flag, seatId, user);
  }
}

// The news that he left it may have been lost: he would go on speaking there when somebody else gets his new seat.
void leaveOtherSeatBeside(const PushedRoom& in, const UserId& id, int flag) {
  const RoomRoles& roles = in.store().roles;
  // Only a change between the host's and the guest's seat counts here. Somebody who moves to a
  // seat of the game keeps his entry until news of his leaving comes.
  const bool isThere =
      (flag == GuestSeat && roles.getHostInfoKanuId() == id) || (flag == HostSeat && roles.getGuestInfoKanuId() == id);
  if (isThere) freeSeatBeside(in.room, id);
}

// Whether the own user sits where this flag says.
bool sitsThere(const PushedRoom& in, int flag) {
  if (flag == HostSeat) return in.store().roles.checkSelfIsHost();
  if (flag == GuestSeat) return in.store().roles.checkSelfIsGuest();
  return in.isSeated(in.self());
}

}  // namespace

void seatTaken(PushedRoom& in, const Value& push) {
  const std::string id = push["kanuid"].text();
  // News about another room are dropped before they touch any seat.
  if (id.empty() || push["cid"].text() != in.store().getRoomId()) return;
  const int flag = asInt(push["flag"]);
  leaveOtherSeatBeside(in, id, flag);
  // Must be asked before seat() overwrites the store. Say the own user is host and a push gives
  // the host's seat to somebody else: this is true, the same question after seat() is false, and
  // so he is taken off.
  const bool satThere = flag == in.lastSeat && sitsThere(in, flag);
  seat(in, id, flag, asInt(push["seatId"]), seatRecord(push));
  // Somebody else has got his seat: the news that he got up were lost.
  if (satThere && !sitsThere(in, flag)) offSeat(in, in.self(), flag);
  if (id == in.self()) {
    in.lastSeat = flag;
    in.called.restart();
    if (in.room.running.sound) in.room.running.sound->own.satDown();
    // He may have waited for it elsewhere.
    if (ownMedia(in.room).microphone && !isOnTop(in.room.page()))
      in.room.host().navigator.toast("您已上麦，房间内的玩家可以听到您的发言", 2);
    // The callback holds `in` by reference, so in.life goes along with it. The mode is asked for
    // again, since it may have changed during the 0.1 seconds.
    in.room.page().after(0.1, in.life, [&in, id, flag] {
      if (in.mode() && flag != HostSeat && flag != GuestSeat) in.mode()->refreshUserMediaStatus(id);
    });
  }
  in.post(UserTookSeat{id});
}

// ---- Getting up

void offSeat(PushedRoom& in, const UserId& id, int flag) {
  RunningMode* mode = in.mode();
  const Value user = Value::map({{"kanuid", id}});
  // Frees the seat in any case and tells whether he was host, which decides below even if the flag
  // names another seat. With flag -1 a host gets both calls, somebody else only the second; a
  // guest's flag alone gives neither.
  const bool wasHost = freeSeatBeside(in.room, id);
  // Once for the host's seat, and once for the one in the news: a host whose news name another seat loses both.
  if (mode && (flag == HostSeat || wasHost)) mode->refreshUserSeatStatus(id, false, flag, -1, user);
  if (mode && flag != HostSeat && flag != GuestSeat) mode->refreshUserSeatStatus(id, false, flag, -1, user);

  // The own microphone hears of it only when the own user got up; the log entry below is written
  // for everybody.
  if (id == in.self() && in.room.running.sound) in.room.running.sound->own.gotUp();
  if (id == in.self()) in.post(RefreshMicStatus{id});
  in.post(ClearHostClawEffectQueue{});
  in.room.provider().logReceiveLeaveSeat(id);
}

void seatLeft(PushedRoom& in, const Value& push) {
  if (const std::string id = push["kanuid"].text(); !id.empty()) offSeat(in, id, asInt(push["flag"]));
  in.post(UpdateCurrentOnMicUsers{});
}

// ---- What seats show

void hostLevelChanged(PushedRoom& in, const Value& push) {
  // The time is kept only for stage 1 of the present host, while the event is posted for any push.
  if (push["levelStage"].num() == 1 && sameId(push["kanuid"], in.store().roles.getHostInfoKanuId())) {
    in.store().redDots.hostUpLevelTime = push["levelUpTime"].whole();
  }
  in.post(ShowHostLevel{.stage = asInt(push["levelStage"]),
                        .kanuid = push["kanuid"].text(),
                        .user = push["name"].text(),
                        .level = asInt(push["level"]),
                        .downTime = push["levelDownTime"].whole()});
}

void hostRecommended(PushedRoom& in, const Value& push) {
  const Value remaining = push["remainTime"];
  if (!remaining || !sameId(push["kanuid"], in.store().roles.getHostInfoKanuId())) return;
  // The push says how many seconds are left, the store keeps the moment it ends: 60 seconds at
  // time 1000 are stored as 1060.
  in.store().roles.setHostRecommendTime(remaining.whole() + std::int64_t(in.room.host().unixTime()));
}

void stickGiftChanged(PushedRoom& in, const Value& push) {
  in.store().roles.pinGifts(push["kanuid"], push["stick_gift"]);
  if (in.mode()) in.mode()->refreshSeatStickGiftData(push);
}

}  // namespace kx::room
