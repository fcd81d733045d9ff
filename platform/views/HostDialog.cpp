/*
 * Shows a card on a ground that covers the page, and fades both in and out. `show` puts the ground
 * into the window; `dismiss` marks the dialog as closed at once, while the ground stays until its
 * fade is over. Both restart `life`, so what an earlier showing or fade still had to do is
 * dropped. The views belong to the state and not to the window, which lets the same content be
 * shown again.
 */
#include "platform/views/HostDialog.h"

#include <algorithm>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostSystem.h"
#include "platform/services/Slot.h"
#include "platform/views/PageWindow.h"
#include "platform/views/ViewBackend.h"
#include "platform/views/cardLook.h"

namespace kx {
namespace {

constexpr double DialogFadeIn = 0.2, DialogFadeOut = 0.15;

// `typing` must not be null, since a view without a text target would then match.
bool holds(HostView& view, const TextTarget* typing) {
  return ViewBackend::textTarget(view) == typing ||
         std::ranges::any_of(view.children(), [&](const Ref<HostView>& child) { return holds(*child, typing); });
}

bool hasField(HostView& view) {
  return ViewBackend::textTarget(view) ||
         std::ranges::any_of(view.children(), [](const auto& child) { return hasField(*child); });
}

}  // namespace

void leaveKeyboard(const PageHost& page, HostView& card) {
  constexpr double Gap = 10;
  // Back to its own place first, where it stays on an early return.
  card.shift({});
  if (!card.parent() || (!hasField(card) && !page.window().typing())) return;
  const double keyboard = page.host().system.keyboardHeight / page.window().zoom();
  // A card from 200 to 500 in a parent of 640 with a keyboard of 240 is covered by 500 + 10 - 400
  // = 110 points and goes up by them. It rises by its own y at most, so its top stays inside the
  // parent.
  const double covered = card.frame().bottom() + Gap - (card.parent()->size().height - keyboard);
  card.shift({0, -std::clamp(covered, 0., card.frame().y)});
}

struct HostDialog::State {
  explicit State(PageHost& itsPage) : page(itsPage) {
    ground->fill().contentGravity({Align::Center, Align::Center}).background(black(0.5)).swallow();
    cancelable(true);
    content->swallow();
  }

  void cancelable(bool cancelable) {
    if (cancelable) {
      ground->onLeave([this] { dismiss(); });
    } else {
      ground->onTap({}).onBack([] {});
    }
  }

  void show();
  void dismiss();

  PageHost& page;
  Owned<> ground{makeRef<HostView>()};
  Ref<HostView> content{ground->add<HostView>()};
  Slot<> onGone;
  bool unasked = false;
  bool shown = false;
  Lifetime life;  // of one showing, and of the fading after it
};

void HostDialog::State::show() {
  if (std::exchange(shown, true)) return;
  // A dialog shown again during its fade drops the `onEnd` of that fade, which would take the
  // ground out of the window.
  life.restart();
  PageWindow& window = page.window();
  window.above(PageWindow::Above::Dialog).insert(Ref<HostView>(*ground));
  ground->touchable(true);
  page.animate(*ground).alpha(FirstAlpha, 1).seconds(DialogFadeIn).start();
  if (!unasked) window.dropFocus();  // the keyboard would cover what stands at the bottom
  // Some are filled once they are open.
  page.post(life, [this] { leaveKeyboard(page, *content); });
}

// What it looks like fades away, but it is closed at once: whoever hears of it may show it again or end it.
void HostDialog::State::dismiss() {
  if (!std::exchange(shown, false)) return;
  life.restart();
  // A local of its own, because a handler may destroy the dialog and this state with it; nothing
  // after `fire` uses a member.
  const Slot<> gone = onGone;
  if (PageWindow* window = ground->window()) {
    ground->touchable(false);
    page.animate(*ground)
        .alpha({}, 0)
        .seconds(DialogFadeOut)
        .onEnd(life, [this](bool) { ground->removeFromParent(); })
        .start();
    // Only a field of this dialog loses the focus; one on the page keeps the keyboard.
    if (window->typing() && holds(*ground, window->typing())) window->dropFocus();
  }
  gone.fire();
}

HostDialog::HostDialog(PageHost& page) : m_state(std::make_unique<State>(page)) {}
HostDialog::~HostDialog() = default;

HostView& HostDialog::content() const { return *m_state->content; }

HostDialog& HostDialog::gravity(Gravity place) {
  m_state->ground->contentGravity(place);
  return *this;
}

HostDialog& HostDialog::dim(double alpha) {
  m_state->ground->background(black(alpha));
  return *this;
}

HostDialog& HostDialog::cancelable(bool cancelable) {
  m_state->cancelable(cancelable);
  return *this;
}

HostDialog& HostDialog::unasked() {
  m_state->unasked = true;
  return *this;
}

HostDialog& HostDialog::onGone(const LifeSign& owner, std::function<void()> handler) {
  m_state->onGone(owner, std::move(handler));
  return *this;
}

void HostDialog::show() { m_state->show(); }
void HostDialog::dismiss() { m_state->dismiss(); }
bool HostDialog::isShown() const { return m_state->shown; }

}  // namespace kx
