/*
 * Plays an animation in a parent view that holds the player only between show() and dismiss(). One
 * flag, m_isShowing, makes repeated calls of either do nothing. A finished run dismisses itself
 * before it tells the listener, and fillSvga puts texts and pictures into a player by key.
 */
#include "game_room/widgets/KXWolfRoomCpnSVGAView.h"

#include "game_room/RoomContext.h"
#include "foundation/text/colorText.h"

namespace kx::room {

KXWolfRoomCpnSVGAView::KXWolfRoomCpnSVGAView(RoomContext& room, HostView& parent, Size size, Time time)
    : m_parent(parent), m_player(makeRef<HostSvgaPlayer>(room.page())), m_time(time) {
  m_player->size(size.width, size.height).center();
  m_player->loops(time == Once ? 1 : HostSvgaPlayer::Forever).onFinished(m_life, [this](bool) {
    dismiss();
    // The flag is already cleared here, so the listener can call show() again. It runs from a
    // copy, which outlives a change of m_onEnd.
    if (const auto end = m_onEnd) end();
  });
}

void KXWolfRoomCpnSVGAView::show(std::string_view url) {
  if (m_isShowing) return;
  m_isShowing = true;
  m_parent->insert(Ref<HostView>(*m_player));
  m_player->play(url);
}

void KXWolfRoomCpnSVGAView::dismiss() {
  if (!std::exchange(m_isShowing, false)) return;
  m_player->stop();
  m_player->removeFromParent();
}

void fillSvga(HostSvgaPlayer& player, const Value& params) {
  // Entries of a type other than 1 or 2 are skipped.
  for (const Value& entry : params.items()) {
    const std::string key = entry["key"].text();
    if (entry["type"].num() == 1) {
      player.textKey({.key = key,
                      .text = entry["text"].text(),
                      .size = entry["textSize"].num(18),
                      .color = colorText(entry["textColor"].text("#FFFFFF")),
                      .bold = entry["isBold"].flag()});
    } else if (entry["type"].num() == 2) {
      player.imageKey({.key = key, .address = entry["imageUrl"].text(), .circle = entry["isCircle"].flag(), .radius = entry["radius"].num()});
    }
  }
}

}  // namespace kx::room
