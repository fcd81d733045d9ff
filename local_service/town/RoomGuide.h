#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/values/Value.h"

namespace kx::service {

class Friends;

// The rooms as one reads of them elsewhere: on boards, on the cards of the hall and in lists. All of it comes from the
// rooms' own records, so that no two pages differ.
class RoomGuide {
 public:
  struct Links {
    std::function<std::vector<std::string>()> ids;     // the ids of all rooms
    std::function<Value(std::string_view id)> info;    // the info of a room, whether somebody is there or not
    std::function<Value(std::string_view id)> rules;   // the rules of a room
    std::function<Value(std::string_view id)> people;  // the ids of people in a room, absent if they are strangers
    std::function<bool(std::string_view id)> goesOn;   // the person has just been there
    std::function<Value(const Value& type)> game;
    std::function<std::string()> visited;  // the room in which the person is
    std::function<double()> unixTime;
  };
  // `people` are all that there are, by id.
  RoomGuide(Links links, const Value& people, std::string person);

  // For which time a board of rooms counts, as phones number it: the present period, or the last that is over.
  enum PeriodType : int { Day = 1, Hour = 2, Week = 5 };
  struct Period {
    int type = Hour;
    bool isOver = false;
  };
  Value board(Period period) const;  // the hottest rooms, the first place first
  std::int64_t heat(const std::string& id, Period period) const;
  Value standing(const std::string& id, Period period) const;  // its place, its heat and how far the next place is
  Value rooms() const;                                         // the rows that boards have for all rooms, by id
  Value cards() const;                                         // the cards of the hall, by id
  std::string placeOf(std::string_view user) const;            // the room where one meets him now; "": he is in none
  // All people by id, with the way to where one can meet them now. Nobody in the room `here` leads elsewhere.
  Value people(std::string_view here = "") const;
  // Clans by the names on their badges: who is "here" in this room, their "num", and who is "away" and can be called.
  Value clans(const std::string& here) const;
  // Adds to the user's record the way to his room. If the person is there too, the way needs `alsoHere`.
  void lead(Record user, bool alsoHere = false) const;
  Value homes() const;  // the person's "own" room, and the list of the others in which he has a say
  // The rooms and people that he follows, as the hall lists them. A newcomer has no rooms of his own yet.
  Value follows(const Friends& friends, bool isNewcomer) const;
  Value visits() const;  // the rooms where the person has been, the last first
  void visited(const std::string& id);
  Value left() const;     // the room of the last visit, by id
  Value taken() const;    // the rooms that the person's clan has, by id
  Value callers() const;  // one of his clan in each room where somebody is, by the room's id

 private:
  Value listed(const std::string& id) const;
  Value row(const std::string& id) const;
  Value card(const std::string& id) const;
  Value gameOf(const Value& info) const;  // the game's type, and what people call it
  Value byId(Value (RoomGuide::*make)(const std::string& id) const) const;
  Value places() const;  // the room of each person
  bool isOpen(const std::string& id) const;
  bool isOwn(const std::string& id) const;

  const Links m_links;
  const Value m_people;
  const std::string m_person;
  std::vector<std::string> m_visits;
};

}  // namespace kx::service
