/*
 * Replays the media calls recorded by the simulated phone, so that tests can compare what others
 * really receive with what MediaWitness allows.
 */
#pragma once
#include <cstddef>

#include "game_room/page/MediaWitness.h"
#include "platform/services/HostMediaEngine.h"
#include "platform/simulated/TestHost.h"

namespace kx::room {

// What the others get of the own user, from what the engine was asked.
class MediaEar {
 public:
  using Device = MediaWitness::Device;
  explicit MediaEar(const TestHost& phone) : m_phone(phone) {}
  // Continues behind the last call read, so it can be called repeatedly without counting a join
  // twice. Mutes outlast leaving the channel.
  void listen() {
    for (; m_next < m_phone.calls.size(); ++m_next) {
      const auto& [name, with] = m_phone.calls[m_next];
      if (name == "media.join") m_isIn = true, ++joins;
      if (name == "media.join" || name == "media.changeRole")
        m_speaks = with["role"].whole() == HostMediaEngine::Speaker;
      if (name == "media.leave" || name == "media.release") m_isIn = false;
      if (name == "media.muteLocal") m_isMuted[with["stream"].num() == 0 ? 0 : 1] = with["mute"].flag();
    }
  }
  bool gets(Device device) const { return m_isIn && m_speaks && !m_isMuted[device]; }
  bool isIn() const { return m_isIn; }
  // Reads the old engine's remaining calls first; otherwise its mutes would be counted for the new
  // one.
  void meetNewEngine() {
    listen();
    m_isIn = m_isMuted[0] = m_isMuted[1] = false;
  }
  int joins = 0;

 private:
  const TestHost& m_phone;
  std::size_t m_next = 0;
  bool m_isIn = false, m_speaks = false, m_isMuted[2] = {};
};

}  // namespace kx::room
