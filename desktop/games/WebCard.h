#pragma once
#include <string_view>

namespace kx {

class HostView;

// Web pages belong to other people and are not here. A quiet card stands in the place of one, with what its address
// says about it: "title" and "icon".
void showWebCard(HostView& place, std::string_view url);

}  // namespace kx
