/*
 * Feeds pushes to a recorded room and compares what the room did with what was expected. Events,
 * calls to the game and page, and messages to web and script pages land as lines in one log, in
 * the order they happen, so a comparison also proves the order and that nothing else was heard.
 * Further checks look at the store, at the requests that reached the fake server and at the toasts
 * shown, with time moved on by hand. The last test throws odd values at a wide range of ids.
 */
#include "game_room/core/messages/KXWolfRoomPushes.h"

#include <sstream>

#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/SeatRows.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/defs/MessageID.h"
#include "game_room/core/events/ActivityEvents.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/events/PageEvents.h"
#include "game_room/core/events/TopBarEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/messages/RecordedRoom.h"
#include "game_room/core/state/BottomDock.h"
#include "game_room/core/state/MediaSettings.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RedDots.h"
#include "game_room/core/state/RoomGifts.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/RoomSwitches.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::room {
namespace {

using enum MessageID;

// A room of mode 15 with host 1, guest 2 and owner 9, seen by user 7. The tests below lean on
// these ids: 7 is the own user, 5, 6 and 8 are strangers.
class Pushes : public RecordedRoom {
 protected:
  Pushes() {
    store.setRoomInfo(parseJson(R"({"model_type": 15, "host_info": {"kanuid": "1"}, "guest_info": {"kanuid": "2"},
                                    "owner_info": {"kanuid": "9"}, "user_info": {"kanuid": "7"}})"));
    // Empties the log, so that the news of setting up the room isn't counted in the first
    // comparison.
    take();
  }
  // Also fails the test if the id has no row. It returns the lines recorded since the last take(),
  // so lines that timers added before the push would appear in front; tests clear them with take()
  // where that matters.
  RoomLog push(MessageID id, std::string_view fields) {
    EXPECT_TRUE(pushes.handle(int(idOf(id)), parseJson(fields)));
    return take();
  }

