/*
 * Drives a whole GameService by its paths and checks what the others do in return. A test sends or
 * changes something with ask(), lets time pass on the loop with wait(), and reads the outcome from
 * notices, posts or `rung`. Visitors and delays are partly drawn by chance, so where that matters
 * the checks are on sums and limits. Listing notices marks them as read, which is why many tests
 * begin with readAll().
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "local_service/GameService.h"
#include "local_service/core/readData.h"
#include "platform/time/Loop.h"
#include "platform/values/Json.h"

namespace kx::service {
namespace {

constexpr double Minute = 60;

// `loop` is declared before `service`, which is built with it, and `rung` is 0 before the
// constructor's body subscribes to the news.
struct EchoesTest : testing::Test {
  EchoesTest() {
    service.onFeedNews(life, [this](std::string_view event) { rung += event == "event_notice_came"; });
  }
  Value ask(std::string_view path, const Value& fields = {}) {
    return service.answer("v4/nimbus/" + std::string(path), fields)["data"];
  }
  void wait(double seconds) { loop.runUntil(loop.now() + seconds); }
  Value post(const Value& id) { return ask("feed/profile", Value::map({{"feedid", id}})); }
  // What the bell lists of a kind above the line.
  std::vector<Value> notices(std::string_view kind = "COMMENT_LIKE") {
    std::vector<Value> fresh;
    for (const Value& row :
         ask("notify/lists", Value::map({{"notifyListEnum", kind}, {"index", 0}, {"count", 12}}))["lists"].items()) {
      // What follows the line counts as read. If no line is among the 12 rows asked for, the
      // result is empty.
      if (row["type"].text() == "line") return fresh;
      fresh.push_back(row);
    }
    return {};
  }
  std::map<std::string, int> news() {
    std::map<std::string, int> counts;
    for (const Value& kind : ask("notify/kinds")["list"].items())
      counts[kind["type"].text()] = int(kind["news"]["count"].whole());
    return counts;
  }
  Value comments(const Value& id, const Value& first = {}) {
    return ask("comment/lists",
               Value::map({{"feedid", id}, {"index", 0}, {"count", 12}, {"topCommentId", first}}))["lists"];
  }
  // Once a kind has been listed, notices() gives just what has come since.
  void readAll() {
    for (const std::string_view kind : {"COMMENT_LIKE", "REWARD", "VOTE"}) notices(kind);
  }

  Loop loop;
  GameService service{loop, {}};
  Lifetime life;
  int rung = 0;
};

TEST_F(EchoesTest, readersLikeCommentAndVote) {
  readAll();
  const Value vote = Value::map({{"title", "周末"}, {"vote", R"([{"text":"看海"},{"text":"睡觉"}])"}});
  const Value id = ask("feed/send", vote)["feedid"];
  wait(25 * Minute);
  const Value mine = post(id), info = mine["voteInfo"];
  EXPECT_GE(mine["likeNum"].whole(), 2);
  EXPECT_GE(mine["commentNum"].whole(), 2);
  const std::int64_t votes = info["options"][0]["count"].whole() + info["options"][1]["count"].whole();
  EXPECT_GE(votes, 2);
  EXPECT_EQ(votes, info["totalCount"].whole());

  const int interactions = int(mine["likeNum"].whole() + mine["commentNum"].whole());
  EXPECT_EQ(news(), (std::map<std::string, int>{{"", interactions}, {"2", 0}, {"3", int(votes)}}));
  // A visit that votes, likes and comments tells of each deed by itself and rings three times, so
  // this is a sum of deeds and not of visitors.
  EXPECT_EQ(rung, interactions + votes) << "the phone hears of each";
  EXPECT_EQ(ask("notify/kinds")["list"][2]["text"].text(), "你的投票已有 " + std::to_string(votes) + " 人参与");
  EXPECT_EQ(std::ssize(notices("VOTE")), votes);

  int shown = 0;
  for (const Value& notice : notices()) {
    // The target is JSON that holds its parameters as JSON text once more, hence two rounds of
    // parsing.
    const Value page = parseJson(parseJson(notice["detailGoto"].text())["m"]["prm"].text());
    EXPECT_TRUE(sameId(page["feedid"], id));
    const Value first = comments(id, page["firstCommentId"])[0]["source"];
    if (!notice.has("comment")) continue;
    ++shown;
    EXPECT_EQ(first["content"], notice["comment"]["content"]);
    EXPECT_EQ(first["user"]["name"], notice["user"]["name"]);
    EXPECT_EQ(first["content"].text().find('%'), std::string::npos);
  }
  EXPECT_EQ(shown, mine["commentNum"].whole());
  EXPECT_EQ(news()[""], 0) << "what was listed is read";
}

// Reads the data files without a running service. insert() gives false for a picture that is
// already there, be it from the same file or the other one. The last check keeps the test from
// passing on posts without pictures.
TEST(Photographs, areTakenOnce) {
  std::set<std::string> taken;
  for (const char* const file : {"/waves.json", "/echoes.json"}) {
    for (const Value& post : readData(ServiceSettings().data + file)["posts"].items()) {
      for (const Value& picture : post["pics"].items())
        EXPECT_TRUE(taken.insert(picture["small"].text()).second) << picture["small"].text();
    }
  }
  EXPECT_GT(taken.size(), 10u);
}

TEST_F(EchoesTest, nobodyLikesAPostTwice) {
  for (int i = 0; i < 6; ++i) {
    ask("feed/send", Value::map({{"content", "晚安"}}));
    wait(3 * Minute);
  }
  wait(25 * Minute);
  std::map<std::string, std::set<std::string>> fans;
  const Value all = Value::map({{"notifyListEnum", "COMMENT_LIKE"}, {"index", 0}, {"count", 200}});
  for (const Value& notice : ask("notify/lists", all)["lists"].items()) {
    if (notice["type"].text() == "line") break;
    // One visit may both like and comment, which makes two notices of the same person for the same
    // post.
    if (notice.has("comment")) continue;
    const std::string page = notice["detailGoto"].text(), who = notice["user"]["userId"].text();
    EXPECT_TRUE(fans[page].insert(who).second) << who << " " << page;
  }
  EXPECT_EQ(fans.size(), 6u);
}

TEST_F(EchoesTest, hostsOnTheAirLookAtNoPosts) {
  readAll();
  for (int post = 0; post < 8; ++post) ask("feed/send", Value::map({{"content", "窗外的云"}}));
  wait(8 * Minute);
  std::set<std::string> visitors;
  for (int index = 0; index < 36; index += 12) {
    const Value page =
        ask("notify/lists", Value::map({{"notifyListEnum", "COMMENT_LIKE"}, {"index", index}, {"count", 12}}));
    for (const Value& row : page["lists"].items()) visitors.insert(row["user"]["userId"].text());
  }
  // With few visitors the hosts could be missing by mere chance.
  EXPECT_GT(visitors.size(), 8u);
  for (const char* const host : {"20005", "20008"}) EXPECT_FALSE(visitors.contains(host)) << host;
}

TEST_F(EchoesTest, nobodyAnswersWhatIsGoneOrHidden) {
  readAll();
  const Value gone = ask("feed/send", Value::map({{"content", "晚安"}}))["feedid"],
              hidden = ask("feed/send", Value::map({{"content", "早安"}}))["feedid"];
  // Posts and comments are taken away or hidden while their timers are still waiting, so visit()
  // and commented() have to notice it when they fire.
  ask("feed/del", Value::map({{"feedid", gone}}));
  ask("feed/setPrivacy", Value::map({{"feedId", hidden}, {"privacy", 1}}));
  const Value said = ask("comment/add", Value::map({{"feedid", "1001"}, {"content", "晚安"}}));
  ask("comment/del", Value::map({{"feedid", "1001"}, {"commentid", said["commentid"]}}));
  ask("comment/add", Value::map({{"feedid", "72"}, {"commentid", "c59"}, {"content", "我也听出来了"}}));
  ask("feed/setPrivacy", Value::map({{"feedId", "72"}, {"privacy", 1}}));
  wait(25 * Minute);
  EXPECT_EQ(rung, 0);
  EXPECT_EQ(post(hidden)["likeNum"].whole(), 0);
  // The first round brings the visits that were put aside, four likes among them. The second finds
  // the list in m_missed emptied and adds none.
  for (int twice = 0; twice < 2; ++twice) {
    ask("feed/setPrivacy", Value::map({{"feedId", hidden}, {"privacy", 0}}));
    wait(25 * Minute);
  }
  EXPECT_EQ(post(hidden)["likeNum"].whole(), 4) << "whoever found it closed has come again, once";
}

TEST_F(EchoesTest, aWorryIsAnsweredWhenItIsMadePublic) {
  constexpr std::string_view Worry = "732";
  const auto answers = [this, Worry] {
    return ask("feed/answerLists", Value::map({{"feedid", Worry}, {"index", 0}, {"count", 12}}))["feeds"].size();
  };
  readAll();
  wait(20 * Minute);
  EXPECT_EQ(answers(), 0);
  // The worry was closed from the beginning and has no entry in m_missed, so opened() takes the
  // "worry" visits.
  ask("feed/setPrivacy", Value::map({{"feedId", Worry}, {"privacy", 0}}));
  wait(Minute);
  EXPECT_EQ(answers(), 1);
  EXPECT_EQ(notices().size(), 1u);
  wait(20 * Minute);
  EXPECT_EQ(answers(), 3);
}

TEST_F(EchoesTest, aPostIsReadWhenItIsMadePublic) {
  constexpr std::string_view Hidden = "74", Old = "72";
  const std::int64_t likes = post(Old)["likeNum"].whole();
  // Closing leaves an empty entry in m_missed, so opening this post again sends nobody. The other
  // one has no entry and gets the usual "own" visits.
  ask("feed/setPrivacy", Value::map({{"feedId", Old}, {"privacy", 1}}));
  for (const std::string_view id : {Hidden, Old}) ask("feed/setPrivacy", Value::map({{"feedId", id}, {"privacy", 0}}));
  wait(25 * Minute);
  EXPECT_EQ(post(Hidden)["likeNum"].whole(), 4);
  EXPECT_EQ(post(Old)["likeNum"].whole(), likes) << "its readers have been there";
}

TEST_F(EchoesTest, whoeverGetsThanksWritesBack) {
  const auto written = [this] { return ask("chat/answers")["list"].size(); };
  ask("notify/thank/meteors");
  wait(Minute);
  EXPECT_EQ(written(), 1);
}

TEST_F(EchoesTest, whoeverIsSpokenToAnswersNowAndThen) {
  readAll();
  int answers = 0;
  Value under;
  for (int i = 0; i < 6; ++i) {
    // Odd rounds speak under the latest answer, even ones to the post itself, and the same person
    // reacts either way. The third and the sixth comment are just liked and leave `under` as it
    // was, so the fourth still goes below the second answer.
    const Value said = ask(
        "comment/add", Value::map({{"feedid", "1001"}, {"content", "晚安"}, {"commentid", i % 2 ? under : Value()}}));
    wait(Minute);
    const std::vector<Value> heard = notices();
    ASSERT_EQ(heard.size(), 1u);
    EXPECT_EQ(heard[0]["user"]["name"].text(), "晚风里的橘子");
    const bool isAnswer = heard[0]["content"].text() == "回复了你的评论";
    EXPECT_EQ(heard[0]["buttonList"].empty(), !isAnswer) << "one answers words alone";
    if (!isAnswer) continue;
    ++answers;
    under = heard[0]["commentId"];
    const Value thread = comments("1001", under)[0]["source"]["childs"];
    EXPECT_EQ(thread[thread.size() - 1]["commentid"], under) << "in sight, also below a long talk";
    EXPECT_EQ(thread[thread.size() - 1]["content"], heard[0]["comment"]["content"]);
  }
  EXPECT_EQ(answers, 4);
  // This author is not among the "people", so each comment gets a like, and the turn of two
  // answers and one like doesn't move on.
  for (int i = 0; i < 3; ++i) {
    ask("comment/add", Value::map({{"feedid", "rules"}, {"content", "晚安"}}));
    wait(Minute);
    EXPECT_EQ(notices().at(0)["content"].text(), "喜欢了你的评论") << "the feed's own account has no small talk";
  }
  // The author here is the person, so commented() returns before it sets a timer.
  ask("comment/add", Value::map({{"feedid", "71"}, {"content", "晚安"}}));
  wait(Minute);
  EXPECT_TRUE(notices().empty()) << "nobody talks to himself";
}

TEST_F(EchoesTest, whoeverIsHelpedSaysThanks) {
  readAll();
  // The new post refers to worry 632, whose author comes as the "asker" and gets the label because
  // askerOf() gives the same user.
  const Value id = ask("feed/helpSend", Value::map({{"refFeedId", "632"}, {"content", "下次你先讲。"}}))["feedid"];
  wait(2 * Minute);
  const Value comment = comments(id)[0]["source"];
  EXPECT_EQ(comment["label"].text(), "求助者");
  EXPECT_EQ(comment["user"]["name"].text(), "晚风里的橘子") << "whose worry it is";
}

TEST_F(EchoesTest, othersPostMeanwhile) {
  const auto newest = [this] {
    return ask("feed/newest", Value::map({{"index", 0}, {"count", 12}}))["lists"][0]["source"];
  };
  std::set<std::string> seen{newest()["feedid"].text()};
  for (int evening = 0; evening < 6; ++evening) {
    wait(10 * Minute);
    const Value post = newest();
    EXPECT_TRUE(seen.insert(post["feedid"].text()).second) << "there is something new";
    // Tries to write come at most 300 seconds apart, so a newest post less than 6 minutes old
    // shows that they still find something to write.
    EXPECT_LT(service.settings().unixTime() - post["createTime"].num(), 6 * Minute);
    EXPECT_FALSE(post["userVo"]["name"].text().empty());
  }
  EXPECT_EQ(rung, 0) << "that is nobody's business";
}

TEST_F(EchoesTest, aBackgroundThatWasLitIsToldTheNextDay) {
  readAll();
  ask("photo/polish", Value::map({{"photoUserId", "20001"}, {"photoId", "bg20001"}}));
  // The hour has to take in the end of the service's day, since lit() waits for that and 60
  // seconds more.
  wait(60 * Minute);
  EXPECT_EQ(rung, 1);
  const Value notice = notices("REWARD")[0];
  EXPECT_EQ(notice["user"]["name"].text(), "晚风里的橘子");
  EXPECT_TRUE(ask("user/profile", Value::map({{"userId", "20001"}}))["profile"]["picture"]["showClarity"].flag());
}

TEST_F(EchoesTest, newcomersHearOfNoBackgroundThatWasLitBefore) {
  ask("photo/polish", Value::map({{"photoUserId", "20001"}, {"photoId", "bg20001"}}));
  // Joining doesn't cancel the timer that lit() has set. It fires within the hour, finds no litOn
  // and adds no notice.
  ask("register/index", Value::map({{"answerIds", "1"}}));
  wait(60 * Minute);
  EXPECT_EQ(news()["2"], 0);
}

}  // namespace
}  // namespace kx::service
