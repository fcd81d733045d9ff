/*
 * Turns the server's pushes and the changes of seats into stages of one game. The data pool is
 * updated first, then fire enters the stage in the stage machine, whose three listeners redraw the
 * middle of the table, redraw the seats and mark the turning point with cards and animations. They
 * read the pool, so it has to be up to date before a stage is entered. The vote count and the end
 * of the game do not enter a stage here: they go straight to the dialogs, the latter also to the
 * middle of the table.
 */
#include "game_room/modes/undercover/KXRoomSpyGamePresenter.h"

#include "foundation/files/FilePreLoadUtil.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/state/RoomInfo.h"
#include "game_room/modes/undercover/KXRoomSpyViewPresenter.h"
#include "game_room/modes/undercover/SpyBoard.h"
#include "platform/views/HostLabel.h"

namespace kx::room {
namespace {

constexpr std::string_view Sound = "spy.mp3", Project = "SPYAudio";
constexpr double SoundDelay = 0.1, OutcomeTime = 3;

std::string speakerOf(const Value& info) { return std::to_string(asInt(info["currentVoiceSeatId"])); }

}  // namespace

// The header declares m_life last, so it is destroyed first, before the dialogs, the control and
// the effect that the callbacks bound to it use.
KXRoomSpyGamePresenter::KXRoomSpyGamePresenter(RoomContext& room, HostView& board, KXWolfRoomModeSpyDataPool& game,
                                               KXRoomSpyViewPresenter& seats)
    : m_room(room), m_game(game), m_seats(seats), m_control(room, board, game), m_dialogs(room, game) {
  m_stages.onEnter(m_life, [this](const StageChange& change) { m_control.stageEntered(change); });
  m_stages.onEnter(m_life, [this](const StageChange& change) { m_seats.stageEntered(change); });
  m_stages.onEnter(m_life, [this](const StageChange& change) { mark(change); });
  // Loaded ahead under the same Project that playSound later looks it up with; nothing waits for
  // the result.
  room.files().preload(
      room.resource(Sound), m_life, [](bool) {}, Project);
}

KXRoomSpyGamePresenter::~KXRoomSpyGamePresenter() = default;

// ---- News

void KXRoomSpyGamePresenter::initGameData(const Value& data) {
  // Absent data leave a stage that is already known as it is, so a failed answer does not throw a
  // running game back to Ready.
  if (!data && m_stages.stage() != StageChange::None) return;
  // The seats are cleaned here because fire, given no info, would do so only after a GameResult.
  if (data.empty()) return m_game.cleanSeatInfos(), fire(SpyStage::Ready);
  enter(data);
}

void KXRoomSpyGamePresenter::receivePushEventIMData(int eventId, const Value& push) {
  switch (eventId) {
    case ReadyChanged:
      // A seat without a player changes nothing in the pool, yet Ready is still fired and the
      // table redrawn.
      if (KXSpyGamePlayer* player = m_game.player(asInt(push["seat"])))
        player->readyStatus = asInt(push["readyStatus"]);
      return fire(SpyStage::Ready);
    case TempHostChanged:
      // The pool learns of the new leader before Ready is fired, so the listeners already draw him
      // as leading. The own user may have no seat, hence the null check before the card.
      m_game.updateTempHost(asInt(push["tempHostId"]));
      fire(SpyStage::Ready);
      if (m_game.own() && m_game.own()->leads) m_dialogs.showTempRoomOwner();
      return;
    case StageChanged: return enter(push);
    case VoteCounted: return m_dialogs.showVoteResultDialog(push);
    case GameOver: return finish(push);
  }
}

void KXRoomSpyGamePresenter::seatsChanged() {
  // Outside the ready stage a change of seats must not fire Ready, as that would end the running
  // stage on the board.
  if (isReadyStage()) fire(SpyStage::Ready);
}

void KXRoomSpyGamePresenter::enter(const Value& data) {
  // The seats are taken over even if the stage turns out to be unknown and nothing is fired.
  m_game.updateSeatInfos(data["seatInfos"]);
  if (const auto stage = enteredStage(data)) fire(*stage, data);
}

void KXRoomSpyGamePresenter::fire(SpyStage stage, const Value& info) {
  // Nobody is drawn as out of the next game.
  const bool isOver = m_stages.stage() == int(SpyStage::GameResult) || !info.empty();
  // A bare Ready, as after somebody's readiness has changed, keeps the seat data unless it follows
  // a GameResult. A Ready that carries data cleans them in any case. This comes before enter,
  // whose listeners draw from the pool.
  if (stage == SpyStage::Ready && isOver) m_game.cleanSeatInfos();
  m_stages.enter(int(stage), StageChange::Begun, info);
}

// ---- Turning points

void KXRoomSpyGamePresenter::mark(const StageChange& change) {
  // True for this one step only: a stage told twice has the same from and to and matches no pair
  // below.
  const auto leads = [&change](SpyStage from, SpyStage to) { return change.from == int(from) && change.to == int(to); };
  if (change.to != int(SpyStage::GuessWord)) m_dialogs.endGuess();  // the news of what came of it may be lost
  const bool isNew = change.from != change.to;                      // the phone may hear of a stage twice
  if (isNew && change.to == int(SpyStage::Start) && asInt(change.info["round"]) == 1) startGame(change.info);
  // A PK speech arrives here as Speak, so it too opens with the round card when it follows a
  // VotingResult.
  if (leads(SpyStage::VotingResult, SpyStage::Speak)) startRound(change.info);
  if (leads(SpyStage::Speak, SpyStage::Voting)) play("spy_vote", "开始投票", [] {});
  // Not tied to isNew: a repeated GuessWord gets through, and the dialog leaves an open input as
  // it is.
  if (change.to == int(SpyStage::GuessWord) && m_game.own() && m_game.own()->game.roleType == Undercover)
    m_dialogs.showGuessWordInputDialog(change.info);
}

void KXRoomSpyGamePresenter::startGame(const Value& info) {
  // The info is captured by value because the callback is handed to the effect and outlives this
  // call. Without a word for the own user no card is shown.
  play("spy_start", "游戏开始", [this, info] {
    const std::string word = ownWord(info, m_game.self).value_or("");
    if (!word.empty()) m_dialogs.showSendWordDialog(word, speakerOf(info) + "号玩家发言");
  });
}

void KXRoomSpyGamePresenter::startRound(const Value& info) {
  // With currentVoiceSeatId 3 this reads "从3号玩家开始发言"; the second line is added when the own user
  // is the one to speak.
  std::string text = "从" + speakerOf(info) + "号玩家开始发言";
  if (isTurnSelfSpeak(info, m_game)) text += "\n请描述你的词条";
  m_dialogs.showNewStartDialog(roundTitle(asInt(info["round"])), text);
}

// The words stand on the animation, and are there without it too.
void KXRoomSpyGamePresenter::play(std::string_view movie, std::string_view words, std::function<void()> then) {
  HostView& layer = m_room.layers().getLayerView(LAYER::HIGH_LEVEL);
  // The assignment drops the effect before it, so one animation is held at a time.
  m_effect = std::make_unique<StageEffect>(
      m_room, layer, StageEffect::Look{movie, StageEffect::covering(m_room), black(0.5)}, std::move(then));
  m_effect->view().add<HostLabel>().text(words).font(34, Weight::Bold).color(white()).center();
}

// ---- The end

void KXRoomSpyGamePresenter::finish(const Value& result) {
  enum Guess : int { None = 0, Failed = 1 };
  // The result is copied, since after a guess this runs 3 seconds later.
  const auto show = [this, result] {
    m_room.page().after(SoundDelay, m_life, [this] { playSound(); });
    m_dialogs.showResultDialog(result);
  };
  m_control.gameOver(result);
  m_dialogs.endGuess();
  const int guess = asInt(result["guessStatus"]);
  // Without a guess the result follows at once. With guessStatus 1 the card says "猜词失败", with any
  // other value "猜词成功"; the result opens after 3 seconds and its sound is due 0.1 seconds later.
  if (guess == None) return show();
  m_dialogs.showGuessWordResultDialog(guess == Failed ? "猜词失败" : "猜词成功");
  m_room.page().after(OutcomeTime, m_life, show);
}

void KXRoomSpyGamePresenter::playSound() {
  if (m_room.running.sound)
    m_room.running.sound->playSound(m_room.files().absolutePathOf(m_room.resource(Sound), Project), false, true);
}

}  // namespace kx::room
