/*
 * Builds a low sheet with a row for each sound switch. Settings ties a row's title and icon to a
 * preference key of GameSounds; addSetting shows the stored state and, on a tap, hands the
 * opposite one to GameSounds::turn. The rows keep no state of their own.
 */
#include "foundation/color/palette.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/widgets/SwitchButton.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/widgets/boardParts.h"
#include "game_room/modes/hosted_games/billiards/GameCommonPage.h"
#include "game_room/modes/hosted_games/billiards/GameMenuController.h"
#include "game_room/modes/hosted_games/billiards/GameSounds.h"

namespace kx::room {
namespace {

constexpr double SheetHeight = 300, RowHeight = 73;

struct Setting {
  std::string_view title, icon, key;
};
constexpr Setting Settings[] = {{"背景音乐", "music", GameSounds::Music}, {"游戏音效", "speaker", GameSounds::Effects}};

void addSetting(HostLinearLayout& column, RoomContext& room, GameSounds& sounds, const Setting& setting) {
  const double scale = room.screen().scale;
  HostView& row = column.add<HostView>().size(Dim::match(), RowHeight * scale);
  HostView& icon = row.add<HostView>().size(55 * scale, 55 * scale).corner(14).background(Blue).left(15).centerY();
  icon.add<HostImageView>().image(setting.icon).size(28 * scale, 28 * scale).center();
  // The icon starts at 15 and is 55 wide before scaling, so 25 leaves a gap of 10: at scale 1 it
  // ends at 70 and the text begins at 80.
  row.add<HostLabel>().text(setting.title).font(16).color(Ink).left(25 + 55 * scale).centerY(-11);
  row.add<HostLabel>().text("沉浸式效果，体验更佳").font(13).color(Muted).left(25 + 55 * scale).centerY(12);
  // The button takes no touches, so the whole row is the target and a tap switches once.
  SwitchButton& button = row.add<SwitchButton>(room.page(), nullptr).right(15).centerY().touchable(false);
  button.setOn(sounds.isOn(setting.key));
  // The sounds are held by reference and must outlive the sheet. The key is a view of a constant
  // in GameSounds, so a copy of the view is enough.
  row.onTap([&button, &sounds, key = setting.key] {
    // The stored preference decides, not the look of the button.
    const bool on = !sounds.isOn(key);
    button.setOn(on, true);
    sounds.turn(key, on);
  });
}

}  // namespace

void GameMenuController::openSettingPage() const {
  const GameCommonPage page(m_room, m_layer, "音效设置", SheetHeight);
  addIconButton(page.titleBar, "back_dark", [&sheet = page.sheet] { sheet.dismiss(); }).left(4).centerY();
  HostLinearLayout& column = page.body.add<HostLinearLayout>().width(Dim::match()).top(5);
  for (const Setting& setting : Settings) addSetting(column, m_room, m_sounds, setting);
}

}  // namespace kx::room
