/*
 * Drives the profile page and its cards from outside, with taps, drags, news and served answers,
 * and checks the texts, requests, openings and statistics that follow. A typical test sets what
 * the service answers, opens the page, moves the phone's clock on and then looks. Nothing happens
 * without that clock, so the waits between steps are part of each case. The answers stay as set
 * until they are set anew, and counts, toasts and opened addresses add up within a test, so the
 * order of steps matters. Much of it is about answers that arrive late, lost or in the wrong
 * order.
 */
#include <numeric>

#include "local_service/attach.h"
#include "nimbus/core/NimbusFixture.h"
#include "nimbus/core/widgets/NormalRemindAlert.h"
#include "nimbus/core/widgets/feedOverlays.h"
#include "nimbus/pages/profile/MiniProfileCard.h"
#include "nimbus/pages/profile/ProfileAlerts.h"
#include "nimbus/pages/profile/ProfileRows.h"
#include "platform/services/HostConfig.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostTableView.h"

namespace kx::nimbus {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// The first address brings a list together with the profile and the reader, the second the profile
// alone. Both can change what the page says of its person, so many tests below play one against
// the other.
constexpr std::string_view Lists = "v4/nimbus/user/feedlists", User = "v4/nimbus/user/profile";

// Shares the phone of NimbusFixture and adds the person with the id 9, whose page is opened unless
// a test gives other parameters.
class ProfileTest : public NimbusFixture {
 protected:
  using NimbusFixture::NimbusFixture;

  // What is given in more wins over the defaults, so a case names just what differs. The 3725
  // seconds are 1 hour, 2 minutes and 5 seconds, which the test of the time relies on.
  static Record somebody(std::string_view more = "{}") {
    return Value::map({{"userId", "9"}, {"name", "Ada"}, {"sex", "F"}, {"onlineTime", 3725}}).merge(parseJson(more));
  }
  // An answer for one page that starts at index 0. The total is the number of rows even if remain
  // is greater than 0, so tests that scroll through several pages build their own feeds. An empty
  // login stands for the fixture's user.
  static Value list(const Value& profile, const Value& rows, int remain = 0, const Value& login = {}) {
    const Value feeds =
        Value::map({{"feeds", rows}, {"index", 0}, {"count", rows.size()}, {"remain", remain}, {"total", rows.size()}});
    return ok(Value::map({{"profile", profile}, {"loginUser", login ? login : user()}, {"feeds", feeds}}));
  }
  // The half second lets an answer without delay arrive and be shown. With a longer delay, or with
  // a held address, the page is still waiting when this returns.
  void open(std::string_view script = "NimbusProfilePage.vela", std::string_view params = R"({"userId": "9"})") {
    phone.open(script, parseJson(params));
    phone.advance(0.5);
  }
  // Posts to whoever listens, as another page or the app would, and then gives the listeners half
  // a second to ask and show. Tests that need a shorter gap post the event by hand.
  void news(std::string_view name, const Value& payload = Value::map()) {
    phone.host.events.post(name, payload);
    phone.advance(0.5);
  }
  // Says yes to whichever experiment is asked about. The page then has one list instead of three,
  // so a refresh makes a single request and a held answer can be told apart from others.
  void simple() {
    phone.host.nimbus.inExperiment = [](std::string_view) { return true; };
  }
  std::string lastClick() const { return phone.lastCall("statistics.click")["require_id"].text(); }
};

// ---- Whose page it is

TEST_F(ProfileTest, isAnothersPageOrTheUsersOwn) {
  // Chatting is for another's page and publishing for one's own. Switching needs two identities as
  // well: with one role in userRoles there is nothing to switch to. A remark takes the place of
  // the name in the title.
  const struct {
    const char* name;
    const char* profile;
    bool chats, publishes, switches;
    const char* title;
  } cases[] = {
      {"another's", "{}", true, false, false, "Ada"},
      {"with a remark", R"({"remark": "Sis"})", true, false, false, "Sis"},
      {"own", R"({"oneself": true, "userRoles": [{"role": 1}, {"role": 2}]})", false, true, true, "Ada"},
      {"own with one identity", R"({"oneself": true, "userRoles": [{"role": 1}]})", false, true, false, "Ada"},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    phone.http.on(Lists, list(somebody(each.profile), posts({"1"})));
    open();
    EXPECT_EQ(phone.shows("对话"), each.chats);
    EXPECT_EQ(phone.shows("有什么想对云穹说"), each.publishes);
    EXPECT_EQ(phone.shows("切换"), each.switches);
    EXPECT_TRUE(phone.shows(each.title));
    EXPECT_TRUE(phone.shows("post 1"));
  }
  // Belongs to the last case of the loop, an own page, so the order of the cases matters here.
  EXPECT_EQ(phone.lastCall("statistics.pageEnter")["args"]["owner"].text(), "1");
}

TEST_F(ProfileTest, countsTheTimeOnFromTheFirstAnswer) {
  phone.http.on(Lists, list(somebody(), posts({"1"})));
  open();
  // The three numbers stand right before the text for hours, so the three texts that end there are
  // hours, minutes and seconds. At least three texts must come before it.
  const auto time = [this] {
    std::vector<std::string> shown;
    for (const char* unit : {"小时", "分钟", "秒"}) shown.push_back(unit);
    const std::vector<std::string> all = phone.texts();
    const auto first = std::ranges::find(all, shown[0]);
    return std::vector<std::string>(first - 3, first);
  };
  EXPECT_THAT(time(), ElementsAre("1", "2", "5"));
  phone.advance(3);
  EXPECT_THAT(time(), ElementsAre("1", "2", "8"));
  // The service now says 0 seconds. By the next look 0.5 + 3 + 0.5 = 4 seconds have passed since
  // the page was opened, and 3725 + 4 gives 1, 2 and 9: the count goes on from the first answer
  // and ignores the new one.
  phone.http.on(Lists, list(somebody(R"({"onlineTime": 0})"), posts({"1"})));
  news("NIMBUS_BUSINESS_REFRESH_PROFILE");
  EXPECT_THAT(time(), ElementsAre("1", "2", "9")) << "a refresh does not begin anew";
  // The page is entered once, however often its profile is loaded.
  EXPECT_EQ(phone.count("statistics.pageEnter"), 1);
}

TEST_F(ProfileTest, showsCountsInsteadOfTheTime) {
  // With showInteract the three counts take the room of both the time and the tag, so neither may
  // be seen although the profile has them. The 1999 and 12345 also show that the page shortens its
  // counts.
  phone.http.on(Lists, list(somebody(R"({"showInteract": 1, "tag": {"tagName": "kind"},
                                         "commentCount": 1999, "likeCount": 12345, "postCount": 0})"),
                            posts({"1"})));
  open();
  for (const char* text : {"1.9K", "1.2W", "参与讨论", "发出赞"}) EXPECT_TRUE(phone.shows(text)) << text;
  EXPECT_FALSE(phone.shows("漂浮了"));
  EXPECT_FALSE(phone.shows("kind"));
}

TEST(ProfileTexts, shortenCounts) {
  // Counts are cut and not rounded: 1999 gives 1.9K and 12345 gives 1.2W. A tenth of zero is left
  // out, as in 1K, the unit changes at exactly 10000, and a negative count is written as it is.
  for (const auto& [count, text] : {std::pair{0, "0"},
                                    {999, "999"},
                                    {1000, "1K"},
                                    {1999, "1.9K"},
                                    {9999, "9.9K"},
                                    {10000, "1W"},
                                    {12345, "1.2W"},
                                    {1234567, "123.4W"},
                                    {-5, "-5"}})
    EXPECT_EQ(countText(count), text);
  // Without light the level is 1 and with some it is 2. The third level begins at the threshold
  // itself, which is 1000 unless the profile has a starThreshold: 999 gives 2, 1000 gives 3, and 5
  // of 5 gives 3.
  for (const auto& [profile, level] : {std::pair{"{}", 1},
                                       {R"({"lightCount": 999})", 2},
                                       {R"({"lightCount": 1000})", 3},
                                       {R"({"lightCount": 5, "starThreshold": 5})", 3}})
    EXPECT_EQ(glowLevel(parseJson(profile)), level) << profile;
}

// ---- News

