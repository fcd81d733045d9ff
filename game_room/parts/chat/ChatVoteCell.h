#pragma once
#include "platform/values/Value.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {

class RoomContext;

// The result of a vote: for each seat, who voted for it.
class ChatVoteCell {
 public:
  ChatVoteCell(HostView& cell, RoomContext& room);
  void show(const Value& votes);  // a list of {"seatInfo", "record"}

 private:
  void addRow(const Value& target, const Value& voters);
  void addHead(HostView& row, const Value& seat, Point at);

  RoomContext& m_room;
  const double m_side, m_gap;
  Ref<HostLinearLayout> m_rows;
};

}  // namespace kx::room
