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
  return std::make_shared<Owned<QuestionCard>>(card);
}

bool isFree(const RoomContext& room) {
  const TextTarget* field = room.page().window().typing();
  return isOnTop(room.page()) && (!field || field->isEmpty()) && !isCalling(room);
}

// Nobody leaves his seat for somebody who has come to this room meanwhile, or is in none any more.
void findFollowed(const RoomContext& room, const UserId& user, std::function<void()> pass) {
  const auto search = std::make_shared<Lifetime>();
  room.store().gotos.question = search;
  const auto hasGoneOn = watchForPages(room.host().navigator);
  room.provider().getFollowRoomInfo(user, *search, [&room, hasGoneOn, pass = std::move(pass)](const RoomId& there) {
    HostNavigator& navigator = room.host().navigator;
    if (hasGoneOn()) return;
    if (there.empty()) return navigator.toast("对方已离开房间");
    if (there != room.store().getRoomId()) return pass();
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
  room.store().gotos.question = (isSmallRoom(room) ? askInHut : askOnSeat)(page, std::move(go));
}

void passDoor(const RoomContext& room, std::function<void()> go) {
  if (room.bridge().checkMediaIsBusy()) return;
  askWhoIsHeld(room, [&room, go = std::move(go)] {
    if (!room.bridge().checkMediaIsBusy()) go();  // the phone may have rung while the question stood
  });
}

void passDoorAfter(const RoomContext& room, double enterType, const UserId& user, std::function<void()> go) {
  constexpr int FollowsSomebody = 2;
  if (enterType != FollowsSomebody || user.empty() || !isHeld(room)) return passDoor(room, std::move(go));
  findFollowed(room, user, [&room, go = std::move(go)] { passDoor(room, go); });
}

void passDoorWhenFree(const RoomContext& room, const LifeSign& owner, std::function<void()> go) {
  if (isFree(room)) return go();
  room.page().after(LookAgain, owner, [&room, owner, go = std::move(go)] { passDoorWhenFree(room, owner, go); });
}

bool waitsAtDoor(const RoomContext& room, PageHost& next) {
  if (!isHeld(room)) return false;
  const PageWindow& window = next.window();
  const PageRequest request{window.scriptUrl(), window.params(), window.packageVersion()};
  const PageParams link(next);
  room.host().navigator.close(next, PageAnimation::None);
  room.page().post(room.life(), [&room, request, how = link.num("enter_type"), user = link.text("follow_kanuid")] {
    passDoorAfter(room, how, user, [&room, request] { leaveForPage(room, request); });
  });
  return true;
}

void closeDoorQuestion(const RoomContext& room) { room.store().gotos.question.reset(); }

}  // namespace kx::room
