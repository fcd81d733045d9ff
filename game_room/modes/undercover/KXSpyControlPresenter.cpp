/*
 * Runs the middle of the table: the panel with its texts and clock, and the two buttons below.
 * boardOf decides what a stage shows, and this class hands the parts to the views. A tap on the
 * button comes back with its style, which picks the server call or a toast. One countdown feeds
 * the clock, and the lifetime m_life guards the delayed hiding of it.
 */
#include "game_room/modes/undercover/KXSpyControlPresenter.h"

#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/ModeRows.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/modes/undercover/SpyBoard.h"

namespace kx::room {

KXSpyControlPresenter::KXSpyControlPresenter(RoomContext& room, HostView& board, const KXWolfRoomModeSpyDataPool& game)
    : m_room(room), m_game(game), m_link(board), m_control(room.page(), board), m_countdown(room.page()) {
  m_control.setControlBtnCallBack([this](KXSpyControlButtonStyle style) { dealControlAction(style); });
  m_control.setLocalSpeakCallBack([this] {
    if (m_room.running.sound) m_room.running.sound->own.update();
  });
  m_control.hideControlButtons(true);
}

void KXSpyControlPresenter::stageEntered(const StageChange& change) {
  const SpyBoard board = boardOf(change, m_game);
  // Title and text are read together: a board that sets a title must set a text as well.
  if (board.title) m_link.updateLinkPanel(*board.title, *board.text);
  if (board.roles) m_link.updateRolePanel(board.roles->civilians, board.roles->undercover);
  if (board.word) m_link.updateWord(*board.word);
  // Missing texts leave the panel as it was, but missing seconds stop the clock, so no stage
  // inherits the time of the one before.
  if (board.seconds) {
    countDown(*board.seconds);
  } else {
    stopCountdown();
  }
  // A turn to speak ends what was said before it; who gets ready meanwhile interrupts nobody.
  if (!board.button || change.from != change.to) m_control.hideControlButtons(true);
  // Without a button the whole group was hidden just above, and the talk button with it.
  if (!board.button) return;
  m_control.updateControlButton(*board.button);
  m_control.hideControlButtons(false);
}

void KXSpyControlPresenter::gameOver(const Value& result) {
  // A result without a winner text leaves the panel unchanged.
  if (const std::string winner = winnerText(result); !winner.empty()) m_link.updateLinkPanel("游戏结束", winner);
}

void KXSpyControlPresenter::countDown(int seconds) {
  // Drops the hiding still pending from an earlier countdown, which would otherwise take away the
  // new time up to a second after its start.
  m_life.restart();
  m_countdown.start(seconds, [this](int left) {
    m_link.showTime(left);
    // The zero stays visible for one second before the clock goes.
    if (left == 0) m_room.page().after(1, m_life, [this] { m_link.hideTime(); });
  });
}

void KXSpyControlPresenter::stopCountdown() {
  m_life.restart();
  m_countdown.stop();
  m_link.hideTime();
}

void KXSpyControlPresenter::dealControlAction(KXSpyControlButtonStyle style) {
  // An onlooker has no seat to send, so his taps do nothing.
  if (!m_game.own()) return;
  const KXWolfRoomApiManager& api = m_room.api();
  const Value seat = m_game.own()->position;
  switch (style) {
    case KXSpyControlButtonStyle::Ready: return api.call(op::gameReady, {{"seatid", seat}});
    case KXSpyControlButtonStyle::CancelReady: return api.call(op::gameReadyCancel, {{"seatid", seat}});
    case KXSpyControlButtonStyle::HostStart: return api.call(op::spyGameStart);
    case KXSpyControlButtonStyle::Skip: return api.call(op::skipSpeak);
    case KXSpyControlButtonStyle::HostCantStart: return m_room.page().toast("玩家少于4人或未准备，无法开始游戏哦～");
  }
}

}  // namespace kx::room
