/*
 * Lets a page act without a tap only while the navigator has it on top and, depending on the
 * function, its window is uncovered or nobody is typing.
 */
#include "foundation/page/leadOn.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/PageWindow.h"

namespace kx {

bool isOnTop(const PageHost& page) { return page.host().navigator.top() == &page; }

bool isUndisturbed(const PageHost& page) { return isOnTop(page) && !page.window().isCovered(); }

void whenUndisturbed(PageHost& page, const LifeSign& owner, std::function<void()> then) {
  constexpr double LookAgain = 1;
  if (isUndisturbed(page)) return then();
  // Asks again each second by calling itself, so `then` may run up to a second after the page is
  // free.
  page.after(LookAgain, owner, [&page, owner, then = std::move(then)] { whenUndisturbed(page, owner, then); });
}

std::function<bool()> watchForPages(const HostNavigator& navigator) {
  std::vector<std::pair<const PageHost*, LifeSign>> known;
  for (const auto& page : navigator.pages()) known.emplace_back(page.get(), page->life());
  return [&navigator, known = std::move(known)] {
    // An address alone could belong to a newer page at the same place in memory, so the life sign
    // must be on too.
    return std::ranges::none_of(
        known, [top = navigator.top()](const auto& page) { return page.first == top && page.second.on(); });
  };
}

// Nor is anybody taken from what he writes.
void leadOn(const PageHost& page, std::string_view gotoText) {
  if (!gotoText.empty() && isOnTop(page) && !page.window().typing()) page.host().navigator.open(gotoText);
}

}  // namespace kx
