/*
 * Plays the auction mode on a test phone and checks what surrounds the sale: guests' chairs and
 * their menus, sheets, pages, the guide and the hearts between seats. A test lays down a record of
 * the room with found, changes it by pushes or taps, lets time pass and then reads texts, pictures
 * and requests from the phone. Answers have to be prepared in phone.http before the tap that asks
 * for them, and a held request stays open until the test answers it. Pages that failed to load are
 * expected to ask again by themselves, which is why several tests advance five seconds.
 */
#include "game_room/core/events/GiftEvents.h"
#include "game_room/modes/auction/AuctionFixture.h"
#include "game_room/parts/gifts/KXWolfRoomCommonQueuePresenter.h"
#include "game_room/parts/gifts/KXWolfRoomSpecialRelationUpSeatAnim.h"
#include "platform/services/HostNavigator.h"

namespace kx::room {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// One constant prepares an answer, holds it and counts its requests. A path that changes in the
// mode has to change here too, or the counts stay at zero.
constexpr std::string_view Start = "v2/wolf/mic/start", Setting = "v2/wolf/auctions/setting",
                           CloseSetting = "v2/wolf/auctions/closeSetting", Begin = "v2/wolf/auctions/start",
                           Rank = "v2/wolf/auctions/rank", History = "v2/wolf/auctions/history",
                           Gifts = "v2/vgift/service/getGiftList";

// Beside the auction: guests of honour, lists and sheets.
using AuctionPeople = AuctionFixture;

// ---- Guests of honour

TEST_F(AuctionPeople, givesGuestsOfHonourAChair) {
  found(0);
  // The viewer is user 7. As host he is refused a chair; once 2 has the host's seat, the same tap
  // may ask.
  host("7");
  tap(guestSeat(1));
  EXPECT_TRUE(phone.shows("主持人不能申请成为贵宾"));
  host("2");
  // With the answer held back the first request is still under way, so the tap on the second chair
  // is refused and sends nothing.
  phone.http.hold(Start);
  tap(guestSeat(1));
  tap(guestSeat(2));
  EXPECT_TRUE(phone.shows("不要频繁申请"));
  EXPECT_EQ(phone.http.count(Start), 1);
  // 3 is the flag of the guests' chairs and 1 the chair itself, so this is still the first tap's
  // request.
  EXPECT_EQ(last(Start)["flag"].text() + "/" + last(Start)["seatid"].text(), "3/1");
  phone.http.answer(Start, parseJson(R"({"ec": 0})"));
  sits(3, 1, person(7));
  EXPECT_TRUE(phone.shows("坐上了贵宾位"));
  EXPECT_GT(phone.find("坐上了贵宾位")->size().width, 43) << "wider than the chair below it";
  phone.advance(3.1);
  EXPECT_FALSE(phone.shows("坐上了贵宾位"));
  // Whoever has a chair can't ask for a second one: a free chair only tells him so, while his own
  // offers him to leave.
  tap(guestSeat(3));
  EXPECT_TRUE(phone.shows("你已经在贵宾位上"));
  tap(guestSeat(1));
  EXPECT_THAT(take(), ElementsAre(HasSubstr("leaves 3")));

  // User 7 sits in a chair and user 8 nowhere, so only the first one's words have a place to
  // appear. The gestures below work alike: chair 1 is taken, chair 2 is empty.
  mode->receiveNormalMsg("7", "hello there", 0);
  mode->receiveNormalMsg("8", "nobody", 0);
  mode->refreshAction(parseJson(R"({"seatid": 1, "actionid": 3})"));
  mode->refreshAction(parseJson(R"({"seatid": 2, "actionid": 1})"));
  phone.advance(0.2);
  EXPECT_TRUE(phone.shows("hello there"));
  EXPECT_FALSE(phone.shows("nobody") || phone.findPicture("gesture_like"));
  EXPECT_TRUE(phone.findPicture("gesture_tea"));
  phone.advance(3);
  EXPECT_FALSE(phone.findPicture("gesture_tea"));
  // He has to get up first. Otherwise the tap below would only tell him that he sits already, and
  // the count would prove nothing about the chair.
  stands(3, 7);
  sits(3, 3, person(0));  // nobody's id: the chair stays free
  tap(guestSeat(3));
  EXPECT_EQ(phone.http.count(Start), 2);
}

TEST_F(AuctionPeople, letsOneAskForAnotherChairWhenTheFirstIsTaken) {
  found(0);
  phone.http.hold(Start);
  tap(guestSeat(1));
  // Somebody else gets chair 1 before the answer is there. That settles the viewer's request, so
  // he may ask for chair 2 at once.
  sits(3, 1, person(4));
  tap(guestSeat(2));
  EXPECT_EQ(last(Start)["seatid"].text(), "2");
  // This answers the older request, the one for chair 1. Its failure must not clear the mark that
  // the newer one has set, or the third tap would go out as well.
  phone.http.answer(Start, parseJson(R"({"ec": 1, "em": "座位已被占"})"));
  phone.turn();
  tap(guestSeat(3));
  EXPECT_EQ(phone.http.count(Start), 2) << "the second is still under way";
}

TEST_F(AuctionPeople, hearsWhomAReportNames) {
  found(0);
  sits(3, 1, person(3));
  sits(3, 2, person(4));
  constexpr std::string_view Wave = "round 21.5 alpha";
  // A turn passes before each count, so that a change made just before is already drawn.
  const auto waves = [this, Wave] {
    phone.turn();
    return count(Wave);
  };
  // The reports use other ids than the seats do: 30 and 40 belong to users 3 and 4, and 50 to
  // nobody who sits here.
  mode->displayVoiceEffect({{30, 0.4}, {40, 0.7}});
  phone.advance(0.4);
  const int both = waves();
  EXPECT_GT(both, 0);
  mode->audioDidMute(true, 30);
  // Both speakers have equally many waves, so muting one of them leaves exactly half.
  EXPECT_EQ(waves(), both / 2) << "who is muted doesn't silence the others";
  // A report replaces the one before it. User 4 isn't named any more, so his waves have to stop as
  // well.
  mode->displayVoiceEffect({{50, 0.4}});
  EXPECT_EQ(waves(), 0);
}

TEST_F(AuctionPeople, letsPeopleManageItsGuests) {
  // Each row gives the viewer's rights, the guest in chair 1, the state of his microphone and the
  // exact menu; an empty menu means that there is no arrow either. The microphone's item depends
  // on both sides: for CloseSound the owner is offered 关麦, a manager 开麦. A manager has no power
  // over the owner and may only ask for his chair.
  const struct {
    const char* viewer;
    const char* rights;
    int guest, mic;
    std::vector<std::string> items;
  } cases[] = {
      {"the owner", R"("owner": "7", "manager_lists": [])", 4, CloseSound, {"关麦", "离座", "顶替"}},
      {"the owner who has muted him", R"("owner": "7")", 4, MuteSound, {"开麦", "离座", "顶替"}},
      {"the owner himself", R"("owner": "7")", 7, OpenSound, {"动作"}},
      {"a manager", R"("owner": "1", "manager_lists": ["7"])", 4, CloseSound, {"开麦", "离座", "顶替"}},
      {"a manager and the owner", R"("owner": "4", "manager_lists": ["7"])", 4, OpenSound, {"顶替"}},
      {"somebody", R"("owner": "1", "manager_lists": [])", 4, OpenSound, {"顶替"}},
      {"the guest beside the host", R"("guest_info": {"kanuid": "7"})", 4, OpenSound, {}},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.viewer);
    merge("{" + std::string(each.rights) + "}");
    found(0);
    // The state goes into the record as its bare number, so the constants have to keep the values
    // that the room sends.
    sits(3, 1, person(each.guest, R"(, "mic_status": )" + std::to_string(each.mic)));
    EXPECT_EQ(count(" arrow_down\n"), int(!each.items.empty()));
    if (!each.items.empty()) phone.tapPicture("arrow_down");
    for (const std::string item : {"开麦", "关麦", "离座", "顶替", "动作"}) {
      // Checked both ways: what the row names has to show, and each of the other labels must be
      // absent.
      EXPECT_EQ(phone.shows(item), std::ranges::count(each.items, item) == 1) << item;
    }
    // The guest goes while his menu is open. This also empties the chair for the next row.
    stands(3, each.guest);
    EXPECT_FALSE(phone.shows("顶替") || phone.shows("动作")) << "what it offered has gone";
  }
  // The last row made the viewer the guest beside the host, who gets no menu. Without clearing
  // that there would be no arrow to tap below.
  merge(R"({"guest_info": {}})");
  found(0);
  sits(3, 2, person(4));
  phone.tapPicture("arrow_down");
  phone.tap("顶替");
  phone.advance(0.1);
  // 顶替 asks for the chair whose arrow was tapped, although user 4 still sits there.
  EXPECT_EQ(last(Start)["seatid"].text(), "2");
  EXPECT_EQ(buttonLogged(), "newpaimai017");
}

