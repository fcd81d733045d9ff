#pragma once
#include <string>

#include "platform/services/MediaPlayer.h"
#include "platform/time/Loop.h"

namespace kx {

// Lets time pass in place of sound and pictures: every source takes `Length` seconds, and an empty one fails.
class SimulatedPlayer : public MediaPlayer {
 public:
  static constexpr double Length = 1;

  explicit SimulatedPlayer(Loop& loop) : m_loop(loop) {}

  void play(const std::string& source) override;
  void pause() override;
  void resume() override;
  void stop() override;
  void mute(bool) override {}
  void volume(double) override {}
  void loops(int runs) override { m_runs = runs; }

 private:
  void goOn();
  void tick();
  void end(bool ranOut, std::string why, Status status);

  Loop& m_loop;
  int m_runs = 1;
  int m_runsLeft = 0;  // of what plays now
  bool m_playing = false;
  bool m_paused = false;
  double m_played = 0;
  double m_since = 0;  // when `m_played` was right
  Lifetime m_ticks;
  Lifetime m_life;
};

}  // namespace kx
