/*
 * Keeps a list of activity entries and shows them as a small pager with dots. Entries from the
 * server go through insert(), which replaces or places them, and refresh() then builds or reloads
 * the views; when the list is empty, cleanupAll() takes the views down. While they stand, a timer
 * counts the times down in the records and hands them to the pages. initUI() has to run before
 * pushes are heard, and delayed steps are bound to m_life so that they end with the presenter.
 * Taps are sorted by the entry's id and end in a popup, an event or a jump.
 */
#include "game_room/parts/activities/carousel/KXWolfRoomCpnActivityCommonsPresenter.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/page/LocalSave.h"
#include "foundation/page/leadOn.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/RoomJumps.h"
#include "game_room/core/actions/entryMarks.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/defs/MessageID.h"
#include "game_room/core/events/ActivityEvents.h"
#include "game_room/core/state/RoomInfo.h"
#include "game_room/parts/activities/activityLook.h"
#include "game_room/parts/activities/carousel/carouselItems.h"
#include "game_room/parts/activities/new_player/KXWolfRoomNewPlayerRewardPresenter.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/services/TextStore.h"
#include "platform/views/LastTap.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

// Holds the Unix second at which the gift ran out, or "0" once the server has asked for it to be
// shown again. tick() and insert() write it, isResting() reads it.
constexpr std::string_view GiftEnded = "kx_wolf_newPlayer_end_time";
constexpr double Height = 42;
constexpr int MostDots = 6;

// The key has to be there: an entry without a time limit is not over.
bool isOver(const Value& entry) { return entry.has("remain_time") && entry["remain_time"].num() <= 0; }

// A new task counts from what the server says. What comes for the same one can only prolong it, or end it.
void takeTaskTime(Record task, const Value& held) {
  const Value given = task["info"]["remain_time"];
  const bool isSame = sameId(task["task_id"], held["task_id"]);
  // "taken" is the last time accepted from the server and "left" is what has been counted down
  // from it. With 60 taken and 45 left, a repeated 60 or a late 50 is stale and 45 goes on; 90 is
  // longer and starts both anew. Zero is kept out of the comparison, or an end would pass for a
  // shorter time.
  const bool isStale = isSame && (!given || (given.num() != 0 && given.num() <= held["taken"].num()));
  task.set("taken", isStale ? held["taken"] : Value(given.num()))
      .set("left", isStale ? held["left"] : Value(given.num()));
}

}  // namespace

struct KXWolfRoomCpnActivityCommonsPresenter::Page {
  // The item is put in by create(), so the view is not needed here.
  explicit Page(HostView&) {}
  std::unique_ptr<CarouselItem> item;
};

KXWolfRoomCpnActivityCommonsPresenter::KXWolfRoomCpnActivityCommonsPresenter(
    RoomContext& room, KXWolfRoomNewPlayerRewardPresenter& newPlayer, std::function<HostView&()> container)
    : m_room(room), m_newPlayer(newPlayer), m_container(std::move(container)), m_timer(room.page()) {}

void KXWolfRoomCpnActivityCommonsPresenter::initUI() {
  // A second call would subscribe again, and each push would then be handled twice.
  if (std::exchange(m_listens, true)) return;
  EventBus& events = m_room.events();
  events.on<ActivitySyncItemData>(m_life, [this](const ActivitySyncItemData& change) {
    // Positions count from 1, so an entry that names none goes to the front.
    if (change.added) return insert(change.item, asInt(change.item["position"], 1));
    deleteActivity(change.item);
  });
  const auto later = [this](double seconds, Task act) { m_room.page().after(seconds, m_life, std::move(act)); };
  events.on<ContestChanged>(m_life, [this, later](const ContestChanged& contest) {
    // contestChanged() writes into the record it is given, so it gets a copy and the event's own
    // entry stays as it was.
    later(2, [this, contest] { contestChanged(contest.entry.copy(), contest.isOver); });
  });
  events.on<ActivityChanged>(m_life, [this, later](const ActivityChanged& activity) {
    later(2, [this, entry = activity.entry] { showOrHide(entry); });
  });
  events.on<GoddessActivityChanged>(m_life, [this, later](const GoddessActivityChanged& activity) {
    if (activity.entry["open"]) later(1, [this, entry = activity.entry] { showOrHide(entry, 1); });
  });
  events.on<HostRewardChanged>(m_life, [this](const HostRewardChanged& reward) { hostEarned(reward.entry.copy()); });
  events.on<ClanBattleChanged>(m_life, [this](const ClanBattleChanged& battle) { battleChanged(battle); });
}

void KXWolfRoomCpnActivityCommonsPresenter::changeBottom() { m_container().bottom(entranceBottom(m_room)); }

// ---- Its views