// ---- Sheets and pages

TEST_F(AuctionPeople, letsTheSellerChoose) {
  // Nine gifts are more than the sheet shows at first, so that gift9 can be reached only by the
  // drag further down.
  Record gifts = Value::list();
  for (int i = 1; i <= 9; ++i) gifts.add(Value::map({{"id", i}, {"name", "gift" + std::to_string(i)}}));
  // The bag comes first in the answer and has to be passed over: its gift must not be offered.
  const Value bag = parseJson(R"({"tab_id": -1, "list": [{"id": 99, "name": "bag"}]})");
  const Value tabs = Value::list({bag, Value::map({{"tab_id", 1}, {"list", gifts}})});
  // Only the gifts fail here. The sheet stays open with a line instead of them and asks again,
  // unlike at the end of this test, where the settings fail and the sheet goes.
  phone.http.fail(Gifts);
  phone.http.on(Setting, parseJson(R"({"ec": 0, "data": {
    "content": [{"content_id": 5, "txt": "挚友"}, {"content_id": 6, "txt": "恋人"}],
    "time": [{"time_id": 1, "txt": "1天"}, {"time_id": 2, "txt": "7天"}, {"time_id": 3, "txt": "9天"}, {"time_id": 4, "txt": "10天"}]}})"));
  found(0, person(7));
  const auto open = [this] {
    phone.tap("拍卖设置");
    phone.advance(0.6);
  };
  open();
  EXPECT_TRUE(phone.shows("暂无数据"));
  phone.http.on(Gifts, Value::map({{"ec", 0}, {"data", Value::map({{"gift_list", tabs}})}}));
  phone.advance(5);
  EXPECT_TRUE(phone.shows("gift1") && !phone.shows("暂无数据")) << "the line is back";
  EXPECT_FALSE(phone.shows("10天") || phone.shows("bag") || phone.shows("gift9"));
  phone.tap({180, 100});
  phone.advance(0.6);
  EXPECT_EQ(phone.http.count(CloseSetting), 1) << "the others hear that he has stopped";

  open();
  phone.tap("恋人");
  phone.tap("7天");
  phone.drag({300, 600}, {60, 600});
  phone.advance(1);
  phone.tap("gift9");
  phone.tap("开始竞拍");
  phone.advance(0.5);
  const Value& begun = last(Begin);
  // The ids are sent, not the places in the lists: 恋人 has content_id 6, 7天 has time_id 2 and gift9
  // has id 9. Places counted from zero would give 1/1/8.
  EXPECT_EQ(begun["type"].text() + "/" + begun["time"].text() + "/" + begun["gift"].text(), "6/2/9");
  EXPECT_FALSE(phone.shows("开始竞拍"));
  // Starting closes the sheet as well, so this is the second CloseSetting after the one for the
  // tap beside it.
  EXPECT_EQ(phone.http.count(CloseSetting), 2);

  open();
  stands(17, 7);
  EXPECT_FALSE(phone.shows("开始竞拍"));
  EXPECT_EQ(phone.http.count(CloseSetting), 3) << "also when the host has taken him off his seat";

  sits(17, 1, person(7));
  phone.http.fail(Setting);
  open();
  EXPECT_FALSE(phone.shows("开始竞拍"));
  EXPECT_EQ(phone.http.count(CloseSetting), 4);
}

