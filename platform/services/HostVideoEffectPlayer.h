#pragma once
#include <functional>
#include <string>

#include "platform/services/HostVideoPlayer.h"

namespace kx {

// A short film over the page, such as a gift's. `host.makeVideoEffect()` gives one that plays a file;
// `host.makeEffectView()` one that reads what to play from a JSON text and leaves its parent at the end.
class HostVideoEffectPlayer : public Chained<HostVideoEffectPlayer, HostVideoPlayer> {
 public:
  HostVideoEffectPlayer(std::unique_ptr<MediaPlayer> player, bool leavesAtEnd);

  // A path, or for the second kind {"url": ...}.
  void play(const std::string& source);

  Slot<> onStart;
  Slot<> onFinish;  // one of these two comes for every play
  Slot<int, std::string> onError;

 private:
  void ended(bool finished, const std::string& why);
  bool m_leavesAtEnd;
  int m_plays = 0;  // plays whose end is still to come
  Lifetime m_ownLife;
};

}  // namespace kx
