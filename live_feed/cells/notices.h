#pragma once
#include "live_feed/cells/RowContent.h"
#include "platform/views/HostLabel.h"

namespace kx::live {

class LiveContext;

// Rows that are always the same.
struct EmptyCell final : RowContent {  // the user follows nobody: on a page of its own
  EmptyCell(HostView& cell, LiveContext& live);
};
struct SmallEmptyCell final : RowContent {  // and above other rooms
  SmallEmptyCell(HostView& cell, LiveContext& live);
};
struct GridTitleCell final : RowContent {
  GridTitleCell(HostView& cell, LiveContext& live);
};
struct DynamicFooterShowAllCell final : RowContent {
  DynamicFooterShowAllCell(HostView& cell, LiveContext& live);
};
struct FullNoticeCell final : RowContent {  // alone on its page, with a way to all who are followed
  FullNoticeCell(HostView& cell, LiveContext& live);
  void fillData(const Record& row) override;

 private:
  Value m_row;
  Ref<HostLabel> m_title;
};

}  // namespace kx::live
