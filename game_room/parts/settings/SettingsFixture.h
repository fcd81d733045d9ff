/*
 * Sets up a room for settings tests. The constructor creates the layer container, hooks in a page
 * that notes its calls in a log, and merges room info that makes "7" the owner. A test then
 * scripts server replies with `answer` or `refuse`, taps by visible text, and reads the fields of
 * the last request. The destructor unhooks the page and fails the test if the phone has gathered
 * errors.
 */
#pragma once
#include <gmock/gmock.h>

#include "foundation/events/EventBus.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/messages/RecordedRoom.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/core/state/StoreFixture.h"
#include "platform/values/Json.h"

namespace kx::room {

// For tests: a room that user "7" owns, with a page that notes what it is asked.
class SettingsFixture : public StoreFixture {
 protected:
  struct Page final : RecordedPage {
    using RecordedPage::RecordedPage;
    void showShareManager(std::string_view scene, std::string_view, std::string_view) override {
      note("share " + std::string(scene));
    }
    void showRoomInfo(const Value& id, const Value& good) override { note("shows " + id.text() + " " + good.text()); }
    std::string willChangeGameAlertData() override { return warning; }
    std::string warning;
  };

  SettingsFixture() {
    room.layers().initContainer();
    room.running.page = &page;
    merge(R"({"owner": "7", "model_type": 15})");
  }
  ~SettingsFixture() override {
    // `page` is a member here and is destroyed before the base's `room`, so the pointer must be
    // cleared first.
    room.running.page = nullptr;
    EXPECT_THAT(phone.errors, testing::ElementsAre());
  }

  void merge(std::string_view json) { store.setRoomInfo(parseJson(json)); }
  void answer(std::string_view path, std::string_view data) {
    phone.http.on(path, Value::map({{"ec", 0}, {"data", parseJson(data)}}));
  }
  // Code and text stand under both pairs of names, `ec`/`em` and `errcode`/`errmsg`.
  void refuse(std::string_view path, std::string_view why) {
    phone.http.on(path, Value::map({{"ec", 500}, {"errcode", 500}, {"errmsg", why}, {"em", why}}));
  }
  // Half a second passes on the phone's clock after the tap, so that short delays and animations
  // it started can run before the next check.
  void tap(std::string_view text) {
    phone.tap(text);
    phone.advance(0.5);
  }
  // A field of the last request to that path.
  std::string sent(std::string_view path, std::string_view field) { return phone.http.last(path).params[field].text(); }
  std::string lastButton() { return sent("v2/wolf/data/appLog", "buttonid"); }
  void lendFlowCard() { store.switches.setRoomFlowCard(Value::map({{"state", 1}, {"name", "人气"}})); }

  // Must stay above `page`, which is built with it.
  RoomLog log;
  Page page{log};
};

}  // namespace kx::room
