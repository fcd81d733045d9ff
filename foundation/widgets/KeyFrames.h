#pragma once
#include <functional>
#include <optional>
#include <span>
#include <vector>

#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"

namespace kx {

class PageHost;

// How a view looks at one moment of a film that is drawn by tables: what is left out stays as it is.
struct KeyFrame {
  double milliseconds = 0;  // since the frame before; 0 jumps
  std::optional<double> scale, alpha, x, y, degrees;
  std::optional<double> tall;  // scales the height alone
};

// The look after so many seconds: between two frames it changes evenly, after the last one it stays.
KeyFrame lookAt(std::span<const KeyFrame> frames, double seconds);
double lengthOf(std::span<const KeyFrame> frames);  // in seconds

// Moves several views by their tables, as one film.
class KeyFramePlayer {
 public:
  explicit KeyFramePlayer(PageHost& page) : m_page(page) {}

  void add(Ref<HostView> view, std::span<const KeyFrame> frames) { m_tracks.push_back({std::move(view), frames}); }
  // From the beginning; `end` runs after the longest table. The views stay as in their last frames.
  void play(std::function<void()> end);
  void stop();  // where it is
  bool isPlaying() const { return m_isPlaying; }

 private:
  struct Track {
    Ref<HostView> view;
    std::span<const KeyFrame> frames;
  };
  void show(double seconds) const;

  PageHost& m_page;
  std::vector<Track> m_tracks;
  double m_begun = 0;
  bool m_isPlaying = false;
  Lifetime m_film;
};

}  // namespace kx
