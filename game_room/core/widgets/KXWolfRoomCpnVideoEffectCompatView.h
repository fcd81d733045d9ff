#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// One large effect: a film where there is one and the phone can play it, else an animation with its sound. Each effect
// reports one end.
class KXWolfRoomCpnVideoEffectCompatView {
 public:
  KXWolfRoomCpnVideoEffectCompatView(RoomContext& room, HostView& parent, Size size);

  HostView& getContentView() const { return *m_view; }  // to be placed; at the top by default
  void setEndCallback(std::function<void(bool success)> end) { m_end = std::move(end); }

  // Does nothing while an effect shows. A missing file ends at once and counts as a success, so that queues go on.
  void show(std::string_view videoPath, std::string_view svgaUrl, std::string_view soundUrl = "");
  bool isShowing() const { return m_isShowing; }
  void dismiss();  // for good; the end isn't reported

 private:
  void playFilm(std::string_view path);
  void playAnimation(std::string_view address);
  void end(bool success);

  RoomContext& m_room;
  Owned<HostView> m_view;
  bool m_isShowing = false;
  std::function<void(bool)> m_end;
  Lifetime m_life;
};

}  // namespace kx::room
