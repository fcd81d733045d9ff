/*
 * Follows an auction from the free seat to the relation at its end, and checks what seller, host,
 * bidders and onlookers see on the way. Stage 0 is the time without a running auction, 1 the
 * bidding and 2 the fight for the exclusive relation. The first tests feed the mode by hand, with
 * whole records through found and with numbered pushes; records have to be enough where a push was
 * lost. The visits at the end open the room's page against the local service, which then sends the
 * news itself.
 */
#include "local_service/games/auction/auction.h"

#include "game_room/core/events/ActivityEvents.h"
#include "game_room/core/state/RoomGifts.h"
#include "game_room/modes/auction/AuctionFixture.h"
#include "game_room/pages.h"
#include "local_service/attach.h"
#include "local_service/room/Room.h"
#include "platform/services/HostNavigator.h"

namespace kx::room {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Apply asks for the seller's seat. End and Next are the host's two decisions, and counting them
// tells which one a dialog has sent.
constexpr std::string_view Apply = "v2/wolf/mic/apply", End = "v2/wolf/auctions/end", Next = "v2/wolf/auctions/next",
                           SendGift = "v1/vgift/service/sendGift", Skin = "v2/wolf/skin/getSelectedSkinByGiftid";

using Auction = AuctionFixture;

// ---- The seller's seat

TEST_F(Auction, answersATapOnTheFreeSeatByWhoTaps) {
  // The viewer is user 7 in each row, so a 7 under host or guest puts him in that place. A row
  // then gives the label on the seat, the toast after the tap, the page that opens and how many
  // applications go out.
  const struct {
    const char* who;
    const char* host;
    const char* guest;
    const char* label;
    const char* toast;
    std::vector<std::string> page;
    int applications;
  } cases[] = {
      {"the host", "7", "", "邀请", "", {"invite"}, 0},
      {"the guest beside him", "2", "7", "", "您当前正在嘉宾位，无法成为拍卖嘉宾，请离座后尝试", {}, 0},
      {"somebody without a host", "", "", "", "没有主持人时无法申请成为游戏嘉宾", {}, 0},
      {"somebody", "2", "", "", "申请成功，房主或管理员同意后即可入座", {"remind"}, 1},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.who);
    // Each row counts its applications from zero; otherwise the one of an earlier row would be
    // counted again.
    phone.http.requests.clear();
    merge(R"({"guest_info": {"kanuid": ")" + std::string(each.guest) + R"("}})");
    host(each.host);
    found(0);
    EXPECT_TRUE(phone.shows(each.label));
    tap(SellerSeat);
    EXPECT_TRUE(phone.shows(each.toast));
    EXPECT_EQ(take(), each.page);
    EXPECT_EQ(phone.http.count(Apply), each.applications);
    // The toast has to be gone before the next row is judged.
    phone.advance(4);
  }
  // Only the last row applied: 17 is the flag of the seller's seat.
  EXPECT_EQ(last(Apply)["flag"].text() + "/" + last(Apply)["flag_role"].text(), "17/1");
}

TEST_F(Auction, remembersWhoWaitsForTheSeat) {
  found(0);
  phone.http.hold(Apply);
  tap(SellerSeat);
  tap(SellerSeat);
  EXPECT_TRUE(phone.shows("请不要频繁申请"));
  // The toast of the hasty tap needs time to go, or its absence below would say nothing about the
  // third tap.
  phone.advance(3);
  // The room's word overtakes the answer to the request. From here on the viewer counts as
  // waiting, and a tap neither scolds him nor applies again.
  mode->refreshSeatApplyStatus(1, 1);
  tap(SellerSeat);
  EXPECT_FALSE(phone.shows("请不要频繁申请")) << "the room has said that he waits";
  phone.http.answer(Apply, parseJson(R"({"ec": 0})"));
  phone.advance(4);
  EXPECT_TRUE(phone.shows("已申请"));
  tap(SellerSeat);
  EXPECT_EQ(phone.http.count(Apply), 1);

  // The label stands on the free seat only. Somebody who sits there covers it, but the mode has to
  // keep in mind that the viewer waits.
  sits(17, 1, person(3));
  EXPECT_FALSE(phone.shows("已申请"));
  stands(17, 3);
  EXPECT_TRUE(phone.shows("已申请")) << "he still waits";
  // A first argument of 2 ends the waiting that 1 began.
  mode->refreshSeatApplyStatus(2, 1);
  phone.turn();
  EXPECT_FALSE(phone.shows("已申请"));
}

