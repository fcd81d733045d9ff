#pragma once
#include <string>

#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::nimbus {

class NimbusContext;

// What somebody asks strangers for: a greeting, the question, the story behind it and a picture, in a column of cards
// and pages.
class WorryText {
 public:
  WorryText(HostLinearLayout& column, NimbusContext& nimbus);
  void fillData(const Value& worry);

 private:
  void preview();

  NimbusContext& m_nimbus;
  Value m_worry;
  Ref<HostLabel> m_title, m_content;
  Ref<HostImageView> m_picture;
};

}  // namespace kx::nimbus
