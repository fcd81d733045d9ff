#pragma once
#include <functional>

#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::nimbus {

class NimbusContext;

// Somebody who would like to speak in a radio show, with the button that lets him.
class ShangMaiListCell {
 public:
  ShangMaiListCell(HostView& cell, NimbusContext& nimbus, std::function<void(const Value& applicant)> permit);
  void updateCellWithContent(const Value& applicant);

 private:
  NimbusContext& m_nimbus;
  Value m_applicant;
  Ref<HostImageView> m_avatar;
  Ref<HostLabel> m_name, m_desc, m_word;
  Ref<HostView> m_button;
};

}  // namespace kx::nimbus