TEST_F(ProfileTest, hearsOfItsPerson) {
  // Nine posts make the page long enough for the drag below to move the head out of sight.
  phone.http.on(Lists, list(somebody(), posts({"1", "2", "3", "4", "5", "6", "7", "8", "9"})));
  open();
  news("NIMBUS_CHAT_REMARKS_NAME", Value::map({{"uid", "8"}, {"data", "Not he"}}));
  EXPECT_FALSE(phone.shows("Not he"));
  // The id comes as a number here and as text in the profile. Both must be taken for the same
  // person, while 8 above must not.
  news("NIMBUS_CHAT_REMARKS_NAME", Value::map({{"uid", 9}, {"data", "Sister"}}));
  EXPECT_EQ(std::ranges::count(phone.texts(), "Sister"), 1) << "in the head; the bar is clear";

  // This later profile has another name and no remark. The head follows it and shows Eve, but the
  // title of the bar stays what the remark made it.
  phone.http.on(User, ok(Value::map({{"profile", somebody(R"({"name": "Eve"})")}})));
  news("event_task_finish");
  EXPECT_TRUE(phone.shows("Eve"));
  phone.drag({187, 700}, {187, 300}, 0.5);
  phone.advance(1);
  EXPECT_TRUE(phone.shows("Sister")) << "the bar keeps its title, and shows it when the head has gone";
}

// How much somebody shines changes with each post of his that is lit, here or on another page.
TEST_F(ProfileTest, shinesAsMuchAsItsPerson) {
  phone.http.on(Lists, list(somebody(R"({"lightCount": 205})"), posts({"1"})));
  open();
  int light = 205;
  // Two different kinds of news must both lead to a new question about the profile. The light
  // grows by 10 in each round, 215 and then 225, so a round can't pass with the number of the one
  // before.
  for (const auto& [event, what] :
       {std::pair{"NIMBUS_BUSINESS_FEED_STATUS", R"({"types": "star", "count": 10})"}, {"event_notice_came", "{}"}}) {
    light += 10;
    phone.http.on(User, ok(Value::map({{"profile", somebody().set("lightCount", light)}})));
    news(event, parseJson(what));
    EXPECT_THAT(phone.texts(), testing::Contains(HasSubstr(std::to_string(light)))) << event;
  }
}

// Whose posts are much liked gets a notice each second.
TEST_F(ProfileTest, comesAlsoWhileNoticesDo) {
  phone.http.on(Lists, list(somebody(), posts({"1"})));
  phone.http.on(User, ok(Value::map({{"profile", somebody()}})));
  // An answer takes two seconds and the notices come one second apart. If each notice threw away
  // the question that is under way, no profile would ever arrive.
  phone.http.delay = 2;
  open();
  // Half a second here and half in news make one second for each round, so the four notices span
  // two answers.
  for (int i = 0; i < 4; ++i) phone.advance(0.5), news("event_notice_came");
  EXPECT_TRUE(phone.shows("Ada") && phone.shows("post 1"));
  phone.http.on(User, ok(Value::map({{"profile", somebody().set("lightCount", 205)}})));
  // This notice may come while a question is still out, and must then lead to another one. Four
  // seconds are enough for an answer under way and for the one asked after it, at two seconds
  // each.
  news("event_notice_came");
  phone.advance(4);
  EXPECT_THAT(phone.texts(), testing::Contains(HasSubstr("205"))) << "the last notice counts, too";
}

// When two answers disagree, the one that was asked for later wins, whichever arrives first. The
// name in each answer tells which was believed.
TEST_F(ProfileTest, believesTheLatestAnswerAboutItsPerson) {
  const auto called = [](std::string_view name) { return somebody().set("name", name); };
  simple();
  phone.http.on(Lists, list(called("Ada"), posts({"1"})));
  open();
  // Requests to a held address wait until answer gives them theirs. That lets the list be asked
  // first and answered last.
  phone.http.hold(Lists);
  news("NIMBUS_BUSINESS_REFRESH_PROFILE");
  phone.http.on(User, ok(Value::map({{"profile", called("Eve")}})));
  news("event_task_finish");
  phone.http.answer(Lists, list(called("Ada"), posts({"1"})));
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("Eve")) << "the list was asked before";

  // Now the other way round: the profile is asked first, the list is asked and answered after it,
  // and the profile's late answer must change nothing.
  phone.http.hold(User);
  news("event_task_finish");
  phone.http.on(Lists, list(called("Zoe"), posts({"1"})));
  news("NIMBUS_BUSINESS_REFRESH_PROFILE");
  ASSERT_TRUE(phone.shows("Zoe"));
  phone.http.answer(User, ok(Value::map({{"profile", called("Eve")}})));
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("Zoe")) << "the list was asked later";

  // The profile is still held, so the remark falls between the question and the answer. The answer
  // has no remark, and taking it whole would bring back the name.
  news("event_task_finish");
  news("NIMBUS_CHAT_REMARKS_NAME", Value::map({{"uid", "9"}, {"data", "Sis"}}));
  phone.http.answer(User, ok(Value::map({{"profile", called("Zoe")}})));
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("Sis")) << "a remark is newer than the question";
}

TEST_F(ProfileTest, loadsTheListsThatAreConcerned) {
  // How many lists each piece of news loads, with three lists and with one. The news about help
  // concerns two of the three. An answer that was published concerns none of them, but it does
  // concern the single list.
  const struct {
    const char* news;
    int normal, simple;
  } cases[] = {{"event_publish_feed_finish", 3, 1},
               {"event_feed_delete_finish", 3, 1},
               {"NIMBUS_BUSINESS_REFRESH_PROFILE", 3, 1},
               {"NIMBUS_BUSINESS_REFRESH_PROFILE_HELP", 2, 1},
               {"NIMBUS_HELP_ANSWER_PUBLISH_SUCCESS", 0, 1}};
  phone.http.on(Lists, list(somebody(), posts({"1"})));
  for (const bool isSimple : {false, true}) {
    if (isSimple) simple();
    // Opened without the helper, since the page itself is needed to close it again.
    PageHost& page = phone.open("NimbusProfilePage.vela", parseJson(R"({"userId": "9"})"));
    phone.advance(0.5);
    EXPECT_EQ(phone.shows("烦恼"), !isSimple);
    for (const auto& each : cases) {
      // The count adds up over the whole test, so each case looks at the difference.
      const int before = phone.http.count(Lists);
      news(each.news);
      EXPECT_EQ(phone.http.count(Lists) - before, isSimple ? each.simple : each.normal) << each.news;
    }
    // A page left open would hear the news of the next round and ask for its own lists, which
    // would spoil the counts.
    page.close();
    phone.advance(0.5);
  }
}

TEST_F(ProfileTest, asksNothingAboutNobody) {
  // Without a userId there is no one to ask about. Neither opening the page nor news that would
  // otherwise load the profile may send a request, and the page shows its empty text without a
  // button to chat.
  open("NimbusProfilePage.vela", "{}");
  news("event_task_finish");
  EXPECT_EQ(phone.http.count(Lists) + phone.http.count(User), 0);
  EXPECT_TRUE(phone.shows("正在漫游中"));
  EXPECT_FALSE(phone.shows("对话"));
}

// What is blurred comes a moment later, and may be the photo before by then.
TEST_F(ProfileTest, showsThePhotoThatCameLast) {
  phone.http.on(Lists, list(somebody(), posts({"1"})));
  open();
  // The first picture has to be blurred and the second is clear. The clear one can be shown at
  // once, so the blurred one may be ready after it although it is older.
  for (const char* picture :
       {R"({"url": "before.png", "showClarity": false})", R"({"url": "now.png", "showClarity": true})"}) {
    phone.http.on(User, ok(Value::map({{"profile", somebody().set("picture", parseJson(picture))}})));
    // Posted by hand, as news would wait half a second. With 0.05 seconds between them the second
    // photo comes close behind the first.
    phone.host.events.post("event_task_finish");
    phone.advance(0.05);
  }
  phone.advance(0.5);
  EXPECT_TRUE(phone.findPicture("now.png"));
}

// ---- What a reader can do

