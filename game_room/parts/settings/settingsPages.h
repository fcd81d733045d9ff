#pragma once
#include <functional>
#include <string>

#include "game_room/core/defs/GameType.h"
#include "game_room/parts/settings/SettingsPage.h"
#include "platform/values/Value.h"

// The pages that the room's settings open, one at a time. Each sends its own request and tells what became of it, also
// when it has been closed meanwhile: `changed` must know how long its own sheet stands.
namespace kx::room {

using TextChanged = std::function<void(const std::string& text)>;
using ListChanged = std::function<void(const Value& list)>;

// A new name and a new cover are looked at by people first: nothing changes at once.
void editRoomName(const SettingsPlace& place, const std::string& name);
void editRoomCover(const SettingsPlace& place, const std::string& cover);
void editRoomNotice(const SettingsPlace& place, const std::string& notice, TextChanged changed);
void editRoomPassword(const SettingsPlace& place, const std::string& password, TextChanged changed);  // empty: none

void chooseRoomGame(const SettingsPlace& place, GameType running, const Value& hiddenGames,
                    std::function<void(GameType game)> changed);
void chooseRelatedGroup(const SettingsPlace& place, const std::string& group, TextChanged changed);

// Who can be taken from a list. `changed` hears of those who are left.
void showRoomManagers(const SettingsPlace& place, const std::string& title, const Value& managers, ListChanged changed);
void showRoomBlacklist(const SettingsPlace& place, const std::string& title, const Value& blacks, ListChanged changed);

}  // namespace kx::room
