/*
 * Takes a page from its opening parameters to a joined room, as a chain of server calls whose
 * callbacks start the next step: check the parameters, look up a followed user's room, ask about
 * certificate and password, join, then start the parts of the page. The steps share the page
 * state, the room's store and m_belongsHere, which picks the server calls for somebody who already
 * has his place there. Refusals that need a text go through fail(), which toasts it and closes the
 * page a moment later. init() has to come first, because it fills the store and builds the
 * components that startRoom() uses.
 */
#include "game_room/page/RoomEntry.h"

#include "foundation/logs/TraceLogger.h"
#include "foundation/page/Gotos.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/KXWolfBuild.h"
#include "game_room/core/PageState.h"
#include "game_room/core/RoomActions.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/RoomJumps.h"
#include "game_room/core/actions/switchMedia.h"
#include "game_room/core/api/EntryRows.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/KXWolfRoomDataProvider.h"
#include "game_room/core/api/ModeRows.h"
#include "game_room/core/api/roomCalls.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/media/RoomMedia.h"
#include "game_room/core/messages/KXWolfIMManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/MediaSettings.h"
#include "game_room/core/state/RedDots.h"
#include "game_room/page/CertificateCheck.h"
#include "game_room/page/ExtraInfo.h"
#include "game_room/page/GameExpandController.h"
#include "game_room/page/KXWolfRoomCpnPasswordPresenter.h"
#include "game_room/page/KXWolfRoomFollowManager.h"
#include "game_room/page/RoomBubbles.h"
#include "game_room/page/RoomFeatures.h"
#include "game_room/page/RoomFrame.h"
#include "game_room/page/components.h"
#include "game_room/page/leaving/RoomExit.h"
#include "game_room/page/leaving/RoomHostEvents.h"
#include "game_room/parts/chat/KXWolfRoomComponentChatViewPresenter.h"
#include "game_room/parts/dock/chatKeyboard.h"
#include "game_room/parts/settings/KXWolfRoomCpnRedPointPresenter.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/services/TextStore.h"
#include "platform/views/HostAlert.h"

