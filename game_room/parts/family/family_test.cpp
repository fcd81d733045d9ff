/*
 * Drives the clan component with pushed messages, HTTP answers and taps on a simulated phone, and
 * checks what is shown, opened, asked for and logged. FamilyTest collects the room effects that
 * are posted, so that a test can start one by hand and wait for its end. Push 1101 tells who holds
 * the seat, push 1102 brings a call to come along, and the card is filled from the answer to Card.
 * phone.advance() moves the time, so countdowns can be checked to the second.
 */
#include <optional>

#include "foundation/widgets/familyBattleGuide.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/messages/KXWolfIMManager.h"
#include "game_room/parts/family/KXWolfComponentFamily.h"
#include "game_room/parts/ranks/BoardFixture.h"

namespace kx::room {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
constexpr std::string_view Card = "v2/wolf/family/occupyRoom", Members = "v2/wolf/family/occupyList",
                           Callable = "v2/wolf/family/callList", Call = "v2/wolf/family/call";

class FamilyTest : public BoardFixture {
 protected:
  FamilyTest() {
    room.events().on<AddRoomEffect>(m_life, [this](const AddRoomEffect& effect) { effects.push_back(effect); });
  }
  // The 0.3 s give the message time to take effect before the test looks, and they count towards
  // later timings.
  void push(int id, std::string_view message) {
    im.dealPushEvent(id, parseJson(message));
    phone.advance(0.3);
  }
  void call(std::string_view who = "知夏") {
    push(1102, R"({"name":"月下","gotoRoomName":"星夜","gotoRoomId":9,"gotoUrl":"there","senderName":")" +
                   std::string(who) + "\"}");
  }
  void openCard(std::string_view data) {
    answer(Card, data);
    family.showFamilyCardView();
    phone.advance(0.6);
  }

  std::vector<AddRoomEffect> effects;
  KXWolfIMManager im{room};
  KXWolfComponentFamily family{room};
  // Declared last and so destroyed first: the subscription ends before the vector that its handler
  // writes to.
  Lifetime m_life;
};

// Each step gives the total of effects so far. Clan 7 is the first news, and "7" as text is the
// same clan. Clan 9 at time 2 is no newer than the push before it, and 0 empties the seat. Clan 9
// at time 4 is the one arrival that is celebrated; clan 8 arrives too, but brings no effect, so
// the total stays 1.
TEST_F(FamilyTest, celebratesOnlyAClanThatIsNewOnTheSeat) {
  const struct {
    std::string_view seat;
    std::size_t effects;
  } steps[] = {
      {R"({"wolfFamilyId":7,"pushTime":1,"wolfEffectInfo":"a.svga"})", 0},    // it was there before the user
      {R"({"wolfFamilyId":"7","pushTime":2,"wolfEffectInfo":"a.svga"})", 0},  // and stays
      {R"({"wolfFamilyId":9,"pushTime":2,"wolfEffectInfo":"a.svga"})", 0},    // old news, though kept
      {R"({"wolfFamilyId":0,"pushTime":3,"wolfEffectInfo":"a.svga"})", 0},
      {R"({"wolfFamilyId":9,"pushTime":4,"wolfEffectInfo":"a.svga","cover":"wolves"})", 1},
      {R"({"wolfFamilyId":8,"pushTime":5,"wolfEffectInfo":""})", 1},
  };
  for (const auto& [seat, count] : steps) {
    push(1101, seat);
    EXPECT_EQ(effects.size(), count) << seat;
  }
  bool finished = false;
  effects[0].start([&] { finished = true; });
  phone.advance(0.4);
  EXPECT_NE(phone.findPicture("wolves"), nullptr);
  phone.advance(10);
  EXPECT_TRUE(finished);

  // finished is still true from the first effect, so only a call of the new callback can turn it
  // false.
  push(1101, R"({"wolfFamilyId":6,"pushTime":6,"wolfEffectInfo":"a.gif"})");
  effects[1].start([&] { finished = false; });
  phone.advance(0.2);
  EXPECT_FALSE(finished) << "what can't be played ends too";
}

TEST_F(FamilyTest, asksWhoeverIsCalled) {
  call();
  EXPECT_TRUE(phone.shows("来自[月下]的召唤") && phone.shows("知夏召唤你一起去占领星夜") && phone.shows("拒绝(15s)"));
  call("老陈");
  EXPECT_FALSE(phone.shows("老陈")) << "one at a time";
  tap("同意");
  EXPECT_EQ(button(), "langzu0037");
  EXPECT_THAT(phone.opened, ElementsAre("there"));

  call();
  // The countdown starts at 15 when the call arrives. After 0.3 s in push() and 13 s here it shows
  // 2, and another 2 s take it past its end, where the question goes by itself.
  phone.advance(13);
  EXPECT_TRUE(phone.shows("拒绝(2s)"));
  phone.advance(2);
  EXPECT_FALSE(phone.shows("拒绝"));
  EXPECT_EQ(button(), "langzu0038");
  push(1102, "{}");
  EXPECT_FALSE(phone.shows("拒绝"));
}

