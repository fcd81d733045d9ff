#pragma once
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdint>
#include <exception>
#include <functional>
#include <map>
#include <random>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/values/Text.h"

namespace kx {

// What tests of chance begin with, so that they are the same at each run. --gtest_shuffle brings others, or those of
// --gtest_random_seed.
inline int chosenSeed() { return GTEST_FLAG_GET(shuffle) ? testing::UnitTest::GetInstance()->random_seed() : 0; }

// Random stories of steps that have a name, for tests that look for faults on ways of which nobody has thought. A story
// that goes wrong is told with the fewest steps that lead there, in words that `read` takes back.
//
// `Deed` is a row of the test's own table. It has a `name`, and as `draws` in how many ways it can happen.
//
// Other stories than the usual ones: --gtest_shuffle --gtest_random_seed=7, and many of them with --gtest_repeat=50.
template <class Deed>
struct Stories {
  struct Step {
    const Deed* deed;
    int fate = 0;          // the news of it, or its answers: which of the `fates`
    bool isHasty = false;  // the next step follows at once
    int draw = 0;          // what the deed leaves to chance
  };
  using Steps = std::vector<Step>;
  struct Ending {
    std::string wrong;      // empty: nothing
    std::size_t steps = 0;  // that were taken
  };
  using Play = std::function<Ending(const Steps& steps)>;

  std::span<const Deed> deeds;
  std::size_t frequent;                     // of them, the first: half of all steps
  std::span<const std::string_view> fates;  // the first, "", is the usual one

  Steps draw(std::mt19937& chance, const std::function<bool(const Deed& deed)>& canHappen) const {
    constexpr unsigned Least = 3, Most = 16;
    Steps steps(Least + chance() % (Most - Least));
    for (Step& step : steps) {
      do {
        step.deed = &deeds[chance() % 2 ? chance() % deeds.size() : chance() % frequent];
      } while (!canHappen(*step.deed));
      const unsigned fate = chance() % 10;
      step.fate = fate < fates.size() ? int(fate) : 0;
      step.isHasty = chance() % 8 == 0;
      if (step.deed->draws) step.draw = int(chance() % unsigned(step.deed->draws));
    }
    steps.back().isHasty = false;
    return steps;
  }

  std::string tell(const Steps& steps) const {
    std::string text;
    for (const Step& step : steps) {
      text.append(text.empty() ? "" : Then).append(step.deed->name).append(fates[std::size_t(step.fate)]);
      if (step.isHasty) text += Hasty;
      if (step.draw) text += "#" + std::to_string(step.draw);
    }
    return text;
  }

  Steps read(std::string_view text) const {
    Steps steps;
    for (const std::string& line : split(text, Then)) {
      const auto has = [&line](std::string_view words) { return line.find(words) != line.npos; };
      const auto deed = std::ranges::find(deeds, line.substr(0, line.find_first_of(",#")), &Deed::name);
      if (deed == deeds.end()) throw std::runtime_error("There is no such step: " + line);
      Step& step = steps.emplace_back(Step{.deed = &*deed, .isHasty = has(Hasty)});
      for (std::size_t fate = 1; fate < fates.size(); ++fate) {
        if (has(fates[fate])) step.fate = int(fate);
      }
      if (has("#")) step.draw = std::stoi(line.substr(line.find('#') + 1));
    }
    return steps;
  }

  // The fewest steps with which the same goes wrong.
  static Steps shorten(Steps steps, const std::string& wrong, const Play& play) {
    const auto keepIfSame = [&](const Steps& tried) {
      const bool isSame = play(tried).wrong == wrong;
      if (isSame) steps = tried;
      return isSame;
    };
    for (bool goesOn = true; std::exchange(goesOn, false);) {
      for (std::size_t i = steps.size(); i-- > 0;) {
        Steps tried = steps;
        tried.erase(tried.begin() + std::ptrdiff_t(i));
        if (keepIfSame(tried)) {
          goesOn = true;
          continue;
        }
        tried = steps;
        tried[i].fate = 0;
        if (steps[i].fate) keepIfSame(tried);
        tried = steps;
        tried[i].isHasty = false;
        if (steps[i].isHasty) keepIfSame(tried);
      }
    }
    return steps;
  }

  // Plays a hundred stories, always the same ones of this `kind`. Each fault is told once.
  void search(int kind, const std::function<Steps(std::mt19937& chance)>& begin, const Play& play) const {
    constexpr int Count = 100;
    const int seed = chosenSeed();
    struct Found {
      int times = 0, story = 0;
      Steps steps;
    };
    std::map<std::string, Found> found;
    for (int story = 1; story <= Count; ++story) {
      std::seed_seq start{kind, seed, story};
      std::mt19937 chance(start);
      Steps steps = begin(chance);
      const Ending end = play(steps);
      if (end.wrong.empty()) continue;
      steps.resize(end.steps);
      Found& same = found[end.wrong];
      if (++same.times == 1 || steps.size() < same.steps.size()) same = {same.times, story, steps};
    }
    for (const auto& [wrong, same] : found) {
      ADD_FAILURE() << wrong << ", " << same.times << " times. In story " << same.story << " of seed " << seed << ": "
                    << tell(shorten(same.steps, wrong, play));
    }
  }

 private:
  static constexpr std::string_view Hasty = ", and at once", Then = "; ";
};

}  // namespace kx
