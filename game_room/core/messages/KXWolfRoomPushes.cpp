/*
 * Carries out the pushes of the server. A sorted table joins each known event id to an action, and
 * handle() finds the row by binary search, tells the data provider, keeps the whole packet and
 * runs the action on the body that readPacket() takes from it. Actions reach the room through one
 * shared PushedRoom: they post events to the parts, write to the store, call the running mode or
 * page, or send requests. PushedRoom outlives the single push, so a call to a seat can be given up
 * by a later order.
 */
#include "game_room/core/messages/KXWolfRoomPushes.h"

#include <algorithm>
#include <functional>
#include <iterator>

#include "game_room/core/RoomActions.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/KXWolfRoomDataProvider.h"
#include "game_room/core/api/SeatRows.h"
#include "game_room/core/defs/MessageID.h"
#include "game_room/core/events/ActivityEvents.h"
#include "game_room/core/events/ChannelEvents.h"
#include "game_room/core/events/ChatEvents.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/events/PageEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/events/TopBarEvents.h"
#include "game_room/core/messages/KXWolfIMManager.h"
#include "game_room/core/messages/chatMessages.h"
#include "game_room/core/messages/pushActions.h"
#include "game_room/core/messages/readPacket.h"
#include "game_room/core/state/BottomDock.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/core/state/SeatedUsers.h"
#include "game_room/core/state/roomBackground.h"
#include "game_room/core/widgets/KXWolfRoomCpnSVGAView.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"

