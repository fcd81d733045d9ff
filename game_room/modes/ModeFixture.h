/*
 * Sets up a room with its layers, makes a mode in it and lets a test drive it. The services given
 * to the mode write its wishes into `asked` and `sky`. Tests feed records in with merge() or
 * sync(), touch the screen with tap(), and read the results with take() and count(). The
 * destructor ends a mode that still runs and fails the test if the phone has noted errors.
 */
#pragma once
#include <gmock/gmock.h>

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game_room/core/LayerManager.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/state/StoreFixture.h"
#include "game_room/modes/KXWolfRoomModeBasePresenter.h"
#include "platform/values/Json.h"
#include "platform/views/LastTap.h"

namespace kx::room {

// For tests: a mode that runs in a room without its page. What it asks the page for is written down.
class ModeFixture : public StoreFixture {
 protected:
  using Make = std::function<std::unique_ptr<KXWolfRoomModeBasePresenter>(const ModeServices& services)>;
  explicit ModeFixture(GameType type) : ModeFixture(type, makerOf(type)) {}
  ModeFixture(GameType type, const Make& make) {
    // The layers have to exist before the services below can refer to them.
    room.layers().initContainer();
    const auto layer = [this](LAYER which) { return Ref<HostView>(room.layers().getLayerView(which)); };
    services.menuContainerView = layer(LAYER::LOW_LEVEL);
    services.gameControlView = layer(LAYER::GAME_CONTROL);
    services.beforeGameContainerView = layer(LAYER::BEFORE);
    services.frontContainerView = layer(LAYER::FRONT_LEVEL);
    services.avatarViewAction = [this](const AvatarAction& action) {
      // Id 7, name N, gift list 3 and a leave flag of 1 give "card 7 N 3 leaves 1". It reads
      // "gifts for" only when both gifts and card are to be shown.
      asked.push_back((action.showGift && action.showCard ? "gifts for " : "card ") + action.user.kanuid + " " +
                      action.user.name + " " + std::to_string(giftsOf(action)) +
                      (action.leaveSeatFlag ? " leaves " + std::to_string(*action.leaveSeatFlag) : " stays"));
    };
    services.openRoomFunction = [this](KXRoomFunction function, int) {
      // Every function other than InviteList is written down as "remind".
      asked.push_back(function == KXRoomFunction::InviteList ? "invite" : "remind");
    };
    services.hostAndGameViewColor = [this](Color) { sky.clear(); };
    services.hostAndGameViewImage = [this](const std::string& svga) { sky = svga; };
    begin(type, make);
  }
  ~ModeFixture() override {
    // A test may have called end() itself, and then there is no mode left to destroy.
    if (mode) end();
    EXPECT_THAT(phone.errors, testing::IsEmpty());
  }

  int giftsOf(const AvatarAction& action) const {
    // A list id of 0 means that the action names none; the gifts of the store's current mode count
    // then.
    return action.giftListId ? action.giftListId : gameMode(store.getGameMode()).giftAppId;
  }
  static Make makerOf(GameType type) {
    return [type](const ModeServices& services) { return gameMode(type).make(services); };
  }
  void begin(GameType type, const Make& make) {
    // The store learns the type before the mode is made, so that the mode already finds it there
    // in its constructor and init().
    store.setGameMode(type);
    mode = make(services);
    mode->init();
    room.running.mode = mode.get();
    // Has to wait for init(): the base's getContentView() dereferences an area that is empty until
    // a surface is added.
    room.layers().getLayerView(LAYER::NORMAL).insert(Ref<HostView>(mode->getContentView()));
  }
  void end() {
    // The room lets go of its plain pointer first, so it never points to a destroyed mode.
    room.running.mode = nullptr;
    mode->destroy();
    mode.reset();
  }
  // Into the room's record, as a push would.
  void merge(std::string_view json) { store.setRoomInfo(parseJson(json)); }
  void sync(std::string_view json) {
    merge(json);
    // The mode gets the whole merged record, not just the piece passed in.
    mode->setupGameUserData({.roomInfo = store.getRoomInfo()});
    phone.turn();
  }
  void tap(Point at) {
    phone.advance(LastTap::OnItsWay + 0.01);  // the user has seen what is there
    phone.tap(at);
    phone.advance(0.5);  // seats rest a moment after each tap
  }
  // How often something is painted, such as a picture's name.
  int count(std::string_view what) const {
    const std::string painting = phone.painting();
    int times = 0;
    // Moves on by one character, so overlapping matches count, and a name within a longer one does
    // too: "check" is also found in "check_empty".
    for (std::size_t at = 0; (at = painting.find(what, at)) != std::string::npos; ++at) ++times;
    return times;
  }
  // Empties the notes as it returns them, so each call gives only what was asked since the last.
  std::vector<std::string> take() { return std::exchange(asked, {}); }

  // Stays above `mode`, which keeps a reference to it: members are destroyed from the last to the
  // first.
  ModeServices services{room};
  std::vector<std::string> asked;
  std::string sky;  // the animation behind the game; empty: its plain colour
  std::unique_ptr<KXWolfRoomModeBasePresenter> mode;
};

}  // namespace kx::room
