#pragma once
#include <functional>

#include "game_room/page/slots.h"
#include "platform/time/Lifetime.h"

namespace kx {
class PopoverContainerView;
}

namespace kx::room {

class RoomContext;

// What new players get: rewards for their first tasks, a bag of gifts that is offered for a while, and a machine in
// which such a bag is drawn. Once, a guide shows where a bought gift lies.
class KXWolfRoomNewPlayerRewardPresenter final : public NewPlayerReward {
 public:
  using Taken = std::function<void(const Value& what)>;
  explicit KXWolfRoomNewPlayerRewardPresenter(RoomContext& room) : m_room(room) {}

  // `claimed` hears what the server says, which is the next task.
  void openRewardUI(const Value& task, int seconds, Taken claimed);
  // Nothing while the same is open, or on its way.
  void showPopupGiftBag(int seconds, Taken bought);
  void showPopupGiftBagV2(Taken bought);

  // Once on each phone. The dock's gift button stands out of the dark, with a bubble above it.
  void showPopupGiftGuide(const Value& gift) override;

 private:
  void showBag(const Value& offer, const Taken& bought);
  void twist(bool atOnce);
  void showPopupGiftBagBuy(const Value& drawn);

  RoomContext& m_room;
  bool m_hasBag = false, m_hasMachine = false;
  Taken m_bought;  // of the machine, also when it is turned again
  Owned<HostView> m_guide;
  Lifetime m_life;
};

}  // namespace kx::room
