#pragma once
#include <functional>
#include <memory>

#include "platform/time/Lifetime.h"

namespace kx {
class HostAlert;
}

namespace kx::room {

class KXWolfRoomSoundManager;
class RoomContext;

// The steps that open the own camera: users with a proved identity see themselves first, while a countdown runs.
class KXWolfRoomVideoLivePreviewUtils {
 public:
  // Each handler may be empty.
  struct Preview {
    std::function<void()> open;      // just before it opens
    std::function<void()> countEnd;  // the countdown has ended: the others may see the user now
    std::function<void()> cancel;
  };

  // `mayBeSeen` is asked before the camera opens, and again before the others see it: the user may have lost his seat
  // while he was asked for a permission, or while the countdown ran.
  KXWolfRoomVideoLivePreviewUtils(RoomContext& room, KXWolfRoomSoundManager& sound, std::function<bool()> mayBeSeen);
  ~KXWolfRoomVideoLivePreviewUtils();

  // Nothing opens when the owner has gone meanwhile.
  void openVideoLivePreviewProcess(const LifeSign& owner, Preview preview);

 private:
  void askForIdentity();
  void showPreviewView(const LifeSign& owner, const Preview& preview);

  RoomContext& m_room;
  KXWolfRoomSoundManager& m_sound;
  const std::function<bool()> m_mayBeSeen;
  std::unique_ptr<HostAlert> m_question;
  Lifetime m_life;
};

}  // namespace kx::room
