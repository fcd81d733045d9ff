#pragma once
#include <functional>
#include <optional>

#include "game_room/parts/activities/pk/UserPKDefine.h"
#include "platform/values/Value.h"
#include "platform/views/HostListAdapter.h"

namespace kx::room {

class RoomContext;

// What the panel shows at one stage.
class PKStageView {
 public:
  virtual ~PKStageView() = default;
  virtual void bindModel(const Value& record) {}
};

// The small panel of the contest. It follows every stage, also while it is closed.
class UserPKContainerView {
 public:
  UserPKContainerView(RoomContext& room, PKActions actions, std::function<void()> openMainPage);

  void open();
  void close() { m_panel->removeFromParent(); }
  bool isOpen() const { return m_panel->parent() != nullptr; }
  bool isAt(PKStages stage) const { return m_stage == stage; }

  // Anew only where the stage asks for it, or `isClear` does.
  void exchangeStage(int stage, bool isClear = false);
  void bindModel(const Value& record);

 private:
  RoomContext& m_room;
  const PKActions m_actions;
  PKCountdowns m_countdowns;
  std::optional<int> m_stage;
  Owned<HostView> m_panel;
  Ref<HostView> m_area;
  std::shared_ptr<PKStageView> m_view;
};

}  // namespace kx::room
