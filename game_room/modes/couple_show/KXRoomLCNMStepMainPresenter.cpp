/*
 * Sets six seats in a ring on the board and moves a seat's view along when its guest changes
 * places. updateUI calls followGuests before the base fills the seats, because the views must
 * still carry their former guests to be found by id.
 */
#include "game_room/modes/couple_show/KXRoomLCNMStepMainPresenter.h"

#include <algorithm>
#include <utility>

#include "game_room/modes/couple_show/KXWolfRoomModeLCNMPresenter.h"

namespace kx::room {
namespace {

// The index is that of the seat in m_seats; followGuests relies on it to put a moved view in its
// place.
constexpr Point places[] = {{39, 55}, {145, 10.5}, {251, 55}, {251, 163.5}, {145, 209.5}, {39, 163.5}};

}  // namespace

KXRoomLCNMStepMainPresenter::KXRoomLCNMStepMainPresenter(KXWolfRoomModeLCNMPresenter& mode, HostView& board)
    : SeatBoard(mode.pool()), m_guests(mode.pool()) {
  effects = All & ~Company;
  board.add<HostImageView>().image("couple_board").size(255, 255).center();
  for (const Point& place : places) add(mode, board.add<HostView>().left(place.x).top(place.y));
}

void KXRoomLCNMStepMainPresenter::updateUI() {
  followGuests();
  SeatBoard::updateUI();
}

// Whoever changes his seat takes its view along, with all that plays on it.
void KXRoomLCNMStepMainPresenter::followGuests() {
  for (std::size_t i = 0; i < m_seats.size(); ++i) {
    const std::string& guest = m_guests.seats[i]->kanuid;
    const auto shown = std::ranges::find(m_seats, guest, [](const auto& seat) { return seat->kanuid(); });
    // Nothing moves for an empty seat, for a guest no view shows yet, or for one already in place.
    if (guest.empty() || shown == m_seats.end() || *shown == m_seats[i]) continue;
    const auto from = std::size_t(shown - m_seats.begin());
    for (const std::size_t place : {i, from}) m_seats[place]->clearTips();  // they point at the old one
    // If the guest of place 0 now sits at 3, views 0 and 3 trade places, so none is lost or built
    // anew.
    std::swap(m_seats[i], m_seats[from]);
    for (const std::size_t place : {i, from}) m_seats[place]->seatView().left(places[place].x).top(places[place].y);
  }
}

}  // namespace kx::room
