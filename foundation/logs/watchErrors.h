#pragma once

#include <functional>

namespace kx {

class Host;
class PageHost;

// An error that leaves a handler ends that handler alone, and the page goes on. On pages under development it is shown;
// from all others the people who keep the game running get a record of it. Whoever heard of errors before still does.
void watchErrors(Host& host, bool allowsTestPages = true);

// Runs what a page does when it hears from outside. It may lie below others: an error that leaves this is its own, and
// not that of the page on top.
void runFor(PageHost& page, const std::function<void()>& code);

}  // namespace kx
