/*
 * Runs the page of rankings, its pages for the last period and its privacy settings on a simulated
 * phone. A test sets the server's replies by path, opens a page, taps or drags, lets time pass
 * with advance, and then looks at the texts on the screen, the requests sent and the addresses
 * opened. The fixture below makes replies whose numbers tell where an entry belongs, so that a
 * missing or doubled place is seen in a name. Replies must be set before the step that asks for
 * them.
 */
#include <string>
#include <vector>

#include "game_hall/core/HallFixture.h"
#include "platform/views/HostTableView.h"

namespace kx::hall {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::IsSupersetOf;

// Both boards ask with a type and a flag: 1 is the running period, 2 the one before.
constexpr std::string_view People = "v2/wolf/rank/personV2", Rooms = "v2/wolf/rank/roomV2";

class BoardsTest : public HallFixture {
 protected:
  // `count` entries from number `first` on, each worth its number, and what else a reply has.
  static Record board(int first, int count, std::string_view more = "{}") {
    // The number serves as both ids, as name and as value: board(4, 2) holds N4 and N5, worth 4
    // and 5. What `more` has goes beside the lists inside data, as self or remain; a count of 0
    // gives an empty list, which is still a good answer.
    Record lists = Value::list();
    for (int at = first; at < first + count; ++at) {
      lists.add(Value::map({{"kanuid", at}, {"roomid", at}, {"name", "N" + std::to_string(at)}, {"value", at}}));
    }
    return Value::map({{"ec", 0}, {"data", Value::map({{"lists", lists}}).merge(parseJson(more))}});
  }
  // The running period of each board; of the last one nobody is known.
  void answerBoard(std::string_view path, const Value& reply) {
    // The period before gets an empty list, so the names a test looks for can only come from the
    // running one.
    phone.http.on(path,
                  [reply](const auto& request) { return request.params["flag"].num() == 1 ? reply : board(0, 0); });
  }
  // The time after the tap lets the change of board finish before the next step.
  void tap(std::string_view text) {
    phone.tap(text);
    phone.advance(0.6);
  }
  void tapPodium(int place) {
    // These points fit a phone about 375 wide: the first stands in the middle at 187, the others
    // 118 to each side. After unfolding they no longer hold.
    constexpr Point Places[] = {{187, 150}, {69, 180}, {305, 180}};
    phone.advance(0.5);  // the reader has seen who stands there
    phone.tap({Places[place - 1].x, top() + Places[place - 1].y});
  }
  double top() const { return phone.host.system.statusBarHeight + 144; }
  // Hands out the buttons logged since the last call, in order. It forgets every request, not just
  // the logs, so a later count or last for any path starts from here too.
  std::vector<std::string> buttons() {
    std::vector<std::string> pressed;
    for (const auto& request : phone.http.requests) {
      if (request.path.ends_with("data/appLog")) pressed.push_back(request.params["buttonid"].text());
    }
    phone.http.requests.clear();
    return pressed;
  }
  // The address holds JSON within JSON: prm is itself a text that has to be parsed again before
  // its params can be read. Some page must have been opened before.
  std::string entry() const {
    return parseJson(parseJson(phone.opened.back())["m"]["prm"].text())["params"]["entry"].text();
  }
};

TEST_F(BoardsTest, standTheBestBeforeTheOthers) {
  answerBoard(People, board(1, 5, R"({"self":{"rank":201,"name":"我","value":7,"city":"杭州"}})"));
  open("rank_page");
  const Value asked = phone.http.last(People).params;  // the latest is for yesterday's best
  // Type 3, flag 2 and limit 3 run together: just the first three of the day before are asked for.
  EXPECT_EQ(asked["type"].text() + asked["flag"].text() + asked["limit"].text(), "323");
  // The first three stand on the podium, where the value has no 值 at its end; the rows begin with
  // the fourth. That difference shows below that the third isn't repeated as a row. The reader's
  // rank of 201 reads as not on the board.
  EXPECT_THAT(phone.texts(),
              IsSupersetOf({"1人气豪气", "3人气豪气", "4", "N4", "4人气豪气值", "未上榜", "杭州", "7人气豪气值"}));
  EXPECT_FALSE(phone.shows("3人气豪气值"));

  // Two rooms leave the third place of the podium empty.
  answerBoard(Rooms, board(1, 2));
  tap("房间榜");
  EXPECT_THAT(phone.texts(), IsSupersetOf({"2人气火爆", "暂无数据", "快去送礼助力上榜"}));

  // This reply goes to both periods, since it doesn't look at the flag. On the charm board the
  // second's name is cut to three letters and the guard's to one, while the third, with a
  // maskState, is expected with all four.
  phone.http.on(
      People,
      parseJson(R"({"ec":0,"data":{"lists":[{"kanuid":1,"name":"甲","value":5,"guards":[{"name":"守一","value":3}]},
      {"kanuid":2,"name":"不蒙面的人","value":4},{"kanuid":3,"name":"戴着面具","maskState":1}]}})"));
  tap("用户榜");
  tap("魅力榜");
  EXPECT_THAT(phone.texts(), IsSupersetOf({"5人气魅力值", "3守护值", "不蒙面", "今日人气魅力值：4", "戴着面具", "守"}));
}

