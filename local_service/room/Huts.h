#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {
class Loop;
}

namespace kx::service {

class Room;

// The huts beside blind-date shows: which couple lives where, until when, and how its people come back to their show.
class Huts {
 public:
  struct Links {
    std::function<std::vector<std::string>(std::string_view show)> beside;  // its huts, by their ids
    std::function<Room&(std::string_view id)> room;
    std::function<void(const std::string& id)> renew;        // whoever looks in next finds the hut as it is then
    std::function<LifeSign(std::string_view show)> evening;  // ends when the show is forgotten
    std::function<const Room*()> visited;                    // where the person with the phone is
    std::function<double()> unixTime;
  };
  // `people` are all that there are, by id.
  Huts(Loop& loop, Links links, const Value& people, std::string person);

  Value listed(const Room& show);                // as its list names them
  Value couplesOf(std::string_view show) const;  // who of its people is in a hut, with the seconds until he comes back
  void begin(Room& room);                        // a show or a hut that has just been made
  void moveIn(Room& show, const Value& guest, const Value& target);
  void left(const std::string& hut);  // by one of the two

 private:
  Record best(const Room& show);  // for the top bar
  std::string freeFor(const Room& show);
  bool isOver(const Value& couple) const { return couple && couple["until"].num() <= m_links.unixTime(); }
  bool staysWithPerson(const std::string& user, double seconds);
  void welcomeBack(Room& show, const std::string& user, double seconds);

  Loop& m_loop;
  const Links m_links;
  const Value m_people;
  const std::string m_person;
  Record m_couples = Value::map();  // by the huts' ids
};

}  // namespace kx::service
