/*
 * Decides which red dots of the "more" panel are lit. The answers come from marks kept on the
 * phone, from server times and counts held in cells, and from the room's record. Cells tell their
 * watchers of a change but marks on the phone don't, so setters such as setHunterLevelRedDot write
 * the mark and then announce its key through a cell. getBottomSetBtnRedState joins the dots into
 * one answer for the dock.
 */
#include "game_room/core/state/RedDots.h"

#include <algorithm>

#include "foundation/page/LocalSave.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/core/defs/KXWolfRoomDefine.h"
#include "game_room/core/state/BottomDock.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/TextStore.h"

namespace kx::room {
namespace {

using Keys = KXLocalPreferenceKeys;
constexpr std::string_view WelfareCenter = "wolf_room_more_welfare_center",
                           SeenHostRise = "KX_WOLF_SAVE_Time_UP_Host_KEY";

// What the wolf baby counts, and where the phone keeps what was last seen of it.
constexpr std::pair<std::string_view, std::string_view> babyCounters[] = {
    {"lotteryTickets", "wolf_baby_lotteryTickets"},
    {"giftTickets", "wolf_baby_giftTickets"},
    {"skinNew", "wolf_baby_skinNew"},
};

}  // namespace

// The baby's dot starts as the phone last kept it; a mark that was never written counts as lit.
RedDots::RedDots(RoomContext& room, const RoomInfo& info)
    : wolfBabyRedDot(Value(room.host().preferences.get(Keys::wolfBabyRedDotStateKey, "1")).num() == 1),
      m_room(room),
      m_info(info) {}

// A text that was never written counts as the given one.
Value RedDots::kept(std::string_view key, std::string_view unwritten) const {
  return m_room.host().preferences.get(key, unwritten);
}
void RedDots::keep(std::string_view key, std::string_view text) { m_room.host().preferences.set(key, text); }
// Anything but a stored false is unseen, so a missing flag lights the dot. These flags are read
// through LocalSave, not as texts of their own as in kept.
bool RedDots::unseen(std::string_view key) const {
  return getLocalSaveValue(m_room.host().preferences, key, true) != Value(false);
}

void RedDots::setFamilyTaskRedDot(const Value& dot) {
  // The flag goes before the cell: assigning the cell can run watchers at once, and
  // getFamilyTaskRedDot, which they may ask, reads the flag first.
  m_familyTaskKnown = !dot.isNone();
  familyTaskRedDot = dot.num() == 1;
}
bool RedDots::getFamilyTaskRedDot() const {
  return m_familyTaskKnown ? familyTaskRedDot() : m_info["family"]["red_dot"].num() == 1;
}
// Lit by an open task, by a first visit still to come, or by news later than the time last seen. A
// first-visit mark that isn't a number counts as visited, because num(1) then gives 1. Without
// news familyTime is -1, and -1 < -1 is false even on a phone that has stored nothing.
bool RedDots::getFamilyRedPoint() const {
  return getFamilyTaskRedDot() || kept("KX_WOLF_SAVE_Time_FamilyFirst_KEY", "0").num(1) == 0 ||
         kept("KX_WOLF_SAVE_Time_Family_KEY", "-1").num() < static_cast<double>(familyTime());
}
int RedDots::getFamilyIMChatNumber() const {
  const HostSystem& system = m_room.host().system;
  const int count = std::max(familyIMNumber(), 0);
  // On iOS five unread lines give -1 at version 3188 and 5 at 3189. Callers that ask for "some"
  // must compare with 0, not test for a positive number.
  const bool showsCount = system.appVersion > (system.isIos() ? 3188 : 6805);
  return showsCount || count == 0 ? count : -1;
}

bool RedDots::getHunterLevelRedDot() const { return kept(Keys::wolfHunterLevelRedDotStateKey, "1").num() == 1; }
void RedDots::setHunterLevelRedDot() {
  // The mark has to be written before its key is announced, since watchers read it again at once.
  keep(Keys::wolfHunterLevelRedDotStateKey, "0");
  setBottomRedDotCommonLocalSaveKey(Keys::wolfHunterLevelRedDotStateKey);
}
bool RedDots::getWelfareCenterRed() const { return kept(WelfareCenter, "1").num() == 1; }
// No key is announced here, and the dock's button doesn't ask for this mark; whoever shows it has
// to ask again.
void RedDots::setWelfareCenterRed() { keep(WelfareCenter, "0"); }

bool RedDots::getAristocraticPrivilegeRed() const { return unseen(Keys::wolfAristocraticPrivilegeRedDotStateKey); }
void RedDots::setAristocraticPrivilegeRed() {
  // This lights the dot: true is unseen, and false would put it out.
  setLocalSaveValue(m_room.host().preferences, Keys::wolfAristocraticPrivilegeRedDotStateKey, true);
  setBottomRedDotCommonLocalSaveKey(Keys::wolfAristocraticPrivilegeRedDotStateKey);
}
bool RedDots::getMyDecorateRedState() const { return unseen(Keys::wolfRoomAdmissionEffectRedDotStateKey); }
bool RedDots::getWolfGiftMedalRedState() const { return unseen(Keys::wolfGiftMedalRedDotStateKey); }

// Two marks count: whether the entry was ever opened, and the time of the last rise seen. With 9
// stored, a rise at 9 is old and one at 10 is news.
bool RedDots::getHostUpRedPoint() const {
  return kept(Keys::wolfSaveTimeFirstHostRedDotStateKey, "0").num(1) == 0 ||
         kept(SeenHostRise, "0").num() < static_cast<double>(hostUpLevelTime());
}
void RedDots::setHostUpRedPoint() {
  keep(Keys::wolfSaveTimeFirstHostRedDotStateKey, "1");
  setBottomRedDotCommonLocalSaveKey(Keys::wolfSaveTimeFirstHostRedDotStateKey);
}

void RedDots::setHostUpLevelSeen() {
  keep(SeenHostRise, std::to_string(hostUpLevelTime()));
  setBottomRedDotCommonLocalSaveKey(SeenHostRise);
}

bool RedDots::getWolBabySwitch() const {
  const auto& always = m_room.settings().wolfBabyUsers;
  // Users on the settings' list have the baby whatever the room's record says.
  return std::ranges::find(always, m_room.host().user.id) != always.end() || m_info["wolf_baby_switch"].num() == 1;
}
void RedDots::setBabyRedInfo(const Value& counters) {
  m_babyCounters = counters;
  const bool news = std::ranges::any_of(babyCounters, [&](const auto& counter) {
    // Compared as texts: 3 equals "3", but "3.0" doesn't. A missing counter reads "-1" and an
    // unwritten mark "0", so an empty record lights the dot until "-1" has been stored as seen.
    return counters[counter.first].text("-1") != kept(counter.second, "0").text();
  });
  keep(Keys::wolfBabyRedDotStateKey, news ? "1" : "0");
  wolfBabyRedDot = news;
}
void RedDots::setWolfBabyRedState() {
  keep(Keys::wolfBabyRedDotStateKey, "0");
  // Before any counters have come there is nothing to store as seen, and the older marks stay.
  if (m_babyCounters) {
    for (const auto& [counter, key] : babyCounters) keep(key, m_babyCounters[counter].text("-1"));
  }
  wolfBabyRedDot = false;
}

void RedDots::setBottomRedDotCommonLocalSaveKey(std::string_view key) {
  // The growing call number makes each Mark differ from the one before, so announcing the same key
  // twice is still a change of the cell.
  commonLocalSaveKeyRedDotInvoke = Mark{std::string(key), commonLocalSaveKeyRedDotInvoke().call + 1};
}

// The chat's -1 lights the button like a real count, and the baby's dot counts only while its
// switch is on. Marks read from the phone have no cell of their own: a change to one reaches
// watchers of moreBtnRedDotInfo only if its key is announced.
bool RedDots::getBottomSetBtnRedState() const {
  return getHostUpRedPoint() || getHunterLevelRedDot() || !m_room.store().dock.getShowSendRedNumber().empty() ||
         getFamilyIMChatNumber() != 0 || carRedDot() || getFamilyRedPoint() || friendRedPoint() ||
         getMyDecorateRedState() || getAristocraticPrivilegeRed() || getWolfGiftMedalRedState() ||
         (getWolBabySwitch() && wolfBabyRedDot());
}

}  // namespace kx::room
