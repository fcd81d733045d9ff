#include "game_room/core/media/OwnMedia.h"

#include <utility>

#include "foundation/events/EventBus.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/media/withPermission.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/MediaSettings.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/smallRoom.h"

namespace kx::room {

// In a small room only the game's seats count, whoever leads it.
OwnSeat ownSeat(const RoomContext& room) {
  const RoomRoles& roles = room.store().roles;
  const RunningMode* mode = room.running.mode;
  const SeatStatus game = mode ? mode->getInSeatStatus(room.store().self.getKanuId()) : SeatStatus{};
  OwnSeat seat;
  if (game.inSeat == 1 && !game.isAway)
    seat = {OwnSeat::InGame, game.mic, game.video, true, !mode->defaultAutoMicStyle()};
  const bool isHost = roles.checkSelfIsHost();
  if (isSmallRoom(room) || (!isHost && !roles.checkSelfIsGuest())) return seat;
  seat.kind = OwnSeat::Beside;
  seat.microphone = isHost ? roles.getHostInfoMicStatus() : roles.getGuestInfoMicStatus();
  return seat;
}

// ---- The decisions

OwnWishes followSeat(OwnWishes wishes, const OwnSeat& before, const OwnSeat& now) {
  if (now.kind == OwnSeat::None) return {};
  const bool isNew = now.kind != before.kind || now.hasButton != before.hasButton;
  const bool isOpen = now.microphone == OpenSound, hasChanged = now.microphone != before.microphone;
  if (isNew || (hasChanged && (!isOpen || now.kind == OwnSeat::Beside))) wishes.microphone = isOpen;
  const bool closesCamera = now.camera != before.camera && now.camera != OpenVideo;
  if (!before.isInGame || !now.isInGame || closesCamera) wishes.camera = false;
  return wishes;
}

OwnWishes decideOwnMedia(const OwnMediaFacts& facts) {
  const OwnSeat& seat = facts.seat;
  if (facts.isPaused || seat.kind == OwnSeat::None) return {};
  const bool speaks = seat.hasButton ? facts.isTalking : facts.wishes.microphone;
  return {speaks && seat.microphone != MuteSound, facts.wishes.camera && seat.camera != ForbidVideo};
}

// ---- What changes them

OwnMedia::OwnMedia(RoomContext& room, KXWolfRoomSoundManager& sound) : m_room(room), m_sound(sound) {
  room.events().on<RefreshMicStatus>(m_life, [this](const RefreshMicStatus&) { look(); });
}

void OwnMedia::follow() {
  const OwnSeat before = std::exchange(m_seat, ownSeat(m_room));
  if (m_left != m_seat) m_left.reset();
  if (m_left) m_seat = {};
  m_wishes = followSeat(m_wishes, before, m_seat);
  // A user who comes back to his seat finds the microphone as he left it.
  const bool comesBack = before.kind == OwnSeat::None && m_seat.kind == OwnSeat::InGame;
  if (comesBack && m_hasClosedMicrophone) m_wishes.microphone = false;
}

OwnWishes OwnMedia::decide() const {
  const RunningMode* mode = m_room.running.mode;
  return decideOwnMedia({m_seat, m_wishes, mode && mode->isTalking(), m_room.store().media.isPaused});
}

// The seat comes first, or its news would wipe out a wish that is newer.
void OwnMedia::wantMicrophone(bool on) {
  m_hasClosedMicrophone = !on;
  m_left.reset();
  follow();
  m_wishes.microphone = on && m_seat.kind != OwnSeat::None && m_seat.microphone != MuteSound;
  look();
}

void OwnMedia::wantCamera(bool on) {
  follow();
  m_wishes.camera = on && m_seat.isInGame && m_seat.camera != ForbidVideo;
  look();
}

void OwnMedia::sitDown() {
  m_left.reset();
  m_seat = {};
  m_hasClosedMicrophone = false;
  look();
}

void OwnMedia::getUp() {
  m_left = ownSeat(m_room);
  look();
}

void OwnMedia::joined() {
  m_told = {};
  wantCamera(false);
}

void OwnMedia::cameraStarted() {
  m_told.camera.reset();
  look();
}

// ---- The channel

void OwnMedia::look() {
  if (std::exchange(m_isLooking, true)) return;
  const OwnSeat seat = m_seat;
  const Told told = m_told;
  follow();
  const OwnWishes open = decide();
  if (!open.microphone) m_refused = false;
  tell(open);
  m_isLooking = false;
  if (m_seat != seat || m_told != told) m_room.events().post(RefreshMicStatus{m_room.store().self.getKanuId()});
}

// An engine that is out of the channel, and will join anew, hears only what it has to close.
void OwnMedia::tell(const OwnWishes& open) {
  const bool joined = m_sound.isJoined();
  const bool speaks = m_seat.kind != OwnSeat::None && !m_room.store().media.isPaused;
  const int role = speaks ? HostMediaEngine::Speaker : HostMediaEngine::Listener;
  if (joined && std::exchange(m_told.role, role) != role) m_sound.switchRole(role);
  const auto isNews = [joined](std::optional<bool> told, bool opens) { return joined ? told != opens : told > opens; };
  if (isNews(m_told.microphone, open.microphone)) {
    if (open.microphone) {
      openMicrophone();
    } else {
      muteMicrophone(true);
    }
  }
  if (isNews(m_told.camera, open.camera)) {
    m_told.camera = open.camera;
    m_sound.muteLocalVideo(!open.camera);
  }
}

void OwnMedia::muteMicrophone(bool mute) {
  m_told.microphone = !mute;
  m_sound.muteLocalAudio(mute);
}

void OwnMedia::openMicrophone() {
  if (m_refused || std::exchange(m_asksPermission, true)) return;
  withPermission(m_room.host(), Permission::Microphone, m_life, [this](bool granted) {
    m_asksPermission = false;
    if (!granted) {
      m_refused = true;
      m_room.page().toast("请先授权音视频权限");
      return wantMicrophone(false);
    }
    follow();
    if (!m_sound.isJoined() || !decide().microphone) return;
    muteMicrophone(false);
    m_room.events().post(RefreshMicStatus{m_room.store().self.getKanuId()});
  });
}

}  // namespace kx::room
