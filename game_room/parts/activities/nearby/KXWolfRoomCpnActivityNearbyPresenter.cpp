/*
 * Turns news of a nearby task into a chain of cards. Type 1 adds an entry with a countdown and, at
 * most once in ten days, a gift card that leads on to the guide. Type 2 congratulates once and
 * then goes on to the daily check-in, whose reward card waits for the server's answer. Marks in
 * the phone's preferences decide which card is due. Callbacks are bound to m_life and end with the
 * presenter, except for the part of the check-in that has to outlive the room.
 */
#include "game_room/parts/activities/nearby/KXWolfRoomCpnActivityNearbyPresenter.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "foundation/color/palette.h"
#include "foundation/events/EventBus.h"
#include "foundation/page/leadOn.h"
#include "foundation/page/messageBoxSwitch.h"
#include "foundation/widgets/checkInDays.h"
#include "foundation/widgets/safeClick.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/RoomRows.h"
#include "game_room/core/api/roomCalls.h"
#include "game_room/core/events/ActivityEvents.h"
#include "game_room/core/events/TopBarEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/parts/activities/activityLook.h"
#include "game_room/parts/activities/carousel/carouselItems.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/TextStore.h"
#include "platform/views/HostImageView.h"
#include "platform/views/LastTap.h"

namespace kx::room {
namespace {

// 10 × 86,400 seconds, so ten days.
constexpr double LOGINTASKTIME = 864'000;  // seconds between two gifts
// GiftTime holds a time in seconds and CheckInDay a local date; the others are marks of 0 or 1.
constexpr std::string_view GiftTime = "WolfGameNearbyGuidePopup", RewardTold = "WolfGameNearbyRewardPopup",
                           CheckInDay = "WolfGameNearbyLoginPopup", HallChecksIn = "WolfGameNearbyLoginRewardHall",
                           HallTasks = "WolfGameNearbyHallTask";
constexpr std::string_view Sent = "奖励已成功发放 请查收～";
constexpr Color PaleInk{120, 120, 126};

}  // namespace

KXWolfRoomCpnActivityNearbyPresenter::KXWolfRoomCpnActivityNearbyPresenter(RoomContext& room) : m_room(room) {
  room.events().on<ShowNearbyTaskReward>(m_life, [this](const ShowNearbyTaskReward& news) { taskHandler(news.task); });
  // showEntry names this event in its item. The guide that follows the gift card is opened
  // directly and doesn't count gdrkjf005.
  room.events().on<ShowNearbyTaskGuide>(m_life, [this](const ShowNearbyTaskGuide&) {
    showPopupTaskGuide();
    m_room.api().DDStatistic("gdrkjf005");
  });
}

// A key that was never written reads as 0 and so counts as not marked.
bool KXWolfRoomCpnActivityNearbyPresenter::isMarked(std::string_view key) const {
  return Value(m_room.host().preferences.get(key, "0")).num() == 1;
}
void KXWolfRoomCpnActivityNearbyPresenter::keep(std::string_view key, const std::string& text) {
  m_room.host().preferences.set(key, text);
}

// Nobody taps for its cards, so they wait for whoever writes.
void KXWolfRoomCpnActivityNearbyPresenter::taskHandler(const Value& task) {
  const bool isOpen = task["type"].num() == 1;
  if (isOpen) showEntry(task);
  // The task is captured by value, since the cards may open long after the event is over. The
  // entry above disturbs nobody and doesn't wait. Types other than 1 and 2 show no card.
  whenUndisturbed(m_room.page(), m_life, [this, task, isOpen] {
    if (isOpen) return giftWaits(task);
    if (task["type"].num() == 2) taskCompleted(task);
  });
}

// ---- The task

void KXWolfRoomCpnActivityNearbyPresenter::showEntry(const Value& task) const {
  if (task["remindSecond"].num() <= 0) return;
  m_room.events().post(ActivitySyncItemData{Value::map({{"icon", task["icon"]},
                                                        {"entry_icon", "nearby_entry"},
                                                        {"remain_time", task["remindSecond"]},
                                                        {"activity_id", int(NearbyTask)},
                                                        {"postEventName", ShowNearbyTaskGuide::name}})});
}

void KXWolfRoomCpnActivityNearbyPresenter::giftWaits(const Value& task) {
  // A missing time reads as 0, so the first gift is shown. After one at 1,700,000,000 the next is
  // due from 1,700,864,000 on, as a gap of exactly 864,000 passes.
  const double now = std::floor(m_room.host().unixTime());
  if (now - Value(m_room.host().preferences.get(GiftTime, "0")).num() < LOGINTASKTIME) return;
  showGift("恭喜你获得礼物", "领取礼物", "", task, [this] { showPopupTaskGuide(); });
  keep(HallTasks, "0");
  // A new gift starts a new round, so taskCompleted has to congratulate again.
  keep(RewardTold, "0");
  keep(GiftTime, Value(now).text());
  m_room.api().DDStatistic("gdrkjf001");
}

void KXWolfRoomCpnActivityNearbyPresenter::taskCompleted(const Value& task) {
  if (!isMarked(RewardTold)) {
    // The check-in begins when this card closes. Once RewardTold is set, later news goes straight
    // to it.
    showGift("恭喜你完成任务", "知道了", std::string(Sent), task, [this, task] { beginCheckIn(task); });
    keep(RewardTold, "1");
    return m_room.api().DDStatistic("gdrkjf006");
  }
  beginCheckIn(task);
}

void KXWolfRoomCpnActivityNearbyPresenter::showGift(const std::string& title, const std::string& button,
                                                    const std::string& line, const Value& task,
                                                    std::function<void()> closed) {
  PopoverContainerView& sheet = openCard(m_room, {.layer = LAYER::HIGH_LEVEL});
  HostLinearLayout& card = sheet.panel();
  addCardText(card, title, 18, Ink, Weight::Semibold);
  addGiftPlate(card, task);
  if (!line.empty()) addCardText(card, line, 13, PaleInk).marginTop(14);
  addCardButton(card, button, [&sheet] { sheet.dismiss(); });
  // Tied to the disappearing and not to the button, so the next step follows however the card is
  // closed.
  sheet.didDisappear(m_life, std::move(closed));
}

void KXWolfRoomCpnActivityNearbyPresenter::showPopupTaskGuide() {
  PopoverContainerView& sheet = openCard(m_room, {.layer = LAYER::HIGH_LEVEL, .hasCross = false});
  HostLinearLayout& card = sheet.panel();
  addCardText(card, "如何找到星沙夜局", 18, Ink, Weight::Semibold);
  StyledText way("从");
  way.add("“缇缇”-“更多”", Magenta)
      .add("里找到「星沙夜局」\n点击")
      .add("「星沙夜局」", Magenta)
      .add("即可成功领取礼物");
  addCardText(card, "", 14, Ink).text(way).marginTop(12);
  card.add<HostImageView>().image("nearby_guide").size(230, 130).marginTop(16);
  addCardText(card, "仅限24小时内完成有效", 12, PaleInk).marginTop(12);
  addCardButton(card, "知道了", [&room = m_room, &sheet] {
    room.api().DDStatistic("gdrkjf004");
    sheet.dismiss();
  });
  m_room.api().DDStatistic("gdrkjf003");
}

// ---- Day by day

// Whoever has tapped for it in the hall needn't do so again. The hall's mark stays until the server has answered.
void KXWolfRoomCpnActivityNearbyPresenter::beginCheckIn(const Value& task) {
  showPopupLogin(task);
  // The card of the days goes first, so that the answer finds it in m_login and can close it. If
  // it was already shown today, only the request goes out.
  if (isMarked(HallChecksIn)) showPopupLoginReward(task);
}

void KXWolfRoomCpnActivityNearbyPresenter::showPopupLogin(const Value& task) {
  const std::string today = m_room.host().localDate("%Y-%m-%d");
  if (m_room.host().preferences.get(CheckInDay, "") == today) return;
  PopoverContainerView& sheet =
      openCard(m_room, {.layer = LAYER::HIGH_LEVEL, .width = 335}).disableDismissOnTouchOutside();
  m_login = Ref<PopoverContainerView>(sheet);
  HostLinearLayout& card = sheet.panel().minHeight(560);
  addCardText(card, "七日打卡 好礼相送", 20, Magenta, Weight::Bold);
  addCheckInDays(card, task["clockInEntranceTaskItems"]);
  card.add<HostView>().weight(1);
  // The handler is set further down, because it needs the button itself and the option that is
  // added below it.
  HostLabel& button = addCardButton(card, "立即打卡领取", {});
  m_room.host().lastTap.guard(button, "check in");  // it may come at once with the room
  // Whoever follows the room already gets no option, and the null pointer then counts as not
  // chosen.
  const bool mayFollow = m_room.store().getRoomFavorite() != 1;
  const CardOption* option = mayFollow ? &card.add<HostCell>("follow").make<CardOption>("关注房间") : nullptr;
  button.onTap(m_life.guard([this, task, option, &button] {
    // Keeps a quick second tap from checking in twice.
    safeClick(m_room.page(), button, 0.5);
    checkIn(task, option && option->isChosen());
  }));
  keep(CheckInDay, today);
  m_room.api().DDStatistic("7tdkrw001");
}

void KXWolfRoomCpnActivityNearbyPresenter::checkIn(const Value& task, bool follows) {
  if (follows) {
    // Runs beside the check-in: a refused follow neither delays nor prevents the reward.
    followRoom(m_room, true, m_life, [this](const ApiReply& reply) {
      if (!reply.ok || reply.data["status"].num() != 1) return;
      m_room.toast("关注成功", 2);
      m_room.events().post(TopInfoShowFocus{false});
    });
  }
  showPopupLoginReward(task);
}

// Whoever has left the room hears of the reward all the same. Where the card of the days has gone, or the hall has
// asked for it, what has been begun since comes first.
void KXWolfRoomCpnActivityNearbyPresenter::showPopupLoginReward(const Value& task) {
  Host& host = m_room.host();
  // Bound to the host's life and free of this, since the presenter may be gone when the answer
  // comes. The life sign tells whether it is.
  const auto late = [&host, room = LifeSign(m_life)](const ApiReply& reply) {
    // Even a refusal is an answer and clears the mark. A lost call keeps it, so the next news of
    // the task asks again.
    if (!reply.isLost()) host.preferences.set(HallChecksIn, "0");
    if (reply.ok && reply.data["result"] && !room.on()) host.navigator.toast(Sent);
  };
  m_room.api().call(op::loginClockIn, {}, host.life(), late, m_life, [this, task](const ApiReply& reply) {
    // After a failure the card of the days stays open and m_login stays set, so the user can tap
    // again.
    if (!reply.ok) return;
    const auto login = std::exchange(m_login, {});
    const auto show = [this, days = task["clockInEntranceTaskItems"]] { showReward(days); };
    // A card of the days that still stands gives way to the reward at once; otherwise the reward
    // waits its turn. Without a result nothing is shown, but the days close all the same.
    if (reply.data["result"]) login && login->parent() ? show() : whenUndisturbed(m_room.page(), m_life, show);
    if (login) login->dismiss();
  });
}

void KXWolfRoomCpnActivityNearbyPresenter::showReward(const Value& days) {
  constexpr int Week = 7;
  // Counted from 1, so day 2 takes days[1]. Without a day the plate gets an empty value, and from
  // day 7 on the title promises no tomorrow.
  const int day = dayOfToday(days);
  PopoverContainerView& sheet = openCard(m_room, {.layer = LAYER::HIGH_LEVEL});
  HostLinearLayout& card = sheet.panel();
  addCardText(card, day >= Week ? "今日打卡成功" : "今日打卡成功 明日还可领取", 18, Ink, Weight::Semibold);
  addGiftPlate(card, day > 0 ? days[day - 1] : Value());
  addCardText(card, Sent, 13, PaleInk).marginTop(14);
  const bool mayTell = getMessageBoxStatus(m_room.host()) != 1;
  CardOption* option = mayTell ? &card.add<HostCell>("tell").make<CardOption>("开启消息提醒打卡") : nullptr;
  addCardButton(card, "知道了", [&room = m_room, &sheet, option] {
    if (!option || !option->isChosen()) return sheet.dismiss();
    // The sheet stays until the switch has reported, then shows the real state in the option and
    // closes.
    turnMessageBoxOn(room.host(), sheet, [&sheet, option](const Value& status) {
      option->choose(status.num() == 1);
      sheet.dismiss();
    });
  });
}

}  // namespace kx::room
