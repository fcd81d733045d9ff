#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "foundation/new_player/NewPlayerShop.h"
#include "foundation/reactive/Cell.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"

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
  void offerBag(Record offer, double ends, const Taken& bought);
  void showBag(const Value& offer, const Taken& bought);
  void showOwned();
  void twist(bool atOnce);
  void showMachine(const Value& drawn, bool atOnce);
  void showPopupGiftBagBuy(const Value& drawn);
  // While it is open. `gone` hears of its end.
  PopoverContainerView& keep(PopoverContainerView& card, std::function<void()> gone = {});

  const NewPlayerShop m_shop;
  bool m_hasBag = false, m_hasMachine = false;
  // An answer may come when its card has gone and another one offers the same: they all follow these.
  Cell<Value> m_claimed;                     // the task whose reward was taken last
  Cell<bool> m_isBagBought, m_isDrawBought;  // since it was last asked for
  Value m_owned;                             // what the guide shows when no bag is in its way
  Taken m_bought;                            // of the machine, also when it is turned again
  std::vector<Owned<HostView>> m_cards;      // they show what stands above
  Lifetime m_life;
};

}  // namespace kx
