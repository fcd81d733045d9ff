/*
 * Fills a dialog with a card about a level: a badge, a title between two ornaments and a hint on
 * how to close it. addLevel lays out this common part and returns the column under the badge, so
 * that a caller can hang more beneath the title. fillLevel adds words, rewards if asked, and
 * sparks, and is golden throughout; fillLevelChange adds nothing, but may be grey. Sizes are
 * multiplied by the screen's scale.
 */
#include <string_view>

#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/RoomContext.h"
#include "game_room/modes/hosted_games/billiards/GameDialog.h"
#include "game_room/modes/hosted_games/billiards/gameResults.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostScrollView.h"

namespace kx::room {
namespace {

constexpr Color Golden{255, 204, 132}, Pale{255, 239, 211}, Grey{201, 201, 201};
constexpr double BadgeArea = 320, Badge = 230, SparkSide = 37.5;

struct Spark {
  double top, left, from, to;  // its size there and back
};
constexpr Spark Sparks[] = {{0, 160, .6, .4},  {30, 260, .3, .9},  {80, 290, .5, .2},  {40, 100, 1, .3},
                            {120, 50, .2, .8}, {160, 20, .5, .9},  {200, 80, .4, .5},  {250, 50, 1, .5},
                            {150, 320, 1, .2}, {200, 300, .2, .4}, {250, 280, .7, .4}, {270, 200, .2, .6}};

void addSparks(RoomContext& room, HostView& content) {
  const double side = SparkSide * room.screen().scale;
  for (const Spark& spark : Sparks) {
    // Sparks lie over the card and are added last, so they must let taps through to what is
    // beneath.
    HostView& view = content.add<HostImageView>().image("billiards_spark").size(side, side).touchable(false);
    view.left(spark.left).top(spark.top);
    // The first spark goes from 0.6 to 0.4 of its side, 22.5 to 15 at scale 1, and back again
    // without end.
    room.page().animate(view).scale(spark.from, spark.to).seconds(1).andBack().times(HostAnimation::Forever).start();
  }
}

HostLinearLayout& addLevel(RoomContext& room, GameDialog& dialog, std::string_view badge, std::string_view title,
                           bool golden) {
  const double scale = room.screen().scale;
  const Color color = golden ? Golden : Grey;
  HostView& area = dialog.content().add<HostView>().size(Dim::match(), BadgeArea * scale).top(0);
  // Added before the badge, so that the light turns behind it.
  if (golden) addTurningLight(room, area, BadgeArea * scale).center();
  area.add<HostImageView>().image(badge).fit(PictureFit::Fit).size(Badge * scale, Badge * scale).center();

  // The centred badge ends at 45 + 230 = 275, so starting at 296 leaves 21 before the title,
  // though the area itself reaches to 320.
  HostLinearLayout& column = dialog.content().add<HostLinearLayout>().width(Dim::match()).top(296 * scale);
  column.contentGravity({Align::Center, Align::Start});
  HostLinearLayout& name = column.add<HostLinearLayout>().across().gap(8);
  const auto addOrnament = [&]() -> HostView& {
    return name.add<HostImageView>()
        .image(golden ? "billiards_ornament" : "billiards_ornament_gray")
        .size(42 * scale, 9 * scale)
        .centerY();
  };
  addOrnament();
  HostLabel& words = name.add<HostLabel>().text(title).font(20, Weight::Medium).color(color).centerY();
  // Keeps a long title from pushing the ornaments out: at scale 1 the row is at most 225 + 2 * 42
  // + 2 * 8 = 325 wide.
  words.maxWidth(225 * scale);
  // The same picture mirrored, so that the two face each other across the title.
  addOrnament().scale(-1, 1);

  // Hangs on the ground and not on the content, so its distance from the bottom doesn't depend on
  // how tall the card is.
  HostLabel& hint = dialog.ground().add<HostLabel>().text("点击任意位置关闭").font(12).align(Align::Center);
  hint.color(golden ? Color{255, 230, 166, 0.8} : white()).background(golden ? Golden.withAlpha(0.2) : white(0.1));
  hint.size(183 * scale, 40 * scale).corner(20 * scale).centerX().bottom(60 * scale);
  return column;
}

void addRewards(GameDialog& dialog, HostLinearLayout& column, double scale, const Value& pictures) {
  HostScrollView& scroll = column.add<HostScrollView>().across().bounce(false).indicator(false);
  // The row of rewards handles touches itself in order to scroll, so it has to pass a tap on for
  // the hint to hold true here as well.
  scroll.height(41 * scale).margin({30 * scale, 15 * scale, 30 * scale, 0}).onTap([&dialog] { dialog.dismiss(); });
  HostLinearLayout& row = scroll.add<HostLinearLayout>().across();
  for (const Value& picture : pictures.items()) {
    HostView& cell = row.add<HostView>().size(40 * scale, 41 * scale).margin({2.5 * scale, 0, 2.5 * scale, 0});
    cell.corner(8 * scale).background(Golden.withAlpha(0.2)).border(1, Golden.withAlpha(0.5));
    HostImageView& reward = cell.add<HostImageView>().image(picture.text()).fit(PictureFit::Fit);
    reward.size(35 * scale, 35 * scale).centerX().top(2.5 * scale);
  }
}

}  // namespace

void fillLevel(RoomContext& room, GameDialog& dialog, const Value& level, bool hasRewards) {
  const double scale = room.screen().scale;
  HostLinearLayout& column = addLevel(room, dialog, level["svga"].text(), level["title"].text(), true);
  HostLabel& words = column.add<HostLabel>().text(level["desc"].text()).font(15).color(Pale.withAlpha(0.6)).lines(2);
  words.align(Align::Center).margin({60 * scale, 12 * scale, 60 * scale, 0});
  if (hasRewards) addRewards(dialog, column, scale, level["rewardIcon"]);
  addSparks(room, dialog.content());
}

void fillLevelChange(RoomContext& room, GameDialog& dialog, const Value& change) {
  // A change without a type counts as 1 and is golden; any other type is grey.
  addLevel(room, dialog, change["svga"].text(), change["desc"].text(), change["type"].num(1) == 1);
}

}  // namespace kx::room
