#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "local_service/Visitor.h"
#include "local_service/games/SeatedGame.h"
#include "local_service/readData.h"
#include "local_service/room/Room.h"
#include "platform/values/Json.h"

// What data can break: pages that lead elsewhere than they say, and people who talk of those who aren't there.
namespace kx::service {
namespace {

std::string roomOf(const Value& way) { return parseJson(parseJson(way.text())["m"]["prm"].text())["roomid"].text(); }

class World : public testing::Test {
 protected:
  Value ask(std::string_view path, const Value& fields) { return visitor.ask(path, fields)["data"]; }
  // As the hall shows them, in all its lists.
  std::vector<Value> cards() {
    std::vector<Value> all;
    const auto add = [&all](const Value& list) { all.insert(all.end(), list.items().begin(), list.items().end()); };
    for (const auto& [tab, index] : {std::pair{"wolf", 0}, {"friend", 0}, {"friend", 14}, {"marry", 0}})
      add(ask("v2/wolf/center/hall", Value::map({{"tabkey", tab}, {"index", index}}))["list"]);
    const Value games = ask("v2/wolf/center/hall", Value::map({{"tabkey", "wolf"}, {"index", 0}}))["gameTabList"];
    for (const Value& game : games.items())
      add(ask("v3/wolf/center/gameList", Value::map({{"tabkey", game["tabKey"]}}))["items"]);
    return all;
  }
  Value board(int type, int flag) {
    return ask("v2/wolf/rank/roomV2", Value::map({{"roomid", ""}, {"type", type}, {"flag", flag}}))["lists"];
  }
  std::vector<Value> boards() {
    std::vector<Value> all;
    for (const int type : {1, 2, 5}) {
      for (const int flag : {1, 2}) {
        const Value list = board(type, flag);
        all.insert(all.end(), list.items().begin(), list.items().end());
      }
    }
    return all;
  }
  Visitor visitor;
};

TEST_F(World, opensTheRoomThatACardNames) {
  for (const Value& card : cards()) {
    const Value shown = card["roominfo"];
    SCOPED_TRACE(shown["name"].text());
    visitor.room = roomOf(card["goto"]);
    EXPECT_EQ(visitor.room, shown["roomid"].text());
    Room& room = *visitor.service.room(visitor.room);
    EXPECT_EQ(room.people().size(), shown["count"].whole());
    visitor.enter();
    const Value host = room.find(room.host().empty() ? room.info()["owner"].text() : room.host());
    EXPECT_EQ(room.info()["room_name"], shown["name"]);
    EXPECT_EQ(host["avatar"], shown["ricon"]) << "the face on the card";
    EXPECT_EQ(room.info()["hot_num"], shown["hot"]);
    EXPECT_EQ(room.info()["model_type"], card["gameinfo"]["mode"]);
    EXPECT_NE(card["gameinfo"]["desc"].text(), "");
    EXPECT_NE(shown["city"].text(), "");
  }
}

TEST_F(World, opensTheRoomThatABoardNames) {
  for (const Value& row : boards()) {
    SCOPED_TRACE(row["name"].text());
    const Value info = visitor.service.room(roomOf(row["goto"]))->info();
    EXPECT_EQ(info["roomid"], row["roomid"]);
    EXPECT_EQ(info["room_name"], row["name"]);
    EXPECT_EQ(info["room_cover"], row["cover"]);
  }
}

TEST_F(World, isHotterInALongerTime) {
  constexpr int Day = 1, Hour = 2, Week = 5, Now = 1, Before = 2;
  std::map<std::string, std::map<std::pair<int, int>, std::int64_t>> heats;
  for (const int type : {Day, Hour, Week}) {
    for (const int flag : {Now, Before}) {
      for (const Value& row : board(type, flag).items())
        heats[row["roomid"].text()][{type, flag}] = row["value"].whole();
    }
  }
  const auto expectMore = [](std::int64_t whole, std::int64_t part, std::int64_t other) {
    if (whole && part && other) {
      EXPECT_GE(whole, part + other);
      EXPECT_NE(part, other);
    }
  };
  for (auto& [room, heat] : heats) {
    SCOPED_TRACE(room);
    expectMore(heat[{Day, Now}], heat[{Hour, Now}], heat[{Hour, Before}]);
    expectMore(heat[{Week, Now}], heat[{Day, Now}], heat[{Day, Before}]);
  }
  EXPECT_GT(heats.size(), 10u);
}

TEST_F(World, tellsTomorrowWhoWasTheBestToday) {
  const auto best = [this](int type, int flag) {
    std::string names;
    for (const Value& row : ask("v2/wolf/rank/personV2", Value::map({{"type", type}, {"flag", flag}}))["lists"].items())
      names += row["name"].text() + row["value"].text() + " ";
    return names;
  };
  visitor.visit("1001");
  visitor.ask("v1/vgift/service/sendGift", Value::map({{"gift_id", "308"}, {"num", 3}, {"remote_id", "2"}}));
  for (const int type : {3, 4}) EXPECT_NE(best(type, 1), best(type, 2));
  const std::string given = best(3, 1), got = best(4, 1);
  EXPECT_THAT(got, testing::StartsWith("知夏")) << got;
  visitor.wait(86'400);
  EXPECT_EQ(best(3, 2), given);
  EXPECT_EQ(best(4, 2), got);
}

TEST_F(World, countsTheGiftsOfTheWeek) {
  const auto week = [this](int board, const char* gift) {
    return ask("v2/wolf/rank/weekStars", Value::map({{"rank_type", board}, {"gift_id", gift}}));
  };
  const auto countOf = [](const Value& board, const char* user) {
    for (const Value& row : board["lists"].items()) {
      if (row["kanuid"].text() == user) return row["value"].whole();
    }
    return std::int64_t(0);
  };
  std::set<std::string> lists;
  for (const Value& gift : week(1, "")["gift"].items())
    lists.insert(toJson(week(1, gift["gift_id"].text().c_str())["lists"]));
  EXPECT_EQ(lists.size(), 4u);

  const std::int64_t before = countOf(week(1, "308"), "2");
  EXPECT_EQ(week(2, "308")["self"]["rank"].num(), -1);
  visitor.visit("1001");
  visitor.ask("v1/vgift/service/sendGift", Value::map({{"gift_id", "308"}, {"num", 2}, {"remote_id", "2"}}));
  EXPECT_EQ(countOf(week(1, "308"), "2"), before + 2);
  EXPECT_EQ(countOf(week(2, "308"), "10001"), 2);
  const std::string winner = week(1, "308")["lists"][0]["name"].text();
  visitor.wait(7 * 86'400);
  EXPECT_EQ(week(1, "308")["last"][1]["name"].text(), winner);
  EXPECT_EQ(countOf(week(2, "308"), "10001"), 0);
}

TEST_F(World, keepsAMaskOnAllBoards) {
  std::string boards;
  for (const int type : {3, 4}) {
    for (const int flag : {1, 2})
      boards += toJson(ask("v2/wolf/rank/personV2", Value::map({{"type", type}, {"flag", flag}}))["lists"]);
    for (const char* gift : {"301", "308", "303", "306"})
      boards += toJson(ask("v2/wolf/rank/weekStars", Value::map({{"rank_type", type - 2}, {"gift_id", gift}})));
  }
  EXPECT_THAT(boards, testing::HasSubstr("神秘人"));
  EXPECT_THAT(boards, testing::Not(testing::HasSubstr("南乔")));
}

TEST_F(World, agreesOnHowARoomIs) {
  visitor.room = "1001";
  visitor.enter();
  visitor.ask("v1/vgift/service/sendGift", Value::map({{"gift_id", "308"}, {"num", 1}, {"remote_id", "3"}}));
  const Value heat = visitor.service.room("1001")->info()["hot_num"], index = ask("v3/wolf/hierarchy/index", {});
  visitor.ask("v2/wolf/room/quit");
  for (const Value& card : cards()) {
    if (card["roominfo"]["roomid"].text() == "1001") {
      EXPECT_EQ(card["roominfo"]["hot"], heat);
    }
  }
  EXPECT_GT(index["dayHot"].whole(), heat.whole()) << "the day is longer than the hour";
  visitor.room = "1118";  // hardly anybody knows it
  visitor.enter();
  const Value other = ask("v3/wolf/hierarchy/index", {});
  EXPECT_LT(other["favoriteNum"].num(), 100);
  EXPECT_LT(other["level"].num(), index["level"].num());
  EXPECT_NE(other["rankNum"], index["rankNum"]);
  EXPECT_EQ(ask("v2/wolf/room/profile", {})["favorite_num"], other["favoriteNum"]);
  EXPECT_EQ(ask("v2/wolf/room/extra", {})["roomLevel"], other["level"]);
}

// From the first screen: in the hall, on a board, or as a room of one's own.
TEST_F(World, hidesNoRoom) {
  std::set<std::string> found;
  for (const Value& card : cards()) found.insert(card["roominfo"]["roomid"].text());
  for (const Value& row : boards()) found.insert(row["roomid"].text());
  const Value hall = ask("v2/wolf/center/hall", Value::map({{"tabkey", "wolf"}, {"index", 0}}));
  for (const Value& option : hall["options"].items()) {
    const Value game = Value::map({{"mode", option["mode"]}, {"name", "新房间"}, {"cover", "portrait_7"}});
    if (ask("v2/wolf/game/play", game)["gotoUrl"].text().empty()) ask("v2/wolf/center/create", game);
  }
  const Value centre = ask("v2/wolf/user/centerV2", {});
  found.insert(centre["own"]["roomid"].text());
  for (const Value& home : centre["manage"].items()) found.insert(home["roomid"].text());
  for (const Value& room : readFolder(ServiceSettings().data + "/rooms")) {
    const Value info = room["info"];
    EXPECT_TRUE(info.has("parent") || found.contains(info["roomid"].text()))
        << info["room_name"].text() << " needs a way in: \"$cards." << info["roomid"].text()
        << "\" in a list of data/answers/hall.json";
  }
}

TEST_F(World, knowsWhereItsPeopleAre) {
  int met = 0;
  const auto look = [&](const Value& person) {
    if (!person.has("goto")) return;
    ++met;
    std::string id = roomOf(person["goto"]);
    if (id.empty()) id = ask("v2/wolf/room/currentInfo", Value::map({{"remoteid", person["kanuid"]}}))["roomid"].text();
    const Room* room = visitor.service.room(id);
    EXPECT_TRUE(room && room->find(person["kanuid"].text())) << person["name"].text();
  };
  for (const int type : {3, 4}) {
    const Value board = ask("v2/wolf/rank/personV2", Value::map({{"scene", 1}, {"type", type}, {"flag", 1}}));
    for (const Value& person : board["lists"].items()) look(person);
  }
  for (const Value& person : ask("v2/wolf/center/toSearch", {})["like"].items()) look(person);
  for (const Value& person : ask("v2/wolf/friend/list", Value::map({{"index", 0}, {"count", 40}}))["list"].items())
    look(person);
  EXPECT_GT(met, 20);
}

TEST_F(World, saysTheSameInTheHallAndBehindIt) {
  const Value calls = ask("v3/wolf/broadcast/getNewBroadcastList", {}),
              all = ask("v3/wolf/broadcast/getBroadcastMessageList", {})["messages"];
  EXPECT_FALSE(calls.empty());
  for (const Value& call : calls.items()) {
    EXPECT_TRUE(std::ranges::any_of(all.items(), [&call](const Value& each) {
      return each["nickname"] == call["nickname"] && each["message"] == call["message"] &&
             each["gotoUrl"] == call["gotoUrl"];
    })) << call["message"].text();
  }
}

TEST_F(World, recommendsNobodyInTheRoomThatOneHasJustLeft) {
  for (const std::string room : {"1001", "1014", "1007"}) {
    visitor.visit(room);
    visitor.ask("v2/wolf/room/quit");
    const Value person = ask("v2/wolf/center/extraInfo", {})["recommend"];
    const std::string recommended = roomOf(person["goto_url"]);
    EXPECT_NE(recommended, room);
    EXPECT_TRUE(visitor.service.room(recommended)->find(person["kanuid"].text()));
  }
}

TEST_F(World, leadsNobodyIntoTheRoomWhereHeIs) {
  const auto wayToHost = [this] {
    for (const Value& person : ask("v2/wolf/rank/personV2", Value::map({{"type", 4}, {"flag", 1}}))["lists"].items()) {
      if (person["kanuid"].text() == "2") return person["goto"].text();
    }
    return std::string("not there");
  };
  EXPECT_EQ(roomOf(wayToHost()), "1001");
  visitor.visit("1018");
  EXPECT_EQ(roomOf(wayToHost()), "1001");
  visitor.visit("1001");
  EXPECT_EQ(wayToHost(), "blank");
}

// What happens to the person is told in any room, with a link to it.
TEST_F(World, leadsFromEachRoomToWhatItTells) {
  for (const Value& file : readFolder(ServiceSettings().data + "/rooms")) {
    if (file["info"].has("parent")) continue;
    const Value links = ask("v2/wolf/room/extraInfo", Value::map({{"roomid", file["info"]["roomid"]}}));
    for (const auto& [what, link] : {std::pair{"mall", "welfare_goto"},
                                     {"mall", "goto_url"},
                                     {"family", "task_goto"},
                                     {"family", "im_goto"},
                                     {"room_friend", "goto_url"}}) {
      EXPECT_NE(links[what][link].text(), "") << file["info"]["room_name"].text() << ": " << what << ", " << link;
    }
    EXPECT_NE(links["wolf_baby_goto"].text(), "");
  }
}

TEST_F(World, beginsARoomWithNothing) {
  ask("v2/wolf/center/create", Value::map({{"mode", 3}, {"name", "新家"}, {"cover", "portrait_3"}}));
  const Room& room = visitor.visit("1123");
  const Value index = ask("v3/wolf/hierarchy/index", {});
  EXPECT_EQ(index["dayHot"].text() + " " + index["rankNum"].text(), "0 0");
  EXPECT_EQ(index["favoriteNum"].num(), 1) << "the owner himself";
  visitor.ask("v1/vgift/service/sendGift", Value::map({{"gift_id", "308"}, {"num", 1}, {"remote_id", "3"}}));
  EXPECT_GT(room.info()["hot_num"].num(), 0);
}

TEST_F(World, makesNobodyNobleForLookingAround) {
  const auto level = [this] {
    return ask("v2/wolf/center/hall", Value::map({{"tabkey", "marry"}, {"index", 0}}))["nobility"]["nobility_level"];
  };
  level();
  EXPECT_EQ(level().num(), 100);
  for (const char* room : {"1021", "1009"}) visitor.visit(room);
  EXPECT_EQ(level().num(), 100);
  for (const auto& [presents, reached] : {std::pair{1, 101}, {9, 103}}) {
    visitor.ask("v1/vgift/service/sendGift", Value::map({{"gift_id", "307"}, {"num", presents}, {"remote_id", "25"}}));
    EXPECT_EQ(level().num(), reached);
  }
}

TEST_F(World, remembersWhoWasTheBestYesterday) {
  const auto first = [this](const Value& fields) {
    const Value board = Value::map({{"scene", 2}, {"type", 4}, {"start", 0}}).copy().merge(fields);
    return ask("v2/wolf/rank/personV2", board)["lists"][0]["name"].text();
  };
  const std::string champion = first(Value::map({{"flag", 2}, {"limit", 1}}));
  EXPECT_EQ(first(Value::map({{"flag", 2}, {"limit", 20}})), champion);
  EXPECT_NE(first(Value::map({{"flag", 1}, {"limit", 20}})), champion);
}

TEST_F(World, remembersWhereThePersonHasBeen) {
  const auto visits = [this] {
    std::string names;
    for (const Value& room : ask("v2/wolf/center/toSearch", {})["recent"].items()) names += room["name"].text() + " ";
    return names;
  };
  EXPECT_EQ(visits(), "");
  for (const char* room : {"1001", "1104", "1001", "1018"}) visitor.visit(room);
  EXPECT_EQ(visits(), "围炉夜话 星夜闲聊 月圆之夜 ");
}

// ---- Scripts

std::vector<Value> stepsOf(const Value& file) {
  std::vector<Value> steps;
  const auto add = [&steps](const Value& list) { steps.insert(steps.end(), list.items().begin(), list.items().end()); };
  add(file["script"]);
  add(file["replies"]);
  for (const auto& [stage, script] : file["stages"].entries()) add(script["script"]);
  return steps;
}

TEST(Scripts, nameOnlyThoseWhomTheyAreAbout) {
  const Value people = readData(ServiceSettings().data + "/people.json");
  const std::string smallTalk = toJson(readData(ServiceSettings().data + "/small_talk.json"));
  for (const Value& person : people.items()) {
    EXPECT_EQ(smallTalk.find(person["name"].text()), smallTalk.npos) << person["name"].text();
  }
  for (const Value& room : readFolder(ServiceSettings().data + "/rooms")) {
    for (const Value& step : stepsOf(room)) {
      const std::string words = toJson(step["line"]), about = toJson(step["about"]);
      for (const Value& person : people.items()) {
        if (words.find(person["name"].text()) == words.npos) continue;
        EXPECT_NE(about.find('"' + person["kanuid"].text() + '"'), about.npos)
            << room["info"]["room_name"].text() << ": " << words;
      }
    }
  }
}

// Each step waits for the one before it.
TEST(Scripts, areInTheOrderOfTheirTimes) {
  for (const Value& file : readFolder(ServiceSettings().data + "/rooms")) {
    std::vector<Value> scripts = {file["script"]};
    for (const auto& [stage, script] : file["stages"].entries()) scripts.push_back(script["script"]);
    for (const Value& script : scripts) {
      double last = 0;
      for (const Value& step : script.items()) {
        EXPECT_GE(step["at"].num(), last) << file["info"]["roomid"].text();
        last = step["at"].num();
      }
    }
  }
}

TEST(Scripts, inviteToThoseWhoAreThere) {
  int invitations = 0;
  Visitor visitor;
  for (const Value& room : readFolder(ServiceSettings().data + "/rooms")) {
    for (const Value& step : stepsOf(room)) {
      const Value to = step["packet"]["gotoUrl"]["$json"]["m"]["prm"]["$json"], whom = to["m_ext"]["kanuid"];
      if (!whom) continue;
      ++invitations;
      EXPECT_TRUE(visitor.service.room(to["roomid"].text())->find(whom.text())) << step["packet"]["text"].text();
    }
  }
  EXPECT_GT(invitations, 0);
}

class ScriptedRoom : public testing::Test {
 protected:
  Room& visit(const char* id) {
    visitor.loop.onError = [](std::string_view what) { ADD_FAILURE() << what; };
    return visitor.visit(id);
  }
  std::string heard() {
    std::string words;
    for (const Value& packet : visitor.received) {
      if (packet["_"].text() == "msg") words += packet["text"].text() + "\n";
    }
    visitor.received.clear();
    return words;
  }
  Visitor visitor{true};
};

TEST_F(ScriptedRoom, isNoPlaceToWhichTheClanCallsOneBack) {
  constexpr int ClanCalls = 1102, Round = 700;
  Lifetime life;
  std::vector<std::string> calls;
  visitor.service.onHallNews(life, [&](const Value& news) {
    if (news["eventid"].whole() != ClanCalls) return;
    calls.push_back(news["gotoRoomId"].text());
    EXPECT_EQ(roomOf(news["gotoUrl"]), calls.back());
    const Room& room = *visitor.service.room(calls.back());
    EXPECT_EQ(room.info()["room_name"], news["gotoRoomName"]);
    EXPECT_TRUE(std::ranges::any_of(room.people().items(), [&](const Value& user) {
      return user["name"] == news["senderName"];
    })) << "who calls is there";
  });
  visitor.ask("v2/wolf/center/login");
  visitor.wait(Round);
  ASSERT_EQ(calls.size(), 1u);
  visit(calls.front().c_str());
  visitor.ask("v2/wolf/room/quit");
  visitor.wait(Round);
  EXPECT_EQ(calls.size(), 1u);
}

TEST_F(ScriptedRoom, isNoPlaceToWhichATeacherCallsOneBack) {
  constexpr int TeacherCalls = 1120, Round = 700;
  Lifetime life;
  int calls = 0;
  visitor.service.onHallNews(life, [&](const Value& news) { calls += news["eventid"].whole() == TeacherCalls; });
  visitor.ask("v2/wolf/center/login");
  visitor.wait(Round);
  ASSERT_EQ(calls, 1);
  visit("1001");
  visitor.ask("v2/wolf/room/quit");
  visitor.wait(Round);
  EXPECT_EQ(calls, 1);
}

TEST_F(ScriptedRoom, speaksOfNobodyWhoHasGone) {
  Room& room = visit("1009");
  room.leave("4");
  visitor.wait(229);
  EXPECT_THAT(heard(), testing::AllOf(testing::HasSubstr("客人越来越多"), testing::Not(testing::HasSubstr("小满"))));
}

// Whoever comes back hears what those hear who have stayed.
// But for the small talk, which nobody would hear.
TEST_F(ScriptedRoom, goesOnWithoutThePerson) {
  const std::string smallTalk = toJson(readData(ServiceSettings().data + "/small_talk.json"));
  for (const char* id : {"1001", "1012", "1017"}) {
    Visitor one(true), other(true);
    std::string words[2];
    for (Visitor* each : {&one, &other}) {
      each->visit(id);
      each->wait(50);
      if (each == &other) each->ask("v2/wolf/room/quit");
      each->wait(each == &other ? 39.8 : 40);
      if (each == &other) each->enter();
      each->received.clear();
      each->wait(60);
      for (const Value& packet : each->received) {
        const std::string text = packet["text"].text();
        if (packet["_"].text() == "msg" && smallTalk.find(text) == smallTalk.npos) words[each == &other] += text + "\n";
      }
    }
    EXPECT_NE(words[0], "") << id;
    EXPECT_EQ(words[0], words[1]) << id;
  }
}

TEST_F(ScriptedRoom, keepsTheSeatOfWhoeverLeavesARunningGame) {
  constexpr int Here = 1;
  const auto stage = [this] { return visitor.ask("v3/wolf/spy/queryGameData")["data"]; };
  Room& room = visit("1105");
  visitor.wait(2);
  ASSERT_TRUE(room.sit("10001", {room.seats().gameFlag(), 0}));
  seatedGame(room)->setReady("10001", true);
  while (!room.roundRuns() && visitor.loop.now() < 60) visitor.wait(1);
  visitor.wait(20);
  const Value before = stage();
  visitor.ask("v2/wolf/room/quit");
  EXPECT_EQ(room.seats().find("10001")["user_status"].whole(), SeatKept);
  visitor.wait(5);
  EXPECT_EQ(&visit("1105"), &room);
  EXPECT_EQ(room.seats().find("10001")["user_status"].whole(), Here);
  EXPECT_GT(before["stageType"].whole(), 0);
  EXPECT_GT(stage()["stageType"].whole(), 0);
  EXPECT_EQ(stage()["seatInfos"].size(), before["seatInfos"].size());
  visitor.ask("v2/wolf/room/quit");
  visitor.wait(600);
  visit("1105");
  EXPECT_FALSE(room.roundRuns()) << "the others wait for the person";
}

TEST_F(ScriptedRoom, opensEachRedBagWhenItsTimeHasCome) {
  constexpr int Changed = 534, Waits = 1, Open = 2, Over = 3, Rounds = 3;
  visit("1007");
  struct Bag {
    Value way;
    double opensAt = 0;
  };
  std::map<std::string, Bag> bags;
  const auto announce = [&](const Value& bag, const char* seconds) {
    bags[bag["rid"].text()] = {bag["red_bag_goto"], visitor.loop.now() + bag[seconds].num()};
  };
  announce(visitor.ask("v2/wolf/room/extraInfo")["data"]["red_bag"], "time");
  int opened = 0;
  for (visitor.received.clear(); visitor.loop.now() < Rounds * 110; visitor.received.clear()) {
    visitor.wait(0.5);
    for (const Value& packet : visitor.received) {
      if (packet["eventid"].whole() != Changed) continue;
      const std::string bag = packet["rid"].text();
      if (packet["status"].whole() == Waits) announce(packet, "interval");
      if (packet["status"].whole() == Over) bags.erase(bag);
      if (packet["status"].whole() != Open) continue;
      EXPECT_NEAR(visitor.loop.now(), bags[bag].opensAt, 2) << bag;
      EXPECT_FALSE(bags[bag].way.text().empty()) << "a tap on " << bag << " would do nothing";
      ++opened;
    }
  }
  EXPECT_EQ(opened, 2 * Rounds);
}

TEST_F(ScriptedRoom, knowsWhoHoldsItsSeat) {
  for (const char* id : {"1001", "1007", "1008", "1009", "1010"}) {
    visit(id);
    const std::string clan = visitor.ask("v2/wolf/room/extra")["data"]["family"]["id"].text();
    const Value card = visitor.ask("v2/wolf/family/occupyRoom", Value::map({{"family_id", clan}}))["data"];
    EXPECT_EQ(card["first_family"]["id"].text(), clan) << id;
  }
  for (const auto& [seconds, clan] : {std::pair{20, "星海狼族"}, {40, "月下狼族"}}) {
    visitor.wait(seconds);
    EXPECT_EQ(visitor.ask("v2/wolf/room/extra")["data"]["family"]["name"].text(), clan) << "for whoever comes now";
  }
}

TEST_F(ScriptedRoom, welcomesASellerOnce) {
  Room& room = visit("1017");
  for (int second = 0; second < 200 && !room.info()["seller_info"].empty(); ++second) visitor.wait(1);
  ASSERT_TRUE(room.sit("10001", {room.seats().gameFlag(), 1}));
  heard();
  visitor.wait(60);
  const std::string welcome = heard();
  EXPECT_THAT(welcome, testing::HasSubstr("上台"));
  visitor.wait(300);
  EXPECT_THAT(heard(), testing::Not(testing::HasSubstr("上台")));
}

TEST_F(ScriptedRoom, hasNobodyWaitingOnASeat) {
  Room& room = visit("1002");
  std::set<std::string> waiting;
  for (const Value& step : readData(ServiceSettings().data + "/rooms/1002_own_room.json")["script"].items()) {
    if (!step["waits"].flag()) continue;
    for (const Value& line : step["line"].items()) waiting.insert(line["text"].text());
  }
  int waited = 0;
  for (int second = 0; second < 1900; ++second) {
    visitor.received.clear();
    visitor.wait(1);
    if (second == 60) {
      for (const auto& [user, seat] : {std::pair{"6", 2}, {"50", 3}, {"4", 4}}) room.sit(user, {14, seat});
    }
    for (const Value& packet : visitor.received) {
      if (packet["_"].text() != "msg" || !waiting.contains(packet["text"].text())) continue;
      ++waited;
      EXPECT_FALSE(room.seats().placeOf(packet["kanuid"].text())) << packet["text"].text() << " at " << second;
    }
  }
  EXPECT_GT(waited, 1);
}

// Nobody offers presents for a hand that wasn't given.
TEST_F(ScriptedRoom, isGladOfAHand) {
  constexpr int SweetGifts = 575;
  visit("1009");
  const auto offers = [this] {
    std::string receivers;
    for (const Value& packet : visitor.received) {
      if (packet["eventid"].whole() == SweetGifts) receivers += packet["remoteid"].text() + " ";
    }
    return receivers;
  };
  visitor.wait(300);
  EXPECT_EQ(offers(), "");
  heard();
  visitor.ask("v2/activity/marry/inviteResponse", Value::map({{"activity_id", "hands"}, {"rekanuid", "52"}}));
  visitor.wait(2);
  EXPECT_EQ(offers(), "52 ");
  EXPECT_THAT(heard(), testing::HasSubstr("说定了"));
}

TEST_F(ScriptedRoom, mindsItsWordsAtUndercover) {
  const auto answersTo = [this](const char* line) {
    std::string answers;
    for (int time = 0; time < 4; ++time) {
      visitor.send("msg", Value::map({{"type", "0"}, {"text", line}}));
      visitor.received.clear();
      visitor.wait(1.6);
      answers += heard();
    }
    return answers;
  };
  const auto forbids = testing::AnyOf(testing::HasSubstr("别把词说出来"), testing::HasSubstr("词不能直接说"));
  Room& room = visit("1105");
  EXPECT_THAT(answersTo("就是饺子"), testing::Not(forbids)) << "nobody plays";
  ASSERT_TRUE(room.sit("10001", {room.seats().gameFlag(), 0}));
  seatedGame(room)->setReady("10001", true);
  while (!room.roundRuns() && visitor.loop.now() < 60) visitor.wait(1);
  ASSERT_TRUE(room.roundRuns());
  EXPECT_THAT(answersTo("就是饺子"), forbids);
  EXPECT_THAT(answersTo("5号是卧底"), testing::Not(forbids));
}

TEST_F(ScriptedRoom, hearsNothingTwiceInARow) {
  for (const char* id : {"1001", "1002", "1017", "1018", "1106"}) {
    SCOPED_TRACE(id);
    visitor.received.clear();
    visit(id);
    visitor.wait(300);
    std::map<std::string, std::string> last;
    int lines = 0;
    for (const Value& packet : visitor.received) {
      if (packet["_"].text() != "msg") continue;
      ++lines;
      EXPECT_NE(std::exchange(last[packet["name"].text()], packet["text"].text()), packet["text"].text());
    }
    EXPECT_GT(lines, 6);
  }
}

// A script that begins anew is no revolving door.
TEST_F(ScriptedRoom, bringsNobodyBackWhoHasJustLeft) {
  enum : int { Left = 511, Greeted = 536 };
  constexpr double Soon = 60;
  for (const char* id : {"1001", "1002", "1009", "1010", "1020"}) {
    visit(id);
    std::map<std::string, double> left;
    int came = 0;
    for (int second = 0; second < 900; ++second) {
      visitor.received.clear();
      visitor.wait(1);
      for (const Value& packet : visitor.received) {
        const std::string who = packet["kanuid"].text();
        if (packet["eventid"].whole() == Left) left[who] = visitor.loop.now();
        if (packet["eventid"].whole() != Greeted) continue;
        ++came;
        EXPECT_TRUE(!left.contains(who) || visitor.loop.now() - left[who] > Soon) << id << ": " << who;
      }
    }
    EXPECT_GT(came, 2) << id;
  }
}

// Neither the same words in half an hour, nor long silences; nor does anybody at noon speak as at night, when the
// visitor's time begins.
class Words : public testing::TestWithParam<const char*> {};
INSTANTIATE_TEST_SUITE_P(At, Words, testing::Values("night", "noon"));

TEST_P(Words, areNewAndFitTheHour) {
  constexpr int HalfAnHour = 1800, Silence = 150;
  const bool isNoon = std::string_view(GetParam()) == "noon";
  for (const Value& file : readFolder(ServiceSettings().data + "/rooms")) {
    if (!file["talk"] || file["people"].empty()) continue;
    SCOPED_TRACE(file["info"]["roomid"].text() + " " + file["info"]["room_name"].text());
    Visitor visitor(true);
    if (isNoon) visitor.wait(13 * 3600);
    visitor.room = file["info"]["roomid"].text();
    visitor.enter(file["info"].has("parent") ? "v2/wolf/cabin/join" : "v2/wolf/room/join");
    const Room& room = *visitor.service.room(visitor.room);
    std::map<std::string, int> heard;
    int last = 0;
    for (int second = 0; second < HalfAnHour; ++second) {
      visitor.wait(1);
      const bool isAlone = room.people().size() < 3;  // or with one other, who waits for a word
      if (isAlone) last = second;
      for (const Value& packet : visitor.received) {
        if (packet["_"].text() != "msg") continue;
        EXPECT_LT(second - std::exchange(last, second), Silence) << "before " << second;
        const auto [words, isNew] = heard.emplace(packet["text"].text(), second);
        EXPECT_TRUE(isNew) << words->first << " at " << words->second << " and at " << second;
        if (isNoon) {
          EXPECT_THAT(words->first, testing::Not(testing::ContainsRegex("晚上好|晚安|今晚|深夜|夜宵|没睡|不睡")));
        }
      }
      visitor.received.clear();
    }
    EXPECT_LT(HalfAnHour - last, Silence);
    EXPECT_GT(heard.size(), 40u);
  }
}

TEST_F(ScriptedRoom, greetsWithOtherWordsAnotherTime) {
  std::set<std::string> greetings;
  for (int visits = 0; visits < 3; ++visits) {
    visit("1001");
    visitor.wait(2);
    greetings.insert(heard());
    visitor.ask("v2/wolf/room/quit");
    visitor.wait(16 * 60);
  }
  EXPECT_EQ(greetings.size(), 3u);
  for (int visits = 0; visits < 2; ++visits) {
    visit("1118");
    visitor.wait(3);
    EXPECT_THAT(heard(), testing::HasSubstr("房主来啦")) << "who has one greeting uses it again";
    visitor.ask("v2/wolf/room/quit");
    visitor.wait(16 * 60);
  }
}

TEST_F(ScriptedRoom, getsOtherPresentsInAnotherRound) {
  for (const auto& [id, round] : {std::pair{"1001", 240}, {"1008", 320}, {"1018", 60}, {"1019", 60}, {"1020", 120}}) {
    std::set<std::string> presents;
    visit(id);
    for (int rounds = 0; rounds < 3; ++rounds) {
      std::string given;
      visitor.received.clear();
      visitor.wait(round);
      for (const Value& packet : visitor.received) given += packet["gift_info"]["productid"].text();
      presents.insert(given);
    }
    EXPECT_EQ(presents.size(), 3u) << id;
  }
}

// Two live in each hut, and nowhere else.
TEST(Scripts, bringNobodyOutOfHisHut) {
  std::map<std::string, std::string> homes;
  const std::vector<Record> files = readFolder(ServiceSettings().data + "/rooms");
  for (const Value& file : files) {
    if (!file["info"].has("parent")) continue;
    for (const Value& user : file["people"].items())
      EXPECT_TRUE(homes.emplace(user.text(), file["info"]["roomid"].text()).second) << user.text();
  }
  for (const Value& file : files) {
    const std::string room = file["info"]["roomid"].text();
    const auto look = [&](const Value& user) {
      const auto home = homes.find(user.text());
      EXPECT_TRUE(home == homes.end() || home->second == room) << user.text() << " is in " << room << " too";
    };
    for (const Value& user : file["people"].items()) look(user);
    for (const Value& step : stepsOf(file)) look(step["who"]);
  }
  EXPECT_FALSE(homes.empty());
}

TEST_F(ScriptedRoom, isWarmedByWhatItsPeopleGive) {
  const Room& room = visit("1118");
  EXPECT_EQ(room.info()["hot_num"].whole(), 0);
  visitor.wait(20);
  EXPECT_EQ(room.info()["hot_num"].whole(), 520);
  const Room& auction = visit("1017");
  const std::int64_t before = auction.info()["hot_num"].whole();
  while (auction.info()["bidder_info"].empty() && visitor.loop.now() < 300) visitor.wait(1);
  EXPECT_GT(auction.info()["hot_num"].whole(), before) << "bids are presents too";
}

TEST_F(ScriptedRoom, isNoHotterForBeingEntered) {
  for (const Value& file : readFolder(ServiceSettings().data + "/rooms")) {
    if (file["rules"].has("refuses") || file["rules"].has("password")) continue;
    const std::string id = file["info"]["roomid"].text();
    const Room& room = visit(id.c_str());
    const std::int64_t before = room.info()["hot_num"].whole();
    visitor.wait(7);
    EXPECT_EQ(room.info()["hot_num"].whole(), before) << id << ": whoever looks in has brought nothing";
  }
}

TEST_F(ScriptedRoom, celebratesTheFirstPlaceWhenItHasIt) {
  constexpr int Broadcast = 514;
  for (const bool hasHotRival : {false, true}) {
    Visitor guest(true);
    if (hasHotRival) {
      guest.visit("1014");
      guest.wait(120);
    }
    guest.visit("1021");
    guest.wait(110);
    const auto celebrated = std::ranges::count_if(guest.received, [](const Value& push) {
      return push["eventid"].whole() == Broadcast && push["extra"]["rank"].whole() == 1;
    });
    EXPECT_EQ(celebrated, hasHotRival ? 0 : 1);
    EXPECT_EQ(guest.ask("v2/wolf/room/extraInfo")["data"]["rank_data"]["rankNum"].whole(), hasHotRival ? 2 : 1);
  }
}

TEST_F(ScriptedRoom, getsThePresentsThatLeadToTheFrontOfItsQueue) {
  const Room& room = visit("1002");
  const std::int64_t before = room.info()["hot_num"].whole();
  visitor.wait(15);
  EXPECT_EQ(room.queue().list(MicQueue::Priority).size(), 2);
  const auto gives = [](const Value& packet) { return packet["gift_info"]["productid"].text() == "301"; };
  EXPECT_EQ(std::ranges::count_if(visitor.received, gives), 2);
  EXPECT_GT(room.info()["hot_num"].whole(), before);
}

TEST_F(ScriptedRoom, staysEmptyOfThoseWhoWereThrownOut) {
  const auto order = [this](const char* what, const char* whom, int type) {
    visitor.ask("v2/wolf/room/" + std::string(what), Value::map({{"remoteid", whom}, {"type", type}}));
  };
  Room* room = &visit("1002");
  visitor.wait(20);
  ASSERT_TRUE(room->find("3") && room->find("6") && room->find("50"));
  order("kick", "6", 0);
  order("block", "50", 1);
  order("block", "3", 1);
  const auto anybody = [&](std::initializer_list<const char*> people) {
    for (int second = 0; second < 1300; ++second) {
      visitor.wait(1);
      for (const char* who : people) {
        if (room->find(who) || room->seats().find(who)) return std::string(who);
      }
    }
    return std::string();
  };
  EXPECT_EQ(anybody({"3", "6", "50"}), "");
  visitor.ask("v2/wolf/room/quit");
  room = &visit("1002");
  EXPECT_EQ(anybody({"3", "50"}), "") << "the blacklist stays";
  EXPECT_TRUE(room->find("6")) << "another evening";
  order("block", "50", 2);
  EXPECT_EQ(anybody({"50"}), "50");
}

TEST_F(ScriptedRoom, callsNobodyUpWhoSitsThere) {
  Room& room = visit("1001");
  const auto answers = [this] {
    for (int i = 0; i < 6; ++i) {
      visitor.service.receive(visitor.socket, 0, visitor.packet("msg", Value::map({{"type", "0"}, {"text", "hi"}})));
      visitor.wait(3);
    }
    return heard();
  };
  EXPECT_THAT(answers(), testing::HasSubstr("上麦来聊呀"));
  ASSERT_TRUE(room.sit("10001", {14, 0}));
  EXPECT_THAT(answers(), testing::Not(testing::HasSubstr("上麦来聊呀")));
}

// The list of those who can be called has nobody who is there, nor anybody who has guests of his own.
TEST_F(ScriptedRoom, isJoinedByThoseWhomTheClanCalls) {
  const auto listed = [this](std::string_view list) {
    std::string ids;
    for (const Value& each : visitor.ask("v2/wolf/family/" + std::string(list))["data"]["list"].items())
      ids += each["kanuid"].text() + " ";
    return ids;
  };
  const Room& room = visit("1001");
  EXPECT_EQ(listed("occupyList"), "2 4 10001 ");
  EXPECT_EQ(listed("callList"), "6 68 73 51 ");
  heard();
  visitor.ask("v2/wolf/family/call", Value::map({{"kanuid", "51"}}));
  EXPECT_FALSE(room.find("51")) << "he has to read it first";
  visitor.wait(5);
  EXPECT_TRUE(room.find("51"));
  EXPECT_THAT(heard(), testing::ContainsRegex("召唤收到|集合|支援"));
  EXPECT_EQ(listed("occupyList"), "2 4 51 10001 ");
  EXPECT_EQ(listed("callList"), "6 68 73 ");
}

TEST_F(ScriptedRoom, isTakenByAClanWithFivePeople) {
  constexpr int Taken = 1101;
  visit("1009");
  const auto ask = [this](const std::string& path) { return visitor.ask(path)["data"]; };
  const auto isTaken = [&] { return ask("v2/wolf/room/extra")["family"]["id"].text() == "9"; };
  EXPECT_FALSE(isTaken());
  for (int calls = 0; calls < 5 && !isTaken(); ++calls) {
    const Value next = ask("v2/wolf/family/callList")["list"][0]["kanuid"];
    ASSERT_TRUE(next) << "nobody is left to be called";
    visitor.received.clear();
    visitor.ask("v2/wolf/family/call", Value::map({{"kanuid", next}}));
    visitor.wait(5);
  }
  EXPECT_TRUE(isTaken());
  EXPECT_GE(ask("v2/wolf/family/occupyRoom")["self_family"]["num"].whole(), 5);
  EXPECT_EQ(std::ranges::count(visitor.received, Taken, [](const Value& push) { return push["eventid"].whole(); }), 1);

  Lifetime life;
  visitor.service.onHallNews(life, [](const Value& news) {
    constexpr int ClanCalls = 1102;
    EXPECT_NE(news["eventid"].whole(), ClanCalls) << "it has the room already";
  });
  visit("1001");
  visitor.ask("v2/wolf/room/quit");
  ask("v2/wolf/center/login");
  visitor.wait(700);
}

TEST_F(ScriptedRoom, playsOnlyTheGameThatItWasWrittenFor) {
  visit("1002");
  ASSERT_TRUE(visitor.service.room("1002")->sit("10001", {SeatPlace::Host, 1}));
  visitor.wait(12);
  EXPECT_THAT(heard(), testing::HasSubstr("上麦"));
  visitor.ask("v2/wolf/setting/updateModel", Value::map({{"model", 103}}));
  visitor.wait(60);
  const Room& room = *visitor.service.room("1002");
  EXPECT_THAT(heard(), testing::Not(testing::HasSubstr("上麦")));
  EXPECT_EQ(room.info()["game_info"].size(), 10) << "all have come to play";
  for (const Value& player : room.info()["game_info"].items()) EXPECT_NE(player["user_status"].num(), SeatKept);

  visitor.ask("v2/wolf/setting/updateModel", Value::map({{"model", 17}}));
  visitor.wait(60);
  EXPECT_GT(room.info()["bidder_info"].size(), 2) << "another game has people and scripts of its own";
}

TEST_F(ScriptedRoom, hasPeopleForEachGameThatItsOwnerChooses) {
  const Room* room = &visit("1002");
  ASSERT_TRUE(visitor.service.room("1002")->sit("10001", {SeatPlace::Host, 1}));
  for (const int game : {1, 3, 11, 14, 17, 18, 19, 101, 104, 105, 106, 107, 15}) {
    SCOPED_TRACE(game);
    visitor.ask("v2/wolf/setting/updateModel", Value::map({{"model", game}}));
    visitor.wait(30);
    const int flag = visitor.service.room("1002")->seats().gameFlag();
    int seated = 0;
    for (int seat = 1; seat <= 12; ++seat) seated += bool(visitor.service.room("1002")->seats().at({flag, seat}));
    EXPECT_GE(seated, 1);
    if (game != 104) continue;
    visitor.ask("v2/wolf/room/quit");
    room = &visit("1002");
    EXPECT_EQ(room->info()["model_type"].whole(), game) << "it stays so";
  }
}

// Its owner leads them all, with people who know the game.
TEST_F(ScriptedRoom, goesOnWhenAManagerChangesItsGame) {
  Room& room = visit("1009");
  const std::string owner = room.info()["owner"].text();
  room.info().part("manager_lists").add("10001");
  int ownersLines = 0;
  for (const int game : {1, 3, 11, 14, 17, 18, 19, 101, 105, 106, 107, 15}) {
    SCOPED_TRACE(game);
    visitor.ask("v2/wolf/setting/updateModel", Value::map({{"model", game}}));
    visitor.wait(8);
    visitor.received.clear();
    visitor.send("msg", Value::map({{"type", "0"}, {"text", "有人吗"}}));
    visitor.wait(120);
    int lines = 0;
    for (const Value& packet : visitor.received) {
      if (packet["_"].text() != "msg") continue;
      ++lines;
      ownersLines += sameId(packet["kanuid"], owner);
    }
    EXPECT_GT(lines, 1);
    int seated = 0;
    for (const std::string& user : room.seats().users()) seated += user != owner;
    EXPECT_GT(seated, 1);
  }
  EXPECT_GT(ownersLines, 12);
}

TEST(Auction, sellsOneAfterTheOther) {
  enum : int { Begins = 1401, StepTwoBegins, Ends };
  for (int draw = 0; draw < 5; ++draw) {
    SCOPED_TRACE(draw);
    Visitor visitor(true, draw);
    const Room& room = visitor.visit("1017");
    std::set<std::string> sold;
    std::string last;
    int begun = 0;
    std::int64_t given = 0;
    const auto givenBySeller = [&room] {
      return room.rules()["given"][room.info()["seller_info"]["kanuid"].text()].whole();
    };
    for (int second = 0; second < 400; ++second) {
      visitor.wait(1);
      std::string words;
      for (const Value& packet : visitor.received) {
        if (packet["_"].text() == "msg") words += packet["text"].text() + "\n";
        begun += packet["eventid"].whole() == Begins;
        if (packet["eventid"].whole() == Begins) given = givenBySeller();
        if (packet["eventid"].whole() == StepTwoBegins) {
          EXPECT_EQ(givenBySeller(), given) << "nobody bids for himself";
        }
        if (packet["eventid"].whole() != Ends) continue;
        const std::string name = packet["auctioneer"]["name"].text();
        EXPECT_NE(std::exchange(last, name), name) << "sold twice in a row";
        EXPECT_NE(name, packet["bidder"]["name"].text());
        sold.insert(name);
      }
      visitor.received.clear();
      if (words.find("这一位嘉宾是") != words.npos) {
        EXPECT_THAT(words, testing::HasSubstr(room.info()["seller_info"]["name"].text()));
      }
    }
    EXPECT_GT(sold.size(), 3u);
    EXPECT_GE(begun, 4);
  }
}

// Most bids are small: a deal for thirty days is something that people remember.
TEST(Auction, doesNotOutshineTheWholeHouse) {
  constexpr int Ends = 1403;
  Visitor visitor(true);
  const Room& room = visitor.visit("1017");
  std::int64_t heat = room.info()["hot_num"].whole();
  std::map<std::int64_t, int> deals;
  for (int second = 0; second < 1200; ++second) {
    visitor.wait(1);
    for (const Value& packet : visitor.received) {
      if (packet["eventid"].whole() != Ends) continue;
      const std::int64_t days = packet["totalDays"].whole(), now = room.info()["hot_num"].whole();
      EXPECT_LT(now - std::exchange(heat, now), days == 30 ? 150'000 : days == 7 ? 70'000 : 15'000) << second;
      ++deals[days];
    }
    visitor.received.clear();
  }
  EXPECT_GT(deals[0], 8);
  EXPECT_TRUE(deals[7] > 0 && deals[30] == 1);
}

// By presents alone.
TEST(Couples, reachHigherLevelsInAnEvening) {
  constexpr int Couples = 3, Fourth = 1'000'000;
  Visitor visitor(true);
  const Room& room = visitor.visit("1014");
  std::int64_t most = 0;
  for (int second = 0; second < 900; ++second) {
    visitor.wait(1);
    const Value guests = room.info()["dating_info"];
    if (room.info()["stage"].whole() != Couples) continue;
    most = std::max(most, guests[0]["like_value"].whole() + guests[1]["like_value"].whole());
  }
  EXPECT_GE(most, Fourth);
}

// Whoever has just come back doesn't go again.
TEST(Scripts, letNobodyComeAndGoAllTheTime) {
  constexpr int Left = 511, Soon = 60;
  for (const Value& file : readFolder(ServiceSettings().data + "/rooms")) {
    Visitor visitor(true);
    const std::string id = file["info"]["roomid"].text();
    if (file["info"].has("parent") || file["rules"].has("refuses") || file["rules"].has("password")) continue;
    visitor.visit(id);
    std::map<std::string, int> left;
    for (int second = 0; second < 600; ++second) {
      visitor.wait(1);
      for (const Value& packet : visitor.received) {
        if (packet["eventid"].whole() != Left) continue;
        const std::string who = packet["kanuid"].text();
        EXPECT_FALSE(left.contains(who) && second - left[who] < Soon) << id << ": " << who << " at " << second;
        left[who] = second;
      }
      visitor.received.clear();
    }
  }
}

// With one's first seat comes a card, over which the words about newcomers would lie.
TEST_F(ScriptedRoom, announcesNobodyToWhoeverSitsDown) {
  constexpr int Greeting = 536;
  for (const bool sitsDown : {false, true}) {
    Room& room = visit("1001");
    visitor.wait(17);
    if (sitsDown) {
      ASSERT_TRUE(room.sit("10001", {room.seats().gameFlag(), 0}));
    }
    visitor.received.clear();
    visitor.wait(5);
    EXPECT_TRUE(room.find("7")) << "he comes all the same";
    EXPECT_EQ(std::ranges::count(visitor.received, Greeting, [](const Value& push) { return push["eventid"].whole(); }),
              !sitsDown);
    visitor.ask("v2/wolf/room/quit");
  }
}

TEST_F(ScriptedRoom, isLedByItsOwnerAsSoonAsHeSitsDown) {
  constexpr int Undercover = 105;
  Room& room = visit("1002");
  visitor.ask("v2/wolf/setting/updateModel", Value::map({{"model", Undercover}}));
  visitor.wait(30);
  const auto leaders = [&room] {
    std::string ids;
    for (const Value& player : room.info()["game_info"].items()) {
      if (player["isTempHost"].num() == 1) ids += player["kanuid"].text() + " ";
    }
    return ids;
  };
  EXPECT_THAT(leaders(), testing::Not(testing::AnyOf("", "10001 ")));
  ASSERT_TRUE(room.sit("10001", {room.seats().gameFlag(), 0}));
  visitor.wait(3);
  EXPECT_EQ(leaders(), "10001 ");
}

TEST_F(ScriptedRoom, sellsThePersonToo) {
  Room& room = visit("1017");
  for (int second = 0; second < 200 && !room.info()["seller_info"].empty(); ++second) visitor.wait(1);
  ASSERT_TRUE(room.sit("10001", {room.seats().gameFlag(), 1}));
  visitor.wait(30);
  heard();
  EXPECT_EQ(visitor.code("v2/wolf/auctions/start", Value::map({{"type", "1"}, {"time", "2"}, {"gift", "303"}})), 0);
  visitor.wait(60);
  EXPECT_THAT(heard(), testing::HasSubstr("和星星！拍卖位空出来了"));
}

// One who does nothing but sit there.
struct WerewolfEvening {
  explicit WerewolfEvening(int draw) {
    enum : int { StageChanged = 10000, VoteCounted = 10006, GameOver = 100 };
    Visitor visitor(true, draw);
    Room& room = visitor.visit("1104");
    visitor.wait(2);
    room.sit("10001", {room.seats().gameFlag(), 0});
    const int seat = int(room.seats().find("10001")["position"].whole());
    seatedGame(room)->setReady("10001", true);
    Value roles;
    std::vector<Value> votes;
    for (int minute = 0; minute < 60 && !roles; ++minute) {
      visitor.wait(60);
      for (const Value& packet : visitor.received) {
        if (packet["_"].text() == "msg") words += packet["text"].text() + "\n";
        if (packet["eventid"].whole() == VoteCounted) votes.push_back(packet);
        if (packet["eventid"].whole() == StageChanged && packet["phaseType"].whole() == GameOver) roles = packet;
      }
      visitor.received.clear();
    }
    const auto isWolf = [&](const Value& at) { return roles["seatInfos"][at.whole() - 1]["role"].whole() == 1; };
    for (const Value& vote : votes) {
      for (const Value& each : vote["voteResult"].items())
        betrayals += isWolf(each["kid"]) && isWolf(each["vid"]) && each["kid"].whole() != seat;
    }
    isPutOutFirst = !votes.empty() && votes[0]["voteKillId"].whole() == seat;
    wolvesWin = roles["winnerGroup"].whole() == 1;
  }
  std::string words;
  int betrayals = 0;
  bool isPutOutFirst = false, wolvesWin = false;
};

TEST(Chance, makesEachWerewolfEveningAnother) {
  constexpr int Evenings = 24;
  std::set<std::string> words;
  int putOut = 0, won = 0;
  for (int draw = 0; draw < Evenings; ++draw) {
    const WerewolfEvening evening(draw);
    words.insert(evening.words);
    EXPECT_EQ(evening.betrayals, 0) << "a wolf votes for a wolf";
    putOut += evening.isPutOutFirst;
    won += evening.wolvesWin;
  }
  EXPECT_EQ(words.size(), Evenings);
  EXPECT_LT(putOut, Evenings / 3);
  EXPECT_GT(won, Evenings / 8);
  EXPECT_LT(won, Evenings * 7 / 8);
  EXPECT_EQ(WerewolfEvening(3).words, WerewolfEvening(3).words) << "tests can repeat one";
}

}  // namespace
}  // namespace kx::service
