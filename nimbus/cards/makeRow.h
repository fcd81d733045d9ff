#pragma once
#include <memory>

#include "nimbus/cards/CardOwner.h"

namespace kx {
class HostView;
}

namespace kx::nimbus {

class FeedRow;

// The card that shows posts of a theme. A theme that no card knows, or one sent as a text, is an empty row.
CellType getTypeByTheme(const Value& theme);
std::unique_ptr<FeedRow> makeRow(CellType type, HostView& cell, const CardOwner& owner);  // nothing for an empty one

}  // namespace kx::nimbus
