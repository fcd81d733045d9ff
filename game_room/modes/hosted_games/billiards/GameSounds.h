#pragma once
#include <string>
#include <string_view>

#include "platform/values/Value.h"

namespace kx::room {

class RoomContext;

// What the game wants to be heard. The room plays it, and obeys the user's two switches, also while music runs.
class GameSounds {
 public:
  static constexpr std::string_view Music = "wolf_room_game_music_switch", Effects = "wolf_room_game_audio_switch";

  explicit GameSounds(RoomContext& room) : m_room(room) {}
  ~GameSounds() { stopMusic(); }

  void playEffect(const Value& effect);  // nothing for the latest one at the same volume
  void playMusic(const std::string& path);
  void stopMusic();

  // ---- The user's switches
  bool isOn(std::string_view which) const;
  void turn(std::string_view which, bool on);

 private:
  RoomContext& m_room;
  std::string m_music;  // what the game plays, heard or not
  Value m_lastEffect, m_lastGain;
};

}  // namespace kx::room
