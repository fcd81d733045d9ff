#pragma once
#include <memory>
#include <string>

#include "foundation/events/EventBus.h"
#include "game_room/core/RoomContext.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"

namespace kx::room {

class KXWolfRoomCpnSVGAView;

// The room as the handlers of pushes see it, with what they remember between two pushes.
struct PushedRoom {
  explicit PushedRoom(RoomContext& context);
  ~PushedRoom();

  KXWolfRoomMsgDataPool& store() const { return room.store(); }
  RunningMode* mode() const { return room.running.mode; }
  RoomActions* page() const { return room.running.page; }
  template <class Event>
  void post(const Event& event) const {
    room.events().post(event);
  }
  std::string self() const;
  bool chatIsShielded() const;                // a round runs: small news stay out of the chat
  bool isSeated(const UserId& kanuid) const;  // in the game

  // For other script pages, which tell events apart by that name or id.
  void postToVela(const Value& eventName, const Value& push) const;
  void postToWeb(const Value& push) const;

  RoomContext& room;
  Value packet;           // the push that is being handled, as it came: other pages read it with their own names
  Value dragonTimestamp;  // of the newest state of the dragon activity
  int lastSeat = 0;       // the flag of the seat that the own user took last, since the room's last record
  std::unique_ptr<KXWolfRoomCpnSVGAView> frontSvgaPlayer;
  Lifetime called;  // up to a seat, and not there yet
  Lifetime life;
};

using PushAction = void (*)(PushedRoom& in, const Value& push);

}  // namespace kx::room
