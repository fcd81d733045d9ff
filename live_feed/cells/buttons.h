#pragma once
#include <cstdint>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostLabel.h"

namespace kx::live {

class LiveContext;

HostLabel& addEnterButton(HostView& parent);

// "关注", for as long as the user does not follow the streamer of the row.
class FollowButton {
 public:
  enum Look : std::uint8_t { Filled, Outlined };
  FollowButton(HostView& parent, LiveContext& live, Look look);

  void fillData(const Record& row);
  HostLabel& view() const { return *m_view; }

 private:
  void follow();

  LiveContext& m_live;
  Record m_row;
  Ref<HostLabel> m_view;
  Lifetime m_life;
};

}  // namespace kx::live