TEST_F(ProfileTest, opensAChatUnlessTheUserIsBanned) {
  phone.http.on(Lists, list(somebody(), posts({"1"})));
  open();
  phone.tap("对话");
  EXPECT_THAT(phone.opened.back(), HasSubstr("goto_nimbus_chat"));
  EXPECT_EQ(lastClick(), "12174");
  const std::size_t before = phone.opened.size();
  // Every flag now says yes, which bans the user. The tap must then show the toast and leave the
  // number of opened addresses as it was.
  phone.host.config.flag = [](std::string_view) { return true; };
  phone.tap("对话");
  EXPECT_EQ(phone.opened.size(), before);
  EXPECT_THAT(phone.toasts, ElementsAre("你已违规，小云穹封禁中"));
}

TEST_F(ProfileTest, lightsABlurredPhoto) {
  constexpr std::string_view Check = "v4/nimbus/photo/polish/check", Light = "v4/nimbus/photo/polish";
  // The button to light a photo needs a picture with an address that is said not to be clear.
  // Where showClarity is missing the photo counts as clear, and without an address there is
  // nothing to light.
  const struct {
    const char* picture;
    bool lights;
  } cases[] = {{R"({"url": "a.png", "showClarity": true})", false},
               {R"({"url": "a.png"})", false},
               {R"({"showClarity": false})", false},
               {R"({"url": "a.png", "guid": "g", "showClarity": false})", true}};
  for (const auto& each : cases) {
    phone.http.on(Lists, list(somebody().set("picture", parseJson(each.picture)), posts({"1"})));
    open();
    EXPECT_EQ(phone.findPicture("nimbus_light") != nullptr, each.lights) << each.picture;
  }
  // The loop has ended with the blurred photo, so its button is there. The first tap only tells
  // what lighting costs, and turning it down must not even ask the service whether it is possible.
  phone.tapPicture("nimbus_light");
  phone.advance(0.5);
  phone.tap("暂不");
  phone.advance(0.3);
  EXPECT_EQ(phone.http.count(Check), 0);
  // The cost has been told, so the next tap goes straight to the check. The refusal's own text is
  // shown and the second request, which would light the photo, is not sent.
  phone.http.on(Check, parseJson(R"({"errcode": 5, "data": {"errmsg": "别着急"}})"));
  phone.tapPicture("nimbus_light");
  phone.advance(0.5);
  EXPECT_EQ(phone.http.count(Light), 0) << "what it costs is told once, and a refusal ends it";
  EXPECT_THAT(phone.toasts, ElementsAre("别着急"));
  phone.http.on(Check, ok({}));
  phone.tapPicture("nimbus_light");
  phone.advance(0.5);
  // Both parameters are put together for one comparison: g is the photo's guid and 9 its owner.
  EXPECT_EQ(phone.http.last(Light).params["photoId"].text() + phone.http.last(Light).params["photoUserId"].text(),
            "g9");
  EXPECT_EQ(phone.toasts.back(), "已发出10颗流星，明天点亮后会通知你");

  // Makes the page tell the cost once more, because the next step needs a moment between the tap
  // and the confirmation.
  phone.host.preferences.set("Nimbus_profilr_backgroud_light_alert_showed", "0");
  phone.tapPicture("nimbus_light");
  // While the question is open the profile comes anew with another photo. The confirmation must
  // still send g, the guid from when the question was put.
  phone.http.on("v4/nimbus/user/profile",
                ok(Value::map({{"profile", somebody().set("picture", parseJson(R"({"guid": "new"})"))}})));
  phone.host.events.post("event_task_finish", eventMessage());  // loads the profile again
  phone.advance(0.5);
  phone.tap("确认");
  phone.advance(0.5);
  EXPECT_EQ(phone.http.count(Light), 2);
  EXPECT_EQ(phone.http.last(Light).params["photoId"].text(), "g") << "the photo that he has seen";
}

TEST_F(ProfileTest, changesTheUsersOwnPhoto) {
  constexpr std::string_view Check = "v4/nimbus/photo/check", Change = "v4/nimbus/photo/change";
  phone.http.on(Lists, list(somebody(R"({"oneself": true})"), posts({"1"})));
  // This refusal doesn't end in a toast alone: a question comes up that can be turned down with
  // 暂不. The photo picker must stay closed after that.
  phone.http.on(Check, refusal(406, "流星不足"));
  open();
  phone.tapPicture("nimbus_background");
  phone.advance(0.5);
  EXPECT_EQ(phone.http.last(Check).params.size(), 0);
  phone.tap("暂不");
  phone.advance(0.3);
  EXPECT_EQ(phone.count("nimbus.pickBackground"), 0);
  phone.http.on(Check, ok({}));
  // The answer to the change may carry a text in remind, which is shown as a toast.
  phone.http.on(Change, parseJson(R"({"ec": 0, "data": {"remind": "审核中"}})"));
  // One second covers the whole chain: the check, the picker, the upload by the app and the
  // request that changes the photo.
  phone.tapPicture("nimbus_background");
  phone.advance(1);
  EXPECT_EQ(phone.count("nimbus.pickBackground"), 1);
  EXPECT_EQ(phone.http.count(Change), 1) << "the app has uploaded what was picked";
  EXPECT_EQ(phone.toasts.back(), "审核中");
  // The guid arrives as news and not as an answer to the page's own call. This one comes without a
  // tap before it, and still has to be sent to the service.
  news("VELA_NIMBUS_PROFILE_PHOTO_GUID", Value::map({{"guid", "x"}}));
  EXPECT_EQ(phone.http.count(Change), 2) << "the page that had asked may have been closed and opened again";
  // The check still succeeds and the picker opens a second time. It is the change after it that is
  // lost.
  phone.http.fail(Change);
  phone.tapPicture("nimbus_background");
  phone.advance(1);
  EXPECT_EQ(phone.toasts.back(), "网络错误");
  // The check now takes two seconds, and another page lies on top when its answer comes. The
  // picker must not open over that page, so the count stays at the two from before.
  phone.http.delay = 2;
  phone.tapPicture("nimbus_background");
  phone.openEmpty();
  phone.advance(3);
  EXPECT_EQ(phone.count("nimbus.pickBackground"), 2) << "he reads another page by now";
}

TEST_F(ProfileTest, invitesToMakeAPictureOnceADay) {
  // The invitation needs popup to be true and changePhoto to be there and false; a missing
  // changePhoto is not enough. The last two cases are the same on purpose: the first of them uses
  // up the day, so the second shows nothing.
  const struct {
    const char* login;
    bool invites;
  } cases[] = {{R"({"userId": "7", "changePhoto": true, "popup": true})", false},
               {R"({"userId": "7", "changePhoto": false, "popup": false})", false},
               {R"({"userId": "7", "popup": true})", false},
               {R"({"userId": "7", "changePhoto": false, "popup": true})", true},
               {R"({"userId": "7", "changePhoto": false, "popup": true})", false}};
  for (const auto& each : cases) {
    phone.http.on(Lists, list(somebody(), posts({"1"}), 0, parseJson(each.login)));
    open();
    EXPECT_EQ(phone.shows("领取你的限量版头像"), each.invites) << each.login;
    if (!each.invites) continue;
    // A tap beside the card must leave it open, or the button could not be tapped next.
    phone.tap({5, 400});
    phone.advance(0.5);
    phone.tap("去看看");
    phone.advance(0.5);
    EXPECT_FALSE(phone.shows("领取你的限量版头像"));
    EXPECT_THAT(phone.opened.back(), HasSubstr("goto_nimbus_profilePhoto"));
    EXPECT_EQ(lastClick(), "14180");
  }
  // A day of 86400 seconds later the same answer invites again. The page is opened anew because
  // the invitation comes with a list.
  phone.advance(86400);
  open();
  ASSERT_TRUE(phone.shows("领取你的限量版头像"));
  phone.back();
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("领取你的限量版头像")) << "the back key puts it off";
  EXPECT_TRUE(phone.shows("post 1"));
}

TEST_F(ProfileTest, showsTheTagsOfSomebody) {
  constexpr std::string_view Tags = "v4/nimbus/tag/tagList";
  phone.http.on(Lists, list(somebody(R"({"tag": {"tagName": "kind", "tagCount": 3}})"), posts({"1"})));
  open();
  // An empty list of tags opens nothing, rather than a card without content.
  phone.http.on(Tags, ok(parseJson(R"({"tagList": []})")));
  phone.tap("kind  x3");
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("获得的标签"));
  phone.http.on(Tags,
                ok(parseJson(R"({"tagList": [{"tagName": "a", "tagCount": 1}, {"tagName": "b", "tagCount": 2}]})")));
  phone.tap("kind  x3");
  phone.advance(0.5);
  // A tag that was given once has no number, one given twice has x2. The heading speaks of her
  // because the profile says F.
  for (const char* text : {"她获得的标签", "a", "b  x2"}) EXPECT_TRUE(phone.find(text)) << text;
  phone.tap({187, 100});
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("获得的标签")) << "only its button closes it";
  phone.tapPicture("close_gray");
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("获得的标签"));
}