void KXWolfRoomCpnActivityCommonsPresenter::build() {
  if (m_box) return;
  m_box = m_container().add<HostView>().size(CarouselWidth, Height).clip();
  m_pager = m_box->add<HostViewPager>().fill();
  m_pager->adapter(m_life, *this).onPageChanged(m_life, [this](int page) {
    // The dots are made after the pager, so there may be none yet. They count from 1, the pager
    // from 0.
    if (m_dots) m_dots->setCurrentPageColor(page + 1);
  });
  // The timer runs just as long as the views stand; tick() relies on that and uses m_pager
  // unchecked.
  m_timer.start([this](int passed) { tick(passed); });
  m_room.events().post(ActivityCarouselChanged{true});
}

void KXWolfRoomCpnActivityCommonsPresenter::refresh() {
  if (m_entries.empty()) return cleanupAll();
  build();
  // Has to be read before the reload. With three entries and the last page open, removing one
  // leaves current() at 2 and the size at 2, so the page is gone.
  const bool isGone = m_pager->current() >= int(m_entries.size());
  m_pager->reload();
  if (isGone && m_room.host().system.isIos()) m_pager->scrollTo(0);
  if (m_dots) m_dots->removeFromParent();
  // Eight entries still get six dots. The row is made anew each time because the number may have
  // changed.
  const int dots = std::min(int(m_entries.size()), MostDots);
  m_dots = m_box->add<KXWolfIndicator>(dots, white(), white(0.3)).bottom(3);
  m_dots->setCurrentPageColor(m_pager->current() + 1);
}

void KXWolfRoomCpnActivityCommonsPresenter::cleanupAll() {
  // Done even when no view stands: once the list has been found empty, later jumps no longer carry
  // the entry marks.
  m_isFirst = false;
  if (!m_box) return;
  // The timer stops first because tick() reaches into the pager; the references are dropped before
  // the box that holds their views.
  m_timer.stop();
  m_dots = {};
  m_pager = {};
  m_box.reset();
  m_room.events().post(ActivityCarouselChanged{false});
}

std::string KXWolfRoomCpnActivityCommonsPresenter::reuseId(RowAt at) {
  // The kind serves as the reuse id, so a cell is taken over only by entries of the same kind, and
  // create() can read the kind back from it.
  return std::to_string(int(typeOf(m_entries[std::size_t(at.row)])));
}

// A finger that has moved wants to turn the page. Another entry may take the place of this one before it lifts.
void KXWolfRoomCpnActivityCommonsPresenter::create(HostCell& cell) {
  constexpr double Still = 5;
  const auto type = acivity_type(std::stoi(cell.reuseId()));
  cell.make<Page>().item = makeCarouselItem(type, cell, m_room, [this](const std::string& there) { jump(there); });
  // A web page gets no touch handler, so tapping it opens nothing.
  if (type == acivity_type::webView) return;
  cell.onTouch([this, &cell](const Touch& touch) {
    if (touch.phase == Touch::Begin) {
      m_touched = touch.screen;
      m_pressed = m_entries[std::size_t(cell.at().row)];
    }
    const Point way = touch.screen - m_touched;
    // The larger of both distances decides: a move by (3, -4) is still a tap, one by (0, 6) is
    // not.
    if (touch.phase == Touch::End && std::max(std::abs(way.x), std::abs(way.y)) < Still) tapped(Value(m_pressed));
  });
}

void KXWolfRoomCpnActivityCommonsPresenter::fill(HostCell& cell, RowAt at) {
  const Record& entry = m_entries[std::size_t(at.row)];
  // Set at each fill, since a reused cell may now stand for another activity.
  m_room.host().lastTap.guard(cell, "activity " + entry["activity_id"].text());
  cell.as<Page>().item->updateUI(entry);
}

void KXWolfRoomCpnActivityCommonsPresenter::tick(int passed) {
  // The list is copied, but its records are the held ones, so the times set here are what the
  // pages below are given.
  for (Record entry : Entries(m_entries)) {
    for (const char* time : {"remain_time", "left"}) {
      // Stops at zero when more seconds have passed than were left: 5 left and 7 passed give 0.
      if (const double left = entry[time].num(); left > 0) entry.set(time, std::max(left - passed, 0.));
    }
    const acivity_type type = typeOf(entry);
    const bool isGift = type == acivity_type::newPlayerGift;
    // Of the entries that run out, only these two kinds leave by themselves; others stay at zero
    // until the server removes them. One that waits for its removal may come by here again, which
    // does no harm because removeLater() looks for it first.
    if (!isOver(entry) || (!isGift && type != acivity_type::nearbyTask)) continue;
    if (isGift) m_room.host().preferences.set(GiftEnded, Value(std::floor(m_room.host().unixTime())).text());
    removeLater(entry);
  }
  for (int i = 0; i < int(m_entries.size()); ++i) {
    // A page without a cell is skipped; fill() gives it the current time once it gets one.
    if (HostCell* page = m_pager->pageAt(i)) page->as<Page>().item->onTick(m_entries[std::size_t(i)]);
  }
}

