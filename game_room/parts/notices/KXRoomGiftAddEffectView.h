#pragma once
#include <array>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "foundation/question/Sale.h"
#include "foundation/widgets/Countdown.h"
#include "game_room/core/widgets/KXWolfRoomCircleProgressView.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/TapCount.h"

namespace kx::room {

class RoomContext;
struct PaidGift;

// What the phone remembers of the panel.
inline constexpr std::string_view SweetPanelState = "KX_WOLF_SWEET_SHOW_STATE", SweetPanelShown = "1",
                                  SweetPanelClosed = "2";

// A floating panel with two gifts that one tap sends to somebody. It slides in from the right and leaves there when its
// time is over or its user closes it.
class KXRoomGiftAddEffectView {
 public:
  KXRoomGiftAddEffectView(RoomContext& room, HostView& layer, std::function<void()> closed);

  void updateData(const Value& gifts, const std::string& receiver);  // without gifts it closes at once
  void hideGiftView();
  bool isLeaving() const { return m_isLeaving; }

 private:
  struct Gift {
    Ref<HostView> button;
    Ref<HostImageView> picture;
    Ref<KXWolfRoomCircleProgressView> ring;
    Value id;
    double price = 0;
    std::optional<Sale> sale;
    std::optional<TapCount> sent;  // it can be given again, long before the room hears of the first
    Owned<HostView> question;
    Lifetime offer;  // ends when another gift takes its place
  };
  void addGift(HostView& panel, int number);
  void countDown(int seconds);
  void send(Gift& gift);
  void pay(Gift& gift, const PaidGift& paid, const Sale::Ended& ended);
  void withdraw(Gift& gift);

  RoomContext& m_room;
  const std::function<void()> m_closed;
  Owned<HostView> m_panel;
  std::array<Gift, 2> m_gifts;
  std::string m_receiver;
  bool m_isLeaving = false;
  Countdown m_countdown;
  Lifetime m_life;
};

}  // namespace kx::room