// What somebody has asked for, or what comes by itself, waits for a better moment.
TEST_F(ProfileTest, coversNothingThatHasBegunSince) {
  constexpr std::string_view Tags = "v4/nimbus/tag/tagList", Check = "v4/nimbus/photo/check",
                             Invitation = "领取你的限量版头像";
  // An own page with two roles has the button for the identities, whose sheet serves here as the
  // thing that has begun since. The tag gives a second thing to open.
  const Value own =
      somebody(R"({"oneself": true, "userRoles": [{"role": 1}, {"role": 2}], "tag": {"tagName": "kind"}})");
  phone.http.on(Lists, list(own, posts({"1"})));
  open();
  const auto openAnother = [this] {
    phone.tap("切换");
    phone.advance(0.5);
  };
  // Checks first that the sheet is still there, so it also proves that nothing else has replaced
  // it.
  const auto closeIt = [this] {
    EXPECT_TRUE(phone.shows("我的身份"));
    phone.back();
    phone.advance(0.5);
  };
  // The tags are asked for, then the sheet is opened, and only then does the answer come. The card
  // of tags must not appear over the sheet.
  phone.http.hold(Tags);
  phone.tap("kind");
  openAnother();
  phone.http.answer(Tags, ok(parseJson(R"({"tagList": [{"tagName": "a"}]})")));
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("获得的标签"));
  closeIt();
  // The same steps without the sheet. The card appears, which shows that the earlier answer was
  // left out for the sheet's sake.
  phone.tap("kind");
  phone.http.answer(Tags, ok(parseJson(R"({"tagList": [{"tagName": "a"}]})")));
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("获得的标签"));
  phone.tapPicture("close_gray");
  phone.advance(0.5);

  // The same rule for the photo: a check that succeeds under an open sheet doesn't start the
  // picker. The sheet stays open for the next step.
  phone.http.hold(Check);
  phone.tapPicture("nimbus_background");
  openAnother();
  phone.http.answer(Check, ok({}));
  phone.advance(0.5);
  EXPECT_EQ(phone.count("nimbus.pickBackground"), 0);

  phone.http.on(Lists,
                list(own, posts({"1"}), 0, parseJson(R"({"userId": "7", "changePhoto": false, "popup": true})")));
  // An invitation that comes while the sheet is open is not shown, and it must not use up the day
  // either: after the sheet is closed the next refresh brings it.
  news("NIMBUS_BUSINESS_REFRESH_PROFILE");
  EXPECT_FALSE(phone.shows(Invitation));
  closeIt();
  news("NIMBUS_BUSINESS_REFRESH_PROFILE");
  EXPECT_TRUE(phone.shows(Invitation));
}

TEST_F(ProfileTest, switchesBetweenIdentities) {
  constexpr std::string_view Switch = "v4/nimbus/user/activeRole";
  phone.http.on(Lists, list(somebody(R"({"oneself": true, "activeRole": {"role": 1},
                                         "userRoles": [{"role": 1, "name": "asker"}, {"role": 2, "name": "helper"}]})"),
                            posts({"1"})));
  // The first choice is refused, to show what the sheet does then: it stays open, and the tick
  // stays where it was put.
  phone.http.on(Switch, refusal(500, "稍后再试"));
  open();
  phone.tap("切换");
  phone.advance(0.5);
  phone.tap("asker");
  EXPECT_EQ(phone.http.count(Switch), 0) << "he is that already";
  phone.tap("helper");
  phone.advance(0.5);
  EXPECT_THAT(phone.toasts, ElementsAre("稍后再试"));
  phone.tap("helper");
  phone.advance(0.5);
  EXPECT_EQ(phone.http.count(Switch), 1) << "the tick stands there";
  // The tick stands at the helper although the service refused. The asker is therefore a change
  // again and is sent, even if the service still takes him for one.
  phone.tap("asker");
  phone.advance(0.5);
  EXPECT_EQ(phone.http.last(Switch).params["role"], Value(1)) << "the way back is a wish of its own";
  phone.http.on(Switch, ok({}));
  phone.tap("helper");
  phone.advance(0.5);
  EXPECT_EQ(phone.http.last(Switch).params["role"], Value(2));
  EXPECT_EQ(phone.toasts.back(), "成功切换为helper");
  EXPECT_FALSE(phone.shows("我的身份"));
  // Just one of the choices was granted, so the news is posted once. The refused ones must not
  // make other pages load again.
  EXPECT_EQ(countPosted("NIMBUS_BUSINESS_REGISTER_DONE_NOTI"), 1);
}

// Also when his profile comes anew while he looks at them.
TEST_F(ProfileTest, knowsTheIdentityThatWasChosenLast) {
  const Record own = somebody(R"({"oneself": true, "activeRole": {"role": 1},
                                  "userRoles": [{"role": 1, "name": "asker"}, {"role": 2, "name": "helper"}]})");
  constexpr std::string_view Switch = "v4/nimbus/user/activeRole";
  phone.http.on(Lists, list(own, posts({"1"})));
  phone.http.on(User, ok(Value::map({{"profile", own}})));
  phone.http.on(Switch, ok({}));
  open();
  phone.tap("切换");
  phone.advance(0.5);
  // The profile is loaded while the sheet is open and still says role 1. The sheet has to go on
  // working after that.
  news("event_notice_came");
  phone.advance(0.5);
  // There and back again. Had the page kept role 1 from the profile after the first change, the
  // tap on the asker would be taken for no change and not be sent. The sheet is opened at the end
  // of each round for the next.
  for (const auto& [role, name] : {std::pair{2, "helper"}, {1, "asker"}}) {
    phone.tap(name);
    phone.advance(0.5);
    EXPECT_EQ(phone.http.last(Switch).params["role"], Value(role));
    phone.tap("切换");
    phone.advance(0.5);
  }
  EXPECT_EQ(phone.http.count(Switch), 2);

  // The profile is asked for before the switch and answered after the tap, with the old role 1.
  // The lists are held so that no later answer can settle the matter instead.
  phone.http.hold(User);
  news("event_notice_came");
  phone.http.hold(Switch);
  phone.http.hold(Lists);
  phone.tap("helper");
  phone.http.answer(User, ok(Value::map({{"profile", own}})));
  phone.http.answer(Switch, ok({}));
  phone.advance(0.5);
  phone.tap("切换");
  phone.advance(0.5);
  // Sent only if the page knows him as a helper by now. With the old role believed, this tap would
  // do nothing and the last request would still have role 2.
  phone.tap("asker");
  EXPECT_EQ(phone.http.last(Switch).params["role"], Value(1)) << "who he was until then is an older answer";
}

TEST_F(ProfileTest, keepsTheLatestIdentityWhenItsAnswerOvertakesAnother) {
  constexpr std::string_view Switch = "v4/nimbus/user/activeRole";
  phone.http.on(Lists, list(somebody(R"({"oneself": true, "activeRole": {"role": 1},
                                         "userRoles": [{"role": 1, "name": "asker"}, {"role": 2, "name": "helper"}]})"),
                            posts({"1"})));
  phone.http.on(Switch, ok({}));
  open();
  phone.tap("切换");
  phone.advance(0.5);
  // The helper is asked for at 0 seconds and answered at 3, the asker asked for at 0.5 and
  // answered at 1.5. The answer that comes last belongs to the earlier wish, so he remains an
  // asker.
  for (const auto& [name, delay] : {std::pair{"helper", 3.}, {"asker", 1.}}) {
    phone.http.delay = delay;
    phone.tap(name);
    phone.advance(0.5);
  }
  phone.advance(4);
  phone.tap("切换");
  phone.advance(0.5);
  // The number of requests tells who the page thinks he is: a tap on the present identity sends
  // nothing, so a third request proves that he isn't taken for a helper.
  phone.tap("helper");
  EXPECT_EQ(phone.http.count(Switch), 3) << "he is an asker, and may change that";
}

