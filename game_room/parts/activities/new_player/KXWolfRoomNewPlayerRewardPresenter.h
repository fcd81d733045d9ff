#pragma once
#include "foundation/new_player/NewPlayerGifts.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// The gifts of new players as the room offers them. Once, a guide shows where a bought gift lies.
class KXWolfRoomNewPlayerRewardPresenter final : public NewPlayerGifts {
 public:
  explicit KXWolfRoomNewPlayerRewardPresenter(RoomContext& room);

  void openRewardUI(const Value& task, int seconds, Taken claimed);

  // Once on each phone. The dock's gift button stands out of the dark, with a bubble above it.
  void showPopupGiftGuide(const Value& gift);

 private:
  RoomContext& m_room;
  Owned<HostView> m_guide;
};

}  // namespace kx::room
