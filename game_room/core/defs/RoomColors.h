#pragma once
#include "platform/views/Geometry.h"

// Colours of buttons and texts in the room's sheets.
namespace kx::room {

inline constexpr Color CANCEL_COL{155, 155, 155};
inline constexpr Color AFFIRM_COL{255, 61, 124};
inline constexpr Color TITLE_COL{23, 23, 23};
inline constexpr Color LINE_COL{240, 240, 240};  // between rows
inline constexpr Color SETTING_ITEM_TITLE{50, 51, 51};
inline constexpr Color SETTING_ITEM_INFO_TITLE{155, 155, 155};
inline constexpr Color SETTING_NODATA_HINT_COLOR{170, 170, 170};
inline constexpr Color SETTING_ALREADY_REMOVE_COLOR{198, 198, 198};

}  // namespace kx::room
