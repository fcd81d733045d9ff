#pragma once
#include "game_hall/core/widgets/AvatarView.h"
#include "game_hall/rooms/RowCell.h"
#include "platform/time/Lifetime.h"
#include "platform/time/Loop.h"
#include "platform/views/HostLabel.h"

namespace kx::hall {

// People who call others into their rooms, one after another.
class PromotionBroadcastPresent final : public RowCell {
 public:
  PromotionBroadcastPresent(HostView& cell, const ListPlace& place);
  void fillData(const Value& row) override;
  void willAppear(const Value&) override {
    m_isInSight = true;
    resumeTimer();
  }
  void didDisappear() override {
    m_isInSight = false;
    m_timer.stop();
  }

 private:
  // What moves when the next one comes.
  struct Lines {
    Ref<AvatarView> avatar;
    Ref<HostLabel> message;
    Ref<HostView> name;  // with the mark of a call
  };
  Lines addLines(const Value& item);
  void resumeTimer();
  void next();

  HallContext& m_hall;
  Value m_list;
  int m_at = 0;
  bool m_isInSight = false;
  Ref<HostView> m_card, m_messages, m_names;  // the last two are windows in which lines move up
  Lines m_shown;
  HostTimer m_timer;
  Lifetime m_life;
};

}  // namespace kx::hall
