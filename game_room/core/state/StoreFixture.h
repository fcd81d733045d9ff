/*
 * Builds a simulated phone and a room on it for the store's tests, with the user set before the
 * room gets its id.
 */
#pragma once
#include <gtest/gtest.h>

#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/HostWolfBridge.h"
#include "platform/services/TextStore.h"
#include "platform/simulated/TestHost.h"

namespace kx::room {

// For tests: an entered room in which user "7", a woman, is alone.
class StoreFixture : public testing::Test {
 protected:
  StoreFixture() {
    phone.host.user.id = "7";
    phone.host.user.gender = "F";
    store.setRoomId("100");
  }

  // The order matters: room is built from phone and settings, and store is a reference into room.
  TestHost phone;
  RoomSettings settings;
  RoomContext room{phone.openEmpty(), settings};
  KXWolfRoomMsgDataPool& store = room.store();
};

}  // namespace kx::room
