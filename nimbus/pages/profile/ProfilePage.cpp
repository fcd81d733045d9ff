/*
 * Puts together a page about one person: the head, the lists under their tabs, the way to a chat
 * and the light button. The constructor makes the frame, and build() must follow it to add the
 * lists and send their requests. The profile comes with a list's answer in loaded() or by itself
 * in netUserProfile(); both refill the same m_profile, call showHead() and end in answered().
 * Which answer counts is settled by m_asking, m_isAsking and m_hasNews, so a new way of asking has
 * to keep all three in step. Buying light and changing the photo run on the host's life instead of
 * the page's.
 */
#include "nimbus/pages/profile/ProfilePage.h"

#include <utility>

#include "foundation/logs/RecordUtils.h"
#include "foundation/page/PageParams.h"
#include "foundation/page/leadOn.h"
#include "foundation/widgets/ViewPlace.h"
#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/FeedConfig.h"
#include "nimbus/core/NimbusCommonUtil.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/NormalRemindAlert.h"
#include "nimbus/pages/profile/ProfileAlerts.h"
#include "nimbus/pages/profile/ProfileNewHeaderView.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostStatistics.h"
#include "platform/services/HostSystem.h"
#include "platform/services/TextStore.h"
#include "platform/views/HostTabSegmentView.h"
#include "platform/views/HostViewPager.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

// Keys of what the phone keeps. With another spelling, what has been told already would be told
// again. The second is completed by the reader's id, the first stands for all readers of the
// phone.
constexpr std::string_view LightToldKey = "Nimbus_profilr_backgroud_light_alert_showed",
                           AvatarDateKey = "Nimbus_profile_avtar_alert_date";
constexpr double BottomHeight = 150;

// Phones without a button have a strip for gestures instead.
bool hasHomeBar(const HostSystem& system) { return system.isIos() && system.statusBarHeight > 20; }

}  // namespace

// The hook may be unset, and then the page has the full look with its three lists.
bool ProfilePage::isSimple(const NimbusContext& nimbus) {
  const auto& in = nimbus.host().nimbus.inExperiment;
  return in && in("whiteSimpleMode");
}

// m_nimbus has to be declared before the other two members, which are read through it. m_user
// starts with what the app knows, so userId() has an answer before a list does.
ProfilePage::ProfilePage(PageHost& page, const NimbusSettings& settings)
    : m_nimbus(page, settings), m_userId(m_nimbus.params().text("userId")), m_user(m_nimbus.user().info()) {
  PageWindow& window = page.window();
  window.background(Paper).onAppear(m_life, [this] { m_nimbus.page().window().statusBarByLook(); });
  // The ground is added first and the bar last, so that a photo on the ground can reach up behind
  // the bar.
  m_back = window.add<HostView>().width(Dim::match());
  const double top = m_nimbus.host().system.statusBarHeight + NavView::Height;
  m_layout = &window.add<HostCoordinatorLayout>().left(0).right(0).top(top).bottom(0).clip();
  m_head = m_layout->header().add<HostView>().width(Dim::match());
  m_nav = window.add<NavView>(page);
}

// The order matters. The lists exist before the pager that counts them, the star before the
// callback that moves it, and the bottom before an answer that shows or hides it. The requests go
// out last, when all that loaded() touches is there.
void ProfilePage::build(const Options& options) {
  m_covered = options.covered;
  const bool simple = isSimple(m_nimbus);
  const auto add = [&](ProfileList::Kind kind) {
    ProfileList::Options list{.kind = kind, .userId = m_userId, .isSimple = simple};
    // Worries and answers bring no profile. The list that does has to be the first, since
    // loaded(), shinesAnew() and overtake() ask m_lists.front() how it stands: in the full look
    // that is Waves.
    if (kind != ProfileList::Worries && kind != ProfileList::Answers) {
      list.playsFirst = options.playsFirst && simple;
      list.loaded = [this](const Value& profile, const Value& user) { loaded(profile, user); };
      list.publish = [this] { m_nimbus.open().gotoPublish(m_profile["photo"].text(), m_profile["name"].text()); };
    }
    m_lists.push_back(std::make_unique<ProfileList>(m_nimbus, std::move(list)));
  };
  if (simple) {
    add(options.single);
  } else {
    for (const auto kind : {ProfileList::Waves, ProfileList::Worries, ProfileList::Answers}) add(kind);
  }
  addTabs(options);
  m_star = std::make_unique<GlowStar>(m_nimbus.page().window(), m_nimbus.page());
  m_layout->onHeaderMoved(m_life, [this](double hidden) {
    m_star->scrolled(hidden);
    scrolled(hidden);
  });
  addBottom();
  listen();
  // Nothing has been loaded yet, so an override must cope with a profile without fields. It is
  // called here and not in the constructor, where a pure virtual method can't be reached.
  showHead();
  for (const auto& list : m_lists) list->startRequest();
}