TEST_F(ProfileTest, keepsAnIdentityThatIsGrantedAfterTheNextWasRefused) {
  constexpr std::string_view Switch = "v4/nimbus/user/activeRole";
  phone.http.on(Lists, list(somebody(R"({"oneself": true, "activeRole": {"role": 1},
                                         "userRoles": [{"role": 1, "name": "asker"}, {"role": 2, "name": "helper"}]})"),
                            posts({"1"})));
  phone.http.hold(Switch);
  open();
  phone.tap("切换");
  phone.advance(0.5);
  phone.tap("helper");
  phone.advance(0.5);
  // Applies to requests from now on. The one for the helper stays held, so the asker is refused at
  // once while the first wish is still open.
  phone.http.on(Switch, parseJson(R"({"ec": 5, "em": "不行"})"));
  phone.tap("asker");
  phone.advance(0.5);
  // The earlier wish is granted after the later one was refused. The refusal changed nothing, so
  // the helper counts, and the page must not drop this answer for being older.
  ASSERT_TRUE(phone.http.answer(Switch, ok({})));
  phone.advance(1);
  EXPECT_TRUE(phone.shows("成功切换为helper"));
  phone.advance(2);
  phone.tap("切换");
  phone.advance(0.5);
  phone.tap("asker");
  EXPECT_EQ(phone.http.count(Switch), 3) << "he is a helper, and may change that";
}

// The service may have changed it, though its answer was lost.
TEST_F(ProfileTest, asksWhoTheUserIsAfterALostAnswer) {
  constexpr std::string_view Switch = "v4/nimbus/user/activeRole";
  // The same person in either role, so that the service can tell later whether the lost request
  // had worked.
  const auto own = [](int role) {
    return somebody(R"({"oneself": true, "activeRole": {"role": )" + std::to_string(role) +
                    R"(}, "userRoles": [{"role": 1, "name": "asker"}, {"role": 2, "name": "helper"}]})");
  };
  phone.http.on(Lists, list(own(1), posts({"1"})));
  phone.http.fail(Switch);
  // The profile fails too, so at first the page can't find out who he is. The tick stays at the
  // helper meanwhile.
  phone.http.fail(User);
  open();
  phone.tap("切换");
  phone.advance(0.5);
  // The place of the tick tells the identity that the sheet shows. The helper is listed below the
  // asker, so his tick has the greater y.
  const auto tick = [this] { return phone.findPicture("nimbus_tick")->frameInWindow().y; };
  const double asks = tick();
  phone.tap("helper");
  phone.advance(0.5);
  const double helps = tick();
  EXPECT_GT(helps, asks);
  // First the service says that nothing changed and the tick goes back, then, after a second lost
  // answer, that it did change and the tick stays. The role is also the number of the round, which
  // is why it can be compared with the count of news.
  for (const int role : {1, 2}) {
    phone.http.on(User, ok(Value::map({{"profile", own(role)}})));
    // The page asks again by itself after a while, and six seconds leave time for that.
    phone.advance(6);
    EXPECT_EQ(tick(), role == 1 ? asks : helps);
    EXPECT_EQ(countPosted("NIMBUS_BUSINESS_REGISTER_DONE_NOTI"), role) << "the feeds are those of one identity";
    phone.http.fail(User);
    if (role == 1) phone.tap("helper");
    phone.advance(0.5);
  }
}

TEST_F(ProfileTest, givesTheUserANewName) {
  constexpr std::string_view Edit = "v4/nimbus/user/edit";
  // One star short of the price. The toast names the price and no question comes up; with exactly
  // 30 the way is open, as the next steps show.
  const char* const poor = R"({"oneself": true, "starCount": 29, "starConsumeEditName": 30})";
  phone.http.on(Lists, list(somebody(poor), posts({"1"})));
  open();
  phone.tapPicture("nimbus_edit");
  EXPECT_THAT(phone.toasts, ElementsAre("拥有30流星才能修改昵称"));
  phone.http.on(Lists, list(somebody(poor).set("starCount", 30), posts({"1"})));
  news("NIMBUS_BUSINESS_REFRESH_PROFILE");

  phone.tapPicture("nimbus_edit");
  phone.advance(0.3);
  EXPECT_TRUE(phone.shows("将消耗30流星，是否继续？"));
  phone.tap("继续");
  phone.advance(1);
  // Empties the field, which would otherwise still hold text before what is typed.
  phone.tapPicture("close_gray");
  phone.type("Lovelace of London");
  phone.host.navigator.top()->window().dropFocus();
  phone.advance(0.5);
  // Gives back the name that was sent, so the page can show the shortened one only if it was
  // shortened before sending. The starCount of 0 is what makes the last tap of this test fail.
  phone.http.on(Edit, [](const auto& request) {
    return ok(Value::map({{"name", request.params["name"]}, {"starCount", 0}}));
  });
  // The second tap comes before any time has passed, while the first save is still under way. It
  // must not send or pay again.
  phone.tap("保存");
  phone.tap("保存");
  phone.advance(0.5);
  EXPECT_EQ(phone.http.count(Edit), 1) << "paid once";
  EXPECT_EQ(phone.http.last(Edit).params["name"].text(), "Lovelace o") << "ten characters";
  EXPECT_FALSE(phone.shows("修改昵称"));
  EXPECT_TRUE(phone.shows("Lovelace o"));
  EXPECT_EQ(lastPosted("NIMBUS_BUSINESS_REFRESH_PROFILE_NAME")["name"].text(), "Lovelace o");
  EXPECT_EQ(phone.host.nimbus.userInfo()["nickName"].text(), "Lovelace o") << "as he writes from now on";

  phone.tapPicture("nimbus_edit");
  EXPECT_EQ(phone.toasts.back(), "拥有30流星才能修改昵称") << "they have been paid";
}

TEST_F(ProfileTest, hearsOfTheNewNameWhenItsSheetHasGone) {
  constexpr std::string_view Edit = "v4/nimbus/user/edit";
  // The sheet is opened on a wide screen and the screen is then folded to a narrow one, so that
  // the save below comes from a sheet that has lived through the change.
  phone.unfold({800, 1000});
  phone.http.on(Lists, list(somebody(R"({"oneself": true})"), posts({"1"})));
  open();
  phone.tapPicture("nimbus_edit");
  phone.advance(0.3);
  phone.tap("继续");
  phone.advance(1);
  phone.host.navigator.top()->window().dropFocus();
  phone.unfold({375, 667});  // the sheet comes along
  phone.advance(0.5);
  phone.http.hold(Edit);
  phone.http.hold(Lists);
  phone.http.hold(User);
  // Both questions go out before the name is saved. Their answers still call her Ada and come
  // after the new name, so they must not undo it.
  news("event_task_finish");
  news("NIMBUS_BUSINESS_REFRESH_PROFILE");
  phone.tap("保存");
  // The sheet is closed while its save is under way. The answer must still reach the page, though
  // the sheet that asked is gone.
  phone.back();
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("修改昵称"));
  ASSERT_TRUE(phone.http.answer(Edit, ok(Value::map({{"name", "Lovelace"}, {"starCount", 0}}))));
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("Lovelace"));
  ASSERT_TRUE(phone.http.answer(Lists, list(somebody(R"({"oneself": true})"), posts({"1"}))));
  ASSERT_TRUE(phone.http.answer(User, ok(Value::map({{"profile", somebody(R"({"oneself": true})")}}))));
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("Lovelace")) << "both were asked before";

  phone.tapPicture("nimbus_edit");
  phone.advance(0.3);
  phone.tap("继续");
  phone.advance(1);
  phone.tap("保存");
  phone.page().close();  // with its sheet
  phone.advance(0.5);
  // Here the page is gone as well as the sheet. The name has been changed all the same, so the
  // user's own info must take it over, or he would go on writing under the old one.
  ASSERT_TRUE(phone.http.answer(Edit, ok(Value::map({{"name", "Ada L."}}))));
  phone.advance(0.5);
  EXPECT_EQ(phone.host.nimbus.userInfo()["nickName"].text(), "Ada L.");
}

