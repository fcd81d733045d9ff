#pragma once
#include <optional>
#include <string_view>

#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx {

// Fills the place of a list that has nothing to show. Touches reach what lies below.
class KXWolfNoDataView : public Chained<KXWolfNoDataView, HostView> {
 public:
  explicit KXWolfNoDataView(std::optional<double> topHeight = {});  // in the middle unless told

  KXWolfNoDataView& setNoDataIconAndText(std::string_view icon, std::string_view text,
                                         std::string_view textLine2 = "");  // an empty one stays as it was

 private:
  Ref<HostImageView> m_icon;
  Ref<HostLabel> m_text, m_textLine2;
};

}  // namespace kx
