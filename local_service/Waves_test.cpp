/*
 * Drives a GameService through its request paths and checks the posts, comments, meteors, names
 * and tasks in its replies. Each test gets a fresh fixture with its own loop and service, so what
 * one test writes does not reach the next. A request goes through ask, which keeps the reply's
 * error code in the fixture and hands back its data; the feed, post and list helpers are built on
 * it. Since each request replaces the code, a test must read it before asking for anything else.
 * Tests that depend on time move the loop forward with runUntil.
 */
#include "local_service/Waves.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <set>
#include <string>
#include <vector>

#include "local_service/GameService.h"
#include "platform/time/Loop.h"

namespace kx::service {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::Not;

struct WavesTest : testing::Test {
  // Returns the data of a refused request too, because some refusals carry a text there that a
  // test wants to read.
  Value ask(std::string_view path, const Value& fields) {
    const Value reply = service.answer("v4/nimbus/" + std::string(path), fields);
    code = static_cast<int>(reply["errcode"].whole());
    return reply["data"];
  }
  // Keeps the order of the rows, so that a test can check which post stands first.
  std::vector<std::string> ids(const Value& rows) const {
    std::vector<std::string> all;
    for (const Value& row : rows.items()) all.push_back(row["source"]["feedid"].text());
    return all;
  }
  std::vector<std::string> wavesOf(std::string_view user) {
    return ids(ask("user/feedlists", {Value::map({{"userId", user}, {"index", 0}, {"count", 20}})})["feeds"]["feeds"]);
  }
  Value post(std::string_view id) { return ask("feed/profile", Value::map({{"feedid", id}})); }
  // The name picks the list, and first travels as topFeedId: a post id given there is expected at
  // the head of the list.
  Value feed(std::string_view name, std::string_view first = "") {
    return ask("feed/" + std::string(name), Value::map({{"index", "0"}, {"count", "20"}, {"topFeedId", first}}));
  }