namespace kx::room {
namespace {

constexpr std::string_view NoRoomInfo = "获取房间信息失败，请稍后重试";
// Both in seconds. The first leaves a toast on the screen before the page goes, the second is how
// long a spinner turns if nobody ends it.
constexpr double BeforeClose = 0.3, LongestLoading = 20;

// Refusals of a join with a treatment of their own in joinFailed(); other codes close the page as
// JoinFailed.
enum JoinError : int { NoRoomLeft = 403, WrongPassword = 436, ModeUnavailable = 475 };

// The first of these fields that says something.
std::string messageOf(const Value& error, std::string_view first, std::string_view second,
                      std::string_view otherwise = NoRoomInfo) {
  // The literal text "nil" counts as empty. So {"errmsg": "nil"} without "em" yields the fallback,
  // and the caller decides by the order of the keys which field wins when both are filled.
  for (const std::string_view key : {first, second}) {
    if (const std::string text = error[key].text(); !text.empty() && text != "nil") return text;
  }
  return std::string(otherwise);
}

}  // namespace

// Uses consists of references, so the copy kept in m_uses owns nothing: whatever it names has to
// outlive this object.
RoomEntry::RoomEntry(const Uses& uses)
    : m_uses(uses), m_password(std::make_unique<KXWolfRoomCpnPasswordPresenter>(uses.room)) {}
// Defined here and not in the header, where the presenter and the alert are only forward-declared:
// unique_ptr needs their full types to delete them.
RoomEntry::~RoomEntry() = default;

void RoomEntry::init(const RoomEntrance& entrance) {
  RoomContext& room = m_uses.room;
  if (entrance.enterType != FollowsSomebody) closeSmallWindow();
  room.store().roomStatus = KX_WOLF_ROOM_STATUS::UnInit;
  m_uses.exit.setupWindowCallBack();
  room.store().setRoomTraceId(room.bridge().uuid());
  // Must precede checkEntrance(), which reads the parameters from the page state and not from the
  // argument.
  keep(entrance);
  if (!checkEntrance()) return;
  buildPage();
  // This way goes on in the callback of findFollowedRoom(), which makes up for the small window
  // left open above and then takes the same two steps as below.
  if (m_uses.state.enterType == FollowsSomebody) return findFollowedRoom();
  endOlderRoom();
  checkHasRoomPwd();
}

void RoomEntry::closeSmallWindow() {
  const RoomContext& room = m_uses.room;
  forgetOpenMicrophone(room);
  if (room.bridge().canShowFloatWindow()) room.bridge().hideFloatWindow();
}

void RoomEntry::keep(const RoomEntrance& entrance) {
  RoomContext& room = m_uses.room;
  KXWolfRoomMsgDataPool& store = room.store();
  PageState& state = m_uses.state;
  // Assigns only the part that PageState inherits from RoomEntrance; the fields that PageState
  // adds keep their values.
  static_cast<RoomEntrance&>(state) = entrance;
  // Has to follow the assignment above, which would overwrite it. A volume below 0 turns the wish
  // for silence down, while 0 still grants it.
  state.muteAudio = entrance.muteAudio && room.bridge().getSystemVolumn() >= 0;  // else nothing could end the silence
  store.setRoomId(entrance.roomId);
  store.setUUID(entrance.roomId);
  m_uses.sound.updateMuteAudio(state.muteAudio);
}

bool RoomEntry::checkEntrance() {
  const PageState& state = m_uses.state;
  // Which id is required depends on the way in: with FollowsSomebody a room id alone is refused,
  // otherwise a user to follow is no substitute for the room id.
  if (state.enterType == FollowsSomebody ? state.followKanuid.empty() : state.roomId.empty()) {
    fail("参数错误，请稍后重试.", {.quitType = EmptyRoomId, .leaveReason = 1001});
    return false;
  }
  if (m_uses.room.bridge().checkMediaIsBusy()) {
    // Closes without a toast, unlike the refusal above.
    closeLater({.quitType = MediaBusy, .leaveReason = 1011});
    return false;
  }
  return true;
}

void RoomEntry::buildPage() {
  // m_uses is const, but components is a reference in it, so this fills the page's own pointer. It
  // is empty until the entrance has been checked.
  m_uses.components = std::make_unique<RoomComponents>(m_uses.room, m_uses.frame, m_uses.media);
  m_uses.frame.initUI();
  m_uses.wideChat.initExpandView();
  m_uses.hostEvents.addEventListener();
}

void RoomEntry::endOlderRoom() {
  // belongsHere() is given nothing but the context, so the room id must be in the store by now,
  // put there by keep() or findFollowedRoom(). The answer is taken before the older room is ended
  // and kept, as the password check, the join and the handling of lost answers depend on it.
  m_belongsHere = belongsHere(m_uses.room);
  m_uses.state.hasBegun = true;
  m_uses.hostEvents.endOlderRoom();
  if (!m_belongsHere) forgetLargeRoom(m_uses.room);
}

// Nobody loses his room, or the one in his small window, for somebody who is in none any more.
void RoomEntry::findFollowedRoom() {
  showLoading();
  m_uses.room.provider().getFollowRoomInfo(
      m_uses.state.followKanuid, m_uses.state.entry, [this](const std::optional<RoomId>& roomId) {
        // Two kinds of failure end up as an empty id: no value means that the question itself
        // failed and gives the general text, an empty value means that he is in no room.
        const RoomId there = roomId.value_or("");
        m_uses.room.store().setRoomId(there);
        if (there.empty())
          return fail(roomId ? "对方已离开房间" : NoRoomInfo, {.quitType = EmptyRoomId, .leaveReason = 0});
        // Only now is it certain that there is a room to go to, so the small window may go.
        closeSmallWindow();
        endOlderRoom();
        checkHasRoomPwd();
      });
}

// ---- May the user come in?

void RoomEntry::checkHasRoomPwd() {
  // For a follower this is the second call, which gives the spinner a fresh 20 seconds.
  showLoading();
  m_uses.room.api().call(m_belongsHere ? op::hasOwnRoomPassword : op::hasRoomPassword, {}, m_uses.state.entry,
                         [this](const ApiReply& reply) {
                           if (!waitsForAnswer(reply)) roomChecked(reply);
                         });
}

// Whoever belongs into the room sees the spinner until his line is back.
bool RoomEntry::waitsForAnswer(const ApiReply& reply) {
  if (!m_belongsHere || !reply.isLost()) return false;
  // Cancels the timer of the spinner, which may now turn longer than LongestLoading. The page is
  // asked directly below, because the showLoading() of this class would start a new timer.
  m_loading.restart();
  m_uses.room.page().showLoading();  // on a slow line it may have ended before
  return true;
}

void RoomEntry::roomChecked(const ApiReply& reply) {
  if (!reply.ok) {
    // For a newcomer a lost answer arrives here as well; without a text in it he reads NoRoomInfo.
    return fail(messageOf(reply.error, "em", "errmsg"),
                {.quitType = PasswordCheckFailed, .leaveReason = 1010, .errorCode = 1});
  }
  // Fields that the server leaves out count as 1. {"mode": 101, "hasBindIdCard": 0} therefore asks
  // for the proof although verifySwitch is missing, and {"mode": 101} doesn't. This comes before
  // the password, so nobody types one for a game he may not enter.
  m_uses.certificate.certificateData = {asInt(reply.data["hasBindIdCard"], 1), asInt(reply.data["verifySwitch"], 1)};
  if (m_uses.certificate.certificateBeforeEnterRoomBlock(gameType(reply.data["mode"]))) return hideLoading();
  if (reply.data["has_password"].num() == 1) {
    hideLoading();
    return showPasswordAlertView();
  }
  networkRoomJoin("");
}

// ---- Joining

// While the server thinks about a password, the same one changes nothing. Another one is tried if that is refused.
void RoomEntry::networkRoomJoin(const std::string& password) {
  RoomContext& room = m_uses.room;
  if (m_uses.state.hadDestroy) return;
  // The last password typed counts. While "1111" is on its way, "1234" is noted; if "1111" is
  // typed again, the note is dropped and nothing further is tried.
  m_nextPassword.reset();
  if (std::exchange(room.store().isJoining, true)) {
    if (password != m_uses.state.password) m_nextPassword = password;
    return;
  }
  m_uses.state.password = password;
  room.provider().networkSyncRoomInfo();
  joinRoom(room, m_belongsHere ? op::rejoinRoom : op::joinRoom, password,
           m_uses.state.showFollowTips ? m_uses.state.followKanuid : "", m_uses.state.entry,
           [this, &room](const ApiReply& reply) {
             // Set before joinFailed() runs, because askPasswordAgain() may join again at once,
             // and with the flag still up that would merely note the password.
             room.store().isJoining = reply.isLost();  // then the server may have let him in, and hears a farewell
             if (reply.ok) return joined(reply);
             if (!waitsForAnswer(reply)) joinFailed(reply);
           });
  room.api().call(op::getBabyRedDotInfo, {}, m_life, [&room](const ApiReply& reply) {
    if (reply.ok) room.store().redDots.setBabyRedInfo(reply.data);
  });
}

void RoomEntry::joined(const ApiReply& reply) {
  RoomContext& room = m_uses.room;
  KXWolfRoomMsgDataPool& store = room.store();
  const KXWolfBridge& app = room.bridge();
  // The exchange makes sure that the app is told once, even if the store had the media marked as
  // busy before.
  if (!std::exchange(store.media.hadMediaBusy, true)) app.setupMediaBusyStatus(true);
  app.forbiddenAutoLockScreen(true);
  store.roomStatus = KX_WOLF_ROOM_STATUS::Init;
  m_password->dismissRoomPasswordAlertView();
  app.setBusinessDataToNative("WolfRoomPackageVersion", std::to_string(KXWolfInnerVersion));
  // Fills the store from the reply. The room id shared below and the game mode that isPlayable()
  // and startRoom() read come from it.
  store.enterRoom(reply.data);
  app.setBusinessDataToNative(SharedRoomId, store.getRoomId());
  // Written only if the reply carries the switch; otherwise the phone keeps what it had.
  if (const Value logs = reply.data["app_debug_log_es_switch"])
    room.host().preferences.set("app_debug_log_es_switch", logs.text());
  if (isPlayable()) startRoom(reply.data);
}

// More than a question: for an unknown mode it also starts the closing, so the caller just has to
// stop.
bool RoomEntry::isPlayable() {
  if (checkEffectGameMode(m_uses.room.store().getGameMode())) return true;
  fail("当前版本暂不支持此模式，请升级", {.quitType = UnknownMode, .leaveReason = 1013});
  return false;
}

// What a joined room runs, in this order.
void RoomEntry::startRoom(const Value& joinReply) {
  RoomContext& room = m_uses.room;
  PageState& state = m_uses.state;
  m_uses.bubbles.startFoucsTimer();
  m_uses.frame.initHostGuestView();
  // Clears what an earlier mode may have chosen, before switchGameMode() makes its choice.
  state.mediaType = state.hostViewType = state.chatViewType = -1;
  // If the mode can't be set up, nothing below runs and the spinner is taken away here. On the
  // ordinary way this method leaves it turning.
  if (!m_uses.page.switchGameMode(room.store().getGameMode(), ModeSwitch::Found)) return hideLoading();
  m_uses.components->chatPresenter->setupRoomInfoNoticeData(joinReply);
  m_uses.follow.setupRoomInfoWelcomeData(joinReply);
  m_uses.follow.setupFollowInfo();
  m_uses.features.setupMaqueeData(joinReply);
  m_uses.im.setupRoomInfoIMData(joinReply);
  restoreOwnMicrophone(room);
  restoreWords(room);
  m_uses.page.setupRtcData(joinReply);
  m_uses.extraInfo.networkRoomExtraInfo();
  room.provider().networkGiftInfo();
  m_uses.follow.networkRelation();
  m_uses.features.checkNextPageGoto();
  m_uses.features.preloadFriendEffectData();
  m_uses.components->roomRedPointPresenter->friendShipRedDot();
  m_uses.features.createFamilyChatEnter(joinReply["user_info"]);
  room.page().after(1, m_life, [this] {
    // m_life ends with this object, but the page may be marked as destroyed before that, so both
    // are needed.
    if (!m_uses.state.hadDestroy) m_uses.hostEvents.listenToVolume();
  });
  traceVersion();
}

void RoomEntry::traceVersion() const {
  const RoomContext& room = m_uses.room;
  const HostSystem& system = room.host().system;
  room.trace().logTrace({.biz1 = "wolf_room_version",
                         .biz2 = KXWolfInnerVersion,
                         .biz3 = system.appVersionText + "_" + std::to_string(room.bridge().getAppVersion()),
                         .content = getRoomGameName(room.store().getGameMode()),
                         .msg = idOf(room.store().getGameMode())});
}

void RoomEntry::showPasswordAlertView() {
  // Confirming doesn't close the window: it stays through a refusal, and joined() dismisses it.
  m_password->showRoomPasswordAlertView(
      "请输入密码", [this] { m_uses.page.closeRoom({.quitType = PasswordCancelled, .leaveReason = 1003}); },
      [this](const std::string& password) { networkRoomJoin(password); });
}

// ---- Refused

void RoomEntry::joinFailed(const ApiReply& reply) {
  m_uses.room.trace().logTrace(
      {.biz1 = TRACE::BIZ1::ROOM, .biz2 = "join_room_fail", .biz3 = reply.code, .content = reply.error});
  const std::string message = messageOf(reply.error, "errmsg", "em");
  switch (reply.code) {
    case WrongPassword: return askPasswordAgain();
    case ModeUnavailable: return offerOtherMode(message);
    case NoRoomLeft:
      return fail(messageOf(reply.error, "errmsg", "em", "当前房间人数已满去其他房间看看吧"),
                  {.quitType = RoomFull, .leaveReason = 1015, .errorCode = NoRoomLeft});
    default: fail(message, {.quitType = JoinFailed, .leaveReason = 1009, .errorCode = reply.code});
  }
}

// The room may have got its password only after it was asked whether it has one.
void RoomEntry::askPasswordAgain() {
  hideLoading();
  // Copied on purpose: networkRoomJoin() takes a reference and resets m_nextPassword first, which
  // would destroy the text it is about to send. This comes before the toast, so a refusal that has
  // been overtaken is not mentioned.
  if (m_nextPassword) return networkRoomJoin(std::string(*m_nextPassword));
  m_uses.room.page().toast("密码错误", 1);
  // The window is already there if the password was typed in it. It is missing when the first join
  // went out with an empty password.
  if (!m_password->isShown()) showPasswordAlertView();
}

void RoomEntry::offerOtherMode(const std::string& message) {
  // Tells the ways of failing apart in the closing record, together with the 4756 of
  // joinOtherMode().
  enum : int { Declined = 4755, NotAsked = 4757 };
  // Captures the message by value, because it is called from the reply or from a button, long
  // after this method has returned.
  const auto giveUp = [this, message](int code) {
    fail(message, {.quitType = JoinFailed, .leaveReason = 1009, .errorCode = code});
  };
  m_uses.room.api().call(op::retryWindow, {}, m_life, [this, message, giveUp](const ApiReply& reply) {
    if (m_uses.state.hadDestroy) return;
    if (!reply.ok) return giveUp(NotAsked);
    hideLoading();
    const GameType mode = gameType(reply.data["mode"]);
    const bool isWolf = mode == GameType::Kill6 || mode == GameType::Kill6Advanced;
    // Held as a member so that it lives while the user decides. A further refusal after the change
    // of mode puts a new one in its place.
    m_question = std::make_unique<HostAlert>(m_uses.room.page());
    m_question->title("提示")
        .message("当前" + std::string(isWolf ? "狼人杀" : "狼人交友") + "模式暂不可用，是否切换到其他模式?")
        .button("取消", m_life, [giveUp] { giveUp(Declined); })
        .button("确定", m_life, [this, message] { joinOtherMode(message); })
        .show();
  });
}

void RoomEntry::joinOtherMode(const std::string& message) {
  showLoading();
  m_uses.room.api().call(op::retryMode, {}, m_life, [this, message](const ApiReply& reply) {
    // The refusal has lowered isJoining, so the same password goes out again. If the mode is
    // refused once more, the question returns.
    if (reply.ok) return networkRoomJoin(m_uses.state.password);
    fail(message, {.quitType = JoinFailed, .leaveReason = 1009, .errorCode = 4756});
  });
}

// Nothing on the page is of use before its room is there: what somebody says or gives would be lost.
void RoomEntry::showLoading() {
  PageHost& page = m_uses.room.page();
  // Keeps this very view, so that the timer below removes it and no spinner that the page has
  // shown since.
  const Ref<HostView> spinner(page.showLoading());
  m_loading.restart();
  page.after(LongestLoading, m_loading, [spinner] { spinner->removeFromParent(); });  // none that turns for others
}

void RoomEntry::hideLoading() {
  m_loading.restart();
  m_uses.room.page().hideLoading();
}

void RoomEntry::closeLater(const Closing& closing) {
  m_uses.room.page().after(BeforeClose, m_life, [this, closing] { m_uses.page.closeRoom(closing); });
}

void RoomEntry::fail(std::string_view message, const Closing& closing) {
  hideLoading();
  // A page that has gone gets neither a toast nor a second closing. The spinner is ended before
  // this check in either case.
  if (m_uses.state.hadDestroy) return;
  m_uses.room.page().toast(message);
  closeLater(closing);
}

}  // namespace kx::room
