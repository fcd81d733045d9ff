/*
 * Plays whole sessions on a simulated phone against the boards of rooms, people, modes and pairs,
 * and against the animation for a hunter's rise. A test prepares the answers of the server, opens
 * a board, moves the clock on and then checks the texts, pictures, requests and places a tap has
 * led to. Time passes only through advance(), so the opening helpers add 0.6 seconds before
 * anything is checked. What taps have opened is fetched with take(), which also empties the
 * record: "card 8 3" is the card of user 8, "into there" a step into a room.
 */
#include "game_room/core/actions/userCards.h"
#include "game_room/core/events/ActivityEvents.h"
#include "game_room/parts/ranks/BoardFixture.h"
#include "game_room/parts/ranks/KXWolfNormalRoomListPresenter.h"
#include "game_room/parts/ranks/KXWolfRoomHunterLevelUpAnimation.h"
#include "game_room/parts/ranks/ModeRankPages.h"
#include "game_room/parts/ranks/PairBoards.h"
#include "platform/views/HostTableView.h"
#include "platform/views/SvgaMovies.h"

namespace kx::room {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
// Each path serves twice: to prepare an answer and to look up or count what was asked.
constexpr std::string_view Rooms = "v2/wolf/rank/roomV2", People = "v2/wolf/rank/personV2",
                           Hunters = "v3/wolf/room/auctionRank", Couples = "v3/wolf/room/sweetHeartRank",
                           OfMode = "v2/wolf/rank/topRankByModel";

class BoardsTest : public BoardFixture {
 protected:
  template <class Board, class... Args>
  std::unique_ptr<Board> make(const Args&... args) {
    return std::make_unique<Board>(room, args...);
  }
  void openRooms() {
    m_rooms.show();
    phone.advance(0.6);
  }
  void openRank(int type) {
    m_ranks.show(type);
    phone.advance(0.6);
  }
  // The PairBoards object is gone at the end of its statement while its sheet stays open, so
  // nothing on the sheet may depend on that object.
  void openPairs(PairBoards::Kind kind, int tab) {
    PairBoards(room, kind).show(tab);
    phone.advance(0.6);
  }
  // Within reach of the tests because one of them dismisses the sheet itself; the presenter of
  // rooms is only needed by openRooms().
  ModeRankPages m_ranks{room};

 private:
  KXWolfNormalRoomListPresenter m_rooms{room};
};

// ---- Rooms

TEST_F(BoardsTest, listsTheRoomsOfAPeriodOnce) {
  // Room 2 comes twice within the first page and room 4 again at the start of the second, as
  // happens when places shift between two requests. The first entry of an id wins, so B2 and D2
  // must not appear. The status of A is sent as text, which has to count like a number.
  phone.http.on(Rooms, [](const auto& request) {
    const bool first = request.params["start"].num() == 0;
    return parseJson(
        first
            ? R"({"ec":0,"data":{"remain":1,"index":20,"self":{"rank":7,"distance":800,"value":9999,"name":"我们"},"lists":[
        {"roomid":1,"name":"A","value":123456789,"status":"1","goto":"blank"},{"roomid":2,"name":"B"},{"roomid":2,"name":"B2"},
        {"roomid":3,"name":"C"},{"roomid":4,"name":"D"}]}})"
            : R"({"ec":0,"data":{"remain":0,"lists":[{"roomid":4,"name":"D2"},{"roomid":5,"name":"E"}]}})");
  });
  openRooms();
  const Value request = phone.http.requests.front().params;
  EXPECT_EQ(request["type"].num(), 2);
  EXPECT_EQ(request["roomid"].text(), "100");
  EXPECT_TRUE(phone.shows("1.2亿人气火爆值"));
  EXPECT_TRUE(phone.shows("离上一名还差800人气火爆值"));
  EXPECT_TRUE(phone.shows("所有用户"));
  EXPECT_TRUE(phone.shows("4")) << "places go on behind the title";
  EXPECT_FALSE(phone.shows("B2"));

  // Dragging up brings the end of the list near and thereby the second page; the drag back down
  // returns A and B to the screen for the taps.
  phone.drag({180, 700}, {180, 400});
  phone.advance(1);
  EXPECT_TRUE(phone.shows("E"));
  EXPECT_FALSE(phone.shows("D2"));
  phone.drag({180, 400}, {180, 750});
  phone.advance(1);
  // B came without a status and counts as not activated. A has status 1 and "blank" as its target,
  // which stands for the room one is in already.
  tap("B");
  EXPECT_TRUE(phone.shows("该房间暂未激活"));
  tap("A");
  EXPECT_TRUE(phone.shows("您已在当前房间"));
}

