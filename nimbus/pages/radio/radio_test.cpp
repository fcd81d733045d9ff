/*
 * Checks the radio pages mostly from the outside. Two tests call plain functions; the others open
 * pages on a simulated phone, tap and type, move its clock, and read the texts, toasts, links,
 * requests and events that result. Replies of the service are set by path beforehand, or held back
 * and given later to catch a page while it waits. RadioTest::open() closes what is left and
 * empties the records, so that expectations after it concern the page just opened.
 */
#include "nimbus/core/NimbusFixture.h"
#include "nimbus/pages/radio/RadioShow.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/views/HostEditText.h"

namespace kx::nimbus {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

constexpr std::string_view EditorClosed = "NIMBUS_RATIONSTATION_CREATROOM_COLOSE",
                           VoteClosed = "NIMBUS_RATIONSTATION_STARTVOTE_COLOSE";

// Blanks alone count as missing, while blanks around a word do no harm. When both fields lack
// something, one message names both.
TEST(RadioShow, saysWhatIsMissing) {
  const struct {
    const char *title, *desc, *fault;
  } shows[] = {{" ", "", "请填写节目名称及描述"},
               {"  ", "rain", "请填写节目名称"},
               {"Night", " ", "请填写补充描述"},
               {" Night ", "rain", ""}};
  for (const auto& each : shows) EXPECT_EQ(faultOfShow(each.title, each.desc), each.fault) << each.title;

  // Two filled places are enough, wherever they stand: "a" and "b" pass from the first and third
  // place.
  const struct {
    const char* title;
    std::vector<std::string> options;
    const char* fault;
  } votes[] = {{" ", {"a", "b"}, "请填写标题"},
               {"Tea?", {"a", " ", "", "  "}, "请至少填写两个选项"},
               {"Tea?", {"a", "", "b", ""}, ""}};
  for (const auto& each : votes) EXPECT_EQ(faultOfRadioVote(each.title, each.options), each.fault) << each.options[1];
}

// On Android the width includes the margins: a lone card on the phone has 395, and without 15 and
// 10 that is 370, the width iOS has with no margins. The margins don't depend on the window, so
// unfolding changes the width alone.
TEST(RadioShow, cardsFitTheScreen) {
  HostSystem android, ios;
  android.os = Os::Android;
  ios.os = Os::iOS;
  android.screen = ios.screen = {400, 800};
  constexpr Size Phone{400, 800}, Unfolded{400, 600};
  const struct {
    const HostSystem& system;
    Size window;
    int position, count;
    double width, left, right;
  } cases[] = {{android, Phone, 1, 1, 395, 15, 10},    {android, Phone, 1, 3, 380, 15, 10},
               {android, Phone, 2, 3, 345, 0, 10},     {android, Phone, 3, 3, 355, 0, 15},
               {android, Unfolded, 1, 1, 220, 15, 10}, {ios, Phone, 1, 1, 370, 0, 0},
               {ios, Unfolded, 3, 3, 345, 0, 0}};
  for (const auto& each : cases) {
    SCOPED_TRACE(std::to_string(each.position) + " of " + std::to_string(each.count));
    EXPECT_EQ(stationWidth(each.system, each.window, each.position, each.count), each.width);
    const StationMargins margins = stationMargins(each.system, each.position, each.count);
    EXPECT_EQ(std::pair(margins.left, margins.right), std::pair(each.left, each.right));
  }
}

class RadioTest : public NimbusFixture {
 protected:
  using NimbusFixture::NimbusFixture;

