#pragma once
#include <functional>
#include <memory>
#include <string>

#include "foundation/reactive/Cell.h"
#include "game_room/core/defs/GameType.h"
#include "game_room/parts/settings/SettingsPage.h"
#include "platform/values/Value.h"

// The pages that the room's settings open, one at a time. Each sends its own request and tells what became of it, also
// when it has been closed meanwhile: `changed` must know how long its own sheet stands.
namespace kx::room {

using TextChanged = std::function<void(const std::string& text)>;

// The people on one of the room's lists, while its settings are open. Whoever shows them hears when one is taken off,
// though the page on which that began may have closed by then.
class ListedPeople {
 public:
  explicit ListedPeople(const Value& people) : m_people(people.clone()) {}
  Record left() const;          // a list of the same records
  void takeOff(Record person);  // one of them; he is marked as removed for those who still show him

 private:
  Cell<Record> m_people;
};

// A new name and a new cover are looked at by people first: nothing changes at once.
void editRoomName(const SettingsPlace& place, const std::string& name);
void editRoomCover(const SettingsPlace& place, const std::string& cover);
void editRoomNotice(const SettingsPlace& place, const std::string& notice, TextChanged changed);
void editRoomPassword(const SettingsPlace& place, const std::string& password, TextChanged changed);  // empty: none

void chooseRoomGame(const SettingsPlace& place, GameType running, const Value& hiddenGames,
                    std::function<void(GameType game)> changed);
void chooseRelatedGroup(const SettingsPlace& place, const std::string& group, TextChanged changed);

void showRoomManagers(const SettingsPlace& place, const std::string& title, std::shared_ptr<ListedPeople> managers);
void showRoomBlacklist(const SettingsPlace& place, const std::string& title, std::shared_ptr<ListedPeople> blacks);

}  // namespace kx::room
