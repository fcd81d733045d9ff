#include "game_hall/rooms/WolfCommonPresent.h"

#include <utility>

#include "foundation/logs/TraceLogger.h"
#include "game_hall/core/api/HomeRows.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/TextStore.h"

namespace kx::hall {

WolfCommonPresent::WolfCommonPresent(HostView& parent, ListPlace place, const Value& tab, bool isGame, OnReply onReply)
    : m_place(std::move(place)),
      m_tab(tab),
      m_isGame(isGame),
      m_onReply(std::move(onReply)),
      m_rows(m_tab, isGame, m_place.hall.known) {
  const auto refresh = [this] {
    if (m_tab.isFriend()) requestNewBroadcastList();
    refreshData();
  };
  m_list = std::make_unique<CommonCollectPresent>(parent, m_place,
                                                  CommonCollectPresent::Actions{refresh, [this] { loadMoreData(); }});
  if (m_tab.isFriend()) listenToHomePage();
  refresh();
}

void WolfCommonPresent::listenToHomePage() {
  m_place.hall.host().events.on("NTF_KX_HALL_HOMEPAGE_APPEAR", m_life,
                                [this](const Value&) { requestNewBroadcastList(); });
}

// ---- Pages

void WolfCommonPresent::refreshData() {
  const Operation& first = m_isGame ? op::refreshGameData : op::refreshData;
  m_place.hall.api().loadList(first, m_tab.path, {{"tabkey", m_tab.key}}, m_life,
                              [this](const ApiReply& reply) { firstPageCame(reply); });
}

void WolfCommonPresent::firstPageCame(const ApiReply& reply) {
  if (!reply.reply || (!reply.ok && m_rows.rows().empty())) {
    m_rows.fail();
    return show(false, true);
  }
  if (!reply.ok) return show(false, true);
  const bool hasMore = add(reply.data, true);
  if (!m_isGame) keepOwnRoom(reply.data);
  show(hasMore, true);
  if (m_onReply) m_onReply(reply);
}

void WolfCommonPresent::keepOwnRoom(const Value& data) {
  m_place.hall.host().preferences.set("app_debug_log_es_switch", data["app_debug_log_es_switch"].text());
  if (!m_tab.isFriend() && !m_tab.isWolf()) return;
  m_place.hall.known.own = data["own"];
  m_place.hall.known.profile = data["profile"];
}

void WolfCommonPresent::loadMoreData() {
  const auto done = [this](const ApiReply& reply) { nextPageCame(reply); };
  const HttpRequestManager& api = m_place.hall.api();
  if (m_isGame) {
    api.loadList(op::loadGameMoreData, m_tab.path, {{"pageNum", m_rows.next()}, {"tabkey", m_tab.key}}, m_life, done);
  } else {
    api.loadList(op::loadMoreData, m_tab.path,
                 {{"index", std::to_string(m_rows.next())}, {"offset", m_rows.offset()}, {"tabkey", m_tab.key}}, m_life,
                 done);
  }
}

void WolfCommonPresent::nextPageCame(const ApiReply& reply) { show(reply.ok && add(reply.data, false), false); }

bool WolfCommonPresent::add(const Value& data, bool isRefresh) {
  const bool hasMore = m_rows.add(data, isRefresh);
  if (!m_isGame) trace(data, isRefresh);
  return hasMore;
}

// For those who look into a list that came out wrong.
void WolfCommonPresent::trace(const Value& data, bool isRefresh) const {
  constexpr std::pair<RowTheme, std::string_view> Steps[] = {{RowTheme::KingKong, "home_page_load_kingKong"},
                                                             {RowTheme::MatchEnters, "home_page_load_enters"},
                                                             {RowTheme::Attention, "home_page_attention"},
                                                             {RowTheme::MoreGames, "home_page_wolfBtnsItem"}};
  const TraceLogger& trace = m_place.hall.trace();
  trace.logInfo("home_page_handleRequestData",
                Value::map({{"tabKey", m_tab.key}, {"isRefresh", isRefresh}, {"data", data}}));
  for (const Value& row : m_rows.rows()) {
    for (const auto& [theme, step] : Steps) {
      if (isRefresh && themeOf(row) == theme) trace.logInfo(step, row);
    }
  }
  trace.logInfo("home_page_hook_end", Value::map({{"tabKey", m_tab.key}, {"rows", int(m_rows.rows().size())}}));
}

void WolfCommonPresent::show(bool hasMore, bool isRefresh) {
  m_list->refreshData(m_rows.rows(), hasMore, isRefresh, m_tab.countType);
}

// ---- Promotion broadcasts

void WolfCommonPresent::requestNewBroadcastList() {
  m_place.hall.api().call(op::getNewBroadcastList, {{"source", "WOLF"}}, m_life, [this](const ApiReply& reply) {
    if (reply.ok && m_rows.setBroadcasts(reply.data)) show(false, false);
  });
}

}  // namespace kx::hall
