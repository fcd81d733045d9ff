#pragma once
#include <functional>
#include <string>

#include "platform/time/Lifetime.h"
#include "platform/views/HostEditText.h"
#include "platform/views/HostLabel.h"

namespace kx::nimbus {

class NimbusContext;

// The bar in which an answer is written.
class NimbusEditAnswerView : public Chained<NimbusEditAnswerView, HostView> {
 public:
  struct Look {
    std::string_view placeholder, button = "发送";
    double highest = 120;
    bool keySends = true;  // else the return key begins a new line
    double faint = 0.3;    // how much of the button is seen until something is written
  };
  // `send` hears of texts that say something, without the white space around them.
  NimbusEditAnswerView(NimbusContext& nimbus, std::function<void(const std::string& text)> send, const Look& look);

  std::string getInputContent() const { return m_input->text(); }
  bool hasDraft() const;
  bool stillSays(const std::string& text) const;         // else the user has gone on writing
  bool hasBegun() const { return !m_input->isEmpty(); }  // maybe an input method still composes his first word
  void clearInputContent();
  void showKeyboard() { m_input->showKeyboard(); }
  void dismissKeyboard() { m_input->hideKeyboard(); }

 private:
  Ref<HostEditText> m_input;
  Ref<HostLabel> m_button;
  Lifetime m_life;
};

}  // namespace kx::nimbus
