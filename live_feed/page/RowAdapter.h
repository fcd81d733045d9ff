#pragma once
#include <string>

#include "live_feed/core/ListRows.h"
#include "platform/views/HostListAdapter.h"

namespace kx::live {

class LiveContext;
class RowContent;

// Shows the rows of a page, each with the content of its kind, and opens what a tapped one leads to.
class RowAdapter final : public HostListAdapter {
 public:
  RowAdapter(LiveContext& live, const Rows& rows) : m_live(live), m_rows(rows) {}
  static RowContent* contentOf(const HostCell& cell);

 private:
  const Row& rowAt(RowAt at) const { return m_rows[std::size_t(at.row)]; }
  int rows(int) override { return int(m_rows.size()); }
  std::string reuseId(RowAt at) override { return std::to_string(int(rowAt(at).kind)); }
  Dim width(RowAt at) override;
  void create(HostCell& cell) override;
  void fill(HostCell& cell, RowAt at) override;
  void willAppear(HostCell& cell, RowAt at) override;
  void didDisappear(HostCell& cell, RowAt at) override;
  void selected(HostCell& cell, RowAt at) override;

  LiveContext& m_live;
  const Rows& m_rows;
};

}  // namespace kx::live
