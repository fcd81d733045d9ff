/*
 * Checks the scripts of rooms, the answers and the small talk that the service loads from its data
 * folder. Some tests mostly read the files, with stepsOf() laying out a room's steps and the
 * Spelling fixture comparing their words with lists kept here; a new key or name must be added
 * there before a script may use it. Others let a Visitor enter a room and wait second by second,
 * and judge the packets he receives.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "local_service/Visitor.h"
#include "local_service/core/readData.h"
#include "local_service/room/Room.h"
#include "local_service/room/acts.h"
#include "local_service/room/gifts.h"
#include "platform/values/Json.h"

// What holds for all scripts of rooms, however they are written.
namespace kx::service {
namespace {

// The lists follow one another, and "at" may fall back between them, so a test of the order can't
// use this.
std::vector<Value> stepsOf(const Value& file) {
  std::vector<Value> steps;
  const auto add = [&steps](const Value& list) { steps.insert(steps.end(), list.items().begin(), list.items().end()); };
  add(file["script"]);
  add(file["greetings"]);
  for (const auto& [stage, script] : file["stages"].entries()) add(script["script"]);
  return steps;
}

// "who" of "$who.name".
std::set<std::string> gapsIn(const Value& pattern) {
  std::set<std::string> gaps;
  // Only a text that begins with '$' counts, up to its first dot.
  if (pattern.isText() && pattern.text().starts_with('$')) gaps.insert(split(pattern.text().substr(1), ".")[0]);
  for (const Value& each : pattern.items()) gaps.merge(gapsIn(each));
  // Keys are left out, so a "$json" in a packet is no gap.
  for (const auto& [key, value] : pattern.entries()) gaps.merge(gapsIn(value));
  return gaps;
}

// One id gives a list of one, and a missing value an empty list, so callers needn't ask whether
// the field is there.
std::vector<std::string> idsIn(const Value& oneOrMore) {
  if (!oneOrMore.isList()) return oneOrMore ? std::vector{oneOrMore.text()} : std::vector<std::string>();
  std::vector<std::string> ids;
  for (const Value& each : oneOrMore.items()) ids.push_back(each.text());
  return ids;
}

// What is misspelt would only keep people from doing or saying it.
class Spelling : public testing::Test {
 protected:
  // Ids with '@' or '$' in front pass without being looked up; in a step, expectStep() checks the
  // name after a '$'.
  void expectPeople(const Value& who) const {
    for (const std::string& id : idsIn(who))
      EXPECT_TRUE(id.starts_with('@') || id.starts_with('$') || m_people.contains(id)) << "nobody is " << id;
  }
  void expectStep(const Value& step) const {
    SCOPED_TRACE(toJson(step));
    // These may be used in each step; names from "about" and "misses" join them below.
    std::set<std::string> known = {"who", "me", "room", "loves", "hasCub", "taken", "callers", "left", "clock"};
    for (const std::string& key : step.keys()) EXPECT_TRUE(m_keys.contains(key)) << "no step has a " << key;
    // An act that isn't in the table passes here; actOf() tells in isRightInAllRooms whether there
    // is one.
    if (const auto needed = m_needed.find(step["does"].text()); needed != m_needed.end()) {
      for (const std::string& key : needed->second) EXPECT_TRUE(step.has(key)) << "nothing happens without " << key;
    }
    for (const char* const who : {"who", "whom"}) expectPeople(step[who]);
    // Has to come before the gaps are checked. With {"about": {"friend": "123"}} a line may say
    // "$friend.name".
    for (const char* const bond : {"about", "misses"}) {
      for (const auto& [name, who] : step[bond].entries()) {
        expectPeople(who);
        known.emplace(name);
      }
    }
    for (const std::string& gap : gapsIn(step)) EXPECT_TRUE(known.contains(gap)) << "nobody knows $" << gap;
    for (const std::string& gift : idsIn(step["gift"])) EXPECT_EQ(giftRecord(gift)["id"].text(), gift);
  }

 private:
  static std::set<std::string> idsOf(const Value& people) {
    std::set<std::string> ids = {"10001"};
    for (const Value& person : people.items()) ids.insert(person["kanuid"].text());
    return ids;
  }
  static std::set<std::string> wordsOf(const std::string& text) {
    const std::vector<std::string> words = split(text, " ");
    return {words.begin(), words.end()};
  }
  const std::set<std::string> m_people = idsOf(readData(ServiceSettings().data + "/people.json"));
  // Split at single spaces, so each row but the last must end with one, or two words would run
  // together.
  const std::set<std::string> m_keys = wordsOf(
      "at who about misses once every inRound toVisitors toCouple callsPlayers withPerson "
      "to does whom line packet seconds count gift anywhere seat flag open ends pays text praise "
      // in single games
      "record sex role isNew asks stars lamp game relation time hopesFor hearts addition");
  const std::map<std::string, std::set<std::string>> m_needed = {
      {"says", {"line"}},
      {"pushes", {"packet"}},
      {"gives", {"whom", "gift"}},
      {"appoints", {"whom"}},
      {"pauses", {"seconds"}},
      {"contests", {"record"}},
      {"risesInCharm", {"to"}},
      {"risesInNobility", {"to", "text"}},
      {"movesVoices", {"to"}},
      // in single games
      {"risesAsHunter", {"to"}},
      {"loves", {"whom"}},
      {"courts", {"whom"}},
      {"likes", {"whom"}},
      {"accepts", {"whom"}},
      {"isGladOf", {"whom"}},
      {"uses", {"whom"}},
      {"hasGiven", {"whom", "stars"}},
      {"sells", {"relation", "time", "gift"}},
      {"enlarges", {"seat"}},
      {"plays", {"game"}},
  };
};

TEST_F(Spelling, isRightInAllRooms) {
  const Value smallTalk = readData(ServiceSettings().data + "/small_talk.json");
  Visitor visitor;
  for (const Value& file : readFolder(ServiceSettings().data + "/rooms")) {
    const std::string id = file["info"]["roomid"].text();
    SCOPED_TRACE(id);
    expectPeople(file["people"]);
    for (const std::string& user : file["seated"].keys()) expectPeople(user);
    for (const Value& theme : file["talk"].items()) EXPECT_TRUE(smallTalk["themes"].has(theme.text())) << theme.text();
    for (const Value& step : stepsOf(file)) {
      expectStep(step);
      if (step.has("does")) {
        // actOf() gets the real room of that id, so names are tried against the service and not
        // against a list here.
        EXPECT_NO_THROW(actOf(*visitor.service.room(id), step["does"].text())) << step["does"].text();
      }
    }
  }
}

TEST_F(Spelling, isRightInAllAnswers) {
  // Answers fill their gaps from other names than steps do, so the lists differ.
  const std::set<std::string> words = {"path", "if", "data", "keep"},
                              names = {"fields", "kept",  "me",    "now",   "leftToday", "leftThisWeek", "room",
                                       "rules",  "grade", "rooms", "cards", "people",    "homes"};
  const auto expectNames = [&names](const Value& data) {
    for (const std::string& name : gapsIn(data)) EXPECT_TRUE(names.contains(name)) << name << " in " << toJson(data);
  };
  for (const Value& file : readFolder(ServiceSettings().data + "/answers")) {
    for (const Value& row : file.items()) {
      for (const std::string& word : row.keys()) EXPECT_TRUE(words.contains(word)) << word << " in " << toJson(row);
      expectNames(row);
    }
  }
  // Rooms may have answers of their own; of these just the names are checked, not the keys.
  for (const Value& room : readFolder(ServiceSettings().data + "/rooms")) expectNames(room["rules"]["answers"]);
}

TEST(Scripts, nameOnlyThoseWhomTheyAreAbout) {
  const Value people = readData(ServiceSettings().data + "/people.json");
  // As one text, so that a name is found wherever it stands. Rooms share the small talk by theme,
  // so a name in it could turn up where its bearer isn't.
  const std::string smallTalk = toJson(readData(ServiceSettings().data + "/small_talk.json"));
  for (const Value& person : people.items()) {
    EXPECT_EQ(smallTalk.find(person["name"].text()), smallTalk.npos) << person["name"].text();
  }
  for (const Value& room : readFolder(ServiceSettings().data + "/rooms")) {
    for (const Value& step : stepsOf(room)) {
      const std::string words = toJson(step["line"]), about = toJson(step["about"]);
      for (const Value& person : people.items()) {
        if (words.find(person["name"].text()) == words.npos) continue;
        // With the quotes, so that 123 isn't found within 51234.
        EXPECT_NE(about.find('"' + person["kanuid"].text() + '"'), about.npos)
            << room["info"]["room_name"].text() << ": " << words;
      }
    }
  }
}

// Each step waits for the one before it.
TEST(Scripts, areInTheOrderOfTheirTimes) {
  for (const Value& file : readFolder(ServiceSettings().data + "/rooms")) {
    // Each script is followed from 0 by itself, stages too; greetings aren't among them.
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
      // An invitation lies deep in the packet's link, which holds the target room and, in m_ext,
      // the user to be met there. Steps without such a user are passed over.
      const Value to = step["packet"]["gotoUrl"]["$json"]["m"]["prm"]["$json"], whom = to["m_ext"]["kanuid"];
      if (!whom) continue;
      ++invitations;
      EXPECT_TRUE(visitor.service.room(to["roomid"].text())->find(whom.text())) << step["packet"]["text"].text();
    }
  }
  // Without this the test would pass unnoticed if the path above no longer fitted the packets.
  EXPECT_GT(invitations, 0);
}

// Neither the same words in half an hour, nor long silences; nor does anybody at noon speak as at night, when the
// visitor's time begins, or of the winter in June.
class Words : public testing::TestWithParam<const char*> {};
INSTANTIATE_TEST_SUITE_P(At, Words, testing::Values("night", "noon"));

TEST_P(Words, areNewAndFitTheTime) {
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
      // Time spent alone is no silence: last moves along, and the 150 seconds start when company
      // comes.
      if (isAlone) last = second;
      for (const Value& packet : visitor.received) {
        if (packet["_"].text() != "msg") continue;
        // Takes the gap and moves last in one go. Words at 100 and 249 pass with 149 seconds,
        // while 250 would fail. Two packets in the same second have a gap of 0.
        EXPECT_LT(second - std::exchange(last, second), Silence) << "before " << second;
        // A text heard before isn't put in again, so `words` then points to its first time, and
        // the message gives both.
        const auto [words, isNew] = heard.emplace(packet["text"].text(), second);
        EXPECT_TRUE(isNew) << words->first << " at " << words->second << " and at " << second;
        EXPECT_THAT(words->first, testing::Not(testing::ContainsRegex("雪|暖气|羽绒|秋裤")));
        if (isNoon) {
          EXPECT_THAT(words->first, testing::Not(testing::ContainsRegex("晚上好|晚安|今晚|深夜|夜宵|没睡|不睡")));
        }
      }
      // Otherwise the next second would find the same packets again and take them for repeated
      // words.
      visitor.received.clear();
    }
    // The gap after the last words, which the loop doesn't see.
    EXPECT_LT(HalfAnHour - last, Silence);
    // Keeps a room from passing because it was empty: while the visitor is alone, last keeps
    // moving and no gap is found.
    EXPECT_GT(heard.size(), 40u);
  }
}

// Two live in each hut, and nowhere else.
TEST(Scripts, bringNobodyOutOfHisHut) {
  std::map<std::string, std::string> homes;
  const std::vector<Record> files = readFolder(ServiceSettings().data + "/rooms");
  for (const Value& file : files) {
    if (!file["info"].has("parent")) continue;
    // emplace() fails for a user who has a hut already, or stands twice in one.
    for (const Value& user : file["people"].items())
      EXPECT_TRUE(homes.emplace(user.text(), file["info"]["roomid"].text()).second) << user.text();
  }
  // A second round, as the homes must be known in full before anyone's presence is judged.
  for (const Value& file : files) {
    const std::string room = file["info"]["roomid"].text();
    const auto look = [&](const Value& user) {
      const auto home = homes.find(user.text());
      EXPECT_TRUE(home == homes.end() || home->second == room) << user.text() << " is in " << room << " too";
    };
    for (const Value& user : file["people"].items()) look(user);
    for (const Value& step : stepsOf(file)) look(step["who"]);
  }
  // Fails if no file has a parent, when nothing above would be checked.
  EXPECT_FALSE(homes.empty());
}

// A room that changes its game borrows from its owner's others. Phones have looked by then who loads the games there.
TEST(Scripts, loadAnOwnersGamesInOneWay) {
  std::map<std::string, std::int64_t> byCentre;
  for (const Value& file : readFolder(ServiceSettings().data + "/rooms")) {
    const Value info = file["info"];
    if (info.has("parent")) continue;
    const std::int64_t isByCentre = info["isSudLoadByGameCenter"].whole();
    // The first room of an owner sets the value, and emplace() hands it back for the later ones:
    // after 1, a 0 fails.
    EXPECT_EQ(byCentre.emplace(info["owner"].text(), isByCentre).first->second, isByCentre) << info["roomid"].text();
  }
}

// Nobody can take an owner's place at home while he sits elsewhere.
TEST(Scripts, leaveOwnersAtHome) {
  const std::vector<Record> files = readFolder(ServiceSettings().data + "/rooms");
  std::set<std::string> owners;
  // Owners of all files first, since a room may name one whose own file comes later.
  for (const Value& file : files) owners.insert(file["info"]["owner"].text());
  for (const Value& file : files) {
    for (const Value& user : file["people"].items()) {
      // An owner of two rooms may be in either.
      EXPECT_TRUE(sameId(user, file["info"]["owner"]) || !owners.contains(user.text()))
          << user.text() << " is in " << file["info"]["roomid"].text();
    }
    for (const Value& step : stepsOf(file)) {
      EXPECT_TRUE(sameId(step["who"], file["info"]["owner"]) || !owners.contains(step["who"].text()))
          << step["who"].text() << " comes to " << file["info"]["roomid"].text();
    }
  }
}

// Whoever has just come back doesn't go again.
TEST(Scripts, letNobodyComeAndGoAllTheTime) {
  constexpr int Left = 511, Soon = 60;
  for (const Value& file : readFolder(ServiceSettings().data + "/rooms")) {
    Visitor visitor(true);
    const std::string id = file["info"]["roomid"].text();
    // Left out are huts and rooms that may not let the visitor in.
    if (file["info"].has("parent") || file["rules"].has("refuses") || file["rules"].has("password")) continue;
    visitor.visit(id);
    std::map<std::string, int> left;
    for (int second = 0; second < 600; ++second) {
      visitor.wait(1);
      for (const Value& packet : visitor.received) {
        if (packet["eventid"].whole() != Left) continue;
        const std::string who = packet["kanuid"].text();
        // contains() has to come first, because left[who] would add whoever isn't there. Leaving
        // at 100 and again at 150 fails, at 160 it passes.
        EXPECT_FALSE(left.contains(who) && second - left[who] < Soon) << id << ": " << who << " at " << second;
        left[who] = second;
      }
      visitor.received.clear();
    }
  }
}

}  // namespace
}  // namespace kx::service
