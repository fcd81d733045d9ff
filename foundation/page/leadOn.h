#pragma once
#include <functional>
#include <string_view>

namespace kx {

class HostNavigator;
class LifeSign;
class PageHost;

// Whether no other page lies above this one.
bool isOnTop(const PageHost& page);
// Whether this page is on top, without a keyboard, card or menu: something may open above it by itself.
bool isUndisturbed(const PageHost& page);

// For what opens by itself: runs `then` at once, or when the user has closed his keyboard, cards and menus and is back
// on this page.
void whenUndisturbed(PageHost& page, const LifeSign& owner, std::function<void()> then);

// The result says later whether another page has been opened since this call, also when the page that asked has gone.
std::function<bool()> watchForPages(const HostNavigator& navigator);

// Opens a page without a tap, because of an answer or a timer on `page`. Does nothing when the user has gone to another
// page meanwhile, or is writing.
void leadOn(const PageHost& page, std::string_view gotoText);

}  // namespace kx
