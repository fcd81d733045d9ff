/*
 * Runs the werewolf game on this phone: what the server reports changes the data pool and then the
 * board and its cards, and what the player taps goes out as commands through `send` or as requests
 * to the room's API. `stageChanged` is the trunk: its `takeStage` wipes what the last stage
 * offered, then the handler of the new step offers targets, votes or buttons anew. Between stages,
 * `playerActed` takes in what somebody has done. `m_targets`, `m_order` and `m_isMuted` last for
 * one stage, so nothing may be offered before `takeStage` has run.
 */
#include "game_room/modes/werewolf/KXWolfRoomModeKillGameLogicPresenter.h"

#include <algorithm>
#include <utility>

#include "foundation/events/EventBus.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/ModeRows.h"
#include "game_room/core/events/ChannelEvents.h"
#include "game_room/core/events/ChatEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/modes/ModeServices.h"
#include "game_room/modes/werewolf/KXWolfRoomModeKillAlertPresenter.h"
#include "game_room/modes/werewolf/KXWolfRoomModeKillBaseMainUI.h"
#include "game_room/parts/dock/chatKeyboard.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/views/HostAlert.h"

namespace kx::room {
namespace {

constexpr int LateSeconds = 4;
// How long the same card stays barred once it was let through.
constexpr double CardRest = 3;
constexpr Color VoteColor{255, 137, 43}, BadgeColor{224, 164, 40}, RescueColor{38, 176, 122};

// Of a witch's target
enum Potion : int { MayPoison = 1, MayRescue = 2 };

}  // namespace

// Words for the stage on the board. Steps without a line of their own, and a badge whose owner
// isn't known, end at the day: day 2 with inNight 1 gives "第2天 黑夜".
std::string stageText(const Value& message, int sheriffSeat) {
  const auto mark = [](int seat) { return "[" + std::to_string(seat) + "]"; };
  const int speaker = asInt(message["speakSeatId"]);
  switch (gameStep(message["phaseType"])) {
    case GameStep::StartGame:
    case GameStep::GetRole: return "游戏开始";
    case GameStep::RobRole: return "抢身份";
    case GameStep::Speak:
    case GameStep::CampaignSpeak: return "现在由" + mark(speaker) + "发言";
    case GameStep::ConfirmCampaign: return "你是否参与警长竞选?";
    case GameStep::CampaignVote: return "开始竞选警长投票";
    case GameStep::TransferBadge:
      // The speaker goes before the sheriff: with speaker 0 and sheriff 3 the line begins with
      // [3].
      if (speaker > 0 || sheriffSeat > 0) return mark(speaker > 0 ? speaker : sheriffSeat) + "死亡并移交警徽";
      break;
    default: break;
  }
  return "第" + std::to_string(asInt(message["day"])) + "天 " + (message["inNight"].num() == 1 ? "黑夜" : "白天");
}

KXWolfRoomModeKillGameLogicPresenter::KXWolfRoomModeKillGameLogicPresenter(const ModeServices& services,
                                                                           KXWolfRoomModeKillDataPool& game,
                                                                           KXWolfRoomModeKillBaseMainUI& board,
                                                                           KXWolfRoomModeKillAlertPresenter& alerts)
    : m_services(services), m_game(game), m_board(board), m_alerts(alerts), m_delay(services.room.page()) {}
KXWolfRoomModeKillGameLogicPresenter::~KXWolfRoomModeKillGameLogicPresenter() = default;

void KXWolfRoomModeKillGameLogicPresenter::redraw() { m_board.updateUI(); }

bool KXWolfRoomModeKillGameLogicPresenter::isMe(const Value& event) const {
  return sameId(event["kanuid"], m_game.self);
}

// ---- Stages

void KXWolfRoomModeKillGameLogicPresenter::stageChanged(const Value& message) {
  using enum GameStep;
  // Read from the message and used to the end: on GameOver the pool's own step is already None
  // after `takeStage`, and the switch would miss it.
  const GameStep next = gameStep(message["phaseType"]);
  // Has to precede `takeStage`: the pool replaces the votes only if the message lists some, so
  // clearing later would wipe new ones and not clearing would keep old ones.
  if (next == Skill || next == Day) clearWolfVotes();  // the stage names those that count in it
  if (next != RobRole) m_alerts.closeRobRoleCard();    // one that came without its seconds would stay all night
  takeStage(message);
  const auto tellSituation = [this](Card card, Situation situation) {
    if (mayOpen(card)) m_alerts.show(AlertType::situate, int(situation));
  };
  switch (next) {
    case StartGame: return startGame(message);
    case RobRole: return offerRoles(message);
    case GetRole: return tellRole(message);
    case Night:
    case Day: return updateDayNightShow();
    case Skill: return offerSkill(message);
    case NoticeDead: return noticeDead(message);
    case Speak:
    case LastWords: return speak(message);
    case Note:
      offerVotes(message["voteSelectedSeatId"], false);
      return tellSituation(Card::Note, Situation::VotingStarts);
    case ConfirmCampaign:
      // Only Undecided, which is -1, gets the question. A state that the server left out counts as
      // 0 here and asks nothing.
      if (m_game.own() && m_game.own()->game.campaignState.value_or(0) < 0) showStep(StepState::AnswerCampaign);
      return tellSituation(Card::Captain, Situation::CampaignStarts);
    case CampaignSpeak: return campaignSpeech(message);
    case CampaignVote:
      offerVotes(message["voteSelectedSeatId"], true);
      return tellSituation(Card::CaptainVote, Situation::VotingStarts);
    case TransferBadge: return offerBadge(message);
    case GameOver: return gameOver(message);
    default: return;
  }
}

void KXWolfRoomModeKillGameLogicPresenter::takeStage(const Value& message) {
  // Night and role as the last stage had them. Like the start time compared below, they must be
  // read before the pool takes the message and overwrites them.
  const bool wasWithPack = m_game.inNight && m_game.isLivingWolf();
  // The stage that began the game may have been lost.
  if (message["gameStartTime"].num() > m_game.gameStartTime.num()) clearRoles();
  m_game.takeStage(message);
  if (wasWithPack && !m_game.inNight) closeKeyboard(m_services.room);  // all would read what is meant for the pack
  m_services.room.store().setGameStage(int(m_game.step));
  m_board.stage().refreshStageInfo(stageText(message, m_game.sheriffSeat), m_game.countDown, m_game.step);
  if (const int count = message["roleConfig"].size()) m_board.stage().refreshRoleInfo(m_game.roles, count);
  m_board.refreshDelayCardInfo();
  hideOperations();
  // In these two speeches the step's own handler sets or hides the button, and an open question
  // about exploding may stay.
  if (m_game.step != GameStep::Speak && m_game.step != GameStep::CampaignSpeak) {
    m_board.stepButton().hide();
    m_question.reset();  // nobody explodes at another time
  }
  // A ring left from the last speech would otherwise go on counting into this stage.
  for (const auto& seat : m_board.seats()) seat->clearProgress();
  // Choices are numbered from 1 in every stage; `seatChosen` raises the number.
  m_order = 1;
  m_isMuted = false;
  m_targets = {};
  redraw();
  m_services.room.host().events.post(channel::KillStepChange);
}

// Whoever comes late to a stage sees no card of its beginning.
bool KXWolfRoomModeKillGameLogicPresenter::mayOpen(Card card) {
  // With a phaseTime of 60, a countDown of 56 still opens the card and 55 doesn't. A late call
  // returns before the insert and so bars nothing; one in time bars the same card until CardRest
  // has passed.
  if (m_game.phaseTime - m_game.countDown > LateSeconds || !m_shown.insert(card).second) return false;
  m_services.room.page().after(CardRest, m_life, [this, card] { m_shown.erase(card); });
  return true;
}

void KXWolfRoomModeKillGameLogicPresenter::clearRoles() {
  for (const auto& seat : m_board.seats()) seat->updateRoleIcon(RoleType::None);
}

void KXWolfRoomModeKillGameLogicPresenter::startGame(const Value& message) {
  updateFirstIconStatus(asInt(message["voidFirstDavoRureId"]));
  clearRoles();
  updateDayNightShow();  // else the seats keep the colours of the last game's roles
  m_services.room.events().ask(ClearChatData{});
}

void KXWolfRoomModeKillGameLogicPresenter::offerRoles(const Value& message) {
  // Cards are offered only to a player who has grabbed nothing yet, and only if there are roles to
  // grab.
  if (message["robbedRole"].num() == 0 && !message["robRoles"].empty()) m_alerts.show(AlertType::robrole, message);
}

void KXWolfRoomModeKillGameLogicPresenter::tellRole(const Value& message) {
  // A robbedRole other than 0 keeps the card shut, since `roleGrabbed` shows it to whoever wins
  // his role. Without this he would see it twice.
  if (m_game.myRole != RoleType::None && message["robbedRole"].num() == 0)
    m_alerts.show(AlertType::role, int(m_game.myRole));
}

void KXWolfRoomModeKillGameLogicPresenter::offerSkill(const Value& message) {
  // Set only now, because `takeStage` empties it. The list may come under either name, and the
  // first one wins. A message that says nothing of canReleaseSkill counts as allowing it.
  m_targets = message.has("targetSeatList") ? message["targetSeatList"] : message["targetSeats"];
  if (m_targets && message["canReleaseSkill"].num(1) != 0) offerTargets(0);
}

void KXWolfRoomModeKillGameLogicPresenter::noticeDead(const Value& message) {
  // The mark for the first night ends with the first news of the dead; 0 stands for no seat.
  updateFirstIconStatus(0);
  if (!mayOpen(Card::Dead)) return;
  const Value dead = message["dieSeatIds"];
  if (dead.empty()) return m_alerts.show(AlertType::situate, int(Situation::NobodyDied));
  m_alerts.show(AlertType::destiny, Value::map({{"seatId", dead}, {"type", int(Destiny::Dead)}}));
}

void KXWolfRoomModeKillGameLogicPresenter::speak(const Value& message) {
  const int speaker = asInt(message["speakSeatId"]);
  const bool isSpeech = m_game.step == GameStep::Speak;
  m_board.stepButton().hide();
  startSpeech(speaker);
  // A wolf who has the word himself gets PassMic and not Explode, as this returns first. The test
  // for above 0 matters because `mySeat` is 0 for somebody without a seat, and so may be the
  // speaker.
  if (speaker > 0 && speaker == m_game.mySeat()) return showStep(StepState::PassMic);
  // Only in ordinary speeches of the variant with a campaign. During last words the others are
  // left without a button.
  if (isSpeech && m_game.variant.buttons == KillVariant::WithCampaign && m_game.own() && m_game.isLivingWolf())
    showStep(StepState::Explode);
}

void KXWolfRoomModeKillGameLogicPresenter::campaignSpeech(const Value& message) {
  const int speaker = asInt(message["speakSeatId"]);
  const Player* me = m_game.own();
  if (me && me->isAlive()) {
    // True for Undecided, Declined and Withdrawn. A state that the server left out isn't taken for
    // quitting.
    const bool hasQuit = me->game.campaignState && !me->stands();
    showStep(speaker == me->position ? StepState::OwnCampaignSpeech : StepState::OtherCampaignSpeech, hasQuit);
  } else {
    m_board.stepButton().hide();
  }
  startSpeech(speaker);
}

void KXWolfRoomModeKillGameLogicPresenter::offerBadge(const Value& message) {
  const int speaker = asInt(message["speakSeatId"]);
  const Player* me = m_game.own();
  // The badge is passed on by a sheriff who is dead. Both his seat and his death are already up to
  // date, as `takeStage` has put them into the pool.
  const bool isSheriff = me && me->position == m_game.sheriffSeat && !me->isAlive();
  if (isSheriff) {
    for (const Player* player : m_game.players()) {
      if (player->isAlive()) m_board.seat(player->position)->updateBtnStatus("移交", BadgeColor);
    }
  }
  // Without a speaker only the sheriff gets a button. With one, the button goes to the speaker,
  // even if he isn't the sheriff and has no badge to pass.
  if (speaker <= 0) return isSheriff ? showStep(StepState::Badge) : void();
  startSpeech(speaker);
  if (speaker == m_game.mySeat()) showStep(StepState::BadgeSpeech, !isSheriff);
}

void KXWolfRoomModeKillGameLogicPresenter::gameOver(const Value& message) {
  // The pool has already set its step to None and the players' readiness back, so button and
  // colours come out as they are before a game.
  updateOperateBtnStatus();
  updateDayNightShow();
  m_game.myRole = RoleType::None;
  updateFirstIconStatus(0);
  for (const Player* player : m_game.players()) {
    if (player->game.role != RoleType::None) m_board.seat(player->position)->updateRoleIcon(player->game.role);
  }
  const int winner = asInt(message["winnerGroup"]);
  // Asked before `mayOpen`, which would otherwise bar the card for a result that shows none.
  if (winner != Wolves && winner != GoodMen) return;
  if (mayOpen(Card::Win))
    m_alerts.show(AlertType::result, Value::map({{"winnerGroup", winner}, {"seatInfos", message["seatInfos"]}}));
}

// ---- Whom the player may choose

void KXWolfRoomModeKillGameLogicPresenter::offerTargets(int except) {
  const KillRole& role = killRole(m_game.myRole);
  for (const Value& target : m_targets.items()) {
    const int seat = asInt(target["seatId"]), potion = asInt(target["type"]);
    // `except` is the seat that a wolf has just chosen; 0 leaves out nobody.
    if (!m_board.seat(seat) || seat == except) continue;
    // The witch's row in the role table has no skill text, because the wording depends on the
    // target: type 1 offers poison, 2 rescue, and another type nothing.
    if (m_game.myRole != RoleType::witch) {
      m_board.seat(seat)->updateBtnStatus(role.skill, role.color);
    } else if (potion == MayPoison || potion == MayRescue) {
      m_board.seat(seat)->updateBtnStatus(potion == MayPoison ? "毒杀" : "解救",
                                          potion == MayPoison ? role.color : RescueColor);
    }
  }
  showStep(StepState::GiveUp);
}

void KXWolfRoomModeKillGameLogicPresenter::offerVotes(const Value& voted, bool forSheriff) {
  // From 0 up the vote is already cast: 7 marks seat 7, while 0, the seat that giving up sends,
  // stands for nobody. Either way no new choice is offered.
  if (const int seat = asInt(voted, -1); seat >= 0) {
    if (m_board.seat(seat)) m_board.seat(seat)->updateVoteStatus(true);
    return;
  }
  const Player* me = m_game.own();
  // In the vote for sheriff Stands and Withdrawn, both above 0, have no vote. A missing state
  // counts as Stands and so bars too.
  if (!me || !me->isAlive() || (forSheriff && me->game.campaignState.value_or(Stands) > 0)) return;
  for (const Player* player : m_game.players()) {
    if (player->isAlive() && (!forSheriff || player->stands()))
      m_board.seat(player->position)->updateBtnStatus("投票", VoteColor);
  }
  showStep(StepState::GiveUp);
}

void KXWolfRoomModeKillGameLogicPresenter::hideOperations() {
  for (const auto& seat : m_board.seats()) {
    seat->updateBtnStatus("");
    seat->updateVoteStatus(false);
  }
}

// ---- What somebody has done

void KXWolfRoomModeKillGameLogicPresenter::playerActed(const Value& result) {
  const bool me = isMe(result);
  Player* player = m_game.getItemByKanuId(result["kanuid"].text());
  // Acts with a case of their own are settled here and return. The rest, such as poison, rescue,
  // votes and giving up, goes on to `wolfChose` or `acted`.
  switch (asInt(result["operate"])) {
    case BearRoars: return m_alerts.show(AlertType::situate, int(Situation::BearRoared));
    case BearIsSilent: return m_alerts.show(AlertType::situate, int(Situation::BearWasSilent));
    case Explode:
      // Written into the pool without waiting for the next stage, so that the redraw already finds
      // him dead and no longer a candidate.
      if (player) player->game.dieType = SelfExploded, player->game.campaignState = Undecided;
      if (me && result["operateState"].num() == 0) m_board.stepButton().hide();
      return redraw();
    case Withdraw:
      if (player) player->game.campaignState = Withdrawn;
      // The button keeps its state and learns only that he has quit.
      if (me) showStep(m_board.stepButton().state(), true);
      return redraw();
    case PassBadge:
      // Seat 0, as sent for a torn badge, leaves the table without a sheriff.
      m_game.sheriffSeat = asInt(result["seatId"]);
      hideOperations();
      if (me) showStep(StepState::BadgeSpeech, true);
      return redraw();
    case StandForSheriff:
      if (me) m_board.stepButton().hide();  // others are still asked
      return redraw();
    default: break;
  }
  // Only wolves in the skill stage may choose again; for others the first result ends the choice.
  if (m_game.step == GameStep::Skill && m_game.myRole == RoleType::wereWolf) return wolfChose(result, me);
  acted(result, me);
}

// A wolf may change his mind until all have agreed.
void KXWolfRoomModeKillGameLogicPresenter::wolfChose(const Value& result, bool me) {
  const int target = asInt(result["seatId"]);
  if (me) {
    hideOperations();
    // After his own choice the other targets are offered again, without the one he chose. Target 0
    // means that he gave up, which ends the offer.
    if (target > 0) {
      offerTargets(target);
    } else {
      m_board.stepButton().hide();
    }
  }
  if (roleType(result["operaterRole"]) == RoleType::wereWolf) moveWolfVote(asInt(result["operaterSeatId"]), target);
}

// A wolf has one vote, so it is erased everywhere before it is set. If wolf 3 goes from seat 5 to
// seat 7, he leaves the list of 5 and enters that of 7; target 0 only takes the vote back.
void KXWolfRoomModeKillGameLogicPresenter::moveWolfVote(int wolf, int target) {
  for (Player* player : m_game.players()) {
    std::erase(player->game.skillReleasers, wolf);
    if (player->position == target) player->game.skillReleasers.push_back(wolf);
    m_board.seat(player->position)->updateVoteView();
  }
}

void KXWolfRoomModeKillGameLogicPresenter::acted(const Value& result, bool me) {
  const int seat = asInt(result["seatId"]), group = asInt(result["group"]);
  // Only a result that names a group may change it, else what is known of the player would be
  // overwritten.
  if (Player* target = m_game.player(seat); target && result.has("group")) {
    target->game.group = group;
    m_board.seat(seat)->updateUI(*target);
  }
  if (me) {  // the others may still choose
    hideOperations();
    m_board.stepButton().hide();
    const bool isVote = m_game.step == GameStep::Note || m_game.step == GameStep::CampaignVote;
    // Has to follow `hideOperations`, which clears this mark on all seats.
    if (isVote && m_board.seat(seat)) m_board.seat(seat)->updateVoteStatus(true);
  }
  // Any other group, as in a result without one, shows the seer no card.
  if (m_game.myRole == RoleType::seer && (group == Wolves || group == GoodMen)) {
    m_alerts.show(AlertType::identity, Value::map({{"group", group}, {"seatId", seat}}));
  }
}

void KXWolfRoomModeKillGameLogicPresenter::wolvesAgreed(const Value&) {
  clearWolfVotes();
  updateFirstIconStatus(0);
}

void KXWolfRoomModeKillGameLogicPresenter::clearWolfVotes() {
  for (Player* player : m_game.players()) {
    player->game.skillReleasers.clear();
    m_board.seat(player->position)->updateVoteView();
  }
}

void KXWolfRoomModeKillGameLogicPresenter::voteCounted(const Value& result) {
  const int seat = asInt(result["voteKillId"]);
  // 0 means that nobody was voted out, and no card comes.
  if (seat)
    m_alerts.show(AlertType::destiny, Value::map({{"seatId", Value::list({seat})}, {"type", int(Destiny::VotedOut)}}));
}

void KXWolfRoomModeKillGameLogicPresenter::sheriffElected(const Value& result) {
  const int seat = asInt(result["sheriffSeatId"]);
  if (seat > 0) m_alerts.show(AlertType::identity, Value::map({{"group", SheriffCard}, {"seatId", seat}}));
}

void KXWolfRoomModeKillGameLogicPresenter::roleGrabbed(const Value& result) {
  // A reply that arrives after the grabbing must not replace the role that a later stage has
  // named.
  if (m_game.step != GameStep::RobRole || !isMe(result)) return;
  m_game.myRole = roleType(result["role"]);
  if (m_game.myRole == RoleType::None) return;
  m_alerts.closeRobRoleCard();
  m_services.room.toast("你抢到了 " + std::string(killRole(m_game.myRole).name), 2);
  m_alerts.show(AlertType::role, int(m_game.myRole));
}

// ---- Before the game

void KXWolfRoomModeKillGameLogicPresenter::readyChanged(const Value& result) {
  Player* player = m_game.player(asInt(result["seat"]));
  if (!player) return;
  player->readyStatus = asInt(result["readyStatus"]);
  m_board.seat(player->position)->updateUI(*player);
  // One player's readiness can change whether the game may start. The button keeps its state and
  // is only refreshed.
  updateGameStartStatus();
}

void KXWolfRoomModeKillGameLogicPresenter::tempHostChanged(const Value& result) {
  m_game.updateTempHost(asInt(result["tempHostId"]));
  // Who leads decides between Start and the ready buttons. While a game runs the button belongs to
  // the stage and is left alone.
  if (!m_game.isRunning()) updateOperateBtnStatus();
  redraw();
}

void KXWolfRoomModeKillGameLogicPresenter::playersLeft(const Value& result) {
  for (const Value& id : result["leaveKanuId"].items()) m_game.underSeatByKanuId(id.text());
  if (!m_game.isRunning()) updateOperateBtnStatus();
  redraw();
  m_services.room.events().post(RefreshMicStatus{});
}

void KXWolfRoomModeKillGameLogicPresenter::firstKillVoid(const Value& result) {
  // In a running game the stages look after this mark: `startGame` sets it and `noticeDead` takes
  // it away.
  if (!m_game.isRunning()) updateFirstIconStatus(asInt(result["voidFirstDavoRureId"]));
}

void KXWolfRoomModeKillGameLogicPresenter::updateFirstIconStatus(int seat) {
  // Sets the mark for one seat and removes it from the others in the same pass, so two players
  // never carry it at once.
  for (Player* player : m_game.players()) player->showFirstIcon = player->position == seat;
  redraw();
}

void KXWolfRoomModeKillGameLogicPresenter::updateOperateBtnStatus() {
  const Player* me = m_game.own();
  // Comes before the test for a seat: the host gets Start even when he doesn't sit and `me` is
  // null.
  if (m_services.room.store().roles.checkSelfIsHost() || (me && me->leads)) return showStep(StepState::Start);
  if (!me) return m_board.stepButton().hide();
  showStep(me->readyStatus == 1 ? StepState::CancelReady : StepState::GetReady);
}

void KXWolfRoomModeKillGameLogicPresenter::updateGameStartStatus() {
  m_board.stepButton().refresh(m_game.canStart(), m_isMuted);
}

void KXWolfRoomModeKillGameLogicPresenter::updateDayNightShow() {
  // Whether a game runs is asked first, because `inNight` may still hold the value of the last
  // one.
  m_board.updateDayNightShow(!m_game.isRunning() ? KillLook::Before : m_game.inNight ? KillLook::Night : KillLook::Day);
}

// ---- Speeches

void KXWolfRoomModeKillGameLogicPresenter::startSpeech(int seat) {
  // The ring takes both times from the pool, so they must be set before this call. It runs on the
  // seat of whoever speaks, but only the speaker's own phone acts when the quarter is over.
  if (m_board.seat(seat))
    m_board.seat(seat)->startProgress(m_game.countDown, m_game.phaseTime, [this, seat](int left) {
      if (seat == m_game.mySeat()) quarterGone(left);
    });
}

// Who says nothing for so long has nothing to say.
void KXWolfRoomModeKillGameLogicPresenter::quarterGone(int left) {
  m_game.countDown = left;
  // If he has spoken, the delay card is drawn again now that a quarter has passed. If not, the
  // empty choice below passes the word on, just as his own tap on PassMic would. In a speech of 60
  // seconds this comes at 45 left.
  if (m_game.own()->stageSpeak) return m_board.refreshDelayCardInfo();
  send(0);
}

void KXWolfRoomModeKillGameLogicPresenter::delayCardUsed(const Value& result) {
  // Both times go into the pool first, since `startSpeech` reads them there to start the ring
  // again.
  m_game.phaseTime = asInt(result["phaseTime"]);
  m_game.countDown = asInt(result["countDown"]);
  startSpeech(asInt(result["seatId"]));
  takeDelayCardAway();
  m_board.stage().refreshStageTime(m_game.countDown, m_game.step);
}

void KXWolfRoomModeKillGameLogicPresenter::useDelayCard() {
  if (m_game.delayCard["canPhaseDelay"].num() != 1) return;
  enum Payment : int { ByCard = 1, ByCoins = 2 };
  const auto orZero = [](const Value& number) { return number ? number : Value(0); };
  // A card is spent as long as there is one; with a cardNum of 0 the player pays with coins.
  const Value fields = Value::map({{"type", m_game.delayCard["cardNum"].num() > 0 ? ByCard : ByCoins},
                                   {"gameid", orZero(m_game.gameStartTime)},
                                   {"round", orZero(m_game.msgId)}});
  // `speech` names the stage in which the purchase was begun. If the reply comes during a later
  // one, the delay offered there must stay, so only `ended` hears of it.
  const auto pay = [this, fields, speech = m_game.msgId](const Sale::Ended& ended) {
    useGameCard(m_services.room, op::useDelayCard, fields, m_life.guard([this, speech, ended](const ApiReply& reply) {
      ended(reply);
      if (reply.ok && m_game.msgId == speech) takeDelayCardAway();
    }));
  };
  m_delay.buy({.pay = pay, .wish = m_game.msgId.text()});
}

// A speech is prolonged once.
void KXWolfRoomModeKillGameLogicPresenter::takeDelayCardAway() {
  // With 0 here `useDelayCard` returns at once, until the next stage brings its own delayCard.
  m_game.delayCard = m_game.delayCard.copy().set("canPhaseDelay", 0);
  m_board.refreshDelayCardInfo();
}

// ---- What the player does

void KXWolfRoomModeKillGameLogicPresenter::showStep(StepState state, bool hasQuit) {
  // Callers give only the state and whether he has quit. The rest is read at this moment, so the
  // pool must be changed before the call, not after it.
  m_board.stepButton().show({.state = state,
                             .step = m_game.step,
                             .isWolf = m_game.isLivingWolf(),
                             .hasQuit = hasQuit,
                             .canStart = m_game.canStart(),
                             .isMuted = m_isMuted});
}

// Seat 0 stands for nobody, as in giving up or passing the word. An operate of 0 is left out, so a
// plain choice carries only its seat.
void KXWolfRoomModeKillGameLogicPresenter::send(int seat, int operate) {
  Record command = Value::map({{"eventid", Command},
                               {"kanuid", m_game.self},
                               {"cid", m_services.room.store().getRoomId()},
                               {"operaterSeatId", m_game.mySeat()},
                               {"seatId", seat},
                               {"order", m_order}});
  if (operate) command.set("operate", operate);
  m_services.sendEvent(command);
}

void KXWolfRoomModeKillGameLogicPresenter::seatChosen(int seat) {
  int operate = 0;
  if (m_game.myRole == RoleType::witch) {
    operate = Poison;
    for (const Value& target : m_targets.items()) {
      // A target's type goes out unchanged as the operate, for the two count alike: a target with
      // seatId 4 and type 2 gives operate 2, which is Rescue.
      if (asInt(target["seatId"]) == seat) operate = asInt(target["type"]);
    }
  }
  // Comes last because in this stage the seat receives the badge, whatever the witch's branch has
  // put in before.
  if (m_game.step == GameStep::TransferBadge) operate = PassBadge;
  send(seat, operate);
  // Raised after sending: the first choice of a stage carries 1, and a wolf's change of mind 2.
  ++m_order;
  if (m_game.step == GameStep::Skill) m_services.room.api().DDStatistic(killRole(m_game.myRole).buttonId);
}

void KXWolfRoomModeKillGameLogicPresenter::stepChosen(int value) {
  const KXWolfRoomApiManager& api = m_services.room.api();
  const int seat = m_game.mySeat();
  // Meanwhile the game may have begun, and the player may have got up or lead the table.
  const auto thenReady = [this](bool ready) {
    return [this, ready](const ApiReply& reply) {
      if (!reply.ok || m_game.isRunning() || !m_game.own()) return;
      m_game.own()->readyStatus = ready;
      updateOperateBtnStatus();
    };
  };
  // `value` is a StepState or a StepChoice, so the numbers of the two must not overlap.
  switch (value) {
    case int(StepState::GetReady):
      // Seat 0 is no seat, and then no request goes out.
      if (seat) api.call(op::gameReady, {{"seatid", seat}}, m_life, thenReady(true));
      return;
    case int(StepState::CancelReady):
      if (seat) api.call(op::gameReadyCancel, {{"seatid", seat}}, m_life, thenReady(false));
      return;
    case int(StepState::Start):
      return api.call(op::gameStart, {}, m_life, [&api](const ApiReply& reply) {
        if (reply.ok) api.DDStatistic("newlangrensha001");
      });
    case int(StepState::GiveUp):
    case int(StepState::PassMic): return send(0);
    case StepChoice::ToggleMic: return toggleMicrophones();
    case StepChoice::Explode: return askToExplode();
    case StepChoice::Withdraw: return send(seat, Withdraw);
    case StepChoice::StandForSheriff: return send(seat, StandForSheriff);
    case StepChoice::TearBadge: return send(0, PassBadge);
    default: return;
  }
}

void KXWolfRoomModeKillGameLogicPresenter::toggleMicrophones() {
  constexpr int Open = 1, Closed = 3;
  // `m_isMuted` changes only once the request has succeeded, so a failed one leaves the button as
  // it was. `mutes` keeps the direction that was asked for at the tap.
  m_services.room.api().call(op::changePlayerMicStatus,
                             {{"seatid", m_game.mySeat()}, {"status", m_isMuted ? Open : Closed}}, m_life,
                             [this, mutes = !m_isMuted](const ApiReply& reply) {
                               if (!reply.ok) return;
                               m_isMuted = mutes;
                               updateGameStartStatus();
                             });
}

void KXWolfRoomModeKillGameLogicPresenter::askToExplode() {
  // Kept in a member so that `takeStage` can drop the question when the speeches end. Otherwise a
  // late yes would still send Explode in a stage where nobody may explode.
  m_question = std::make_unique<HostAlert>(m_services.room.page());
  m_question->title("提示").message("你确定要自爆吗").button("取消");
  m_question->button("", m_life, [this] { send(m_game.mySeat(), Explode); }).show();
}

}  // namespace kx::room
