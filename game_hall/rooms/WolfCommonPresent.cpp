/*
 * Runs one tab: it asks the server for pages and broadcasts, has TabRows make rows of the replies
 * and gives these to RoomGrid. A first page arrives in firstPageCame and a next one in
 * nextPageCame; both go through add() and end in show(). First pages, next pages and broadcasts
 * each have their own question, so that one kind can be asked anew without touching the others.
 * What the server says of the user's own room goes into the hall's shared knowledge.
 */
#include "game_hall/rooms/WolfCommonPresent.h"

#include <algorithm>
#include <utility>

#include "foundation/logs/TraceLogger.h"
#include "foundation/page/leadOn.h"
#include "game_hall/core/api/HomeRows.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/TextStore.h"

namespace kx::hall {

WolfCommonPresent::WolfCommonPresent(HostView& parent, ListPlace place, const Value& tab, bool isGame, OnReply onReply)
    : m_place(std::move(place)),
      m_tab(tab, isGame),
      m_onReply(std::move(onReply)),
      m_rows(m_tab, m_place.hall.known),
      m_more([this] { loadMoreData(); }) {
  // Serves both the pull on the list and the first load at the end of this constructor.
  const auto refresh = [this] {
    if (m_tab.isFriend()) requestNewBroadcastList();
    refreshData();
  };
  m_list = std::make_unique<RoomGrid>(parent, m_place, refresh, m_more);
  if (m_tab.isFriend()) {
    m_place.hall.host().events.on("NTF_KX_HALL_HOMEPAGE_APPEAR", m_life,
                                  [this](const Value&) { requestNewBroadcastList(); });
  }
  // Comes last because the handlers of the replies use m_list without asking whether it is there.
  refresh();
}

// ---- Pages

void WolfCommonPresent::refreshData() {
  m_question.restart();  // its answer would be older than this one
  const Operation& first = m_tab.isGame ? op::refreshGameData : op::refreshData;
  m_place.hall.api().loadList(first, m_tab.path, {{"tabkey", m_tab.key}}, m_question,
                              [this](const ApiReply& reply) { firstPageCame(reply); });
}

// It may come twice, first as the phone has kept it. What is there stays when no newer answer comes.
void WolfCommonPresent::firstPageCame(const ApiReply& reply) {
  m_list->stopRefreshing();
  if (reply.ok) {
    // If the first page ends at 20 and the rows already reach 40, a late answer doesn't replace
    // them. If they reach 20 as well, it does.
    const bool hasReadOn = reply.isLate && m_rows.next() > m_rows.pageAfter(reply.data);  // he keeps his place
    if (!hasReadOn) begin(add(reply.data, true));
    // What the phone has kept may be older than a room that was made meanwhile.
    if (!m_tab.isGame && !(reply.isKept() && m_place.hall.known.own)) keepOwnRoom(reply.data);
  } else if (m_rows.rows().empty()) {
    m_rows.fail();
    begin(false);
  } else if (reply.isLost() && isOnTop(m_place.hall.page())) {
    m_place.hall.api().showFailure({.toast = Toast::Host}, reply);
  }
  show(true);
  // Called when the list already has the new rows, and not at all for a failure.
  if (reply.ok && m_onReply) m_onReply(reply);
}

// A next page that is on its way counts as long as it follows what is there now: any other would leave rooms out.
void WolfCommonPresent::begin(bool more) {
  // If the page from 20 was asked for and the new first page ends at 20, the answer still fits. If
  // the page from 40 was asked for, the rooms from 20 to 39 would be left out, so the question is
  // dropped.
  if (more && m_more.isLoading() && m_asked == m_rows.next()) return;
  m_more.restart();
  m_more.begin(more);
}

void WolfCommonPresent::keepOwnRoom(const Value& data) {
  // Stored for each tab that gets here; the own room and the profile below are taken from two tabs
  // only.
  m_place.hall.host().preferences.set("app_debug_log_es_switch", data["app_debug_log_es_switch"].text());
  if (!m_tab.isFriend() && !m_tab.isWolf()) return;
  m_place.hall.known.own = data["own"];
  m_place.hall.known.profile = data["profile"];
}

void WolfCommonPresent::loadMoreData() {
  // Noted for begin(), which compares it with the mark after a refresh.
  m_asked = m_rows.next();
  const HttpRequestManager& api = m_place.hall.api();
  const auto came = [this](const ApiReply& reply) { nextPageCame(reply); };
  if (m_tab.isGame) {
    api.loadList(op::loadGameMoreData, m_tab.path, {{"pageNum", m_asked}, {"tabkey", m_tab.key}}, m_more.question(),
                 came);
  } else {
    api.loadList(op::loadMoreData, m_tab.path,
                 {{"index", std::to_string(m_asked)}, {"offset", m_rows.offset()}, {"tabkey", m_tab.key}},
                 m_more.question(), came);
  }
}

void WolfCommonPresent::nextPageCame(const ApiReply& reply) {
  if (reply.ok) {
    // Has to come before show(), because the grid asks hasMore() to decide whether to add its
    // closing row.
    m_more.came(add(reply.data, false));
  } else {
    m_more.failed();
  }
  show(false);
}

bool WolfCommonPresent::add(const Value& data, bool isRefresh) {
  // The rows come first, since trace() looks for the finished ones among them.
  const bool hasMore = m_rows.add(data, isRefresh);
  if (!m_tab.isGame) trace(data, isRefresh);
  return hasMore;
}

// For those who look into a list that came out wrong: what each step had before it.
void WolfCommonPresent::trace(const Value& data, bool isRefresh) const {
  const TraceLogger& trace = m_place.hall.trace();
  const auto traceRow = [&](RowTheme theme, std::string_view step) {
    const auto row = std::ranges::find(m_rows.rows(), theme, themeOf);
    // A step is logged only for a first page and only if its row exists, so a step that is absent
    // from the log tells that the row was not made.
    if (isRefresh && row != m_rows.rows().end()) trace.logInfo(step, *row);
  };
  const Value tab = Value::map({{"tabKey", m_tab.key}}), count = tab.copy().set("rows", int(m_rows.rows().size()));
  trace.logInfo("home_page_handleRequestData", tab.copy().set("isRefresh", isRefresh).set("data", data));
  trace.logInfo("home_page_hook_start", tab);
  if (m_tab.isFriend() && isRefresh) {
    const Value enters = tab.copy().set("topArea", data["topArea"]).set("matchArea", data["matchArea"]);
    trace.logInfo("home_page_load_enter_start", enters);
    traceRow(RowTheme::KingKong, "home_page_load_kingKong");
    traceRow(RowTheme::MatchEnters, "home_page_load_enters");
    trace.logInfo("home_page_load_enter_end", enters);
  }
  traceRow(RowTheme::Attention, "home_page_attention");
  traceRow(RowTheme::MoreGames, "home_page_wolfBtnsItem");
  // Counts the rooms as sent, with those that were left out as known; "count" has the rows of the
  // finished list.
  trace.logInfo("home_page_filterRepeatData", tab.copy().set("rooms", data["list"].size()));
  trace.logInfo("home_page_roomSourceJoined", count);
  trace.logInfo("home_page_hook_end", count);
}

void WolfCommonPresent::show(bool isRefresh) { m_list->refreshData(m_rows.rows(), isRefresh, m_tab.countType); }

void WolfCommonPresent::requestNewBroadcastList() {
  m_broadcasts.restart();
  m_place.hall.api().call(op::getNewBroadcastList, {{"source", "WOLF"}}, m_broadcasts, [this](const ApiReply& reply) {
    // When there is no place yet the broadcasts stay in m_rows, and a later first page puts them
    // in. The list is then left alone here.
    if (reply.ok && m_rows.setBroadcasts(reply.data)) show(false);
  });
}

}  // namespace kx::hall
