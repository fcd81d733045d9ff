/*
 * Passes the game's sounds on to the room's sound manager if there is one and the user's switch is
 * on, and remembers the music even while it is silent, so that turn() can start it later.
 */
#include "game_room/modes/hosted_games/billiards/GameSounds.h"

#include "game_room/core/RoomContext.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "platform/Host.h"
#include "platform/services/TextStore.h"

namespace kx::room {

void GameSounds::playEffect(const Value& effect) {
  const Value id = effect["effectId"], gain = effect["gain"];
  if (m_lastEffect && m_lastEffect == id && m_lastGain == gain) return;
  m_lastEffect = id;
  m_lastGain = gain;
  if (m_room.running.sound && isOn(Effects)) m_room.running.sound->playEffect(int(id.whole()), effect["path"].text());
}

void GameSounds::playMusic(const std::string& path) {
  if (path.empty()) return;
  m_music = path;
  if (m_room.running.sound && isOn(Music)) m_room.running.sound->playMusic(path);
}

void GameSounds::stopMusic() {
  // Without music of the game's own nothing is stopped, and a second call, as from the destructor,
  // does nothing.
  if (m_music.empty()) return;
  m_music.clear();
  if (m_room.running.sound) m_room.running.sound->stopSound();
}

// A switch that was never touched counts as on.
bool GameSounds::isOn(std::string_view which) const { return m_room.host().preferences.get(which, "1") == "1"; }

void GameSounds::turn(std::string_view which, bool on) {
  m_room.host().preferences.set(which, on ? "1" : "0");
  // Effects need no more than the stored value, as playEffect asks for it each time.
  if (which != Music || m_music.empty() || !m_room.running.sound) return;
  if (on) return m_room.running.sound->playMusic(m_music);
  m_room.running.sound->stopSound();
}

}  // namespace kx::room
