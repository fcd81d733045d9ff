#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "platform/values/Value.h"

namespace kx::service {

class Bonds;

// The close friends of the person with the phone: who they are, and what has been asked and answered. What binds them
// stands in the book of `bonds`.
// "data/friends.json" says how it begins ("ago" are the minutes before that); what the person changes stays so for as
// long as the service runs.
class Friends {
 public:
  enum Request : int { Bind = 1, Change = 2 };  // what one friend asks of another, as phones number it
  enum Event : int { Asked = Bind, AskedForChange = Change, Parted = 3, Deleted = 4, Called = 6 };

  // People are looked up by their ids in `people`; `meet` says of all who are in a room now how one gets there.
  Friends(const Value& data, const Value& people, Bonds& bonds, std::function<double()> unixTime,
          std::function<Value()> meet = {});

  // ---- Lists for replies: copies, which nobody here reads again
  Value all();
  Value away();  // friends who have not been seen for a week
  Value applications() const { return m_applications.clone(); }
  Value records();  // what has happened between friends, the newest first
  Value bonds();    // for each relation its limit, how many there are, and their pictures
  Value news();     // the times in seconds of the newest application and the newest record
  // Nobody has two lovers.
  bool hasRoomFor(std::int64_t relation) const;

  bool has(std::string_view kanuid) const;
  std::int64_t look();                         // the person looks at his list; gives when he did so at his last visit
  bool isAway(std::string_view kanuid) const;  // he was away for more than a week, and the person hasn't called him
  void seen(std::string_view kanuid);          // he was in a room a moment ago
  void warm(std::string_view kanuid, int coins);  // the two have come closer by a present of so many coins

  // ---- What the person does
  static constexpr double ThinksFor = 20;  // seconds before a friend answers
  void ask(std::string_view kanuid, Request request, std::int64_t relation);
  std::int64_t relationTo(std::string_view kanuid);  // what he is to the person by now
  // A friend asks {"kanuid": "6", "relation": 3}. Nobody does so twice, or of whom he is bound to.
  bool apply(const Value& application);
  void answer(std::string_view kanuid, Request request, bool agrees);
  void part(std::string_view kanuid);
  void remove(std::string_view kanuid);
  void follow(std::string_view kanuid);
  bool isFollowed(std::string_view kanuid) const { return m_followed.has(kanuid); }  // also one who is no friend
  Value followed() const;  // the records of all whom the person follows
  int newlyFollowed() const { return m_followed.size() - m_followedAtFirst; }
  static constexpr int CarTime = 600;  // in seconds: what a call earns, and an answer to one
  bool call(std::string_view kanuid);  // false: he has been called already
  void wear(std::string_view kanuid, std::string_view wing);

 private:
  Record find(std::string_view kanuid);  // a map of its own when he is no friend
  void record(std::string_view kanuid, int event, const Value& details);
  void hearAnswers();
  void settleApplication(std::string_view kanuid, std::int64_t relation);
  Value withPlaces(const Value& rows) const;

  const std::function<double()> m_unixTime;
  const std::function<Value()> m_meet;
  const Value m_people;
  Bonds& m_bonds;
  Record m_friends, m_applications, m_records;
  Record m_followed = Value::map();  // records by id
  Record m_seen = Value::map();      // when each was seen last, by id
  int m_followedAtFirst = 0;
  double m_looked, m_lookedBefore;  // when the person looked at the list, in this visit and in the one before
};

}  // namespace kx::service
