/*
 * Gives the parts of a hall page one object through which they reach its services, what is known
 * of rooms, and the ways to other pages. The constructor makes the services, then the request
 * manager, then ties itself to the window, the host's events and, where the parameters ask for it,
 * the debug panel. Ways to other pages end in the host's navigator, except that leaving from above
 * a room posts an event instead. What "m_ext" tells of a room below decides between the two.
 */
#include "game_hall/core/HallContext.h"

#include "foundation/debug/DebugView.h"
#include "foundation/events/EventBus.h"
#include "foundation/logs/TraceLogger.h"
#include "foundation/new_room/KXWolfGameCreateRoomView.h"
#include "foundation/page/AppBridge.h"
#include "foundation/page/Gotos.h"
#include "foundation/page/PageParams.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/page/leadOn.h"
#include "foundation/page/warnOfOldApp.h"
#include "foundation/toast/KZToast.h"
#include "game_hall/core/HallBuild.h"
#include "game_hall/core/HallEvents.h"
#include "game_hall/core/HallSettings.h"
#include "game_hall/core/api/HomeRows.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/services/TextStore.h"
#include "platform/values/Json.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

// On every line of the logs.
Value commonLine(const HallContext& hall) {
  return Value::map({{"kanuId", hall.app().getCurrentKanuId()},
                     {"velaPlatform", hall.host().system.isIos() ? "ios" : "android"},
                     {"velaVersion", hall.scriptVersion()},
                     {"appVersion", hall.host().system.appVersion}});
}

// What the phone remembers of the hall, as on a first day.
void clearMarks(TextStore& preferences) {
  constexpr struct {
    std::string_view value, keys[16];
  } Marks[] = {
      {"", {"Wolf_Game", "KX_WOLF_HALL_TAG_KEY"}},
      {"-1", {"KX_WOLF_SAVE_Time_Family_KEY"}},
      {"0",
       {"KX_WOLF_SAVE_Nobility_Before_Level", "KX_WOLF_SAVE_Nobility_time", "KX_WOLF_SAVE_FAMILY_UP_TIME",
        "KX_WOLF_SAVE_FAMILY_WEEk_TIME", "KX_WOLF_SAVE_Time_FamilyFirst_KEY", "isLookGuidePage",
        "WolfGameNearbyLoginPopup", "WolfGameNearbyHallTask", "WolfGameNearbyLoginRewardHall", "KXCurrentMarryTimeID",
        "kx_wolf_recommend_popup_time", "kx_wolf_message_box_popup_time", "KX_WOLF_HOST_LEVEL_DOWN_TIME"}},
      {"1", {"WOLF_GAME_ROOM_TASK_TIPS", "KXDavoRureMainTabSegmentAllPlay", "SudGameSubMode1", "SudGameSubMode2"}},
  };
  for (const auto& mark : Marks) {
    for (const std::string_view key : mark.keys) {
      // Rows with fewer than 16 keys end in empty ones, which mustn't be written: the first row
      // has 2 keys and so 14 empty places.
      if (!key.empty()) preferences.set(key, mark.value);
    }
  }
}

DebugView::Options debugOptions(const HallContext& hall) {
  return {.packageId = std::string(hall.host().system.isIos() ? PackageIdIos : PackageIdAndroid),
          .version = hall.scriptVersion(),
          .appService = hall.settings().app,
          .branch = "master",
          .words = {"Version: ", " \n分支名：", " \n打包人："},
          .offlineAndroid = "file://VelaProject-test/",
          .offlineIos = "/Documents/KQIVela/KZP-OfflinePath",
          .older = true,
          .roomId =
              [&hall] {
                // An absent id and an empty one both show as the word for none.
                const std::string room = hall.app().getBusinessDataFromNative("kxwolf_roomid").value_or("");
                return room.empty() ? "无" : room;
              },
          .clearMarks = [&hall] { clearMarks(hall.host().preferences); }};
}

}  // namespace

// Members end from the bottom up: `life` first, then the panel and the request manager, and only
// then the services above them. The panel's options read the app bridge, so `debug` must stay
// below `app`.
struct HallContext::Services {
  // Runs while `m_services` of the context is still unset, so only its page, host and settings may
  // be used directly here. `commonLine` asks for `app()` and therefore sits in a callback.
  explicit Services(HallContext& hall)
      : params(hall.page(), hall.settings().allowsTestPages),
        app(hall.page()),
        trace(hall.host(), {.common = [&hall] { return commonLine(hall); }}) {}

  EventBus events;
  PageParams params;
  AppBridge app;
  TraceLogger trace;
  std::unique_ptr<HttpRequestManager> api;
  std::unique_ptr<DebugView> debug;
  Lifetime life;
};

HallContext::HallContext(PageHost& page, const HallSettings& settings)
    : m_page(page), m_settings(settings), m_services(std::make_unique<Services>(*this)) {
  // Made outside `Services`, since it takes the whole context: by now `m_services` is set and the
  // other services can be reached through it.
  m_services->api = std::make_unique<HttpRequestManager>(*this);
  warnOfOldApp(page);
  PageWindow& window = page.window();
  window.background(white()).onAppear(life(), [&window] { window.statusBarLight(false); });
  // Listens to the host's events, which outlive this page, so the handler is bound to `life()` and
  // ends before `known` does.
  page.host().events.on(NewRoomMade, life(), [this](const Value& message) {
    // Who has a room already keeps that one as his own.
    if (known.own["gotoStr"].text().empty()) known.own = payloadOf(message);
    // Goes out on the page's own bus, also when the earlier room was kept.
    events().post(OwnRoomMade{});
  });
  // Only the debug panel comes after this return; whatever each page needs must be set up above
  // it.
  if (!params().showsDebugView()) return;
  page.after(2, life(), [this] {
    m_services->debug = std::make_unique<DebugView>(m_page, debugOptions(*this));
    m_services->debug->showEntrance();
  });
}

