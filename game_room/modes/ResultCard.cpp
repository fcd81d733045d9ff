/*
 * Draws a short-lived card that congratulates the users of a game and then ends by a timer.
 * showResultCard covers the layer, builds a title and one or two rows of heads in a column, starts
 * the opening animation and hands the closing step to the page's timer. The column is returned
 * while the card is up, so the caller can add views below the heads at once.
 */
#include "game_room/modes/ResultCard.h"

#include <algorithm>
#include <string>
#include <utility>

#include "foundation/color/palette.h"
#include "foundation/text/ShortNumber.h"
#include "foundation/widgets/KXWolfComponenSexAndAgeView.h"
#include "foundation/widgets/coverPage.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::room {
namespace {

void addHearts(HostView& column, std::int64_t hearts) {
  HostLinearLayout& pill = column.add<HostLinearLayout>().across().height(16).corner(8).padding({6, 0, 6, 0}).centerX();
  pill.background({235, 235, 235}).add<HostImageView>().image("heart").size(10, 10).centerY().marginRight(2);
  pill.add<HostLabel>().text(shortNumber(hearts)).font(10, Weight::Medium).color({216, 88, 254}).centerY();
}

struct Look {
  double head, column, name;  // how wide each is, and the name at most
};
constexpr Look Large{80, 96, 92};

// They share the width of the card.
Look lookBelow(int users) {
  // With five users and the first above, four share the row: 293 / 4 = 73.25 for each column,
  // which is also the limit of the name. With two below, a column has 146.5 and the name stops at
  // 80. Zero users would divide by zero, so the caller passes at least 1.
  const double width = 293. / users;
  return {55, width, std::min(width, 80.)};
}

// Two rows of heads stand closer than one.
struct Spread {
  double edge, belowTitle, lines, belowRow;
};
constexpr Spread Wide{36, 24, 6, 20}, Close{19, 4, 3, 5};

void addUser(RoomContext& room, HostView& row, const ResultCard::User& user, const Look& look, double lines,
             bool hasHearts) {
  const double side = look.head;
  HostLinearLayout& column = row.add<HostLinearLayout>().gap(lines).width(look.column);
  HostImageView& head = column.add<HostImageView>().image(room.bridge().pictureUrl(user.avatar)).size(side, side);
  head.corner(side / 2).border(2, {255, 160, 200}).centerX();
  KXWolfComponenSexAndAgeView& badge = column.add<KXWolfComponenSexAndAgeView>().centerX();
  badge.setData(user.sex == "M", user.age, user.isMasked());
  // The head's size also picks the font: 80 gives 16, 55 gives 13.
  column.add<HostLabel>().text(user.name).font(side > 60 ? 16 : 13).color(Ink).maxWidth(look.name).centerX();
  if (hasHearts) addHearts(column, user.hearts);
}

}  // namespace

HostLinearLayout& showResultCard(RoomContext& room, HostView& layer, const ResultCard& result,
                                 std::function<void()> over) {
  HostView& cover = layer.add<HostView>();
  coverPage(cover);
  // The closing step keeps the cover and its own copy of the callback, not the result. An empty
  // callback is skipped, because calling an empty std::function throws.
  const auto close = [&cover, over = std::move(over)] {
    silence(cover);
    if (over) over();
  };
  cover.swallow().onBack([] {});  // its time is short, and the room below isn't meant
  const Spread& spread = result.firstAbove ? Close : Wide;
  HostView& card = cover.add<HostView>().width(315).center().corner(15).background(white()).swallow();
  card.add<HostImageView>().image("love_glow").size(240, 240).centerX().top(30).touchable(false);
  HostLinearLayout& column =
      card.add<HostLinearLayout>().width(Dim::match()).padding({0, spread.edge, 0, spread.edge}).gap(4);
  column.add<HostLabel>().text("恭喜").font(14).color(Ink).centerX();
  column.add<HostLabel>()
      .text(result.title)
      .font(19, Weight::Bold)
      .color(Ink)
      .centerX()
      .marginBottom(spread.belowTitle);

  HostLinearLayout* row = nullptr;
  // The first user isn't counted, as he stands in the row above. The lower limit of 1 covers a
  // list with one user or none.
  const Look below = lookBelow(std::max(1, int(result.users.size()) - 1));
  int number = 0;
  for (const ResultCard::User& user : result.users) {
    // With firstAbove, user 0 opens the first row and user 1 the second, where all later ones
    // stay. Without it everybody shares one row in the Large look, where three columns take 288 of
    // the card's 315.
    if (!row || (result.firstAbove && number == 1))
      row = &column.add<HostLinearLayout>().across().centerX().marginBottom(spread.belowRow);
    addUser(room, *row, user, result.firstAbove && number > 0 ? below : Large, spread.lines, result.hasHearts);
    ++number;
  }
  room.page().animate(card).scale(0.8, 1).alpha(0, 1).seconds(0.25).start();
  room.page().after(result.seconds, cover, close);
  return column;
}

}  // namespace kx::room