TEST_F(Auction, offersEverybodyHisButtons) {
  // The numbers are heat and gifts. The cold bidder is listed but has given nothing, which counts
  // as no bid, so the host may only call it off. The hot one has the 1000 that open the second
  // stage.
  const std::vector<std::string> none, cold{bidder(4, 0, 0)}, warm{bidder(4, 10)}, hot{bidder(4, 1000)};
  const struct {
    const char* who;
    const char* host;
    int seller, stage;
    std::vector<std::string> bidders;
    std::vector<std::string> shown;
  } cases[] = {
      {"the seller before the start", "2", 7, 0, none, {"拍卖设置"}},
      {"the host before the start", "7", 3, 0, none, {}},
      {"somebody before the start", "2", 3, 0, none, {}},
      {"somebody", "2", 3, 1, warm, {"参与拍卖"}},
      {"the seller", "2", 7, 1, hot, {"参与拍卖"}},
      {"the host without a bid", "7", 3, 1, cold, {"参与拍卖", "流拍"}},
      {"the host with a bid", "7", 3, 1, warm, {"参与拍卖", "成交"}},
      {"the host with enough of them", "7", 3, 1, hot, {"参与拍卖", "下一阶段"}},
      {"the host in the second stage", "7", 3, 2, hot, {"成交"}},
      {"somebody in the second stage", "2", 3, 2, hot, {}},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.who);
    host(each.host);
    found(each.stage, seller(each.seller), each.bidders);
    std::vector<std::string> shown;
    for (const std::string button : {"拍卖设置", "参与拍卖", "流拍", "成交", "下一阶段"}) {
      // Labels are compared as whole texts. A search for a part would also find 成交 inside a longer
      // line such as 拍卖成交.
      const auto texts = phone.texts();
      if (std::ranges::count(texts, button)) shown.push_back(button);
    }
    EXPECT_EQ(shown, each.shown);
  }
}

TEST_F(Auction, tellsOfASellerWhoIsStillChoosing) {
  found(0, person(3));
  // 1400 with status 1 tells that the seller is choosing. The viewer is user 7 himself here, so he
  // needs no such line.
  push(1400, R"("kanuid": "7", "status": 1)");
  EXPECT_FALSE(phone.shows("正在设置拍卖内容…")) << "not to himself";
  push(1400, R"("kanuid": "3", "status": 1)");
  EXPECT_TRUE(phone.shows("正在设置拍卖内容…"));
  stands(17, 3);
  EXPECT_FALSE(phone.shows("正在设置拍卖内容…"));
  sits(17, 1, person(4));
  push(1400, R"("kanuid": "4", "status": 1)");
  // The start ends the choosing, so no separate push has to take the line away.
  push(1401, std::string(PushedGoods));
  EXPECT_FALSE(phone.shows("正在设置拍卖内容…"));

  found(0, person(4));
  push(1400, R"("kanuid": "4", "status": 1)");
  // A record doesn't say whether the seller is still choosing. With the same seller and no auction
  // in between, what the push said has to survive it.
  found(0, person(4));
  EXPECT_TRUE(phone.shows("正在设置拍卖内容…"));
  // The running auction in this record clears the note, so the same seller without an auction
  // afterwards doesn't bring the line back.
  found(1, seller(4));
  found(0, person(4));
  EXPECT_FALSE(phone.shows("正在设置拍卖内容…")) << "also when the start was missed";
  push(1400, R"("kanuid": "4", "status": 1)");
  found(0, person(5));
  EXPECT_FALSE(phone.shows("正在设置拍卖内容…")) << "somebody else sits there by now";
}

// ---- A whole auction

TEST_F(Auction, goesFromItsStartToARelation) {
  merge(R"({"seller_info": {}})");
  found(0, person(3));
  // 1401 starts the auction: the stage goes from 0 to 1, and everybody sees the banner.
  push(1401, std::string(PushedGoods));
  EXPECT_EQ(store.getGameStage(), 1);
  EXPECT_TRUE(phone.shows("拍卖开始"));
  phone.tap({20, 700});
  // The checks at 2.5 and 3.5 seconds lie on both sides of the three that the banner stays.
  phone.advance(2.5);
  EXPECT_TRUE(phone.shows("拍卖开始")) << "nobody can close it";
  phone.advance(1);
  EXPECT_FALSE(phone.shows("拍卖开始"));
  EXPECT_TRUE(phone.shows("挚友·7天"));

  // Only the best bidder counts: 1000 less 400 leaves 600. Adding the second one's 10 would leave
  // 590.
  ranking({bidder(4, 400), bidder(5, 10)});
  EXPECT_TRUE(phone.shows("还差600火爆值"));
  ranking({bidder(4, 1000), bidder(5, 10)});
  EXPECT_TRUE(phone.shows("第二阶段已解锁"));
  // The push carries another cid, so it must not move this room to the second stage.
  mode->receivePushEventIMData(1402, parseJson(R"({"cid": "101"})"));
  EXPECT_EQ(store.getGameStage(), 1) << "another room's";

  // 1402 opens the second stage and names both people, whose heat is added up from now on.
  push(1402, std::string(PushedGoods) + R"(, "auctioneer": )" + person(3) + R"(, "bidder": )" + bidder(4, 1000));
  EXPECT_EQ(store.getGameStage(), 2);
  EXPECT_TRUE(phone.shows("专属关系·30天"));
  const auto heat = [&](int first, int second) {
    push(1405, R"("auctionKanuid": "3", "auctionValue": )" + std::to_string(first) +
                   R"(, "bidderKanuid": "4", "bidderValue": )" + std::to_string(second));
  };
  // The two values are totals, not additions: 100 and 2000 make 2100. The next push replaces them,
  // so 7000 and 2000 make 9000, which is enough for the relation.
  heat(100, 2000);
  EXPECT_TRUE(phone.shows("2100"));
  heat(7000, 2000);
  phone.advance(0.4);
  EXPECT_TRUE(phone.shows("30天专属关系成功解锁"));
  phone.advance(3);
  // The sum rises once more, after the first news has had its three seconds. Being still above the
  // mark must not count as reaching it again.
  heat(7000, 3000);
  phone.advance(0.4);
  EXPECT_FALSE(phone.shows("30天专属关系成功解锁")) << "once";

  bool levelUp = false;
  room.events().on<PlayHunterUpLevelAnimation>(room.life(), [&](const auto&) { levelUp = true; });
  // 1403 ends the auction. The stage falls to 0 at once, while the banner waits for the film about
  // the pair.
  push(1403,
       std::string(PushedGoods) + R"(, "totalDays": 30, "auctioneer": )" + person(3) + R"(, "bidder": )" + person(4));
  EXPECT_THAT(pairs, ElementsAre("4+3 挚友"));
  EXPECT_EQ(store.getGameStage(), 0);
  EXPECT_FALSE(phone.shows("拍卖成交"));
  // The first back comes during the film, the second while the banner is due. Neither may cut them
  // short.
  phone.back();
  phone.advance(3);
  phone.back();
  EXPECT_TRUE(phone.shows("拍卖成交")) << "after its film, and for its time";
  EXPECT_TRUE(phone.shows("专属关系·30天"));
  phone.advance(3);
  EXPECT_FALSE(phone.shows("拍卖成交"));
  EXPECT_TRUE(levelUp);
  EXPECT_TRUE(phone.shows("拍卖嘉宾"));
}

