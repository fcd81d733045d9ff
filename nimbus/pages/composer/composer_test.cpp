/*
 * Drives the composer page on a simulated phone and checks what a user or the server would notice:
 * toasts, requests, drafts, posted events and what is on the screen. WaveComposerTest opens the
 * page, attaches things and sends, while the Waves and Votes tests call the plain functions
 * directly. Simulated time moves only when a test advances it, so a step is followed by a wait
 * before its effect is checked. Answers set for an address stay in force for later pages of the
 * same test.
 */
#include "nimbus/core/FeedConfig.h"
#include "nimbus/core/NimbusFixture.h"
#include "nimbus/pages/composer/NimbusVoteMainView.h"
#include "nimbus/pages/composer/Wave.h"
#include "platform/services/HostFiles.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/simulated/RecordedPainter.h"
#include "platform/views/HostEditText.h"
#include "platform/views/PageWindow.h"
#include "platform/views/TextTarget.h"

namespace kx::nimbus {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

constexpr std::string_view Check = "v4/nimbus/feed/check", Send = "v4/nimbus/feed/send";

class WaveComposerTest : public NimbusFixture {
 protected:
  using NimbusFixture::NimbusFixture;
  // Starts a fresh page: one still open is closed first, and requests and toasts are forgotten, so
  // that counts cover this page alone. Drafts and posted events are kept from one call to the
  // next, and several tests build on that.
  void open(std::string_view params = "{}") {
    if (isOpen()) phone.page().close();
    phone.turn();
    phone.http.requests.clear();
    phone.toasts.clear();
    phone.open("NimbusPublishWave.vela", parseJson(params));
    phone.advance(1);
  }
  // A picture and a voice come from tapping their buttons, but a vote arrives as the event that
  // its editor posts, here without opening the editor. An empty name attaches nothing.
  void attach(std::string_view what) {
    if (what == "picture") phone.tapPicture("nimbus_photo");
    if (what == "voice") phone.tapPicture("nimbus_voice");
    if (what == "vote")
      phone.host.events.post("event_publish_vote_finish", eventMessage(voteSetup("Tea?", {{"yes", ""}, {"no", ""}})));
    phone.advance(0.5);
  }
  void send() {
    phone.tap("发送");
    phone.advance(0.5);
  }
  bool isOpen() const { return phone.host.navigator.top(); }
  // Holds the parameters of the latest send request, so it tells nothing about how many there
  // were.
  Value sent() const { return phone.http.last(Send).params; }
};

TEST_F(WaveComposerTest, sendsWhatIsThere) {
  const std::string photo = phone.host.files.root() + "/photo.png";  // what the album gives
  // A case without fields is one that must be refused: no check request goes out and the page
  // stays open. A picture needs words beside it, while a voice or a vote may go alone.
  const struct {
    const char *text, *attached, *toast;
    std::vector<std::pair<const char*, std::string>> fields;
  } cases[] = {
      {"", "", "内容不能为空", {}},
      {"", "picture", "内容不能为空", {}},
      {" hi there ", "", "发布成功", {{"content", R"([{"type":1,"text":"hi there"}])"}, {"voiceGuid", ""}}},
      {"hi", "picture", "发布成功", {{"imageGuids", toJson(Value::list({photo}))}, {"predictInfo", ""}}},
      {"", "voice", "发布成功", {{"content", ""}, {"voiceGuid", "asset:media/recording.mp3"}, {"duration", "6"}}},
      {"  ",
       "vote",
       "发布成功",
       {{"content", ""}, {"title", "Tea?"}, {"vote", R"([{"text":"yes","img":""},{"text":"no","img":""}])"}}},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(std::string(each.text) + " and " + each.attached);
    open();
    phone.type(each.text);
    attach(each.attached);
    send();
    EXPECT_THAT(phone.toasts, ElementsAre(each.toast));
    // The words are checked by the server once before each wave is sent.
    EXPECT_EQ(phone.http.count(Check), each.fields.empty() ? 0 : 1);
    for (const auto& [key, value] : each.fields) EXPECT_EQ(sent()[key].text(), value) << key;
    EXPECT_EQ(isOpen(), each.fields.empty());
  }
  // Four of the six cases are sent, and posted events add up over all of them.
  EXPECT_EQ(countPosted(Noti::FeedPublished), 4);
}

TEST_F(WaveComposerTest, showsWhatIsBeingWritten) {
  // With the keyboard up, twelve typed lines don't fit above it, so the text has to scroll to keep
  // the caret in sight.
  phone.host.system.keyboardHeight = 336;
  for (const Size screen : {Size{375, 812}, {375, 667}}) {
    phone.unfold(screen);
    open();
    for (int line = 0; line < 12; ++line) phone.type("one more line\n"), phone.advance(0.1);
    phone.advance(0.5);
    // Larger y is further down: the caret has to end above the row that holds the photo button.
    EXPECT_LE(phone.window().typing()->caretInWindow().bottom(),
              phone.findPicture("nimbus_photo")->parent()->frameInWindow().y);
  }
}

TEST_F(WaveComposerTest, uploadsThePicturesOfAVote) {
  open();
  phone.host.events.post("event_publish_vote_finish",
                         eventMessage(voteSetup("Pets", {{"", "cat.png"}, {"dog", "dog.png"}})));
  phone.advance(0.5);
  // Upload news reaches all pages. This one hasn't asked for an upload yet, so a file name meant
  // for another page must not make it send.
  phone.host.events.post("nimbus_publish_send", Value::map({{"fileName", "another page's"}}));
  phone.advance(0.5);
  EXPECT_EQ(phone.http.count(Send), 0);

  Value asked;
  // The app's upload is swapped for one that merely remembers the request, which keeps the wave
  // waiting for its pictures.
  auto app = std::exchange(phone.host.nimbus.uploadImages, [&asked](const Value& pictures) { asked = pictures; });
  send();
  phone.host.events.post("nimbus_publish_send", Value::map({{"fileName", "another page's"}}));
  phone.advance(0.5);
  // The foreign news came during the wait, and no toast means that it was not taken for the
  // answer.
  EXPECT_THAT(phone.toasts, ElementsAre());
  // Now the real simulated upload answers the remembered request, and the wave can go out.
  app(asked);
  phone.advance(0.5);
  EXPECT_EQ(toJson(phone.lastCall("nimbus.uploadImages")), R"(["cat.png","dog.png"])");
  // The first option had no words, so voteSetup named it by its position.
  EXPECT_EQ(sent()["vote"].text(), R"([{"text":"选项1","img":"cat.png"},{"text":"dog","img":"dog.png"}])");
}

TEST_F(WaveComposerTest, showsThePicturesOfAVoteOnAPhoneThatWasFolded) {
  phone.unfold({800, 1000});
  open();
  phone.host.events.post("event_publish_vote_finish",
                         eventMessage(voteSetup("Pets", {{"cat", "cat.png"}, {"dog", "dog.png"}})));
  // The page is opened wide and then narrowed while the vote is showing, so the pictures have to
  // be measured anew.
  for (const Size screen : {Size{800, 1000}, {375, 667}}) {
    phone.unfold(screen);
    phone.advance(0.5);
    const HostView* last = phone.findPicture("dog.png");
    ASSERT_TRUE(last) << "on the screen";
    // Two pictures share a row: a width of 800 gives (800 - 63) / 2 = 368.5 for each, and 375
    // gives 156.
    EXPECT_DOUBLE_EQ(last->size().width, (screen.width - 60 - 3) / 2);
  }
}

TEST_F(WaveComposerTest, keepsWhatCouldNotBeSent) {
  // A refused check keeps the page open with its toast; a refused send, further down, comes when
  // the page is closing and leaves a draft instead.
  phone.http.on(Check, refusal(1, "rude"));
  open();
  phone.type("hello");
  attach("voice");
  send();
  EXPECT_TRUE(isOpen());
  EXPECT_THAT(phone.toasts, ElementsAre("rude"));
  phone.http.on(Check, ok(Value::map()));
  phone.http.on(Send, refusal(1, "busy"));
  send();
  phone.advance(1);
  EXPECT_FALSE(isOpen());
  const Value draft = phone.lastCall("nimbus.saveDraft");
  // Type 2 is Wave::Voice. The draft keeps the length as the phone measured it, 6000, whereas the
  // request carries 6 seconds.
  EXPECT_THAT(toJson(draft),
              HasSubstr(R"("type":2,"filePath":"asset:media/recording.mp3","voiceName":"录音","voiceDuration":6000)"));

  phone.http.on(Send, ok(Value::map()));
  // Reopening without parameters brings the draft back, and sending it proves that the voice
  // survived along with the words.
  open();
  EXPECT_EQ(phone.find<HostEditText>()->text(), "hello");
  send();
  EXPECT_EQ(sent()["duration"].text(), "6");
  open();
  EXPECT_EQ(phone.find<HostEditText>()->text(), "") << "what was sent is no draft";

  // The same round for a vote: the refused send leaves a draft, and the next page shows its title.
  attach("vote");
  phone.http.on(Send, refusal(1, "busy"));
  send();
  phone.advance(1);
  open();
  EXPECT_TRUE(phone.shows("Tea?"));
}

// The button hints at what there is to send. An empty text counts once something has been attached.
TEST_F(WaveComposerTest, turnsItsButtonBlue) {
  // Paints the page and looks for the button's label in blue at size 16, so the colour is judged
  // by what is drawn.
  const auto isBlue = [this] {
    RecordedPainter painter;
    phone.page().window().paint(painter, {0, 0, 375, 812});
    return painter.shows("\"发送\" 16 (78,127,255)");
  };
  const struct {
    const char* attached;
    bool isBlue, staysBlue;  // now, and without any words after it has been removed
  } cases[] = {{"", false, false}, {"picture", false, true}, {"voice", true, true}, {"vote", true, false}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.attached);
    open();
    EXPECT_FALSE(isBlue());
    attach(each.attached);
    EXPECT_EQ(isBlue(), each.isBlue);
    // A vote has a different picture on its remove button than a photo or a voice. The empty case
    // has nothing to remove.
    if (*each.attached) phone.tapPicture(std::string_view(each.attached) == "vote" ? "close_gray" : "close");
    phone.advance(0.2);
    EXPECT_FALSE(isBlue());
    // The order matters: the words are typed first and then emptied, and it is the emptied text
    // that differs by what had been attached before.
    for (const auto& [text, blue] : {std::pair{"x", true}, {"", each.staysBlue}}) {
      phone.find<HostEditText>()->text(text);
      phone.turn();
      EXPECT_EQ(isBlue(), blue) << text;
    }
  }
}

