/*
 * Test base that turns what a room does into lines of text: profile cards posted on the event bus
 * and the message that leads into another room are appended to one log, in the order they happen.
 * A test sets an answer for a path first, taps, and then reads back either the log or the
 * parameters of the last request to a path. Errors gathered by the phone fail the test when the
 * fixture is destroyed.
 */
#pragma once
#include <gmock/gmock.h>

#include <string>
#include <string_view>
#include <vector>

#include "foundation/events/EventBus.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/events/CardEvents.h"
#include "game_room/core/state/StoreFixture.h"
#include "platform/services/HostEventChannel.h"
#include "platform/values/Json.h"

namespace kx::room {

// For tests: a room in which cards and ways into other rooms are written down.
class BoardFixture : public StoreFixture {
 protected:
  BoardFixture() {
    room.layers().initContainer();
    room.events().on<ShowProfilePanel>(m_life, [this](const ShowProfilePanel& card) {
      log.push_back("card " + card.kanuid + " " + std::to_string(card.source));
    });
    phone.host.events.onPost = [this](std::string_view name, const Value& message) {
      if (name == "close_wolfgame_room") log.push_back("into " + message["event_msg"]["msg"].text());
    };
  }
  ~BoardFixture() override { EXPECT_THAT(phone.errors, testing::ElementsAre()); }

  void answer(std::string_view path, std::string_view data) {
    phone.http.on(path, Value::map({{"ec", 0}, {"data", parseJson(data)}}));
  }
  Value asked(std::string_view path) { return phone.http.last(path).params; }
  std::string button() { return asked("v2/wolf/data/appLog")["buttonid"].text(); }
  // After which everything has come to rest.
  void tap(std::string_view text) {
    phone.tap(text);
    phone.advance(0.6);
  }
  // Hands over the log and leaves it empty, so a second call gives just what happened after the
  // first.
  std::vector<std::string> take() { return std::exchange(log, {}); }

  std::vector<std::string> log;

 private:
  Lifetime m_life;
};

}  // namespace kx::room