TEST_F(ProfileTest, keepsWhatIsWrittenWhenAnEarlierNameComes) {
  constexpr std::string_view Edit = "v4/nimbus/user/edit";
  phone.http.on(Lists, list(somebody(R"({"oneself": true})"), posts({"1"})));
  phone.http.hold(Edit);
  open();
  // Opens a sheet, accepts the question before it and replaces the name in the field, but doesn't
  // save. It expects the profile page to be in front with no sheet open.
  const auto write = [this](std::string_view name) {
    phone.tapPicture("nimbus_edit");
    phone.advance(0.3);
    phone.tap("继续");
    phone.advance(1);
    phone.tapPicture("close_gray");
    phone.type(name);
    phone.host.navigator.top()->window().dropFocus();
    phone.advance(0.5);
  };
  const auto comes = [this](std::string_view name) {
    ASSERT_TRUE(phone.http.answer(Edit, ok(Value::map({{"name", name}, {"starCount", 90}}))));
    phone.advance(1);
  };
  // The answer for the first name comes while a second sheet is open. If that one holds Grace it
  // must stay until Grace is answered, and if it holds Ada as well, the answer is just what it
  // waits for and it closes.
  for (const auto& [second, stays] : {std::pair{"Grace", true}, {"Ada", false}}) {
    write("Ada");
    phone.tap("保存");
    phone.back();
    phone.advance(0.5);
    write(second);
    phone.tap("保存");
    comes("Ada");
    EXPECT_EQ(phone.shows("修改昵称"), stays) << second;
    if (!stays) break;
    EXPECT_EQ(phone.http.last(Edit).params["name"].text(), second);
    comes(second);
    EXPECT_FALSE(phone.shows("修改昵称"));
  }
}

TEST_F(ProfileTest, keepsASecondNameThatIsWrittenWhileTheFirstIsSaved) {
  constexpr std::string_view Edit = "v4/nimbus/user/edit";
  phone.http.on(Lists, list(somebody(R"({"oneself": true})"), posts({"1"})));
  phone.http.hold(Edit);
  open();
  phone.tapPicture("nimbus_edit");
  phone.advance(0.3);
  phone.tap("继续");
  phone.advance(1);
  for (const std::string_view name : {"Ada", "Grace"}) {
    // The focus was dropped before the first save, so the field is tapped before the second name
    // is typed.
    if (phone.shows("Ada")) phone.tap("Ada");
    phone.tapPicture("close_gray");
    phone.type(name);
    phone.host.navigator.top()->window().dropFocus();
    phone.advance(0.5);
    phone.tap("保存");
  }
  // Only the first name is answered. By then the field holds Grace, so the sheet has to stay open,
  // and saving must send Grace and not the name that has just come.
  ASSERT_TRUE(phone.http.answer(Edit, ok(Value::map({{"name", "Ada"}, {"starCount", 90}}))));
  phone.advance(1);
  EXPECT_TRUE(phone.shows("修改昵称"));
  phone.tap("保存");
  EXPECT_EQ(phone.http.last(Edit).params["name"].text(), "Grace");
}

// ---- Lists

TEST(Diary, marksWhatChangesFromPostToPost) {
  // One hour after midnight, so a minute more stays on the same day and a day less falls on the
  // one before.
  constexpr double Day = 86400, Now = 20000 * Day + 3600;  // 2024-10-04
  const auto post = [](double time, int top = 0, int isPrivate = 0) {
    return Value::map({{"createTime", time}, {"top", top}, {"privacy", isPrivate}});
  };
  // Each post is judged by the one above it and by the present year. An empty post above means
  // that it is the first.
  const struct {
    const char* name;
    Value post, above;
    const char* marks;  // year, day, top, private
  } cases[] = {
      {"first, of this year", post(Now), Value::map(), "d"},
      {"first, of an earlier year", post(Now - 365 * Day), Value::map(), "yd"},
      {"the same day", post(Now), post(Now + 60), ""},
      {"the day before, and private", post(Now - Day, 0, 1), post(Now), "dp"},
      {"on top, and private", post(Now, 1, 1), Value::map(), "t"},
      {"below one on top", post(Now), post(Now, 1), "yd"},
      {"a second one on top", post(Now, 1, 1), post(Now, 1), "ydp"},
  };
  for (const auto& each : cases) {
    const DiaryMarks marks = DiaryMarks::of(each.post, each.above, Now, 0);
    const std::string shown = std::string(marks.showsYear ? "y" : "") + (marks.showsDay ? "d" : "") +
                              (marks.isTop ? "t" : "") + (marks.isPrivate ? "p" : "");
    EXPECT_EQ(shown, each.marks) << each.name;
  }
  // 22 hours after one o'clock it is 23:00 on the 4th. Eight hours of time zone make that 7:00 on
  // the 5th.
  const DiaryMarks late = DiaryMarks::of(post(Now + 22 * 3600), {}, Now, 8 * 3600);
  EXPECT_EQ(late.year + late.month + late.day, "20241005") << "in the reader's own time";
}

TEST_F(ProfileTest, saysWhatAListHolds) {
  // An empty list has its own text on another's page, while the owner keeps the header. The end is
  // announced only when nothing remains.
  const struct {
    const char* name;
    const char* profile;
    Value rows;
    int remain;
    bool header, nothing, end;
  } cases[] = {{"another's without waves", "{}", posts({}), 0, false, true, false},
               {"own without waves", R"({"oneself": true})", posts({}), 0, true, false, false},
               {"all of them", "{}", posts({"1"}), 0, true, false, true},
               {"the first of them", "{}", posts({"1"}), 5, true, false, false}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    // Any page after the first gets an empty answer. Otherwise the case with five more would load
    // on and could reach the end.
    phone.http.on(Lists, [&each](const auto& request) {
      return request.params["index"].num() == 0 ? list(somebody(each.profile), each.rows, each.remain) : Value();
    });
    open();
    EXPECT_EQ(phone.shows("条电波"), each.header);
    EXPECT_EQ(phone.shows("正在漫游中"), each.nothing);
    EXPECT_EQ(phone.shows("到达了小云穹的尽头"), each.end);
  }
}

TEST_F(ProfileTest, offersToSendAWaveAfterAFailure) {
  phone.http.fail(Lists);
  open();
  EXPECT_TRUE(phone.shows("网络开小差了"));
  phone.http.on(Lists, list(somebody(R"({"oneself": true})"), posts({"1"})));
  // The text of the failure is itself the button that loads again. What the profile brings, here
  // the invitation to publish, has to appear along with the list.
  phone.tap("网络开小差了");
  phone.advance(2);
  EXPECT_TRUE(phone.shows("有什么想对云穹说"));
  phone.http.fail(Lists);
  news("NIMBUS_BUSINESS_REFRESH_PROFILE");
  EXPECT_TRUE(phone.shows("post 1")) << "what can be read stays";
}

// The list that comes next is lost. Its answer comes by itself.
TEST_F(ProfileTest, showsANewWaveThoughNoListCameAtFirst) {
  const Value own = somebody(R"({"oneself": true})");
  phone.http.on(Lists, list(own, posts({"1"})));
  open();
  // The page for a new wave lies over the profile, which has to learn of the wave from below.
  open("NimbusPublishWave.vela");
  phone.type("hi");
  phone.http.fail(Lists);
  phone.tap("发送");
  phone.advance(2);
  EXPECT_THAT(phone.toasts, testing::Contains("发布成功"));
  EXPECT_FALSE(phone.shows("post 2"));
  // The answer also holds what would bring up the invitation to a new picture. This list came by
  // itself, so the invitation has to wait.
  phone.http.on(Lists, list(own, posts({"2", "1"}), 0, parseJson(R"({"changePhoto": false, "popup": true})")));
  phone.advance(8);
  EXPECT_TRUE(phone.shows("post 2") && phone.shows("2条电波"));
  EXPECT_FALSE(phone.shows("领取你的限量版头像")) << "nobody has tapped for it";
}

