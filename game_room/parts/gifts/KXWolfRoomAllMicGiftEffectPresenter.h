#pragma once
#include <deque>
#include <functional>
#include <string>

#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/state/KXWolfRoomUserModel.h"
#include "platform/time/Lifetime.h"
#include "platform/time/Loop.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;
struct GiftTarget;

// Who shows on a seat what has come to it.
struct MicGiftSeats {
  std::function<void(const UserId&, const MicGift&)> showSeatAllMicGiftView, updateMicGiftNumber;
};

// A gift to several seats flies to each of them and stays there as a badge, which counts while the gift is given again.
// Gifts of one run go together; the next run waits until the badges have had their time.
class KXWolfRoomAllMicGiftEffectPresenter {
 public:
  KXWolfRoomAllMicGiftEffectPresenter(RoomContext& room, HostView& layer, MicGiftSeats seats);

  void addItem(const AddMicGiftEffectQueue& item);
  void clear();

 private:
  struct Run {
    std::string id;
    std::deque<AddMicGiftEffectQueue> items;
  };
  void store(const AddMicGiftEffectQueue& item);
  void beginRun();
  void consume();
  void release();

  void fly(const AddMicGiftEffectQueue& item);
  void land(const std::string& icon, const GiftTarget& seat) const;
  void count(const AddMicGiftEffectQueue& item) const;

  RoomContext& m_room;
  const MicGiftSeats m_seats;
  const Owned<HostView> m_sky;  // holds what flies
  std::deque<Run> m_runs;
  std::string m_lastRun;  // of the last gift that was counted
  bool m_waits = false;   // for a flight, or between two runs
  double m_nextRun = 0;   // when the pause between them ends
  HostTimer m_counter;
  Lifetime m_pause, m_life;
};

}  // namespace kx::room
