/*
 * Runs a feed of one or two lists, where m_tab says which list current() returns and which
 * operation a request uses. The first appearance loads the list, and later ones refresh it only
 * when the last request is old enough. Tabs exist only if a stored preference allows them, and
 * that preference is rewritten from replies for the next start. Without tabs m_lists[Newest],
 * m_titles and m_pager stay empty, so code that may run then has to test them. Host events can
 * also refresh, close or reload the page.
 */
#include "nimbus/pages/feed/NimbusFeedMsgPage.h"

#include "foundation/page/leadOn.h"
#include "foundation/widgets/ViewPlace.h"
#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/FeedActionHandler.h"
#include "nimbus/core/NimbusCommonUtil.h"
#include "nimbus/core/SharedPlayer.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/Tip.h"
#include "nimbus/pages/feed/FeedReleaseView.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostSystem.h"
#include "platform/services/TextStore.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr std::string_view LastRefreshKey = "KEY_LAST_REFRESH_FEED_TIME",
                           HideNewestKey = "home_main_nimbus_hide_new_feed";
// Both are in seconds: 900 is a quarter of an hour between requests, 0.5 the wait before the tip.
constexpr double StaleAfter = 900, TipAfter = 0.5;

}  // namespace

NimbusFeedMsgPage::NimbusFeedMsgPage(PageHost& page, const NimbusSettings& settings)
    : FeedPage(page, settings, {.from = PageFrom::MainTabList, .joinWord = ActionType::other}) {
  m_nimbus.user().isRegistered = false;  // until a reply says so
  PageWindow& window = page.window();
  window.background(Paper);
  HostView& place = window.add<HostView>().left(0).right(0).top(m_nimbus.host().system.statusBarHeight).bottom(0);
  // This list is made in either layout, and m_tab starts at Hot, so current() has a list from here
  // on.
  m_lists[Hot] = std::make_unique<FeedList>(m_nimbus, listActions(), FeedList::Options{});
  // A preference never written reads as "0", so the tabs are shown until a reply has asked to hide
  // them.
  if (m_nimbus.host().preferences.get(HideNewestKey, "0") == "0") {
    createTabs(place);
  } else {
    place.insert(Ref<HostView>(m_lists[Hot]->contentView()));
  }
  showLoading(place, TitleGroupView::Height);
  m_buttons = addPublishButton(window, m_nimbus.host().system, [this] { act(ActionType::release, {}); });

  listen();
  listenToVotes();
  window.onAppear(m_life, [this] { appeared(); });
  const auto& created = m_nimbus.host().nimbus.feedCreated;
  if (created && m_nimbus.host().system.isAndroid()) created();
  // The page may have been covered during the wait, so whether it is on top is asked when the time
  // is up, not before.
  page.after(m_nimbus.host().system.isIos() ? 0.4 : 0, m_life, [this] {
    if (isOnTop(m_nimbus.page())) m_nimbus.open().handleTargetPage();
  });
}

void NimbusFeedMsgPage::createTabs(HostView& place) {
  m_lists[Newest] = std::make_unique<FeedList>(m_nimbus, listActions(), FeedList::Options{});
  HostLinearLayout& column = place.add<HostLinearLayout>().fill();
  // The titles must stand in the order of Tab, since a title's index is cast to it: 0 is Hot, 1 is
  // Newest.
  m_titles = column.add<TitleGroupView>(std::vector<std::string>{"热门", "最新"}).onClick([this](int title) {
    scrollToIndexAndRefresh(Tab(title));
  });
  m_pager = column.add<HostViewPager>().width(Dim::match()).weight(1);
  m_pager->pages<ViewPlace>(
      m_life, [] { return 2; }, [this](ViewPlace& cell, int tab) { cell.show(m_lists[tab]->contentView()); });
  // After a tap on a title m_tab already equals the settled page and nothing is left to do. After
  // a swipe it still names the old one, so the titles are moved; m_tab itself is changed in
  // scrollToIndexAndRefresh alone.
  m_pager->onSettled(m_life, [this](int tab) {
    if (tab != m_tab) m_titles->scrollToIndex(tab);
  });
}

