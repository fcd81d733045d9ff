#pragma once
#include <functional>
#include <optional>
#include <string>

#include "game_room/core/media/KXWolfRoomVideoLivePreviewUtils.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostView.h"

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
  void previewVideo();

  RoomContext& m_room;
  const PreviewProcess m_preview;
  Owned<HostView> m_menu;
  Ref<HostImageView> m_micIcon, m_cameraIcon;
  std::optional<bool> m_audio;  // as the buttons show it
  double m_audioChanged = 0;    // when, unless by his own tap
  Lifetime m_life;
};

}  // namespace kx::room
