#pragma once
#include <functional>

#include "foundation/reactive/Cell.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx {
class PopoverContainerView;
}

namespace kx::room {

class RoomContext;

struct FamilyCardActions {
  std::function<void(const Value& clan)> members;  // who of the clan on the seat is here
  std::function<void(const Value& clan)> call;     // the own clan's people
  std::function<void()> join, help;
};

// The clan on the room's seat, and below it what the own clan can do about that. It is read anew when another clan
// takes the seat.
class KXWolfFamilyInfoCardView {
 public:
  KXWolfFamilyInfoCardView(HostView& body, PopoverContainerView& sheet, RoomContext& room,
                           const FamilyCardActions& actions);

 private:
  void load();
  void refreshFamilyInfo(const Value& first, const Value& own);
  void showFree();
  void showHolder(const Value& clan);
  void showOwn(const Value& clan, const StyledText& tip, bool calls);
  void showJoin();
  HostView& addButton(HostView& to, std::string_view text, std::function<void()> tapped) const;

  RoomContext& m_room;
  const FamilyCardActions m_actions;
  Ref<HostLinearLayout> m_seat;
  Ref<HostView> m_icon, m_below;
  Binder m_binder;
  Lifetime m_asking;
};

// What the own clan still lacks: so many people, in whose absence the seat is free or another clan's.
std::int64_t missingMembers(const Value& first, const Value& own);

}  // namespace kx::room
