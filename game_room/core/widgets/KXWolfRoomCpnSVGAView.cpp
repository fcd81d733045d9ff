/*
 * Wraps a single player that is made once and used again for each show. m_isShowing guards the
 * cycle: show() sets it, stopping or dismissing clears it, and the player's end comes back through
 * the handler set in the constructor. fillSvga() stands apart and hands a list of replacements to
 * any player.
 */
#include "game_room/core/widgets/KXWolfRoomCpnSVGAView.h"

#include <utility>

#include "foundation/text/colorText.h"
#include "game_room/core/RoomContext.h"

namespace kx::room {

KXWolfRoomCpnSVGAView::KXWolfRoomCpnSVGAView(RoomContext& room, HostView& parent, Size size, Time time)
    : m_parent(parent), m_player(makeRef<HostSvgaPlayer>(room.page())) {
  m_player->size(size.width, size.height).center();
  m_player->loops(time == Once ? 1 : HostSvgaPlayer::Forever).keepLastFrame().onFinished(m_life, [this, time](bool ok) {
    // Dismissing comes before the handler, so that the handler finds isShowing() false and may
    // call show() again. An endless animation that the owner has given a number of loops keeps its
    // last frame and still counts as showing.
    if (time == Once || !ok) dismiss();
    // The copy keeps the handler alive while it runs, even if it sets another one through onEnd().
    if (const auto end = m_onEnd) end();
  });
}

void KXWolfRoomCpnSVGAView::show(std::string_view url) {
  if (std::exchange(m_isShowing, true)) return;
  // A player that was stopped, or placed by the owner, still has a parent and is left there; only
  // a detached one is inserted.
  if (!m_player->parent()) m_parent->insert(Ref<HostView>(*m_player));
  m_player->play(url);
}

void KXWolfRoomCpnSVGAView::stopSvgaAnimation() {
  if (std::exchange(m_isShowing, false)) m_player->stop();
}

void KXWolfRoomCpnSVGAView::dismiss() {
  if (!m_isShowing) return;
  stopSvgaAnimation();
  m_player->removeFromParent();
}

void fillSvga(HostSvgaPlayer& player, const Value& params) {
  for (const Value& entry : params.items()) {
    const std::string key = entry["key"].text();
    // Entries of any other type are skipped.
    if (entry["type"].num() == 1) {
      player.textKey({.key = key,
                      .text = entry["text"].text(),
                      .size = entry["textSize"].num(18),
                      .color = colorText(entry["textColor"].text(), white()),
                      .bold = entry["isBold"].flag()});
    } else if (entry["type"].num() == 2) {
      player.imageKey({.key = key,
                       .address = entry["imageUrl"].text(),
                       .circle = entry["isCircle"].flag(),
                       .radius = entry["radius"].num()});
    }
  }
}

}  // namespace kx::room
