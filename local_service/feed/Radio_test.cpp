/*
 * Drives Radio and the RadioShows it hands out, with a Loop whose time moves only when a test
 * calls runUntil(). Some tests let the loop carry the shows on, others call goOn() themselves to
 * take one pace at a time. What has happened is then read from live(), as messages, speakers,
 * listeners and the vote. Small cases use the data of the fixture, while rules about the texts
 * themselves are checked against the data file that the service reads.
 */
#include "local_service/feed/Radio.h"

#include <gmock/gmock.h>

#include "local_service/core/lists.h"
#include "local_service/core/readData.h"
#include "local_service/feed/RadioShow.h"
#include "platform/time/Loop.h"
#include "platform/values/Json.h"
#include "platform/values/Text.h"

namespace kx::service {
namespace {

class RadioTest : public testing::Test {
 protected:
  // The loop and the data stand before the radio because members are built in this order: the
  // radio takes both, and its lookup of people reads the data.
  Loop loop;
  const Value data = parseJson(R"({
    "people": {"1": {"name": "Ada"}, "2": {"name": "Bo"}, "3": {"name": "Cy"}, "7": {"name": "Me"}},
    "shows": [{"roomId": "a", "host": "1", "heardBy": 5, "listeners": ["2"], "written": 1,
               "lines": [{"from": "2", "text": "hi"}], "vote": {"title": "Tea?", "options": ["yes", " ", "no"]}}],
    "own": {"guests": [["3", "2"]]}, "stories": {"3": [["once", "there was"]]}})");
  Radio radio{loop, data, "7", [this](std::string_view id) { return data["people"][id].copy().set("userId", id); }};

