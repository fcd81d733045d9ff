/*
 * Drives the notices page on a simulated phone: the tests set the answers of the service, open the
 * page, tap or type, and check what is shown, requested, opened, toasted or counted. The fixture
 * builds notices and list answers, and its open puts an answer in place, opens the page and lets
 * half a second pass. An answer has to be set before the step that asks for it, and phone.advance
 * gives requests and timers the time they need.
 */
#include <tuple>

#include "nimbus/core/NimbusFixture.h"
#include "platform/services/HostConfig.h"

namespace kx::nimbus {
namespace {

using testing::Contains;
using testing::HasSubstr;
using testing::Not;

constexpr std::string_view Notices = "v4/nimbus/notify/lists", Add = "v4/nimbus/comment/add", Thanks = "v4/thanks";

class NoticesTest : public NimbusFixture {
 protected:
  // A notice by Ada about a post; `more` is JSON of further fields.
  static Value notice(std::string_view more = "{}") {
    // Fields in more win over these, so a test names just what it is about.
    return parseJson(R"({"user": {"userId": "9", "name": "Ada", "kanuId": "k9"}, "content": "liked it",
                         "feedid": "f1", "feed": {"content": "my post", "feedTypeEnum": "TEXt", "userId": "5"}})")
        .merge(parseJson(more));
  }
  static Value list(std::initializer_list<Value> rows, int remain = 0, int index = 0, int count = 20) {
    return ok(Value::map({{"lists", Value::list(rows)}, {"index", index}, {"count", count}, {"remain", remain}}));
  }
  void open(const Value& answer, std::string_view type = "") {
    phone.http.on(Notices, answer);
    phone.open("NoticeDetailPage.vela", Value::map({{"type", type}}));
    phone.advance(0.5);
  }
  void openOne(std::string_view more) { open(list({notice(more)})); }
  std::string tapped() const { return phone.lastCall("statistics.click")["args"]["click_type"].text(); }
};

TEST_F(NoticesTest, areOfThreeKinds) {
  // The unknown type "x" and the empty one both end at the last kind; read is the number handed to
  // readAll.
  for (const auto& [type, title, sent, read, source] : {std::tuple{"2", "流光", "REWARD", 2, "liuguang"},
                                                        {"3", "投票互动", "VOTE", 4, "liuguang"},
                                                        {"x", "小云穹互动", "COMMENT_LIKE", 3, "notice"},
                                                        {"", "小云穹互动", "COMMENT_LIKE", 3, "notice"}}) {
    open(list({notice(R"({"user": {"userId": "9", "name": "Ada", "photo": "ada.png"}})")}), type);
    EXPECT_TRUE(phone.shows(title));
    EXPECT_EQ(phone.http.last(Notices).params["notifyListEnum"].text(), sent);
    EXPECT_EQ(phone.http.last(Notices).params["hasLine"].num(), 1);
    EXPECT_EQ(phone.lastCall("nimbus.readAll")["kind"].num(), read);
    EXPECT_EQ(phone.lastCall("statistics.pageEnter")["page"].text(), " orbelle.msg_interact");
    phone.tapPicture("ada.png");
    EXPECT_THAT(phone.opened.back(), HasSubstr(source));
    EXPECT_EQ(tapped(), "avatar");
    phone.advance(0.5);
  }
}

TEST_F(NoticesTest, comePageByPage) {
  // The list fails first: the page says so, and nothing may be marked as read.
  phone.http.fail(Notices);
  phone.open("NoticeDetailPage.vela");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("网络开小差了"));
  EXPECT_EQ(phone.count("nimbus.readAll"), 0);
  phone.http.on(Notices, list({}));
  phone.tap("快去互动吧");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("快去互动吧"));
  EXPECT_FALSE(phone.shows("网络开小差了"));
  EXPECT_FALSE(phone.shows("到达了小云穹的尽头"));

  // The first page says it began at 3 with a count of 30 and that more remains, so the next
  // request has to ask from 3 + 30 = 33, whatever number of rows really came.
  phone.http.on(Notices, [](const SimulatedHttp::Request& request) {
    return request.params["index"].num() == 0 ? list({notice(), parseJson(R"({"type": "line"})")}, 1, 3, 30)
                                              : list({notice(R"({"content": "older"})")}, 0, 33);
  });
  phone.tap("快去互动吧");
  phone.advance(2);
  EXPECT_EQ(phone.http.last(Notices).params["index"].num(), 33);
  for (const std::string_view text : {"liked it", "以上为新通知", "older", "到达了小云穹的尽头"})
    EXPECT_TRUE(phone.shows(text)) << text;
}

