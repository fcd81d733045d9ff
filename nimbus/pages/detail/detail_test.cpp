/*
 * Drives the page of a single post from outside, on a simulated phone. The tests lay out answers
 * by address, open the page, tap, drag and type, let time pass with phone.advance(), and then
 * compare the texts shown, the requests sent and the events posted. on() sets a lasting answer,
 * hold() keeps requests waiting for answer(), and fail() lets them get none, which is how a test
 * chooses the order in which things arrive. LongDiscussion adds helpers for lists of several
 * pages. Answers must be set before the step that asks for them.
 */
#include <algorithm>
#include <map>
#include <set>

#include "local_service/attach.h"
#include "nimbus/pages/detail/DetailFixture.h"
#include "platform/services/HostNavigator.h"
#include "platform/values/Json.h"
#include "platform/views/HostEditText.h"
#include "platform/views/HostTableView.h"

namespace kx::nimbus {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

// The addresses that the page asks, and the events it posts: Status carries the post's new total,
// Theme5 the comment under which something changed, and Deleted says that a post is gone.
constexpr std::string_view Profile = "v4/nimbus/feed/profile", Lists = "v4/nimbus/comment/lists",
                           Folds = "v4/nimbus/comment/foldLists", Second = "v4/nimbus/comment/second",
                           Add = "v4/nimbus/comment/add", Del = "v4/nimbus/comment/del",
                           Status = "NIMBUS_BUSINESS_FEED_STATUS",
                           Theme5 = "NIMBUS_BUSINESS_THEME5_COMMENT_LIKE_STATUS", Deleted = "event_feed_delete_finish";

// Two at a time: each ends by itself, and what is written meanwhile stays.
TEST_F(DetailTest, keepsWhatIsWrittenWhileAnotherCommentIsOnItsWay) {
  phone.http.on(Profile, detail());
  phone.http.on(Lists, page({}));
  open(R"({"feedid": "1"})");
  const auto begin = [this](std::string_view text) {
    phone.tap(Point{100, 775});
    phone.advance(0.3);
    phone.type(text);
    phone.advance(0.3);
  };
  // The first answer is kept back until the second text stands in the line. Clearing the line for
  // the first comment must not take the second one with it.
  phone.http.hold(Add);
  begin("one");
  tap("发送");
  begin("two");
  phone.http.answer(Add, ok(comment("a", "{}")));
  phone.advance(0.5);
  tap("发送");
  EXPECT_EQ(phone.http.count(Add), 2);
  // The second request carries what was typed while the first was out.
  EXPECT_THAT(sent(Add)["content"].text(), HasSubstr("two"));
}

// ---- Opening

TEST_F(DetailTest, readsAPostToTheEnd) {
  const auto service = service::serve(phone);
  open(R"({"feedid": "1001"})");
  phone.advance(6);  // the assistant's tip has gone
  // No single screen holds the whole post, so the texts are gathered at each stop and checked
  // together at the end.
  std::vector<std::string> seen;
  const auto look = [&] {
    for (const std::string& text : phone.texts()) seen.push_back(text);
  };
  for (int i = 0; i < 8; ++i) {
    // Only after the first drag, which has brought the replies into sight.
    if (i == 1) tap("显示全部 5");
    look();
    phone.drag({187, 500}, {187, 200}, 1);
    phone.advance(1);
  }
  tap("以下是折叠评论");
  phone.drag({187, 500}, {187, 200}, 1);
  look();
  for (const std::string text : {"全部评论 (14)", "海边常客", "1.3K", "那就说好了，周末见", "给写信的人留一束光。",
                                 "以下是折叠评论", "。。。。。。", "今天的风一定也记得你"}) {
    EXPECT_THAT(seen, Contains(text));
  }
  // Dragging on after they were opened doesn't ask for the folded comments a second time.
  EXPECT_EQ(phone.http.count(Folds), 1);
  EXPECT_EQ(phone.lastCall("statistics.exposure")["require_id"].text(), "14699");
}

TEST_F(DetailTest, opensWithWhatItIsGiven) {
  // The keyboard is asked for with a text here and with a number in
  // letsPeopleWriteBeforeThePostHasCome; the page has to take both.
  const struct {
    const char* name;
    const char* params;
    bool stays, isAnswer, writes;
  } cases[] = {
      {"a post", R"({"feedid": "1"})", true, false, false},
      {"its other name", R"({"feedId": "1"})", true, false, false},
      {"no post", "{}", false, false, false},
      {"an answer", R"({"feedid": "1", "type": 2})", true, true, false},
      {"to be commented", R"({"feedid": "1", "isShowKeyboard": "1"})", true, false, true},
  };
  phone.http.on(Profile, detail());
  phone.http.on(Lists, page({comment("a", R"({"user": {"userId": "9", "name": "Ada"}})")}));
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    const int before = phone.http.count(Profile);
    phone.open("FeedDetailView.vela", parseJson(each.params));
    phone.advance(0.6);
    // The bool counts as 1 or 0: with an id the post is asked for once, and without one not at
    // all. The rest is skipped then, as there is no page to look at.
    EXPECT_EQ(phone.http.count(Profile) - before, each.stays);
    if (!each.stays) continue;
    EXPECT_EQ(phone.shows("回复详情"), each.isAnswer);
    EXPECT_EQ(phone.shows("星主"), !each.isAnswer);
    EXPECT_EQ(phone.window().typing() != nullptr, each.writes);
  }
}

TEST_F(DetailTest, leadsFromAnAnswerToItsWorry) {
  // refGoto is where a tap on the title leads. The second half leaves it out.
  phone.http.on(Profile, detail(R"({"title": "why?", "answerNum": 3, "refGoto": "worry!"})"));
  open(R"({"type": 2})");
  EXPECT_TRUE(phone.shows("3人回复 · 0人浏览"));
  std::vector<PageAnimation> ways;
  phone.host.navigator.onOpen = [&ways](std::string_view, PageAnimation way, bool) { ways.push_back(way); };
  tap("why?");
  EXPECT_THAT(ways, ElementsAre(PageAnimation::None));
  phone.http.on(Profile, detail(R"({"title": "why?"})"));
  open(R"({"type": 2})");
  // Opening the page is noted in ways as well, so the list is emptied before the tap that counts.
  ways.clear();
  tap("why?");
  EXPECT_EQ(phone.toasts.back(), "内容已被设置为仅求助者可见");
  // Without a target the tap ends in a message, and no page opens.
  EXPECT_TRUE(ways.empty());
}

TEST_F(DetailTest, leavesAPostThatIsGone) {
  // 501 and 515 mean that the post is gone, and the page leaves; 502 is a failure like others,
  // after which it stays.
  for (const auto& [code, leaves] : {std::pair{501, 1}, {515, 1}, {502, 0}}) {
    phone.http.on(Profile, refusal(code, "gone"));
    phone.http.on(Lists, refusal(code));
    const int before = countPosted(Deleted);
    phone.open("FeedDetailView.vela", Value::map({{"feedid", "1"}}));
    // Looked at early on purpose: a page that is about to close must not show the failure first.
    // PostComments::taken() keeps such a refusal back until the post has been heard of.
    phone.advance(0.3);
    EXPECT_EQ(phone.shows("网络开小差了"), leaves == 0) << code;
    phone.advance(0.3);
    EXPECT_EQ(countPosted(Deleted) - before, leaves) << code;
    // The page closes half a second after the event, so this step reaches past it.
    phone.advance(0.5);
    EXPECT_EQ(phone.host.navigator.pages().empty(), leaves == 1) << code;
  }
}

// It may have gone a moment after it came, or its own answer was lost.
TEST_F(DetailTest, saysThatCommentsAreRefusedOnceItStays) {
  // The refusal by itself would mean that the post is gone, and so nothing is said of it while the
  // post is on its way.
  phone.http.on(Lists, refusal(501));
  // Either the post comes after all or its request is refused with 500. In both cases the page
  // stays, and the refusal of the comments has to be told.
  for (const Value& post : {Value(detail(R"({"commentNum": 0})")), Value(refusal(500))}) {
    phone.http.hold(Profile);
    open();
    EXPECT_FALSE(phone.shows("网络开小差了"));
    phone.http.answer(Profile, post);
    phone.advance(0.5);
    EXPECT_TRUE(phone.shows("网络开小差了"));
  }
  phone.http.on(Profile, detail());
  phone.http.on(Lists, page({comment("a")}));
  tap("重新加载");
  // The button still works after a refusal that was told late.
  EXPECT_THAT(says(), ElementsAre("a"));
}

