/*
 * Builds the row of round buttons under the seats and carries out what they ask for. fillData()
 * picks the buttons by the own user's role and the running game, and leaves the row alone when
 * neither has changed. The rules open as a web page and the other choices in menus above the
 * button, while a change of mode and the start or end of a game pass through ask() before anything
 * happens.
 */
#include "game_room/modes/four_guests/KXWolfRoomFourMenuLayout.h"

#include <string>
#include <utility>
#include <vector>

#include "foundation/page/Gotos.h"
#include "foundation/page/PageParams.h"
#include "foundation/widgets/safeClick.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/ModeRows.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/serviceAddress.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/modes/four_guests/KXWolfRoomModeFourDataPool.h"
#include "game_room/modes/four_guests/menusAbove.h"
#include "game_room/parts/seats/KXWolfComponenFunctionMenuView.h"
#include "game_room/parts/seats/roomControl.h"
#include "game_room/parts/settings/changeRoomMode.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostAlert.h"
#include "platform/views/HostImageView.h"

namespace kx::room {
namespace {

constexpr double ButtonSide = 34, Gap = 8, AfterAnswer = 0.05;
constexpr int GAME_CROWN = 1;
constexpr std::string_view Rules = "common-rule-page/index.html?_bid=1003295&_wk=1&_ui=256&pageId=wolf_room_mode_four";

}  // namespace

// The row stays empty until the first fillData(). Services and pool are kept by reference and have
// to outlive the menu.
KXWolfRoomFourMenuLayout::KXWolfRoomFourMenuLayout(const ModeServices& services, const KXWolfRoomModeFourDataPool& pool,
                                                   HostView& board)
    : m_services(services),
      m_pool(pool),
      m_row(board.add<HostLinearLayout>().across().gap(Gap).height(ButtonSide).left(10).bottom(0)) {}
KXWolfRoomFourMenuLayout::~KXWolfRoomFourMenuLayout() = default;

void KXWolfRoomFourMenuLayout::fillData() {
  using Menu = KXWolfRoomFourMenuLayout;
  // The order counts: a button is shown when its value is not above the viewer's. A host beside a
  // running game sees all five, a host without one sees four, and anyone else sees the rules
  // alone.
  enum For : std::uint8_t { Everybody, Host, HostInGame };
  static constexpr struct {
    std::string_view icon;
    For whom;
    void (Menu::*act)(const HostView& button);
  } buttons[] = {{"help", Everybody, &Menu::openRules},
                 {"set", Host, &Menu::showAllSettingMenu},
                 {"change", Host, &Menu::showSwitchModeViews},
                 {"close", HostInGame, &Menu::endPluginGame},
                 {"game", Host, &Menu::showAllGame}};
  // The role is asked first, so a running game adds no button for those who do not host.
  const For viewer = !m_services.room.store().roles.checkSelfIsHost() ? Everybody
                     : m_pool.pluginGameCode > 0                      ? HostInGame
                                                                      : Host;
  // The game's code belongs to the key as well: from game 1 to game 2 the viewer stays HostInGame,
  // yet a question about game 1 has to go. m_shown starts with -1, which no viewer has, so the
  // first call builds the row.
  const std::pair<int, int> shown{viewer, m_pool.pluginGameCode};
  if (std::exchange(m_shown, shown) == shown) return;  // a finger may lie on a button
  m_question.reset();                                  // it was about another game, or for the host alone
  m_row->removeAll();
  for (const auto& each : buttons) {
    if (each.whom > viewer) continue;
    HostView& button = m_row->add<HostView>()
                           .size(ButtonSide, ButtonSide)
                           .corner(ButtonSide / 2)
                           .background(black(0.25))
                           .border(0.5, white(0.12));
    button.add<HostImageView>().image(each.icon).size(20, 20).center();
    button.onTap([this, &button, act = each.act] {
      safeClick(m_services.room.page(), button, 0.5);
      (this->*act)(button);
    });
  }
}

// The button is not needed here, but the table in fillData() wants one signature for all its
// actions.
void KXWolfRoomFourMenuLayout::openRules(const HostView&) {
  const RoomContext& room = m_services.room;
  const std::string& address = serviceAddress(room, room.settings().app);
  room.host().navigator.open(gotos::web(address + std::string(Rules), false));
}

void KXWolfRoomFourMenuLayout::showAllSettingMenu(const HostView& button) {
  RoomContext& room = m_services.room;
  showFunctionMenu(
      room, *m_services.menuContainerView, button, controlItems(room), m_life,
      [&room](menuItem item) { controlRoom(room, item); }, MenuPlace::AboveButton);
}

void KXWolfRoomFourMenuLayout::showSwitchModeViews(const HostView& button) {
  const bool isVideo = m_services.room.store().getGameMode() == GameType::FourMediaVideo;
  const GameType other = isVideo ? GameType::FourMediaAudio : GameType::FourMediaVideo;
  // `other` is copied when the strip opens, so the answer leads to the mode that was offered then.
  const auto change = [this, other] {
    ask("是否确认切换?", [this, other] { changeRoomMode(m_services.room, other, m_life, [] {}); });
  };
  showStripAbove(m_services.room, *m_services.menuContainerView, button,
                 {{isVideo ? "语音房" : "视频房", change, isVideo ? "four_audio" : "four_video"}}, m_life);
}

// A start changes nothing here. The row is rebuilt when the presenter learns the new code and
// calls fillData().
void KXWolfRoomFourMenuLayout::showAllGame(const HostView& button) {
  const auto start = [this] {
    ask("开启抢皇冠", [this] {
      m_services.room.api().call(op::pluginGameStart, {{"code", std::to_string(GAME_CROWN)}});
    });
  };
  showStripAbove(m_services.room, *m_services.menuContainerView, button, {{"抢皇冠", start, "four_crown"}}, m_life);
}

void KXWolfRoomFourMenuLayout::endPluginGame(const HostView&) {
  // The code is turned into text before the question appears. The answer thus ends the game that
  // was asked about, whatever the pool says by then.
  ask("关闭玩法", [this, code = std::to_string(m_pool.pluginGameCode)] {
    m_services.room.api().call(op::pluginGameEnd, {{"code", code}});
  });
}

// Runs `confirmed` 0.05 seconds after a yes, not within the tap itself. That wait hangs on m_life
// and not on the alert, so dropping m_question does not call back an answer already given.
void KXWolfRoomFourMenuLayout::ask(std::string_view question, std::function<void()> confirmed) {
  const auto soon = [this, confirmed = std::move(confirmed)] {
    m_services.room.page().after(AfterAnswer, m_life, confirmed);
  };
  // A new question replaces the one before, so there is one at most.
  m_question = std::make_unique<HostAlert>(m_services.room.page());
  m_question->title(question).button("确认", m_life, soon).button("取消").show();
}

}  // namespace kx::room