// ---- Entries

KXWolfRoomCpnActivityCommonsPresenter::Entries::iterator KXWolfRoomCpnActivityCommonsPresenter::find(const Value& id) {
  // Compared as text, so an id matches whether it was sent as a number or as a string.
  return std::ranges::find_if(m_entries, [&](const Value& held) { return held["activity_id"].text() == id.text(); });
}

// A new player's gift that has run out does not come back before another such time has passed.
bool KXWolfRoomCpnActivityCommonsPresenter::isResting(const Value& gift) const {
  // With is_show 1 the server overrides the rest.
  if (typeOf(gift) != acivity_type::newPlayerGift || !gift.has("remain_time") || gift["is_show"].num() == 1)
    return false;
  // A gift that ended at 1000 and comes again with 600 seconds is turned away until 1600. Without
  // a stored end the sum starts from 0 and lies far in the past.
  const double ended = Value(m_room.host().preferences.get(GiftEnded, "0")).num();
  return ended + gift["remain_time"].num() > m_room.host().unixTime();
}

// An entry takes the place of the one with its id.
void KXWolfRoomCpnActivityCommonsPresenter::insert(const Value& given, std::optional<int> position) {
  if (!given.isMap() || isResting(given)) return;
  // Copied because "taken", "left" and is_show are written into it below.
  Record entry = given.copy();
  const auto held = find(entry["activity_id"]);
  // Has to come before the replacement, as the old record holds the times to compare with.
  if (typeOf(entry) == acivity_type::noob) takeTaskTime(entry, held == m_entries.end() ? Value() : *held);
  if (held != m_entries.end()) {
    *held = entry;
  } else {
    const int last = int(m_entries.size());
    // Position 1 becomes index 0. With three entries, none given or 9 becomes 3, the end, and 0 is
    // raised to the front.
    m_entries.insert(m_entries.begin() + std::clamp(position.value_or(last + 1) - 1, 0, last), entry);
  }
  refresh();
  if (typeOf(entry) == acivity_type::newPlayerGift && entry["is_show"].num() == 1) {
    // Lowered before openByItself() reads it, so a gift shown this way does not also jump to its
    // address.
    entry.set("is_show", 0);
    m_room.host().preferences.set(GiftEnded, "0");
  }
  if (typeOf(entry) == acivity_type::noob) taskCame(entry);
  openByItself(entry);
}

// The last one is followed by none, and the first opens by itself, whichever page is seen. It waits for other cards
// that the room brings, and for whoever writes.
void KXWolfRoomCpnActivityCommonsPresenter::taskCame(const Value& task) {
  const double id = task["task_id"].num();
  if (id == 0) return removeLater(task);
  if (id != 1) return;
  const auto open = [this, task] {
    // Asked when the page is free at last: by then another task may have replaced this one.
    const bool isHeld = std::ranges::find(m_entries, task) != m_entries.end();
    if (isHeld && getLocalSaveValue(m_room.host().preferences, "WolfGameNewPlayerPopup", 0).num() == 0) openTask(task);
  };
  m_room.page().post(m_life, [this, open] { whenUndisturbed(m_room.page(), m_life, open); });
}

void KXWolfRoomCpnActivityCommonsPresenter::openByItself(const Value& entry) {
  // Happens once for each presenter. A missing is_show counts as 1, while is_goto has to be given.
  if (m_hasOpened || entry["is_show"].num(1) != 1 || entry["is_goto"].num() != 1) return;
  // Set before the delay, so the chance is used up even if the page is covered or somebody types
  // by then.
  m_hasOpened = true;
  m_room.page().after(0.2, m_life, [this, there = entry["goto_url"].text()] {
    if (isOnTop(m_room.page()) && !m_room.page().window().typing()) jump(there);
  });
}

void KXWolfRoomCpnActivityCommonsPresenter::deleteActivity(const Value& entry) {
  if (const auto held = find(entry["activity_id"]); held != m_entries.end()) m_entries.erase(held);
  refresh();
}

// Unless something new has taken its place by then.
void KXWolfRoomCpnActivityCommonsPresenter::removeLater(const Value& entry) {
  // The second's delay leaves the page at zero for a moment before it goes.
  m_room.page().after(1, m_life, [this, entry] {
    const auto held = std::ranges::find(m_entries, entry);
    if (held == m_entries.end()) return;
    m_entries.erase(held);
    refresh();
  });
}

// ---- What the server changes

