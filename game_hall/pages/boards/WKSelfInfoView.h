#pragma once
#include <string_view>

#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::hall {

class HallContext;

// The reader's own place, below a board of users.
class WKSelfInfoView : public Chained<WKSelfInfoView, HostView> {
 public:
  static constexpr double Height = 73;
  explicit WKSelfInfoView(const HallContext& hall);
  void fillSelfData(const Value& own, std::string_view unit);  // nothing changes without a record

 private:
  const HallContext& m_hall;
  Ref<HostImageView> m_face;
  Ref<HostLabel> m_rank, m_name, m_city, m_value;
};

}  // namespace kx::hall
