#pragma once
#include <string_view>

#include "foundation/ranks/PlaceMark.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

// What lists about billiards are made of.
namespace kx::room {

class RoomContext;

HostLabel& addBlueButton(HostView& to, std::string_view text);

// How often somebody has won. Whom the user doesn't follow yet he can follow here.
class GameRankItemView {
 public:
  using Followed = std::function<void(const Value& entry)>;
  GameRankItemView(HostView& cell, RoomContext& room, Followed followed = {}, double nameWidth = 170);
  void fillData(const Value& entry);

 protected:
  Ref<HostLabel> m_name, m_wins, m_words, m_follow;

 private:
  void requestFocusUser();

  RoomContext& m_room;
  const Followed m_followed;
  Value m_entry;
  PlaceMark m_place;
  Ref<HostImageView> m_avatar;
  Lifetime m_life;
};

// A game that the user has played.
class GameScoreItemView {
 public:
  GameScoreItemView(HostView& cell, RoomContext& room);
  void fillData(const Value& entry);

 protected:
  Ref<HostLabel> m_text, m_date, m_status, m_score;

 private:
  HostImageView& addPlayer(HostView& cell, double left, std::string_view idKey);

  RoomContext& m_room;
  Value m_entry;
  Ref<HostImageView> m_other, m_avatar;
};

}  // namespace kx::room
