#pragma once
#include "game_room/parts/slots.h"

namespace kx::room {

class RoomContext;

// Invites to the battle of the clans.
class KXWolfFamilyBattleGuidePage final : public FamilyGuide {
 public:
  explicit KXWolfFamilyBattleGuidePage(RoomContext& room) : m_room(room) {}
  Ref<HostView> makeView(std::function<void()> close, std::function<void()> go) override;

 private:
  RoomContext& m_room;
};

}  // namespace kx::room
