#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "foundation/widgets/SecondTimer.h"

// The contest of two users: the server matches them, counts and judges.
namespace kx::room {

enum PKStages : int {
  PKClosed = -1,
  PKNone,
  PKInit,
  PKMatching,
  PKMatchSuccessCountDown,
  PKIng,
  PKEnd,
  PKEndCountDown
};
enum class PKResult : std::uint8_t { None, Victory, Fail, Draw };

// Countdowns by name. They go on when what showed them has made way; another of the same name takes the place.
class PKCountdowns {
 public:
  explicit PKCountdowns(PageHost& page) : m_page(page) {}
  // `tick` hears of fewer seconds each second, down to 0; `end` comes a second later.
  void run(const std::string& name, int seconds, std::function<void(int left)> tick, std::function<void()> end);

 private:
  PageHost& m_page;
  std::map<std::string, std::unique_ptr<SecondTimer>> m_timers;
};

// What a stage may ask of its panel.
struct PKActions {
  std::function<void()> StartMatchPK, CancelMatchPK, OtherPK, returnInit;
};

}  // namespace kx::room
