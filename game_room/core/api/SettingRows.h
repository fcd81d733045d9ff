/*
 * Describes the requests that read or change a room's settings, handle its members and report from
 * the client, as constants that other code sends. Several rows share a path and differ in a fixed
 * field, the toast or the flags, so a changed path has to be changed in each of them. The choice
 * of toast decides who tells the user about a failure.
 */
#pragma once
#include "foundation/api/Operation.h"

// The room's settings, its members, dice and sounds.
namespace kx::room::op {

constexpr Operation setRoomMode{"/v2/wolf/setting/updateModel", "roomid=$room model", Toast::EmFirst, Once};
// Brings its own text for a failure, which setRoomNotice and setRoomPassWord go without.
constexpr Operation setRoomName{"/v2/wolf/setting/updateTitle", "roomid=$room title", Toast::Message, NeedsEc0 | Once,
                                "网络异常，请稍后重试"};
constexpr Operation setRoomNotice{"/v2/wolf/setting/updateNotice", "roomid=$room notice", Toast::Message,
                                  NeedsEc0 | Once};
constexpr Operation setRoomPassWord{"/v2/wolf/setting/updatePwd", "roomid=$room password", Toast::Message,
                                    NeedsEc0 | Once};
constexpr Operation getRelRoomList{"/v2/wolf/setting/getGroup", "roomid=$room", Toast::None, Needed};
constexpr Operation setRelRoomList{"/v2/wolf/setting/setGroup", "roomid=$room gid", Toast::None, Once};
// The same path as addBlack, with the type fixed at 2, so a caller gives only the user.
constexpr Operation setRoomBlackListCancel{"/v2/wolf/room/block", "roomid=$room remoteid type=#2", Toast::None, Once};
// Stands to setManager as the row above stands to addBlack: one path, with the type fixed.
constexpr Operation setRoomManagerCancel{"/v2/wolf/room/manager", "roomid=$room remoteid type=#2", Toast::None, Once};

constexpr Operation getRoomSettingInfo{"/v2/wolf/setting/settingInfo", "roomid=$room", Toast::EmFirst, Once};
// Asks the same as getRoomSettingInfo but without a toast, for a look that the user needn't
// notice. It borrows path and fields, so it must stay below that row and follows its changes.
constexpr Operation lookUpRoomSettings{getRoomSettingInfo.path, getRoomSettingInfo.fields, Toast::None, Needed};
constexpr Operation uploadRoomCover{"/v2/wolf/setting/updateCover", "roomid=$room guid", Toast::None,
                                    Once};  // the caller says that it failed
// The one row here with ToastsRefusal, together with a text of its own.
constexpr Operation setbarrage{"/v2/wolf/setting/barrage", "roomid=$room status", Toast::EmFirst,
                               NeedsEc0 | ToastsRefusal | Once, "网络请求错误"};
// Names the user beside the room, and calls its value state where setbarrage says status.
constexpr Operation setFlushSwitch{"/v3/wolf/giftFlush/alterSwitch", "kanuid=$self roomid=$room state", Toast::Standard,
                                   NeedsEc0 | Once};

constexpr Operation roomBgList{"/v3/wolf/room/roomBgList", "roomid=$room", Toast::Standard, Once};
constexpr Operation setRoomBg{"/v3/wolf/room/setRoomBg", "roomid=$room type bgUrl svgaUrl", Toast::Standard, Once};

// ---- Members
constexpr Operation setManager{"/v2/wolf/room/manager", "roomid=$room remoteid type", Toast::Message, Once};
constexpr Operation addBlack{"/v2/wolf/room/block", "roomid=$room remoteid type", Toast::None, Once};
constexpr Operation kicKRoom{"/v2/wolf/room/kick", "roomid=$room remoteid", Toast::None, Once};

// ---- Dice, sounds, activities
constexpr Operation roomSendDice{"/v2/wolf/room/sendDice", "roomid=$room room_type", Toast::EmFirst};
constexpr Operation playSound{"/v2/wolf/room/setSound", "roomid=$room soundid"};
// The type is fixed, so the caller has nothing to add.
constexpr Operation refreshActivityList{"v2/activity/national/entry", "type=#2 roomid=$room"};
constexpr Operation refreshActivityTime{"/v2/wolf/novice/countDown", "activity_id"};
constexpr Operation activityRankEntry{"/v2/activity/competition/roomEntry", ""};

// ---- The client's own records
constexpr Operation clientLog{"/v2/wolf/data/clientLog", "roomid=$room category=NewWolfRoom msg url time"};
// Unlike clientLog it sends no fixed category; the caller names the source and the button.
constexpr Operation appLog{"/v2/wolf/data/appLog", "roomid=$room source buttonid ext extra"};

}  // namespace kx::room::op