TEST_F(Auction, endsWithoutAWordWhenNobodyBids) {
  found(1, seller(3), {bidder(4, 0, 0)});
  // The end names no bidder. The pair is still reported, with nothing before the plus, but no deal
  // is announced.
  push(1403, std::string(PushedGoods) + R"(, "totalDays": 0, "auctioneer": )" + person(3) + R"(, "bidder": {})");
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("拍卖成交"));
  EXPECT_THAT(pairs, ElementsAre("+3 挚友"));

  found(1, seller(3), {bidder(4, 10)});
  // With totalDays at 0 no exclusive relation was won, so the banner names what was on sale,
  // 挚友·7天, and not 专属关系.
  push(1403,
       std::string(PushedGoods) + R"(, "totalDays": 0, "auctioneer": )" + person(3) + R"(, "bidder": )" + person(4));
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("拍卖成交"));
  EXPECT_TRUE(phone.shows("挚友·7天"));
}

TEST_F(Auction, knowsWhereItIsAfterALostConnection) {
  found(1, seller(3), {bidder(4, 800)});
  // The second stage arrives with a sync and not with push 1402. The seller's 300 and the bidder's
  // 800 make the 1100 on the stage.
  sync(R"({"room_background": {}, "stage": 2, "seller_info": )" + person(3, R"(, "like_value": 300)") + "}");
  EXPECT_TRUE(phone.shows("专属关系·7天"));
  EXPECT_TRUE(phone.shows("1100")) << "who came in late is told no news";
  EXPECT_TRUE(mode->checkInGameGuest("3"));
  found(1, seller(5));
  EXPECT_FALSE(mode->checkInGameGuest("3")) << "he was in the auction before";
  // The record carries no auction any more, so seller and bidders have to go without a push that
  // ends it.
  found(0);
  EXPECT_TRUE(phone.shows("拍卖嘉宾"));
  EXPECT_FALSE(phone.shows("user4")) << "the end was missed";

  merge(R"({"vip_info": [)" + person(7, R"(, "position": 2)") + "]}");
  found(0);
  EXPECT_TRUE(phone.findPicture("face7"));
  // The chair is emptied by the record alone. The mode has to forget that the viewer sat there, or
  // the tap would only tell him that he has a chair.
  merge(R"({"vip_info": []})");
  found(0);
  tap(guestSeat(2));
  EXPECT_EQ(phone.http.count("v2/wolf/mic/start"), 1) << "he may sit down again";
}

// ---- Bidders

TEST_F(Auction, letsBiddersSlideToTheirPlaces) {
  found(1, seller(3), {bidder(4, 30), bidder(5, 20), bidder(6, 10)});
  const double top = phone.findPicture("face4")->frameInWindow().y,
               second = phone.findPicture("face5")->frameInWindow().y;
  // User 5 overtakes user 4, which sets both of them sliding.
  ranking({bidder(5, 50), bidder(4, 30), bidder(6, 10)});
  phone.advance(0.2);
  // The order is the same here and only a number differs, so the slide under way must go on. The
  // ranking after it brings a newcomer, who would change the places in the middle of the slide.
  ranking({bidder(5, 50), bidder(4, 30), bidder(6, 12)});
  ranking({bidder(8, 90), bidder(5, 50), bidder(4, 30), bidder(6, 12)});
  const double between = phone.findPicture("face5")->frameInWindow().y;
  EXPECT_GT(between, top);
  EXPECT_LT(between, second);
  EXPECT_FALSE(phone.findPicture("face8")) << "it waits for those who slide";
  // A second is enough for the first slide and the one that waited. The order is now 8, 5, 4, 6,
  // so user 5 is back where he began and user 6 has dropped to the fourth place.
  phone.advance(1);
  EXPECT_EQ(phone.findPicture("face8")->frameInWindow().y, top);
  EXPECT_EQ(phone.findPicture("face5")->frameInWindow().y, second);
  EXPECT_EQ(phone.findPicture("face6")->frameInWindow().width, 22) << "now among the followers";
  ranking({});
  EXPECT_FALSE(phone.findPicture("face8"));
  // An empty place shows the picture user. A tap on it tells how to get there.
  tap(phone.findPicture("user")->frameInWindow().center());
  EXPECT_TRUE(phone.shows("参与竞拍，才能上座哦"));
}

