#pragma once
#include <string>
#include <string_view>

#include "local_service/games/Game.h"

namespace kx::service {

// A show in which guests look for somebody. Whoever is there can tell how it goes: "show_talk" in "data/games.json".
class Show : public Game {
 public:
  explicit Show(const GamePlace& place);
  Record facts(std::string_view user) const override;

 protected:
  void present(Record known, const Value& one, std::string_view user) const;
  std::string called(const Value& guest, std::string_view by) const { return nameOf(guest, by, m_person); }

  Loop& m_loop;

 private:
  const Value m_rules;
};

}  // namespace kx::service