// Ends what hangs on `life()` while the services still stand, as `m_services` is destroyed only
// after this body.
HallContext::~HallContext() { m_services->life.restart(); }

EventBus& HallContext::events() const { return m_services->events; }
const PageParams& HallContext::params() const { return m_services->params; }
AppBridge& HallContext::app() const { return m_services->app; }
TraceLogger& HallContext::trace() const { return m_services->trace; }
HttpRequestManager& HallContext::api() const { return *m_services->api; }
const Lifetime& HallContext::life() const { return m_services->life; }

double HallContext::width() const { return ScreenMetrics::of(m_page).width; }
double HallContext::column() const { return ScreenMetrics::of(m_page).column; }
double HallContext::statusBar() const { return ScreenMetrics::of(m_page).statusBarHeight; }

void HallContext::toast(std::string_view text, double seconds) const {
  KZToast(m_page, text, {.seconds = seconds, .isSmall = true});
}

void HallContext::showWith(const ApiReply& reply, const LifeSign& owner, std::function<void()> card) const {
  // Only a late card is tied to `owner`. Otherwise it runs before this method returns, and the
  // owner isn't consulted.
  reply.isLate ? whenUndisturbed(m_page, owner, std::move(card)) : card();
}

// ---- Ways to other pages

void HallContext::gotoPage(std::string_view entry, const Value& params) const {
  // Hands "m_ext" on, so that the next page can also tell whether it lies above a room. `this->`
  // is needed, as the parameter hides the method.
  const Value all = Value::map({{"entry", entry}, {"m_ext", this->params().find("m_ext")}}).merge(params);
  const VelaPageManager pages(m_page, {PackageIdIos, PackageIdAndroid});
  host().navigator.open(pages.getActionMap(MainPage, all), PageAnimation::RightToLeft);
}

void HallContext::open(std::string_view gotoText) const {
  if (!gotoText.empty()) host().navigator.open(gotoText);
}

void HallContext::leaveFor(std::string_view gotoText) const {
  if (gotoText.empty()) return;
  if (!isAboveRoom()) return open(gotoText);
  // The goto isn't opened here but travels as "msg" in the event that closes the room, with the
  // room's id left empty.
  host().events.post("close_wolfgame_room", eventMessage(Value::map({{"roomId", ""}, {"msg", gotoText}})));
}

std::string HallContext::scriptVersion() const {
  const std::string& version = m_page.window().packageVersion();
  // Version "0" turns into a word, so the result is for people and logs and mustn't be parsed as a
  // number.
  return version == "0" ? "热重载" : version;
}

std::string HallContext::scriptUrl(std::string_view script) const {
  // The same flag shows the debug panel and picks the test scripts, so the two go together.
  return (params().showsDebugView() ? m_settings.testScripts : m_settings.scripts) + std::string(script);
}

void HallContext::showMinProfile(const UserId& kanuid, int type) const {
  if (kanuid.empty()) return;
  openEntry(m_settings.roomScript, "userProfile",
            Value::map({{"kanuid", kanuid},
                        {"type", type},
                        {"m_ext", params().find("m_ext")},
                        {"source", params().text("source")},
                        {"ext", params().find("ext")},
                        {"bv", KXWolfInnerVersion},
                        {"bm", KXWolfInnerModel}}),
            PageAnimation::Default);
}

void HallContext::gotoRulePage(std::string_view pageId, double height) const {
  // A height of 0 or less goes out as an empty Value, so that no page is asked to be 0 high.
  openEntry(m_settings.ruleScript, "layerSettingPage",
            Value::map({{"rule_page_id", pageId}, {"height", height > 0 ? Value(height) : Value()}}),
            PageAnimation::None);
}

void HallContext::openEntry(std::string_view script, std::string_view entry, const Value& params,
                            PageAnimation animation) const {
  const Value prm = Value::map({{"url", scriptUrl(script)}, {"entry", entry}}).merge(params);
  // The parameters are JSON text within the JSON of the goto, hence `toJson` here and again for
  // the whole. As a plain map, "prm" would have another form.
  const Value action = Value::map({{"a", "goto_universal_velapage"}, {"t", ""}, {"prm", toJson(prm)}});
  host().navigator.open(toJson(Value::map({{"cb_prm", ""}, {"cb_path", ""}, {"m", action}})), animation);
}

Value HallContext::mExt(std::string_view key) const {
  const Value given = params().find("m_ext");
  // "m_ext" may come as JSON text or as a map already; both are read alike, so {"roomid":"7"}
  // gives 7 either way.
  return (given.isText() ? parseJson(given.text()) : given)[key];
}

std::string HallContext::roomBelow() const { return mExt("roomid").text(); }
bool HallContext::isAboveRoom() const { return !roomBelow().empty() || mExt("type").text() == "room"; }

void HallContext::appLogClick(std::string_view button) const { api().call(op::appLog, {{"buttonid", button}}); }

// ---- Gotos

bool isRoomGoto(std::string_view gotoText) {
  // Searches the raw text without parsing it, and either id is enough.
  return gotoText.find("_ibid=1000537") != gotoText.npos || gotoText.find("_abid=1000538") != gotoText.npos;
}

std::string insertSource(std::string_view gotoText, std::string_view source) {
  // Keeps only "m" of the marked goto, so its other top-level fields are dropped. Without a map
  // there, the goto comes back as it was given, with no source added.
  const Value action = parseJson(gotos::marked(gotoText, {.innerSource = std::string(source)}))["m"];
  return action.isMap() ? toJson(Value::map({{"m", action}})) : std::string(gotoText);
}

}  // namespace kx::hall