void ProfilePage::addTabs(const Options& options) {
  HostTabSegmentView& tabs = m_layout->pinned().add<HostTabSegmentView>().width(Dim::match()).height(50);
  tabs.background(Paper).titles(options.titles).normalColor(Ink).normalAlpha(0.5).selectColor(Ink).selectScale(1);
  tabs.selectWeight(Weight::Semibold).leftSpacing(13);
  if (options.marksTab) tabs.indicatorView(makeRef<HostView>()->size(16, 3).corner(1.5).background(Ink));
  HostViewPager& pager = m_layout->content().add<HostViewPager>().fill();
  // The pager asks for the number of pages and for their views later on, by index into m_lists.
  // The lists therefore keep the order of the titles.
  pager.pages<ViewPlace>(
      m_life, [this] { return int(m_lists.size()); },
      [this](ViewPlace& place, int tab) { place.show(m_lists[std::size_t(tab)]->tableView()); });
  tabs.link(pager, true).currentIndex(0);
}

// Hidden at first: until a list has answered nobody knows whether the reader looks at his own
// page, where there is no chat. showAccess() decides.
void ProfilePage::addBottom() {
  m_bottom = m_nimbus.page().window().add<HostView>().width(Dim::match()).height(BottomHeight).bottom(0).gone();
  m_bottom->background(Gradient{{Paper.withAlpha(0), Paper}, Gradient::TopToBottom});
  HostView& chat = m_bottom->add<HostView>().left(20).right(20).height(55).corner(27.5);
  chat.bottom(hasHomeBar(m_nimbus.host().system) ? 35 : 15).background(Color::pair(Brand, {69, 111, 220}));
  chat.onTap([this] { clickChatButton(); });
  addText(chat, "对话", 16, Color::pair(white(), white(0.8)), Weight::Medium).center();
}

// m_right holds the last button that was added, and this one is taken away by showAccess(). A
// second button beside it would be out of its reach.
void ProfilePage::addRight(std::string_view icon, double right, std::function<void()> action) {
  const double top = m_nimbus.host().system.statusBarHeight;
  m_right = m_nav->add<HostView>().size(44, NavView::Height).right(right).top(top).onTap(std::move(action));
  m_right->add<HostImageView>().image(icon).size(24, 24).center();
}

void ProfilePage::listen() {
  auto& events = m_nimbus.host().events;
  // Whose posts are lit shines more, and whoever gives or gets meteors has another number of them.
  for (const char* event : {"event_task_finish", "event_notice_came"})
    events.on(event, m_life, [this](const Value&) { shinesAnew(); });
  events.on(Noti::RegisterDone, m_life, [this](const Value&) { overtake(); });
  events.on(Noti::FeedStatus, m_life, [this](const Value& message) {
    const Value news = payloadOf(message);
    // A star counts when there is at least one: "star" with a count of 0 changes nothing, unless
    // isLookedUp is set.
    const bool isLit = news["types"].text() == "star" && news["count"].num() > 0;
    if (isLit || news["isLookedUp"].flag()) shinesAnew();
  });
  events.on("VELA_NIMBUS_PROFILE_PHOTO_GUID", m_life, [this](const Value& message) {
    const Value photo = message.has("guid") ? message["guid"] : payloadOf(message)["guid"];
    // The one that has asked may have been closed and opened again since.
    const bool hasAsked = std::exchange(m_picksBackground, false);
    // The flag was spent above even if the news has no guid, so that an old wish can't claim a
    // later photo. Without the flag, the page takes a photo while it is on top.
    if (photo && (hasAsked || isOnTop(m_nimbus.page()))) changProfileBG(photo);
  });
}

