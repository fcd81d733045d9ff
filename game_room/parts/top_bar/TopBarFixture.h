/*
 * Gives tests a recorded room with a top bar of the presenter they choose. open builds the bar,
 * puts it on the room's normal layer and logs its clicks and board requests; join and receive then
 * feed the room and let the phone catch up. At the end the fixture expects that the phone has
 * noted no errors.
 */
#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "game_room/core/messages/RecordedRoom.h"
#include "game_room/parts/top_bar/TopBarPresenter.h"
#include "platform/views/HostSvgaPlayer.h"
#include "platform/views/SvgaMovies.h"

namespace kx::room {

// For tests: a room with its top bar, whose actions are written down.
class TopBarFixture : public RecordedRoom {
 protected:
  ~TopBarFixture() override {
    // The bar goes first, while the room it refers to still stands, and so that errors from its
    // end are counted below.
    bar.reset();
    EXPECT_EQ(phone.errors, std::vector<std::string>{});
  }
  template <class Presenter>
  void open() {
    bar = std::make_unique<Presenter>(
        room, [this] { log.push_back("level sheet"); },
        TopBarBoards{[this](int tab) { log.push_back("lovers " + std::to_string(tab)); },
                     [this](int tab) { log.push_back("hunters " + std::to_string(tab)); }});
    room.layers().getLayerView(LAYER::NORMAL).insert(bar->initTopInfoView(99, [this](int action, const Value& info) {
      log.push_back(std::to_string(action) + (info.empty() ? "" : " " + toJson(info)));
    }));
    phone.turn();
  }
  void join(std::string_view roomInfo) {
    store.enterRoom(parseJson(roomInfo));
    // Leaves time for the dock's delayed layout, which waits 0.35 seconds and then moves for 0.25.
    phone.advance(1);
  }
  void receive(std::string_view name, std::string_view message) {
    // The name travels inside the message as its messageID; type and code are the same for each
    // message sent from here.
    im.receiveMessage(KX_IMClient_MessageType(4), 503, parseJson(message).set("messageID", name));
    phone.turn();
  }
  // Animations that play above the room.
  int effects() const {
    int playing = 0;
    for (const auto& view : room.layers().getLayerView(LAYER::HIGH_LEVEL).children()) {
      const auto* player = dynamic_cast<HostSvgaPlayer*>(view.get());
      // The cast gives null for views that aren't players; these add 0, as does a player that has
      // stopped.
      playing += player && player->playing();
    }
    return playing;
  }
  // Of all animations only these can be had.
  void offerMovies(std::initializer_list<std::string_view> addresses) {
    // A length of 0 makes the other addresses fail; the listed ones last 1.5. emplace leaves a
    // length that is there already.
    phone.host.movies.otherLength = 0;
    for (const auto address : addresses) phone.host.movies.lengths.emplace(address, 1.5);
  }

  std::unique_ptr<TopBarPresenter> bar;
};

}  // namespace kx::room
