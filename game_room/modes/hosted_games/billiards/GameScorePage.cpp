/*
 * Shows the user's own billiards games in a sheet above a fixed line of small print, and records
 * that the page was opened.
 */
#include "foundation/logs/RecordUtils.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/widgets/boardParts.h"
#include "game_room/modes/hosted_games/billiards/GameCommonPage.h"
#include "game_room/modes/hosted_games/billiards/GameMenuController.h"
#include "game_room/modes/hosted_games/billiards/GameRankListView.h"

namespace kx::room {
namespace {

constexpr double TipsHeight = 38;

class GameScorePage {
 public:
  GameScorePage(HostView& body, PopoverContainerView& sheet, RoomContext& room)
      : m_below(room.bridge().windowBottomMargin()),
        m_list(body.add<HostView>().left(0).right(0).top(5).bottom(TipsHeight + m_below), room,
               GameRankListView::Records, [&sheet] { sheet.dismiss(false); }) {
    HostLabel& tips = body.add<HostLabel>().text("— 逃跑的对局也会计入战绩 —").font(12).color(Muted).centerX();
    // With a bottom margin of 34 the list ends 72 above the edge and this line reaches from 44 to
    // 62, which leaves 10 free above and below it.
    tips.height(18).bottom(10 + m_below);
    m_list.loadData();
  }

 private:
  // Must stay declared before m_list, whose initialiser uses it for the list's lower edge.
  const double m_below;
  GameRankListView m_list;
};

}  // namespace

void GameMenuController::openScorePage() const {
  GameCommonPage(m_room, m_layer, "战绩").fill<GameScorePage>(std::ref(m_room));
  recordExposure(m_room.host(), {.requireId = "18890", .page = "wolf.billiards_qualifying_record", .action = "pv"});
}

}  // namespace kx::room
