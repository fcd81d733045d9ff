/*
 * Keeps a feed of followed streamers and recommended rooms up to date. The first answer sets where
 * both parts lie in m_rows, further pages lengthen the second, and two polls ask about one part
 * each. Changes come back with an index that counts within the part, so the bounds have to fit
 * m_rows whenever rows change.
 */
#include "live_feed/page/Dynamic2GridStyleView.h"

#include <algorithm>

namespace kx::live {

// The polls take functions instead of rows, because the rows and their bounds change with each
// page.
Dynamic2GridStyleView::Dynamic2GridStyleView(LiveContext& live)
    : DynamicBaseView(live, {.title = "直播动态",
                             .rows = parseStyle3ListData,
                             .notice = RowKind::SmallNotice,
                             .loadParams = Value::map({{"recLimit", 40}})}),
      m_followedPoll(
          live, CheckOnlineManager::Followed, [this] { return rowsFrom(0, m_followed); },
          [this](const Value& changes) { handleCheckOnLineCallBack(changes); }),
      m_recommendedPoll(
          live, CheckOnlineManager::Recommended, [this] { return rowsFrom(m_firstRecommended, m_recommended); },
          [this](const Value& changes) { handleRecCheckOnLineCallBack(changes); }) {}

void Dynamic2GridStyleView::viewAppear() {
  DynamicBaseView::viewAppear();
  m_followedPoll.resume();
  m_recommendedPoll.resume();
}

void Dynamic2GridStyleView::viewDisappear() {
  DynamicBaseView::viewDisappear();
  m_followedPoll.pause();
  m_recommendedPoll.pause();
}

// ---- Loading

void Dynamic2GridStyleView::loadDataFinish(const ListAnswer& answer) {
  m_followed = answer.list.followed;
  m_firstRecommended = answer.list.firstRecommended;
  m_recommended = answer.list.recommended;
  m_recommendedStyle = answer.recommendedStyle;
  m_more.begin(answer.more);
  m_followedPoll.doCheckOnLine(!answer.isPreview);
  m_recommendedPoll.doCheckOnLine(!answer.isPreview);
}

void Dynamic2GridStyleView::loadMore() {
  m_presenter.requestMoreListData(m_loadParams, m_more.question(),
                                  [this](const ListAnswer& answer) { loadMoreDataFinish(answer); });
}

void Dynamic2GridStyleView::loadMoreDataFinish(const ListAnswer& answer) {
  // Rows and bounds stay as they are, and m_more learns that the page didn't come.
  if (!answer.ok) return m_more.lost();
  const int before = int(m_rows.size()), count = int(answer.list.rows.size());
  m_rows.insert(m_rows.end(), answer.list.rows.begin(), answer.list.rows.end());
  // Without rooms so far, the recommended part begins where the new rows do.
  if (m_recommended == 0) m_firstRecommended = before;
  // Rows without data are no rooms. They may stand only behind the rooms, or the range would take
  // them in and miss real ones.
  m_recommended += int(std::ranges::count_if(answer.list.rows, [](const Row& row) { return !row.data.empty(); }));
  if (count > 0) m_list->insertRows(before, count);
  m_more.came(answer.more);
}

// ---- What has changed. The list may be another one since the service was asked, so that each change must still fit.

std::vector<Value> Dynamic2GridStyleView::rowsFrom(int first, int count) const {
  std::vector<Value> rows;
  for (int i = first; i < first + count; ++i) rows.push_back(m_rows[std::size_t(i)].data);
  return rows;
}

void Dynamic2GridStyleView::handleCheckOnLineCallBack(const Value& changes) {
  for (const Value& change : changes.items()) {
    // A change without an index becomes -1 and is skipped, as 0 would mean the first streamer.
    const auto at = change["index"].whole(-1);
    if (at < 0 || at >= m_followed) continue;
    Row& row = m_rows[std::size_t(at)];
    if (!sameId(row.data["kanuid"], change["kanuid"])) continue;
    if (updateStreamer(row.data, change)) m_list->reloadRow(int(at));
  }
}

// A room that has ended gives its place to another one.
void Dynamic2GridStyleView::handleRecCheckOnLineCallBack(const Value& changes) {
  for (const Value& change : changes.items()) {
    const auto position = change["index"].whole();
    if (position < 0 || position >= m_recommended) continue;
    // With the first room in row 3, position 1 means row 4. Here a missing index counts as 0, the
    // first room.
    const int at = m_firstRecommended + int(position);
    Row& row = m_rows[std::size_t(at)];
    if (!sameId(row.data["roomid"], change["oldRoomid"])) continue;
    if (!sameId(change["roomid"], change["oldRoomid"])) {
      // The row gets its own copy, since a later change may set "follow" in it.
      row = {recommendedKind(change, m_recommendedStyle), change.copy()};
      // The presenter has to know the new room, or a further page could list it once more.
      m_presenter.listed(change);
    } else if (row.data["follow"].flag() != change["follow"].flag()) {
      row.data.set("follow", change["follow"]);
    } else {
      continue;  // its video plays on
    }
    m_list->reloadRow(at);
  }
}

}  // namespace kx::live