TEST_F(NoticesTest, showWhatTheyAreAbout) {
  for (const auto& [more, shown] :
       {std::pair{R"({"comment": {"content": "a comment"}, "feed": {"feedTypeEnum": "PIC", "pics": [{"small": "p"}]}})",
                  "a comment"},
        {R"({"feed": {"feedTypeEnum": "AUDIO", "title": "a song"}})", "a song"},
        {R"({"feed": {"feedTypeEnum": "TEXT", "content": "words"}})", "words"},
        {R"({"label": "host"})", "host"}}) {
    openOne(more);
    EXPECT_TRUE(phone.find(shown)) << more;
  }
  // The voice mark needs a post with neither title nor content.
  for (const auto& [more, picture] :
       {std::pair{R"({"feed": {"feedTypeEnum": "PIC", "pics": [{"small": "p1"}]}})", "p1"},
        {R"({"feed": {"feedTypeEnum": "AUDIO"}})", "nimbus_voice"},
        {R"({"feed": {"emotion": 1}})", "nimbus_praise"},
        {R"({"feed": {"emotion": 2}})", "nimbus_angry"}}) {
    openOne(more);
    EXPECT_TRUE(phone.findPicture(picture)) << more;
  }
  // A picture post without pictures leaves the preview blank; its content must not slip in.
  openOne(R"({"feed": {"feedTypeEnum": "PIC", "pics": [], "content": "unseen"}})");
  EXPECT_FALSE(phone.shows("unseen"));
}

TEST_F(NoticesTest, leadToTheirPosts) {
  openOne("{}");
  phone.tap("liked it");
  EXPECT_THAT(phone.opened.back(), HasSubstr("FeedDetailView"));
  // The place is JSON within JSON, hence the escaped quotes. The tap goes to the preview this
  // time, which is part of the row and leads the same way.
  openOne(R"({"detailGoto": "{\"m\": {\"a\": \"elsewhere\"}}"})");
  phone.tap("my post");
  EXPECT_THAT(phone.opened.back(), HasSubstr("elsewhere"));

  // From here on nothing may open: a hidden post gives a toast, a deleted comment gives nothing,
  // yet its taps are counted.
  const std::size_t opened = phone.opened.size();
  openOne(R"({"feedStatusEnum": "PRIVATE"})");
  phone.tap("liked it");
  EXPECT_THAT(phone.toasts, Contains("该电波已被隐藏"));
  openOne(R"({"notifyItemDeleteEnum": "COMMENT_DELETE"})");
  EXPECT_FALSE(phone.shows("Ada"));
  phone.tap("评论已删除");
  EXPECT_EQ(tapped(), "feed");
  phone.tapPicture("nimbus_del");
  EXPECT_EQ(tapped(), "avatar");
  EXPECT_EQ(phone.opened.size(), opened);
}

TEST_F(NoticesTest, bringTheNumbersOfTheirPosts) {
  Lifetime life;
  std::vector<std::string> counted;
  phone.host.events.on(Noti::FeedStatus, life,
                       [&counted](const Value& news) { counted.push_back(payloadOf(news)["post"]["likeNum"].text()); });
  openOne(R"({"feed": {"feedid": "f1", "likeNum": 7}})");
  EXPECT_THAT(counted, testing::ElementsAre("7"));
}