void ProfilePage::recordPage(bool isTap, std::string_view requireId, std::string_view action, const Value& args) const {
  const StatisticRecord record{.requireId = requireId, .page = ProfilePageName, .action = action, .args = args};
  if (isTap) return recordClick(m_nimbus.host(), record);
  recordExposure(m_nimbus.host(), record);
}

// ---- Who he is

void ProfilePage::loaded(const Value& profile, const Value& user) {
  // Added to the flag and not assigned, for shinesAnew() may have set it while the list was
  // beginning. answered() reads it at the end.
  m_hasNews |= m_lists.front()->isLate();
  m_asking.restart();  // the list was asked later, unless it comes late: then the profile is asked for again
  m_user = user;
  // Emptied before it is filled, so that fields which the new answer lacks don't linger.
  m_profile.clear().merge(profile);
  showAccess();
  const auto& enter = m_nimbus.host().statistics.pageEnter;
  // Lists answer again when they are reloaded, but the page is counted once. The flag is set only
  // if there is a hook to tell.
  if (enter && !std::exchange(m_isRecorded, true)) {
    enter(Value::map({{"require_id", "12166"},
                      {"page", ProfilePageName},
                      {"args", Value::map({{"orvane_id", profile["userId"].text()},
                                           {"owner", profile["oneself"].flag() ? "1" : "2"},
                                           {"meteor_num", profile.has("lightCount") ? profile["lightCount"] : ""}})}}));
  }
  // Neither a late list nor netUserProfile() makes the offer.
  if (profile["welcomeStar"].text().empty() && !m_lists.front()->isLate()) offerAvatar();
  m_star->fillData(profile);
  showHead();
  // Comes last, as it may send the next request at once.
  answered();
}

// Runs after each answer that brings a profile from a list, so everything here is set both ways
// and not just switched on.
void ProfilePage::showAccess() {
  const bool own = m_profile["oneself"].flag();
  const HostNimbusBridge& app = m_nimbus.host().nimbus;
  const Value picture = m_profile["picture"];
  m_bottom->gone(own);
  // The room that the chat button takes: it is 55 high and stands 15 above the edge, which makes
  // 70. Above a home bar it stands at 35, which makes 90, the default of Options::covered. Change
  // them together with addBottom().
  const double covered = own ? 0 : hasHomeBar(m_nimbus.host().system) ? m_covered : 70;
  for (const auto& list : m_lists) list->tableView().contentInset({0, 0, 0, covered});
  // The old button goes first, or every reload would add one more.
  if (m_right) m_right->removeFromParent();
  m_right = {};
  if (!own && app.pickBackground && !picture["url"].text().empty() && picture["showClarity"] == Value(false))
    addRight("nimbus_light", 5, [this] { clickLight(); });
  // After the removal above, so that a button which a page adds for the owner stays.
  showOwner(own);
}

// Restarting m_asking drops the request that is still on its way, so m_isAsking speaks of the
// newest one alone.
void ProfilePage::netUserProfile() {
  if (m_userId.empty()) return;
  m_asking.restart();
  m_isAsking = true;
  m_nimbus.api().call(URLType::needed(URLType::UserProfile), {{"userId", m_userId}}, m_asking,
                      [this](const ApiReply& reply) {
                        if (reply.ok && reply.reply["data"].isMap()) {
                          m_profile.clear().merge(reply.data["profile"]);
                          showHead();
                        }
                        // Also after a failure, which leaves the old profile in place. Otherwise
                        // m_isAsking would stay set and later news would wait for an answer that
                        // has already come.
                        answered();
                      });
}

// Such news may come faster than answers: it waits for the one on its way, or none would ever count. A list that begins
// brings the profile, too.
void ProfilePage::shinesAnew() {
  // However many news come during one request, they cost one more: ten of them set the same flag,
  // and answered() asks once.
  m_hasNews = m_isAsking || m_lists.front()->isBeginning();
  if (!m_hasNews) netUserProfile();
}

// The flag is cleared before asking. The answer to that request ends here too, and with the flag
// still set it would ask again without end.
void ProfilePage::answered() {
  m_isAsking = false;
  if (std::exchange(m_hasNews, false)) netUserProfile();
}

// Unlike shinesAnew() this doesn't wait: the request on its way is dropped and sent anew. With
// none on its way, only the list is told.
void ProfilePage::overtake() {
  m_lists.front()->overtake();
  if (m_isAsking) netUserProfile();
}

