#include "local_service/feed/Radio.h"

#include <gmock/gmock.h>

#include "local_service/feed/RadioShow.h"
#include "local_service/lists.h"
#include "local_service/readData.h"
#include "platform/time/Loop.h"
#include "platform/values/Json.h"
#include "platform/values/Text.h"

namespace kx::service {
namespace {

class RadioTest : public testing::Test {
 protected:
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
  const Value vote = show.vote(2);
  EXPECT_EQ(vote["choices"].size(), 2) << "places without words are no options";
  EXPECT_EQ(vote["choices"][1]["chosenCount"].num() + vote["totalCount"].num(), 2);
  EXPECT_FALSE(show.vote(1));
  show.startVote("More?", parseJson(R"(["a", "b"])"));
  EXPECT_FALSE(show.vote(3));
  EXPECT_TRUE(show.vote(1));
}

TEST_F(RadioTest, aShowGoesOnWhileNobodyListens) {
  Radio radio(loop, data.copy().set("chatter", parseJson(R"(["a", "b", "c"])")), "7",
              [this](std::string_view id) { return data["people"][id].copy().set("userId", id); });
  const auto live = [&radio] { return radio.show("a")->live(0); };
  const auto isOpen = [&live] { return live()["vote"]["choices"].size() > 0; };
  radio.enter("a");
  loop.runUntil(20);
  ASSERT_TRUE(isOpen());
  radio.leave();
  loop.runUntil(1200);
  ASSERT_TRUE(isOpen()) << "nobody has looked";
  radio.enter("a");
  EXPECT_FALSE(isOpen());
  const Value messages = live()["messages"];
  EXPECT_GT(messages.size(), 3);
  const auto isResult = [](const Value& message) {
    return message["text"].text().find("投票结束") != std::string::npos;
  };
  EXPECT_EQ(std::ranges::count_if(messages.items(), isResult), 1);
  loop.runUntil(1260);
  EXPECT_FALSE(isOpen()) << "it is held once";
}

TEST_F(RadioTest, aHostIsToldHowHisVoteEnds) {
  RadioShow& show = *radio.create("Late", "songs");
  loop.runUntil(10);
  show.startVote("Tea?", parseJson(R"(["yes", "no", "perhaps"])"));
  Value vote, told;
  for (int second = 10; show.live(0)["vote"]; ++second) {
    ASSERT_LT(second, 200);
    vote = show.live(0)["vote"];
    loop.runUntil(second);
  }
  for (const Value& message : show.live(0)["messages"].items()) {
    if (message["text"].text().starts_with("投票结束")) told = message;
  }
  ASSERT_EQ(vote["choices"].size(), 3);
  EXPECT_NE(told["from"]["userId"].text("7"), "7") << "he hasn't said it himself";
  std::int64_t most = 0;
  for (const Value& choice : vote["choices"].items()) most = std::max(most, choice["chosenCount"].whole());
  for (const Value& choice : vote["choices"].items()) {
    const bool isNamed = told["text"].text().find("「" + choice["text"].text() + "」") != std::string::npos;
    EXPECT_EQ(isNamed, choice["chosenCount"].whole() == most) << choice["text"].text();
  }
}

TEST_F(RadioTest, anOwnShowEndsWithItsHost) {
  radio.create("Late", "songs");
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
    "chatter": ["a", "b", "c", "d"], "answers": {"listeners": {"told": ["yes"]}}})");
  Radio radio(loop, evening, "7",
              [&evening](std::string_view id) { return evening["people"][id].copy().set("userId", id); });
  RadioShow& show = *radio.create("Late", "songs");
  std::string said;
  int lines = 0;
  for (int i = 0; i < 200; ++i) {
    show.goOn();
    if (i == 0) show.permit("2");
    if (i == 100) show.say("well");
    const Value messages = show.live(0)["messages"], last = messages[messages.size() - 1];
    if (last["id"].whole() == lines) continue;
    lines = int(last["id"].whole());
    said += last["text"].text() + ' ';
  }
  for (const char* const greeting : {"hello!", "evening!"}) {
    EXPECT_NE(said.find(greeting), said.npos);
    EXPECT_EQ(said.find(greeting), said.rfind(greeting));
  }
  EXPECT_EQ(said.find("may I speak?"), said.npos) << "he speaks already";
  EXPECT_NE(said.find("yes "), said.npos);
  EXPECT_LT(lines, 100) << "they also listen";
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
    std::int64_t last = 0;
    int letters = 0;
    for (int minute = 0; minute < 60; ++minute) {
      minute % 20 == 15 ? void(radio.leave()) : void(radio.enter(room));
      loop.runUntil(loop.now() + 60);
      radio.catchUp();
      for (const Value& message : radio.show(room)->live(0)["messages"].items()) {
        const std::string text = message["text"].text();
        if (message["id"].whole() <= last) continue;
        last = message["id"].whole();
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
  Radio radio(loop, data.copy().set("answers", parseJson(R"({"listeners": {"told": ["yes"]}})")), "7",
              [this](std::string_view id) { return data["people"][id].copy().set("userId", id); });
  RadioShow& show = *radio.enter("a");
  show.join(Value::map({{"userId", "3"}, {"name", "Cy"}}));
  for (const char* const name : {"Ada", "Bo", "Cy", "Bo", "Ada"}) {
    for (const std::string& line : {'@' + std::string(name) + " are you there?", name + std::string("，你也来了"),
                                    name + std::string("，你和 Ada Bo Cy 认识吗")}) {
      show.say(line);
      show.goOn();
      const Value messages = show.live(0)["messages"], last = messages[messages.size() - 1];
      EXPECT_EQ(last["text"].text() + last["from"]["name"].text(), "yes" + std::string(name)) << line;
    }
  }
}

// Each line, however fast they come, and whether it is said to him by name or not.
TEST_F(RadioTest, aHostReadsOutWhatThePersonWrites) {
  const Value file = readData("local_service/data/radio.json");
  Radio radio(loop, file, "7", [](std::string_view id) { return Value::map({{"userId", id}, {"name", id}}); });
  for (const Value& about : file["shows"].items()) {
    const std::string host = about["host"].text();
    RadioShow& show = *radio.enter(about["roomId"].text());
    const std::string letters[] = {"汤圆我自己煮了，破了三个，还是很甜", "楼下便利店的灯还亮着，我就知道有人在等"};
    show.say('@' + host + ' ' + letters[0]);
    show.say(letters[1]);
    for (const std::string& letter : letters) {
      show.goOn();
      const Value messages = show.live(0)["messages"], last = messages[messages.size() - 1];
      EXPECT_EQ(last["from"]["userId"].text(), host);
      EXPECT_THAT(last["text"].text(), testing::HasSubstr("「" + letter + "」"));
    }
  }
}

TEST_F(RadioTest, aHostHearsWhatIsMeant) {
  const Value file = readData("local_service/data/radio.json");
  Radio radio(loop, file, "7", [](std::string_view id) {
    return Value::map({{"userId", id}, {"name", "N" + std::string(id)}, {"desc", "D"}});
  });
  RadioShow& show = *radio.enter("fm1001");
  const auto answerTo = [&](std::string_view said) {
    show.say(said);
    show.goOn();
    const Value messages = show.live(0)["messages"], last = messages[messages.size() - 1];
    EXPECT_EQ(last["from"]["userId"].text(), "20008") << said;
    return last["text"].text();
  };
  for (const char* const letter :
       {"谢谢", "晚安", "你好", "😊", "我投给了「归途有风」", "好，我去煮面啦，圣诞快乐，大家再见"})
    EXPECT_EQ(answerTo(letter).find("「"), std::string::npos) << letter << " is no letter";
  for (const char* const question :
       {"你说我该不该跟他去另一个城市呢", "不是，我没说要听这个", "你那口小锅里煮的就是汤圆吗",
        "我昨天寄了一封信，今天能念到吗", "今天的节目播到几点结束呀"})
    EXPECT_EQ(answerTo(question).find("「"), std::string::npos) << question << " is for her";
  EXPECT_THAT(answerTo("你是谁"), testing::HasSubstr("N20008。D"));

  EXPECT_THAT(answerTo("能念一封我写的吗：妈，我很好，别担心"), testing::HasSubstr("「妈，我很好，别担心」"));
  EXPECT_THAT(answerTo("写好了：外婆，你在那边冷不冷？"), testing::HasSubstr("「外婆，你在那边冷不冷？」"));
  EXPECT_THAT(answerTo("小北，那把伞我还留着，你什么时候来拿。"), testing::HasSubstr("「小北"));
  EXPECT_THAT(answerTo("小心，外面的路很滑"), testing::Not(testing::HasSubstr("「")));
  EXPECT_THAT(answerTo("昨晚的月亮很圆，你那边看得见吗"), testing::Not(testing::HasSubstr("「")));
  EXPECT_THAT(answerTo("信要怎么寄给你"), testing::HasSubstr("写"));
  answerTo("好的");
  EXPECT_THAT(answerTo("昨晚的月亮很圆，你那边看得见吗"), testing::HasSubstr("「昨晚")) << "she has offered to read it";

  const auto playing = [&] { return answerTo("在放什么歌？"); };
  EXPECT_THAT(playing(), testing::HasSubstr("《"));
  answerTo("可以点歌吗");
  EXPECT_THAT(answerTo("小星星"), testing::HasSubstr("《小星星》")) << "he has asked for the name";
  int paces = 0;
  while (playing().find("《小星星》") == std::string::npos) ASSERT_LT(++paces, 100);

  answerTo("信要怎么寄给你");
  EXPECT_THAT(answerTo("能不能放一首《外婆的收音机》"), testing::Not(testing::HasSubstr("「")))
      << "a wish is no letter";
  EXPECT_THAT(answerTo("现在放的是什么歌呀，真好听"), testing::Not(testing::HasSubstr("「")));
  EXPECT_THAT(answerTo("你自己平时喜欢听什么歌呀"), testing::Not(testing::HasSubstr("「")));

  answerTo("点歌");
  EXPECT_EQ(answerTo("我想想").find("《"), std::string::npos);
  EXPECT_EQ(answerTo("外面下雪了").find("《"), std::string::npos);
  EXPECT_THAT(answerTo("七里香"), testing::HasSubstr("《七里香》")) << "he still waits for it";

  answerTo("点歌");
  for (const char* const said : {"我同事最近老发呆", "我说我在听电台", "昨天路过他家"}) answerTo(said);
  EXPECT_EQ(answerTo("狗还认得").find("《"), std::string::npos) << "nobody thinks of a song any more";

  for (const char* const said :
       {"随便", "都可以呀", "你来选吧", "算了", "周杰伦的歌", "今天下班的时候在地铁上想起了很久没见的朋友"}) {
    answerTo("点歌");
    const std::string answer = answerTo(said);
    EXPECT_EQ(answer.find("《" + std::string(said)), std::string::npos) << answer;
  }
  for (const char* const announced : {"我也想寄信", "我来寄一封信 可以吗"})
    EXPECT_EQ(answerTo(announced).find("「"), std::string::npos) << announced << " comes before the letter";
  for (const char* const said :
       {"不想寄信", "你想寄给谁", "寄一封信要多久", "刚才那封信是谁想寄的", "我想寄点家乡的橘子"})
    EXPECT_EQ(answerTo(said).find("念"), std::string::npos) << said << " announces no letter";
}

TEST_F(RadioTest, aHostKnowsHowAVoteEnded) {
  const Value file = readData("local_service/data/radio.json");
  Radio radio(loop, file, "7", [](std::string_view id) { return Value::map({{"userId", id}, {"name", id}}); });
  RadioShow& show = *radio.enter("fm1001");
  const auto answer = [&show] {
    show.say("投票谁赢了？");
    show.goOn();
    const Value messages = show.live(0)["messages"];
    return messages[messages.size() - 1]["text"].text();
  };
  while (!show.live(0)["vote"]) show.goOn();
  EXPECT_THAT(answer(), testing::Not(testing::HasSubstr("「")));
  while (show.live(0)["vote"]) show.goOn();
  EXPECT_THAT(answer(), testing::HasSubstr("选得最多的是「"));
}

TEST_F(RadioTest, listenersOfTheOwnShowSayWhoTheyAre) {
  Radio radio(loop, readData("local_service/data/radio.json"), "7", [](std::string_view id) {
    return Value::map({{"userId", id}, {"name", "N" + std::string(id)}, {"desc", "D"}});
  });
  RadioShow& show = *radio.create("Late", "songs");
  loop.runUntil(30);
  show.say("你是谁");
  show.goOn();
  const Value messages = show.live(0)["messages"], last = messages[messages.size() - 1];
  EXPECT_EQ(last["text"].text(), "我是" + last["from"]["name"].text() + "。D");
}

// Also when somebody says something else before it comes.
TEST_F(RadioTest, hostsReadTheLetterThatSomebodyAskedFor) {
  Record file = data.copy(), show = data["shows"][0].copy();
  file.set("shows", Value::list({show.set("letters", Value::list({"a letter"})).set("written", 0)}));
  Radio radio(loop, file, "7", [this](std::string_view id) { return data["people"][id].copy().set("userId", id); });
  RadioShow& entered = *radio.enter("a");
  entered.say("念一封信吧");
  entered.say("谢谢");
  std::vector<std::string> said;
  for (int pace = 0; pace < 3; ++pace) entered.goOn();
  for (const Value& message : entered.live(0)["messages"].items()) said.push_back(message["text"].text());
  EXPECT_THAT(said, testing::Contains("a letter"));
}

// He may have had it meanwhile.
TEST_F(RadioTest, onlyWhoWaitsForTheMicrophoneAsksForIt) {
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
    EXPECT_THAT(said, testing::Contains("a song!"));
    EXPECT_EQ(std::ranges::count(said, "may I?"), int(waits));
  }
}

// Who waits for the microphone doesn't say that he would rather listen.
TEST_F(RadioTest, whoIsCalledUpSaysHowThingsStand) {
  const Value file = readData("local_service/data/radio.json"), words = file["answers"]["listeners"];
  Radio radio(loop, file, "7", [](std::string_view id) {
    return Value::map({{"userId", id}, {"name", "N" + std::string(id)}});
  });
  RadioShow& show = *radio.create("Late", "songs");
  loop.runUntil(30);
  for (int call = 0; call < 8; ++call) {
    const int waiting = show.applicants().size();
    show.say("有没有人想上麦讲讲？");
    show.goOn();
    const Value messages = show.live(0)["messages"], last = messages[messages.size() - 1];
    const Value expected = words[show.applicants().size() > waiting ? "calls" : "waits"];
    EXPECT_EQ(std::ranges::count(expected.items(), last["text"]), 1) << last["text"].text();
  }
  EXPECT_GT(show.applicants().size(), 1);

  const std::string next = show.applicants()[0]["name"].text();
  const struct {
    std::string said;
    std::string_view answered;
  } cases[] = {{"真好听，谢谢你。下一位，" + next, "waits"},
               {"下一个问题，" + next + "你喜欢海吗？", "yours"},
               {"下一个环节，" + next + "你喜欢海吗？", "yours"},
               {"下一个问题，有请" + next, "waits"},
               {"下一个，" + next, "waits"},
               {next + "，讲个笑话吧", "waits"},
               {next + "，唱首歌吧", "yours"},
               {next + "，给大家讲个故事", "waits"},
               {"接下来放一首《晴天》", "wish"},
               {"谢谢，下一位", "waits"},
               {"好，下一个故事", "waits"},
               {"有请不打伞", "waits"}};
  for (const auto& [said, answered] : cases) {
    show.say(said);
    show.goOn();
    const Value messages = show.live(0)["messages"], last = messages[messages.size() - 1];
    EXPECT_EQ(last["from"]["name"].text(), next) << said;
    EXPECT_EQ(std::ranges::count(words[answered].items(), last["text"]), 1) << said << ": " << last["text"].text();
  }
  show.say("下一个路口就是我家");
  show.goOn();
  const Value messages = show.live(0)["messages"], last = messages[messages.size() - 1];
  EXPECT_EQ(std::ranges::count(words["waits"].items(), last["text"]), 0) << last["text"].text();
}

// Whoever has the microphone is asked about his story, and who wants it asks for it.
TEST_F(RadioTest, guestsOfTheOwnShowAnswerForThemselves) {
  Radio radio(loop, readData("local_service/data/radio.json"), "7", [](std::string_view id) {
    return Value::map({{"userId", id}, {"name", "N" + std::string(id)}});
  });
  RadioShow& show = *radio.create("Late", "songs");
  loop.runUntil(30);
  const auto answerTo = [&](std::string_view said) {
    show.say(said);
    for (int i = 0; i < 3; ++i) show.goOn();
    return show.live(0)["messages"];
  };
  const int waiting = show.applicants().size();
  answerTo("谁想上来讲个故事？");
  ASSERT_EQ(show.applicants().size(), waiting + 1);
  const std::string teller = show.applicants()[waiting]["userId"].text();
  show.permit(teller);
  for (int i = 0; i < 8; ++i) show.goOn();
  const int first = show.live(0)["messages"].size();
  const std::string goesOn = answerTo("N" + teller + "请讲，我们听着")[first + 1]["text"].text();
  EXPECT_THAT(toJson(readData("local_service/data/radio.json")["stories"][teller]), testing::HasSubstr(goesOn));
  for (const std::string_view said : {"谢谢你的故事", "你讲的是真的吗", "后来呢"}) {
    const int before = show.live(0)["messages"].size();
    EXPECT_EQ(answerTo(said)[before + 1]["from"]["userId"].text(), teller) << said;
  }
  for (int pace = 0; pace < 40; ++pace) show.goOn();
  const std::pair<std::string_view, std::string> thanked[] = {{"讲得真好", teller},
                                                              {"谢谢苏打，麦克风给不打伞", "20006"}};
  for (const auto& [said, who] : thanked) {
    show.say(said);
    show.goOn();
    const Value messages = show.live(0)["messages"];
    EXPECT_EQ(messages[messages.size() - 1]["from"]["userId"].text(), who) << said;
  }
}

// Where the person looks after a show. A mere listener calls nobody up.
TEST_F(RadioTest, wardensCallPeopleUp) {
  const Value file = readData("local_service/data/radio.json");
  Radio radio(loop, file, "7", [](std::string_view id) {
    return Value::map({{"userId", id}, {"name", "N" + std::string(id)}});
  });
  for (const char* const room : {"fm1002", "fm1001"}) {
    RadioShow& show = *radio.enter(room);
    loop.runUntil(loop.now() + 30);
    const int waiting = show.applicants().size();
    show.say(show.role() == RadioShow::Warden ? "N20004，你来讲一个" : "N20003，你来讲一个");
    for (int pace = 0; pace < 3; ++pace) show.goOn();
    EXPECT_EQ(show.applicants().size() > waiting, show.role() == RadioShow::Warden) << room;
  }
}

// Whoever has the microphone already goes on, and whoever waits for it hears that he is the next.
TEST_F(RadioTest, wardensCallWhoeverIsNext) {
  const Value file = readData("local_service/data/radio.json");
  Radio radio(loop, file, "7", [](std::string_view id) {
    return Value::map({{"userId", id}, {"name", "N" + std::string(id)}});
  });
  RadioShow& show = *radio.enter("fm1002");
  const struct {
    std::string_view said, who, answers, answered;
  } cases[] = {{"下一位", "N20007", "listeners", "waits"},
               {"N20007，讲个段子", "N20007", "listeners", "waits"},
               {"欢迎欢迎", "N20005", "host", "yes"},
               {"我写一封给他", "N20005", "host", "mic"},
               {"N20005，你来讲一个", "N20005", "host", "reading"},
               {"你来讲一个吧", "N20005", "host", "reading"},
               {"有请N20005", "N20005", "host", "greeting"},
               {"你们谁想上来讲讲？", "N20005", "host", "calls"}};
  for (const auto& [said, who, answers, answered] : cases) {
    show.say(said);
    show.goOn();
    const Value messages = show.live(0)["messages"], last = messages[messages.size() - 1];
    EXPECT_EQ(last["from"]["name"].text(), who) << said;
    const Value expected = file["answers"][answers][answered];
    EXPECT_EQ(std::ranges::count(expected.items(), last["text"]), 1) << said << ": " << last["text"].text();
  }
}

// Not the host, until he speaks again.
TEST_F(RadioTest, whoeverTellsSomethingHearsWhatIsSaidToIt) {
  const Value file = readData("local_service/data/radio.json");
  Radio radio(loop, file, "7", [](std::string_view id) {
    return Value::map({{"userId", id}, {"name", "N" + std::string(id)}});
  });
  RadioShow& show = *radio.enter("fm1002");
  const auto answerer = [&show](std::string_view said) {
    show.say(said);
    show.goOn();
    const Value messages = show.live(0)["messages"];
    return messages[messages.size() - 1]["from"]["userId"].text();
  };
  const std::string host = "20005", teller = show.applicants()[0]["userId"].text();
  EXPECT_EQ(answerer("讲得真好听"), host);
  show.permit(teller);
  while (show.live(0)["messages"][show.live(0)["messages"].size() - 1]["from"]["userId"].text() != teller) show.goOn();
  EXPECT_EQ(answerer("讲得真好听"), teller);
  EXPECT_EQ(answerer("今天下雨吗"), host);
  EXPECT_EQ(answerer("谢谢"), host);
}

// Each once in an evening; then the host hears what people say to anything.
TEST_F(RadioTest, guestsRemarkOnWhatTheHostTalksAbout) {
  Record file = data.copy();
  file.set("own", data["own"].copy().set("remarks", parseJson(R"({"cat dog": ["miau", "wow"]})")))
      .set("answers", parseJson(R"({"listeners": {"told": ["yes"]}})"));
  Radio radio(loop, file, "7", [this](std::string_view id) { return data["people"][id].copy().set("userId", id); });
  RadioShow& show = *radio.create("Late", "songs");
  loop.runUntil(30);
  std::vector<std::string> said;
  for (const char* const line : {"my cat", "my dog", "my cat", "my bird"}) {
    show.say(line);
    show.goOn();
    const Value messages = show.live(0)["messages"];
    said.push_back(messages[messages.size() - 1]["text"].text());
  }
  EXPECT_THAT(said, testing::ElementsAre("miau", "wow", "yes", "yes"));
}

TEST_F(RadioTest, peopleComfortAndTellOfThemselves) {
  const Value file = readData("local_service/data/radio.json");
  Radio radio(
      loop, file, "7",
      [](std::string_view id) {
        return Value::map({{"userId", id}, {"name", "N" + std::string(id)}});
      },
      0,
      [](std::string_view id, std::string_view asked) {
        return asked == "你家猫叫什么" ? "猫" + std::string(id) : "";
      });
  const auto answerIn = [](RadioShow& show, std::string_view said) {
    show.say(said);
    show.goOn();
    const Value messages = show.live(0)["messages"];
    return messages[messages.size() - 1];
  };
  RadioShow& show = *radio.create("Late", "");
  loop.runUntil(30);
  const Value comfort = answerIn(show, "我外婆去世了，没见到最后一面"), cat = answerIn(show, "你家猫叫什么");
  EXPECT_EQ(std::ranges::count(file["answers"]["listeners"]["sad"].items(), comfort["text"]), 1);
  EXPECT_EQ(cat["text"].text(), "猫" + cat["from"]["userId"].text());
  EXPECT_EQ(answerIn(*radio.enter("fm1001"), "你家猫叫什么")["text"].text(), "猫20008") << "and so does the host";
}

TEST_F(RadioTest, nobodyAnswersForWhoeverIsntThere) {
  const Value file = readData("local_service/data/radio.json"), absent = file["answers"]["listeners"]["absent"];
  Radio radio(loop, file, "7", [](std::string_view id) {
    return Value::map({{"userId", id}, {"name", "N" + std::string(id)}});
  });
  RadioShow& show = *radio.enter("fm1002");
  ASSERT_FALSE(show.has("20003"));
  const std::pair<const char*, bool> lines[] = {{"有请N20003", true},
                                                {"N20003在吗", true},
                                                {"@N20003 你在听吗", true},
                                                {"N20003的画真好看", true},
                                                {"N20003，谢谢你陪我走了那么远的路，你还好吗", false},
                                                {"写给N20003：我很好", false}};
  for (const auto& [said, isCall] : lines) {
    show.say(said);
    show.goOn();
    const Value messages = show.live(0)["messages"];
    const std::string answer = replaced(messages[messages.size() - 1]["text"].text(), "N20003", "%");
    EXPECT_EQ(std::ranges::count(absent.items(), Value(answer)) > 0, isCall) << said << ": " << answer;
  }
}

TEST_F(RadioTest, guestsPraiseNobodyWhoHasSaidNothing) {
  const Value file = readData("local_service/data/radio.json");
  Radio radio(loop, file, "7", [](std::string_view id) {
    return Value::map({{"userId", id}, {"name", "N" + std::string(id)}});
  });
  RadioShow& show = *radio.create("晚安台", "");
  const auto chats = [&](int paces) {
    int lines = 0;
    for (int last = 0; paces-- > 0;) {
      show.goOn();
      const Value messages = show.live(0)["messages"], line = messages[messages.size() - 1];
      const int id = int(line["id"].whole());
      lines += std::exchange(last, id) != id && std::ranges::count(file["chatter"].items(), line["text"]) > 0;
    }
    return lines;
  };
  EXPECT_EQ(chats(60), 0);
  show.say("大家好，今天说说小时候");
  EXPECT_GT(chats(10), 0);
}

TEST_F(RadioTest, nobodyIsTouchedWhereNothingIsReadOut) {
  const Value file = readData("local_service/data/radio.json");
  const auto isTouched = [&file](const Value& line) { return std::ranges::count(file["touched"].items(), line) > 0; };
  for (const bool isOwn : {true, false}) {
    Radio radio(loop, file, "7", [](std::string_view id) {
      return Value::map({{"userId", id}, {"name", "N" + std::string(id)}});
    });
    RadioShow& show = isOwn ? *radio.create("晚安台", "") : *radio.enter("fm1001");
    int touched = 0;
    for (int pace = 0; pace < 400; ++pace) {
      show.goOn();
      const Value messages = show.live(0)["messages"];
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
  show.join(Value::map({{"userId", "7"}, {"name", "Me"}}));
  for (int pace = 0; pace < 60; ++pace) {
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
  EXPECT_THAT(told, testing::ElementsAre("once", "there was"));
  EXPECT_THAT(ids(show.live(0)["speakers"]), testing::ElementsAre("7"));
  EXPECT_THAT(ids(show.applicants()), testing::Not(testing::Contains("3"))) << "he has told it";
}

TEST_F(RadioTest, whoIsCalledInTheMiddleOfHisStoryGoesOn) {
  Radio radio(loop, data.copy().set("answers", parseJson(R"({"listeners": {"greeting": ["hi"]}})")), "7",
              [this](std::string_view id) { return data["people"][id].copy().set("userId", id); });
  RadioShow& show = *radio.create("Late", "songs");
  loop.runUntil(10);
  ASSERT_TRUE(show.permit("3"));
  std::vector<std::string> told;
  for (int call = 0; call < 2; ++call) {
    show.say("Cy，讲讲你的故事吧");
    show.goOn();
    const Value messages = show.live(0)["messages"];
    told.push_back(messages[messages.size() - 1]["text"].text());
  }
  EXPECT_THAT(told, testing::ElementsAre("once", "there was"));
}

TEST_F(RadioTest, whoAsksForTheMicrophoneHasSomethingToTell) {
  const Value file = readData("local_service/data/radio.json");
  const auto check = [&file](const Value& people) {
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
  const int heardBy = show.heardBy();
  const auto heardByMore = [&] { return show.heardBy() - heardBy; };
  EXPECT_EQ(show.permit("3")["name"].text(), "Cy");
  EXPECT_EQ(heardByMore(), -1) << "who speaks doesn't listen";
  EXPECT_FALSE(show.permit("9"));
  EXPECT_THAT(ids(show.live(0)["speakers"]), testing::ElementsAre("7", "3"));
  EXPECT_EQ(show.card("3")["leftButton"]["type"], Value("3"));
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
  EXPECT_THAT(ids(show.live(0)["listeners"]), testing::ElementsAre("2")) << "who was sent away doesn't come back";
  EXPECT_TRUE(show.applicants().empty() || ids(show.applicants()) == std::vector<std::string>{"2"});
  EXPECT_EQ(radio.leave()["audienceCount"].whole(), 2) << "all who have listened";
}

// Also when some of them leave it for the person's own one, where each evening others come and say something else.
TEST_F(RadioTest, nobodyListensToTwoShowsOrSaysTheSameThere) {
  const Value file = readData("local_service/data/radio.json");
  Radio radio(loop, file, "7", [](std::string_view id) { return Value::map({{"userId", id}, {"name", id}}); });
  std::set<std::string> hosted;  // who came to the own shows, and what they said
  for (const char* const room : {"fm1001", "", "fm1002", ""}) {
    const RadioShow* const visited = *room ? radio.enter(room) : radio.create("Late", "songs");
    loop.runUntil(loop.now() + 240);
    radio.catchUp();
    std::vector<std::string> people, said;
    for (const Value& station : radio.stations().items()) {
      if (!station["roomId"]) continue;
      const RadioShow& show = *radio.show(station["roomId"].text());
      const Value live = show.live(0);
      for (const std::string& id : ids(joined(live["speakers"], live["listeners"]))) people.push_back(id);
      for (const Value& message : live["messages"].items()) said.push_back(message["text"].text());
      if (&show != visited || *room) continue;
      for (const std::string& id : ids(live["listeners"])) EXPECT_TRUE(hosted.insert(id).second) << id;
      for (const Value& message : live["messages"].items()) EXPECT_TRUE(hosted.insert(message["text"].text()).second);
    }
    EXPECT_GT(people.size(), 8u);
    EXPECT_EQ(std::set<std::string>(people.begin(), people.end()).size(), people.size()) << room;
    EXPECT_EQ(std::set<std::string>(said.begin(), said.end()).size(), said.size()) << room;
  }
  EXPECT_GT(hosted.size(), 30u);
}

}  // namespace
}  // namespace kx::service
