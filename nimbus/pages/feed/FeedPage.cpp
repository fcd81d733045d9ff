/*
 * Loads posts page by page for the list in sight and turns visitors into members on the way. A
 * question leaves through requestFeedList; its reply goes to succeeded or failed, and
 * handleFeedResult then hands the rows to the list, at times after a second page or a
 * registration. Waves whose sending got no answer are counted in m_lostWaves, and each list
 * compares its own counts with that to know whether it must look again. Events, delays and service
 * calls are bound to m_life or to the list's own question.
 */
#include "nimbus/pages/feed/FeedPage.h"

#include <cmath>

#include "foundation/logs/RecordUtils.h"
#include "foundation/page/PageParams.h"
#include "foundation/page/leadOn.h"
#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/FeedActionHandler.h"
#include "nimbus/core/InPageViews.h"
#include "nimbus/core/NimbusCommonUtil.h"
#include "nimbus/core/Posts.h"
#include "nimbus/core/SharedPlayer.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "nimbus/core/register/registerNimUser.h"
#include "nimbus/core/widgets/feedOverlays.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostStatistics.h"
#include "platform/services/HostSystem.h"
#include "platform/services/TextStore.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

// Nine rows make a first page short, ten do not. handleFeedResult holds a short one back to join
// it with the next.
constexpr int PageSize = 20, ShortPage = 10;
// The first three are seconds. SlideFrom is a distance, which a slide must exceed to be recorded.
constexpr double JoinAfter = 1, RefreshAfter = 0.2, ResumeAfter = 3, SlideFrom = 45;
constexpr int RegisterQuickly = 2;  // what a reply says of a user whom the service wants to join at once
// The user's id is appended, so user 7 has the key nimbusGravity7 and two users of one phone don't
// share a prompt.
constexpr std::string_view GravityKey = "nimbusGravity";

}  // namespace

// The day number changes at midnight, the prompt's day at three, hence the two flags. Last at
// 20:00 and now 02:00 the next day gives days = 1 and isMorning false, so it is not due; at 03:00
// it is. From two day numbers apart on the hour no longer matters, and since the difference is
// absolute, a clock set back by two days is due as well.
bool isGravityDue(double last, double now) {
  constexpr double Day = 86400, Morning = 3 * 3600;
  const double days = std::abs(std::floor(now / Day) - std::floor(last / Day));
  const bool isMorning = std::fmod(now, Day) >= Morning, wasNight = std::fmod(last, Day) < Morning;
  return days == 0 ? wasNight && isMorning : days > 1 || isMorning;
}

// The topFeedId is read from the page's parameters after m_nimbus has been made from them, so
// m_nimbus must stay declared first.
FeedPage::FeedPage(PageHost& page, const NimbusSettings& settings, Options options)
    : m_nimbus(page, settings), m_topFeedId(m_nimbus.params().text("topFeedId")), m_options(options) {
  m_nimbus.actions().from = SourceFrom::home_page;
  PageWindow& window = page.window();
  if (m_options.from != PageFrom::Trends) window.onBackKey(m_life, [] {});
  // current() may still be null when the window appears, and lookAgain dereferences it, hence the
  // check. Coming back from another page is one of the moments at which a list looks for lost
  // waves.
  window.onAppear(m_life, [this] {
    if (!leavesStatusBar()) m_nimbus.page().window().statusBarByLook();
    if (const auto& appeared = m_nimbus.host().nimbus.feedAppeared) appeared();
    if (current()) lookAgain();
  });
  // Without this the keyboard for a comment would stay open when the page goes out of sight.
  window.onDisappear(m_life, [&window] { window.dropFocus(); });
  window.onDestroy(m_life, [this] {
    if (!m_hasQuit) m_nimbus.player().quit();
    if (const auto& destroyed = m_nimbus.host().nimbus.feedDestroyed) destroyed();
  });
  // A voice from an earlier visit goes on after three seconds, and not if another page covers this
  // one by then.
  page.after(ResumeAfter, m_life, [this] {
    if (isOnTop(m_nimbus.page())) m_nimbus.player().checkAudioAutoPlay();
  });
}

// ---- Loading

