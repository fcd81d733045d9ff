/*
 * Builds a rounded box that holds an edit text and a counter, side by side for `Line` and one
 * below the other for `Lines`. A change of the text leads to `count`, which rewrites the number;
 * the limit after the slash is written once.
 */
#include "nimbus/core/widgets/CountedField.h"

#include "nimbus/core/look.h"
#include "platform/values/Text.h"

namespace kx::nimbus {
namespace {

constexpr double LineHeight = 50, LinesHeight = 80;

}  // namespace

CountedField::CountedField(std::string_view placeholder, int most, Form form) {
  const bool isLine = form == Line;
  across(isLine).minHeight(isLine ? LineHeight : 0).corner(8).background(Panel).padding({15, 12, 15, 12});
  // The field doesn't fill the box: a tap on the padding or the counter opens the keyboard too.
  onTap([this] { m_field->showKeyboard(); });
  m_field = add<HostEditText>().font(15).color(Ink).cursorColor(Brand).maxLength(most).returnKey(ReturnKey::Done);
  m_field->placeholder(placeholder, Quiet).singleLine(isLine);
  if (isLine) {
    m_field->weight(1).centerY();
  } else {
    m_field->width(Dim::match()).height(LinesHeight);
  }
  HostLinearLayout& counter = add<HostLinearLayout>().across().marginLeft(10);
  if (isLine) {
    counter.centerY();
  } else {
    counter.gravity({Align::End, Align::Unset});
  }
  m_count = addText(counter, "0", 13, Faint);
  addText(counter, '/' + std::to_string(most), 13, Faint);
  m_field->onChange(m_life, [this](const std::string& text) { count(text); });
}

// At 0 the number is as faint as the limit; from 1 on it takes the brand colour.
void CountedField::count(const std::string& text) {
  const int characters = characterCount(text);
  m_count->text(std::to_string(characters)).color(characters > 0 ? Brand : Faint);
}

}  // namespace kx::nimbus
