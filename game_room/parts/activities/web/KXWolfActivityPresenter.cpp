/*
 * Keeps the list of a room's web activities and hands it to the pager whenever it changes. The
 * room gives the list as a whole, while events add or remove single entries; changes that come
 * before the first list are applied at once and again on top of it. For a tap the pager asks here
 * for an action, which may open a page, post an event or show the gift card. The gift is also
 * offered by a timer, which ends when the user opens the card himself or the activity closes.
 */
#include "game_room/parts/activities/web/KXWolfActivityPresenter.h"

#include <algorithm>
#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/page/leadOn.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/defs/MessageID.h"
#include "game_room/core/events/ActivityEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/parts/activities/activityLook.h"
#include "game_room/parts/activities/web/todayWelfare.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"

namespace kx::room {
namespace {

constexpr std::string_view Couples = "cp_webview";
constexpr double OfferAfter = 120, LastWish = 0.3, CarouselHeight = 50;
constexpr int Today = 2;  // the boards' tab

// What matching, ordering and reuse go by.
Value keyed(const Value& given) {
  // Either field may hold the id, as text or number: `{"qp_id": 3}` gets the key "3". The key goes
  // into a copy, so the caller's value stays as it was.
  const Value id = given["activity_id"], other = given["qp_id"];
  return given.copy().set("activityIdStr", (id ? id : other).text("nil"));
}

std::string keyOf(const Value& item) { return item["activityIdStr"].text(); }
bool isThat(const Value& item, MessageID activity) { return keyOf(item) == std::to_string(idOf(activity)); }

}  // namespace

KXWolfActivityPresenter::KXWolfActivityPresenter(RoomContext& room, HostView& layer, OpenBoard couples,
                                                 OpenBoard hunters)
    : m_room(room), m_pager(room, layer, [this](const Value& item) { return webViewRoomToClickGoto(item); }) {
  room.events().on<RefreshRoomWebViewEntrance>(
      m_life, [this](const RefreshRoomWebViewEntrance& change) { refreshWebViewEntrance(change.item); });
  room.events().on<ActivityCarouselChanged>(m_life, [this](const ActivityCarouselChanged& carousel) {
    m_isAboveCarousel = carousel.isShown;
    changeBottom();
  });
  HostEventChannel& channel = room.host().events;
  channel.on("wolf_million_couples_close", m_life, [this](const Value&) { close(std::string(Couples)); });
  channel.on("WOLF_QP_GOTO", m_life, [this, couples, hunters](const Value& message) {
    const std::string type = payloadOf(message)["type"].text();
    // Drops a wish that still waits, so of several within 0.3 seconds the last one alone opens its
    // board.
    m_goto.restart();
    m_room.page().after(LastWish, m_goto, [type, couples, hunters] {
      if (type == "love") couples(Today);
      if (type == "auction") hunters(Today);
    });
  });
}

void KXWolfActivityPresenter::changeBottom() {
  // Worked out anew on each call, so repeated calls don't add up the carousel's height.
  m_pager.changeBottomMargin(entranceBottom(m_room) + (m_isAboveCarousel ? CarouselHeight : 0));
}

// Phones that can't show our pages inside others leave them out of what the room begins with. One that comes later has
// its place and its tap there too.
bool KXWolfActivityPresenter::canShow(const Value& item) const {
  return item["show_type"].text() != "2" || m_room.host().makeScriptPageView;
}

void KXWolfActivityPresenter::showActivityEntrance(const Value& webActivities, bool opensDragon) {
  m_list.clear();
  for (const Value& given : webActivities.items()) {
    const Value item = keyed(given);
    const bool isWelfare = isThat(item, MessageID::KX_WOLF_ROOM_ACTIVITY_TODAY_WELFARE);
    const bool isDragon = opensDragon && isThat(item, MessageID::KX_WOLF_ROOM_ACTIVITY_BAD_GRAGON);
    if (isWelfare) startTodayWelfareTimer(item);
    if (isDragon) leadOn(m_room.page(), item["web_goto"].text());
    // The gift stays in the list even where its page can't be shown, because its tap opens a card
    // of our own.
    if (isWelfare || isDragon || canShow(item)) m_list.push_back(item);
  }
  m_hasList = true;
  m_pager.refreshViewPager(m_list);
  // The queue is emptied as it is taken, so these changes apply to the first list and not to later
  // ones. If "a" was closed early, it is missing from the first list but shown when a second one
  // names it.
  for (const Value& item : std::exchange(m_early, {})) change(item);
  changeBottom();
}

// ---- One by one

void KXWolfActivityPresenter::refreshWebViewEntrance(const Value& given) {
  const Value item = keyed(given);
  if (isOnTop(m_room.page())) m_room.toast(item["toast"].text());
  // Kept as well as applied: the entry is seen at once, and the replay brings it back after the
  // first list has replaced `m_list`.
  if (!m_hasList) m_early.push_back(item);
  change(item);
}

void KXWolfActivityPresenter::change(const Value& item) {
  const std::string type = item["type"].text();
  // Any other type, such as "2", changes nothing in the list, though its toast has been shown.
  if (type == "1") open(item);
  if (type == "0") close(keyOf(item));
}

// Behind that of the couples, else first. What is there already stays as it is.
void KXWolfActivityPresenter::open(const Value& item) {
  // Leaving here also spares the pager a refresh, which would bring back a box that the user has
  // closed.
  if (std::ranges::find(m_list, keyOf(item), keyOf) != m_list.end()) return;
  const auto couples = std::ranges::find(m_list, Couples, keyOf);
  m_list.insert(couples == m_list.end() ? m_list.begin() : couples + 1, item);
  m_pager.refreshViewPager(m_list);
}

void KXWolfActivityPresenter::close(const std::string& key) {
  // Stops the timer and the wait behind it, whether or not the entry is still listed.
  if (key == std::to_string(idOf(MessageID::KX_WOLF_ROOM_ACTIVITY_TODAY_WELFARE))) m_welfare.restart();
  if (std::erase_if(m_list, [&](const Value& item) { return keyOf(item) == key; })) m_pager.refreshViewPager(m_list);
}

// ---- The gift of the day

// The offer goes by itself, so it waits for whoever is elsewhere or writes.
void KXWolfActivityPresenter::startTodayWelfareTimer(const Value& item) {
  // In this mode the gift is not offered unasked, but its entry stays and can be tapped.
  if (gameMode(m_room.store().getGameMode()).is(GameMode::MiniGame)) return;
  // A list that comes again would otherwise leave the earlier timer running beside the new one.
  m_welfare.restart();
  m_room.page().after(OfferAfter, m_welfare, [this, item] {
    whenUndisturbed(m_room.page(), m_welfare, [this, item] {
      // The purchase runs on the room's life, so the guard ties the callback to this presenter,
      // whose list it changes.
      showTodayWelfareDialog(m_room, item, m_life.guard([this, item] { close(keyOf(item)); }));
    });
  });
}

// ---- Taps

std::function<void()> KXWolfActivityPresenter::webViewRoomToClickGoto(const Value& item) {
  const std::string key = keyOf(item), there = item["web_goto"].text();
  Host& host = m_room.host();
  if (key == Couples) {
    return [&host] {
      host.events.post("WOLF_QP_ACTION", eventMessage(Value::map({{"activity_id", Couples}}), WebSide));
    };
  }
  if (isThat(item, MessageID::KX_WOLF_ROOM_ACTIVITY_TODAY_WELFARE)) {
    return [this, item, key] {
      m_welfare.restart();  // he has found it himself
      showTodayWelfareDialogWithoutAutoDismiss(m_room, item, m_life.guard([this, key] { close(key); }));
    };
  }
  const bool isContest = isThat(item, MessageID::KX_WOLF_ROOM_ACTIVITY_WOLF_FAMILY);
  // An empty function leaves the touches to the page itself. The contest gets an action even
  // without an address, because its tap is recorded.
  if (there.empty() && !isContest) return {};
  return [&host, there, isContest] {
    if (!there.empty()) host.navigator.open(there);
    if (isContest) recordClanContest(host, "1");
  };
}

}  // namespace kx::room