TEST_F(BoardsTest, countThePlacesOfAllPages) {
  phone.http.on(People, [](const auto& request) {
    const int start = int(request.params["start"].num());
    if (request.params["flag"].num() == 2) return board(0, 0);
    return start == 0 ? board(1, 20, R"({"remain":1})") : board(20, 3);  // somebody fell from 20 to 21 meanwhile
  });
  open("rank_page");
  // The second page fails. The message shown comes from errmsg although em is there too, and the
  // next try must ask from 20 again, as nothing was added.
  phone.http.on(People, parseJson(R"({"errcode":1,"errmsg":"忙","em":"别的"})"));
  phone.drag({180, 700}, {180, 50});
  phone.advance(1);
  phone.drag({180, 700}, {180, 50});
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("忙"));
  EXPECT_EQ(phone.http.last(People).params["start"].num(), 20);

  phone.advance(3);
  // The page begins with 20 once more, which the first page already had. Counted once, it gives 20
  // + 3 - 1 = 22 rows: N22 stands at place 22, and a 23 would mean that the double was kept.
  phone.http.on(People, board(20, 3));
  phone.drag({180, 400}, {180, 500});
  phone.advance(1);
  phone.drag({180, 700}, {180, 50});
  phone.advance(1.5);
  EXPECT_EQ(phone.http.last(People).params["start"].num(), 20) << "no place is left out";
  phone.drag({180, 700}, {180, 50});
  phone.advance(1.5);
  EXPECT_THAT(phone.texts(), IsSupersetOf({"N22", "22"}));
  EXPECT_FALSE(phone.shows("23"));
}

TEST_F(BoardsTest, fillAfterALostAnswer) {
  phone.http.fail(People);
  open("rank_page");
  // A lost answer is not an empty board: neither the words for no data nor a toast may appear.
  EXPECT_FALSE(phone.shows("暂无数据"));
  EXPECT_THAT(phone.toasts, IsEmpty());
  const auto answerPages = [this] {
    phone.http.on(People, [](const auto& request) {
      const int start = int(request.params["start"].num());
      // Each page goes on right after the places already held, so a name equals its place as long
      // as no page is skipped or taken twice.
      return request.params["flag"].num() == 2 ? board(0, 0) : board(start + 1, 20, R"({"remain":1})");
    });
  };
  answerPages();
  // Nobody touches the phone here; the page has to ask again by itself.
  phone.advance(8);
  EXPECT_TRUE(phone.shows("1人气豪气") && phone.shows("N4"));

  // Now the second page is lost. It too must come by itself, with 21 to 40, before the next drag
  // brings 41 to 60; N42 at place 42 proves both.
  phone.http.fail(People);
  phone.drag({180, 700}, {180, 50});
  phone.advance(1);
  ASSERT_EQ(phone.http.last(People).params["start"].num(), 20);
  answerPages();
  phone.advance(8);
  phone.drag({180, 700}, {180, 50});
  phone.advance(1);
  EXPECT_THAT(phone.texts(), IsSupersetOf({"N42", "42"})) << "no place is left out";
}

