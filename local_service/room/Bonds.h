#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "platform/values/Value.h"

namespace kx::service {

// Who belongs to whom, wherever that has begun. All that binds two people is written here; all that shows it reads it
// here, and so does whoever chooses people for a show. It holds as long as the service runs.
class Bonds {
 public:
  // "data/bonds.json" says how it begins, `people` who they are, by id.
  Bonds(const Value& data, const Value& people);

  // ---- Couples of the shows, as boards have them: with the most hearts that the two had together, "today" and ever
  Value unite(std::string_view one, std::string_view other, std::int64_t hearts);
  Value couples() const;
  void endDay();

  // ---- Those who bring up a little wolf together. Nobody has two.
  void adopt(std::string_view one, std::string_view other);
  Value cubOf(std::string_view user) const;  // as his card shows it; absent when he has none

  // Whoever has given somebody his heart courts nobody else. By their ids.
  Value lovesOf(std::string_view user) const;
  bool isTaken(std::string_view user) const { return !lovesOf(user).empty(); }

 private:
  Value shown(const Value& couple) const;

  const Value m_people;
  Record m_couples, m_cubs;
};

}  // namespace kx::service
