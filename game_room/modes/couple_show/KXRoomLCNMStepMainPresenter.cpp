#include "game_room/modes/couple_show/KXRoomLCNMStepMainPresenter.h"

#include <algorithm>
#include <utility>

#include "game_room/modes/couple_show/KXWolfRoomModeLCNMPresenter.h"

namespace kx::room {
namespace {

constexpr Point places[] = {{39, 55}, {145, 10.5}, {251, 55}, {251, 163.5}, {145, 209.5}, {39, 163.5}};

}  // namespace

KXRoomLCNMStepMainPresenter::KXRoomLCNMStepMainPresenter(RoomContext& room, KXWolfRoomModeLCNMPresenter& mode,
                                                         HostView& board)
    : m_mode(mode) {
  effects = All & ~Company;
  board.add<HostImageView>().image("couple_board").size(255, 255).center();
  for (std::size_t i = 0; i < m_seats.size(); ++i) {
    HostView& place = board.add<HostView>().left(places[i].x).top(places[i].y);
    m_seats[i] = std::make_unique<KXRoomLCNMSeat>(room, mode, place);
  }
}

std::vector<KXModeCommonBaseHead*> KXRoomLCNMStepMainPresenter::heads() {
  std::vector<KXModeCommonBaseHead*> all;
  for (const auto& seat : m_seats) all.push_back(seat.get());
  return all;
}

void KXRoomLCNMStepMainPresenter::updateUI() {
  followGuests();
  for (std::size_t i = 0; i < m_seats.size(); ++i) m_seats[i]->updateUI(*m_mode.pool().seats[i]);
}

// Whoever changes his seat takes its view along, with all that plays on it.
void KXRoomLCNMStepMainPresenter::followGuests() {
  for (std::size_t i = 0; i < m_seats.size(); ++i) {
    const std::string& guest = m_mode.pool().seats[i]->kanuid;
    const auto shown = std::ranges::find(m_seats, guest, [](const auto& seat) { return seat->kanuid(); });
    if (guest.empty() || shown == m_seats.end() || *shown == m_seats[i]) continue;
    const auto from = std::size_t(shown - m_seats.begin());
    for (const std::size_t place : {i, from}) m_seats[place]->clearTips();  // they point at the old one
    std::swap(m_seats[i], m_seats[from]);
    for (const std::size_t place : {i, from}) m_seats[place]->seatView().left(places[place].x).top(places[place].y);
  }
}

}  // namespace kx::room
