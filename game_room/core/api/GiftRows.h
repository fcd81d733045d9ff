/*
 * Describes the requests for gift lists, balances and ranks. Many are Needed and show no toast:
 * they fill panels, and are repeated quietly until an answer comes.
 */
#pragma once
#include "foundation/api/Operation.h"

// Gift lists, balances and ranks. Gifts themselves are sent by `GiftSender`.
namespace kx::room::op {

// Goes to the gift service instead of the default one. The service is the last member, so the text
// before it has to be given too.
constexpr Operation requestGiftList{"/v2/vgift/service/getGiftList", "app_id", Toast::None, Needed, "", Service::Gift};
constexpr Operation getGiftInfo{"/v2/wolf/room/getGiftInfo", "roomid=$room", Toast::Standard, Needed};
// The same fields as getGiftInfo on another path; the caller chooses by the kind of room.
constexpr Operation smallRoomgetGiftInfo{"/v2/wolf/cabin/getGiftInfo", "roomid=$room", Toast::Standard, Needed};
// Changes a setting, and is the one row here with Once.
constexpr Operation setupFisrtGift{"/v2/wolf/setting/listGift", "roomid=$room giftid", Toast::Message, Once};
constexpr Operation getSelectedSkinByGiftid{"/v2/wolf/skin/getSelectedSkinByGiftid", "giftid", Toast::None, Needed};
constexpr Operation getBalance{"/v2/wolf/user/getBalance", "roomid=$room kanuids", Toast::None, Needed};
// The same request as getBalance, but tried once and with a toast, where the other repeats
// silently.
constexpr Operation marryGetBalance{"/v2/wolf/user/getBalance", "roomid=$room kanuids", Toast::Standard};
constexpr Operation requestGiftProfile{"/v2/wolf/user/giftProfile", "remoteid roomid=$room"};

constexpr Operation requestRankContribute{"/v2/wolf/rank/contribute", "roomid=$room type", Toast::None, Needed};
constexpr Operation requestModelRank{"/v2/wolf/rank/modelRank", "roomid=$room index offset type", Toast::None, Needed};
constexpr Operation requestOnlineList{"/v2/wolf/list/online", "index count roomid=$room filter", Toast::None, Needed};
constexpr Operation getRoomHourData{"/v2/wolf/rank/hot", "", Toast::None, AsIs};
constexpr Operation getRoomRankData{"/v2/wolf/rank/roomV2", "", Toast::None, AsIs | Needed};
constexpr Operation getRoomCharmRankData{"/v2/wolf/rank/charm", "", Toast::None, AsIs};
constexpr Operation getPersonRankData{"/v2/wolf/rank/personV2", "", Toast::None, AsIs | Needed};
// These two take the kind of rank from the caller, unlike the four above.
constexpr Operation getLoverRoomRankData{"/v3/wolf/room/sweetHeartRank", "rankType", Toast::None, Bare | Needed};
constexpr Operation getAutionRoomRankData{"/v3/wolf/room/auctionRank", "rankType", Toast::None, Bare | Needed};
constexpr Operation charmGuards{"/v2/wolf/rank/charmGuards", "index count"};

}  // namespace kx::room::op
