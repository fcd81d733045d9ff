#include <string>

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
#include "game_room/core/state/SeatedUsers.h"
#include "platform/Host.h"

namespace kx::room {
namespace {

enum : int { PlainSeat = 0 };

}  // namespace

// ---- The queue

SeatQueue currentQueue(const PushedRoom& in) {
  const EventBus& events = in.room.events();
  return {events.ask(GetCommonListInfo{}).value_or(Value()), events.ask(GetPriorityListInfo{}).value_or(Value())};
}

std::optional<int> ownApplication(const PushedRoom& in, const SeatQueue& queue) {
  const std::string self = in.self();
  for (const Value* list : {&queue.priority, &queue.common}) {
    for (const Value& entry : list->items()) {
      if (sameId(entry["kanuid"], self)) return asInt(entry["flagRole"]);
    }
  }
  return std::nullopt;
}

void seatQueueChanged(PushedRoom& in, const Value& push) {
  in.post(ApplyQueueChanged{push["normalCandidateUserInfos"], push["priorCandidateUserInfos"]});
  enum ApplyStatus : int { Waits = 1, Ended = 2 };
  KXWolfRoomMsgDataPool& store = in.store();
  const auto tellMode = [&in](ApplyStatus status, std::optional<int> flagRole) {
    if (flagRole && in.mode()) in.mode()->refreshSeatApplyStatus(status, *flagRole);
  };
  if (push["operate"].num() == 1) {
    tellMode(Waits, ownApplication(in, {.common = push["normalCandidateUserInfos"]}));
    tellMode(Waits, ownApplication(in, {.common = push["priorCandidateUserInfos"]}));
  } else if (!ownApplication(in, currentQueue(in))) {
    tellMode(Ended, ownApplication(in, {store.seated.apply_normal_list, store.seated.apply_prior_list}));
  }
  // Copies: the component may go on writing into its lists.
  const SeatQueue now = currentQueue(in);
  store.seated.apply_normal_list = now.common.isList() ? now.common.copy() : Value::list();
  store.seated.apply_prior_list = now.priority.isList() ? now.priority.copy() : Value::list();
}

// ---- Sitting down

namespace {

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

void seat(PushedRoom& in, const std::string& id, int flag, int seatId, const Value& user) {
  RunningMode* mode = in.mode();
  switch (flag) {
    case PlainSeat: return;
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

}  // namespace

void seatTaken(PushedRoom& in, const Value& push) {
  const std::string id = push["kanuid"].text();
  if (id.empty() || push["cid"].text() != in.store().getRoomId()) return;
  const int flag = asInt(push["flag"]);
  seat(in, id, flag, asInt(push["seatId"]), seatRecord(push));
  if (id == in.self()) {
    if (in.room.running.sound) in.room.running.sound->own.sitDown();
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
  const bool wasHost = freeSeatBeside(in.room, id);
  if (mode && (flag == HostSeat || wasHost)) mode->refreshUserSeatStatus(id, false, flag, -1, user);
  if (mode && flag != HostSeat && flag != GuestSeat) mode->refreshUserSeatStatus(id, false, flag, -1, user);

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
  in.store().roles.setHostRecommendTime(remaining.whole() + std::int64_t(in.room.host().unixTime()));
}

void stickGiftChanged(PushedRoom& in, const Value& push) {
  in.store().roles.pinGifts(push["kanuid"], push["stick_gift"]);
  if (in.mode()) in.mode()->refreshSeatStickGiftData(push);
}

}  // namespace kx::room
