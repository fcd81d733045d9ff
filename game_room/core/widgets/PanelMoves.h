#pragma once
#include <cstdint>
#include <functional>

#include "platform/time/Lifetime.h"

namespace kx {
class HostAnimation;
class HostView;
class PageHost;
}  // namespace kx

namespace kx::room {

// How the room's own panels come and go, where a whole sheet of `foundation/sheet` is too much. One movement runs at a
// time: another that is asked for meanwhile is dropped, and its `done` is never called.
class PanelMoves {
 public:
  using Done = std::function<void(bool in)>;
  explicit PanelMoves(PageHost& page) : m_page(page) {}

  void bottomWithUpAnimation(HostView& sheet, bool in, Done done = {});  // from below the lower edge
  void centerEnterAnimation(HostView& card, bool in, Done done = {});    // pops up in its place

  // One page of a panel goes to the side while another comes from there.
  enum class Slide : std::uint8_t { InFromRight, OutToLeft, InFromLeft, OutToRight };
  void playSlideOutAnimation_RightToLeft(HostView& panel, Slide slide, std::function<void()> done = {});

 private:
  void start(HostAnimation move, bool in, Done done);

  PageHost& m_page;
  bool m_moving = false, m_sliding = false;
  Lifetime m_life;
};

}  // namespace kx::room
