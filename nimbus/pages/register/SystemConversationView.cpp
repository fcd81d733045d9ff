/*
 * Draws one bubble of the assistant's, whose frame grows from its present size to that of each new
 * text. think() shows dots and calls back when they end, while say() and offer() both put their
 * words in through grow(). m_size holds the size the frame is heading for, and fit() corrects it
 * when the window changes.
 */
#include "nimbus/pages/register/SystemConversationView.h"

#include <algorithm>
#include <utility>

#include "nimbus/core/look.h"
#include "platform/PageHost.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr Size Least{140, 45}, Dots{80, 26};
constexpr double AssistantSize = 42, FarSide = 70, GrowTime = 0.3, FadeTime = 0.2, StartScale = 0.8;
constexpr Insets Around{16, 11, 16, 11};

}  // namespace

SystemConversationView::SystemConversationView(PageHost& page, bool hasFace) : m_page(page), m_size(Least) {
  across().width(Dim::match()).marginTop(20);
  m_face = add<HostImageView>()
               .image("nimbus_assistant")
               .size(AssistantSize, AssistantSize)
               .corner(AssistantSize / 2)
               .marginLeft(15);
  m_area = add<HostView>().marginLeft(10).minWidth(Least.width).minHeight(Least.height);
  m_frame = m_area->add<HostView>().size(Least.width, Least.height).corner(12).background(white(0.1)).alpha(0);
  // A bubble without a face keeps the empty place, so all bubbles line up: 15 + 42 + 10 = 67,
  // which is Inset.
  m_face->alpha(0);
  if (hasFace) show(*m_face, GrowTime);
  page.window().onSizeChanged(m_life, [this](Size) { fit(); });
}

void SystemConversationView::show(HostView& view, double seconds) {
  m_page.animate(view).alpha(0, 1).seconds(seconds).start();
}

void SystemConversationView::hide(HostView& view, double seconds) {
  m_page.animate(view).alpha({}, 0).seconds(seconds).onEnd(view, [&view](bool) { silence(view); }).start();
}

// An animation that can't be loaded holds nobody up.
void SystemConversationView::think(Then then) {
  show(*m_frame, FadeTime);
  m_dots = m_area->add<HostSvgaPlayer>(m_page).size(Dots.width, Dots.height).left((Least.width - Dots.width) / 2);
  m_dots->top((Least.height - Dots.height) / 2).loops(1).keepLastFrame();
  // The result is ignored, so the talk goes on either way. The handler is set before play(), so
  // that an early end isn't missed.
  m_dots->onFinished(m_life, [this, then = std::move(then)](bool) {
    hide(*m_dots, FadeTime);
    then();
  });
  show(*m_dots, GrowTime);
  m_dots->play("nimbus_typing");
}

void SystemConversationView::say(std::string_view text, Then then) {
  // Old words go at once here, while offer() lets them fade.
  if (m_words) silence(*m_words);
  grow(addWords(text), std::move(then));
}

void SystemConversationView::offer(std::string_view text, Then tapped) {
  if (m_words) hide(*m_words, GrowTime);
  grow(addWords(text).onTap(std::move(tapped)), {});
}

HostLabel& SystemConversationView::addWords(std::string_view text) {
  // The padding belongs to the label, so its natural size is also the size of the frame.
  return addNightText(*m_area, text, 16, 0.8).lines(10).lineSpacing(4).padding(Around).maxWidth(widest());
}

// A window of 375 leaves 375 - 67 - 70 = 238, and the bubble ends at 305.
double SystemConversationView::widest() const { return m_page.window().size().width - Inset - FarSide; }

// What was said stays to be read when the phone is folded.
void SystemConversationView::fit() {
  // Before the first words the frame has its least size, which doesn't depend on the window.
  if (!m_words) return;
  m_size = m_words->maxWidth(widest()).naturalSize(widest());
  m_frame->size(m_size.width, m_size.height);
}

// The frame follows the words from the size that it has, and the words unfold from its corner.
void SystemConversationView::grow(HostLabel& words, Then then) {
  // The callbacks of a growth still under way are dropped, or two of them would size the same
  // frame.
  m_growth.restart();
  m_words = words;
  const Size from = m_size, to = words.naturalSize(widest());
  m_size = to;
  // From 140 x 45 to 238 x 90 the smaller ratio is 0.5, so the words start at 0.4. They shift by
  // (238 - 32) * 0.6 / 2 = 61.8 and (90 - 22) * 0.6 / 2 = 20.4, which puts the text's corner where
  // it will end.
  const double scale = StartScale * std::min(from.width / to.width, from.height / to.height);
  const double x = (to.width - Around.across()) * (1 - scale) / 2, y = (to.height - Around.down()) * (1 - scale) / 2;
  m_page.animate(words).alpha(0, 1).scale(scale, 1).x(-x, 0).y(-y, 0).seconds(GrowTime).start();
  m_page.animate(*m_frame)
      .alpha({}, 1)
      .seconds(GrowTime)
      .onProgress(m_growth,
                  [this, from](double way) {
                    // The goal is read from m_size at each step, so a window that changes midway
                    // still gets the right final size.
                    m_frame->size(from.width + (m_size.width - from.width) * way,
                                  from.height + (m_size.height - from.height) * way);
                  })
      .onEnd(m_growth,
             [then = std::move(then)](bool) {
               if (then) then();
             })
      .start();
}

}  // namespace kx::nimbus