TEST_F(DetailTest, leadsToTheCommentForWhichItWasOpened) {
  phone.http.on(Profile, detail());
  std::vector<Value> many;
  // From a to y, 25 comments, so that the page is long enough to be moved.
  for (char id = 'a'; id < 'z'; ++id) many.push_back(comment(std::string(1, id)));
  phone.http.on(Lists, page(many));
  const auto top = [this] { return phone.find("全部评论 (5)")->frameInWindow().y; };
  open(R"({"firstCommentId": "b"})");
  // The list begins with a, so a page opened for b isn't moved. That gives the height from which
  // the others are measured.
  const double resting = top();
  open(R"({"firstCommentId": "a"})");
  phone.advance(0.5);
  // Opened for a, the comments have moved up by more than 50, past the post.
  EXPECT_LT(top(), resting - 50);
  EXPECT_EQ(sent(Lists)["topCommentId"].text(), "a");

  phone.http.hold(Profile);
  open(R"({"firstCommentId": "a"})");
  phone.advance(0.5);
  phone.http.answer(Profile, detail());
  phone.advance(1);
  EXPECT_LT(top(), resting - 50) << "also when the post comes after its comments";

  // The post gets no answer at first. The page asks again by itself within the seven seconds, and
  // must still remember which comment it was opened for.
  phone.http.fail(Profile);
  open(R"({"firstCommentId": "a"})");
  phone.http.on(Profile, detail());
  phone.advance(7);
  EXPECT_LT(top(), resting - 50) << "and when it was lost at first";

  phone.http.hold(Profile);
  open(R"({"firstCommentId": "a"})");
  phone.advance(0.5);
  // He scrolls before the post is there. From then on the page may not jump to the comment,
  // however late the post comes.
  for (int i = 0; i < 2; ++i) phone.drag({187, 600}, {187, 200}, 0.5);
  phone.advance(5);
  const std::string read = says().front();
  ASSERT_NE(read, "a");
  // Measured by a comment he is reading, since the post comes in above it and moves everything
  // below.
  const double place = phone.find("says " + read)->frameInWindow().y;
  phone.http.answer(Profile, detail());
  phone.advance(1);
  ASSERT_TRUE(phone.shows("says " + read)) << "he reads on by then";
  EXPECT_NEAR(phone.find("says " + read)->frameInWindow().y, place, 1);

  std::string story;
  // Sixty lines push the comments off the screen, so says a is in sight only if the page has moved
  // there by itself.
  for (int line = 0; line < 60; ++line) story += "and then\n";
  phone.http.on(Profile, ok(detail()["data"].copy().set("content", story)));
  for (const bool readsOn : {false, true}) {
    phone.http.fail(Lists);
    open(R"({"firstCommentId": "a"})");
    // A single drag is enough to show that he reads on, and the late comments then leave him where
    // he is.
    if (readsOn) phone.drag({187, 600}, {187, 400}, 0.5);
    phone.advance(1);
    phone.http.on(Lists, page(many));
    phone.advance(7);
    EXPECT_EQ(phone.shows("says a"), !readsOn) << "the comments came late, below a long post";
  }
}

// ---- Lists

TEST_F(DetailTest, goesOnWhereThePageBeforeEnded) {
  phone.http.on(Profile, detail());
  phone.http.on(Lists, [](const auto& request) {
    const bool first = request.params["index"].text() == "0";
    // Only two rows come, but the answer says count 20. The second answer repeats b, as happens
    // when somebody writes between two questions.
    return first ? page({comment("a"), comment("b")}, R"({"count": 20, "remain": 1})")
                 : page({comment("b"), comment("c")}, R"({"index": 20, "bottomContent": "the end"})");
  });
  open();
  // The next index follows from what the service counts and not from the two rows received, which
  // would give 2.
  EXPECT_EQ(sent(Lists)["index"].text(), "20");
  // b came twice and stands there once, as addNew() skips ids that are known.
  EXPECT_THAT(says(), ElementsAre("a", "b", "c"));
  EXPECT_TRUE(phone.shows("the end"));
}

TEST_F(DetailTest, offersToTryAgain) {
  phone.http.on(Profile, detail(R"({"commentNum": 0})"));
  phone.http.on(Lists, refusal(500, "tired"));
  open();
  EXPECT_TRUE(phone.shows("网络开小差了"));
  EXPECT_THAT(phone.toasts, ElementsAre());
  phone.http.hold(Lists);
  const int before = phone.http.count(Lists);
  // The first tap starts the load. load() ignores the other two while that first page is on its
  // way, or each tap would put the answer off again.
  for (int i = 0; i < 3; ++i) tap("重新加载"), phone.advance(1);
  EXPECT_EQ(phone.http.count(Lists), before + 1) << "an impatient finger gets the first answer";
  phone.http.answer(Lists, page({}));
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("这条电波还没有收到回音"));

  // A further page that fails is no end of the list.
  phone.http.on(Lists, [](const auto& request) {
    // The first page comes and says that there is more, and the second one is refused.
    return request.params["index"].text() == "0" ? page({comment("a")}, R"({"remain": 1})") : refusal(501);
  });
  open();
  EXPECT_FALSE(phone.shows("到达了小云穹的尽头"));
  phone.http.on(Lists, page({comment("b")}, R"({"index": 1})"));
  const HostView* const last = phone.find("says a");
  // Below the last comment stands the row that offers another try.
  phone.tap({187, last->frameInWindow().bottom() + 60});
  phone.advance(0.5);
  EXPECT_THAT(says(), ElementsAre("a", "b"));
}

// Its comments stand there all the same, and those that were lost with it come with it.
TEST_F(DetailTest, fillsByItselfWhenNoAnswerCame) {
  // Goes through four cases: whether the comments are lost with the post, and whether he asks for
  // the menu while the post is missing.
  for (const bool losesComments : {false, true}) {
    for (const bool wantsMore : {false, true}) {
      SCOPED_TRACE(testing::Message() << losesComments << wantsMore);
      phone.toasts.clear();
      phone.http.on(Lists, page({comment("a")}));
      phone.http.fail(Profile);
      if (losesComments) phone.http.fail(Lists);
      open();
      // One message is enough, even when both requests got no answer.
      EXPECT_THAT(phone.toasts, ElementsAre(HasSubstr("网络")));
      EXPECT_EQ(phone.shows("says a"), !losesComments);
      EXPECT_EQ(phone.shows("重新加载"), losesComments);
      phone.http.on(Lists, page({comment("a")}));
      phone.http.on(Profile, detail(R"({"isOwner": 1})"));
      if (wantsMore) phone.tapPicture("more_gray");
      // Nothing is tapped to reload: the page asks again by itself within these seconds.
      phone.advance(6);
      EXPECT_TRUE(phone.shows("post 1") && phone.shows("says a"));
      // The menu that he asked for opens along with the post, and doesn't open unasked.
      EXPECT_EQ(phone.shows("删除"), wantsMore);
    }
  }
}

TEST_F(DetailTest, foldsWhatTheServiceHasFolded) {
  phone.http.on(Profile, detail(R"({"commentNum": 0})"));
  // No comment in the list, but the sign that some are folded, so the page shows the way to them
  // instead of saying that there are none.
  phone.http.on(Lists, page({}, R"({"hasFold": true})"));
  phone.http.on(Folds, [](const auto& request) {
    return request.params["index"].text() == "0" ? page({comment("a")}, R"({"remain": 1})")
                                                 : page({comment("b")}, R"({"index": 1})");
  });
  open();
  tap("以下是折叠评论");
  // The second page came without another tap, since the first one said that more remained.
  EXPECT_THAT(says(), ElementsAre("a", "b"));
  EXPECT_TRUE(phone.shows("部分评论可能包含无意义内容，平台折叠展示"));
  EXPECT_TRUE(phone.shows("到达了小云穹的尽头"));
  EXPECT_FALSE(phone.shows(" · 回复"));
  tap("以下是折叠评论");
  EXPECT_THAT(says(), ElementsAre());

  // An answer that comes when they are closed again belongs to nobody.
  phone.http.hold(Folds);
  // Opened and closed again while the request waits. toggleFolded() has started the folded list
  // over by the time the first answer comes, so only the answer after the next opening fills it.
  tap("以下是折叠评论");
  tap("以下是折叠评论");
  phone.http.answer(Folds, page({comment("a")}));
  tap("以下是折叠评论");
  phone.http.answer(Folds, page({comment("a")}));
  phone.advance(0.5);
  EXPECT_THAT(says(), ElementsAre("a"));
}

