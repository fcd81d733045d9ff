#pragma once
#include <functional>
#include <memory>

#include "foundation/new_player/NewPlayerShop.h"
#include "foundation/new_player/newPlayerParts.h"
#include "foundation/notices/Film.h"
#include "foundation/reactive/Cell.h"
#include "foundation/sheet/cardParts.h"
#include "foundation/widgets/Countdown.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostSvgaPlayer.h"

// The contents of cards for new players. Each ends with its card.
namespace kx {

using Taken = std::function<void(const Value& what)>;

// The reward of a task, which may have to wait a while.
class KXWolfRoomNewPlayerRewardPopup {
 public:
  KXWolfRoomNewPlayerRewardPopup(HostView& body, PopoverContainerView& sheet, const NewPlayerShop& shop,
                                 const Value& task, int seconds, const Cell<Value>& taken, Taken claimed);

 private:
  void open();
  void claim();

  const NewPlayerShop& m_shop;
  PopoverContainerView& m_sheet;
  const Value m_task;
  const Taken m_claimed;
  Ref<HostLabel> m_line, m_button;
  Countdown m_countdown;
  Binder m_binder;
  Lifetime m_life;
};

// Sells gifts at a special price, as long as the offer stands, and then says where they are. `bought` gets what the
// guide shows next, which may be nothing.
class KXWolfRoomNewPlayerGiftBagPopup {
 public:
  KXWolfRoomNewPlayerGiftBagPopup(HostView& body, PopoverContainerView& sheet, const NewPlayerShop& shop,
                                  const Value& offer, const Cell<bool>& isBought, Taken bought);

 private:
  void build();
  void pressed();
  void buy();

  const NewPlayerShop& m_shop;
  PopoverContainerView& m_sheet;
  const Value m_offer;
  const Cell<bool>& m_isBought;
  const Taken m_bought;
  const int m_cost;
  HostLinearLayout& m_column;
  Ref<HostLabel> m_clock;
  Countdown m_countdown;
  CoinPurse m_purse;
  Binder m_binder;
  Lifetime m_life;
};

// The machine stands until it is turned; a film then shows what comes out.
class KXWolfRoomNewPlayerGiftBagV2Popup {
 public:
  KXWolfRoomNewPlayerGiftBagV2Popup(HostView& layer, const NewPlayerShop& shop, int package, bool atOnce,
                                    std::function<void()> done);

 private:
  void pressed();
  void twist();

  const NewPlayerShop& m_shop;
  const int m_package;
  const std::function<void()> m_done;
  Ref<HostSvgaPlayer> m_machine;
  Ref<HostLabel> m_button;
  bool m_turns = false;
  Film m_film;
  Lifetime m_life;
};

// The gifts that came out of the machine: the user may buy them, or turn it again.
class KXWolfRoomGiftBagBuyV2Popup {
 public:
  KXWolfRoomGiftBagBuyV2Popup(HostView& body, PopoverContainerView& sheet, const NewPlayerShop& shop,
                              const Value& drawn, const Cell<bool>& isBought, std::function<void()> again,
                              Taken bought);

 private:
  void buy();

  const NewPlayerShop& m_shop;
  PopoverContainerView& m_sheet;
  const Value m_drawn;
  const Taken m_bought;
  CoinPurse m_purse;
  Binder m_binder;
  Lifetime m_life;
};

}  // namespace kx