void KXWolfRoomCpnActivityCommonsPresenter::battleChanged(const ClanBattleChanged& battle) {
  for (Record& entry : m_entries) {
    if (entry["activity_id"].num() == battle.activityId.num()) entry.set("icon", battle.icon);
  }
  // An empty list is left alone, since refresh() would run cleanupAll() and end the first visit's
  // marks.
  if (!m_entries.empty()) refresh();
}

void KXWolfRoomCpnActivityCommonsPresenter::showOrHide(const Value& info, std::optional<int> position) {
  if (info["open"].num() == 1) return insert(info, position);
  deleteActivity(info);
}

// An update says what has changed; the rest is as it was.
void KXWolfRoomCpnActivityCommonsPresenter::contestChanged(Record info, bool isOver) {
  constexpr std::pair<std::string_view, std::string_view> names[] = {{"goto_url", "gotoUrl"},
                                                                     {"self_score", "selfScore"},
                                                                     {"target_score", "targetScore"},
                                                                     {"final_rank", "finalRank"},
                                                                     {"remain_time", "countDown"}};
  // The push names these differently; from here on they have the keys that the page and the taps
  // read.
  for (const auto& [key, pushed] : names) info.set(key, info[pushed]);
  // Makes typeOf() choose the contest page, and lets the next update find this entry.
  info.set("is_quarter", 1);
  if (Record target = info["target"].copy()) info.set("target", target.set("goto_url", target["gotoUrl"]));
  if (isOver) return deleteActivity(info);
  // Looked up by the mark and not by id. Just the keys listed below are carried over; scores, rank
  // and time stay as the push has them.
  const auto held = std::ranges::find_if(m_entries, [](const Value& entry) { return entry["is_quarter"].num() == 1; });
  if (held != m_entries.end()) {
    for (const std::string_view key : {"stage", "icon", "goto_url", "status", "self", "target"}) {
      if (!info.has(key)) info.set(key, (*held)[key]);
    }
  }
  insert(info);
}

void KXWolfRoomCpnActivityCommonsPresenter::hostEarned(Record info) {
  constexpr int OnlyUpdates = 3;
  // Such a push may change an entry that is held with an address, but not bring a new one. It
  // takes over the held address.
  if (info["flag"].num() == OnlyUpdates) {
    const auto held = find(info["activity_id"]);
    const Value there = held == m_entries.end() ? Value() : (*held)["goto_url"];
    if (there.text().empty()) return;
    info.set("goto_url", there);
  }
  insert(info);
}

// ---- Taps

void KXWolfRoomCpnActivityCommonsPresenter::tapped(const Value& entry) {
  const int id = asInt(entry["activity_id"]);
  const std::string there = entry["goto_url"].text();
  if (id == NoobTasks) return openTask(entry);
  if (id == NewPlayerGift) return openGift(entry);
  if (typeOf(entry) == acivity_type::monster) return;
  if (id == WolfBaby) return m_room.host().events.post("Show_WolfBaby_Page", eventMessage());
  // Without an address the entry names the room event to post, and is itself the event's content.
  if (there.empty()) return m_room.events().postNamed(entry["postEventName"].text(), entry);
  if (id == SpringHost) {
    m_room.host().navigator.open(there);
  } else {
    jump(there);
  }
  if (id == idOf(MessageID::KX_WOLF_ROOM_ACTIVITY_WOLF_FAMILY)) recordClanContest(m_room.host(), "2");
}

void KXWolfRoomCpnActivityCommonsPresenter::openTask(const Value& task) {
  if (task["task_id"].num() == 0) return;
  // Passes "left", the protected count, and not remain_time. The guard keeps a popup that outlives
  // this presenter from calling into it; an empty answer changes nothing.
  m_newPlayer.openRewardUI(task, asInt(task["left"]), m_life.guard([this](const Value& next) {
    if (!next.empty()) insert(next);
  }));
}

// It goes also when the server has told of it anew meanwhile.
void KXWolfRoomCpnActivityCommonsPresenter::openGift(const Value& gift) {
  // Removes by id, unlike removeLater(), which looks for this very entry.
  const auto bought = m_life.guard(
      [this, gift](const Value&) { m_room.page().after(1, m_life, [this, gift] { deleteActivity(gift); }); });
  if (gift["type"].num() != 1) return m_newPlayer.showPopupGiftBag(asInt(gift["remain_time"]), bought);
  m_room.api().DDStatistic("niudan_enter2");
  m_newPlayer.showPopupGiftBagV2(bought);
}

void KXWolfRoomCpnActivityCommonsPresenter::jump(const std::string& there) const {
  jumptoOtherRoom(m_room, {.gotoText = m_isFirst ? withEntryMarks(m_room, there) : there});
}

}  // namespace kx::room