TEST_F(WaveComposerTest, attachesOneThing) {
  // The second thing is refused with a toast whichever pair is tried, a vote included.
  const struct {
    const char* attached;
    const char* other;
  } cases[] = {{"picture", "voice"}, {"voice", "picture"}, {"vote", "voice"}, {"vote", "picture"}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.attached);
    open();
    attach(each.attached);
    attach(each.other);
    EXPECT_THAT(phone.toasts, ElementsAre("不可同时添加此类型内容"));
    phone.tapPicture(std::string_view(each.attached) == "vote" ? "close_gray" : "close");
    phone.advance(0.2);
    attach(each.other);
    // Still the one toast from before: once the first thing is removed, the other is accepted
    // without complaint.
    EXPECT_EQ(phone.toasts.size(), 1u);
  }
}

TEST_F(WaveComposerTest, dropsWhatTheAppOrTheEditorTakesBack) {
  const struct {
    const char *attached, *news;
    bool drops;
  } cases[] = {{"voice", "EVENT_NIMBUS_DELETE_VOICE_VIEW", true},
               {"picture", "EVENT_NIMBUS_DELETE_VOICE_VIEW", false},
               {"vote", "event_publish_vote_finish", true},
               {"voice", "event_publish_vote_finish", false}};
  for (const auto& each : cases) {
    SCOPED_TRACE(std::string(each.attached) + " and " + each.news);
    open();
    attach(each.attached);
    // The event carries no payload. A finished vote without content takes the vote away, but must
    // leave a voice alone; likewise the voice event must not touch a picture.
    phone.host.events.post(each.news);
    phone.advance(0.2);
    phone.tap("取消");  // asks while there is something
    phone.advance(0.5);
    // Cancelling closes an empty page at once, so an open page proves that the attachment is still
    // there.
    EXPECT_EQ(isOpen(), !each.drops);
  }
}