TEST_F(Auction, showsWholeNumbersAndEmotes) {
  // A label that is narrower than its natural width would cut its text.
  const auto isWhole = [this](std::string_view text) {
    HostView* label = phone.find(text);
    return label && label->size().width >= label->naturalWidth();
  };
  found(1, seller(3), {bidder(4, 9), bidder(5, 8), bidder(6, 7), bidder(8, 6, 123'456)});
  EXPECT_TRUE(isWhole("12.3万")) << "over a head that is smaller";
  // The seller and a bidder have places of different size, so both are tried.
  for (const char* who : {"3", "4"}) {
    mode->receiveNormalMsg(who, "喵", 1);
    phone.turn();
    EXPECT_TRUE(isWhole("喵")) << who;
    phone.advance(3);
  }
}

TEST_F(Auction, lightsRowsOfHighBids) {
  // A heat of 12345 passes both steps and gets the light of level 2. 99 stays below the first
  // step, so this bidder keeps his own frame, the only one counted.
  merge(R"({"light_config": [{"num": 100, "effectLv": 0}, {"num": 500, "effectLv": 2}]})");
  const auto framed = [](int id, int heat) {
    return person(id, R"(, "headFrame": {"show_pic": "wings"}, "like_value": )" + std::to_string(heat));
  };
  found(1, seller(3), {framed(4, 12'345), framed(5, 99)});
  EXPECT_TRUE(phone.shows("1.2万"));
  EXPECT_EQ(count("wings"), 1) << "the light takes the place of a head's own frame";
}

TEST_F(Auction, knowsWhatItsBiddersLackInGifts) {
  // Without hot_threshold the goal is a number of gifts. Of 10 the bidder has given 7, so 3 are
  // lacking; his heat of 70 plays no part.
  Record info = parseJson(seller(3));
  info.part("auction_info").remove("hot_threshold").set("threshold", 10);
  found(1, toJson(info), {bidder(4, 70, 7)});
  EXPECT_TRUE(phone.shows("还差3个"));
  ranking({bidder(4, 100, 10)});
  EXPECT_TRUE(phone.shows("第二阶段已解锁"));
}

// ---- The host decides

TEST_F(Auction, asksItsHostWhatHolds) {
  constexpr auto NoDeal = "流拍后，嘉宾将下麦，确定流拍吗", TooEarly = "当前嘉宾还未达到解锁专属关系阶段的条件",
                 StepTwo = "当前嘉宾已达到专属关系阶段条件", GiveUp = "当前嘉宾已达到解锁专属关系的火爆值";
  const auto press = [this](std::string_view button) {
    phone.tap(button);
    phone.advance(0.6);
  };
  // These are totals since the beginning of the test, first of End and then of Next, so each step
  // below has to raise exactly one of them.
  const auto asked = [this] { return std::pair(phone.http.count(End), phone.http.count(Next)); };
  host("7");
  found(1, seller(3));
  press("流拍");
  EXPECT_TRUE(phone.shows(NoDeal));
  press("再等等");
  EXPECT_EQ(asked(), std::pair(0, 0));
  press("流拍");
  ranking({bidder(4, 10)});  // a bid comes in while he thinks
  // The host confirms what he read before the bid came in. Instead of calling the auction off, the
  // dialog has to ask the question that fits now, and only its answer is sent.
  press("流拍");
  EXPECT_TRUE(phone.shows(TooEarly));
  press("成交");
  EXPECT_EQ(asked(), std::pair(1, 0));

  press("成交");
  ranking({bidder(4, 1000)});
  // The same for a deal: 1000 came in while he thought, so he hears about the second stage before
  // anything ends.
  press("成交");
  EXPECT_TRUE(phone.shows(StepTwo));
  press("不进入，现在成交");
  EXPECT_EQ(asked(), std::pair(2, 0));
  ranking({bidder(4, 5000)});
  press("下一阶段");
  // With 5000 the bidder has already reached the heat of the exclusive relation. Ending here would
  // give it away, so the host is asked once more and can still go on.
  press("不进入，现在成交");
  EXPECT_TRUE(phone.shows(GiveUp));
  press("进入下一阶段");
  EXPECT_EQ(asked(), std::pair(2, 1));

  // 10 and 4000 make 4010, which is not enough for the relation.
  found(2, person(3, R"(, "like_value": 10)"), {bidder(4, 4000)});
  press("成交");
  EXPECT_TRUE(phone.shows("当前嘉宾还未达到专属关系火爆值"));
  press("再等等");
  // Only the seller's value is pushed, so the bidder's 4000 has to stay. Together they make 5000,
  // and the question changes.
  push(1405, R"("auctionKanuid": "3", "auctionValue": 1000)");
  press("成交");
  EXPECT_TRUE(phone.shows("成交后，游戏结束，嘉宾将下麦，是否成交？"));
  EXPECT_FALSE(phone.shows("当前嘉宾还未达到专属关系火爆值"));
  // The dialog belongs to the second stage, while this record tells of a first one.
  found(1, seller(3));  // as after a lost connection
  EXPECT_FALSE(phone.shows("成交后，游戏结束")) << "another auction";
}

TEST_F(Auction, asksNobodyToEndWhatAnotherLeads) {
  // The host may change by a push or only show in the next record. The dialog has to close both
  // ways, since the viewer no longer decides.
  for (const bool newsAreLost : {false, true}) {
    host("7");
    found(1, seller(3));
    phone.tap("流拍");
    phone.advance(0.6);
    EXPECT_TRUE(phone.shows("流拍后，嘉宾将下麦"));
    host("2");
    if (newsAreLost) {
      found(1, seller(3));  // the whole record
    } else {
      mode->refreshHostInfoData({});
    }
    phone.turn();
    EXPECT_FALSE(phone.shows("流拍后，嘉宾将下麦"));
  }
}

// ---- Bidding

TEST_F(Auction, sellsItsGiftInOneTap) {
  found(0);
  tap(GiftTile);
  found(1, seller(3));
  tap(GiftTile);
  EXPECT_TRUE(phone.shows("本次消费你需要支付10缇缇币,确认支付吗?"));
  // Without an auction in the record the open question has to go, or its answer would pay for a
  // gift to nobody.
  found(0);
  EXPECT_FALSE(phone.shows("本次消费")) << "nothing is left to bid for";
  found(1, seller(4));
  tap(GiftTile);
  found(1, seller(3));
  EXPECT_FALSE(phone.shows("本次消费")) << "the gift was meant for somebody else";
  found(1, seller(3));
  tap(GiftTile);
  phone.tap("确认，今日不再提示");
  // A second tap within half a second is dropped as hasty, so the test waits that long before it
  // taps again.
  phone.advance(0.5);
  tap(GiftTile);
  // The answer above sent the first gift and silenced the question for today, so this tap sends
  // the second at once.
  EXPECT_EQ(phone.http.count(SendGift), 2);
  EXPECT_EQ(last(SendGift)["remote_id"].text() + "/" + last(SendGift)["gift_id"].text(), "3/301");
  // Code 508 leads to an offer to buy coins instead of the bare message.
  phone.http.on(SendGift, parseJson(R"({"errcode": 508, "errmsg": "poor"})"));
  tap(GiftTile);
  EXPECT_TRUE(phone.shows("缇缇币不足，是否充值？"));
}

TEST_F(Auction, opensTheGiftPanelWithABarOfItsOwn) {
  // The mode answers the question even now, but without an auction there is no bar in the answer.
  EXPECT_FALSE(*room.events().ask(GetAuctionBar{}));
  found(1, seller(3));
  phone.tap("参与拍卖");
  EXPECT_THAT(panels, IsEmpty()) << "the room has not been synced since the entry";
  // The tap before opened nothing but still starts the button's pause, so the next one has to
  // wait.
  phone.advance(1);
  mode->setupGameUserData({.roomInfo = store.getRoomInfo(), .messageType = RoomSync::Pushed});
  phone.turn();
  phone.tap("参与拍卖");
  EXPECT_THAT(panels, ElementsAre("3 auction"));
  EXPECT_EQ(buttonLogged(), "newpaimai003");

  int changes = 0;
  room.events().on<CoinsChanged>(room.life(), [&](const auto&) { ++changes; });
  Ref<HostView> bar = *room.events().ask(GetAuctionBar{});
  phone.window().insert(Ref<HostView>(bar->bottom(0)));
  phone.turn();
  EXPECT_TRUE(phone.shows("拍卖底价: 10缇币"));
  // A date that far ahead counts as already told, so the tap sends the gift without asking. The
  // empty value further down brings the question back.
  phone.host.preferences.set("lrmmV2sendGiftAlertTime", "9999-99-99");
  phone.tap("送她");
  phone.advance(0.5);
  EXPECT_EQ(changes, 2) << "with the tap, and with its answer";
  ASSERT_TRUE(phone.shows("X1"));
  // The count of gifts appears above the button that sent them, within 5 of its left edge.
  EXPECT_NEAR(phone.find("X1")->frameInWindow().x, phone.find("送她")->frameInWindow().x, 5);
  phone.tapPicture("help");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("送出礼物累计价值需高于底价"));
  phone.tap({100, 100});

  store.gifts.skinInfo.set("301", parseJson(R"({"skinName": "moon", "skinIcon": "moon_icon"})"));
  room.events().post(UpdateGiftSkin{});
  phone.turn();
  EXPECT_EQ(count("moon_icon"), 2) << "on the board and on the bar";
  // This skin has a name but no icon of its own, and the gift has to take on its name.
  store.gifts.skinInfo.set("301", parseJson(R"({"giftName": "lamp"})"));
  room.events().post(UpdateGiftSkin{});
  phone.turn();
  EXPECT_TRUE(phone.shows("lamp"));
  phone.host.preferences.set("lrmmV2sendGiftAlertTime", "");
  phone.advance(0.5);
  phone.tap("送她");
  phone.advance(0.3);
  EXPECT_TRUE(phone.shows("本次消费"));
  // The auction ends while the question is open. The bar is still in the window, but its button
  // must send nothing more, so the count stays at the one gift from before.
  end();
  phone.turn();
  EXPECT_FALSE(phone.shows("本次消费"));
  phone.tap("送她");
  phone.advance(0.5);
  EXPECT_EQ(phone.http.count(SendGift), 1) << "the panel may outlive the auction by a moment";
}

// The news of it were lost with the connection.
TEST_F(Auction, closesTheGiftPanelWhenTheRecordSellsSomethingElse) {
  int closed = 0;
  room.events().on<DismissGiftPanel>(room.life(), [&](const auto&) { ++closed; });
  found(1, seller(3));
  // The same offer comes a second time, as after any sync. Closing the panel for that would
  // disturb somebody who is about to bid.
  found(1, seller(3));
  EXPECT_EQ(closed, 0);
  found(1, seller(4));
  EXPECT_EQ(closed, 1);
  std::string offer = seller(4);
  // The changes add up in offer: first another gift and price, then a time of 30 days instead of 7
  // with that gift kept. Each has to close the panel though the seller is the same.
  for (const auto& [before, now] : {std::pair{R"("id": 301, "price": 10)", R"("id": 307, "price": 52)"},
                                    {R"("time": 604800)", R"("time": 2592000)"}}) {
    SCOPED_TRACE(now);
    Ref<HostView> bar = *room.events().ask(GetAuctionBar{});
    phone.window().insert(Ref<HostView>(bar->bottom(0)));
    tap(GiftTile);
    EXPECT_TRUE(phone.shows("本次消费你需要支付"));
    closed = 0;
    // If the text isn't found, replace throws, so the loop can't pass with an offer that has not
    // changed.
    offer.replace(offer.find(before), std::string_view(before).size(), now);
    found(1, offer);
    EXPECT_EQ(closed, 1) << "he asks for something else now";
    phone.tap(GiftTile);
    phone.advance(0.5);
    EXPECT_FALSE(phone.shows("本次消费")) << "nobody has read it yet";
    // This bar was made for the offer before, so its button must not buy under the new one.
    phone.tap("送她");
    phone.advance(0.5);
    EXPECT_FALSE(phone.shows("本次消费")) << "the panel may outlive the offer by a moment";
    bar->removeFromParent();
  }
  // The last round left the count at 1; the end of the auction adds the second.
  found(0);
  EXPECT_EQ(closed, 2);
}

TEST_F(Auction, wearsTheSkinOfItsOwnGiftOnly) {
  phone.http.hold(Skin);
  found(1, seller(3));
  // Another gift goes on sale before the skin of the first has arrived, so two requests are open
  // now.
  push(1401, R"("auctionInfo": {"auctionType": "知己", "auctionTime": 86399, "giftId": 302, "giftName": "rose"})");
  // This answers the request for the first gift. Its skin must not be put on the rose; only the
  // next answer may change the name.
  phone.http.answer(Skin, parseJson(R"({"ec": 0, "data": {"skinName": "old moon"}})"));
  phone.turn();
  EXPECT_TRUE(phone.shows("rose"));
  phone.http.answer(Skin, parseJson(R"({"ec": 0, "data": {"skinName": "red moon"}})"));
  phone.turn();
  EXPECT_TRUE(phone.shows("red moon"));
  // Days are rounded down: 86399 seconds are one short of a day and show as 0.
  EXPECT_TRUE(phone.shows("知己·0天"));
}

// ---- Who sits where

TEST_F(Auction, keepsItsSellerFromTheStartOn) {
  found(0, person(3));
  EXPECT_TRUE(mode->checkInGameGuest("3"));
  EXPECT_TRUE(mode->checkSeatIsFull(0));
  stands(17, 3);
  EXPECT_FALSE(mode->checkSeatIsFull(0));
  sits(17, 1, person(3));
  // User 4 takes the seat without a push that user 3 has left it. The newcomer has to replace him.
  sits(17, 1, person(4));
  EXPECT_EQ(mode->getInSeatStatus("3").inSeat, 0);
  found(1, seller(4), {bidder(5, 10)});
  // During an auction both sides keep their places when they get up and are only marked as away.
  // Before the start the same push frees the seat, as above.
  stands(17, 4);
  stands(17, 5);
  EXPECT_EQ(count("couple_away"), 2);
  sits(17, 1, person(4));
  EXPECT_EQ(count("couple_away"), 1);
  // The bidder comes back by a push of its own kind, with op reback, and not by sitting down like
  // the seller.
  mode->refreshSpecialSeatStatus(parseJson(R"({"kanuid": "5", "op": "reback"})"));
  phone.turn();
  EXPECT_EQ(count("couple_away"), 0);
}

TEST_F(Auction, findsTheSeatThatAFlagMeans) {
  merge(R"({"vip_info": [)" + person(4, R"(, "position": 2)") + "]}");
  found(1, seller(3), {bidder(4, 10), bidder(5, 5)});
  // User 4 has two places, as first bidder and in chair 2. Flag 0 finds his place in the auction,
  // 3 the chair, and 5 the bidder's place again. A flag that doesn't fit, or somebody without a
  // place, gives level 0 and no width.
  const struct {
    const char* kanuid;
    int flag, level;
    double width;
  } cases[] = {{"3", 0, 1, 83}, {"3", 17, 1, 83}, {"3", 3, 0, 0},  {"4", 0, 2, 40},
               {"4", 1, 0, 0},  {"4", 3, 3, 43},  {"4", 5, 2, 40}, {"9", 0, 0, 0}};
  for (const auto& each : cases) {
    SCOPED_TRACE(std::string(each.kanuid) + " " + std::to_string(each.flag));
    const SeatPoint place = mode->getGameUserPosition(each.kanuid, each.flag);
    EXPECT_EQ(place.level, each.level);
    EXPECT_EQ(place.width, each.width);
  }
  EXPECT_EQ(mode->getGameUserPosition("4", 3).point, guestSeat(2) + Point(0, 5));
  // The seller, two bidders and one chair make four; user 4 is counted at each of his two places.
  EXPECT_EQ(mode->getAllPositionGiftInfo().size(), 4u);
}

TEST_F(Auction, followsMasksMicrophonesAndFriends) {
  const std::string friendly = R"(, "stick_gift": [{"stick": 2, "companyInfo": {"kanuid": "4", "avatar": "face4"}}])";
  found(1, person(3, friendly), {bidder(4, 10)});
  // User 4 shows twice, as bidder and as company at the seller's seat. The mask has to reach both.
  EXPECT_EQ(count("face4"), 2);
  mode->syncMaskedUserInfo("4", 1, "mask", "mask_face");
  mode->syncUserHeadFrame("4", parseJson(R"({"show_pic": "wings"})"));
  phone.turn();
  EXPECT_EQ(count("mask_face"), 2) << "also where he keeps the seller company";
  EXPECT_TRUE(phone.findPicture("wings"));
  mode->refreshUserMicStatus("4", CloseSound, false);
  mode->refreshUserMicStatus("3", MuteSound, false);
  phone.turn();
  EXPECT_EQ(count("seat_mic_off"), 1);
  EXPECT_EQ(count("mic_muted"), 1);
  EXPECT_EQ(mode->getInSeatStatus("3").mic, MuteSound);
  mode->levelRoom("4");
  mode->refreshSeatStickGiftData(
      parseJson(R"({"kanuid": "4", "stick_gift": [{"stick": 1, "gift_info": {"img": "rocket"}}]})"));
  phone.turn();
  EXPECT_EQ(count("mask_face"), 1);
  EXPECT_TRUE(phone.findPicture("rocket"));
  // The record of the bidder is replaced here. What earlier pushes said of his microphone has to
  // be carried over into the new one.
  ranking({bidder(4, 20)});
  EXPECT_EQ(mode->getInSeatStatus("4").mic, CloseSound) << "a ranking says nothing of microphones";
}

TEST_F(Auction, opensMenusForThoseWhoStandHigher) {
  merge(R"({"owner": "7", "manager_lists": ["4"]})");
  found(0, person(3, R"(, "mic_status": 3)"));
  phone.tapPicture("arrow_down");
  EXPECT_TRUE(phone.shows("离座"));
  phone.tap("开麦");
  EXPECT_EQ(last("v2/wolf/mic/switchManage")["remoteid"].text(), "3");
  // Now user 3 is on sale. He keeps a menu, but it must not offer to take him off the seat.
  found(1, seller(3));
  phone.tapPicture("arrow_down");
  EXPECT_FALSE(phone.shows("离座"));
  phone.tap({10, 700});
  // Both are managers now, under another owner. Equals have no menu for each other.
  merge(R"({"owner": "1", "manager_lists": ["7", "3"]})");
  mode->refreshManagerPermissionStatus("7", true);
  phone.turn();
  EXPECT_EQ(count(" arrow_down\n"), 0);

  tap(SellerSeat);
  // The same tap opens his card in both cases, but during the auction it says that he stays, and
  // before it that he may leave seat 17.
  EXPECT_THAT(take(), ElementsAre(testing::AllOf(HasSubstr("card 3"), HasSubstr("stays"))));
  found(0, person(3));
  tap(SellerSeat);
  EXPECT_THAT(take(), ElementsAre(HasSubstr("leaves 17")));
}

// A menu offers what held when it was opened.
TEST_F(Auction, closesMenusThatNoLongerHold) {
  merge(R"({"owner": "7"})");
  found(0, person(3));
  phone.tapPicture("arrow_down");
  ASSERT_TRUE(phone.shows("离座"));
  // The auction starts while the menu still offers 离座, so the menu has to go.
  push(1401, std::string(PushedGoods));
  // Four seconds are more than the banner needs, so what is checked is the room as it looks
  // afterwards.
  phone.advance(4);
  EXPECT_FALSE(phone.shows("离座")) << "who is on sale stays";

  found(0, person(3));
  phone.tapPicture("arrow_down");
  ASSERT_TRUE(phone.shows("离座"));
  stands(17, 3);
  EXPECT_FALSE(phone.shows("离座")) << "he has gone";
}

// ---- A visit to a room whose owner is the own user

TEST(AuctionVisit, leadsAWholeAuction) {
  TestHost phone;
  const auto service = service::serve(phone);
  addGameRoomPages(phone.host);
  // A value of 1 marks the guide as seen. Otherwise it would lie over the buttons that this test
  // taps.
  phone.host.preferences.set("kx_wolf_lrmm_v2_guide_show", "1");
  phone.open("KXWolfMain.vela", parseJson(R"({"roomid": "1117"})"));
  phone.advance(2);
  // Only the host is offered the decisions below, so the viewer takes his seat first.
  phone.tap({50, 140});  // the host's seat
  phone.advance(1);
  service::Room& room = *service->room("1117");
  const auto bid = [&](std::string_view whom, int heat) {
    service::auction::bid(room, room.find("4"), whom, Value::map({{"price", heat}}), 1);
    phone.advance(0.6);
  };
  // The button on the stage opens a dialog, whose answer may have the same label. The wait between
  // the taps lets the dialog arrive.
  const auto decide = [&](std::string_view button, std::string_view answer) {
    phone.tap(button);
    phone.advance(0.6);
    phone.tap(answer);
    phone.advance(1);
  };
  // User 3 sells the gift 301 at 10. It is started in the service, so the page hears of it only
  // through the room's news.
  ASSERT_TRUE(service::auction::start(room, "3", "1", "2", Value::map({{"id", 301}, {"price", 10}})));
  phone.advance(4);
  bid("3", 1000);
  decide("下一阶段", "下一阶段");
  EXPECT_TRUE(phone.shows("专属关系·7天"));
  // The bids go through the service too: 1000 opened the second stage, and these 5000 are enough
  // for the exclusive relation.
  bid("3", 5000);
  decide("成交", "成交");
  // The film about the pair comes before the banner, and the banner needs three seconds of its own
  // after it.
  phone.advance(3);
  EXPECT_TRUE(phone.shows("拍卖成交"));
  phone.advance(3);
  EXPECT_TRUE(phone.shows("拍卖嘉宾"));
  EXPECT_THAT(phone.errors, IsEmpty());
}

// An auction begins every other minute, and nobody taps for its banner.
TEST(AuctionVisit, leavesTheKeyboardToWhoeverWrites) {
  TestHost phone;
  const auto service = service::serve(phone, {.crowd = true});
  addGameRoomPages(phone.host);
  phone.host.preferences.set("kx_wolf_lrmm_v2_guide_show", "1");
  phone.open("KXWolfMain.vela", parseJson(R"({"roomid": "1017"})"));
  phone.advance(4);
  phone.tap("说点什么...");
  phone.advance(1);
  phone.type("谁来");
  // Waits up to ten seconds for an auction of the crowd. The steps are shorter than the banner's
  // three seconds, so it can't be missed between two looks.
  for (int i = 0; i < 20 && !phone.shows("拍卖开始"); ++i) phone.advance(0.5);
  ASSERT_TRUE(phone.shows("拍卖开始"));
  EXPECT_TRUE(phone.window().typing());
  // Past the end of the banner: neither its coming nor its going may take the keyboard away.
  phone.advance(4);
  EXPECT_TRUE(phone.window().typing()) << "nor does it come back by itself";
}

TEST(AuctionVisit, laysNothingOverItsGuide) {
  TestHost phone;
  const auto service = service::serve(phone, {.crowd = true});
  addGameRoomPages(phone.host);
  phone.open("KXWolfMain.vela", parseJson(R"({"roomid": "1017"})"));
  // The preference is left alone here, so the guide comes up. For twenty seconds, looked at every
  // half second, it and the banner must not show together.
  for (int i = 0; i < 40; ++i) {
    phone.advance(0.5);
    EXPECT_FALSE(phone.shows("跳过引导") && phone.shows("拍卖开始"));
  }
  EXPECT_TRUE(phone.shows("跳过引导") && phone.shows("参与拍卖")) << "it has begun all the same";
}

TEST(AuctionVisit, takesItsGuideAlong) {
  TestHost phone;
  const auto service = service::serve(phone);
  addGameRoomPages(phone.host);
  phone.open("KXWolfMain.vela", parseJson(R"({"roomid": "1117"})"));
  phone.advance(5);
  ASSERT_TRUE(phone.shows("跳过引导"));
  service::Room& room = *service->room("1117");
  // The service's record has to change before the push, so that whoever reads it after the news
  // finds mode 15.
  room.info().set("model_type", 15);
  room.push(parseJson(R"({"eventid": 521, "mode": 15})"));
  phone.advance(2);
  EXPECT_FALSE(phone.shows("跳过引导")) << "people just talk there now";
}

// Whoever comes back into a running auction may bid at once.
TEST(AuctionVisit, letsOneBidWhoComesBack) {
  TestHost phone;
  const auto service = service::serve(phone, {.crowd = true});
  addGameRoomPages(phone.host);
  phone.host.preferences.set("kx_wolf_lrmm_v2_guide_show", "1");
  // Both visits use one service, so its room goes on between them. The first waits for a start,
  // the second comes into whatever is going on by then.
  for (const bool isBack : {false, true}) {
    SCOPED_TRACE(isBack);
    phone.open("KXWolfMain.vela", parseJson(R"({"roomid": "1017"})"));
    phone.advance(isBack ? 2 : 5);
    for (int second = 0; second < 60 && !phone.shows("参与拍卖"); ++second) phone.advance(1);
    // Only the first visit has to sit out the banner. On the second the tap comes as soon as the
    // button shows, which is where a missing sync after the entry would be felt.
    phone.advance(isBack ? 0 : 4);  // the beginning is celebrated
    // The first visit's call must not count for the second.
    phone.calls.clear();
    phone.tap("参与拍卖");
    phone.advance(1);
    EXPECT_EQ(phone.count("gifts.show"), 1);
    phone.host.navigator.close();
    phone.advance(5);
  }
}

}  // namespace
}  // namespace kx::room