  void open(std::string_view script, std::string_view params = "{}") {
    // Several pages may lie on each other, so this goes on until the navigator has none; the turn
    // lets a close take effect before the next look.
    while (phone.host.navigator.top()) {
      phone.page().close();
      phone.turn();
    }
    // Emptied after the closing above, because a page may post events as it goes and these would
    // be counted for the next one.
    phone.toasts.clear();
    phone.opened.clear();
    posted.clear();
    phone.http.requests.clear();
    phone.open(script, parseJson(params));
    // Time for the page to come in and for its first replies to be shown. Tests that need an
    // earlier moment call phone.open() themselves.
    phone.advance(0.6);
  }
  bool isOpen() const { return phone.host.navigator.top(); }
  // Waits for what the tap sets off. Where a test must look sooner, it uses phone.tap().
  void tap(std::string_view text) {
    phone.tap(text);
    phone.advance(0.4);
  }
  void answer(std::string_view path, std::string_view data) { phone.http.on(path, ok(parseJson(data))); }
};

class RadioOnIos : public RadioTest {
 protected:
  RadioOnIos() : RadioTest(Os::iOS) {}
};

// ---- The feed

class StationsTest : public RadioTest {
 protected:
  // Wraps the stations as the feed delivers them, in the source of an item of theme 11 with an
  // ordinary post after it. Takes a JSON array, hence the brackets the callers add.
  void openFeed(std::string_view stations) {
    const Value source = Value::map({{"list", parseJson(stations)}});
    phone.http.on("v4/nimbus/feed/recommend",
                  feed(Value::list({Value::map({{"theme", 11}, {"source", source}}), post("1")})));
    open("NimbusFeedMsgPage.vela");
  }
  static constexpr std::string_view
      Live =
          R"({"type": 2, "roomId": "r1", "title": "Late", "host": {"userId": "5", "name": "Bo"},
          "audience": {"audienceDesc": "9 here", "audienceAvatars": ["a"]}, "messages": [{"msg": "hello"}]})",
      Start = R"({"type": "2", "title": "Your turn", "host": {"userId": "7"}})";
};

// The exposure is recorded by the mere opening of the feed, the click by the tap. The tapped word
// has no handler of its own; the card around it answers.
TEST_F(StationsTest, leadIntoTheRoom) {
  openFeed('[' + std::string(Live) + ']');
  const Value seen = phone.lastCall("statistics.exposure");
  EXPECT_EQ(seen["require_id"], Value(16871));
  EXPECT_EQ(seen["args"]["audienceDesc"].text(), "9 here");
  tap("收听");
  EXPECT_THAT(phone.opened, ElementsAre(HasSubstr(R"("a":"goto_nimbus_radio_room")")));
  EXPECT_THAT(phone.opened.back(), HasSubstr("r1"));
  EXPECT_EQ(phone.lastCall("statistics.click")["args"]["hostId"].text(), "5");
}

// One line of the station at a time, round and round.
TEST_F(StationsTest, saysWhatHappensThere) {
  // The checks fall about 0.6, 4.6 and 8.6 seconds after opening. Lines change every 4 seconds and
  // roll for 0.3, so the old line is gone each time. The third check proves the wrap from the
  // second entry to the first.
  openFeed('[' + std::string(Live) + ']');
  for (const auto& [shown, hidden] : {std::pair{"9 here", "hello"}, {"hello", "9 here"}, {"9 here", "hello"}}) {
    EXPECT_TRUE(phone.shows(shown));
    EXPECT_FALSE(phone.shows(hidden));
    phone.advance(4);
  }
}

TEST_F(StationsTest, invitesToHost) {
  openFeed('[' + std::string(Start) + ']');
  // Clicks are compared with this count, so that the test doesn't depend on what was recorded
  // before.
  const int before = phone.count("statistics.click");
  const auto mayStart = phone.host.nimbus.mayStartRadio;
  phone.host.nimbus.mayStartRadio = nullptr;
  tap("开始主持");
  // This time the app is asked and says no. Nothing may open or be recorded, and the button must
  // stay usable, as the third tap relies on it.
  phone.host.nimbus.mayStartRadio = [](const LifeSign&, auto answer) { answer(false); };
  tap("开始主持");
  EXPECT_THAT(phone.opened, IsEmpty());
  EXPECT_EQ(phone.count("statistics.click"), before);
  phone.host.nimbus.mayStartRadio = mayStart;
  tap("开始主持");
  EXPECT_TRUE(phone.shows("创建电台节目"));
  EXPECT_EQ(phone.count("statistics.click"), before + 1);
}

