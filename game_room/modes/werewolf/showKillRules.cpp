/*
 * Opens a sheet from below that explains the running game: its name and roles, what each role aims
 * at, and the course of a round. The contents depend on the data pool at the moment of opening, so
 * a sheet that is already open doesn't follow later changes. The small helpers above the entry
 * point add the titles, rows and pairs of texts that both sections share.
 */
#include "game_room/modes/werewolf/showKillRules.h"

#include <string>

#include "foundation/color/palette.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/modes/werewolf/KXWolfRoomModeKillDataPool.h"
#include "platform/values/Text.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostScrollView.h"

namespace kx::room {
namespace {

constexpr Color Ground{28, 26, 72};
constexpr double AboveSheet = 200, Side = 20, Icon = 36, AfterIcon = 12;

// Steps are shown in this order. One marked withSheriff appears only in games with a campaign for
// sheriff.
constexpr struct {
  std::string_view title, text;
  bool withSheriff = false;
} steps[] = {
    {"夜晚", "天黑后狼人一起选择击杀目标，其他角色依次使用自己的技能"},
    {"警长", "第一天白天竞选警长，警长死亡时可以移交警徽；狼人可以在发言时自爆，直接进入黑夜", true},
    {"白天", "公布昨晚死亡的玩家，存活的玩家依次发言，说出自己的分析"},
    {"投票", "发言结束后投票，得票最多的玩家出局；平票或无人投票则无人出局"},
    {"胜利", "狼人全部出局，好人胜利；村民或神职全部出局，狼人胜利"},
};

void addTitle(HostView& list, std::string_view text) {
  list.add<HostLabel>().text(text).font(15, Weight::Semibold).color(Gold).marginTop(18).marginBottom(10);
}

HostLinearLayout& addRow(HostView& list) {
  return list.add<HostLinearLayout>().across().width(Dim::match()).marginBottom(12);
}

// The width is given by the caller because it depends on what else stands in the row, such as an
// icon.
void addWords(HostView& row, double width, std::string_view title, std::string_view text) {
  HostLinearLayout& words = row.add<HostLinearLayout>().width(width).gap(2);
  words.add<HostLabel>().text(title).font(14, Weight::Medium).color(white());
  words.add<HostLabel>().text(text).font(12).color(white(0.65)).lines(0).lineSpacing(2).width(Dim::match());
}

}  // namespace

void showKillRules(RoomContext& room, const KXWolfRoomModeKillDataPool& game) {
  const ScreenMetrics& screen = room.screen();
  HostLinearLayout& panel = openSheet(room.page(), &room.layers().getLayerView(LAYER::MIDDLE_LEVEL)).panel();
  HostScrollView& scroll =
      panel.background(Ground).corner(16, Corners::Top).clip().add<HostScrollView>().bounce(false).indicator(false);
  scroll.size(screen.column, screen.height - AboveSheet);
  HostLinearLayout& list = scroll.add<HostLinearLayout>().width(screen.column).padding({Side, 20, Side, 30});
  list.add<HostLabel>().text(gameMode(game.variant.type).name).font(18, Weight::Bold).color(white()).centerX();
  list.add<HostLabel>().text(game.roles).font(12).color(white(0.6)).centerX().marginTop(6);

  const double width = screen.column - 2 * Side;
  addTitle(list, "角色");
  // Relies on RoleType having no gaps between wereWolf and loveSaint; a role numbered outside this
  // range would be left out.
  for (int role = int(RoleType::wereWolf); role <= int(RoleType::loveSaint); ++role) {
    const KillRole& each = killRole(RoleType(role));
    // The roles in play are known here only as the text shown above, so each name is searched for
    // in it. A role whose name is part of another's would therefore be listed along with it.
    if (game.roles.find(each.name) == std::string::npos) continue;
    HostLinearLayout& row = addRow(list);
    row.add<HostImageView>().image("werewolf_role_" + std::to_string(role)).size(Icon, Icon).marginRight(AfterIcon);
    // On a column of 375 the words get 375 - 40 - 36 - 12 = 287. The breaks in an aim are meant
    // for the narrower role card, so they are taken out and the text wraps by itself.
    addWords(row, width - Icon - AfterIcon, each.name, replaced(std::string(roleAim(RoleType(role))), "\n", ""));
  }
  addTitle(list, "流程");
  for (const auto& step : steps) {
    if (!step.withSheriff || game.variant.buttons == KillVariant::WithCampaign)
      addWords(addRow(list), width, step.title, step.text);
  }
}

}  // namespace kx::room