TEST_F(BoardsTest, leadToWhereSomebodyIs) {
  // The second and third merely fill the podium, so that the others become rows. Being online and
  // having a goto are both needed to be followed: 无门 lacks the one, 离线 the other, and both lead to
  // the profile card.
  answerBoard(
      People,
      parseJson(
          R"({"ec":0,"data":{"lists":[{"kanuid":1,"name":"首位","online":1,"goto":"[a|b|c]"},{"kanuid":2},{"kanuid":3},
      {"kanuid":4,"name":"在线","online":1,"goto":"[d|e|f]"},{"kanuid":5,"name":"无门","online":1},{"kanuid":6,"name":"离线","goto":"[x|y|z]"}]}})"));
  // The roomid makes this a page opened above a room.
  open("rank_page", Value::map({{"m_ext", Value::map({{"roomid", "7"}})}}));
  tapPodium(1);
  EXPECT_EQ(phone.opened.back(), "[a|b|c]") << "directly, also above a room";
  phone.tap("在线");
  EXPECT_EQ(phone.opened.back(), "[d|e|f]");
  for (const std::string_view name : {"无门", "离线"}) {
    phone.opened.clear();
    phone.tap(name);
    ASSERT_THAT(phone.opened, ElementsAre(HasSubstr("userProfile"))) << name;
    EXPECT_EQ(parseJson(parseJson(phone.opened[0])["m"]["prm"].text())["type"].num(), 2) << "a card of the hall";
  }

  // A room is judged by its status, here once as text and once as a number. The closed one has a
  // goto, but a tap gives only a toast.
  answerBoard(Rooms, parseJson(R"({"ec":0,"data":{"lists":[{"roomid":1,"name":"关着","status":"0","goto":"[a|b|c]"},
      {"roomid":2,"status":1,"goto":"[r|s|t]"}]}})"));
  tap("房间榜");
  phone.opened.clear();
  tapPodium(1);
  EXPECT_EQ(phone.toasts.back(), "该房间暂未激活");
  tapPodium(2);
  EXPECT_THAT(phone.opened, ElementsAre("[r|s|t]"));
  tapPodium(3);
  EXPECT_EQ(phone.opened.size(), 1u) << "nobody is third";

  phone.unfold({800, 1000});
  phone.advance(1);
  // The middle is now at 400, so the second is looked for 118 left of it instead of with
  // tapPodium.
  phone.tap({400 - 118, top() + 180});
  EXPECT_THAT(phone.opened, ElementsAre("[r|s|t]", "[r|s|t]")) << "the second stands elsewhere on a wide screen";
}

TEST_F(BoardsTest, areAskedForWhenTheReaderTurnsToThem) {
  answerBoard(Rooms, board(1, 20, R"({"remain":1})"));
  open("rank_page");
  tap("房间榜");
  phone.http.requests.clear();
  // The end of a room and the return from a page on top come together here, as when the reader
  // leaves a room. Neither may load the board again.
  phone.host.events.post("NTF_KX_ROOM_WINDOW_DISAPPEAR", eventMessage());
  phone.openEmpty();
  phone.back();
  phone.advance(1);
  EXPECT_EQ(phone.http.count(Rooms), 0) << "back from a room";
  tap("日榜");
  phone.http.requests.clear();
  tap("小时榜");
  // Turning from one board of rooms to another does load again, with one request for each of the
  // two periods.
  EXPECT_EQ(phone.http.count(Rooms), 2) << "its first page, and the best of the last hour";
}

