/*
 * Collects number changes for a tenth of a second, then draws the latest one and runs a two-step
 * scaling. refreshNum() only stores and schedules; draw() does the visible work.
 */
#include "game_room/core/widgets/KXWolfRoomCpnNumEffectView.h"

#include <algorithm>
#include <string>
#include <utility>

#include "game_room/core/RoomContext.h"

namespace kx::room {
namespace {

constexpr int Most = 999, Beats = 2;
constexpr double Delay = 0.1;

}  // namespace

KXWolfRoomCpnNumEffectView::KXWolfRoomCpnNumEffectView(RoomContext& room) : m_room(room) {
  font(22, Weight::Bold).height(18).gradientText({{255, 240, 120}, {255, 150, 40}});
}

void KXWolfRoomCpnNumEffectView::refreshNum(int number) {
  m_number = number;
  // Only the first call of a burst starts the delay. 3, 4 and 5 in quick succession are drawn
  // once, as ×5.
  if (!std::exchange(m_isWaiting, true)) m_room.page().after(Delay, m_life, [this] { draw(); });
}

void KXWolfRoomCpnNumEffectView::draw() {
  m_isWaiting = false;
  // 999 becomes ×999, while 1200 becomes ×999+.
  const std::string digits = std::to_string(std::min(m_number, Most)), rest = m_number > Most ? "+" : "";
  text(m_number > 0 ? "×" + digits + rest : "");
  if (m_number < Beats) return;
  // The second step, from 1.3 back to 1, follows only if the first ran to its end, so a broken-off
  // beat doesn't start another movement.
  const auto settle = [this](bool ran) {
    if (ran) m_room.page().animate(*this).scale(1.3, 1).seconds(0.06).after(0.01).start();
  };
  m_room.page().animate(*this).scale(0.5, 1.3).seconds(0.12).onEnd(m_life, settle).start();
}

}  // namespace kx::room
