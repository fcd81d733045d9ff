#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "game_room/parts/card/MiniCardPage.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostActionSheet.h"
#include "platform/views/HostAlert.h"

namespace kx::room {

enum class ManageItem : std::uint8_t { InviteGuest, Manager, Kick, Block };
std::vector<ManageItem> manageItems(int subtype, bool playsGame);

// What owner and managers may do with the user of a card.
class KXWolfMiniCardManageMenusView {
 public:
  // A change of the user's role is kept in `card`.
  KXWolfMiniCardManageMenusView(const MiniCardPage& in, MiniCardData& card, std::function<void()> removeCard);
  void show();

 private:
  void chosen(ManageItem item, bool isManager);
  void changeManager(bool appoints);
  void invite();
  void sendInvitation();
  void confirm(const std::string& message, std::function<void()> action);
  void remove(const Operation& operation, const Value& fields, std::string_view done);

  const MiniCardPage& m_in;
  MiniCardData& m_card;
  const std::function<void()> m_removeCard;
  HostActionSheet m_sheet;
  std::unique_ptr<HostAlert> m_question;
  Lifetime m_life;
};

}  // namespace kx::room