// What lies under the list is tapped only while it can be seen.
TEST_F(BoardsTest, coverTheBestWithTheList) {
  Record rooms = board(1, 20);
  for (const int place : {0, 1}) {
    // Just the first two rooms are open and have a goto, each with its own number. A tap on a row
    // further down gives the toast for a closed room, which tells a row from the podium.
    rooms.part("data").part("lists").part(place).set("status", 1).set("goto", "[a|b|" + std::to_string(place) + ']');
  }
  answerBoard(Rooms, rooms);
  open("rank_page");
  tap("房间榜");
  tapPodium(2);
  EXPECT_EQ(phone.opened.size(), 1u);
  // The list moves up by 85 here and by 25 more below. After 85 the point of the first place still
  // meets the podium; after 110 the point of the second meets a row.
  phone.drag({180, 700}, {180, 615}, 1);
  phone.advance(1);
  tapPodium(1);
  EXPECT_EQ(phone.opened.back(), "[a|b|0]") << "most of the first place is still in sight";
  phone.drag({180, 700}, {180, 675}, 1);
  phone.advance(1);
  tapPodium(2);
  EXPECT_EQ(phone.opened.size(), 2u) << "the list has come over the second place";
  EXPECT_EQ(phone.toasts.back(), "该房间暂未激活") << "and its row was tapped";
}

// Its rows begin below the podium, and have come over it.
TEST_F(BoardsTest, keepTheReadersPlaceWhenThePhoneIsUnfolded) {
  answerBoard(People, board(1, 50));
  open("rank_page");
  phone.drag({180, 700}, {180, 100}, 1);
  phone.advance(1);
  // N12 is looked up anew each time, as its view may be another one after the unfolding.
  const auto place = [this] { return phone.find("N12")->frameInWindow().y; };
  const double before = place();
  phone.unfold({700, 812});
  EXPECT_NEAR(place(), before, 60) << "of a row";
}

TEST_F(BoardsTest, showTheirRulesAtOnce) {
  open("rank_page");
  std::vector<PageAnimation> ways;
  // The way of opening is noted instead of the address; a single turn of the phone has to be
  // enough for it to happen.
  phone.host.navigator.onOpen = [&ways](std::string_view, PageAnimation way, bool) { ways.push_back(way); };
  phone.tapPicture("help");
  phone.turn();
  EXPECT_THAT(ways, ElementsAre(PageAnimation::None));
}

TEST_F(BoardsTest, followTheChosenBoard) {
  answer(People, "{}");
  answer(Rooms, "{}");
  open("rank_page");
  // The first board logs its button on opening, before any tap.
  EXPECT_THAT(buttons(), ElementsAre("hall010"));
  // Gives the id of the rule page that the help picture opens for the board now shown. It logs no
  // button itself, or the exact lists below would not match.
  const auto rules = [this] {
    phone.tapPicture("help");
    phone.advance(0.5);
    const std::string page = parseJson(parseJson(phone.opened.back())["m"]["prm"].text())["rule_page_id"].text();
    phone.advance(0.5);
    return page;
  };
  EXPECT_EQ(rules(), "wolf_rule_page_user_rich");
  tap("魅力榜");
  EXPECT_THAT(buttons(), ElementsAre("hall005"));
  tap("房间榜");
  // Going to the rooms logs both the hour board, which is shown first there, and the tab.
  EXPECT_THAT(buttons(), ElementsAre("dthourbang", "dthousebang"));
  EXPECT_EQ(rules(), "wolf_rule_page_room_rank");
  tap("日榜");
  // The second tap on the same board logs nothing, so three taps leave two entries.
  tap("日榜");
  tap("小时榜");
  EXPECT_THAT(buttons(), ElementsAre("dtdaybang", "dthourbang"));
  // The tab of users comes back with the charm board chosen before, in its log and in its rules.
  tap("用户榜");
  EXPECT_THAT(buttons(), ElementsAre("hall005"));
  EXPECT_EQ(rules(), "wolf_rule_page_user_charm");
}

