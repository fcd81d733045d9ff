#pragma once

#include <functional>

namespace kx {

class Host;
class PageHost;

// An error that leaves a handler ends only that handler, and the page goes on. Pages under development show the error;
// all others send a record of it to the app. A handler of errors that was set before still runs.
void watchErrors(Host& host, bool allowsTestPages = true);

// Runs the code of a page that hears from outside, perhaps while it lies below another page: an error is then reported
// for this page, not for the one on top.
void runFor(PageHost& page, const std::function<void()>& code);

}  // namespace kx
