/*
 * Plays couple invitations through on a simulated phone: pushes, taps and passing time go in, and
 * the shown texts, toasts and sent requests are checked. The fixture starts the clock at second
 * 1000 and keeps the presenter in an optional, so that a test can end it early. A server reply is
 * mostly set up before the tap that asks for it. The last test takes the other side, where the own
 * user pays to invite somebody.
 */
#include <optional>

#include "game_room/core/defs/MessageID.h"
#include "game_room/parts/activities/ActivityFixture.h"
#include "game_room/parts/activities/baby/KXWolfRoomCpnWolfBabyPresenter.h"

namespace kx::room {
namespace {

using testing::ElementsAre;

constexpr const char *Answer = "v3/wolf/baby/handleInvite", *Send = "v1/vgift/service/sendGift";

class WolfBabyTest : public ActivityFixture {
 protected:
  WolfBabyTest() { phone.host.setUnixTime(1000); }
  // `more` goes unchanged into the end of the JSON object, so it has to be valid members without a
  // trailing comma.
  void invite(const std::string& name, const std::string& more = R"("countDown": 5)") {
    push(MessageID::KX_WOLF_ROOM_WOLFBABY_INVITE_EVENTID,
         R"({"kanuid": ")" + name + R"(", "name": ")" + name +
             R"(", "sex": "F", "giftName": "star", "giftValue": "52", )" + more + "}");
    phone.advance(0.5);
  }
  std::optional<KXWolfRoomCpnWolfBabyPresenter> babies{std::in_place, room};
};

TEST_F(WolfBabyTest, invitationsWaitForEachOther) {
  invite("abcdefg");
  EXPECT_TRUE(phone.shows("abcde邀请你与她成为CP") && phone.shows("对方已赠送给你价值52缇币的star") &&
              phone.shows("拒绝(5s)"));
  invite("short", R"("countDown": 2)");
  invite("masked", R"("countDown": 30, "maskState": 1)");
  phone.advance(4);
  // The three calls of invite() have used 1.5 seconds, so this is 5.5 seconds after the first
  // push: its count of 5 is down to 0, yet the alert still stands.
  EXPECT_TRUE(phone.shows("拒绝(0s)"));
  phone.advance(1);
  EXPECT_TRUE(phone.shows("maske邀请你与他成为CP")) << "the second one's time is over";
  // Time that runs out sends no answer for either invitation.
  EXPECT_EQ(phone.http.count(Answer), 0);
  refuse(Answer, 9);
  tap("拒绝(");
  EXPECT_EQ(sent(Answer, "targetKanuid") + " " + sent(Answer, "type"), "masked 0");
  EXPECT_FALSE(phone.shows("成为CP"));
}

TEST_F(WolfBabyTest, aYesEndsAllOthers) {
  refuse(Answer, 9, "来晚了");
  for (const char* name : {"a", "b", "c"}) invite(name, R"("countDown": 60)");
  tap("接受");
  EXPECT_TRUE(phone.shows("来晚了") && phone.shows("b邀请你与她成为CP"));
  answer(Answer, "{}");
  tap("接受");
  EXPECT_TRUE(phone.shows("你已同意b的CP邀请，即将开始你们的CP之旅"));
  // Were "c" still waiting, it would come up in this time.
  phone.advance(5);
  EXPECT_FALSE(phone.shows("邀请你与"));
  EXPECT_EQ(phone.http.count(Answer), 2);
}

// Who asked has paid, and waits.
TEST_F(WolfBabyTest, aYesThatNobodyHeardCanBeSaidAgain) {
  phone.http.hold(Answer);
  for (const char* name : {"a", "b"}) invite(name);
  tap("接受");
  // Longer than both counts of 5 seconds, so "b" runs out while the yes to "a" is still on its
  // way.
  phone.advance(10);
  EXPECT_FALSE(phone.shows("邀请你与"));
  EXPECT_EQ(phone.http.count(Answer), 1);
  phone.http.fail(Answer);
  phone.http.answer(Answer, {});
  phone.advance(0.5);
  tap("接受");
  EXPECT_TRUE(phone.shows("a邀请你与她成为CP"));
  answer(Answer, "{}");
  tap("接受");
  EXPECT_EQ(sent(Answer, "targetKanuid") + " " + sent(Answer, "type"), "a 1");
  EXPECT_TRUE(phone.shows("你已同意a的CP邀请"));
  EXPECT_FALSE(phone.shows("邀请你与"));
}

TEST_F(WolfBabyTest, aYesIsToldToWhoeverHasLeftTheRoom) {
  answer(Answer, "{}");
  phone.http.delay = 2;
  invite("a", R"("countDown": 60)");
  tap("接受");
  // The reply takes 2 seconds, so the presenter is gone before it arrives.
  babies.reset();
  phone.advance(2);
  EXPECT_THAT(phone.toasts, ElementsAre("你已同意a的CP邀请，即将开始你们的CP之旅"));
}

TEST_F(WolfBabyTest, ownInvitationIsAnswered) {
  invite("a", R"("countDown": 60)");
  const auto tell = [this](std::string_view result) {
    push(MessageID::KX_WOLF_ROOM_WOLFBABY_INVITE_RESUE_EVENTID, result);
  };
  // A no from "b" must leave the waiting invitation of "a" alone; the yes further down closes it.
  tell(R"({"type": 0, "name": "b"})");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("a邀请你"));
  tell(R"({"type": 1, "name": "b"})");
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("a邀请你"));
  EXPECT_THAT(phone.toasts, ElementsAre("对方婉拒了你的邀请", "b已同意成为你的CP，即将开始你们的CP之旅"));
}

TEST_F(WolfBabyTest, invitingCostsAGift) {
  inviteToBeCouple(room, parseJson(R"({"id": 5, "categoryId": 9, "price": 52, "name": "star"})"),
                   {.kanuid = "3", .name = "b"});
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("邀请b成为CP") && phone.shows("并赠送价值52缇币的star吗？"));
  refuse(Send, 9);
  tap("确定并邀请");
  tap("确认，今日不再提示");
  EXPECT_TRUE(phone.shows("确定并邀请"));
  answer(Send, R"({"balance": 1})");
  tap("确定并邀请");
  // The gift's categoryId 9 is sent as app_id, and its id 5 as gift_id.
  EXPECT_EQ(sent(Send, "remote_id") + " " + sent(Send, "app_id") + " " + sent(Send, "gift_id"), "3 9 5");
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("确定并邀请"));
}

}  // namespace
}  // namespace kx::room
