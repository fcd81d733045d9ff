#include "local_service/room/Voices.h"

#include "local_service/room/Room.h"

namespace kx::service {

void Voices::speak(const std::string& user, double seconds) {
  m_until[user] = m_loop.now() + seconds;
  if (!m_timer.running()) m_timer.start([this] { report(); });
}

void Voices::report() {
  std::vector<Voice> voices;
  bool silence = true;
  for (const std::string& user : m_room.seats().users()) {
    const Value seat = m_room.seats().find(user);
    const auto until = m_until.find(user);
    const bool speaks =
        until != m_until.end() && until->second > m_loop.now() && seat["mic_status"].whole() == MediaOpen;
    voices.push_back({seat["uid"].whole(), speaks ? Loudness : 0});
    silence = silence && !speaks;
  }
  if (silence) {
    m_until.clear();
    m_timer.stop();
  }
  if (!onVoices) return;
  if (!m_room.isHut()) return onVoices(voices);
  for (const Voice& voice : voices) onVoices({voice});  // a small room's channel tells of each by himself
}

}  // namespace kx::service
