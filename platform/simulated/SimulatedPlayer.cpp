/*
 * Plays a source of fixed length on the loop's clock, without sound. `goOn` schedules the next
 * `tick`, which adds the time passed, reports progress, and then goes on, starts another run or
 * ends. Restarting `m_ticks` cancels the scheduled tick; statuses are posted, so listeners hear
 * them after the call has returned.
 */
#include "platform/simulated/SimulatedPlayer.h"

#include <algorithm>
#include <utility>

namespace kx {
namespace {

constexpr double ProgressInterval = 0.25;
constexpr double Instant = 1e-6;  // what is left when times don't add up exactly: the loop knows nothing shorter

}  // namespace

void SimulatedPlayer::play(const std::string& source) {
  if (m_playing) end(false, "gave way to another source", Stopped);
  m_playing = true;
  m_paused = false;
  m_played = 0;
  m_runsLeft = m_runs;
  if (source.empty()) return end(false, "nothing to play", Failed);
  m_loop.post(m_life, [this] { onStatus.fire(Started); });
  goOn();
}

void SimulatedPlayer::pause() {
  if (!m_playing || std::exchange(m_paused, true)) return;
  m_ticks.restart();
  // Keeps the part of an interval since the last tick: paused 0.1 seconds after it, those 0.1
  // still count.
  m_played += m_loop.now() - m_since;
  m_loop.post(m_life, [this] { onStatus.fire(Paused); });
}

void SimulatedPlayer::resume() {
  if (!m_playing || !std::exchange(m_paused, false)) return;
  m_loop.post(m_life, [this] { onStatus.fire(Resumed); });
  goOn();
}

void SimulatedPlayer::stop() {
  if (m_playing) end(false, "stopped", Stopped);
}

void SimulatedPlayer::goOn() {
  m_since = m_loop.now();
  m_loop.after(std::min(ProgressInterval, Length - m_played), m_ticks, [this] { tick(); });
}

void SimulatedPlayer::tick() {
  m_played = std::min(m_played + m_loop.now() - m_since, Length);
  const LifeSign undisturbed = m_ticks;
  const bool over = m_played >= Length - Instant;
  onProgress.fire(m_played, Length);
  // A progress listener may have paused, stopped or switched the source; going on would then start
  // a second chain of ticks.
  if (!undisturbed.on()) return;
  if (over && m_runsLeft != Forever && --m_runsLeft == 0) return end(true, "", Completed);
  if (over) m_played = 0;
  goOn();
}

void SimulatedPlayer::end(bool ranOut, std::string why, Status status) {
  m_playing = false;
  m_ticks.restart();
  m_loop.post(m_life, [this, ranOut, why = std::move(why), status] {
    const LifeSign lives = m_life;
    onStatus.fire(status);
    // A status listener may have destroyed the player, so `lives` is a local copy and is checked
    // before `onEnd` is touched.
    if (lives.on()) onEnd.fire(ranOut, why);
  });
}

}  // namespace kx