  static std::vector<std::string> ids(const Value& people) {
    std::vector<std::string> all;
    for (const Value& person : people.items()) all.push_back(person["userId"].text());
    return all;
  }
};

TEST_F(RadioTest, aVoteIsGivenOnce) {
  RadioShow& show = *radio.enter("a");
  // The blank option is dropped before the choices are numbered, so 2 is "no", which stands at
  // index 1.
  const Value vote = show.vote(2);
  EXPECT_EQ(vote["choices"].size(), 2) << "places without words are no options";
  // His one vote shows twice, as 1 at the choice and 1 in the total.
  EXPECT_EQ(vote["choices"][1]["chosenCount"].num() + vote["totalCount"].num(), 2);
  EXPECT_FALSE(show.vote(1));
  // A new vote forgets that he has voted. Choice 3 of two is refused without using up his vote, so
  // 1 is still taken afterwards.
  show.startVote("More?", parseJson(R"(["a", "b"])"));
  EXPECT_FALSE(show.vote(3));
  EXPECT_TRUE(show.vote(1));
}

TEST_F(RadioTest, aShowGoesOnWhileNobodyListens) {
  // Hides the radio of the fixture, whose data has no chatter, since this test needs a show in
  // which people go on talking.
  Radio radio(loop, data.copy().set("chatter", parseJson(R"(["a", "b", "c"])")), "7",
              [this](std::string_view id) { return data["people"][id].copy().set("userId", id); });
  const auto live = [&radio] { return radio.show("a")->live(0); };
  const auto isOpen = [&live] { return live()["vote"]["choices"].size() > 0; };
  radio.enter("a");
  loop.runUntil(20);
  ASSERT_TRUE(isOpen());
  radio.leave();
  // Twenty minutes pass with nobody in the room. The vote still looks open afterwards, and only
  // entering again brings the show up to date.
  loop.runUntil(1200);
  ASSERT_TRUE(isOpen()) << "nobody has looked";
  radio.enter("a");
  EXPECT_FALSE(isOpen());
  const Value messages = live()["messages"];
  EXPECT_GT(messages.size(), 3);
  const auto isResult = [](const Value& message) {
    return message["text"].text().find("投票结束") != std::string::npos;
  };
  // The time that was missed is made up for in one go, yet the result may be announced just once.
  EXPECT_EQ(std::ranges::count_if(messages.items(), isResult), 1);
  loop.runUntil(1260);
  EXPECT_FALSE(isOpen()) << "it is held once";
}

TEST_F(RadioTest, aHostIsToldHowHisVoteEnds) {
  RadioShow& show = *radio.create("Late", "songs");
  loop.runUntil(10);
  show.startVote("Tea?", parseJson(R"(["yes", "no", "perhaps"])"));
  Value vote, told;
  // Looks once a second and keeps the last state in which the vote was still open, because its
  // counts are gone from live() when it has ended. The limit of 200 stops the test if it doesn't
  // end.
  for (int second = 10; show.live(0)["vote"]; ++second) {
    ASSERT_LT(second, 200);
    vote = show.live(0)["vote"];
    loop.runUntil(second);
  }
  for (const Value& message : show.live(0)["messages"].items()) {
    if (message["text"].text().starts_with("投票结束")) told = message;
  }
  ASSERT_EQ(vote["choices"].size(), 3);
  // The fallback "7" makes this fail as well when no result was announced at all.
  EXPECT_NE(told["from"]["userId"].text("7"), "7") << "he hasn't said it himself";
  std::int64_t most = 0;
  for (const Value& choice : vote["choices"].items()) most = std::max(most, choice["chosenCount"].whole());
  // With a tie each of the leading choices has to be named, and none of the others: counts of 4, 4
  // and 2 need the first two.
  for (const Value& choice : vote["choices"].items()) {
    const bool isNamed = told["text"].text().find("「" + choice["text"].text() + "」") != std::string::npos;
    EXPECT_EQ(isNamed, choice["chosenCount"].whole() == most) << choice["text"].text();
  }
}

TEST_F(RadioTest, anOwnShowEndsWithItsHost) {
  radio.create("Late", "songs");
  // The own show is a station only while it runs: 3 with it, 2 again after leave().
  EXPECT_EQ(radio.stations().size(), 3);
  const Value summary = radio.leave();
  EXPECT_EQ(summary["roomTitle"].text(), "Late");
  EXPECT_EQ(radio.stations().size(), 2);
  EXPECT_EQ(radio.visited(), nullptr);
  radio.enter("a");
  EXPECT_FALSE(radio.leave()) << "of another's show nobody reports";
  EXPECT_EQ(radio.stations().size(), 2);
  EXPECT_EQ(radio.enter("elsewhere"), nullptr);
}

// Greetings are said once and requests while they are one. What is said again comes in other words and from others.
TEST_F(RadioTest, listenersDoNotRepeatThemselves) {
  const Value evening = parseJson(R"({
    "people": {"1": {"name": "Ada"}, "2": {"name": "Bo"}, "7": {"name": "Me"}},
    "own": {"guests": [["2", "1"]], "greetings": ["hello!", "evening!"], "requests": ["may I speak?"]},
    "chatter": ["a", "b", "c", "d"]})");
  // The last argument supplies the words with which somebody replies, here the same each time, so
  // that replies are easy to find among the rest.
  Radio radio(
      loop, evening, "7", [&evening](std::string_view id) { return evening["people"][id].copy().set("userId", id); },
      [] { return "yes"; });
  RadioShow& show = *radio.create("Late", "songs");
  std::string said;
  int lines = 0;
  for (int i = 0; i < 200; ++i) {
    show.goOn();
    // He gets the microphone right after the first pace, so the request for it has lost its sense
    // and must not be heard later.
    if (i == 0) show.permit("2");
    if (i == 100) show.say("well");
    const Value messages = show.live(0)["messages"], last = messages[messages.size() - 1];
    // An unchanged id means that nobody spoke in this pace. Before the first message there is no
    // id, which reads as 0 and equals the initial count.
    if (last["id"].whole() == lines) continue;
    lines = int(last["id"].whole());
    said += last["text"].text() + ' ';
  }
  for (const char* const greeting : {"hello!", "evening!"}) {
    EXPECT_NE(said.find(greeting), said.npos);
    // The first and the last place where it is found are the same only if it was said once.
    EXPECT_EQ(said.find(greeting), said.rfind(greeting));
  }
  EXPECT_EQ(said.find("may I speak?"), said.npos) << "he speaks already";
  EXPECT_NE(said.find("yes "), said.npos);
  // 200 paces must bring fewer than 100 messages, so more than half of them pass in silence.
  EXPECT_LT(lines, 100) << "they also listen";
  // Each text was added with a space behind it, so "a a " is found when the same words came twice
  // in a row.
  for (const char* const twice : {"a a ", "b b ", "c c ", "d d "}) EXPECT_EQ(said.find(twice), said.npos);
}