TEST_F(WaveComposerTest, asksAboutAFewWordsForTheActivity) {
  // Five characters are the limit for a page opened with this source: four bring up the question
  // and hold back the check, five go straight on.
  for (const auto& [text, asks] : {std::pair{"1234", true}, {"12345", false}}) {
    open(R"({"source": "act"})");
    phone.type(text);
    phone.tap("发送");
    phone.advance(0.5);
    EXPECT_EQ(isOpen() && phone.shows("小于5个字"), asks);
    EXPECT_EQ(phone.http.count(Check), asks ? 0 : 1);
  }
}

TEST_F(WaveComposerTest, asksBeforeAnythingIsLost) {
  open();
  phone.tap("取消");
  phone.advance(0.5);
  EXPECT_FALSE(isOpen());
  open();
  attach("vote");
  // The second back comes while the question is already being asked. One tap on "继续编辑" must still
  // be enough to return to the page.
  phone.back(), phone.back();
  phone.advance(0.5);
  phone.tap("继续编辑");
  phone.advance(0.5);
  EXPECT_TRUE(isOpen());
  phone.tap("取消");
  phone.advance(0.5);
  phone.tap("放弃");
  phone.advance(0.5);
  EXPECT_FALSE(isOpen());
  // Two pages have been closed by now, the first of them empty, yet the draft is cleared just
  // once.
  EXPECT_EQ(phone.count("nimbus.clearDraft"), 1);

  open();
  phone.type("hello");
  // Holding the answer leaves time to give the wave up while it is on its way.
  phone.http.hold(Send);
  send();
  phone.back();
  phone.advance(0.5);
  phone.tap("放弃");
  phone.advance(0.5);
  ASSERT_TRUE(phone.http.answer(Send, refusal(1, "busy")));
  phone.advance(0.5);
  EXPECT_EQ(phone.count("nimbus.saveDraft"), 0) << "it was given up before it came back";
}

