#pragma once
#include <functional>
#include <string>

#include "platform/views/HostImageView.h"

namespace kx {
class PageHost;
}  // namespace kx

// Buttons for microphone and camera that modes place over their seats.
namespace kx::room {

// Addresses of a mode's own pictures.
struct MediaButtonImages {
  std::string FrameBg;  // the button behind its icon
  std::string OpenSound, CloseSound, OpenVideo, CloseVideo;
};

// A wide button to talk as long as it is held.
class ModelCommonBaseMediaTouchButton : public Chained<ModelCommonBaseMediaTouchButton, HostView> {
 public:
  explicit ModelCommonBaseMediaTouchButton(MediaButtonImages images);
  ModelCommonBaseMediaTouchButton& listenerSoundClick(std::function<void(bool isPressed)> listener);
  void setSoundButtonShow(bool shown) { m_button->hidden(!shown); }
  void setSoundImage(bool open) { m_icon->image(open ? m_images.OpenSound : m_images.CloseSound); }

 private:
  const MediaButtonImages m_images;
  Ref<HostView> m_button;
  Ref<HostImageView> m_frame, m_icon;
};

// Two round buttons side by side in the lower part of an area of this height; one alone takes the middle.
class ModelCommonSoundVideoButtons : public Chained<ModelCommonSoundVideoButtons, HostView> {
 public:
  ModelCommonSoundVideoButtons(PageHost& page, double areaHeight, MediaButtonImages images);
  ModelCommonSoundVideoButtons& listenerSoundClick(std::function<void()> listener) {
    return listen(m_sound, std::move(listener));
  }
  ModelCommonSoundVideoButtons& listenerVideoClick(std::function<void()> listener) {
    return listen(m_video, std::move(listener));
  }
  void setSoundButtonShow(bool shown) { m_sound.view->gone(!shown); }
  void setVideoButtonShow(bool shown) { m_video.view->gone(!shown); }
  void setSoundImage(bool open) { m_sound.icon->image(open ? m_images.OpenSound : m_images.CloseSound); }
  void setVideoImage(bool open) { m_video.icon->image(open ? m_images.OpenVideo : m_images.CloseVideo); }

 private:
  struct Button {
    Ref<HostView> view;
    Ref<HostImageView> icon;
  };
  Button addButton(HostView& row) const;
  ModelCommonSoundVideoButtons& listen(const Button& button, std::function<void()> listener);

  PageHost& m_page;
  const MediaButtonImages m_images;
  Button m_sound, m_video;
};

}  // namespace kx::room
