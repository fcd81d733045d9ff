/*
 * Declares the row and the item for one room in its strip; the strip is given the item as its cell
 * type and fills it through the row's callbacks.
 */
#pragma once
#include "live_feed/cells/RowContent.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostTableView.h"

namespace kx::live {

class LiveContext;

// Rooms side by side, each with a button to follow who is there.
class RecommendCell final : public RowContent {
 public:
  RecommendCell(HostView& cell, LiveContext& live);
  void fillData(const Record& row) override;

 private:
  Record m_rooms;
  Ref<HostView> m_line;
  Ref<HostLabel> m_title;
  Ref<HostTableView> m_strip;
  // Declared last and so destroyed first, before the rooms and views that the callbacks bound to
  // it use.
  Lifetime m_life;
};

class RecommendItemCell {
 public:
  RecommendItemCell(HostView& cell, LiveContext& live);
  void fillData(const Record& room);

 private:
  void follow();
  void showFollow();

  LiveContext& m_live;
  Record m_room;
  Ref<HostImageView> m_avatar;
  Ref<HostLabel> m_title, m_watch, m_follow;
  Lifetime m_life;
};

}  // namespace kx::live
