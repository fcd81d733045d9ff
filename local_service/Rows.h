#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "local_service/Operation.h"
#include "platform/values/Value.h"

namespace kx::service {

// The answers that are data. "answers" holds one file of rows for each flow:
//   {"path": "v2/wolf/room/sendDice", "data": {}, "pushes": [{"eventid": 536, "...": "$me"}]}
// A row may ask for fields ("if"), may refuse ("code", "text") and may sell what it keeps, once (it "costs" coins); the
// first that fits counts. What has no row is answered with empty data, as long as the path belongs to one of the
// "services".
//
// What the person chooses is kept for as long as the service runs. "kept.json" says how it begins, "$kept.switches"
// reads it, and a row changes it:
//   {"path": "v2/wolf/setting/setSwitch", "keep": {"in": "switches", "key": "$fields.type", "value": "$fields.status"}}
// When that has changed something, the gifts that the row "gives", {"301": 3}, lie in the person's bag, the one that it
// "docks" takes the place of the rose, and she "wears" these looks for some days. Another row "lendsCar" for so many
// seconds, or "checksIn" for the present of the day. A row that "goesOn" leaves the answer to the next that fits, and
// puts over it what it says itself.
// "$before.switches" is what it was when the request came. Of the request's room "$manages" is 1 for who has a say
// there, "$managers" are its owner and its managers, "$rank" is its place on the board of the hour, "$standing" that on
// the "$board" of the period that is asked for, "$heatToday" all its heat of today, "$givers" are the most generous
// there, "$fans" counts those who follow it and "$late" is 1 when its evening began at an earlier visit. "$coins" are
// what she can still spend. "$cards", "$rooms" and "$people" describe all that there are, by id, as the hall, boards
// and lists show them. "$clans" says who of each clan is in the room. "$homes" are the person's "own" room and the
// others in which she has a say, "$visits" those where she has been, "$left.1014" is 1 if that was the last one,
// "$follows" the rooms and people that she follows, "$stars" the people of the feed by their ids, "$friendNews" the
// times of what her close friends have done last, "$reward" is 1 while one waits in the mall, and "$leftToday" and
// "$leftThisWeek" are the seconds until the day and the week end.
//
// A row that "ranksPeople" is a board of them: see "boards.h". "$privileges" are the gifts that the person has earned
// there, and those of the room, "$strength" and "$charm" the levels that he has reached by giving and getting.
//
// What is special about a room stands in its own file, under "rules": its "answers" are put over those of the rows, by
// path.
class Rows {
 public:
  explicit Rows(const std::string& folder);

  // Refuses what no service has, and requests without the fields that all requests to a service carry.
  Answer check(std::string_view path, const Value& fields) const;
  Record kept() { return m_kept; }
  Answer answer(std::string_view path, const Request& request, const std::function<void(const Value& packet)>& push);

 private:
  Record m_rows = Value::map();  // lists, by path
  Value m_services;              // the fields that each needs, by the beginning of its paths
  Record m_kept;
};

}  // namespace kx::service