TEST_F(AuctionPeople, closesTheSettingWhenHisLeavingWasMissed) {
  asUser("7");
  found(0, person(7));
  phone.tap("拍卖设置");
  phone.advance(1);
  ASSERT_TRUE(phone.shows("开始竞拍"));
  // No push tells that user 7 has left the seat. The record alone names another seller, and the
  // sheet has to go by that.
  found(0, person(5));
  phone.advance(1);
  EXPECT_FALSE(phone.shows("开始竞拍")) << "somebody else sells by now";
}

TEST_F(AuctionPeople, listsEverybodyWhoBids) {
  phone.host.system.homeBarHeight = 34;
  phone.http.on(
      Rank,
      parseJson(R"({"ec": 0, "data": {"self": {"rank": 21, "name": "me", "like_value": 123456789}, "list": [)" +
                bidder(4, 123'456'789) + ", " + person(5, R"(, "gift_num": 10000)") + ", " +
                person(6, R"(, "maskState": 1, "like_value": 5)") + ", " + bidder(8, 3) + ", " + person(9) + "]}}"));
  found(1, seller(3));
  // The last step opens the gift panel, which needs a pushed sync after the entry. Without it the
  // tap on 参与竞拍 would open nothing.
  mode->setupGameUserData({.roomInfo = store.getRoomInfo(), .messageType = RoomSync::Pushed});
  phone.turn();
  phone.tapPicture("arrow_right");
  phone.advance(0.6);
  // The same 123456789 is written in two ways: in the list it stops at 9999万+, in the viewer's own
  // line it becomes 1.2亿. His rank of 21 counts as not ranked, and a masked bidder loses his name.
  for (const auto text : {"9999万+火爆值", "x1.0万", "神秘蒙面人", "所有用户", "未上榜", "1.2亿火爆值"})
    EXPECT_TRUE(phone.shows(text)) << text;
  EXPECT_GT(phone.find("未上榜")->frameInWindow().center().y, 770) << "Android keeps pages above its bar";
  EXPECT_FALSE(phone.shows("user6"));
  EXPECT_EQ(count("\"11\""), 0) << "nobody has told his age";
  EXPECT_EQ(count(" lamp_icon"), 3) << "on the stage, and for each bid, also where nobody says how many";
  phone.tapPicture("face8");
  EXPECT_THAT(take(), ElementsAre(HasSubstr("card 8")));
  phone.tap("参与竞拍");
  phone.advance(0.6);
  EXPECT_THAT(panels, ElementsAre("3 auction"));

  phone.http.fail(Rank);
  phone.tapPicture("arrow_right");
  phone.advance(0.6);
  EXPECT_TRUE(phone.shows("暂无数据"));
  EXPECT_FALSE(phone.shows("未上榜"));
  phone.http.on(Rank, parseJson(R"({"ec": 0, "data": {"self": {"rank": 21}, "list": [)" + bidder(4, 1) + "]}}"));
  phone.advance(5);
  EXPECT_TRUE(phone.shows("未上榜") && !phone.shows("暂无数据")) << "the line is back";
}

