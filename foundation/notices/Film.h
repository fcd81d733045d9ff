#pragma once
#include <functional>
#include <string_view>

#include "platform/services/HostVideoEffectPlayer.h"
#include "platform/time/Lifetime.h"

namespace kx {

class FilePreLoadUtil;
class PageHost;

// A short film above what a view holds already. It is fetched once, then played from the phone, and goes with its
// owner.
class Film {
 public:
  Film(PageHost& page, FilePreLoadUtil& files, HostView& over, Rect place);

  // `end` comes once, never from within: with false when there was nothing to see, as on phones that play no films.
  void play(std::string_view address, std::function<void(bool seen)> end = {}, std::function<void()> begin = {});
  void placeAt(Rect place);
  bool isPlaying() const { return m_isPlaying; }

 private:
  PageHost& m_page;
  FilePreLoadUtil& m_files;
  Owned<HostVideoEffectPlayer> m_player;
  bool m_isPlaying = false;
  Lifetime m_life;
};

// Films of the whole page are 9 by 16, and as wide as the screen: in its middle, or with the same lower edge.
Rect filmInMiddle(const PageHost& page);
Rect filmAtBottom(const PageHost& page);

}  // namespace kx