TEST_F(BoardsTest, keepTheLastPeriodOnPagesOfTheirOwn) {
  const struct {
    std::string_view tab, board, bar, page, button;
    int type;
  } cases[] = {{"用户榜", "富豪榜", "昨日榜单", "rank_page_rich_yes_page", "hall004", 3},
               {"用户榜", "魅力榜", "昨日榜单", "rank_page_charm_yes_page", "hall006", 4},
               {"房间榜", "小时榜", "上一小时榜单", "rank_page_room_past_page", "", 2},
               {"房间榜", "日榜", "昨日榜单", "rank_page_room_yes_page", "", 1},
               {"房间榜", "周榜", "上周榜单", "rank_page_room_last_week_page", "", 5}};
  for (const auto& c : cases) {
    // Types 3 and 4 are boards of people, 1, 2 and 5 boards of rooms.
    const std::string_view path = c.type > 2 && c.type < 5 ? People : Rooms;
    // Both periods get this reply, as the page of the last one must have names to show.
    phone.http.on(path, board(1, 5, R"({"remain":1,"index":5})"));
    open("rank_page");
    tap(c.tab);
    tap(c.board);
    // Drops what opening and the two taps have logged, so that only the bar's own button is left
    // for the check at the end.
    buttons();
    phone.tap(c.bar);
    phone.advance(0.6);
    EXPECT_EQ(entry(), c.page);
    EXPECT_EQ(phone.http.last(path).params["type"].num(), c.type);
    EXPECT_EQ(phone.http.last(path).params["flag"].text(), "2");
    EXPECT_THAT(phone.texts(), IsSupersetOf({std::string(c.bar), std::string("N1"), std::string("4"),
                                             std::string(path == People ? "所有用户" : "所有房间")}));
    // The rooms' bars log nothing. The matcher's type is spelled out because both branches must
    // give the same one.
    EXPECT_THAT(buttons(), c.button.empty() ? testing::Matcher<std::vector<std::string>>(IsEmpty())
                                            : ElementsAre(std::string(c.button)));
  }
}

// On a slow line; the boards of people and of rooms alike.
TEST_F(BoardsTest, waitForTheFirstAnswer) {
  phone.http.delay = 2;
  answerBoard(People, board(1, 5));
  answerBoard(Rooms, board(1, 5));
  // Counts just the running period; the request for the one before would otherwise make two.
  const auto asked = [this](std::string_view path, int type) {
    return std::ranges::count_if(phone.http.requests, [&](const auto& request) {
      return request.path.ends_with(path) && request.params["type"].num() == type && request.params["flag"].num() == 1;
    });
  };
  open("rank_page");
  tap("魅力榜");
  tap("富豪榜");
  EXPECT_EQ(asked(People, 3), 1);
  // The two taps took 1.2 seconds, so with this one the first request is past its delay of 2. Had
  // the return to the board asked again, that answer would be due only after 3.2.
  phone.advance(1);
  EXPECT_TRUE(phone.shows("N4")) << "two seconds after it was asked for";
  tap("房间榜");
  tap("用户榜");
  // The third tap comes 1.2 seconds after the first, while the rooms are still awaited.
  tap("房间榜");
  EXPECT_EQ(asked(Rooms, 2), 1);
}

// The reader has left the first board while he looks at the second.
TEST_F(BoardsTest, loadABoardAnewThatTheReaderHasLeft) {
  answerBoard(People, board(1, 5));
  open("rank_page");
  tap("魅力榜");
  // Type 1 stands for the wealth board, which is out of sight at this moment. The new entries are
  // set only afterwards, so N14 shows that the return loaded them.
  phone.host.events.post("DavoRureRankDidChangeSettingNot", eventMessage(Value::map({{"type", 1}})));
  phone.turn();
  answerBoard(People, board(11, 5));
  tap("富豪榜");
  EXPECT_TRUE(phone.shows("N14"));
}