TEST_F(AuctionPeople, remembersWhatTheRoomHasSold) {
  phone.http.on(History, [](const auto& request) {
    // The first page has twenty entries and says that more remain; the second has a single one and
    // ends the list.
    const bool isFirst = request.params["index"].num() == 0;
    Record list = Value::list();
    for (int i = 0; i < (isFirst ? 20 : 1); ++i) {
      list.add(Value::map({{"name_to", isFirst ? "阿远" : "一只会唱歌的鱼"},
                           {"maskState_from", int(isFirst)},
                           {"kanuid_to", 3},
                           {"avatar_to", "face"},
                           {"time", 86'400},
                           {"price", 12'345}}));
    }
    return Value::map({{"ec", 0}, {"data", Value::map({{"list", list}, {"index", 20}, {"remain", int(isFirst)}})}});
  });
  found(0);
  tap({5, 80});
  EXPECT_EQ(phone.http.count(History), 0) << "not for the audience";
  merge(R"({"owner": "7"})");
  found(0);
  tap({5, 80});
  // Names are cut after four characters. 阿远 fits, 神秘蒙面人 has five and loses its last, and on the
  // second page 一只会唱歌的鱼 becomes 一只会唱 with two dots.
  EXPECT_TRUE(phone.shows("阿远&神秘蒙面.."));
  EXPECT_FALSE(phone.host.system.lightStatusBar) << "the page is white";
  EXPECT_TRUE(phone.shows("12345火爆值"));
  // The time is in seconds: 86400 is one day after the start of 1970.
  EXPECT_TRUE(phone.shows("成交时间：1970/01/02"));
  phone.tapPicture("face");
  EXPECT_THAT(take(), ElementsAre(HasSubstr("card 3")));
  for (int i = 0; i < 4; ++i) phone.drag({180, 700}, {180, 100});
  phone.advance(1.5);
  // The index from the first answer has to come back in the next request, or the same page would
  // be loaded again.
  EXPECT_EQ(last(History)["index"].text(), "20");
  phone.drag({180, 700}, {180, 300});
  phone.advance(1);
  EXPECT_TRUE(phone.shows("一只会唱..&"));
  phone.tapPicture("back_dark");
  // The status bar belongs to the whole phone, so the page has to give it back when it closes.
  EXPECT_TRUE(phone.host.system.lightStatusBar);
  phone.http.fail(History);
  phone.advance(0.6);
  tap({5, 80});
  EXPECT_TRUE(phone.shows("当前没有任何拍卖记录哦"));
  phone.http.on(History, parseJson(R"({"ec": 0, "data": {"remain": 0, "list": [{"price": 99}]}})"));
  phone.advance(5);
  EXPECT_TRUE(phone.shows("99火爆值") && !phone.shows("当前没有任何拍卖记录哦")) << "the line is back";
  EXPECT_FALSE(phone.host.system.lightStatusBar) << "the second time, too";
  phone.unfold({800, 1000});
  EXPECT_NEAR(phone.findPicture("back_dark")->frameInWindow().x, 15, 1) << "from edge to edge";
}

// A room may turn to auctions while people are busy there.
TEST_F(AuctionPeople, explainsItselfToWhoeverHasTimeForIt) {
  phone.host.preferences.set("kx_wolf_lrmm_v2_guide_show", "0");
  // Another page covers the room when the auctions begin. The guide must wait, and must not be
  // noted as seen, or its reader would never get it.
  phone.host.openPage({"another", {}, ""});
  phone.turn();
  found(0);
  EXPECT_EQ(phone.host.preferences.get("kx_wolf_lrmm_v2_guide_show", ""), "0");
  phone.host.navigator.close();
  phone.advance(2);
  EXPECT_TRUE(phone.shows("跳过引导"));
}

TEST_F(AuctionPeople, explainsItselfToNewcomers) {
  phone.host.preferences.set("kx_wolf_lrmm_v2_guide_show", "0");
  found(0);
  // Four taps on 下一步 lead from the first page to the fifth, whose button is 我知道啦.
  for (int page = 1; page < 5; ++page) {
    EXPECT_TRUE(phone.findPicture("auction_guide_" + std::to_string(page)));
    phone.tap("下一步");
    phone.advance(0.6);
  }
  // A tap beside the button must not close the guide, since the button is still needed on the next
  // line.
  phone.tap({20, 700});
  phone.tap("我知道啦");
  EXPECT_EQ(buttonLogged(), "newpaimai016");
  found(0);
  EXPECT_FALSE(phone.findPicture("auction_guide"));
  phone.host.preferences.set("kx_wolf_lrmm_v2_guide_show", "0");
  found(0);
  // Going back leaves the guide early and is logged under another name than reading it to the end.
  phone.back();
  EXPECT_EQ(buttonLogged(), "newpaimaitiaoguoyindao");
}

// ---- Two who belong together, in any mode

TEST_F(AuctionPeople, sendsHeartsFromOneSeatToAnother) {
  found(1, seller(3), {bidder(4, 10)});
  KXWolfRoomSpecialRelationUpSeatAnim hearts(room, phone.window());
  // The queue hands over one pair of places at a time and goes on to the next when finish is
  // called.
  KXWolfRoomCommonQueuePresenter queue(
      room, [&](const auto& from, const auto& to, auto finish) { hearts.showSeatAnim(from, to, finish); });
  const auto push = [this](std::string_view fields) { room.events().post(SpecialRelationUpSeat{parseJson(fields)}); };
  // Neither of these may fly: the first names one person twice, the second belongs to mode 15
  // while the room plays 17.
  push(R"({"kanuid": "3", "relationKanuid": "3", "mode": 17})");
  push(R"({"kanuid": "4", "relationKanuid": "3", "mode": 15})");
  phone.turn();
  EXPECT_EQ(count(" heart"), 0);
  // Two good ones arrive together, one in each direction. They have to follow each other, not
  // overlap.
  push(R"({"kanuid": "4", "relationKanuid": "3", "mode": 17, "flag": 5})");
  push(R"({"kanuid": "3", "relationKanuid": "4", "mode": 17, "flag": 17})");
  const Point from = mode->getGameUserPosition("4", 0).point, to = mode->getGameUserPosition("3", 0).point;
  phone.advance(0.75);
  const Point heart = phone.findPicture("heart")->frameInWindow().center();
  EXPECT_GT(heart.x, std::min(from.x, to.x));
  EXPECT_LT(heart.x, std::max(from.x, to.x));
  // 3.95 seconds after the start the first flight is over and the second has not yet shown a
  // heart; 0.8 seconds later it has.
  phone.advance(3.2);
  EXPECT_EQ(count(" heart"), 0);
  phone.advance(0.8);
  EXPECT_GT(count(" heart"), 0) << "the next one";
  phone.advance(4);
  EXPECT_EQ(count(" heart"), 0);

  const auto setOut = [&] { hearts.showSeatAnim({from, 50}, {to, 50}, [] {}); };
  setOut();
  phone.advance(2);
  // The second flight starts two seconds into the first. The check comes at five seconds, when the
  // first would long have ended but the second is only three seconds old.
  setOut();  // another game has begun
  phone.advance(3);
  EXPECT_GT(count(" heart"), 0) << "the end of the first is not theirs";
}

}  // namespace
}  // namespace kx::room
