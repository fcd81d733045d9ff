#pragma once
#include "local_service/games/hosted/HostedGame.h"

namespace kx::service {

class Billiards;

// Billiards at a room's table: two play, the others watch. The room hears who may begin, that a game runs, and who has
// won it. Whoever runs away has lost.
class BilliardsGame final : public HostedGame {
 public:
  BilliardsGame(Place place, const Value& games, int mask, Billiards& book);
  std::span<const Act> acts() const override;

 private:
  void tellOfSeason();
  void changed() override;
  void ranAway() override;
  void begun() override;
  Value ended(const Value& players) override;
  void tellStatus(int status) const;

  Billiards& m_book;
  std::int64_t m_leader = 0;  // his seat
  bool m_hasEscaped = false;  // the person, from the game that ends
};

}  // namespace kx::service