TEST_F(DetailTest, showsMoreReplies) {
  phone.http.on(Profile, detail());
  phone.http.on(Lists,
                page({comment("a", R"({"hasMore": 1, "childCount": 5})").set("childs", replies({"b", "c", "d"}))}));
  open();
  // A refusal leaves the way to the replies in place, so that the same text can be tapped again.
  phone.http.on(Second, refusal(1));
  tap("显示全部 5");
  phone.http.on(Second, ok(Value::map({{"lists", replies({"d", "e"})}, {"remain", 1}})));
  tap("显示全部 5");
  // Three replies are shown and no place is noted yet, so their number is the index.
  EXPECT_EQ(sent(Second)["index"].text(), "3");
  phone.http.on(Second, ok(Value::map({{"lists", replies({"f"})}, {"remain", 0}})));
  tap("显示全部 5");
  // d and e came, of which d was there already. The index goes from 3 to 5 by the rows received,
  // although only four replies are shown.
  EXPECT_EQ(sent(Second)["index"].text(), "5");
  EXPECT_THAT(says(), ElementsAre("a", "b", "c", "d", "e", "f"));
  // With remain at 0 nothing is left to ask for, and the button goes.
  EXPECT_FALSE(phone.shows("显示全部"));
}

// The reader's own reply stands behind those that he hasn't seen, and comes once more with them. What he takes away
// moves them forward.
TEST_F(DetailTest, losesNoReplyBehindTheReadersOwn) {
  phone.http.on(Profile, detail());
  const Value shown =
      Value::list({comment("b", R"({"type": 2, "isCommentOwner": 1})"), comment("c", R"({"type": 2})")});
  phone.http.on(Lists, page({comment("a", R"({"hasMore": 1, "childCount": 3})").set("childs", shown)}));
  phone.http.on(Add, ok(comment("own", R"({"type": 2})")));
  open();
  tap("says a");
  write("hello");
  // The service counted 3 replies, and his own makes 4.
  EXPECT_TRUE(phone.shows("显示全部 4"));
  phone.press(phone.find("says b")->frameInWindow().center(), 0.7);
  phone.advance(0.5);
  tap("删除评论");
  phone.http.on(Second, ok(Value::map({{"lists", replies({"d", "own"})}, {"remain", 0}})));
  tap("显示全部 3");
  // Two replies were shown when he added his own, so the place was noted as 2, and deleting b
  // moves it to 1. Counting the rows in sight, c and own, would give 2 and leave out d.
  EXPECT_EQ(sent(Second)["index"].text(), "1");
  // own comes again in the answer and keeps its place, so d lands behind it.
  EXPECT_THAT(says(), ElementsAre("a", "c", "own", "d"));
}

// ---- Writing

TEST_F(DetailTest, putsACommentWhereItBelongs) {
  // For each way to write: what is tapped, what the request must say, where the new comment
  // stands, and the comment named in the event. In the last case he answers b, but the service
  // returns a comment that is no reply.
  const struct {
    const char* name;
    const char* to;  // what is tapped first
    int type;
    const char* id;
    std::vector<std::string> after;
    const char* under;
  } cases[] = {
      {"on the post", "评论", 1, "", {"new", "a", "b", "c"}, ""},
      {"to a comment", "says a", 1, "a", {"a", "b", "new", "c"}, "a"},
      {"to a reply", "says b", 2, "b", {"a", "b", "new", "c"}, "a"},
      {"to one that its author has deleted meanwhile", "says b", 2, "b", {"new", "a", "b", "c"}, ""},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    // The type in the answer decides the place, not the one in the request: without type 2
    // placeFor() drops the thread, and the comment goes to the top.
    phone.http.on(Add, ok(comment("new", *each.under ? R"({"type": 2})" : "{}")));
    phone.http.on(Profile, detail(R"({"commentNum": 3, "voteInfo": {"icon": "v"}, "refUserId": "8"})"));
    phone.http.on(Lists, page({comment("a").set("childs", replies({"b"})), comment("c")}));
    open();
    if (each.name == std::string("on the post")) {
      phone.tapPicture("nimbus_comment");
    } else {
      phone.tap(each.to);
    }
    phone.advance(0.5);
    const int before = phone.http.count(Add);
    // The request goes out from here in each case, whatever was tapped to open the line.
    write("hello");
    phone.advance(0.5);
    EXPECT_EQ(phone.http.count(Add), before + 1);
    EXPECT_EQ(sent(Add)["content"].text(), R"([{"type":1,"text":"hello"}])");
    EXPECT_EQ(sent(Add)["type"].num(), each.type);
    EXPECT_EQ(sent(Add)["commentid"].text(), each.id);
    // The post has a vote and a refUserId, and both go along with the comment.
    EXPECT_EQ(sent(Add)["recType"].text() + sent(Add)["refUserId"].text(), "vote8");
    EXPECT_FALSE(sent(Add).has("logMap"));
    EXPECT_EQ(says(), each.after);
    EXPECT_TRUE(phone.shows("全部评论 (4)"));
    EXPECT_EQ(lastPosted(Status)["total"].num(), 4);
    // An answer to b is told under a, since other pages know the thread and not the single reply.
    EXPECT_EQ(lastPosted(Theme5)["commentid"].text() + lastPosted(Theme5)["countType"].text(),
              each.under + std::string("add"));
    // The line is empty again once the comment is out.
    EXPECT_FALSE(phone.shows("hello"));
  }
}

TEST_F(DetailTest, keepsTheTextThatDidNotArrive) {
  phone.http.on(Profile, detail());
  phone.http.on(Lists, page({comment("a")}));
  // The refusal carries a text in data, with which another page is opened above this one.
  phone.http.on(Add, refusal(517, "no").set("ec", 517).set("data", "be kind"));
  open();
  tap("says a");
  EXPECT_TRUE(phone.shows("回复by a"));
  write("hello");
  EXPECT_THAT(phone.opened.back(), HasSubstr("NimbusNoSpeaAlterView.vela"));
  // Goes back only if that page is really open, or it would leave the post itself.
  if (phone.host.navigator.pages().size() > 1) phone.back();
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("hello"));
  phone.http.on(Add, ok(comment("new", R"({"type": 2})")));
  tap("发送");
  // Not only the text but also whom it answers has outlasted the refusal.
  EXPECT_EQ(sent(Add)["commentid"].text(), "a");
  EXPECT_THAT(phone.toasts, ElementsAre("no", "评论成功"));
}

TEST_F(DetailTest, answersTheSamePersonTwice) {
  phone.http.on(Profile, detail());
  phone.http.on(Lists, page({comment("a")}));
  phone.http.hold(Add);
  open();
  tap("says a");
  write("one");
  // He turns to the same comment while his first answer is still out. When that arrives, the line
  // must not fall back to the post.
  tap("says a");
  phone.http.answer(Add, ok(comment("new", R"({"type": 2})")));
  phone.advance(0.5);
  write("two");
  EXPECT_EQ(phone.http.count(Add), 2);
  EXPECT_EQ(sent(Add)["content"].text(), R"([{"type":1,"text":"two"}])");
  // The second text goes to a as well.
  EXPECT_EQ(sent(Add)["commentid"].text(), "a");
}

// He has opened the line once more, and closes it without a word.
TEST_F(DetailTest, turnsToThePostOnceSomebodyWasAnswered) {
  // Only a comment that has arrived sets the line back to the post. After a refusal, or if nothing
  // was sent, it still answers a.
  const struct {
    const char* name;
    bool writes;
    Value answer;
    bool isForPost;
  } cases[] = {{"he has said it", true, ok(comment("new", R"({"type": 2})")), true},
               {"it was refused", true, refusal(500), false},
               {"he has said nothing", false, {}, false}};
  phone.http.on(Profile, detail());
  phone.http.on(Lists, page({comment("a")}));
  for (const auto& each : cases) {
    for (const bool isSlow : {false, true}) {  // the answer comes after he has closed the line
      SCOPED_TRACE(testing::Message() << each.name << isSlow);
      const auto answer = [&] {
        phone.http.answer(Add, each.answer);
        phone.advance(0.5);
      };
      open();
      phone.http.hold(Add);
      tap("says a");
      if (each.writes) write("one");
      // Opens the line once more, empties it and closes it; the answer comes before or after this,
      // depending on isSlow.
      phone.tap(*phone.find<HostEditText>());
      phone.advance(0.5);
      if (!isSlow) answer();
      phone.find<HostEditText>()->text("");
      phone.back();
      phone.advance(0.5);
      if (isSlow) answer();
      EXPECT_EQ(phone.shows("回复by a"), !each.isForPost);
      phone.tap(*phone.find<HostEditText>());
      phone.advance(0.5);
      write("two");
      // The name shown above could be right by chance, so the next request is checked too: empty
      // for the post, a for the comment.
      EXPECT_EQ(sent(Add)["commentid"].text(), each.isForPost ? "" : "a");
      answer();
    }
  }
}

