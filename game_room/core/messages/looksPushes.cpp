/*
 * Applies pushes that change how users look: medal, chat bubble, coloured name, mask, head frame,
 * hunter level and nobility. The own user's decorations are kept in OwnUser, while masks and head
 * frames also go to the records of host and guest. Where an event is posted or the running mode is
 * told, the store is usually written first, so that whoever reacts finds the new state. Only a
 * noble rise waits for the server before the own profile changes.
 */
#include <string>

#include "foundation/page/LocalSave.h"
#include "foundation/page/PageParams.h"
#include "foundation/widgets/NobleLevel.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/api/EntryRows.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/defs/EffectFiles.h"
#include "game_room/core/events/ActivityEvents.h"
#include "game_room/core/events/ChatEvents.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/messages/pushActions.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RedDots.h"
#include "game_room/core/state/RoomRoles.h"
#include "platform/Host.h"

namespace kx::room {

// ---- Medal, chat bubble, coloured name

void giftMedalStatus(PushedRoom& in, const Value& push) {
  // Others' medals are not kept here; the push matters only for the own profile.
  if (push["kanuid"].text() != in.self()) return;
  const Value medal = Value::map({{"medal_level", asInt(push["medalLvl"])},
                                  {"medal_public_icon", push["medalPublicIcon"].text()},
                                  {"medal_public_bg", push["medalPublicBg"].text()},
                                  {"medal_public_svga", push["medalPublicSvga"].text()},
                                  {"medal_public_type", push["medalPublicType"].text()},
                                  {"medal_color", push["medalColor"].text()}});
  // Type 1 puts the medal on; any other type, or none, replaces it with an empty record.
  in.store().self.updateGiftMedalData(push["type"].num() == 1 ? medal : Value::map());
}

void giftMedalLevel(PushedRoom& in, const Value& push) {
  // Changes the level in a copy and hands that back, so the other medal fields survive. With no
  // medal stored yet, the new record holds the level alone. No id is checked: the push is taken to
  // concern the own user.
  Record medal = orMap(in.store().self.getUserInfo()["gift_wall"]).copy();
  in.store().self.updateGiftMedalData(medal.set("medal_level", asInt(push["medalLvl"])));
}

void privilegeStatus(PushedRoom& in, const Value& push) {
  const int kind = asInt(push["privilege_type"]), state = asInt(push["state"]);
  // Only bubble and coloured name are taken from this push; a mask comes through maskChanged,
  // which must update more than the own profile.
  if (kind != OwnUser::Bubble && kind != OwnUser::ColorName) return;
  // State 1 stores the privilege; every other state stores an empty one, whatever the push
  // carries.
  in.store().self.updatePrivilegeData(kind, state, state == 1 ? orMap(push["privilege"]) : Value::map());
}

// ---- Mask, head frame, hunter level

void maskChanged(PushedRoom& in, const Value& push) {
  const std::string id = push["kanuid"].text();
  const int state = asInt(push["maskState"]);
  const Value mask = push["privilege"];
  const bool masked = state != 0;
  // A state other than 0 selects the mask's name and avatars, 0 or a missing state the plain ones.
  // There is no plain big avatar, so it stays empty then.
  const std::string name = (masked ? mask["mask_name"] : push["userName"]).text();
  const std::string small = (masked ? mask["mask_small_avatar"] : push["userAvatar"]).text();
  const std::string big = masked ? mask["mask_big_avatar"].text() : "";
  if (id.empty()) return;
  if (id == in.self()) in.store().self.updatePrivilegeData(OwnUser::Mask, state, orMap(mask));
  RoomRoles& roles = in.store().roles;
  // Host and guest are checked separately, and this is done for every user, not just the own one.
  if (roles.checkIsHostByKanuId(id)) roles.setHostInfoMaskState(state, name, small);
  if (roles.checkIsGuestByKanuId(id)) roles.setGuestInfoMaskState(state, name, small);
  in.post(SyncMaskedUserInfo{id, state, name, small, big});
  // There may be no running mode, so the pointer is checked first; the event has gone out in
  // either case.
  if (in.mode()) in.mode()->syncMaskedUserInfo(id, state, name, small);
}

void headFrameChanged(PushedRoom& in, const Value& push) {
  const std::string id = push["kanuid"].text();
  const Value frame = push["privilege"];
  // Without an id the frame belongs to nobody, and neither store, event nor mode is touched.
  if (id.empty()) return;
  in.store().roles.setHeadFrame(id, frame);
  if (id == in.self()) in.store().self.setHeadFrame(frame);
  in.post(RefreshHeadFrame{id, frame});
  if (in.mode()) in.mode()->syncUserHeadFrame(id, frame);
}

void hunterLevelUp(PushedRoom& in, const Value& push) {
  // The own level is stored before the event goes out; the event is posted for any user's rise.
  if (push["kanuid"].text() == in.self()) in.store().self.setHunterLevel(push["level"]);
  in.post(HunterLevelUp{push});
}

// ---- Nobility

namespace {

// Asks the server first and stores nothing unless the reply is ok and has data. The level kept is
// the one from the push, not one read from the reply. The saved key ends in the own id, as in
// "room_nobility7", so that accounts on one phone stay apart.
void keepOwnNobility(PushedRoom& in, int level) {
  in.room.api().call(op::requestGetNobilityInfo, {{"level", std::to_string(level)}}, in.life,
                     [&in, level](const ApiReply& reply) {
                       if (!reply.ok || !reply.reply["data"]) return;
                       setLocalSaveValue(in.room.host().preferences, "room_nobility" + in.self(),
                                         Value::map({{"nobility_level", level}, {"showNobilityTip", true}}));
                       in.store().self.setNobility_level(level);
                       in.store().redDots.setAristocraticPrivilegeRed();
                     });
}

}  // namespace

void nobleLevelUp(PushedRoom& in, const Value& push) {
  const int level = asInt(push["nobleLevel"]);
  // Not every level has a film; without one no celebration is posted, but the steps after it still
  // run.
  if (const std::string_view film = nobleLevelUpFilm(level); !film.empty()) {
    in.post(ShowNobleLevelUp{.svga = std::string(NobleLevelUpSVGA),
                             .mp4 = in.room.resource(film),
                             .avatar = push["avatarUrl"].text(),
                             .tip1 = push["tip1"].text(),
                             .tip2 = push["tip2"].text()});
  } else if (in.room.params().isTestEnvironment() && level < NobleLevel::level_0) {
    // Seen only in the test environment, and only for a level below level_0; elsewhere such a
    // level shows nothing.
    in.room.toast("等级错误：" + std::to_string(level));
  }
  if (sameId(push["kanuid"], in.room.bridge().getCurrentKanuId())) keepOwnNobility(in, level);
  // The shield holds back the tip in the chat, not the film above.
  if (const std::string tip = push["tip"].text(); !tip.empty() && !in.chatIsShielded()) in.post(ChatSystemMessage{tip});
}

void nobleDowngrade(PushedRoom& in, const Value& push) {
  const Value level = push["nobleLevel"];
  // A push without a level is ignored, so that a missing value can't be stored as the own level.
  if (!level || !sameId(push["kanuid"], in.self())) return;
  OwnUser& self = in.store().self;
  self.showDowngradingTip = true;
  self.setNobility_level(level.whole());
  in.store().redDots.setAristocraticPrivilegeRed();
}

}  // namespace kx::room
