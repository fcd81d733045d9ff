#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "game_room/core/defs/GameType.h"
#include "platform/time/Lifetime.h"

namespace kx::room {

class RoomContext;
enum class menuSetItem : std::int64_t;
struct PanelItem;
struct PanelState;

// What the items of the "more" panel do. Switches change their look when the server has agreed.
class PanelTouches {
 public:
  struct Panel {
    std::function<void()> close, refresh;
  };
  PanelTouches(RoomContext& room, PanelState& state, Panel panel)
      : m_room(room), m_state(state), m_panel(std::move(panel)) {}

  void opened();
  void dealItemClickFunction(const PanelItem& item);
  void addressesCame();  // a touch may have waited for its own
  void dealInteractionToolsItem(const PanelItem& tool);

 private:
  void handleConfigEntranceClick(const PanelItem& entrance);
  void dealWithCommonClick(const PanelItem& item);
  void openTool(const PanelItem& entrance);
  void open(const std::string& gotoText) const;

  void flip(std::string_view localSwitch);
  void switchEffects();
  void switchFlush();
  void switchDriveEffect();
  void switchOralRed();

  void minimise();
  void summonClan();
  void openRoomSetView();
  void openRoomBgSetView();
  void openWolfBaby();
  void openHunterLevel();
  void openClaw();
  void changeGame(GameType game);

  RoomContext& m_room;
  PanelState& m_state;
  const Panel m_panel;
  std::optional<menuSetItem> m_waits;
  Lifetime m_opening;  // of the panel: a late answer closes no other than the one it was asked from
  Lifetime m_sheet;    // that is on its way; a later tap wants another
  Lifetime m_flush;    // the answer to the last tap counts
  Lifetime m_life;
};

}  // namespace kx::room
