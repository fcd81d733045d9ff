#pragma once
#include <string_view>

namespace kx {

class PageHost;

// Whether no other page lies above this one.
bool isOnTop(const PageHost& page);
// Nor writes anybody there, so that something may open above it.
bool isUndisturbed(const PageHost& page);

// Opens a page that nobody taps for at this moment: an answer or a timer leads on from `page`. Whoever has gone
// elsewhere meanwhile stays there.
void leadOn(const PageHost& page, std::string_view gotoText);

}  // namespace kx
