/*
 * Puts up a centred card whose text counts down to an end time fixed when it opens. Each tick
 * works out the remaining time anew from the clock instead of subtracting, so late ticks add up to
 * no error. The first text and all later ones come from escapeText.
 */
#include "game_room/modes/hosted_games/showEscapeTime.h"

#include <cmath>

#include "foundation/color/palette.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/sheet/cardParts.h"
#include "foundation/text/clockText.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "platform/Host.h"
#include "platform/time/Loop.h"

namespace kx::room {
namespace {

constexpr int Hour = 3600;
constexpr double Edge = 30;

class EscapeTime {
 public:
  EscapeTime(HostView& body, PopoverContainerView& sheet, RoomContext& room, int seconds)
      : m_timer(room.page().loop(), 1) {
    HostLinearLayout& column = addColumn(body);
    addCardText(column, "加入失败", 18, Ink);
    HostLabel& words = addCardText(column, escapeText(seconds), 14, Quiet).margin({10, 16, 10, 0});
    HostLabel& close = addCardText(column, "我知道了", 16, white()).margin({32.5, 34, 32.5, 6});
    close.size(Dim::match(), 50).corner(25).background(Ready).onTap([&sheet] { sheet.dismiss(); });
    if (seconds <= 0) return;
    m_timer.start([&room, &sheet, &words, end = room.host().unixTime() + seconds, this] {
      const int left = int(std::floor(end - room.host().unixTime()));
      words.text(escapeText(left));
      if (left > 0) return;
      // Stopped before the sheet goes, because the tick works with references to that sheet and
      // its label.
      m_timer.stop();
      sheet.dismiss();
    });
  }

 private:
  HostTimer m_timer;
};

}  // namespace

// 3600 and above go through clockText, 0 to 3599 through minutesText. A last tick that comes late
// can give -1, which shows the words alone.
std::string escapeText(int left) {
  const std::string words = "因上局存在逃跑行为，目前无法加入游戏惩罚倒计时剩余";
  return left < 0 ? words : words + ' ' + (left >= Hour ? clockText(left) : minutesText(left));
}

void showEscapeTime(RoomContext& room, int seconds) {
  PopoverContainerView& sheet = openCenterCard(room.page(), &room.layers().getLayerView(LAYER::MIDDLE_LEVEL),
                                               {.width = room.screen().column - 2 * Edge, .dim = 0.6});
  sheet.panel().corner(10);
  fillCard<EscapeTime>(sheet, room, seconds);
}

}  // namespace kx::room
