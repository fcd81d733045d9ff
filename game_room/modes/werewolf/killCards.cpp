/*
 * Builds the cards that lie on an alert's cover during a werewolf game, from the player's own role
 * to the final result. Each public function gets one centred card from addCard, then stacks
 * pictures, heads and labels on it from top to bottom. Players are looked up by seat in the data
 * pool, and that lookup may give null, so the helpers turn a missing player into a placeholder
 * picture, an empty sex or an empty name. The functions keep nothing between calls and change only
 * the view they are given.
 */
#include "game_room/modes/werewolf/killCards.h"

#include <algorithm>
#include <string>
#include <vector>

#include "foundation/color/palette.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/state/RoomInfo.h"
#include "game_room/modes/seatTag.h"
#include "platform/values/Text.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr Color CardGrey{130, 132, 145}, Orange{255, 138, 9}, Night{22, 20, 58}, Blood{224, 40, 60};

// The picture's name carries the role's number, so giving a RoleType another number also changes
// the picture it finds. The cards below rely on this as well when they name werewolf_role_1 for
// the wolves and werewolf_role_8 for the bear.
std::string rolePicture(RoleType role) { return "werewolf_role_" + std::to_string(int(role)); }

HostLabel& addText(HostView& column, std::string_view text, double size, Weight weight, Color color) {
  return column.add<HostLabel>().text(text).font(size, weight).color(color).align(Align::Center).centerX();
}

// A column on a card of its own colour.
HostLinearLayout& addCard(HostView& cover, Color top, Color bottom, double width = 250) {
  HostLinearLayout& card = cover.add<HostLinearLayout>().width(width).center().corner(20).padding({18, 24, 18, 24});
  card.background(Gradient{{top, bottom}, Gradient::TopToBottom})
      .border(1.5, white(0.35))
      .shadow({.color = black(0.4), .offset = {0, 6}, .blur = 18});
  return card;
}

// A picture in a ring of light.
void addMedal(HostView& card, std::string_view picture, double side, Color glow = white(0.16)) {
  // Two circles lie on each other, each with half its side as its corner: for a side of 120 they
  // measure 156 and 136. The glow is translucent, so it looks stronger where both overlap and
  // fades outwards in two steps.
  HostView& ring = card.add<HostView>().size(side + 36, side + 36).centerX().corner(side / 2 + 18).background(glow);
  ring.add<HostView>().size(side + 16, side + 16).center().corner(side / 2 + 8).background(glow);
  ring.add<HostImageView>().image(picture).size(side, side).center().fit(PictureFit::Fit);
}

HostImageView& addHead(HostView& parent, const RoomContext& room, const KXWolfRoomModeKillPlayer* player, double side) {
  const std::string picture = player ? room.bridge().pictureUrl(player->avatar) : "avatar_placeholder";
  return parent.add<HostImageView>().image(picture).size(side, side).corner(side / 2).border(2, white());
}

Color tagColor(const KXWolfRoomModeKillPlayer* player) { return sexColor(player ? player->sex : ""); }

// ---- The result

constexpr Size Cell{56, 72};
constexpr double CellGap = 6;
constexpr std::size_t InRow = 4;

// The seat counts from 1. The role is None where the result names no role for that seat.
struct Seated {
  int seat;
  RoleType role;
};
using Camp = std::vector<Seated>;

// The parts of a cell are placed by fixed offsets from its edges, not stacked, so a change to Cell
// or to the head's 46 means moving the tag and the name by hand.
void addCell(HostView& row, const RoomContext& room, const KXWolfRoomModeKillDataPool& game, const Seated& who) {
  const KXWolfRoomModeKillPlayer* player = game.player(who.seat);
  HostView& cell = row.add<HostView>().size(Cell.width, Cell.height);
  addHead(cell, room, player, 46).centerX().top(2);
  // None has no picture to show, so such a player appears with head, number and name only.
  if (who.role != RoleType::None) cell.add<HostImageView>().image(rolePicture(who.role)).size(20, 20).left(0).top(0);
  addSeatTag(cell, who.seat, tagColor(player)).left(4).top(36);
  addText(cell, player ? cutText(player->name, 4, "..") : "", 11, Weight::Regular, Ink).bottom(4);
}

