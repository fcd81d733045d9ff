#pragma once
#include <string>

#include "live_feed/cells/RowContent.h"
#include "live_feed/cells/TagLabelView.h"
#include "live_feed/core/VideoViewWrapper.h"

namespace kx::live {

class LiveContext;

// A live room of a group: a cover with a capsule and two lines of text. A cover that has a muted video plays it while
// it is in sight.
class GroupTile final : public RowContent {
 public:
  GroupTile(HostView& cell, LiveContext& live);

  void fillData(const Record& row) override;
  void appear() override { m_video.play(*m_cover, m_coverVideo); }
  void disappear() override { m_video.stop(); }

 private:
  Ref<HostImageView> m_cover;
  Ref<TagLabelView> m_tag;
  Ref<HostLabel> m_title, m_subTitle;
  std::string m_coverVideo;
  VideoViewWrapper m_video;
};

}  // namespace kx::live
