/*
 * Holds up to six entries and shows them as pages of a small carousel, with an indicator below.
 * Callers insert entries and then call updateUI, which reloads the pager; each filled page gets
 * its entry and a tap handler that opens a task, a gift bag or a link. One timer counts the
 * remaining seconds down in the entries, while each page has its own that merely draws again. An
 * expired bag leaves a mark in the preferences, which later keeps it from being inserted too soon.
 */
#include "game_hall/pages/home/KXWolfRoomCpnActivityCommonsPresenter.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

#include "foundation/page/LocalSave.h"
#include "foundation/page/leadOn.h"
#include "foundation/text/clockText.h"
#include "foundation/widgets/safeClick.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/core/HallSettings.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/core/api/PersonRows.h"
#include "game_hall/pages/home/entryMarks.h"
#include "platform/Host.h"
#include "platform/services/TextStore.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

enum acivity_id : int { NewPlayerGift = 900, NoobTask = 1001, Nobility = 20200116 };

constexpr std::string_view BagEnded = "kx_wolf_newPlayer_end_time";
constexpr std::size_t Most = 6;
constexpr double Side = 72.5;

int idOf(const Value& entry) { return int(entry["activity_id"].num()); }
int secondsOf(const Value& entry) { return int(entry["remain_time"].num()); }
bool isMachine(const Value& bag) { return bag["type"].num() == 1; }

}  // namespace

struct KXWolfRoomCpnActivityCommonsPresenter::Page {
  Page(HostView& page, Loop* loop) : view(page), timer(*loop, 1) {
    picture = page.add<HostImageView>().fill();
    strip = page.add<HostView>().left(0).right(0).bottom(0).height(37).touchable(false);
    time = strip->add<HostLabel>().align(Align::Center).lines(2).center();
    timer.start([this] { show(shown); });  // the carousel counts
  }

  // Runs when the page is filled and again on each beat of its timer, so it sets everything that
  // depends on the entry's kind anew.
  void show(const Value& entry) {
    shown = entry;
    const int id = idOf(entry), left = secondsOf(entry);
    std::string icon = entry["icon"].text();
    time->centerY();
    if (id == NoobTask) {
      // A task has three states: no time at all shows nothing, a positive one shows the minutes,
      // and one that has reached 0 shows that the reward can be claimed.
      const Value wait = entry["info"]["remain_time"];
      time->font(13, Weight::Bold).color({19, 87, 92});
      time->text(!wait ? "" : wait.num() > 0 ? minutesText(int(wait.num())) : "可领取");
    } else if (id == NewPlayerGift) {
      time->font(11, Weight::Bold).color(isMachine(entry) ? white() : Color{127, 13, 0});
      time->text(left > 0 ? clockText(left) : "").bottom(isMachine(entry) ? 5 : 6);
    } else {
      const std::string text = entry["remain_text"].text();
      // The other picture is used only while time is left; at 0 the usual icon returns and the
      // text goes.
      if (const std::string other = entry["remain_icon"].text(); left > 0 && !other.empty()) icon = other;
      time->font(12).color(white()).text(left <= 0 ? "" : text.empty() ? daysText(left) : text + "\n" + daysText(left));
    }
    picture->image(icon).hidden(icon.empty());
  }

  HostView& view;
  Value shown;
  Ref<HostImageView> picture;
  Ref<HostView> strip;
  Ref<HostLabel> time;
  HostTimer timer;
};

