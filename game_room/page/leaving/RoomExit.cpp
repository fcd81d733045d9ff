/*
 * Takes the page of a room from the first wish to leave to the release of its parts. A press of
 * the close button passes the questions that apply (whom to follow, what the server recommends,
 * the warning) and reaches closeRoom, which asks planExit for the way and gives the last step to
 * destroy. destroy sends the farewell; the answer, a time limit or another press then leads
 * through farewellSaid to the release of the components and the closing step. Jumps and a
 * vanishing window enter at destroy. The shared hadDestroy lets the teardown run once, and m_next
 * holds the step still owed.
 */
#include "game_room/page/leaving/RoomExit.h"

#include <string>
#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/logs/RecordUtils.h"
#include "foundation/logs/TraceLogger.h"
#include "foundation/page/leadOn.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/PageState.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/actions/RoomJumps.h"
#include "game_room/core/actions/switchMedia.h"
#include "game_room/core/api/EntryRows.h"
#include "game_room/core/api/GiftSender.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/KXWolfRoomDataProvider.h"
#include "game_room/core/api/PaidActions.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/ChannelEvents.h"
#include "game_room/core/events/PageEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/messages/KXWolfIMManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/MediaSettings.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/page/KXWolfRoomFollowManager.h"
#include "game_room/page/ModeHost.h"
#include "game_room/page/RoomBubbles.h"
#include "game_room/page/components.h"
#include "game_room/page/leaving/KXWolfRoomCpnExitAlertPresenter.h"
#include "game_room/page/leaving/KXWolfRoomQuitRoomPresenter.h"
#include "game_room/page/leaving/RoomHostEvents.h"
#include "game_room/parts/activities/entrances/KXWolfComponentCube.h"
#include "game_room/parts/dock/chatKeyboard.h"
#include "game_room/parts/seats/HostSeats.h"
#include "game_room/parts/settings/KXWolfRoomCpnRedPointPresenter.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

constexpr double WithoutSpinner = 0.5;  // most farewells are answered by then
constexpr double LongestFarewell = 3;   // it reaches a slow server also when nobody waits for the answer

// How often players run away is counted for the games that are played in single rounds.
struct EscapeRecord {
  // The first two are the ids of the exposure and of the click. Both records carry page and
  // action, and the click adds stay or leave as the text of the pressed button.
  std::string_view shown, pressed, page, action, stay, leave;
};
// Null for every other game type, and showCloseAlertView then sends neither record. The two are
// static because the callbacks of the buttons keep the pointer after this call has returned.
const EscapeRecord* escapeRecord(GameType game) {
  static constexpr EscapeRecord billiards{"18382",    "18401",   "wolf.game_room_billiard", "float.game_escape_warn",
                                          "继续对局", "退出游戏"};
  static constexpr EscapeRecord miniGames{"18572", "18573", "wolf.subgame_room", "float.exit_from_game",
                                          "取消",  "确定"};
  return game == GameType::Billiard ? &billiards : game == GameType::SudGame ? &miniGames : nullptr;
}

// Used only when escapeRecord has found something, so whatever is not billiards here is a SudGame,
// told apart by the store's gameId.
Record escapeArgs(const KXWolfRoomMsgDataPool& store) {
  Record args = Value::map({{"room_id", store.getRoomId()}});
  return store.getGameMode() == GameType::Billiard ? args.set("gameid", "") : args.set("game_type", store.gameId);
}

}  // namespace

// One alert serves the whole visit, while closeBtnClick builds the offer to follow anew. m_uses
// holds references, so what they name must outlive this object; the components behind theirs may
// be null.
RoomExit::RoomExit(const Uses& uses)
    : m_uses(uses), m_question(std::make_unique<KXWolfRoomCpnExitAlertPresenter>(uses.room)) {}

// Defined here because the header only declares the two presenters, and a unique_ptr can delete
// only a complete type.
RoomExit::~RoomExit() = default;

// ---- The window

