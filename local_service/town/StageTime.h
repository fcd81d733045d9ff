#pragma once
#include <optional>
#include <set>
#include <string>
#include <utility>

namespace kx::service {

// How long the person has had a seat, and in which rooms.
class StageTime {
 public:
  void sit(const std::string& room, double now) {
    if (m_since) return;
    m_since = now;
    m_rooms.insert(room);
  }
  void stand(double now) { m_seconds += now - std::exchange(m_since, {}).value_or(now); }
  double seconds(double now) const { return m_seconds + now - m_since.value_or(now); }
  int rooms() const { return int(m_rooms.size()); }

 private:
  std::optional<double> m_since;
  double m_seconds = 0;
  std::set<std::string> m_rooms;
};

}  // namespace kx::service
