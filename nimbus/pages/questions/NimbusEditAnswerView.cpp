/*
 * Builds a rounded text field with a send button inside it and hands finished texts to the
 * callback given at construction. The button and the return key run the same closure, which drops
 * blank drafts, trims the rest and then hides the keyboard. Sending does not empty the field; that
 * is left to a call of clearInputContent, before which stillSays can tell whether the user has
 * typed on.
 */
#include "nimbus/pages/questions/NimbusEditAnswerView.h"

#include <utility>

#include "nimbus/core/look.h"
#include "nimbus/core/widgets/warnOfLength.h"
#include "nimbus/pages/questions/NimbusAnswerPublishView.h"
#include "platform/values/Text.h"

namespace kx::nimbus {

NimbusEditAnswerView::NimbusEditAnswerView(NimbusContext& nimbus, std::function<void(const std::string& text)> send,
                                           const Look& look) {
  background(Paper).padding({15, 12.5, 15, 12.5}).swallow();
  HostView& field = add<HostView>().width(Dim::match()).corner(22.5).background(Panel);
  m_input = field.add<HostEditText>().left(15).right(75).padding({0, 12, 0, 12}).minHeight(45).maxHeight(look.highest);
  m_input->font(15).color(Ink).cursorColor(Brand).maxLength(LongestAnswer).placeholder(look.placeholder, Quiet);
  if (look.keySends) m_input->returnKey(ReturnKey::Send);
  m_button = addText(field, look.button, 12, white(), Weight::Medium).align(Align::Center).size(54, 30).corner(15);
  m_button->background(Brand).right(8).bottom(7.5).alpha(look.faint);

  const auto sendText = [this, send = std::move(send)] {
    if (!hasDraft()) return;
    send(trimmed(getInputContent()));
    dismissKeyboard();
  };
  m_button->onTap(sendText);
  m_input->onReturn(m_life, sendText).onChange(m_life, [this, &nimbus](const std::string& text) {
    // The faint look lasts until the first change. From then on a blank draft hides the button
    // altogether, so three spaces show none.
    m_button->alpha(1).hidden(!hasDraft());
    warnOfLength(nimbus, text, LongestAnswer);
  });
}

bool NimbusEditAnswerView::hasDraft() const { return !trimmed(getInputContent()).empty(); }
// Both sides are trimmed, so a field with "ok " still says "ok".
bool NimbusEditAnswerView::stillSays(const std::string& text) const {
  return trimmed(getInputContent()) == trimmed(text);
}
void NimbusEditAnswerView::clearInputContent() { m_input->text(""); }

}  // namespace kx::nimbus
