/*
 * Runs the hall's home page: it builds the frame of tabs, replaces it when the server sends
 * others, logs in, and settles whether the user is led elsewhere or stays. The login's answer and
 * two timers share m_leadsToRoom, m_isLedOn and m_isLoggedIn; through these the extra news is held
 * back while somebody is on his way and asked for once he stays. The menu, the news and the tab
 * frame do not call one another: their callbacks meet here and are passed on.
 */
#include "game_hall/pages/home/DavoRureHomePage.h"

#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/logs/RecordUtils.h"
#include "foundation/logs/TraceLogger.h"
#include "foundation/page/PageParams.h"
#include "foundation/page/leadOn.h"
#include "foundation/page/messageBoxSwitch.h"
#include "game_hall/core/HallEvents.h"
#include "game_hall/core/HallSettings.h"
#include "game_hall/core/api/HomeRows.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/core/widgets/pagePictures.h"
#include "game_hall/pages/home/DavoRureMainPresent.h"
#include "game_hall/pages/home/parts.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNotifySwitch.h"
#include "platform/services/HostPackageManager.h"
#include "platform/services/HostSystem.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {

// The parts are built among the initialisers, so their subscriptions are in place before
// askMessageSwitch() and the login's answer post events. The callback given to m_news uses
// m_present, which is null until createContentPresent() has run, so HomeNews must not call it from
// its constructor.
DavoRureHomePage::DavoRureHomePage(PageHost& page, const HallSettings& settings)
    : m_hall(page, settings),
      m_layers(page.window()),
      m_tabs(page.host().preferences),
      m_menu(m_hall, m_layers.menu, {[this] { openHonour(); }, [this] { switchMessages(); }}),
      m_news(m_hall, m_layers, {[this](bool shown) { m_present->setRetDot(!shown); }}),
      m_parts(makeHomeParts(m_hall, m_layers)) {
  addHeadPicture(m_layers.before);
  m_hall.events().on<MessageSwitchChanged>(
      m_life, [this](const MessageSwitchChanged& now) { m_menu.updateMessageSwitchStatus(now.status); });
  createContentPresent();
  openNextPage();
  listenToWindow();
  preCheckUpdateRoomVela();
  m_hall.api().call(op::requestTagList, {}, m_life, [this](const ApiReply& reply) { tabsCame(reply); });
  m_hall.trace().logTrace({.biz1 = "wolf_home", .biz2 = m_hall.scriptVersion(), .biz3 = page.host().system.appVersion});
  login();
}

DavoRureHomePage::~DavoRureHomePage() = default;

void DavoRureHomePage::openNextPage() {
  const std::string next = m_hall.params().text("nextpage");
  // Set at once and not when the timer fires: a login answered during the wait must already find
  // it and hold back the news.
  m_leadsToRoom = isRoomGoto(next);
  m_hall.page().after(m_hall.host().system.isIos() ? 1 : 0.5, m_life, [this, next] {
    // He has asked for it: it lies above what the login has led to.
    if (m_isLedOn || isOnTop(m_hall.page())) return m_hall.open(next);
    stay();
  });
}

// Most people go on into a room: its newest pages shall be there by then.
void DavoRureHomePage::preCheckUpdateRoomVela() const {
  const HostPackageManager& packages = m_hall.host().packages;
  const std::string url = m_hall.scriptUrl(m_hall.settings().roomScript);
  // A host may lack either function, so each is tested before its call; without it the room's page
  // is just not fetched ahead.
  if (m_hall.host().system.isIos()) {
    if (packages.preload) packages.preload(url);
  } else if (packages.checkUpdate) {
    packages.checkUpdate("1000538", url);
  }
}

// ---- Other pages, and this one's own lists, hear of what happens to the window.

void DavoRureHomePage::post(std::string_view event, const Value& payload) const {
  m_hall.host().events.post(event, eventMessage(payload));
}

void DavoRureHomePage::listenToWindow() {
  PageWindow& window = m_hall.page().window();
  window.onAppear(m_life, [this] {
    m_news.appeared();
    // Read anew at each appearance, as the switch may have been changed while another page was in
    // view.
    m_menu.updateMessageSwitchStatus(getMessageBoxStatus(m_hall.host()));
    post("NTF_KX_HALL_HOMEPAGE_APPEAR");
  });
  window.onDisappear(m_life, [this] { post("NTF_KX_HALL_HOMEPAGE_DISAPPEAR"); });
  window.onDestroy(m_life, [this] { post("NTF_KX_HALL_WINDOW_ONDESTROY"); });
}

// ---- Tabs

