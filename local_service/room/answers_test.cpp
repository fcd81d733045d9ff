#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "local_service/games/SeatedGame.h"
#include "local_service/readData.h"
#include "local_service/room/Room.h"
#include "local_service/room/ScriptedRoom.h"
#include "local_service/room/Voices.h"
#include "platform/values/Json.h"

namespace kx::service {
namespace {

TEST_F(ScriptedRoom, answersWhenCalled) {
  Room& room = visit("1001");
  const auto whoAnswers = [this](const Value& line) {
    const std::string words = toJson(readData(ServiceSettings().data + "/small_talk.json")["answers"]);
    visitor.received.clear();
    visitor.send("msg", Value::map({{"type", "0"}}).merge(line));
    visitor.wait(2);
    for (const Value& packet : visitor.received) {
      if (packet["_"].text() == "msg" && words.find('"' + packet["text"].text() + '"') != words.npos)
        return packet["kanuid"].text();
    }
    return std::string();
  };
  for (const Value& user : Value(room.people()).items()) {
    const std::string id = user["kanuid"].text();
    if (id == "10001") continue;
    EXPECT_EQ(whoAnswers(Value::map({{"text", user["name"].text() + "，你是不是刚下班"}})), id);
    EXPECT_EQ(whoAnswers(Value::map({{"text", "累吗"}})), id) << "who goes on listening";
    EXPECT_EQ(whoAnswers(Value::map({{"text", "你的奶茶是什么味的"}, {"markedKanuid", id}})), id);
  }
  EXPECT_EQ(whoAnswers(Value::map({{"text", "师父今天教我什么"}})), "2");
}

// Who is congratulated without a name says thanks himself, and whoever knows it says who has won.
TEST_F(ScriptedRoom, knowsWhoIsMeant) {
  visit("1008");
  const auto answers = [this](const char* said, std::string* by = nullptr) {
    visitor.received.clear();
    visitor.send("msg", Value::map({{"type", "0"}, {"text", said}}));
    visitor.wait(1.6);
    for (const Value& packet : visitor.received) {
      if (by && packet["_"].text() == "msg") *by = packet["name"].text();
    }
    return heard();
  };
  EXPECT_THAT(answers("谁赢了"), testing::HasSubstr("分不出来"));
  visitor.wait(83);
  std::string thankful;
  const std::string result = answers("刚才谁赢了");
  answers("恭喜恭喜", &thankful);
  EXPECT_THAT(result, testing::HasSubstr(thankful)) << result;
  const Room& room = visit("1002");
  visitor.wait(12);
  std::string newcomer;
  answers("欢迎欢迎", &newcomer);
  EXPECT_EQ(newcomer, room.people()[room.people().size() - 1]["name"].text());
  const std::string thanks = toJson(readData(ServiceSettings().data + "/small_talk.json")["answers"]["thanks"]);
  EXPECT_EQ(thanks.find(answers("谢谢老郑来捧场").substr(0, 6)), thanks.npos) << "he isn't there";
  for (const char* said : {"谢谢，橙子真甜", "谢谢大家的欢迎"})
    EXPECT_NE(thanks.find(answers(said).substr(0, 6)), thanks.npos) << said;
}

TEST_F(ScriptedRoom, answersForNobodyElse) {
  visit("1011");
  visitor.wait(3);
  EXPECT_THAT(answer("谢谢主持人"), testing::StartsWith("大熊："));
  EXPECT_THAT(answer("鱼你好呀"), testing::StartsWith("一只会唱歌的鱼："));
  for (const char* said : {"知夏在干嘛", "知夏多大了", "想听知夏唱一首"})
    EXPECT_THAT(answer(said), testing::HasSubstr("：知夏")) << "who isn't there";
  visitor.ask("v1/vgift/service/sendGift", Value::map({{"gift_id", "304"}, {"num", 1}, {"remote_id", "5"}}));
  visitor.wait(3);
  EXPECT_THAT(answer("你声音真好听"), testing::StartsWith("南乔："));
  visit("1009");
  visitor.wait(3);
  EXPECT_THAT(answer("北川，一只会唱歌的鱼去哪了"), testing::StartsWith("北川：一只会唱歌的鱼"))
      << "no wish for a song";
  const std::string goodNight = toJson(readData(ServiceSettings().data + "/small_talk.json")["answers"]["goodNight"]);
  const std::string reply = answer("老郑让我跟大家说晚安");
  EXPECT_EQ(goodNight.find(reply.substr(reply.find("：") + std::string_view("：").size())), goodNight.npos) << reply;
}

TEST_F(ScriptedRoom, isThankedForASeatByWhoeverGetsIt) {
  visit("1001");
  visitor.wait(10);
  EXPECT_THAT(answer("阿远你好"), testing::StartsWith("阿远："));
  visitor.ask("v2/wolf/mic/apply");
  visitor.wait(3);
  EXPECT_THAT(answer("谢谢让我上来"), testing::StartsWith("知夏：")) << "who hosts";
}

TEST_F(ScriptedRoom, knowsThatOneOfSeveralMaskedPeopleIsThere) {
  visit("1014");
  visitor.wait(3);
  for (const char* said : {"神秘人，什么菜呀", "神秘人在吗"})
    EXPECT_THAT(answer(said),
                testing::AllOf(testing::StartsWith("神秘人："), testing::Not(testing::HasSubstr("：神秘人"))));
}

TEST_F(ScriptedRoom, knowsWhatItHasJustBeenGiven) {
  visit("1001");
  visitor.wait(3);
  visitor.ask("v1/vgift/service/sendGift", Value::map({{"gift_id", "304"}, {"num", 1}, {"remote_id", "4"}}));
  visitor.wait(3);
  const std::string thanks = toJson(readData(ServiceSettings().data + "/small_talk.json")["answers"]["present"]);
  for (const char* said : {"喜欢吗", "小满，你收到我的礼物了吗", "这是给你的圣诞礼物"}) {
    const std::string reply = answer(said);
    ASSERT_THAT(reply, testing::StartsWith("小满：")) << said;
    EXPECT_THAT(thanks, testing::HasSubstr(reply.substr(std::string_view("小满：").size()))) << said;
  }
  EXPECT_THAT(thanks, testing::Not(testing::HasSubstr(answer("阿远喜欢吗").substr(std::string_view("阿远：").size()))));
}

TEST_F(ScriptedRoom, hearsNoThanksFromWhoeverHasLostTheLine) {
  Room& room = visit("1017");
  std::string seller;
  for (int seconds = 0; seconds < 200 && !room.seats().isKeptFor(seller); ++seconds) {
    visitor.wait(1);
    seller = room.seats().at({room.seats().gameFlag(), 1})["kanuid"].text();
  }
  ASSERT_TRUE(room.seats().isKeptFor(seller));
  visitor.received.clear();
  const Value gift = Value::map({{"gift_id", "304"}, {"num", 1}, {"remote_id", seller}});
  EXPECT_EQ(visitor.ask("v1/vgift/service/sendGift", gift)["ec"], 0);
  visitor.wait(3);
  for (const Value& packet : visitor.received)
    EXPECT_FALSE(packet["_"].text() == "msg" && sameId(packet["kanuid"], seller)) << packet["text"].text();
}

TEST_F(ScriptedRoom, hearsGivenNames) {
  visit("1010");
  visitor.wait(64);
  EXPECT_THAT(answer("小鱼，你多大了"), testing::StartsWith("宋小鱼："));
  EXPECT_THAT(answer("鱼，你多大了"), testing::StartsWith("一只会唱歌的鱼："));
  EXPECT_THAT(answer("小哥哥好，你多大了"), testing::StartsWith("老陈："));
  EXPECT_THAT(answer("谢谢小鱼的气球"), testing::StartsWith("宋小鱼："));
  for (const char* line : {"今天好累", "厦门好远", "我去过鼓浪屿", "你喜欢什么颜色"})
    EXPECT_THAT(answer(line), testing::HasSubstr("宋小鱼：")) << line;
}

TEST_F(ScriptedRoom, praisesWhoeverIsSeenAndHeard) {
  visit("1012");
  visitor.wait(3);
  EXPECT_THAT(answer("小姐姐好漂亮"), testing::StartsWith("小满：")) << "on whom all look";
  EXPECT_THAT(answer("这位女嘉宾真漂亮"), testing::StartsWith("小满："));
  EXPECT_THAT(answer("小满真幸福"), testing::Not(testing::HasSubstr("替你高兴")));
  EXPECT_THAT(answer("帅哥多大了"), testing::StartsWith("阿远：22岁"));
  visitor.wait(30);
  answer("一只会唱歌的鱼，唱首歌吧");
  visitor.wait(8);
  EXPECT_THAT(answer("小哥哥唱得真好"), testing::HasSubstr("一只会唱歌的鱼："));
}

TEST_F(ScriptedRoom, staysToTalkOn) {
  const Room& room = visit("1001");  // 一只会唱歌的鱼 leaves after 62 seconds
  visitor.wait(58);
  EXPECT_THAT(answer("鱼，原来你在这里"), testing::StartsWith("一只会唱歌的鱼："));
  visitor.wait(12);
  EXPECT_TRUE(room.find("7"));
  visitor.wait(20);
  EXPECT_FALSE(room.find("7"));
  for (const char* line : {"知夏，会唱歌的鱼走了吗", "鱼鱼走了吗"})
    EXPECT_THAT(answer(line), testing::HasSubstr("：一只会唱歌的鱼")) << line;
}

// Whoever says goodbye goes then, however much the person talks with him.
TEST_F(ScriptedRoom, hearsGoodbyeLast) {
  constexpr double Soon = 10;
  const Value words = readData(ServiceSettings().data + "/small_talk.json");
  const std::string farewells = toJson(words["going"]) + toJson(words["going_at_night"]);
  const std::string passersby = toJson(words["passersby"]);
  for (const int pause : {4, 13}) {
    Visitor visitor(true);
    const Room& room = visitor.visit("1001");
    std::map<std::string, double> left;
    for (int second = 0; second < 2400; ++second) {
      const auto users = room.people().items();
      const auto guest = std::ranges::find_if(users, [&](const Value& user) {
        return passersby.find('"' + user["kanuid"].text() + '"') != passersby.npos;
      });
      const std::string call = guest == users.end() ? "" : (*guest)["name"].text() + "，";
      visitor.received.clear();
      if (second % pause == 0) visitor.send("msg", Value::map({{"type", "0"}, {"text", call + "今天过得怎么样"}}));
      visitor.wait(1);
      for (const Value& packet : visitor.received) {
        const std::string id = packet["kanuid"].text();
        if (packet["_"].text() != "msg" || id == "10001") continue;
        EXPECT_FALSE(left.contains(id) && visitor.loop.now() - left[id] < Soon) << packet["text"].text();
        if (farewells.find('"' + packet["text"].text() + '"') != farewells.npos) left[id] = visitor.loop.now();
      }
      for (const auto& [user, when] : left)
        EXPECT_FALSE(visitor.loop.now() - when > Soon && room.find(user)) << user << " has said goodbye";
    }
    EXPECT_GT(left.size(), 3u);
  }
}

// Also when somebody with a part in the room's script has said something since.
TEST_F(ScriptedRoom, doesntJokeWithWhoeverIsSad) {
  const std::string smallTalk = toJson(readData(ServiceSettings().data + "/small_talk.json")["themes"]);
  for (const char* id : {"1001", "1002", "1017", "1018"}) {
    visit(id);
    for (int time = 0; time < 30; ++time) {
      visitor.wait(40);
      answer("今天好难过");
      visitor.received.clear();
      visitor.wait(30);
      for (const Value& packet : visitor.received) {
        if (packet["_"].text() != "msg") continue;
        EXPECT_EQ(smallTalk.find('"' + packet["text"].text() + '"'), smallTalk.npos) << packet["text"].text();
      }
    }
  }
}

TEST_F(ScriptedRoom, singsWhatOneWishesFor) {
  visit("1001");
  Lifetime life;
  double loudest = 0;
  visitor.service.onVoices(life, [&](const std::vector<Voice>& voices) {
    for (const Voice& voice : voices) loudest = std::max(loudest, voice.volume);
  });
  visitor.wait(60);
  loudest = 0;
  visitor.send("msg", Value::map({{"type", "0"}, {"text", "想听一首老歌"}}));
  visitor.wait(6);
  EXPECT_GT(loudest, 0);
}

TEST_F(ScriptedRoom, answersOnlookersToo) {
  visit("1104");
  heard();
  visitor.ask("v2/wolf/game/sendBarrage", Value::map({{"text", "有人在吗"}}));
  visitor.wait(2);
  const std::string words = heard();
  EXPECT_GT(std::ranges::count(words, '\n'), 1) << words;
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
  EXPECT_THAT(answersTo("就是包子"), forbids);
  EXPECT_THAT(answersTo("5号说的是饺子吧"), testing::Not(forbids)) << "nobody tells that it is the other word";
  EXPECT_THAT(answersTo("5号是卧底"), testing::Not(forbids));
  while (!room.game->facts("10001").has("winner") && visitor.loop.now() < 3000) visitor.wait(1);
  ASSERT_TRUE(room.game->facts("10001").has("winner"));
  EXPECT_THAT(answersTo("就是包子"), testing::Not(forbids)) << "all know the words then";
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

}  // namespace
}  // namespace kx::service
