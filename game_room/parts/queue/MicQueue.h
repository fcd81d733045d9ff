#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "platform/values/Value.h"

namespace kx::room {

class RoomContext;

// The kinds of seats for which people wait, in modes that have two.
enum INTERACT_ROLE : int { INTERACT_OBJECT = 1, INTERACT_GUST = 2 };

// Who waits for a seat of the game. Whoever gives the room's gift goes into the priority channel; a room without such a
// gift has none.
struct MicQueue {
  enum List : int { Nowhere = 0, Common = 1, Priority = 2 };  // as the server counts them
  static constexpr int CommonMost = 80, PriorityMost = 20;

  bool known = false;  // the server has said something of it
  Record common = Value::list(), priority = Value::list();
  Value gift;

  // Whether the user's fans hear that he has taken a seat, and how often they have today.
  struct Fans {
    bool on = false;
    int limit = 3, used = 0;
    static Fans from(const Value& seat);
  } fans;

  bool hasGift() const { return !gift["candidateGiftId"].text().empty(); }
  int count() const { return common.size() + priority.size(); }

  // Who is in both lists counts as one of the priority channel.
  List listOf(const Value& kanuid) const;
  Value entryOf(const Value& kanuid) const;
};

// ---- The button in the corner
enum class ApplyState : int { Free = 1, Others, Waiting, FreeForManagers, OthersForManagers, Priority };
ApplyState buttonState(const MicQueue& queue, const Value& own, bool manages);

// Who has come into the priority channel, in its order.
std::vector<Value> newcomers(const MicQueue& before, const MicQueue& after);

// ---- The sheet
struct QueueRow {
  enum Kind : std::uint8_t { User, PriorityUser, PriorityTitle, CommonTitle } kind = User;
  Value user;
};
// With `role` 0 everybody, else those who wait for that kind of seat.
std::vector<QueueRow> sheetRows(const MicQueue& queue, int role);

// A user's picture, as entries name it.
std::string pictureOf(const RoomContext& room, const Value& user);

// The gift as its buyers see it: in the skin that it wears.
struct QueueGift {
  std::string name, icon, price;
};
QueueGift shownGift(const RoomContext& room, const MicQueue& queue);

}  // namespace kx::room
