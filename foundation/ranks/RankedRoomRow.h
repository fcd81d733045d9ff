#pragma once
#include <string>

#include "foundation/ranks/OnlineMark.h"
#include "foundation/ranks/PlaceMark.h"
#include "platform/values/Value.h"

namespace kx {

// A room on a board of popularity.
class RankedRoomRow {
 public:
  RankedRoomRow(HostView& row, PageHost& page, const std::string& onlineMovie = "friend_online");

  // "cover", "name", "value", and "status" 1 while people play in it.
  void show(const Value& room, const std::string& place);
  // The user's own room, with how far it is from the next place.
  void showOwn(const Value& room, const std::string& place, const std::string& gap);

  static bool isPlaying(const Value& room) { return room["status"].num() == 1; }
  static std::string popularity(const Value& value);

 private:
  void fill(const Value& room);

  PlaceMark m_place;
  Ref<HostImageView> m_cover;
  Ref<OnlineMark> m_online;
  Ref<HostLabel> m_name, m_status, m_value, m_gap;
};

}  // namespace kx
