/*
 * Runs the app's pages on a simulated phone against a local service, and checks what a person sees
 * when an answer comes late, comes after its page has closed, or is lost. Every test builds its
 * own phone, so nothing carries over but the constant table of visits and the refusal they share.
 * The usual course is to attach the service and add the pages, open a page and let it load with
 * prompt answers, then slow or spoil the network just before the tap that matters. Time moves only
 * as a test advances the phone or takes steps, so the delays and the waits after them have to be
 * read together. Tests that lose answers outright mostly use the other phone type, and switch the
 * loss on and off around a single action.
 */
#include <gmock/gmock.h>

#include <algorithm>

#include "app/TwoPhones.h"
#include "app/openings.h"
#include "app/takeSteps.h"
#include "local_service/attach.h"
#include "local_service/room/Room.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostUserProfile.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"

namespace kx {
namespace {

// Somebody changes something and goes on before the answer. What he has paid, made or said is told all the same, and
// what lies behind shows it.
struct Late {
  // Without a page below, this stays null and the script is opened alone. With one, the page that
  // is left uncovers it, and it is there that the late answer has to show.
  const char *name, *below, *script, *params;
  // The road is taken while answers are prompt, the change and the leaving while each answer takes
  // two seconds. Whatever must be loaded before the change therefore belongs in the road.
  Steps road, change, leave;
  // What is told must be out of sight just after leaving and in sight at some moment of the
  // following six seconds. What is gone is looked for once, at their end; left empty, it is not
  // looked for.
  const char *told, *gone = "";
  const char* refused = nullptr;  // the path that the server answers with 409
  const char* reason = nullptr;   // why, if the server says so
};
// Names become parts of test names, so they must differ from one another and hold only letters,
// digits and underscores. Fields have to be given in the order in which the struct declares them.
const Late Visits[] = {
    {.name = "a_reward_is_claimed",
     .script = "DavoRureHall.vela",
     .params = R"({"source": "newplayer"})",
     .change = {"领取"},
     .leave = {"back"},
     .told = "11:59:5",  // the bag that is offered next
     .gone = "可领取"},
    {.name = "a_bag_is_bought",
     .script = "DavoRureHall.vela",
     .params = R"({"source": "newplayer"})",
     .road = {"领取", "~2", "@hall_capsules", "免费扭一扭", "~10"},
     .change = {"收入囊中", "确定"},
     .leave = {"back"},
     .told = "礼包已收入囊中",
     .gone = "11:59:"},
    {.name = "a_bag_is_bought_on_the_way_out",
     .below = "NimbusFeedMsgPage.vela",
     .script = "DavoRureHall.vela",
     .params = R"({"source": "newplayer"})",
     .road = {"领取", "~2", "@hall_capsules", "免费扭一扭", "~10"},
     .change = {"收入囊中", "确定"},
     .leave = {"back", "back"},
     .told = "礼包已收入囊中"},
    {.name = "a_bag_is_refused_on_the_way_out",
     .below = "NimbusFeedMsgPage.vela",
     .script = "DavoRureHall.vela",
     .params = R"({"source": "newplayer"})",
     .road = {"领取", "~2", "@hall_capsules", "免费扭一扭", "~10"},
     .change = {"收入囊中", "确定"},
     .leave = {"back", "back"},
     .told = "礼包已过期",
     .refused = "v2/wolf/novice/packingBuy",
     .reason = "礼包已过期"},
    {.name = "an_apprentice_is_taken",
     .below = "NimbusFeedMsgPage.vela",
     .script = "DavoRureHall.vela",
     .params = R"({"source": "invited", "ext": {"hallSectData": {"fromKanuid": 3, "toKanuid": 10001, "type": 1}}})",
     .change = {"收他徒弟"},
     .leave = {"back", "back"},
     .told = "收徒成功"},
    {.name = "somebody_is_followed_from_his_card",
     .below = "DavoRureHall.vela",
     .script = "KXWolfMain.vela",
     .params = R"({"entry": "userProfile", "kanuid": 51})",
     .change = {"加关注"},
     .leave = {"back"},
     .told = "关注成功"},
    {.name = "somebody_is_not_followed_from_his_card",
     .below = "DavoRureHall.vela",
     .script = "KXWolfMain.vela",
     .params = R"({"entry": "userProfile", "kanuid": 51})",
     .change = {"加关注"},
     .leave = {"back"},
     .told = "关注的人太多了",
     .refused = "v2/wolf/user/follow",
     .reason = "关注的人太多了"},
    {.name = "a_room_is_made",
     .script = "DavoRureHall.vela",
     .params = R"({"source": "newplayer", "entry": "person_center"})",
     .road = {"创建房间"},
     .change = {"创建", "~2"},
     .leave = {"back"},
     .told = "进房",
     .gone = "创建房间"},
    {.name = "visitors_are_called",
     .script = "KXWolfMain.vela",
     .params = R"({"roomid": "1002"})",
     .road = {"~3", "@set", "流量卡"},
     .change = {"使用(3)", "确定"},
     .leave = {"@back_dark"},
     .told = "使用成功"},
    {.name = "visitors_can_not_be_called",
     .script = "KXWolfMain.vela",
     .params = R"({"roomid": "1002"})",
     .road = {"~3", "@set", "流量卡"},
     .change = {"使用(3)", "确定"},
     .leave = {"@back_dark"},
     .told = "房间已设置密码，不能使用流量卡",
     .refused = "v2/wolf/card/use"},
    {.name = "a_friend_can_not_be_taken",
     .below = "NimbusFeedMsgPage.vela",
     .script = "DavoRureHall.vela",
     .params = R"({"entry": "friendship_apply_list"})",
     .change = {"@check"},
     .leave = {"back"},
     .told = "该关系名额已经满啦",
     .refused = "v2/wolf/friend/accept",
     .reason = "该关系名额已经满啦"},
    {.name = "a_friend_is_refused_without_a_word",
     .below = "NimbusFeedMsgPage.vela",
     .script = "DavoRureHall.vela",
     .params = R"({"entry": "friendship_apply_list"})",
     .change = {"@check"},
     .leave = {"back"},
     .told = "网络出错",
     .refused = "v2/wolf/friend/accept"},
    {.name = "a_post_is_liked",
     .below = "NimbusFeedMsgPage.vela",
     .script = "FeedDetailView.vela",
     .params = R"({"feedid": "1001"})",
     .change = {"8"},
     .leave = {"back"},
     .told = "9"},
    {.name = "a_meteor_is_refused",
     .below = "NimbusFeedMsgPage.vela",
     .script = "FeedDetailView.vela",
     .params = R"({"feedid": "1001"})",
     .change = {"@nimbus_meteor"},
     .leave = {"back"},
     .told = "今天送得够多了",
     .refused = "v4/nimbus/star/reward",
     .reason = "今天送得够多了"},
    {.name = "a_comment_is_written",
     .below = "NimbusFeedMsgPage.vela",
     .script = "FeedDetailView.vela",
     .params = R"({"feedid": "1001"})",
     .road = {"@nimbus_comment", "+晚霞真好看"},
     .change = {"发送"},
     .leave = {"back"},
     .told = "评论成功"},
    {.name = "a_comment_is_deleted",
     .below = "NimbusFeedMsgPage.vela",
     .script = "FeedDetailView.vela",
     .params = R"({"feedid": "72"})",
     .change = {"删除"},
     .leave = {"back"},
     .told = "删除成功"},
    {.name = "somebody_is_thanked",
     .below = "NimbusFeedMsgPage.vela",
     .script = "NoticeDetailPage.vela",
     .params = "{}",
     .change = {"感谢"},
     .leave = {"back"},
     .told = "已送出感谢"},
    {.name = "an_answer_is_thanked",
     .below = "NimbusFeedMsgPage.vela",
     .script = "FeedDetailView.vela",
     .params = R"({"feedid": "1006", "type": 2})",
     .change = {"感谢"},
     .leave = {"back"},
     .told = "已送出 5 颗流星"},
    {.name = "a_wave_is_sent_adrift",
     .below = "NimbusFeedMsgPage.vela",
     .script = "NimbusAttractionPage.vela",
     .params = "{}",
     .road = {"发布电波", "~1", "+今晚的月亮很圆"},
     .change = {"发送", "~0.9"},
     .leave = {"back", "back"},
     .told = "发送成功"},
    {.name = "a_wave_is_sent_adrift_in_haste",  // before it has been looked at
     .below = "NimbusFeedMsgPage.vela",
     .script = "NimbusAttractionPage.vela",
     .params = "{}",
     .road = {"发布电波", "~1", "+今晚的月亮很圆"},
     .change = {"发送"},
     .leave = {"back", "back"},
     .told = "发送成功"},
    {.name = "a_background_is_lit",
     .below = "NimbusFeedMsgPage.vela",
     .script = "NimbusProfilePage.vela",
     .params = R"({"userId": "20001"})",
     .change = {"@nimbus_light", "确认"},
     .leave = {"back"},
     .told = "已发出10颗流星，明天点亮后会通知你"},
    {.name = "a_vote_is_given",
     .script = "goto_nimbus_radio_room",
     .params = R"({"roomId": "fm1001"})",
     .road = {"~12"},
     .change = {"归途有风"},
     .leave = {"back"},
     .told = "我投给了「归途有风」"},
};

// Sets the code under both keys. Without a reason there is no errmsg at all, and the page has to
// find words of its own: the friend refused without a word expects 网络出错, the one refused with a
// reason expects that very reason.
Value refusal(const char* reason) {
  Record reply = Value::map({{"errcode", 409}, {"ec", 409}});
  return reason ? reply.set("errmsg", reason) : reply;
}

// Holds no state; it only lets the table's rows reach the test as parameters.
struct LateAnswers : testing::TestWithParam<Late> {};

// Plays one row: loads the pages, walks the road, makes the change under a slow network, leaves,
// and then watches for the answer.
TEST_P(LateAnswers, areToldAfterTheCardHasGone) {
  const Late& visit = GetParam();
  TestHost phone;
  phone.host.user.avatar = "portrait_7";
  const auto service = service::serve(phone, {.crowd = true});
  addAllPages(phone);
  // The comma puts both the opening and the two seconds under the condition, so a row with no page
  // below skips the wait as well.
  if (visit.below) phone.open(visit.below), phone.advance(2);
  phone.open(visit.script, parseJson(visit.params).copy());
  phone.advance(2);
  takeSteps(phone, visit.road);
  // Comes after the service is attached and the road is walked, so that the refusal takes the
  // place of the service's own answer for the change and does not disturb the way there.
  if (visit.refused) phone.http.on(visit.refused, refusal(visit.reason));
  phone.http.delay = 2;
  takeSteps(phone, visit.change);
  takeSteps(phone, visit.leave);
  // Guards the test's meaning. If the words were in sight already, they could have come before the
  // page closed, and the loop below would pass without any late answer.
  ASSERT_FALSE(phone.shows(visit.told)) << "the answer has come already";
  bool isTold = false;
  // Twelve looks half a second apart cover six seconds, three times the delay. One look at the end
  // could miss a message that is shown only briefly.
  for (int i = 0; i < 12; ++i) {
    phone.advance(0.5);
    isTold |= phone.shows(visit.told);
  }
  EXPECT_TRUE(isTold) << visit.told;
  // The first character decides whether the row names anything that must vanish. In the row where
  // a room is made, 创建房间 must no longer be in sight once the person has been taken in.
  EXPECT_FALSE(*visit.gone && phone.shows(visit.gone)) << visit.gone;
  // An answer that reaches a closed page must not make its script fail either, even if the right
  // words were shown.
  EXPECT_THAT(phone.errors, testing::IsEmpty());
}

// Whoever gives up what he has written may do so while it is being looked at, or while it is published.
TEST(GivenUpWords, areFoundByNobody) {
  // Must stay the same text as the one typed in the steps below; otherwise the searches would look
  // for something nobody wrote.
  constexpr std::string_view Words = "今晚的月亮很圆";
  const struct {
    // The step that opens the writing and the one that sends it differ by page. The path is where
    // the words would go out, the list is where others would read them.
    const char *script, *params, *open, *send, *path, *list;
  } cases[] = {{"NimbusPublishWave.vela", "{}", "~1", "发送", "v4/nimbus/feed/send", "v4/nimbus/feed/newest"},
               {"NimbusHelpDetailPage.vela", R"({"feedid": "1004"})", "回复", "发布", "v4/nimbus/feed/helpSend",
                "v4/nimbus/feed/answerLists"},
               {"NimbusAnswerHelpPage.vela", R"({"feedid": "1004"})", "~1", "发送", "v4/nimbus/feed/helpSend",
                "v4/nimbus/feed/answerLists"},
               {"NimbusAnswerHelpPage.vela", R"({"feedid": "1004", "source": "act"})", "~1", "发送",
                "v4/nimbus/comment/add", "v4/nimbus/feed/answerLists"}};
  for (const auto& each : cases) {
    // With answers taking two seconds, 0.2 gives up while the words are still being looked at, and
    // 2.5 gives up when that answer has come and the publishing itself is under way.
    for (const double waits : {0.2, 2.5}) {
      SCOPED_TRACE(std::string(each.script) + " " + std::to_string(waits));
      TestHost phone;
      const auto service = service::serve(phone, {.crowd = false});
      addAllPages(phone);
      phone.open("NimbusFeedMsgPage.vela");
      phone.open(each.script, parseJson(each.params).copy());
      takeSteps(phone, {"~2", each.open, "~1", "+今晚的月亮很圆"});
      phone.http.delay = 2;
      takeSteps(phone, {each.send});
      phone.advance(waits);
      takeSteps(phone, {"back", "放弃", "~8"});
      // The comparison yields the expected number: none after 0.2 seconds, because giving up stops
      // the sending, and one after 2.5, because the request had left by then.
      EXPECT_EQ(phone.http.count(each.path), waits > 2);
      // Asks the service directly and not through a page, so it tells what the service still
      // holds, whatever the phone shows. In the 2.5 second round the words had been sent, and must
      // be gone here all the same.
      const Value list = service->answer(each.list, Value::map({{"feedid", "1004"}, {"count", 50}}));
      EXPECT_EQ(toJson(list).find(Words), std::string::npos);
      EXPECT_THAT(phone.toasts, testing::Not(testing::Contains("发布成功")));
      EXPECT_FALSE(phone.shows(Words));
    }
  }
}

// Somebody pulls a list down, and does something that is answered sooner. The list that comes was made before it.
TEST(OlderAnswers, takeNothingBack) {
  // The text before the change serves only the failure message; the text after it is what gets
  // counted.
  const struct {
    const char *script, *params, *change, *before, *after;
  } cases[] = {{"NimbusFeedMsgPage.vela", "{}", "@nimbus_like", "8", "9"},
               {"NimbusFeedMsgPage.vela", "{}", "@nimbus_meteor", "6", "7"},
               {"NoticeDetailPage.vela", "{}", "感谢", "感谢", "已感谢"}};
  for (const auto& [script, params, change, before, after] : cases) {
    SCOPED_TRACE(std::string(script) + change);
    TestHost phone;
    const auto service = service::serve(phone, {.crowd = false});
    addAllPages(phone);
    phone.open(script, parseJson(params).copy());
    phone.advance(3);
    // Counts whole texts that are equal, since other posts may carry the same number. If two texts
    // read 9 beforehand, there must be three after the like, and still three when the old list has
    // come.
    const auto count = [&phone](std::string_view text) { return std::ranges::count(phone.texts(), text); };
    const auto had = count(after);
    const auto pull = [&phone] {
      phone.drag({187, 250}, {187, 600}, 0.3);
      phone.advance(1);
    };
    pull();  // the first touch closes a tip
    // Taken after the first pull, so that the assertion below proves the second one really asked
    // for a list. Without that request there would be no older answer to withstand.
    const std::size_t asked = phone.http.requests.size();
    phone.http.delay = 4;
    pull();
    ASSERT_GT(phone.http.requests.size(), asked);
    // The pull is meant to keep its four seconds while the change is answered at once. That turns
    // the order round: the list was asked for first and arrives last.
    phone.http.delay = 0;
    takeSteps(phone, {change});
    EXPECT_EQ(count(after), had + 1) << before << " is " << after << " now";
    phone.advance(6);
    EXPECT_EQ(count(after), had + 1) << "also when the list has come";
  }
}

// Nor does a list that was on its way when a post was written, or deleted.
TEST(OlderAnswers, knowWhatWasWrittenAndDeleted) {
  TestHost phone;
  const auto service = service::serve(phone, {.crowd = false});
  addAllPages(phone);
  phone.open("NimbusFeedMsgPage.vela");
  phone.advance(3);
  // Slows only its own request and then makes the network prompt again, so everything done after a
  // pull is answered before the list that the pull asked for. The eight seconds waited later
  // outlast its six.
  const auto pull = [&phone] {
    phone.http.delay = 6;
    phone.drag({187, 250}, {187, 600}, 0.3);
    phone.advance(1);
    phone.http.delay = 0;
  };
  pull();
  phone.open("NimbusPublishWave.vela");
  takeSteps(phone, {"~1", "+窗外的云", "发送", "~1"});
  // The new post must be in sight before the older list arrives, or the check after the wait would
  // not show that the list left it there.
  ASSERT_TRUE(phone.shows("窗外的云"));
  phone.advance(8);
  EXPECT_TRUE(phone.shows("窗外的云"));
  // The same the other way round: this list is asked for while the post still exists, so it brings
  // the post back unless the feed remembers the deletion.
  pull();
  takeSteps(phone, {"窗外的云", "~1", "@more_gray", "删除", "~1"});
  // Deleting may close the post's page or leave it open. Only in the second case is there more
  // than the feed, and a step back to take.
  if (phone.host.navigator.pages().size() > 1) takeSteps(phone, {"back"});
  ASSERT_FALSE(phone.shows("窗外的云"));
  phone.advance(8);
  EXPECT_FALSE(phone.shows("窗外的云"));
}

// Two lists, and the reader turns to the other one while his pull is on its way.
TEST(OlderAnswers, leaveTheOtherTabAsItIs) {
  TestHost phone;
  const auto service = service::serve(phone, {.crowd = false});
  addAllPages(phone);
  service->answer("v4/nimbus/feed/send", Value::map({{"content", "在两处"}}));
  service->answer("v4/nimbus/feed/like", Value::map({{"feedid", "2001"}, {"toggle", "1"}}));  // so that one is left
  phone.open("NimbusFeedMsgPage.vela");
  phone.advance(3);
  // Visits both tabs beforehand, so that each has its list and a single pull is all that is on its
  // way later.
  takeSteps(phone, {"最新", "~1", "热门", "~1"});
  ASSERT_TRUE(phone.shows("在两处") && phone.shows("点赞"));
  phone.http.delay = 6;
  phone.drag({187, 250}, {187, 600}, 0.3);
  phone.advance(1);
  phone.http.delay = 0;
  // While the pull of one tab is out, the like is given in the other, and the reader returns. The
  // post stands in both lists, so its label must change here too.
  takeSteps(phone, {"最新", "点赞", "热门"});
  ASSERT_TRUE(phone.shows("在两处"));
  EXPECT_FALSE(phone.shows("点赞"));
  // Now the list made before the like has come, and must not bring the old label back.
  phone.advance(8);
  EXPECT_FALSE(phone.shows("点赞"));
}

// The host may let somebody up before the answer to his application comes.
TEST(OlderAnswers, tellNobodyToWaitWhoSits) {
  for (const char* id : {"1001", "1011", "1012", "1018", "1019", "1023"}) {
    SCOPED_TRACE(id);
    TestHost phone;
    const auto service = service::serve(phone, {.crowd = true});
    addAllPages(phone);
    phone.open("KXWolfMain.vela", Value::map({{"roomid", id}}));
    phone.advance(12);
    phone.http.delay = 2;
    takeSteps(phone, {"连麦", "~3", "申请上麦"});
    // Asks the room in the service and not the screen, because the seat is given there before the
    // phone hears of it.
    const auto sits = [&] { return bool(service->room(id)->seats().placeOf(phone.host.user.id)); };
    // Small steps, at most twenty of 0.1 seconds, stop soon after the seat is given, while the
    // answer that takes two seconds is still out.
    for (int i = 0; i < 20 && !sits(); ++i) phone.advance(0.1);
    ASSERT_TRUE(sits());
    // Four seconds in eight looks span the arrival of the answer, so a message that came and went
    // would be noticed.
    for (int i = 0; i < 8; ++i) {
      phone.advance(0.5);
      EXPECT_FALSE(phone.shows("同意后即可入座"));
    }
  }
}

TEST(LostAnswers, areToldToWhoeverOpensACard) {
  TestHost phone;
  const auto service = service::serve(phone, {.crowd = false});
  addAllPages(phone);
  phone.open("DavoRureHall.vela", parseJson(R"({"source": "newplayer"})").copy());
  phone.advance(5);
  takeSteps(phone, {"领取", "~2"});
  // Set only after the reward has been claimed, so that the failure meets the card that is opened
  // next and not the way to it.
  phone.http.fail("v2/wolf/novice/twist");
  takeSteps(phone, {"@hall_capsules"});
  EXPECT_THAT(phone.toasts, testing::Contains("网络请求失败，请稍后重试"));
}

// The service has done it, or says what it has, but nobody hears that. Some seconds later the feed shows it.
TEST(LostAnswers, areMadeUpForInTheFeed) {
  constexpr const char *Post = "FeedDetailView.vela", *Worry = "NimbusHelpDetailPage.vela",
                       *Own = R"({"feedid": 1201})";
  // A case without a tap loses the answers to the page's own opening; the others load the page
  // first and lose the answer to the tap.
  struct Case {
    const char *script, *params;
    Steps road;
    const char *tapped, *shown;
    Steps leave = {};
  };
  for (const Case& c : {Case{Post, R"({"feedid": 1001})", {}, "", "墨色海岸"},
                        {Worry, R"({"feedid": 1004})", {}, "", "程小舟"},
                        {Post, Own, {"@more_gray"}, "仅自己可见", "仅自己可见"},
                        {Post, Own, {"@more_gray"}, "置顶", "置顶"},
                        {Post, Own, {"@more_gray"}, "删除", "热门"},
                        {Post, R"({"feedid": 1006, "type": 2})", {}, "感谢", "已感谢"},
                        {Post, R"({"feedid": 1001})", {"说点什么吧", "+晚安"}, "发送", "15", {"back"}},
                        {Worry, R"({"feedid": 1004})", {"回复", "+晚安"}, "发布", "刚刚 · 0赞同", {"back", "放弃"}},
                        {"NoticeDetailPage.vela", "{}", {}, "感谢", "已感谢"},
                        {"FMShangMaiPage.vela", R"({"roomId": "fm1002"})", {}, "同意上麦", "处理完成"}}) {
    SCOPED_TRACE(std::string(c.script) + c.params + c.tapped);
    Phone phone;
    phone.host.unfold({375, 2000});  // all answers are in sight
    phone.line.safe = {"v4/nimbus/feed/check"};
    phone.host.open("NimbusFeedMsgPage.vela", Value::map());
    phone.host.advance(1);
    // A page whose button is to be tapped must load undisturbed, so the loss begins here only for
    // cases that have nothing to tap.
    phone.line.losesAnswers = *c.tapped == 0;
    phone.host.open(c.script, parseJson(c.params).copy());
    phone.host.advance(1);
    takeSteps(phone.host, c.road);
    phone.line.losesAnswers = true;
    phone.tap(c.tapped);
    phone.host.advance(0.5);
    // Answers get through again after half a second. What is asked from here on is heard, and the
    // seven seconds below leave time for it.
    phone.line.losesAnswers = false;
    takeSteps(phone.host, c.leave);
    phone.host.advance(7);
    EXPECT_TRUE(phone.host.shows(c.shown));
  }
}

TEST(LostAnswers, leaveTheBellItsNumber) {
  Phone phone;
  phone.line.losesAnswers = true;
  phone.host.open("NimbusFeedPage.vela", Value::map());
  phone.host.advance(1);
  phone.line.losesAnswers = false;
  // The answer with the number was lost, so the count has not moved from zero yet.
  EXPECT_EQ(phone.host.host.nimbus.unread(), 0);
  // With a second's delay the list is closed before its answer can arrive; the number must reach
  // the bell even so.
  phone.host.http.delay = 1;
  phone.host.open("goto_nimbus_session_list");  // and closed before the answer comes
  phone.host.host.navigator.close();
  phone.host.advance(5);
  EXPECT_EQ(phone.host.host.nimbus.unread(), 7);
}

// The post comes above its comments, some seconds after them.
TEST(LostAnswers, leaveAReaderHisPlace) {
  Phone phone;
  phone.line.lostAnswer = 1;
  phone.host.open("FeedDetailView.vela", Value::map({{"feedid", "1001"}}));
  phone.host.advance(1);
  phone.host.drag({187, 600}, {187, 300}, 0.5);
  phone.host.advance(2);
  // Looks the comment up anew each time, as the page may have been laid out again in between. The
  // comment has to exist at both moments, since the result is used unchecked.
  const auto place = [&phone] { return phone.host.find("存图了，当壁纸！")->frameInWindow().y; };
  const double before = place();
  phone.host.advance(5);
  // The post has been put in above by now, yet the comment may not move by more than 0.1 on the
  // screen.
  EXPECT_NEAR(place(), before, 0.1);
  phone.host.drag({187, 200}, {187, 700}, 0.1);
  phone.host.advance(2);
  EXPECT_TRUE(phone.host.shows("全部评论 (14)"));
}

// Who has asked for a sheet, and writes or opens another card before it comes, has thought better of it.
TEST(LateSheets, coverNothingThatHasBegunSince) {
  constexpr Size Unfolded{800, 1000};  // all tools of the panel are in sight
  for (const char* tool : {"房间设置", "房间背景"}) {
    SCOPED_TRACE(tool);
    TestHost phone;
    const auto service = service::serve(phone, {.crowd = false});
    addAllPages(phone);
    phone.unfold(Unfolded);
    phone.open("KXWolfMain.vela", Value::map({{"roomid", "1002"}}));
    phone.advance(6);
    takeSteps(phone, {"@set"});
    phone.http.delay = 2;
    // The wait is as long as the delay, so the sheet's answer falls into the time of writing. The
    // tool's name must then be nowhere in sight, neither in the panel nor as a sheet.
    takeSteps(phone, {tool, "说点什么...", "+你好", "~2"});
    EXPECT_TRUE(phone.window().typing());
    EXPECT_FALSE(phone.shows(tool));
    // The second round puts the question about leaving in the way instead of the keyboard. It must
    // stay in front, uncovered.
    takeSteps(phone, {"back", "@set", tool, "back", "~2"});
    EXPECT_TRUE(phone.shows("退出房间"));
    EXPECT_FALSE(phone.shows(tool));
    // The counterpart: with nothing begun since, the same wait does bring the sheet. Without this
    // the two rounds above would also pass for a sheet that never comes.
    takeSteps(phone, {"取消", "@set", tool, "~2"});
    EXPECT_TRUE(phone.shows(tool)) << "it comes to whoever waits";
  }
}

// The machine of presents turns when he has finished.
TEST(LateSheets, turnNoMachineOverWhatSomebodyWrites) {
  TestHost phone;
  const auto service = service::serve(phone, {.crowd = false});
  addAllPages(phone);
  phone.open("DavoRureHall.vela", Value::map({{"source", "newplayer"}}));
  phone.advance(2);
  takeSteps(phone, {"领取", "~2", "@hall_capsules", "免费扭一扭", "~10"});
  // Only the second turn is slow. The network is prompt again before the room card is opened, and
  // the answer falls into the ten seconds of writing.
  phone.http.delay = 2;
  takeSteps(phone, {"再扭一次"});
  phone.http.delay = 0;
  takeSteps(phone, {"创建房间", "~0.2", "星星", "+的家", "~10"});
  EXPECT_TRUE(phone.window().typing());
  EXPECT_FALSE(phone.shows("恭喜扭到好礼"));
  // Unlike the sheets of a room, which are dropped, this result is kept and shown once the writing
  // and its card are closed.
  takeSteps(phone, {"back", "back", "~10"});
  EXPECT_TRUE(phone.shows("恭喜扭到好礼"));
}

// Nor is anybody asked whether his fans shall hear of his seat while he writes.
TEST(LateSheets, askNobodyWhoWrites) {
  // The round without writing proves that the question does come after two seconds; the other
  // proves that writing keeps it away.
  for (const bool writes : {true, false}) {
    TestHost phone;
    const auto service = service::serve(phone, {.crowd = false});
    addAllPages(phone);
    phone.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}}));
    phone.advance(6);
    phone.http.delay = 2;
    takeSteps(phone, {"@seat_apply"});
    if (writes) takeSteps(phone, {"说点什么...", "+你好"});
    phone.advance(3);
    // Shown and writing must be opposites, so one line covers both rounds.
    EXPECT_NE(phone.shows("上麦时通知我的粉丝"), writes);
  }
}

