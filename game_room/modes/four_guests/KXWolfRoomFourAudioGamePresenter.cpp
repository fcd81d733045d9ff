/*
 * Sets up the audio room's board once, in the constructor: a stage picture inset by 10 on both
 * sides, and on it one place for each seat of the pool. The host's and the honoured guest's places
 * hold one kind of item, the four game guests' another. Items are added in the pool's order.
 */
#include "game_room/modes/four_guests/KXWolfRoomFourAudioGamePresenter.h"

#include "game_room/modes/four_guests/KXWOLFRoomFourAudioHostAndGuestItem.h"
#include "game_room/modes/four_guests/KXWOLFRoomFourAudioSeatItem.h"
#include "game_room/modes/four_guests/KXWolfRoomModeFourPresenter.h"
#include "platform/views/HostImageView.h"

namespace kx::room {
namespace {

constexpr double BoardEdge = 10, BesideEdge = 50;
constexpr Point FirstCard{10, 119.5}, CardStep{172.5, 122};

}  // namespace

KXWolfRoomFourAudioGamePresenter::KXWolfRoomFourAudioGamePresenter(KXWolfRoomModeFourPresenter& mode, HostView& board)
    : SeatBoard(mode.pool()) {
  HostView& root = board.add<HostView>().left(BoardEdge).right(BoardEdge).height(Dim::match());
  root.add<HostImageView>().image("four_stage").fill().corner(10);
  for (const auto& guest : mode.pool().seats) {
    HostView& place = root.add<HostView>();
    const int position = guest->position;
    if (!KXWolfRoomModeFourDataPool::isGameGuest(position)) {
      const bool isHost = position == KXWolfRoomModeFourDataPool::const_host_position;
      if (isHost) {
        place.left(BesideEdge);
      } else {
        place.right(BesideEdge);
      }
      add<KXWOLFRoomFourAudioHostAndGuestItem>(mode, place, position);
    } else {
      // Two columns and two rows: position 3 gives column 0 and row 1, so left 10 and top 241.5.
      place.left(FirstCard.x + (position - 1) % 2 * CardStep.x).top(FirstCard.y + (position - 1) / 2 * CardStep.y);
      add<KXWOLFRoomFourAudioSeatItem>(mode, place, position);
    }
  }
}

}  // namespace kx::room
