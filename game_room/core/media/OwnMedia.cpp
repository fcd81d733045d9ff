#include "game_room/core/media/OwnMedia.h"

#include <utility>

#include "foundation/events/EventBus.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/actions/switchMedia.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/media/withPermission.h"
#include "game_room/core/messages/KXWolfIMManager.h"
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
  if (game.isAway) seat.microphone = game.mic;  // others may lock it meanwhile
  const bool isHost = roles.checkSelfIsHost();
  if (isSmallRoom(room) || (!isHost && !roles.checkSelfIsGuest())) return seat;
  seat.kind = OwnSeat::Beside;
  seat.microphone = isHost ? roles.getHostInfoMicStatus() : roles.getGuestInfoMicStatus();
  return seat;
}

// ---- The decisions

// Others lock what they close. Players open it themselves afterwards; a host or guest of honour is heard again at once.
OwnWishes followSeat(OwnWishes wishes, const OwnSeat& before, const OwnSeat& now) {
  const bool isLocked = now.microphone == MuteSound, isBeside = now.kind == OwnSeat::Beside;
  const bool isNew = now.kind != before.kind;
  if (wishes.microphone == Wish::Open && (isNew || isLocked)) wishes.microphone = Wish::None;
  const bool staysClosed = isLocked ? !isBeside : now.microphone == CloseSound;
  if (wishes.microphone == Wish::None && staysClosed) wishes.microphone = Wish::Closed;
  const bool closesCamera = now.camera == ForbidVideo || (isNew && now.camera != OpenVideo);
  if (!before.isInGame || !now.isInGame || closesCamera) wishes.camera = Wish::None;
  return wishes;
}

OpenMedia decideOwnMedia(const OwnMediaFacts& facts) {
  const auto& [seat, wishes, isTalking, isPaused] = facts;
  if (isPaused || seat.kind == OwnSeat::None) return {};
  const bool isWanted =
      wishes.microphone == Wish::None ? seat.microphone == OpenSound : wishes.microphone == Wish::Open;
  const bool speaks = seat.hasButton ? isTalking : isWanted;
  return {speaks && seat.microphone != MuteSound, wishes.camera == Wish::Open && seat.camera != ForbidVideo};
}

OpenMedia ownMedia(const RoomContext& room) {
  const KXWolfRoomSoundManager* sound = room.running.sound;
  if (!sound) return {};
  if (room.store().media.isPaused || !sound->isJoined()) return sound->own.decide(false);
  return {sound->getRtcMicStatus(), sound->getRtcVideoStatus()};
}

// ---- What changes them

OwnMedia::OwnMedia(RoomContext& room, KXWolfRoomSoundManager& sound) : m_room(room), m_sound(sound) {
  room.events().on<RefreshMicStatus>(m_life, [this](const RefreshMicStatus&) { update(); });
  // The news of a new seat may have been lost, where the server has opened what he had closed.
  room.events().on<SeatsSynced>(m_life, [this](const SeatsSynced&) {
    follow();
    const bool isOpen = m_seat.kind != OwnSeat::None && !m_seat.hasButton && m_seat.microphone == OpenSound;
    if (isOpen && hasClosedMicrophone()) switchOwnMicrophone(m_room, false);
  });
}

void OwnMedia::follow() {
  const OwnSeat before = std::exchange(m_seat, ownSeat(m_room));
  if (m_left != m_seat) m_left.reset();
  if (m_left) m_seat = {};
  endWishes(before);
  const Wish camera = m_wishes.camera;
  m_wishes = followSeat(m_wishes, before, m_seat);
  if (m_hasNewestCamera && m_seat.kind != OwnSeat::Beside && m_seat.camera != ForbidVideo) m_wishes.camera = camera;
}

// The server isn't told any more of a wish whose seat has gone, nor of one that others have ended.
void OwnMedia::endWishes(const OwnSeat& before) {
  const bool isOver = m_seat.kind == OwnSeat::None && before.kind != OwnSeat::None;
  if (isOver || (m_seat.microphone == MuteSound && before.microphone != MuteSound)) m_microphoneWish.restart();
  const bool isForbidden = m_seat.camera == ForbidVideo && before.camera != ForbidVideo;
  if (!isForbidden && (!isOver || m_hasNewestCamera)) return;
  m_cameraWish.restart();
  m_hasNewestCamera = false;
}

OpenMedia OwnMedia::decide(bool isPaused) const {
  const RunningMode* mode = m_room.running.mode;
  return decideOwnMedia({m_seat, m_wishes, mode && mode->isTalking(), isPaused});
}

// The seat comes first, or its news would wipe out a wish that is newer.
LifeSign OwnMedia::wantMicrophone(bool on) {
  m_left.reset();
  if (on) m_refused = false;  // he may have allowed it since
  follow();
  if (on || !hasClosedMicrophone()) m_opensWithAll = false;  // not when it only stays closed
  m_microphoneWish.restart();
  const LifeSign wish = m_microphoneWish;
  m_wishes.microphone = on ? Wish::Open : Wish::Closed;
  update();
  return wish;
}

LifeSign OwnMedia::closesAll() {
  m_opensWithAll = m_opensWithAll || ownMedia(m_room).microphone;
  if (m_wishes.microphone == Wish::Open) m_wishes.microphone = Wish::None;
  if (!hasClosedMicrophone()) m_microphoneWish.restart();  // else the server is still told that he has closed it
  return m_microphoneWish;
}

LifeSign OwnMedia::wantCamera(bool on) {
  m_cameraWish.restart();
  follow();
  m_wishes.camera = on ? Wish::Open : Wish::Closed;
  m_hasNewestCamera = on && m_room.running.im;
  if (m_hasNewestCamera) m_room.running.im->catchUp(m_cameraWish, [this] { m_hasNewestCamera = false; });
  update();
  return m_cameraWish;
}

void OwnMedia::satDown() {
  m_microphoneWish.restart();
  if (!m_hasNewestCamera) m_cameraWish.restart();
  m_left.reset();
  m_seat = {};
  m_wishes = {.camera = m_hasNewestCamera ? m_wishes.camera : Wish::None};
  update();
}

void OwnMedia::gotUp() {
  m_left = ownSeat(m_room);
  update();
}

void OwnMedia::joined() {
  m_told = {};
  wantCamera(false);
}

void OwnMedia::cameraStarted() {
  m_told.camera.reset();
  update();
}

// ---- The channel

void OwnMedia::update() {
  if (std::exchange(m_isUpdating, true)) return;
  follow();
  const OpenMedia open = decide(m_room.store().media.isPaused);
  if (!open.microphone) m_refused = false;
  tell(open);
  m_isUpdating = false;
  const State now{m_seat, m_wishes, m_told};
  if (std::exchange(m_shown, now) != now) m_room.events().post(RefreshMicStatus{m_room.store().self.getKanuId()});
}

// An engine that is out of the channel, and will join anew, hears only what it has to close.
void OwnMedia::tell(const OpenMedia& open) {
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
      if (m_seat.hasButton) return void(wantMicrophone(false));
      return switchOwnMicrophone(m_room, false);  // or the others would see an open one
    }
    follow();
    if (!m_sound.isJoined() || !decide(m_room.store().media.isPaused).microphone) return;
    muteMicrophone(false);
    update();
  });
}

}  // namespace kx::room
