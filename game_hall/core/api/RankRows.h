/*
 * Describes the requests of the leaderboards, their privacy setting, the week stars and sharing.
 */
#pragma once
#include "foundation/api/Operation.h"

// Leaderboards, week stars, and sharing them.
namespace kx::hall::op {

// The four rows with AsIs list no field names, so their callers settle the fields.
constexpr Operation requestRankPerson{"/v2/wolf/rank/personV2", "", Toast::None, AsIs | Needed};
constexpr Operation requestRankRoom{"/v2/wolf/rank/roomV2", "", Toast::None, AsIs | Needed};
constexpr Operation requestRankGetPrivacy{"/v2/wolf/rank/getPrivacy", "", Toast::None, AsIs | StaysTrue};
constexpr Operation requestRankModifyPrivacy{"/v2/wolf/rank/modifyPrivacy", "", Toast::None, AsIs | Once};
constexpr Operation weekStarList{"/v2/wolf/rank/weekStars", "rank_type gift_id", Toast::None, Needed};
constexpr Operation shareFeedInfo{"/v2/wolf/share/shareHallFeedInfo", "activity_id", Toast::Message, Once};
// KXWolfComponentShare sends the activity's id as "roomid" here.
constexpr Operation shareSendMsg{"/v2/wolf/share/sendHallMsg", "roomid id type", Toast::None, Once};

}  // namespace kx::hall::op
