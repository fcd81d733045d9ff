/*
 * Opens the sheets that lead to a room of one's own: one to choose a game, one to name the room.
 * Both restart hall.wayIn before they open, which drops a match still under way. The shorter forms
 * only gather a NewRoom and hand it to the full openCreateRoom.
 */
#include "game_hall/rooms/create/openCreateRoom.h"

#include <memory>

#include "foundation/logs/RecordUtils.h"
#include "foundation/page/AppBridge.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/core/HallSettings.h"
#include "game_hall/core/api/HomeRows.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/rooms/create/WolfCreateCardPresent.h"
#include "platform/Host.h"
#include "platform/services/HostUserProfile.h"

namespace kx::hall {

// No match that he has given up leads him away from a sheet that he has opened for a room of his own.

void openCreateGame(HallContext& hall) {
  // Comes before the restart, so a tap that opens nothing leaves a match under way alone.
  if (hall.known.createGameOptions.empty()) return;
  hall.wayIn.restart();
  PopoverContainerView& sheet = openSheet(hall.page()).ground(black(0.5));
  const auto games = std::make_shared<WolfCreateCardPresent>(hall, sheet, hall.known.createGameOptions);
  // The handler does nothing itself; its capture owns the present, which would otherwise be
  // destroyed at the end of this function.
  sheet.didDisappear(hall.life(), [games] {});
  recordClick(hall.host(), {"18369", "wolf.home", "content.open_wolf_game"});
}

void openCreateRoom(HallContext& hall, const NewRoom& room) {
  hall.wayIn.restart();
  openNewRoomSheet({.page = hall.page(),
                    .api = hall.api(),
                    .before = op::createBefore,
                    .create = op::createRoom,
                    .uploads = hall.settings().game,
                    .phonePage = hall.settings().phonePage,
                    .open = [&hall](const std::string& gotoText) { hall.open(gotoText); }},
                   room);
}

void openCreateRoom(HallContext& hall) {
  const Value& profile = hall.known.profile;
  if (profile) openCreateRoom(hall, {profile["name"].text(), profile["avatar"].text(), "", "", "click_my_room"});
}

void openCreateRoomFor(HallContext& hall, const Value& mode, const Value& subMode) {
  const HostUserProfile& user = hall.host().user;
  // A missing mode or subMode becomes 0 here, while a room from the profile has empty ones.
  const auto given = [](const Value& number) { return number ? number : Value(0); };
  openCreateRoom(hall, {user.nickname, hall.app().pictureUrl(user.avatar), given(mode), given(subMode)});
}

}  // namespace kx::hall
