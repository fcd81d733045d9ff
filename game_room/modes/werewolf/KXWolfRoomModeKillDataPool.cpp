/*
 * Takes what the server says of the table into the fields that the board reads. Records of a seat
 * come through `update`, stage messages through `takeStage`, which hands the seats' parts to
 * `updateSeatInfo` and then replaces the fields of the stage itself.
 */
#include "game_room/modes/werewolf/KXWolfRoomModeKillDataPool.h"

#include "game_room/core/state/RoomInfo.h"
#include "game_room/modes/werewolf/KXWolfRoomModeKillUtils.h"

namespace kx::room {
namespace {

// Keeps a missing number apart from 0, which is a campaign state of its own: Declined.
std::optional<int> given(const Value& number) { return number ? std::optional(asInt(number)) : std::nullopt; }

}  // namespace

void KXWolfRoomModeKillPlayer::update(const Value& record) {
  // Must come before `GamePlayer::update`: afterwards the old id could no longer be compared.
  if (record["kanuid"].text() != kanuid) {
    game = {};
    stageSpeak = showFirstIcon = false;
  }
  GamePlayer::update(record);
  headFrame = Value::map();  // the seat's ring counts the time of a speech
}

void KXWolfRoomModeKillPlayer::updateSeatInfo(const Value& stage) {
  game.dieType = asInt(stage["dieType"]);
  game.role = roleType(stage["role"]);
  game.group = given(stage["group"]);
  game.campaignState = given(stage["campaignState"]);
  // A stage without the list leaves the wolves' votes as they were; an empty list clears them.
  if (!stage.has("skillReleasers")) return;
  game.skillReleasers.clear();
  for (const Value& seat : stage["skillReleasers"].items()) game.skillReleasers.push_back(asInt(seat));
}

bool KXWolfRoomModeKillDataPool::isSpeech() const {
  using enum GameStep;
  return step == Speak || step == LastWords || step == CampaignSpeak || step == TransferBadge;
}

void KXWolfRoomModeKillDataPool::takeStage(const Value& message) {
  for (const Value& each : message["seatInfos"].items()) {
    if (Player* player = this->player(asInt(each["seatId"]))) player->updateSeatInfo(each);
  }
  if (const Value played = message["roleConfig"]; !played.empty()) roles = convertRoleInfo(played);
  if (message.has("selfRole")) myRole = roleType(message["selfRole"]);
  if (message.has("inNight")) inNight = message["inNight"].num() == 1;
  if (Player* me = own()) me->stageSpeak = false;
  step = gameStep(message["phaseType"]);
  phaseTime = asInt(message["phaseTime"]);
  countDown = asInt(message["countDown"]);
  sheriffSeat = asInt(message["sheriffSeatId"]);
  gameStartTime = asNumber(message["gameStartTime"]);
  msgId = asNumber(message["msgId"]);
  delayCard = orMap(message["phaseDelayInfo"]);
  if (step != GameStep::GameOver) return;
  // Stored as None, so that later readers of `step` don't meet GameOver. Whoever doesn't lead the
  // table must get ready anew.
  step = GameStep::None;
  for (Player* player : players()) {
    if (!player->leads) player->readyStatus = 0;
  }
}

}  // namespace kx::room
