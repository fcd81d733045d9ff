#pragma once
#include <map>
#include <string>

#include "game_room/modes/SeatPool.h"
#include "platform/values/Ids.h"

namespace kx::room {

// The server's own values.
enum LIGHT_STATUS : int { LightOff = 0, LightOn = 1, LightBurst = 2, LightOut = 3 };
enum HeartBeatStage : int { HeartInit = 0, HeartUnAnnounce = 2, HeartAnnounce = 3 };

// Somebody in the show, with what he feels and what others do for him.
struct KXModeFLWRGameGuestMode : KXWolfRoomUserModel {
  int light_status = LightOff;
  bool court = false;  // has the turn to confess
  bool loved = false;  // a line of hearts joins him with the target
  UserId heartKanuid;  // of the target alone: whom he has chosen, and who knows it
  int heartStage = HeartInit;

  void update(const Value& record) override;
  void forget();  // what belongs to one target
};

// Seat 1 in the centre is the target's; six guests surround him.
struct KXWolfRoomModeFLWRDataPool : SeatPool<KXModeFLWRGameGuestMode> {
  static constexpr int Center = 1, Seats = 7;
  static constexpr int NameLength = 4;  // as much of a guest's as is shown
  enum Role : int { NoRole, Target, Guest };

  std::string firstSupported;
  Role applied = NoRole;  // the own user waits for this kind of seat
  bool supportSwitch = false;
  bool hutSwitch = false;
  int huts = 0;  // where pairs sit by themselves

  KXWolfRoomModeFLWRDataPool() : SeatPool(Seats) {}
  static Role roleOf(int position) { return position == Center ? Target : Guest; }
  const KXModeFLWRGameGuestMode* target() const;      // nothing: his seat is free
  const KXModeFLWRGameGuestMode* confessing() const;  // the first of the guests
  const KXModeFLWRGameGuestMode* chosen() const;      // by the target, while he is here
  int heartStage() const;

  bool checkSeatIsFull(int role) const override;
  void updateEterGame(const Value& list) override;
  void upSeatUpdate(const Value& record) override;
  void underSeatByKanuId(const UserId& kanuid) override;  // a target takes along what all felt for him
  void peiDuiSuccess(const UserId& kanuid);               // the target leaves with this guest
  // By user: it may be known before he sits.
  std::int64_t supportOf(const UserId& kanuid) const;
  void updateSupport(const Value& push);
  void clearSupport() { m_support.clear(); }

 private:
  std::map<std::string, std::int64_t> m_support;
};

}  // namespace kx::room
