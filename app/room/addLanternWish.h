#pragma once

namespace kx {

class Host;

// An activity of the rooms that is a page of our own: lanterns that people light together, while others watch.
void addLanternWish(Host& host);

}  // namespace kx