TEST_F(DetailTest, saysWhereToLookBeforeACommentIsSentAgain) {
  phone.http.on(Profile, detail());
  phone.http.on(Lists, page({}));
  // Without any answer nobody knows whether the comment arrived. The text stays, and the message
  // tells him to look before he sends it again.
  phone.http.fail(Add);
  open();
  phone.tapPicture("nimbus_comment");
  phone.advance(0.5);
  write("hello");
  EXPECT_THAT(phone.toasts, ElementsAre("网络异常，重新评论前请先查看评论"));
  EXPECT_TRUE(phone.shows("hello"));
}

// He is told to look there, and at first no answer comes to that either.
TEST_F(DetailTest, showsSecondsLaterWhetherACommentIsOut) {
  phone.http.on(Profile, detail());
  phone.http.on(Lists, page({comment("a")}));
  phone.http.fail(Add);
  open();
  phone.tapPicture("nimbus_comment");
  phone.advance(0.5);
  // The list that would show whether it is out gets no answer either, so it takes a later try to
  // settle it.
  phone.http.fail(Lists);
  write("hello");
  phone.http.on(Lists, page({comment("own"), comment("a")}));
  phone.advance(7);
  // own can only have come with the list, as the request that wrote it was never answered.
  EXPECT_THAT(says(), ElementsAre("own", "a"));
}

// He writes it while the list is on its way. That one is older, and his likes are lost, too.
TEST_F(DetailTest, showsACommentThatWasLostBeforeTheOthersCame) {
  constexpr std::string_view Like = "v4/nimbus/feed/like";
  phone.http.on(Profile, detail());
  phone.http.hold(Lists);
  phone.http.fail(Add);
  phone.http.fail(Like);
  open();
  phone.tapPicture("nimbus_comment");
  phone.advance(0.5);
  write("hello");
  // Each lost like is a reason to ask for the list anew, while the first one is still out.
  for (int i = 0; i < 3; ++i) tap("点赞"), phone.advance(2);
  ASSERT_EQ(phone.http.count(Like), 3);
  EXPECT_EQ(phone.http.count(Lists), 1) << "started over each time it would never come";
  phone.http.answer(Lists, page({comment("a")}));
  phone.advance(0.5);
  // The old list is shown as soon as it comes, even though it doesn't know his comment yet.
  EXPECT_THAT(says(), ElementsAre("a"));
  phone.http.answer(Lists, page({comment("own"), comment("a")}));
  phone.advance(10);
  EXPECT_THAT(says(), ElementsAre("own", "a"));
  // Four losses lead to a single further request: loadAnew() only marks the list on its way as
  // outdated, and taken() asks once more after it.
  EXPECT_EQ(phone.http.count(Lists), 2);
}

// He has read several pages of comments, and is back at the first one.
class LongDiscussion : public DetailTest {
 protected:
  using Pages = std::map<int, Value>;  // by the number of the comment with which they begin

  // The end is not included: 0 and 20 give c0 to c19. The index is the number of the first
  // comment, so that ids and places match.
  static Value pageOf(int from, int to, bool hasMore) {
    std::vector<Value> rows;
    for (int i = from; i < to; ++i) rows.push_back(comment("c" + std::to_string(i)));
    return page(rows, toJson(Value::map({{"index", from}, {"remain", int(hasMore)}})));
  }
  // Any other page gets `otherwise`; absent: it waits.
  void answer(const Pages& pages, const Value& otherwise = {}) {
    // Copies the pages into the handler, which is called long after answer() has returned.
    phone.http.on(Lists, [=](const auto& request) {
      const auto found = pages.find(int(request.params["index"].num()));
      return found == pages.end() ? otherwise : found->second;
    });
  }
  // Drags start at 400: a smaller target reads on, and a larger one goes back up.
  void scroll(int times, double to, double rest = 1) {
    for (int i = 0; i < times; ++i) phone.drag({187, 400}, {187, to}, 0.5), phone.advance(rest);
  }
  void readTo(std::string_view last) {
    phone.http.on(Profile, detail());
    open();
    scroll(20, 0);
    // A failed ASSERT here leaves only this helper, not the test that called it.
    ASSERT_THAT(says(), Contains(last));
  }
  void goBackUp() {
    scroll(30, 800);
    ASSERT_THAT(says(), Contains("c0"));
  }
  // Neither does an answer come to his comment, nor to the question whether it is out.
  void loseComment() {
    // Both have to fail: a list that came at once would end the uncertainty which these tests are
    // about.
    phone.http.fail(Add);
    phone.http.fail(Lists);
    phone.tapPicture("nimbus_comment");
    phone.advance(0.5);
    write("hello");
    phone.advance(0.5);
  }
  void writeAnother() {
    phone.http.on(Add, ok(comment("new")));
    phone.tap(*phone.find<HostEditText>());
    phone.advance(0.5);
    write("new");
    phone.advance(0.5);
    // Makes sure that the comment is there at first, so that a later failure means it was taken
    // away again.
    EXPECT_THAT(says(), Contains("new"));
  }
};

TEST_F(LongDiscussion, keepsWhatIsWrittenWhileItComesLate) {
  const Value first = pageOf(0, 20, true), second = pageOf(20, 30, false);
  answer({{0, first}, {20, second}});
  readTo("c29");
  goBackUp();
  loseComment();
  const int asked = phone.http.count(Lists);
  // The second page waits from now on. The reload needs it, since one page of 20 is less than the
  // 30 that the reader has.
  answer({{0, first}});
  phone.advance(8);
  ASSERT_GT(phone.http.count(Lists), asked + 1);
  // The reload stands between its two pages: 20 comments are gathered, and nothing has been
  // exchanged yet.
  ASSERT_EQ(sent(Lists)["index"].num(), 20) << "the second page is on its way";
  writeAnother();
  // This completes the new list, which was put together without his comment. takeFresh() has to
  // put it in from m_written.
  phone.http.answer(Lists, second);
  phone.advance(1);
  EXPECT_THAT(says(), Contains("new")) << "it is out";
}

// He reads on below, before the second page of the late list has come.
TEST_F(LongDiscussion, keepsWhatIsWrittenAlsoIfTheNextPageComesFirst) {
  const Value first = pageOf(0, 20, true), second = pageOf(20, 40, true), third = pageOf(40, 50, false);
  // What is asked beyond c39 gets a text that is no list, so the row for another try appears and
  // stays until he taps it.
  answer({{0, first}, {20, second}}, "<html>");
  readTo("c39");
  ASSERT_TRUE(phone.shows("加载失败，点击重试"));
  goBackUp();
  loseComment();
  // The first and the third page answer, the second one waits. So the reload is stuck at 20 while
  // the list on display can go on at 40.
  answer({{0, first}, {40, third}});
  phone.advance(8);
  ASSERT_EQ(sent(Lists)["index"].num(), 20) << "the second page is on its way";
  writeAnother();
  // Shorter rests than elsewhere, as the waiting request would run out otherwise.
  scroll(20, 0, 0.2);  // before the phone gives the second page up
  phone.tap("加载失败，点击重试");
  phone.advance(1);
  // He goes on from the end of the list he sees. The reload has a place of its own, and its
  // question for 20 doesn't disturb this one.
  ASSERT_EQ(sent(Lists)["index"].num(), 40);
  phone.http.answer(Lists, second);
  phone.advance(1);
  scroll(40, 800);
  EXPECT_THAT(says(), Contains("new")) << "it is out";
}

// Others have written while no answer came.
TEST_F(LongDiscussion, leavesWhoeverReadsOnWhereHeIs) {
  answer({{0, pageOf(0, 20, true)}, {20, pageOf(20, 40, false)}});
  readTo("c39");
  goBackUp();
  loseComment();
  scroll(2, 200);
  phone.advance(2);
  // The third comment in sight, so that it is still there if the view moves by a row or two.
  const std::string read = "says " + says()[2];
  const double place = phone.find(read)->frameInWindow().y;
  std::vector<Value> rows;
  for (int i = 0; i < 5; ++i) rows.push_back(comment("new" + std::to_string(i)));
  for (int i = 0; i < 15; ++i) rows.push_back(comment("c" + std::to_string(i)));
  // Five new comments push the others back: the first 20 places end with c14, and index 20 begins
  // with c15.
  answer({{0, page(rows, R"({"remain": 1})")}, {20, pageOf(15, 40, false)}});
  phone.advance(20);
  ASSERT_TRUE(phone.find(read));
  // Five rows have come in above him, and what he reads stands where it was, to within 1.
  EXPECT_NEAR(phone.find(read)->frameInWindow().y, place, 1);
  scroll(20, 800);
  EXPECT_THAT(says(), Contains("new0"));
}

