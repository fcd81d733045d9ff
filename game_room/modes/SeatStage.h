#pragma once
#include <vector>

namespace kx::room {

class KXModeCommonBaseHead;

// The seats as one stage of a mode draws them; "SeatBoard.h" does it for seats of one kind.
class SeatStage {
 public:
  enum Effect : unsigned { Text = 1, Coin = 2, Relation = 4, Follow = 8, Badge = 16, Company = 32, All = 63 };
  unsigned effects = All;  // which kinds it plays
  virtual ~SeatStage() = default;
  virtual std::vector<KXModeCommonBaseHead*> heads() = 0;
  virtual void updateUI() = 0;  // redraws from the pool
};

}  // namespace kx::room