// Also for somebody who goes and comes back.
TEST_F(RadioTest, hostsDoNotRepeatThemselvesForAnHour) {
  const Value file = readData("local_service/data/radio.json");
  const auto person = [](std::string_view id) { return Value::map({{"userId", id}, {"name", id}}); };
  for (const Value& about : file["shows"].items()) {
    Radio radio(loop, file, "7", person);
    const std::string room = about["roomId"].text(), host = about["host"].text();
    std::map<std::string, int> said;
    // Starts anew for each show, as does the radio. The loop is shared and runs on, which is why
    // the time below is counted from loop.now().
    std::int64_t last = 0;
    int letters = 0;
    for (int minute = 0; minute < 60; ++minute) {
      // Out of the room in the minutes 15, 35 and 55, and back in the next one, so that coming
      // back is tried three times.
      if (minute % 20 == 15) {
        radio.leave();
      } else {
        radio.enter(room);
      }
      loop.runUntil(loop.now() + 60);
      // Must come before the messages are read, as in some minutes nobody is in the room.
      radio.catchUp();
      for (const Value& message : radio.show(room)->live(0)["messages"].items()) {
        const std::string text = message["text"].text();
        // Every look returns messages that were there a minute ago too. Skipping the ids already
        // seen keeps them from being counted as repetitions.
        if (message["id"].whole() <= last) continue;
        last = message["id"].whole();
        // Only the host is held to this. Others may say the same again within the hour.
        if (message["from"]["userId"].text() == host) ++said[text];
        for (const Value& letter : about["letters"].items()) letters += letter.text() == text;
      }
    }
    EXPECT_GT(last, 120) << "they talk";
    EXPECT_GT(letters, 20);
    for (const auto& [text, times] : said) EXPECT_EQ(times, 1) << text;
  }
}

TEST_F(RadioTest, whoIsCalledAnswersHimself) {
  Radio radio(
      loop, data, "7", [this](std::string_view id) { return data["people"][id].copy().set("userId", id); },
      [] { return "yes"; });
  RadioShow& show = *radio.enter("a");
  // Bo is called with an @ and Ada by her bare name. "hello" calls nobody, so the host answers,
  // who is Ada again.
  for (const auto& [line, name] : {std::pair{"@Bo are you there?", "Bo"}, {"Ada", "Ada"}, {"hello", "Ada"}}) {
    show.say(line);
    show.goOn();
    const Value messages = show.live(0)["messages"], last = messages[messages.size() - 1];
    EXPECT_EQ(last["text"].text() + last["from"]["name"].text(), "yes" + std::string(name)) << line;
  }
}

// He may have had it meanwhile.
TEST_F(RadioTest, onlyWhoWaitsForTheMicrophoneAsksForIt) {
  // The same two lines are tried with Bo among the applicants and without him. Only the line
  // marked "asks" may depend on that.
  for (const bool waits : {true, false}) {
    Record file = data.copy(), show = data["shows"][0].copy();
    show.set("lines", parseJson(R"([{"from": "2", "text": "may I?", "asks": 1}, {"from": "2", "text": "a song!"}])"));
    show.set("listeners", Value::list({"2"})).set("applicants", waits ? Value::list({"2"}) : Value::list());
    file.set("shows", Value::list({show.set("written", 0)}));
    Radio radio(loop, file, "7", [this](std::string_view id) { return data["people"][id].copy().set("userId", id); });
    RadioShow& entered = *radio.enter("a");
    std::vector<std::string> said;
    for (int pace = 0; pace < 30; ++pace) entered.goOn();
    for (const Value& message : entered.live(0)["messages"].items()) said.push_back(message["text"].text());
    // The plain line has to come in both cases. Without this check a show that stays silent would
    // pass the second one.
    EXPECT_THAT(said, testing::Contains("a song!"));
    EXPECT_EQ(std::ranges::count(said, "may I?"), int(waits));
  }
}

