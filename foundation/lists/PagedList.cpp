/*
 * Keeps the rows of a list that a server gives page by page, and decides what to ask next.
 * Questions go out through `ask` and their answers return to `answered`: pages from the beginning
 * gather in `m_fresh` until `takeFresh` replaces the rows with them together, later ones are
 * appended by `takeNext`. Both use `add`, which moves `m_next`, where the next question starts,
 * and `m_known`, the furthest end that was read. Removals move only `m_next` back, so that the
 * last page is asked for again.
 */
#include "foundation/lists/PagedList.h"

#include <algorithm>
#include <utility>

#include "platform/views/HostTableView.h"

namespace kx {

PagedList::PagedList(std::string idKey, std::function<void(std::int64_t, Done)> ask, std::function<void()> changed)
    : PagedList([key = std::move(idKey)](const Value& row) { return row[key].text(); }, std::move(ask),
                std::move(changed)) {}

PagedList::PagedList(IdOf idOf, std::function<void(std::int64_t, Done)> ask, std::function<void()> changed)
    : m_idOf(std::move(idOf)),
      m_ask(std::move(ask)),
      m_changed(std::move(changed)),
      m_more([this] { this->ask(m_next); }) {}

void PagedList::showIn(ListCore& table) {
  table.follow(m_more);
  table.sayEnd();
  table.reload();
  m_shown = {table, [this, &table](bool isAnswer) {
               // The table may show another list by now, which this one must not reload.
               if (!table.follows(m_more)) return;
               if (isAnswer) table.stopRefreshing();
               table.reload();
             }};
}

// ---- Asking

void PagedList::loadFirst() {
  if (m_isLoaded) return m_changed();
  reload();
}

void PagedList::loadMore() {
  if (m_isLoaded) return m_more.load();
  loadFirst();
}

void PagedList::reload() {
  if (!m_more.isBeginning()) restart();
}

void PagedList::restart() { begin(0); }
void PagedList::renew() { begin(m_known); }
void PagedList::overtake() {
  if (m_more.isBeginning()) begin(m_freshEnd);
}

void PagedList::begin(std::int64_t end) {
  m_more.restart();
  m_fresh.clear();
  m_freshEnd = end;
  ask(0);
}

void PagedList::ask(std::int64_t index) {
  // Both are set before the request goes out, as the answer may come while `m_ask` still runs.
  m_asked = index;
  m_hasShrunk = false;
  m_ask(index, m_more.question().guard([this, index](const Page& page) { answered(index, page); }));
}

// ---- Answers

void PagedList::answered(std::int64_t index, const Page& page) {
  // No answer came at first, and the list has gone on. Whoever has read on keeps his place.
  const bool isLate = !isLoading() || index != m_asked, isFirst = index == 0;
  // With `m_next` at 40, a late page 20 is dropped, since the list has gone past it; a late page
  // 40 still fits.
  if (isLate && (!page.ok || (!isFirst && index != m_next))) return;
  if (isLate && isFirst) {
    m_more.restart();
    m_freshEnd = m_pages.size() > 1 ? m_known : 0;
  }
  if (!page.ok) {
    m_fresh.clear();
    m_more.failed();
  } else if (m_more.isBeginning()) {
    m_fresh.push_back({index, page});
    // With `m_freshEnd` at 60, the pages that end at 20 and 40 ask on, and the one that ends at 60
    // replaces the rows. Until then the return skips both callbacks. A page whose `next` isn't
    // beyond its own index ends the gathering, or it would be asked for without end.
    if (page.more && page.next > index && page.next < m_freshEnd) return ask(page.next);
    takeFresh();
  } else {
    takeNext(index, page);
  }
  if (page.ok && m_rows.empty()) m_more.reached(0);  // nobody can touch the end of nothing
  m_shown(true);
  m_changed();
}

void PagedList::takeFresh() {
  const std::vector<Fresh> fresh = std::exchange(m_fresh, {});
  const bool joins = fresh.front().page.joins;
  m_isLoaded = true;
  m_pages.clear();
  if (!joins) {
    m_rows.clear();
    m_ids.clear();
    m_known = 0;
  }
  for (const auto& [index, page] : fresh) add(index, page, index == 0 && !joins);  // the first one as it is
  m_more.begin(fresh.back().page.more);
}

void PagedList::takeNext(std::int64_t index, const Page& page) {
  const std::size_t before = m_rows.size();
  // True for a page that came again after a removal. If it adds nobody, the next one is asked for
  // at once, but not if `next` stays at or before this index, which could go on for ever.
  const bool wasRead = page.next > index && page.next <= m_known;
  add(index, page, false);
  if (m_hasShrunk) goBack();
  m_more.came(page.more || m_hasShrunk);
  if (wasRead && m_rows.size() == before) m_more.load();  // what was read before needs no touch
}

void PagedList::add(std::int64_t index, const Page& page, bool takesAll) {
  if (m_pages.empty() || m_pages.back().index != index) m_pages.push_back({index, m_rows.size()});
  for (const Value& row : page.rows.items()) {
    const std::string id = m_idOf(row);
    // The ids of removed rows stay in `m_ids`, so a later page can't bring them back. Rows without
    // an id can't be compared and are taken.
    const bool isNew = id.empty() || m_ids.insert(id).second;
    if (isNew || takesAll) m_rows.push_back(row);
  }
  m_next = page.next;
  m_known = std::max(m_known, m_next);
}

// The server's list is shorter by those who were removed, too, and whoever followed has moved up into pages that were
// read. So the last page that still begins among the rows comes once more.
void PagedList::goBack() {
  if (m_pages.empty()) return;
  while (m_pages.size() > 1 && m_pages.back().before > m_rows.size()) m_pages.pop_back();
  // With pages at 0, 20 and 40 and 60 rows, one removal leaves 59, and page 40 comes again. After
  // 21 removals 39 are left, fewer than the 40 before the last page, so it is page 20.
  m_next = m_pages.back().index;
}

// ---- Changes

void PagedList::remove(const std::string& id) {
  if (std::erase_if(m_rows, [&](const Value& row) { return m_idOf(row) == id; }) > 0) shrunk();
}

void PagedList::remove(const Value& row) {
  if (std::erase(m_rows, row) > 0) shrunk();
}

void PagedList::shrunk() {
  m_hasShrunk = true;
  goBack();
  overtake();  // the answer may still know who has gone
  if (m_rows.empty()) m_more.load();
  m_shown(false);
  m_changed();
}

void PagedList::set(const Value& row, std::string_view key, const Value& value) {
  const std::string id = m_idOf(row);
  for (Value& each : m_rows) {
    if (each == row || (!id.empty() && m_idOf(each) == id)) each = each.copy().set(key, value);
  }
  overtake();
  m_shown(false);
}

void PagedList::replace(const Value& row, const Value& by) {
  std::ranges::replace(m_rows, row, by);
  overtake();
  m_shown(false);
}

void PagedList::insertFirst(const Value& row) {
  m_rows.insert(m_rows.begin(), row);
  m_ids.insert(m_idOf(row));
  // Without this, `goBack` would compare with a count that lacks the new row, and drop a page one
  // removal too late.
  for (Start& page : m_pages) ++page.before;
  m_shown(false);
}

}  // namespace kx
