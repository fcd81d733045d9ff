#pragma once
#include "live_feed/cells/RowContent.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::live {

class LiveContext;

// Hides the rows that follow it, and shows them again. The row remembers which.
class FoldCell final : public RowContent {
 public:
  FoldCell(HostView& cell, LiveContext& live);
  void fillData(const Record& row) override;

 private:
  void toggle();

  LiveContext& m_live;
  Record m_row;
  Ref<HostLabel> m_title;
  Ref<HostImageView> m_arrow;
};

// The user has tapped it.
struct FoldChanged {
  static constexpr std::string_view name = "fold_changed";
  bool isFold;
};

}  // namespace kx::live
