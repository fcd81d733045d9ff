/*
 * Builds two kinds of media buttons from pictures that the mode supplies: one that reports when it
 * is pressed and let go, and a pair that reports single taps. Neither keeps the state of
 * microphone or camera; once the pair is built, its icons change only when its owner calls the
 * setters.
 */
#include "game_room/modes/mediaButtons.h"

#include <utility>

#include "foundation/widgets/safeClick.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {

ModelCommonBaseMediaTouchButton::ModelCommonBaseMediaTouchButton(MediaButtonImages images)
    : m_images(std::move(images)) {
  width(Dim::match()).height(50);
  m_button = add<HostView>().size(124, 50).center();
  // Read from m_images, since the parameter has been moved from by now.
  m_frame = m_button->add<HostImageView>().image(m_images.FrameBg).fill();
  m_icon = m_button->add<HostImageView>().fill().fit(PictureFit::Fit);
  setSoundImage(true);
}

// The finger may leave the button and still hold it; only a touch that ends, or is taken away, lets go.
ModelCommonBaseMediaTouchButton& ModelCommonBaseMediaTouchButton::listenerSoundClick(
    std::function<void(bool)> listener) {
  m_button->onTouch([this, listener = std::move(listener)](const Touch& touch) {
    if (touch.phase == Touch::Move) return;
    const bool pressed = touch.phase == Touch::Begin;
    m_frame->alpha(pressed ? 0.9 : 1);
    // While held it shows CloseSound, afterwards OpenSound; the picture changes before the
    // listener is told.
    setSoundImage(!pressed);
    listener(pressed);
  });
  return *this;
}

ModelCommonSoundVideoButtons::ModelCommonSoundVideoButtons(PageHost& page, double areaHeight, MediaButtonImages images)
    : m_page(page), m_images(std::move(images)) {
  // In an area of 667 the top is 475, which puts the middle of the buttons at 505.
  width(Dim::match()).height(60).top(areaHeight * 950 / 1334);
  HostLinearLayout& row = add<HostLinearLayout>().across().gap(15).centerX();
  m_sound = addButton(row);
  m_video = addButton(row);
  setSoundImage(true);
  setVideoImage(false);
}

ModelCommonSoundVideoButtons::Button ModelCommonSoundVideoButtons::addButton(HostView& row) const {
  HostView& button = row.add<HostView>().size(60, 60);
  button.add<HostImageView>().image(m_images.FrameBg).fill();
  return {Ref<HostView>(button), Ref<HostImageView>(button.add<HostImageView>().size(24, 24).center())};
}

ModelCommonSoundVideoButtons& ModelCommonSoundVideoButtons::listen(const Button& button,
                                                                   std::function<void()> listener) {
  button.view->onTap([this, view = button.view.get(), listener = std::move(listener)] {
    // Holds off repeated taps on this button alone, so the other one still answers at once.
    safeClick(m_page, *view);
    listener();
  });
  return *this;
}

}  // namespace kx::room