// The shapes of two posts, as quiet as the paper.
void FeedPage::showLoading(HostView& parent, double top) {
  // The column takes no touches and stays until the reply to a request resets m_loading.
  HostLinearLayout& column = parent.add<HostLinearLayout>().left(0).right(0).top(top).touchable(false);
  m_loading = Ref<HostView>(column);
  for (int i = 0; i < 2; ++i) {
    HostView& card = column.add<HostView>().width(Dim::match()).height(165);
    card.add<HostView>().size(40, 40).corner(20).left(15).top(15).background(Panel);
    for (const Rect& bar : {Rect{63, 19, 110, 13}, Rect{63, 40, 70, 10}, Rect{15, 72, 330, 14}, Rect{15, 96, 330, 14},
                            Rect{15, 120, 190, 14}}) {
      card.add<HostView>().placeAt(bar).corner(5).background(Panel);
    }
  }
}

// Feeds that send more override this. The id goes along with each request until a successful reply
// clears it in succeeded.
Record FeedPage::fields() const { return Value::map({{"topFeedId", m_topFeedId}, {"type", "FEED"}}); }

FeedList::Actions FeedPage::listActions() {
  // The app may wish all of them to begin anew, but one is in sight.
  return {.refresh =
              [this](FeedList& list) {
                // A list out of sight is not loaded now, since requestFeedList would ask for the
                // current one. Its pull is ended and its held page dropped, and the order of
                // restart and failed leaves it with no question pending.
                if (&list == current()) return requestFeedList(true, User);
                list.stopRefreshing();
                list.paging.held = {};
                list.more().restart();
                list.more().failed();
              },
          .loadMore = [this] { requestFeedList(false, current()->paging.held ? Auto : User); },
          .act =
              [this](std::string_view action, const Value& post, const Value& info) {
                // Cards are served by the shared handler first; what it doesn't take goes to the
                // feed's own act().
                const bool visitor = !m_nimbus.user().isRegistered;
                if (!m_nimbus.actions().handleFeedAction(action, post, info, visitor, m_options.from))
                  act(action, post);
              },
          .slid = [this](double distance) { slid(distance); },
          .commenting =
              [this](bool writes) {
                if (m_buttons) m_buttons->hidden(writes);
              }};
}

// Asks for the first page or the next one. Without a list it asks for the first, as there is no
// place to go on from. A refresh drops a held page, notes in askedFor how many lost waves its
// answer will cover, and allows one more slide to be recorded.
void FeedPage::requestFeedList(bool isRefresh, Source source) {
  FeedList* const list = current();
  if (isRefresh) m_mayRecordSlide = true;
  if (isRefresh && list) {
    list->paging.held = {};
    list->paging.askedFor = m_lostWaves;
    list->more().restart();
  }
  asking();
  const bool goesOn = list && !isRefresh;
  // A refresh sends index 0 and an empty pageInfo; going on sends what the last reply left in
  // paging. Look is sent as auto, like Auto. The call needs this-> because the local variable has
  // the method's name.
  const Value fields = Value::map({{"index", Value(goesOn ? list->paging.place.ask() : 0).text()},
                                   {"count", std::to_string(PageSize)},
                                   {"pageInfo", goesOn ? list->paging.pageInfo : ""},
                                   {"source", source == User ? "user" : "auto"}})
                           .merge(this->fields());
  // A visitor is asked to join, and hears of no failure.
  const Operation asked = m_nimbus.user().isRegistered ? operation() : URLType::quiet(operation());
  // Taken after the restart above, so that a refresh hangs on the list's new question. Without a
  // list the page's own life has to do.
  const LifeSign owner = list ? list->more().question() : m_life;
  m_nimbus.api().call(asked, fields, owner, [this, list, isRefresh, source](const ApiReply& reply) {
    m_loading.reset();
    FeedList* const shown = list ? list : current();
    if (shown) shown->stopRefreshing();
    // Look comes from lookAgain, which needs a list, so shown is not null here. If the reader has
    // scrolled down since, the answer is dropped rather than put under his eyes, and the list may
    // look again later.
    const bool readsOn = source == Look && !shown->tableView().isAtStart();  // he keeps his place
    if (readsOn || !isWanted(shown, reply)) return shown ? shown->more().failed() : void();
    if (reply.ok) return succeeded(shown, reply.reply, isRefresh);
    failed(shown, reply);
  });
}

// A list that has an answer, even an empty one, is not loaded again, nor is one whose question is
// on its way. If this has just asked, askedFor equals m_lostWaves already and lookAgain adds no
// second request.
void FeedPage::turnedTo(FeedList& list) {
  if (!list.hasAnswer() && !list.more().isBeginning() && !list.more().isLoading()) requestFeedList(true, Auto);
  lookAgain();
}

void FeedPage::autoRefresh() {
  m_nimbus.page().after(RefreshAfter, m_life, [this] { requestFeedList(true, Auto); });
}

