#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "local_service/room/heardTable.h"
#include "platform/values/Value.h"

namespace kx {
class Loop;
}

namespace kx::service {

class Room;

// Who of a room's people feels meant by what the person writes there, and answers.
class Hearers {
 public:
  // `people` are all that there are, by id.
  Hearers(const Loop& loop, Room& room, Record people, std::string person);

  struct Call {
    std::string user;      // who is here, and marked or named; "": nobody
    std::string absent;    // the name of somebody else who is called
    std::string said;      // with his name in place of a shorter one
    std::string words;     // what is left without it
    std::string meant;     // the same with 他 for others, whatever their names mean
    std::string spokenOf;  // the name of somebody who isn't here
  };
  Call callIn(const Value& line) const;

  // Somebody has done what one hears "thanks" or "praise", is "congratulated" or "welcomed" for, or asked how he likes
  // his "present", or goes on doing so for some seconds. Words that name nobody are for the last one; a while later
  // they are for something else.
  void earn(const std::string& user, std::string_view words, double seconds = 0);
  void hasWon(const std::string& user);  // "praise" and congratulations
  std::string whoEarned(std::string_view words) const;

  // Somebody says goodbye in so many seconds, and goes then, unless he has found a seat.
  void expectFarewell(const std::string& user, double seconds);
  bool leavesWithin(const std::string& user, double seconds) const;  // or has just said goodbye

  // Who answers: whoever is called, else one after the other, but what is `isForLast` only he who has answered last.
  std::string next(const std::string& called, bool isForLast = false);

 private:
  std::vector<std::string> all() const;  // who can answer now
  std::string calledIn(const std::string& said, const std::string& marked) const;
  std::string withName(std::string said) const;  // of who is called by another word
  std::vector<std::string> callsOf(const Value& user, int number, const heard_table::Nickname& row) const;

  struct Earned {
    std::string user;
    double when = 0;
  };
  const Loop& m_loop;
  Room& m_room;
  const Record m_people;
  const std::string m_person;
  std::map<std::string, Earned, std::less<>> m_earned;  // by the words for it
  std::map<std::string, double> m_farewells;            // when
  std::string m_last;                                   // has answered `m_answers` lines
  int m_answers = 0;
};

}  // namespace kx::service
