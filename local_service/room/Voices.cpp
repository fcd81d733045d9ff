/*
 * Keeps the time until which each user speaks and reports the volumes of all seated users by a
 * timer, which speak starts and the first silent report stops.
 */
#include "local_service/room/Voices.h"

#include <algorithm>

#include "local_service/room/Room.h"

namespace kx::service {

void Voices::speak(const std::string& user, double seconds) {
  double& until = m_until[user];
  // A song of 60 begun at 10 lasts until 70; a word of 3 at 20 would end at 23, so 70 stays.
  until = std::max(until, m_loop.now() + seconds);  // a word between doesn't end a song
  if (!m_timer.running()) m_timer.start([this] { report(); });
}

bool Voices::speaks(const std::string& user) const {
  const auto until = m_until.find(user);
  return until != m_until.end() && until->second > m_loop.now() &&
         m_room.seats().find(user)["mic_status"].whole() == MediaOpen;
}

void Voices::report() {
  std::vector<Voice> voices;
  bool silence = true;
  for (const std::string& user : m_room.seats().users()) {
    const Value seat = m_room.seats().find(user);
    voices.push_back({seat["uid"].whole(), speaks(user) ? Loudness : 0});
    silence = silence && !speaks(user);
  }
  // Only the timer ends here; the silent voices still go out below.
  if (silence) {
    m_until.clear();
    m_timer.stop();
  }
  if (!onVoices) return;
  if (!m_room.isHut()) return onVoices(voices);
  for (const Voice& voice : voices) onVoices({voice});  // a small room's channel tells of each by himself
}

}  // namespace kx::service
