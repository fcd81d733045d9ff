#pragma once

namespace kx {

class Host;

// Pages of the feature ask the app for its home: the feed that is open, or else a new one. The back key leaves it.
void addFeedHome(Host& host);

}  // namespace kx
