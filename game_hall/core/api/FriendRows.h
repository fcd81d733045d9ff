/*
 * Describes the requests about friends as constants, which a caller hands to HttpRequestManager's
 * call along with the fields. A row holds the path, the names of the fields and the way a failure
 * is shown, then flags and sometimes a text. A plain name is for the caller to fill; a name with
 * an equals sign has its value in the row.
 */
#pragma once
#include "foundation/api/Operation.h"

// Close friends, masters and apprentices.
namespace kx::hall::op {

constexpr Operation requestFriendshipList{"/v2/wolf/friend/list", "index count guide read_time", Toast::None, Needed};
constexpr Operation requestSeting{"/v2/wolf/setting/getSwitch", "", Toast::Message, StaysTrue, "网络出错"};
constexpr Operation setSeting{"/v2/wolf/setting/setSwitch", "type status", Toast::None, Once};
constexpr Operation setFocuseSomeOne{"/v2/wolf/user/follow", "remoteid", Toast::None, Once};
constexpr Operation removeFriend{"/v2/wolf/friend/remove", "remoteid relation", Toast::None, Once};
constexpr Operation deleteFriend{"/v2/wolf/friend/delete", "remoteid", Toast::None, Once};
// The other user is friendKanuid here, but remoteKanuid in applyChangeCustomRelation and remoteid
// elsewhere, so take the spelling from the row.
constexpr Operation selectWings{"/v3/wolf/friend/selectWing", "type friendKanuid", Toast::Message, Once};
constexpr Operation requestRelationnumber{"/v2/wolf/friend/myRelation", "", Toast::Message, Needed, "网络出错"};
constexpr Operation applySetRelation{"/v2/wolf/friend/create", "remoteid relation follow", Toast::Lost, Once};
constexpr Operation applyChangeRelation{"/v2/wolf/friend/update", "remoteid relation up_relation", Toast::Lost, Once};
// HttpRequestManager::known turns "self" into the id of the current user, so callers can leave out
// kanuid. It knows no other name.
constexpr Operation applyChangeCustomRelation{"/v2/wolf/friend/updateRelationName",
                                              "kanuid=$self remoteKanuid relationName", Toast::Lost, Once};
constexpr Operation friendApplyList{"/v2/wolf/friend/applyList", "index count", Toast::None, Needed};
constexpr Operation friendMsgList{"/v2/wolf/friend/recordList", "index count", Toast::None, Needed};
// Takes the same fields as friendRefuse, so one set serves both answers.
constexpr Operation friendAccept{"/v2/wolf/friend/accept", "remoteid relation type", Toast::None, Once};
constexpr Operation friendRefuse{"/v2/wolf/friend/reject", "remoteid relation type", Toast::None, Once};
constexpr Operation requestCallFriendList{"/v2/wolf/friend/callList", "index count", Toast::None, Needed};
constexpr Operation callFriend{"/v2/wolf/friend/call", "remoteid", Toast::Lost, Once};
constexpr Operation friendRedDot{"/v2/wolf/friend/redDot", "type", Toast::Message};

constexpr Operation hasSectApprenticeFlag{"/v2/wolf/teacher/hasApprenticeFlag", "kanuid remoteid type", Toast::Standard,
                                          Needed};
constexpr Operation sectRelationApply{"/v2/wolf/teacher/changeRelation", "remoteid type flag=#2", Toast::Standard,
                                      Once};

}  // namespace kx::hall::op