void RoomExit::setupWindowCallBack() {
  PageWindow& window = m_uses.room.page().window();
  // This slot takes no Lifetime, unlike the handlers below, so it holds the room and not this
  // object.
  window.goesOn = [&room = m_uses.room] { return isKnownHere(room); };
  window.onAppear(m_life, [this] { appeared(); });
  window.onDisappear(m_life, [this] { disappeared(); });
  window.onDestroy(m_life, [this] {
    // Catches a window that goes without any of the ways below. There is no page left to close,
    // hence no step to hand over; after an earlier destroy this call does nothing.
    destroy({});
    m_uses.room.store().setRoomTraceId("");
    m_uses.room.trace().logInfo(TRACE::LOG_TAG::LIFECYCLE, "windowDestroy");
  });
  window.onBackKey(m_life, [this] {
    // Posted, so that the questions and a possible teardown do not run inside the window's own key
    // handler.
    m_uses.room.page().post(m_life, [this] { closeBtnClick(); });
    m_uses.room.trace().logInfo(TRACE::LOG_TAG::LIFECYCLE, "backKeyPressed");
  });
  m_uses.room.events().on<LeaveRoom>(m_life, [this](const LeaveRoom& how) {
    // Only the first departure may leave these notes. They must be taken before destroy, which
    // sets the flag and ends the room's messages and sound.
    if (!m_uses.state.hadDestroy) {
      keepMicrophoneClosedIn(m_uses.room, m_uses.room.store().getRoomId());
      rememberWords(m_uses.room, m_quitType);
    }
    destroy({how.favorite.value_or(0), how.leaveReason.value_or(0)});
  });
}

// A jump uncovers the page that it has ended: nothing may start there again, above all not the light of the screen.
void RoomExit::appeared() {
  // Not even the event goes out after the end: destroy has let the screen lock again, and
  // forbidding it here would have no later counterpart.
  if (m_uses.state.hadDestroy) return;
  const RoomContext& room = m_uses.room;
  room.bridge().forbiddenAutoLockScreen(true);
  showSeatEffects(true);
  room.host().events.post(channel::WindowAppear, eventMessage());
  if (m_uses.components) {
    m_uses.components->roomRedPointPresenter->dealCarRedHot();
    m_uses.components->roomRedPointPresenter->updateFriendRedPonit();
  }
  m_uses.follow.roomAppeared();
  room.trace().logInfo(TRACE::LOG_TAG::LIFECYCLE, "View Appear");
}

void RoomExit::disappeared() {
  const RoomContext& room = m_uses.room;
  showSeatEffects(false);
  room.host().events.post(channel::WindowDisappear, eventMessage());
  m_uses.follow.roomDisappeared();
  if (room.host().system.isAndroid()) room.page().window().dropFocus();
  room.trace().logInfo(TRACE::LOG_TAG::LIFECYCLE, "View Disappear");
}

// The components are missing until they are built and again after onDestroy has released them, and
// the window may appear or disappear at either time.
void RoomExit::showSeatEffects(bool visible) const {
  if (m_uses.components && m_uses.components->hostAndGuestPresenter)
    m_uses.components->hostAndGuestPresenter->updateSeatEffectViewAppearStatus(visible);
}

// ---- Closing

