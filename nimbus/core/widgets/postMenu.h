#pragma once
#include <string>

#include "platform/values/Value.h"

namespace kx::nimbus {

class NimbusContext;

// What the reader can do with a whole post: hide it, pin it above his others, delete or report it. When the service has
// agreed, the post has the new state.
struct PostMenu {
  bool deletes = true;    // and closes the page with the post
  std::string refUserId;  // the user whom the post answers
};
void openPostMenu(NimbusContext& nimbus, const Value& post, const PostMenu& menu);

}  // namespace kx::nimbus
