/*
 * Lets tests drive a matchmaking show with short calls and read back what it asked of its page.
 * Guests are turned into JSON and reach the mode as a sync or a push. The services it calls in
 * return append a line to `asked`, in the order of the calls, or update `height`.
 */
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "game_room/modes/ModeFixture.h"

namespace kx::room {

// Somebody who sits; the own user is 7.
struct MarryGuest {
  int id = 0, position = 0;
  std::string_view more = R"(, "tags": "爱笑,声控")";
};

// Guest 3 gets kanuid "3" and uid 30, so a test can tell which of the two the code used. An id of
// 0 would give 00, which is no JSON number. `more` goes in unchanged, so it must be empty or begin
// with a comma.
inline std::string jsonOf(const MarryGuest& guest) {
  const std::string id = std::to_string(guest.id);
  return R"({"kanuid": ")" + id + R"(", "uid": )" + id + R"(0, "name": "user)" + id + R"(", "avatar": "face)" + id +
         R"(", "sex": "F", "position": )" + std::to_string(guest.position) + std::string(guest.more) + "}";
}

// Yields a key with its array, not a whole object; the callers put the braces around it.
inline std::string listOf(const std::vector<MarryGuest>& guests) {
  std::string list;
  for (const MarryGuest& each : guests) list += (list.empty() ? "" : ", ") + jsonOf(each);
  return R"("marry_infos": [)" + list + "]";
}

// For tests: a matchmaking show without its page.
class MarryFixture : public ModeFixture {
 protected:
  MarryFixture(GameType type, int firstPush) : ModeFixture(type), m_firstPush(firstPush) {
    services.backImageView = [this](const std::string& svga) { asked.push_back("sky " + svga); };
    services.refreshGameArea = [this] { height = mode->getContentView().size().height; };
    services.singleGameOver = [this](const std::string& a, const std::string& b, const std::string& relation) {
      asked.push_back("pair " + a + " " + b + " " + relation);
    };
    services.showVideoView = [this](std::int64_t uid, HostView&, double) {
      asked.push_back("show " + std::to_string(uid));
    };
    services.hideVideoView = [this](std::int64_t uid) { asked.push_back("hide " + std::to_string(uid)); };
    services.videoEncodingBitRate = [this](int width, int height, int rate) {
      asked.push_back("send " + std::to_string(width) + "x" + std::to_string(height) + " " + std::to_string(rate));
    };
    mode->setChatViewMarginTop(560);
    // The host is somebody other than the own user unless a test calls `host("7")`.
    host("2");
  }

  void host(std::string_view id) { merge(R"({"host_info": {"kanuid": ")" + std::string(id) + R"("}})"); }
  // `more` follows the list directly, so it too has to bring its own leading comma.
  void found(int stage, const std::vector<MarryGuest>& guests, std::string_view more = "") {
    sync(R"({"stage": )" + std::to_string(stage) + R"(, "choose_stage": 0, )" + listOf(guests) + std::string(more) +
         "}");
  }
  // Counted from the show's first push.
  void push(int number, std::string_view json) {
    mode->receivePushEventIMData(m_firstPush + number, parseJson(json));
    phone.turn();
  }
  void begins(int number, const std::vector<MarryGuest>& guests) { push(number, "{" + listOf(guests) + "}"); }
  const Value& last(std::string_view path) const { return phone.http.last(path).params; }

  double height = 0;  // as the page was last told

 private:
  const int m_firstPush;
};

}  // namespace kx::room
