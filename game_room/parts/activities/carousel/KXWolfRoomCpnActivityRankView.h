#pragma once
#include "game_room/parts/activities/carousel/carouselItems.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

// The contest between rooms: the running match with both scores, or this room's place at the end.
class KXWolfRoomCpnActivityRankView final : public CarouselItem {
 public:
  KXWolfRoomCpnActivityRankView(HostView& page, CarouselJump jump);
  void updateUI(const Value& entry) override;
  void onTick(const Value& entry) override;

 private:
  struct Side {
    Ref<HostLabel> name, score;
    Ref<HostImageView> cover, crown;
  };
  Side addSide(bool left);
  static void show(const Side& side, const Value& room, const Value& score, bool leads);

  const CarouselJump m_jump;
  Ref<HostImageView> m_picture;
  Ref<HostView> m_match, m_opponent;
  Ref<HostLabel> m_stage, m_clock, m_finalRank;
  Side m_self, m_target;
};

}  // namespace kx::room
