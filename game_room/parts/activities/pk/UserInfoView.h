#pragma once
#include <string>

#include "game_room/core/widgets/KXWolfRoomCircleProgressView.h"
#include "game_room/parts/activities/pk/stageViews.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::room {

// One of the two who play: the first at the upper left, the other at the lower right, like an image in a mirror.
class UserInfoView {
 public:
  enum Side : std::uint8_t { Ours = 1, Theirs = 2 };
  UserInfoView(HostView& area, Side side, const PKStageContext& in);
  void loadData(const Value& player);

 private:
  void place(HostView& view, double across, double down) const;
  HostLinearLayout& addRow(HostView& to, double down, std::string_view title, Ref<HostLabel>& value);
  void addHead();
  void addBlood();
  void useBlood(const Value& prop);
  void useSmoke(const Value& prop);
  std::string countdown(const char* prop) const { return prop + std::to_string(int(m_side)); }

  RoomContext& m_room;
  PKCountdowns& m_countdowns;
  const Side m_side;
  Ref<HostView> m_view;
  UserId m_kanuid;
  Ref<HostImageView> m_avatar, m_mvp;
  Ref<HostLabel> m_name, m_streak, m_score, m_addition;
  Ref<HostView> m_bonus;
  Ref<KXWolfRoomCircleProgressView> m_blood;
  Ref<HostSvgaPlayer> m_smoke;
  Lifetime m_life;
};

}  // namespace kx::room