// The app may have to ask its user first.
TEST_F(StationsTest, openOneEditorForAHastyFinger) {
  openFeed('[' + std::string(Start) + ']');
  // The answers are kept back, so the second tap comes while the first question is still open.
  std::vector<std::function<void(bool)>> answers;
  phone.host.nimbus.mayStartRadio = [&](const LifeSign&, auto answer) { answers.push_back(answer); };
  tap("开始主持");
  phone.advance(1);
  tap("开始主持");
  // Answers however many questions were asked: if the second tap had asked too, a second editor
  // would open and still be seen after one close.
  for (const auto& answer : answers) answer(true);
  phone.advance(1);
  ASSERT_TRUE(phone.shows("创建电台节目"));
  phone.page().close();
  phone.advance(1);
  EXPECT_FALSE(phone.shows("创建电台节目"));
}

// ---- The editor

TEST_F(RadioTest, aShowBeginsInTheAppsRoom) {
  answer("v4/nimbus/radio/room/create", R"({"roomId": "r9"})");
  open("NimbusFMRationDialog.vela");
  tap("创建");
  EXPECT_THAT(phone.toasts, ElementsAre("请填写节目名称及描述"));
  // The text goes to the title without a tap on it, as that field has the focus by now.
  phone.type(" Late ");
  phone.tap("让更多人了解");
  phone.type("songs");
  // The counter takes blanks into account: " Late " has 1 + 4 + 1 = 6 characters.
  EXPECT_TRUE(phone.shows("6"));
  phone.tap("创建");
  phone.turn();
  const Value sent = phone.http.last("v4/nimbus/radio/room/create").params;
  // Blanks matter for the check of missing fields, but the title is sent as it was typed.
  EXPECT_EQ(sent["title"].text() + '|' + sent["desc"].text(), " Late |songs");
  EXPECT_THAT(phone.opened, ElementsAre(HasSubstr(R"(goto_nimbus_create_room)")));
  // The link is JSON whose prm is again JSON in a text, so it has to be parsed twice.
  EXPECT_EQ(parseJson(parseJson(phone.opened[0])["m"]["prm"].text())["dataJson"]["roomId"].text(), "r9");
  EXPECT_EQ(phone.toasts.back(), "创建成功");
  EXPECT_EQ(countPosted(EditorClosed), 1);
  // A show that was created keeps its claim; the conflict is taken back when the editor is closed
  // without one, as closingTakesTheConflictBack checks.
  EXPECT_EQ(countPosted("cancelFMConflict"), 0);
  EXPECT_FALSE(isOpen());
}

// The keyboard comes by itself a moment later.
TEST_F(RadioTest, aHastyWriterStaysInHisField) {
  // Not open(), whose longer wait would let the keyboard come before the tap.
  phone.open("NimbusFMRationDialog.vela");
  phone.advance(0.3);
  phone.tap("让更多人了解");
  phone.advance(1);
  // Had the late keyboard moved the focus back to the title, the words would land there and the
  // toast would miss the description instead of the name.
  phone.type("songs");
  tap("创建");
  EXPECT_THAT(phone.toasts, ElementsAre("请填写节目名称"));
}

