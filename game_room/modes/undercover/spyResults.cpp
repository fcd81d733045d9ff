/*
 * Builds the two result cards of the undercover game, the count of a vote and the end of a game,
 * from the table's pushes. Both take the same path: fillCard makes a scrolling column, rows go
 * into it from top to bottom, a button closes it off, and fitCard sets the height last, since it
 * measures what has been added. The words of a vote are worked out apart from the views, in
 * voteResult, and fillVoteResult lays them out. Nothing is remembered between calls: what a card
 * shows comes from its push and, for the colours of the voters, from the game data.
 */
#include "game_room/modes/undercover/spyResults.h"

#include <algorithm>
#include <string>
#include <utility>

#include "foundation/color/palette.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/state/RoomInfo.h"
#include "game_room/modes/seatTag.h"
#include "game_room/modes/undercover/KXWolfRoomModeSpyDataPool.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostScrollView.h"

namespace kx::room {
namespace {

// MostHeight is a share of the window's height. The badge is 15 high and covers 10 of the head, so
// a head with its badge is 5 higher than the head alone.
constexpr double MostHeight = 0.95, BadgeSide = 15, BadgeOverlap = 10;
constexpr Color CivilianOrange{255, 169, 40}, Ring{215, 215, 215};

// Whatever is not "M" counts as "F", also a missing sex or a voter whom the game data does not
// know.
Color colorOf(const Value& sex) { return sexColor(sex.text() == "M" ? "M" : "F"); }

std::vector<Value> listed(const Value& list) {
  std::vector<Value> all;
  for (const Value& each : list.items()) all.push_back(each);
  return all;
}

// A head above the number of its seat.
HostView& addSeatHead(RoomContext& room, HostView& parent, const Value& player, double side, Color ring = Ring) {
  const Value user = player["userInfo"];
  // The box is 5 higher than the head, 50 by 55 for a head of 50, and the badge sits on its bottom
  // edge. Callers place the box, so head and badge move together.
  HostView& place = parent.add<HostView>().size(side, side + BadgeSide - BadgeOverlap);
  HostImageView& head = place.add<HostImageView>().image(room.bridge().pictureUrl(user["avatar"].text()));
  head.size(side, side).corner(side / 2).border(1, ring);
  HostLabel& badge = addSeatTag(place, asInt(player["seatId"]), colorOf(user["sex"]), BadgeSide);
  badge.font(10, Weight::Bold).centerX().bottom(0);
  return place;
}

// A white card, as wide as the window allows, that scrolls when it is too long for it.
HostLinearLayout& fillCard(RoomContext& room, HostView& card, double top) {
  // fitCard measures with this same width; the two expressions have to change together, or the
  // height no longer fits the wrapped text.
  card.width(room.screen().column - 2 * BesideSpyCard).corner(15).background(white()).clip();
  HostScrollView& scroll = card.add<HostScrollView>().indicator(false).width(Dim::match());
  HostLinearLayout& column = scroll.add<HostLinearLayout>().width(Dim::match()).padding({0, top, 0, 0});
  return column.contentGravity({Align::Center, Align::Start});
}
// Call it when the column is complete, as rows added later would not count. The column's parent is
// the scroll view from fillCard; it gets the natural height of the content, but at most 95% of the
// window. In a window 800 high that is 760, and a longer column scrolls.
void fitCard(const RoomContext& room, HostLinearLayout& column) {
  const double height = column.naturalSize(room.screen().column - 2 * BesideSpyCard).height;
  column.parent()->height(std::min(height, room.screen().height * MostHeight));
}

// ---- The vote

void addOutcome(RoomContext& room, HostView& column, const std::vector<Value>& players) {
  constexpr double Head = 50;
  HostLinearLayout& row = column.add<HostLinearLayout>().across().marginTop(25);
  const bool isOut = players.size() == 1;
  for (const Value& player : players) {
    // The picture goes before each player who differs from the first, so two tied players have it
    // between them and a single one has none.
    if (player != players.front()) row.add<HostImageView>().image("pk").size(30, 30).margin({10, 10, 10, 0});
    // A player who is out gets a box 64 high: the head with its badge takes 55 and starts at 9, so
    // the label, 18 high, lies half above the head. Tied players go straight into the row.
    HostView& place = isOut ? row.add<HostView>().size(Head, Head + 14) : row;
    HostView& head = addSeatHead(room, place, player, Head);
    if (!isOut) continue;
    head.top(9);
    HostLabel& tag = place.add<HostLabel>().text("出局").font(11, Weight::Medium).color(white()).align(Align::Center);
    tag.size(32, 18).corner(9).background(SpyTeal).centerX().top(0);
  }
}

HostLinearLayout& addRecord(HostView& column) {
  HostLinearLayout& row = column.add<HostLinearLayout>().across().height(50).corner(12).background(SpyPaper);
  return row.width(Dim::match())
      .margin({15, 0, 15, 6})
      .padding({12, 0, 12, 0})
      .gap(10)
      .contentGravity({Align::Start, Align::Center});
}

void addVoters(HostView& row, const Value& seats, const KXWolfRoomModeSpyDataPool& game) {
  for (const Value& seat : seats.items()) {
    // The lookup may find nobody; the tag then still shows the seat's number, in the colour for
    // "F".
    const KXSpyGamePlayer* voter = game.player(asInt(seat));
    addSeatTag(row, asInt(seat), colorOf(voter ? voter->sex : ""), 20).font(12, Weight::Bold);
  }
}

// ---- The game

struct WordCard {
  std::string_view caption;
  std::string word;
  std::vector<Value> users;
  // Background of the card if this side has won; the losing side gets a pale SpyTeal instead.
  Color winner;
};

void addWordCard(RoomContext& room, HostView& column, const WordCard& each, bool hasWon) {
  constexpr double Head = 36, Step = 27, Inner = 15;
  HostView& card = column.add<HostView>().size(Dim::match(), 68).corner(10).margin({10, 0, 10, 0});
  card.background(hasWon ? each.winner : SpyTeal.withAlpha(0.1));
  card.add<HostLabel>()
      .text(each.caption)
      .font(12)
      .color(hasWon ? white(0.8) : Color{170, 170, 170})
      .left(Inner)
      .top(Inner);
  HostLabel& word = card.add<HostLabel>().text(each.word).font(16, Weight::Bold).color(hasWon ? white() : Ink);
  // Heads overlap: the first takes 36 and each further one adds 27, so three take 36 + 2 * 27 =
  // 90. Without the test for an empty list, size() - 1 would wrap round to a huge number.
  const double heads = each.users.empty() ? 0 : Head + Step * double(each.users.size() - 1);
  // What is left for the word: the card's width less the list's margin (12), this card's margin
  // (10) and the inner space (15) on both sides, less the heads and a gap of 6. In a column of 375
  // with three heads that is 375 - 60 - 74 - 90 - 6 = 145.
  word.left(Inner).bottom(Inner - 2).maxWidth(room.screen().column - 2 * BesideSpyCard - 2 * (10 + 12 + Inner) - heads -
                                              6);
  double right = Inner;
  // Goes from the right edge inwards, so the first user is the rightmost: three heads stand 15, 42
  // and 69 from the edge.
  for (const Value& user : each.users) {
    addSeatHead(room, card, user, Head, white()).right(right).centerY();
    right += Step;
  }
}

}  // namespace

HostLabel& addSpyButton(HostView& column, std::string_view text, std::function<void()> tapped) {
  HostLabel& button = column.add<HostLabel>().text(text).font(16, Weight::Medium).color(white()).align(Align::Center);
  return button.size(200, 50).corner(25).background(SpyTeal).onTap(std::move(tapped));
}

VoteResult voteResult(const Value& push) {
  VoteResult result;
  const Value players = push["outOrPkUsers"];
  const auto seatOf = [](const Value& player) { return player["seatId"].text() + "号"; };
  // Has to come first: an empty push has no players either, and would pass for a round in which
  // everybody waived.
  if (push.empty()) {
    result.text.add("投票数据为空！");
  } else if (players.empty()) {
    result.text.add("全员弃票直接进入下一轮");
  } else if (players.size() > 2) {
    result.text.add("此轮平票人数过多,直接进入下一轮");
  } else if (players.size() == 2) {
    // Seats 3 and 5 give "3号 5号", followed by the request to speak again.
    result.text.add(seatOf(players[0]) + " " + seatOf(players[1]) + "  票数相同 请再次进行描述");
  } else {
    // Seat 3 with the role 平民 gives "3号【平民】出局", with the role in SpyTeal.
    result.text.add(seatOf(players[0])).add("【" + players[0]["role"].text() + "】", SpyTeal).add("出局");
  }
  // With more than two tied players the list stays empty, and fillVoteResult then leaves out the
  // row of heads.
  if (players.size() <= 2) result.players = listed(players);
  return result;
}

void fillVoteResult(RoomContext& room, HostView& card, const Value& push, const KXWolfRoomModeSpyDataPool& game,
                    std::function<void()> close) {
  const VoteResult result = voteResult(push);
  HostLinearLayout& column = fillCard(room, card, 40);
  column.add<HostLabel>().text("投票结果").font(18).color(Ink).marginBottom(5);
  column.add<HostLabel>().text(result.text).font(14).color(SpyGrey).lines(0).align(Align::Center);
  if (!result.players.empty()) addOutcome(room, column, result.players);
  column.add<HostView>().size(Dim::match(), 0.5).background(Ink.withAlpha(0.12)).margin({15, 20, 15, 20});
  // One record for each entry of "users": the head, the picture of votes, then the seats that
  // voted for it. Those who waived share one record below, which is left out if there are none.
  for (const Value& user : push["users"].items()) {
    HostLinearLayout& row = addRecord(column);
    addSeatHead(room, row, user, 33);
    row.add<HostImageView>().image("spy_votes").size(35, 12);
    addVoters(row, user["votes"], game);
  }
  if (!push["waivers"].empty()) {
    HostLinearLayout& row = addRecord(column);
    row.add<HostLabel>().text("弃权").font(12, Weight::Medium).color(SpyTeal);
    addVoters(row, push["waivers"], game);
  }
  addSpyButton(column, "确定", std::move(close)).margin({0, 29, 0, 30});
  fitCard(room, column);
}

void fillGameResult(RoomContext& room, HostView& card, const Value& push, std::function<void()> close) {
  const int winner = asInt(push["winType"]);
  // Any winType but the two sides' is a draw, which needs neither words nor heads.
  if (winner != CiviliansWon && winner != UndercoverWon) {
    HostLinearLayout& column = fillCard(room, card, 40);
    column.add<HostLabel>().text("本轮平局").font(18).color(Ink);
    addSpyButton(column, "确定", std::move(close)).margin({0, 30, 0, 30});
    return fitCard(room, column);
  }
  // The point in 160. matters: a division of whole numbers would give 0, and the picture no
  // height.
  constexpr double HeadRatio = 160. / 315, Pulled = 46;
  HostLinearLayout& column = fillCard(room, card, 0);
  const double width = room.screen().column - 2 * BesideSpyCard;
  column.add<HostImageView>()
      .image(winner == CiviliansWon ? "spy_civilians_won" : "spy_undercover_won")
      .size(width, width * HeadRatio);
  // The negative margin pulls the words up over the picture. In a column of 375 the picture is 315
  // by 160, and the first card begins at 160 - 46 = 114.
  HostLinearLayout& cards = column.add<HostLinearLayout>().width(Dim::match()).gap(10).margin({12, -Pulled, 12, 0});
  const Value word = push["word"];
  WordCard sides[] = {{"平民词", word["goodWord"].text(), listed(push["civilianUsers"]), CivilianOrange},
                      {"卧底词", word["badWord"].text(), {}, SpyTeal}};
  if (push["spyUser"]) sides[1].users = {push["spyUser"]};
  // The winner stands on top. The swap comes after the users are filled in, so that each side
  // keeps its own heads, word and colour.
  if (winner == UndercoverWon) std::swap(sides[0], sides[1]);
  addWordCard(room, cards, sides[0], true);
  addWordCard(room, cards, sides[1], false);
  addSpyButton(column, "确定", std::move(close)).margin({0, 30, 0, 30});
  fitCard(room, column);
}

}  // namespace kx::room
