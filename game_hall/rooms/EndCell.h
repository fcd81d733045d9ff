#pragma once
#include "game_hall/rooms/RowCell.h"

namespace kx::hall {

// Says that there are no more rooms.
struct EndCell final : RowCell {
  EndCell(HostView& cell, const ListPlace& place);
  void fillData(const Value&) override {}
};

}  // namespace kx::hall