TEST_F(WaveComposerTest, keepsWhatIsAddedWhileTheWaveIsOnItsWay) {
  // Both outcomes are tried, since neither success nor refusal may close the page over words typed
  // after sending.
  for (const Value& answer : {Value(ok(Value::map({{"feedid", "31"}}))), Value(refusal(1, "busy"))}) {
    open();
    phone.type("hello");
    phone.http.hold(Send);
    send();
    phone.back();
    phone.advance(0.5);
    phone.tap("继续编辑");
    phone.advance(0.5);
    phone.type(" again");
    ASSERT_TRUE(phone.http.answer(Send, answer));
    phone.advance(2);
    ASSERT_TRUE(isOpen());
    // The whole text stays, including the part that was already sent.
    EXPECT_EQ(phone.find<HostEditText>()->text(), "hello again");
    phone.http.on(Send, ok(Value::map()));
    send();
    phone.advance(1);
    EXPECT_FALSE(isOpen());
  }
}

TEST_F(WaveComposerTest, takesBackWhatWasGivenUpOnItsWay) {
  constexpr std::string_view Delete = "v4/nimbus/feed/del";
  // The server accepts a wave that the user has given up, so the page asks for its deletion by the
  // returned id. If that is refused too, the wave exists after all and is announced like any
  // other.
  for (const bool isDeleted : {true, false}) {
    SCOPED_TRACE(isDeleted);
    phone.http.on(Delete, isDeleted ? ok(Value::map()) : refusal(1, "busy"));
    open();
    phone.type("hello");
    phone.http.hold(Send);
    send();
    phone.back();
    phone.advance(0.5);
    phone.tap("放弃");
    phone.advance(0.5);
    ASSERT_TRUE(phone.http.answer(Send, ok(Value::map({{"feedid", "31"}}))));
    phone.advance(0.5);
    EXPECT_EQ(phone.http.last(Delete).params["feedid"].text(), "31");
    // Posted events add up over the loop, so the deleted case has to run first: after the other
    // one the count would already be 1.
    EXPECT_EQ(countPosted(Noti::FeedPublished), isDeleted ? 0 : 1);
    EXPECT_EQ(phone.toasts, isDeleted ? std::vector<std::string>{} : std::vector<std::string>{"发布成功"});
  }
}

TEST_F(WaveComposerTest, itsKeyboardCoversNoQuestion) {
  // The refused send leaves a draft, so the page opened next has something to ask about.
  phone.http.on(Send, refusal(1, "busy"));
  open();
  phone.type("hello");
  send();
  phone.advance(1);
  // Opened directly instead of through open(), which would wait a whole second: the cancel has to
  // come 0.2 seconds in.
  phone.open("NimbusPublishWave.vela");
  phone.advance(0.2);
  phone.tap("取消");  // of what was left there
  phone.advance(1);
  EXPECT_TRUE(phone.shows("要放弃发送电波？"));
  // The keyboard must stay away while the question is up, and return once editing goes on.
  EXPECT_FALSE(phone.page().window().typing());
  phone.tap("继续编辑");
  phone.advance(0.5);
  EXPECT_TRUE(phone.page().window().typing());
}