  // The loop stands before the service because members are built in the order of their declaration
  // and the service takes the loop when it is built.
  Loop loop;
  GameService service{loop, {.crowd = false}};
  int code = 0;
};

// Every row leads to what it shows, and to whoever wrote it.
TEST_F(WavesTest, knowsEveryPostAndItsWriter) {
  for (const std::string_view name : {"recommend", "newest"}) {
    for (const Value& row : feed(name)["lists"].items()) {
      const Value source = row["source"];
      if (!source.has("createTime")) continue;  // an announcement
      EXPECT_EQ(post(source["feedid"].text())["content"].text(), source["content"].text());
      // A name reaches the reader by two ways, inside the row and through the profile, and both
      // must agree.
      const Value writer = ask("user/profile", Value::map({{"userId", source["userId"]}}))["profile"];
      EXPECT_EQ(writer["name"].text(), source["userVo"]["name"].text());
      EXPECT_FALSE(writer["name"].text().empty());
    }
  }
}

TEST_F(WavesTest, keepsWhatIsWritten) {
  // The content is sent as a JSON list of pieces but is expected back as the bare text.
  const Value fields = Value::map({{"content", R"([{"type":1,"text":"月亮很圆"}])"}});
  const std::string id = ask("feed/send", fields)["feedid"].text();
  EXPECT_EQ(post(id)["content"].text(), "月亮很圆");
  EXPECT_EQ(post(id)["isOwner"].whole(), 1);
  EXPECT_EQ(ids(feed("newest")["lists"]).front(), id);
  EXPECT_THAT(wavesOf("10001"), Contains(id));
  // The expected age is 180 / 60 = 3 minutes.
  loop.runUntil(180);
  EXPECT_EQ(post(id)["createTimeFormat"].text(), "3分钟前");

  ask("feed/setTop", Value::map({{"feedId", id}, {"top", 1}}));
  EXPECT_EQ(wavesOf("10001").front(), id);
  EXPECT_EQ(post("71")["top"].whole(), 0) << "only one stands above the others";
  // A private post leaves the public list and stays in the writer's own, so both lists are asked.
  ask("feed/setPrivacy", Value::map({{"feedId", id}, {"privacy", 1}}));
  EXPECT_THAT(ids(feed("newest")["lists"]), Not(Contains(id)));
  EXPECT_THAT(wavesOf("10001"), Contains(id));
  ask("feed/del", Value::map({{"feedid", id}}));
  EXPECT_THAT(wavesOf("10001"), Not(Contains(id)));
  // Asked for its error code alone: a deleted post answers 501.
  post(id);
  EXPECT_EQ(code, 501);
  ask("feed/del", Value::map({{"feedid", "1001"}}));
  EXPECT_EQ(code, 403) << "a stranger's post";
}

TEST_F(WavesTest, countsWhatReadersDo) {
  const std::int64_t likes = post("1001")["likeNum"].whole();
  // The toggle sets a like instead of adding one, so the same request sent twice raises the count
  // by 1.
  ask("feed/like", Value::map({{"feedid", "1001"}, {"toggle", "1"}}));
  ask("feed/like", Value::map({{"feedid", "1001"}, {"toggle", "1"}}));
  EXPECT_EQ(post("1001")["likeNum"].whole(), likes + 1);
  // Choices count from 1 and the options from 0, so choice 2 is found in options[1].
  ask("feed/vote", Value::map({{"feedId", "1002"}, {"choiceIndex", "2"}}));
  EXPECT_EQ(post("1002")["voteInfo"]["options"][1]["count"].whole(), 432);

  // The person begins with 88 meteors. Asking to give 100 gives the 88 there are, and a second try
  // finds nothing left and is refused with 406.
  const Value gift = Value::map({{"feedid", "1001"}, {"star_count", "100"}});
  EXPECT_EQ(ask("star/reward", gift)["starCount"].whole(), 88) << "all that there are";
  ask("star/reward", gift);
  EXPECT_EQ(code, 406);
  EXPECT_EQ(ask("star/task", Value::map())["totalStarCount"].whole(), 0);
}

TEST_F(WavesTest, keepsComments) {
  const auto list = [this] {
    return ask("comment/lists", Value::map({{"feedid", "1201"}, {"index", "0"}, {"count", "20"}}))["lists"];
  };
  // The last argument is the id of the comment being answered; it is empty for a comment on the
  // post itself.
  const auto say = [this](std::string_view text, std::string_view under) {
    return ask("comment/add", Value::map({{"feedid", "1201"}, {"content", text}, {"commentid", under}}));
  };
  EXPECT_TRUE(list().empty());
  const Value said = say("好香", "");
  EXPECT_EQ(said["owner"].text(), "10001") << "who owns the post may delete it";
  const std::string reply = say("真的", said["commentid"].text())["commentid"].text();
  EXPECT_EQ(list()[0]["source"]["childs"][0]["content"].text(), "真的");
  // The count includes answers to comments: one comment and one reply below it make 2.
  EXPECT_EQ(post("1201")["commentNum"].whole(), 2);

  const Value like = Value::map({{"feedid", "1201"}, {"commentid", reply}, {"toggle", "1"}});
  EXPECT_EQ(ask("comment/like", like)["count"].whole(), 1);
  // The reply is deleted before its comment, so that the count can be seen to go from 2 to 1.
  ask("comment/del", Value::map({{"feedid", "1201"}, {"commentid", reply}}));
  EXPECT_EQ(post("1201")["commentNum"].whole(), 1);
  ask("comment/del", Value::map({{"feedid", "1201"}, {"commentid", said["commentid"]}}));
  EXPECT_TRUE(list().empty());
}

TEST_F(WavesTest, showsANewNameEverywhere) {
  ask("user/edit", Value::map({{"name", "慢慢来"}}));
  EXPECT_EQ(post("71")["userVo"]["name"].text(), "慢慢来");
  // The new name costs 30 of the 88 meteors, which leaves 58.
  EXPECT_EQ(feed("recommend")["user"]["starNum"].whole(), 58) << "a name costs meteors";
  // Too short, a forbidden mark, and eleven characters. Each is refused, and the balance of 58
  // checked afterwards shows that a refused name costs nothing.
  for (const std::string_view odd : {"慢", "慢慢来!", "十一个字的名字实在太长"}) {
    ask("user/edit", Value::map({{"name", odd}}));
    EXPECT_EQ(code, 400) << odd;
  }
  EXPECT_EQ(feed("recommend")["user"]["starNum"].whole(), 58);
}

TEST_F(WavesTest, lightsABackgroundOnce) {
  const Value whose = Value::map({{"photoUserId", "20001"}, {"photoId", "bg20001"}});
  ask("photo/polish/check", whose);
  EXPECT_EQ(code, 0);
  ask("photo/polish", whose);
  ask("photo/polish/check", whose);
  EXPECT_EQ(code, 403);
  // Lighting costs 10 of the 88 meteors, and the refused check afterwards takes nothing more.
  EXPECT_EQ(feed("recommend")["user"]["starNum"].whole(), 78);
}

TEST_F(WavesTest, writesDownWhereMeteorsWent) {
  // Row 0 is the latest record, so each call shows what the step before it has written.
  const auto newest = [this] {
    return ask("star/recordList", Value::map({{"index", 0}, {"count", 20}}))["recordList"][0];
  };
  EXPECT_EQ(newest()["recordType"].text(), "每日登录");
  ask("user/edit", Value::map({{"name", "晚风"}}));
  EXPECT_EQ(newest()["recordType"].text(), "修改昵称");
  // Spending is recorded as a negative amount, here the price of the new name.
  EXPECT_EQ(newest()["starCount"].whole(), -30);
  EXPECT_EQ(newest()["createTime"].text(), "06-15 23:06") << "the hour where the person lives";
}

TEST_F(WavesTest, tellsOnceThatATaskIsDone) {
  Lifetime life;
  int told = 0;
  service.onTaskDone(life, [&told] { ++told; });
  // Asks the service again on each call, so the answer reflects the posts sent so far.
  const auto isDone = [this](int task) { return ask("star/task", {})["taskList"][task]["isFinish"].whole() == 1; };
  EXPECT_FALSE(isDone(0));
  for (int i = 0; i < 2; ++i) ask("feed/send", Value::map({{"content", "晚安"}}));
  EXPECT_EQ(told, 1);
  EXPECT_TRUE(isDone(0));
  EXPECT_FALSE(isDone(1) || isDone(2));
  // A post with a vote completes the third task, at index 2.
  ask("feed/send", Value::map({{"title", "周末"}, {"vote", R"([{"text":"看海"},{"text":"睡觉"}])"}}));
  EXPECT_TRUE(isDone(2));
}

TEST_F(WavesTest, asksForAnswersInPublicAndInPrivate) {
  std::string ways;
  for (int i = 0; i < 8; ++i) {
    const Value wave = ask("drift/salvage", Value::map({{"source", "gravitation"}}));
    // Waves of other types are left out. Should fewer than three of the eight match, substr gives
    // a shorter text and the check below fails.
    if (wave["feed"]["type"].whole() == 1) ways += wave["helpMd5Group"].text();
  }
  EXPECT_EQ(ways.substr(0, 3), "BAC");
  const auto isDone = [this] { return ask("star/task", {})["taskList"][1]["isFinish"].whole() == 1; };
  EXPECT_FALSE(isDone());
  ask("drift/reply", Value::map({{"feedid", "9001"}, {"receiver", "20001"}, {"content", "抱抱"}}));
  EXPECT_TRUE(isDone());
}

TEST_F(WavesTest, letsVisitorsJoin) {
  // An ordinary request must not register anybody either; the flag turns to 1 after
  // register/indexV2.
  EXPECT_EQ(feed("recommend", "visitor")["user"]["register"].whole(), 0);
  EXPECT_EQ(feed("recommend")["user"]["register"].whole(), 0);
  ask("register/indexV2", Value::map());
  EXPECT_EQ(feed("recommend")["user"]["register"].whole(), 1);
  EXPECT_THAT(ids(feed("newest", "1011")["lists"]), ElementsAre("1011", "2001", "2002", "2003", "2004", "2005"));
}

TEST_F(WavesTest, makesAnIdentityOfAnswers) {
  EXPECT_FALSE(ask("register/welcome", Value::map())["questions"].empty());
  const Value identity = ask("register/index", Value::map({{"questionIds", "1,2,3"}, {"answerIds", "11,21,32"}}));
  EXPECT_FALSE(identity["attribute"].text().empty());
  EXPECT_EQ(feed("recommend")["user"]["name"].text(), identity["name"].text());
}

TEST_F(WavesTest, remembersWhatPeopleAreCalled) {
  const auto call = [this](std::string_view name) {
    ask("intimacy/remark", Value::map({{"remoteUserId", "20001"}, {"remark", name}}));
  };
  call("小橘_1");
  // The refused name must leave the earlier one standing. The code is read before post replaces
  // it.
  call("a!");
  EXPECT_EQ(code, 400);
  EXPECT_EQ(post("1001")["userVo"]["remark"].text(), "小橘_1");
}

TEST_F(WavesTest, silencesTheRudeForAWhile) {
  const auto say = [this](std::string_view text) {
    // For a refused comment the data is itself the text of the reason.
    return ask("comment/add", Value::map({{"feedid", "1201"}, {"content", text}})).text();
  };
  EXPECT_NE(say("滚"), "") << "and says why";
  say("对不起");
  EXPECT_EQ(code, 517);
  // One second more than a minute after the rude comment, writing is allowed again.
  loop.runUntil(loop.now() + 61);
  say("对不起");
  EXPECT_EQ(code, 0);
}

// Pages close at the last answer of a round, and can be opened for another.
TEST_F(WavesTest, countsAnswersInRounds) {
  // Here last is the number of answers that fills one round of that path.
  const struct {
    const char* path;
    Value fields;
    int last;
  } cases[] = {{"comment/add", Value::map({{"feedid", "632"}, {"content", "抱抱你"}, {"source", "act"}}), 14},
               {"feed/helpSend", Value::map({{"refFeedId", "632"}, {"content", "会好的"}, {"emotion", "0"}}), 9}};
  for (const auto& each : cases) {
    // Goes through two full rounds. With last at 14, answer 13 expects 14 and answer 14 expects 1
    // again.
    for (int answer = 0; answer < 2 * each.last; ++answer)
      EXPECT_EQ(ask(each.path, each.fields)["answerSendNum"].num(), answer % each.last + 1) << each.path;
  }
}

// Some open as a card, some with what they have done in place of their time here.
TEST_F(WavesTest, tellsHowPeopleOpen) {
  // A set drops repeats and sorts, so the final check needs each way to occur at least once and
  // can list them alphabetically.
  std::set<std::string> ways;
  for (const Value& row : ask("comment/lists", Value::map({{"feedid", "1001"}, {"count", "20"}}))["lists"].items()) {
    const Value user = row["source"]["user"];
    const Value profile = ask("user/profile", Value::map({{"userId", user["userId"]}}))["profile"];
    for (const std::string_view way : {"minicard", "showInteract"}) {
      EXPECT_EQ(user[way], profile[way]);
      if (user[way]) ways.emplace(way);
    }
  }
  EXPECT_THAT(ways, ElementsAre("minicard", "showInteract"));
}

TEST_F(WavesTest, keepsAnswersBelowTheirWorry) {
  const auto answers = [this] {
    return ids(ask("feed/answerLists", Value::map({{"feedId", "632"}, {"index", 0}, {"count", 20}}))["feeds"]);
  };
  EXPECT_THAT(answers(), ElementsAre());
  const Value fields = Value::map({{"refFeedId", "632"}, {"content", "下次你先讲。"}, {"emotion", "1"}});
  const Value written = ask("feed/helpSend", fields);
  EXPECT_THAT(answers(), ElementsAre(written["feedid"].text()));
  EXPECT_EQ(post("632")["answerNum"].whole(), 1);
  // No title was sent with the answer: it takes that of the post it refers to.
  EXPECT_EQ(written["title"].text(), post("632")["title"].text());
}

}  // namespace
}  // namespace kx::service
