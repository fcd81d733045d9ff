/*
 * Builds the cells of two billiards lists, one of ranks and one of played games. A constructor
 * lays out the labels, faces and tap handlers once, and `fillData` then puts an entry into them,
 * as often as the cell is used again. Both rows keep that entry in `m_entry`, and the handlers
 * read it when they are tapped, so a tap concerns whoever is shown at that moment. Following
 * somebody goes from the row's button to the room's service and, on success, back to the list
 * through `m_followed`.
 */
#include "game_room/modes/hosted_games/billiards/gameRows.h"

#include <array>

#include "foundation/color/palette.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/userCards.h"
#include "game_room/core/api/EntryRows.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/widgets/boardParts.h"
#include "game_room/modes/hosted_games/billiards/GameRankListView.h"

namespace kx::room {
namespace {

// The face starts at 15 + 35 = 50, which leaves 35 between the edge and the face for the place.
constexpr double Side = 55, Edge = 15, Face = Edge + 35;  // after the place

struct Outcome {
  std::string_view word;
  Color badge, score;
};
// The order is that of the entry's "status", which counts from 1: status 2 takes the second
// outcome. A new outcome belongs at the end, and the range check in `fillData` follows the size of
// this array by itself.
constexpr std::array Outcomes{Outcome{"胜利", {255, 143, 40}, {139, 175, 226}},
                              Outcome{"失败", {139, 175, 226}, {139, 175, 226}},
                              Outcome{"逃跑", {181, 181, 181}, {181, 181, 181}}};

}  // namespace

HostLabel& addBlueButton(HostView& to, std::string_view text) {
  return to.add<HostLabel>().text(text).font(14, Weight::Bold).color(white()).align(Align::Center).background(Blue);
}

// ---- Ranks

GameRankItemView::GameRankItemView(HostView& cell, RoomContext& room, Followed followed, double nameWidth)
    : m_room(room), m_followed(std::move(followed)), m_place(cell, Muted, 17, Edge + Face) {
  // 50 + 55 + 8 = 113: name and wins begin 8 after the face.
  constexpr double Left = Face + Side + 8;
  cell.height(GameRankListView::RowHeight);
  m_avatar = addFace(cell, Side).left(Face).centerY().onTap([this] {
    openCardOf(m_room, m_entry["kanuid"].text(), TYPE_HALL);
  });
  m_name = cell.add<HostLabel>().font(16).color(Ink).maxWidth(nameWidth).left(Left).centerY(-11);
  m_wins = cell.add<HostLabel>().font(13).color(Muted).left(Left).centerY(12);
  m_words = cell.add<HostLabel>().font(12).color(Muted).right(Edge).centerY();
  m_follow = addBlueButton(cell, "关注").size(58, 30).corner(15).right(Edge).centerY();
  m_follow->onTap([this] { requestFocusUser(); });
}

// Sets or clears whatever depends on the entry, since the cell may have shown somebody else
// before.
void GameRankItemView::fillData(const Value& entry) {
  m_entry = entry;
  const bool isOwn = sameId(entry["kanuid"], m_room.store().self.getKanuId());
  const bool canFollow = !isOwn && entry["follow"].num() != 1;
  m_place.show(entry["rank"].text());
  showFace(m_room, *m_avatar, entry);
  m_name->text(entry["name"].text());
  m_wins->text("胜场次数：" + entry["winNum"].text());
  // The button takes 58 and a gap of 8, so the words end 15 + 66 = 81 from the right beside it, or
  // 15 without it.
  const double beside = canFollow ? Edge + 66 : Edge;
  m_words->text(entry["desc"].text()).marginRight(beside);
  // `naturalWidth` measures the text set in the line before, so the two can't change places. With
  // words 40 wide next to a button, the name stops 81 + 40 + 8 = 129 from the right.
  m_name->marginRight(beside + (entry["desc"] ? m_words->naturalWidth() + 8 : 0));
  m_follow->gone(!canFollow);
}

// One request with two listeners of different lifetimes. The toast hangs on the room, so the user
// still learns the outcome when the row is gone; the second handler uses `this` and so hangs on
// the row's own `m_life`.
void GameRankItemView::requestFocusUser() {
  const UserId kanuid = m_entry["kanuid"].text();
  if (kanuid.empty()) return;
  // An answer can arrive properly and still refuse: only an "ec" of 0 in it counts as done.
  const auto isDone = [](const ApiReply& reply) { return reply.ok && reply.reply["ec"].text() == "0"; };
  const auto told = [&room = m_room, isDone](const ApiReply& reply) {
    room.toast(isDone(reply) ? "关注成功" : reply.error["em"].text(reply.message), 2);
  };
  m_room.api().call(op::addFollow, {{"remoteid", kanuid}}, m_room.life(), told, m_life,
                    [this, isDone, entry = m_entry](const ApiReply& reply) {
                      if (isDone(reply) && m_followed) m_followed(entry);  // the row may show somebody else by now
                    });
}

// ---- Records

GameScoreItemView::GameScoreItemView(HostView& cell, RoomContext& room) : m_room(room) {
  // The own face covers 15 to 70 and the other one 50 to 105, so they overlap by 20; the text
  // starts at 115.
  constexpr double Behind = 35, Left = Edge + Behind + Side + 10, Score = 50;
  cell.height(GameRankListView::RowHeight);
  m_other = addPlayer(cell, Edge + Behind, "otherKanuid");
  m_avatar = addPlayer(cell, Edge, "kanuid");
  m_text =
      cell.add<HostLabel>().font(16).color(Ink).maxWidth(200).left(Left).marginRight(Edge + Score + 8).centerY(-11);
  m_date = cell.add<HostLabel>().font(13).color(Muted).left(Left).centerY(12);
  HostView& outcome = cell.add<HostView>().size(Score, 40).right(Edge).centerY();
  m_status = outcome.add<HostLabel>().font(9).color(white()).align(Align::Center).size(28, 12).corner(6);
  m_status->centerX().top(2);
  m_score = outcome.add<HostLabel>().font(12).centerX().bottom(0);
}

HostImageView& GameScoreItemView::addPlayer(HostView& cell, double left, std::string_view idKey) {
  HostImageView& face = addFace(cell, Side).border(1, white()).left(left).centerY();
  // `idKey` is kept as a view, not as a copy, so it has to be a literal or something else that
  // outlives the cell.
  return face.onTap([this, idKey] { openCardOf(m_room, m_entry[idKey].text(), TYPE_HALL); });
}

void GameScoreItemView::fillData(const Value& entry) {
  m_entry = entry;
  showFace(m_room, *m_avatar, entry);
  showFace(m_room, *m_other, entry, "otherAvatar");
  m_text->text(entry["text"].text());
  m_date->text(entry["date"].text());
  const std::int64_t status = entry["status"].whole();
  // A status outside 1 to 3, such as 0 for a missing one, must not index the array. It borrows the
  // first outcome merely to have a valid reference; the badge is then hidden and the score muted.
  const bool isKnown = status >= 1 && status <= std::int64_t(Outcomes.size());
  const Outcome& outcome = Outcomes[isKnown ? std::size_t(status) - 1 : 0];
  m_status->text(outcome.word).background(outcome.badge).hidden(!isKnown);
  m_score->text(entry["score"].text()).color(isKnown ? outcome.score : Muted);
}

}  // namespace kx::room