TEST_F(ProfileTest, keepsItsEndWhenAPageComesLate) {
  bool isBroken = false;
  phone.http.on(Lists, [&](const auto& request) {
    // 45 posts in pages of 20 start at 0, 20 and 40 and leave 25, 5 and 0. The last page has 5
    // rows.
    const int first = int(request.params["index"].num()), end = std::min(first + 20, 45);
    // While it is broken the first page still comes, but the later ones get a text that isn't an
    // answer. So a refresh begins well and gets stuck.
    if (isBroken && first > 0) return Value("<html>");
    Record rows = Value::list();
    for (int i = first; i < end; ++i) rows.add(post(std::to_string(i)));
    const Value feeds = Value::map({{"feeds", rows}, {"index", first}, {"count", 20}, {"remain", 45 - end}});
    return Value(ok(Value::map({{"profile", somebody()}, {"loginUser", user()}, {"feeds", feeds}})));
  });
  simple();
  open();
  // Far enough to load the three pages one after another and reach the end.
  for (int i = 0; i < 14; ++i) phone.drag({187, 700}, {187, 100}, 0.3), phone.advance(2);
  ASSERT_TRUE(phone.shows("到达了小云穹的尽头"));
  isBroken = true;
  news(Noti::RefreshProfile);  // he has hidden a wave on its own page
  isBroken = false;
  phone.advance(10);
  // A little back and then down again, so that the list is really scrolled and may ask for what it
  // still lacks. The end must be found as before.
  phone.drag({187, 300}, {187, 500}, 0.3), phone.advance(2);
  phone.drag({187, 700}, {187, 100}, 0.3), phone.advance(2);
  EXPECT_TRUE(phone.shows("到达了小云穹的尽头"));
}

// The list was lost, and is asked for anew. Somebody lights a wave before it comes.
TEST_F(ProfileTest, shinesByTheLatestNews) {
  const auto lit = [](int count) { return somebody(R"({"showInteract": 1})").set("lightCount", count); };
  for (const bool isListLast : {false, true}) {
    SCOPED_TRACE(isListLast ? "the list comes last" : "the profile comes last");
    phone.http.fail(Lists);
    open();
    phone.http.hold(Lists);
    phone.http.hold(User);
    // Long enough for the page to ask for its lost list again by itself. The notice then asks for
    // the profile, so the profile is the later question and its 6 must win over the list's 5 in
    // both orders.
    phone.advance(6);
    news("event_notice_came");
    // Goes on until no question is waiting, since an answer may lead to another question.
    const auto bringProfile = [&] {
      while (phone.http.answer(User, ok(Value::map({{"profile", lit(6)}})))) phone.advance(0.1);
    };
    if (isListLast) bringProfile();
    while (phone.http.answer(Lists, list(lit(5), posts({"1"})))) phone.advance(0.1);
    // Answers what may have been asked since the list came, or does nothing if that is all done.
    bringProfile();
    EXPECT_TRUE(phone.shows("流光值6"));
  }
}

TEST_F(ProfileTest, dropsAPageOfAnEarlierListing) {
  phone.http.on(
      Lists, [](const auto& request) { return request.params["type"] ? ok({}) : list(somebody(), posts({"1"}), 1); });
  simple();
  phone.http.hold(Lists);
  open();
  phone.http.answer(Lists, list(somebody(), posts({"1"}), 1));
  phone.advance(0.5);
  // One post remains after the first page, so the next one is asked for at once and is held as
  // well.
  EXPECT_EQ(phone.http.last(Lists).params["index"].num(), 1) << "the next page is asked for";
  news("NIMBUS_BUSINESS_REFRESH_PROFILE");
  ASSERT_EQ(phone.http.count(Lists), 3);
  // The two held requests wait for their own answers, the oldest first: the next page of the old
  // list and then the refresh. Requests after this are answered directly.
  phone.http.on(Lists, list(somebody(), posts({"1"}), 0));
  phone.http.answer(Lists, list(somebody(), posts({"2"}), 0));
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("post 2")) << "it follows rows that are about to go";
  phone.http.answer(Lists, list(somebody(), posts({"3"}), 0));
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("post 2"));
  EXPECT_TRUE(phone.shows("post 3"));
}

// Who deletes one wave after another doesn't scroll down again each time.
TEST_F(ProfileTest, keepsTheReadersPlaceWhenAWaveIsDeleted) {
  std::vector<int> waves(70);
  std::iota(waves.begin(), waves.end(), 1);
  phone.http.on(Lists, [&waves](const auto& request) {
    Record rows = Value::list();
    const std::size_t first = std::size_t(request.params["index"].num()), end = std::min(first + 20, waves.size());
    for (std::size_t at = first; at < end; ++at) rows.add(post(std::to_string(waves[at])));
    // The total stays 70 after the deletion, while remain is counted from the waves that are left.
    const Value feeds =
        Value::map({{"feeds", rows}, {"index", first}, {"count", 20}, {"remain", waves.size() - end}, {"total", 70}});
    return ok(Value::map({{"profile", somebody(R"({"oneself": true})")}, {"loginUser", user()}, {"feeds", feeds}}));
  });
  simple();
  open();
  HostTableView& table = *phone.find<HostTableView>();
  // Each trip to the end loads another page, so three pages or 60 rows are there afterwards,
  // enough to stand at row 45.
  for (int page = 0; page < 2; ++page) {
    table.scrollToEnd();
    phone.advance(1);
  }
  // Rows count from 0 and waves from 1, so row 45 is wave 46.
  table.scrollToRow({1, 45}, false, Align::Start);
  phone.advance(1);
  const double place = table.offset();
  ASSERT_TRUE(phone.shows("post 46"));
  phone.http.delay = 2;
  // The service forgets the wave first, then the news comes. A list loaded after this agrees with
  // what the page should show.
  std::erase(waves, 46);
  news("event_feed_delete_finish", eventMessage(Value::map({{"feedid", "46"}})));
  // The first look comes before the delayed answer, so the page must have taken the row out by
  // itself. The second comes after the lists were loaded again, which must neither shorten the
  // table nor move it.
  for (const double wait : {0, 10}) {
    phone.advance(wait);
    EXPECT_FALSE(phone.shows("post 46")) << wait;
    EXPECT_TRUE(phone.shows("post 47")) << wait;
    EXPECT_EQ(table.offset(), place) << wait;
  }
}

TEST_F(ProfileTest, showsWorriesAndAnswers) {
  // The answers read it through the reference, so the reader can change in the middle of the test.
  std::string reader = "7";
  phone.http.on(Lists, [&reader](const auto& request) {
    const double type = request.params["type"].num();
    Record rows = Value::list();
    // Type 1 asks for the worries and type 2 for the answers; the remaining list stays empty here.
    if (type == 1)
      rows.add(post("5", 3, R"({"title": "Stay or go?", "viewNum": 0, "answerNum": 3, "detailGoto": "far"})"));
    if (type == 2) rows.add(post("6", 4, R"({"title": "Too loud"})"));
    return list(somebody(), rows, 0, Value::map({{"userId", reader}}));
  });
  open();
  phone.tap("烦恼");
  phone.advance(0.5);
  EXPECT_TRUE(phone.find("3人回复"));
  phone.tap("Stay or go?");
  EXPECT_EQ(phone.opened.back(), "far");

  // The reader is now the person whose page it is, and the next load has to take that into
  // account.
  reader = "9";
  news("NIMBUS_BUSINESS_REFRESH_PROFILE_HELP");
  EXPECT_FALSE(phone.shows("3人回复")) << "nobody answers himself";
  phone.tap("回复");
  phone.advance(0.5);
  // This post has no address to go to, so the tap gives a toast instead of opening something.
  phone.tap("Too loud");
  EXPECT_THAT(phone.toasts, ElementsAre("内容已被设置为仅求助者可见"));
}

TEST_F(ProfileTest, opensPostsAndCountsTheirCards) {
  phone.http.on(Lists, list(somebody(), posts({"1"})));
  open();
  EXPECT_EQ(phone.lastCall("statistics.exposure")["args"]["id"].text(), "1");
  // The date beside the card opens the post as well, but its click carries none of the details
  // that a click on the card would.
  const HostView& day = *phone.find("月");
  phone.tap(day);
  EXPECT_THAT(phone.opened.back(), HasSubstr("FeedDetailView"));
  EXPECT_EQ(phone.lastCall("statistics.click")["args"].size(), 0) << "the day knows nothing of the card";
}