  // Made before the body of the constructor runs, so it gets the room before the room's info is
  // set.
  KXWolfRoomPushes pushes{room};
};

// ---- Events of one line

TEST_F(Pushes, handsEventsOn) {
  // Events enter the log only once a test asks to hear them. The function given turns the event
  // into the text that follows its name.
  hear<CharmUpgrade>([](const auto& e) { return e.kanuid + e.user + e.icon + std::to_string(e.level); });
  // Packs four numbers into one: type 2, subType 1, timestamp 7 and shown 1 give 2000 + 100 + 70 +
  // 1 = 2171.
  hear<UpdateRedPointWhenMsgCome>(
      [](const auto& e) { return std::to_string(e.type * 1000 + e.subType * 100 + e.timestamp * 10 + e.isShown); });
  // Logs the field as JSON, which shows whether the whole push or only a part of it was handed on.
  hearValue(&UpdateRedPacket::bag);
  hearValue(&RoomNoticeMsg::announcements);
  hearValue(&RoomVideoEffect::film);
  hearValue(&UpdateCube::cube);
  hearValue(&SweetGiftPush::gifts);
  hearValue(&V2RoomExtraFloatActiveEntrance::entrance);
  hearValue(&V2RoomVoteInfoBoxActiveEntrance::voteInfo);
  hear<RefreshRoomBackground>([](const auto& e) { return e.address; });
  hear<PanelFlushSwitchUpdate>([](const auto& e) { return std::to_string(e.state) + e.text; });
  hearValue(&NewTopMarquee::strip);
  hearValue(&RoomMessageTopViewMsg::view);
  // Stage 2, level 3 and down time 7 give 2000 + 300 + 7 = 2307, after the id and the name:
  // "5a2307".
  hear<ShowHostLevel>(
      [](const auto& e) { return e.kanuid + e.user + std::to_string(e.stage * 1000 + e.level * 100 + e.downTime); });
  struct Case {
    MessageID id;
    const char *push, *heard;
  };
  // Each push here leaves exactly one line. Numbers come now as text, now as numbers, to show that
  // both are read alike. The empty pushes show what fills the gap: plugin code 0, reason 3 for a
  // disbanded room, reason 0 for an order to leave, and a ready sentence for the family battle.
  // The two script cases differ in the name they carry: the relay uses the number of the id, the
  // dragon a word.
  const Case cases[] = {
      {KX_WOLF_ROOM_CHARM_UPGRADE_EVENTID, R"({"kanuid":5,"name":"a","icon":"i","charmLevel":"3"})",
       "CharmUpgrade 5ai3"},
      {KX_WOLF_ROOM_RED_DOT_ALERT_EVENTID, R"({"type":2,"subType":"1","timestamp":7,"is_show":1})",
       "UpdateRedPointWhenMsgCome 2171"},
      {KX_WOLF_ROOM_RED_PACKET_EVENTID, R"({"a":1})", R"(UpdateRedPacket {"a":1})"},
      {KX_WOLF_ROOM_NOTICE_MSG, R"({"announcement_list":[1]})", "RoomNoticeMsg [1]"},
      {KX_WOLF_ROOM_VIDEO_EFFECT, R"({"a":1})", R"(RoomVideoEffect {"a":1})"},
      {KX_WOLF_ROOM_MOFANG_EVENTID, R"({"a":1})", R"(UpdateCube {"a":1})"},
      {KX_WOLF_ROOM_SWEET_EVENTID, R"({"gifts":[1]})", "SweetGiftPush [1]"},
      {KX_WOLF_ROOM_RIGHTTOP_FLOATACTIVE_EVENTID, R"({"a":1})", R"(V2RoomExtraFloatActiveEntrance {"a":1})"},
      {KX_WOLF_ROOM_VOTE_INFO_BOX, R"({"voteInfo":{"a":1}})", R"(V2RoomVoteInfoBoxActiveEntrance {"a":1})"},
      {KX_WOLF_ROOM_BACKGROUND, R"({"newRoomBackground":"b"})", "RefreshRoomBackground b"},
      {KX_WOLF_ROOM_BOTTOM_FLUSH_SWITCH, R"({"state":"2","msg":"on"})", "PanelFlushSwitchUpdate 2on"},
      {KX_WOLF_NEW_TOP_MARQUEE_EVENTID, R"({"a":1})", R"(NewTopMarquee {"a":1})"},
      {KX_WOLF_ROOM_MESSAGE_TOP_VIEW, R"({"middleview":{"a":1}})", R"(RoomMessageTopViewMsg {"a":1})"},
      {KX_WOLF_ROOM_HOST_CHANGE_EVENTID, R"({"kanuid":5,"name":"a","levelStage":2,"level":3,"levelDownTime":7})",
       "ShowHostLevel 5a2307"},

      // To the running game
      {KX_WOLF_ROOM_SYNC_CHANGE_SEAT_EVENTID, R"({"kanuid":5,"fromSeatId":"1","toSeatId":3})", "mode moves 5 1 3"},
      {KX_WOLF_ROOM_SYNC_SPEACIAL_SEAT_STATUS_EVENTID, R"({"a":1})", R"(mode special {"a":1})"},
      {KX_WOLF_ROOM_SYNC_VIP_ACTION_EMOJI_EVENTID, R"({"a":1})", R"(mode action {"a":1})"},
      {KX_WOLF_ROOM_FOUR_BIGSHOW_EVENTID, R"({"seatId":"2"})", "mode bigShow 2"},
      {KX_WOLF_PLUGIN_CHANGE_MSG, R"({"code":4})", "mode plugin 4"},
      {KX_WOLF_PLUGIN_CHANGE_MSG, "{}", "mode plugin 0"},
      {KX_WOLF_ROOM_LEAVE_ROOM_EVENTID, R"({"kanuid":5})", "mode gone 5"},

      // To the page
      {KX_WOLF_ROOM_DiSBAND_EVENTID, "{}", "page close 7 0 3"},
      {KX_WOLF_ROOM_NOTICE_LEAVE_ROOM_EVENTID, "{}", "page close 8 0 0"},
      {KX_WOLF_ROOM_NOTICE_LEAVE_ROOM_EVENTID, R"({"reason":"12"})", "page close 8 0 12"},
      {KX_WOLF_ROOM_SWITCH_GAME_MODE_EVENTID, R"({"mode":"101"})", "page switch 101 1"},
      {KX_WOLF_ROOM_RANK_HOTNUM_TEXT_EVENTID, R"({"text":"up"})", "page rankBubble"},
      {KX_WOLF_ROOM_BATTLE_BEGIN_EVENTID, R"({"text":"go"})", "page battle go"},
      {KX_WOLF_ROOM_BATTLE_BEGIN_EVENTID, "{}", "page battle 狼族占领战开始啦，点击狼族占领战，去为我们狼族而战！"},

      // To other pages
      {KX_WOLF_ROOM_ACTIVITY_SPRING_HOST_EVENTID, R"({"info":{}})", R"(web bm:lrs_web_host_state {"roomid":""})"},
      {KX_WOLF_ROOM_FLOW_SCOREMALL_EXCHANGE_EVENTID, R"({"data":{"a":1}})", R"(scripts UPDATE_SCORE_DATA {"a":1})"},
      {KX_WOLF_ROOM_QSPD_MEMBER_EVENTID, R"({"goto":1})",
       R"(scripts IMPushToVela {"event_name":603,"info":{"goto":1}})"},
      {KX_WOLF_ROOM_ACTIVITY_DRAGON_REWARD_EVENTID, R"({"a":1})",
       R"(scripts IMPushToVela {"event_name":"DragonUpdateReward","info":{"a":1}})"},
  };
  for (const Case& c : cases) {
    EXPECT_EQ(push(c.id, c.push), RoomLog{c.heard}) << idOf(c.id);
  }
  // Pushes that are known but change nothing: a switch to the mode that already runs, a switch
  // without a mode, an exchange without data and a host reward with no info.
  for (const auto& [id, fields] : {std::pair{KX_WOLF_ROOM_SWITCH_GAME_MODE_EVENTID, R"({"mode":15})"},
                                   {KX_WOLF_ROOM_SWITCH_GAME_MODE_EVENTID, "{}"},
                                   {KX_WOLF_ROOM_FLOW_SCOREMALL_EXCHANGE_EVENTID, "{}"},
                                   {KX_WOLF_ROOM_ACTIVITY_SPRING_HOST_EVENTID, "{}"}}) {
    EXPECT_EQ(push(id, fields), RoomLog()) << idOf(id) << fields;
  }
  // Ids without a row are refused. Both lie between ids that exist, so the search stops at a
  // neighbour and must notice that it isn't the one wanted.
  EXPECT_FALSE(pushes.handle(508, {}));
  EXPECT_FALSE(pushes.handle(630, {}));
}

// What a part keeps is current when the room acts on the push.
TEST_F(Pushes, tellsPartsFirst) {
  hear<UserLeftRoom>([](const auto& e) { return e.kanuid; });
  // Looks at the requests at the moment the event is heard. Had the request gone out first, the
  // line would end in " late".
  hear<SeatOrdered>(
      [this](const auto& e) { return e.kanuid + (phone.http.count("v2/wolf/mic/start") ? " late" : ""); });
  hear<ApplyQueueChanged>([](const auto& e) { return toJson(e.common) + toJson(e.priority); });
  hear<HostRewardChanged>([](const auto& e) { return toJson(e.entry); });
  // The seconds show what stands in when the push names no countdown: the invitation below is
  // heard with 10.
  hear<CoupleInvitation>([](const auto& e) { return toJson(e.gift) + e.user.kanuid + " " + Value(e.seconds).text(); });
  hear<CoupleAnswer>([](const auto& e) { return (e.isYes ? "yes " : "no ") + e.user; });
  hear<ContestChanged>([](const auto& e) { return toJson(e.entry) + (e.isOver ? " over" : ""); });
  // The fortune counts as hidden only when the push says "wealthStatus":"0". A push without that
  // field doesn't hide it.
  hear<ChatSystemUserMessage>([](const auto& e) { return e.text + (e.from.hiddenFortune ? " hidden" : ""); });
  // Logs how many ids are left: of "a", "" and "b" the empty one is dropped, which leaves 2.
  hear<RemoveMessageListById>([](const auto& e) { return std::to_string(e.ids.size()); });
  hearNames<ActivityChanged, GoddessActivityChanged>();
  struct Case {
    MessageID id;
    const char* push;
    RoomLog heard;
  };
  // Where a case has two lines, the part's event must stand before the call to the game or to
  // another page. Cases with no lines are pushes that lack what they are about: nobody who
  // invites, or no info.
  for (const auto& [id, fields, heard] : {
           Case{KX_WOLF_ROOM_LEAVE_ROOM_EVENTID, R"({"kanuid":5})", {"UserLeftRoom 5", "mode gone 5"}},
           {KX_WOLF_ROOM_SEAT_ON_EVENTID, R"({"kanuid":"7"})", {"SeatOrdered 7"}},
           {KX_WOLF_ROOM_APPLY_QUEUE_CHANGE_EVENTID,
            R"({"operate":1,"normalCandidateUserInfos":[{"kanuid":7,"flagRole":2}]})",
            {R"(ApplyQueueChanged [{"kanuid":7,"flagRole":2}]null)"}},
           {KX_WOLF_ROOM_ACTIVITY_SPRING_HOST_EVENTID,
            R"({"info":{"a":1}})",
            {R"(HostRewardChanged {"a":1})", R"(web bm:lrs_web_host_state {"roomid":""})"}},
           {KX_WOLF_ROOM_WOLFBABY_INVITE_EVENTID,
            R"({"kanuid":5,"giftName":"star"})",
            {R"(CoupleInvitation {"name":"star"}5 10)"}},
           {KX_WOLF_ROOM_WOLFBABY_INVITE_RESUE_EVENTID,
            R"({"type":"1","name":"b"})",
            {"CoupleAnswer yes b", R"(scripts IMPushToVela {"event_name":586,"info":{"type":"1","name":"b"}})"}},
           {KX_WOLF_ROOM_WOLFBABY_INVITE_EVENTID, "{}", {}},  // nobody asks, and nobody has answered
           {KX_WOLF_ROOM_WOLFBABY_INVITE_RESUE_EVENTID, "{}", {R"(scripts IMPushToVela {"event_name":586,"info":{}})"}},
           {KX_WOLF_ROOM_ACTIVITY_INFO_EVENTID, R"({"type":4,"info":{"a":1}})", {R"(ContestChanged {"a":1} over)"}},
           {KX_WOLF_ROOM_ACTIVITY_COMMON_EVENTID, R"({"info":{}})", {"ActivityChanged"}},
           {KX_WOLF_ROOM_ACTIVITY_GODDESS_SYNC_EVENTID, "{}", {}},
           {KX_WOLF_ROOM_SYSTEM_MESSAGE_EVENTID, R"({"text":"a"})", {"ChatSystemUserMessage a"}},
           {KX_WOLF_ROOM_SYSTEM_MESSAGE_EVENTID,
            R"({"text":"a","wealthStatus":"0"})",
            {"ChatSystemUserMessage a hidden"}},
           {KX_WOLF_ROOM_MESSAGE_REMOVE_BY_ID, R"({"msgIds":["a","","b"]})", {"RemoveMessageListById 2"}},
       }) {
    EXPECT_EQ(push(id, fields), heard) << idOf(id);
  }
}

TEST_F(Pushes, keepsTheStoreCurrent) {
  push(KX_WOLF_ROOM_UPDATE_ROOM_INFO_EVENTID, R"({"notice":"hi","name":"den","show_cid":55,"good":"1"})");
  // Fields that a push leaves out keep their value, and a show_cid of "nil" doesn't replace the
  // one known. Notice "hi", name "den" and 55 therefore still read "hiden55".
  push(KX_WOLF_ROOM_UPDATE_ROOM_INFO_EVENTID, R"({"show_cid":"nil"})");
  EXPECT_EQ(store.getRoomNotice() + store.getRoomName() + store.getRoomShowRoomId(), "hiden55");
  EXPECT_TRUE(store.getIsGoodNum());

  push(KX_WOLF_ROOM_ENTER_ROOM_EVENTID, R"({"onlineNum":"12"})");
  EXPECT_EQ(store.getOnlineNum(), 12);
  // The room plays mode 15, so a count for mode 1 must leave the 12 in place.
  push(KX_WOLF_ROOM_SMALL_ROOM_COUNT_EVENTID, R"({"mode":1,"onlineNum":3})");
  EXPECT_EQ(store.getOnlineNum(), 12) << "of another mode";
  push(KX_WOLF_ROOM_SMALL_ROOM_COUNT_EVENTID, R"({"mode":"15","onlineNum":4})");
  EXPECT_EQ(store.getOnlineNum(), 4);
  push(KX_WOLF_ROOM_RANK_HOTNUM_TEXT_EVENTID, R"({"heatValue":"900"})");
  EXPECT_EQ(store.getRoomHotNum(), 900);

  push(KX_WOLF_ROOM_SYNC_TOP20_EVENTID, R"({"onlineTop20":[1]})");
  push(KX_WOLF_ROOM_FLOW_CARD_STATUS_EVENTID, R"({"state":1})");
  push(KX_WOLF_ROOM_HEADLINES_EVENTID, R"({"headlineEntrance":{"a":1}})");
  push(KX_WOLF_GAME_ROOM_LEVEL_CHANGE, R"({"levelInfo":{"a":2}})");
  EXPECT_EQ(toJson(store.getRankList()) + toJson(store.switches.getFlowCard()) + toJson(store.getHeadlineEntrance()) +
                toJson(store.getLevelInfo()),
            R"([1]{"state":1}{"a":1}{"a":2})");

  hearNames<RefreshRedPacketSwitch>();
  // Type 2 posts no switch event, and its status 1 must not show up in the value checked below.
  EXPECT_EQ(push(KX_WOLF_ROOM_SYNC_CONTROL_STATUS_EVENTID, R"({"type":2,"status":1})"), RoomLog{});
  EXPECT_EQ(push(KX_WOLF_ROOM_SYNC_CONTROL_STATUS_EVENTID, R"({"type":"1"})"), RoomLog{"RefreshRedPacketSwitch"});
  EXPECT_EQ(store.getOralRedStatus(), 0);
  push(KX_WOLF_ROOM_BARRAGE_CHANGE_EVENTID, R"({"barrage":"1"})");
  push(KX_WOLF_ROOM_UPDATE_BOTTOM_GIFT, R"({"gift":{"id":8}})");
  push(KX_WOLF_GAME_TAIQIU_STATUS, R"({"action":2})");
  push(KX_WOLF_ROOM_FAMILY_SYNC_SEAT_INFO_EVENTID, R"({"name":"den"})");
  EXPECT_EQ(store.switches.getRoomBarrage(), 1);
  EXPECT_EQ(store.dock.getBottomGiftInfo()["id"], 8);
  EXPECT_EQ(store.getTaiQiuStatus(), 2);
  EXPECT_EQ(store.getWolfFamilyInfo()["name"], "den");

  push(KX_WOLF_ROOM_FAMILY_SYNC_STATUS_EVENTID, R"({"wolfFamilyId":"3","badge":"wolf"})");
  EXPECT_EQ(store.self.getUserInfo()["badge"]["name"], "wolf");
  // Family id 0 means that he has no family, so the badge goes even though the push still names
  // one.
  push(KX_WOLF_ROOM_FAMILY_SYNC_STATUS_EVENTID, R"({"wolfFamilyId":0,"badge":"wolf"})");
  EXPECT_TRUE(store.self.getUserInfo()["badge"].empty());

  // Fixes the clock, because the store keeps the moment at which the recommendation ends, not the
  // time left.
  phone.host.setUnixTime(1000);
  // User 2 is the guest, and the time belongs to the host alone, so nothing is stored.
  push(KX_WOLF_ROOM_HOST_RECOMMENDED_EVENTID, R"({"kanuid":2,"remainTime":60})");
  EXPECT_EQ(store.roles.getHostRecommendTime(), 0);
  // 1000 now and "60" seconds left make 1060.
  push(KX_WOLF_ROOM_HOST_RECOMMENDED_EVENTID, R"({"kanuid":1,"remainTime":"60"})");
  EXPECT_EQ(store.roles.getHostRecommendTime(), 1060);
  push(KX_WOLF_ROOM_HOST_CHANGE_EVENTID, R"({"kanuid":1,"levelStage":1,"levelUpTime":"77"})");
  EXPECT_EQ(store.redDots.hostUpLevelTime(), 77);
}

TEST_F(Pushes, asksTheServerInTheOwnUsersName) {
  push(KX_WOLF_ROOM_SEAT_ON_EVENTID, R"({"flag":14,"seatId":3})");
  push(KX_WOLF_ROOM_SEAT_OFF_EVENTID, R"({"flag":14,"reason":2})");
  push(KX_WOLF_ROOM_MIC_OFF_EVENTID, R"({"status":2})");
  // Only the last request per address is looked at. The push says seatId and the request seatid,
  // so a mistaken name would show as a missing value.
  EXPECT_EQ(phone.http.last("v2/wolf/mic/start").params["seatid"].num(), 3);
  EXPECT_EQ(phone.http.last("v2/wolf/mic/stop").params["reason"].num(), 2);
  EXPECT_EQ(phone.http.last("v2/wolf/mic/switchManage").params["status"].num(), 2);
}

TEST_F(Pushes, sayWhyHeIsRefusedASeat) {
  // Both answers carry a refusal text. With errcode 0 it stays silent even though ec is 3; with
  // errcode 3 he is told.
  for (const auto& [answer, isTold] :
       {std::pair{R"({"errcode": 0, "ec": 3, "em": "满了"})", false}, {R"({"errcode": 3, "em": "满了"})", true}}) {
    phone.http.on("v2/wolf/mic/start", parseJson(answer));
    push(KX_WOLF_ROOM_SEAT_ON_EVENTID, R"({"flag":14,"seatId":3})");
    // Gives the answer time to arrive and the toast time to show.
    phone.advance(0.5);
    EXPECT_EQ(phone.shows("满了"), isTold) << answer;
  }
}

// The news that he sits there may come with the room's whole record.
TEST_F(Pushes, callHimUpUntilHeSits) {
  // Every start request fails from here on, which makes the room try again.
  phone.http.fail("v2/wolf/mic/start");
  push(KX_WOLF_ROOM_SEAT_ON_EVENTID, R"({"flag":1,"seatId":1})");
  phone.advance(6);
  // The first call and one repeat within six seconds.
  EXPECT_EQ(phone.http.count("v2/wolf/mic/start"), 2);
  // The record names him as host. No push says separately that he took the seat, yet the repeats
  // must stop, so the count stays at 2 for the next 20 seconds.
  push(KX_WOLF_ROOM_SYNC_ROOM_DATA_EVENTID, R"({"model_type": 15, "host_info": {"kanuid": "7"}})");
  phone.advance(20);
  EXPECT_EQ(phone.http.count("v2/wolf/mic/start"), 2);

  push(KX_WOLF_ROOM_SEAT_ON_EVENTID, R"({"flag":1,"seatId":1})");
  phone.advance(1);
  // One more order made the third call. He then withdraws himself, and that ends the repeats as
  // sitting down does, although the server goes on failing.
  room.api().call(op::micCancel, {{"flag", 1}, {"type", 1}}, room.life(), [](const ApiReply&) {});
  phone.advance(20);
  EXPECT_EQ(phone.http.count("v2/wolf/mic/start"), 3) << "or no longer wants to";
}

// While the answers are late.
TEST_F(Pushes, takeHimDownEachTime) {
  // Answers take four seconds and no time passes in this test, so the first stop is still open
  // when the last one is ordered. The two are alike, but a call up lies between them, so the
  // second must not be taken for a repeat and left out.
  phone.http.delay = 4;
  push(KX_WOLF_ROOM_SEAT_OFF_EVENTID, R"({"flag":14,"reason":2})");
  push(KX_WOLF_ROOM_SEAT_ON_EVENTID, R"({"flag":14,"seatId":3})");
  push(KX_WOLF_ROOM_SEAT_OFF_EVENTID, R"({"flag":14,"reason":2})");
  EXPECT_EQ(phone.http.count("v2/wolf/mic/stop"), 2);
}

// ---- Seats

TEST_F(Pushes, seatsUsers) {
  hear<UserTookSeat>([](const auto& e) { return e.kanuid; });
  hearNames<RefreshHostInfoData, ClearHostClawEffectQueue, UpdateCurrentOnMicUsers, RefreshMicStatus>();
  // Puts the id of this room in front. The fields given must therefore close the object
  // themselves.
  const auto on = [this](std::string_view fields) {
    return push(KX_WOLF_ROOM_SYNC_ON_SEAT_EVENTID, std::string(R"({"cid":"100",)") + std::string(fields));
  };

  EXPECT_EQ(push(KX_WOLF_ROOM_SYNC_ON_SEAT_EVENTID, R"({"cid":"101","kanuid":5,"flag":14})"), RoomLog())
      << "of another room";
  // The flag decides who hears. Flag 14 is a seat in the game, so the game is told of user, flag
  // and seat.
  EXPECT_EQ(on(R"("kanuid":5,"flag":14,"seatId":3})"), (RoomLog{"mode sits 5 14 3", "UserTookSeat 5"}));
  // With flag 0 the game is told nothing, but the parts still hear that a seat was taken.
  EXPECT_EQ(on(R"("kanuid":5,"flag":0,"seatId":3})"), RoomLog{"UserTookSeat 5"});
  // Flag 2 is the guest. His "voiceState" of "1" is kept as the state of his microphone, as the
  // next line checks.
  EXPECT_EQ(on(R"("kanuid":5,"flag":2,"voiceState":"1"})"), (RoomLog{"mode guest 5", "UserTookSeat 5"}));
  EXPECT_EQ(store.roles.getGuestInfoMicStatus(), 1);
  // Flag 1 is the host, who goes to the game and also refreshes the host's info.
  EXPECT_EQ(on(R"("kanuid":7,"flag":1,"seatId":0})"),
            (RoomLog{"mode host 7", "RefreshHostInfoData", "UserTookSeat 7"}));
  // Longer than the game waits before it sets up media for a seated user. The last lines of this
  // test show that call; for the host it must not come.
  phone.advance(0.2);
  EXPECT_EQ(take(), RoomLog()) << "host and guest are not the game's";

  const RoomLog gotUp{"mode leaves 7 1 -1", "RefreshMicStatus", "ClearHostClawEffectQueue"};
  // User 8 takes the host's seat though nobody said that 7 had left it. The departure of 7 is made
  // up for, so the lines of his getting up must be among those heard. Other lines of 8 sitting
  // down come with them, hence the superset.
  EXPECT_THAT(on(R"("kanuid":8,"flag":1,"seatId":0})"), testing::IsSupersetOf(gotUp)) << "that news was lost";
  // Puts 7 back on the host's seat, so that the next push has somebody to take down.
  on(R"("kanuid":7,"flag":1,"seatId":0})");

  EXPECT_EQ(push(KX_WOLF_ROOM_SYNC_OFF_SEAT_EVENTID, R"({"kanuid":7,"flag":"1"})"),
            (RoomLog{"mode host nil", "RefreshHostInfoData", "mode leaves 7 1 -1", "RefreshMicStatus",
                     "ClearHostClawEffectQueue", "UpdateCurrentOnMicUsers"}));
  EXPECT_FALSE(store.roles.isHasHost());
  // A seat in the game is left without touching the host: no cleared host and no refreshed host
  // info.
  EXPECT_EQ(push(KX_WOLF_ROOM_SYNC_OFF_SEAT_EVENTID, R"({"kanuid":6,"flag":14})"),
            (RoomLog{"mode leaves 6 14 -1", "ClearHostClawEffectQueue", "UpdateCurrentOnMicUsers"}));

  // The own user in a game seat gets his media a moment later, not at once, so the line appears
  // only after time has passed.
  on(R"("kanuid":7,"flag":14,"seatId":3})");
  phone.advance(0.2);
  EXPECT_EQ(take(), RoomLog{"mode media 7"});
}

TEST_F(Pushes, switchesMicrophonesAndCameras) {
  // One push may name several users, as numbers or as text. The game hears of each in the order
  // given, and since 1 is the host, his state in the store changes as well.
  EXPECT_EQ(push(KX_WOLF_ROOM_SYNC_MIC_STATUS_EVENTID, R"({"kanuids":[1,"7",5],"status":"2"})"),
            (RoomLog{"mode mic 1 2", "mode mic 7 2", "mode mic 5 2"}));
  EXPECT_EQ(store.roles.getHostInfoMicStatus(), 2);
  // Makes the own user the host for the rest of the test. The toasts below are about his own
  // microphone.
  store.setHostInfo(parseJson(R"({"kanuid":"7"})"));
  for (const auto& [fields, toast] :
       {std::pair{R"({"kanuids":[7],"status":1})", "您已开启麦克风，房间内的玩家可以听到您的发言"},
        {R"({"kanuids":[7],"status":2})", "您已关闭麦克风，房间内的玩家无法听到您的发言"}}) {
    push(KX_WOLF_ROOM_SYNC_MIC_STATUS_EVENTID, fields);
    phone.advance(0.5);
    EXPECT_TRUE(phone.shows(toast));
    // Lets the first toast disappear, so that the second is not mistaken for it.
    phone.advance(3);
  }
  take();
  EXPECT_EQ(push(KX_WOLF_ROOM_SYNC_VIDEO_STATUS_EVENTID, R"({"kanuids":[7],"status":1})"), RoomLog{"mode video 7 1"});
  // For others the game gets a different call than for the own user, once for each of them.
  EXPECT_EQ(push(KX_WOLF_ROOM_SYNC_VIDEO_STATUS_EVENTID, R"({"kanuids":[5,6],"status":1})"),
            (RoomLog{"mode video by host 5 1", "mode video by host 6 1"}));

  // The push names nobody: it is about the own user. He is host at this point, so the host's place
  // is emptied too.
  EXPECT_EQ(push(KX_WOLF_ROOM_DISCONNECT_MIC_EVENTID, "{}"),
            (RoomLog{"mode host nil", "mode leaves 7 0 -1", "mode leaves 7 0 -1"}));
}

TEST_F(Pushes, keepsTheListOfManagers) {
  hear<UpdateManager>([](const auto& e) { return e.kanuid + " " + std::to_string(e.status) + " " + e.user; });
  hearNames<SetupManagerInfo>();
  constexpr MessageID Changed = KX_WOLF_ROOM_UPDATE_ROOM_MANAGER_EVENTID;
  // The part hears first, then the game, and the general refresh comes last.
  EXPECT_EQ(push(Changed, R"({"kanuid":1,"status":1,"name":"Lu"})"),
            (RoomLog{"UpdateManager 1 1 Lu", "mode manager 1", "SetupManagerInfo"}));
  push(Changed, R"({"kanuid":7,"status":1})");
  // The list keeps ids as text, although the pushes brought numbers, and in the order of
  // promotion.
  EXPECT_EQ(toJson(store.roles.getRoomManagers()), R"(["1","7"])");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("你被提升为管理员"));
  // A promotion asks nobody to leave a seat. This is the baseline for the check at the end, where
  // a demotion does.
  EXPECT_EQ(phone.http.count("v2/wolf/mic/stop"), 0);

