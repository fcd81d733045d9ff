/*
 * Stands between a user and another room: it asks before he loses his seat or ends his hut, and
 * keeps him here during a call. A page that is being made comes to waitsAtDoor, which may close it
 * and keep its request. From there passDoorAfter first finds a followed user, passDoor looks for a
 * call, and askWhoIsHeld puts the question before `go` runs. Search and question share
 * store().gotos.question, where a newer one takes the place of the older. WindowDoor does the like
 * for a room in the small window, with a question of its own.
 */
#include "game_room/core/actions/RoomDoor.h"

#include <algorithm>
#include <memory>
#include <string>
#include <utility>

#include "foundation/page/PageParams.h"
#include "foundation/page/leadOn.h"
#include "foundation/question/QuestionCard.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/KXWolfBuild.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/RoomJumps.h"
#include "game_room/core/api/KXWolfRoomDataProvider.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomGotos.h"
#include "game_room/core/state/SeatedUsers.h"
#include "game_room/core/state/smallRoom.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostWolfBridge.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostAlert.h"
#include "platform/views/PageWindow.h"
#include "platform/views/TextTarget.h"

namespace kx::room {
namespace {

constexpr double LookAgain = 0.5;

bool ownUserSits(const RoomContext& room) {
  const std::string self = room.bridge().getCurrentKanuId();
  return std::ranges::any_of(room.store().seated.getGameInMicUserData({.hostAndGuest = true}),
                             [&](const SeatedUser& user) { return user.kanuid == self; });
}

std::shared_ptr<void> askInHut(PageHost& page, std::function<void()> go) {
  const auto question = std::make_shared<HostAlert>(page);
  question->title("确定退出zire吗?\n退出后，zire将自动关闭").button("取消").button("确定", page.life(), std::move(go));
  question->show();
  return question;
}

std::shared_ptr<void> askOnSeat(PageHost& page, std::function<void()> go) {
  QuestionCard& card = ask(page, {.title = "您正在麦上，是否跳转前往？",
                                  .answers = {{"取消", {}}, {"前往", std::move(go), QuestionCard::Confirm}}});
  // A shared_ptr<void> still destroys what it was made with, so gotos.question can hold an alert,
  // a card or a Search, and one reset() ends whichever it is.
  return std::make_shared<Owned<QuestionCard>>(card);
}

// Copies what it takes to open the page again, as the page itself is closed before the user has
// answered.
PageRequest requestOf(const PageHost& page) {
  const PageWindow& window = page.window();
  return {window.scriptUrl(), window.params(), window.packageVersion()};
}

bool isFree(const RoomContext& room) {
  // No field in use counts like an empty one; only text that is still unsent holds the way back.
  const TextTarget* field = room.page().window().typing();
  return isOnTop(room.page()) && (!field || field->isEmpty()) && !isCalling(room);
}

// It ends with the question that it may lead to.
struct Search {
  Owned<HostView> spinner;
  // The request is tied to this life, as its callback refers to the spinner beside it.
  Lifetime life;
};

// Nobody leaves his room for somebody who is in none any more, nor his seat for somebody who has come here meanwhile.
// Who only looks on there comes in anew, and is shown where that person sits; no link leads back into a hut that way.
// Whoever has closed the page with the link meanwhile has given up, but a card goes by itself.
void findFollowed(const RoomContext& room, const UserId& user, std::function<void()> pass) {
  HostNavigator& navigator = room.host().navigator;
  const auto search = std::make_shared<Search>();
  room.store().gotos.question = search;
  PageHost& from = *navigator.top();
  search->spinner = from.showLoading(false);
  room.provider().getFollowRoomInfo(
      user, search->life,
      [&room, &navigator, &spinner = search->spinner, hasGoneOn = watchForPages(navigator),
       isWanted = LifeSign(from.window().isCard() ? room.life() : from.life()),
       pass = std::move(pass)](const std::optional<RoomId>& there) {
        // Comes first: pass() can lead to a question that takes the place of this Search, and
        // `spinner` refers into it.
        spinner.reset();
        if (hasGoneOn() || !isWanted.on()) return;
        // No value means that no answer came; an empty id means that the person is in no room.
        if (!there) return navigator.toast("网络请求失败，请稍后重试");
        if (there->empty()) return navigator.toast("对方已离开房间");
        // Seen from room 100, the answer 101 passes on. The answer 100 passes only for somebody
        // who is neither held nor in a hut; others are brought back to the room's page.
        if (there != room.store().getRoomId() || (!isHeld(room) && !isSmallRoom(room))) return pass();
        navigator.popTo(MainScript);
        navigator.toast(HereAlready);
      });
}

}  // namespace

bool isCalling(const RoomContext& room) {
  const auto& isBusy = room.host().wolf.mediaBusy;
  return isBusy && isBusy(false);
}

bool isHeld(const RoomContext& room) {
  if (room.store().roomStatus == KX_WOLF_ROOM_STATUS::Destroy) return false;  // he has left
  return isSmallRoom(room) ? isOneOfCouple(room) : ownUserSits(room);
}

void askWhoIsHeld(const RoomContext& room, std::function<void()> go) {
  if (!isHeld(room)) return go();
  closeDoorQuestion(room);
  PageHost& page = *room.host().navigator.top();
  // The question stands on the top page, which needn't be the room's own.
  room.store().gotos.question = (isSmallRoom(room) ? askInHut : askOnSeat)(page, std::move(go));
}

void passDoor(const RoomContext& room, std::function<void()> go) {
  if (room.bridge().checkMediaIsBusy()) return;
  askWhoIsHeld(room, [&room, go = std::move(go)] {
    if (!room.bridge().checkMediaIsBusy()) go();  // the phone may have rung while the question stood
  });
}

// With enter_type 2 and user "8" it gives "8"; with enter_type 1 it gives an empty id, whatever
// the user is.
UserId followedBy(double enterType, const UserId& user) { return enterType == FollowsSomebody ? user : ""; }

void passDoorAfter(const RoomContext& room, const UserId& user, std::function<void()> go) {
  if (user.empty()) return passDoor(room, std::move(go));
  findFollowed(room, user, [&room, go = std::move(go)] { passDoor(room, go); });
}

// Looks again after each half second, so whoever becomes free after 1.2 seconds goes at 1.5. The
// wait is tied to `owner`. It calls `go` directly, so a held user isn't asked here.
void passDoorWhenFree(const RoomContext& room, const LifeSign& owner, std::function<void()> go) {
  if (isFree(room)) return go();
  room.page().after(LookAgain, owner, [&room, owner, go = std::move(go)] { passDoorWhenFree(room, owner, go); });
}

bool waitsAtDoor(const RoomContext& room, PageHost& next) {
  const PageParams link(next);
  const UserId user = followedBy(link.num("enter_type"), link.text("follow_kanuid"));
  // Whoever follows somebody waits even if nothing holds him: only the search tells whether that
  // person is in this very room.
  if (user.empty() && !isHeld(room)) return false;
  room.host().navigator.close(next, PageAnimation::None);
  room.page().post(room.life(), [&room, request = requestOf(next), user] {
    passDoorAfter(room, user, [&room, request] { leaveForPage(room, request); });
  });
  return true;
}

void closeDoorQuestion(const RoomContext& room) { room.store().gotos.question.reset(); }

// ---- The small window

namespace {

constexpr std::string_view SeatInWindow = "kxwolf_seat_in_window";

// During a call the window stays, as no room can begin. Whoever follows somebody may be led anywhere.
bool wouldLoseSeat(const PageHost& next) {
  const HostWolfBridge& wolf = next.host().wolf;
  const bool isInWindow = wolf.get && wolf.hasFloat && wolf.hasFloat() && !(wolf.mediaBusy && wolf.mediaBusy(false));
  const RoomId room = isInWindow ? wolf.get(SeatInWindow).value_or("") : "";
  const PageParams link(next);
  // With "100" remembered, a link to "101" costs the seat, and a plain link to "100" doesn't. With
  // enter_type 2 even "100" counts.
  return !room.empty() && (link.text("roomid") != room || link.num("enter_type") == FollowsSomebody);
}

}  // namespace

void rememberSeatInWindow(const RoomContext& room) {
  // Writes an empty id as well, so that a seat from an earlier visit doesn't count for this one.
  room.bridge().setBusinessDataToNative(SeatInWindow, isHeld(room) ? room.store().getRoomId() : "");
}

bool WindowDoor::holdsBack(PageHost& next) {
  m_question.reset();
  // m_goes is set while `go` opens the page again; otherwise that page would be held back once
  // more, and the question would come back after each yes.
  if (m_goes || !wouldLoseSeat(next)) return false;
  Host& host = next.host();
  const auto go = [this, &host, request = requestOf(next)] {
    m_goes = true;
    host.openPage(request);
    m_goes = false;
  };
  host.navigator.close(next, PageAnimation::None);
  host.loop.post(m_life, [this, &host, go] {
    PageHost* const page = host.navigator.top();
    // With no page left to bear the question, he goes unasked.
    if (!page) return go();
    // Posted, not called: opening the page leads back into holdsBack, whose reset of m_question
    // would destroy the card while its answer is still running.
    m_question = askOnSeat(*page, [this, &host, go] { host.loop.post(m_life, go); });
  });
  return true;
}

}  // namespace kx::room