TEST_F(RadioTest, anEditorTellsHowItEnded) {
  // The source decides the mode: with "editor" the button saves an existing show, without it the
  // same fields create a new one.
  constexpr const char *Edit = R"({"source": "editor", "title": "Late", "desc": "songs"})",
                       *Create = R"({"title": "Late", "desc": "songs"})";
  // In the "perhaps" cases the reply doesn't tell whether the service acted. For a new show the
  // toast then asks the user to look before trying again; an edit gets the plain failure. A
  // refusal with words of its own adds them as a second toast.
  const struct {
    const char *name, *params, *button;
    Value reply;
    std::vector<std::string> toasts;
    bool stays;
  } cases[] = {
      {"saved", Edit, "保存", ok(Value::map()), {"保存成功"}, false},
      {"not saved", Edit, "保存", refusal(3, "rude"), {"创建失败", "rude"}, true},
      {"not created", Create, "创建", refusal(3), {"创建失败"}, true},
      {"perhaps saved", Edit, "保存", Value(""), {"创建失败"}, true},
      {"perhaps created", Create, "创建", Value(""), {"网络异常，重新创建前请先查看电台"}, true},
      {"an odd answer", Create, "创建", ok("text"), {}, true},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    // Both paths get the same reply, so a case needs to name just its button.
    phone.http.on("v4/nimbus/radio/room/create", each.reply);
    phone.http.on("v4/nimbus/radio/room/edit", each.reply);
    open("NimbusFMRationDialog.vela", each.params);
    tap(each.button);
    EXPECT_EQ(phone.toasts, each.toasts);
    EXPECT_EQ(isOpen(), each.stays);
  }
}

TEST_F(RadioOnIos, closingTakesTheConflictBack) {
  open("NimbusFMRationDialog.vela");
  phone.tapPicture("close_gray");
  phone.turn();
  EXPECT_EQ(countPosted("cancelFMConflict"), 1);
  EXPECT_EQ(countPosted(EditorClosed), 1);
  EXPECT_FALSE(isOpen());
}

// ---- The menu

TEST_F(RadioTest, theMenuSuitsTheRole) {
  // The role has to be a number: the text "1" gives the bare menu of an unknown role such as 4,
  // not that of the host.
  const struct {
    const char* role;
    std::vector<std::string> texts;
  } cases[] = {{"1", {"更多", "编辑", "声明", "发起投票"}},
               {"2", {"更多", "声明"}},
               {"3", {"更多", "强制关闭", "声明", "发起投票"}},
               {"4", {"更多"}},
               {R"("1")", {"更多"}}};
  for (const auto& each : cases) {
    open("NimbusFMMoreDialog.vela", std::string(R"({"role": )") + each.role + '}');
    EXPECT_EQ(phone.texts(), each.texts) << each.role;
  }
}

TEST_F(RadioTest, formsTakeTheMenuAway) {
  // Menu and form are two pages while the form is shown, yet a single close must leave none,
  // whether it comes from the back key or from the picture.
  for (const auto& [item, form] : {std::pair{"编辑", "编辑电台节目"}, {"发起投票", "创建电台投票"}}) {
    for (const bool byKey : {false, true}) {
      open("NimbusFMMoreDialog.vela", R"({"role": 1, "title": "Late", "desc": "songs"})");
      tap(item);
      EXPECT_TRUE(phone.shows(form));
      EXPECT_EQ(phone.host.navigator.pages().size(), 2u);
      if (byKey) {
        phone.back();
      } else {
        phone.tapPicture("close_gray");
      }
      phone.advance(0.3);
      EXPECT_FALSE(isOpen()) << item;
    }
  }
  // The statement opens as a link outside these pages, and the menu goes at once.
  open("NimbusFMMoreDialog.vela", R"({"role": 2})");
  tap("声明");
  EXPECT_THAT(phone.opened, ElementsAre(HasSubstr("?_bid=1004098&_ui_bg=ffffff")));
  EXPECT_FALSE(isOpen());
}

TEST_F(RadioTest, aShowIsClosedByForceOnlyWhenConfirmed) {
  constexpr std::string_view Kill = "v4/nimbus/radio/room/manage/killroom";
  open("NimbusFMMoreDialog.vela", R"({"role": 3, "roomId": "r1"})");
  tap("强制关闭");
  // Cancelling must leave the service unasked; the count is taken before the loop sends its first
  // request.
  tap("取消");
  EXPECT_EQ(phone.http.count(Kill), 0);
  // The menu closes after the confirmation whatever the outcome; a refusal and an unusable reply
  // share one toast.
  for (const auto& [reply, toast] : {std::pair<Value, const char*>{ok(Value::map()), "电台节目已被强制关闭"},
                                     {refusal(1), "电台节目强制关闭失败"},
                                     {Value(""), "电台节目强制关闭失败"}}) {
    phone.http.on(Kill, reply);
    open("NimbusFMMoreDialog.vela", R"({"role": 3, "roomId": "r1"})");
    tap("强制关闭");
    phone.tap(*phone.find("强制关闭"));
    phone.advance(0.5);
    EXPECT_TRUE(phone.http.last(Kill).params.empty());
    EXPECT_THAT(phone.toasts, ElementsAre(toast));
    EXPECT_FALSE(isOpen());
  }
}

