#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::room {

class RoomContext;

// One short animation, shown and hidden on demand. It plays once and goes, or stays until it is dismissed. A source
// that can't be read ends it like any other end. Animations with names and pictures of their own play in a
// HostSvgaPlayer.
class KXWolfRoomCpnSVGAView {
 public:
  enum Time : bool { Endless, Once };
  KXWolfRoomCpnSVGAView(RoomContext& room, HostView& parent, Size size, Time time);

  HostSvgaPlayer& playView() const { return *m_player; }  // to be placed, sized or looped; centred by default
  void onEnd(std::function<void()> handler) { m_onEnd = std::move(handler); }

  // Does nothing while it shows. It joins the parent, unless the owner has put it elsewhere.
  void show(std::string_view url);
  void stopSvgaAnimation();  // and stays where it is
  void dismiss();
  bool isShowing() const { return m_isShowing; }

 private:
  const Ref<HostView> m_parent;
  Owned<HostSvgaPlayer> m_player;
  bool m_isShowing = false;
  std::function<void()> m_onEnd;
  Lifetime m_life;
};

// Texts (type 1) and pictures (type 2) that a push wants inside an animation.
void fillSvga(HostSvgaPlayer& player, const Value& params);

}  // namespace kx::room
