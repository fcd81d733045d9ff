#pragma once
#include <string>
#include <string_view>

#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostUserProfile.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"

namespace kx::room {

// For tests: an entered room on a phone with one generation of engines. The own user is "7", and 11 in the channel.
struct TalkRoom {
  explicit TalkRoom(Os os = Os::Android, bool newer = true) : phone(os) {
    phone.host.user.id = "7";
    if (!newer) phone.host.makeLiveEngine = nullptr;
    room.store().setRoomInfo(parseJson(R"({"roomid": "100", "user_info": {"kanuid": "7", "uid": "11"},
        "server": {"server_type": 1, "channelkey": "key 1", "user_sign": "sign 1"}})"));
  }

  // What the engine was asked since the last call: the arguments of the calls of one name, or the names of all.
  std::string asked(std::string_view name = "") {
    std::string all;
    for (; m_seen < phone.calls.size(); ++m_seen) {
      const TestHost::Call& call = phone.calls[m_seen];
      if (!call.name.starts_with("media.")) continue;
      const std::string_view operation = std::string_view(call.name).substr(6);
      if (name.empty()) all += std::string(operation) + " ";
      if (name == operation) all += toJson(call.arguments) + " ";
    }
    return all;
  }

  TestHost phone;
  RoomSettings settings;
  RoomContext room{phone.openEmpty(), settings};
  KXWolfRoomSoundManager sound{room};

 private:
  std::size_t m_seen = 0;
};

}  // namespace kx::room
