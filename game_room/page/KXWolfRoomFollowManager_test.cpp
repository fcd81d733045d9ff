/*
 * Plays the first moments in a room against KXWolfRoomFollowManager and compares what other parts
 * get to hear of it. The fixture writes chosen events as lines of text into the log of
 * RecordedRoom, beside the calls that reach the mode. A test sets the replies of the server, calls
 * the manager or posts a seat event, moves the clock and takes the log. Replies arrive only when
 * the clock is advanced, if only by 0, so what take() finds before that was done without waiting
 * for them.
 */
#include "game_room/page/KXWolfRoomFollowManager.h"

#include "game_room/core/PageState.h"
#include "game_room/core/events/CardEvents.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/events/TopBarEvents.h"
#include "game_room/core/messages/RecordedRoom.h"
#include "game_room/core/state/Relations.h"

namespace kx::room {
namespace {

class Follow : public RecordedRoom {
 protected:
  Follow() {
    store.setRoomInfo(parseJson(R"({"user_info": {"kanuid": "7"}, "host_info": {"kanuid": "1"}, "model_type": 11})"));
    // Eleven characters, one more than a welcome shows: there the name ends after 十, while the
    // line of the followed user in pointsAtTheFollowedUser has all of it.
    phone.host.user.nickname = "一二三四五六七八九十多";
    take();
    hear<ChatNormalMessage>([](const auto& e) { return e.from.kanuid + " " + e.text + " " + e.color; });
    hear<HostPlayFollowAlertTips>([](const auto& e) { return e.kanuid + " " + e.tips; });
    hear<HostPlaySeatRelationshipTips>([](const auto& e) { return e.kanuid + " " + e.tip; });
    hear<PlaySeatRelationshipTips>([](const auto& e) { return e.kanuid + " " + e.tip; });
    hear<ShowGiftAndProfilePanel>(
        [](const auto& e) { return e.user.kanuid + " " + e.user.name + " " + std::to_string(e.giftListId); });
    hear<ShowProfilePanel>([](const auto& e) { return e.kanuid; });
    hearNames<TopInfoShowFollowArrow>();
  }
  void profile(const char* fields) {
    phone.http.on("v2/wolf/room/getJoinUserInfo", parseJson(std::string(R"({"ec":0,"data":)") + fields + "}"));
  }
  RoomLog after(double seconds) {
    phone.advance(seconds);
    return take();
  }

  // Declared before the manager, which keeps a reference to it. Tests can therefore change the
  // entrance afterwards, and the next call goes by the new values.
  RoomEntrance entrance{.enterType = 2, .followKanuid = "5", .showFollowTips = true};
  KXWolfRoomFollowManager follow{room, entrance};
};

// A seated user gets a tip at the seat, one in the audience a chat line and the arrow. The tip
// says 她 only for sex F without maskState 1; a masked woman is called 他 like a man.
TEST_F(Follow, pointsAtTheFollowedUser) {
  struct Case {
    const char* profile;
    bool seated;
    RoomLog heard;
  };
  const std::string her = "5 她在这里，点击头像打个招呼吧", him = "5 他在这里，点击头像打个招呼吧";
  for (const Case& c :
       {Case{R"({"kanuid":"5","sex":"F"})", true, {"HostPlayFollowAlertTips " + her, "mode follow " + her}},
        {R"({"kanuid":"5","sex":"F","maskState":"1"})", true, {"HostPlayFollowAlertTips " + him, "mode follow " + him}},
        {R"({"kanuid":"5","sex":"M"})", true, {"HostPlayFollowAlertTips " + him, "mode follow " + him}},
        {R"({"kanuid":"5"})",
         false,
         {"ChatNormalMessage 5 @一二三四五六七八九十多 我在观众席,点击消息@我吧！ #ffd437",
          "TopInfoShowFollowArrow"}}}) {
    profile(c.profile);
    mode.seated = c.seated ? std::set<std::string>{"5"} : std::set<std::string>();
    follow.setupFollowInfo();
    EXPECT_EQ(after(0), c.heard) << c.profile;
  }
  // The followed user is still in the audience from the last case. Shielded chat drops the line
  // but leaves the arrow, and a failed profile request leaves nothing at all.
  mode.shields = true;
  follow.setupFollowInfo();
  EXPECT_EQ(after(0), RoomLog{"TopInfoShowFollowArrow"});
  phone.http.fail("v2/wolf/room/getJoinUserInfo");
  follow.setupFollowInfo();
  EXPECT_EQ(after(0), RoomLog());
}

TEST_F(Follow, looksWhereTheFollowedUserIs) {
  profile(R"({"kanuid":"5"})");
  mode.seated = {"5"};
  entrance.enterType = 3;
  entrance.miniProfile = true;
  // The profile panel opens at once in both rounds. The tips wait for the reply about the current
  // room: 101 gives none, 100 gives the usual two entries.
  for (const auto& [roomId, tips] : {std::pair{"101", 0u}, {"100", 2u}}) {
    phone.http.on("v2/wolf/room/currentInfo", Value::map({{"ec", 0}, {"data", Value::map({{"roomid", roomId}})}}));
    follow.setupFollowInfo();
    EXPECT_EQ(take(), RoomLog{"ShowProfilePanel 5"});
    EXPECT_EQ(after(0).size(), tips);
  }
}

TEST_F(Follow, waitsUntilTheRoomIsSeenAndShowsATipAgainWithNewSeats) {
  profile(R"({"kanuid":"5","sex":"F"})");
  mode.seated = {"5"};
  follow.roomDisappeared();
  follow.setupFollowInfo();
  EXPECT_EQ(after(1), RoomLog());
  follow.roomAppeared();
  EXPECT_EQ(take().size(), 2u);
  // The waiting tip is used up when it is shown, so appearing a second time brings nothing.
  follow.roomAppeared();
  EXPECT_EQ(take(), RoomLog());

  const std::string her = "5 她在这里，点击头像打个招呼吧";
  // New seats get the tip again after a delay: nothing at 0.3 seconds, but it is there at 0.5. The
  // second sync falls within the three seconds too, and still brings no third showing.
  room.events().post(SeatsSynced{});
  EXPECT_EQ(after(0.3), RoomLog());
  EXPECT_EQ(after(0.2), (RoomLog{"HostPlayFollowAlertTips " + her, "mode follow again " + her}));
  room.events().post(SeatsSynced{});
  EXPECT_EQ(after(1), RoomLog()) << "once is enough";
}

TEST_F(Follow, tellsWhatSeatedUsersAreToTheOwnUser) {
  store.setRoomInfo(parseJson(R"({"marry_infos":[{"kanuid":3},{"kanuid":4},{"kanuid":6}]})"));
  // User 3 has type 2 and gets the second text for wife, "my wife". User 4 has no entry in
  // relation_tip, so the word friend itself is shown. User 6 is seated without a relation and
  // stays silent. Ids match as numbers and as strings.
  phone.http.on("v2/wolf/user/myRelation",
                parseJson(R"({"ec":0,"data":{"marry":[{"remoteid":3,"relation":"wife","type":2},
      {"remoteid":"4","relation":"friend","type":1}],"relation_tip":{"wife":["my husband","my wife"]}}})"));
  follow.networkRelation();
  EXPECT_EQ(after(0.2), (RoomLog{"mode relation 3 my wife", "HostPlaySeatRelationshipTips 3 my wife",
                                 "mode relation 4 friend", "HostPlaySeatRelationshipTips 4 friend"}));
  // Only the last tip is remembered, so 4 is repeated and 3 is not, and only the mode is told.
  // After 3.1 seconds it has expired.
  room.events().post(SeatsSynced{});
  EXPECT_EQ(take(), RoomLog{"mode relation 4 friend"});
  phone.advance(3.1);
  room.events().post(SeatsSynced{});
  EXPECT_EQ(take(), RoomLog()) << "it has been read";

