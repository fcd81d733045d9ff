/*
 * Fills a dialog with the result of a game: a card with both players and its buttons, and a head
 * with the title that lies over the card's upper edge. The status picks one of two looks, and the
 * colours of the card, names and buttons follow from it. Each player's picture, texts, tag and
 * winner's sign come from his own part of the result. Whether another game is offered depends only
 * on whether the caller hands over something to do for it.
 */
#include <string_view>

#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/modes/hosted_games/billiards/GameDialog.h"
#include "game_room/modes/hosted_games/billiards/gameResults.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr double CardWidth = 315, HeadHeight = 92, ButtonHeight = 50;
constexpr double CupSeconds = 0.9;  // until it stands
constexpr int Won = 1;

// Both looks below are filled by position, so their values must keep the order of these fields.
struct Look {
  std::string_view title;
  Color top, bottom, buttonText, close, again, name, ring;
};
constexpr Look WonLook{"胜利",          {255, 247, 222}, {255, 226, 160}, {137, 13, 1},
                       {255, 211, 125}, {255, 143, 40},  {137, 13, 1},    {255, 205, 97}};
constexpr Look LostLook{"惜败",          {240, 246, 255}, {204, 220, 242}, {28, 47, 74},
                        {190, 210, 238}, {138, 161, 195}, {59, 89, 130},   {190, 218, 255}};

// What is special about a player's score, such as that he ran away.
void addTag(HostLinearLayout& row, double scale, const Value& player) {
  const std::string tag = player["scoreTag"].text();
  // Most scores have nothing special; without this an empty coloured pill would stand beside them.
  if (tag.empty()) return;
  const bool escaped = player["escape"].num() == 1;
  HostLabel& label = row.add<HostLabel>().text(tag).font(8).color(escaped ? white() : Color{137, 13, 1}).centerY();
  label.padding({5, 1, 5, 1}).corner(10 * scale).background(escaped ? Color{248, 85, 67} : Color{255, 162, 48});
  label.border(1, escaped ? Color{255, 41, 17} : Color{255, 141, 40});
}

void addPlayer(RoomContext& room, HostLinearLayout& row, const Value& player, const Look& look) {
  const double scale = room.screen().scale, side = 63 * scale;
  // Both players have the same weight and share the width evenly, which keeps VS in the middle
  // however long a name is.
  HostLinearLayout& column = row.add<HostLinearLayout>().weight(1).contentGravity({Align::Center, Align::Start}).gap(4);
  HostView& head = column.add<HostView>().size(side, side);
  HostImageView& face = head.add<HostImageView>().image(room.bridge().pictureUrl(player["avatar"].text())).fill();
  face.corner(side / 2).border(1.5 * scale, look.ring);
  if (player["winner"].num() == 1)
    head.add<HostImageView>().image("billiards_winner").size(26 * scale, 26 * scale).left(-8).top(-8);
  const auto addLine = [&](std::string_view key, double size, Color color) -> HostLabel& {
    // A line whose key is missing stays as an empty label. It is returned so that the caller can
    // still adjust it.
    return column.add<HostLabel>().text(player[key].text()).font(size).color(color).maxWidth(110 * scale);
  };
  addLine("name", 13, look.name).marginTop(4);
  addLine("desc", 12, look.name.withAlpha(0.6));
  // The fixed height gives this row the same room for both players, whether or not one of them has
  // a tag.
  HostLinearLayout& score = column.add<HostLinearLayout>().across().gap(4).height(16);
  score.add<HostLabel>().text(player["scoreDesc"].text()).font(10).color(look.name.withAlpha(0.6)).centerY();
  addTag(score, scale, player);
}

// The title stands on the card's upper edge.
void addHead(RoomContext& room, HostView& content, const Look& look, bool won) {
  const double scale = room.screen().scale;
  HostView& head = content.add<HostView>().size(CardWidth * scale, HeadHeight * scale).top(0).centerX();
  // The head covers the top of the card and must not take taps meant for what lies under it.
  head.touchable(false);
  // Light, cup and ribbon are added from back to front, so the ribbon covers the foot of the cup
  // and the title lies on the ribbon.
  if (won) addTurningLight(room, head, 190 * scale).centerX().top(-60 * scale);
  if (won) {
    HostView& cup = head.add<HostImageView>().image("trophy").size(64 * scale, 64 * scale).centerX().top(-8 * scale);
    // Grows from nothing while it straightens up from a tilt of 30 degrees, going a little past
    // its size before it settles.
    room.page().animate(cup).scale(0, 1).rotate(-30, 0).seconds(CupSeconds).curve(Curve::Overshoot).start();
  }
  head.add<HostImageView>()
      .image(won ? "billiards_ribbon_won" : "billiards_ribbon_lost")
      .size(200 * scale, 46 * scale)
      .centerX()
      .bottom(0);
  head.add<HostLabel>().text(look.title).font(20 * scale, Weight::Bold).color(white()).centerX().bottom(13 * scale);
}

HostLabel& addButton(HostLinearLayout& row, double scale, std::string_view text, Color color, Color ground) {
  HostLabel& button = row.add<HostLabel>().text(text).font(16, Weight::Semibold).color(color).align(Align::Center);
  return button.size(120 * scale, ButtonHeight * scale).corner(ButtonHeight / 2 * scale).background(ground);
}

}  // namespace

void fillResult(RoomContext& room, GameDialog& dialog, const Value& result, const std::function<void()>& again) {
  const double scale = room.screen().scale;
  // Any status but 1, and a missing one too, gets the look of a lost game.
  const bool won = result["status"].num() == Won;
  const Look& look = won ? WonLook : LostLook;
  HostLinearLayout& card = dialog.content().add<HostLinearLayout>().width(CardWidth * scale).centerX().swallow();
  // The card starts at 92 - 23 = 69, so the head's lowest 23 overlap it: half of the ribbon's 46,
  // which puts the card's edge at the ribbon's middle.
  card.top((HeadHeight - 23) * scale)
      .corner(20 * scale)
      .background(Gradient{{look.top, look.bottom}, Gradient::TopToBottom});
  card.padding({12, 44 * scale, 12, 24 * scale}).contentGravity({Align::Center, Align::Start});

  HostLinearLayout& players = card.add<HostLinearLayout>().across().width(Dim::match());
  addPlayer(room, players, result["leftUser"], look);
  players.add<HostLabel>().text("VS").font(24, Weight::Bold).color(look.again).marginTop(18 * scale);
  addPlayer(room, players, result["rightUser"], look);

  HostLinearLayout& buttons = card.add<HostLinearLayout>().across().gap(20 * scale).marginTop(22 * scale);
  HostLabel& close = addButton(buttons, scale, "关闭", look.buttonText, look.close);
  close.onTap([&dialog] { dialog.dismiss(); });
  // Empty for those who have only watched; they get the closing button alone.
  if (again) {
    // The callback is copied, because the reference ends with this function while the button lives
    // on. The dialog is held by reference and must outlive its buttons.
    addButton(buttons, scale, "再来一局", look.buttonText, look.again).onTap([&dialog, again] {
      // Dismissing succeeds only once, and not while the card is still popping up, so a quick
      // second tap can't ask for another game.
      if (dialog.dismiss()) again();
    });
  } else {
    // Alone in its row, the button is widened from 120 to 200 to fill the place of two.
    close.width(200 * scale);
  }
  // Added after the card so that it is drawn over the card's edge.
  addHead(room, dialog.content(), look, won);
}

}  // namespace kx::room
