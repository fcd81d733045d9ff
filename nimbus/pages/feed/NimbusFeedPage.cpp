/*
 * Runs the full-page feed: one list, a bar in its head that scrolls along, a fixed bar that fades
 * in over it, and the release buttons. Taps on bars go through barTapped and those on buttons and
 * posts through act, where joinOr stands before what a user does. Photo and badge are written to
 * both bars, of which the one in the head exists only once the list has built its head cell.
 * Closing goes through closeBuiness, which also ends playback and tells the host.
 */
#include "nimbus/pages/feed/NimbusFeedPage.h"

#include "foundation/page/PageParams.h"
#include "foundation/page/leadOn.h"
#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/FeedActionHandler.h"
#include "nimbus/core/NimbusCommonUtil.h"
#include "nimbus/core/SharedPlayer.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/Tip.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostUserProfile.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr int OldApp = 7820;  // needs something to look at meanwhile
// The fixed bar starts to appear after 10 of scrolling and is full at 75, that is 10 + 65.
constexpr double FadeFrom = 10, FadeWay = 65;

}  // namespace

// The list and the pair matching are made before the body runs; the fixed bar, menu and view
// records need the window or the source parameter and are emplaced in it.
NimbusFeedPage::NimbusFeedPage(PageHost& page, const NimbusSettings& settings)
    : FeedPage(page, settings, {.from = PageFrom::FullFeedList}),
      m_list(m_nimbus, actions(),
             {.head =
                  [this](HostView& cell) {
                    // Each time the head is built a new bar replaces the former one. Photo and
                    // badge are filled in here because updates that came while there was no m_top
                    // went to the fixed bar alone.
                    m_top = std::make_unique<FeedTopBar>(cell, m_nimbus,
                                                         [this](std::string_view action) { barTapped(action); });
                    m_top->end().setUserAvatar(m_nimbus.user().info()["userAvatar"].text());
                    setBadge(unread());
                  },
              .requireId = "16873",
              .isRecommendation = true}),
      m_pairs(m_nimbus, [this](std::function<void()> then) { whenAtRest(std::move(then)); }) {
  Host& host = m_nimbus.host();
  m_source = m_nimbus.params().text("source", "other");
  PageWindow& window = page.window();
  window.background(Gradient{{Night, Dusk}, Gradient::TopToBottom});
  const double top = host.system.statusBarHeight + FeedNavBar::Height;
  HostView& belowFewPosts = window.add<HostView>().width(Dim::match()).bottom(0).background(Paper);
  // The light ground covers the lower half, 400 of a window 800 high, and follows each change of
  // size. It is there for when the posts don't reach the bottom.
  window.onSize(belowFewPosts, [&belowFewPosts](Size size) { belowFewPosts.height(size.height / 2); });
  window.add<HostView>().left(0).right(0).top(top).bottom(0).insert(Ref<HostView>(m_list.contentView()));
  m_list.tableView().onScroll(m_life, [this](double offset) { scrolled(offset); });
  m_bar.emplace(window, m_nimbus, [this](std::string_view action) { barTapped(action); });
  // The fixed bar exists only from the line above on, and setBadge skips a bar that isn't there.
  setBadge(unread());
  addButtons(window);
  if (host.system.isIos() || host.system.appVersion < OldApp) showLoading(window, top + 100);

  const bool member = m_nimbus.user().isRegistered;
  // A registered user is reported as "1" whatever the page was opened with; for others the
  // parameter counts, or "0" without one.
  const Value args =
      Value::map({{"source", m_source}, {"is_register", member ? "1" : m_nimbus.params().text("is_register", "0")}});
  m_views.emplace(m_nimbus, host.system.isIos() ? "15019" : "15018", "orbelle.home", args);
  window.onAppear(m_life, [this] {
    if (!leavesStatusBar()) m_nimbus.page().window().statusBarLight(true);
    m_nimbus.page().after(0.5, m_life, [this] {
      // addButtons has filled m_menu by the time this runs. Menus without a help button give null,
      // and no tip is shown.
      if (HostView* const button = m_menu->helpButton()) showHelpTip(m_nimbus, *button, Pill);
    });
  });
  listen();
  // The listeners are set before the first request, so no event falls between the two.
  requestFeedList(true, Auto);
  if (const auto& created = host.nimbus.feedCreated) created();
  page.after(host.system.isIos() ? 0.4 : 0, m_life, [this] {
    if (isOnTop(m_nimbus.page())) m_nimbus.open().handleTargetPage();
  });
}

void NimbusFeedPage::addButtons(HostView& window) {
  m_menu.emplace(window, m_nimbus, [this](std::string_view action) {
    // This click is recorded only with the older menu; the action itself is passed on in either
    // case.
    if (action == ActionType::attraction && !hasNewMenu(m_nimbus.host().system)) {
      recordClickOn("13113", "list.drift",
                    Value::map({{"orvane_id", m_nimbus.user().id()}, {"kanu_id", m_nimbus.host().user.id}}));
    }
    act(action, {});
  });
  m_buttons = m_menu->view();
}

const Operation& NimbusFeedPage::operation() const { return URLType::FeedList; }

// All three must hold: iOS, version 5084 or later, and the showInMain parameter, whose value
// doesn't matter. Otherwise the status bar is made light at each appearance.
bool NimbusFeedPage::leavesStatusBar() const {
  const HostSystem& system = m_nimbus.host().system;
  return system.isIos() && system.appVersion >= 5084 && m_nimbus.params().has("showInMain");
}

