#pragma once
#include <memory>
#include <optional>
#include <string>

#include "game_room/core/events/GiftEvents.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx {
struct HostGiftPanel;
}

namespace kx::room {

class PrivilegeGifts;
class RoomContext;

// Opens the app's gift panel for somebody in the room, and tells it what each gift must say of the room. The panel
// itself lists the gifts and sends them.
class KXWolfComponentGift {
 public:
  KXWolfComponentGift(RoomContext& room, HostView& layer);
  ~KXWolfComponentGift();

  void showGiftPanel(const ShowGiftPanel& opening);
  void dismissGiftPanel();

 private:
  void showForUser(const ShowGiftAndProfilePanel& tapped);
  void showForDefault(ShowGiftPanel opening);
  bool isOpening() const;
  bool isShown() const;
  void makePanel(const ShowGiftPanel& opening);
  void answerPanel();
  Value sendParams();
  Value listParams() const;

  void willShow();
  void showAuctionBar();
  void showBalance() const;
  void updateCurrentOnMicUsers();
  void dismiss();

  RoomContext& m_room;
  const Ref<HostView> m_layer;
  ShowGiftPanel m_opening;  // the latest
  bool m_isMasked = false;  // the room behind it is dim
  std::optional<double> m_openedAt;
  Value m_ext = Value::map();
  Record m_roomParams;
  Value m_receivers;  // as the panel knows them
  std::shared_ptr<HostGiftPanel> m_panel;
  int m_listId = 0;  // of the panel
  Owned<HostView> m_mask, m_auctionBar;
  std::unique_ptr<PrivilegeGifts> m_privileges;
  Lifetime m_closing, m_life;
};

}  // namespace kx::room
