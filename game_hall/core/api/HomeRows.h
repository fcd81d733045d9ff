/*
 * Describes the requests of the home page: entering and leaving it, its lists, and the ways into a
 * room. The list rows have an empty path, because HttpRequestManager::loadList copies the row and
 * puts in the path of the tab. The other rows can go straight to call.
 */
#pragma once
#include "foundation/api/Operation.h"

// Requests of the home page and its lists.
namespace kx::hall::op {

constexpr Operation login{"v2/wolf/center/login", "activity activity_id invite_id", Toast::Host, Needed};
constexpr Operation quit{"v2/wolf/center/quit", "", Toast::Host};
constexpr Operation requestTagList{"/v3/wolf/center/tabConfig", "", Toast::None, Needed};
constexpr Operation getRecommendInfo{"/v2/wolf/center/extraInfo", "", Toast::None, Needed};
constexpr Operation getBeforeLevelInfo{"/v2/wolf/nobility/getBeforeLevelInfo", ""};
constexpr Operation appLog{"/v2/wolf/data/appLog", "buttonid", Toast::None};
constexpr Operation requestConfigInfo{"/v3/wolf/clientconfig/getInfo", "pageId"};
constexpr Operation babyRuleConfig{"/v3/wolf/baby/babyRuleConfig", "subKey", Toast::None, Bare | Needed};

// ---- Lists. Their tabs name the path.
constexpr Operation refreshData{"", "tabkey cachePolicy=#1 index=#0 offset=#0", Toast::None, Needed};
// Continues what refreshData began: the first page fixes index and offset at 0 and sends
// cachePolicy 1, while here the caller brings the offset and cachePolicy is 0.
constexpr Operation loadMoreData{"", "index|0 cachePolicy=#0 offset tabkey"};
constexpr Operation refreshGameData{"", "tabkey cachePolicy=#1 pageNum=#1 pageSize=#20", Toast::None, Needed};
constexpr Operation loadGameMoreData{"", "index=0 cachePolicy=#0 pageNum pageSize=#20 tabkey"};
constexpr Operation myFocus{"v3/wolf/center/myFocus", "cachePolicy=#1 focus_type=#2", Toast::Host, Needed};
constexpr Operation getNewBroadcastList{"/v3/wolf/broadcast/getNewBroadcastList", "source"};

// ---- Ways into a room
constexpr Operation playDavoRureGame{"/v2/wolf/game/play", "mode subMode", Toast::Message, Once};
// Takes the same mode and subMode as playDavoRureGame; only the path differs.
constexpr Operation requestForDavoRureRoom{"/v2/wolf/game/match", "mode subMode", Toast::Message, Once};
constexpr Operation requestCenterMachRoom{"/v3/wolf/center/roomMatch", "keyName", Toast::Message, Once};

// ---- The user's own room
constexpr Operation createBefore{"/v3/wolf/center/createBefore", "", Toast::Host, Once};
// PageWins lets the page's own "source" beat the caller's: a caller's "button" goes out as "page"
// if the page was opened with that.
constexpr Operation createRoom{"/v2/wolf/center/create", "roomkey=friend name cover source mode subMode", Toast::Lost,
                               PageWins | Once};

}  // namespace kx::hall::op
