#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "platform/services/Slot.h"

namespace kx {

class Picture;

enum class MediaKind : std::uint8_t { Sound, Video, VideoEffect };

// Plays one source at a time: a file, a "file://" path of the app's folder, or an address.
//
// Every `play` reports exactly one end, on a later turn: true when it ran out; false when it could not be played, was
// stopped or gave way to another source. Queues of effects wait for that end.
class MediaPlayer {
 public:
  static constexpr int Forever = 0;
  enum Status : std::uint8_t { Started = 1, Resumed = 2, Paused = 3, Stopped = 4, Completed = 5, Failed = 6 };
  virtual ~MediaPlayer() = default;

  virtual void play(const std::string& source) = 0;
  virtual void pause() = 0;
  virtual void resume() = 0;
  virtual void stop() = 0;
  virtual void mute(bool mute) = 0;
  virtual void volume(double volume) = 0;  // 0 to 1; 1 by default
  virtual void loops(int runs) = 0;        // 1 by default
  // The picture to show; nothing for sound, and before the first frame. `onFrame` is called when it has changed.
  virtual std::shared_ptr<Picture> frame() const { return nullptr; }

  Slot<Status> onStatus;
  Slot<double, double> onProgress;  // seconds played, and in all
  Slot<bool, std::string> onEnd;    // whether it ran out, and what was wrong
  Slot<> onFrame;
};

}  // namespace kx
