/*
 * Joins a paged list to a table and leaves the look of the rows to subclasses. The list calls
 * ask() when it wants a page; the answer goes through dataOf() and pageOf() back to the list by
 * `done`. The table in turn asks this adapter for three sections: a head, the items and one
 * closing row. `m_end` decides whether that last row is absent, the end line or the text for an
 * empty list.
 */
#include "nimbus/core/widgets/PagedRows.h"

#include <cmath>
#include <utility>

#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/Posts.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/widgets/NavView.h"
#include "nimbus/core/widgets/NoMoreDataCell.h"
#include "nimbus/core/widgets/NoResultView.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"

namespace kx::nimbus {
namespace {

constexpr int PageSize = 20;
constexpr std::string_view EndId = "NoMoreData", EmptyId = "NoResult";

}  // namespace

PagedRows::PagedRows(NimbusContext& nimbus, PagedList::IdOf idOf)
    : m_nimbus(nimbus),
      m_list(
          std::move(idOf), [this](std::int64_t index, const PagedList::Done& done) { ask(index, done); },
          [this] { showEmpty(); }),
      m_table(makeRef<HostTableView>()) {
  m_table->fill().indicator(false).adapter(m_life, *this);
  m_table->onRefresh(m_life, [this] { startRequest(); });
  m_list.showIn(*m_table);
  m_table->sayEnd(false);
  nimbus.posts().onNews(m_life, [this] { m_list.overtake(); });
}

// ---- Loading

void PagedRows::startRequest() { m_list.restart(); }
void PagedRows::askAgain() { m_list.reload(); }

void PagedRows::ask(std::int64_t index, const PagedList::Done& done) {
  // Read before the call and kept for the answer, which is then treated as the kind of page that
  // was asked for.
  const bool isRefresh = m_list.isBeginning();
  const Value params = fields(isRefresh).set("index", index).set("count", PageSize);
  m_nimbus.api().call(operation(), params, m_list.question(), [this, isRefresh, done](const ApiReply& reply) {
    m_hasFailed = !reply.ok;
    m_isLate = reply.isLate;
    const Value data = reply.ok ? dataOf(reply) : Value();
    // An answer can be ok and still hold no page; then missed() runs although hasFailed() is
    // false.
    if (!data) {
      missed();
      return done({});
    }
    const Page page = pageOf(data, isRefresh);
    const Value& numbers = page.numbers;
    // A first page without rows ends the list whatever "remain" says, while a later one may be
    // empty and the list still goes on.
    const bool hasMore = numbers["remain"].num() > 0, hasRows = !isRefresh || !page.rows.empty();
    done({.ok = true,
          .rows = page.rows,
          .next = numbers["index"].whole() + numbers["count"].whole(),
          .more = hasMore && page.mayGoOn && hasRows});
    // Looked at after `done`, when the list has had the answer. Without rows, `m_end` is left to
    // showEmpty().
    if (!m_list.isLoading() && !items().empty()) m_end = hasMore ? Open : NoMoreData;
  });
}

// Tests the raw reply but returns the prepared data; a "data" that is no map counts as no page.
Value PagedRows::dataOf(const ApiReply& reply) const { return reply.reply["data"].isMap() ? reply.data : Value(); }

void PagedRows::showEmpty() {
  if (items().empty()) m_end = saysNothing() ? NoResult : Open;
  m_table->reload();
}

void PagedRows::dressEmpty(NoResultView& view) {
  const HostSystem& system = m_nimbus.host().system;
  view.height(std::floor((system.screen.height - system.statusBarHeight - NavView::Height) * 2 / 3));
  view.onTap([this] { m_table->startRefreshing(); });
}

void PagedRows::insertFirst(const Value& row) {
  // The text for an empty list must give way before the row goes in, so the end line takes its
  // place.
  if (m_end == NoResult) m_end = NoMoreData;
  m_list.insertFirst(row);
}

// ---- Rows

int PagedRows::rows(int section) {
  // The head and the closing row are conditions that count as 0 or 1.
  return section == Items ? int(items().size()) : section == Top ? hasHead() : m_end != Open;
}

std::string PagedRows::reuseId(RowAt at) {
  if (at.section == Items) return kindOf(items()[std::size_t(at.row)]);
  return std::string(at.section == Top ? Head : m_end == NoMoreData ? EndId : EmptyId);
}

void PagedRows::create(HostCell& cell) {
  // The reuse id alone chooses the view, so kindOf() must not return "NoMoreData" or "NoResult"
  // for a row.
  if (cell.reuseId() == EndId) {
    cell.add<NoMoreDataCell>().updateTip(endTip());
  } else if (cell.reuseId() == EmptyId) {
    dressEmpty(cell.add<NoResultView>().width(Dim::match()));
  } else {
    createRow(cell);
  }
}

void PagedRows::fill(HostCell& cell, RowAt at) {
  // The cast relies on create(), which puts a NoResultView first into a cell with this id.
  if (cell.reuseId() == EmptyId) return fillEmpty(static_cast<NoResultView&>(*cell.children()[0]));
  // The head comes to fillRow() too, with row 0 like the first item; the cell's reuse id tells
  // them apart. The end line got its text in create().
  if (at.section != Bottom) fillRow(cell, at.row);
}

}  // namespace kx::nimbus
