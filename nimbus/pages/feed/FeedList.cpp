/*
 * Keeps the feed's rows and shows them in a table that asks this class for its cells. The owner
 * loads the data: refresh and loadMore go out through Actions, and the answer comes back through
 * fillData, fillNoData or loadError. A row in m_rows is either a map, which is a card, or a text,
 * which is a marker such as TopBar or NoMoreData, and much of the code tells them apart by that.
 * Every change goes into m_rows first and to the table second, since the table reads the rows from
 * here.
 */
#include "nimbus/pages/feed/FeedList.h"

#include <algorithm>
#include <cmath>

#include "foundation/logs/RecordUtils.h"
#include "nimbus/cards/OtherRows.h"
#include "nimbus/cards/makeRow.h"
#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/FeedActionHandler.h"
#include "nimbus/core/InPageViews.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/Posts.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/NoMoreDataCell.h"
#include "nimbus/core/widgets/NoResultView.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/time/Callback.h"

namespace kx::nimbus {
namespace {

constexpr int TappedAtEnd = 10;  // the row that a tap on the visitor's last row reports
constexpr std::string_view TopBar = "TopBar", NoMoreData = "NoMoreData", NoResult = "NoResult";

// A cell holds one of its kinds of row.
struct Shown {
  Shown(HostView& cell, CellType type, const CardOwner& owner) : row(makeRow(type, cell, owner)) {}
  std::unique_ptr<FeedRow> row;
};

bool isNotice(const Value& row) { return getTypeByTheme(row["theme"]) == CellType::NoticeCell; }

}  // namespace

// The owner record is made before the table, so its table pointer starts as null and is filled in
// below; the scrolling check looks at m_table only when it is called.
FeedList::FeedList(NimbusContext& nimbus, Actions actions, Options options)
    : m_options(std::move(options)),
      m_actions(std::move(actions)),
      m_owner{nimbus, m_actions.act, m_options.from, nullptr, [this] { return m_table->isScrolling(); }},
      m_view(makeRef<HostView>()),
      m_table(m_view->add<HostTableView>().fill().indicator(false)),
      m_more(m_actions.loadMore) {
  m_view->fill();
  m_owner.table = m_table.get();
  m_table->adapter(m_life, *this).onRefresh(m_life, [this] { m_actions.refresh(*this); });
  m_table->follow(m_more);
  m_table->onDragBegin(m_life, [this] {
    // A second drag before the table comes to rest keeps the first offset, so slid gets the whole
    // way: from 100 to 340 it is 240.
    if (!m_dragBegan) m_dragBegan = m_table->offset();
  });
  m_table->onScrollEnd(m_life, [this] {
    const std::optional<double> began = std::exchange(m_dragBegan, std::nullopt);
    if (began && m_actions.slid) m_actions.slid(m_table->offset() - *began);
  });
  nimbus.posts().onNews(m_life, [this] { changed(); });
  onPostGone(nimbus.host(), m_life, [this](const Value& post, const Value& /*worry*/) { deleted(post); });
  nimbus.host().events.on(Noti::RadioEnded, m_life,
                          [this](const Value& message) { showEnded(payloadOf(message)["roomId"]); });
  nimbus.host().events.on("Notification_nativeToVela_Nimbus_refreshTableViewToTop", m_life,
                          [this](const Value&) { m_table->startRefreshing(); });
}

// ---- Loading

void FeedList::fillData(const Value& items, bool isRefresh, bool noMoreData) {
  m_isFailed = false;
  // A refresh forgets the ids already shown, or its own posts would be dropped as repeated.
  if (isRefresh) m_isForVisitors = false, m_shown.clear(), paging.lookedFor = paging.askedFor;
  std::vector<Value> fresh;
  for (const Value& item : items.items()) {
    // Drops posts that are listed already, as happens when new ones push old ones onto the next
    // page: after 1 and 2, a page with 2 and 3 adds only 3.
    if (m_shown.insert(postOf(item)["feedid"].text()).second) fresh.push_back(taken(item));
  }
  // A page that brings nothing new counts as the end, so the list does not go on asking for more.
  noMoreData |= fresh.empty();
  if (noMoreData) fresh.push_back(NoMoreData);

  // Taken before the new rows go in, as it is the index of the first one for insertRows.
  const int before = isRefresh ? 0 : int(m_rows.size());
  if (isRefresh) {
    m_rows.clear();
    if (m_options.head) m_rows.push_back(TopBar);
  }
  m_rows.insert(m_rows.end(), fresh.begin(), fresh.end());
  if (isRefresh) {
    m_table->reload();
  } else {
    m_table->insertRows(before, int(fresh.size()));
  }
  if (isRefresh) {
    m_more.begin(!noMoreData);
  } else {
    m_more.came(!noMoreData);
  }
  if (m_actions.changed) m_actions.changed(false);
}

Value FeedList::taken(const Value& item) const { return m_owner.nimbus.posts().takeRow(item, m_options.from, this); }

// Replaces all rows, the top bar included, and reports true to the owner; fillData reports false
// once there are rows again.
void FeedList::showOnly(std::string_view marker) {
  m_rows.assign(1, marker);
  m_table->reload();
  if (m_actions.changed) m_actions.changed(true);
}

// An empty refresh leaves the NoResult row alone on the page, while an empty further page puts the
// end marker under the posts. Clearing m_isFailed keeps NoResult from speaking of a net error.
void FeedList::fillNoData(bool isRefresh) {
  m_more.begin(false);
  m_isFailed = m_isForVisitors = false;
  if (isRefresh) return paging.lookedFor = paging.askedFor, showOnly(NoResult);
  m_rows.push_back(NoMoreData);
  m_table->insertRows(int(m_rows.size()) - 1);
}

void FeedList::loadError() {
  m_more.failed();
  // A failure wipes nothing: posts that are there stay, and only a list without any turns into the
  // error row.
  m_isFailed = !hasPosts();
  if (m_isFailed) showOnly(NoResult);
}

bool FeedList::hasPosts() const {
  return std::ranges::any_of(m_rows, [](const Value& row) { return row.isMap(); });
}

// ---- Rows

std::string FeedList::reuseId(RowAt at) {
  // The id doubles as the cell's kind: the marker's text, or the card type as a number, which
  // create turns back into a CellType. Cells are thus reused only among rows of one kind.
  const Value& row = m_rows[std::size_t(at.row)];
  return row.isText() ? row.text() : std::to_string(int(getTypeByTheme(row["theme"])));
}

void FeedList::create(HostCell& cell) {
  const std::string& id = cell.reuseId();
  // The row exists only if fillData found a head in the options, so head can be called unchecked.
  if (id == TopBar) return m_options.head(cell);
  if (id == NoMoreData)
    return void(cell.add<HostView>().width(Dim::match()).height(200).background(Paper).add<NoMoreDataCell>());
  if (id == NoResult) {
    // Two thirds of the table, rounded down: a height of 700 gives 466.
    const double height = std::floor(m_table->size().height * 2 / 3);
    cell.add<NoResultView>().width(Dim::match()).height(height).background(Paper).blockClickRefresh([this] {
      m_table->startRefreshing();
    });
    return;
  }
  cell.make<Shown>(CellType(Value(id).whole()), m_owner);
}

void FeedList::fill(HostCell& cell, RowAt at) {
  if (const Shown* shown = cell.find<Shown>()) {
    // Row numbers handed to cards and to visitorAlertBlock count from 1.
    if (shown->row) shown->row->fillData(m_rows[std::size_t(at.row)], at.row + 1);
  } else if (cell.reuseId() == NoMoreData) {
    fillEnd(cell);
  } else if (cell.reuseId() == NoResult) {
    static_cast<NoResultView&>(*cell.children()[0]).refreshNetError(m_isFailed);
  }
}

void FeedList::fillEnd(HostCell& cell) {
  const bool member = m_owner.nimbus.user().isRegistered;
  // Goes down the same two levels that create built, the paper background and the cell on it; a
  // change there must be made here too.
  auto& end = static_cast<NoMoreDataCell&>(*cell.children()[0]->children()[0]);
  end.updateTip(member ? "到达了小云穹的尽头" : "点击注册小云穹").lines(member && m_options.head);
  // Members get an empty function, which clears the handler a reused cell may still have from a
  // visitor.
  end.onTap(member ? std::function<void()>() : [this] {
    if (visitorAlertBlock) visitorAlertBlock(TappedAtEnd, true);
  });
}

void FeedList::willAppear(HostCell& cell, RowAt at) {
  const Value row = m_rows[std::size_t(at.row)];
  // Coming into sight reports the row's real number and false; a tap on it reports TappedAtEnd and
  // true.
  if (row == Value(NoMoreData) && visitorAlertBlock) return visitorAlertBlock(at.row + 1, false);
  if (row.isMap()) recordCard(row);
}

void FeedList::recordCard(const Value& item) const {
  const Host& host = m_owner.nimbus.host();
  const Value source = postOf(item);
  switch (getTypeByTheme(item["theme"])) {
    case CellType::EmptyCell:
    case CellType::FeedTopStationView: return;
    case CellType::NoticeCell:
      return recordExposure(host, {.requireId = "15689",
                                   .page = "orbelle.home",
                                   .action = "top.notice",
                                   .args = Value::map({{"text", source["content"]}})});
    case CellType::HotDiscussionCell:
      return recordExposure(
          host,
          {.requireId = "16965", .page = "orbelle.home", .action = "content.hot_topic", .args = topicRecord(source)});
    // The remaining card types are recorded below, with the page, action and id from the list's
    // options.
    default: break;
  }
  // A copy, so that adding is_register leaves the row's own logmap as it came.
  Record args = item["logmap"].isMap() ? item["logmap"].copy() : Value::map();
  if (item.has("logmap")) args.set("is_register", m_owner.nimbus.user().isRegistered ? "1" : "0");
  const std::string logId = item["logid"].text();
  const StatisticRecord record{.requireId = m_options.requireId,
                               .page = m_options.page,
                               .action = m_options.action,
                               .logId = logId,
                               .args = args};
  if (m_options.isRecommendation) return recordRecommendation(host, record);
  recordExposure(host, record);
}

// ---- Posts that change

int FeedList::rowOf(const Value& feedId) const {
  const auto found = std::ranges::find_if(
      m_rows, [&feedId](const Value& row) { return row.isMap() && sameId(postOf(row)["feedid"], feedId); });
  return found == m_rows.end() ? -1 : int(found - m_rows.begin());
}

// News refreshes the list only at its beginning or while paging is held; otherwise the rows stay
// as they are.
void FeedList::changed() {
  if (m_more.isBeginning() || paging.held) m_actions.refresh(*this);
}

// Answers to a worry stay: they can be read without it.
void FeedList::deleted(const Value& feedId) {
  // Comes before the search, so that news of a post that is not in this list can refresh it too.
  changed();
  const int row = rowOf(feedId);
  if (row < 0) return;
  // The id stays in m_shown, so a later page cannot bring the deleted post back before the next
  // refresh.
  m_rows.erase(m_rows.begin() + row);
  paging.place.deleted();
  m_table->reload();
}

// Nobody can listen to it any more.
void FeedList::showEnded(const Value& roomId) {
  // The row stays even if its last station has ended. Row and source are copied before the list is
  // exchanged, so the values that came in are not altered.
  for (Value& row : m_rows) {
    if (getTypeByTheme(row["theme"]) != CellType::FeedTopStationView) continue;
    Record onAir = Value::list();
    for (const Value& station : row["source"]["list"].items()) {
      if (!sameId(station["roomId"], roomId)) onAir.add(station);
    }
    row = row.copy().set("source", row["source"].copy().set("list", onAir));
  }
  m_table->reload();
}

// Under the announcement and the stations, if the list begins with them. A row of topics that comes later counts on.
bool FeedList::showPublishedFeed(const Value& item) {
  // Returns false and changes nothing if there are no posts, which also guards the look at the
  // first row. With a head, a first row that is a notice and has a radioCell gives place 1 + 1 + 1
  // = 3; the insertion caps that at the end of the list.
  const std::size_t first = m_options.head ? 1 : 0;
  if (!hasPosts()) return false;
  const std::size_t place = first + isNotice(m_rows[first]) + !m_rows[first]["radioCell"].text().empty();
  for (Value& row : m_rows) {
    if (getTypeByTheme(row["theme"]) != CellType::HotDiscussionCell) continue;
    const Value moved = postOf(row).copy().set("position", postOf(row)["position"].num() + 1);
    // A row may wrap its post in source or be the post itself, so the moved post goes back in the
    // form it was found in.
    row = row["source"].isMap() ? Value(row.copy().set("source", moved)) : moved;
  }
  m_rows.insert(m_rows.begin() + std::ptrdiff_t(std::min(place, m_rows.size())), taken(item));
  // Remembered like a loaded post, so that the next page does not show it twice.
  m_shown.insert(postOf(item)["feedid"].text());
  m_table->reload();
  changed();
  return true;
}

void FeedList::showCommendKeyboard(const Value& feedId, const Value& commentNum, const Value& itemRow) {
  const auto& write = m_owner.nimbus.views().commentBar;
  if (!write) return;
  using Words = Callback<const std::string&>;
  // The left callback holds this reference, so the entry must neither move nor be erased while the
  // keyboard can still call it. Words left behind are kept per post and offered again next time.
  UnsentLines& unsent = m_unsent[feedId.text()];
  write(m_owner.nimbus,
        {.placeholder = "说说你投票的理由",
         .text = unsent.take().text,
         .send = Words(m_life, [=, this](const std::string& text) { sendComment(text, feedId, commentNum); }),
         .left = Words(m_life, [&unsent](const std::string& text) { unsent.keep({text}); }),
         .turned = Callback<bool>(m_life, m_actions.commenting)});
  const int known = int(itemRow.whole());  // from 1
  // Of 10 rows, a given 3 scrolls to index 2. Zero, the last row's number or anything beyond is
  // not taken, and the row is looked up by the post's id.
  const int row = known >= 1 && known < int(m_rows.size()) ? known - 1 : rowOf(feedId);
  if (row >= 0) m_table->scrollToRow(row, true);
}

void FeedList::sendComment(const std::string& text, const Value& feedId, const Value& commentNum) {
  // Dropped on sending and put back below if the request fails, so the words are not lost.
  m_unsent[feedId.text()].drop({text});
  const Value fields = Value::map({{"feedid", feedId},
                                   {"content", commentContent(text)},
                                   {"commentid", ""},
                                   {"source", "fast_vote"},
                                   {"recType", "vote"}});
  const Host& host = m_owner.nimbus.host();
  // Tied to the host's life and free of this, so the toast and the event come even if the list is
  // gone by then; the second callback needs m_unsent and ends with the list. Without a known
  // commentNum no event is posted; with 5 the total is 6.
  const auto tell = [&host, feedId, commentNum](const ApiReply& reply) {
    if (!reply.ok) return;
    host.navigator.toast("评论成功", 1.5);
    if (!commentNum.isNumber()) return;
    postFeedEvent(
        host,
        Value::map({{"total", commentNum.num() + 1}, {"count", 1}, {"feedId", feedId.text()}, {"types", "comment"}}));
  };
  m_owner.nimbus.api().call(URLType::CommentAdd, fields, host.life(), tell, m_life,
                            [this, text, id = feedId.text()](const ApiReply& reply) {
                              if (!reply.ok) m_unsent[id].keep({text});
                            });
}

}  // namespace kx::nimbus
