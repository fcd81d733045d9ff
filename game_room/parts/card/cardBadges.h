#pragma once
#include <functional>

#include "game_room/parts/card/MiniCardData.h"

namespace kx {
class HostView;
class PageHost;
}  // namespace kx

namespace kx::room {

// What stands under a user's name: role, sex and age, ranks, medal, clan. At most six, of which charm and membership
// give way; the badge of a duel always finds a place. On the own card `charmTapped` gets the charm's badge.
void addCardBadges(HostView& row, PageHost& page, const MiniCardData& card,
                   std::function<void(const HostView& badge)> charmTapped);

// How far the own charm is from its next level.
std::string charmText(const Value& user, std::string_view charm);

}  // namespace kx::room
