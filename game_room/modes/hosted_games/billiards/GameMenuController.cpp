/*
 * Offers the pages of the billiards game by two ways: buttons within the game, which arrive as
 * numbers in `buttonClicked`, and the room's own menu from `showMenuView`. Both use the table
 * `items` and record what was pressed, but under different button names.
 */
#include "game_room/modes/hosted_games/billiards/GameMenuController.h"

#include "foundation/color/palette.h"
#include "foundation/logs/RecordUtils.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/widgets/coverPage.h"
#include "foundation/widgets/menuGround.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/modes/hosted_games/billiards/menuPlace.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr Size Box{140, 220};
// The numbers come in through `buttonClicked`, so their order matters: `Menu` is 3, `HowToPlay` 4
// and `Sounds` 5.
enum ButtonType : int { Ranks = 1, Records, Menu, HowToPlay, Sounds };

// Without a button the record has no `button_name` at all, rather than an empty one.
void recordMenu(const RoomContext& room, std::string_view id, std::string_view action, std::string_view button = "") {
  Record args = Value::map({{"room_id", room.store().getRoomId()}});
  if (!button.empty()) args.set("button_name", button);
  recordClick(room.host(), {.requireId = id, .page = "wolf.game_room_billiard", .action = action, .args = args});
}

}  // namespace

struct GameMenuController::Item {
  ButtonType type;
  std::string_view title, icon, button;  // the game has another name for its own button
  void (GameMenuController::*open)() const;
};
// One row of the menu for each entry, in this order. `Menu` has none, as it opens no page.
const GameMenuController::Item GameMenuController::items[] = {
    {Ranks, "排行榜", "rank", "排行榜", &GameMenuController::openRankPage},
    {Records, "战绩", "billiards_records", "游戏战绩", &GameMenuController::openScorePage},
    {HowToPlay, "玩法说明", "help", "游戏说明", &GameMenuController::openRulePage},
    {Sounds, "设置", "set", "游戏设置", &GameMenuController::openSettingPage},
};

// Only the ranks and the records open a page from here. A 4 is just recorded, as "游戏说明", and a
// number outside the list does nothing.
void GameMenuController::buttonClicked(int type) const {
  if (type == Ranks) openRankPage();
  if (type == Records) openScorePage();
  if (type == Menu) return recordMenu(m_room, "18372", "content.settings");
  for (const Item& item : items) {
    if (item.type == type) recordMenu(m_room, "18373", "content.detail_setting", item.button);
  }
}

void GameMenuController::choose(const Item& item) const {
  (this->*item.open)();
  recordMenu(m_room, "18373", "content.detail_setting", item.title);
}

void GameMenuController::showMenuView(const HostView& moreButton) const {
  const double scale = m_room.screen().scale;
  // The box has to fit the rows: four of 50 and a padding of 10 above and below make 220. A fifth
  // entry would need 270.
  const Size box{Box.width * scale, Box.height * scale};
  HostView& ground = addMenuGround(m_layer);
  coverPage(ground);
  const Point place = menuPlace(moreButton.frameInWindow(), box, m_room.screen());
  HostLinearLayout& menu = ground.add<HostLinearLayout>().left(place.x).top(place.y).size(box.width, box.height);
  menu.padding({0, 10 * scale, 0, 10 * scale}).corner(12).background(Ink).swallow();
  for (const Item& item : items) {
    HostView& row = menu.add<HostView>().size(Dim::match(), 50 * scale);
    row.add<HostImageView>().image(item.icon).size(18, 18).left(12).centerY();
    row.add<HostLabel>().text(item.title).font(15).color(white()).left(36).centerY();
    // Holding `item` by reference is sound because the table is static and outlives the menu.
    row.onTap([this, &ground, &item] {
      silence(ground);
      choose(item);
    });
  }
  recordMenu(m_room, "18372", "content.settings");
}

}  // namespace kx::room
