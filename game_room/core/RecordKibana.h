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

// Single lines of log for the app's servers, and which build of the page a phone runs.
class RecordKibana {
 public:
  explicit RecordKibana(RoomContext& room) : m_room(room) {}

  struct Line {
    std::string_view text;           // an empty one is not sent
    std::string_view category = "";  // the package's own on this system
    std::string_view hasNewVersion = "2";
  };
  void upload(const Line& line, std::function<void(const HttpReply&)> done) const;

  // Asks for the newest build shortly after the page has come. On pages under development `found` isn't called.
  struct Versions {
    double current = 0, newest = 0;
    std::string package;
  };
  void logCheckVelaVersion(std::function<void(const Versions& versions)> found) const;

  // Each build is reported once.
  bool checkNeedRecord(double version) const;
  void saveVersionRecord(double version) const;

 private:
  RoomContext& m_room;
  Lifetime m_life;
};

}  // namespace kx::room
