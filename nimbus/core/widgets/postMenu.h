#pragma once
#include <functional>
#include <string>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx::nimbus {

class NimbusContext;

// What the reader can do about a whole post: hide it, pin it above his others, delete or report it. What the service
// has agreed to is written into the post.
struct PostMenu {
  bool deletes = true;    // and closes the page with the post
  std::string refUserId;  // whom the post answers
  std::function<void()> changed;
};
void openPostMenu(NimbusContext& nimbus, const Value& post, const LifeSign& owner, PostMenu menu);

}  // namespace kx::nimbus
