#pragma once
#include <string_view>
#include <vector>

#include "game_hall/core/HallContext.h"
#include "platform/services/HostNavigator.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostCollectionView.h"

namespace kx {
struct ApiReply;
}

namespace kx::hall {

// Everybody and every room that one follows, in two columns.
class AttentionListPage final : public Page, private HostListAdapter {
 public:
  AttentionListPage(PageHost& page, const HallSettings& settings);

 private:
  struct Card;
  void load(const Value& instead);
  void came(const ApiReply& reply, const Value& instead);
  void showNothing(std::string_view title, std::string_view description = "");

  int rows(int) override { return int(m_entries.size()) + !m_nothing.isNone(); }
  std::string reuseId(RowAt at) override { return isEntry(at) ? "entry" : "nothing"; }
  Dim width(RowAt at) override;
  Dim height(RowAt at) override;
  void create(HostCell& cell) override;
  void fill(HostCell& cell, RowAt at) override;
  void selected(HostCell& cell, RowAt at) override;
  bool isEntry(RowAt at) const { return at.row < int(m_entries.size()); }

  HallContext m_hall;
  std::vector<Value> m_entries;
  Value m_nothing;  // "title" and "description" of the row that stands below the entries, or in place of them
  Ref<HostCollectionView> m_grid;
  Lifetime m_life, m_question;
};

}  // namespace kx::hall
