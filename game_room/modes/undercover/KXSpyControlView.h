#pragma once
#include <functional>
#include <optional>

#include "platform/views/HostLabel.h"

namespace kx {
class PageHost;
}

namespace kx::room {

enum class KXSpyControlButtonStyle : std::uint8_t { HostStart = 1, HostCantStart, Ready, CancelReady, Skip };

// The two buttons in the middle of the table: one that moves the game on, and one to talk with as long as it is held.
class KXSpyControlView {
 public:
  KXSpyControlView(PageHost& page, HostView& board);

  void updateControlButton(KXSpyControlButtonStyle style);
  void setControlBtnCallBack(std::function<void(KXSpyControlButtonStyle style)> callback) {
    m_control = std::move(callback);
  }
  void setLocalSpeakCallBack(std::function<void()> callback) { m_speak = std::move(callback); }
  void hideControlButtons(bool hide);  // a hold ends with it
  bool isHeld() const { return m_isHeld; }

 private:
  HostLabel& addButton();
  void hold(bool isHeld);

  PageHost& m_page;
  Ref<HostView> m_content;
  Ref<HostLabel> m_button, m_talk;
  std::optional<KXSpyControlButtonStyle> m_style;
  bool m_isHeld = false;
  std::function<void(KXSpyControlButtonStyle)> m_control;
  std::function<void()> m_speak;  // `isHeld` has changed
};

}  // namespace kx::room
