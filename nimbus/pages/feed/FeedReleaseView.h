#pragma once
#include <functional>
#include <string_view>

#include "platform/views/HostView.h"

namespace kx {
struct HostSystem;
}

namespace kx::nimbus {

class NimbusContext;

// The buttons at the bottom of the full feed, by which a user tells something. Older apps have others; the oldest,
// and those without voice chats, a single round one in the corner.
class FeedReleaseView {
 public:
  FeedReleaseView(HostView& parent, NimbusContext& nimbus, std::function<void(std::string_view action)> act);

  HostView& view() const { return *m_view; }
  HostView* helpButton() const { return m_help.get(); }  // where worries are told; older apps have none

 private:
  Ref<HostView> m_view, m_help;
};

// The button in the corner of the other feeds, by which a wave is sent.
HostView& addPublishButton(HostView& parent, const HostSystem& system, std::function<void()> publish);
bool hasNewMenu(const HostSystem& system);

}  // namespace kx::nimbus
