/*
 * Plays a file's steps with one timer at a time: next sets it, and playNext plays the step and
 * calls next again. A file with a "round" starts over after its last step. Every timer hangs on
 * m_life, so begin drops what the former file left waiting.
 */
#include "local_service/room/Script.h"

#include <algorithm>
#include <limits>

#include "platform/time/Loop.h"

namespace kx::service {

void Script::begin(const Value& file) {
  m_life.restart();
  m_file = file;
  m_step = m_round = 0;
  m_roundBegan = m_loop.now();
  next();
}

double Script::secondsUntil(std::string_view does) const {
  const Value steps = m_file["script"];
  const double round = m_file["round"].num(), passed = m_loop.now() - m_roundBegan;
  // Thirty seconds into a round of 60, a step at 1 gives 1 - 30 = -29 here, then 60 + 1 - 30 = 31
  // for the next round.
  for (const double begins : {0., round}) {
    for (const Value& step : steps.items()) {
      const double seconds = begins + step["at"].num() - passed;
      if (step["does"].text() == does && seconds >= 0) return seconds;
    }
    if (round == 0) break;
  }
  return std::numeric_limits<double>::infinity();
}

void Script::next() {
  const Value steps = m_file["script"];
  const double round = m_file["round"].num();
  if (steps.empty()) return;
  const double since = m_step ? steps[m_step - 1]["at"].num() : 0;
  if (m_step < steps.size()) {
    m_loop.after(steps[m_step]["at"].num() - since, m_life, [this] { playNext(); });
  } else if (round > 0) {
    m_loop.after(std::max(round - since, 1.), m_life, [this] {
      m_step = 0;
      ++m_round;
      m_roundBegan = m_loop.now();
      next();
    });
  }
}

void Script::playNext() {
  constexpr double Later = 1;
  if (m_rests()) {
    // Keeps secondsUntil right: the seconds of rest don't count as played.
    m_roundBegan += Later;
    return m_loop.after(Later, m_life, [this] { playNext(); });
  }
  const LifeSign isOn = m_life;
  // m_step moves on before the step plays, so a begin inside it can set it back to 0.
  m_play(m_file["script"][m_step++], m_round);
  if (isOn.on()) next();  // the step may have begun another script
}

}  // namespace kx::service
