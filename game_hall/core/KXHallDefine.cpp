/*
 * Turns the number of a game into the words for what its players do, its icon and its colours. The
 * three lookups share one table, which `find` searches by range. Numbers the table lacks give
 * empty text or no colours, so callers needn't check them first.
 */
#include "game_hall/core/KXHallDefine.h"

#include <algorithm>
#include <iterator>

namespace kx::hall {
namespace {

constexpr ModeColors Pink{Color::rgb(0xFF62AC), Color::rgb(0xFFE0EC)}, Blue{Color::rgb(0x3BB3FA), Color::rgb(0xE5F6FF)},
    Orange{Color::rgb(0xFF9762), Color::rgb(0xFFF4E0)}, Purple{Color::rgb(0xB962FF), Color::rgb(0xEDE0FF)},
    Red{Color::rgb(0xFF6E54), Color::rgb(0xFFE2E2)}, Coral{Color::rgb(0xFF815D), Color::rgb(0xFFF0E5)};

// A row for the games from `first` to `last`.
constexpr struct Mode {
  std::int64_t first, last;
  std::string_view doing, icon;
  // Stays null in rows that name no colours, such as 13 and 105; `modeColors` then answers as for
  // an unknown mode.
  const ModeColors* colors = nullptr;
} Modes[] = {
    {0, 0, "正在游戏", "", &Pink},
    {1, 1, "正在交友", "game_dating", &Pink},
    {2, 2, "正在拍卖", "game_auction", &Blue},
    {3, 3, "正在结婚", "game_marry", &Orange},
    {4, 4, "", "game", &Orange},
    {5, 5, "", "game", &Blue},
    {6, 10, "", "game", &Orange},
    {11, 11, "正在结婚", "game_marry_video", &Orange},
    {12, 12, "正在恋爱", "heart", &Purple},
    {13, 13, "", "friends"},
    {14, 14, "正在娶亲", "game_couple", &Red},
    {15, 15, "正在闲聊", "game_chat", &Purple},
    {16, 16, "正在抢亲", "ring", &Coral},
    {17, 17, "正在拍卖", "game_auction", &Blue},
    {18, 18, "正在语音", "game_four", &Pink},
    {19, 19, "正在视频", "game_four_video", &Pink},
    {101, 104, "正在推理", "game_werewolf", &Orange},
    {105, 105, "", "game_spy"},
    {106, 106, "", "game_billiards"},
    {107, 107, "", "game_mini"},
};
constexpr std::string_view SmallGames[] = {"game_mini", "game_ludo", "game_draw", "game_carrom"};

// Both ends of a row count: 8 falls in the row from 6 to 10, while 20 falls in none and gives
// null. The ranges don't overlap, so the order of rows doesn't matter.
const Mode* find(std::int64_t mode) {
  const auto found =
      std::ranges::find_if(Modes, [mode](const Mode& row) { return row.first <= mode && mode <= row.last; });
  return found == std::end(Modes) ? nullptr : found;
}

}  // namespace

std::string_view doingIn(std::int64_t mode) {
  const Mode* row = find(mode);
  return row ? row->doing : "";
}

std::string_view modeIcon(const Value& mode, const Value& subMode) {
  const std::int64_t id = mode.whole(mode ? 0 : 1), game = subMode.whole();
  // Within mode 107 the second number is an index: 2 gives "game_draw". With 0, a negative number
  // or 4 and above, the table's row answers with "game_mini".
  if (id == 107 && game > 0 && game < std::int64_t(std::size(SmallGames))) return SmallGames[game];
  const Mode* row = find(id);
  return row ? row->icon : "";
}

std::optional<ModeColors> modeColors(std::int64_t mode) {
  const Mode* row = find(mode);
  return row && row->colors ? std::optional(*row->colors) : std::nullopt;
}

}  // namespace kx::hall
