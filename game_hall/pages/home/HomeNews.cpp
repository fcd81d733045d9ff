/*
 * Takes in what the server tells the home page and hands it on as hall events, dots, tips and
 * alerts. Pushes enter through received() and are sorted by their id; a list's reply enters
 * through listCame(), which stores dots and paths and then lets openNews() announce the rest.
 * requestExtraInfo() is called apart from these, once the user is logged in and stays.
 * Announcements meant to be made once are marked in the preferences before they are shown, so a
 * further reply does not repeat them.
 */
#include "game_hall/pages/home/HomeNews.h"

#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/page/AppBridge.h"
#include "foundation/page/LocalSave.h"
#include "foundation/page/leadOn.h"
#include "foundation/text/Tables.h"
#include "foundation/widgets/KXBubbleTipView.h"
#include "foundation/widgets/NavigationBar.h"
#include "foundation/widgets/NobleLevel.h"
#include "game_hall/core/HallEvents.h"
#include "game_hall/core/api/FriendRows.h"
#include "game_hall/core/api/HomeRows.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/core/widgets/showAlert.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/TextStore.h"

namespace kx::hall {
namespace {

enum Push : int {
  Marquee = 401,
  RedDot = 405,
  MallScore = 406,
  LoveReward = 407,
  TaskTip = 557,
  FamilyCall = 1102,
  SectCall = 1120
};

// Every level but 2, 3 and 4 gets the trainee's title, 1 for example.
std::string_view hostTitle(const Value& level) {
  switch (level.whole()) {
    case 2: return "铜牌";
    case 3: return "银牌";
    case 4: return "金牌";
    default: return "见习";
  }
}

}  // namespace

HomeNews::HomeNews(HallContext& hall, const HomeLayers& layers, Actions actions)
    : m_hall(hall), m_layers(layers), m_actions(std::move(actions)), m_dots(hall.host().preferences) {
  hall.host().events.on("kBusinessGameReceivedMessage", m_life,
                        [this](const Value& message) { received(payloadOf(message)); });
}

// ---- Pushes

void HomeNews::received(const Value& message) {
  if (message["event"].text() != "wolf_hall") return;
  const Value data = message["data"];
  pushed(int(data["eventid"].num()), data);
}

void HomeNews::pushed(int id, const Value& data) {
  switch (id) {
    case Marquee: return m_hall.events().post(MarqueeCame{toTable(data)});
    // The dots take in the push first; a refresh before that would show the old state.
    case RedDot: m_dots.pushed(data); return refreshDot();
    case MallScore: return m_hall.host().events.post("UPDATE_SCORE_DATA", eventMessage(data));
    case LoveReward: return rewarded(data["info"]);
    case TaskTip: return tipCame(toTable(data));
    case FamilyCall: return m_hall.events().post(FamilyCallCame{toTable(data)});
    case SectCall: return m_hall.events().post(SectCallCame{toTable(data)});
    default: return;
  }
}

// A web page shows it to whom it is meant for.
void HomeNews::rewarded(const Value& info) const {
  if (!sameId(info["kanuid"], m_hall.app().getCurrentKanuId())) return;
  if (!info["reward"].empty())
    return m_hall.host().events.post("bm:davo_rure_rewards", eventMessage(toMap(info), WebSide));
  Record gift = Value::map();
  // Without a `reward` just these six fields go out, each turned into text, so the web page gets
  // numbers as strings too.
  for (const std::string_view key : {"kanuid", "gift_name", "gift_num", "gift_icon", "gift_price", "time"})
    gift.set(key, info[key].text());
  m_hall.host().events.post("bm:davo_rure_reward", eventMessage(gift, WebSide));
}

void HomeNews::tipCame(const Value& tip) {
  enum Window : int { Mall = 0, Family = 1, Own = 2 };
  const int window = int(tip["windowType"].num());
  // A tip for Own brings its path along; the others use a path which a list's reply has named. A
  // window type of 5, say, gets the mall's path, yet its tap is not logged, as the log asks for
  // Mall itself.
  const Value gotoUrl = window == Own ? tip["gotoUrl"] : Value(window == Family ? m_familyTask : m_mallTask);
  m_hall.events().post(TaskTipCame{tip.copy().set("gotoUrl", gotoUrl), [&hall = m_hall, window] {
                                     if (window == Mall) hall.appLogClick("PointsMall_banner");
                                   }});
}

// ---- The page comes into view

void HomeNews::appeared() {
  // Until the first list has come, the hint is left to openNews().
  if (m_hasList) hintAtNobility();
  m_dots.appeared();
  m_hall.api().call(op::getBeforeLevelInfo, {}, m_life, [this](const ApiReply& reply) {
    if (!reply.ok) return;
    m_dots.levelCame(reply.data);
    refreshDot();
  });
  // Shows at once what is already known; the reply above refreshes the dot again when it arrives.
  refreshDot();
  checkFriends();
}

// Once a day.
void HomeNews::checkFriends() {
  TextStore& preferences = m_hall.host().preferences;
  // Year and day of the year, so 1 March 2024 gives 24-061. Only equality matters, not order.
  const std::string today = m_hall.host().localDate("%y-%j");
  if (preferences.get("lastDateEnter", "0") == today) return;
  // Stored before the request goes out: appearing again on the same day asks nothing, even if the
  // answer has failed.
  preferences.set("lastDateEnter", today);
  m_hall.api().call(op::friendRedDot, {{"type", 2}}, m_life, [this, &preferences](const ApiReply& reply) {
    if (reply.data["flag"].num() != 1) return;
    preferences.set("KX_WOLF_SAVE_RELATION_KEY", "-1");
    refreshDot();
  });
}

// ---- A list's reply

void HomeNews::listCame(const ApiReply& reply) {
  const Value& data = reply.data;
  m_dots.listCame(data);
  refreshDot();
  // A reply that names no path leaves the earlier one in place.
  if (const Value task = data["mall_task_goto"]) m_mallTask = task.text();
  if (const Value task = data["family_task_goto"]) m_familyTask = task.text();
  if (const Value entries = data["entry_goto"]; !entries.empty()) {
    m_honour = entries["honor_goto"].text();
    m_hall.known.welfareGoto = entries["welfare_goto"].text();
  }
  m_hall.showWith(reply, m_life, [this, data] { openNews(data); });
}

void HomeNews::openNews(const Value& data) {
  hintAtNobility();
  tellNobilityLevel(data["nobility"]);
  tellHostLevel(data["host"]);
  guideToFamilyBattle(data["family"]);
  // exchange() gives back the old value, so the invitation is posted after the first list only.
  // From then on appeared() may hint as well.
  if (!std::exchange(m_hasList, true)) m_hall.events().post(HandInvitation{});
}

// For a moment, so it waits for whoever has gone to another page.
void HomeNews::hintAtNobility() {
  constexpr std::string_view Key = "room_nobility_hall";
  TextStore& preferences = m_hall.host().preferences;
  // Nothing is stored while another page lies on top, so the hint is not used up and comes with a
  // later appearance or list.
  if (getLocalSaveValue(preferences, Key) || !isOnTop(m_hall.page())) return;
  setLocalSaveValue(preferences, Key, Value::map());
  const double top = NavigationBar::heightOn(m_hall.page()) - 9;
  const Ref<HostView> tip =
      showPointerTip(m_layers.middle, {.text = "贵族特权", .top = top, .ground = white(), .color = {50, 50, 50}})
          .touchable(false);
  m_hall.page().after(3, m_life, [tip] { tip->removeFromParent(); });
}

void HomeNews::tellNobilityLevel(const Value& nobility) {
  const int level = int(nobility["nobility_level"].num());
  // The user's id is part of the key, so one account's news does not silence another's.
  const std::string key = "room_nobility" + m_hall.app().getCurrentKanuId();
  TextStore& preferences = m_hall.host().preferences;
  if (level <= NobleLevel::level_0 || m_toldLevel || getLocalSaveValue(preferences, key)) return;
  m_toldLevel = true;
  setLocalSaveValue(preferences, key, Value::map({{"nobility_level", level}}));
  m_hall.events().post(NobilityLevelRose{nobility["nobility_level_name"].text(), nobility["nobility_level_icon"].text(),
                                         nobility["goto_url"].text()});
}

void HomeNews::tellHostLevel(const Value& host) {
  constexpr std::string_view Key = "KX_WOLF_HOST_LEVEL_DOWN_TIME";
  TextStore& preferences = m_hall.host().preferences;
  const double time = host["down_timestamp"].num();
  // The stored time is that of the last fall which was told. With 0 stored, a down_timestamp of
  // 1000 is told and stored; 1000 once more is not newer and is passed over, while 2000 is told if
  // the earlier alert has been confirmed.
  if (m_toldHostLevel || time <= Value(preferences.get(Key, "0")).num()) return;
  m_toldHostLevel = true;  // one that was closed without a word is not followed by another
  preferences.set(Key, host["down_timestamp"].text());
  showAlert(m_hall.page(), &m_layers.four,
            {.title = "提示",
             .message = "很遗憾，因为您上月未完成保级任务，本月主持人等级下降为" +
                        std::string(hostTitle(host["level"])) + "主持",
             .confirmed = m_life.guard([this] { m_toldHostLevel = false; })});
}

void HomeNews::guideToFamilyBattle(const Value& family) {
  constexpr std::string_view Key = "familyBattleGuideKey";
  TextStore& preferences = m_hall.host().preferences;
  const std::string battle = family["family_war"].text();
  // The mark is set only when a battle is announced; while the switch is off or no battle is
  // named, the guide is kept for later.
  if (battle.empty() || family["war_switch"].num() != 1 || preferences.get(Key, "") == "1") return;
  preferences.set(Key, "1");
  m_hall.events().post(FamilyBattleGuide{battle});
}

// ---- After the login

void HomeNews::requestExtraInfo() {
  m_hall.api().call(op::getRecommendInfo, {}, m_life, [this](const ApiReply& reply) {
    const Value welfare = reply.data["new_welfare_pop"], room = reply.data["recommend"],
                task = reply.data["entrance_task"];
    // Welfare of type 7 goes before the recommended room, and at most one of the two is posted.
    // The task below is independent and may come beside either. Each is tested by its own field,
    // so a reply that lacks them posts nothing.
    if (welfare["type"].num() == 7) {
      m_hall.events().post(NewcomerWelfare{welfare});
    } else if (room["kanuid"]) {
      m_hall.events().post(RecommendRoom{room});
    }
    if (task["type"].num() > 0) m_hall.events().post(ShowNearbyTaskReward{task});
  });
}

}  // namespace kx::hall
