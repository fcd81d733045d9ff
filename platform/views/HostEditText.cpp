/*
 * Passes the settings of a text field on to its state, which holds the text, the looks and the
 * handlers and is also the text target that the field offers. What alters the text may be reported
 * as a change, and what alters its looks ends in `lookChanged`. Focus is a wish until the field is
 * in a window: `showKeyboard` remembers it, `attached` carries it out, and `hideKeyboard`
 * withdraws it.
 */
#include "platform/views/HostEditText.h"

#include "platform/PageHost.h"
#include "platform/views/EditTextState.h"
#include "platform/views/PageWindow.h"

namespace kx {

HostEditText::HostEditText() : m_state(std::make_unique<State>(*this)) {}
HostEditText::~HostEditText() = default;

// ---- The text and what may stand in it

HostEditText& HostEditText::text(std::string_view text) {
  if (m_state->edited.set(text)) m_state->reportChange(true);
  return *this;
}

std::string HostEditText::text() const { return m_state->edited.text(); }
bool HostEditText::isEmpty() const { return m_state->isEmpty(); }

HostEditText& HostEditText::maxLength(int characters) {
  if (m_state->edited.maxLength(characters)) m_state->reportChange(true);
  return *this;
}

HostEditText& HostEditText::singleLine(bool single) {
  m_state->single = single;
  // Unlike `text` and `maxLength`, this calls `reportChange` also when `edited` answers false, and
  // passes that answer on.
  const bool changed = m_state->edited.singleLine(single);
  m_state->reportChange(changed);
  return *this;
}

HostEditText& HostEditText::numeric(bool digitsOnly) {
  m_state->numeric = digitsOnly;
  m_state->edited.digitsOnly(digitsOnly);
  return *this;
}

// ---- Looks

HostEditText& HostEditText::placeholder(std::string_view text, Color color) {
  m_state->placeholder = text;
  m_state->placeholderColor = color;
  m_state->lookChanged();
  return *this;
}

HostEditText& HostEditText::font(double size, Weight weight) {
  m_state->style.font = {size, weight, ""};
  m_state->lookChanged();
  return *this;
}

HostEditText& HostEditText::color(Color color) {
  m_state->style.color = color;
  m_state->lookChanged();
  return *this;
}

HostEditText& HostEditText::cursorColor(Color color) {
  m_state->cursorColor = color;
  redraw();
  return *this;
}

HostEditText& HostEditText::align(Align align) {
  m_state->style.align = align;
  m_state->lookChanged();
  return *this;
}

// ---- The keyboard

HostEditText& HostEditText::editable(bool editable) {
  // The focus is given up before the flag changes, as `textTarget` gives null from then on. A wish
  // that still waits is withdrawn too.
  if (!editable) hideKeyboard();
  m_state->editable = editable;
  return *this;
}

HostEditText& HostEditText::returnKey(ReturnKey key) {
  m_state->returnKey = key;
  return *this;
}

HostEditText& HostEditText::onChange(const LifeSign& owner, std::function<void(const std::string&)> handler) {
  m_state->onChange(owner, std::move(handler));
  return *this;
}

HostEditText& HostEditText::onReturn(const LifeSign& owner, std::function<void()> handler) {
  m_state->onReturn(owner, std::move(handler));
  return *this;
}

HostEditText& HostEditText::onFocus(const LifeSign& owner, std::function<void(bool)> handler) {
  m_state->onFocus(owner, std::move(handler));
  return *this;
}

void HostEditText::showKeyboard() {
  // In a window the focus is asked for at once, so no wish is left over for a later `attached`.
  m_state->wantsFocus = !window();
  if (window()) window()->focus(*this);
}

void HostEditText::hideKeyboard() {
  m_state->wantsFocus = false;
  // Another field that has the focus keeps it.
  if (isFocused()) window()->dropFocus();
}

bool HostEditText::isFocused() const { return m_state->focused; }
TextTarget* HostEditText::textTarget() { return m_state->editable ? m_state.get() : nullptr; }
bool HostEditText::catchesTouches() const { return m_state->editable; }

// The window knows its fonts. Its other views are still on their way into it, so the focus waits for the next event.
void HostEditText::attached() {
  m_state->lookChanged();
  if (!m_state->wantsFocus) return;
  window()->page().post(m_state->life, [this] {
    // Asked again, since `hideKeyboard` may have come in between. If the field has left its window
    // by now, `showKeyboard` keeps the wish for the next `attached`.
    if (m_state->wantsFocus) showKeyboard();
  });
}

void HostEditText::silenced() {
  m_state->onChange.clear();
  m_state->onReturn.clear();
  m_state->onFocus.clear();
  // Also drops a focus that `attached` has posted and that has not run yet.
  m_state->life.restart();
}

}  // namespace kx
