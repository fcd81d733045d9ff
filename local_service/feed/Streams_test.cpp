/*
 * Asks the service for live streams along the request paths that phones use, and checks what the
 * answers say of each other. Many a test takes a first list, then follows somebody, lets time pass
 * or visits a room, asks again and compares the rows by kanuid. The service remembers follows,
 * shown rows and spoken lines between the calls, so their order within a test matters, while gtest
 * gives each test a fixture of its own. Ids such as 3001 and times such as wait(30) rest on the
 * data in live.json.
 */
#include "local_service/feed/Streams.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "local_service/Visitor.h"
#include "local_service/core/lists.h"
#include "local_service/core/readData.h"
#include "local_service/room/Room.h"
#include "platform/values/Json.h"

namespace kx::service {
namespace {

using testing::Contains;
using testing::Not;

struct StreamsTest : testing::Test, Visitor {
  Value live(std::string_view path, const Value& fields = Value::map()) { return service.answer(path, fields)["data"]; }
  Value feed(int page = 0, std::string_view look = "") {
    return live("rec/home/living/list", Value::map({{"index", page}, {"preSrc", look}}));
  }
  // The rows go as JSON text inside the field "data", not as a nested map, and the answer comes
  // back under the same name "replaceList". Only what has changed is in it.
  Value replace(const Value& shown) {
    const Value fields = Value::map({{"data", toJson(Value::map({{"replaceList", shown}}))}});
    return live("rec/home/living/listReplace", fields)["replaceList"];
  }
  // Keeps order and duplicates, which nobodyStandsInAListTwice needs to find somebody listed
  // twice.
  static std::vector<std::string> ids(const Value& rows) {
    std::vector<std::string> all;
    for (const Value& row : rows.items()) all.push_back(row["kanuid"].text());
    return all;
  }
  static Value rowOf(const Value& rows, std::string_view id) {
    for (const Value& row : rows.items()) {
      if (row["kanuid"].text() == id) return row;
    }
    return {};
  }
};

TEST_F(StreamsTest, whoeverIsFollowedMovesUp) {
  const Value before = feed();
  EXPECT_THAT(ids(before["interest"]["list"]), Contains("3000"));
  EXPECT_TRUE(live("qp/home/living/follow", Value::map({{"remoteid", "3000"}}))["status"].flag());
  const Value after = feed();
  EXPECT_THAT(ids(after["interest"]["list"]), Not(Contains("3000")));
  EXPECT_THAT(ids(after["lists"]), Contains("3000"));
  EXPECT_EQ(after["interest"]["list"].size(), before["interest"]["list"].size()) << "no hole in the grid";
  EXPECT_THAT(ids(live("rec/home/living/followList")["lists"]), Contains("3000"));
  EXPECT_FALSE(live("qp/home/living/follow", Value::map({{"remoteid", "3001"}}))["status"].flag()) << "he declines";
  for (const std::string& id : ids(after["lists"])) {
    for (int page = 0; page < 4; ++page) EXPECT_THAT(ids(feed(page)["interest"]["list"]), Not(Contains(id)));
  }
}

TEST_F(StreamsTest, endBehindTheLastPage) {
  // With ten rows to a page, page 429,496,730 begins at row 4,294,967,300, which is 4 when cut to
  // 32 bits and would lead back to the first page. 5,000,000,000 doesn't even fit there as a page
  // number.
  for (const std::int64_t page : {1'000LL, 429'496'730LL, 5'000'000'000LL}) {
    const Value behind = live("rec/home/living/list", Value::map({{"index", page}}));
    EXPECT_TRUE(behind["interest"]["list"].empty()) << page;
    EXPECT_FALSE(behind["nextFlag"].flag()) << page;
  }
}

TEST_F(StreamsTest, friendsWatchNobodyWhoHasEnded) {
  // Without a "src" 3001 declines, as whoeverIsFollowedMovesUp shows, and then there would be no
  // row of his to look at.
  live("qp/home/living/follow", Value::map({{"remoteid", "3001"}, {"src", "m26002"}}));
  EXPECT_EQ(rowOf(feed()["lists"], "3001")["friendImgs"].size(), 2);
  wait(30);
  const Value row = rowOf(feed()["lists"], "3001");
  EXPECT_TRUE(row["friendImgs"].empty());
  // Tells that the row is still there: the empty "friendImgs" above could also come from a missing
  // row.
  EXPECT_EQ(row["second_title"].text(), "弹一首给路过的你");
}

// What has changed is told once, and a new list has it, too.
TEST_F(StreamsTest, timeGoesOnlyForward) {
  const Value first = feed();
  const auto poll = [this](const Value& shown) {
    return live("qp/home/living/getListReplace",
                Value::map({{"data", toJson(Value::map({{"data", shown}}))}}))["lists"];
  };
  EXPECT_TRUE(poll(first["lists"]).empty());
  EXPECT_TRUE(replace(first["interest"]["list"]).empty());
  wait(30);
  const Value changes = poll(first["lists"]), begun = rowOf(changes, "3030");
  EXPECT_EQ(begun["tip_text"].text(), "乔木开播啦");
  // The "index" of a change counts within the rows that the phone sent, so it must lead back to
  // the same streamer there.
  EXPECT_EQ(first["lists"][int(begun["index"].whole())]["kanuid"].text(), "3030");
  const Value others = replace(first["interest"]["list"]);
  EXPECT_THAT(ids(others), Contains("3040"));
  // 3040 has taken the place of 3001, and "oldRoomid" names the room that has to go.
  EXPECT_EQ(rowOf(first["interest"]["list"], "3001")["roomid"], others[0]["oldRoomid"]);

  // Twice, since a fresh list begins anew and may neither bring back what was before nor leave
  // something to tell at the next poll.
  for (int i = 0; i < 2; ++i) {
    const Value now = feed();
    EXPECT_EQ(rowOf(now["lists"], "3030")["type"], begun["type"]);
    EXPECT_THAT(ids(now["interest"]["list"]), Contains("3040"));
    EXPECT_TRUE(poll(now["lists"]).empty());
    EXPECT_TRUE(replace(now["interest"]["list"]).empty());
  }
}

// Phones name only the rows on top, and reach the next page later.
TEST_F(StreamsTest, nobodyStandsInAListTwice) {
  std::vector<std::string> all = ids(feed()["interest"]["list"]);
  wait(300);
  const auto row = [](const std::string& id) { return Value::map({{"kanuid", id}, {"roomid", "live" + id}}); };
  const Value shown = Value::list({row("3001"), row("3004")}), others = replace(shown);
  ASSERT_EQ(others.size(), 2);
  EXPECT_EQ(ids(replace(shown)), ids(others)) << "for a phone that hasn't heard the answer";
  for (const Value& other : others.items()) all.push_back(other["kanuid"].text());
  for (int page = 1; page < 4; ++page) {
    for (const std::string& id : ids(feed(page)["interest"]["list"])) all.push_back(id);
  }
  // Without this, empty pages would pass the next check, where a set as large as the list means no
  // duplicates.
  EXPECT_GT(all.size(), 25u);
  EXPECT_EQ(std::set<std::string>(all.begin(), all.end()).size(), all.size());
}

// Wherever somebody appears he has the same name and the same picture, and a tap leads to him.
TEST_F(StreamsTest, everybodyHasOneFaceAndOneRoom) {
  std::map<std::string, std::string> owners;  // whose a picture is
  std::set<std::string> town;                 // who goes from room to room
  for (const Value& person : readData("local_service/data/people.json").items()) town.insert(person["kanuid"].text());
  const auto look = [&](const Value& row) {
    const std::string id = row["kanuid"].text();
    const Value page = parseJson(row["action"].text())["m"], to = parseJson(page["prm"].text());
    if (page["a"].text() == "goto_live_room") {
      const Value stream = live("qp/home/living/room", to);
      EXPECT_EQ(stream["kanuid"].text(), id);
      EXPECT_THAT(town, Not(Contains(id))) << "would be in two places at once";
      EXPECT_EQ(stream["title"], page["t"]);
      const std::string shown = row["nick"].text(row["first_title"].text());
      EXPECT_TRUE(shown == stream["name"].text() || shown == stream["title"].text()) << shown;
    } else {
      EXPECT_TRUE(service.room(to["roomid"].text())->find(id)) << id << " isn't there";
    }
    for (const std::string_view key : {"cover", "living_img"}) {
      const std::string picture = row[key].text();
      if (picture.empty()) continue;
      // emplace keeps the first owner when the picture is known, so the comparison fails as soon
      // as a second id shows it.
      EXPECT_EQ(owners.emplace(picture, id).first->second, id) << picture;
    }
  };
  for (const std::string_view style : {"", "rows", "three", "quiet", "nobody", "grid"}) {
    for (int page = 0; page < (style.empty() ? 4 : 1); ++page) {
      const Value data = feed(page, style);
      for (const Value& row : data["lists"].items()) look(row);
      for (const Value& row : data["interest"]["list"].items()) look(row);
      for (const Value& group : data["containers"].items()) {
        for (const Value& row : group["list"].items()) look(row);
      }
    }
  }
  EXPECT_GT(owners.size(), 30u);
}

// Somebody else has her part in the room from which she streams.
TEST_F(StreamsTest, whoeverHasGoneToAnotherRoomStreamsNoMore) {
  constexpr int Live = 4, OffTheAir = 3;
  EXPECT_EQ(rowOf(feed()["lists"], "4")["type"].whole(), Live);
  // ASSERT, since the rest means something only if she has really turned up in the other room.
  ASSERT_TRUE(visit("1014").find("4"));
  const Value row = rowOf(feed()["lists"], "4");
  EXPECT_EQ(row["type"].whole(), OffTheAir);
  EXPECT_EQ(roomOf(row["action"]), "");
}

// Newcomers greet once, the streamer speaks too, and the next visit finds them further on.
TEST_F(StreamsTest, areWatchedByPeopleWhoTalk) {
  const Value greetings = readData("local_service/data/live.json")["talk"]["greetings"];
  const auto isGreeting = [&greetings](const Value& line) {
    return std::ranges::count(greetings.items(), line["text"]) > 0;
  };
  const auto textOf = [](const Value& line) { return line["text"]; };
  const auto talkIn = [this](std::string_view id) {
    return live("qp/home/living/room", Value::map({{"kanuid", id}}))["talk"];
  };
  // Two visits make one long talk, and the third must come after them, when the greetings are
  // spent. In which order the two arguments are evaluated is open in C++, so nothing below asks
  // which visit a line is from.
  const Value talk = joined(talkIn("3005"), talkIn("3005")), again = talkIn("3005");
  std::set<std::string> newcomers, ownWords, audiences;
  int greeted = 0;
  for (const Value& line : talk.items()) {
    if (isGreeting(line)) ++greeted, newcomers.insert(line["from"].text());
    if (line["isStreamer"]) ownWords.insert(line["text"].text());
    EXPECT_GT(line["pause"].num(), 1);
    audiences.insert(line["audience"].text());
  }
  EXPECT_GT(greeted, 3);
  EXPECT_EQ(newcomers.size(), greeted) << "nobody twice";
  EXPECT_GT(ownWords.size(), 5);
  EXPECT_GT(audiences.size(), 5) << "people come and go";
  EXPECT_TRUE(std::ranges::none_of(again.items(), isGreeting));
  const Value other = talkIn("3011");
  EXPECT_NE(toJson(talk[0]), toJson(other[0]));
  // Greetings are shared out among the streams, so one heard at 3005 mustn't be heard at 3011,
  // while other lines may come again.
  for (const Value& line : other.items()) {
    const bool isKnown = std::ranges::count(talk.items(), line["text"], textOf) > 0;
    EXPECT_FALSE(isGreeting(line) && isKnown) << line["text"].text();
  }
}

// By the streamer when a viewer asks, and the other way round.
TEST_F(StreamsTest, answerTheirQuestions) {
  const Value answers = readData("local_service/data/live.json")["talk"]["answers"];
  std::set<std::string> asked;
  for (const Value& streamer : readData("local_service/data/live.json")["streamers"].items()) {
    const Value talk = live("qp/home/living/room", Value::map({{"kanuid", streamer["id"]}}))["talk"];
    for (int i = 0; i + 1 < talk.size(); ++i) {
      const Value answer = answers[talk[i]["text"].text()];
      if (!answer) continue;
      asked.insert(talk[i]["text"].text());
      EXPECT_EQ(talk[i + 1]["text"], answer) << talk[i]["text"].text();
      EXPECT_NE(talk[i + 1]["isStreamer"].flag(), talk[i]["isStreamer"].flag()) << talk[i]["text"].text();
    }
    EXPECT_FALSE(answers[talk[talk.size() - 1]["text"].text()]) << "whoever comes later would only hear the answer";
  }
  EXPECT_GT(asked.size(), 5u);
}

// Nobody watches two of them, and the next one has something else to say.
TEST_F(StreamsTest, haveViewersOfTheirOwn) {
  std::map<std::string, std::string> watching;  // what, by name
  std::set<std::string> said;
  int streams = 0;
  for (const Value& streamer : readData("local_service/data/live.json")["streamers"].items()) {
    const std::string id = streamer["id"].text();
    const Value talk = live("qp/home/living/room", Value::map({{"kanuid", id}}))["talk"];
    for (const Value& line : talk.items()) {
      const std::string from = line["from"].text(), text = line["text"].text();
      // The streamer's own lines are let through first and so never enter the map. A viewer's name
      // is bound to the first stream where it is seen.
      EXPECT_TRUE(line["isStreamer"] || watching.emplace(from, id).first->second == id) << from;
      // Just the first four streams that have talk must not repeat a text; from the fifth on the
      // left side is true and nothing more is noted.
      EXPECT_TRUE(streams >= 4 || said.insert(text).second) << text;
    }
    // A streamer without talk doesn't count towards the four.
    streams += !talk.empty();
  }
  EXPECT_GT(streams, 30);
  EXPECT_GT(watching.size(), 300u);
}

// The list hears at its next check whom the person has followed elsewhere.
TEST_F(StreamsTest, tellListsOfNewFollows) {
  const Value rooms = feed()["interest"]["list"];
  live("qp/home/living/follow", Value::map({{"remoteid", rooms[2]["kanuid"]}}));
  // A follow elsewhere changes no room, so the row comes back in its own place with both room ids
  // alike, and just the mark is new.
  const Value told = replace(rooms);
  ASSERT_EQ(told.size(), 1);
  EXPECT_EQ(told[0]["index"].num(), 2);
  EXPECT_EQ(told[0]["roomid"], told[0]["oldRoomid"]);
  EXPECT_TRUE(told[0]["follow"].flag());
}

}  // namespace
}  // namespace kx::service
