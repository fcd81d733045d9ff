#pragma once
#include <string>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/views/HostEditText.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::nimbus {

// A short text in a quiet box, which counts its characters. The count stands beside a single line, and below several.
class CountedField : public Chained<CountedField, HostLinearLayout> {
 public:
  enum Form : std::uint8_t { Line, Lines };
  CountedField(std::string_view placeholder, int most, Form form = Line);

  CountedField& write(std::string_view text) { return m_field->text(text), *this; }
  std::string read() const { return m_field->text(); }
  HostEditText& field() const { return *m_field; }

 private:
  void count(const std::string& text);

  Ref<HostEditText> m_field;
  Ref<HostLabel> m_count;
  Lifetime m_life;
};

}  // namespace kx::nimbus