// The first row of a large camp holds four.
void addCamp(HostView& panel, const RoomContext& room, const KXWolfRoomModeKillDataPool& game, const Camp& camp) {
  const std::size_t first = camp.size() > InRow && game.variant.isSmall() ? InRow : camp.size();
  // Makes one row or two. Six players in a small game give first = 4, so the rows take the indexes
  // 0 to 3 and 4 to 5; otherwise the first row takes the whole camp and the loop ends. An empty
  // camp adds no row.
  for (std::size_t begin = 0, end = first; begin < camp.size(); begin = end, end = camp.size()) {
    HostLinearLayout& row = panel.add<HostLinearLayout>().across().gap(CellGap).centerX();
    for (std::size_t i = begin; i < end; ++i) addCell(row, room, game, camp[i]);
  }
}

}  // namespace

// The card fades from the role's own colour into the night, so that roles can be told apart before
// their names are read.
void addRoleCard(HostView& cover, RoleType role) {
  const KillRole& look = killRole(role);
  HostLinearLayout& card = addCard(cover, look.color, Night, 270);
  addText(card, "你的身份", 13, Weight::Regular, white(0.75)).marginBottom(12);
  addMedal(card, rolePicture(role), 120);
  addText(card, look.name, 26, Weight::Bold, white()).marginTop(16).marginBottom(10);
  addText(card, roleAim(role), 12, Weight::Regular, white(0.85)).lines(0).lineSpacing(4);
}

void addSituationCard(HostView& cover, Situation situation) {
  constexpr struct {
    std::string_view picture, title, line;
  } looks[] = {
      {"werewolf_ballot", "开始投票", "所有玩家请投票"},
      {"werewolf_silent_night", "无人死亡", "昨晚是平安夜"},
      {"werewolf_sheriff", "警长竞选", "所有玩家开始竞选"},
      {"werewolf_role_8", "熊咆哮了", "熊两侧最近的两个存活玩家至少有一个是狼"},
      {"werewolf_role_8", "熊没有咆哮", "熊两侧最近的两个存活玩家都不是狼"},
  };
  // Situations count from 1 in the order of the rows above, so the first one finds the ballot at
  // index 0. A value of 0 would wrap around to a huge index, and a new Situation needs its row at
  // the matching place.
  const auto& look = looks[std::size_t(situation) - 1];
  HostLinearLayout& card = addCard(cover, white(), Color{232, 234, 250});
  addMedal(card, look.picture, 84, Color{96, 84, 200, 0.14});
  addText(card, look.title, 20, Weight::Bold, Ink).marginTop(14).marginBottom(6);
  addText(card, look.line, 13, Weight::Regular, CardGrey).lines(2).maxWidth(200);
}

// Serves two occasions. With a group of Wolves or GoodMen it tells what somebody's identity is;
// with another value, or none, it presents the elected sheriff.
void addIdCard(HostView& cover, const RoomContext& room, const KXWolfRoomModeKillDataPool& game,
               const Value& identity) {
  const int group = asInt(identity["group"]), seat = asInt(identity["seatId"]);
  const KXWolfRoomModeKillPlayer* player = game.player(seat);
  const bool isCamp = group == Wolves || group == GoodMen;
  const Color top = group == Wolves ? Color{214, 48, 84} : group == GoodMen ? Color{38, 150, 120} : Color{226, 160, 40};
  HostLinearLayout& card = addCard(cover, top, Night);
  HostView& head = card.add<HostView>().size(110, 110).centerX();
  addHead(head, room, player, 96).center();
  HostImageView& badge = head.add<HostImageView>().size(40, 40).right(0).bottom(0);
  badge.image(group == Wolves ? "werewolf_role_1" : group == GoodMen ? "werewolf_good" : "werewolf_sheriff");
  // The line below names a camp's player by seat but the sheriff by name, so the sheriff's number
  // goes on the head instead.
  if (!isCamp) {
    addSeatTag(head, seat, white(), 24).color(Orange).left(4).bottom(4);
  }
  const std::string line = isCamp ? std::to_string(seat) + "号玩家的身份是" : player ? player->name : "";
  addText(card, line, 14, Weight::Regular, white()).marginTop(12).maxWidth(210);
  addText(card,
          group == Wolves    ? "狼人"
          : group == GoodMen ? "好人"
                             : "当选警长",
          24, Weight::Bold, PaleGold)
      .marginTop(6);
}

