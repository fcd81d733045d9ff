#pragma once
#include <functional>
#include <optional>
#include <string>

#include "game_room/core/media/KXWolfRoomVideoLivePreviewUtils.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostView.h"

namespace kx {
struct Operation;
}

namespace kx::room {

class RoomContext;

// The own microphone and camera. The dock's button switches the microphone at once, or opens a small panel with both
// for those who play in a mode with video.
class KXWolfRoomCpnVideoAudioMenuView {
 public:
  // Shows the user what the others will see, before they do.
  using PreviewProcess = std::function<void(const LifeSign& owner, KXWolfRoomVideoLivePreviewUtils::Preview preview)>;
  KXWolfRoomCpnVideoAudioMenuView(RoomContext& room, PreviewProcess preview);

 private:
  bool hasVideo() const;
  // Whether it is on; nothing when the user can't switch it.
  std::optional<bool> audioState() const;
  std::optional<bool> videoState() const;

  void onAudioButtonClick(Point at);
  void showMenu(Point at);
  void removeMenu() { m_menu.reset(); }
  void refreshMicStatus();

  void audioClickHandle();
  void videoClickHandle();
  void switchVideo(bool on);
  void showCamera(bool on);
  void previewVideo();
  // `done` hears whether the server has agreed, unless another wish has followed.
  void send(const Operation& inRoom, const Operation& inSmallRoom, bool on, Lifetime& latest,
            std::function<void(bool agreed)> done);

  RoomContext& m_room;
  const PreviewProcess m_preview;
  RoomId m_parentRoomId;  // empty: this is no small room
  Owned<HostView> m_menu;
  Ref<HostImageView> m_micIcon, m_cameraIcon;
  Lifetime m_latestAudio, m_latestVideo, m_life;
};

}  // namespace kx::room
