/*
 * Declares the handlers for pushed events, grouped by what they touch. They share one signature,
 * so that a single table can hold them all: PushedRoom gives the room, its store and the way to
 * post events, and the push holds the fields of the event. The push is const and shared, so a
 * handler that has to change a field works on a copy. The helper at the end differs, because other
 * handlers call it with a user and a seat flag.
 */
#pragma once
#include <string>

#include "game_room/core/messages/PushedRoom.h"
#include "platform/values/Ids.h"

// What the room does for single events; the table in KXWolfRoomPushes.cpp says which.
namespace kx::room {

// ---- The room
void roomDisbanded(PushedRoom& in, const Value& push);
void orderedToLeave(PushedRoom& in, const Value& push);
void roomInfoChanged(PushedRoom& in, const Value& push);
void controlSwitched(PushedRoom& in, const Value& push);
void gameModeChanged(PushedRoom& in, const Value& push);
// A status that is neither 0 (removed) nor 1 (added) leaves the list of managers as it was, but
// listeners are told all the same.
void managersChanged(PushedRoom& in, const Value& push);
void roomSynced(PushedRoom& in, const Value& push);
// Takes the same way as roomSynced and also replaces the stored room info; only the running mode
// is told that just the seats count.
void seatsSynced(PushedRoom& in, const Value& push);

// ---- Seats
void seatTaken(PushedRoom& in, const Value& push);
// Without a user id nobody gets up, but the list of users on the microphone is still refreshed.
void seatLeft(PushedRoom& in, const Value& push);
void hostLevelChanged(PushedRoom& in, const Value& push);
void hostRecommended(PushedRoom& in, const Value& push);
void stickGiftChanged(PushedRoom& in, const Value& push);

// ---- Microphones and cameras
void microphoneOrdered(PushedRoom& in, const Value& push);
void micStatusChanged(PushedRoom& in, const Value& push);
void videoStatusChanged(PushedRoom& in, const Value& push);
void micDisconnected(PushedRoom& in, const Value& push);

// ---- The chat
void systemText(PushedRoom& in, const Value& push);
void colouredLine(PushedRoom& in, const Value& push);
void lineAboutUser(PushedRoom& in, const Value& push);
void lineWithIcon(PushedRoom& in, const Value& push);
void linesRemoved(PushedRoom& in, const Value& push);

// ---- Notices and activities
void marquee(PushedRoom& in, const Value& push);
void emojiSound(PushedRoom& in, const Value& push);
void giftSkinUsed(PushedRoom& in, const Value& push);
void activityToast(PushedRoom& in, const Value& push);
void actionLine(PushedRoom& in, const Value& push);
void scoreTask(PushedRoom& in, const Value& push);
// Reads in.packet; the push is not used.
void travellerReward(PushedRoom& in, const Value& push);
void dragonInfo(PushedRoom& in, const Value& push);
void hostReward(PushedRoom& in, const Value& push);
void sweetGifts(PushedRoom& in, const Value& push);
void coupleInvitation(PushedRoom& in, const Value& push);
void coupleAnswer(PushedRoom& in, const Value& push);
void familyStatus(PushedRoom& in, const Value& push);

// ---- Users who come in, and what decorates a name
void userEntered(PushedRoom& in, const Value& push);
void nobleLevelUp(PushedRoom& in, const Value& push);
void nobleDowngrade(PushedRoom& in, const Value& push);
void giftMedalStatus(PushedRoom& in, const Value& push);
void giftMedalLevel(PushedRoom& in, const Value& push);
void privilegeStatus(PushedRoom& in, const Value& push);
void maskChanged(PushedRoom& in, const Value& push);
void headFrameChanged(PushedRoom& in, const Value& push);
void hunterLevelUp(PushedRoom& in, const Value& push);

// ---- Shared by several of them
// Takes a user off his seat; `flag` says which kind of seat.
void offSeat(PushedRoom& in, const UserId& kanuid, int flag);

}  // namespace kx::room
