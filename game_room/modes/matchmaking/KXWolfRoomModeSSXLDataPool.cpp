/*
 * Keeps the seats of a matchmaking round and what its guests have gained. Up to Engagement guests
 * sit on four numbered seats, handled by SeatPool; afterwards the order of the server's list
 * decides the seat, and the list's length the number of seats. setCurGameStep picks the way of
 * sitting and has to run before the new stage's guests are put in.
 */
#include "game_room/modes/matchmaking/KXWolfRoomModeSSXLDataPool.h"

#include <algorithm>

#include "game_room/core/state/RoomInfo.h"
#include "platform/values/Text.h"

namespace kx::room {

using namespace Game_Process_SSXL;
using Guest = KXWolfRoomModeSSXLGuestMode;

// ---- One guest

void Guest::update(const Value& record) {
  // Supporters and the tag note belong to the person, so they go when another one takes the seat;
  // this has to be checked before the base class overwrites kanuid.
  if (record["kanuid"].text() != kanuid) {
    contribute_list.clear();
    isSettingTags = false;
  }
  KXWolfRoomUserModel::update(record);
  if (const Value list = record["contribute_list"]) setContributeList(list);
  team = asInt(record["team"]);
  // Keeps team fit as an index into colour tables: an unknown number such as 7 becomes NoTeam.
  if (team != Red && team != Blue) team = NoTeam;
  openBox = record["openBox"].num() == 1;
  addition = asInt(record["addition"]);
  countDown = asInt(record["countDown"]);
}

void Guest::setContributeList(const Value& list) {
  contribute_list.clear();
  for (const Value& each : list.items()) {
    const std::string avatar = each["avatar"].text();
    contribute_list.push_back({each["kanuid"].text(), avatar.empty() ? each["icon"].text() : avatar});
  }
}

void Guest::comeBack(const Value& record) {
  // update would reset whatever the record lacks, so the round's values are saved first and put
  // back.
  const Guest before = *this;
  update(record);
  tags = before.tags;
  position = before.position;
  crown = before.crown;
  like_value = before.like_value;
  choseKanuid = before.choseKanuid;
  team = before.team;
  openBox = before.openBox;
  addition = before.addition;
  countDown = before.countDown;
}

std::vector<std::string> Guest::tagList() const {
  return tags.size() < 2 ? std::vector<std::string>() : split(tags, ",");
}

// ---- All of them

void KXWolfRoomModeSSXLDataPool::setCurGameStep(int stage) {
  // Ready and Engagement share the same four seats, so guests stay when the talk begins; other
  // changes start with free seats.
  const bool goesOn = stage == currentGameStep || (currentGameStep == Ready && stage == Engagement);
  currentGameStep = stage;
  if (goesOn && !seats.empty()) return;
  seats.clear();
  if (sitsByNumber()) resize(SeatCount);
}

void KXWolfRoomModeSSXLDataPool::updateEterGame(const Value& list) {
  std::string crowned;
  int place = 0;
  for (const Value& record : list.items()) {
    if (record["crown"].num() == 1) crowned = record["kanuid"].text();
    if (sitsByNumber()) {
      // Called by class name to go round the override below, which would empty the list's tags in
      // Ready and turn away newcomers in Engagement.
      SeatPool::upSeatUpdate(record);
    } else if (!record["kanuid"].text().empty() && place < (currentGameStep == Choose ? m_mostInChoice : PairCount)) {
      // place counts accepted records alone: of three with an empty id in the middle, the first
      // gets seat 1 and the third seat 2. Seats beyond the last place are cut off below, but an
      // empty list changes nothing.
      resize(std::max(int(seats.size()), ++place));
      seat(place)->update(record);
    }
  }
  if (place) resize(place);
  if (!list.empty()) wearCrown(crowned);
}

void KXWolfRoomModeSSXLDataPool::upSeatUpdate(const Value& record) {
  // Whoever sits down has yet to describe himself.
  if (currentGameStep == Ready) return SeatPool::upSeatUpdate(record.copy().set("tags", ""));
  // Once the talk has begun nobody new gets in: a record must belong to a guest of the pool and
  // carry a name.
  Guest* guest = getItemByKanuId(record["kanuid"].text());
  if (guest && !record["name"].text().empty()) guest->comeBack(record);
}

void KXWolfRoomModeSSXLDataPool::exchangeGameGuestData(int from, int to) {
  if (sitsByNumber()) SeatPool::exchangeGameGuestData(from, to);
}

void KXWolfRoomModeSSXLDataPool::wearCrown(const UserId& kanuid) {
  // The test for a seated user matters when the id is empty, as it would otherwise match free
  // seats.
  for (const auto& guest : seats) guest->crown = guest->isHaveSeatUser() && guest->kanuid == kanuid;
}

const Guest* KXWolfRoomModeSSXLDataPool::crowned() const {
  const auto found = std::ranges::find(seats, 1, [](const auto& guest) { return guest->crown; });
  return found == seats.end() ? nullptr : found->get();
}

const Guest* KXWolfRoomModeSSXLDataPool::chosen() const {
  // Seats count from 1, and the first is the one who chooses, so the search for the chosen guest
  // starts at 2.
  for (int i = 2; currentGameStep == Choose && i <= int(seats.size()); ++i) {
    if (seat(i)->isChosen()) return seat(i);
  }
  return nullptr;
}

std::string KXWolfRoomModeSSXLDataPool::getArrayKanuId() const {
  std::string ids;
  for (int i = 2; currentGameStep == Choose && i <= int(seats.size()); ++i) ids += (i > 2 ? "," : "") + seat(i)->kanuid;
  return ids;
}

KXWolfRoomModeSSXLDataPool::StartCheck KXWolfRoomModeSSXLDataPool::getStartGame() const {
  StartCheck result = NobodySits;
  for (const auto& guest : seats) {
    if (!guest->isHaveSeatUser()) continue;
    // One seated guest without tags settles it. Free seats do not count, so a single guest with
    // tags is enough for MayStart.
    if (guest->tags.empty()) return LacksTags;
    result = MayStart;
  }
  return result;
}

}  // namespace kx::room
