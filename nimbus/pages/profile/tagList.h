#pragma once
#include <string_view>

#include "platform/values/Value.h"

namespace kx {
class PageHost;
class PopoverContainerView;
}  // namespace kx

namespace kx::nimbus {

// All tags that people have given somebody, on a sheet that a tap beside it leaves alone.
PopoverContainerView& showTagList(PageHost& page, std::string_view gender, const Value& tags);

}  // namespace kx::nimbus
