#pragma once
#include "live_feed/cells/RowContent.h"
#include "live_feed/cells/TagLabelView.h"

namespace kx::live {

class LiveContext;

// A room where three stand side by side: a cover with a capsule, and two lines of text below it.
class RoomCard final : public RowContent {
 public:
  static constexpr double Outside = 7, Gap = 7.5;  // beside the list, and around the cards inside it
  RoomCard(HostView& cell, LiveContext& live);
  void fillData(const Record& row) override;

 private:
  Ref<HostImageView> m_cover;
  Ref<TagLabelView> m_tag;
  Ref<HostLabel> m_title, m_subTitle;
};

}  // namespace kx::live
