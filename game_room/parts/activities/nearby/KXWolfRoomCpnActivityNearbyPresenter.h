#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "foundation/sheet/PopoverContainerView.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// Brings people who are new in the neighbourhood back: a gift waits in the hall, and who has fetched it checks in day
// by day. The hall knows how far the user is through what both keep on the phone.
class KXWolfRoomCpnActivityNearbyPresenter {
 public:
  explicit KXWolfRoomCpnActivityNearbyPresenter(RoomContext& room);

 private:
  void taskHandler(const Value& task);
  void showEntry(const Value& task) const;
  void giftWaits(const Value& task);
  void taskCompleted(const Value& task);
  void showGift(const std::string& title, const std::string& button, const std::string& line, const Value& task,
                std::function<void()> closed);
  void showPopupTaskGuide();
  void beginCheckIn(const Value& task);
  void showPopupLogin(const Value& task);
  void checkIn(const Value& task, bool follows);
  void showPopupLoginReward(const Value& task);
  void showReward(const Value& days);

  bool isMarked(std::string_view key) const;
  void keep(std::string_view key, const std::string& text);

  RoomContext& m_room;
  Ref<PopoverContainerView> m_login;
  Lifetime m_life;
};

}  // namespace kx::room