void RoomExit::closeRoom(const Closing& closing) {
  // Asked again although closeBtnClick has looked already: a game may have begun during the delay
  // of closeLater, and closeRoom is public as well.
  if (closing.quitType == Minimised && losesGameInWindow()) return showCloseAlertView();
  RoomContext& room = m_uses.room;
  trace(closing);
  const std::string& back = m_uses.state.backGotoUrl;
  const ExitPlan plan = planExit({.quitType = closing.quitType,
                                  .leaveReason = closing.leaveReason.value_or(0),
                                  .hasBackGoto = isWayOpen(room, back),
                                  .window = canSupportShowFloatWindow(room)});
  // Nothing is destroyed on this path. The teardown belongs to the LeaveRoom handler, which passes
  // m_quitType to rememberWords, so the type has to be set before the jump begins.
  if (plan.takesBackGoto) {
    m_quitType = closing.quitType;
    return jumptoOtherRoom(room, {.gotoText = back,
                                  .kind = JumpKind::Instead,
                                  .favorite = closing.favorite,
                                  .leaveReason = plan.leaveReason,
                                  .isFarewell = true});
  }
  if (room.store().roomStatus == KX_WOLF_ROOM_STATUS::Init) rememberOwnMicrophone(room);
  rememberWords(room, closing.quitType);
  // Must come before destroy. With the newer window destroy calls onDestroy in the same breath,
  // and a window that has taken over clears hadMediaBusy, so that destroy does not report the
  // media as free.
  if (plan.goesOnIn != SmallWindow::None) room.events().post(ShowFloatWindow{});
  destroy({closing.favorite, plan.leaveReason, plan.goesOnIn}, [this, step = plan.step] { takeClosingStep(step); });
  if (plan.goesOnIn == SmallWindow::Newer)
    room.bridge().setBusinessDataToNative(RoomInWindow, room.store().getRoomId());
  // Empty when destroy has already taken the closing step, as it does for the newer window, or
  // when the room had ended before. Then there is nothing to wait for.
  if (!m_next) return;
  // Spinner and time limit share m_farewell with the server's answer. An answer after 0.2 seconds
  // shows no spinner; one after 2 seconds ends the spinner's wait; without one the page goes on
  // after 3.
  room.page().after(WithoutSpinner, m_farewell, [&page = room.page()] { page.showLoading(); });
  room.page().after(LongestFarewell, m_farewell, [this] { farewellSaid(); });
}

void RoomExit::trace(const Closing& closing) const {
  const std::string_view title = quitRow(closing.quitType).title;
  const int reason = closing.leaveReason.value_or(0);
  m_uses.room.trace().logTrace(
      {.biz1 = TRACE::BIZ1::ROOM,
       .biz2 = TRACE::BIZ2::ROOM_CLOSE,
       .biz3 = closing.quitType,
       .content = Value::map({{"quitType", closing.quitType}, {"leave_reason", reason}, {"title", title}}),
       .msg = closing.errorCode ? closing.errorCode : "---",
       .url = idOf(m_uses.room.store().getGameMode())});
}

// It names its own page: another room may lie above it.
void RoomExit::takeClosingStep(ClosingStep step) {
  constexpr double Covered = 0.3;
  PageHost& page = m_uses.room.page();
  HostNavigator& navigator = m_uses.room.host().navigator;
  // destroy has not forgotten a room that goes on in a window, and up to three seconds may have
  // passed since; forgetRoom therefore looks at the present state again.
  if (step == ClosingStep::Close) forgetRoom();
  if (step != ClosingStep::RemoveLater) return navigator.close(page);
  // Whatever covers the page gets 0.3 seconds to do so; then the page is taken away beneath it
  // without a visible movement.
  page.after(Covered, m_life, [&] { navigator.close(page, PageAnimation::None); });
}

// By now he may be in another one, or in this one on another page.
void RoomExit::forgetRoom() const {
  const RoomContext& room = m_uses.room;
  // A room that never began has stored nothing of its own to forget, and one that was handed over
  // now belongs to somebody else.
  const bool goesOn = !m_uses.state.hasBegun || room.store().roomStatus == KX_WOLF_ROOM_STATUS::HandedOver;
  if (!goesOn && isKnownHere(room)) forgetLargeRoom(room);
}

