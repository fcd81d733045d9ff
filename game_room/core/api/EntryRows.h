/*
 * Describes the requests that lead into rooms and out of them, and those that ask about rooms and
 * users, follow or share. Most rows are plain constants; a few are derived from others, so that
 * path and fields are written once. Rows with "roomid=$room" speak of the room the user is in,
 * while a bare "roomid" lets the caller name another.
 */
#pragma once
#include "foundation/api/Operation.h"

// Ways into a room and out of it, and facts about rooms and users.
namespace kx::room::op {

constexpr Operation hasRoomPassword{"v2/wolf/room/hasPwd", "roomid=$room", Toast::None};
constexpr Operation getRoomInfoByKanuid{"v2/wolf/room/currentInfo", "remoteid", Toast::None};
// The room is a bare field, because the user isn't in it yet.
constexpr Operation joinRoom{"v2/wolf/room/join", "roomid inner_source password guide_kanuid", Toast::None, Traced};
constexpr Operation roomExtraInfo{"v2/wolf/room/extraInfo", "roomid=$room flag", Toast::None, Traced | Needed};
constexpr Operation syncRoomInfo{"/v2/wolf/room/extra", "roomid=$room", Toast::None, Traced | Needed};
constexpr Operation quitRoom{"v2/wolf/room/quit", "roomid=$room is_favorite leave_reason", Toast::None, Traced};
constexpr Operation quitWin{"v2/wolf/room/quitWin", "status=#0 roomid=$room"};
constexpr Operation smallRoomjoinRoom{"/v2/wolf/cabin/join", "roomid parent_roomid inner_source", Toast::None};
// The same ways in for whoever belongs there already: until an answer comes he waits at the door.
constexpr Operation untilAnswered(Operation way) {
  // Works on its own copy and adds to the rules that are there: joinRoom keeps Traced and becomes
  // Traced, Once and Needed as rejoinRoom, while joinRoom itself still gets a single try.
  way.rules |= Once | Needed;
  return way;
}
constexpr Operation hasOwnRoomPassword = untilAnswered(hasRoomPassword);
constexpr Operation rejoinRoom = untilAnswered(joinRoom);
constexpr Operation joinOwnHut = untilAnswered(smallRoomjoinRoom);
// Unlike quitRoom, the caller names both the small room and its parent.
constexpr Operation cabinquitRoom{"/v2/wolf/cabin/quit", "roomid leave_reason parent_roomid"};
constexpr Operation refreshChannelKey{"v2/wolf/user/channelkey", "roomid=$room uid=$uid"};
// For a small room the key also needs the parent, which the caller gives.
constexpr Operation cabinrefreshChannelKey{"v2/wolf/cabin/channelkey", "parent_roomid roomid=$room uid=$uid"};

// ---- Rooms and users
constexpr Operation myRelation{"/v2/wolf/user/myRelation", "roomid=$room"};
constexpr Operation userProfile{"/v2/wolf/user/profile", "remoteid roomid=$room type"};
constexpr Operation joinUserProfile{"/v2/wolf/room/getJoinUserInfo", "remoteid"};
constexpr Operation roomProfile{"/v2/wolf/room/profile", "roomid=$room", Toast::Message, Needed};
// This path spells the field "roomId", with a capital I.
constexpr Operation roomLeavelInfo{"/v3/wolf/hierarchy/index", "roomId=$room", Toast::Message, Needed};
constexpr Operation getNoticeSetting{"/v2/wolf/room/noticeSwitch", "roomid=$room", Toast::None, Needed};
// Follows the room, or no longer. Only the first has words for an answer that never came.
constexpr Operation noticeRoom{"/v2/wolf/room/noticeRoom", "roomid=$room status", Toast::Message, NeedsEc0 | Once,
                               "关注失败"};
// Built from the members of noticeRoom, so a change of path, fields or rules there holds here too.
// The caller's status tells following from unfollowing.
constexpr Operation unfollowRoom{noticeRoom.path, noticeRoom.fields, noticeRoom.toast, noticeRoom.rules};
constexpr Operation getBabyRedDotInfo{"v3/wolf/baby/getUserRedDotInfo", ""};
constexpr Operation isUserHaveRealNameAuth{"/v2/wolf/vmarry/isIdentify", "kanuid=$self", Toast::None, Once};
constexpr Operation requestGetNobilityInfo{"/v2/wolf/nobility/getNobilityInfo", "level"};

// ---- Following, recommending, sharing
constexpr Operation addFollow{"/v2/wolf/user/follow", "remoteid", Toast::None, Once};
// Asks about several users at once, while addFollow takes a single one.
constexpr Operation requestFollow{"/v2/wolf/user/isFollow", "roomid=$room remoteids"};
constexpr Operation getRoomIdList{"/v2/wolf/list/recommend", "mode cachePolicy=#1 roomid=$room"};
constexpr Operation shareFeedInfo{"/v2/wolf/share/shareFeedInfo", "roomid=$room", Toast::Message, Once};
constexpr Operation shareWithnoticeFans{"/v2/wolf/share/noticeFans", "roomid=$room", Toast::Lost, Once};
constexpr Operation shareSendMsg{"/v2/wolf/share/sendMsg", "roomid=$room id type", Toast::None, Once};
// Sends the room's mode along, filled in from the row.
constexpr Operation shareSuccess{"/v2/activity/national/report", "roomid=$room roomModel=$mode", Toast::None, Once};

}  // namespace kx::room::op
