#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/values/Value.h"

namespace kx::service {

enum Microphone : int { MicOpen = 1, MicClosed = 2, MicLocked = 3 };  // closed by its user, and by somebody else

// A seat is named by its group and its number there: the host's and the guest's are alone in theirs.
struct SeatPlace {
  static constexpr int Host = 1, Guest = 2;
  int flag = 0;
  int seat = 0;  // 0: any
};

// Who sits where. The records lie in the room's info, where phones read them: "host_info", "guest_info", and the list of
// the game's seats.
class Seats {
 public:
  // The layout names the game's own seats: their flag, their list in the info, and how many there are.
  Seats(Value info, const Value& layout);

  int gameFlag() const { return m_flag; }
  bool exists(SeatPlace place) const;
  Value at(SeatPlace place) const;                          // absent when the seat is free
  std::optional<SeatPlace> free(SeatPlace wanted) const;    // the seat, or the first free one of its group
  std::optional<SeatPlace> placeOf(std::string_view user) const;
  Value find(std::string_view user) const;
  std::vector<std::string> users() const;

  Value put(const Value& user, SeatPlace place);
  void empty(SeatPlace place);
  void move(SeatPlace from, int seat);

 private:
  std::string_view single(int flag) const;  // the key of a seat that is alone in its group
  int indexOf(int seat) const;              // in the list; -1: free

  Value m_info;
  int m_flag;
  std::string m_list;
  int m_count;
};

}  // namespace kx::service
