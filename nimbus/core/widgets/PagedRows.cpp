#include "nimbus/core/widgets/PagedRows.h"

#include <cmath>

#include "nimbus/core/NimbusContext.h"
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

PagedRows::PagedRows(NimbusContext& nimbus) : m_nimbus(nimbus), m_table(makeRef<HostTableView>()) {
  m_table->fill().indicator(false).adapter(m_life, *this);
  m_table->onRefresh(m_life, [this] { startRequest(true); }).onLoadMore(m_life, [this] { startRequest(false); });
  m_table->loadMoreEnabled(false);
}

// ---- Loading

void PagedRows::startRequest(bool isRefresh) {
  const int listing = isRefresh ? ++m_asked : m_listing;
  const Value params = fields(isRefresh).set("index", isRefresh ? 0 : m_next).set("count", PageSize);
  m_nimbus.api().call(operation(), params, m_life, [this, isRefresh, listing](const ApiReply& reply) {
    if (listing != (isRefresh ? m_asked : m_listing)) return;
    m_table->stopRefreshing();
    m_table->stopLoading();
    m_hasFailed = !reply.ok;
    if (reply.ok && reply.reply["data"].isMap()) take(pageOf(reply.data, isRefresh), isRefresh);
    showEmpty();
  });
}

void PagedRows::take(const Page& page, bool isRefresh) {
  if (isRefresh) {
    m_listing = m_asked;
    m_items.clear();
  }
  for (const Value& row : page.rows.items()) m_items.push_back(row);
  m_next = page.numbers["index"].num() + page.numbers["count"].num();
  const bool hasMore = page.numbers["remain"].num() > 0;
  m_end = hasMore || m_items.empty() ? Open : NoMoreData;
  m_table->loadMoreEnabled(hasMore && page.mayGoOn && !m_items.empty());
}

void PagedRows::showEmpty() {
  if (m_items.empty()) m_end = saysNothing() ? NoResult : Open;
  m_table->reload();
}

void PagedRows::dressEmpty(NoResultView& view) {
  const HostSystem& system = m_nimbus.host().system;
  view.height(std::floor((system.screen.height - system.statusBarHeight - NavView::Height) * 2 / 3));
  view.onTap([this] { m_table->startRefreshing(); });
}

void PagedRows::insertFirst(const Value& row) {
  m_items.insert(m_items.begin(), row);
  if (m_end == NoResult) m_end = NoMoreData;
  m_table->reload();
}

// ---- Rows

int PagedRows::rows(int section) {
  return section == Items ? int(m_items.size()) : section == Top ? hasHead() : m_end != Open;
}

void PagedRows::replace(const Value& row, const Value& by) {
  std::ranges::replace(m_items, row, by);
  m_table->reload();
}

std::string PagedRows::reuseId(RowAt at) {
  if (at.section == Items) return kindOf(m_items[std::size_t(at.row)]);
  return std::string(at.section == Top ? Head : m_end == NoMoreData ? EndId : EmptyId);
}

void PagedRows::create(HostCell& cell) {
  if (cell.reuseId() == EndId) {
    cell.add<NoMoreDataCell>().updateTip(endTip());
  } else if (cell.reuseId() == EmptyId) {
    dressEmpty(cell.add<NoResultView>().width(Dim::match()));
  } else {
    createRow(cell);
  }
}

void PagedRows::fill(HostCell& cell, RowAt at) {
  if (cell.reuseId() == EmptyId) return fillEmpty(static_cast<NoResultView&>(*cell.children()[0]));
  if (at.section != Bottom) fillRow(cell, at.row);
}

}  // namespace kx::nimbus
