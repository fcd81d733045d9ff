#pragma once
#include "game_hall/pages/mall/Goods.h"
#include "platform/views/HostImageView.h"

namespace kx::hall {

class HallContext;
struct MallActions;

// What a task pays: a list of several rewards, or one.
Value rewardOf(const Value& task);

// One task: how far the user is, what it pays, and a button that leads to it or fetches the reward.
class KXWolfScoreTaskListCell {
 public:
  static constexpr double Height = 88;
  KXWolfScoreTaskListCell(HostView& cell, HallContext& hall, const MallActions& actions);
  void updateInfo(const Value& task);

 private:
  void showRewards();
  void press() const;
  void hint() const;

  HallContext& m_hall;
  const MallActions& m_actions;
  Value m_task;
  Ref<HostImageView> m_icon;
  Ref<HostLabel> m_name, m_progress, m_button, m_status;
  Ref<HostView> m_fill;
  Ref<HostLinearLayout> m_rewards;
};

}  // namespace kx::hall