  // Somebody who sits down later is announced by PlaySeatRelationshipTips instead of the Host
  // event; 8 has no relation and is passed over.
  room.events().post(UserTookSeat{"3"});
  room.events().post(UserTookSeat{"8"});
  EXPECT_EQ(after(0.2), (RoomLog{"mode relation 3 my wife", "PlaySeatRelationshipTips 3 my wife"}));
}

TEST_F(Follow, welcomesTheUserInTheHostsName) {
  profile(R"({"kanuid":"9","name":"Mo","sex":"F"})");
  struct Case {
    const char *join, *line;
  };
  // Without host_info the owner 9 speaks, and favorite changes both words and colour. In the last
  // case the owner is the own user 7, so host 9 speaks, and new_user goes with a third colour
  // although favorite is set.
  const Case cases[] = {
      {R"({"owner_info":{"kanuid":9},"favorite":1})", "欢迎一二三四五六七八九十回家! #b1f5db"},
      {R"({"owner_info":{"kanuid":9}})", "欢迎一二三四五六七八九十大驾光临! #9bc8ff"},
      {R"({"host_info":{"kanuid":9},"owner_info":{"kanuid":7},"favorite":1,"new_user":1})",
       "欢迎一二三四五六七八九十大驾光临! #ffc64b"},
  };
  for (const Case& c : cases) {
    follow.setupRoomInfoWelcomeData(parseJson(c.join));
    EXPECT_EQ(after(0), RoomLog{std::string("ChatNormalMessage 9 ") + c.line});
  }
  entrance.openGiftPanel = true;
  follow.setupRoomInfoWelcomeData(parseJson(R"({"host_info":{"kanuid":7}})"));
  EXPECT_EQ(after(0), RoomLog()) << "he is the host himself";
  // Stays on to the end of the test, so that the log holds the gift panel without a welcome line.
  mode.shields = true;
  follow.setupRoomInfoWelcomeData(parseJson(R"({"host_info":{"kanuid":9}})"));
  EXPECT_EQ(after(0), RoomLog{"ShowGiftAndProfilePanel 9 Mo 2017"});
  // A sheet over the page holds the panel back. Taken away after 5 seconds, it lets the panel open
  // within the next 3; after 20 seconds the wish has lapsed.
  for (const double busy : {5, 20}) {
    HostView& sheet = room.page().window().add<HostView>().fill().onLeave([] {});
    follow.setupRoomInfoWelcomeData(parseJson(R"({"host_info":{"kanuid":9}})"));
    EXPECT_EQ(after(busy), RoomLog());
    sheet.removeFromParent();
    EXPECT_EQ(after(3), busy < 10 ? RoomLog{"ShowGiftAndProfilePanel 9 Mo 2017"} : RoomLog()) << busy;
  }
  const Lifetime panel;
  room.events().answer<IsGiftPanelShown>(panel, [](const auto&) { return true; });
  follow.setupRoomInfoWelcomeData(parseJson(R"({"host_info":{"kanuid":9}})"));
  EXPECT_EQ(after(0), RoomLog()) << "he is giving to somebody else";
}

}  // namespace
}  // namespace kx::room