namespace kx::room {

// ---- What handlers share

PushedRoom::PushedRoom(RoomContext& context) : room(context) {}
PushedRoom::~PushedRoom() = default;

std::string PushedRoom::self() const { return store().self.getKanuId(); }
// Without a running mode nothing is shielded.
bool PushedRoom::chatIsShielded() const { return mode() && mode()->shieldGamingChatMsg(); }
bool PushedRoom::isSeated(const UserId& kanuid) const { return store().seated.sitsInGame(kanuid); }
// Without a running message manager the event is dropped, not queued. The same holds for
// postToWeb().
void PushedRoom::postToVela(const Value& eventName, const Value& push) const {
  if (room.running.im) room.running.im->postToVela(eventName, push);
}
void PushedRoom::postToWeb(const Value& push) const {
  if (room.running.im) room.running.im->postToWeb(push);
}

namespace {

// ---- Actions of one line

struct Row {
  // The key of the table: ids must rise strictly from row to row.
  MessageID id;
  // Gets the shared room and the body of the push. The whole packet is in the room's packet field.
  PushAction action;
};

// Braces build the event from the push alone, so this fits events that can be made from a single
// Value. An event that needs separate fields has a lambda in the table instead.
template <class Event>
void forward(PushedRoom& in, const Value& push) {
  in.post(Event{push});
}

// What the push holds under "info"; without it there is no news.
template <class Event>
void forwardInfo(PushedRoom& in, const Value& push) {
  // An empty map still counts as news: {"info":{}} posts the event, {} posts nothing.
  if (const Value info = push["info"]) in.post(Event{info});
}

// Operation is a pointer to a method of RunningMode that takes the whole push. It is a template
// argument, so each use becomes a plain function that fits a row. With no game running the push
// has no effect.
template <auto Operation>
void tellMode(PushedRoom& in, const Value& push) {
  if (in.mode()) (in.mode()->*Operation)(push);
}

// For pages that tell events apart by their ids.
template <MessageID id>
constexpr Row relay{id, [](PushedRoom& in, const Value&) { in.postToVela(idOf(id), in.packet); }};

// Two rows share this action, for the reward and for the attack count, so pages get both under one
// name. It sends the whole packet and leaves the body aside.
void relayDragonReward(PushedRoom& in, const Value&) { in.postToVela(channel::DragonUpdateReward, in.packet); }

void countOnline(PushedRoom& in, const Value& push) {
  // A push without a usable number leaves the former count standing; the text "12" counts as 12.
  // Rows for entering use this directly, and userLeft() and the small room count end in it.
  if (const Value count = asNumber(push["onlineNum"])) in.store().setOnlineNum(count);
}

// The parts hear first, while the game still knows the user, then the game lets him go.
// {"kanuid":5} gives UserLeftRoom 5 and then the game's own farewell to 5; the count changes only
// if the push brings one.
void userLeft(PushedRoom& in, const Value& push) {
  in.post(UserLeftRoom{push["kanuid"].text()});
  if (in.mode()) in.mode()->levelRoom(push["kanuid"].text());
  countOnline(in, push);
}

// The two fields work apart from each other: a push may bring only a new heat or only a text. The
// text is just a signal here, since the page is asked to refresh its bubble and is not handed the
// words.
void heatChanged(PushedRoom& in, const Value& push) {
  if (const Value heat = asNumber(push["heatValue"])) in.store().setRoomHotNum(heat);
  if (!push["text"].text().empty() && in.page()) in.page()->refreshRankBubble();
}

void familyBattle(PushedRoom& in, const Value& push) {
  if (in.page()) in.page()->familyBattleBeginBubble(push["text"].text());
}

using Mode = RunningMode;
using enum MessageID;

// In the order of their ids. Parts hear of a push before the room acts on it: what they keep is current by then. Only
// of seats the game hears first: the parts ask it who sits.
constexpr Row rows[] = {
    {KX_WOLF_ROOM_UPDATE_ROOM_INFO_EVENTID, roomInfoChanged},
    {KX_WOLF_ROOM_CHAT_MESSAGE_EVENTID, systemText},
    {KX_WOLF_ROOM_DiSBAND_EVENTID, roomDisbanded},
    {KX_WOLF_ROOM_SEAT_ON_EVENTID,
     [](PushedRoom& in, const Value& push) {
       // Posted before the request goes out, so that the parts know of the order by the time the
       // server can answer.
       in.post(SeatOrdered{push["kanuid"].text()});
       // The request below is tied to this life. Restarting it first gives up what an earlier
       // order began, so two calls to a seat don't run side by side.
       in.called.restart();
       // The push spells the field seatId, the request seatid. No handler is given for the answer.
       in.room.api().call(op::micStartWhenCalled, {{"flag", push["flag"]}, {"seatid", push["seatId"]}}, in.called,
                          nullptr);
     }},
    {KX_WOLF_ROOM_SEAT_OFF_EVENTID,
     [](PushedRoom& in, const Value& push) {
       in.post(SeatOrdered{push["kanuid"].text()});
       // An order to get down also ends a call up that is still being tried; otherwise a late
       // retry could seat him again.
       in.called.restart();
       // Not tied to the restarted life, so a following order doesn't take this request back.
       in.room.api().call(op::micStop, {{"flag", push["flag"]}, {"reason", push["reason"]}});
     }},
    {KX_WOLF_ROOM_MIC_OFF_EVENTID, microphoneOrdered},
    {KX_WOLF_ROOM_NOTICE_LEAVE_ROOM_EVENTID, orderedToLeave},
    {KX_WOLF_ROOM_ENTER_ROOM_EVENTID, countOnline},
    {KX_WOLF_ROOM_LEAVE_ROOM_EVENTID, userLeft},
    {KX_WOLF_ROOM_APPLY_QUEUE_CHANGE_EVENTID,
     [](PushedRoom& in, const Value& push) {
       // A queue that the push leaves out reaches the listeners as null, not as an empty list.
       in.post(ApplyQueueChanged{push["normalCandidateUserInfos"], push["priorCandidateUserInfos"]});
     }},
    {KX_WOLF_ROOM_APPLY_GIFT_CHANGE_EVENTID, forward<ApplyGiftChanged>},
    {KX_WOLF_ROOM_MARQUEE_EVENTID, marquee},
    {KX_WOLF_ROOM_PLAY_AUDIO_EFFECT_EVENTID, emojiSound},
    {KX_WOLF_ROOM_SYNC_ON_SEAT_EVENTID, seatTaken},
    {KX_WOLF_ROOM_SYNC_TOP20_EVENTID,
     [](PushedRoom& in, const Value& push) { in.store().setRankList(push["onlineTop20"]); }},
    {KX_WOLF_ROOM_SYNC_OFF_SEAT_EVENTID, seatLeft},
    {KX_WOLF_ROOM_SYNC_CHANGE_SEAT_EVENTID,
     [](PushedRoom& in, const Value& push) {
       // Seats belong to the running game; with none there is nothing to move.
       if (in.mode()) {
         in.mode()->changeSeatInfo(push["kanuid"].text(), asInt(push["fromSeatId"]), asInt(push["toSeatId"]));
       }
     }},
    {KX_WOLF_ROOM_SYNC_MIC_STATUS_EVENTID, micStatusChanged},
    {KX_WOLF_ROOM_SWITCH_GAME_MODE_EVENTID, gameModeChanged},
    {KX_WOLF_ROOM_SYNC_SPEACIAL_SEAT_STATUS_EVENTID, tellMode<&Mode::refreshSpecialSeatStatus>},
    {KX_WOLF_ROOM_SYNC_VIP_ACTION_EMOJI_EVENTID, tellMode<&Mode::refreshAction>},
    {KX_WOLF_ROOM_SYNC_STICK_GIFT_EVENTID, stickGiftChanged},
    {KX_WOLF_ROOM_UPDATE_ROOM_MANAGER_EVENTID, managersChanged},
    {KX_WOLF_ROOM_SYNC_ROOM_DATA_EVENTID, roomSynced},
    {KX_WOLF_ROOM_DISCONNECT_MIC_EVENTID, micDisconnected},
    {KX_WOLF_ROOM_SYNC_ROOM_SEAT_DATA_EVENTID, seatsSynced},
    {KX_WOLF_ROOM_BARRAGE_CHANGE_EVENTID,
     [](PushedRoom& in, const Value& push) { in.store().switches.setRoomBarrage(asInt(push["barrage"])); }},
    {KX_WOLF_ROOM_CHARM_UPGRADE_EVENTID,
     [](PushedRoom& in, const Value& push) {
       // The level may come as text: "3" becomes 3.
       in.post(
           CharmUpgrade{push["kanuid"].text(), push["name"].text(), push["icon"].text(), asInt(push["charmLevel"])});
     }},
    {KX_WOLF_ROOM_SYNC_VIDEO_STATUS_EVENTID, videoStatusChanged},
    {KX_WOLF_ROOM_SKIN_AUTO_USE_EVENTID, giftSkinUsed},
    {KX_WOLF_ROOM_RED_DOT_ALERT_EVENTID,
     [](PushedRoom& in, const Value& push) {
       in.post(UpdateRedPointWhenMsgCome{asInt(push["type"]), asInt(push["subType"]), push["timestamp"].whole(),
                                         asInt(push["is_show"])});
     }},
    {KX_WOLF_ROOM_RED_PACKET_EVENTID, forward<UpdateRedPacket>},
    {KX_WOLF_ROOM_SMALL_ROOM_COUNT_EVENTID,
     [](PushedRoom& in, const Value& push) {
       // The count is meant for one mode. In a room of mode 15 a push with "mode":1 is ignored,
       // while "mode":"15" sets the count.
       if (gameType(push["mode"]) == in.store().getGameMode()) countOnline(in, push);
     }},
    {KX_WOLF_ROOM_FRIEND_ENTER_ROOM_EVENTID, userEntered},
    {KX_WOLF_ROOM_SYNC_GIFT_MEDAL_STATUS_EVENTID, giftMedalStatus},
    {KX_WOLF_ROOM_GIFT_MEDAL_LEVEL_EVENTID, giftMedalLevel},
    {KX_WOLF_ROOM_SYNC_PRIVILEGE_STATUS_EVENTID, privilegeStatus},
    {KX_WOLF_ROOM_SYNC_NOBLE_UPDATE_EVENTID, nobleLevelUp},
    {KX_WOLF_ROOM_SYNC_MASK_USER_INFO_EVENTID, maskChanged},
    {KX_WOLF_ROOM_SYNC_NOBLE_DOWNGRADE_EVENTID, nobleDowngrade},
    {KX_WOLF_ROOM_CUSTOMIZE_SYSTEM_MESSAGE_EVENTID, colouredLine},
    {KX_WOLF_ROOM_RANK_HOTNUM_TEXT_EVENTID, heatChanged},
    {KX_WOLF_ROOM_FOUR_BIGSHOW_EVENTID,
     [](PushedRoom& in, const Value& push) {
       if (in.mode()) in.mode()->syncBigShowModeStatus(asInt(push["seatId"]), false);
     }},
    {KX_WOLF_PLUGIN_TOAST_MSG, [](PushedRoom& in, const Value& push) { in.room.toast(push["msg"].text(), 2); }},
    {KX_WOLF_ROOM_INVITE_MIC_EVENTID, forward<InvitedToMic>},
    {KX_WOLF_ROOM_SYSTEM_MESSAGE_EVENTID, lineAboutUser},
    {KX_WOLF_ROOM_SYSTEM_ICON_MESSAGE_EVENTID, lineWithIcon},
    {KX_WOLF_ROOM_RANK_HOTNUM_UPDATE_EVENTID, [](PushedRoom& in, const Value& push) { in.store().setRankData(push); }},
    {KX_WOLF_PLUGIN_CHANGE_MSG,
     [](PushedRoom& in, const Value& push) {
       // A push without a code reaches the game as code 0 and is not skipped.
       if (in.mode()) in.mode()->syncPluginGameCode(asInt(push["code"]));
     }},
    {KX_WOLF_ROOM_ACTIVITY_TOAST_EVENTID, activityToast},
    {KX_WOLF_ROOM_UPDATE_BOTTOM_GIFT,
     [](PushedRoom& in, const Value& push) { in.store().dock.setBottomGiftInfo(push["gift"]); }},
    {KX_WOLF_GAME_TAIQIU_STATUS,
     [](PushedRoom& in, const Value& push) { in.store().setTaiQiuStatus(asInt(push["action"])); }},
    {KX_WOLF_ROOM_HOST_RECOMMENDED_EVENTID, hostRecommended},
    {KX_WOLF_ROOM_HOST_CHANGE_EVENTID, hostLevelChanged},
    {KX_WOLF_ROOM_MESSAGE_REMOVE_BY_ID, linesRemoved},
    {KX_WOLF_ROOM_NOTICE_MSG,
     [](PushedRoom& in, const Value& push) { in.post(RoomNoticeMsg{push["announcement_list"]}); }},
    {KX_WOLF_ROOM_VIDEO_EFFECT, forward<RoomVideoEffect>},
    {KX_WOLF_ROOM_MOFANG_EVENTID, forward<UpdateCube>},
    {KX_WOLF_ROOM_ACTIVITY_SPRING_HOST_EVENTID, hostReward},
    {KX_WOLF_ROOM_SCOREMALL_TASK, scoreTask},
    {KX_WOLF_ROOM_FLOW_SCOREMALL_EXCHANGE_EVENTID,
     [](PushedRoom& in, const Value&) {
       // Reads from the whole packet, not from the body, and posts nothing if "data" is missing.
       if (const Value data = in.packet["data"]) in.room.host().events.post("UPDATE_SCORE_DATA", eventMessage(data));
     }},
    {KX_WOLF_ROOM_SYNC_CONTROL_STATUS_EVENTID, controlSwitched},
    {KX_WOLF_ROOM_FLOW_LOVE_TRAVELLER_EVENTID, travellerReward},
    relay<KX_WOLF_ROOM_WOLFBABY_REFRESH_SCORE_EVENTID>,
    {KX_WOLF_ROOM_FLOW_CARD_STATUS_EVENTID,
     [](PushedRoom& in, const Value& push) { in.store().switches.setRoomFlowCard(push); }},
    relay<KX_WOLF_ROOM_WOLFBABY_REFRESH_LEVEL_EVENTID>,
    relay<KX_WOLF_ROOM_ACTIVITYFISH_REWARD_EVENTID>,
    relay<KX_WOLF_ROOM_ACTIVITYFISH_STACK_REFRESH_EVENTID>,
    relay<KX_WOLF_ROOM_ACTIVITYFISH_CARNIVAL_EVENTID>,
    relay<KX_WOLF_ROOM_QSPD_GAME1_EVENTID>,
    {KX_WOLF_ROOM_SWEET_EVENTID, sweetGifts},
    relay<KX_WOLF_ROOM_QSPD_GAME2_MOVE_EVENTID>,
    relay<KX_WOLF_ROOM_QSPD_GAME2_PROP_EVENTID>,
    relay<KX_WOLF_ROOM_QSPD_GAME_TOAST_EVENTID>,
    relay<KX_WOLF_ROOM_QSPD_GAME_OVER>,
    {KX_WOLF_ROOM_CUSTOMIZE_SYSTEM_ACTION_MESSAGE_EVENTID, actionLine},
    relay<KX_WOLF_ROOM_QSPD_REFRESH_STAGE_EVENTID>,
    relay<KX_WOLF_ROOM_QSPD_REFRESH_MATCH_TIME_OUT>,
    {KX_WOLF_ROOM_RIGHTTOP_FLOATACTIVE_EVENTID, forward<V2RoomExtraFloatActiveEntrance>},
    {KX_WOLF_ROOM_VOTE_INFO_BOX,
     [](PushedRoom& in, const Value& push) { in.post(V2RoomVoteInfoBoxActiveEntrance{push["voteInfo"]}); }},
    {KX_WOLF_ROOM_WOLFBABY_INVITE_EVENTID, coupleInvitation},
    {KX_WOLF_ROOM_WOLFBABY_INVITE_RESUE_EVENTID, coupleAnswer},
    {KX_WOLF_ROOM_BATTLE_BEGIN_EVENTID, familyBattle},
    {KX_WOLF_ROOM_FAMILY_BATTLE_ACTIVITY_EVENTID,
     [](PushedRoom& in, const Value& push) {
       in.post(ClanBattleChanged{push["activityId"], push["activityIcon"]});
     }},
    {KX_WOLF_ROOM_BACKGROUND,
     [](PushedRoom& in, const Value& push) {
       const std::string now = push["newRoomBackground"].text();
       // An empty name doesn't touch the own background, yet the event below is still posted with
       // it. The background is set first, so a listener that reads it back finds the new one.
       if (!now.empty()) setOwnBackground(in.room, now);
       in.post(RefreshRoomBackground{now});
     }},
    {KX_WOLF_ROOM_CHUO_EVENTID,
     [](PushedRoom& in, const Value& push) {
       in.room.host().navigator.open(push["gotoUrl"].text(), PageAnimation::None);
     }},
    {KX_WOLF_ROOM_ACTIVITY_DRAGON_REWARD_EVENTID, relayDragonReward},
    {KX_WOLF_ROOM_ACTIVITY_DRAGON_INFO_EVENTID, dragonInfo},
    {KX_WOLF_ROOM_ACTIVITY_DRAGON_ATTACK_COUNT_EVENTID, relayDragonReward},
    {KX_WOLF_ROOM_HEAD_FRAME_EVENTID, headFrameChanged},
    {KX_WOLF_ROOM_BOTTOM_FLUSH_SWITCH,
     [](PushedRoom& in, const Value& push) {
       in.post(PanelFlushSwitchUpdate{asInt(push["state"]), push["msg"].text()});
     }},
    {KX_WOLF_ROOM_HUNTERLEVEL_UPGRADE_EVENTID, hunterLevelUp},
    {KX_WOLF_ROOM_CLAW_EFFECT_EVENTID, [](PushedRoom& in, const Value&) { in.post(AddHostClawEffect{}); }},
    {KX_WOLF_ROOM_MODEL_RANK_CHANGE_EVENTID, forward<ModelRankChanged>},
    {KX_WOLF_ROOM_CP_EVENTID, forward<CoupleEffect>},
    {KX_WOLF_ROOM_RELATION_UPSEAT_EFFECT_EVENTID, forward<SpecialRelationUpSeat>},
    {KX_WOLF_ROOM_ACTIVITY_INFO_EVENTID,
     [](PushedRoom& in, const Value& push) {
       constexpr int Over = 4;
       // Without "info" nothing is posted, not even the end of the contest.
       // {"type":4,"info":{"a":1}} posts the entry as over; another type posts it as still going
       // on.
       if (push["info"]) in.post(ContestChanged{push["info"], push["type"].num() == Over});
     }},
    relay<KX_WOLF_ROOM_QSPD_MEMBER_EVENTID>,
    relay<KX_WOLF_ROOM_QSPD_REWARD_EVENTID>,
    relay<KX_WOLF_ROOM_QSPD_GAME2_EVENTID>,
    {KX_WOLF_ROOM_ACTIVITY_COMMON_EVENTID, forwardInfo<ActivityChanged>},
    {KX_WOLF_ROOM_ACTIVITY_GODDESS_SYNC_EVENTID, forwardInfo<GoddessActivityChanged>},
    {KX_WOLF_ROOM_FLOW_COUNT_CHANGED_EVENTID,
     [](PushedRoom& in, const Value& push) {
       in.post(FlowCardVisitors{push["roomId"], push["cardId"], push["enterNum"]});
     }},
    {KX_WOLF_ROOM_REMOVE_MSG,
     [](PushedRoom& in, const Value& push) { in.post(RemoveMessagesOfUser{push["kanuid"].text()}); }},
    {KX_WOLF_ROOM_HEADLINES_EVENTID,
     [](PushedRoom& in, const Value& push) { in.store().setHeadlineEntrance(push["headlineEntrance"]); }},
    {KX_WOLF_NEW_TOP_MARQUEE_EVENTID, forward<NewTopMarquee>},
    {KX_WOLF_ROOM_MESSAGE_TOP_VIEW,
     [](PushedRoom& in, const Value& push) { in.post(RoomMessageTopViewMsg{push["middleview"]}); }},
    {KX_WOLF_GAME_ROOM_LEVEL_CHANGE,
     [](PushedRoom& in, const Value& push) { in.store().setLevelInfo(push["levelInfo"]); }},
    {KX_WOLF_ROOM_FAMILY_SYNC_SEAT_INFO_EVENTID,
     [](PushedRoom& in, const Value& push) { in.store().setWolfFamilyInfo(push); }},
    {KX_WOLF_ROOM_FAMILY_CALL_EVENTID, forward<FamilyCall>},
    {KX_WOLF_ROOM_FAMILY_SYNC_STATUS_EVENTID, familyStatus},
    {KX_WOLF_ROOM_GIFT_EFFECT_EVENTID, forward<ShowGiftEffect>},
    {KX_WOLF_ROOM_GIFT_CONTENT_EVENTID, [](PushedRoom& in, const Value& push) { in.post(giftLine(push)); }},
};
// Looks for a neighbour that is not greater than the row before it. Both a row out of order and a
// doubled id therefore stop the build, and the binary search in handle() depends on that. A new
// row goes where the number of its id belongs, whatever its name.
static_assert(std::ranges::adjacent_find(rows, std::greater_equal(), &Row::id) == std::end(rows),
              "rows stand in the order of their ids");

}  // namespace

// One PushedRoom serves all pushes, so its packet and its call to a seat last from one push to the
// next.
KXWolfRoomPushes::KXWolfRoomPushes(RoomContext& room) : m_room(std::make_unique<PushedRoom>(room)) {}
// Defined here because the header only declares PushedRoom, and unique_ptr needs the complete type
// to delete it.
KXWolfRoomPushes::~KXWolfRoomPushes() = default;

bool KXWolfRoomPushes::handle(int eventId, const Value& packet) {
  // Finds the first row whose id is not less than the wanted one. For an unknown id that is the
  // next higher row or the end, hence the check below.
  const auto row = std::ranges::lower_bound(rows, MessageID(eventId), {}, &Row::id);
  if (row == std::end(rows) || row->id != MessageID(eventId)) return false;
  // Told only of ids that have a row, and before the action runs.
  m_room->room.provider().pushed(row->id);
  // Must be set before the action, because relays and the score exchange read the packet from
  // here. The next push overwrites it.
  m_room->packet = packet;
  // The body is a temporary that lives until the action returns. An action that needs it later
  // must keep its own Value, not the reference.
  row->action(*m_room, readPacket(eventId, packet));
  return true;
}

}  // namespace kx::room