// Ticking the box stores the time, unticking it takes the time back. The silence still holds at
// second 3600 and is over at 3601.
TEST_F(FamilyTest, isSilentForAnHourWhenTold) {
  constexpr std::string_view Since = "KXWolfFamilyIgnoreReceiveTimeStamp";
  call();
  phone.tapPicture("check_empty");
  EXPECT_EQ(button(), "langzu0039");
  const double told = Value(phone.host.preferences.get(Since, "")).num();
  EXPECT_GT(told, 0);
  phone.tapPicture("check");
  EXPECT_EQ(phone.host.preferences.get(Since), "");
  phone.tapPicture("check_empty");
  phone.tapPicture("close_gray");
  phone.host.setUnixTime(told + 3600);
  call();
  EXPECT_FALSE(phone.shows("召唤"));
  phone.host.setUnixTime(told + 3601);
  call();
  EXPECT_TRUE(phone.shows("召唤"));
}

// With 3 of the own clan here, a free seat asks for 2 more, five in all. Against a holder with 7
// it asks for 7 + 1 - 3 = 5, and with 6 against 4 it still asks for 1. The ids 7 and "7" must
// count as the same clan. A clan of level 1 and a user without a clan get no button for calling.
TEST_F(FamilyTest, tellsWhatTheOwnClanLacks) {
  const struct {
    std::string_view data, tip;
    bool calls;
  } cases[] = {
      {R"({"self_family":{"id":7,"level":2,"num":3}})", "还需2人即可占领此房间", true},
      {R"({"first_family":{"id":9,"num":7},"self_family":{"id":7,"level":3,"num":3}})", "还需5人即可占领此房间", true},
      {R"({"first_family":{"id":9,"num":4},"self_family":{"id":7,"level":2,"num":6}})", "还需1人即可占领此房间", true},
      {R"({"first_family":{"id":7,"num":4},"self_family":{"id":"7","level":1}})", "你的狼族已经占领狼座", true},
      {R"({"self_family":{"id":7,"level":1}})", "狼族等级需≥2才能占领狼座", false},
      {R"({"first_family":{"id":9},"self_family":{}})", "快加入狼族一起占领吧", false},
  };
  for (const auto& [data, tip, calls] : cases) {
    openCard(data);
    EXPECT_TRUE(phone.shows(tip)) << data;
    EXPECT_EQ(phone.shows("叫人"), calls) << data;
    phone.tap({187, 100});
    phone.advance(0.6);
  }
  store.setRoomInfo(parseJson(R"({"family": {"goto_url": "clans"}})"));
  openCard("{}");
  EXPECT_TRUE(phone.shows("等你来占领"));
  tap("加入狼族");
  EXPECT_THAT(phone.opened, ElementsAre("clans"));
}

TEST_F(FamilyTest, leadsFromTheCardToWhoIsHere) {
  push(1101, R"({"wolfFamilyId":9})");
  phone.http.on(Members, [](const auto& request) {
    return parseJson(
        request.params["start"].num() == 0 && !request.params["again"]
            ? R"({"ec":0,"data":{"name":"月下","num":12,"remain":0,"list":[{"kanuid":1,"name":"甲","sex":"F"},{"kanuid":1,"name":"又甲"},{"name":"无"}]}})"
            : "{}");
  });
  openCard(R"({"first_family":{"id":9,"name":"月下","num":12,"list":[{"avatar":"p1"}]}})");
  EXPECT_EQ(asked(Card)["family_id"].text(), "9");
  tap("- 12人 -");
  EXPECT_TRUE(phone.shows("月下(12)") && phone.shows("甲"));
  // Id 1 comes twice in the answer and is listed once, under its first name; the entry without an
  // id is not listed.
  EXPECT_FALSE(phone.shows("又甲") || phone.shows("无"));
  phone.tapPicture("back_dark");
  phone.advance(0.6);
  EXPECT_TRUE(phone.shows("- 12人 -")) << "the card comes back";
  tap("- 12人 -");
  tap("甲");
  EXPECT_THAT(take(), ElementsAre("card 1 1"));
  EXPECT_FALSE(phone.shows("月下"));
}

