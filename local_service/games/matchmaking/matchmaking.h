#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "local_service/room/Game.h"
#include "platform/values/Value.h"

namespace kx::service {

// The matchmaking shows, by voice and before cameras. Guests talk (stage 1), the warmest of them chooses (2), and a
// pair confesses its love (3). After a game all of them are audience again. Each change is told to everybody.
namespace matchmaking {

std::shared_ptr<Game> begin(const GamePlace& place);
std::span<const Operation> operations();

enum Kind : int { Voice = 3, Video = 11 };

// What the host's button asks for, by its numbers: start, choice, end, choice after the countdown, love, end, happy
// end.
bool step(Room& room, int notice);  // false: it is not the time for that
void goOn(Room& room);              // whatever comes next
void clear(Room& room);             // of all that its last game left, when another kind is played

void describe(Room& room, std::string_view guest, std::string_view tags);
void beginDescribing(Room& room, std::string_view guest);
std::string whoChooses(const Room& room);  // empty unless somebody may accept or refuse now
// Whether somebody without a phone would choose him: women look for men, and men for women.
bool suits(const Room& room, std::string_view chooser, std::string_view suitor);
void accept(Room& room, std::string_view chooser, std::string_view suitor);
void refuse(Room& room, std::string_view suitor);                               // when all have their card, it is over
void refuseAll(Room& room, std::string_view chooser);                           // nothing from anybody else
void warm(Room& room, const Value& giver, std::string_view guest, int hearts);  // a present

// ---- Before cameras
void start(Room& room, int mode, const std::vector<std::string>& red, const std::vector<std::string>& blue);
void enlarge(Room& room, int seat);
bool openBox(Room& room, std::string_view guest, std::string_view icon);  // false: it is open, or nobody plays
bool useProp(Room& room, std::string_view guest, int hearts, int addition, int seconds);

// What boxes hold.
struct Prop {
  std::string_view name, icon, description;
  int hearts, addition, seconds;  // so many percent more, for so long
};
std::span<const Prop> props();
Record propsOf(Record person);  // how many of each the person has

}  // namespace matchmaking
}  // namespace kx::service
