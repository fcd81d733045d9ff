#pragma once
#include <optional>

#include "foundation/notices/KXWolfFamilyCallToastView.h"
#include "foundation/reactive/Cell.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "game_room/core/widgets/PanelMoves.h"
#include "game_room/parts/family/KXWolfFamilyOccupiedEffectView.h"
#include "platform/values/Value.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;
struct FamilyPeople;

// The clan in the room. One clan can hold the room's seat, and its coming is celebrated; members call each other into
// rooms. The card of the clan leads to its people.
class KXWolfComponentFamily {
 public:
  explicit KXWolfComponentFamily(RoomContext& room);

  void showFamilyCardView();

 private:
  Value seat() const;  // absent: nothing has been said of it yet
  void refreshFamilyInfo(const Value& now, const Value& before);
  void playOccupiedEffect(const Value& seat);

  void showMembers(const Value& clan);
  void callPlayers(const Value& clan);
  void showPeople(const FamilyPeople& people);

  RoomContext& m_room;
  std::optional<KXWolfFamilyOccupiedEffectView> m_effect;
  KXWolfFamilyCallToastView m_call;
  Owned<PopoverContainerView> m_card, m_people;
  std::optional<PanelMoves> m_moves;  // of the card
  Binder m_binder;
  Lifetime m_life;
};

}  // namespace kx::room