// Only the second page gets lost after his comment.
TEST_F(LongDiscussion, showsSecondsLaterWhetherACommentIsOut) {
  const Value second = pageOf(20, 30, false);
  answer({{0, pageOf(0, 20, true)}, {20, second}});
  readTo("c29");
  goBackUp();
  phone.http.fail(Add);
  std::vector<Value> rows{comment("own")};
  // His comment takes the first place, so c18 is the last one on a page of 20.
  for (int i = 0; i < 19; ++i) rows.push_back(comment("c" + std::to_string(i)));
  const Value first = page(rows, R"({"remain": 1})");
  // The first page already shows his comment, but the reload wants a second one for a reader who
  // had 30, and what comes there is no list. The gathered rows aren't shown until that page can be
  // read.
  answer({{0, first}}, "<html>");
  phone.tapPicture("nimbus_comment");
  phone.advance(0.5);
  write("hello");
  phone.advance(1);
  answer({{0, first}, {20, second}});
  // Long enough for the page to try again by itself, several times if need be.
  phone.advance(60);
  EXPECT_THAT(says(), Contains("own"));
}

// To read the post once more takes nothing away, nor does an answer to somebody in between.
TEST_F(DetailTest, goesOnWithTheCommentThatWasBegun) {
  phone.http.on(Profile, detail());
  phone.http.on(Lists, page({comment("a")}));
  open();
  // Opens the line, checks what stands in it, types more and puts the keyboard away, which is
  // where a text could get lost.
  const auto begin = [this](const std::function<void()>& open, std::string_view expected, std::string_view more) {
    open();
    phone.advance(0.5);
    EXPECT_EQ(phone.find<HostEditText>()->text(), expected);
    phone.type(more);
    phone.window().dropFocus();
    phone.advance(0.5);
  };
  const auto onPost = [this] { phone.tapPicture("nimbus_comment"); };
  const auto toComment = [this] { phone.tap("says a"); };
  begin(onPost, "", "for ");
  begin(onPost, "for ", "all");
  // Starts empty although the post's own text has been begun: each addressee has a text of his
  // own, and both are there again afterwards.
  begin(toComment, "", "for you");
  begin(onPost, "for all", "");
  begin(toComment, "for you", "");

  phone.tap("发送");
  // The line turns to the post with no time in between. The request must still carry the text for
  // a, and its id.
  onPost();  // before the bar has sent it
  phone.advance(0.5);
  EXPECT_THAT(sent(Add)["content"].text(), HasSubstr("for you"));
  EXPECT_EQ(sent(Add)["commentid"].text(), "a");
}

// He reads something else by then, and one word is enough.
TEST_F(DetailTest, opensNothingAboveThePageToWhichTheWriterHasGoneOn) {
  phone.http.on(Profile, detail());
  phone.http.on(Lists, page({comment("a")}));
  phone.http.hold(Add);
  open();
  tap("says a");
  write("hello");
  phone.openEmpty();
  phone.opened.clear();
  // In keepsTheTextThatDidNotArrive the same refusal opens a page. Here another page lies above
  // the post by then, and only the message is left.
  phone.http.answer(Add, refusal(517, "no").set("ec", 517).set("data", "be kind"));
  phone.advance(0.5);
  EXPECT_THAT(phone.opened, testing::IsEmpty());
  EXPECT_THAT(phone.toasts, ElementsAre("no"));
}

TEST_F(DetailTest, keepsWhatWasBegunForEachReader) {
  phone.http.on(Profile, detail());
  phone.http.on(Lists, page({comment("a"), comment("b")}));
  phone.http.on(Add, ok(comment("new", R"({"type": 2})")));
  open();
  // Puts the keyboard away first, as the comments are tapped with the line closed.
  const auto turnTo = [this](std::string_view said) {
    phone.window().dropFocus();
    phone.advance(0.5);
    tap(said);
  };
  phone.tapPicture("nimbus_comment");
  phone.advance(0.5);
  phone.type("for all");
  turnTo("says a");
  // What was begun for everybody must not end up as an answer to a.
  EXPECT_FALSE(phone.shows("for all"));
  phone.type("for a");
  turnTo("says b");
  EXPECT_FALSE(phone.shows("for a"));
  turnTo("says a");
  ASSERT_TRUE(phone.shows("for a"));
  tap("发送");
  EXPECT_EQ(sent(Add)["commentid"].text(), "a");
  // Once the answer to a is out, the line turns to the post and to the text that was begun for it.
  EXPECT_TRUE(phone.shows("for all")) << "the post's own comment waits";
  turnTo("says a");
  EXPECT_FALSE(phone.shows("for a")) << "what was sent is gone";
}

TEST_F(DetailTest, sendsATextOnce) {
  phone.http.on(Profile, detail());
  phone.http.on(Lists, page({comment("a")}));
  phone.http.hold(Add);
  open();
  tap("says a");
  // Longer than a comment may be, so the reader is told of the limit once, and the text can still
  // be sent.
  phone.type(std::string(501, 'x') + "y");
  EXPECT_THAT(phone.toasts, ElementsAre("超出文字输入上限"));
  phone.advance(0.3);
  // Two taps without a pause, and a third while the request is still out, make one request.
  phone.tap("发送");
  phone.tap("发送");
  phone.advance(0.5);
  tap("发送");
  EXPECT_EQ(phone.http.count(Add), 1);
  // A refusal sets the button free again, so the next tap counts.
  phone.http.answer(Add, refusal(500));
  phone.advance(0.3);
  tap("发送");
  EXPECT_EQ(phone.http.count(Add), 2);

  // Whoever leaves at once has sent nothing.
  phone.http.answer(Add, refusal(500));
  phone.advance(0.3);
  // Sending takes a moment after the tap. If the page closes within it, no request goes out, and
  // the count stays at 2.
  phone.tap("发送");
  phone.host.navigator.close();
  phone.advance(0.5);
  EXPECT_EQ(phone.http.count(Add), 2);
}

// A vote in the feed asks for its reason.
TEST_F(DetailTest, lendsItsInputToTheFeed) {
  phone.http.on("v4/nimbus/feed/recommend", feed(posts({"1"})));
  // Both pages of the feed borrow the line, so both are checked in the same way.
  for (const std::string_view script : {"NimbusFeedMsgPage.vela", "NimbusFeedPage.vela"}) {
    open("{}", script);
    // The feed knows the number of comments only from this event: 2, which makes the total 3 after
    // he has written.
    news("NIMBUS_VOTE_COMMEND_SHOW_KEYBOARD", Value::map({{"feedId", "1"}, {"commentNum", 2}}));
    EXPECT_TRUE(phone.shows("说说你投票的理由")) << script;
    EXPECT_FALSE(phone.shows("发电波")) << "nothing looks out above the line";
    write("because");
    EXPECT_EQ(sent(Add)["source"].text(), "fast_vote");
    EXPECT_EQ(lastPosted(Status)["total"].num(), 3);
    // The line is put away after use, and the feed's own button is back.
    EXPECT_FALSE(phone.shows("because"));
    EXPECT_TRUE(phone.shows("发电波"));
  }
  phone.host.navigator.close();
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("说说你投票的理由")) << "the feed below has nothing to do with it";
}

TEST_F(DetailTest, countsWhatIsDeleted) {
  // Deleting a takes its three loaded replies along: -1 - 3 = -4, and of 5 comments 1 is left in
  // the total.
  const struct {
    const char* name;
    const char* text;
    int count;
    const char* under;
    std::vector<std::string> after;
  } cases[] = {
      {"with its replies", "says a", -4, "", {"e"}},
      {"a reply", "says b", -1, "a", {"a", "c", "d", "e"}},
      {"alone", "says e", -1, "", {"a", "b", "c", "d"}},
  };
  phone.http.on(Profile, detail());
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    phone.http.on(
        Lists, page({comment("a", R"({"isCommentOwner": 1})").set("childs", replies({"b", "c", "d"})), comment("e")}));
    open();
    phone.press(phone.find(each.text)->frameInWindow().center(), 0.7);
    phone.advance(0.5);
    if (!phone.shows("删除评论")) {  // somebody else's: the owner of the post would have another button
      tap("举报");
      EXPECT_THAT(phone.opened.back(), HasSubstr("nimbus_comment_report"));
      continue;
    }
    tap("删除评论");
    EXPECT_EQ(lastPosted(Status)["count"].num(), each.count);
    EXPECT_EQ(lastPosted(Status)["total"].num(), 5 + each.count);
    EXPECT_EQ(lastPosted(Theme5)["commentid"].text(), each.under);
    EXPECT_EQ(says(), each.after);
  }
}

