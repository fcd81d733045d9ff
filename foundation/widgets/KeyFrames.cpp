/*
 * Plays tables of frames on several views against one clock. play notes the start, and each tick
 * has show ask lookAt for every track's look at that moment and apply the values it holds. m_film
 * ties the ticks and the end callback together, so restarting it in stop or in a new play ends
 * both. Shorter tracks rest on their last frame until the longest is over.
 */
#include "foundation/widgets/KeyFrames.h"

#include <algorithm>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/views/Animator.h"

namespace kx {
namespace {

using Part = std::optional<double> KeyFrame::*;
constexpr Part Parts[] = {&KeyFrame::scale, &KeyFrame::alpha,   &KeyFrame::x,
                          &KeyFrame::y,     &KeyFrame::degrees, &KeyFrame::tall};

}  // namespace

double lengthOf(std::span<const KeyFrame> frames) {
  double milliseconds = 0;
  for (const KeyFrame& frame : frames) milliseconds += frame.milliseconds;
  return milliseconds / 1000;
}

KeyFrame lookAt(std::span<const KeyFrame> frames, double seconds) {
  if (frames.empty()) return {};
  double left = seconds * 1000;
  std::size_t next = 1;
  // With frames of 0, 200 and 300 ms, 0.35 s leaves 150 ms towards the third, so way is 0.5.
  // Frames of 0 ms are stepped over by >=, which also keeps the division below from meeting zero.
  for (; next < frames.size() && left >= frames[next].milliseconds; ++next) left -= frames[next].milliseconds;
  KeyFrame look = frames[next - 1];
  if (next == frames.size()) return look;
  const double way = left / frames[next].milliseconds;
  for (const Part part : Parts) {
    // A value moves only if both frames have it; otherwise the earlier frame's state holds until
    // the next is reached.
    if (look.*part && frames[next].*part) look.*part = *(look.*part) + (*(frames[next].*part) - *(look.*part)) * way;
  }
  return look;
}

void KeyFramePlayer::show(double seconds) const {
  for (const Track& track : m_tracks) {
    const KeyFrame look = lookAt(track.frames, seconds);
    HostView& view = *track.view;
    if (look.scale || look.tall) view.scale(look.scale.value_or(1), look.scale.value_or(1) * look.tall.value_or(1));
    if (look.alpha) view.alpha(*look.alpha);
    if (look.degrees) view.rotate(*look.degrees);
    // A lone x or y sets the other shift to 0.
    if (look.x || look.y) view.shift({look.x.value_or(0), look.y.value_or(0)});
  }
}

void KeyFramePlayer::play(std::function<void()> end) {
  m_film.restart();
  m_isPlaying = true;
  m_begun = m_page.now();
  double length = 0;
  for (const Track& track : m_tracks) length = std::max(length, lengthOf(track.frames));
  show(0);
  m_page.host().animator.eachFrame(m_film, [this](double now) {
    show(now - m_begun);
    return Animator::Ornament;
  });
  m_page.after(length, m_film, [this, length, end = std::move(end)] {
    stop();
    // The last tick may fall short of the end, so the final look is set outright.
    show(length);
    if (const auto then = end) then();
  });
}

void KeyFramePlayer::stop() {
  m_film.restart();
  m_isPlaying = false;
}

}  // namespace kx
