/*
 * Speaks lines to the guests of several rooms and checks who answers and in what sense. A test
 * enters a room through the fixture's Visitor, often takes the host's seat, lets time pass with
 * wait and then talks through answerTo. An answer begins with the speaker's name and "：", so who
 * speaks is checked apart from what he says. Where several phrases would do, the text is looked up
 * in small_talk.json. Lines of one test belong to one conversation, so moving them can change the
 * expected answers.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <string>

#include "local_service/Visitor.h"
#include "local_service/games/matchmaking/matchmaking.h"
#include "local_service/readData.h"
#include "local_service/room/Room.h"

namespace kx::service {
namespace {

using testing::HasSubstr;
using testing::StartsWith;

// GoogleTest builds a new fixture for each test, so nobody counts as introduced because of an
// earlier one.
struct StageTalk : testing::Test {
  std::string answerTo(const char* line) { return visitor.answerTo(line); }
  Visitor visitor{true};
};

// The rows build on each other: "下一位" names nobody and brings 小满 because 阿远 and 南乔 have had their
// turn, and at the last row nobody is left, so 老陈, who spoke last, answers for all.
TEST_F(StageTalk, introducesOneGuestAfterAnotherToTheHost) {
  Room& room = visitor.visit("1123");
  room.sit("10001", {SeatPlace::Host, 0});
  visitor.wait(3);
  const struct {
    const char *line, *guest, *words;
  } calls[] = {{"阿远先来，介绍一下自己吧", "阿远", "22岁"},
               {"谢谢阿远，接下来南乔", "南乔", "上海"},
               {"下一位", "小满", "苏州"},
               {"老陈你呢", "老陈", "靠谱"},
               {"还有谁没说？有请下一位", "老陈", "我们"}};
  for (const auto& [line, guest, words] : calls) {
    const std::string answer = answerTo(line);
    EXPECT_THAT(answer, testing::AllOf(StartsWith(guest), HasSubstr(words))) << line;
    EXPECT_THAT(answer, testing::Not(HasSubstr("%"))) << line;
  }
  // The name itself contains 唱歌, so words inside a guest's name mustn't count as a wish for a
  // song.
  room.stand("6");
  room.sit("7", {room.seats().gameFlag(), 4});
  EXPECT_THAT(answerTo("一只会唱歌的鱼，到你了"), HasSubstr("厦门")) << "his name wants no song";
}

// The number spoken isn't always that of the seat: in room 1112 "3号" means seat 4 and "2号" seat 3,
// while in 1123 "4号" is seat 4. The numeral 二 counts like the digit.
TEST_F(StageTalk, callsWhoeverSitsOnANumber) {
  const struct {
    const char *id, *line;
    int seat;
  } calls[] = {{"1123", "请4号嘉宾介绍一下自己", 4}, {"1123", "那二号呢", 2},        {"1123", "2号女生喜欢听歌吗", 2},
               {"1112", "3号也说两句", 4},           {"1112", "接下来请2号介绍", 3}, {"1123", "4号先来", 4}};
  for (const auto& [id, line, seat] : calls) {
    Room& room = visitor.visit(id);
    const std::string guest = room.seats().at({room.seats().gameFlag(), seat})["name"].text();
    EXPECT_THAT(answerTo(line), StartsWith(guest + "：")) << line;
  }
}

TEST_F(StageTalk, knowsThatAnAuctionHasOneGuest) {
  Room& room = visitor.visit("1117");
  room.sit("10001", {SeatPlace::Host, 0});
  visitor.wait(3);
  const Value words = readData(ServiceSettings().data + "/small_talk.json")["on_stage"];
  const auto expect = [&](const char* line, const Value& answers) {
    // An empty text has to fail by itself, since find would report it at position 0 of whatever
    // JSON it searches.
    const std::string answer = answerTo(line), text = split(answer + "：", "：")[1];
    EXPECT_TRUE(!text.empty() && toJson(answers).find(text) != std::string::npos) << line << ": " << answer;
  };
  // This uses up the only introduction. After it "下一位" finds nobody new, and asking again gets a
  // line for those already introduced.
  answerTo("介绍一下自己吧");
  expect("下一位", words["led"]);
  expect("再介绍一下自己吧", words["introduced"]);
}

// Each line names 阿远, but a name alone mustn't set off his introduction. The later rows also hold
// words like 选 or 喜欢什么样的 inside plain remarks, which have to be answered as something he was told.
TEST_F(StageTalk, introducesNobodyWhoIsAskedForSomethingElse) {
  Room& room = visitor.visit("1123");
  room.sit("10001", {SeatPlace::Host, 0});
  visitor.wait(3);
  const Value words = readData(ServiceSettings().data + "/small_talk.json");
  const struct {
    const char* line;
    Value answers;
  } calls[] = {{"阿远你先说说喜欢什么样的女生", words["on_stage"]["seeks"]},
               {"阿远你也来唱一首吧", words["answers"]["sings"]},
               {"接下来是心动环节，阿远", words["on_stage"]["led"]},
               {"阿远，见到你很高兴", words["answers"]["told"]},
               {"阿远，最后一束花我妈妈买走了", words["answers"]["told"]},
               {"阿远，又选到你了，缘分", words["answers"]["told"]},
               {"阿远，他问我喜欢什么样的", words["answers"]["told"]}};
  for (const auto& [line, answers] : calls) {
    const std::string answer = answerTo(line);
    // It must be an ASSERT, since the next line cuts the name off by its length, in UTF-8 nine
    // bytes for these three characters, and substr throws if the answer is shorter.
    ASSERT_THAT(answer, StartsWith("阿远：")) << line;
    EXPECT_THAT(toJson(answers), HasSubstr(answer.substr(std::string("阿远：").size()))) << line;
  }
}

TEST_F(StageTalk, asksForTheSeatThatTheHostOffers) {
  Room& room = visitor.visit("1123");
  room.sit("10001", {SeatPlace::Host, 0});
  EXPECT_THAT(answerTo("一只会唱歌的鱼，上来坐吧"), StartsWith("一只会唱歌的鱼："));
  EXPECT_EQ(room.queue().first()["name"].text(), "一只会唱歌的鱼");
  EXPECT_THAT(answerTo("小满上来聊天呀"), testing::AnyOf("小满：坐好啦", "小满：我在呢"));
  // 下一位 alone would call up the next guest; with a name and 上来吧 it is the offer of a seat, so 57
  // has to be in the queue.
  answerTo("下一位 柚子上来吧");
  EXPECT_TRUE(room.queue().find("57"));
  Visitor another(true);
  Room& home = another.visit("1002");
  home.sit("10001", {SeatPlace::Host, 0});
  EXPECT_THAT(another.answerTo("有没有人想上来坐"), StartsWith("小满："));
  EXPECT_TRUE(home.queue().find("4")) << "also where people just talk";
}

TEST_F(StageTalk, comesBeforeAnyNewcomer) {
  Room& room = visitor.visit("1112");
  const SeatPlace center{room.seats().gameFlag(), 1};
  room.sit("10001", {SeatPlace::Host, 0});
  EXPECT_THAT(answerTo("小满你来坐中间"), StartsWith("小满："));
  // The wish for the middle seat has to outlast this wait: only afterwards does the seat become
  // free, and 小满 must be the one who gets it.
  visitor.wait(33);
  room.stand(room.seats().at(center)["kanuid"].text());
  visitor.wait(3);
  EXPECT_EQ(room.seats().at(center)["name"].text(), "小满");
}

TEST_F(StageTalk, tellsHowFarAChoiceIs) {
  Room& room = visitor.visit("1123");
  room.sit("10001", {SeatPlace::Host, 0});
  matchmaking::step(room, 1);
  matchmaking::warm(room, room.find("3"), "4", 520);
  matchmaking::step(room, 4);
  // Nothing is accepted yet, so only the speaker is checked; after accept below, her answer has to
  // name 阿远.
  EXPECT_THAT(answerTo("你选谁？"), StartsWith("小满："));
  matchmaking::accept(room, "4", "3");
  EXPECT_THAT(answerTo("小满，想好了吗"), HasSubstr("阿远"));
  EXPECT_THAT(answerTo("恭喜恭喜"), testing::AllOf(StartsWith("小满："), HasSubstr("谢谢")));
  const std::string impressions =
      toJson(readData(ServiceSettings().data + "/small_talk.json")["on_stage"]["impressed"]);
  // Two guests are named here: the first is asked, the second is whom she is asked about.
  const std::string answer = answerTo("小满，你觉得阿远怎么样");
  ASSERT_THAT(answer, StartsWith("小满："));
  EXPECT_THAT(impressions, HasSubstr(answer.substr(std::string("小满：").size())));
}

TEST_F(StageTalk, asksWhoeverIsMeant) {
  Room& room = visitor.visit("1123");
  visitor.wait(3);
  // Nobody is named, so the sex that is asked for decides: 男生 brings a woman to answer, 女生 one of
  // the men.
  EXPECT_THAT(answerTo("你喜欢什么样的男生"), StartsWith("小满："));
  EXPECT_THAT(answerTo("你喜欢什么样的女生"), testing::AnyOf(StartsWith("阿远："), StartsWith("老陈：")));
  // Here the name is that of the one talked about, who shouldn't judge herself.
  EXPECT_THAT(answerTo("大家觉得小满怎么样"), testing::Not(StartsWith("小满")));
  const Value reasons = readData(ServiceSettings().data + "/small_talk.json")["on_stage"]["why"];
  const std::string answer = answerTo("阿远，你为什么选我");
  ASSERT_THAT(answer, StartsWith("阿远："));
  EXPECT_THAT(toJson(reasons), testing::Not(HasSubstr(answer.substr(std::string("阿远：").size())))) << "he hasn't";
  room.unite(room.find("3"), room.find("4"));
  EXPECT_THAT(answerTo("恭喜你们！"), testing::AnyOf(StartsWith("阿远："), StartsWith("小满：")));
}

TEST_F(StageTalk, leavesNoQuestionBehind) {
  visitor.visit("1001");
  visitor.wait(55);
  EXPECT_THAT(answerTo("南乔，你在哪个城市"), HasSubstr("上海"));
  visitor.wait(30);
  EXPECT_FALSE(visitor.service.room("1001")->find("5")) << "and goes then";
}

TEST_F(StageTalk, knowsHowTheShowGoes) {
  visitor.visit("1012");
  EXPECT_THAT(answerTo("怎么亮灯呀"), HasSubstr("亮灯的人里选一位"));
  EXPECT_THAT(answerTo("哪位是主持人"), HasSubstr("苏苏"));
  EXPECT_THAT(answerTo("中间那个位置能去吗"), HasSubstr("空出来就能申请"));
  // From here on the answers depend on how far the show has run: in this room 小屋 is expected after
  // 8 + 38 = 46, in 1011 "还没走" after 98 and "下台" after 98 + 14 = 112.
  visitor.wait(8);
  EXPECT_THAT(answerTo("老陈，谁亮灯了"), HasSubstr("我、"));
  visitor.wait(38);
  EXPECT_THAT(answerTo("他们去哪了？"), HasSubstr("小屋"));
  visitor.visit("1011");
  visitor.wait(98);
  EXPECT_THAT(answerTo("他们去哪了？"), HasSubstr("还没走"));
  visitor.wait(14);
  EXPECT_THAT(answerTo("他们去哪了？"), HasSubstr("下台"));
  visitor.visit("1112").sit("10001", {SeatPlace::Host, 0});
  EXPECT_THAT(answerTo("怎么开麦"), HasSubstr("点下面的麦克风")) << "a host has a seat";
}

}  // namespace
}  // namespace kx::service
