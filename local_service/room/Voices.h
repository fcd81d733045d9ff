#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "platform/time/Loop.h"

namespace kx::service {

class Room;

struct Voice {
  std::int64_t uid = 0;
  double volume = 0;  // 0: silent
};

// Who is heard in a room's voice channel: those who sit, have an open microphone and speak.
class Voices {
 public:
  static constexpr double ReportSeconds = 0.5;
  static constexpr double Loudness = 80;

  Voices(Loop& loop, Room& room) : m_loop(loop), m_room(room), m_timer(loop, ReportSeconds) {}

  void speak(const std::string& user, double seconds);
  bool speaks(const std::string& user) const;  // now, if somebody can hear it

  // All who could be heard; the last report before a silence has nobody speaking.
  std::function<void(const std::vector<Voice>& voices)> onVoices;

 private:
  void report();

  Loop& m_loop;
  Room& m_room;
  std::map<std::string, double> m_until;
  HostTimer m_timer;
};

}  // namespace kx::service