TEST_F(RadioTest, guestsPraiseNobodyWhoHasSaidNothing) {
  const Value file = readData("local_service/data/radio.json");
  Radio radio(loop, file, "7", [](std::string_view id) {
    return Value::map({{"userId", id}, {"name", "N" + std::string(id)}});
  });
  RadioShow& show = *radio.create("晚安台", "");
  // Counts new messages whose words are from the list of chatter. It looks only at the last
  // message after each pace.
  const auto chats = [&](int paces) {
    int lines = 0;
    for (int last = 0; paces-- > 0;) {
      show.goOn();
      const Value messages = show.live(0)["messages"], line = messages[messages.size() - 1];
      const int id = int(line["id"].whole());
      // The id is remembered before the words are compared, so a message that is no chatter isn't
      // looked at as new again in the next pace.
      lines += std::exchange(last, id) != id && std::ranges::count(file["chatter"].items(), line["text"]) > 0;
    }
    return lines;
  };
  // Sixty paces without chatter while the host is silent, then some within ten as soon as he has
  // said something.
  EXPECT_EQ(chats(60), 0);
  show.say("大家好，今天说说小时候");
  EXPECT_GT(chats(10), 0);
}

TEST_F(RadioTest, nobodyIsTouchedWhereNothingIsReadOut) {
  const Value file = readData("local_service/data/radio.json");
  const auto isTouched = [&file](const Value& line) { return std::ranges::count(file["touched"].items(), line) > 0; };
  // The own show, where nothing is read out, must stay without such lines, and the other one must
  // have some. The second case proves that 400 paces are enough to meet them.
  for (const bool isOwn : {true, false}) {
    Radio radio(loop, file, "7", [](std::string_view id) {
      return Value::map({{"userId", id}, {"name", "N" + std::string(id)}});
    });
    RadioShow& show = isOwn ? *radio.create("晚安台", "") : *radio.enter("fm1001");
    int touched = 0;
    for (int pace = 0; pace < 400; ++pace) {
      show.goOn();
      const Value messages = show.live(0)["messages"];
      // Counts paces and not lines, since a message that stays the last one is counted again. Only
      // whether it is above zero matters.
      touched += isTouched(messages[messages.size() - 1]["text"]);
    }
    EXPECT_EQ(touched > 0, !isOwn);
  }
}

// When the person has sent everybody else away.
TEST_F(RadioTest, writesNothingInThePersonsName) {
  Radio radio(loop, data.copy().set("chatter", parseJson(R"(["a", "b"])")), "7",
              [this](std::string_view id) { return data["people"][id].copy().set("userId", id); });
  RadioShow& show = *radio.enter("a");
  // He has to be among the listeners, or the show would have no reason to pick him.
  show.join(Value::map({{"userId", "7"}, {"name", "Me"}}));
  for (int pace = 0; pace < 60; ++pace) {
    // Repeated before each pace because others may have come in meanwhile. He is then the only
    // listener left who could be given a line.
    for (const Value& listener : show.live(0)["listeners"].items())
      if (listener["userId"].text() != "7") show.remove(listener["userId"].text());
    show.goOn();
    for (const Value& message : show.live(0)["messages"].items()) ASSERT_NE(message["from"]["userId"].text(), "7");
  }
}

TEST_F(RadioTest, whoGetsTheMicrophoneTellsHisStoryAndGoesDown) {
  RadioShow& show = *radio.create("Late", "songs");
  loop.runUntil(10);
  ASSERT_TRUE(show.permit("3"));
  loop.runUntil(60);
  std::vector<std::string> told;
  for (const Value& message : show.live(0)["messages"].items()) told.push_back(message["text"].text());
  // The data of the fixture has neither greetings nor chatter, so the two lines of the story are
  // all the messages there are, in their order.
  EXPECT_THAT(told, testing::ElementsAre("once", "there was"));
  EXPECT_THAT(ids(show.live(0)["speakers"]), testing::ElementsAre("7"));
  EXPECT_THAT(ids(show.applicants()), testing::Not(testing::Contains("3"))) << "he has told it";
}

TEST_F(RadioTest, whoAsksForTheMicrophoneHasSomethingToTell) {
  const Value file = readData("local_service/data/radio.json");
  const auto check = [&file](const Value& people) {
    // Whoever may get the microphone needs a story of at least two lines. Add one to the data file
    // together with each new guest or applicant.
    for (const Value& user : people.items()) EXPECT_GT(file["stories"][user.text()].size(), 1) << user.text();
  };
  for (const Value& company : file["own"]["guests"].items()) check(company);
  for (const Value& show : file["shows"].items()) {
    check(show["applicants"]);
  }
}

