#pragma once
#include <string>
#include <string_view>

#include "foundation/lists/PagedList.h"
#include "foundation/widgets/KXWolfNoDataView.h"
#include "game_hall/core/HallContext.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostTableView.h"

namespace kx {
struct ApiReply;
struct Operation;
}  // namespace kx

namespace kx::hall {

// A page with one list of users or news, which the server gives page by page.
class ListPage : public Page {
 protected:
  struct Look {
    std::string_view title, empty;
    const Operation& operation;      // of the fields "index count"
    std::string_view readMark = {};  // the key of the time when the list was read, for red dots
    std::string (*keyOf)(const Value& row) = [](const Value& row) { return row["kanuid"].text(); };  // tells rows apart
  };
  ListPage(PageHost& page, const HallSettings& settings, const Look& look);

  // Begins to load. A Row is made from its cell and `extras`, and shows a record: `row.show(record)`.
  template <class Row, class... Extras>
  void list(Extras... extras) {
    m_table->rows<Row>(
        m_life, [this] { return int(m_list.rows().size()); }, [this](Row& row, int at) { row.show(rowAt(at)); },
        extras...);
    m_list.loadMore();
  }
  const Value& rowAt(int row) const { return m_list.rows()[std::size_t(row)]; }
  void sayFault(const ApiReply& reply) const;

  HallContext m_hall;
  PagedList m_list;
  Ref<HostTableView> m_table;
  Lifetime m_life;

 private:
  void ask(int page, const PagedList::Done& done);

  const Look m_look;
  Ref<KXWolfNoDataView> m_empty;
};

}  // namespace kx::hall
