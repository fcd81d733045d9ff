/*
 * Runs the werewolf game on the phone: it takes what the server says of stages, speakers and
 * seats, and derives who may talk, type or see a menu. Pushes enter through
 * receivePushEventIMData, which sets microphones and the stage timer before the process controller
 * passes the event to the game logic. An answer to getGameInfo is replayed as a StageChanged push,
 * so both take one path. m_asking, m_question and m_record serve to notice when news has overtaken
 * an open request. init must come first, since later calls use the parts it builds without a null
 * check.
 */
#include "game_room/modes/werewolf/KXWolfRoomModeKillPresenter.h"

#include <vector>

#include "foundation/events/EventBus.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/ModeRows.h"
#include "game_room/core/api/SeatRows.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/modes/mediaButtons.h"
#include "game_room/modes/werewolf/KXWolfRoomModeKillAlertPresenter.h"
#include "game_room/modes/werewolf/KXWolfRoomModeKillBaseMainUI.h"
#include "game_room/modes/werewolf/KXWolfRoomModeKillGameLogicPresenter.h"
#include "game_room/modes/werewolf/KXWolfRoomModeKillProcessController.h"
#include "game_room/parts/seats/KXWolfRoomCpnHostSeat.h"
#include "platform/views/HostLabel.h"

namespace kx::room {
namespace {

constexpr double StageSlack = 10, AboveBottom = 65;

}  // namespace

KXWolfRoomModeKillPresenter::KXWolfRoomModeKillPresenter(const ModeServices& given)
    : SeatModePresenter(given, {.sitsDirectly = true, .changeRest = SeatRules::NoRest, .pinsByPlace = true}),
      m_seats(addSeats<KXWolfRoomModeKillDataPool>(killVariant(given.room.store().getGameMode()), ownId())) {}
KXWolfRoomModeKillPresenter::~KXWolfRoomModeKillPresenter() = default;

HostView& KXWolfRoomModeKillPresenter::getContentView() { return m_stage->view(); }
bool KXWolfRoomModeKillPresenter::roundRuns() const { return m_seats.isRunning(); }

// ---- Its life

void KXWolfRoomModeKillPresenter::init() {
  // The order matters: the logic takes references to the stage and the alerts, and the controller
  // one to the logic. The stage's callbacks use m_logic, which is still empty here, but they
  // capture this and read it only when the player taps.
  m_alerts = std::make_unique<KXWolfRoomModeKillAlertPresenter>(services, m_seats);
  m_stage = &addStage<KXWolfRoomModeKillBaseMainUI>(
      room(), m_seats,
      KXWolfRoomModeKillBaseMainUI::Actions{
          .seats = {.headTapped = [this](int seat) { headTapped(seat); },
                    .chosen = [this](int seat) { m_logic->seatChosen(seat); },
                    .menuTapped = [this](const auto& player, const HostView& arrow) { openMenu(player, arrow); },
                    .showsMenu = [this](const auto& player) { return showsMenu(player); }},
          .stepChosen = [this](int value) { m_logic->stepChosen(value); },
          .delayCardTapped = [this] { m_logic->useDelayCard(); }});
  m_logic = std::make_unique<KXWolfRoomModeKillGameLogicPresenter>(services, m_seats, *m_stage, *m_alerts);
  m_controller = std::make_unique<KXWolfRoomModeKillProcessController>(room(), m_seats, *m_logic);
  addTalkButton();
  room().events().on<RefreshMicStatus>(life, [this](const RefreshMicStatus&) {
    refreshTalkButton();
    endOldMenu();  // the server may have taken somebody off his seat
  });
  redraw();
}

void KXWolfRoomModeKillPresenter::destroy() {
  SeatModePresenter::destroy();
  // Restarting the two lifetimes lets go of the waiting stage timer and the open request, whose
  // callbacks would reach into the controller and the logic. Those then go in the reverse order of
  // init, because each refers to one built before it.
  m_stageTime.restart();
  m_question.restart();
  m_talk.reset();
  m_controller.reset();
  m_logic.reset();
  m_alerts.reset();
}

void KXWolfRoomModeKillPresenter::setupHostView(HostView& view, KXWolfRoomCpnHostSeat* host) {
  // The callback may outlive this presenter, so the life sign is tested first and roundRuns is not
  // called on a dead object.
  if (host) host->setupMenuPerssionCallBack([alive = LifeSign(life), this] { return !alive.on() || !roundRuns(); });
  m_stage->setupHostView(view, host);
}

void KXWolfRoomModeKillPresenter::setupChatView(HostView& view) { m_stage->setupChatView(view); }
void KXWolfRoomModeKillPresenter::setupChatPresenter(KXWolfRoomComponentChatViewPresenter* chat) {
  m_controller->registerChatPresenter(chat);
}

// ---- Data

// A sync that comes during a visit begins no stage anew, since somebody may be speaking in it.
void KXWolfRoomModeKillPresenter::setupGameUserData(const RoomSync& sync) {
  // Kept by user id, since m_record.take may overwrite mic_status. Somebody with OpenSound in a
  // running stage has it again after the sync; whoever is no longer seated is skipped.
  std::map<UserId, int> voices;  // while a game runs, its stages say who may speak
  if (roundRuns()) {
    for (const KXWolfRoomModeKillPlayer* player : m_seats.players()) voices[player->kanuid] = player->mic_status;
  }
  m_record.take(m_seats, sync.roomInfo["game_info"], roundRuns());
  for (const auto& [kanuid, status] : voices) {
    if (KXWolfRoomUserModel* player = userOf(kanuid)) player->mic_status = status;
  }
  redraw();
  requestStage(sync.messageType != RoomSync::Pushed);
}

// When a stage begins before the answer comes, the answer is older.
void KXWolfRoomModeKillPresenter::requestStage(bool isEntering) {
  // An unanswered entering request hands its mark on: if m_asking is true and a pushed sync asks
  // with false, the new request still counts as entering and still mutes the own player if a round
  // runs.
  isEntering |= m_asking.value_or(false);
  m_question.restart();
  m_asking = isEntering;
  m_mayMissStage = true;
  room().api().call(op::getGameInfo, {}, m_question, [this, isEntering](const ApiReply& reply) {
    if (reply.isLost()) return;  // the phone goes on asking
    // Must be empty before refreshStageData, which replays the answer as a push. With m_asking
    // still set, the answer would look like a stage that overtook its own request, and each answer
    // would send another request.
    m_asking.reset();
    if (!reply.ok) return refreshTalkButton();
    refreshStageData(reply.data);
    if (!isEntering) return;
    // Comes after the answer was taken, so it overrides an OpenSound from canSpeakList. The own
    // player talks again when a later push names him.
    if (roundRuns() && m_seats.own()) m_seats.own()->mic_status = MuteSound;
    refreshTalkButton();
  });
}

void KXWolfRoomModeKillPresenter::refreshStageData(const Value& stage) {
  // Lowered first because updateDayNightShow is called below in any case, and
  // receivePushEventIMData would otherwise call it as well.
  m_mayMissStage = false;
  if (stage.has("voidFirstDavoRureId")) m_logic->updateFirstIconStatus(int(stage["voidFirstDavoRureId"].whole()));
  // Must precede the replay: the controller drops a stage whose msgId is not above the last one it
  // took, even when the server has begun to count anew.
  m_controller->takeCountOf(stage);
  // Taken out of the member beforehand, since the replay runs keepInStep, which empties m_record.
  // It is settled afterwards, when the stage has been taken and roundRuns can be asked.
  DoubtfulRecord record = std::exchange(m_record, {});
  receivePushEventIMData(StageChanged, stage);
  if (record.settle(m_seats, roundRuns())) room().events().post(RefreshMicStatus{});
  m_logic->updateDayNightShow();
  redraw();
  if (!roundRuns()) m_logic->updateOperateBtnStatus();
}

void KXWolfRoomModeKillPresenter::refreshHostInfoData(const Value& record) {
  SeatModePresenter::refreshHostInfoData(record);
  if (!roundRuns()) m_logic->updateOperateBtnStatus();
}

void KXWolfRoomModeKillPresenter::receivePushEventIMData(int eventId, const Value& push) {
  // Copied before keepInStep clears m_asking, since the checks below must know whether a request
  // was open when the push came.
  const std::optional<bool> asking = m_asking;
  const bool isStage = eventId == StageChanged && push["phaseType"].whole() > 0;
  // Whoever comes back into a game speaks when a stage names him; the room's record doesn't know the night.
  const bool comesBack = isStage && asking.value_or(false) && gameStep(push["phaseType"]) != GameStep::GameOver;
  // Muted before takeSpeakers, so that a canSpeakList with his id opens the microphone again in
  // the same push.
  if (comesBack && m_seats.own()) m_seats.own()->mic_status = MuteSound;
  if (eventId == StageChanged || eventId == SpeakersChanged) takeSpeakers(push);
  if (eventId == StageChanged) keepInStep(int(push["phaseType"].whole()), int(push["countDown"].whole()));
  const bool isDelayed = eventId == DelayCardUsed && push["ec"].num() == 200;
  if (isDelayed) keepInStep(int(m_seats.step), int(push["countDown"].whole()));
  const bool isInStage = eventId == SpeakersChanged || isDelayed;
  if (asking && isInStage) requestStage(*asking);  // the answer on its way is older
  // Asks with false, as a player who was coming back has been muted above. Muting him a second
  // time on the answer would take away a right that this push gave him.
  if (asking && isStage) requestStage(false);      // here too, and few stages name who is spared
  m_controller->messageHandler(eventId, push);
  endOldMenu();
  // The answer, which would have done it, was lost or is older.
  if (isStage && std::exchange(m_mayMissStage, false)) m_logic->updateDayNightShow();
}

// Who may speak, and whom this user must not hear.
void KXWolfRoomModeKillPresenter::takeSpeakers(const Value& push) {
  // The muting list is read last, so an id in both lists ends with MuteSound. Who is in neither
  // keeps his status, and ids without a seat are skipped.
  for (const auto& [list, status] : {std::pair("canSpeakList", OpenSound), {"cannotSpeakList", MuteSound}}) {
    for (const Value& id : push[list].items()) {
      if (KXWolfRoomUserModel* player = userOf(id.text())) player->mic_status = status;
    }
  }
  std::vector<std::int64_t> silenced;
  if (gameStep(push["phaseType"]) != GameStep::GameOver) {
    for (const Value& uid : push["voiceBlackList"].items()) silenced.push_back(uid.whole());
  }
  if (room().running.sound) room().running.sound->updateLocalBlackList(std::move(silenced));
  refreshTalkButton();
  redraw();
}

// When the next stage does not come in time, this phone asks for it.
void KXWolfRoomModeKillPresenter::keepInStep(int phaseType, int countDown) {
  if (phaseType <= 0) return;
  m_record = {};
  m_question.restart();
  m_asking.reset();
  refreshTalkButton();
  m_stageTime.restart();
  // After GameOver no next stage is awaited. Otherwise a countDown of 30 asks after 40 seconds, 0
  // asks after 10, and -10 or less sets no timer.
  if (GameStep(phaseType) == GameStep::GameOver || countDown + StageSlack <= 0) return;
  // The answer comes back through keepInStep and sets the timer again, so the phone goes on asking
  // while the server stays in one stage, as long as the countDown allows a timer.
  room().page().after(countDown + StageSlack, m_stageTime, [this] { requestStage(false); });
}

// ---- Who sits

void KXWolfRoomModeKillPresenter::refreshUserSeatStatus(const UserId& kanuid, bool isOn, int flag, int seatId,
                                                        const Value& record) {
  if (flag == m_flag || flag == 0) {
    // The capture gives the closure its own kanuid and record, though both came by reference, so
    // the call can be repeated after this one has returned.
    m_record.changed([=, this] { refreshUserSeatStatus(kanuid, isOn, flag, seatId, record); });
    // Leaving works at any time. During a round nobody new is seated: a player already in the pool
    // is only marked Online, and anyone else is ignored.
    if (!isOn) {
      leaveSeat(kanuid);
    } else if (!roundRuns()) {
      m_seats.upSeatUpdate(record.copy().set("seatId", seatId));
    } else if (KXWolfRoomUserModel* player = userOf(kanuid)) {
      player->user_status = Online;
    }
    redraw();
    if (!roundRuns() && kanuid == m_seats.self) m_logic->updateOperateBtnStatus();
    m_logic->updateGameStartStatus();
  }
  room().events().post(RefreshMicStatus{});
}

void KXWolfRoomModeKillPresenter::changeSeatInfo(const UserId& kanuid, int from, int to) {
  m_record.changed([=, this] { changeSeatInfo(kanuid, from, to); });
  if (clearSeatFor(kanuid, from, to)) SeatModePresenter::changeSeatInfo(kanuid, from, to);
}

void KXWolfRoomModeKillPresenter::refreshUserMicStatus(const UserId& kanuid, int status, bool enteredAgain) {
  if (!enteredAgain) SeatModePresenter::refreshUserMicStatus(kanuid, status, enteredAgain);
}

void KXWolfRoomModeKillPresenter::headTapped(int seat) {
  if (const auto* player = m_seats.player(seat)) return openCard(*player);
  tapEmptySeat(seat);
}

bool KXWolfRoomModeKillPresenter::showsMenu(const KXWolfRoomModeKillPlayer& player) const {
  const RoomRoles& roles = room().store().roles;
  // The own seat and the room owner pass at once. Anyone else must lead the game from a seat or
  // run the room, and even then gets no menu on a player who runs the room himself.
  if (player.kanuid == m_seats.self || roles.checkIsRoomOwnerById()) return true;
  const bool isTempHost = m_seats.own() && m_seats.own()->leads;
  return (isTempHost || roles.runsRoom()) && !roles.runsRoom(player.kanuid);
}

std::vector<menuItem> KXWolfRoomModeKillPresenter::menuItems(const KXWolfRoomUserModel& player) const {
  std::vector items{menuItem::Item_SitOff};
  if (player.kanuid != m_seats.self && room().store().roles.runsRoom()) {
    items.push_back(player.mic_status == MuteSound ? menuItem::Item_MicOn : menuItem::Item_MicOff);
  }
  return items;
}

void KXWolfRoomModeKillPresenter::manage(menuItem chosen, const UserId& kanuid, int flag) {
  const KXWolfRoomApiManager& api = room().api();
  if (kanuid == m_seats.self) {
    api.call(op::micStop, {{"flag", flag}, {"reason", 1}});
  } else {
    SeatModePresenter::manage(chosen, kanuid, flag);
  }
  if (chosen == menuItem::Item_SitOff && m_seats.own() && m_seats.own()->leads) api.DDStatistic("newlangrensha007");
}

// ---- Who is heard

void KXWolfRoomModeKillPresenter::displayVoiceEffect(const std::map<std::int64_t, double>& volumes) {
  // Each seated player is set on every call, so the effect ends as soon as his uid is missing or
  // its volume is 0. With {7: 0.4} only uid 7 lights up.
  for (const KXWolfRoomModeKillPlayer* player : m_seats.players()) {
    const auto heard = volumes.find(player->uid);
    m_stage->seat(player->position)->updateSeatVoiceEffect(heard != volumes.end() && heard->second > 0);
  }
}

void KXWolfRoomModeKillPresenter::audioDidMute(bool mute, std::int64_t uid) {
  KXWolfRoomModeBasePresenter::audioDidMute(mute, uid);
  for (const KXWolfRoomModeKillPlayer* player : m_seats.players()) {
    if (mute && player->uid == uid) m_stage->seat(player->position)->updateSeatVoiceEffect(false);
  }
}

void KXWolfRoomModeKillPresenter::addTalkButton() {
  m_talk = services.gameControlView->add<ModelCommonBaseMediaTouchButton>(
      MediaButtonImages{.OpenSound = "talk", .CloseSound = "talk_pressed"});
  m_talk->bottom(AboveBottom + room().bridge().windowBottomMargin()).hidden();
  HostLabel& words = m_talk->add<HostLabel>().text("按住说话").font(15, Weight::Semibold).color(white());
  words.centerX(14).centerY().touchable(false);
  m_talk->listenerSoundClick([this](bool isPressed) { talk(isPressed); });
}

void KXWolfRoomModeKillPresenter::refreshTalkButton() {
  const KXWolfRoomModeKillPlayer* me = m_seats.own();
  const bool isUnknown = m_asking.value_or(false) && !roundRuns();  // whoever comes back may find a night
  const bool maySpeak = me && !isUnknown && (me->mic_status == OpenSound || me->mic_status == CloseSound);
  m_talk->hidden(!maySpeak);
  if (maySpeak) return;
  // The right may end in the middle of a press, so the button and m_isTalking are put back here
  // without waiting for a release. The sound part is updated last, when isTalking already answers
  // false.
  m_talk->setSoundImage(true);
  m_isTalking = false;
  if (room().running.sound) room().running.sound->own.update();
}

void KXWolfRoomModeKillPresenter::talk(bool isPressed) {
  KXWolfRoomModeKillPlayer* me = m_seats.own();
  if (isPressed && !me) return;  // who was taken off his seat meanwhile is still silenced when he lets go
  m_isTalking = isPressed;
  if (isPressed && m_seats.isSpeech()) {
    room().api().call(op::killGameSpeakRecord);
    me->stageSpeak = true;
  }
  if (!isPressed && me) audioDidMute(true, me->uid);
  if (room().running.sound) room().running.sound->own.update();
}

// ---- What the room may do

bool KXWolfRoomModeKillPresenter::getIsKilling() const { return roundRuns() && m_seats.myRole != RoleType::None; }

// The second number: 1 writes to all who play, 2 to the audience.
std::pair<int, int> KXWolfRoomModeKillPresenter::getSendTextPermission() const {
  constexpr int ToPlayers = 1, ToAudience = 2;
  const KXWolfRoomModeKillPlayer* me = m_seats.own();
  // A dead player whose microphone is open still writes to the players. Without a seat only the
  // host does so, and only while no round runs.
  const bool plays =
      me ? me->isAlive() || me->mic_status == OpenSound : !roundRuns() && room().store().roles.checkSelfIsHost();
  return {1, plays ? ToPlayers : ToAudience};
}

std::pair<bool, std::string> KXWolfRoomModeKillPresenter::getShowKeyBroadPermission() const {
  using enum GameStep;
  const KXWolfRoomModeKillPlayer* me = m_seats.own();
  if (!me || !roundRuns()) return {true, ""};
  const GameStep step = m_seats.step;
  const bool isVote = step == Note || step == ConfirmCampaign || step == CampaignVote;
  // At night the living may not type unless their microphone is open, while the dead may. The
  // voting steps above stop both.
  const bool sleeps = me->isAlive() && m_seats.inNight && me->mic_status != OpenSound;
  return isVote || sleeps ? std::pair(false, std::string("暂时无法发送文本消息")) : std::pair(true, std::string());
}

// Players write without decorations; at night wolves know each other by their colour.
Value KXWolfRoomModeKillPresenter::dealChatSpecailConfig(const UserId& kanuid) const {
  const KXWolfRoomModeKillPlayer* player = m_seats.getItemByKanuId(kanuid);
  if (!player || !roundRuns()) return {};
  // By day a wolf gets the same look as the others, so the colour does not give him away.
  const bool isWolf = m_seats.inNight && player->game.role == RoleType::wereWolf;
  return Value::map({{"message_bubble_border", isWolf ? killRole(RoleType::wereWolf).ground : ""},
                     {"message_bubble_diamond", ""},
                     {"color", "#FFFFFF"}});
}

}  // namespace kx::room
