#pragma once
#include <cstdint>
#include <functional>
#include <string_view>
#include <vector>

#include "foundation/people/Person.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {

class RoomContext;

// Whom a game has brought together.
struct ResultCard {
  struct User : Person {
    std::int64_t hearts = 0;
  };
  std::string_view title;
  std::vector<User> users;
  double seconds = 3;
  bool hasHearts = false;   // under the names, how many each has won
  bool firstAbove = false;  // the first is larger, above the others
};

// On a card over the layer, until its time is over. What a mode has to add goes below the heads, into the column that
// is returned.
HostLinearLayout& showResultCard(RoomContext& room, HostView& layer, const ResultCard& result,
                                 std::function<void()> over = {});

}  // namespace kx::room
