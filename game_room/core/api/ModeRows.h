/*
 * Describes each request as a constant row: its path, its fields, how a failure is shown and how
 * the call is treated. A field written with "=" is filled in by the row, such as the room or the
 * own user, and a bare name has to come from the caller. Rows built with undoing are tied to the
 * row they take back. Where a row has Toast::None, the caller has to show a failure if the user
 * should see it.
 */
#pragma once
#include "foundation/api/Operation.h"

// Requests of single game modes.
namespace kx::room::op {

// ---- Four-guest rooms
constexpr Operation fourVideoScaleSeat{"/v3/wolf/bigShow/alterBigShow", "roomid=$room0 seatid|0", Toast::Message, Once};
constexpr Operation getAllMicData{"v3/wolf/bigShow/queryNormalUserSeatInfos", "roomid=$room", Toast::Standard};
// The room goes out as cid here, not as roomid as in the row above. `code` comes from the caller,
// for the start and for the end.
constexpr Operation pluginGameStart{"v3/wolf/plugin/start", "cid=$room code", Toast::Standard, Once};
// Refers to pluginGameStart, which must stay above: a constant expression can only use constants
// that are already defined.
constexpr Operation pluginGameEnd =
    undoing(pluginGameStart, {"v3/wolf/plugin/end", "cid=$room code", Toast::Standard, Once});

// ---- Werewolf game
constexpr Operation gameReady{"/v2/wolf/game/ready", "roomid=$room seatid", Toast::Message, Once};
// Takes the same room and seat as gameReady but has no toast, so a failed cancel stays unseen
// unless the caller shows it.
constexpr Operation gameReadyCancel =
    undoing(gameReady, {"/v2/wolf/game/cancel", "roomid=$room seatid", Toast::None, Once});
constexpr Operation gameStart{"/v2/wolf/game/start", "roomid=$room", Toast::Message, Once};
constexpr Operation getGameInfo{"/v2/wolf/game/stageData", "roomid=$room", Toast::None, Needed};
constexpr Operation changePlayerMicStatus{"/v2/wolf/mic/wolfAllControl", "roomid=$room seatid status", Toast::None,
                                          Once};
constexpr Operation killGameSpeakRecord{"/v2/wolf/mic/speak", "roomid=$room"};
constexpr Operation retryWindow{"/v2/wolf/game/retryWindow", "roomid=$room", Toast::None};
constexpr Operation retryMode{"/v2/wolf/game/retry", "roomid=$room", Toast::None, Once};
constexpr Operation killSendBarrage{"/v2/wolf/game/sendBarrage", "roomid=$room text|", Toast::None};
// The row knows only the room. The card's id and type, the game and the role must come from the
// caller, who has to keep them from the running game.
constexpr Operation useIdentityCard{"/v2/wolf/game/identityCard", "id type gameid role roomid=$room", Toast::None,
                                    Once};
// Needs the round, where useIdentityCard needs an id and a role, so the two can't share one set of
// fields.
constexpr Operation useDelayCard{"/v2/wolf/game/delayedCard", "type gameid round roomid=$room", Toast::None, Once};

// ---- Undercover word game
constexpr Operation spyGameStart{"/v3/wolf/spy/startSpyGame", "cid=$room kanuid=$self gameType=105", Toast::Message,
                                 Once};
// The player is fixed to $self, so a caller can't pass over somebody else's turn with this row.
constexpr Operation skipSpeak{"/v3/wolf/spy/skipSpeak", "cid=$room kanuid=$self", Toast::Message, Once};
constexpr Operation getSpyGameInfo{"/v3/wolf/spy/queryGameData", "cid=$room kanuid=$self", Toast::None, Needed};
constexpr Operation guessingWord{"/v3/wolf/spy/guessingWord", "cid=$room kanuid=$self word giveUp", Toast::Standard,
                                 Once};

// ---- Mini-games and billiards
constexpr Operation playGame{"/v2/wolf/game/play", "mode", Toast::Message, Once};
constexpr Operation quitByFollowList{"/v3/wolf/miniGame/followList", "cid=$room0"};
constexpr Operation quitByFollowUser{"/v3/wolf/miniGame/followUser", "remoteIds", Toast::None, Once};
// Callers pick a list by its index: 0 is the user's record, 1 the day's ranking, 2 the week's. The
// order is therefore part of the interface, and a further list belongs at the end.
constexpr Operation getGameRankList[] = {
    {"v3/wolf/game/taiqiu/user/record", "", Toast::Standard, AsIs | Needed},
    {"v3/wolf/game/taiqiu/dayRank", "", Toast::Standard, AsIs | Needed},
    {"v3/wolf/game/taiqiu/weekRank", "", Toast::Standard, AsIs | Needed},
};

// ---- Blind-date heartbeat choice
constexpr Operation selectHeartBeat{"/v2/wolf/dating/select", "roomid=$room", Toast::None, Once};
// The only one of the three heartbeat rows that needs a kanuid from the caller, and the only one
// with a toast of its own.
constexpr Operation confirmHeartBeat{"/v2/wolf/dating/confirm", "roomid=$room kanuid", Toast::Lost, Once};
constexpr Operation announceHeartBeat{"/v2/wolf/dating/announce", "roomid=$room", Toast::None, Once};

// ---- Couple-making show
constexpr Operation allsupportList{"/v2/wolf/couple/likeList", "remoteid roomid=$room index count=#20", Toast::Standard,
                                   Needed};
constexpr Operation lcnmStepNotice{"/v2/wolf/couple/notice", "roomid=$room noticeid", Toast::Message, Once};
constexpr Operation lcnmHeartSelect{"/v2/wolf/couple/select", "roomid=$room like_kanuid", Toast::Standard, Once};

// ---- Relationship auction
constexpr Operation auctionRankList{"/v2/wolf/auctions/rank", "roomid=$room", Toast::None, Needed};
constexpr Operation getAuctionRelationList{"/v2/wolf/auctions/setting", "roomid=$room", Toast::Standard};
// Page and size both come from the caller, while allsupportList above fixes its count in the row.
constexpr Operation lrmmV2SaleHistory{"/v2/wolf/auctions/history", "roomid=$room index count", Toast::None, Needed};
// Goes to the gift service, which knows the room as scene_id. The service is the last member, so
// the ones before it have to be written out, even the empty text.
constexpr Operation getAuctionGiftList{"/v2/vgift/service/getGiftList",
                                       "app_id=2001 scene_id=$room ext_type=1",
                                       Toast::Standard,
                                       Needed,
                                       "",
                                       Service::Gift};
constexpr Operation startToAuction{"/v2/wolf/auctions/start", "type time gift roomid=$room", Toast::Standard, Once};
constexpr Operation lrmmV2CloseSetting{"/v2/wolf/auctions/closeSetting", "roomid=$room"};
constexpr Operation lrmmV2End{"/v2/wolf/auctions/end", "roomid=$room", Toast::Message, Once};
constexpr Operation lrmmV2NextStep{"/v2/wolf/auctions/next", "roomid=$room", Toast::Message, Once};

// ---- Retired mode 12
constexpr Operation firstChoose{"/v2/wolf/love/seize", "roomid=$room", Toast::Except602, Once};
// The rows of this mode keep code 602 out of the toast, so a caller that has to react to it must
// look at the reply's code.
constexpr Operation hostOperate{"/v2/wolf/love/notice", "roomid=$room noticeid", Toast::Except602, Once};
constexpr Operation askSelection{"/v2/wolf/love/ask", "roomid=$room selected type", Toast::Except602, Once};
constexpr Operation answerSelection{"/v2/wolf/love/answer", "roomid=$room selected type", Toast::Except602, Once};

// ---- Retired mode 16
constexpr Operation dowryList{"/v2/wolf/adore/dowryList", "roomid=$room index offset", Toast::Standard};
// The limit is fixed here, so a caller moves through the list by `start` alone.
constexpr Operation helpRank{"/v2/wolf/adore/helpRank", "roomid=$room start limit=20 remoteid", Toast::Standard};
// Paged by index and offset, both from the caller, so paging code written for helpRank does not
// fit here.
constexpr Operation giftRank{"/v2/wolf/adore/giftRank", "roomid=$room remoteid index offset", Toast::Standard};
constexpr Operation LJZNNoticeState{"/v2/wolf/room/noticeState", "roomid=$room state", Toast::Standard, Once};
constexpr Operation addDowry{"/v2/wolf/adore/addDowry", "roomid=$room giftid count", Toast::None, Once};
constexpr Operation getDowryList{"/v2/wolf/adore/getDowryList", "roomid=$room0"};
constexpr Operation detailSweets{"/v2/wolf/adore/detailSweets", "roomid=$room0", Toast::Standard};
constexpr Operation listSweets{"/v2/wolf/adore/listSweets", "roomid=$room0 gameid", Toast::Standard};
constexpr Operation grabSweets{"/v2/wolf/adore/grabSweets", "roomid=$room0 gameid", Toast::None, Once};
// The reverse of Except602: code 407 alone brings a toast, and other failures are left to the
// caller.
constexpr Operation changeStep{"/v2/wolf/adore/notice", "roomid=$room0 noticeid gameid bureau", Toast::Only407, Once};
constexpr Operation dowryCompose{"/v2/wolf/adore/composeDowry", "roomid=$room0 giftid count bags", Toast::Message,
                                 Once};
// Takes no fields, so the request doesn't say which room it comes from.
constexpr Operation bagGiftList{"/v2/wolf/adore/bagGiftList", "", Toast::Message};

}  // namespace kx::room::op
