/*
 * Sends requests to a GameService by their paths, as the phone would, and checks that the replies
 * agree with one another and with what was done before. Requests of the WavesTest fixture go
 * through ask(), which returns the data of a reply and leaves its error code behind until the next
 * request. Time passes only when a test moves the Loop, so ages, new days and answers that take a
 * while are exact. Within a test the steps share one service and build on each other, so their
 * order matters. Ids, names and amounts of meteors are those of the data that the service reads.
 */
#include "local_service/feed/Waves.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <functional>
#include <map>
#include <set>
#include <span>
#include <string>
#include <vector>

#include "local_service/GameService.h"
#include "local_service/core/readData.h"
#include "platform/time/Loop.h"
#include "platform/time/dateText.h"
#include "platform/values/Json.h"

namespace kx::service {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::Not;

// GoogleTest makes a new one for each test, so each begins with an untouched service and a clock
// at 0; what one test writes or spends is never seen by the next.
struct WavesTest : testing::Test {
  // Takes the path without its common beginning. A refusal shows in "code" and not in what is
  // returned, so a test that expects one has to look at "code" before it asks again.
  Value ask(std::string_view path, const Value& fields) {
    const Value reply = service.answer("v4/nimbus/" + std::string(path), fields);
    code = static_cast<int>(reply["errcode"].whole());
    return reply["data"];
  }
  // Keeps the order of the rows, since several tests look at the first one.
  std::vector<std::string> ids(const Value& rows) const {
    std::vector<std::string> all;
    for (const Value& row : rows.items()) all.push_back(row["source"]["feedid"].text());
    return all;
  }
  // One page of 20 rows at most. That a post is missing here means that it is gone from the page
  // only while the user has no more than 20.
  std::vector<std::string> wavesOf(std::string_view user) {
    return ids(ask("user/feedlists", {Value::map({{"userId", user}, {"index", 0}, {"count", 20}})})["feeds"]["feeds"]);
  }
  // Leaves its mark in "code" as well: tests call it without using the result, just to learn
  // whether the post is still there.
  Value post(std::string_view id) { return ask("feed/profile", Value::map({{"feedid", id}})); }
  // Whatever is given as "first" goes out as "topFeedId"; without it the field is sent empty.
  // Numbers are sent as text here and as numbers elsewhere, and the service has to take both.
  Value feed(std::string_view name, std::string_view first = "") {
    return ask("feed/" + std::string(name), Value::map({{"index", "0"}, {"count", "20"}, {"topFeedId", first}}));
  }

