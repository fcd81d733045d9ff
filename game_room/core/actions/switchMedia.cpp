/*
 * Switches microphones and cameras, and keeps phone, server, store, running mode and seats in
 * step. News about any user goes through setMicrophone and setCamera. The own user's wish goes to
 * the phone first, then to the server, and reaches his seat when the server agrees. Both devices
 * share this path, with their differences held in two Device tables. Notes kept by the app carry
 * the microphone's state over a leave and are used up on the return.
 */
#include "game_room/core/actions/switchMedia.h"

#include "foundation/events/EventBus.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/SeatRows.h"
#include "game_room/core/api/roomCalls.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/smallRoom.h"
#include "platform/Host.h"
#include "platform/services/HostWolfBridge.h"

namespace kx::room {

void setMicrophone(const RoomContext& room, const UserId& kanuid, int status) {
  RoomRoles& roles = room.store().roles;
  if (roles.getHostInfoKanuId() == kanuid) roles.setHostInfoMicStatus(status);
  // No else: host and guest are checked apart, and the mode hears of it even if the user is
  // neither.
  if (roles.getGuestInfoKanuId() == kanuid) roles.setGuestInfoMicStatus(status);
  if (room.running.mode) room.running.mode->refreshUserMicStatus(kanuid, status, false);
  // Posted last, so that listeners who look into the store find the new status.
  room.events().post(RefreshMicStatus{kanuid});
}

void setCamera(const RoomContext& room, const UserId& kanuid, int status, bool byHost) {
  RoomRoles& roles = room.store().roles;
  if (roles.getHostInfoKanuId() == kanuid) roles.setHostInfoVideoStatus(status);
  if (roles.getGuestInfoKanuId() == kanuid) roles.setGuestInfoVideoStatus(status);
  if (room.running.mode) room.running.mode->refreshUserVideoStatus(kanuid, status, byHost);
  // The camera shares the microphone's event; who switched it is told to the mode alone.
  room.events().post(RefreshMicStatus{kanuid});
}

// ---- The own ones

namespace {

// What differs between the two devices. The operations are held by reference to constants that
// live as long as the program, so callbacks may keep a Device by reference too.
struct Device {
  const Operation &inRoom, &inSmallRoom;
  LifeSign (*want)(const RoomContext& room, bool on);
  // Picks the field of OwnSeat that holds this device's status.
  int OwnSeat::*status;
  void (*show)(const RoomContext& room, const UserId& kanuid, bool on);
};

const Device Microphone{op::micChangeStatus, op::cabinmicChangeStatus,
                        [](const RoomContext& room, bool on) { return room.running.sound->own.wantMicrophone(on); },
                        &OwnSeat::microphone,
                        [](const RoomContext& room, const UserId& kanuid, bool on) {
                          setMicrophone(room, kanuid, on ? OpenSound : CloseSound);
                        }};
const Device Camera{op::videoChangeStatus, op::cabinvideoChangeStatus,
                    [](const RoomContext& room, bool on) {
                      // Reported before the phone is asked, and again with false when a refused
                      // opening is taken back.
                      room.api().call(op::reportUserCameraStatus, {{"mediaStatus", on}});
                      return room.running.sound->own.wantCamera(on);
                    },
                    &OwnSeat::camera,
                    [](const RoomContext& room, const UserId& kanuid, bool on) {
                      setCamera(room, kanuid, on ? OpenVideo : CloseVideo);
                    }};

// Each tap is a wish of its own, also while the same request waits for its answer: others may have switched meanwhile.
// While the wish lasts, the server is told again until it has answered: the others see on the seat what it knows.
void tell(const RoomContext& room, const Device& device, int status, const LifeSign& wish, ApiDone done) {
  const bool isSmall = isSmallRoom(room);
  const Value parent = isSmall ? Value(room.store().getParentId()) : Value();
  // A copy, because the rules change for this one call while the table's operation stays as it is.
  Operation operation = isSmall ? device.inSmallRoom : device.inRoom;
  operation.rules &= ~unsigned(Once);
  // Only a caller who waits for the answer has the request repeated; tellOwnMicrophone and
  // tellOwnCamera pass no callback.
  if (done) operation.rules |= Needed;
  room.api().call(operation, {{"remoteid", 0}, {"status", status}, {"parent_roomid", parent}}, wish, std::move(done));
}

// Unless others keep it locked.
void showOwn(const RoomContext& room, const Device& device, bool on) {
  constexpr int Locked = MuteSound;  // a camera's is the same
  const OwnSeat seat = ownSeat(room);
  // Without a seat there is nothing to show. The lock is checked when the answer comes, so one set
  // in the meantime still holds.
  if (seat.kind != OwnSeat::None && seat.*device.status != Locked) device.show(room, room.store().self.getKanuId(), on);
}

// The seat follows the answer, since the news may be lost. A lost answer is no refusal: the server may have agreed.
void change(const RoomContext& room, const Device& device, bool on) {
  if (!room.running.sound) return;
  // The wish guards the request: once it is off, the answer no longer matters.
  const LifeSign wish = device.want(room, on);
  if (!wish.on()) return;  // the phone has refused the microphone at once
  tell(room, device, on, wish, [&room, &device, on](const ApiReply& reply) {
    // A refused opening is switched off on the phone and the seat stays closed. A lost answer
    // leaves the phone open and the seat unchanged. A refused closing leaves the phone closed, and
    // the seat still shows it open.
    if (on && !reply.ok && !reply.isLost()) return void(device.want(room, false));
    if (reply.ok) showOwn(room, device, on);
  });
}

}  // namespace

void switchOwnMicrophone(const RoomContext& room, bool on) { change(room, Microphone, on); }
void switchOwnCamera(const RoomContext& room, bool on) { change(room, Camera, on); }
void showOwnMicrophoneClosed(const RoomContext& room) { showOwn(room, Microphone, false); }

namespace {

constexpr std::string_view OpenMicrophone = "kxwolf_open_microphone";      // the room of the latest one left open
constexpr std::string_view ClosedMicrophone = "kxwolf_closed_microphone";  // a note for each user and room

}  // namespace

void rememberOwnMicrophone(const RoomContext& room) {
  const RoomId here = room.store().getRoomId();
  // Written in both cases, so that a note from an earlier room is replaced.
  room.bridge().setBusinessDataToNative(OpenMicrophone, ownMedia(room).microphone ? here : "");
  keepMicrophoneClosedIn(room, here);
}

void keepMicrophoneClosedIn(const RoomContext& room, const RoomId& there) {
  // Nothing is written when he hasn't closed it himself, and a note that is already there stays.
  if (room.running.sound && room.running.sound->own.hasClosedMicrophone())
    room.bridge().setBusinessDataToNative(room.bridge().ownNoteKey(ClosedMicrophone, there), "1");
}

void forgetOpenMicrophone(const RoomContext& room) {
  const auto& hasWindow = room.host().wolf.hasFloat;
  // If the app can't say whether there is a window, the note stays.
  if (hasWindow && !hasWindow()) room.bridge().takeNote(OpenMicrophone);
}

void restoreOwnMicrophone(const RoomContext& room) {
  const KXWolfBridge& app = room.bridge();
  const RoomId here = room.store().getRoomId();
  // Taking a note removes it. Both are taken before the first return, so an old one can't act on a
  // later visit. An open note that names another room counts as not open.
  const bool open = app.takeNote(OpenMicrophone) == here;
  const bool isClosed = !app.takeNote(app.ownNoteKey(ClosedMicrophone, here)).empty();
  const OwnSeat seat = ownSeat(room);
  if ((!open && !isClosed) || seat == OwnSeat{}) return;  // no seat has waited for him
  // The seat disagrees with the note: closed though he left it open, or open though he had closed
  // it. If both notes exist, the open one wins.
  const bool isOther = seat.microphone == (open ? CloseSound : OpenSound);
  // Here the server must hear of it as well, so the full switch is used. Otherwise setting the
  // phone is enough.
  if (isOther && seat.kind != OwnSeat::None && !seat.hasButton) return switchOwnMicrophone(room, open);
  room.running.sound->own.wantMicrophone(open);
}

// Phone and seat stay untouched, and nobody looks at the answer.
void tellOwnMicrophone(const RoomContext& room, int status) { tell(room, Microphone, status, room.life(), nullptr); }
void tellOwnCamera(const RoomContext& room, int status) { tell(room, Camera, status, room.life(), nullptr); }

}  // namespace kx::room