TEST_F(NoticesTest, areThankedFor) {
  constexpr std::string_view Buttons = R"({"buttonList": [{"type": "THANK", "text": "Thank", "action": "v4/thanks"}]})";
  // A refusal that brings a toast: its words are shown and the button stays as it was.
  phone.http.on(Thanks, parseJson(R"({"errcode": 1, "errmsg": "no", "data": {"toast": "later"}})"));
  openOne(Buttons);
  phone.tap("Thank");
  phone.advance(0.5);
  EXPECT_THAT(phone.toasts, Contains("later"));
  EXPECT_TRUE(phone.find("Thank"));
  phone.http.on(Thanks, ok(parseJson(R"({"toast": "sent", "button": {"type": "none", "text": "Thanked"}})")));
  // The delay keeps the first request under way when the second tap comes.
  phone.http.delay = 0.2;
  phone.tap("Thank");
  phone.tap("Thank");
  phone.advance(0.5);
  // One from the refusal above and one from the two taps.
  EXPECT_EQ(phone.http.count(Thanks), 2) << "an impatient finger thanks once";
  EXPECT_THAT(phone.toasts, Contains("sent"));
  EXPECT_TRUE(phone.find("Thanked"));
  EXPECT_TRUE(phone.http.last(Thanks).params.empty());
  EXPECT_EQ(tapped(), "thank");
}

TEST_F(NoticesTest, areThankedForAlsoWhenTheListCameAnewMeanwhile) {
  openOne(R"({"buttonList": [{"type": "THANK", "text": "Thank", "action": "v4/thanks"}]})");
  // The answer is held back while pulling the list down fetches it a second time; the button must
  // change in the new rows too, which are found by their action.
  phone.http.hold(Thanks);
  phone.tap("Thank");
  phone.drag({187, 300}, {187, 600}, 0.3);
  phone.advance(2);
  ASSERT_EQ(phone.http.count(Notices), 2);
  phone.http.answer(Thanks, ok(parseJson(R"({"button": {"type": "none", "text": "Thanked"}})")));
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("Thanked"));
}

// Its page asks until it knows, and shows meanwhile what was there.
TEST_F(NoticesTest, tellWhetherThanksWereGivenWhoseAnswerWasLost) {
  openOne(R"({"buttonList": [{"type": "THANK", "text": "Thank", "action": "v4/thanks"}]})");
  // Both fail, so the look-up that follows the lost thanks finds no answer either and the old
  // button stays.
  phone.http.fail(Thanks);
  phone.http.fail(Notices);
  const int before = phone.http.count(Notices);
  phone.tap("Thank");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("Thank"));
  EXPECT_EQ(phone.http.count(Notices), before + 1);
  phone.http.on(Notices, list({notice(R"({"buttonList": [{"type": "none", "text": "Thanked"}]})")}));
  // Time for the look-up to be tried again; it succeeds now and renews the list.
  phone.advance(6);
  EXPECT_TRUE(phone.shows("Thanked"));
}

TEST_F(NoticesTest, areAnswered) {
  constexpr std::string_view Reply = R"("buttonList": [{"type": "REPLY", "text": "Reply"}])";
  const auto answer = [&](std::string_view more) {
    // The extra fields go straight before the button list, so unless they are empty they have to
    // end in a comma.
    openOne("{" + std::string(more) + std::string(Reply) + "}");
    phone.tap("Reply");
    phone.advance(0.5);
    EXPECT_TRUE(phone.shows("回复Ada"));
    phone.type("hi");
    phone.advance(0.3);
    phone.tap("发送");
    phone.advance(1);
    return phone.http.last(Add).params;
  };
  phone.http.on(Add, ok(Value::map()));
  Lifetime life;
  std::string counted;
  phone.host.events.on(Noti::FeedStatus, life, [&counted](const Value& news) { counted += toJson(news); });
  const Value plain = answer("");
  EXPECT_THAT(counted, HasSubstr("f1")) << "lists count it";
  EXPECT_EQ(plain["feedid"].text(), "f1");
  EXPECT_EQ(plain["source"].text(), "nimbus_notice");
  // This notice has no commentId, so the reply has no type; the next one, with c1, has type 2 and
  // goes to answerFeedId a1.
  EXPECT_FALSE(plain.has("type"));
  EXPECT_THAT(phone.toasts, Contains("回复成功"));
  const Value toAnswer = answer(R"("type": "answer", "answerFeedId": "a1", "commentId": "c1", )");
  EXPECT_EQ(toAnswer["feedid"].text(), "a1");
  EXPECT_EQ(toAnswer["refUserId"].text(), "5");
  EXPECT_EQ(toAnswer["type"].num(), 2);

  // 517 is the refusal that opens the page for the silenced, and data is the text handed to it.
  phone.http.on(Add, parseJson(R"({"ec": 517, "errcode": 517, "data": "silenced until May"})"));
  answer("");
  EXPECT_THAT(phone.opened.back(), HasSubstr("silenced until May"));
}

