#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "platform/values/Value.h"

namespace kx::service {

// Who belongs to whom, wherever that has begun. All that binds two people is written here; all that shows it reads it
// here, and so does whoever chooses people for a show. It holds as long as the service runs.
class Bonds {
 public:
  // "data/bonds.json" says how it begins ("ago" are the minutes before that), `people` who they are, by id, and
  // `person` who has the phone.
  Bonds(const Value& data, const Value& people, std::string person, std::function<double()> unixTime);

  // ---- Couples of the shows, as boards have them: with the most hearts that the two had together, "today",
  // "yesterday" and ever, and the "room" and kind of "show" where they have found each other
  Value unite(std::string_view one, std::string_view other, std::int64_t hearts, const Value& where = {});
  Value couples() const;

  // ---- What auctions have sold, the newest first
  void sell(const Value& deal);
  Value deals() const;  // that nobody made behind a mask
  Value dealsIn(std::string_view room) const;

  // ---- Those who bring up a little wolf together. Nobody has two.
  void adopt(std::string_view one, std::string_view other);
  Value cubOf(std::string_view user) const;  // as his card shows it; absent when he has none

  // ---- What somebody is to the person
  enum Friendship : std::int64_t { Friend, Lover, Sister, Brother };  // as phones number them
  void befriend(std::string_view user, std::int64_t friendship);
  std::int64_t friendship(std::string_view user) const { return m_friends[user].whole(); }
  void teach(std::string_view user, bool isMaster);
  // {"remoteid", "relation"} by origin, as phones ask for it, and who is of the "sect".
  Value ofPerson() const;

  // Whoever has given somebody his heart courts nobody else. By their ids.
  static constexpr std::string_view Heart = "恋人";  // as lists and auctions call it
  Value lovesOf(std::string_view user) const;
  bool isTaken(std::string_view user) const { return !lovesOf(user).empty(); }
  bool belongsToAnother(std::string_view user) const;  // than to the person

 private:
  Value shown(const Value& couple) const;
  Value dealsNow() const;  // whose days aren't over

  const Value m_people;
  const std::string m_person;
  const std::function<double()> m_unixTime;
  Record m_couples, m_cubs, m_deals;
  Record m_friends = Value::map();
  Record m_sect;
};

}  // namespace kx::service
