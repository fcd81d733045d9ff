#pragma once
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {
class Host;
}

namespace kx::nimbus {

// What the app's share panel offers. Without `apps` it offers the feed alone.
struct Sharing {
  std::string_view from_type, scene_id;
  Value apps = {}, extra = Value::map();
};
bool canShare(const Host& host);
void share(const Host& host, const Sharing& what, const LifeSign& owner);

// Whether a post may be shared, which depends on its author.
bool isShowShare(const Value& post);

// Whether the user belongs to a group of one of the app's experiments.
bool inABTest(const Host& host, std::string_view experiment, std::string_view group);

}  // namespace kx::nimbus
