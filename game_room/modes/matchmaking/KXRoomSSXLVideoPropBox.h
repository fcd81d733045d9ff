#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/views/HostImageView.h"

namespace kx {
class PageHost;
}

namespace kx::room {

// The treasure on a guest's seat. A gift opens it for him; a tap on the closed box tells which.
class KXRoomSSXLVideoPropBox {
 public:
  KXRoomSSXLVideoPropBox(PageHost& page, HostView& seat, std::function<void()> tapped);

  void showStaticBoxAnimation(bool hasOpened);                // not while a tip or the opening plays
  void playGameStartTipAnimation();                           // what it takes to open it; then it stands there
  void playBoxAchievedTipAnimation(const std::string& icon);  // of what was in it
  void clearup();

 private:
  void showTip(std::string_view words, std::function<void()> then);
  void showBox(bool isOpen);
  void open(const std::string& icon);

  PageHost& m_page;
  const Ref<HostView> m_seat;
  const Ref<HostImageView> m_box;
  Owned<HostView> m_tip;
  bool m_plays = false, m_isOpen = false;
  Lifetime m_life;  // of what plays
};

}  // namespace kx::room
