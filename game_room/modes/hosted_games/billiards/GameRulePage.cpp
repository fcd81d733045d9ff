/*
 * Lays out the rules of billiards as a scrolling column of text and pictures. The content is in
 * two tables of Items, which addSection walks from top to bottom under a heading, so words and
 * order can be changed there alone. Pictures grow with the screen, while the text keeps its font
 * size and wraps.
 */
#include "foundation/color/palette.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/widgets/boardParts.h"
#include "game_room/modes/hosted_games/billiards/GameCommonPage.h"
#include "game_room/modes/hosted_games/billiards/GameMenuController.h"
#include "platform/views/HostScrollView.h"

namespace kx::room {
namespace {

// An item is either text or picture: once a picture is named, addSection doesn't look at the text.
struct Item {
  std::string_view text, picture = {};
  Size size = {};  // of the picture, on a screen 375 points wide
};
constexpr Size Suit{255, 18}, Place{332.5, 160};
constexpr Item Suits[] = {{"", "billiards_solids", Suit}, {"", "billiards_stripes", Suit}};
constexpr Item Rules[] = {
    {"1. 尚未确定目标花色时，第一个进袋的球决定目标花色。"},
    {"", "billiards_rule_target", Place},
    {"2. 确定目标花色后，可以在下图所示的位置看到双方剩余的球。"},
    {"", "billiards_rule_left", Place},
    {"3. 打完所有目标花色的球后，再把8号球打进袋即获胜；目标球没有打完就打进8号球，则输掉本局。"},
    {"4. 以下情况为犯规，犯规后对方获得自由球："},
    {"    (1) 击球时白球进袋；"},
    {"    (2) 击球没有碰到目标球；"},
    {"    (3) 在规定的时间内没有击球。"},
};

// Taking the array by reference lets Count be deduced, so tables of different lengths need no
// separate count.
template <std::size_t Count>
void addSection(HostLinearLayout& column, double scale, std::string_view title, const Item (&items)[Count]) {
  HostLinearLayout& head = column.add<HostLinearLayout>().across().gap(8).marginTop(10);
  head.add<HostView>().size(5, 5).corner(2.5).background(Blue).centerY();
  head.add<HostLabel>().text(title).font(15, Weight::Bold).color(Ink).centerY();
  for (const Item& item : items) {
    if (item.picture.empty()) {
      HostLabel& line = column.add<HostLabel>().text(item.text).font(13).color(Ink.withAlpha(0.6)).lines(0);
      line.margin({13, 5, 0, 0});
    } else {
      HostImageView& picture = column.add<HostImageView>().image(item.picture).fit(PictureFit::Fit);
      // At a scale of 1.2 a Place picture of 332.5 by 160 becomes 399 by 192.
      picture.size(item.size.width * scale, item.size.height * scale).margin({13, 5, 0, 0});
    }
  }
}

}  // namespace

void GameMenuController::openRulePage() const {
  const double scale = m_room.screen().scale;
  // The GameCommonPage is a temporary, but the scroll view belongs to the sheet's body, so the
  // reference holds after this statement.
  HostScrollView& scroll =
      GameCommonPage(m_room, m_layer, "玩法说明").body.add<HostScrollView>().fill().indicator(false);
  HostLinearLayout& column =
      scroll.add<HostLinearLayout>().width(m_room.screen().column).centerX().padding({15, 0, 15, 30});
  addSection(column, scale, "花色说明", Suits);
  addSection(column, scale, "规则说明", Rules);
}

}  // namespace kx::room
