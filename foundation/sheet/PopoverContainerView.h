#pragma once
#include <functional>

#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"

namespace kx {

class HostLinearLayout;
class PageHost;

enum class AnimationDirection : std::uint8_t { BottomToTop = 1, Center, RightToLeft, TopToBottom };

// A panel that comes in from one side above a dim ground: every bottom sheet, centred card and side panel of the game.
// The view tree owns it. It closes by a tap on the ground, by the back key and by `dismiss`; one movement runs at a
// time. `disableDismissOnTouchOutside` leaves the back key as it is: a sheet that needs an answer has an `onBack` of
// its own.
//
//   auto& sheet = openSheet(page, room.layers().getLayerView(LAYER::MIDDLE_LEVEL));
//   sheet.panel().add<HostLabel>()...
class PopoverContainerView : public Chained<PopoverContainerView, HostView> {
 public:
  PopoverContainerView(PageHost& page, AnimationDirection direction);

  // A column, as high as what it holds, white unless told otherwise. Taps on it go no further.
  HostLinearLayout& panel() const { return *m_panel; }
  PopoverContainerView& ground(Color color);  // dim unless told otherwise
  PopoverContainerView& slideTime(double seconds);
  PopoverContainerView& disableDismissOnTouchOutside(bool disable = true);
  PopoverContainerView& hookDismissOnTouchOutside(std::function<void()> instead);
  PopoverContainerView& didDisappear(const LifeSign& owner, std::function<void()> handler);

  void show();
  void slideIn();  // once more, for a panel that was filled while the sheet stood
  void dismiss(bool animated = true);

  // Shows the page's spinner until the panel's content has come. The user may close the sheet before, which ends the
  // spinner.
  void wait();
  bool endWait();  // ends the spinner; false: the user has closed the sheet

 protected:
  void silenced() override;

 private:
  void move(bool in, std::function<void()> then);
  void left();
  void gone();

  PageHost& m_page;
  const AnimationDirection m_direction;
  Ref<HostLinearLayout> m_panel;
  Color m_ground = black(0.3);
  double m_slideTime = 0.25;
  std::function<void()> m_onOutside, m_onGone;
  bool m_moving = false, m_closing = false, m_waits = false;
  Lifetime m_life;
};

// Shown above the children of `layer`; by default above the whole page.
PopoverContainerView& openSheet(PageHost& page, HostView* layer = nullptr,
                                AnimationDirection direction = AnimationDirection::BottomToTop);

}  // namespace kx
