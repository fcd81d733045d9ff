/*
 * Describes the requests of the room's shows as constants for other code to send. Voice and video
 * matchmaking have rows in pairs, alike in fields, toast and flags but with marry or vmarry in the
 * path; code that serves both must pick the row of the show that is running. A field added to one
 * of a pair usually concerns the other as well.
 */
#pragma once
#include "foundation/api/Operation.h"

// The shows: blind dates, matchmaking by voice ("marry") and by video ("vmarry"), team games.
namespace kx::room::op {

constexpr Operation flwrPeiDui{"/v2/wolf/dating/match", "roomid=$room guestid", Toast::None, Once};
constexpr Operation flwrGaoBai{"/v2/wolf/dating/court", "roomid=$room guestid status", Toast::None, Once};
constexpr Operation flwrLightChange{"/v2/wolf/dating/lightToggle", "roomid=$room action", Toast::None, Once};
constexpr Operation flwrLightControl{"/v2/wolf/dating/lightControl", "roomid=$room status", Toast::None, Once};
// Toasts with Lost, as clearing does below, whereas the dating rows above leave any message to the
// caller.
constexpr Operation supportNumSwitch{"/v2/wolf/dating/supportSwitch", "roomid=$room status", Toast::Lost, Once};
constexpr Operation clearAllSupportNum{"/v2/wolf/dating/supportClear", "roomid=$room", Toast::Lost, Once};
constexpr Operation flwrsupportList{"/v2/wolf/dating/supporter", "remoteid roomid=$room", Toast::Standard, Needed};
// The count is fixed at 20, so a caller pages by index alone.
constexpr Operation loveRoomList{"/v2/wolf/dating/closeList", "index count=#20 roomid=$room", Toast::EmFirst, Needed};

// ---- The small room
constexpr Operation getLoveGiftInfo{"/v2/wolf/love/easterGiftInfo", "kanuid=$self roomid=$room"};
constexpr Operation getReviewQuestions{"/v2/wolf/love/review", "kanuid=$self roomid=$room"};
// The same fields as flwrsupportList on the path of the small room, and without Needed.
constexpr Operation supportList{"/v2/wolf/love/supporter", "remoteid roomid=$room", Toast::Standard};

// ---- Matchmaking
constexpr Operation marryTagList{"/v2/wolf/marry/tagList", "seatid roomid=$room", Toast::Standard, Needed};
constexpr Operation marryVideoTagList{"/v2/wolf/vmarry/tagList", "seatid roomid=$room", Toast::Standard, Needed};
constexpr Operation marryTagSave{"/v2/wolf/marry/tagSave", "roomid=$room tags seatid", Toast::Standard, Once};
constexpr Operation marryVideoTagSave{"/v2/wolf/vmarry/tagSave", "roomid=$room tags seatid", Toast::Standard, Once};
constexpr Operation marryLikeList{"/v2/wolf/marry/likeList", "roomid=$room remoteid", Toast::Standard, Needed};
// The paths of this pair differ in more than the prefix: likeList for voice, loveList for video.
// The path can't be made by swapping marry for vmarry.
constexpr Operation marryVideoLikeList{"/v2/wolf/vmarry/loveList", "roomid=$room remoteid", Toast::Standard, Needed};
// Shows no toast, like its video twin, so the sender has to deal with a failure.
constexpr Operation marryApiAccept{"/v2/wolf/marry/accept", "roomid=$room remoteid", Toast::None, Once};
constexpr Operation marryVideoApiAccept{"/v2/wolf/vmarry/accept", "roomid=$room remoteid", Toast::None, Once};
constexpr Operation marryApiNotice{"/v2/wolf/marry/notice", "roomid=$room noticeid source", Toast::None, Once};
constexpr Operation marryVideoApiNotice{"/v2/wolf/vmarry/notice", "roomid=$room noticeid source", Toast::None, Once};
// The room goes out as cid, as in sendProps and zoomSeat, not as roomid.
constexpr Operation startTeamGame{"/v2/wolf/vmarry/startStage",
                                  "cid=$room mode userList groupType allowProp redTeamList blueTeamList",
                                  Toast::Standard, Once};
constexpr Operation getPropBoxConfig{"/v2/wolf/vmarry/config", "", Toast::Standard};
constexpr Operation getOpenBoxPageRule{"/v3/wolf/clientconfig/getRuleConfigInfo", "pageId", Toast::Standard};
constexpr Operation getPropsList{"/v2/wolf/vmarry/propsList", "", Toast::Standard, StaysTrue};
// Not marked Once. When the reply is lost the prop may already be spent, so the text asks the user
// to check what is left before he tries again.
constexpr Operation sendProps{"/v2/wolf/vmarry/usedProps", "propsId cid=$room targetKanuId", Toast::Message, 0,
                              "网络异常，重新使用前请先查看剩余道具"};
constexpr Operation zoomSeat{"/v2/wolf/vmarry/zoom", "cid=$room seatId", Toast::Standard, Once};

// Names a user and a page of the list, but no room.
constexpr Operation follower{"/v2/wolf/auction/follower", "remoteid index count flag", Toast::None, Needed};

}  // namespace kx::room::op