  // The same user, this time as text and with status "0". He must be found in the list all the
  // same, and 7 must stay.
  push(Changed, R"({"kanuid":"1","status":"0"})");
  EXPECT_EQ(toJson(store.roles.getRoomManagers()), R"(["7"])");
  EXPECT_EQ(phone.http.last("v2/wolf/mic/stop").params["flag"].num(), 1) << "the host's seat is freed";
}

// ---- Everything anew

TEST_F(Pushes, mergesASyncAndHandsItToTheGame) {
  hearNames<RefreshHostInfoData, SeatsSynced>();
  // The store's own favorite differs from the one pushed below, which shows that a sync doesn't
  // overwrite it.
  store.setRoomInfo(parseJson(R"({"favorite":1})"));
  mode.seated = {"7"};
  const Value given = parseJson(R"({"model_type":15,"favorite":0,"stage":2})");
  // Hands in the Value itself instead of going through push(), because the test looks at it again
  // afterwards.
  pushes.handle(526, given);
  // The page gets the record without "favorite", while the value given keeps it. The field must be
  // removed from a copy, since others may hold the same push.
  EXPECT_EQ(take(), (RoomLog{R"(page sync {"model_type":15,"stage":2} 1)", "mode gifts {}", "RefreshHostInfoData",
                             "SeatsSynced"}));
  EXPECT_EQ(store.getRoomFavorite(), 1);
  EXPECT_TRUE(given.has("favorite")) << "others share the push";
  EXPECT_EQ(phone.http.count("v2/wolf/room/extra"), 1);

  // Only the first line matters here. The page is told that the record is about seats only.
  EXPECT_EQ(push(KX_WOLF_ROOM_SYNC_ROOM_SEAT_DATA_EVENTID, "{}").front(), "page sync {} 1 seats");

  // Another mode makes the page switch instead of sync. Once the page has accepted, gifts, host
  // info and seats are refreshed as before.
  EXPECT_EQ(push(KX_WOLF_ROOM_SYNC_ROOM_DATA_EVENTID, R"({"model_type":"101"})"),
            (RoomLog{"page switch 101 0", "mode gifts {}", "RefreshHostInfoData", "SeatsSynced"}));
  // When the page refuses the new mode, the log ends with the switch: nothing is refreshed in a
  // room that is closing.
  page.refuses = true;
  EXPECT_EQ(push(KX_WOLF_ROOM_SYNC_ROOM_DATA_EVENTID, R"({"model_type":12})"), RoomLog{"page switch 12 0"})
      << "the room closes";
}