void FeedPage::succeeded(FeedList* list, const Value& reply, bool isRefresh) {
  // The wish for a certain first post ends with the first success; a failed request keeps it for
  // the next. loaded() runs before the rows are handed over, so a feed can prepare for them.
  const Value data = reply["data"], user = data["user"];
  m_topFeedId.clear();
  loaded(data, isRefresh);
  // A reply without a user, or with one who shall join quickly, starts a registration. The posts
  // are still handed over below without waiting for it.
  if (!user || user["registerSource"].num() == RegisterQuickly) {
    registerUser(list, reply);
  } else {
    know(user);
  }
  if (user) m_nimbus.user().rememberBan(user);
  handleFeedResult(list, data, isRefresh);
  if (m_options.from != PageFrom::Trends) noticeGravity(user);
}

void FeedPage::failed(FeedList* list, const ApiReply& reply) {
  // A short page that was held for its successor is shown now, before the error is told, with
  // noMoreData false so that the list can still go on. The exchange empties paging.held first.
  sendTaskLog("fail");
  if (list && list->paging.held) list->fillData(std::exchange(list->paging.held, Record()), true, false);
  if (list) list->loadError();
  if (reply.code != Refusal::NotRegistered) return;
  if (list) list->more().lost();
  // Two refusals within JoinAfter would ask the visitor twice; the flag lets one question through
  // until the delay is over.
  if (std::exchange(m_joinPending, true)) return;
  m_nimbus.page().after(JoinAfter, m_life, [this] {
    m_joinPending = false;
    m_nimbus.actions().checkHandleAction(m_options.joinWord);
  });
}

// The posts are shown at once, and once more for the user who has joined meanwhile.
// The reader may have turned to another list by then.
void FeedPage::registerUser(FeedList* list, const Value& reply) {
  // The same reply is handed over again as a refresh, this time for a member, so it is no longer
  // cut off after one page. If no list existed when the posts were asked for, the current one
  // takes them.
  if (m_nimbus.user().isRegistered) return;
  registerNimUser(m_nimbus, SourceFrom::feed, m_life, [this, list, reply](const Value& user) {
    know(user);
    handleFeedResult(list ? list : current(), reply["data"], true);
  });
}

// The user is synced before sendTaskLog, which reads him back from m_nimbus for its record.
void FeedPage::know(const Value& user) {
  m_nimbus.user().syncUserInfo(user);
  m_nimbus.app().updateRemainStar(user["starNum"]);
  userKnown(user);
  sendTaskLog("suc");
}

// Members whose first page is short get the next one with it, unless they look at another list; visitors get one page.
void FeedPage::handleFeedResult(FeedList* list, const Value& data, bool isRefresh) {
  // An empty page counts as no data unless a page is held; then the held rows are shown with
  // nothing added.
  if (!list) return;
  FeedList::Paging& paging = list->paging;
  Value rows = data["lists"];
  if (!paging.held && rows.empty()) return list->fillNoData(isRefresh);
  paging.place.came(data);
  paging.pageInfo = data["pageInfo"].text();
  if (isRefresh) m_requestId = data["requestId"].text();

  const bool member = m_nimbus.user().isRegistered, isMore = data["remain"].num() == 1;
  // With 2 rows and remain 1 the rows are held and the next page is loaded. The list must be the
  // current one, because the load ends in requestFeedList, which asks for current(). The next page
  // comes with isRefresh false, so it is not held in turn.
  if (member && isRefresh && rows.size() < ShortPage && isMore && list == current()) {
    paging.held = rows.copy();
    list->more().begin(true);
    return list->more().load();
  }
  // The held rows come first, and both pages go to the list as one refresh: 2 held and 2 new make
  // 4, of which the list drops repeated posts.
  if (paging.held) {
    for (const Value& row : rows.items()) paging.held.add(row);
    rows = std::exchange(paging.held, Record());
    isRefresh = true;
  }
  list->visitorAlertBlock = [this](int row, bool isTap) {
    if (!m_nimbus.user().isRegistered) endReached(row, isTap);  // he may have joined since
  };
  list->fillData(rows, isRefresh, !member || data["remain"].num() == 0);
}

// ---- Records

