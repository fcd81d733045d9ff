/*
 * Keeps the feed table's rows in step with folding and with a poll for streamers who go live. A
 * finished load sets the poll up again, and the poll's answer is matched to the rows by index and
 * id. Changed rows are reloaded in the list, while tips gather in the bar until the whole batch is
 * read. m_rows and m_list must change together, as the list is told positions in m_rows.
 */
#include "live_feed/page/DynamicDefaultView.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "foundation/events/EventBus.h"
#include "live_feed/cells/FoldCell.h"
#include "live_feed/core/LiveTraceLog.h"

namespace kx::live {
namespace {

// In row order, as the changes name their rows by index.
std::vector<Value> dataOf(const Rows& rows) {
  std::vector<Value> data;
  for (const Row& row : rows) data.push_back(row.data);
  return data;
}

}  // namespace

DynamicDefaultView::DynamicDefaultView(LiveContext& live)
    : DynamicBaseView(live, {.title = "直播动态", .rows = parseTableListData}),
      m_followedPoll(
          live, CheckOnlineManager::Followed, [this] { return dataOf(m_rows); },
          [this](const Value& changes) { handleCheckOnLineCallBack(changes); }),
      m_openLiveBar(live) {
  live.events().on<FoldChanged>(m_life, [this](const FoldChanged& event) { fold(event.isFold); });
}

void DynamicDefaultView::loadDataFinish(const ListAnswer& answer) {
  // Rows folded away belong to the old list; unfolding would otherwise put them into the new one.
  m_lived.clear();
  m_live.reports().logShow();
  m_followedPoll.doCheckOnLine(!answer.isPreview);
}

void DynamicDefaultView::viewAppear() {
  DynamicBaseView::viewAppear();
  m_followedPoll.resume();
}

void DynamicDefaultView::viewDisappear() {
  DynamicBaseView::viewDisappear();
  m_followedPoll.pause();
  m_openLiveBar.closeAnim();
}

void DynamicDefaultView::fold(bool isFold) {
  const auto row = std::ranges::find(m_rows, RowKind::Fold, &Row::kind);
  if (row == m_rows.end()) return;
  // With the fold row at 2 and three rows below it, first is 3 and rows 3 to 5 go.
  const int first = int(row - m_rows.begin()) + 1;
  if (isFold) {
    m_lived.assign(row + 1, m_rows.end());
    m_rows.erase(row + 1, m_rows.end());
    m_list->deleteRows(first, int(m_lived.size()));
  } else {
    const Rows lived = std::exchange(m_lived, {});
    m_rows.insert(row + 1, lived.begin(), lived.end());
    m_list->insertRows(first, int(lived.size()));
  }
}

// The list may be another one since the service was asked, so that each change must still fit. News of a channel take
// the streamer's place in the list; the tip still leads to the streamer.
void DynamicDefaultView::handleCheckOnLineCallBack(const Value& changes) {
  if (changes.empty()) return;
  for (const Value& change : changes.items()) {
    const auto at = change["index"].whole(-1);
    if (at < 0 || at >= std::int64_t(m_rows.size())) continue;
    Row& row = m_rows[std::size_t(at)];
    if (row.data["kanuid"].text().empty() || !sameId(row.data["kanuid"], change["kanuid"])) continue;
    // Taken before a channel may replace the row, as is_tip and the tip itself are read from the
    // streamer's record.
    const Record streamer = row.data;
    const bool looksNew = updateStreamer(row.data, change);
    const bool isChannel = change["is_channel"].whole() == 1 && change["channel_news"].isMap();
    if (isChannel) row = {RowKind::Streamer, change["channel_news"].copy()};
    if (looksNew || isChannel) m_list->reloadRow(int(at));
    if (streamer["is_tip"].flag()) m_openLiveBar.addQueue(streamer);
  }
  // Called once after the loop, because play shows the first waiting tip at once.
  m_openLiveBar.play();
}

}  // namespace kx::live
