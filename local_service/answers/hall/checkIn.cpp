/*
 * Hands out the present of the day and, on the next day, moves the week on, but only if "isTaken"
 * shows that the present was fetched, so that a missed day costs nothing.
 */
#include "local_service/answers/hall/checkIn.h"

#include "local_service/answers/hall/bag.h"
#include "local_service/answers/hall/looks.h"
#include "local_service/town/Operation.h"

namespace kx::service {

void checkIn(const Request& request) {
  constexpr double Day = 86'400;
  Record kept = request.kept, week = kept.part("check_in");
  if (week["isTaken"].flag()) return;
  week.set("isTaken", 1);
  const Value present = week["days"][week["now"].whole()];
  if (!present.has("gift")) return lendCar(request, Day);
  putIntoBag(kept, Value::map({{present["gift"].text(), present["num"]}}));
}

void beginNextCheckIn(Record kept) {
  enum Status : int { Later, Now, Taken };  // as phones know it
  Record week = kept.part("check_in");
  if (!week["isTaken"].flag()) return;
  // The first day follows the last: with seven days, (6 + 1) % 7 is 0, and all the others become
  // Later.
  const std::int64_t now = (week["now"].whole() + 1) % week["days"].size();
  week.set("now", now).remove("isTaken");
  for (int at = 0; at < week["days"].size(); ++at)
    week.part("days").part(at).set("status", int(at < now ? Taken : at == now ? Now : Later));
}

}  // namespace kx::service
