#pragma once
#include "platform/views/StyledText.h"

namespace kx {

// The same widths on every machine: a full-width character takes 1 em, any other half of one, a line 1.2.
class FixedFontMetrics : public FontMetrics {
 public:
  double advance(std::string_view run, const Font& font) const override;
  double ascent(const Font& font) const override { return font.size * 0.95; }
  double descent(const Font& font) const override { return font.size * 0.25; }

  int measurements() const { return m_measurements; }  // so far

 private:
  mutable int m_measurements = 0;
};

}  // namespace kx
