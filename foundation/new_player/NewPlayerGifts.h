#pragma once
#include <functional>
#include <optional>

#include "foundation/new_player/NewPlayerShop.h"
#include "platform/time/Lifetime.h"

namespace kx {

class PopoverContainerView;

// What new players get: rewards for their first tasks, a bag of gifts that is offered for a while, and a machine in
// which such a bag is drawn.
class NewPlayerGifts {
 public:
  using Taken = std::function<void(const Value& what)>;
  explicit NewPlayerGifts(NewPlayerShop shop) : m_shop(std::move(shop)) {}

  // `claimed` hears what the server says, which is the next task.
  void openRewardUI(const Value& task, int seconds, Taken claimed);
  // Nothing while the same is open, or on its way. Without `seconds` the server says how long the offer stands.
  void showPopupGiftBag(std::optional<int> seconds, Taken bought);
  void showPopupGiftBagV2(Taken bought);

 private:
  void showBag(const Value& offer, const Taken& bought);
  void twist(bool atOnce);
  void showPopupGiftBagBuy(const Value& drawn);

  const NewPlayerShop m_shop;
  bool m_hasBag = false, m_hasMachine = false;
  Taken m_bought;  // of the machine, also when it is turned again
  Lifetime m_life;
};

}  // namespace kx
