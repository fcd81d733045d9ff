#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "platform/values/Value.h"

namespace kx::service {

class Room;

// The huts beside blind-date shows: which couple lives where. A couple has left its show, and stays until the hut
// is needed for others. An empty hut goes to the show that needs it.
class Huts {
 public:
  struct Links {
    std::function<std::map<std::string, std::string>()> all;  // the ids of shows, by the ids of the huts beside them
    std::function<Room&(std::string_view id)> room;
    // The next visitor finds the hut beside this show, and as new.
    std::function<void(const std::string& id, const Room& show)> renew;
    std::function<double()> unixTime;
  };
  Huts(Links links, std::string person);

  Value listed(const Room& show);                 // the huts as the show's list names them
  bool isLivedInBy(std::string_view user) const;  // he has moved in after a show
  void begin(Room& room);                         // the room has just been made: a show or a hut
  void visited(Room& room);                       // the person comes: others who moved in a while ago are there
  // A couple moves in. Gives the id of its hut; "" when there is none.
  std::string moveIn(Room& show, const Value& guest, const Value& target);
  void left(const std::string& hut);  // one of the couple has gone
  void close(Room& show);             // it plays something else: nobody lives beside it any more

 private:
  Record best(const Room& show);  // the hut that the show's top bar names
  std::string freeFor(const Room& show);
  void letFriendsGo(Room& show);  // from their huts, so that they can play again

  const Links m_links;
  const std::string m_person;
  Record m_couples = Value::map();  // by the huts' ids; "left" when that is over
};

}  // namespace kx::service