// ---- Votes

TEST_F(RadioTest, aVoteHasFourPlaces) {
  constexpr std::string_view New = "v4/nimbus/radio/room/newvote";
  // A failure in another shape than refusal() builds; its em is shown in place of the general
  // message.
  const Value failure = Value::map({{"errcode", 1}, {"em", "later"}});
  const std::tuple<Value, std::vector<std::string>, bool> cases[] = {{ok(Value::map()), {"创建成功"}, false},
                                                                     {refusal(1), {"创建失败"}, true},
                                                                     {failure, {"later"}, true},
                                                                     {ok(1), {}, true}};
  for (const auto& [reply, toasts, stays] : cases) {
    phone.http.on(New, reply);
    open("NimbusFMStartVoteDialog.vela");
    phone.type("Tea?");
    phone.tap("选项一");
    phone.type("yes");
    tap("投票选项");
    phone.tap("选项三");
    phone.type(" no");
    tap("投票选项");
    tap("创建");
    // The four places go out in order as one JSON text, unused ones included, so the third option
    // stays third. The blank before "no" is kept.
    EXPECT_EQ(phone.http.last(New).params["choices"].text(), R"(["yes",""," no",""])");
    EXPECT_EQ(phone.toasts, toasts);
    EXPECT_EQ(isOpen(), stays);
    // The closing event is posted once when the vote was created and not at all while the form
    // stays, so the bool serves as the expected count.
    EXPECT_EQ(countPosted(VoteClosed), !stays);
  }
}

class VoteCardTest : public RadioTest {
 protected:
  static constexpr std::string_view Vote = "v4/nimbus/radio/room/vote",
                                    Counted = R"({"vote": {"totalCount": 4, "choices": [{"text": "a", "chosenCount": 1},
                                                  {"text": "b", "chosenCount": 3}]}, "msg": {"text": "b!"}})";
  // Puts more right before the closing brace of the vote, so it must begin with a comma. The vote
  // itself travels as JSON text inside the parameters.
  void openCard(std::string_view more = "") {
    const std::string vote = R"({"title": "Tea?", "choices": [{"text": "a"}, {"text": "b"}])" + std::string(more) + "}";
    open("NimbusFMVotePage.vela", toJson(Value::map({{"votestring", vote}})));
  }
};

TEST_F(VoteCardTest, showsTheResultAndGoes) {
  // With the reply held back, the second tap meets a vote that is still under way.
  phone.http.hold(Vote);
  openCard(R"(, "logmap": {"roomId": "r1"})");
  EXPECT_EQ(phone.lastCall("statistics.exposure")["require_id"].text(), "17117");
  tap("b");
  tap("a");
  EXPECT_EQ(phone.http.count(Vote), 1) << "one at a time";
  // Choices are numbered from one, so "b" is sent as 2.
  EXPECT_EQ(phone.http.last(Vote).params["choice"].num(), 2);
  EXPECT_EQ(phone.lastCall("statistics.click")["args"]["option"].text(), "b");
  // An untouched card closes after about ten seconds, as bearsOddAnswers checks. Eleven seconds of
  // waiting show that a vote under way keeps it open.
  phone.advance(11);
  phone.http.answer(Vote, ok(parseJson(Counted)));
  phone.advance(0.1);
  EXPECT_THAT(phone.texts(), ElementsAre("电台投票", "Tea?", "a", "1人", "b", "3人", "已选择\"b\"", "4参与"));
  EXPECT_EQ(lastPosted("EVENT_FM_VOTE_RESULT")["msg"].text(), R"({"text":"b!"})");
  // The result stays for more than 1.9 seconds, counting the 0.1 above, and is gone by 2.9.
  phone.advance(1.8);
  EXPECT_TRUE(isOpen());
  phone.advance(1);
  EXPECT_FALSE(isOpen());
}

