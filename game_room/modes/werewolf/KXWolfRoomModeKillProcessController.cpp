/*
 * Filters the game's events, hands them to the logic and then announces them with toasts, sounds
 * and chat lines. A refused action ends in a toast; a stage counts only if its msgId is above the
 * last one, and a player's choice only if its order is. The logic usually comes before speak, so
 * judge sees the pool after the change.
 */
#include "game_room/modes/werewolf/KXWolfRoomModeKillProcessController.h"

#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/modes/werewolf/KXWolfRoomModeKillDefine.h"
#include "game_room/modes/werewolf/KXWolfRoomModeKillGameLogicPresenter.h"
#include "game_room/parts/chat/KXWolfRoomComponentChatViewPresenter.h"

namespace kx::room {
namespace {

using Logic = KXWolfRoomModeKillGameLogicPresenter;

constexpr int Success = 200;
constexpr double LeavingSeconds = 0.2;

// An event without a row here, such as SpeakersChanged, reaches no logic method but is still given
// to speak.
constexpr struct {
  int event;
  void (Logic::*tell)(const Value& push);
} handlers[] = {
    {StageChanged, &Logic::stageChanged},       {PlayerActed, &Logic::playerActed},
    {WolvesAgreed, &Logic::wolvesAgreed},       {VoteCounted, &Logic::voteCounted},
    {SheriffElected, &Logic::sheriffElected},   {RoleGrabbed, &Logic::roleGrabbed},
    {DelayCardUsed, &Logic::delayCardUsed},     {ReadyChanged, &Logic::readyChanged},
    {TempHostChanged, &Logic::tempHostChanged}, {PlayersLeft, &Logic::playersLeft},
    {FirstKillVoid, &Logic::firstKillVoid},
};

bool mayFail(int eventId) { return eventId == PlayerActed || eventId == RoleGrabbed || eventId == DelayCardUsed; }

}  // namespace

KXWolfRoomModeKillProcessController::KXWolfRoomModeKillProcessController(RoomContext& room,
                                                                         const KXWolfRoomModeKillDataPool& game,
                                                                         Logic& logic)
    : m_room(room), m_game(game), m_logic(logic), m_cues(room) {
  m_cues.fetch();
}

void KXWolfRoomModeKillProcessController::takeCountOf(const Value& stage) {
  // A lower number means that the server counts anew. With 57 taken and 3 in the answer, the count
  // falls to 0 and 3 passes; an answer with 57 again is dropped as already shown.
  if (stage["msgId"].whole() < m_currentMsgId) m_currentMsgId = 0;
}

void KXWolfRoomModeKillProcessController::messageHandler(int eventId, const Value& push) {
  if (mayFail(eventId) && push["ec"].num() != Success) return m_room.toast(push["em"].text("操作异常"), 2);
  if (eventId == StageChanged) {
    // The numbers of choices start over with a stage; an old 4 would make the first choice of the
    // new one look stale.
    m_orders.clear();
    if (push["msgId"].whole() <= m_currentMsgId) return;
    // That no game runs may be heard just before the push that ended it: the result is still to come.
    if (push["phaseType"].whole(1) > 0) m_currentMsgId = push["msgId"].whole();
    if (!push.has("phaseType")) return;
  }
  if (!isStale(eventId, push)) tellLogic(eventId, push);
  speak(eventId, push);
}

// Each choice of a player bears a higher number than his last one.
bool KXWolfRoomModeKillProcessController::isStale(int eventId, const Value& push) {
  if (eventId != PlayerActed) return false;
  const auto [last, isFirst] = m_orders.try_emplace(push["kanuid"].text(), push["order"].whole());
  if (isFirst) return false;
  // Orders 2, 1, 3 from one player: 2 is noted, 1 is dropped, 3 is taken. A repeated 3 is dropped
  // too.
  if (push["order"].whole() <= last->second) return true;
  last->second = push["order"].whole();
  return false;
}

void KXWolfRoomModeKillProcessController::tellLogic(int eventId, const Value& push) {
  for (const auto& [event, tell] : handlers) {
    if (event != eventId) continue;
    if (eventId != PlayersLeft) return (m_logic.*tell)(push);
    // Leaving reaches the logic 0.2 seconds late, so speak runs first, before the logic has
    // changed the pool. The push is captured by value because it must outlast this call.
    return m_room.page().after(LeavingSeconds, m_life, [this, push] { m_logic.playersLeft(push); });
  }
}

void KXWolfRoomModeKillProcessController::speak(int eventId, const Value& push) {
  const auto cut = [this](int length, std::string_view name) { return m_room.bridge().substringToIndex(length, name); };
  const Judgement said = judge(eventId, push, m_game, cut);
  m_room.toast(said.toast, 2);
  for (const Cue& cue : said.cues) m_cues.play(cue);
  // Without a chat the lines are lost, while the toast and the sounds have already gone out.
  if (!m_chat) return;
  for (const ChatLinePtr& line : said.lines) m_chat->insertOneMessage(line);
}

}  // namespace kx::room
