#pragma once
#include <memory>
#include <string>

#include "game_hall/core/HallContext.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::hall {

// Where a list stands, for what its rows do and for those who count it.
struct ListPlace {
  HallContext& hall;
  std::string tabKey;
  std::string firstTab, secondTab;  // the titles above it
  bool isGameZone = false;          // on the game zone's own page
};

// What a row of a tab's list shows. It is made in its cell and serves one row after another.
struct RowCell {
  virtual ~RowCell() = default;
  virtual void fillData(const Value& row) = 0;
  virtual void willAppear(const Value& row) {}
  virtual void didDisappear() {}
};

}  // namespace kx::hall
