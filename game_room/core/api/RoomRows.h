/*
 * Describes requests as compile-time constants: each row joins a path to its fields, its way of
 * toasting and its flags, and some add a text or another service. Nothing is sent from here; a row
 * takes effect when other code hands it on. The arguments go by position, so a row that needs a
 * later one must write out those before it. Being constexpr, each constant is local to the source
 * file that includes it.
 */
#pragma once
#include "foundation/api/Operation.h"

// Seat invitations, the clan, host claws, the mall: what the room asks beside seats and settings.
namespace kx::room::op {

// ---- Seat invitations
constexpr Operation sendInvite{"/v2/wolf/mic/sendInvite", "roomid=$room remoteid flag flag_role type=1",
                               Toast::Standard, Once};
// The 0 stands before the 1 in fans_switch, the reverse of getCartoon in getMagicCubeInfo. Copying
// the wrong pattern would turn the switch round.
constexpr Operation acceptInvite{"/v2/wolf/mic/acceptInvite", "roomid=$room flag flag_role type|1 fans_switch?0:1",
                                 Toast::Standard, Once};
// Names the room alone, without the flag and flag_role that accepting carries.
constexpr Operation refuseInvite{"/v2/wolf/mic/refuseInvite", "roomid=$room", Toast::Standard, Once};
constexpr Operation requestInviteList{"/v2/wolf/mic/inviteList", "index count roomid=$room filter", Toast::None,
                                      Needed};

// ---- Room configuration and switches
constexpr Operation roomconfigInfo{"/v2/wolf/room/configInfo", "roomid=$room", Toast::None, StaysTrue};
constexpr Operation requestConfigEntranceInfo{"/v3/wolf/clientconfig/moreButtons", "roomid=$room", Toast::None, Needed};
// Takes the same fields as roomDriveSwitch, but without a toast, so a failure has to be shown by
// the caller if the user is to hear of it.
constexpr Operation oralRedSwitch{"/v2/wolf/bag/commandSwitch", "roomid=$room status", Toast::None, Once};
constexpr Operation roomDriveSwitch{"/v2/wolf/nobility/carSwitch", "roomid=$room status", Toast::Standard, Once};
// The empty text is there to reach the last argument, the service. The fields name a source and no
// room.
constexpr Operation setVideoEffectSwitch{
    "/union/center/alterSimpleScreen", "source=WOLF userSwitch", Toast::Standard, NeedsEc0 | Once, "", Service::Union};
// Status is written as a choice with 0 first, unlike the plain status of the two switches above.
constexpr Operation changeSetSwitch{"/v2/wolf/setting/setSwitch", "type status?0:1", Toast::None, Once};
constexpr Operation getSetSwitch{"/v2/wolf/setting/getSwitch", ""};
// Uses $room0 where the other rows have $room; keep the difference when copying a row.
constexpr Operation quitByStay{"/v2/wolf/room/quitByStay", "cachePolicy=#2 roomid=$room0"};
constexpr Operation queryUserKickStatus{"/v2/wolf/share/queryUserKickStatus", "", Toast::Standard, Once};
constexpr Operation loginClockIn{"/v2/wolf/room/clockIn", "", Toast::Message, Once | Needed};

// ---- Clan occupation and calls
constexpr Operation getOccupyFamilyInfo{"/v2/wolf/family/occupyRoom", "roomid=$room family_id|", Toast::Standard,
                                        Needed};
constexpr Operation getOccupyFamilyMemberList{"/v2/wolf/family/occupyList", "roomid=$room family_id| start limit",
                                              Toast::Standard, Needed};
// The limit has 20 behind its bar, while the occupation list above leaves its limit bare.
constexpr Operation getFamilyCallList{"/v2/wolf/family/callList", "roomid=$room family_id| start limit|20",
                                      Toast::Standard, Needed};
constexpr Operation callPlayer{"/v2/wolf/family/call", "roomid=$room family_id| kanuid", Toast::Standard, Once};

// ---- Host claws
constexpr Operation getClawInfo{"/v2/wolf/host/getClawInfo", "roomid=$room", Toast::Message, StaysTrue};
constexpr Operation giveClaw{"/v2/wolf/host/giveClaw", "roomid=$room num host_id", Toast::Message};
// Takes the same fields as giveClaw on another path. The 0 is written out so that the text can
// follow. That text sends the user to his remaining claws first: without a reply he can't know
// whether they were given, and a second try could give them twice.
constexpr Operation newGiveClaw{"/v2/wolf/host/giveClawV2", "roomid=$room num host_id", Toast::Message, 0,
                                "网络异常，重新赠送前请先查看剩余爪子"};
constexpr Operation sendClawRepeatMsg{"/v2/wolf/host/sendClawRepeatMsg", "host_id roomid=$room", Toast::Message};

// ---- Friends and couple invitations
constexpr Operation friendRedDot{"/v2/wolf/friend/redDot", "type", Toast::Message};
constexpr Operation getHandleInvite{"/v3/wolf/baby/handleInvite", "targetKanuid type", Toast::Standard, Once};

// ---- Gifts and the new-player gift bag
constexpr Operation getNewPlayerGiftInfo{"/v2/wolf/novice/home", ""};
// A lost reply doesn't show whether the purchase went through, so the text points to the gift bag
// before another try.
constexpr Operation buyNewPlayerGift{"/v2/wolf/novice/buy", "room_id=", Toast::Lost, Once,
                                     "网络异常，重新购买前请先查看礼物背包"};
constexpr Operation getNewPlayerGiftInfoV2{"/v2/wolf/novice/twist", ""};
// Unlike buyNewPlayerGift it names the room, as roomid, and the package; the warning is the same.
constexpr Operation buyNewPlayerGiftV2{"/v2/wolf/novice/packingBuy", "roomid=$room package_type", Toast::Lost, Once,
                                       "网络异常，重新购买前请先查看礼物背包"};
constexpr Operation updateBottomGift{"/v2/wolf/novice/show", "roomid=$room"};
constexpr Operation getGiftIdByBID{"/v2/wolf/gift/queryGiftId", "base_id category", Toast::None, Once};
// The room is spelled roomId here, not roomid. The empty text only fills the place before the
// service.
constexpr Operation getMagicCubeInfo{"/v1/vgift/giftbox/index",
                                     "category roomId=$room getCartoon?1:0 ext={}",
                                     Toast::None,
                                     LampTraced | Needed,
                                     "",
                                     Service::Gift};
constexpr Operation requestGiftWishEntrance{"v3/wolf/wish/canShowWish", "cid=$room"};

// ---- Points mall
constexpr Operation getNewPlayerReward{"/v2/wolf/mall/draw", "task_id site=room", Toast::Message, Once};
constexpr Operation scoreMallInfo{"/v2/wolf/mall/index", "", Toast::Message};
// Marked Once, unlike the mall's two reading rows beside it, which take no fields either.
constexpr Operation scoreExchange{"/v2/wolf/mall/doExchange", "goods_id type", Toast::Message, Once};
constexpr Operation scoreTaskList{"/v2/wolf/mall/taskList", "", Toast::Message};

// ---- Mode ranks
constexpr Operation getTopRankByMode{"/v2/wolf/rank/topRankByModel", "mode=$mode roomid=$room", Toast::None, Needed};
// Leaves out the mode that getTopRankByMode sends; otherwise the two rows ask alike.
constexpr Operation getTopRankAll{"/v2/wolf/rank/topRankAll", "roomid=$room", Toast::None, Needed};

// ---- World barrage
constexpr Operation requestCheckSwitchWorldSendWord{"/v3/wolf/nobility/worldBarrageCheck", "kanuid=$self",
                                                    Toast::Standard};
// Has no flags, and its 0 only makes room for the text. As the words may have been sent and paid
// for although the reply was lost, the user is told to look at his balance first.
constexpr Operation requestSwitchWorldSendWord{"v3/wolf/nobility/worldBarrageSend", "kanuid=$self text", Toast::Lost, 0,
                                               "网络异常，重新发送前请先查看余额"};

// ---- Traffic cards
constexpr Operation getFlowCardList{"/v2/wolf/card/list", "roomid=$room", Toast::Standard, StaysTrue};
// Carries both Once and a warning: the card may be used up even when no reply has arrived.
constexpr Operation useFlowCard{"/v2/wolf/card/use", "card_id roomid=$room", Toast::Lost, Once,
                                "网络异常，重新使用前请先查看流量卡"};

// ---- Dragon attack rewards
constexpr Operation requestAttackRewardList{"/v3/wolf/dragon/attackRewardIndex", "", Toast::Standard};
// Needs the id of one reward, while the list above is asked for without fields.
constexpr Operation requestGetAttackReward{"/v3/wolf/dragon/attackRewardDraw", "id", Toast::Standard, Once};

}  // namespace kx::room::op