TEST_F(BoardsTest, saysHowFarTheOwnRoomIs) {
  // The meaning of distance depends on the rank. At rank 1 it is the lead over the second, 12345
  // becoming 1.2万; further down it is what is missing to the place above. Rank 0 means not on the
  // board. Ranks and distances arrive both as numbers and as text.
  const struct {
    std::string_view own, shown;
  } cases[] = {{R"({"rank":"0"})", "未上榜"},
               {R"({"rank":1,"distance":12345})", "领先第2名1.2万人气火爆值"},
               {R"({"rank":"7","distance":"800"})", "离上一名还差800人气火爆值"}};
  for (const auto& [own, shown] : cases) {
    answer(Rooms, R"({"lists":[],"self":)" + std::string(own) + '}');
    openRooms();
    EXPECT_TRUE(phone.shows(shown)) << own;
    EXPECT_TRUE(phone.shows("在等你做第一位"));
  }
}

TEST_F(BoardsTest, keepsWhatEachPeriodHasBrought) {
  // The answer repeats the requested type in its names, so the screen tells which period it is
  // showing: own2 belongs to the hour it opens with, own1 to the day.
  phone.http.on(Rooms, [](const auto& request) {
    const std::string type = request.params["type"].text();
    return parseJson(R"({"ec":0,"data":{"lists":[{"roomid":1,"name":"room)" + type + R"("}],"self":{"name":"own)" +
                     type + R"("}}})");
  });
  openRooms();
  EXPECT_TRUE(phone.shows("own2"));
  tap("日榜");
  EXPECT_TRUE(phone.shows("own1"));
  // From here on each request for rooms fails, so the hour can only come from what was kept.
  phone.http.fail(Rooms);
  tap("小时榜");
  EXPECT_TRUE(phone.shows("own2") && phone.shows("room2")) << "without asking again";
  // The week was never loaded and its request fails, so the line of the own room keeps its last
  // content instead of going blank.
  tap("周榜");
  EXPECT_TRUE(phone.shows("own2")) << "until there is something newer";
}

TEST_F(BoardsTest, keepsItsRoomsWithoutAnAnswer) {
  answer(Rooms, R"({"lists":[{"roomid":1,"name":"A"}],"self":{"name":"own"}})");
  openRooms();
  phone.http.fail(Rooms);
  // Pulling down at the top of the list asks again: one request from opening and one from the pull
  // make two. The failure must still end the refreshing state and leave the old rows in place.
  phone.drag({180, 450}, {180, 750});
  phone.advance(0.5);
  EXPECT_EQ(phone.http.count(Rooms), 2);
  EXPECT_FALSE(phone.find<HostTableView>()->isRefreshing());
  EXPECT_TRUE(phone.shows("A"));
  answer(Rooms, R"({"lists":[{"roomid":2,"name":"B"}]})");
  // Nobody touches the phone here; the board asks again by itself within six seconds. The new rows
  // replace the old ones, while the own line survives because this answer has no "self".
  phone.advance(6);
  EXPECT_TRUE(phone.shows("B") && phone.shows("own") && !phone.shows("A"));
}

// ---- Stars of charm

