#pragma once
#include <string>
#include <string_view>

#include "platform/values/Value.h"

namespace kx {
class PageHost;
class PopoverContainerView;
}  // namespace kx

namespace kx::nimbus {

// How somebody is spoken of; his own page says `self`.
std::string_view genderWord(const Value& profile, std::string_view self);

// A tag that people have given somebody, with how often they did: "温柔  x3".
std::string tagText(const Value& tag);

// All of them, on a sheet that a tap beside it leaves alone.
PopoverContainerView& showTagList(PageHost& page, std::string_view gender, const Value& tags);

}  // namespace kx::nimbus
