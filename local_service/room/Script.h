#pragma once
#include <functional>
#include <string_view>
#include <utility>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {
class Loop;
}

namespace kx::service {

// Plays steps one after another, each "at" its second: {"round": 60, "script": [{"at": 1, "...": "..."}]}. After the
// round it begins anew; without one it is played once.
class Script {
 public:
  // `round` counts from 0.
  using Play = std::function<void(const Value& step, int round)>;
  // All that is left comes later while it `rests`.
  Script(Loop& loop, Play play, std::function<bool()> rests)
      : m_loop(loop), m_play(std::move(play)), m_rests(std::move(rests)) {}

  void begin(const Value& file);  // in the place of what ran before; nothing: it rests

  double secondsUntil(std::string_view does) const;  // the next step that does this; without end when none will

 private:
  void next();
  void playNext();

  Loop& m_loop;
  const Play m_play;
  const std::function<bool()> m_rests;
  Value m_file;
  int m_step = 0, m_round = 0;
  double m_roundBegan = 0;
  Lifetime m_life;
};

}  // namespace kx::service