// The members are built in the order of their declaration: m_gifts needs m_files, and m_box needs
// m_place.
KXWolfRoomCpnActivityCommonsPresenter::KXWolfRoomCpnActivityCommonsPresenter(HallContext& hall, Place place)
    : m_hall(hall),
      m_place(std::move(place)),
      m_files(hall.page()),
      m_gifts(
          {.page = hall.page(),
           .api = hall.api(),
           .files = m_files,
           .rows = {op::newUsersGetReward, op::getNewPlayerGiftInfo, op::buyNewPlayerGift, op::getNewPlayerGiftInfoV2,
                    op::buyNewPlayerGiftV2},
           .bagAsked = "xinshou4",
           .layer = [this]() -> HostView& { return m_place.popups; },
           .pressed = [&hall](std::string_view button) { hall.appLogClick(button); },
           .resource =
               [&hall](std::string_view path) { return hall.settings().resources + "w/u/others/" + std::string(path); },
           .toast = {.seconds = 2, .isSmall = true}}),
      m_box(m_place.container.add<HostView>().size(Side, Side + 10).right(15).bottom(110).clip()),
      m_timer(hall.page()) {
  m_pager = m_box->add<HostViewPager>().size(Side, Side).left(0).top(0);
  m_pager->pages<Page>(
      m_life, [this] { return int(m_entries.size()); }, [this](Page& page, int at) { fill(page, at); },
      &hall.page().loop());
  m_pager->onPageChanged(m_life, [this](int page) {
    // The pager counts pages from 0, the indicator from 1. There is no indicator while the
    // carousel is empty.
    if (m_dots) m_dots->setCurrentPageColor(page + 1);
  });
  m_timer.start([this](int passed) { tick(passed); });
}

// ---- Entries

std::vector<Record>::iterator KXWolfRoomCpnActivityCommonsPresenter::find(const Value& id) {
  return std::ranges::find_if(m_entries, [&](const Value& held) { return sameId(held["activity_id"], id); });
}

// A bag whose time has run out does not come back before another such time has passed.
bool KXWolfRoomCpnActivityCommonsPresenter::isResting(const Value& bag) const {
  // A bag without a time, or one that the server marks with is_show 1, is never held back.
  if (idOf(bag) != NewPlayerGift || !bag["remain_time"] || bag["is_show"].num() == 1) return false;
  const double ended = Value(m_hall.host().preferences.get(BagEnded, "0")).num();
  // With an end at 1000 and a time of 600, the bag stays away until 1600. The mark "0" stands for
  // no end and holds nothing back in practice.
  return ended + bag["remain_time"].num() > m_hall.host().unixTime();
}

void KXWolfRoomCpnActivityCommonsPresenter::insertActivity(const Value& given) {
  if (!given.isMap() || isResting(given)) return;
  // The entry is changed later, by the countdown for one, so it must not be the caller's own.
  Record entry = given.copy();
  // A known id is replaced in its place even when the carousel is full. A new one beyond the sixth
  // is not held, though the steps below still run for it.
  if (const auto held = find(entry["activity_id"]); held != m_entries.end()) {
    *held = entry;
  } else if (m_entries.size() < Most) {
    m_entries.push_back(entry);
  }
  if (idOf(entry) == NewPlayerGift && entry["is_show"].num() == 1) {
    // With is_show at 0 the test for the jump below fails, so such a bag lifts the rest period but
    // does not lead anywhere by itself.
    entry.set("is_show", 0);
    m_hall.host().preferences.set(BagEnded, "0");
  }
  // Task 0 has nothing to open, as openTask shows, so its entry stays for just a second.
  if (idOf(entry) == NoobTask && entry["task_id"].num() == 0) removeLater(entry);
  // A missing is_show counts as 1, but is_goto has to be given. The flag is set before the delay,
  // so a second entry of the same list cannot jump as well.
  if (m_hall.known.hasJumped || entry["is_show"].num(1) != 1 || entry["is_goto"].num() != 1) return;
  m_hall.known.hasJumped = true;
  m_hall.page().after(0.2, m_life, [this, there = entry["goto_url"].text()] { leadOn(m_hall.page(), there); });
}

void KXWolfRoomCpnActivityCommonsPresenter::deleteActivity(const Value& entry) {
  if (const auto held = find(entry["activity_id"]); held != m_entries.end()) m_entries.erase(held);
  updateUI();
}

// After the second the entry is looked up by its id again, so one that has gone by then does no
// harm, and one that has replaced it is removed.
void KXWolfRoomCpnActivityCommonsPresenter::removeLater(const Value& entry) {
  m_hall.page().after(1, m_life, [this, entry] { deleteActivity(entry); });
}