void NimbusFeedMsgPage::scrollToIndexAndRefresh(Tab tab) {
  m_pager->scrollTo(tab, true);  // it may be on its way to the other one
  if (tab == m_tab) return;
  m_loading.reset();
  // The old list is stopped while m_tab still names it; after the next line current() is the new
  // one.
  m_lists[m_tab]->stopRefreshing();
  m_tab = tab;
  turnedTo(*m_lists[tab]);
}

// The host may lack inExperiment, which then counts as not being in simple mode. The tip needs the
// new menu and is asked for at each appearance.
void NimbusFeedMsgPage::appeared() {
  const auto& experiment = m_nimbus.host().nimbus.inExperiment;
  const bool isSimple = experiment && experiment("whiteSimpleMode");
  if (hasNewMenu(m_nimbus.host().system) && !isSimple)
    m_nimbus.page().after(TipAfter, m_life, [this] { showHelpTip(m_nimbus, *m_buttons, Brand); });
  // exchange returns the former value, so only the first appearance takes this way out and loads
  // without looking at the stored time.
  if (!std::exchange(m_hasAppeared, true)) return requestFeedList(true, Auto);
  const double last = Value(m_nimbus.host().preferences.get(LastRefreshKey, "0")).num();
  // With a last request at 1000, an appearance at 1900 leaves the list alone and one at 1901
  // refreshes it. A stored 0 means that no time is known and refreshes nothing.
  if (last > 0 && m_nimbus.host().unixTime() - last > StaleAfter) autoRefresh();
}

// ---- Loading

const Operation& NimbusFeedMsgPage::operation() const {
  return m_tab == Hot ? URLType::FeedList : URLType::FeedNewList;
}
Record NimbusFeedMsgPage::fields() const { return FeedPage::fields().set("supportRadio", true); }

// The time is cut to whole seconds and kept under one key, so a request from either tab counts for
// both.
void NimbusFeedMsgPage::asking() {
  m_nimbus.host().preferences.set(LastRefreshKey, std::to_string(std::int64_t(m_nimbus.host().unixTime())));
}

// The service can do without the second tab, from the next time on.
void NimbusFeedMsgPage::loaded(const Value& data, bool isRefresh) {
  // Only a refresh of the hot list decides; replies for the other tab and for further pages leave
  // the preference as it is.
  if (m_tab == Hot && isRefresh)
    m_nimbus.host().preferences.set(HideNewestKey, data["blockNewest"].num() == 1 ? "1" : "0");
}

void NimbusFeedMsgPage::endReached(int row, bool) {
  if (row > LastUnasked) m_nimbus.actions().checkHandleAction(ActionType::more);
}

// ---- Actions and news

void NimbusFeedMsgPage::listen() {
  auto& events = m_nimbus.host().events;
  listenToPosts();
  listenToGravity({"NIMBUS_SHOW_GRAVITY_NOTI", "NIMBUS_SHOW_GRAVITY_NOTI_TAB4"});
  events.on("closeNimbusAudio", m_life, [this](const Value&) { m_nimbus.player().quit(); });
  // The list out of sight is told that the reader has joined, with a null test for the layout
  // without tabs. The visible one goes to the top, then is fetched anew on Android or without
  // tabs, and otherwise only drawn again.
  events.on(Noti::RegisterDone, m_life, [this](const Value&) {
    for (const auto& list : m_lists) {
      if (list && list.get() != current()) list->readerJoined();
    }
    current()->tableView().scrollToTop(true);
    if (m_nimbus.host().system.isAndroid() || !m_pager) return autoRefresh();
    current()->tableView().reload();
  });
  events.on("NIMBUS_BUSINESS_FEED_PAGE_CLOSE", m_life, [this](const Value&) {
    if (m_nimbus.host().system.isIos()) m_nimbus.page().close();
  });
  events.on("NIMBUS_BUSINESS_REGISTER_SHOW", m_life, [this](const Value& message) {
    m_nimbus.actions().checkHandleAction(payloadOf(message)["source"].text());
  });
  events.on(Noti::insertTopFeedId, m_life, [this](const Value& message) {
    current()->tableView().scrollToTop(true);
    // The id is stored before the request starts, so that it is already in place while the request
    // is put together.
    m_topFeedId = payloadOf(message)["topFeedId"].text();
    requestFeedList(true, Auto);
  });
}

}  // namespace kx::nimbus