// Others may open what they have locked, never what its user has closed.
TEST_F(Pushes, opensNoMicrophoneThatItsUserHasClosed) {
  mode.seated = {"7"};
  mode.microphone = 1;
  KXWolfRoomSoundManager sound(room);
  // He joins as a speaker, since the test needs a microphone that is really open before it can be
  // closed.
  sound.joinChannel({.channelId = "100", .uid = 11, .role = HostMediaEngine::Speaker});
  phone.turn();
  // Stops the test if the microphone never opened. The later checks for a closed one would
  // otherwise pass without proving anything.
  ASSERT_TRUE(sound.getRtcMicStatus());
  push(KX_WOLF_ROOM_MIC_OFF_EVENTID, R"({"status": 0})");
  EXPECT_FALSE(sound.getRtcMicStatus()) << "the server wants it closed";
  EXPECT_EQ(phone.http.last("v2/wolf/mic/switchManage").params["status"].text(), "0");
  // The first is a whole room record, the second an order with status 1. Each carries its own id,
  // so both can go through the same loop. Neither may open the microphone that is now closed.
  for (const char* news : {R"({"eventid": 526, "model_type": 15})", R"({"eventid": 507, "status": 1})"}) {
    pushes.handle(parseJson(news)["eventid"].whole(), parseJson(news));
    phone.turn();
    EXPECT_FALSE(sound.getRtcMicStatus()) << news;
  }
  // The order still goes to the server as status 1, even though the local microphone stays closed.
  // The server's view and the user's choice are separate things.
  EXPECT_EQ(phone.http.last("v2/wolf/mic/switchManage").params["status"].text(), "1");
}