void KXWolfRoomCpnActivityCommonsPresenter::updateUI() {
  m_pager->reload();
  if (m_dots) m_dots->removeFromParent();
  // The indicator is given its number of dots when it is made, so a changed list needs a new one.
  // With no entries the reference stays empty, which the page handler checks.
  m_dots = {};
  if (m_entries.empty()) return;
  m_dots = m_box->add<KXWolfIndicator>(int(m_entries.size())).top(Side + 2.5).centerX();
  m_dots->setCurrentPageColor(m_pager->current() + 1);
}

void KXWolfRoomCpnActivityCommonsPresenter::tick(int passed) {
  for (Record& entry : m_entries) {
    // Both the entry and its "info" may carry a time. The loop variable is a copy of the Record,
    // so this relies on such copies writing to the same data.
    for (Record timed : {entry, entry.part("info")}) {
      // More than one second may have passed: 3 left and 5 passed gives 0, not -2.
      if (const int left = secondsOf(timed); left > 0) timed.set("remain_time", std::max(left - passed, 0));
    }
    const bool isOver = idOf(entry) == NewPlayerGift && entry["remain_time"] && secondsOf(entry) <= 0;
    if (!isOver || entry["ends"]) continue;
    // The bag stays for another second after its end. Without this flag the next tick would move
    // the stored end and order a second removal.
    entry.set("ends", true);
    m_hall.host().preferences.set(BagEnded, Value(std::int64_t(m_hall.host().unixTime())).text());
    // Removal has to wait, since erasing from m_entries inside this loop would invalidate its
    // iterators.
    removeLater(entry);
  }
}

void KXWolfRoomCpnActivityCommonsPresenter::fill(Page& page, int at) {
  const Value entry = m_entries[std::size_t(at)];
  page.show(entry);
  // The handler keeps the entry itself rather than its index, which may belong to another entry
  // after an insertion or removal.
  page.view.onTap([this, &view = page.view, entry] {
    safeClick(m_hall.page(), view);
    tapped(entry);
  });
  const bool isWelcome = idOf(entry) == NoobTask && entry["task_id"].num() == 1;
  // Task 1 opens unasked while the kept value is 0, as soon as its page is filled.
  if (isWelcome && getLocalSaveValue(m_hall.host().preferences, "WolfGameNewPlayerPopup").num() == 0) openTask(entry);
}

// ---- Taps

void KXWolfRoomCpnActivityCommonsPresenter::tapped(const Value& entry) {
  const int id = idOf(entry);
  if (id == Nobility) m_hall.appLogClick("click_hall_royalButton");
  if (entry["module"].num() == 5 && entry["module_type"].num() == 4) m_hall.appLogClick("daguaishou6");
  if (id == NoobTask) return openTask(entry);
  if (id == NewPlayerGift) return openBag(entry);
  m_hall.open(gotos::marked(entry["goto_url"].text(), entryMarks(m_hall)));
}

void KXWolfRoomCpnActivityCommonsPresenter::openTask(const Value& task) {
  // Task 0 means there is none to show, so a tap does nothing.
  if (task["task_id"].num() == 0) return;
  m_gifts.openRewardUI(task, int(task["info"]["remain_time"].num()), m_life.guard([this](const Value& next) {
    // The claimed task's successor goes through the usual insertion: with the same id it takes the
    // old place, and with task_id 0 it removes itself a second later.
    insertActivity(next);
    updateUI();
    if (m_place.changed) m_place.changed();
    leadOn(m_hall.page(), next["goto_url"].text());
  }));
}

void KXWolfRoomCpnActivityCommonsPresenter::openBag(const Value& bag) {
  safeClick(m_hall.page(), m_hall.page().window(), 0.5);
  const auto bought = m_life.guard([this, bag](const Value&) {
    removeLater(bag);
    if (m_place.changed) m_place.changed();
  });
  if (!isMachine(bag)) {
    // No time at all and a time of 0 are different things to the popup, so the first is passed as
    // an empty optional.
    const std::optional<int> seconds = bag["remain_time"] ? std::optional(secondsOf(bag)) : std::nullopt;
    return m_gifts.showPopupGiftBag(seconds, bought);
  }
  m_hall.appLogClick("niudan_enter1");
  m_gifts.showPopupGiftBagV2(bought);
}

}  // namespace kx::hall
