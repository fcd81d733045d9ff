/*
 * Opens a sheet on the middle layer of the room and fills its panel from a fixed table: a title, a
 * thin line, then one label for each rule in the table's order.
 */
#include "game_room/modes/undercover/showSpyRules.h"

#include <string_view>

#include "foundation/color/palette.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr Color RuleInk{120, 121, 125};
constexpr double RulesMargin = 25;

// isTitle is false by default, so an ordinary line needs only its text.
struct Rule {
  std::string_view text;
  bool isTitle = false;
};
// The numbers in these texts are plain words: a change of Seats or Enough in the data pool doesn't
// reach them and has to be made here too.
constexpr Rule rules[] = {
    {"谁是卧底是一款考验表达和演技的语音游戏，玩家在描述与猜测中相互认识。"},
    {"游戏步骤", true},
    {"1.游戏中有两种身份：平民和卧底。"},
    {"2.房间为六人局，包含五名平民和一名卧底，四人及以上即可开始游戏。"},
    {"3.游戏开始时，平民得到相同的词条，卧底得到与平民不同的词条。"},
    {"4.每人有30秒时间描述自己的词条，不能直接说出词条。"},
    {"5.描述结束后投票选出你认为的卧底，每次投票30秒，超时未投票视为弃权。"},
    {"6.卧底在前两轮内被投票出局，有一次猜平民词条的机会，猜中即获胜；两人平票时进入PK，所有人在两人中重新投票。"},
    {"7.游戏时间过长（超过50轮）将自动结束。"},
    {"获胜条件", true},
    {"1.平民：投票找出所有卧底。"},
    {"2.卧底：剩余平民人数不多于卧底人数。"},
};

}  // namespace

void showSpyRules(RoomContext& room) {
  PopoverContainerView& sheet = openSheet(room.page(), &room.layers().getLayerView(LAYER::MIDDLE_LEVEL));
  HostLinearLayout& panel = sheet.ground(black(0.4)).panel();
  // The bottom padding grows with the window's margin: a margin of 34 gives 44.
  panel.corner(15, Corners::Top).padding({RulesMargin, 0, RulesMargin, room.bridge().windowBottomMargin() + 10});
  HostLabel& title = panel.add<HostLabel>().text("游戏规则").font(18).color(Ink).align(Align::Center);
  // Takes the full width, so that the centred text stands in the middle of the panel.
  title.size(Dim::match(), 50);
  panel.add<HostView>().size(Dim::match(), 0.5).background(Ink.withAlpha(0.12)).marginBottom(10);
  for (const Rule& rule : rules) {
    HostLabel& line = panel.add<HostLabel>().text(rule.text).font(14).lines(0).width(Dim::match()).marginBottom(5);
    // Headings are darker and get 5 more above them, which sets them off from the rules before.
    line.color(rule.isTitle ? Ink : RuleInk).marginTop(rule.isTitle ? 5 : 0);
  }
}

}  // namespace kx::room