// What has been begun for it is for the post then, and whatever was sent before stands below the post.
TEST_F(DetailTest, answersNobodyWhoseCommentIsGone) {
  phone.http.on(Profile, detail());
  phone.http.on(Lists, page({comment("a", R"({"isCommentOwner": 1})"), comment("b")}));
  phone.http.on(Add, ok(comment("new")));
  open();
  const auto rest = [this] {
    phone.window().dropFocus();
    phone.advance(0.5);
  };
  // Two texts are begun, one for the post and one for a, before a is deleted.
  phone.tapPicture("nimbus_comment");
  phone.advance(0.5);
  phone.type("for all");
  rest();
  tap("says a");
  phone.type("hello");
  rest();
  phone.press(phone.find("says a")->frameInWindow().center(), 0.7);
  phone.advance(0.5);
  tap("删除评论");
  // With the comment gone there is nobody to answer. The text stays in the line and turns to the
  // post.
  EXPECT_FALSE(phone.shows("回复by a"));
  tap("发送");
  EXPECT_THAT(sent(Add)["content"].text(), HasSubstr("hello"));
  // An empty commentid means the post, and so the new comment stands at the top.
  EXPECT_EQ(sent(Add)["commentid"].text(), "");
  EXPECT_THAT(says(), ElementsAre("new", "b"));
  EXPECT_TRUE(phone.shows("for all")) << "what had been begun before is there again";
}

// Its answer comes when the comment is gone: the text has been sent, and what stands in the line by then has not.
TEST_F(DetailTest, forgetsWhatWasSentToACommentThatIsGoneSince) {
  phone.http.on(Profile, detail());
  phone.http.on(Lists, page({comment("a", R"({"isCommentOwner": 1})"), comment("b")}));
  // In the second round he writes the very same word to b. The page can't tell by the text alone
  // what has been sent, and must keep this one.
  for (const bool turnsAway : {false, true}) {
    open();
    phone.http.hold(Add);
    tap("says a");
    phone.type("hello");
    phone.advance(0.3);
    tap("发送");
    phone.press(phone.find("says a")->frameInWindow().center(), 0.7);
    phone.advance(0.5);
    tap("删除评论");
    // No answer has come yet, so it could still be refused: the text stays, although its addressee
    // is gone.
    EXPECT_TRUE(phone.shows("hello"));
    if (turnsAway) tap("says b");
    if (turnsAway) phone.type("hello");
    phone.http.answer(Add, ok(comment("new")));
    phone.advance(0.5);
    EXPECT_EQ(phone.shows("hello"), turnsAway);
    phone.window().dropFocus();
    phone.advance(0.5);
    phone.tapPicture("nimbus_comment");
    phone.advance(0.5);
    // What was sent must not come back as a text begun for the post either, although the line had
    // turned there.
    EXPECT_FALSE(phone.shows("hello")) << "nor does it wait for the post";
  }
}

// The service counts on from the shorter list.
TEST_F(DetailTest, leavesNobodyOutBehindADeletedComment) {
  std::vector<std::string> all;
  // A list that really gets shorter when something is deleted, so that the places shift as they do
  // at a service.
  for (int i = 1; i <= 25; ++i) all.push_back(std::to_string(i));
  phone.http.on(Profile, detail());
  phone.http.on(Lists, [&all](const auto& request) {
    std::vector<Value> rows;
    const std::size_t index = std::size_t(request.params["index"].num());
    for (std::size_t at = index; at < all.size() && rows.size() < 20; ++at)
      rows.push_back(comment(all[at], R"({"user": {"userId": "7"}, "isCommentOwner": 1})"));
    // With 25 comments the first page says that more remain, as 25 is above 0 + 20.
    const Value numbers = Value::map({{"index", index}, {"count", 20}, {"remain", all.size() > index + 20 ? 1 : 0}});
    return page(rows, toJson(numbers));
  });
  phone.http.on(Del, [&all](const auto& request) {
    // After comment 2 is gone, 21 stands at index 19. A page that still asked from 20 would begin
    // with 22 and leave 21 out.
    std::erase(all, request.params["commentid"].text());
    return ok({});
  });
  open();
  phone.press(phone.find("says 2")->frameInWindow().center(), 0.7);
  phone.advance(0.5);
  tap("删除评论");
  std::set<std::string> seen;
  for (int i = 0; i < 30; ++i) {
    for (const std::string& text : says()) seen.insert(text);
    phone.drag({187, 500}, {187, 300}, 0.5);
    phone.advance(0.5);
  }
  // All that the service still has must have been seen on the way down, and nothing else.
  EXPECT_EQ(seen, std::set(all.begin(), all.end()));
}

TEST_F(DetailTest, keepsACommentThatIsWrittenBeforeTheOthersCome) {
  phone.http.on(Profile, detail());
  phone.http.hold(Lists);
  phone.http.on(Add, ok(comment("own")));
  open();
  phone.tap(Point{100, 775});
  phone.advance(0.3);
  write("own");
  // The list was asked for before he wrote and doesn't know his comment, which has to stay at the
  // top all the same.
  phone.http.answer(Lists, page({comment("a"), comment("b")}));
  phone.advance(0.5);
  EXPECT_EQ(says(), (std::vector<std::string>{"own", "a", "b"}));
}

// The list is asked for anew after a lost like, and overtakes the answer to his comment.
TEST_F(DetailTest, showsACommentOnceIfAListOvertakesItsAnswer) {
  // The same reply stands in the list and comes as the answer to his request, with the same id.
  const Value reply = comment("own", R"({"type": 2})");
  const struct {
    const char* name;
    bool isReply;
    Value own, list;
    std::vector<std::string> after;
  } cases[] = {{"on the post", false, comment("own"), page({comment("own"), comment("a")}), {"own", "a"}},
               {"to a comment", true, reply, page({comment("a").set("childs", Value::list({reply}))}), {"a", "own"}}};
  phone.http.fail("v4/nimbus/feed/like");
  phone.http.on(Profile, detail());
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    phone.http.on(Lists, page({comment("a")}));
    phone.http.hold(Add);
    open();
    if (each.isReply) {
      phone.tap("says a");
    } else {
      phone.tapPicture("nimbus_comment");
    }
    phone.advance(0.5);
    write("hello");
    phone.http.on(Lists, each.list);
    // The like gets no answer, and the page asks for everything anew. So the list that already has
    // his comment comes first.
    tap("点赞");
    phone.advance(1);
    ASSERT_EQ(says(), each.after);
    // Also proves that the request was still waiting, or the test would check nothing.
    ASSERT_TRUE(phone.http.answer(Add, ok(each.own)));
    phone.advance(1);
    // insert() finds the comment among those it holds, also below another one, and adds it no
    // second time.
    EXPECT_EQ(says(), each.after);
  }
}

TEST_F(DetailTest, countsACommentOnceIfAListOvertakesItsAnswer) {
  phone.http.fail("v4/nimbus/feed/like");
  phone.http.on(Profile, detail(R"({"commentNum": 1})"));
  phone.http.on(Lists, page({comment("a")}));
  phone.http.hold(Add);
  open();
  phone.tapPicture("nimbus_comment");
  phone.advance(0.5);
  write("hello");
  phone.http.on(Lists, page({comment("own"), comment("a")}));
  // The post that is loaded anew has counted his comment already.
  phone.http.on(Profile, detail(R"({"commentNum": 2})"));
  tap("点赞");
  phone.advance(1);
  ASSERT_TRUE(phone.shows("全部评论 (2)"));
  phone.http.answer(Add, ok(comment("own")));
  phone.advance(1);
  EXPECT_THAT(says(), ElementsAre("own", "a"));
  // Counting the late answer on top would give 3. For a comment that is there already, insert()
  // has the post looked up again instead.
  EXPECT_TRUE(phone.shows("全部评论 (2)"));
}