// Who was about to answer the last question hasn't read this one.
TEST_F(VoteCardTest, takesNoVoteForTheQuestionBefore) {
  openCard();
  phone.advance(1);
  // Taken from the first card and used again below, like a finger already on its way to that spot.
  const Point answer = phone.find("a")->frameInWindow().center();
  // The first follower has the same answers as the card before, the second has others: a change of
  // the title must be enough to hold taps back.
  for (const std::string_view next : {R"({"title": "Rain?", "choices": [{"text": "a"}, {"text": "b"}]})",
                                      R"({"title": "Rain?", "choices": [{"text": "c"}, {"text": "d"}]})"}) {
    phone.host.navigator.open(
        toJson(Value::map({{"m", Value::map({{"a", "goto_vela_page"},
                                             {"t", "NimbusFMVotePage.vela"},
                                             {"prm", toJson(Value::map({{"votestring", next}}))}})}})));
    // A tap 0.2 seconds after the change must not count. The one after the loop comes a second
    // later and does, so the hold passes by itself.
    phone.advance(0.2);
    phone.tap(answer);
    EXPECT_EQ(phone.http.count(Vote), 0) << next;
    phone.advance(1);
  }
  phone.tap(answer);
  EXPECT_EQ(phone.http.count(Vote), 1);
}

TEST_F(VoteCardTest, bearsOddAnswers) {
  openCard();
  // This vote has no logmap, unlike the one in showsTheResultAndGoes, and without it no exposure
  // is recorded.
  EXPECT_EQ(phone.count("statistics.exposure"), 0);
  phone.http.fail(Vote);
  tap("a");
  EXPECT_THAT(phone.toasts, ElementsAre("网络异常，重新投票前请先查看投票"));
  phone.advance(1);
  phone.http.on(Vote, refusal(1, "closed"));
  tap("a");
  // A result without counts or msg: the card must show no numbers of people, post an empty object
  // and still close.
  phone.http.on(Vote, ok(parseJson(R"({"vote": {"choices": [{"text": "a"}]}})")));
  tap("b");
  EXPECT_EQ(phone.http.count(Vote), 3) << "a failed vote may be given again";
  EXPECT_FALSE(phone.shows("人"));
  EXPECT_EQ(lastPosted("EVENT_FM_VOTE_RESULT")["msg"].text(), "{}");
  phone.advance(3);
  EXPECT_FALSE(isOpen());

  // Even a vote that can't be parsed gives a card that goes by itself: with the 0.6 seconds of
  // open() it is there at 9.6 and gone at 10.6.
  open("NimbusFMVotePage.vela", R"({"votestring": "no vote"})");
  phone.advance(9);
  EXPECT_TRUE(isOpen());
  phone.advance(1);
  EXPECT_FALSE(isOpen()) << "nobody touched it";
}

// ---- The people of a show

