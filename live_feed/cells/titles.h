#pragma once
#include "live_feed/cells/RowContent.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::live {

class LiveContext;

// Above previews. In the feed the user can ask for others.
class SubTitleCell final : public RowContent {
 public:
  SubTitleCell(HostView& cell, LiveContext& live);
  void fillData(const Record& row) override;

 private:
  const bool m_isFeed;
  Ref<HostLabel> m_title;
};

// Above a group of rooms.
class GroupTitleCell final : public RowContent {
 public:
  GroupTitleCell(HostView& cell, LiveContext& live);
  void fillData(const Record& row) override;

 private:
  Ref<HostImageView> m_icon;
  Ref<HostLabel> m_title, m_empty;
};

// Above three columns: of streamers whom the user follows, or of other rooms.
class ColumnTitleCell final : public RowContent {
 public:
  ColumnTitleCell(HostView& cell, LiveContext& live);
  void fillData(const Record& row) override;

 private:
  Value m_row;
  Ref<HostView> m_all, m_content, m_link;
  Ref<HostLabel> m_title, m_subTitle;
};

// Room between two parts of a page.
struct StationCell final : RowContent {
  StationCell(HostView& cell, LiveContext& live);
};

}  // namespace kx::live