TEST_F(NoticesTest, keepForEachWhatWasBegunForHim) {
  constexpr std::string_view
      Ask = R"({"type": "answer", "answerFeedId": "a", "buttonList": [{"type": "REPLY", "text": "to Ada"}]})",
      Other = R"({"type": "answer", "answerFeedId": "b", "buttonList": [{"type": "REPLY", "text": "to Bob"}]})";
  // Two answers by the same user that differ in answerFeedId: what was typed for a must not turn
  // up for b.
  open(list({notice(Ask), notice(Other)}));
  phone.tap("to Ada");
  phone.advance(0.5);
  phone.type("dear Ada");
  phone.window().dropFocus();
  phone.advance(0.5);
  phone.tap("to Bob");
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("dear Ada"));
}

TEST_F(NoticesTest, leadToChatsUnlessBanned) {
  // enable is 0, which dims the button but must not make it deaf.
  constexpr std::string_view Chat =
      R"({"buttonList": [{"type": "HAVE_A_CHAT", "text": "Chat", "enable": 0, "action": "{\"m\": {\"a\": \"talk\"}}"}]})";
  openOne(Chat);
  phone.tap("Chat");
  EXPECT_THAT(phone.opened.back(), HasSubstr("talk"));
  EXPECT_EQ(tapped(), "chat");
  const int clicks = phone.count("statistics.click");
  const std::size_t opened = phone.opened.size();
  // Says yes to any flag, so the user now counts as refused; the tap gives a toast and is neither
  // followed nor counted.
  phone.host.config.flag = [](std::string_view) { return true; };
  phone.tap("Chat");
  EXPECT_THAT(phone.toasts, Contains("你已违规，小云穹封禁中"));
  EXPECT_EQ(phone.count("statistics.click"), clicks);
  EXPECT_EQ(phone.opened.size(), opened);
}

TEST_F(NoticesTest, tellOnceADayThatThanksArePossible) {
  constexpr std::string_view Tip = "点击送出感谢";
  const Value thankful = notice(R"({"buttonList": [{"type": "THANK", "text": "Thank", "action": "v4/thanks"}]})");
  // The first row is not asked at all, so no tip is used up and all three are left for the loop.
  open(list({thankful}));
  EXPECT_FALSE(phone.shows(Tip)) << "no room above the first row";
  for (int day = 0; day < 4; ++day) {
    // One second more than a day each time. On the fourth pass the day is new, but three tips have
    // been shown.
    phone.host.setUnixTime(2e9 + day * 86401);
    open(list({notice(), thankful}));
    EXPECT_EQ(phone.shows(Tip), day < 3) << day;
    phone.advance(4);
    EXPECT_FALSE(phone.shows(Tip));
    open(list({notice(), thankful}));
    EXPECT_FALSE(phone.shows(Tip)) << "the same day";
  }
  EXPECT_EQ(phone.host.preferences.get("THANK_NIM_MARK_TIP_COUNT", ""), "3");
  // 2000000000 + 3 * 86401 = 2000259203: the fourth day was written down although it brought no
  // tip.
  EXPECT_EQ(phone.host.preferences.get("THANK_NIM_MARK_TIP_LAST_TIME", ""), "2000259203");
}

}  // namespace
}  // namespace kx::nimbus
