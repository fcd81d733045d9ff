#include "foundation/lists/PagedList.h"

#include <utility>

#include "platform/views/HostTableView.h"

namespace kx {

PagedList::PagedList(std::string idKey, std::function<void(std::int64_t, Done)> ask, std::function<void()> changed)
    : PagedList([key = std::move(idKey)](const Value& row) { return row[key].text(); }, std::move(ask),
                std::move(changed)) {}

PagedList::PagedList(IdOf idOf, std::function<void(std::int64_t, Done)> ask, std::function<void()> changed)
    : m_idOf(std::move(idOf)), m_ask(std::move(ask)), m_changed(std::move(changed)) {}

void PagedList::loadMore() {
  if (m_more) load(m_next);
}

void PagedList::load(std::int64_t index) {
  if (m_loading) return;
  m_loading = true;
  m_ask(index, [this, index](const Page& page) {
    const std::size_t before = index == 0 ? 0 : m_rows.size();  // a server may begin anew by itself, again and again
    m_loading = false;
    m_answered = page.ok;
    if (page.ok) take(page);
    m_grew = page.ok && m_rows.size() > before;
    m_changed();
  });
}

void PagedList::take(const Page& page) {
  if (page.start == 0) {
    m_rows.clear();
    m_ids.clear();
  }
  for (const Value& row : page.rows.items()) {
    const std::string id = m_idOf(row);
    const bool isNew = id.empty() || m_ids.insert(id).second;
    if (isNew || page.start == 0) m_rows.push_back(row);  // the first page is taken as it is
  }
  m_loaded = true;
  m_next = page.next;
  m_more = page.more;
}

void PagedList::remove(const std::string& id) {
  std::erase_if(m_rows, [&](const Value& row) { return m_idOf(row) == id; });
}

void PagedList::remove(const Value& row) { std::erase(m_rows, row); }

void PagedList::set(const Value& row, std::string_view key, const Value& value) {
  const std::string id = m_idOf(row);
  for (Value& each : m_rows) {
    if (each == row || (!id.empty() && m_idOf(each) == id)) each = each.copy().set(key, value);
  }
}

// The end is taken back only after rows have come: a list whose request fails would ask again without pause.
void showPaging(ListCore& table, const PagedList& list) {
  if (!list.hasMore()) return table.noMoreData();
  list.hasGrown() ? table.resetLoadMore() : table.stopLoading();
}

}  // namespace kx