// Once a day, until he has a picture of his own. It can't be put off, and so waits while he does something else.
void ProfilePage::offerAvatar() {
  // If the service doesn't say whether he has changed his photo, nothing is offered.
  if (!m_user.has("changePhoto") || m_user["changePhoto"].flag() || !m_user["popup"].flag()) return;
  TextStore& kept = m_nimbus.host().preferences;
  const std::string key = std::string(AvatarDateKey) + userId(), today = m_nimbus.host().localDate("%x");
  // Looked at before the day is written down, so that a moment when he is busy doesn't use up the
  // day's offer. The date is just compared as text.
  if (kept.get(key, "") == today || !isUndisturbed(m_nimbus.page())) return;
  kept.set(key, today);
  const Value args = Value::map({{"is_owner", m_userId == userId() ? "1" : "0"}});
  constexpr std::string_view Action = "window.proflieguide";
  showAvatarAlert(m_nimbus, [this, args, Action] {
    m_nimbus.app().openGoto(m_nimbus.app().gotoNativeString("goto_nimbus_profilePhoto"));
    recordPage(true, "14180", Action, args);
  });
  recordPage(false, "14169", Action, args);
}

// ---- What a reader can do

void ProfilePage::clickChatButton() {
  if (m_nimbus.user().isRefused()) return;
  const std::string id = m_profile["userId"].text();
  // Without an id from the profile nothing is recorded and nothing opens.
  if (id.empty()) return;
  recordPage(true, "12174", "pop.talk", Value::map({{"orvane_id", id}}));
  m_nimbus.open().gotoChat(id);
}

// What it costs is told once in a phone's life.
void ProfilePage::clickLight() {
  recordPage(true, "12651", "top.light",
             Value::map({{"bedone_orvane_id", m_profile["userId"].text()}, {"do_orvane_id", userId()}}));
  // The one that he sees: its owner may have another by the time of the answer.
  const Value photo = Value::map({{"photoUserId", m_profile["userId"]}, {"photoId", m_profile["picture"]["guid"]}});
  TextStore& kept = m_nimbus.host().preferences;
  if (kept.get(LightToldKey, "0") != "0") return wrapProfileBG(photo);
  // Kept before he answers. If he cancels, the next tap goes straight to wrapProfileBG() without
  // the question.
  kept.set(LightToldKey, "1");
  showProfileAlert(m_nimbus, {.title = "点亮对方背景，需要送出10颗流星",
                              .message = "由于对方星系较远，赠送的流星预计明天流星才能送达。送达后，会通知你查看",
                              .cancel = "暂不",
                              .confirm = "确认",
                              .onConfirm = [this, photo] { wrapProfileBG(photo); }});
}

void ProfilePage::wrapProfileBG(const Value& photo) {
  // Holds the host and not the page, because the calls are given the host's life and their end may
  // come after the page has been closed.
  const auto told = [&host = m_nimbus.host()](const ApiReply& reply) {
    host.navigator.toast(reply.ok ? "已发出10颗流星，明天点亮后会通知你" : reply.data["errmsg"].text(), 1.5);
  };
  m_light.buy({[this, photo, told](const Sale::Ended& ended) {
    m_nimbus.api().callChecked({URLType::UserProfileImageWrapCheck, photo, URLType::UserProfileImageWrap, photo},
                               m_nimbus.host().life(), told, m_life, ended);
  }});
}

// The new photo is looked at before anybody sees it.
void ProfilePage::changProfileBG(const Value& photoId) {
  const Host& host = m_nimbus.host();
  m_nimbus.api().call(URLType::UserProfileImageChange, {{"photoId", photoId}}, host.life(),
                      [&host](const ApiReply& reply) {
                        if (reply.isLost()) return;  // the request's own words say so
                        const bool hasData = reply.reply["data"].isMap();
                        const std::string_view otherwise = reply.ok ? "上传成功，审核通过后会更换背景" : "网络错误";
                        const std::string said = reply.data[reply.ok ? "remind" : "errmsg"].text();
                        // With data, the service's own words are shown, and silence is kept if it
                        // has none: an empty "remind" shows nothing. Without data one of the two
                        // fixed sentences is shown, by whether the reply is ok.
                        if (!hasData || !said.empty()) host.navigator.toast(hasData ? said : otherwise, 1.5);
                      });
}

}  // namespace kx::nimbus
