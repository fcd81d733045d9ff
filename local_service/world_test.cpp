/*
 * Asks the service for its pages through a Visitor and checks that the answers agree with each
 * other, with the rooms and with the files in the data folder. Typically a test takes a list,
 * follows its links through roomOf to a Room and compares what it finds there with what the list
 * said. Some requests name no room and are answered for the one where the visitor is, so the order
 * of entering, asking and quitting matters. Several tests also count what they met, because a loop
 * over an empty list would pass.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "local_service/Visitor.h"
#include "local_service/core/readData.h"
#include "local_service/room/Room.h"
#include "platform/values/Json.h"

// What data can break: pages that lead elsewhere than they say, and people who talk of those who aren't there.
namespace kx::service {
namespace {

class World : public testing::Test {
 protected:
  Value ask(std::string_view path, const Value& fields) { return visitor.ask(path, fields)["data"]; }
  // As the hall shows them, in all its lists.
  std::vector<Value> cards() {
    // Gathers four lists of the hall and then the list of each game tab that the hall names. A
    // room that stands in several lists comes several times, so that each of its cards is
    // compared.
    std::vector<Value> all;
    const auto add = [&all](const Value& list) { all.insert(all.end(), list.items().begin(), list.items().end()); };
    // The first entry spells out its pair to give the type to the braced ones after it.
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
    // Types 1, 2 and 5 are the day, the hour and the week, and flags 1 and 2 are the present span
    // and the one before, as isHotterInALongerTime names them.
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
    // Counted before the visitor enters, since his coming can change who is there, while the card
    // was made without him.
    EXPECT_EQ(room.people().size(), shown["count"].whole());
    visitor.enter();
    // A room without a host at the moment shows its owner's face on the card instead.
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
  // Heat by room, then by type and flag of the board on which it was read.
  std::map<std::string, std::map<std::pair<int, int>, std::int64_t>> heats;
  for (const int type : {Day, Hour, Week}) {
    for (const int flag : {Now, Before}) {
      for (const Value& row : board(type, flag).items())
        heats[row["roomid"].text()][{type, flag}] = row["value"].whole();
    }
  }
  // A span must be at least as hot as two shorter ones within it: 900 for the day passes with
  // hours of 300 and 200. Equal hours fail, as they would if one board merely repeated the other.
  // A zero means that the room isn't on that board, and then nothing is compared.
  const auto expectMore = [](std::int64_t whole, std::int64_t part, std::int64_t other) {
    if (whole && part && other) {
      EXPECT_GE(whole, part + other);
      EXPECT_NE(part, other);
    }
  };
  // Not const, because operator[] adds a zero for each board on which the room is missing.
  for (auto& [room, heat] : heats) {
    SCOPED_TRACE(room);
    expectMore(heat[{Day, Now}], heat[{Hour, Now}], heat[{Hour, Before}]);
    expectMore(heat[{Week, Now}], heat[{Day, Now}], heat[{Day, Before}]);
  }
  EXPECT_GT(heats.size(), 10u);
}

TEST_F(World, countsTheGiftsOfTheWeek) {
  // Board 1 counts the gifts that people got and board 2 those that they gave, as the present at
  // the end of this test shows on both.
  const auto week = [this](int board, const char* gift) {
    return ask("v2/wolf/rank/weekStars", Value::map({{"rank_type", board}, {"gift_id", gift}}));
  };
  const auto countOf = [](const Value& board, const char* user) {
    for (const Value& row : board["lists"].items()) {
      if (row["kanuid"].text() == user) return row["value"].whole();
    }
    // Both returns of the lambda need the same type as whole() gives, so a plain 0 wouldn't
    // compile.
    return std::int64_t(0);
  };
  // Lists are kept as text in a set, where equal ones fall together, so the size of 4 proves that
  // there are four different lists and that gifts don't share one.
  std::set<std::string> lists;
  for (const Value& gift : week(1, "")["gift"].items())
    lists.insert(toJson(week(1, gift["gift_id"].text().c_str())["lists"]));
  EXPECT_EQ(lists.size(), 4u);

  // Read before the present is sent, as the receiver may already have some of this gift. The
  // visitor has given none yet: his rank is -1 now, and his count afterwards is exactly 2.
  const std::int64_t before = countOf(week(1, "308"), "2");
  EXPECT_EQ(week(2, "308")["self"]["rank"].num(), -1);
  visitor.visit("1001");
  visitor.ask("v1/vgift/service/sendGift", Value::map({{"gift_id", "308"}, {"num", 2}, {"remote_id", "2"}}));
  EXPECT_EQ(countOf(week(1, "308"), "2"), before + 2);
  EXPECT_EQ(countOf(week(2, "308"), "10001"), 2);
}

// Nor does a card behind a board, or among one's friends, tell who wears it.
TEST_F(World, keepsAMaskOn) {
  int masks = 0;
  // Opens the card behind each row and expects a mask there exactly when the row goes by the
  // masked name. A masked row must neither carry a link nor be online, as both would tell where
  // its wearer is.
  const auto look = [&](const Value& rows) {
    for (const Value& row : rows.items()) {
      const Value fields = Value::map({{"remoteid", row["kanuid"]}, {"roomid", "1"}, {"type", 2}});
      const Value card = ask("v2/wolf/user/profile", fields)["user_info"];
      EXPECT_EQ(card["maskState"].whole(), row["name"].text() == "神秘人") << card["name"].text();
      if (card["maskState"].whole() != 1) continue;
      ++masks;
      EXPECT_FALSE(row.has("goto") || row["online"].whole() == 1);
    }
  };
  for (const int type : {3, 4}) {
    for (const int flag : {1, 2})
      look(ask("v2/wolf/rank/personV2", Value::map({{"type", type}, {"flag", flag}}))["lists"]);
    // The boards of gifts are numbered 1 and 2 where those of persons are 3 and 4, hence type - 2.
    for (const char* gift : {"301", "308", "303", "306"})
      look(ask("v2/wolf/rank/weekStars", Value::map({{"rank_type", type - 2}, {"gift_id", gift}}))["lists"]);
  }
  EXPECT_EQ(masks, 0) << "they stand on no board";
  const Value friends = ask("v2/wolf/friend/list", Value::map({{"index", 0}, {"count", 40}}))["list"];
  look(friends);
  // The counter was 0 after the boards, so this one mask comes from the list of friends and shows
  // that the checks for masked rows did run.
  EXPECT_EQ(masks, 1);
  for (const Value& each : friends.items()) EXPECT_TRUE(each.has("online")) << "else his picture leads nowhere";
}

TEST_F(World, knowsTheSameWealthInListsAndOnCards) {
  visitor.room = "1009";
  visitor.enter();
  int wealthy = 0;
  for (const Value& row : ask("v2/wolf/list/online", Value::map({{"filter", 1}}))["lists"].items()) {
    const Value card = ask("v2/wolf/user/profile", Value::map({{"remoteid", row["kanuid"]}, {"type", 1}}))["user_info"];
    EXPECT_EQ(card["fortune_icon"].text(), row["fortune_icon"].text()) << row["name"].text();
    EXPECT_EQ(card["fortune_level"].text(), row["fortune_level"].text()) << row["name"].text();
    // Counts the rows that have an icon, since two empty texts are equal as well and would prove
    // nothing about wealth.
    wealthy += row["fortune_icon"] ? 1 : 0;
  }
  EXPECT_GT(wealthy, 0);
  const Value own = ask("v2/wolf/user/profile", Value::map({{"remoteid", "10001"}, {"type", 1}}))["user_info"];
  EXPECT_EQ(ask("v2/wolf/rank/personV2", Value::map({{"type", 3}, {"flag", 1}}))["self"]["age"], own["age"]);
}

TEST_F(World, agreesOnHowARoomIs) {
  visitor.room = "1001";
  visitor.enter();
  visitor.ask("v1/vgift/service/sendGift", Value::map({{"gift_id", "308"}, {"num", 1}, {"remote_id", "3"}}));
  // Both are read before quitting: the index names no room and is answered for the one where the
  // visitor is, as the same request in 1118 shows further down. The present before it makes the
  // heat differ from what the data began with.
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
    // Tries to play each game that the hall offers and creates a room for it when the answer has
    // no link to one. The person's own rooms are therefore asked for only after this loop, else
    // those just made would be missing.
    if (ask("v2/wolf/game/play", game)["gotoUrl"].text().empty()) ask("v2/wolf/center/create", game);
  }
  const Value centre = ask("v2/wolf/user/centerV2", {});
  found.insert(centre["own"]["roomid"].text());
  for (const Value& home : centre["manage"].items()) found.insert(home["roomid"].text());
  // Goes through the files rather than the service's answers, so that a room which no answer
  // mentions is noticed. Rooms with a parent are exempt.
  for (const Value& room : readFolder(ServiceSettings().data + "/rooms")) {
    const Value info = room["info"];
    EXPECT_TRUE(info.has("parent") || found.contains(info["roomid"].text()))
        << info["room_name"].text() << " needs a way in: \"$cards." << info["roomid"].text()
        << "\" in a list of data/answers/hall.json";
  }
}

TEST_F(World, knowsWhereItsPeopleAre) {
  int met = 0;
  // Looks for the person in the room to which his link leads. When the link names no room, the
  // service is asked where he is, and that answer has to be true as well. People without a link
  // are neither checked nor counted.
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
  const Value good = ask("v2/wolf/center/toSearch", {})["like"];
  EXPECT_GT(good.size(), 3);
  for (const Value& person : good.items()) {
    EXPECT_TRUE(person.has("goto")) << person["name"].text() << " stands for her room";
    look(person);
  }
  for (const Value& person : ask("v2/wolf/friend/list", Value::map({{"index", 0}, {"count", 40}}))["list"].items())
    look(person);
  EXPECT_GT(met, 20);
}

TEST_F(World, saysTheSameInTheHallAndBehindIt) {
  const Value calls = ask("v3/wolf/broadcast/getNewBroadcastList", {}),
              all = ask("v3/wolf/broadcast/getBroadcastMessageList", {})["messages"];
  EXPECT_FALSE(calls.empty());
  for (const Value& call : calls.items()) {
    // All three fields have to match within one message. The full list may hold more than the hall
    // shows, so it isn't compared the other way round.
    EXPECT_TRUE(std::ranges::any_of(all.items(), [&call](const Value& each) {
      return each["nickname"] == call["nickname"] && each["message"] == call["message"] &&
             each["gotoUrl"] == call["gotoUrl"];
    })) << call["message"].text();
  }
}

TEST_F(World, announcesCallersWhoThenAreThere) {
  const auto list = [this] { return ask("v3/wolf/broadcast/getBroadcastMessageList", Value::map({{"timestamp", 0}})); };
  const auto newSince = [this](const Value& calls) {
    return ask("v3/wolf/broadcast/getNewBroadcastCount", Value::map({{"timestamp", calls["currentTimestamp"]}})).num();
  };
  const Value before = list();
  // Asked before any time passes, so these are calls that are still to come after the list's own
  // timestamp. If the list has 8 messages and 3 are announced, it must have 11 after the wait.
  const double announced = newSince(before);
  EXPECT_GT(announced, 0);
  visitor.wait(1200);
  const Value after = list();
  const int old = before["messages"].size(), all = after["messages"].size();
  // The newest call stands first and the oldest last, so the last one must keep its time: waiting
  // adds calls at the front and doesn't shift the old ones.
  EXPECT_EQ(after["messages"][all - 1]["timestamp"], before["messages"][old - 1]["timestamp"]) << "it was called then";
  EXPECT_GT(after["messages"][0]["timestamp"].num(), before["messages"][0]["timestamp"].num() + 1'000'000);
  EXPECT_EQ(after["messages"].size(), before["messages"].size() + announced);
  EXPECT_EQ(newSince(after), 0);
}

TEST_F(World, opensSomethingForEachWhomOneFollows) {
  const Value follows = ask("v3/wolf/center/myFocus", Value::map())["list"];
  EXPECT_GT(follows.size(), 5);
  for (const Value& each : follows.items()) EXPECT_FALSE(each["goto"].text().empty()) << each["name"].text();
}

TEST(Invitations, nameAPresentThatHasBeenGiven) {
  enum : int { Invitation = 585, GiftEffect = 2001 };
  Visitor plaza(true);
  const Room& room = plaza.visit("1007");
  plaza.wait(85);
  // Taken before the ten seconds that are watched, so that a present given in them shows as a
  // rise. What came earlier is cleared away, and an invitation can't be explained by an older
  // present.
  const std::int64_t heat = room.info()["hot_num"].whole();
  plaza.received.clear();
  plaza.wait(10);
  std::string given;
  int invitations = 0;
  for (const Value& packet : plaza.received) {
    // Packets are read in the order in which they came, so only effects before the invitation are
    // in the text when it is searched. A present that is shown after its invitation fails.
    if (packet["eventid"].whole() == GiftEffect) given += toJson(packet);
    if (packet["eventid"].whole() != Invitation) continue;
    ++invitations;
    EXPECT_THAT(given, testing::HasSubstr(packet["giftName"].text()));
    // With a heat of 500 before and a present worth 66, the room must now have at least 566;
    // others may have given more meanwhile.
    EXPECT_GE(room.info()["hot_num"].whole(), heat + packet["giftValue"].whole());
  }
  EXPECT_EQ(invitations, 1);
}

TEST_F(World, hasNoFriendAwayWhoHasJustApplied) {
  constexpr double Week = 7 * 86'400;
  const Value page = Value::map({{"index", 0}, {"count", 40}});
  std::map<std::string, double> away;
  for (const Value& each : ask("v2/wolf/friend/list", page)["list"].items())
    away[each["kanuid"].text()] = each["last_time"].num();
  const Value applications = ask("v2/wolf/friend/applyList", page)["list"];
  EXPECT_GT(applications.size(), 1);
  // An applicant who isn't in the list of friends gets 0 from operator[] and passes; only friends
  // can fail here.
  for (const Value& each : applications.items()) EXPECT_LT(away[each["kanuid"].text()], Week) << each["name"].text();
}

// Each card leads to the other.
TEST_F(World, showsACoupleOnBothCards) {
  const auto coupleOf = [this](const std::string& id) {
    return ask("v2/wolf/user/profile", Value::map({{"remoteid", id}, {"type", 1}}))["wolf_baby_cp"];
  };
  int couples = 0;
  for (const Value& person : readData(ServiceSettings().data + "/people.json").items()) {
    const Value couple = coupleOf(person["kanuid"].text()), partner = couple["cpProperty"];
    // People without a partner are passed over, and the count below makes sure that some couples
    // were left to compare.
    if (couple["relationState"].num() != 1) continue;
    ++couples;
    const Value other = coupleOf(partner["kanuid"].text());
    // Follows the partner's card back: it must name the person with whom the search began, and
    // both cards must give the baby the same name.
    EXPECT_EQ(other["cpProperty"]["kanuid"], couple["kanuid"]) << person["name"].text();
    EXPECT_EQ(other["babyProperty"]["name"], couple["babyProperty"]["name"]);
  }
  EXPECT_GT(couples, 0);

  visitor.visit("1007");
  EXPECT_EQ(visitor.code("v3/wolf/baby/handleInvite", Value::map({{"targetKanuid", "4"}, {"type", 1}})), 0);
  // Joins the ids that both cards give, so one comparison covers both: the visitor's card names 4
  // and the card of 4 names 10001.
  EXPECT_EQ(coupleOf("10001")["cpProperty"]["kanuid"].text() + coupleOf("4")["cpProperty"]["kanuid"].text(), "410001");
}

TEST_F(World, recommendsNobodyInTheRoomThatOneHasJustLeft) {
  for (const std::string room : {"1001", "1014", "1007"}) {
    // One visitor goes through all three rooms, so each later answer also has the earlier visits
    // behind it.
    visitor.visit(room);
    visitor.ask("v2/wolf/room/quit");
    const Value person = ask("v2/wolf/center/extraInfo", {})["recommend"];
    const std::string recommended = roomOf(person["goto_url"]);
    EXPECT_NE(recommended, room);
    EXPECT_TRUE(visitor.service.room(recommended)->find(person["kanuid"].text()));
  }
}

TEST_F(World, leadsNobodyIntoTheRoomWhereHeIs) {
  // Gives the link of user 2 on the board. Should he be missing, the words at the end match none
  // of the expected answers, so the test fails rather than passing by chance.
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
  // The same row, asked from within the room, has no way to offer; from outside or from another
  // room it leads there.
  EXPECT_EQ(wayToHost(), "blank");
}

// What happens to the person is told in any room, with a link to it.
TEST_F(World, leadsFromEachRoomToWhatItTells) {
  for (const Value& file : readFolder(ServiceSettings().data + "/rooms")) {
    if (file["info"].has("parent")) continue;
    // The request names the room, so the visitor needn't enter it.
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
  // Joins both figures so that one comparison shows them: no heat today and no rank yet. The
  // present below then proves that the room's heat isn't fixed at zero.
  EXPECT_EQ(index["dayHot"].text() + " " + index["rankNum"].text(), "0 0");
  EXPECT_EQ(index["favoriteNum"].num(), 1) << "the owner himself";
  visitor.ask("v1/vgift/service/sendGift", Value::map({{"gift_id", "308"}, {"num", 1}, {"remote_id", "3"}}));
  EXPECT_GT(room.info()["hot_num"].num(), 0);
}

TEST_F(World, makesNobodyNobleForLookingAround) {
  const auto level = [this] {
    return ask("v2/wolf/center/hall", Value::map({{"tabkey", "marry"}, {"index", 0}}))["nobility"]["nobility_level"];
  };
  // Asked once just for its effect: if looking at the hall counted, the next answer would be above
  // 100.
  level();
  EXPECT_EQ(level().num(), 100);
  for (const char* room : {"1021", "1009"}) visitor.visit(room);
  EXPECT_EQ(level().num(), 100);
  // Presents add up: the first takes the level to 101, and nine more, ten in all, take it to 103.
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
  // How many rows are asked for mustn't change who leads; today's first, in turn, must be somebody
  // else.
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
  // Four visits to three rooms leave three names, as coming back to 1001 adds no second entry. The
  // names are compared as one text, so their order counts too.
  EXPECT_EQ(visits(), "围炉夜话 星夜闲聊 月圆之夜 ");
}

}  // namespace
}  // namespace kx::service
