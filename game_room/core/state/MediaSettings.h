#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "game_room/core/state/RoomInfo.h"

namespace kx::room {

struct RoomSettings;

// What the voice and video channel is set up with. The join reply says it; a change of the maker, and each renewal of
// the channel's key, write into it.
class MediaSettings {
 public:
  MediaSettings(const RoomSettings& settings, RoomInfo& info) : m_settings(settings), m_info(info) {}

  int getMediaServerType() const { return number("server_type", 0); }  // the maker: 1, 3 or 5
  void setMediaServerType(const Value& type) { set("server_type", asNumber(type)); }
  std::string getMediaAppID(int serverType) const;

  std::string getMediaChannelKey() const { return server()["channelkey"].text(); }
  void setMediaChannelKey(const Value& key) { set("channelkey", key.text()); }
  std::string getMediaUserSign() const { return server()["user_sign"].text(); }
  void setMediaUserSign(const Value& sign) { set("user_sign", sign.text()); }
  std::string getMediaUid() const { return m_info["user_info"]["uid"].text(); }
  std::string getMediaLogAppid() const { return server()["media_log_appid"].text(); }
  std::string getMediaLogSecret() const { return server()["media_log_secret"].text(); }

  std::optional<int> getAudioProfile() const;  // of the present maker; nothing for an unknown one
  int getAgAudioScenario() const;              // of the present maker
  int getProfile() const { return number("audio_profile", 1); }
  int getScenario() const { return number("audio_scenario", 0); }
  static constexpr int LiveEngineAudioScenario = 3;

  // This room told the host that it holds microphone and camera.
  bool hadMediaBusy = false;

  // Whether the own microphone and camera are open. The object that runs the channel sets both.
  std::function<bool()> micOpen, cameraOpen;
  bool getCurrentAudioStatus() const { return micOpen && micOpen(); }
  bool isPaused = false;  // for a phone call, or another app that needs the microphone
  bool getCurrentVideoStatus() const { return cameraOpen && cameraOpen(); }

  std::map<std::int64_t, double> uid_volumes;  // of the users whom the last report heard

 private:
  Value server() const { return m_info["server"]; }
  void set(std::string_view key, const Value& value) {
    m_info.change("server", [&](Record server) { server.set(key, value); });
  }
  int number(std::string_view key, int otherwise) const { return asInt(server()[key], otherwise); }

  const RoomSettings& m_settings;
  RoomInfo& m_info;
};

}  // namespace kx::room
