#pragma once
#include <memory>
#include <string>

#include "foundation/reactive/Cell.h"
#include "game_room/core/defs/GameType.h"
#include "game_room/parts/settings/SettingsPage.h"
#include "platform/values/Value.h"

// The pages that the room's settings open, one at a time. Each sends its own request; what became of it they all hear
// as `RoomSettingSaved`.
namespace kx::room {

// The people on one of the room's lists, while its settings are open. Whoever shows them hears when one is taken off,
// though the page on which that began may have closed by then.
class ListedPeople {
 public:
  explicit ListedPeople(const Value& people) : m_people(people.clone()) {}
  Record left() const;          // a list of the same records
  void takeOff(Record person);  // one of them; he is marked as removed for those who still show him
  const Lifetime& life() const { return m_life; }

 private:
  Cell<Record> m_people;
  Lifetime m_life;
};

// A new name and a new cover are looked at by people first: nothing changes at once.
void editRoomName(const SettingsPlace& place, const std::string& name);
void editRoomCover(const SettingsPlace& place, const std::string& cover);
void editRoomNotice(const SettingsPlace& place, const std::string& notice);
void editRoomPassword(const SettingsPlace& place, const std::string& password);  // empty: none

void chooseRoomGame(const SettingsPlace& place, GameType running, const Value& hiddenGames);
void chooseRelatedGroup(const SettingsPlace& place, const std::string& group);

void showRoomManagers(const SettingsPlace& place, const std::string& title, std::shared_ptr<ListedPeople> managers);
void showRoomBlacklist(const SettingsPlace& place, const std::string& title, std::shared_ptr<ListedPeople> blacks);

}  // namespace kx::room