TEST_F(BoardsTest, ranksCharmOfTodayAndYesterday) {
  // A limit of 1 marks the request for the champion with his guards; the others are told apart by
  // flag, 1 for today and otherwise yesterday.
  phone.http.on(People, [](const auto& request) {
    if (request.params["limit"].num() == 1) {
      return parseJson(
          R"({"ec":0,"data":{"lists":[{"kanuid":8,"name":"冠军","value":9,"guards":[{"kanuid":5,"name":"守一","value":3}]}]}})");
    }
    return parseJson(
        request.params["flag"].num() == 1
            ? R"({"ec":0,"data":{"remain":0,"lists":[{"kanuid":1,"name":"在房","value":88,"online":1,"goto":"there"},
                              {"kanuid":2,"name":"离线","city":"苏州"},{"kanuid":3,"name":"蒙面","maskState":1,"city":"藏起"}]}})"
            : R"({"ec":0,"data":{"lists":[{"kanuid":4,"name":"昨天","value":5}]}})");
  });
  openRank(0);
  ASSERT_EQ(phone.http.count(People), 2);
  // Flag 2 on a request made at opening, when the list still shows today, belongs to the champion:
  // he is the one of yesterday.
  EXPECT_EQ(phone.http.requests[1].params["flag"].num(), 2);
  EXPECT_TRUE(phone.shows("9人气魅力值") && phone.shows("3守护值"));
  EXPECT_TRUE(phone.shows("今日人气魅力值：88") && phone.shows("苏州"));
  // A masked person keeps his city hidden, though the answer contains it.
  EXPECT_FALSE(phone.shows("藏起"));
  tap("在房");
  tap("离线");
  EXPECT_THAT(take(), ElementsAre("into there", "card 2 3"));
  tap("冠军");
  tap("9人气魅力值");
  EXPECT_THAT(take(), IsEmpty()) << "only his picture leads to him";
  // The picture has no text to find it by, so the tap goes 55 points above the middle of his name.
  phone.tap(phone.find("冠军")->frameInWindow().center() - Point{0, 55});
  EXPECT_THAT(take(), ElementsAre("card 8 3"));

  // The second tap comes 0.1 seconds after the first and is ignored, so yesterday stays open.
  // Later the same tap works, and today returns from memory: champion, today and yesterday make
  // three requests in all.
  phone.tap("昨日魅力榜");
  phone.advance(0.1);
  phone.tap("今日实时榜");
  phone.advance(0.6);
  EXPECT_TRUE(phone.shows("昨日人气魅力值：5")) << "the tabs rest for half a second";
  tap("今日实时榜");
  EXPECT_TRUE(phone.shows("在房"));
  EXPECT_EQ(phone.http.count(People), 3) << "each list is asked for once";
}

// Both days share the list on the screen, but not its end.
TEST_F(BoardsTest, readsTodayOnAfterALookAtYesterday) {
  // Today has 25 people and yesterday 3, in pages of 20. For today, start 0 brings 1 to 20 with
  // remain 1, and start 20 brings 21 to 25 with remain 0. Yesterday is complete with its first
  // page; if that end also counted for today, person 25 could never be reached.
  phone.http.on(People, [](const auto& request) {
    const int start = int(request.params["start"].num()), last = request.params["flag"].num() == 1 ? 25 : 3;
    Record rows = Value::list();
    for (int id = start + 1; id <= std::min(start + 20, last); ++id)
      rows.add(Value::map({{"kanuid", id}, {"name", "人" + std::to_string(id)}}));
    return Value::map(
        {{"ec", 0},
         {"data", Value::map({{"lists", rows}, {"index", start + 20}, {"remain", last > start + 20 ? 1 : 0}})}});
  });
  openRank(0);
  const auto read = [this] {
    for (int i = 0; i < 4; ++i) phone.drag({180, 760}, {180, 400}, 0.1), phone.advance(0.3);
  };
  // With answers two seconds late, the second page of today arrives while yesterday is on the
  // screen. It must neither get lost nor block later loading.
  phone.http.delay = 2;
  read();
  tap("昨日魅力榜");  // while the next page of today is on its way
  phone.advance(3);
  tap("今日实时榜");
  read();
  phone.advance(3);
  read();
  EXPECT_TRUE(phone.shows("人25"));
}

// ---- The best of the running mode

TEST_F(BoardsTest, showsTheBestOfTheDay) {
  // Empty data yields a placeholder for each part. A name of seven characters is cut to six and
  // two dots. The text "0" counts as no value, and time from auction_info appears for type 1 but
  // not for type 2. Status 0 keeps the room's name but not the mark of a running game.
  const struct {
    int type;
    std::string_view data;
    std::vector<std::string_view> shown, hidden;
  } cases[] = {
      {1, "{}", {"虚位以待", "暂无成交价", "暂无房间", "昨日最佳"}, {}},
      {1,
       R"({"left":{"kanuid":1,"name":"一二三四五六七"},"value":"1.2万","auction_info":{"time":"7天","type":"知己"},
           "prev":{"value":5200,"yesterday_left":{"kanuid":2}}})",
       {"一二三四五六..", "1.2万火爆值", "7天", "知己", "5200火爆值"},
       {"暂无成交价"}},
      {3,
       R"({"left":{"kanuid":1},"value":"0","prev":{"value":5200,"yesterday_left":{"kanuid":2}}})",
       {"暂无数据", "暂无情缘值"},
       {"5200"}},
      {2,
       R"({"value":"3亿","auction_info":{"time":"7天"},"room_info":{"name":"那边","status":0}})",
       {"3亿心动值", "那边"},
       {"7天", "正在游戏"}},
  };
  for (const auto& [type, data, shown, hidden] : cases) {
    answer(OfMode, data);
    openRank(type);
    for (const auto text : shown) EXPECT_TRUE(phone.shows(text)) << data << text;
    for (const auto text : hidden) EXPECT_FALSE(phone.shows(text)) << data << text;
    // One presenter serves all cases, so each sheet has to be gone before the next opens;
    // otherwise texts left over could satisfy the next checks.
    m_ranks.dismiss();
    phone.advance(0.5);
    EXPECT_FALSE(phone.shows("昨日最佳"));
  }
}