void FeedPage::sendTaskLog(std::string_view status) {
  // After one success nothing more is recorded, but failures before it are recorded each time.
  if (m_taskLog) return;
  m_taskLog = status == "suc";
  const Value user = m_nimbus.user().current();
  const Value args =
      Value::map({{"orvane_id", user["userId"].text()}, {"source", m_source}, {"status", user["register"].text()}});
  if (const auto& task = m_nimbus.host().statistics.task) {
    task(Value::map({{"require_id", "13373"},
                     {"page", "orbelle.home"},
                     {"action", "enter.orbelle"},
                     {"type", "enter"},
                     {"status", status},
                     {"args", args}}));
  }
}

void FeedPage::recordClickOn(std::string_view requireId, std::string_view action, Value args) const {
  recordClick(m_nimbus.host(), {.requireId = requireId, .page = "orbelle.home", .action = action, .args = args});
}

// Needs a current list. While a question is pending, askedFor tells what its answer will cover,
// otherwise lookedFor tells what the shown answer covers. With one lost wave, a question sent
// before the loss has askedFor 0, so a new one is sent; a question sent after it has 1 and is
// waited for.
void FeedPage::lookAgain() {
  FeedList& list = *current();
  const bool isAsking = list.more().isBeginning() || list.more().isLoading();
  const int looksFor = isAsking ? list.paging.askedFor : list.paging.lookedFor;
  if (looksFor < m_lostWaves && list.tableView().isAtStart()) requestFeedList(true, Look);
}

void FeedPage::slid(double distance) {
  // A negative distance means that the list went back up, perhaps to its top, where it may look
  // again.
  if (distance < 0) lookAgain();
  // The distance is tested first, so a short slide doesn't use up the permission, which the next
  // refresh renews.
  if (distance <= SlideFrom || !std::exchange(m_mayRecordSlide, false)) return;
  const Value args = Value::map({{"orvane_id", m_nimbus.user().id()},
                                 {"request_id", m_requestId.empty() ? "--" : m_requestId},
                                 {"offsetY", distance}});
  if (const auto& task = m_nimbus.host().statistics.task) {
    task(Value::map({{"require_id", "16307"}, {"page", "orbelle.home"}, {"action", "slide.screen"}, {"args", args}}));
  }
}

// ---- Actions

void FeedPage::joinOr(std::string_view action, const std::function<void()>& otherwise) {
  if (m_nimbus.user().isRegistered) return otherwise();
  m_nimbus.actions().checkHandleAction(action);
}

void FeedPage::act(std::string_view action, const Value& post) {
  if (action == ActionType::cell) joinOr(action, [&] { openCell(post); });
  // A visitor's question names publish, though the card's action is release.
  if (action == ActionType::release) joinOr(ActionType::publish, [&] { publish(); });
}

void FeedPage::openCell(const Value& post) const {
  // The post's own target comes first; the feed's detail page is opened if the app doesn't take
  // it.
  if (!m_nimbus.app().openGoto(post["detailGoto"].text())) m_nimbus.open().gotoFeedDetailWithFeedid(post["feedid"]);
}

void FeedPage::publish() const {
  const Value& user = m_nimbus.user().current();
  if (user) m_nimbus.open().gotoPublish(user["photo"].text(), user["name"].text());
  recordClickOn("12191", "list.publish");
}

// ---- News

void FeedPage::listenToPosts() {
  auto& events = m_nimbus.host().events;
  events.on(Noti::FeedPublished, m_life, [this](const Value& message) { published(payloadOf(message)); });
  events.on(Noti::RefreshProfilePhoto, m_life,
            [this](const Value& message) { m_nimbus.user().changed("photo", payloadOf(message)["photo"]); });
  events.on(Noti::RefreshProfileName, m_life,
            [this](const Value& message) { m_nimbus.user().changed("name", payloadOf(message)["name"]); });
}

// Whoever has voted is asked for his reason, and a vote given elsewhere counts here too.
void FeedPage::listenToVotes() {
  auto& events = m_nimbus.host().events;
  events.on(Noti::VoteKeyboard, m_life, [this](const Value& message) {
    const Value news = payloadOf(message);
    FeedList* const list = current();
    // Feeds beneath other pages hear the event too. Without isOnTop their keyboards would open as
    // well.
    if (list && isOnTop(m_nimbus.page()) && news.has("feedId") && news.has("commentNum"))
      list->showCommendKeyboard(news["feedId"], news["commentNum"], news["itemRow"]);
  });
  events.on(Noti::VoteSuccess, m_life,
            [this](const Value& message) { m_nimbus.posts().votedElsewhere(payloadOf(message)); });
  events.on(Noti::VoteComment, m_life, [this](const Value&) {
    if (FeedList* const list = current()) list->tableView().reload();
  });
}

