/*
 * Compares the times of news with the times kept on the phone and writes the result into the
 * store's red dots. Pushes enter through one event handler that sorts them by type, while the
 * room's record enters through the public methods. Car and friend times are held in members, so
 * that their dots can be worked out again when a kept time changes. Some news also posts a bubble.
 * friendShipRedDot asks the server instead, and can light the friends' dot without any time.
 */
#include "game_room/parts/settings/KXWolfRoomCpnRedPointPresenter.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "foundation/events/EventBus.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/RoomRows.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/events/TopBarEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RedDots.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/TextStore.h"
#include "platform/values/Numbers.h"

namespace kx::room {
namespace {

using enum BubbleShowTextType;

// Written by the pages that show such news.
constexpr std::string_view SeenSkins = "KX_WOLF_SAVE_GIFTTime_KEY", SeenCars = "KX_WOLF_SAVE_Time_Car_KEY",
                           SeenFriends = "KX_WOLF_SAVE_RELATION_KEY", SeenApplications = "friendShipApplyListTime",
                           SeenRecords = "friendShipMessageListTime";
// The first two hold a day as text, the last turns from "0" to "1" for good.
constexpr std::string_view AskedOn = "lastDateEnterRoom", AppliedOn = "lastDateEnter",
                           AskedOnce = "firstTimeFriendShipOnline";
constexpr double BubblePause = 5;
enum Asked : int { First = 1, Daily = 2 };

}  // namespace

KXWolfRoomCpnRedPointPresenter::KXWolfRoomCpnRedPointPresenter(RoomContext& room) : m_room(room) {
  room.events().on<UpdateRedPointWhenMsgCome>(m_life, [this](const auto& news) { processRedDotEvent(news); });
}

// A text that is no time, such as "nil", counts as none.
double KXWolfRoomCpnRedPointPresenter::seen(std::string_view key) const {
  // With nothing kept the time is 0, so news with any time above that counts as unseen.
  return Value(m_room.host().preferences.get(key, "0")).num();
}

void KXWolfRoomCpnRedPointPresenter::processRedDotEvent(const UpdateRedPointWhenMsgCome& news) {
  enum News : int {
    Skin = 1,
    Friend = 2,
    Car = 5,
    Mall = 6,
    Family = 8,
    FamilyTask = 9,
    Application = 10,
    Record = 11
  };
  RedDots& dots = m_room.store().redDots;
  const double time = double(news.timestamp);
  // For friend news: an older push can't lower the known time, and the dot is worked out afresh
  // either way.
  const auto raise = [this, time](double& known) {
    known = std::max(known, time);
    updateFriendRedPonit();
  };
  switch (news.type) {
    // Equal times count as seen: with 100 kept, news of 100 shows no dot and news of 101 does.
    case Skin: return updateSkinSetRedDot(seen(SeenSkins) < time);
    case Friend: return friendNews(news);
    case Car:
      // Must come before dealCarRedHot, which compares this member and not the news.
      m_carTime = time;
      dealCarRedHot();
      return bubbleOnceInAWhile(Type_NewNobleDriving);
    case Mall: dots.integralMallRedDot = news.isShown == 1; return;
    case Family: return dots.setFamilyRedPointsTime(news.timestamp);
    case FamilyTask: return dots.setFamilyTaskRedDot(news.isShown);
    case Application: return raise(m_friends.apply);
    case Record: return raise(m_friends.record);
    default: return;
  }
}

// ---- Skins and cars

void KXWolfRoomCpnRedPointPresenter::updateSkinSetRedDot(bool shown) { m_room.store().redDots.giftSkinRedDot = shown; }

void KXWolfRoomCpnRedPointPresenter::showRoomSkinAndCarPoint(const Value& extraReply) {
  m_room.page().after(0.5, m_life, [this, extraReply] {
    // A negative kept time leaves the skin dot as it is.
    if (const double last = seen(SeenSkins); last >= 0)
      updateSkinSetRedDot(last < extraReply["room_skin"]["new_skin"].num());
    // A push may have come during the delay. If it brought 101 and the record says 90, 101 stays.
    m_carTime = std::max(m_carTime, extraReply["car_dot"].num());
    dealCarRedHot();
  });
}

void KXWolfRoomCpnRedPointPresenter::dealCarRedHot() {
  // Unlike seen(), this tells unreadable text from 0. With no entry at all, "0" is read and
  // compared as a time.
  const auto last = readReal(m_room.host().preferences.get(SeenCars, "0"));  // what is no time changes nothing
  if (last && *last >= 0) m_room.store().redDots.carRedDot = *last < m_carTime;
}

// ---- Friends

void KXWolfRoomCpnRedPointPresenter::friendNews(const UpdateRedPointWhenMsgCome& news) {
  enum Kind : int { NewFriend = 1, NewAffinity = 5 };
  m_friends.newFriend = std::max(m_friends.newFriend, double(news.timestamp));
  // New friends share their pause with cars; affinity is told each time.
  if (news.subType == NewFriend) bubbleOnceInAWhile(Type_NewFriend);
  if (news.subType == NewAffinity) bubble(Type_NewAffinityFriend);
  updateFriendRedPonit();
}

// The room's record may be older than what was pushed meanwhile.
void KXWolfRoomCpnRedPointPresenter::updateFriendRedPonit(const FriendTimes& times) {
  // Fields left out of times are 0 and so lower nothing.
  m_friends = {std::max(m_friends.newFriend, times.newFriend), std::max(m_friends.apply, times.apply),
               std::max(m_friends.record, times.record)};
  updateFriendRedPonit();
}

void KXWolfRoomCpnRedPointPresenter::updateFriendRedPonit() {
  m_room.store().redDots.friendRedPoint = seen(SeenFriends) < m_friends.newFriend ||
                                          seen(SeenApplications) < m_friends.apply ||
                                          seen(SeenRecords) < m_friends.record;
}

// Once a day for all rooms, and once ever. The marks are set before the server answers: it is not asked again when it
// fails.
void KXWolfRoomCpnRedPointPresenter::friendShipRedDot() {
  TextStore& kept = m_room.host().preferences;
  const std::string today = m_room.host().localDate("%y-%j");
  if (kept.get(AskedOn, "0") != today) {
    kept.set(AskedOn, today);
    // The day is captured when asking, so an answer after midnight still counts for the day of the
    // question. The first run ever sends both questions.
    askFriendRedDot(Daily, [this, today](bool flag) {
      if (flag) bubble(Type_CallFriend);
      // Stands after the bubble, so it holds back only the mark: one daily answer a day may reset
      // the friends' kept time.
      if (m_room.host().preferences.get(AppliedOn, "0") == today) return;
      m_room.host().preferences.set(AppliedOn, today);
      if (flag) markFriends();
    });
  }
  if (kept.get(AskedOnce, "0") != "0") return;
  kept.set(AskedOnce, "1");
  askFriendRedDot(First, [this](bool flag) {
    if (flag) markFriends();
  });
}

void KXWolfRoomCpnRedPointPresenter::askFriendRedDot(int type, std::function<void(bool flag)> answered) {
  m_room.api().call(op::friendRedDot, {{"type", type}}, m_life,
                    [answered = std::move(answered)](const ApiReply& reply) {
                      if (reply.ok) answered(reply.data["flag"].num() == 1);
                    });
}

// A time before all others: any friend is news.
void KXWolfRoomCpnRedPointPresenter::markFriends() {
  // An unknown friend time is 0, and -1 < 0 lights the dot even then.
  m_room.host().preferences.set(SeenFriends, "-1");
  updateFriendRedPonit();
}

// ---- Bubbles

void KXWolfRoomCpnRedPointPresenter::bubble(BubbleShowTextType type) {
  m_room.events().post(ShowBubbleTip{.type = int(type)});
}

void KXWolfRoomCpnRedPointPresenter::bubbleOnceInAWhile(BubbleShowTextType type) {
  // Whole seconds are compared: after a bubble at 10.9, one at 15.9 is held back (15 - 10 = 5) and
  // one at 16 passes. Those held back are dropped and don't prolong the pause.
  const double now = std::floor(m_room.host().unixTime());
  if (m_lastBubble && now - *m_lastBubble <= BubblePause) return;
  m_lastBubble = now;
  bubble(type);
}

}  // namespace kx::room