TEST_F(BoardsTest, leadsFromTheBestToPeopleRoomsAndOtherBoards) {
  answer(
      OfMode,
      R"({"left":{"kanuid":1,"name":"甲","avatar":"p1"},"room_info":{"name":"那边","cover":"cover","status":1,"gotoUrl":"blank"}})");
  // An empty right half gives 暂无用户 and a value of "0" gives 暂无数据. Type 9 carries nothing else, and
  // the page has to come up all the same.
  answer("v2/wolf/rank/topRankAll",
         R"([{"type":1,"value":5200,"left":{"name":"乙"},"right":{}},{"type":2,"value":"0"},{"type":9}])");
  openRank(1);
  phone.tapPicture("p1");
  EXPECT_THAT(take(), ElementsAre("card 1 3"));
  tap("查看全部榜单");
  EXPECT_TRUE(phone.shows("5200火爆值") && phone.shows("暂无用户") && phone.shows("暂无数据"));
  // This point leads back to the first page, where the cover is.
  phone.tap({24, 340});
  phone.advance(0.5);
  phone.tapPicture("cover");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("您已在当前房间"));
  EXPECT_FALSE(phone.shows("那边")) << "the sheet has gone";
}

TEST_F(BoardsTest, keepsTheOtherPageOutOfSightOnAnUnfoldedPhone) {
  // No answer is prepared for the mode itself, so 暂无房间 marks the first page and 乙 the page of all
  // boards. The screen widens from 375 to 800 once on each page, and only the open one may be
  // visible afterwards.
  answer("v2/wolf/rank/topRankAll", R"([{"type":1,"value":"0","left":{"name":"乙"}}])");
  openRank(1);
  tap("查看全部榜单");
  phone.unfold({800, 1000});
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("乙"));
  EXPECT_FALSE(phone.shows("暂无房间"));
  phone.unfold({375, 812});
  phone.tapPicture("back_dark");
  phone.advance(0.5);
  phone.unfold({800, 1000});
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("暂无房间"));
  EXPECT_FALSE(phone.shows("乙"));
}

// ---- Pairs

constexpr std::string_view TwoPairs = R"({"list":[
  {"rank":1,"left":{"name":"甲","avatar":"p1","kanuid":1,"online":1,"logout":1,"gotoStr":"there"},"right":{"name":"乙","avatar":"p2","kanuid":2},
   "displayValue":"9万","value":5200000,"auctionTag":{"type":"好兄弟","time":7},"reward":{"text":"头像框"}},
  {"rank":2,"left":{"name":"丙"},"right":{"name":"丁","avatar":"p4","kanuid":4},"displayValue":"8万","value":99999,
   "auctionTag":{"type":"知己","time":30},"reward":{"text":"不给"}}]})";

TEST_F(BoardsTest, ranksHuntersWithTheBestOfAllTimeOnACard) {
  answer(Hunters, TwoPairs);
  openPairs(PairBoards::Hunters, 2);
  // Comparing the whole request also proves that nothing but rankType is sent.
  EXPECT_EQ(toJson(asked(Hunters)), R"({"rankType":"today"})");
  EXPECT_TRUE(phone.shows("9万人气火爆值") && phone.shows("头像框") && phone.shows("知己30天"));
  EXPECT_FALSE(phone.shows("不给")) << "only the first earns something";
  EXPECT_FALSE(phone.shows("好兄弟7天"));
  EXPECT_NE(phone.findPicture("rank_2"), nullptr);
  // The left one of the first pair is online and logged out at once. This board does not lead into
  // rooms, so the logout decides and a toast appears instead of a card.
  phone.tapPicture("p1");
  phone.tapPicture("p2");
  EXPECT_THAT(phone.toasts, ElementsAre("该用户已注销"));
  EXPECT_THAT(take(), ElementsAre("card 2 2"));

  // Of all time, the first pair moves onto the card and the rows below show plain numbers, so the
  // picture for place 2 disappears.
  tap("世界记录");
  EXPECT_EQ(asked(Hunters)["rankType"].text(), "global");
  EXPECT_TRUE(phone.shows("9万"));
  EXPECT_EQ(phone.findPicture("rank_2"), nullptr) << "below the card are numbers";
  phone.tapPicture("help");
  ASSERT_EQ(phone.opened.size(), 1u);
  EXPECT_NE(phone.opened[0].find("pageId=hunter"), std::string::npos);
}

