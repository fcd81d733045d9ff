/*
 * Declares the rows of options and the button beneath them. A row keeps its question's data beside
 * its boxes, so that a pick can be turned back into ids.
 */
#pragma once
#include <functional>
#include <vector>

#include "nimbus/pages/register/wayIn.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::nimbus {

class NimbusContext;

// A row of options for each question. The button wakes up when every row has a choice.
class RegisterLabelSelector : public Chained<RegisterLabelSelector, HostLinearLayout> {
 public:
  RegisterLabelSelector(NimbusContext& nimbus, const Value& questions, std::function<void(const Answers&)> done);

 private:
  static constexpr int Nothing = -1;
  struct Option {
    Ref<HostView> box, icon;
    Ref<HostLabel> text;
    // Const because it changes the views, not the references to them.
    void select(bool isChosen) const;
  };
  struct Row {
    Value question;
    std::vector<Option> options;
    // An index into options, or Nothing.
    int chosen = Nothing;
  };

  void addRow(const Value& question);
  Option addOption(HostView& strip, const Value& option) const;
  void addButton();
  void tapped(Row& row, int place);
  void wakeButton();
  void finish() const;

  NimbusContext& m_nimbus;
  const std::function<void(const Answers&)> m_done;
  std::vector<Row> m_rows;
  Ref<HostLabel> m_button;
  // Starts as addButton() leaves the button, disabled and dim.
  bool m_isAwake = false;
};

}  // namespace kx::nimbus
