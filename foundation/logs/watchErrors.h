#pragma once

namespace kx {

class Host;

// An error that leaves a handler ends that handler alone, and the page goes on. On pages under development it is shown;
// from all others the people who keep the game running get a record of it. Whoever heard of errors before still does.
void watchErrors(Host& host, bool allowsTestPages = true);

}  // namespace kx
