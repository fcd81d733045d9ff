/*
 * Draws the result of a vote as a card with one row per target: the target's head, an arrow, and
 * the heads of its voters in lines of four. show() rebuilds the rows from the list it is given,
 * and addRow() places the heads that addHead() draws. Sizes are fixed at construction.
 */
#include "game_room/parts/chat/ChatVoteCell.h"

#include <algorithm>
#include <cmath>

#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::room {
namespace {

constexpr int MostSeats = 12, InALine = 4;

// Shrinks on small screens but does not enlarge on big ones: at scale 0.9 a head of 24 becomes 21,
// and at 1.5 it stays 24.
double scaled(const RoomContext& room, double points) { return std::floor(points * std::min(room.screen().scale, 1.)); }

}  // namespace

ChatVoteCell::ChatVoteCell(HostView& cell, RoomContext& room)
    : m_room(room), m_side(scaled(room, 24)), m_gap(scaled(room, 4)) {
  HostView& card =
      cell.add<HostView>().wrap().left(0).top(0).marginBottom(5).minWidth(180).corner(12).clip().background(black(0.1));
  card.add<HostImageView>()
      .image("werewolf_vote")
      .fit(PictureFit::Stretch)
      .corner(11)
      .left(1)
      .right(3.5)
      .top(0)
      .bottom(0);
  const double side = scaled(room, 15);
  m_rows =
      card.add<HostLinearLayout>().gap(10).contentGravity({Align::Center, Align::Start}).margin({side, 28, side, 20});
}

void ChatVoteCell::show(const Value& votes) {
  m_rows->removeAll();
  // Rows beyond the twelfth are left out, as are voters in addRow().
  for (int i = 0; i < std::min(votes.size(), MostSeats); ++i) addRow(votes[i]["seatInfo"], votes[i]["record"]);
}

void ChatVoteCell::addRow(const Value& target, const Value& voters) {
  HostView& row = m_rows->add<HostView>();
  addHead(row, target, {});
  row.add<HostImageView>().image("arrow_right").size(6, 6).left(m_side + 6).top(m_side / 2 - 3);
  for (int i = 0; i < std::min(voters.size(), MostSeats); ++i) {
    // With heads of 24 and gaps of 4, the sixth voter (i = 5) is second in the second line, at x
    // 24 + 18 + 28 = 70 and y 28.
    addHead(row, voters[i], {m_side + 18 + (i % InALine) * (m_side + m_gap), double(i / InALine) * (m_side + m_gap)});
  }
}

// Seat 0 stands for those who abstained.
void ChatVoteCell::addHead(HostView& row, const Value& seat, Point at) {
  const int number = int(seat["seatid"].num());
  HostView& head = row.add<HostView>().size(m_side, m_side).left(at.x).top(at.y);
  const std::string picture =
      number > 0 ? m_room.bridge().pictureUrl(seat["avatar"].text("avatar_placeholder")) : "vote_abstained";
  head.add<HostImageView>().fill().image(picture).corner(m_side / 2);
  if (number <= 0) return;
  const Color sex = seat["sex"].text() == "F" ? Color{249, 88, 189} : Color{29, 222, 255};
  head.add<HostLabel>()
      .text(std::to_string(number))
      .font(m_side / 24 * (number < 10 ? 10 : 8), Weight::Semibold)
      .color(white())
      .align(Align::Center)
      .size(m_side / 2, m_side / 2)
      .right(0)
      .bottom(0)
      .corner(m_side / 4)
      .background(sex);
}

}  // namespace kx::room