TEST_F(ProfileTest, followsAVoteOnAnotherPage) {
  simple();
  phone.http.on(Lists, list(somebody(), Value::list({post("1", 12, R"({"voteInfo": {"icon": "i", "title": "Sea?",
      "totalCount": 4, "options": [{"index": 1, "text": "yes", "count": 1}, {"index": 2, "text": "no", "count": 3}]}})")})));
  open();
  const Value vote = Value::map({{"feedId", "1"}, {"index", 1}, {"desc", "d"}});
  // Without sourceFrom the news must change nothing. With feed_detail the 4 votes become 5 without
  // a new list from the service.
  news("NIMBUS_VOTE_SUCCESS_EVENT", vote);
  EXPECT_TRUE(phone.shows("4人")) << "only votes of the page about a post";
  news("NIMBUS_VOTE_SUCCESS_EVENT", vote.copy().set("sourceFrom", "feed_detail"));
  EXPECT_TRUE(phone.shows("5人"));
}

TEST_F(ProfileTest, letsARadioHostBeHeardAtOnce) {
  constexpr std::string_view Shows = "v4/nimbus/user/host";
  simple();
  // Of the two posts just the second has a voice, so it is the one to be played.
  const char* const voice = R"({"audioFeedVo": {"guid": "show", "duration": 9}})";
  phone.http.on(Shows,
                list(somebody(R"({"showCount": 12, "label": "DJ"})"), Value::list({post("1"), post("2", 2, voice)})));
  phone.host.nimbus.businessConflict = [] { return true; };
  open("FMHostProfilePage.vela", R"({"userId": "9", "autoPlay": 1})");
  EXPECT_EQ(phone.count("nimbus.playAudio"), 0) << "he is in a room, whose voices go first";
  // No conflict any more, so the page may begin to play when it opens.
  phone.host.nimbus.businessConflict = nullptr;
  open("FMHostProfilePage.vela", R"({"userId": "9", "sign": "Every night", "autoPlay": 1})");
  for (const char* text : {"Every night", "12", "DJ", "往期节目精选"}) EXPECT_TRUE(phone.find(text)) << text;
  EXPECT_FALSE(phone.shows("条电波"));
  EXPECT_EQ(phone.count("nimbus.playAudio"), 1);
  // The voice is already playing. Neither starting it anew nor pausing it would be right, and the
  // sum of both calls shows that nothing was done.
  open("FMHostProfilePage.vela", R"({"userId": "9", "autoPlay": 1})");
  EXPECT_EQ(phone.count("nimbus.playAudio") + phone.count("nimbus.setPlaying"), 1) << "who hears it already goes on";
  EXPECT_EQ(phone.count("statistics.click"), 2);
  // autoPlay belongs to the opening of the page. A refresh brings the list again but doesn't start
  // the voice.
  news("NIMBUS_BUSINESS_REFRESH_PROFILE");
  EXPECT_EQ(phone.count("nimbus.playAudio"), 1);
  phone.http.on(Shows, list(somebody(), posts({})));
  open("FMHostProfilePage.vela");
  EXPECT_TRUE(phone.shows("主持人正在积极筹备中")) << testing::PrintToString(phone.texts());
}

// ---- Cards above a page

TEST_F(ProfileTest, showsSomebodyInShort) {
  // The number 1 in companionAi makes a machine, the text 1 does not. A machine has the AI sign
  // instead of the daily limit. The glow is written out in full here, not shortened as in the
  // counts of the page.
  const struct {
    const char* name;
    const char* profile;
    bool isMachine;
  } cases[] = {{"a person", R"({"lightCount": 123456, "desc": "Hello"})", false},
               {"a machine", R"({"lightCount": 123456, "companionAi": 1})", true},
               {"a text is no flag", R"({"lightCount": 123456, "companionAi": "1"})", false}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    phone.http.on(User, ok(Value::map({{"profile", somebody(each.profile)}})));
    open("NimbusPersonMiniCardView.vela");
    EXPECT_TRUE(phone.shows("流光值123456"));
    EXPECT_EQ(phone.shows("AI"), each.isMachine);
    EXPECT_EQ(phone.shows("每日可用1次"), !each.isMachine);
    // Gives the card time to be in place before the tap above it, which closes it and its page.
    phone.advance(1);
    phone.tap({187, 50});
    phone.advance(0.5);
    EXPECT_TRUE(phone.host.navigator.pages().empty());
  }
  phone.http.on(User, refusal(500, "没有这个人"));
  open("NimbusPersonMiniCardView.vela");
  EXPECT_TRUE(phone.host.navigator.pages().empty()) << "an empty page would lie above the others unseen";
  // The answer doesn't come at all here, so there is no card yet. A tap in the middle must close
  // the page then.
  phone.http.hold(User);
  open("NimbusPersonMiniCardView.vela");
  phone.advance(1);
  phone.tap({187, 300});
  phone.advance(0.5);
  EXPECT_TRUE(phone.host.navigator.pages().empty()) << "so it does until the answer has come";
}

TEST_F(ProfileTest, explainsTheGlowForAMoment) {
  phone.http.on(User, ok(Value::map({{"profile", somebody()}})));
  // The card needs a page to lie on, and an empty one is enough.
  NimbusContext nimbus(phone.openEmpty(), {});
  int gone = 0;
  showMiniProfile(nimbus, "9", [&gone] { ++gone; });
  phone.advance(0.5);
  phone.tap("流光值0");
  // The hint lasts about three seconds: it is still there after 2.9 and gone after 3.3.
  phone.advance(2.9);
  EXPECT_TRUE(phone.shows("发电波被点亮即可增加流光值"));
  phone.advance(0.4);
  EXPECT_FALSE(phone.shows("发电波被点亮即可增加流光值"));
  // Starting a chat closes the card too, and whoever opened it is told exactly once.
  phone.tap("聊一聊");
  phone.advance(0.5);
  EXPECT_EQ(gone, 1);
  EXPECT_FALSE(phone.shows("聊一聊"));
  EXPECT_THAT(phone.opened.back(), HasSubstr("goto_nimbus_chat"));
}

TEST_F(ProfileTest, mayInsistOnAnAnswer) {
  NimbusContext nimbus(phone.openEmpty(), {});
  // With closesOutside a tap beside the alert and the back key both close it; without it neither
  // does. The first round needs a second alert for the back key, as the tap has closed the first.
  // That one leaves closesOutside out, so it is on by default.
  for (const bool closesOutside : {true, false}) {
    showProfileAlert(nimbus, {.title = "Leave?", .confirm = "Yes", .onConfirm = {}, .closesOutside = closesOutside});
    phone.advance(0.5);
    phone.tap({187, 40});
    phone.advance(0.5);
    EXPECT_EQ(phone.shows("Leave?"), !closesOutside);
    if (closesOutside) showProfileAlert(nimbus, {.title = "Leave?", .onConfirm = {}});
    phone.advance(0.5);
    phone.back();
    phone.advance(0.5);
    EXPECT_EQ(phone.shows("Leave?"), !closesOutside) << "the back key does the same";
  }
  // Dismissing an alert isn't counted as a click. The alert of the second round is still open, and
  // its button is what the next line taps.
  EXPECT_EQ(phone.count("statistics.click"), 0);
  phone.tap("Yes");
  EXPECT_EQ(lastClick(), "12162");
}

TEST_F(ProfileTest, welcomesANewUser) {
  NimbusContext nimbus(phone.openEmpty(), {});
  // The star's name comes later than the alert: not yet after half a second, but there after one
  // and a half. The service is told of the alert once, before the name is seen.
  showWelcomeAlert(nimbus, "Ada", "a.png", "North Star");
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("North Star"));
  EXPECT_EQ(phone.http.count("v4/nimbus/register/pop"), 1);
  phone.advance(1);
  EXPECT_TRUE(phone.shows("North Star"));
  phone.tap("继续浏览");
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("North Star"));
}

TEST_F(ProfileTest, leadsToWhereWorriesAreHeard) {
  NimbusContext nimbus(phone.openEmpty(), {});
  // An alert comes first, and the address is opened when its button is tapped.
  gotoEmotionAlterView(nimbus, "there");
  phone.advance(0.5);
  phone.tap("去看看");
  phone.advance(0.5);
  EXPECT_THAT(phone.opened, ElementsAre("there"));
  EXPECT_FALSE(phone.shows("进入情感驿站"));

  int arrived = 0;
  // The view waits for the news that closes it and then calls back. The extra half second before
  // the count shows that the call isn't made twice.
  gotoPreGravityView(nimbus, nimbus.life(), [&arrived] { ++arrived; });
  phone.advance(0.3);
  EXPECT_TRUE(phone.shows("正在接收电波"));
  news("NIMBUS_SHOW_GRAVITY_CLOSE");
  EXPECT_FALSE(phone.shows("正在接收电波"));
  phone.advance(0.5);
  EXPECT_EQ(arrived, 1);
}

}  // namespace
}  // namespace kx::nimbus
