#pragma once
#include <string_view>

#include "platform/views/HostView.h"

namespace kx::nimbus {

// Words that no longer hold.
class DeleteLineLabel : public Chained<DeleteLineLabel, HostView> {
 public:
  explicit DeleteLineLabel(std::string_view text);
};

}  // namespace kx::nimbus