void addDestiny(HostView& cover, const RoomContext& room, const KXWolfRoomModeKillDataPool& game, const Value& fate) {
  const bool isVote = Destiny(fate["type"].whole()) == Destiny::VotedOut;
  // Shows two of the dead at most. Two heads of 78 with the gap of 28 take 184, which fits into
  // the card's 250 less 18 at each side; a third would need 290.
  const int shown = std::min(fate["seatId"].size(), 2);
  const double side = shown == 1 ? 110 : 78;
  HostLinearLayout& card = addCard(cover, white(), Color{226, 228, 244});
  HostView& scene = card.add<HostView>().wrap().centerX();
  HostLinearLayout& heads = scene.add<HostLinearLayout>().across().gap(28);
  for (int i = 0; i < shown; ++i) {
    const int seat = asInt(fate["seatId"][i]);
    const KXWolfRoomModeKillPlayer* player = game.player(seat);
    HostLinearLayout& one = heads.add<HostLinearLayout>();
    addHead(one, room, player, side).centerX();
    // The tag is 18 high and moves up by half of that, so it sits astride the lower edge of the
    // head.
    addSeatTag(one, seat, tagColor(player), 18).centerX().marginTop(-9);
    addText(one, player ? room.bridge().substringToIndex(6, player->name) : "", 15, Weight::Medium, Ink).marginTop(8);
  }
  HostLabel& stamp = scene.add<HostLabel>().text(isVote ? "出局" : "死亡").font(22, Weight::Bold).color(Blood);
  stamp.align(Align::Center).size(66, 36).corner(6).border(3, Blood).background(white(0.75)).rotate(-30);
  // A single head gets the stamp over its right edge, so the face stays visible. With two, the
  // stamp lies in the middle and touches both.
  if (shown == 1) {
    stamp.right(-24).top(74);
  } else {
    stamp.center();
  }
}

void addResult(HostView& cover, const RoomContext& room, const KXWolfRoomModeKillDataPool& game, const Value& result) {
  // A winner other than the wolves counts as the good men, also when the result names none.
  const bool wolvesWin = asInt(result["winnerGroup"]) == Wolves;
  Camp wolves, good;
  // Goes through the seats of the variant and not through the entries, so players without an entry
  // are shown too. An entry counts only if it stands at index seat - 1 and names that same seat;
  // otherwise the role is None, and the player joins the good camp. With twelve seats and entries
  // for a wolf on 1 and a seer on 2, the camps hold one and eleven.
  for (int seat = 1; seat <= game.variant.seats; ++seat) {
    const Value info = result["seatInfos"][seat - 1];
    const RoleType role = asInt(info["seatId"]) == seat ? roleType(info["role"]) : RoleType::None;
    (role == RoleType::wereWolf ? wolves : good).push_back({seat, role});
  }
  // The height the card is expected to have, which has to follow changes to its contents. Two
  // thirds of the spare height go below the card: on a screen of 812 a small game leaves (812 -
  // 595) * 2 / 3, about 145, and on one of 600 the minimum of 10 applies.
  const double height = room.screen().height, usual = game.variant.isSmall() ? 595 : 495;
  HostLinearLayout& card = addCard(cover, wolvesWin ? Color{196, 40, 78} : Color{34, 140, 112}, Night, 330);
  // The vertical gravity is unset because addCard has centred the card, and the distance from the
  // bottom is to decide here.
  card.gravity({Align::Center, Align::Unset}).bottom(std::max((height - usual) * 2 / 3, 10.)).padding({10, 16, 10, 10});
  addMedal(card, wolvesWin ? "werewolf_role_1" : "werewolf_good", 72);
  addText(card, wolvesWin ? "狼人胜利" : "好人胜利", 28, Weight::Bold, PaleGold).marginTop(4).marginBottom(12);
  HostLinearLayout& panel =
      card.add<HostLinearLayout>().width(Dim::match()).corner(14).background(white()).padding({6, 14, 6, 12}).gap(6);
  // The winners come first, under the headline, and the losers follow under a line of their own.
  addCamp(panel, room, game, wolvesWin ? wolves : good);
  addText(panel, wolvesWin ? "好人失败" : "狼人失败", 15, Weight::Semibold, CardGrey).marginTop(6).marginBottom(4);
  addCamp(panel, room, game, wolvesWin ? good : wolves);
}

}  // namespace kx::room