TEST_F(RadioTest, peopleSpeakAndAreSentAway) {
  RadioShow& show = *radio.create("Late", "songs");
  loop.runUntil(10);
  ASSERT_THAT(ids(show.applicants()), testing::Contains("3"));
  // The count to compare with is taken after ten seconds, when people have already come. No time
  // passes until the last check of the difference, so it changes only by what is done here: -1
  // when he speaks, 0 when he listens again, -1 when he is gone.
  const int heardBy = show.heardBy();
  const auto heardByMore = [&] { return show.heardBy() - heardBy; };
  EXPECT_EQ(show.permit("3")["name"].text(), "Cy");
  EXPECT_EQ(heardByMore(), -1) << "who speaks doesn't listen";
  EXPECT_FALSE(show.permit("9"));
  EXPECT_THAT(ids(show.live(0)["speakers"]), testing::ElementsAre("7", "3"));
  EXPECT_EQ(show.card("3")["leftButton"]["type"], Value("3"));
  // Silencing takes the microphone but leaves him in the show, so he is a listener again and his
  // card has other buttons.
  EXPECT_TRUE(show.silence("3"));
  EXPECT_EQ(heardByMore(), 0);
  EXPECT_EQ(show.card("3")["leftButton"]["type"], Value("4"));
  EXPECT_EQ(show.card("3")["rightButton"]["type"], Value("1"));
  EXPECT_EQ(show.card("7")["rightButton"]["type"], Value("2")) << "nobody calls himself";
  EXPECT_TRUE(show.remove("3"));
  EXPECT_EQ(heardByMore(), -1);
  EXPECT_FALSE(show.remove("3"));
  EXPECT_FALSE(show.remove("7")) << "the host stays";
  loop.runUntil(120);
  // The guests are 3 and 2. With 3 sent away only 2 is left to come.
  EXPECT_THAT(ids(show.live(0)["listeners"]), testing::ElementsAre("2")) << "who was sent away doesn't come back";
  EXPECT_TRUE(show.applicants().empty() || ids(show.applicants()) == std::vector<std::string>{"2"});
  // Counts 3 too, although he was sent away before the end.
  EXPECT_EQ(radio.leave()["audienceCount"].whole(), 2) << "all who have listened";
}

// Also when some of them leave it for the person's own one, where each evening others come and say something else.
TEST_F(RadioTest, nobodyListensToTwoShowsOrSaysTheSameThere) {
  const Value file = readData("local_service/data/radio.json");
  Radio radio(loop, file, "7", [](std::string_view id) { return Value::map({{"userId", id}, {"name", id}}); });
  std::set<std::string> hosted;  // who came to the own shows, and what they said
  // An empty name stands for a show of his own. It comes twice, so that the second evening can be
  // compared with the first.
  for (const char* const room : {"fm1001", "", "fm1002", ""}) {
    const RadioShow* const visited = *room ? radio.enter(room) : radio.create("Late", "songs");
    loop.runUntil(loop.now() + 240);
    radio.catchUp();
    std::vector<std::string> people, said;
    // Looks at all shows at the same moment, not only at the visited one, since a person might
    // turn up in two of them. Stations without a room have no show to look into.
    for (const Value& station : radio.stations().items()) {
      if (!station["roomId"]) continue;
      const RadioShow& show = *radio.show(station["roomId"].text());
      const Value live = show.live(0);
      for (const std::string& id : ids(joined(live["speakers"], live["listeners"]))) people.push_back(id);
      for (const Value& message : live["messages"].items()) said.push_back(message["text"].text());
      // What follows is only for the own show. The set outlives the rounds, so a guest or a text
      // of the first evening that comes again in the second fails to be inserted.
      if (&show != visited || *room) continue;
      for (const std::string& id : ids(live["listeners"])) EXPECT_TRUE(hosted.insert(id).second) << id;
      for (const Value& message : live["messages"].items()) EXPECT_TRUE(hosted.insert(message["text"].text()).second);
    }
    // Makes sure that there are people to compare, as an empty list has no doubles either.
    EXPECT_GT(people.size(), 8u);
    EXPECT_EQ(std::set<std::string>(people.begin(), people.end()).size(), people.size()) << room;
    EXPECT_EQ(std::set<std::string>(said.begin(), said.end()).size(), said.size()) << room;
  }
  EXPECT_GT(hosted.size(), 30u);
}

}  // namespace
}  // namespace kx::service
