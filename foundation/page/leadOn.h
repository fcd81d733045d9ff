#pragma once
#include <functional>
#include <string_view>

namespace kx {

class HostNavigator;
class LifeSign;
class PageHost;

// Whether no other page lies above this one.
bool isOnTop(const PageHost& page);
// Nor writes anybody there, or has opened a card or a menu, so that something may open above it.
bool isUndisturbed(const PageHost& page);

// For what comes by itself: now, or when whoever has begun something meanwhile is done with it and back here.
void whenUndisturbed(PageHost& page, const LifeSign& owner, std::function<void()> then);

// Says later whether people have opened another page since, also when the one that asked has gone.
std::function<bool()> watchForPages(const HostNavigator& navigator);

// Opens a page that nobody taps for at this moment: an answer or a timer leads on from `page`. Whoever has gone
// elsewhere meanwhile stays there.
void leadOn(const PageHost& page, std::string_view gotoText);

}  // namespace kx
