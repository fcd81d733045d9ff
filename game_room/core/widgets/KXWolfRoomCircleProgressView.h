#pragma once
#include "platform/views/HostView.h"

namespace kx::room {

// A part of some time as a sector of a disc: over the picture of the user whose turn it is, or over a gift that waits.
// The owner sets the part, usually once a second.
class KXWolfRoomCircleProgressView : public Chained<KXWolfRoomCircleProgressView, HostView> {
 public:
  // One edge of the sector rests at `startAngle`: in degrees, 0 at three o'clock, growing clockwise.
  explicit KXWolfRoomCircleProgressView(double diameter, Color color = {119, 255, 250}, double startAngle = 90);

  void setProgress(double progress);  // from 0, nothing, to 1, the whole disc
  void clearProgress() { setProgress(0); }

 protected:
  void drawContent(Painter& painter, Rect box) const override;

 private:
  const Color m_color;
  const double m_startAngle;
  double m_progress = 0;
};

}  // namespace kx::room
