#pragma once
#include "platform/values/Value.h"

namespace kx::live {

// What a cell of the lists holds. It is built once and then shows one row after another.
class RowContent {
 public:
  virtual ~RowContent() = default;
  virtual void fillData(const Record& row) {}  // which remembers what the user does here
  virtual void appear() {}                     // the cell comes into view, after it was filled, or the page comes back
  virtual void disappear() {}                  // either leaves
};

}  // namespace kx::live