TEST_F(RadioTest, theHostLetsPeopleSpeak) {
  constexpr std::string_view Permit = "v4/nimbus/radio/mic/permit";
  answer("v4/nimbus/radio/mic/queue", R"({"list": [{"userId": 1, "name": "Ada"}, {"userId": 2, "hasDone": 1}]})");
  open("FMShangMaiPage.vela", R"({"roomId": "r1"})");
  EXPECT_FALSE(phone.shows("暂无上麦申请"));
  // This is the button of the second applicant, who is done already, so no request may go out.
  tap("处理完成");
  EXPECT_EQ(phone.http.count(Permit), 0);
  // After a refusal the applicant keeps his button, and the same tap can be tried again below.
  phone.http.on(Permit, refusal(1, "full"));
  tap("同意上麦");
  phone.http.on(Permit, Value::map({{"ec", 0}, {"em", "welcome"}}));
  tap("同意上麦");
  EXPECT_FALSE(phone.shows("同意上麦"));
  EXPECT_THAT(phone.toasts, ElementsAre("full", "welcome"));
  // Both ids in one comparison: user 1 and room r1 make "1r1".
  EXPECT_EQ(phone.http.last(Permit).params["userId"].text() + phone.http.last(Permit).params["roomId"].text(), "1r1");

  // An empty queue and a refused one look alike, apart from the toast. Since open() clears the
  // toasts, the check after the loop sees those of the refusal.
  for (const Value& reply : {ok(Value::map()), refusal(1, "no")}) {
    phone.http.on("v4/nimbus/radio/mic/queue", reply);
    open("FMShangMaiPage.vela");
    EXPECT_TRUE(phone.shows("暂无上麦申请"));
  }
  EXPECT_THAT(phone.toasts, ElementsAre("no"));
  // A lost connection stays silent, unlike a refusal. The page asks again on its own, so the reply
  // set afterwards shows up without a tap.
  phone.http.fail("v4/nimbus/radio/mic/queue");
  open("FMShangMaiPage.vela");
  EXPECT_THAT(phone.toasts, ElementsAre());
  EXPECT_TRUE(phone.shows("暂无上麦申请"));
  answer("v4/nimbus/radio/mic/queue", R"({"list": [{"userId": 1, "name": "Ada"}]})");
  phone.advance(6);
  EXPECT_TRUE(phone.shows("Ada")) << "it fills by itself";
}

TEST_F(RadioTest, aHostHearsOfARefusalAlsoWhenTheQueueIsClosed) {
  constexpr std::string_view Permit = "v4/nimbus/radio/mic/permit";
  answer("v4/nimbus/radio/mic/queue", R"({"list": [{"userId": 1, "name": "Ada"}]})");
  // An empty page lies beneath, so back() closes the queue alone. open() would have closed this
  // page first, hence phone.open() below.
  phone.openEmpty();
  phone.open("FMShangMaiPage.vela", parseJson(R"({"roomId": "r1"})"));
  phone.advance(0.5);
  phone.http.hold(Permit);
  tap("同意上麦");
  phone.back();
  phone.advance(1);
  phone.http.answer(Permit, refusal(1, "full"));
  phone.advance(1);
  EXPECT_THAT(phone.toasts, ElementsAre("full"));
}

TEST_F(RadioTest, theQueueStaysInReachWhenThePhoneIsFolded) {
  phone.unfold({800, 1000});
  answer("v4/nimbus/radio/mic/queue", R"({"list": [{"userId": 1, "name": "Ada"}]})");
  open("FMShangMaiPage.vela");
  // The title's centre is 25 below the upper edge of the sheet. A sheet of 960 in a window of 1000
  // puts it at 65; folded, 450 of 667 puts it at 242.
  EXPECT_NEAR(phone.find("上麦管理")->frameInWindow().center().y, 1000 - 960 + 25, 1);
  phone.unfold({375, 667});
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("Ada"));
  EXPECT_NEAR(phone.find("上麦管理")->frameInWindow().center().y, 667 - 450 + 25, 1);
}

TEST_F(RadioTest, cardsLeaveThePageBelowInSight) {
  int gone = 0;
  const Lifetime life;
  // Counts how often the window of the page beneath disappears; a card that covers it must leave
  // this at zero.
  phone.openEmpty().window().onDisappear(life, [&gone] { ++gone; });
  answer("v4/nimbus/radio/room/minicard", R"({"name": "Ada"})");
  for (const char* card :
       {"FMShangMaiPage.vela", "NimbusFMMoreDialog.vela", "NimbusFMUserInfoDialog.vela", "NimbusFMVotePage.vela",
        "NimbusNoSpeaAlterView.vela", "NimbusPersonMiniCardView.vela", "NimbusVoteDialog.vela"}) {
    phone.open(card, Value::map({{"userId", "5"}}));
    phone.advance(0.5);
    // Reads and resets in one step, so a failure is charged to the card that caused it.
    EXPECT_EQ(std::exchange(gone, 0), 0) << card;
    phone.page().close();
    phone.turn();
  }
}

