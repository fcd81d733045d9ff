#pragma once
#include <string>

#include "live_feed/cells/RowContent.h"
#include "live_feed/core/liveType.h"
#include "platform/views/HostImageView.h"

namespace kx::live {

class LiveContext;

// A large picture of a live room for users who follow nobody. One of them at a time shows the room itself, muted.
class LivePreviewCell final : public RowContent {
 public:
  LivePreviewCell(HostView& cell, LiveContext& live);

  void fillData(const Record& row) override;
  void disappear() override { stopPreview(); }
  void showPreview();
  void stopPreview();

 private:
  LiveContext& m_live;
  std::string m_source;
  LiveType m_type = LiveType::Unknown;
  Ref<HostImageView> m_cover, m_avatar;
  Ref<HostLabel> m_title, m_desc;
  Ref<LiveBadge> m_badge;
};

}  // namespace kx::live
