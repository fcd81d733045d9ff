#pragma once
#include <memory>

#include "game_hall/pages/home/parts.h"

// The popups and notices of the home page. Each part listens as long as the page stands.
namespace kx::hall {

using HomePartPtr = std::unique_ptr<HomePart>;

// Invites the user to let the game send messages, and shows from whose message the page was opened.
HomePartPtr makeMessageBoxPart(HallContext& hall, const HomeLayers& layers);
// A room in which somebody chats, or one that is kind to newcomers.
HomePartPtr makeRecommendPart(HallContext& hall, const HomeLayers& layers);
// What the game pushes: banners, words about tasks, calls of the user's clan and of its battle.
HomePartPtr makeNewsPart(HallContext& hall, const HomeLayers& layers);
// What goes on in the game, in the lower right corner.
HomePartPtr makeActivityPart(HallContext& hall, const HomeLayers& layers);
// Gifts for people who are new in the neighbourhood.
HomePartPtr makeNearbyPart(HallContext& hall, const HomeLayers& layers);
// Somebody wants to hold hands with the user.
HomePartPtr makeHandPart(HallContext& hall, const HomeLayers& layers);
// Somebody wants to be the user's master or apprentice, or his master calls him into a room.
HomePartPtr makeSectPart(HallContext& hall, const HomeLayers& layers);

}  // namespace kx::hall
