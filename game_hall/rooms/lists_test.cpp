/*
 * Tests the hall's lists through a simulated phone: paging, rows that the phone has kept,
 * refreshing by hand and by itself, failures, the tabs of the game zone, pictures and calls. A
 * test sets the server's answers, opens a page, drags or lets time pass, and then reads texts,
 * requests and opened ways. The order matters: an answer or a delay has to be set before the
 * request that it is meant for, and counts are taken before the step that they judge.
 */
#include "game_hall/core/HallFixture.h"

namespace kx::hall {
namespace {

constexpr std::string_view Hall = "v2/wolf/center/hall";

class HallLists : public HallFixture {
 protected:
  // A page as the server sends it: rooms(7, 12) has index 6, limit 6 and the names 房间7 to 房间12.
  // With last below first the list is empty.
  static Record rooms(int first, int last) {
    Record list = Value::list();
    for (int id = first; id <= last; ++id) {
      const std::string text = std::to_string(id);
      list.add(Value::map({{"theme", 1}, {"roominfo", Value::map({{"roomid", text}, {"name", "房间" + text}})}}));
    }
    return Value::map({{"index", first - 1}, {"limit", last - first + 1}, {"list", list}});
  }
  // A positive way moves the finger up and the list on: 400 goes from 450 to 50. A negative one
  // pulls down, which refreshes a list that is at its top. The 2 seconds leave time for answers.
  void scroll(double way) {
    phone.drag({180, 450}, {180, 450 - way}, 0.3);
    phone.advance(2);
  }
};

TEST_F(HallLists, loadMoreUntilNothingNewComes) {
  phone.http.on(Hall, [](const SimulatedHttp::Request& request) {
    const bool first = request.params["index"].num() == 0;
    // The second page repeats 7 to 10 and adds 11 and 12. The question after it, at index 12, gets
    // the same rows again, and a page without anything new ends the list.
    return Value::map({{"ec", 0}, {"data", first ? rooms(1, 10) : rooms(7, 12)}});
  });
  open();
  for (int i = 0; i < 6; ++i) scroll(400);
  EXPECT_TRUE(phone.shows("房间12"));
  EXPECT_TRUE(phone.shows("没有更多房间了"));
  EXPECT_EQ(phone.http.last(Hall).params["index"], "12");
  const int asked = phone.http.count(Hall);
  // Back a little and on to the end again: a list that has ended asks no more.
  scroll(-200), scroll(400);
  EXPECT_EQ(phone.http.count(Hall), asked);
}

// On a slow line the reader comes to the end of what the phone had kept before the server's own first page is there.
TEST_F(HallLists, goOnFromWhatThePhoneHadKept) {
  phone.http.on(Hall, [](const SimulatedHttp::Request& request) {
    const int first = int(request.params["index"].num()) + 1;
    // Pages of 14: 1 to 14, 15 to 28, 29 to 40, then an empty one at index 40. These are the four
    // requests counted at the end.
    return Value::map({{"ec", 0}, {"data", rooms(first, std::min(first + 13, 40))}});
  });
  open();
  phone.advance(2);
  phone.host.navigator.close();
  phone.advance(1);
  // The first visit only served to leave rooms on the phone, so its requests don't count.
  phone.http.requests.clear();
  // Keeps the server's first page away while the quick drags run through the kept rows.
  phone.http.delay = 1.5;
  open();
  for (int i = 0; i < 3; ++i) phone.drag({180, 700}, {180, 250}, 0.2);
  for (int i = 0; i < 12; ++i) scroll(400);
  EXPECT_TRUE(phone.shows("房间40"));
  EXPECT_EQ(phone.http.count(Hall), 4) << "each page once, and one that brings nothing new";
}

// A newer server may send kinds of rows that this package doesn't know. They leave no hole.
TEST_F(HallLists, leaveOutWhatTheyDontKnow) {
  Record data = rooms(1, 4);
  // 77 is unknown as it stands; 65537 is 65536 + 1 and would turn into the known theme 1 if it
  // were cut to 16 bits. Both go between 房间1 and 房间2.
  for (const int theme : {77, 65537})
    data.part("list").insert(1, Value::map({{"theme", theme}, {"roominfo", Value::map({{"roomid", theme}})}}));
  phone.http.on(Hall, Value::map({{"ec", 0}, {"data", data}}));
  answer("v3/wolf/broadcast/getNewBroadcastList", "[]");
  open();
  // The two cards stand side by side only if nothing is left between them.
  EXPECT_EQ(phone.find("房间1")->frameInWindow().y, phone.find("房间2")->frameInWindow().y);
}

// A card is used again for another room.
TEST_F(HallLists, groundEachRingAlsoWithoutAColor) {
  Record data = rooms(1, 1);
  // Captured by reference, so a pull brings the colors that the loop has set last.
  phone.http.on(Hall, [&data](const SimulatedHttp::Request&) { return Value::map({{"ec", 0}, {"data", data}}); });
  open();
  // Six hex digits are taken as a color, 10 20 30 being 16, 32, 48. A text that is too short and
  // an empty list each give a white of their own.
  for (const auto& [colors, ground] :
       {std::pair{R"(["102030"])", "(16,32,48"}, {R"(["ab"])", "(255,255,255,0.45)"}, {"[]", "(255,255,255,0.24)"}}) {
    data.part("list").part(0).set("recommend_reason", Value::map({{"especial_color", parseJson(colors)}}));
    scroll(-350);
    EXPECT_THAT(phone.painting(), testing::HasSubstr(ground)) << colors;
  }
}

TEST_F(HallLists, stayAsTheyWereWhenOneComesBack) {
  open();
  phone.advance(1);
  // Counted after a second, so that the requests of the opening are already in both numbers.
  const int asked = phone.http.count(Hall), calls = phone.http.count("v3/wolf/broadcast/getNewBroadcastList");
  open("search_page");
  phone.host.events.post("NTF_KX_ROOM_WINDOW_DISAPPEAR", eventMessage());
  phone.page().close();
  phone.advance(1);
  EXPECT_EQ(phone.http.count(Hall), asked);
  EXPECT_EQ(phone.http.count("v3/wolf/broadcast/getNewBroadcastList"), calls + 1) << "only these are asked for";
}

// Rows come above the rooms when the user has followed somebody meanwhile.
TEST_F(HallLists, leadIntoTheRoomThatIsShown) {
  Record data = rooms(1, 6);
  for (Record row : data.part("list").parts())
    row.set("gotoStr", toJson(Value::map({{"m", Value::map({{"a", "goto_" + row["roominfo"]["name"].text()}})}})));
  phone.http.on(Hall, [&data](const SimulatedHttp::Request&) { return Value::map({{"ec", 0}, {"data", data}}); });
  for (const char* above : {"", "topArea", "matchArea"}) {
    SCOPED_TRACE(above);
    // All three are emptied first, so a round has at most one of them above the rooms, and nothing
    // stays from the round before.
    data.set("focus", Value::list()).set("topArea", Value::list()).set("matchArea", Value::list());
    if (*above) data.set(above, Value::list({Value::map()}));
    answer("v3/wolf/broadcast/getNewBroadcastList", "[{}]");
    open();
    scroll(-350);
    phone.http.hold("v3/wolf/broadcast/getNewBroadcastList");  // the old calls find their place with the new rows
    // Puts one more row above the rooms and moves them down. A tap that went by a room's old place
    // would open another way.
    data.set("focus", Value::list({Value::map({{"type", 1}, {"kanuid", "2"}, {"name", "新朋友"}})}));
    scroll(-350);
    ASSERT_TRUE(phone.shows("新朋友"));
    for (const char* room : {"房间1", "房间2"}) {
      phone.tap(room);
      phone.advance(1);
      EXPECT_THAT(phone.opened.back(), testing::HasSubstr(room));
    }
  }
}

TEST_F(HallLists, keepWhatIsNewerThanALateFirstPage) {
  phone.http.hold(Hall);
  open();
  phone.advance(1);
  // The questions of the opening are still held; the pull gets rooms 3 and 4. The loop below then
  // answers the held ones with rooms 1 and 2, which come too late to count.
  phone.http.on(Hall, Value::map({{"ec", 0}, {"data", rooms(3, 4)}}));
  scroll(-350);
  ASSERT_TRUE(phone.shows("房间3"));
  while (phone.http.answer(Hall, Value::map({{"ec", 0}, {"data", rooms(1, 2)}}))) phone.turn();
  EXPECT_FALSE(phone.shows("房间1"));
}

TEST_F(HallLists, canBePulledWhenNothingCame) {
  phone.http.fail(Hall);
  open();
  EXPECT_TRUE(phone.shows("加载失败, 下拉重试"));
  // NoResultCell hides its button in a "net_error" row.
  EXPECT_FALSE(phone.shows("创建房间"));
  phone.http.on(Hall, Value::map({{"ec", 0}, {"data", rooms(1, 2)}}));
  scroll(-300);
  EXPECT_TRUE(phone.shows("房间2"));
  // Here an answer does come, but it is an error, unlike after fail.
  phone.http.on(Hall, parseJson(R"({"errcode":5,"errmsg":"no"})"));
  scroll(-300);
  EXPECT_TRUE(phone.shows("房间2")) << "a refusal leaves what is there";
  phone.http.fail(Hall);
  scroll(-300);
  EXPECT_TRUE(phone.shows("房间2")) << "and so does a lost connection";
  // One toast in all: neither the failure of the empty list nor the refusal has brought one.
  EXPECT_THAT(phone.toasts, testing::ElementsAre("网络请求失败，请稍后重试")) << "of which he reads";
}

TEST_F(HallLists, fillByThemselvesAfterALostAnswer) {
  // Pages of ten without an end, used after both failures below.
  const auto bringTheLineBack = [this] {
    phone.http.on(Hall, [](const SimulatedHttp::Request& request) {
      const int first = int(request.params["index"].num()) + 1;
      return Value::map({{"ec", 0}, {"data", rooms(first, first + 9)}});
    });
  };
  phone.http.fail(Hall);
  open();
  EXPECT_TRUE(phone.shows("加载失败, 下拉重试"));
  bringTheLineBack();
  phone.advance(5);
  EXPECT_TRUE(phone.shows("房间1"));

  phone.http.fail(Hall);
  // This refresh fails while rooms are on show.
  scroll(-400);
  bringTheLineBack();
  phone.http.delay = 0.5;
  for (int i = 0; i < 4; ++i) {
    phone.drag({180, 700}, {180, 300}, 0.1);
    phone.advance(0.5);
  }
  // Room 25 is on the third page, 21 to 30. A late retry that began again with the first page
  // would take the reader's place away.
  ASSERT_TRUE(phone.shows("房间25"));
  phone.advance(3);
  EXPECT_TRUE(phone.shows("房间25")) << "whoever has read on keeps his place";
}

TEST_F(HallLists, canBeReadWithoutAConnection) {
  phone.http.on(Hall, Value::map({{"ec", 0}, {"data", rooms(1, 2)}}));
  open();
  phone.host.navigator.close();
  phone.advance(1);
  // The second visit gets no answer, so what it shows can only come from the first.
  phone.http.fail(Hall);
  open();
  phone.advance(2);
  EXPECT_TRUE(phone.shows("房间2")) << "as the phone has kept them";
  EXPECT_FALSE(phone.shows("加载失败"));
}

TEST_F(HallLists, ofTheGameZoneHaveATabForEachGame) {
  phone.http.fail(Hall);
  open("davo_rure_main", Value::map());
  phone.tap("游戏");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("台球")) << "as long as the server names no others";
  phone.tap("趣味玩法");
  phone.advance(1);
  const auto asked = [this](std::string_view key) {
    return std::ranges::any_of(phone.http.requests, [key](const SimulatedHttp::Request& request) {
      return request.path.ends_with("v3/wolf/center/gameList") && request.params["tabkey"].text() == key;
    });
  };
  EXPECT_TRUE(asked("snooker") && asked("sudGame")) << "all lists load at once";
  phone.tap("一杆清台");
  EXPECT_THAT(phone.opened.back(), testing::HasSubstr("datingtab0-"));
}

// The phone shows the tabs that it has kept until the server names others.
TEST_F(HallLists, ofTheGameZoneStayWhereTheReaderIs) {
  const auto tabs = [this](std::string_view list) {
    answer(Hall, R"({"list":[],"gameTabList":[)" + std::string(list) + "]}");
  };
  tabs(R"({"name":"台球","tabKey":"snooker"},{"name":"狼人杀","tabKey":"wolf"})");
  open("WolfSudGamesPrePage");
  phone.host.navigator.close();
  phone.advance(1);
  // 台球 moves from the first place to the second while the reader is on it, so a page that kept
  // only the number of the tab would change to 新的.
  tabs(R"({"name":"新的","tabKey":"new"},{"name":"台球","tabKey":"snooker"})");
  phone.http.delay = 1;
  open("WolfSudGamesPrePage");
  phone.tap("台球");
  phone.advance(0.5);
  answer("v3/wolf/center/gameList", R"({"items":[{"theme":1,"roominfo":{"roomid":"5","name":"球房"}}]})");
  phone.advance(3);
  EXPECT_TRUE(phone.shows("新的"));
  EXPECT_TRUE(phone.shows("球房"));
}

TEST_F(HallLists, ofTheGameZoneSayOnceThatNoAnswerCame) {
  open("WolfSudGamesPrePage");
  phone.advance(1);
  phone.host.navigator.close();
  phone.advance(1);
  phone.http.fail("v3/wolf/center/gameList");
  open("WolfSudGamesPrePage");
  // Several lists load together and fail together, yet the words stand there once.
  EXPECT_THAT(phone.texts(), testing::Contains("网络请求失败，请稍后重试").Times(1));
}

TEST_F(HallLists, ofTheGameZoneComeBeforeTheButtonToPlay) {
  phone.http.delay = 1;
  open("WolfSudGamesPrePage");
  EXPECT_FALSE(phone.shows("玩游戏")) << "it would open nothing yet";
  // The answers take 1 second, so 1.3 is just past them.
  phone.advance(1.3);
  EXPECT_TRUE(phone.shows("玩游戏"));
}

// They turn every three seconds.
TEST_F(HallLists, openThePictureThatTheReaderHasSeen) {
  phone.http.on("v3/wolf/center/gameList", [](const SimulatedHttp::Request&) {
    const Value pictures = parseJson(R"([{"img":"first","gotoUrl":"[a|b|1]"},{"img":"second","gotoUrl":"[a|b|2]"}])");
    const Value banner = Value::list({Value::map({{"index", 1}, {"list", pictures}})});
    return Value::map({{"ec", 0}, {"data", Value::map({{"items", rooms(1, 4)["list"]}, {"banner", banner}})}});
  });
  answer(Hall, R"({"list":[],"gameTabList":[{"name":"台球","tabKey":"snooker"}]})");
  open("WolfSudGamesPrePage");
  phone.tap("台球");
  phone.advance(1);
  // The same point is tapped each time, whichever picture lies there by then.
  const Point middle = phone.findPicture("first")->frameInWindow().center();
  // 1 + 2.4 seconds go past the turn at 3, but only by 0.4, so the tap may still have been meant
  // for the first picture and opens nothing. One second later it counts.
  phone.advance(2.4);
  ASSERT_TRUE(phone.findPicture("second"));
  phone.tap(middle);
  EXPECT_THAT(phone.opened, testing::IsEmpty()) << "it has just come";
  phone.advance(1);
  phone.tap(middle);
  EXPECT_THAT(phone.opened, testing::ElementsAre("[a|b|2]"));
}

TEST_F(HallLists, showOneCallAfterAnother) {
  open();
  EXPECT_TRUE(phone.shows("阿树"));
  // The first call has made way for the second by now, and the tap has to open the one on show.
  phone.advance(6.5);
  EXPECT_TRUE(phone.shows("唱歌的都进来"));
  EXPECT_FALSE(phone.shows("阿树"));
  phone.tap("唱歌的都进来");
  EXPECT_THAT(phone.opened.back(), testing::HasSubstr("1001"));
}

}  // namespace
}  // namespace kx::hall
