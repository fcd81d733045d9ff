#pragma once
#include <functional>
#include <string_view>

#include "platform/values/Value.h"

namespace kx {

class HostImageView;

// The small faces that people type as texts such as "[微笑]".
struct HostEmotes {
  std::function<Value()> chars;
  std::function<bool(HostImageView& view, std::string_view emote)> icon;  // shows the face; false: there is none
};

}  // namespace kx