TEST_F(RadioTest, buttonsOfAListenerAreTheServices) {
  constexpr std::string_view Card = "v4/nimbus/radio/room/minicard";
  // The type has to be a text: the number 3 in the last case does nothing, though "3" takes the
  // listener off the microphone.
  const struct {
    const char *type, *asks, *toast;
    int code;
  } cases[] = {
      {R"("1")", "", "", 0},
      {R"("2")", "", "", 0},
      {R"("3")", "v4/nimbus/radio/mic/kick", "已被强制下麦", 0},
      {R"("3")", "v4/nimbus/radio/mic/kick", "被强制下麦失败", 1},
      {R"("4")", "v4/nimbus/radio/room/manage/kick", "踢出成功", 0},
      {R"("4")", "v4/nimbus/radio/room/manage/kick", "踢出失败", 1},
      {"3", "", "", 0},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(std::string(each.type) + each.toast);
    answer(Card, R"({"name": "Ada", "leftButton": {"text": "act", "action": "[|x|]", "type": )" +
                     std::string(each.type) + "}}");
    phone.http.on(each.asks, each.code ? refusal(each.code) : ok(Value::map()));
    open("NimbusFMUserInfoDialog.vela", R"({"userId": "5", "roomId": "r1"})");
    tap("@TA");
    EXPECT_TRUE(isOpen()) << "the service said nothing of it";
    tap("act");
    // Tells the number from the texts: these begin with a quotation mark, so just the bare 3
    // matches and leaves the card open.
    EXPECT_EQ(isOpen(), each.type[0] == '3');
    // One request fetches the card; a second is expected where the button asks the service for
    // something.
    EXPECT_EQ(phone.http.requests.size(), each.asks[0] ? 2u : 1u);
    EXPECT_EQ(phone.http.requests.back().params["userId"].text(), "5");
    EXPECT_EQ(phone.toasts, each.toast[0] ? std::vector<std::string>{each.toast} : std::vector<std::string>{});
    EXPECT_EQ(phone.opened.size(), each.type == std::string_view(R"("2")"));
    EXPECT_EQ(lastPosted("KEY_NIM_FM_MESSAGE_TA")["userName"].text(),
              each.type == std::string_view(R"("1")") ? "Ada" : "");
  }
  phone.http.on(Card, refusal(1, "gone"));
  open("NimbusFMUserInfoDialog.vela");
  EXPECT_FALSE(isOpen());
  EXPECT_THAT(phone.toasts, ElementsAre("gone"));
  // Without its data the card shows nothing but still lies over the page, so a tap must be able to
  // remove it.
  phone.http.hold(Card);
  open("NimbusFMUserInfoDialog.vela");
  phone.advance(1);
  phone.tap({187, 300});
  phone.advance(0.5);
  EXPECT_FALSE(isOpen()) << "nobody sees what has taken his touch";
}

TEST_F(RadioTest, theEndShowsWhatIsKnown) {
  // A duration of 0 is known and shown. Without a host the figures are left out too, even where
  // title and count are given.
  const std::pair<const char*, std::vector<std::string>> cases[] = {
      {R"({"host": {"name": "Bo"}, "roomTitle": "Late", "hostDuration": 0, "msgCount": 12})",
       {"本次主持已结束", "Bo", "Late", "0", "12", "主持时间/分钟", "留言条数"}},
      {R"({"roomTitle": "Late", "msgCount": 12})", {"本次主持已结束"}},
      {"", {"本次主持已结束"}}};
  for (const auto& [summary, texts] : cases) {
    open("FMFinishedView.vela", toJson(Value::map({{"param", summary}})));
    EXPECT_EQ(phone.texts(), texts);
  }
  phone.tapPicture("nimbus_radio_exit");
  phone.turn();
  EXPECT_FALSE(isOpen());
}

}  // namespace
}  // namespace kx::nimbus
