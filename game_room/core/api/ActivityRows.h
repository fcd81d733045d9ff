/*
 * Describes the requests of the shake game and of the monster, beast and marriage activities as
 * constants for the room's API manager. A row holds the path, the fields, how results are shown
 * and the rules of sending. In the fields, a bare name is given by the caller, while a name with
 * "=" has its source in the row. A caller's keys must match the row's spelling.
 */
#pragma once
#include "foundation/api/Operation.h"

// Requests of activities.
namespace kx::room::op {

// ---- Shake game
constexpr Operation shakePlayerContent{"/v2/wolf/shake/content", "roomid=$room", Toast::Shake};
constexpr Operation shakeGetRate{"/v2/wolf/shake/getRate", "roomid=$room", Toast::Shake};
// Once holds the same request back while an earlier one waits for its answer. In this game the
// rows that change something have it, and those that just read don't.
constexpr Operation shakeSaveRate{"/v2/wolf/shake/saveRate", "roomid=$room rate", Toast::Shake, Once};
constexpr Operation roomYYLSwitch{"/v2/wolf/shake/switch", "roomid=$room status", Toast::Shake, Once};
constexpr Operation YYLRecord{"/v2/wolf/shake/record", "roomid=$room", Toast::Shake};
constexpr Operation YYLPlayer{"/v2/wolf/shake/players", "roomid=$room", Toast::Shake};
constexpr Operation YYLstart{"/v2/wolf/shake/start", "roomid=$room", Toast::Shake, Once};
constexpr Operation YYLEdit{"/v2/wolf/shake/edit", "roomid=$room way", Toast::Shake, Once};
constexpr Operation YYLSave{"/v2/wolf/shake/save", "roomid=$room content", Toast::Shake, Once};
constexpr Operation YYLClearCancel{"/v2/wolf/shake/clearCancel", "roomid=$room type", Toast::Shake, Once};
// The one row of this game that names a user.
constexpr Operation YYLSelect{"/v2/wolf/shake/select", "roomid=$room kanuid", Toast::Shake, Once};

// ---- Monster activity
constexpr Operation getMonsterArms{"/v2/activity/monster/getArms", "activity_id roomid=$room", Toast::Standard};
// A second tap during the wait must not become a second draw, hence Once.
constexpr Operation openMonsterBox{"/v2/activity/monster/lottery", "id roomid=$room level times token", Toast::Standard,
                                   Once};
// Takes "id" where its neighbours take "activity_id", and no room goes along.
constexpr Operation openMonsterHome{"/v2/activity/monster/home", "id from_source", Toast::Standard};
// Without Once, so quick attacks in a row go out one by one.
constexpr Operation getMonsterAtk{"/v2/activity/monster/attack", "activity_id roomid=$room level num", Toast::Standard};
constexpr Operation getMonsterDrawGift{"/v2/activity/monster/drawGift", "activity_id roomid=$room level",
                                       Toast::Standard, Once};
constexpr Operation getMonsterurrent{"/v2/activity/monster/current", "activity_id", Toast::Standard};

// ---- Beast activity
constexpr Operation getMonster2Info{"/v2/activity/beast/home", "id| roomid=$room", Toast::Message};
constexpr Operation getMonster2Arms{"/v2/activity/beast/getArms", "activity_id roomid=$room", Toast::Standard};
// Unlike the monster's attack, this one sends the show as well.
constexpr Operation getMonster2Atk{"/v2/activity/beast/attack", "activity_id roomid=$room level num showid=$show",
                                   Toast::Standard};
constexpr Operation openMonster2Box{"/v2/activity/beast/openBox", "id| roomid=$room level times token", Toast::Message,
                                    Once};
constexpr Operation drawMonster2Gift{"/v2/activity/beast/drawGift", "activity_id| roomid=$room", Toast::Message, Once};
// Pages with start and limit, while the list of packets below uses index and offset.
constexpr Operation getMonster2ProgressRoomList{"/v2/activity/beast/roomProgress",
                                                "start limit roomid=$room activity_id level", Toast::Standard};
constexpr Operation getMonster2DropPacketRoomList{"/v2/activity/beast/redBagList",
                                                  "index offset roomid=$room activity_id", Toast::Standard};
// No toast comes from the row, so the caller has to tell how the grab went.
constexpr Operation getRedPacket{"/v2/activity/beast/grabRedBag", "activity_id bag_id roomid=$room", Toast::None, Once};
constexpr Operation getRedPacketDetailList{"/v2/activity/beast/redBagRecord", "activity_id roomid=$room",
                                           Toast::Message};
constexpr Operation getAttackDetailList{"/v2/activity/beast/attackRecord", "activity_id roomid=$room start limit",
                                        Toast::Message};

// ---- Marriage activity
constexpr Operation handInvite{"/v2/activity/marry/handInvite", "activity_id rekanuid", Toast::Message, Once};
constexpr Operation inviteResponse{"/v2/activity/marry/inviteResponse", "activity_id rekanuid", Toast::Message, Once};
// Needed repeats the question until an answer comes. The two rows above change something and go
// without it.
constexpr Operation handQuery{"/v2/activity/marry/handQuery", "activity_id rekanuid", Toast::Message, Needed};

}  // namespace kx::room::op
