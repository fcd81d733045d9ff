#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "platform/values/Value.h"

namespace kx::service {

class Room;

// The huts beside blind-date shows: which couple lives where. Whoever has moved in has left the evening; he stays until
// the hut is needed for others. One where nobody lives goes to the show that needs it.
class Huts {
 public:
  struct Links {
    std::function<std::map<std::string, std::string>()> all;  // by the huts' ids the shows beside which they are
    std::function<Room&(std::string_view id)> room;
    // Whoever looks in next finds the hut beside this show, and as it is then.
    std::function<void(const std::string& id, const Room& show)> renew;
    std::function<double()> unixTime;
  };
  Huts(Links links, std::string person);

  Value listed(const Room& show);                 // as its list names them
  bool isLivedInBy(std::string_view user) const;  // since a show
  void begin(Room& room);                         // a show or a hut that has just been made
  void visited(Room& room);                       // by the person: others who moved in a while ago are there
  // Gives the hut; "" when there is none.
  std::string moveIn(Room& show, const Value& guest, const Value& target);
  void left(const std::string& hut);  // by one of the two

 private:
  Record best(const Room& show);  // for the top bar
  std::string freeFor(const Room& show);

  const Links m_links;
  const std::string m_person;
  Record m_couples = Value::map();  // by the huts' ids; "left" when that is over
};

}  // namespace kx::service
