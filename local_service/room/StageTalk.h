#pragma once
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "platform/values/Value.h"

namespace kx::service {

class Replies;
class Room;

// What the guests of a show say of themselves: who they are, whom they look for and whom they choose. If the person
// hosts it, she calls up one after another.
class StageTalk {
 public:
  struct Answer {
    std::string user, text;  // without a text it is nothing for the stage
  };
  StageTalk(Room& room, std::string_view person, Replies& words);

  // `called` is who has been named first, if anybody has.
  Answer to(std::string_view said, const std::string& called);
  Answer comeUp(std::string_view said, const std::string& called);  // when the person offers him a seat

 private:
  std::vector<std::string> guests() const;  // in the order of their seats
  bool isLedByPerson() const;
  Answer find(std::string_view said, const std::string& called);
  std::optional<std::string> calledUp(std::string_view said, const std::string& called) const;
  std::optional<std::string> next(std::string_view said) const;  // who hasn't introduced himself yet; "": all have
  std::string standing(std::string_view said) const;
  bool hasChosenPerson(const std::string& guest) const;
  std::string latest(std::string_view said) const;
  std::string withoutNames(std::string_view said) const;  // of the guests
  bool isChosen(const std::string& called) const;
  bool isInvited(std::string_view said, const std::string& called) const;  // up to the stage
  Answer introduce(const std::string& guest, bool asksWho);                // else he is only called up
  Answer tellDecision(const std::string& called);

  Room& m_room;
  const std::string m_person;
  Replies& m_words;
  std::set<std::string> m_introduced;
  std::string m_latest;  // who has answered
};

}  // namespace kx::service