// Before somebody leaves a table he is offered whom to follow. He may have stayed meanwhile, and write.
TEST(LeavingARoom, takesNobodysWords) {
  for (const char* id : {"1106", "1107"}) {
    SCOPED_TRACE(id);
    TestHost phone;
    const auto service = service::serve(phone, {.crowd = false});
    addAllPages(phone);
    phone.open("KXWolfMain.vela", Value::map({{"roomid", id}}));
    phone.advance(6);
    // The step back now waits two seconds for its answer. The words are begun within that time,
    // and the question must not come up over them.
    phone.http.delay = 2;
    takeSteps(phone, {"back", "说点什么...", "+你好", "~2"});
    EXPECT_TRUE(phone.window().typing());
    EXPECT_FALSE(phone.shows("退出房间"));
  }
}

// The farewell to the game is no wish of his.
TEST(LeavingARoom, tellsOfNoFailureInItsGame) {
  TestHost phone;
  const auto service = service::serve(phone, {.crowd = false});
  addAllPages(phone);
  phone.open("NimbusFeedMsgPage.vela");
  phone.advance(2);
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1107"}}));
  phone.advance(5);
  // Set after the room has loaded, so that only the farewell is refused and the game starts as
  // usual.
  phone.http.on("v3/wolf/miniGame/leaveGame", refusal("游戏已结束"));
  phone.http.delay = 2;
  phone.host.navigator.close();
  phone.advance(1);
  EXPECT_EQ(phone.host.navigator.pages().size(), 1u);
  for (int i = 0; i < 8; ++i) {
    phone.advance(0.5);
    EXPECT_FALSE(phone.shows("游戏已结束"));
  }
  // Shows that the farewell was sent, and once only; if it had not been, the silence above would
  // mean nothing.
  EXPECT_EQ(phone.http.count("v3/wolf/miniGame/leaveGame"), 1);
}