TEST_F(DetailTest, forgetsACommentThatIsTakenBackBeforeTheOthersCome) {
  phone.http.on(Profile, detail());
  // Held from the start, so that he writes and deletes before any list has come.
  phone.http.hold(Lists);
  phone.http.on(Add, ok(comment("own", R"({"isCommentOwner": 1})")));
  phone.http.on(Del, ok(Value::map()));
  open();
  phone.tap(Point{100, 775});
  phone.advance(0.3);
  write("own");
  phone.advance(1);
  phone.press(phone.find("says own")->frameInWindow().center(), 0.7);
  phone.advance(0.5);
  // This must also remove it from m_written, or the list that comes next would bring it back to
  // the top.
  tap("删除评论");
  while (phone.http.answer(Lists, page({comment("a"), comment("b")}))) phone.advance(0.5);
  EXPECT_THAT(says(), ElementsAre("a", "b"));
}

// On a slow line the keyboard is there before the post.
TEST_F(DetailTest, letsPeopleWriteBeforeThePostHasCome) {
  phone.http.hold(Profile);
  phone.http.hold(Lists);
  phone.http.hold(Add);
  open(R"({"isShowKeyboard": 1})");
  // The comments come first and are empty, while the post is still out. The keyboard must stay
  // open through that.
  phone.http.answer(Lists, page({}));
  phone.advance(0.5);
  EXPECT_TRUE(phone.window().typing()) << "nobody has commented, and somebody is about to";
  write("first");
  // The post has to come before the answer to his comment, as the total is worked out from the
  // number known by then: 5 + 1 = 6.
  phone.http.answer(Profile, detail());
  phone.http.answer(Add, ok(comment("own")));
  phone.advance(0.5);
  EXPECT_EQ(lastPosted(Status)["total"].num(), 6);
  EXPECT_TRUE(phone.shows("全部评论 (6)"));
}

TEST_F(DetailTest, letsTheOwnerOfThePostDeleteAtOnce) {
  phone.http.on(Profile, detail(R"({"userId": "7", "commentNum": 2})"));
  phone.http.on(
      Lists, page({comment("a", R"({"owner": "7"})").set("childs", Value::list({comment("b", R"({"owner": "7"})")}))}));
  open();
  const HostView* const reply = phone.find("says b");
  // The button stands below the words of the reply, which is why it is found by their frame.
  phone.tap({reply->frameInWindow().x + 75, reply->frameInWindow().bottom() + 12});
  phone.advance(0.5);
  // One tap is enough here, without the menu that a long press opens.
  EXPECT_EQ(sent(Del)["commentid"].text(), "b");
  EXPECT_THAT(says(), ElementsAre("a"));
  EXPECT_TRUE(phone.shows("全部评论 (1)"));
  // b was a reply, so the event names a, under which it stood.
  EXPECT_EQ(lastPosted(Theme5)["commentid"].text(), "a");
  tap("删除");
  // Once a is deleted too, no comment is left, and the page says so.
  EXPECT_TRUE(phone.shows("暂无评论"));
  EXPECT_THAT(phone.toasts, ElementsAre("删除成功", "删除成功"));
}

TEST_F(DetailTest, deletesOneReplyWhenTappedTwice) {
  phone.http.on(Profile, detail(R"({"userId": "7", "commentNum": 3})"));
  const Value replies = Value::list({comment("b", R"({"owner": "7"})"), comment("c", R"({"owner": "7"})")});
  phone.http.on(Lists, page({comment("a", R"({"owner": "7"})").set("childs", replies)}));
  open();
  const Rect words = phone.find("says b")->frameInWindow();
  const Point button{words.x + 75, words.bottom() + 12};
  // Both taps hit the same spot with no time in between. If b went at once, c would move up under
  // the finger and be deleted by the second tap.
  for (int taps = 0; taps < 2; ++taps) phone.tap(button);
  EXPECT_EQ(phone.http.count(Del), 1);
  // After this pause a tap counts again, and by now it is c that stands there.
  phone.advance(0.8);
  phone.tap(button);
  EXPECT_EQ(sent(Del)["commentid"].text(), "c");
}

TEST_F(DetailTest, countsACommentWhenItComesIntoSight) {
  // Counts the reports of one kind only, as the page sends others by the same call.
  const auto seen = [this] {
    return std::ranges::count_if(phone.calls, [](const TestHost::Call& each) {
      return each.name == "statistics.exposure" && each.arguments["require_id"].text() == "14699";
    });
  };
  phone.http.on(Profile, detail());
  phone.http.on(Lists, page({comment("a").set("childs", replies({"b"})), comment("c")}));
  phone.http.on("v4/nimbus/comment/like", ok(Value::map({{"status", 1}, {"count", 8}})));
  phone.http.on(Add, ok(comment("new")));
  open();
  // Three lines are shown, but the reply b belongs to the entry of a, so two are counted.
  EXPECT_EQ(seen(), 2);
  // The like button is at the right edge, just above the words of the comment.
  phone.tap({345, phone.find("says a")->frameInWindow().y - 5});
  news("NIMBUS_CHAT_REMARKS_NAME", Value::map({{"uid", "ub"}, {"data", "Sis"}}));
  EXPECT_TRUE(phone.shows("8") && phone.shows("Sis"));
  EXPECT_EQ(seen(), 2) << "what is said of it changes where it stands";
  phone.tapPicture("nimbus_comment");
  phone.advance(0.5);
  write("hello");
  EXPECT_TRUE(phone.shows("says new") && phone.shows("全部评论 (6)"));
  // new, a and c are reported when the list is shown again: 2 + 3 = 5. Drawing it twice would make
  // 8.
  EXPECT_EQ(seen(), 5) << "the list is shown once more, not twice";
}

TEST_F(DetailTest, likesAndTakesBack) {
  phone.http.on(Profile, detail());
  phone.http.on(Lists, page({comment("a", R"({"likeCount": 999})")}));
  // The answer is the same both times, so the toggle can only follow from what the page noted
  // after the first like.
  phone.http.on("v4/nimbus/comment/like", ok(Value::map({{"status", 1}, {"count", 1999}})));
  open();
  for (const char* toggle : {"1", "0"}) {
    const Rect words = phone.find("says a")->frameInWindow();
    phone.tap({345, words.y - 5});
    phone.advance(0.3);
    EXPECT_EQ(sent("v4/nimbus/comment/like")["toggle"].text(), toggle);
    // 1999 is cut off and not rounded, or it would read 2.0K.
    EXPECT_TRUE(phone.shows("1.9K"));
    // Other pages get the service's number as it is, not the shortened text.
    EXPECT_EQ(lastPosted(Theme5)["types"].text() + lastPosted(Theme5)["count"].text(), "like1999");
  }
}

TEST_F(DetailTest, hearsOfPeopleAndThanks) {
  phone.http.on(Profile, detail());
  phone.http.on(Lists, page({comment("a").set("childs", replies({"b"}))}));
  open();
  // The author of the reply is ub, and the new name must reach replies as well as comments.
  news("NIMBUS_CHAT_REMARKS_NAME", Value::map({{"uid", "ub"}, {"data", "Sis"}}));
  EXPECT_TRUE(phone.shows("Sis"));
  EXPECT_FALSE(phone.shows("by b"));
  // The same event for another post comes first and must change nothing here.
  news(Status, Value::map({{"types", "thank"}, {"feedId", "2"}, {"comment", comment("x")}}));
  news(Status, Value::map({{"types", "thank"}, {"feedId", "1"}, {"comment", comment("t")}}));
  // A comment written elsewhere goes to the top, like one that is written on this page.
  EXPECT_THAT(says(), ElementsAre("t", "a", "b"));
  news("NIMBUS_VOTE_SUCCESS_EVENT", Value::map({{"feedId", "2"}}));
  EXPECT_FALSE(phone.shows("说说你投票的理由"));
  news("NIMBUS_VOTE_SUCCESS_EVENT", Value::map({{"feedId", "1"}}));
  EXPECT_TRUE(phone.shows("说说你投票的理由"));
}

// A vote asks for its reasons, but nobody who has gone on since.
TEST_F(DetailTest, asksForReasonsWhereNothingElseHasBegun) {
  const Value vote = Value::map({{"feedId", "1"}});
  phone.http.on(Profile, detail());
  phone.http.on(Lists, page({comment("a")}));
  open();
  HostNavigator& pages = phone.host.navigator;
  // Kept because the next page takes its place at the top, while the check is about the one below.
  const PageHost* const post = pages.top();
  phone.openEmpty();
  news("NIMBUS_VOTE_SUCCESS_EVENT", vote);
  EXPECT_FALSE(post->window().typing()) << "he reads another page";
  phone.back();
  phone.advance(0.5);
  // The question was noted while he was away, and stands in the line when he comes back.
  EXPECT_TRUE(phone.shows("说说你投票的理由"));
  phone.press(phone.find("says a")->frameInWindow().center(), 0.7);
  phone.advance(0.5);
  // With a menu open the keyboard stays away. Once the menu is closed, the same event opens it.
  news("NIMBUS_VOTE_SUCCESS_EVENT", vote);
  EXPECT_FALSE(phone.window().typing()) << "or asks for a menu";
  phone.back();
  phone.advance(0.5);
  news("NIMBUS_VOTE_SUCCESS_EVENT", vote);
  EXPECT_TRUE(phone.window().typing());
}