FeedList::Actions NimbusFeedPage::actions() {
  FeedList::Actions actions = listActions();
  // Only a slide with a negative distance makes the page look again.
  actions.slid = [this](double distance) {  // its slides aren't recorded
    if (distance < 0) lookAgain();
  };
  actions.changed = [this](bool onlyMessage) { m_bar->forceShowEnable(onlyMessage); };
  return actions;
}

// The head bar may not be built yet; it then takes the photo from the user's info when it is.
void NimbusFeedPage::userKnown(const Value& user) {
  const std::string photo = user["photo"].text();
  m_bar->end().setUserAvatar(photo);
  if (m_top) m_top->end().setUserAvatar(photo);
}

void NimbusFeedPage::endReached(int row, bool) {
  if (row > LastUnasked) m_nimbus.actions().checkHandleAction();
}

// The two bars always add up to one. At an offset of 42.5 shown is 32.5 / 65 = 0.5 and both are
// half visible; up to 10, pulls below zero included, only the head bar is seen, and from 75 on
// only the fixed one.
void NimbusFeedPage::scrolled(double offset) {
  const double shown = offset <= FadeFrom ? 0 : std::min(1., (offset - FadeFrom) / FadeWay);
  m_bar->setAlpha(shown);
  if (m_top) m_top->setAlpha(1 - shown);
}

// The host may have no counter, which reads as nothing unread.
int NimbusFeedPage::unread() const {
  const auto& count = m_nimbus.host().nimbus.unread;
  return count ? count() : 0;
}

// Taking a Value lets both the host's int and the count from an event's payload come in here.
void NimbusFeedPage::setBadge(const Value& count) {
  const int news = int(count.num());
  if (m_bar) m_bar->end().setBadge(news);
  if (m_top) m_top->end().setBadge(news);
}

// ---- Actions

void NimbusFeedPage::act(std::string_view action, const Value& post) {
  const NimbusCommonUtil& open = m_nimbus.open();
  // The lambdas below capture by reference, this user too, so joinOr must run them before act
  // returns. An empty user opens neither the attraction page nor the help page.
  const Value user = m_nimbus.user().current();
  if (action == ActionType::cell) joinOr("", [&] { openCell(post); });
  if (action == ActionType::release) joinOr("", [&] { publish(); });
  if (action == ActionType::attraction)
    joinOr("", [&] {
      if (user) open.gotoAttractionPage();
    });
  if (action == ActionType::publishHelp) {
    // Here the action's name is handed to joinOr, where the other branches give an empty word.
    joinOr(action, [&] {
      if (user) open.gotoHelpPublish(user["photo"].text(), user["name"].text());
      recordClickOn("12191", "list.publish");
    });
  }
}

void NimbusFeedPage::barTapped(std::string_view action) {
  const NimbusCommonUtil& open = m_nimbus.open();
  if (action == TopBarAction::close) closeBuiness();
  if (action == TopBarAction::self) {
    joinOr("", [&] {
      open.gotoProfile(m_nimbus.user().current()["userId"], "nimbus_feed_page");
      recordClickOn("12192", "head.profile");
    });
  }
  if (action == TopBarAction::noti) {
    joinOr("", [&] {
      open.gotoSessionList();
      recordClickOn("12193", "head.notice", Value::map({{"msg_num", unread()}}));
    });
  }
  if (action == TopBarAction::title) {
    m_list.tableView().scrollToTop();  // where one sees the ring
    // The scroll to the top is for everybody, the refresh only for registered users.
    if (m_nimbus.user().isRegistered) m_list.tableView().startRefreshing();
  }
}

// The playing state is saved before quit() ends the playback, as there would be nothing left to
// save afterwards. The host's feedDestroyed comes last, when the page has been closed and
// m_hasQuit is set.
void NimbusFeedPage::closeBuiness() {
  if (m_nimbus.user().isRegistered) m_nimbus.player().saveAudioPlayingStatus();
  m_nimbus.host().events.post("CLOSE_NIMBUS_BUSINESS_NOTI", eventMessage({}, NativeSide));
  m_nimbus.page().close();
  m_nimbus.player().quit();
  m_hasQuit = true;
  if (const auto& destroyed = m_nimbus.host().nimbus.feedDestroyed) destroyed();
}

// ---- News

void NimbusFeedPage::listen() {
  auto& events = m_nimbus.host().events;
  listenToPosts();
  listenToVotes();
  // Gravity news is heard only when the page was opened from one of these three sources; with the
  // default "other" it is not.
  if (m_source == "more" || m_source == "msg_right" || m_source == "feed") {
    listenToGravity({"NIMBUS_SHOW_GRAVITY_NOTI", "NIMBUS_SHOW_GRAVITY_NOTI_OLD"});
  }
  events.on(Noti::RegisterDone, m_life, [this](const Value&) {
    m_list.tableView().scrollToTop(true);
    autoRefresh();
  });
  events.on("NIMBUS_BUSINESS_FEED_PAGE_CLOSE", m_life, [this](const Value&) { m_nimbus.page().close(); });
  events.on("NIMBUS_UNREAD_COUNT_UPDATE", m_life, [this](const Value& message) {
    const Value count = payloadOf(message)["count"];
    // A count of zero must reach the badges too, to clear them; only the animation is kept for
    // counts above zero.
    setBadge(count);
    if (count.num() <= 0) return;
    m_bar->end().playAnimation();
    if (m_top) m_top->end().playAnimation();
  });
}

}  // namespace kx::nimbus
