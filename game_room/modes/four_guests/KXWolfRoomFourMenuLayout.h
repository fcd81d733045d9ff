#pragma once
#include <functional>
#include <memory>
#include <string_view>
#include <utility>

#include "game_room/modes/ModeServices.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostLinearLayout.h"

namespace kx {
class HostAlert;
}

namespace kx::room {

struct KXWolfRoomModeFourDataPool;

// The buttons below the seats. Everybody may read the rules; the host also leads the room with them.
class KXWolfRoomFourMenuLayout {
 public:
  KXWolfRoomFourMenuLayout(const ModeServices& services, const KXWolfRoomModeFourDataPool& pool, HostView& board);
  ~KXWolfRoomFourMenuLayout();

  void fillData();  // for whoever the own user is now

 private:
  void openRules(const HostView& button);
  void showAllSettingMenu(const HostView& button);
  void showSwitchModeViews(const HostView& button);
  void endPluginGame(const HostView& button);
  void showAllGame(const HostView& button);
  void ask(std::string_view question, std::function<void()> confirmed);

  const ModeServices& m_services;
  const KXWolfRoomModeFourDataPool& m_pool;
  const Owned<HostLinearLayout> m_row;
  std::pair<int, int> m_shown{-1, 0};  // for whom the buttons are, and beside which game
  std::unique_ptr<HostAlert> m_question;
  Lifetime m_life;
};

}  // namespace kx::room
