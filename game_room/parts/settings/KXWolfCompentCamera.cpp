/*
 * Hands one request at a time to the host's album or camera; restarting the shared lifetime first
 * cuts off the pick that still waits.
 */
#include "game_room/parts/settings/KXWolfCompentCamera.h"

#include <utility>

#include "game_room/core/RoomContext.h"
#include "platform/Host.h"
#include "platform/services/HostCamera.h"

namespace kx::room {

void KXWolfCompentCamera::openAlbum(Picked picked) {
  m_pick.restart();
  const auto& open = m_room.host().camera.openAlbum;
  // On a host that has no album, the older pick has ended all the same.
  if (!open) return;
  open(m_pick, [this, picked = std::move(picked)](const std::string& file) {
    const Picked receiver = picked;  // the pick ends with its life
    m_pick.restart();
    receiver(file);
  });
}

void KXWolfCompentCamera::openCamera(Picked picked) {
  m_pick.restart();
  if (const auto& open = m_room.host().camera.openCamera) open(m_pick, std::move(picked));
}

}  // namespace kx::room