// His seat, the dock and the words agree then, for the others, too.
TEST_F(Pushes, keepsMicrophonesBesideTheGameClosedWhenAllAreOpened) {
  const Value self = parseJson(R"({"kanuid": "7", "mic_status": 1})");
  // The same user is once the host and once the guest. The other place is emptied each time, so
  // that only one of the two states can be meant.
  for (const bool hosts : {true, false}) {
    KXWolfRoomSoundManager sound(room);
    store.setHostInfo(hosts ? self : Value());
    store.setGuestInfo(hosts ? Value() : self);
    sound.own.wantMicrophone(false);
    // Requests add up over both rounds, so only the difference counts.
    const int requests = phone.http.count("v2/wolf/mic/switchManage");
    // All are muted first and then opened. Neither step may tell him that others can hear him,
    // because he closed the microphone himself.
    for (const int status : {MuteSound, OpenSound}) {
      push(KX_WOLF_ROOM_SYNC_MIC_STATUS_EVENTID, R"({"kanuids": [7, 5], "status": )" + std::to_string(status) + "}");
      phone.advance(0.5);
      EXPECT_FALSE(phone.shows("可以听到您的发言"));
    }
    // The two pushes cause one request between them, and it says closed. The others thus see the
    // state he chose and not the one that was pushed.
    EXPECT_EQ(phone.http.count("v2/wolf/mic/switchManage"), requests + 1);
    EXPECT_EQ(phone.http.last("v2/wolf/mic/switchManage").params["status"].text(), "0");
    // The store holds his own choice, too, not the OpenSound of the last push.
    EXPECT_EQ(hosts ? store.roles.getHostInfoMicStatus() : store.roles.getGuestInfoMicStatus(), CloseSound);
  }
}

