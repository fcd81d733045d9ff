#include "game_room/modes/four_guests/KXWolfRoomFourAudioGamePresenter.h"

#include "game_room/modes/four_guests/KXWOLFRoomFourAudioHostAndGuestItem.h"
#include "game_room/modes/four_guests/KXWOLFRoomFourAudioSeatItem.h"
#include "game_room/modes/four_guests/KXWolfRoomModeFourPresenter.h"
#include "platform/views/HostImageView.h"

namespace kx::room {
namespace {

constexpr double Edge = 10, BesideEdge = 50;
constexpr Point FirstCard{10, 119.5}, CardStep{172.5, 122};

}  // namespace

KXWolfRoomFourAudioGamePresenter::KXWolfRoomFourAudioGamePresenter(RoomContext& room, KXWolfRoomModeFourPresenter& mode,
                                                                   HostView& board)
    : m_mode(mode) {
  HostView& root = board.add<HostView>().left(Edge).right(Edge).height(Dim::match());
  root.add<HostImageView>().image("four_stage").fill().corner(10);
  for (const auto& user : mode.pool().seats) {
    HostView& place = root.add<HostView>();
    const int position = user->position;
    if (!KXWolfRoomModeFourDataPool::isGameGuest(position)) {
      const bool isHost = position == KXWolfRoomModeFourDataPool::const_host_position;
      isHost ? place.left(BesideEdge) : place.right(BesideEdge);
      m_seats.push_back(std::make_unique<KXWOLFRoomFourAudioHostAndGuestItem>(room, mode, place, position));
    } else {
      place.left(FirstCard.x + (position - 1) % 2 * CardStep.x).top(FirstCard.y + (position - 1) / 2 * CardStep.y);
      m_seats.push_back(std::make_unique<KXWOLFRoomFourAudioSeatItem>(room, mode, place, position));
    }
  }
}

KXWolfRoomFourAudioGamePresenter::~KXWolfRoomFourAudioGamePresenter() = default;

std::vector<KXModeCommonBaseHead*> KXWolfRoomFourAudioGamePresenter::heads() {
  std::vector<KXModeCommonBaseHead*> all;
  for (const auto& seat : m_seats) all.push_back(seat.get());
  return all;
}

void KXWolfRoomFourAudioGamePresenter::updateUI() {
  const auto& users = m_mode.pool().seats;
  for (std::size_t i = 0; i < users.size(); ++i) m_seats[i]->updateUI(*users[i]);
}

}  // namespace kx::room