// The components go when the server has answered, or at once; neither they nor the steps below wait for each other.
void RoomExit::destroy(const Leaving& leaving, std::function<void()> released) {
  // The flag is set before any work, because the steps below can lead back here, for instance when
  // closing the page destroys its window. A later caller gets its step at once and sends no second
  // farewell.
  if (std::exchange(m_uses.state.hadDestroy, true)) {
    if (released) released();
    return;
  }
  m_next = std::move(released);
  // Ends what is still pending from the entry, so that no late step of it builds up a room that is
  // being taken down.
  m_uses.state.entry.restart();

  RoomContext& room = m_uses.room;
  room.page().window().touchable(false);  // nobody pays for anything in a room that he has left
  // Only a room that has itself reported the media as busy takes that back, and only once.
  if (std::exchange(room.store().media.hadMediaBusy, false)) room.bridge().setupMediaBusyStatus(false);
  room.bridge().forbiddenAutoLockScreen(false);
  m_uses.state.leaveChannel = true;
  // The newer window keeps its user in the room, so no answer is awaited: farewellSaid runs here,
  // and the closing step may be taken before the lines below.
  if (leaving.goesOnIn == SmallWindow::Newer) {
    room.provider().networkQuitWin();
    farewellSaid();
  } else {
    room.provider().networkQuitRoom(leaving.favorite, leaving.reason, m_farewell, [this] { farewellSaid(); });
  }

  // From here on questions from other pages get no answer. The end is then told twice, once as a
  // bare map and once as a message for the web side.
  m_uses.hostEvents.removeEventListener();
  room.host().events.post(channel::RoomClose, Value::map());
  room.host().events.post(channel::RoomClose, eventMessage({}, WebSide));
  const bool goesOn = leaving.goesOnIn != SmallWindow::None;
  if (!goesOn) forgetRoom();
  // True for either small window. The messages and the sound each decide what they keep for it.
  m_uses.im.destroy(goesOn);
  m_uses.sound.destroy(goesOn);
  room.gifts().stop();
}

void RoomExit::farewellSaid() {
  // Restarted first, so that whichever of answer, time limit and second press comes first silences
  // the others and onDestroy runs once.
  m_farewell.restart();
  onDestroy();
  // m_next is emptied before the call: the step may close the page and come back into this class,
  // where a filled m_next would mean that the farewell is still awaited.
  if (const auto next = std::exchange(m_next, nullptr)) next();
}

void RoomExit::onDestroy() {
  RoomContext& room = m_uses.room;
  m_uses.modes.destroyMode();
  destroyKeyboard(room);
  if (m_uses.components) m_uses.components->cube->closeAllMagicCubeEntrance();  // other pages hear of it
  m_uses.bubbles.stopFouceTimer();
  room.store().setRoomTraceId("");
  room.page().post(m_life, [this] { m_uses.components.reset(); });  // one of them may have asked for the end itself
}

// ---- The questions before it

void RoomExit::closeBtnClick() {
  // After destroy a press can only shorten the wait. With m_next filled it stands in for the
  // server's answer; otherwise the page is already going and the press is ignored.
  if (m_uses.state.hadDestroy) return m_next ? farewellSaid() : void();
  RoomContext& room = m_uses.room;
  // Entered this way, the room shrinks into a window without any question, provided that the phone
  // permits one, there is sound to go on with, and no game would be lost.
  if (m_uses.state.enterType == 3 && !losesGameInWindow() && room.bridge().checkFloatWindowPermission() &&
      m_uses.sound.getRTCEngine()) {
    return closeLater({.quitType = Minimised, .leaveReason = KX_WOLF_SMALL_WINDOW_LEAVE_REASON});
  }
  if (m_followOffer && m_followOffer->isAsking()) return m_followOffer->pressedAgain();
  // Replaces the presenter of an earlier press, whose answer has come by now, since isAsking is
  // false.
  m_followOffer = std::make_unique<KXWolfRoomQuitRoomPresenter>(room);
  // Whoever was offered to follow others before his game began has yet to hear what leaving it costs.
  m_followOffer->setQuitRoomCallback([this] { showQuitRoomDialog(); },
                                     [this, wasPlaying = isPlaying()] {
                                       // wasPlaying was taken at the press. False then and true
                                       // now means that the game began below the offer; whoever
                                       // was already playing goes without a second warning.
                                       if (!wasPlaying && isPlaying()) return showCloseAlertView();
                                       // No delay is needed here, yet the closing is still
                                       // scheduled, so it does not run inside the callback of the
                                       // presenter.
                                       closeLater({.quitType = Confirmed}, 0);
                                     });
}

