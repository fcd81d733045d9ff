/*
 * Picks the app id, audio profile and audio scenario of the voice channel. The maker's number in
 * the room's server record decides which field is read, and a default stands in where that field
 * is missing.
 */
#include "game_room/core/state/MediaSettings.h"

#include "game_room/core/RoomSettings.h"

namespace kx::room {

std::string MediaSettings::getMediaAppID(int serverType) const {
  const auto found = m_settings.mediaAppIds.find(serverType);
  return found == m_settings.mediaAppIds.end() ? "" : found->second;
}

std::optional<int> MediaSettings::getAudioProfile() const {
  switch (getMediaServerType()) {
    case 1: return number("ag_audio_profile", 2);
    case 3: return number("tx_audio_profile", 2);
    case 5: return number("vol_audio_profile", 5);
    default: return std::nullopt;
  }
}

int MediaSettings::getAgAudioScenario() const {
  // Maker 5 has a field of its own; the others, unknown ones included, share the second.
  return getMediaServerType() == 5 ? number("vol_audio_scenario", 4) : number("ag_audio_scenario", 0);
}

}  // namespace kx::room
