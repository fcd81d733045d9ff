/*
 * Draws one place of a leaderboard as a title above a body, where the body holds either a room row
 * or a user row. The constructor settles which, and show() then fills that same row again for
 * whatever entry and place it is given.
 */
#include "game_hall/pages/boards/BoardRow.h"

#include "foundation/color/palette.h"
#include "foundation/page/AppBridge.h"
#include "game_hall/core/HallContext.h"
#include "platform/Host.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/LastTap.h"

namespace kx::hall {
namespace {

const RankedUserLook Rich{RankedUserLook::ValueAtRight, 55, 0, 135.5}, Charming{RankedUserLook::Stacked, 70, 35, 214};

}  // namespace

BoardRow::BoardRow(HostView& cell, const HallContext& hall, const Board& board, Period period)
    : m_lastTap(hall.host().lastTap), m_board(board), m_period(period) {
  HostLinearLayout& column = cell.add<HostLinearLayout>().width(Dim::match());
  m_title = column.add<HostLabel>().text(board.isOfRooms() ? "所有房间" : "所有用户").font(12, Weight::Medium);
  m_title->color(Muted).height(33.5).marginLeft(15);
  m_body = column.add<HostView>().width(Dim::match()).height(board.rowHeight).background(white());
  if (board.isOfRooms())
    m_room.emplace(*m_body, hall.page());
  else
    m_user.emplace(*m_body, hall.page(), hall.app(), board.kind == Board::Wealth ? Rich : Charming);
}

void BoardRow::show(const Value& entry, int place) {
  const bool isPast = m_period == Period::Past;
  // Set at each show, because the tag carries the entry's id and the same row may come to stand
  // for another entry.
  m_lastTap.guard(*m_body, "meet " + entry[m_board.idKey()].text());
  m_title->gone(!isPast || place != 4);
  // Only the first row below the podium of a current board is rounded, to continue the panel's
  // edge: place 4 after a podium of three, place 2 on the charm board. Other places must reset it
  // to 0.
  m_body->corner(!isPast && place == m_board.onPodium + 1 ? 12 : 0, Corners::Top);
  if (m_room) return m_room->show(entry, std::to_string(place));
  m_user->show(entry, place, valueInRow(m_board, m_period, entry));
}

}  // namespace kx::hall
