#pragma once

namespace kx {

class PageWindow;

// Moves the focus to the next text field that a finger could reach, in the order in which the fields were made, round
// and round.
void focusNext(PageWindow& window, bool backwards = false);

}  // namespace kx
