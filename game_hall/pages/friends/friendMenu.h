#pragma once
#include <functional>

#include "platform/values/Value.h"
#include "platform/views/Geometry.h"

namespace kx::hall {

class HallContext;

// What the page with the friend's card does about a change.
struct FriendChanges {
  std::function<void()> dressed;   // he has other wings
  std::function<void()> unbound;   // the relation has ended
  std::function<void()> deleted;   // he is no close friend any more
  std::function<void()> followed;  // together with an application for a relation
};

// The menu of a friend's card: his wings, the relation, and its end. The last one asks first.
void openFriendMenu(HallContext& hall, const Value& friend_, Point corner, FriendChanges changes);

}  // namespace kx::hall
