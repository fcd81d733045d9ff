#pragma once
#include <string>
#include <string_view>

#include "platform/views/HostEditText.h"

namespace kx::nimbus {

// A line of a form, such as one answer of a vote.
class OptionInputView : public Chained<OptionInputView, HostView> {
 public:
  explicit OptionInputView(std::string_view placeholder);
  std::string getText() const { return m_field->text(); }
  HostEditText& field() const { return *m_field; }

 private:
  Ref<HostEditText> m_field;
};

}  // namespace kx::nimbus
