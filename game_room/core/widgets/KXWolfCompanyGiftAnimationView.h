#pragma once
#include <functional>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/time/Loop.h"
#include "platform/views/HostCanvasView.h"
#include "platform/views/HostImageView.h"

namespace kx::room {

class RoomContext;

struct GiftRing {  // in degrees: 0 at three o'clock, growing clockwise
  double startAngle = -90, endAngle = 270;
};

// A gift that waits on a seat to be sent: its picture pulses in a ring that empties. Once it is sent, the badge turns
// over and shows its sender.
class KXWolfCompanyGiftAnimationView : public Chained<KXWolfCompanyGiftAnimationView, HostView> {
 public:
  KXWolfCompanyGiftAnimationView(RoomContext& room, double diameter, std::string_view gift, std::string_view head,
                                 GiftRing ring = {});

  void setProgress(double progress);  // from 0, a whole ring, to 1
  // Empties the ring by a sixtieth each second. The first sixtieth is gone at the start, so `end` comes after 59
  // seconds.
  void startCountdown(const LifeSign& owner, std::function<void()> end);

  void updateHeadView(std::string_view avatar);
  void showRotatingAnimation(const LifeSign& owner, std::function<void()> end);  // once

 private:
  void drawRing(Painter& painter, Rect box) const;

  RoomContext& m_room;
  const GiftRing m_ring;
  Ref<HostView> m_giftSide, m_headSide;
  Ref<HostCanvasView> m_canvas;
  Ref<HostImageView> m_head;
  double m_progress = 0;
  bool m_hasTurned = false;
  int m_sixtieths = 1;
  HostTimer m_countdown;
  Lifetime m_life;
};

}  // namespace kx::room