// ---- Notices

TEST_F(Pushes, playsTheHoursBestRoomOnlyWhereItHappened) {
  hearNames<ShowBroadCast>();
  // Every marquee must reach the broadcast strip, whether or not the animation plays as well.
  const auto plays = [&](std::string_view fields) {
    EXPECT_EQ(push(KX_WOLF_ROOM_MARQUEE_EVENTID, fields), RoomLog{"ShowBroadCast"});
    // Asks whether a player exists at all, not whether a new one was added. The one case that
    // plays must therefore come last.
    return phone.find<HostSvgaPlayer>() != nullptr;
  };
  // Each of the three silent cases misses one condition: the rank is 2, the room is another, or
  // the type is 3. The last case meets all of them, with text and numbers swapped to show that the
  // kind of value doesn't matter.
  EXPECT_FALSE(plays(R"({"type":4,"extra":{"cid":"100","rank":2}})"));
  EXPECT_FALSE(plays(R"({"type":4,"extra":{"cid":"101","rank":1}})"));
  EXPECT_FALSE(plays(R"({"type":3,"extra":{"cid":"100","rank":1}})"));
  EXPECT_TRUE(plays(R"({"type":"4","extra":{"cid":100,"rank":"1"}})"));
}

TEST_F(Pushes, remembersAGiftsOwnLookUnderItsSkin) {
  hearValue(&UpdateGiftSkin::skin);
  // The gift's own look before any skin, which must come back when the skin is taken off.
  store.gifts.skinInfo = parseJson(R"({"8":{"giftName":"rose","giftIcon":"r"}})");
  constexpr MessageID Used = KX_WOLF_ROOM_SKIN_AUTO_USE_EVENTID;
  const auto told = [](const std::string& skin) {
    return RoomLog{"UpdateGiftSkin " + skin, "scripts wolf_game_skinUpdate " + skin};
  };
  // The second round starts from what the first left behind. Had the skin's name been saved as the
  // gift's own, "rose" would be lost here.
  for (int round = 0; round < 2; ++round) {
    // Gift ids come as a list of mixed kinds. Only the first, "8", is used, so 9 gets no entry.
    EXPECT_EQ(push(Used, R"({"gift_id":["8",9],"skin_id":3,"skin_name":"star","skin_icon":"s"})"),
              told(R"({"skinName":"star","skinIcon":"s"})"));
    EXPECT_EQ(store.gifts.skinInfo["8"]["skinName"], "star");
    EXPECT_FALSE(store.gifts.skinInfo.has("9")) << "only the first gift changes";
    // Skin id -1 takes the skin off. The listeners then get the gift's own name and icon, and the
    // entry no longer has a skin's name.
    EXPECT_EQ(push(Used, R"({"gift_id":[8],"skin_id":"-1"})"), told(R"({"skinName":"rose","skinIcon":"r"})"));
    EXPECT_FALSE(store.gifts.skinInfo["8"].has("skinName"));
  }
  // Even a push without a gift or skin is announced, with an empty skin.
  EXPECT_EQ(push(Used, "{}"), told("{}"));
}

