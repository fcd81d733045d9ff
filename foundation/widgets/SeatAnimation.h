#pragma once
#include <array>
#include <cstdint>

#include "foundation/widgets/KeyFrames.h"

namespace kx {

// A film of small views on a seat: the ripple of a voice, hearts, sparkles. Hidden unless it plays.
class SeatAnimation {
 public:
  enum Cycles : std::uint8_t { WhileShown, Once };  // once: it hides itself at the end
  SeatAnimation(PageHost& page, HostView& parent, Size size, Cycles cycles);

  HostView& contentView() const { return *m_view; }  // holds the views of the film; to be placed
  void add(HostView& view, std::span<const KeyFrame> frames) { m_film.add(Ref<HostView>(view), frames); }

  void show(bool shown);
  bool isShown() const { return m_isShown; }
  void hiddenContentView();  // at once, also while the window is away
  // Call it when the room's window comes or goes: while it is away, `show` does nothing.
  void updateViewAppearStatus(bool appears) { m_appears = appears; }

 private:
  void play();

  Owned<HostView> m_view;
  const Cycles m_cycles;
  KeyFramePlayer m_film;
  bool m_isShown = false, m_appears = true;
  Lifetime m_life;
};

// Converts frames whose places count from the corner of a box, at twice their size: films shift views from its middle.
template <std::size_t N>
constexpr std::array<KeyFrame, N> fromCorner(Size box, std::array<KeyFrame, N> frames) {
  for (KeyFrame& frame : frames) {
    if (frame.x) frame.x = *frame.x / 2 - box.width / 2;
    if (frame.y) frame.y = *frame.y / 2 - box.height / 2;
  }
  return frames;
}

}  // namespace kx
