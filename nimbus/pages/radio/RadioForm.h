#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/time/Lifetime.h"
#include "platform/views/HostEditText.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostScrollView.h"

namespace kx::nimbus {

class NimbusContext;

// A form on the half of the screen that its page has: a way out, a heading, what is to be filled in, and the button.
// Above a keyboard the line that is written in stays in sight.
class RadioForm {
 public:
  struct Look {
    std::string_view icon, heading, hint, button;
    double buttonBottom;  // above the home bar
  };
  struct Actions {
    std::function<void()> touched, close, submit;  // touched: beside everything that takes a touch
  };
  RadioForm(NimbusContext& nimbus, const Look& look, Actions actions);

  HostLinearLayout& column() const { return *m_column; }
  void label(std::string_view text);
  // In the order of the form. The first takes the keyboard when the form has come.
  void follow(HostEditText& field);
  std::string words() const;  // of all its lines

 private:
  void buildHead(HostView& sheet, std::function<void()> close);
  void buildButton(HostView& sheet, const Look& look, std::function<void()> submit);
  void avoidKeyboard(double height);

  NimbusContext& m_nimbus;
  Ref<HostScrollView> m_scroll;
  Ref<HostLinearLayout> m_column;
  std::vector<Ref<HostEditText>> m_fields;
  Lifetime m_life;
};

}  // namespace kx::nimbus
