/*
 * Keeps the pictures on screen in step with who sits where and whose camera is on. `m_shown` holds
 * the view on which each uid was last shown; `showVideo` and `hideVideo` alone change it, together
 * with the services. The overrides pass each event to `SeatModePresenter` and then either treat
 * the one person concerned or let `syncVideos` compare all seats.
 */
#include "game_room/modes/VideoSeats.h"

#include <algorithm>

#include "game_room/core/RoomContext.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/MediaSettings.h"
#include "game_room/core/state/OwnUser.h"

namespace kx::room {

void VideoSeats::destroy() {
  hideVideos();
  SeatModePresenter::destroy();
}

// `hideVideo` erases its entry, so the first one is a new one each time and the loop ends; an
// iterator kept over the call would be invalid.
void VideoSeats::hideVideos() {
  while (!m_shown.empty()) hideVideo(m_shown.begin()->first);
}

// ---- Who is seen

const KXWolfRoomUserModel* VideoSeats::whoIs(std::int64_t uid) const {
  // 0 names nobody in the channel, so it must not match a seat whose uid is 0.
  if (!uid) return nullptr;
  const auto users = m_pool->users();
  const auto found = std::ranges::find(users, uid, &KXWolfRoomUserModel::uid);
  return found == users.end() ? nullptr : *found;
}

bool VideoSeats::isSelf(const UserId& kanuid) const { return kanuid == ownId(); }

// The channel knows best, of those who may be seen; until it has said something about him, his seat does.
bool VideoSeats::isCameraOn(const KXWolfRoomUserModel& user) const {
  if (user.video_status == ForbidVideo || user.user_status == Away) return false;
  if (isSelf(user.kanuid)) return room().store().media.getCurrentVideoStatus();
  // A mute entry outweighs the seat: with `true` there the camera counts as off even if the seat
  // says `OpenVideo`. Without an entry the seat's status decides.
  const auto muted = media.videoMute.find(user.uid);
  return muted == media.videoMute.end() ? user.video_status == OpenVideo : !muted->second;
}

void VideoSeats::showVideo(const KXWolfRoomUserModel& user) {
  const Camera camera = user.isHaveSeatUser() ? cameraOf(user) : Camera{};
  if (!camera.view) return;
  // Done before the camera is checked, so that the size and rate fit the seat also while the own
  // camera is off.
  if (isSelf(user.kanuid)) services.videoEncodingBitRate(camera.width, camera.height, camera.rate);
  if (!isCameraOn(user)) return;
  services.showVideoView(user.uid, *camera.view, camera.radius);
  m_shown[user.uid] = camera.view;
}

void VideoSeats::hideVideo(std::int64_t uid) {
  // Somebody who isn't shown never reaches the services, so callers may hide without asking first.
  if (m_shown.erase(uid)) services.hideVideoView(uid);
}

void VideoSeats::syncVideos() {
  // A copy, because `hideVideo` erases from `m_shown` during the loop.
  const auto shown = m_shown;
  for (const auto& [uid, view] : shown) {
    const KXWolfRoomUserModel* user = whoIs(uid);
    if (!user || !isCameraOn(*user)) hideVideo(uid);
  }
  // Whoever isn't shown is tried again, and `showVideo` turns away those whose camera is off.
  // Whoever has moved from one seat to another has a different view now and is shown anew there.
  for (const KXWolfRoomUserModel* seat : m_pool->users()) {
    const auto at = m_shown.find(seat->uid);
    if (at == m_shown.end() || (seat->isHaveSeatUser() && at->second != cameraOf(*seat).view)) showVideo(*seat);
  }
}

// ---- What changes it

void VideoSeats::refreshUserSeatStatus(const UserId& kanuid, bool isOn, int flag, int seatId, const Value& record) {
  // Looked up before the base call, which is told that he leaves: afterwards his id may no longer
  // lead to his uid.
  if (const KXWolfRoomUserModel* user = isOn ? nullptr : userOf(kanuid)) {
    hideVideo(user->uid);
    if (getGameMediaType() == 1) closePreview(kanuid);
  }
  SeatModePresenter::refreshUserSeatStatus(kanuid, isOn, flag, seatId, record);
  syncVideos();
}

// Before a round the host has no seat in the game either, and so no camera.
void VideoSeats::refreshHostInfoData(const Value& record) {
  refreshGuestInfoData(record);
  SeatModePresenter::refreshHostInfoData(record);
}

void VideoSeats::refreshSpecialSeatStatus(const Value& push) {
  SeatModePresenter::refreshSpecialSeatStatus(push);
  syncVideos();  // somebody is back
}

void VideoSeats::changeSeatInfo(const UserId& kanuid, int from, int to) {
  SeatModePresenter::changeSeatInfo(kanuid, from, to);
  syncVideos();  // pictures move along
}

void VideoSeats::refreshUserVideoStatus(const UserId& kanuid, int status, bool byHost) {
  SeatModePresenter::refreshUserVideoStatus(kanuid, status, byHost);
  const KXWolfRoomUserModel* user = userOf(kanuid);
  if (!user) return;
  // An open status isn't enough alone: `showVideo` asks `isCameraOn`, so a mute entry still keeps
  // another guest's picture away.
  if (status == OpenVideo) {
    showVideo(*user);
  } else {
    hideVideo(user->uid);
  }
  // Merely closing the camera hides the picture but leaves the preview; only a ban ends both.
  if (status == ForbidVideo) closePreview(kanuid);
  redraw();
}

void VideoSeats::closePreview(const UserId& kanuid) {
  if (isSelf(kanuid) && room().running.sound) room().running.sound->closePreviewView();
}

void VideoSeats::onVideoMute(bool mute, std::int64_t uid) {
  SeatModePresenter::onVideoMute(mute, uid);
  const KXWolfRoomUserModel* user = whoIs(uid);
  // Hiding needs just the uid and works for somebody without a seat; showing needs the user behind
  // it.
  if (mute) return hideVideo(uid);
  if (user) showVideo(*user);
}

void VideoSeats::onLeaveChannel(std::int64_t uid) {
  SeatModePresenter::onLeaveChannel(uid);
  hideVideo(uid);
}

}  // namespace kx::room