void DavoRureHomePage::createContentPresent() {
  DavoRureMainPresent::Actions actions;
  actions.listCame = [this](const ApiReply& reply) {
    m_news.listCame(reply);
    m_present->refreshCreateRoomBtn();
  };
  actions.tabChanged = [this](int tab) { tabChanged(tab); };
  actions.quit = [this] { m_hall.api().call(op::quit); };
  actions.search = [this] {
    m_hall.appLogClick("hall001");
    m_hall.gotoPage("search_page");
  };
  actions.more = [this] { m_menu.show(m_news.hasDot()); };
  // The key must be read before the old frame goes. That frame is destroyed before its successor
  // is built, so the two never share the layer. While the new one is being built m_present is
  // null, yet its constructor already calls tabChanged(), which therefore must not touch
  // m_present.
  const std::string chosen = m_present ? m_present->chosenTab() : "";
  m_present.reset();
  m_present = std::make_unique<DavoRureMainPresent>(m_hall, m_layers.before, m_tabs.list(), std::move(actions), chosen);
  // setRetDot() takes whether the dot is gone, hence the negation.
  m_present->setRetDot(!m_news.hasDot());
  askMessageSwitch();
}

void DavoRureHomePage::tabChanged(int tab) {
  m_hall.known.tab = tab;
  post("NTF_KX_HALL_HOMEPAGE_ENTRY_TAB_INDEX", Value::map({{"index", std::to_string(tab)}}));
}

void DavoRureHomePage::tabsCame(const ApiReply& reply) {
  constexpr int Closed = 999;
  if (reply.ok) {
    // The frame is rebuilt only when take() says so; a failure other than Closed leaves the
    // present tabs standing.
    if (m_tabs.take(reply.data)) createContentPresent();
  } else if (reply.code == Closed) {
    // The reason is looked for in `em` first, then in the reply's message; if both are empty the
    // page closes without a toast.
    if (const std::string why = reply.error["em"].text(reply.message); !why.empty()) m_hall.page().toast(why, 2);
    m_hall.page().after(0.1, m_life, [this] { m_hall.page().close(); });
  }
}

// ---- Login

void DavoRureHomePage::login() {
  const auto given = [this](std::string_view key) { return Value(m_hall.mExt(key).text()); };
  m_hall.api().call(
      op::login,
      {{"activity", given("activity")}, {"activity_id", given("activity_id")}, {"invite_id", given("invite_id")}},
      m_life, [this](const ApiReply& reply) {
        if (reply.ok) loggedIn(reply.data, reply.isLate);
      });
}

void DavoRureHomePage::loggedIn(const Value& data, bool isLate) {
  if (const Value reward = data["call_reward"]; !reward.empty()) m_hall.events().post(FriendCallReward{reward});
  m_hall.known.hasJumped |= isLate;  // after a lost answer he reads the hall already: nothing opens by itself
  // Whoever has gone elsewhere comes back to a hall that knows its news.
  if (const std::string next = data["goto_url"].text(); !next.empty() && !isLate && isOnTop(m_hall.page())) {
    // Whatever goto_url names counts as a way into a room here, so the test at the end skips the
    // news. After 0.3 seconds either the path is opened or, if the user is typing or has left the
    // page, stay() asks for the news instead.
    m_leadsToRoom = true;
    m_hall.page().after(0.3, m_life, [this, next] {
      m_isLedOn = isOnTop(m_hall.page()) && !m_hall.page().window().typing();
      if (m_isLedOn) return m_hall.open(next);
      stay();
    });
  }
  m_isLoggedIn = true;
  if (!m_leadsToRoom) askForNews();
}

// He has gone elsewhere by himself before the way led into a room, or names one of his own.
void DavoRureHomePage::stay() {
  // The flag is cleared even when the login is still unanswered. Nothing is asked then, but
  // loggedIn() will find the flag false and ask by itself, so the news is requested once whichever
  // comes first.
  if (std::exchange(m_leadsToRoom, false) && m_isLoggedIn) askForNews();
}

void DavoRureHomePage::askForNews() {
  m_news.requestExtraInfo();
  m_hall.events().post(UserStays{});
}

// ---- The message box

void DavoRureHomePage::askMessageSwitch() {
  // Runs for each new frame, thus again when the server sends other tabs; the events below are
  // then posted once more.
  const int status = getMessageBoxStatus(m_hall.host());
  m_menu.updateMessageSwitchStatus(status);
  const bool canSwitch = bool(m_hall.host().notify.open);
  if (status == 0 && canSwitch) m_hall.events().post(MessageSwitchIsOff{});
  const PageParams& params = m_hall.params();
  if (const std::string from = params.text("kanuid"); !from.empty()) {
    m_hall.events().post(MessageBoxAsked{from, params.text("type", "0"), params.text("relation")});
  }
}

void DavoRureHomePage::switchMessages() {
  changeMessageBoxStatus(m_hall.host(), m_life, [this](const Value& now) {
    m_menu.updateMessageSwitchStatus(int(now.num()));
    // Logs the state that has come out of the change, whereas the menu logs the one before it.
    m_hall.appLogClick(now.num() == 1 ? "box001" : "box002");
  });
}

void DavoRureHomePage::openHonour() {
  m_hall.appLogClick("datingbangdan0002");
  // The path is read at the tap and not when the menu is built, because a list's reply may bring
  // it later.
  m_hall.open(m_news.honourGoto());
  recordClick(m_hall.host(), {"13253", "wolf.nobles", "button_hall"});
}

}  // namespace kx::hall
