/*
 * Replaces the room's server record case by case and checks that the maker's number decides which
 * fields count, then writes through the setters and compares the whole record.
 */
#include "game_room/core/state/MediaSettings.h"

#include <gtest/gtest.h>

#include "game_room/core/RoomSettings.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

TEST(MediaSettings, followTheMaker) {
  RoomSettings settings;
  RoomInfo info;
  MediaSettings media(settings, info);
  media.setMediaChannelKey("lost: there is no channel yet");
  EXPECT_FALSE(info.record().has("server"));

  struct Case {
    const char* server;
    std::optional<int> profile;
    int scenario;
    std::string appId;
  };
  // Maker 3 finds its own profile, 4, but no scenario, so that is 0. Maker 5 ignores the scenario
  // 3 of another maker and falls back on 4. Maker 2 is unknown and gets no profile, although one
  // is given.
  const Case cases[] = {{R"({"server_type": 1, "ag_audio_scenario": "3"})", 2, 3, "media-app-1"},
                        {R"({"server_type": "3", "tx_audio_profile": 4})", 4, 0, "media-app-3"},
                        {R"({"server_type": 5, "ag_audio_scenario": 3})", 5, 4, "media-app-5"},
                        {R"({"server_type": 2, "ag_audio_profile": 1})", std::nullopt, 0, ""},
                        {"{}", std::nullopt, 0, ""}};
  for (const auto& [server, profile, scenario, appId] : cases) {
    info.set("server", parseJson(server));
    EXPECT_EQ(media.getAudioProfile(), profile) << server;
    EXPECT_EQ(media.getAgAudioScenario(), scenario) << server;
    EXPECT_EQ(media.getMediaAppID(media.getMediaServerType()), appId) << server;
  }

  // The last case left an empty server record, which is enough for the setters to write into. The
  // text "5" is stored as a number, and an absent sign as an empty text.
  media.setMediaServerType("5");
  media.setMediaChannelKey("key");
  media.setMediaUserSign({});
  EXPECT_EQ(toJson(info["server"]), R"({"server_type":5,"channelkey":"key","user_sign":""})");
}

}  // namespace
}  // namespace kx::room