TEST(LeavingARoom, tellsThatTheWorldHasNotHeardHim) {
  constexpr const char* Send = "v3/wolf/nobility/worldBarrageSend";
  TestHost phone;
  const auto service = service::serve(phone, {.crowd = false});
  addAllPages(phone);
  phone.open("NimbusFeedMsgPage.vela");
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}}));
  phone.advance(5);
  // The check is answered with leave to speak, so that the words get as far as being sent and only
  // the sending is refused.
  phone.http.on("v3/wolf/nobility/worldBarrageCheck", parseJson(R"({"ec": 0, "data": {"canUse": true, "free": 1}})"));
  phone.http.on(Send, refusal("请文明发言"));
  takeSteps(phone, {"说点什么...", "世", "+你好"});
  phone.http.delay = 2;
  phone.tap("发送");
  phone.advance(1);
  // The request has left and its answer is still a second away, so the room is certain to close in
  // between.
  EXPECT_EQ(phone.http.count(Send), 1);
  phone.host.navigator.close();
  phone.advance(3);
  EXPECT_THAT(phone.toasts, testing::ElementsAre("请文明发言"));
}

TEST(LeavingARoom, tellsWhetherOneFollowsItsPlayers) {
  constexpr const char* Follow = "v3/wolf/miniGame/followUser";
  for (const bool isLost : {false, true}) {
    TestHost phone;
    const auto service = service::serve(phone, {.crowd = false});
    addAllPages(phone);
    phone.open("NimbusFeedMsgPage.vela");
    phone.open("KXWolfMain.vela", Value::map({{"roomid", "1107"}}));
    phone.advance(5);
    // Names one player, so that there is somebody to follow and the button for it appears when he
    // goes back.
    phone.http.on("v3/wolf/miniGame/followList",
                  parseJson(R"({"ec": 0, "data": {"followList": [{"kanuid": "2", "name": "乙"}]}})"));
    if (isLost) phone.http.fail(Follow);
    takeSteps(phone, {"back", "~1"});
    // Clears what was said on the way, because the list at the end is compared as a whole.
    phone.toasts.clear();
    phone.http.delay = 2;
    phone.tap("一键关注");
    phone.host.navigator.close();
    phone.advance(1);
    EXPECT_EQ(phone.host.navigator.pages().size(), 1u);
    phone.advance(3);
    // The vector has no entry when the connection failed and exactly one otherwise. A lost answer
    // is passed over in silence once the room is closed, whereas a refusal with a reason, as in
    // the test before, is told.
    EXPECT_EQ(phone.toasts, std::vector<std::string>(isLost ? 0 : 1, "关注成功"));
  }
}

TEST(LeavingARoom, tellsThatOneFollowsIt) {
  TestHost phone;
  const auto service = service::serve(phone, {.crowd = false});
  addAllPages(phone);
  phone.open("NimbusFeedMsgPage.vela");
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1012"}}));
  phone.advance(5);
  phone.http.delay = 2;
  phone.tap("关注");
  phone.host.navigator.close();
  phone.advance(1);
  // One second in, nothing may be claimed yet: the message has to come from the answer, due at two
  // seconds, and not from the tap.
  EXPECT_THAT(phone.toasts, testing::IsEmpty());
  phone.advance(2);
  EXPECT_THAT(phone.toasts, testing::ElementsAre("关注成功"));
}

// The prefix is left empty and the row's name replaces the usual index, so a failing row can be
// found in the table by its name.
INSTANTIATE_TEST_SUITE_P(, LateAnswers, testing::ValuesIn(Visits), [](const auto& test) { return test.param.name; });

}  // namespace
}  // namespace kx