TEST_F(FamilyTest, readsTheCardAnewWhenTheSeatIsTaken) {
  push(1101, R"({"wolfFamilyId":9})");
  phone.http.hold(Card);
  family.showFamilyCardView();
  phone.advance(0.6);
  push(1101, R"({"wolfFamilyId":7})");
  EXPECT_EQ(asked(Card)["family_id"].text(), "7");
  // The own clan is 9 in each answer, so with 7 on the seat the card tells what is lacking, and
  // with 9 that the seat is held.
  const auto holds = [](std::string_view clan) {
    return parseJson(R"({"ec":0,"data":{"first_family":{"id":)" + std::string(clan) + R"(,"name":"clan)" +
                     std::string(clan) + R"("},"self_family":{"id":9,"level":2}}})");
  };
  // The request for clan 9 was still open when clan 7 took the seat, so two are waiting here and
  // the answer to the older one must not fill the card.
  ASSERT_TRUE(phone.http.answer(Card, holds("9")));
  phone.advance(0.1);
  EXPECT_FALSE(phone.shows("clan9")) << "it has left the seat meanwhile";
  ASSERT_TRUE(phone.http.answer(Card, holds("7")));
  phone.advance(0.1);
  EXPECT_TRUE(phone.shows("clan7") && phone.shows("即可占领"));
  push(1101, R"({"wolfFamilyId":9})");
  phone.http.answer(Card, holds("9"));
  phone.advance(0.1);
  EXPECT_TRUE(phone.shows("clan9") && phone.shows("已经占领"));
  EXPECT_FALSE(phone.shows("clan7") || phone.shows("即可占领"));
}

// The first request fails and nobody taps again, so the card itself has to ask once more within
// the 5 s.
TEST_F(FamilyTest, saysWhoseSeatItIsAlsoAfterALostAnswer) {
  phone.http.fail(Card);
  family.showFamilyCardView();
  phone.advance(1);
  answer(Card, R"({"first_family":{"id":7,"name":"clan7"}})");
  phone.advance(5);
  EXPECT_TRUE(phone.shows("clan7"));
}

// The contribution comes once as the text "999" and once as the number 1000: both have to be read
// as numbers, and 1000 itself is enough.
TEST_F(FamilyTest, callsTheOwnClanForThoseWhoHaveGivenEnough) {
  answer(Callable, R"({"name":"星海","remain":0,"list":[{"kanuid":7,"name":"自己"},{"kanuid":3,"name":"阿远"}]})");
  answer(Call, "{}");
  openCard(R"({"self_family":{"id":7,"level":2,"contribution":"999"}})");
  tap("叫人");
  EXPECT_EQ(button(), "langzu0030");
  EXPECT_TRUE(phone.shows("您的贡献值不足1000无法召唤狼族成员"));
  phone.advance(3);
  openCard(R"({"self_family":{"id":7,"level":2,"contribution":1000}})");
  tap("叫人");
  EXPECT_FALSE(phone.shows("自己"));
  tap("召唤");
  EXPECT_TRUE(phone.shows("召唤成功"));
  EXPECT_EQ(asked(Call)["kanuid"].text(), "3");
  EXPECT_EQ(button(), "langzu0032");
  tap("阿远");
  EXPECT_THAT(take(), ElementsAre("card 3 2"));
}

// The only person on the first page is the caller, who is filtered out. That leaves no rows while
// remain promises more, so the list has to go on from 20 instead of calling itself empty.
TEST_F(FamilyTest, looksFurtherWhenTheFirstPageHoldsOnlyWhoeverCalls) {
  phone.http.on(Callable, [](const auto& request) {
    return parseJson(request.params["start"].num() == 0
                         ? R"({"ec":0,"data":{"remain":1,"index":20,"list":[{"kanuid":7,"name":"自己"}]}})"
                         : R"({"ec":0,"data":{"remain":0,"list":[{"kanuid":3,"name":"阿远"}]}})");
  });
  openCard(R"({"self_family":{"id":7,"level":2,"contribution":1000}})");
  tap("叫人");
  EXPECT_TRUE(phone.shows("阿远"));
  EXPECT_FALSE(phone.shows("暂无数据"));
}

// The callbacks only write to the log and leave the page in the window, so the button can be
// tapped twice. The second tap must add nothing, while the close picture still reports.
TEST_F(FamilyTest, invitesToTheBattleOnce) {
  const Ref<HostView> page = makeFamilyBattleGuide(
      room.page(), [this] { log.push_back("close"); }, [this] { log.push_back("go"); });
  phone.window().insert(page);
  phone.turn();
  phone.tap("去看看");
  phone.tap("去看看");
  EXPECT_THAT(take(), ElementsAre("go", "close"));
  phone.tapPicture("close");
  EXPECT_THAT(take(), ElementsAre("close"));
}

}  // namespace
}  // namespace kx::room