bool RoomExit::isAsked() const { return m_followOffer && m_followOffer->isAsking(); }

void RoomExit::closeLater(const Closing& closing, double seconds) {
  m_uses.room.page().after(seconds, m_life, [this, closing] { closeRoom(closing); });
}

// The server may know something better than leaving; the room stays open below it. Whoever comes back from there wants
// to leave.
void RoomExit::showQuitRoomDialog() {
  // Opens the recommended page at most once in a visit, only if the server sets the mark to 1 and
  // the way can be taken now. The note is made first, so the next press gets the alert.
  const Value info = m_uses.room.store().getRoomInfo();
  const std::string instead = info["new_quit_goto"].text();
  if (m_hasRecommended || info["new_quit_recommend"].num() != 1 || !isWayOpen(m_uses.room, instead))
    return showCloseAlertView();
  m_hasRecommended = true;
  m_uses.room.host().navigator.open(instead);
}

bool RoomExit::isPlaying() const {
  const RunningMode* mode = m_uses.room.running.mode;
  return mode && mode->getIsKilling();
}

// Only the newer window keeps the seat of its user: for the older one the phone leaves the room on the server.
bool RoomExit::losesGameInWindow() const {
  return isPlaying() && canSupportShowFloatWindow(m_uses.room) != SmallWindow::Newer;
}

void RoomExit::showCloseAlertView() {
  RoomContext& room = m_uses.room;
  const bool isKilling = isPlaying();
  // Nobody is asked to follow a room that he has hardly seen.
  const bool follows = !m_uses.state.focusTimeout || room.store().getRoomFavorite() == 1;
  // During a SudGame the left button only stays, even for somebody who could still follow.
  const bool offersFollow = !follows && !(isKilling && room.store().getGameMode() == GameType::SudGame);
  const EscapeRecord* escape = isKilling ? escapeRecord(room.store().getGameMode()) : nullptr;
  const auto pressed = [this, escape](std::string_view statistic, std::string_view button) {
    m_uses.room.api().DDStatistic(statistic);
    m_question->dismissExitAlert();
    if (!escape) return;
    recordClick(m_uses.room.host(), {.requireId = escape->pressed,
                                     .page = escape->page,
                                     .action = escape->action,
                                     .args = escapeArgs(m_uses.room.store()).set("button_text", button)});
  };
  // Whoever was asked before his game began has yet to hear what leaving it costs.
  const auto leave = [this, isKilling](const Closing& closing) {
    if (!isKilling && isPlaying()) return showCloseAlertView();
    // Follows the host as a person; the favorite in closing marks the room and travels with the
    // farewell.
    if (closing.favorite) followMCOrRoomOwnerOnQuitRoom();
    closeLater(closing);
  };

  m_question->showExitAlert({
      .isKilling = isKilling,
      .hasFocused = follows,
      .cover = room.store().getRoomCover(),
      .left =
          [=, this] {
            pressed(follows ? "tuifangquxiao" : "tuifangguanzhu", escape ? escape->stay : "");
            if (offersFollow) leave({.quitType = Confirmed, .favorite = 1});
          },
      .right =
          [=, this] {
            pressed(follows ? "tuifangqueding" : "tuifangzhijietuichu", escape ? escape->leave : "");
            leave({.quitType = Confirmed});
          },
  });
  if (escape)
    recordExposure(
        room.host(),
        {.requireId = escape->shown, .page = escape->page, .action = escape->action, .args = escapeArgs(room.store())});
}

// The games of other makers have no host whom one could mean.
void RoomExit::followMCOrRoomOwnerOnQuitRoom() const {
  // Sends nothing when there is no host or when the user is the host himself.
  const KXWolfRoomMsgDataPool& store = m_uses.room.store();
  const std::string host = store.roles.getHostInfoKanuId();
  if (!host.empty() && !store.roles.checkSelfIsHost() && store.getGameMode() != GameType::SudGame)
    m_uses.room.api().call(op::addFollow, {{"remoteid", host}});
}

}  // namespace kx::room
