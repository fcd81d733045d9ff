/*
 * Runs the show on the room's info alone, where "stage" and the list of guests stand. goOn steps
 * through the stages, while choose and warm change the records of guests in between. Each change
 * is pushed to the room, after the info has been changed.
 */
#include "local_service/coupleShow.h"

#include <algorithm>

#include "local_service/Room.h"

namespace kx::service::couple_show {
namespace {

enum Stage : int { Gathering, Meeting, Choosing, Couples };
enum Event : int { StageBegins = 1001, CrownAndHearts = 1003, Guests = 1005 };
constexpr std::string_view List = "dating_info";

Value guests(const Room& room) { return room.info()[List]; }

// Those who have chosen each other, side by side.
Value couplesOf(const Value& guests) {
  Value couples = Value::list();
  for (const Value& one : guests.items()) {
    for (const Value& other : guests.items()) {
      // Lets each pair through once and nobody with himself: positions 2 and 5 that like each
      // other are added as 2, 5.
      const bool isFirst = one["position"].whole() < other["position"].whole();
      if (isFirst && sameId(one["like_kanuid"], other["kanuid"]) && sameId(other["like_kanuid"], one["kanuid"])) {
        couples.add(one).add(other);
      }
    }
  }
  return couples;
}

void tell(Room& room, int event, Value packet) {
  // The packet gets its own copy of the guests, which later changes don't reach.
  room.push(packet.set("eventid", event).set(List, guests(room).clone()));
}

}  // namespace

void goOn(Room& room) {
  Value info = room.info();
  const int before = int(info["stage"].whole());
  // After Couples comes Gathering again: (3 + 1) % 4 is 0.
  int stage = (before + 1) % (Couples + 1);
  if (stage == Couples) {
    const Value couples = couplesOf(guests(room));
    if (couples.empty()) {
      // Falls into the next block, so the same call also clears the hearts and choices.
      stage = Gathering;
    } else {
      info.set(List, couples);
    }
  }
  if (stage == Gathering) {
    // Cleared before the stage is told, so the packet no longer shows the last game's hearts.
    for (Value guest : guests(room).items()) guest.remove("like_value").remove("like_kanuid").remove("crown");
  }
  info.set("stage", stage);
  tell(room, StageBegins, Value::map({{"stage", stage}, {"preStage", before}}));
}

void choose(Room& room, std::string_view guest, std::string_view liked) {
  if (room.info()["stage"].whole() != Choosing) return;
  room.seats().find(guest).set("like_kanuid", liked);
  tell(room, Guests, Value::map());
}

void warm(Room& room, std::string_view guest, int hearts) {
  Value record = room.seats().find(guest);
  if (!record) return;
  record.set("like_value", record["like_value"].whole() + hearts);
  std::int64_t most = 0;
  std::string crowned;
  for (const Value& each : guests(room).items()) {
    // Only more hearts win: with 5, 8 and 8 the second guest is crowned. Nobody is crowned with 0.
    if (each["like_value"].whole() <= most) continue;
    most = each["like_value"].whole();
    crowned = each["kanuid"].text();
  }
  // Needs its own loop, since the old crown can only be taken away once the new one is known.
  for (Value each : guests(room).items()) each.set("crown", sameId(each["kanuid"], crowned) ? 1 : 0);
  room.push(Value::map({{"eventid", CrownAndHearts},
                        {"crownId", crowned},
                        {"kanuid", guest},
                        {"heartBeatValue", record["like_value"]}}));
}

}  // namespace kx::service::couple_show
