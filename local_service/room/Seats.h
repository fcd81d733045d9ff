#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/values/Value.h"

namespace kx::service {

constexpr int SeatKept = 2;  // "user_status" of somebody who got up during a game

// Of microphones and cameras: closed by their user, and by somebody else.
enum MediaState : int { MediaOpen = 1, MediaClosed = 2, MediaLocked = 3 };

// A seat is named by its group and its number there: the host's and the guest's are alone in theirs.
struct SeatPlace {
  static constexpr int Host = 1, Guest = 2;
  int flag = 0;
  int seat = 0;  // 0: any
};

// Who sits where. The records lie in the room's info, where phones read them: "host_info", "guest_info", the list of
// the game's seats, or its one seat, and what stands beside the game.
class Seats {
 public:
  // The layout names the game's own seats: their flag, their list in the info, and how many there are. A single seat
  // has a "record" in place of a list. "beside" describes more seats in the same way.
  Seats(Record info, const Value& layout);

  int gameFlag() const { return m_groups[Game].flag; }
  // For another game. Its people keep their seats where it has the same; all others stand up.
  void layOut(const Value& layout);
  bool closeInRounds() const { return m_closeInRounds; }  // the game's own, to whoever isn't in it yet
  bool isBeside(int flag) const { return m_groups.size() > Beside && m_groups[Beside].flag == flag; }
  bool exists(SeatPlace place) const;
  Record at(SeatPlace place);                             // absent when the seat is free
  std::optional<SeatPlace> free(SeatPlace wanted) const;  // the seat, or the first free one of its group
  std::optional<SeatPlace> placeOf(std::string_view user) const;
  Record find(std::string_view user);
  bool isKeptFor(std::string_view user);  // who got up during a game
  std::vector<std::string> users() const;

  Record put(const Value& user, SeatPlace place);
  void empty(SeatPlace place);
  void move(SeatPlace from, int seat);

 private:
  enum : std::size_t { Game = 2, Beside };
  struct Group {
    int flag;
    std::string key;  // in the info
    int count;
    bool isAlone;  // the key holds the seat's record, which is empty while the seat is free
  };
  void add(const Value& layout);
  Value recordAt(SeatPlace place) const;
  const Group* groupOf(int flag) const;
  int indexOf(const Group& group, int seat) const;  // in the list; -1: free

  Record m_info;
  std::vector<Group> m_groups;
  bool m_closeInRounds = false;
};

}  // namespace kx::service
