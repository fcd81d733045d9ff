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

// A list of news about close friends. To load it is to have read it: the phone keeps the time, and red dots go by it.
class ReadListPage : public Page {
 protected:
  struct Look {
    std::string_view title, empty;
    const Operation& operation;
    std::string_view readMark;
    std::string (*keyOf)(const Value& row);  // what tells one from another
  };
  ReadListPage(PageHost& page, const HallSettings& settings, const Look& look);

  const Value& rowAt(int row) const { return m_list.rows()[std::size_t(row)]; }
  int count() const { return int(m_list.rows().size()); }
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
