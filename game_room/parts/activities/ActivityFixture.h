/*
 * Lets a test play the server and the user of a room. Answers are set by path before the code
 * under test asks, pushes go in as messages, and taps are followed by time to settle. Afterwards
 * the test reads what was sent, logged or stored.
 */
#pragma once
#include <gmock/gmock.h>

#include "game_room/core/defs/MessageID.h"
#include "game_room/core/events/ActivityEvents.h"
#include "game_room/core/events/PageEvents.h"
#include "game_room/core/messages/RecordedRoom.h"
#include "game_room/parts/activities/activityLook.h"

namespace kx::room {

// For tests: a room with its layers, in which user "7" looks at activities.
class ActivityFixture : public RecordedRoom {
 protected:
  ActivityFixture() { phone.turn(); }
  // An error that the phone has noted fails the test, even if its own checks passed.
  ~ActivityFixture() override { EXPECT_THAT(phone.errors, testing::ElementsAre()); }

  void push(MessageID id, std::string_view fields) { im.dealPushEvent(int(idOf(id)), parseJson(fields)); }
  void answer(std::string_view path, std::string_view data) {
    phone.http.on(path, Value::map({{"ec", 0}, {"data", parseJson(data)}}));
  }
  void refuse(std::string_view path, int code, std::string_view why = "不行") {
    // Code and reason each go out under two names, so code that reads either pair sees the
    // refusal.
    phone.http.on(path, Value::map({{"ec", code}, {"errcode", code}, {"errmsg", why}, {"em", why}}));
  }
  void tap(std::string_view text) {
    phone.tap(text);
    phone.advance(0.5);
  }
  std::string sent(std::string_view path, std::string_view field) { return phone.http.last(path).params[field].text(); }
  std::vector<std::string> buttons() const {
    std::vector<std::string> all;
    for (const auto& request : phone.http.requests) {
      // Only log requests count, in the order they were sent.
      if (request.path.ends_with("appLog")) all.push_back(request.params["buttonid"].text());
    }
    return all;
  }
  std::string kept(std::string_view key) { return phone.host.preferences.get(key, ""); }
};

}  // namespace kx::room