  // Must stand before the service, which is built with a reference to it: members are made in this
  // order and destroyed in the opposite one.
  Loop loop;
  GameService service{loop, {.crowd = false}};
  // The "errcode" of the latest request: 0 when it went well.
  int code = 0;
};

// Every row leads to what it shows, and to whoever wrote it.
TEST_F(WavesTest, knowsEveryPostAndItsWriter) {
  for (const std::string_view name : {"recommend", "newest"}) {
    for (const Value& row : feed(name)["lists"].items()) {
      const Value source = row["source"];
      // Covers rows with and without these parts. Where the part is absent the link is empty and
      // "!inner" is true; where it is present the link must lead somewhere.
      for (const Value& inner : {source["feedVo"], source["outerItem"]})
        EXPECT_EQ(inner["userVo"]["avatarGoto"].text().empty(), !inner) << "a tap on the face";
      if (!source.has("createTime")) continue;  // an announcement
      EXPECT_EQ(post(source["feedid"].text())["content"].text(), source["content"].text());
      const Value writer = ask("user/profile", Value::map({{"userId", source["userId"]}}))["profile"];
      EXPECT_EQ(writer["name"].text(), source["userVo"]["name"].text());
      // Two missing names would be equal, too, so the comparison above isn't enough by itself.
      EXPECT_FALSE(writer["name"].text().empty());
    }
  }
}

// Follows one post from writing to deletion. Each step needs the one before: it has to be hidden
// while it still exists, and asking for it must fail only at the end.
TEST_F(WavesTest, keepsWhatIsWritten) {
  // The content goes out as JSON, a list of parts, and is read back as plain text. Other tests
  // send plain text in the same field.
  const Value fields = Value::map({{"content", R"([{"type":1,"text":"月亮很圆"}])"}});
  const std::string id = ask("feed/send", fields)["feedid"].text();
  EXPECT_EQ(post(id)["content"].text(), "月亮很圆");
  EXPECT_EQ(post(id)["isOwner"].whole(), 1);
  EXPECT_EQ(ids(feed("newest")["lists"]).front(), id);
  EXPECT_THAT(wavesOf("10001"), Contains(id));
  // It was written at 0 on the loop, so 180 seconds make exactly three minutes.
  loop.runUntil(180);
  EXPECT_EQ(post(id)["createTimeFormat"].text(), "3分钟前");

  // Mind the spelling of the key: pinning, hiding and voting are asked with "feedId", deleting,
  // liking and reading with "feedid".
  ask("feed/setTop", Value::map({{"feedId", id}, {"top", 1}}));
  EXPECT_EQ(wavesOf("10001").front(), id);
  EXPECT_EQ(post("71")["top"].whole(), 0) << "only one stands above the others";
  // Hiding takes the post out of the common list, but its writer still finds it on his own page.
  ask("feed/setPrivacy", Value::map({{"feedId", id}, {"privacy", 1}}));
  EXPECT_THAT(ids(feed("newest")["lists"]), Not(Contains(id)));
  EXPECT_THAT(wavesOf("10001"), Contains(id));
  ask("feed/del", Value::map({{"feedid", id}}));
  EXPECT_THAT(wavesOf("10001"), Not(Contains(id)));
  // Asked for its code alone: a deleted post gives 501, while deleting what belongs to somebody
  // else gives 403.
  post(id);
  EXPECT_EQ(code, 501);
  ask("feed/del", Value::map({{"feedid", "1001"}}));
  EXPECT_EQ(code, 403) << "a stranger's post";
}

// All that the other lists have, too.
TEST_F(WavesTest, showsTheNewestOfAll) {
  std::set<std::string> all;
  // Starts at the present, so the first row is also checked not to come from the future. Each row
  // then becomes the limit for the next; equal times are allowed.
  double last = service.settings().unixTime();
  // "remains" starts at 1 just to get in. The next page begins where the reply says that this one
  // ended, by its "count", and not simply 12 further on.
  for (int index = 0, remains = 1; remains;) {
    const Value page = ask("feed/newest", Value::map({{"index", index}, {"count", 12}}));
    for (const Value& row : page["lists"].items()) {
      EXPECT_LE(row["source"]["createTime"].num(), last);
      last = row["source"]["createTime"].num();
      // The insertion fails for an id that is already there, which would mean that a post stands
      // on two pages.
      EXPECT_TRUE(all.insert(row["source"]["feedid"].text()).second);
    }
    index += int(page["count"].whole());
    remains = int(page["remain"].whole());
  }
  // The same number as AnswerTheme in Waves.h. Answers are let off below: they may be in the other
  // lists without being among the newest.
  constexpr int Answer = 4;
  for (const std::string_view name : {"recommend", "1", "2", "3", "4"}) {
    // The recommended posts have a path of their own; the numbers are topics, which are asked for
    // by "trendsId".
    const Value rows = name == "recommend"
                           ? feed(name)["lists"]
                           : ask("feed/trends", Value::map({{"trendsId", name}, {"count", 12}}))["lists"];
    for (const Value& row : rows.items()) {
      // Rows without a time are no posts and can't be expected among the newest.
      const bool isPost = row["source"].has("createTime") && row["source"]["theme"].num() != Answer;
      EXPECT_TRUE(!isPost || all.contains(row["source"]["feedid"].text())) << row["source"]["feedid"].text();
    }
  }
}

// Each case needs a clock that begins at another hour, so services are made here instead of taking
// the one of the fixture. Post 1005 keeps to the night whenever the service starts: at 23:06 it is
// 30 minutes old, written at 22:36; at 20:06 it is 20 hours old and at 15:06 it is 15 hours old,
// which both lead back to about midnight.
TEST(Posts, fitTheHour) {
  constexpr double Hour = 3600, Night = 1'750'000'000;  // 23:06 where the phone is
  for (const auto& [begun, age] :
       {std::pair{Night, "30分钟前"}, {Night - 3 * Hour, "20小时前"}, {Night - 8 * Hour, "15小时前"}}) {
    Loop loop;
    // The hour is the beginning plus what the loop has run, so moving the loop moves the service's
    // idea of the time, too.
    GameService service(loop, {.unixTime = [&loop, begun] { return begun + loop.now(); }});
    const auto newest = [&service] {
      return service.answer("v4/nimbus/feed/newest", Value::map({{"count", 12}}))["data"]["lists"];
    };
    // Read before the loop moves, since the age is that at the very beginning.
    const Value post = service.answer("v4/nimbus/feed/profile", Value::map({{"feedid", "1005"}}))["data"];
    EXPECT_EQ(post["createTimeFormat"].text(), age);
    // Looks again every ten minutes, up to 140 minutes after the start, so rows that turn up in
    // the meantime are looked at as well.
    for (int minute = 0; minute < 150; minute += 10) {
      loop.runUntil(minute * 60);
      // Concerns the two earlier beginnings only. A row marked "atNight" may not be younger than
      // 15 hours there: for a start at 20:06 it must be from 5:06 or before, for one at 15:06 from
      // 0:06 or before.
      for (const Value& row : newest().items())
        EXPECT_FALSE(begun < Night && row["source"]["atNight"] && row["source"]["createTime"].num() > begun - 15 * Hour)
            << row["source"]["content"].text();
    }
  }
}

// Whoever says what he has chosen has chosen it by then.
TEST_F(WavesTest, tellsOfAVoteWhenItWasGiven) {
  // Goes from each notice of a vote to the post that it names, and looks there for comments of the
  // same person.
  const Value notices = ask("notify/lists", Value::map({{"notifyListEnum", "VOTE"}, {"count", 12}}))["lists"];
  int comments = 0;
  for (const Value& notice : notices.items()) {
    const Value fields = Value::map({{"feedid", notice["feedid"]}, {"count", 12}});
    for (const Value& row : ask("comment/lists", fields)["lists"].items()) {
      // Comments of others on that post say nothing about this vote.
      if (!sameId(row["source"]["user"]["userId"], notice["user"]["userId"])) continue;
      ++comments;
      // Compares the times as they are shown, so a notice and its comment must read the same to
      // the person.
      EXPECT_EQ(row["source"]["createTimeFormat"], notice["sendTimeFormat"]);
    }
  }
  // Without this the test would also pass if no voter had left a comment.
  EXPECT_GT(comments, 0);
}

// On each post until it has nothing more to propose on that day.
TEST_F(WavesTest, proposesNoCommentTwice) {
  // "init" is what the page asks when it opens, "change" when other texts are wanted.
  const auto propose = [this](std::string_view id, std::string_view source) {
    return ask("comment/recommend", Value::map({{"feedId", id}, {"source", source}}));
  };
  // Shared by both posts: a text seen below the first may not come again below the second.
  std::set<std::string> texts;
  // Ten rounds of five texts are there for a day, and the posts draw on them together: seven
  // rounds go to 1001, three to 1005. The first round leaves 9, the eighth, which opens 1005,
  // leaves 2, the last leaves 0.
  for (int time = 0; time < 10; ++time) {
    const std::string_view id = time < 7 ? "1001" : "1005";
    const Value proposed = propose(id, time == 0 || time == 7 ? "init" : "change");
    EXPECT_EQ(proposed["remainCount"].whole(), 9 - time);
    EXPECT_EQ(proposed["texts"].size(), 5);
    for (const Value& text : proposed["texts"].items())
      EXPECT_TRUE(texts.insert(text["content"].text()).second) << text["content"].text();
  }
  // Opening the page again gives its latest five texts although no rounds are left. The size is
  // asserted because the first of them is used next.
  const Value kept = propose("1005", "init");
  ASSERT_EQ(kept["texts"].size(), 5) << "whoever comes back finds them still";
  ask("comment/add", Value::map({{"feedid", "1005"}, {"content", kept["texts"][0]["content"]}}));
  EXPECT_EQ(propose("1005", "init")["texts"].size(), 4) << "but for what he has said";
  EXPECT_TRUE(propose("1005", "change").has("countEmpty"));
  // A day later the count starts anew, and this opening takes the first of the ten rounds, so 9
  // are left.
  loop.runUntil(86'400);
  EXPECT_EQ(propose("1005", "init")["remainCount"].whole(), 9);
}

TEST_F(WavesTest, countsWhatReadersDo) {
  const std::int64_t likes = post("1001")["likeNum"].whole();
  ask("feed/like", Value::map({{"feedid", "1001"}, {"toggle", "1"}}));
  // "toggle" says what the state shall be and doesn't flip it: a second like changes nothing.
  ask("feed/like", Value::map({{"feedid", "1001"}, {"toggle", "1"}}));
  EXPECT_EQ(post("1001")["likeNum"].whole(), likes + 1);
  // Choices are counted from 1 in the request, but options from 0 in the reply, so choice 2 is
  // options[1].
  ask("feed/vote", Value::map({{"feedId", "1002"}, {"choiceIndex", "2"}}));
  EXPECT_EQ(post("1002")["voteInfo"]["options"][1]["count"].whole(), 432);

  // Asks for more than the person has. With 88 meteors in hand, 88 are given instead of 100; the
  // same request is refused with 406 once nothing is left, and the balance stays at 0.
  const Value gift = Value::map({{"feedid", "1001"}, {"star_count", "100"}});
  EXPECT_EQ(ask("star/reward", gift)["starCount"].whole(), 88) << "all that there are";
  ask("star/reward", gift);
  EXPECT_EQ(code, 406);
  EXPECT_EQ(ask("star/task", Value::map())["totalStarCount"].whole(), 0);
}

TEST_F(WavesTest, keepsComments) {
  // Asks anew each time, so that each check sees the comments as they are by then.
  const auto list = [this] {
    return ask("comment/lists", Value::map({{"feedid", "1201"}, {"index", "0"}, {"count", "20"}}))["lists"];
  };
  const auto say = [this](std::string_view text, std::string_view under) {
    return ask("comment/add", Value::map({{"feedid", "1201"}, {"content", text}, {"commentid", under}}));
  };
  // The post has to start without comments, for what follows takes the first row to be the one
  // just written and expects exact counts.
  EXPECT_TRUE(list().empty());
  const Value said = say("好香", "");
  EXPECT_EQ(said["owner"].text(), "10001") << "who owns the post may delete it";
  // A comment becomes a reply by naming the one that it stands under; with an empty "commentid" it
  // stands by itself.
  const std::string reply = say("真的", said["commentid"].text())["commentid"].text();
  EXPECT_EQ(list()[0]["source"]["childs"][0]["content"].text(), "真的");
  // Replies count like comments: one of each makes 2.
  EXPECT_EQ(post("1201")["commentNum"].whole(), 2);

  // Replies are liked and deleted by the same paths as comments, just by their own id.
  const Value like = Value::map({{"feedid", "1201"}, {"commentid", reply}, {"toggle", "1"}});
  EXPECT_EQ(ask("comment/like", like)["count"].whole(), 1);
  // The reply goes first, so that it is seen to take one off the count while the comment above it
  // stays.
  ask("comment/del", Value::map({{"feedid", "1201"}, {"commentid", reply}}));
  EXPECT_EQ(post("1201")["commentNum"].whole(), 1);
  ask("comment/del", Value::map({{"feedid", "1201"}, {"commentid", said["commentid"]}}));
  EXPECT_TRUE(list().empty());
}

TEST_F(WavesTest, showsWhatOneHasChosenToBe) {
  // Each call really writes a comment, and the reply tells which label it bears. The comments stay
  // and are looked at again below.
  const auto labelOn = [this](std::string_view id) {
    return ask("comment/add", Value::map({{"feedid", id}, {"content", "嗯"}}))["label"].text();
  };
  EXPECT_EQ(labelOn("1001"), "");
  // Role 2 gives a label below a stranger's post. On an answer to one's own worry the label tells
  // of that instead, and on one's own post there is none.
  ask("user/activeRole", Value::map({{"role", "2"}}));
  EXPECT_EQ(labelOn("1001"), "抱抱团");
  EXPECT_EQ(labelOn("1006"), "求助者") << "below an answer to one's own worry";
  EXPECT_EQ(labelOn("71"), "") << "below one's own post";
  ask("user/activeRole", Value::map({{"role", "1"}}));
  // This is the comment that bore the label of role 2 when it was written. Text and label are
  // joined to check both at once: it is the right comment, and its label is empty now that the
  // role is 1.
  const Value latest = ask("comment/lists", Value::map({{"feedid", "1001"}}))["lists"][0]["source"];
  EXPECT_EQ(latest["content"].text() + latest["label"].text(), "嗯") << "what he was then doesn't matter";
}

TEST_F(WavesTest, showsANewNameEverywhere) {
  // The first time takes 30 of 88 meteors and leaves 58. The second time asks for the name that
  // the person has by then, and 58 must remain.
  for (int twice = 0; twice < 2; ++twice) {
    ask("user/edit", Value::map({{"name", "慢慢来"}}));
    EXPECT_EQ(post("71")["userVo"]["name"].text(), "慢慢来");
    EXPECT_EQ(feed("recommend")["user"]["starNum"].whole(), 58) << "a new name costs meteors, the old one nothing";
  }
  // One case for each rule: too short, a sign, a picture, a comma, and eleven characters, which
  // are too many.
  for (const std::string_view odd : {"慢", "慢慢来!", "慢慢🍊", "慢，慢", "十一个字的名字实在太长"}) {
    ask("user/edit", Value::map({{"name", odd}}));
    EXPECT_EQ(code, 400) << odd;
  }
  // Refused names cost nothing.
  EXPECT_EQ(feed("recommend")["user"]["starNum"].whole(), 58);
}

TEST_F(WavesTest, lightsABackgroundOnce) {
  const Value whose = Value::map({{"photoUserId", "20001"}, {"photoId", "bg20001"}});
  // The check only tells whether lighting is possible; it neither does it nor takes meteors. It is
  // asked before and after, and only the second time refused.
  ask("photo/polish/check", whose);
  EXPECT_EQ(code, 0);
  ask("photo/polish", whose);
  ask("photo/polish/check", whose);
  EXPECT_EQ(code, 403);
  // Ten meteors were spent: 88 - 10 = 78.
  EXPECT_EQ(feed("recommend")["user"]["starNum"].whole(), 78);
  // Tells whether the background is shown clearly on its owner's page, which lags behind the
  // payment by a day.
  const auto isClear = [this] {
    return ask("user/profile", Value::map({{"userId", "20001"}}))["profile"]["picture"]["showClarity"].flag();
  };
  EXPECT_FALSE(isClear()) << "the meteors arrive tomorrow";
  loop.runUntil(loop.now() + 86'400);
  EXPECT_TRUE(isClear());
}

TEST_F(WavesTest, writesDownWhereMeteorsWent) {
  // The record begins with the latest entry, so index 0 is what happened last.
  const auto newest = [this] {
    return ask("star/recordList", Value::map({{"index", 0}, {"count", 20}}))["recordList"][0];
  };
  EXPECT_EQ(newest()["recordType"].text(), "每日登录");
  ask("user/edit", Value::map({{"name", "晚风"}}));
  EXPECT_EQ(newest()["recordType"].text(), "修改昵称");
  EXPECT_EQ(newest()["starCount"].whole(), -30);
  EXPECT_EQ(newest()["createTime"].text(), "06-15 23:06") << "the hour where the person lives";
}

// What a task promises comes once, and the record explains the balance at any time.
TEST_F(WavesTest, paysForTasksOnce) {
  Lifetime life;
  std::vector<std::string> told;
  // Collects what the service announces by itself, to be compared with the tasks at the end.
  service.onFeedNews(life, [&told](std::string_view event) { told.emplace_back(event); });
  const auto balance = [this] { return ask("star/task", {})["totalStarCount"].whole(); };
  // Adds up the record, gains and costs alike, over six pages of ten. The sum can match the
  // balance only while the record has no more than 60 entries; with a longer one the number of
  // pages has to grow.
  const auto record = [this] {
    std::int64_t sum = 0;
    for (int index = 0; index < 60; index += 10) {
      for (const Value& row :
           ask("star/recordList", Value::map({{"index", index}, {"count", 10}}))["recordList"].items())
        sum += row["starCount"].whole();
    }
    return sum;
  };
  EXPECT_EQ(record(), balance());
  const auto light = [this](std::string_view id) {
    ask("star/reward", Value::map({{"feedid", id}, {"star_count", "1"}}));
  };
  // What the task is called in the list, how to fulfil it, and what that costs. Each action is run
  // twice, so it has to work a second time.
  const struct {
    std::string_view type;
    std::function<void()> act;
    // Meteors that the action itself gives away: lighting three posts with one each costs 3.
    int spent = 0;
  } tasks[] = {
      {"publish",
       [this] {
         ask("feed/send", Value::map({{"content", "晚安"}}));
       }},
      {"answer",
       [this] {
         ask("feed/helpSend", Value::map({{"refFeedId", "632"}, {"content", "下次你先讲。"}}));
       }},
      {"vote",
       [this] {
         ask("feed/send", Value::map({{"title", "周末"}, {"vote", R"([{"text":"看海"},{"text":"睡觉"}])"}}));
       }},
      {"light",
       [&light] {
         for (const std::string_view id : {"1001", "1002", "1005"}) light(id);
       },
       3},
  };
  for (const auto& task : tasks) {
    SCOPED_TRACE(task.type);
    // Looks the task up again on each call, for its state changes between them.
    const auto shown = [this, &task] {
      for (const Value& row : ask("star/task", {})["taskList"].items()) {
        if (row["type"].text() == task.type) return row;
      }
      return Value();
    };
    EXPECT_EQ(shown()["isFinish"].whole(), 0);
    const std::int64_t before = balance();
    task.act();
    // The balance shows reward and cost together, so the cost is added back. Were the reward 10
    // for lighting three posts, the balance would rise by 7, and 7 + 3 gives 10 again. The
    // description has to promise just that number.
    const std::int64_t reward = balance() - before + task.spent;
    EXPECT_THAT(shown()["desc"].text(), testing::HasSubstr("奖励 " + std::to_string(reward) + " 颗流星"));
    EXPECT_EQ(shown()["isFinish"].whole(), 1);
    EXPECT_EQ(record(), balance());
    // The second time brings no reward but costs the same again, hence twice the cost in the check
    // below.
    task.act();
    EXPECT_EQ(balance(), before + reward - 2 * task.spent) << "once";
  }
  // One announcement for each task; doing it a second time announces nothing.
  EXPECT_EQ(told, std::vector<std::string>(std::size(tasks), "event_task_finish"));
}

TEST_F(WavesTest, tasksAreNewEachDay) {
  // One digit for each of the five tasks, in their order in the list. The last is done from the
  // start; the second is the one for an answer.
  const auto finished = [this] {
    std::string all;
    for (const Value& row : ask("star/task", {})["taskList"].items()) all += row["isFinish"].text();
    return all;
  };
  const auto answer = [this](std::string_view worry) {
    ask("feed/helpSend", Value::map({{"refFeedId", worry}, {"content", "下次你先讲。"}}));
  };
  const auto balance = [this] { return ask("star/task", {})["totalStarCount"].whole(); };
  EXPECT_EQ(finished(), "00001");
  answer("731");
  EXPECT_EQ(finished(), "00001") << "one's own worry is no stranger's";
  answer("632");
  EXPECT_EQ(finished(), "01001");
  const std::int64_t before = balance();
  // On the next day the digits are back to their beginning, though the answer below the worry is
  // still there.
  loop.runUntil(86'400);
  EXPECT_EQ(finished(), "00001");
  // Coming the very next day doesn't break the row of days, so it brings 10 and not the 5 with
  // which a new row starts.
  EXPECT_EQ(balance(), before + 10) << "for coming";
  // The same worry pays again on another day: 30 for the answer and the 10 from before make 40.
  answer("632");
  EXPECT_EQ(balance(), before + 40);
}

TEST_F(WavesTest, paysTwiceForTheSeventhDayInARow) {
  constexpr double Day = 86'400;
  // Asking is also what counts as being there: one request a day is enough to keep the row going.
  // The newest entry must be that of the login, so nothing else may earn or cost meteors in this
  // test.
  const auto login = [this] {
    const Value newest = ask("star/recordList", Value::map({{"index", 0}, {"count", 1}}))["recordList"][0];
    EXPECT_EQ(newest["recordType"].text(), "每日登录");
    return newest["starCount"].whole();
  };
  EXPECT_EQ(login(), 10) << "the person has been here for six days";
  // Leaves out more than a whole day without a request, which breaks the row. The next login is
  // therefore the first of a new one.
  loop.runUntil(2.5 * Day);
  for (int day = 1; day <= 7; ++day) {
    // Six days bring 5 each, and the seventh brings double.
    EXPECT_EQ(login(), day < 7 ? 5 : 10) << day;
    loop.runUntil(loop.now() + Day);
  }
}

// Each answer of the service that names somebody gives him the same name, face and sex; all faces are different, also
// from those in the rooms.
TEST_F(WavesTest, givesPeopleOneFace) {
  std::map<std::string, std::string> faces;  // whose each is
  // Walks through a reply of any shape, lists and maps at any depth, and looks at each part that
  // has both a name and a face. A lambda can't name itself, so it is handed to itself as "self".
  const auto look = [&](const auto& self, const Value& told) -> void {
    for (const Value& item : told.items()) self(self, item);
    for (const auto& [key, part] : told.entries()) self(self, part);
    const std::string face = told["photo"].text(told["avatar"].text()), name = told["name"].text();
    // Parts without a name can't be compared, and pictures that are no portraits may be shared by
    // several people.
    if (name.empty() || !face.starts_with("portrait_")) return;
    // An entry that is there already is left as it is, so the first name seen with a face is the
    // one that later ones are held against.
    const auto [known, isNew] = faces.emplace(face, name);
    EXPECT_TRUE(isNew || known->second == name) << face << " is " << name << " and " << known->second;
  };
  // The people in the data are put in first, so that faces met in the replies are compared with
  // theirs.
  look(look, readData(ServiceSettings().data + "/people.json"));
  // One set of fields serves several paths.
  const Value first = Value::map({{"index", 0}, {"count", 20}, {"supportRadio", 1}});
  for (const std::string_view path : {"feed/recommend", "feed/newest", "user/companion", "notify/lists", "match/fetch"})
    look(look, ask(path, first));
  for (const std::string_view kind : {"REWARD", "VOTE"})
    look(look, ask("notify/lists", Value::map({{"notifyListEnum", kind}})));
  for (int id = 20001; id <= 20017; ++id) look(look, ask("user/profile", Value::map({{"userId", id}})));
  for (const std::string_view answers : {"a", "b", "c", "d"})
    look(look, ask("register/index", Value::map({{"answerIds", answers}})));
  // The other direction: so far each face has one name, and now no name may have two faces.
  std::set<std::string> names;
  for (const auto& [face, name] : faces) EXPECT_TRUE(names.insert(name).second) << name << " has two faces";
  // Makes sure that the walk has found people at all; with no faces the checks above would pass
  // without having looked at anything.
  EXPECT_GE(faces.size(), 20u);
}

// Nobody has written anything before he came, and time doesn't run backwards.
TEST_F(WavesTest, knowsSinceWhenPeopleAreHere) {
  // Seconds since this person came, which is to be compared with the age of what he wrote.
  const auto floated = [this](std::string_view id) {
    return ask("user/profile", Value::map({{"userId", id}}))["profile"]["onlineTime"].num();
  };
  for (const std::string_view id : {"10001", "20001", "20005", "20007"}) {
    // The three kinds of rows on a page, numbered as in Waves::Kind.
    for (int type = 0; type < 3; ++type) {
      const Value fields = Value::map({{"userId", id}, {"type", type}, {"index", 0}, {"count", 20}});
      // A post that is two days old needs a writer who has been here for more than 172,800
      // seconds.
      for (const Value& row : ask("user/feedlists", fields)["feeds"]["feeds"].items())
        EXPECT_GT(floated(id), service.settings().unixTime() - row["source"]["createTime"].num()) << id;
    }
  }
  const double before = floated("20001");
  loop.runUntil(loop.now() + 60);
  EXPECT_EQ(floated("20001"), before + 60);
}

// The person's own record agrees with his page and his bell.
TEST_F(WavesTest, knowsWhatThePersonHasDoneAndHeard) {
  // "told" holds the comments that the person had a notice of, "days" the dates on which writing
  // brought him meteors, as month and day.
  std::set<std::string> told, days;
  // Three pages of twelve, from the notices and from the record alike. What lies further back
  // isn't seen.
  for (int index = 0; index < 36; index += 12) {
    const Value list = Value::map({{"notifyListEnum", "COMMENT_LIKE"}, {"index", index}, {"count", 12}});
    for (const Value& notice : ask("notify/lists", list)["lists"].items()) told.insert(notice["commentId"].text());
    const Value record = ask("star/recordList", Value::map({{"index", index}, {"count", 12}}))["recordList"];
    // The entries begin with the date, so "06-15 23:06" is cut to "06-15".
    for (const Value& row : record.items())
      if (row["recordType"].text() == "发电波奖励") days.insert(row["createTime"].text().substr(0, 5));
  }
  constexpr double Month = 30 * 86'400;
  const double now = service.settings().unixTime();
  for (const std::string& id : wavesOf("10001")) {
    const Value wave = post(id);
    // Older than 15 days: not compared, since neither list needs to reach back that far.
    if (now - wave["createTime"].num() > Month / 2) continue;  // nobody remembers
    // Brings the time to that of the phone before it becomes a date, because the record is written
    // in that time. In a zone eight hours ahead, a post from 17:00 UTC belongs to the next day.
    const std::string day = dateText(wave["createTime"].num() + service.settings().secondsEastOfUtc, "%m-%d");
    EXPECT_TRUE(days.contains(day)) << wave["content"].text() << " brought no meteors";
    const Value comments = ask("comment/lists", Value::map({{"feedid", id}, {"index", 0}, {"count", 20}}))["lists"];
    for (const Value& comment : comments.items()) {
      // The person gets no notice of his own comments.
      const bool isOwn = comment["user"]["userId"].text() == "10001";
      EXPECT_TRUE(isOwn || told.contains(comment["commentid"].text())) << comment["content"].text();
    }
  }
}

// What a link names is what opens: the topic, the show with its listeners, the page of the rules.
TEST_F(WavesTest, leadsWhereItSays) {
  // A link is JSON with the page under "m", and the parameters of the page are JSON in a text once
  // more, so both have to be parsed. The name of the page is "t" or, without that, "a". The result
  // is a copy of the parameters with the page added.
  const auto target = [](const Value& link) {
    const Value page = parseJson(link.text())["m"];
    return parseJson(page["prm"].text()).copy().set("page", page["t"].text(page["a"].text()));
  };
  // The row of topics in the feed must have the same order as this list, as they are compared one
  // by one.
  const Value categories = ask("feed/trends/category", {})["categories"];
  int topics = 0;
  // Filled by the row of topics and used by the rows after it. That row has to come first: a name
  // that isn't known yet would give an empty id here, and the comparison would fail.
  std::map<std::string, std::string> ids;  // of topics, by what they are called
  for (const Value& row : feed("recommend")["lists"].items()) {
    const Value source = row["source"], tag = source["trendsTag"], tail = source["tailVo"]["source"];
    for (const Value& topic : source["lists"].items()) {
      const std::string id = ids[topic["text"].text()] = target(topic["action"])["trendsId"].text();
      EXPECT_EQ(topic["text"], categories[topics]["name"]);
      // The number that a topic claims is compared with the rows on one page, so it can agree only
      // while the topic has no more than 12.
      const Value board = ask("feed/trends", Value::map({{"trendsId", categories[topics]["id"]}, {"count", 12}}));
      EXPECT_EQ(topic["desc"].text(), std::to_string(board["lists"].size()) + "条电波");
      // Moves on to the next category, which is why this comes after the other checks of the
      // topic.
      EXPECT_EQ(id, categories[topics++]["id"].text()) << topic["text"].text();
    }
    if (tag) {
      // The second piece of the tag is the name of the topic; the link must lead to the id that
      // belongs to that name.
      EXPECT_EQ(target(tag["action"])["trendsId"].text(), ids[tag["content"][1]["text"].text()]);
    }
    if (const Value id = target(tail["tailGoto"])["trendsId"]) {
      EXPECT_EQ(id.text(), ids[tail["title"].text()]);
    }
    if (const Value show = source["outerItem"]) {
      // Enters the room with just what the button carries, as a tap would do.
      const Value room = ask("radio/room/enter", target(show["button"]["btnGoto"]));
      EXPECT_THAT(show["content"].text(), testing::HasSubstr(room["title"].text()));
      EXPECT_EQ(room["speakers"][0]["name"], show["userVo"]["name"]);
      // By now the person is in the room and counted there, but the feed was read before he
      // entered, hence one less.
      EXPECT_EQ(std::to_string(room["heardBy"].whole() - 1) + " 颗星星正在收听", show["leftBottomDesc"].text());
    }
    // The announcement with this id shows the beginning of the rules and links to the post with
    // the whole text.
    if (source["feedid"].text() != "notice1") continue;
    const Value rules = post(target(source["detailGoto"])["feedid"].text());
    EXPECT_THAT(rules["content"].text(), testing::StartsWith(source["content"].text()));
  }
  // Had the feed no topics, the loop would have compared nothing.
  EXPECT_EQ(topics, 3);
}

TEST_F(WavesTest, countAVoteOnTheRadioAsOne) {
  // Finds the task by its type, so its place in the list doesn't matter here.
  const auto isDone = [this] {
    const Value tasks = ask("star/task", {})["taskList"];
    return std::ranges::any_of(
        tasks.items(), [](const Value& row) { return row["type"].text() == "vote" && row["isFinish"].whole() == 1; });
  };
  // The room has to exist before a vote can be held in it. Opening it doesn't fulfil the task yet.
  ask("radio/room/create", Value::map({{"title", "夜话"}}));
  EXPECT_FALSE(isDone());
  ask("radio/room/newvote", Value::map({{"title", "?"}, {"choices", R"(["a","b"])"}}));
  EXPECT_TRUE(isDone());
}

TEST_F(WavesTest, offersThanksOnlyForHelpWithOnesOwnWorries) {
  int answers = 0;
  for (const Value& row : feed("recommend")["lists"].items()) {
    const Value answer = row["source"];
    // Starts from the answers that offer thanks and follows each to its worry, which must be the
    // person's own.
    if (!answer["helpUserView"].flag()) continue;
    ++answers;
    EXPECT_EQ(post(answer["refFeedId"].text())["userId"].text(), "10001") << answer["content"].text();
  }
  // Makes sure that at least one answer offered thanks, or nothing would have been checked.
  EXPECT_GT(answers, 0);
}

TEST_F(WavesTest, leadsFromAnAnswerToNoHiddenWorry) {
  // Worry 731 belongs to the person, and 1006 answers it. Hiding the worry takes the link out of
  // the answer but leaves the answer in the feed; showing it again brings the link back.
  const auto hide = [this](int hides) { ask("feed/setPrivacy", Value::map({{"feedId", "731"}, {"privacy", hides}})); };
  EXPECT_TRUE(post("1006").has("refGoto"));
  hide(1);
  EXPECT_THAT(ids(feed("recommend")["lists"]), Contains("1006"));
  EXPECT_FALSE(post("1006").has("refGoto"));
  hide(0);
  EXPECT_TRUE(post("1006").has("refGoto"));
}

TEST_F(WavesTest, countsThanksForWhoeverGetsThem) {
  const auto of = [this](std::string_view user, std::string_view key) {
    return ask("user/profile", Value::map({{"userId", user}}))["profile"][key].whole();
  };
  // Taken before the thanks, as both are checked by how much they grow: the one who answered gains
  // 5 lights, the person 1 comment.
  const std::int64_t light = of("20003", "lightCount"), comments = of("10001", "commentCount");
  const Value thanks = ask("feed/answerThanks", Value::map({{"feedid", "1006"}}))["comment"];
  EXPECT_EQ(of("20003", "lightCount"), light + 5);
  EXPECT_EQ(of("10001", "commentCount"), comments + 1);
  // Thanks are a comment like others and can be deleted as such, which takes the one off the
  // person's count again.
  ask("comment/del", Value::map({{"feedid", "1006"}, {"commentid", thanks["commentid"]}}));
  EXPECT_EQ(of("10001", "commentCount"), comments);
}

TEST_F(WavesTest, hasPostsOfItsOwnForEachTopic) {
  // Says for each post in which topic it was met first. A post that is met a second time can't be
  // inserted, and the message then names both topics.
  std::map<std::string, std::string> topics;  // by post
  for (const std::string id : {"1", "2", "3"}) {
    const Value rows = ask("feed/trends", Value::map({{"trendsId", id}, {"index", 0}, {"count", 20}}))["lists"];
    EXPECT_GE(rows.size(), 5);
    for (const Value& row : rows.items()) {
      const std::string post = row["source"]["feedid"].text();
      EXPECT_TRUE(topics.emplace(post, id).second) << post << " is about " << topics[post] << " and " << id;
    }
  }
  // Joins two topics to check them at once: post 1012 must be in topic 1 and post 1010 in topic 2.
  EXPECT_EQ(topics["1012"] + topics["1010"], "12") << "as the posts themselves say";
}

TEST_F(WavesTest, refusesBlankAndCruelWords) {
  // Nothing at all is let through, but a text of nothing but blanks is refused with 400, just like
  // cruel words.
  for (const auto& [words, answer] : {std::pair{"晚安", 0}, {"", 0}, {" \n", 400}, {"你们都去死", 400}}) {
    ask("feed/check", Value::map({{"content", words}}));
    EXPECT_EQ(code, answer) << words;
  }
}

TEST_F(WavesTest, showsThePhotosThatWereSent) {
  // Pictures are sent as a JSON list of paths, and what comes back must name the same paths.
  const Value written = ask("feed/send", Value::map({{"content", "海"}, {"imageGuids", R"(["/album/sea.png"])"}}));
  EXPECT_EQ(written["pics"][0]["small"].text(), "/album/sea.png");
  const Value fields =
      Value::map({{"title", "?"}, {"vote", R"([{"text":"a","img":"/a.png"},{"text":"b","img":"/b.png"}])"}});
  EXPECT_EQ(ask("feed/send", fields)["voteInfo"]["options"][1]["img"]["origin"].text(), "/b.png");
  ask("photo/change", Value::map({{"photoId", "/album/sky.png"}}));
  EXPECT_EQ(ask("user/profile", Value::map({{"userId", "10001"}}))["profile"]["picture"]["url"].text(),
            "/album/sky.png");
}

TEST_F(WavesTest, asksForAnswersInPublicAndInPrivate) {
  // Collects the letter of each worry that drifts by; type 1 is a worry, as in Waves::Kind, and
  // thoughts are passed over. Eight tries must bring at least three worries, for the first three
  // letters are compared.
  std::string ways;
  for (int i = 0; i < 8; ++i) {
    const Value wave = ask("drift/salvage", Value::map({{"source", "gravitation"}}));
    if (wave["feed"]["type"].whole() == 1) ways += wave["helpMd5Group"].text();
  }
  EXPECT_EQ(ways.substr(0, 3), "BAC");
  // Takes the task by its place, so it depends on the one for answers being second in the list.
  const auto isDone = [this] { return ask("star/task", {})["taskList"][1]["isFinish"].whole() == 1; };
  const auto reply = [this](std::string_view text) {
    ask("drift/reply", Value::map({{"feedid", "9001"}, {"receiver", "20001"}, {"content", text}}));
  };
  // Two characters aren't enough for the task while seven are. Where the limit lies between them
  // isn't settled by this test.
  reply("抱抱");
  EXPECT_FALSE(isDone()) << "so few words bring nothing";
  reply("抱抱你，会好的");
  EXPECT_TRUE(isDone());
}

TEST_F(WavesTest, driftFromOneStrangerAfterAnother) {
  std::vector<std::string> authors;
  for (int i = 0; i < 8; ++i)  // for all of his meteors
    authors.push_back(ask("drift/salvage", Value::map({{"source", "gravitation"}}))["feed"]["userId"].text());
  // Begins at 4, so that four authors stand before each one that is checked: number 4 is held
  // against 0 to 3, number 7 against 3 to 6.
  for (std::size_t i = 4; i < authors.size(); ++i) {
    const auto before = std::span(authors).subspan(i - 4, 4);
    EXPECT_EQ(std::ranges::count(before, authors[i]), 0) << authors[i] << " comes again as number " << i;
  }
}

// A whole round of answers is given to different people, and what is said in private comes back.
TEST_F(WavesTest, bringsStrangersTogether) {
  std::set<std::string> asked;
  // Nine answers make a round. Each worry is answered before the next is asked for, since a worry
  // that has been answered doesn't drift by again.
  for (int answer = 0; answer < 9; ++answer) {
    const std::string worry = ask("feed/activityDrift", {})["feedid"].text();
    EXPECT_TRUE(asked.insert(worry).second) << worry;
    ask("feed/helpSend", Value::map({{"refFeedId", worry}, {"content", "慢慢来，会好的"}}));
  }
  ask("drift/reply", Value::map({{"feedid", "79"}, {"receiver", "20011"}, {"content", "真甜"}}));
  const auto heard = [this] { return ask("chat/answers", Value::map({{"from", 0}}))["list"]; };
  // At first there is just what the person has said himself; an answer takes Waves::Thinking, 20
  // seconds, to come.
  EXPECT_EQ(heard().size(), 1);
  // 30 seconds are more than the 20 that an answer takes.
  loop.runUntil(loop.now() + 30);
  EXPECT_EQ(heard()[1]["userId"].text(), "20011");
  EXPECT_TRUE(heard()[1]["theirs"]);
  // The answer to this is still on its way when the person speaks to the same stranger in the
  // chat, and then it is dropped. That leaves three entries: his first words, their answer and
  // these words. A fourth would be the late answer.
  ask("drift/reply", Value::map({{"feedid", "79"}, {"receiver", "20011"}, {"content", "还在吗"}}));
  ask("chat/say", Value::map({{"remoteId", "20011"}, {"text", "在忙吗"}}));
  loop.runUntil(loop.now() + 30);
  EXPECT_EQ(heard().size(), 3) << "no older answer comes below the newer one";
}

TEST_F(WavesTest, letsVisitorsJoin) {
  // Read before the person leaves any trace, as this is the number that has to be back once he has
  // joined as somebody new.
  const auto comments = [this] { return post("67")["commentNum"].whole(); };
  const std::int64_t before = comments();
  const auto say = [this](const Value& under) {
    return ask("comment/add", Value::map({{"feedid", "67"}, {"content", "真好"}, {"commentid", under}}))["commentid"];
  };
  // The inner call writes a comment, and the outer one puts a reply under it: two more in all.
  say(say(""));
  // Asserted, like the remark below: unless the traces are there first, finding them gone later
  // would prove nothing.
  ASSERT_EQ(comments(), before + 2);
  ask("intimacy/remark", Value::map({{"remoteUserId", "20003"}, {"remark", "小舟"}}));
  ASSERT_EQ(post("67")["userVo"]["remark"].text(), "小舟");
  ask("user/activeRole", Value::map({{"role", "2"}}));
  // "visitor" in place of a post's id turns the person into one. It lasts: the next request
  // doesn't say so and still gets 0, until he registers.
  EXPECT_EQ(feed("recommend", "visitor")["user"]["register"].whole(), 0);
  EXPECT_EQ(feed("recommend")["user"]["register"].whole(), 0);
  ask("register/indexV2", Value::map());
  EXPECT_EQ(feed("recommend")["user"]["register"].whole(), 1);
  const Value me = feed("recommend")["user"]["userId"];
  const Value profile = ask("user/profile", Value::map({{"userId", me}}))["profile"];
  // Counted from when he joined and not from when the earlier person came.
  EXPECT_LT(profile["onlineTime"].num(), 60);
  EXPECT_EQ(profile["postCount"].num(), 0) << "he has just come";
  EXPECT_EQ(profile["desc"].text(), "") << "and said nothing of himself";
  for (const Value& kind : ask("notify/kinds", {})["list"].items()) EXPECT_FALSE(kind.has("time")) << "no notice";
  EXPECT_EQ(post("67")["isLike"].num(), 0) << "nor has he liked anything";
  EXPECT_EQ(comments(), before) << "or said anything";
  EXPECT_EQ(post("67")["userVo"]["remark"].text(), "") << "he knows nobody";
  EXPECT_EQ(profile["activeRole"]["role"].text(), "1") << "nor has he chosen to help";
  // The older entries are gone as well; what is left is the login of the day on which he joined.
  EXPECT_EQ(ask("star/recordList", Value::map({{"count", 12}}))["recordList"].size(), 1) << "for today";
  // An ordinary id in the same field just puts that post first.
  EXPECT_EQ(ids(feed("newest", "1011")["lists"]).front(), "1011");
}

TEST_F(WavesTest, makesAnIdentityOfAnswers) {
  EXPECT_FALSE(ask("register/welcome", Value::map())["questions"].empty());
  // The chosen answers are sent as one text with commas. The name made of them is kept, too, and
  // is what the feed then calls the person.
  const Value identity = ask("register/index", Value::map({{"questionIds", "1,2,3"}, {"answerIds", "11,21,32"}}));
  EXPECT_FALSE(identity["attribute"].text().empty());
  EXPECT_EQ(feed("recommend")["user"]["name"].text(), identity["name"].text());
}

TEST_F(WavesTest, remembersWhatPeopleAreCalled) {
  const auto call = [this](std::string_view name) {
    ask("intimacy/remark", Value::map({{"remoteUserId", "20001"}, {"remark", name}}));
  };
  // Letters, digits and an underscore are allowed, unlike the sign and the picture that follow.
  call("小橘_1");
  for (const std::string_view odd : {"a!", "小橘🍊"}) {
    call(odd);
    EXPECT_EQ(code, 400) << odd;
  }
  // Asked after the refusals, so it also shows that these left the earlier name in place.
  EXPECT_EQ(post("1001")["userVo"]["remark"].text(), "小橘_1");
  const Value show = ask("radio/room/enter", Value::map({{"roomId", "fm1002"}}));
  // Searches the listeners as text, as it doesn't matter where among them the name stands.
  EXPECT_NE(toJson(show["listeners"]).find("小橘_1"), std::string::npos) << "on the radio, too";
  // The first notice must come from this person, for the checks below look at the first row alone.
  ask("intimacy/remark", Value::map({{"remoteUserId", "20014"}, {"remark", "老板"}}));
  const Value list = Value::map({{"notifyListEnum", "COMMENT_LIKE"}, {"index", 0}, {"count", 20}});
  EXPECT_THAT(ask("notify/kinds", {})["list"][0]["text"].text(), testing::StartsWith("老板 "));
  EXPECT_EQ(ask("notify/lists", list)["lists"][0]["user"]["name"].text(), "老板") << "and in the notices";
}

TEST_F(WavesTest, silencesTheRudeForAWhile) {
  // Returns the data itself as text: when a comment is refused for its tone, that is where the
  // reason stands.
  const auto say = [this](std::string_view text) {
    return ask("comment/add", Value::map({{"feedid", "1201"}, {"content", text}})).text();
  };
  EXPECT_NE(say("你闭嘴"), "") << "and says why";
  // Harmless words, refused with 517 because of those before them. The silence covers answers to
  // worries, too.
  say("对不起");
  EXPECT_EQ(code, 517);
  ask("feed/helpSend", Value::map({{"refFeedId", "632"}, {"content", "会好的"}}));
  EXPECT_EQ(code, 517) << "nor below a worry";
  // After 61 seconds the same words must be accepted.
  loop.runUntil(loop.now() + 61);
  say("对不起");
  EXPECT_EQ(code, 0);
}

// Pages close at the last answer of a round, and can be opened for another.
TEST_F(WavesTest, countsAnswersInRounds) {
  // The two ways to answer a worry, each with the number of answers in its round: 14 as a comment,
  // 9 as an answer.
  const struct {
    const char* path;
    Value fields;
    int last;
  } cases[] = {{"comment/add", Value::map({{"feedid", "632"}, {"content", "抱抱你"}, {"source", "act"}}), 14},
               {"feed/helpSend", Value::map({{"refFeedId", "632"}, {"content", "会好的"}, {"emotion", "0"}}), 9}};
  const auto answers = [this] { return ask("feed/profile", Value::map({{"feedid", "632"}}))["answerNum"].whole(); };
  for (const auto& each : cases) {
    const std::int64_t before = answers();
    // Two whole rounds, to see the count start over: for comments the 14th answer gives 14 and the
    // 15th gives 1 again.
    for (int answer = 0; answer < 2 * each.last; ++answer)
      EXPECT_EQ(ask(each.path, each.fields)["answerSendNum"].num(), answer % each.last + 1) << each.path;
    // The number below the worry doesn't start over. It grows by 28 for the comments and then by
    // 18 for the answers.
    EXPECT_EQ(answers(), before + 2 * each.last) << each.path << ": they stand below the worry";
  }
}

// Some open as a card, some with what they have done in place of their time here.
TEST_F(WavesTest, tellsHowPeopleOpen) {
  // Notes which ways were met at all. The set is sorted, so the check at the end can name them in
  // alphabetical order.
  std::set<std::string> ways;
  for (const Value& row : ask("comment/lists", Value::map({{"feedid", "1001"}, {"count", "20"}}))["lists"].items()) {
    const Value user = row["source"]["user"];
    const Value profile = ask("user/profile", Value::map({{"userId", user["userId"]}}))["profile"];
    for (const std::string_view way : {"minicard", "showInteract"}) {
      // Must be the same in a comment and on the page of its writer, also where both lack it.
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
  // The worry has to start without answers, as the checks below expect exactly one.
  EXPECT_THAT(answers(), ElementsAre());
  const Value fields = Value::map({{"refFeedId", "632"}, {"content", "下次你先讲。"}, {"emotion", "1"}});
  const Value written = ask("feed/helpSend", fields);
  EXPECT_THAT(answers(), ElementsAre(written["feedid"].text()));
  EXPECT_EQ(post("632")["answerNum"].whole(), 1);
  // No title was sent: the answer takes that of its worry.
  EXPECT_EQ(written["title"].text(), post("632")["title"].text());
}

TEST_F(WavesTest, nodInPrivate) {
  // The path starts from the working directory, so the test has to be run from the folder that
  // holds "local_service".
  const Value nods = readData("local_service/data/small_talk.json")["nods"];
  const auto isNod = [&nods](const Value& text) { return std::ranges::count(nods.items(), text) > 0; };
  const auto say = [this] { return ask("chat/say", Value::map({{"remoteId", "20003"}, {"text", "hello"}}))["text"]; };
  // The same words twice in a row have to get two different nods.
  const Value first = say(), second = say();
  EXPECT_TRUE(isNod(first) && isNod(second) && first != second) << first.text() << second.text();
  ask("drift/reply", Value::map({{"feedid", "68"}, {"receiver", "20005"}, {"content", "hello"}}));
  // Answers to what drifts by take 20 seconds, unlike those in the chat above, which come with the
  // reply.
  loop.runUntil(loop.now() + 25);
  // Starting from 1 leaves out the person's own words, so the first row is what came back.
  EXPECT_TRUE(isNod(ask("chat/answers", Value::map({{"from", 1}}))["list"][0]["text"])) << "he has thought about it";
}

}  // namespace
}  // namespace kx::service
