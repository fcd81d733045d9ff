/*
 * Appends runs of text and pictures in order, under the rule that a run without text is a picture,
 * so empty text adds nothing.
 */
#include "platform/views/StyledText.h"

#include "platform/values/Text.h"

namespace kx {

StyledText& StyledText::add(std::string_view text, Color color, double size) {
  if (text.empty()) return *this;
  Run& run = m_runs.emplace_back();
  run.text = text;
  run.color = color;
  run.size = size;
  return *this;
}

StyledText& StyledText::add(std::string_view text, Color color, double size, Weight weight) {
  // Otherwise the weight would go to the run before, as `add` appends none.
  if (text.empty()) return *this;
  add(text, color, size);
  m_runs.back().weight = weight;
  m_runs.back().hasWeight = true;
  return *this;
}

StyledText& StyledText::addPicture(std::string_view address, Size size) {
  Run& run = m_runs.emplace_back();
  run.picture = address;
  run.pictureSize = size;
  return *this;
}

int StyledText::length() const {
  int count = 0;
  for (const Run& run : m_runs) count += run.text.empty() ? 1 : characterCount(run.text);
  return count;
}

// Leaves pictures out: "ab", a picture and "c" give 3 characters here, but 4 in `length`.
std::string StyledText::plain() const {
  std::string text;
  for (const Run& run : m_runs) text += run.text;
  return text;
}

}  // namespace kx
