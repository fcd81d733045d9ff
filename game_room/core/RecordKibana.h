#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "platform/time/Lifetime.h"

namespace kx {
struct HttpReply;
}

namespace kx::room {

class RoomContext;

// Single lines for the game's people, and which build of the page a phone runs.
class RecordKibana {
 public:
  explicit RecordKibana(RoomContext& room) : m_room(room) {}

  struct Line {
    std::string_view text;           // an empty one is not sent
    std::string_view category = "";  // the package's own on this system
    std::string_view hasNewVersion = "2";
  };
  void upload(const Line& line, std::function<void(const HttpReply&)> done) const;

  // Asks for the newest build shortly after the page has come. `found` doesn't hear of pages under development.
  struct Versions {
    double current = 0, newest = 0;
    std::string package;
  };
  void logCheckVelaVersion(std::function<void(const Versions& versions)> found) const;

  // Each build is told of once.
  bool checkNeedRecord(double version) const;
  void saveVersionRecord(double version) const;

 private:
  RoomContext& m_room;
  Lifetime m_life;
};

}  // namespace kx::room
