/*
 * Answers who sits where, and seats, moves or frees people, straight in the room's info; no second
 * record is held here, so the next question sees each change. What single gives parts two ways of
 * keeping: a group of one has its own key, where an empty map means free, and the game's seats
 * share a list of the taken ones. put checks neither the seat nor the user, so free and placeOf
 * have to be asked first.
 */
#include "local_service/Seats.h"

namespace kx::service {

Seats::Seats(Value info, const Value& layout)
    : m_info(std::move(info)),
      m_flag(static_cast<int>(layout["flag"].whole())),
      m_list(layout["list"].text()),
      m_count(static_cast<int>(layout["count"].whole())) {
  for (std::string_view key : {"host_info", "guest_info"}) {
    if (!m_info.has(key)) m_info.set(key, Value::map());
  }
  // put adds to this list in place, so it has to be there from the start.
  if (!m_info.has(m_list)) m_info.set(m_list, Value::list());
}

std::string_view Seats::single(int flag) const {
  if (flag == SeatPlace::Host) return "host_info";
  return flag == SeatPlace::Guest ? "guest_info" : "";
}

// Places in the list follow the order of sitting down, not the seat numbers: with positions 3 and
// 1 in it, seat 1 is at index 1.
int Seats::indexOf(int seat) const {
  const Value list = m_info[m_list];
  for (int i = 0; i < list.size(); ++i) {
    if (list[i]["position"].whole() == seat) return i;
  }
  return -1;
}

bool Seats::exists(SeatPlace place) const {
  if (!single(place.flag).empty()) return place.seat <= 1;
  return place.flag == m_flag && place.seat >= 0 && place.seat <= m_count;
}

Value Seats::at(SeatPlace place) const {
  if (const auto key = single(place.flag); !key.empty()) return m_info[key].empty() ? Value() : m_info[key];
  return place.flag == m_flag ? m_info[m_list][indexOf(place.seat)] : Value();
}

std::optional<SeatPlace> Seats::free(SeatPlace wanted) const {
  if (!exists(wanted)) return std::nullopt;
  const int last = single(wanted.flag).empty() ? m_count : 1;
  // With 8 seats, a wish for 0 tries 1 to 8, and one for 3 tries 3 alone.
  for (int seat = wanted.seat ? wanted.seat : 1; seat <= (wanted.seat ? wanted.seat : last); ++seat) {
    if (at({wanted.flag, seat}).isNone()) return SeatPlace{wanted.flag, seat};
  }
  return std::nullopt;
}

std::optional<SeatPlace> Seats::placeOf(std::string_view user) const {
  for (int flag : {SeatPlace::Host, SeatPlace::Guest}) {
    if (sameId(at({flag, 1})["kanuid"], user)) return SeatPlace{flag, 1};
  }
  for (const Value& record : m_info[m_list].items()) {
    if (sameId(record["kanuid"], user)) return SeatPlace{m_flag, static_cast<int>(record["position"].whole())};
  }
  return std::nullopt;
}

Value Seats::find(std::string_view user) const {
  const auto place = placeOf(user);
  return place ? at(*place) : Value();
}

std::vector<std::string> Seats::users() const {
  std::vector<std::string> users;
  for (int flag : {SeatPlace::Host, SeatPlace::Guest}) {
    if (const Value record = at({flag, 1})) users.push_back(record["kanuid"].text());
  }
  for (const Value& record : m_info[m_list].items()) users.push_back(record["kanuid"].text());
  return users;
}

Value Seats::put(const Value& user, SeatPlace place) {
  // Copied so that microphone and position don't get into the caller's own record.
  Value record = user.copy();
  record.set("mic_status", MicOpen).set("video_status", 2).set("position", place.seat);
  if (const auto key = single(place.flag); !key.empty()) {
    m_info.set(key, record);
  } else {
    m_info[m_list].add(record);
  }
  return record;
}

void Seats::empty(SeatPlace place) {
  if (const auto key = single(place.flag); !key.empty()) {
    m_info.set(key, Value::map());
  } else if (const int index = indexOf(place.seat); index >= 0) {
    m_info[m_list].removeAt(index);
  }
}

// Relies on at giving the kept record itself; microphone and video stay as they were.
void Seats::move(SeatPlace from, int seat) { at(from).set("position", seat); }

}  // namespace kx::service