void FeedPage::published(const Value& post) {
  FeedList* const list = current();
  if (!list) return;
  // Such a post was sent without an answer and may be out by now. It is not shown from the
  // message; the count rises and the list looks for it, now if it is at its top, or later.
  if (post["isLookedUp"].flag()) {
    ++m_lostWaves;
    return lookAgain();
  }
  list->tableView().scrollToTop(true);
  // Without an id there is no post to put into the list, so the service is asked for it.
  if (post["feedid"].text().empty()) return autoRefresh();
  if (const std::string to = post["activityGoto"].text(); post["popWindow"] && !to.empty())
    gotoEmotionAlterView(m_nimbus, to);
  // Works on copies, with the current user as the writer and his pictures not hidden. A list
  // without posts refuses the row, and then the feed is loaded anew.
  Record shown = post.copy();
  shown.set("userVo", m_nimbus.user().current());
  Record more = post["ext"].isMap() ? post["ext"].copy() : Value::map();
  shown.set("ext", more.set("hideImage", "false"));
  if (!list->showPublishedFeed(Value::map({{"theme", post["theme"].num()}, {"source", shown}}))) autoRefresh();
}

void FeedPage::noticeGravity(const Value& user) const {
  const auto isNo = [&user](std::string_view key) { return user[key] == Value(false); };
  if (m_nimbus.user().isRegistered && isNo("ban") && isNo("hide")) {
    m_nimbus.host().events.post("NIMBUS_IS_SHOW_GRAVITY_NOTI", eventMessage(Value::map(), NativeSide));
  }
}

void FeedPage::listenToGravity(std::initializer_list<std::string_view> news) {
  for (const std::string_view name : news) {
    m_nimbus.host().events.on(name, m_life, [this](const Value&) {
      // One wait at a time, however often the news comes. The flag falls before the check, so
      // later news can start another.
      if (std::exchange(m_awaitsGravity, true)) return;
      whenAtRest([this] {
        m_awaitsGravity = false;
        checkShowGravity();
      });
    });
  }
}

void FeedPage::whenAtRest(std::function<void()> then) {
  constexpr double LookAgain = 0.5;
  const FeedList* const list = current();
  const bool moves = list && (list->tableView().isScrolling() || list->contentView().isHeld());
  // Runs the task at once if nothing stands against it, otherwise looks again every half second
  // until the page ends.
  if (isUndisturbed(m_nimbus.page()) && !moves && m_nimbus.player().playing().address.empty()) return then();
  m_nimbus.page().after(LookAgain, m_life, [this, then = std::move(then)] { whenAtRest(then); });
}

void FeedPage::checkShowGravity() {
  const Value& user = m_nimbus.user().current();
  if (!user) return;
  const Host& host = m_nimbus.host();
  const std::string key = std::string(GravityKey) + user["userId"].text();
  // A user without a stored time gets 1, which means due at once. Both times are moved to local
  // time for the comparison, while UTC is what gets stored.
  const double east = host.system.secondsEastOfUtc, now = host.unixTime(),
               last = Value(host.preferences.get(key, "1")).num();
  if (last != 1 && !isGravityDue(last + east, now + east)) return;
  // Stored before the service is asked, so the day counts as used whatever the reply brings.
  m_nimbus.host().preferences.set(key, std::to_string(std::int64_t(now)));
  startDrift();
}

void FeedPage::startDrift() {
  m_nimbus.api().call(URLType::DriftSalvage, {{"pageNum", 1}, {"source", "mainFrame"}}, m_life,
                      [this](const ApiReply& reply) {
                        if (!reply.ok || !reply.data["feed"] || !m_nimbus.views().driftDialog) return;
                        // The reader may have begun to scroll or listen while the reply was on its
                        // way, so rest is awaited a second time.
                        whenAtRest([this, data = reply.data] { showDrift(data); });
                      });
}

void FeedPage::showDrift(const Value& drift) {
  gotoPreGravityView(m_nimbus, m_life, [this, drift] {
    // The exposure is recorded in the same step as the dialog, after the view before it has
    // finished.
    m_nimbus.views().driftDialog(m_nimbus, drift, m_options.from);
    recordExposure(m_nimbus.host(), {.requireId = "16066",
                                     .page = "orbelle.home_yinli",
                                     .action = "window.drift",
                                     .args = Value::map({{"ele_wave_id", drift["feed"]["feedid"].text()},
                                                         {"orvane_id", drift["feed"]["userId"].text()}})});
  });
}

}  // namespace kx::nimbus