TEST_F(Pushes, saysWhatActivitiesSay) {
  hear<ChatSystemMessage>([](const auto& e) { return e.text + " " + e.textColor; });
  hear<ChatSystemActionMessage>([](const auto& e) { return e.text + " " + toJson(e.action); });
  // Shows only whether there is an id, not which one, so the expected line doesn't depend on its
  // value.
  hear<ChatSystemCustomizeActionMessage>([](const auto& e) {
    return (e.id.empty() ? "" : "id ") + e.text + " " + std::to_string(e.type) + toJson(e.action) + toJson(e.extra);
  });
  hear<ShowBubbleTip>([](const auto& e) { return std::to_string(e.type) + " " + e.text; });
  hearValue(&ShowBroadCastToast::notice);
  // Gives the room two addresses of its own, "mall" and "clan", which the score tasks below fall
  // back on.
  store.setRoomInfo(parseJson(R"({"mall":{"welfare_goto":"mall"},"family":{"task_goto":"clan"}})"));
  struct Case {
    MessageID id;
    const char* push;
    RoomLog heard;
  };
  constexpr MessageID Toast = KX_WOLF_ROOM_ACTIVITY_TOAST_EVENTID, Task = KX_WOLF_ROOM_SCOREMALL_TASK;
  // For a toast, funcType 8 goes to the web page and shows as a toast; otherwise type 2 writes a
  // plain line, type 3 one with an action, and type 4 or a missing text nothing. For a task,
  // windowType 3 is a bubble, 1 uses the family's address even over the push's own, 2 keeps its
  // own, and a push without either falls back on the mall. Traveller rewards count only for user
  // 7, and their list of gifts becomes a map with keys from 1.
  const Case cases[] = {
      {Toast,
       R"({"text":"gift","funcType":8})",
       {R"(web bm:davo_rure_send_gift_success {"code":"4","msg":"gift","giftInfo":{}})"}},
      {Toast, R"({"text":"friend","type":2,"funcType":6})", {"ChatSystemMessage friend #FFFFFF99", "ShowBubbleTip 9 "}},
      {Toast,
       R"({"text":"t","type":"3","funcType":7,"funcText":"go","gotoUrl":"u"})",
       {R"(ChatSystemActionMessage t {"msg_action_text":"go","msg_action_type":7,"msg_action_gotourl":"u"})",
        "ShowBubbleTip 10 "}},
      {Toast, R"({"type":2,"funcType":6})", {}},
      {Toast, R"({"text":"t","type":4,"funcType":6})", {}},
      {Task, R"({"text":"t","windowType":3})", {"ShowBubbleTip 2 t"}},
      {Task,
       R"({"text":"t","windowType":1,"gotoUrl":"own"})",
       {R"(ShowBroadCastToast {"text":"t","windowType":1,"gotoUrl":"clan"})"}},
      {Task,
       R"({"text":"t","windowType":2,"gotoUrl":"own"})",
       {R"(ShowBroadCastToast {"text":"t","windowType":2,"gotoUrl":"own"})"}},
      {Task, R"({"text":"t"})", {R"(ShowBroadCastToast {"text":"t","gotoUrl":"mall"})"}},
      {Task, R"({"windowType":3})", {}},
      {KX_WOLF_ROOM_CUSTOMIZE_SYSTEM_ACTION_MESSAGE_EVENTID,
       R"({"text":"t","type":2,"funcType":2,"funcText":"同意","extraInfo":{"a":1}})",
       {R"(ChatSystemCustomizeActionMessage id t 2{"msg_action_text":"同意","msg_action_type":2,"msg_action_gotourl":""}{"a":1})"}},
      {KX_WOLF_ROOM_CUSTOMIZE_SYSTEM_ACTION_MESSAGE_EVENTID, "{}", {}},
      {KX_WOLF_ROOM_FLOW_LOVE_TRAVELLER_EVENTID, R"({"info":{"kanuid":8,"time":1}})", {}},
      {KX_WOLF_ROOM_FLOW_LOVE_TRAVELLER_EVENTID,
       R"({"info":{"kanuid":7,"reward":{"gifts":["rose","car"]}}})",
       {R"(web bm:davo_rure_rewards {"kanuid":7,"reward":{"gifts":{"1":"rose","2":"car"}}})"}},
      {KX_WOLF_ROOM_FLOW_LOVE_TRAVELLER_EVENTID,
       R"({"info":{"kanuid":7,"gift_num":2,"time":1}})",
       {R"(web bm:davo_rure_reward {"gift_num":2,"kanuid":"7","gift_name":"","gift_icon":"","gift_price":"","time":"1"})"}},
  };
  for (const Case& c : cases) {
    EXPECT_EQ(push(c.id, c.push), c.heard) << c.push;
  }
  // Of all the cases just run, only the one with funcType 8 showed a toast.
  EXPECT_EQ(phone.toasts, RoomLog{"gift"});
}

