#include "local_service/room/Script.h"

#include <algorithm>

#include "platform/time/Loop.h"

namespace kx::service {

void Script::begin(const Value& file) {
  m_life.restart();
  m_file = file;
  m_step = m_round = 0;
  next();
}

void Script::next() {
  const Value steps = m_file["script"];
  const double round = m_file["round"].num();
  if (steps.empty()) return;
  const double since = m_step ? steps[m_step - 1]["at"].num() : 0;
  if (m_step < steps.size()) {
    const Value step = steps[m_step++];
    m_loop.after(step["at"].num() - since, m_life, [this, step] {
      const LifeSign isOn = m_life;
      m_play(step, m_round);
      if (isOn.on()) next();  // the step may have begun another script
    });
  } else if (round > 0) {
    m_loop.after(std::max(round - since, 1.), m_life, [this] {
      m_step = 0;
      ++m_round;
      next();
    });
  }
}

}  // namespace kx::service
