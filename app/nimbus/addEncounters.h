#pragma once

namespace kx {

class Host;

// What finds the user of the feature by itself while he looks at a feed, as the phone's app tells of it: the wave of
// the day, and somebody who floats by.
void addEncounters(Host& host);

}  // namespace kx
