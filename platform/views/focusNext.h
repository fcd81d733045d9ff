#pragma once

namespace kx {

class PageWindow;

// From one text field to the next that a finger could reach, in the order in which they were made, round and round.
void focusNext(PageWindow& window, bool backwards = false);

}  // namespace kx
