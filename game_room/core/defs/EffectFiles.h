#pragma once
#include <span>
#include <string_view>

// Files of sounds and animations, as paths on the host for resources.
namespace kx::room {

// An effect plays its film where the phone can, else its animation. Either may be missing.
struct EffectFiles {
  std::string_view svga_url, mp4_url;
};

std::string_view roomSoundEffect(int soundId);  // 1 to 6; empty: no such sound
std::string_view nobleLevelUpFilm(int level);   // behind its animation; empty: the level rises in silence
std::span<const EffectFiles> friendEffects();   // of friends who enter; fetched before they are needed

// Packed with the app: a user has reached a new level, with his picture and two lines.
inline constexpr std::string_view NobleLevelUpSVGA = "noble_level_up", HunterLevelUpSVGA = "hunter_level_up";
// Two that play at once, under and over the card. They are packed too.
inline constexpr std::string_view CharmUpgradeSVGA[] = {"charm_upgrade_under", "charm_upgrade_over"};
inline constexpr std::string_view RoomHourRankNo1SvgaUrl = "s1/u/room/hour_rank_no1.svga";

}  // namespace kx::room
