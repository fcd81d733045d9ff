/*
 * Describes the requests of the personal centre, its settings and gift wall, the room search, the
 * gifts for new players and the popups. Rows that read and rows that change something often come
 * in pairs and differ in their flags: the reading one has Needed or StaysTrue, the changing one
 * Once.
 */
#pragma once
#include "foundation/api/Operation.h"

// The personal centre, gifts for newcomers, and requests of popups.
namespace kx::hall::op {

// No $self here: the caller has to name the user, even for the user's own centre.
constexpr Operation requestUserCenter{"/v2/wolf/user/centerV2", "kanuid cachePolicy=#1", Toast::None, Needed};
constexpr Operation fetchUserSetStatus{"/v2/wolf/setting/settingStatus", "", Toast::EmFirst, NeedsEc0 | StaysTrue};
// AsIs stands with an empty list of names, so the row doesn't tell which fields the server
// expects; the caller has to know them.
constexpr Operation requestUserUpdate{"/v2/wolf/user/update", "", Toast::EmFirst, NeedsEc0 | AsIs | Once};
constexpr Operation requestUserCharm{"/v2/wolf/user/charm", "", Toast::None, Needed};
constexpr Operation requestUserFlush{"/v3/wolf/giftFlush/info", "", Toast::None, Needed};

constexpr Operation accompanySelect{"/v2/wolf/accompany/select", "base_id", Toast::None, Once};
// A row that stops after the names takes Operation's defaults, under which a failure shows no
// toast, as the test of getBeforeLevelInfo has it.
constexpr Operation accompanyList{"/v2/wolf/accompany/list", ""};
constexpr Operation giftwall{"/v2/wolf/gift/giftWall", "kanuid"};
constexpr Operation giftWallSetWear{"/v2/wolf/gift/setWear", "medal_id status", Toast::None, Once};
constexpr Operation giftWallSetShow{"/v2/wolf/gift/setShow", "status", Toast::None, Once};
constexpr Operation requestLabelSettingList{"/v3/wolf/userOption/labelSwitch", "", Toast::None, AsIs | StaysTrue};
constexpr Operation requestLabelSettingModify{"/v3/wolf/userOption/alterLabelSwitch", "", Toast::Message, AsIs | Once};

constexpr Operation toSearch{"/v2/wolf/center/toSearch", "", Toast::None, Needed};
constexpr Operation doSearch{"/v2/wolf/center/doSearch", "roomid", Toast::None, Once};

constexpr Operation newUsersActivityInfo{"/v2/wolf/mall/newUsersActivityInfo", "", Toast::None, StaysTrue};
constexpr Operation activityNationalEntry{"/v2/activity/national/entry", "type=#1 roomid="};
constexpr Operation newUsersGetReward{"/v2/wolf/mall/draw", "task_id site=hall", Toast::Message, Once};
constexpr Operation getMessageBoxInfo{"/v2/wolf/center/window", "rekanuid type relation"};
constexpr Operation getNewPlayerGiftInfo{"/v2/wolf/novice/home", "", Toast::Lost};
// The purchase may have gone through although the reply was lost, so the text sends the user to
// the gift bag before a second try.
constexpr Operation buyNewPlayerGift{"/v2/wolf/novice/buy", "room_id=", Toast::Lost, Once,
                                     "网络异常，重新购买前请先查看礼物背包"};
constexpr Operation getNewPlayerGiftInfoV2{"/v2/wolf/novice/twist", "", Toast::Lost};
constexpr Operation buyNewPlayerGiftV2{"/v2/wolf/novice/packingBuy", "rekanuid= package_type", Toast::Lost, Once,
                                       "网络异常，重新购买前请先查看礼物背包"};
// Answers the invitation that handQuery asks about, by the same two fields.
constexpr Operation handInvite{"/v2/activity/marry/inviteResponse", "activity_id rekanuid", Toast::None, Once};
constexpr Operation handQuery{"/v2/activity/marry/handQuery", "activity_id rekanuid", Toast::None, Needed};

}  // namespace kx::hall::op
