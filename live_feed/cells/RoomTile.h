#pragma once
#include <string>

#include "live_feed/cells/NewTagView.h"
#include "live_feed/cells/RowContent.h"
#include "live_feed/cells/buttons.h"
#include "live_feed/core/VideoViewWrapper.h"

namespace kx::live {

// A recommended room as a cover, two side by side. Covers that have a muted video play it while they are in sight.
class RoomTile final : public RowContent {
 public:
  RoomTile(HostView& cell, LiveContext& live);

  void fillData(const Record& row) override;
  void appear() override { m_video.play(*m_cover, m_coverVideo); }
  void disappear() override { m_video.stop(); }

 private:
  void makeRoom() const;  // for the button, as long as it is there

  Ref<HostImageView> m_cover, m_level;
  Ref<NewTagView> m_tags;
  Ref<HostLabel> m_title, m_city;
  Ref<HostView> m_texts;
  std::optional<FollowButton> m_follow;
  std::string m_coverVideo;
  VideoViewWrapper m_video;
  Lifetime m_life;
};

}  // namespace kx::live