TEST_F(BoardsTest, letUsersStayAway) {
  // A value of 1 means that the user stays away: here he is on the wealth board and off the charm
  // board.
  answer("v2/wolf/rank/getPrivacy", R"({"wealth":0,"charm":1})");
  open("rank_page_setting_page");
  constexpr std::string_view Modify = "v2/wolf/rank/modifyPrivacy";
  constexpr double X = 340, Wealth = 69, Charm = 119;
  const auto sent = [&] {
    return phone.http.last(Modify).params["key"].text() + phone.http.last(Modify).params["value"].text();
  };
  const auto tapAt = [&](double y) {
    phone.tap({X, y + phone.host.system.statusBarHeight});
    phone.advance(0.5);
  };
  phone.http.on(Modify, parseJson(R"({"ec":0,"data":{"key":"wealth","value":1}})"));
  int changed = 0;
  const Lifetime life;
  phone.host.events.on("DavoRureRankDidChangeSettingNot", life,
                       [&](const Value& message) { changed = int(payloadOf(message)["type"].num()); });
  // Leaving a board asks first, and closing the question sends nothing. Coming back needs no
  // question, which is why the later taps send 0 directly.
  tapAt(Wealth);
  ASSERT_TRUE(phone.shows("切换提示"));
  phone.tapPicture("close");
  phone.advance(0.5);
  EXPECT_EQ(phone.http.count(Modify), 0);
  tapAt(Wealth);
  tap("确定");
  EXPECT_EQ(sent(), "wealth1");
  EXPECT_EQ(changed, 1);
  // The refusal must be shown in the server's own words.
  phone.http.on(Modify, parseJson(R"({"errcode":5000,"errmsg":"24小时内不可再次操作"})"));
  tapAt(Wealth);
  EXPECT_EQ(sent(), "wealth0") << "back again without a question";
  EXPECT_TRUE(phone.shows("24小时内不可再次操作"));
  tapAt(Charm);
  EXPECT_EQ(sent(), "charm0");
}

// The server may have done what it couldn't say, and then refuses the next try until tomorrow.
TEST_F(BoardsTest, tellWhetherAUserTakesPartAfterALostAnswer) {
  constexpr std::string_view Modify = "v2/wolf/rank/modifyPrivacy", Get = "v2/wolf/rank/getPrivacy";
  int changed = 0;
  const Lifetime life;
  phone.host.events.on("DavoRureRankDidChangeSettingNot", life, [&](const Value&) { ++changed; });
  // Taps the wealth switch whichever way it stands, and confirms if there is a question.
  const auto leave = [this] {
    phone.tap({340, 69 + phone.host.system.statusBarHeight});
    phone.advance(0.5);
    if (phone.shows("切换提示")) tap("确定");
  };
  for (const bool isLost : {true, false}) {
    SCOPED_TRACE(isLost);
    answer(Get, R"({"wealth":0,"charm":1})");
    open("rank_page_setting_page");
    phone.advance(1);
    // An empty reply leaves open whether the change was made, and a refusal may mean that an
    // earlier one was. In both rounds the page has to ask for the state again.
    phone.http.on(Modify, isLost ? Value("") : parseJson(R"({"errcode":5000,"errmsg":"24小时内不可再次操作"})"));
    // The question for the state fails too at first, so the page must repeat it until it is
    // answered below.
    phone.http.fail(Get);
    leave();
    answer(Get, R"({"wealth":1,"charm":1})");
    // Set back to zero so that only a message sent after the true state is known counts.
    changed = 0;
    phone.advance(6);
    EXPECT_GT(changed, 0) << "the boards behind look anew";
    // With the state now 1 this tap sends 0. A page that still believed 0 would ask the question
    // and send 1 again.
    leave();
    EXPECT_EQ(phone.http.last(Modify).params["value"].text(), "0") << "he is off the board, and can come back";
  }
}

}  // namespace
}  // namespace kx::hall