TEST_F(BoardsTest, ranksCouplesAndLeadsIntoTheirRooms) {
  answer(Couples, TwoPairs);
  openPairs(PairBoards::Couples, 1);
  // Here the short form is made from the raw value: 5200000 gives 520.0万, and 99999 is cut to
  // 9.9万, not rounded up to 10.0万.
  EXPECT_TRUE(phone.shows("520.0万") && phone.shows("9.9万") && phone.shows("Lv.6") && phone.shows("Lv.1"));
  // The same person who only caused a toast among hunters leads into a room here, since being
  // online is looked at before the logout. The one behind p4 is not online and gets a card.
  phone.tapPicture("p1");
  phone.tapPicture("p4");
  EXPECT_THAT(take(), ElementsAre("into there", "card 4 2"));
  answer(Couples, R"({"list":[]})");
  tap("今日最佳");
  EXPECT_TRUE(phone.shows("暂时无人上榜"));
}

TEST_F(BoardsTest, showsTheOwnPairNowOrAsOfYesterday) {
  // The own pair comes as "bottom"; the added text can mark it as a result of yesterday.
  const auto own = [](std::string_view more) {
    return R"({"bottom":{"left":{"name":"我","avatar":"p1","kanuid":1,"gotoStr":"there","online":1},"right":{"name":"你"})" +
           std::string(more) + "}}";
  };
  answer(Hunters, own(""));
  openPairs(PairBoards::Hunters, 2);
  phone.tap("去围观");
  EXPECT_THAT(take(), ElementsAre("into there"));
  answer(Hunters, own(R"(,"isYesterday":1)"));
  openPairs(PairBoards::Hunters, 2);
  EXPECT_FALSE(phone.shows("去围观") && !phone.shows("昨日"));
  // The mark of yesterday leads nowhere, yet the picture still opens a card, although its user is
  // online.
  phone.tap("昨日");
  EXPECT_THAT(take(), IsEmpty());
  phone.tapPicture("p1");
  EXPECT_THAT(take(), ElementsAre("card 1 2"));
  for (const bool isOver : {false, true}) {
    answer(Couples, own(isOver ? R"(,"isYesterday":1)" : ""));
    openPairs(PairBoards::Couples, 2);
    EXPECT_EQ(phone.shows("进行中"), !isOver);
    phone.back();
    phone.advance(0.5);
  }
}

TEST_F(BoardsTest, celebrateARiseOfAHunterOnce) {
  // The object is never called directly; it has to stay alive to react to the events posted below.
  const KXWolfRoomHunterLevelUpAnimation animation(room);
  // Reports whether something appears on the high layer right after the event to play, before any
  // time passes. Ten seconds later the layer must be empty again in every case.
  const auto plays = [&](std::string_view levels) {
    if (!levels.empty()) room.events().post(HunterLevelUp{parseJson(levels)});
    room.events().post(PlayHunterUpLevelAnimation{});
    const HostView& layer = room.layers().getLayerView(LAYER::HIGH_LEVEL);
    const bool shown = !layer.children().empty();
    phone.advance(10);
    EXPECT_TRUE(layer.children().empty());
    return shown;
  };
  EXPECT_FALSE(plays(""));
  EXPECT_FALSE(plays(R"({"level":5,"lastLevel":5})"));
  // Only a level above the last one plays, here 5 after 4. Playing uses the rise up, so the next
  // event without new levels shows nothing.
  EXPECT_TRUE(plays(R"({"level":5,"lastLevel":4,"name":"一二三四五","levelStr":"Lv5","avatar":"p"})"));
  EXPECT_FALSE(plays(""));
}

}  // namespace
}  // namespace kx::room
