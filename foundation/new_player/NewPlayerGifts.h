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

  // `claimed` gets the server's answer: the next task.
  void openRewardUI(const Value& task, int seconds, Taken claimed);
  // Does nothing while this card is open or loading. Without `seconds` the server says how long the offer lasts.
  void showPopupGiftBag(std::optional<int> seconds, Taken bought);
  void showPopupGiftBagV2(Taken bought);

 private:
  void offerBag(Record offer, double ends, const Taken& bought);
  void showBag(const Value& offer, const Taken& bought);
  void showOwned();
  void twist(bool atOnce);
  void showMachine(const Value& drawn, bool atOnce);
  void showPopupGiftBagBuy(const Value& drawn);
  // Keeps a card while it is open. `gone` runs when it has closed.
  PopoverContainerView& keep(PopoverContainerView& card, std::function<void()> gone = {});

  const NewPlayerShop m_shop;
  bool m_hasBag = false, m_hasMachine = false;
  // An answer may come when its card has been closed and a new card offers the same: all cards watch these cells.
  Cell<Value> m_claimed;                     // the task whose reward was taken last
  Cell<bool> m_isBagBought, m_isDrawBought;  // since it was last asked for
  Value m_owned;                             // what the guide shows when no bag is in its way
  Taken m_bought;                            // of the machine, also when it is turned again
  std::vector<Owned<HostView>> m_cards;      // end before the cells above, which they watch
  Lifetime m_life;
};

}  // namespace kx
