/*
 * Builds the two buttons in the middle of the table and reports their use through callbacks. The
 * upper one passes on the style it was last given; the lower one keeps a hold that starts and ends
 * with the touch. Hiding the group ends the hold too. Both callbacks have to be set before the
 * buttons are used, as they are called without a check.
 */
#include "game_room/modes/undercover/KXSpyControlView.h"

#include <string_view>

#include "foundation/widgets/safeClick.h"
#include "platform/PageHost.h"

namespace kx::room {
namespace {

// Two buttons of 40 in a height of 90 leave a gap of 10 between them.
constexpr Size Content{155, 90}, Button{155, 40};
constexpr double Top = 260, ButtonPause = 0.5;

const Gradient Active{{{87, 226, 213}, {46, 164, 195}}, Gradient::TopToBottom};
const Gradient Withdraws{{{255, 178, 92}, {255, 122, 72}}, Gradient::TopToBottom};
const Gradient Dull{{{150, 154, 176}, {116, 120, 146}}, Gradient::TopToBottom};
const Gradient Voice{{{142, 116, 255}, {96, 78, 222}}, Gradient::TopToBottom};

struct Look {
  std::string_view title;
  // A reference is enough, as lookOf hands out only the gradients above, which last as long as the
  // program.
  const Gradient& ground;
};
Look lookOf(KXSpyControlButtonStyle style) {
  switch (style) {
    case KXSpyControlButtonStyle::HostStart: return {"开始游戏", Active};
    // The same words as HostStart in a dull colour. The button still takes taps, so that its
    // callback can tell why the game cannot start.
    case KXSpyControlButtonStyle::HostCantStart: return {"开始游戏", Dull};
    case KXSpyControlButtonStyle::Ready: return {"立即准备", Active};
    case KXSpyControlButtonStyle::CancelReady: return {"取消准备", Withdraws};
    case KXSpyControlButtonStyle::Skip: return {"跳过", Active};
  }
  return {"", Active};
}

}  // namespace

KXSpyControlView::KXSpyControlView(PageHost& page, HostView& board)
    : m_page(page), m_content(board.add<HostView>().size(Content.width, Content.height).centerX().top(Top)) {
  m_button = addButton().top(0).background(Active);
  m_button->onTap([this] {
    safeClick(m_page, *m_button, ButtonPause);
    // Until updateControlButton has been called there is no style, and a tap reports nothing.
    if (m_style) m_control(*m_style);
  });
  m_talk = addButton().bottom(0).background(Voice).text("按住说话");
  m_talk->onTouch([this](const Touch& touch) {
    // Moving the finger changes nothing, and any phase other than Begin lets go, not just a lifted
    // finger.
    if (touch.phase != Touch::Move) hold(touch.phase == Touch::Begin);
  });
}

HostLabel& KXSpyControlView::addButton() {
  HostLabel& button = m_content->add<HostLabel>().font(15, Weight::Medium).color(white()).align(Align::Center);
  return button.size(Button.width, Button.height).corner(Button.height / 2).border(1, white(0.35));
}

void KXSpyControlView::updateControlButton(KXSpyControlButtonStyle style) {
  m_style = style;
  const Look look = lookOf(style);
  m_button->text(look.title).background(look.ground);
}

// Nobody moves the game on while he talks.
void KXSpyControlView::hold(bool isHeld) {
  // The callback hears only of real changes: a finger lifted after the group was hidden finds the
  // hold already over.
  if (isHeld == m_isHeld) return;
  m_isHeld = isHeld;
  m_talk->text(isHeld ? "正在发言" : "按住说话").alpha(isHeld ? 0.85 : 1);
  m_button->enabled(!isHeld);
  // Comes last, because the listener may ask isHeld and must get the new state.
  m_speak();
}

void KXSpyControlView::hideControlButtons(bool hide) {
  m_content->hidden(hide);
  // Hidden under the finger, the button might not hear of its release, and the user would go on
  // talking.
  if (hide) hold(false);
}

}  // namespace kx::room