TEST(Waves, measureVoicesAsTheirSystemDoes) {
  EXPECT_EQ(secondsOf(12'499, true), 12);
  EXPECT_EQ(secondsOf(12'500, true), 13);
  EXPECT_EQ(secondsOf(12, false), 12);
  // A draft under other names: "audio" stands for type 2 and "duration" for voiceDuration.
  const Wave wave = readDraft(parseJson(R"({"content": "a", "filePath": "f", "type": "audio", "duration": 3})"));
  EXPECT_EQ(wave.fileType, Wave::Voice);
  EXPECT_EQ(wave.audioTime, 3);
}

// ---- Votes

TEST(Votes, areWholeOrRefused) {
  constexpr std::string_view Unfinished = "请完善投票信息";
  // A blank title or a blank option makes a vote unfinished, even when two other options are
  // filled. Pictures are all or none: one option without a picture spoils the rest, while pictures
  // without any words are fine. A single option gets its own message.
  const struct {
    const char* title;
    std::vector<VoteOption> options;
    std::string_view fault;
  } cases[] = {{"T", {{"A", ""}, {"B", ""}}, ""},
               {"   ", {{"A", ""}, {"B", ""}}, Unfinished},
               {"T", {{"A", ""}, {"B", ""}, {" ", ""}}, Unfinished},
               {"T", {{"A", "a"}, {"B", "b"}, {"C", ""}}, Unfinished},
               {"T", {{"", "a"}, {"", "b"}}, ""},
               {"T", {{"A", ""}}, "请至少填写两个选项"}};
  for (const auto& each : cases) EXPECT_EQ(faultOf(each.title, each.options), each.fault) << each.options.size();
  // Blank words are replaced by the option's number, but "B " keeps its trailing space. Type is 1
  // because the options have pictures.
  EXPECT_EQ(toJson(voteSetup("T", {{" ", "a"}, {"B ", "b"}})),
            R"({"title":"T","voteInfo":[{"text":"选项1","image":"a"},{"text":"B ","image":"b"}],"type":1})");
}

TEST_F(WaveComposerTest, leavesAVoteToTheWaveThatIsInSight) {
  open();
  attach("vote");
  // This second composer covers the first without closing it, so both are there when the vote is
  // posted.
  phone.open("NimbusPublishWave.vela");
  phone.advance(1);
  phone.host.events.post("event_publish_vote_finish", eventMessage(voteSetup("Sun?", {{"yes", ""}, {"no", ""}})));
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("Sun?"));
  send();
  EXPECT_EQ(sent()["title"].text(), "Sun?");
  // Sending closed the upper page, and the one beneath still has its own vote.
  EXPECT_TRUE(phone.shows("Tea?"));
}

TEST_F(WaveComposerTest, editsTheVoteOfAWave) {
  open();
  phone.host.events.post("event_publish_vote_finish",
                         eventMessage(voteSetup("Sun", {{"one", ""}, {"two", ""}, {"three", ""}, {"four", ""}})));
  phone.advance(0.5);
  phone.tap("Sun");
  phone.advance(0.3);
  phone.tap("two");  // before the title has the keyboard by itself
  phone.advance(1);
  phone.type("!");
  // The tap put the caret inside "two", and the "!" landing there shows that the title did not
  // take the keyboard afterwards.
  EXPECT_TRUE(phone.shows("tw!o"));
  EXPECT_TRUE(phone.shows("编辑投票"));
  // Four options are the most a vote can have, so adding is not offered until one is deleted.
  EXPECT_FALSE(phone.shows("添加选项"));
  const Rect first = phone.find("one")->frameInWindow();
  // The delete control sits at the left edge of the row, level with the option's words.
  phone.tap({30, first.center().y});
  phone.advance(0.2);
  EXPECT_TRUE(phone.shows("添加选项"));
  phone.tap("保存");
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("编辑投票"));
  EXPECT_FALSE(phone.shows("one"));
  EXPECT_TRUE(phone.shows("four"));
  EXPECT_EQ(phone.lastCall("statistics.click")["require_id"].text(), "17615");
}

// Its words go, and those below it move up.
TEST_F(WaveComposerTest, writesOnOnlyAboveAnOptionThatIsDeleted) {
  // The option "two" is deleted in each round, while the caret is in the one above, in that one
  // itself or in the one below.
  for (const auto& [written, goesOn] : {std::pair{"one", true}, {"two", false}, {"three", false}}) {
    open();
    phone.host.events.post("event_publish_vote_finish",
                           eventMessage(voteSetup("Sun", {{"one", ""}, {"two", ""}, {"three", ""}})));
    phone.advance(0.5);
    phone.tap("Sun");
    phone.advance(1);
    phone.tap(written);
    phone.advance(0.5);
    phone.tap({30, phone.find("two")->frameInWindow().center().y});
    phone.advance(0.5);
    EXPECT_FALSE(phone.shows("two"));
    EXPECT_EQ(phone.page().window().typing() != nullptr, goesOn) << written;
  }
}

}  // namespace
}  // namespace kx::nimbus