TEST_F(Pushes, dropsOvertakenNewsOfTheDragon) {
  hearValue(&RefreshRoomWebViewEntrance::item);
  constexpr MessageID Info = KX_WOLF_ROOM_ACTIVITY_DRAGON_INFO_EVENTID;
  // The address ends in "room=", so the room's id 100 is appended for the entrance and the web
  // page. The script page comes first and gets the packet unchanged.
  EXPECT_EQ(
      push(Info, R"({"timestamp":5,"info":{"type":"1","toast":"roar","goto":"g","goto_url":"u?room="}})"),
      (RoomLog{
          R"(scripts IMPushToVela {"event_name":"DragonUpdateInfo","info":{"type":"1","toast":"roar","goto":"g","goto_url":"u?room="}})",
          R"(RefreshRoomWebViewEntrance {"type":"1","gotoStr":"g","goto_url":"u?room=100"})",
          R"(web NTF_WOLF_QP_ROOM_EVENT {"qp_id":"1001","info":{"type":"1","toast":"roar","goto":"g","goto_url":"u?room=100"},"timestamp":5})"}));
  // Time "4" is older than the 5 already seen, so even the script page hears nothing.
  EXPECT_EQ(push(Info, R"({"timestamp":"4","info":{"type":2}})"), RoomLog());
  EXPECT_EQ(push(Info, R"({"timestamp":5,"info":{"type":2}})").size(), 2u) << "an equal time is taken";
  // A push without a time can't be judged as overtaken and is taken.
  EXPECT_EQ(push(Info, R"({"info":{"type":2}})").size(), 2u);
}

TEST_F(Pushes, keepsPlayersOfAWerewolfGameFromHearingFaces) {
  store.setRoomInfo(parseJson(R"({"server":{"server_type":1,"channelkey":"key","user_sign":"sign"}})"));
  KXWolfRoomSoundManager sound(room);
  room.running.sound = &sound;
  sound.joinChannel({.channelId = "100", .uid = 11});
  phone.turn();
  // Sets the three conditions afresh and tells whether this push made the phone play something.
  // The count is compared with the one before, since plays add up over the calls. The sound id is
  // pasted into the JSON as it stands, so a case can pass 1 or "1".
  const auto plays = [&](GameType type, bool shielded, bool seated, const char* soundId) {
    store.setGameMode(type);
    mode.shields = shielded;
    mode.seated = seated ? std::set<std::string>{"7"} : std::set<std::string>();
    const int before = phone.count("media.playMusic");
    push(KX_WOLF_ROOM_PLAY_AUDIO_EFFECT_EVENTID, std::string(R"({"soundid":)") + soundId + "}");
    phone.turn();
    return phone.count("media.playMusic") > before;
  };
  // Silent only when the game shields and he sits in it. The next two cases lift one condition
  // each, and the sound plays.
  EXPECT_FALSE(plays(GameType::Kill6, true, true, "1"));
  EXPECT_TRUE(plays(GameType::Kill6, true, false, "\"1\""));
  EXPECT_TRUE(plays(GameType::Kill6, false, true, "1"));
  // In this other type of game sound 6 plays and 7 doesn't, with the same shield and seat, so here
  // the id alone decides.
  EXPECT_TRUE(plays(GameType::XL, false, true, "6"));
  EXPECT_FALSE(plays(GameType::XL, false, true, "7"));
  // The manager is a local of this test and dies before the room does, so the room must let go of
  // its address.
  room.running.sound = nullptr;
}

// ---- Whatever comes

// Every field that some handler reads, with one value of a kind that hardly any of them expects.
Value everyFieldAs(const Value& value) {
  // Names parted by blanks, read one by one below. A handler that reads a new field is covered by
  // the last test only once its name is added here.
  std::istringstream keys(
      "action activityIcon activityId announcement_list badge barrage charmLevel cid code countDown data ext extra "
      "extraInfo family flag friendName friendWingInfo fromSeatId funcText funcType gift gift_id giftName good "
      "gotoUrl headlineEntrance heatValue hostSeat info kanuid kanuids level levelDownTime levelInfo levelStage "
      "levelUpTime maskState medal middleview mode model_type msg msgIds name newRoomBackground nobleLevel "
      "nobleLevelNew normalCandidateUserInfos notice onlineNum onlineTop20 operate priorCandidateUserInfos "
      "privilege privilege_type privileges reason remainTime seatId show_cid skin_id soundid state status "
      "stick_gift subType text texts timestamp tip type voteInfo wealthStatus windowType");
  Record push = Value::map();
  for (std::string key; keys >> key;) push.set(key, value);
  return push;
}

TEST_F(Pushes, surviveAnything) {
  // Pushes whose "cid" reads 7 then count as being about this room and get past the check for
  // another one.
  store.setRoomId("7");
  // A list whose entries are nothing, a text and a map, for handlers that walk through lists and
  // expect one kind of entry.
  const Value mixed = Value::list({Value(), "7", Value::map({{"type", 4}, {"kanuid", "7"}})});
  // Four pushes without any fields: nothing, an empty map, an empty list and an empty text in
  // place of the map that handlers expect.
  std::vector<Value> odd = {{}, Value::map(), Value::list(), ""};
  // -1e300 lies far outside the range of int, so it tries the conversions. "7", 7 and 1 are ids in
  // use and lead deeper into the handlers than plain nonsense does.
  for (const Value& value : {Value("x"), Value(true), Value(-1e300), Value("7"), Value(7), Value(1), mixed[2], mixed}) {
    odd.push_back(everyFieldAs(value));
  }
  for (const bool running : {true, false}) {
    // The second round runs without game, page, sound and message manager, so each handler must
    // cope with their absence.
    if (!running) room.running = {};
    for (const Value& push : odd) {
      // Twelve pushes, 1502 ids and two rounds make 36048 calls. Ids without a row are included
      // and simply return false, so the result isn't checked.
      for (int id = 501; id <= 2002; ++id) pushes.handle(id, push);
      // Lets timers and answers run after each odd push, because a handler may fail only later.
      phone.advance(5);
    }
  }
  EXPECT_TRUE(phone.errors.empty());
}

}  // namespace
}  // namespace kx::room
