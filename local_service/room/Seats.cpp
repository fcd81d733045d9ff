/*
 * Finds, fills and frees seats whose records lie in the room's info; only the description of the
 * groups is kept here. The first two groups are the host's and the guest's seat, and layOut
 * replaces those behind them for each game. A group is either a list, whose records carry their
 * seat as "position", or a single record under its own key. recordAt hides that difference from
 * at, free and users.
 */
#include "local_service/room/Seats.h"

#include <algorithm>

namespace kx::service {

Seats::Seats(Record info, const Value& layout)
    : m_info(std::move(info)),
      m_groups{{SeatPlace::Host, "host_info", 1, true}, {SeatPlace::Guest, "guest_info", 1, true}} {
  layOut(layout);
}

void Seats::layOut(const Value& layout) {
  // Copied before the groups are cut back to the first two, to find the lists that have to go.
  // People stay only where both key and count are the same: a list of 8 followed by one of 6 under
  // the same key is removed and made anew, empty.
  const std::vector<Group> old(m_groups.begin() + Game, m_groups.end());
  m_groups.resize(Game);
  m_closeInRounds = layout["closed_in_rounds"].flag();
  add(layout);
  if (layout["beside"]) add(layout["beside"]);
  for (const Group& group : old) {
    const bool stays = std::ranges::any_of(
        m_groups, [&](const Group& now) { return now.key == group.key && now.count == group.count; });
    if (!stays) m_info.remove(group.key);
  }
  for (const Group& group : m_groups) {
    if (!m_info.has(group.key)) m_info.set(group.key, group.isAlone ? Value::map() : Value::list());
  }
}

void Seats::add(const Value& layout) {
  const bool isAlone = layout.has("record");
  m_groups.push_back({static_cast<int>(layout["flag"].whole()), layout[isAlone ? "record" : "list"].text(),
                      static_cast<int>(layout["count"].whole(1)), isAlone});
}

const Seats::Group* Seats::groupOf(int flag) const {
  const auto found = std::ranges::find(m_groups, flag, &Group::flag);
  return found == m_groups.end() ? nullptr : &*found;
}

int Seats::indexOf(const Group& group, int seat) const {
  const Value list = m_info[group.key];
  for (int i = 0; i < list.size(); ++i) {
    if (list[i]["position"].whole() == seat) return i;
  }
  return -1;
}

bool Seats::exists(SeatPlace place) const {
  const Group* group = groupOf(place.flag);
  // Seat 0 passes, as it stands for any seat of the group.
  return group && place.seat >= 0 && place.seat <= group->count;
}

Record Seats::at(SeatPlace place) {
  if (!recordAt(place)) return {};
  const Group& group = *groupOf(place.flag);
  Record found = m_info.part(group.key);
  return group.isAlone ? found : found.part(indexOf(group, place.seat));
}

Value Seats::recordAt(SeatPlace place) const {
  const Group* group = groupOf(place.flag);
  if (!group) return {};
  if (!group->isAlone) return m_info[group->key][indexOf(*group, place.seat)];
  // The empty map of a free single seat becomes an absent value, so that both kinds of group tell
  // a free seat alike.
  return m_info[group->key].empty() ? Value() : m_info[group->key];
}

std::optional<SeatPlace> Seats::free(SeatPlace wanted) const {
  if (!exists(wanted)) return std::nullopt;
  // A wanted seat 3 makes the loop run from 3 to 3; 0 makes it run from 1 to the count.
  const int last = wanted.seat ? wanted.seat : groupOf(wanted.flag)->count;
  for (int seat = wanted.seat ? wanted.seat : 1; seat <= last; ++seat) {
    if (recordAt({wanted.flag, seat}).isNone()) return SeatPlace{wanted.flag, seat};
  }
  return std::nullopt;
}

std::optional<SeatPlace> Seats::placeOf(std::string_view user) const {
  for (const Group& group : m_groups) {
    const Value seats = group.isAlone ? Value::list({m_info[group.key]}) : m_info[group.key];
    for (const Value& record : seats.items()) {
      if (sameId(record["kanuid"], user))
        return SeatPlace{group.flag, group.isAlone ? 1 : static_cast<int>(record["position"].whole())};
    }
  }
  return std::nullopt;
}

Record Seats::find(std::string_view user) {
  const auto place = placeOf(user);
  return place ? at(*place) : Record();
}

bool Seats::isKeptFor(std::string_view user) { return find(user)["user_status"].num() == SeatKept; }

std::vector<std::string> Seats::users() const {
  std::vector<std::string> users;
  for (const Group& group : m_groups) {
    for (int seat = 1; seat <= group.count; ++seat) {
      if (const Value record = recordAt({group.flag, seat})) users.push_back(record["kanuid"].text());
    }
  }
  return users;
}

// Needs the number of a free seat: a list gets the record added without a look at who sits there.
// The copy keeps the seat's marks out of the person's own record.
Record Seats::put(const Value& user, SeatPlace place) {
  Record record = user.copy();
  record.set("mic_status", MediaOpen).set("video_status", MediaClosed).set("position", place.seat);
  if (const Group* group = groupOf(place.flag); group && group->isAlone) {
    m_info.set(group->key, record);
  } else if (group) {
    m_info.part(group->key).add(record);
  }
  return record;
}

void Seats::empty(SeatPlace place) {
  const Group* group = groupOf(place.flag);
  if (!group) return;
  if (group->isAlone) {
    // The key stays, with an empty map, since recordAt takes that for a free seat.
    m_info.set(group->key, Value::map());
  } else if (const int index = indexOf(*group, place.seat); index >= 0) {
    m_info.part(group->key).removeAt(index);
  }
}

// Only the number changes: the record keeps its place in the list, which is in the order of
// sitting down.
void Seats::move(SeatPlace from, int seat) { at(from).set("position", seat); }

}  // namespace kx::service