// Whoever comes back to a post from nearby sees it loaded anew. What he does meanwhile is newer.
TEST_F(DetailTest, believesTheReaderMoreThanAnOlderAnswer) {
  const auto post = detail();
  const auto comments = page({comment("a", R"({"isCommentOwner": 1})"), comment("b")});
  phone.http.on(Profile, post);
  phone.http.on(Lists, comments);
  // Opened from nearby, the page loads its post and comments again when he comes back to it, which
  // this test needs.
  open(R"({"from": "nearby"})");
  phone.openEmpty();
  phone.advance(0.5);
  // Held before he goes back, so that his like and his deletion fall between question and answer.
  phone.http.hold(Profile);
  phone.http.hold(Lists);
  phone.back();
  phone.advance(0.5);
  tap("点赞");
  phone.press(phone.find("says a")->frameInWindow().center(), 0.7);
  phone.advance(0.5);
  tap("删除评论");
  EXPECT_THAT(says(), ElementsAre("b"));
  // These answers were asked for before his changes, and still have the comment and no like.
  phone.http.answer(Profile, post);
  phone.http.answer(Lists, comments);
  phone.advance(0.5);
  // The older list was dropped and didn't bring a back.
  EXPECT_THAT(says(), ElementsAre("b"));
  EXPECT_FALSE(phone.shows("点赞")) << "he has";
  const Value newer = detail(R"({"likeNum": 1, "isLike": 1, "content": "edited"})");
  while (phone.http.answer(Profile, newer)) phone.turn();  // once for the like, once for the comment
  phone.http.answer(Lists, page({comment("b"), comment("c")}));
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("edited")) << "it is asked for once more";
  // The newer list counts again, with a comment that nobody here had seen.
  EXPECT_THAT(says(), ElementsAre("b", "c"));
}

// He has read three pages, and opened the replies to the last comment.
TEST_F(DetailTest, keepsThePlaceOfOneWhoComesBack) {
  std::string edition = "old ";
  phone.http.on(Profile, detail());
  // The handler refers to edition, so the texts show which load they come from.
  phone.http.on(Lists, [&edition](const auto& request) {
    // Three pages: 1 to 20, 21 to 40 and 41 to 50, after which remain is 0.
    const int first = int(request.params["index"].num()), end = std::min(first + 20, 50);
    std::vector<Value> comments;
    for (int id = first + 1; id <= end; ++id) {
      const std::string name = std::to_string(id);
      comments.push_back(comment(name, R"({"childCount": 2})")
                             .set("hasMore", int(id == 50))
                             .set("content", edition + name)
                             .set("childs", replies({"reply " + name})));
    }
    const Value numbers = Value::map({{"index", first}, {"count", 20}, {"remain", 50 - end}});
    return page(comments, toJson(numbers));
  });
  open(R"({"from": "nearby"})");
  HostView* above = phone.find("old 1");
  while (!dynamic_cast<HostTableView*>(above)) above = above->parent();
  // The table is found by climbing up from a row, and is kept to compare its offset before and
  // after.
  auto& table = static_cast<HostTableView&>(*above);
  for (int page = 0; page < 3; ++page) {
    table.scrollToEnd();
    phone.advance(1);
  }
  phone.http.on(Second, ok(Value::map({{"lists", replies({"the other"})}, {"remain", 0}})));
  // Comment 50 now shows two replies where the list brings one.
  tap("显示全部 2");
  const double place = table.offset();
  edition = "new ";
  phone.openEmpty();
  phone.advance(0.5);
  phone.back();
  phone.advance(1);
  // The offset can only be the same if the new list has all 50 comments when it takes the place of
  // the old one.
  EXPECT_EQ(table.offset(), place);
  // new 50 shows that the third page was read again. The other reply stays, as two opened replies
  // are more than the one that came, and childCount is 2 in both.
  EXPECT_TRUE(phone.shows("new 50") && phone.shows("says the other"));
}

// ---- More

TEST_F(DetailTest, offersWhatCanBeDoneWithAPost) {
  const struct {
    const char* name;
    const char* post;
    std::vector<std::string> items;
  } cases[] = {
      {"own", R"({"isOwner": 1})", {"仅自己可见", "置顶", "删除"}},
      {"own and pinned", R"({"isOwner": 1, "top": 1})", {"取消置顶", "删除"}},
      {"own, pinned and private", R"({"isOwner": 1, "top": 1, "privacy": 1})", {"设为公开", "删除"}},
      {"another's", R"({"top": 1})", {"举报"}},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    phone.http.on(Profile, detail(each.post));
    open();
    phone.tapPicture("more_gray");
    phone.advance(0.5);
    std::vector<std::string> texts = phone.texts();
    // Drops everything up to the menu's heading, so that the texts begin with its first item.
    // Those of the page itself stand before it.
    texts.erase(texts.begin(), std::ranges::find(texts, "更多") + 1);
    EXPECT_EQ(std::vector(texts.begin(), texts.begin() + std::ptrdiff_t(each.items.size())), each.items);
  }
  tap("举报");
  EXPECT_THAT(phone.opened.back(), HasSubstr("post_id=1"));

  phone.http.on(Profile, detail(cases[0].post));
  // The post takes two seconds now. The menu depends on whose it is, so it opens only when the
  // post has come.
  phone.http.delay = 2;
  open();
  phone.tapPicture("more_gray");
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("更多")) << "nobody knows yet whose post it is";
  phone.advance(2);
  EXPECT_TRUE(phone.shows("更多") && phone.shows("删除"));
  phone.http.delay = 0;

  phone.http.on(Lists, page({comment("a")}));
  phone.http.hold(Profile);
  open();
  phone.tapPicture("more_gray");
  // A long press on a comment opens another menu while the first one waits for the post. The first
  // must not come up over it later.
  phone.press(phone.find("says a")->frameInWindow().center(), 0.7);
  phone.advance(0.5);
  phone.http.answer(Profile, detail(cases[0].post));
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("举报"));
  EXPECT_FALSE(phone.shows("更多")) << "he has asked for another menu since";

  // The post got no answer at first, and by the time he taps the service is back: the tap asks
  // again, and the menu opens.
  phone.http.fail(Profile);
  open();
  phone.http.on(Profile, detail(cases[0].post));
  phone.tapPicture("more_gray");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("删除")) << "after an answer that was lost";

  phone.http.fail(Profile);
  open();
  // This time he taps while the service still doesn't answer, and the wish ends with the failure.
  // The post comes by itself later, without the menu.
  phone.tapPicture("more_gray");
  phone.advance(0.5);
  phone.http.on(Profile, detail(cases[0].post));
  phone.advance(7);
  EXPECT_TRUE(phone.shows("post 1"));
  EXPECT_FALSE(phone.shows("更多")) << "he was told that no answer came, and reads on";
  phone.tapPicture("more_gray");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("删除"));

  phone.http.on(Profile, detail(cases[0].post));
  open();
  phone.tapPicture("more_gray");
  phone.advance(0.5);
  tap("置顶");
  EXPECT_EQ(sent("v4/nimbus/feed/setTop")["top"].num(), 1);
  EXPECT_EQ(countPosted("NIMBUS_BUSINESS_REFRESH_PROFILE"), 1);
  EXPECT_TRUE(phone.shows("置顶")) << "on the card";
  phone.http.delay = 2;
  phone.tapPicture("more_gray");
  phone.advance(0.5);
  tap("取消置顶");
  // Leaves before the answer has come. Other pages must still hear that the post is no longer
  // pinned, so the event can't depend on this one.
  phone.host.navigator.close();
  phone.advance(2);
  EXPECT_EQ(countPosted("NIMBUS_BUSINESS_REFRESH_PROFILE"), 2) << "though its page has gone";

  phone.http.delay = 0;
  open();
  phone.tapPicture("more_gray");
  phone.advance(0.5);
  tap("删除");
  // The event names the post that was deleted, so that lists can drop it.
  EXPECT_EQ(lastPosted(Deleted)["feedid"].text(), "1");
}

}  // namespace
}  // namespace kx::nimbus
