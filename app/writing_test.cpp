/*
 * Takes a Writer to a place where somebody types, lets something happen there, and checks that the
 * words aren't lost. A place is a row of data in Places, and what can happen is a function in
 * Situations; the Writing suite runs one against the other. Such a function builds its own
 * Writers, so nothing carries over from one to the next, and it returns an empty string when all
 * is well or when it doesn't apply to the place. The remaining tests follow refused lines that are
 * offered again, and cards that come up over a chat while the keyboard may be in their way.
 */
#include <gmock/gmock.h>

#include "app/Writer.h"
#include "local_service/room/loveHut.h"
#include "platform/views/HostDialog.h"

namespace kx {
namespace {

constexpr const char *Room = "KXWolfMain.vela", *Hall = "DavoRureHall.vela";

// ---- What happens to people who write something

std::string lookAfter(Writer& person) {
  // Three good ends: the words got there, they still stand in the field, or he is asked about
  // them. Only when none of these holds does findsThem get its turn, as the last hope.
  if (person.hasArrived() || person.stands() || person.isAsked()) return "";
  return person.findsThem() ? "" : "his words are gone";
}

// The line is fine again when he looks.
template <Writer::Line Line>
std::string sends(const PlaceToWrite& place) {
  // A refusal is an answer too, so a place that ends with its answer has nothing to keep after
  // one. A broken or silent line is still tried there.
  if (place.send.empty() || (place.endsWithItsAnswer && Line == Writer::Refuses)) return "";
  // One round for each path in sentTo, so that each request fails once while the others go
  // through. For answer_to_a_worry round 0 takes feed/check and round 1 takes feed/helpSend. A
  // place without paths, such as room, still gets one round.
  for (std::size_t request = 0; request < std::max<std::size_t>(place.sentTo.size(), 1); ++request) {
    Writer person(place);
    person.line(Line, request);
    person.send();
    // A silent line never reports back, so only time can end the wait; it gets 16 where the others
    // get 3.
    person.phone.advance(Line == Writer::Silent ? 16 : 3);
    // Without this check a send step that does nothing would pass, because the words would simply
    // still stand in the field.
    if (!person.hasSent()) return "he can't send them";
    // The line is mended for the same request that failed, before anybody looks for the words.
    person.line(Writer::Answers, request);
    person.phone.advance(5);
    if (std::string fault = lookAfter(person); !fault.empty()) return fault;
  }
  // The first fault has ended the loop above, so getting here means that each request was
  // survived.
  return "";
}

// What he has sent is on its way, whatever he does then.
std::string leavesAtOnce(const PlaceToWrite& place) {
  // There is nothing to leave behind where nothing can be sent.
  if (place.send.empty()) return "";
  Writer person(place);
  // The answer is held back for 2, so that the steps of leaving happen while the request is still
  // open.
  person.phone.http.delay = 2;
  person.send();
  for (const std::string& step : place.leave) {
    // A step is skipped when it has nothing left to act on: "back" needs a page on top, and any
    // other step needs its text on the screen. An earlier step may have closed everything already.
    if (step == "back" ? person.phone.host.navigator.top() != nullptr : person.phone.shows(step))
      takeSteps(person.phone, {step});
  }
  // 8 outlasts the delay of 2, so the answer has come by the time the words are looked for. The
  // delay then goes back to 0, so that looking isn't slowed.
  person.phone.advance(8);
  person.phone.http.delay = 0;
  return person.hasArrived() ? "" : lookAfter(person);
}

// He adds something while what he has sent is on its way.
template <Writer::Line Line>
std::string goesOnWriting(const PlaceToWrite& place) {
  // Where success leads to another page, or the answer ends the place, there is no field left to
  // go on writing in.
  if (place.send.empty() || place.leadsOn || place.endsWithItsAnswer) return "";
  Writer person(place);
  person.phone.http.delay = 2;
  // Only the last request meets this line. Two paths give index 1, so the check before it passes;
  // one path or none gives index 0.
  person.line(Line, std::max<std::size_t>(place.sentTo.size(), 1) - 1);
  person.send();
  // When he can't add anything, nothing can be lost, and the place passes.
  if (!person.writeOn()) return "";
  person.phone.advance(8);
  person.phone.http.delay = 0;
  person.line(Writer::Answers);
  // The card that reports success lies above the field, so it is confirmed before the field is
  // looked at.
  if (person.phone.shows("提交成功")) person.phone.tap("确定"), person.phone.advance(1);
  // hasArrived is left out on purpose: the first words may well have arrived, but that says
  // nothing of those added later. This is also why lookAfter isn't used.
  return person.stands() || person.isAsked() || person.findsThem() ? "" : "what he has added is gone";
}

// A single back key may close the keyboard, the sheet or the page; whichever it is, the words must
// survive it.
std::string goesBack(const PlaceToWrite& place) {
  Writer person(place);
  person.phone.back();
  person.phone.advance(1);
  return lookAfter(person);
}
template <int Times>
std::string tapsBeside(const PlaceToWrite& place) {
  Writer person(place);
  // The pause comes before each tap, so the two taps of a double click are 0.2 apart and the
  // second meets whatever the first has left. The point is near the top, in the middle of a screen
  // 375 wide.
  for (int time = 0; time < Times; ++time) person.phone.advance(0.2), person.phone.tap(Point{187, 60});
  person.phone.advance(1);
  return lookAfter(person);
}

// The back key is pressed while the card is up, so it may reach the card or the writing beneath.
// The card is dismissed afterwards in either case, and only then are the words looked for.
std::string meetsACard(const PlaceToWrite& place) {
  Writer person(place);
  HostDialog card(person.phone.page());
  card.unasked().show();
  person.phone.advance(1);
  person.phone.back();
  person.phone.advance(1);
  card.dismiss();
  person.phone.advance(1);
  return lookAfter(person);
}

// The page is opened over the writing and closed again by its own handle, not by the back key, so
// he does nothing himself that could give the words up.
std::string meetsAPage(const PlaceToWrite& place) {
  Writer person(place);
  PageHost& above = person.phone.open("goto_nimbus_session_list");
  person.phone.advance(1);
  above.close();
  person.phone.advance(1);
  return lookAfter(person);
}

std::string folds(const PlaceToWrite& place) {
  Writer person(place);
  // First a wide screen, then one that is narrow and short, where the keyboard leaves least room.
  // The words must be within reach on both, and lookAfter then judges on the small one.
  for (const Size screen : {Size{800, 1000}, Size{375, 667}}) {
    person.phone.unfold(screen);
    person.phone.advance(1);
    if (!person.reaches(place.words)) return "the keyboard covers them";
  }
  return lookAfter(person);
}

std::string seesAnotherGame(const PlaceToWrite& place) {
  // The string_view compares the text; two bare pointers would compare addresses. Places that end
  // with their game are left out, since a change of game takes them away.
  if (place.script != std::string_view(Room) || place.endsWithItsGame) return "";
  Writer person(place);
  // The value must really change: 18 becomes 15, and anything else becomes 18.
  person.room().info().set("model_type", person.room().info()["model_type"].num() == 18 ? 15 : 18);
  person.phone.advance(15);  // the next ping tells of it
  return lookAfter(person);
}

// A new situation is one more row, and each place meets it without further work. The name goes
// into the trace of a failure, which is how one tells which row is at fault.
constexpr struct {
  std::string_view name;
  std::string (*faultOf)(const PlaceToWrite& place);  // "": all is well
} Situations[] = {{"no connection", sends<Writer::Broken>},
                  {"refused", sends<Writer::Refuses>},
                  {"no answer", sends<Writer::Silent>},
                  {"leaves at once", leavesAtOnce},
                  {"goes on writing", goesOnWriting<Writer::Answers>},
                  {"goes on writing, and it is refused", goesOnWriting<Writer::Refuses>},
                  {"one back key", goesBack},
                  {"one tap beside", tapsBeside<1>},
                  {"a double click beside", tapsBeside<2>},
                  {"a card comes", meetsACard},
                  {"a page comes", meetsAPage},
                  {"another game", seesAnotherGame},
                  {"the phone folds", folds}};

// ---- The places. A new one is a row.

void openRoomSetting(Writer& person, std::string_view row) {
  TestHost& phone = person.phone;
  takeSteps(phone, {"@set"});
  // The share button serves only to find the height of its row. Without it the exception names the
  // cause, and the test counts it as a failure of this situation.
  const HostView* const share = phone.find("分享");
  if (!share) throw std::runtime_error("the panel doesn't open");
  // The height is read before the drag, because the button moves with its row. The drag then goes
  // 200 to the left at that height, which brings the room settings into view.
  const double tools = share->toWindow().y;
  phone.drag({340, tools}, {140, tools}, 3);  // slowly, so that the row does not run on
  takeSteps(phone, {"~1", "房间设置", "~1"});
  // The tap goes to the right end of the row, at the height of its label, so the label must be on
  // the screen by now.
  phone.tap({350, phone.find(row)->frameInWindow().center().y});
  phone.advance(1);
  // The old name, notice or password is cleared first, so that the field holds nothing but the
  // words of the place.
  phone.find<HostEditText>()->text("").showKeyboard();
}

void lookForVote(Writer& person) {
  takeSteps(person.phone, {"~13", "扔回"});  // the wave of the day would come while he writes
  while (!person.phone.shows("1284人参与")) person.phone.drag({187, 600}, {187, 400}, 1);
  takeSteps(person.phone, {"~2", "煮一碗面"});
}

// The undercover player has been found out.
void mayGuess(Writer& person) {
  // He has to sit down first: the next line reads his seat, and there is none before that.
  takeSteps(person.phone, {"@seat_apply", "~1"});
  // The seat is put into the message as a number, so seat 3 ends it with "seatId": 3}]}. It must
  // be his real seat, as the message ties the player, the role and the seat together.
  const int seat = person.room().seats().placeOf(person.phone.host.user.id)->seat;
  person.room().push(parseJson(R"({"eventid": 1600, "stageType": 7, "round": 1, "countDown": 60, "seatInfos": [
      {"kanuid": "10001", "roleType": 2, "seatId": )" +
                               std::to_string(seat) + "}]}"));
  person.phone.advance(1);
}

// Only the two who live there can write without paying.
void moveIn(Writer& person) {
  const Value me = Value::map({{"kanuid", person.phone.host.user.id}, {"uid", 1}, {"name", "星星"}, {"sex", "F"}});
  service::love_hut::moveIn(person.room(), me, person.service->room("1012")->find("3"));
  // The room was entered before he lived there, so he leaves it and opens it again to come in as
  // one of the two.
  person.phone.host.navigator.top()->close();
  person.phone.advance(1);
  person.open();
}

// Waves and worries drift by in turn, and each worry is answered in another way.
template <int Waves>
void letDriftBy(Writer& person) {
  // Each call takes one find from the service and throws it away. As a wave comes first, passing
  // over 1, 3 or 5 of them makes the next one a worry, of a different kind each time.
  // answer_to_a_wave passes over none.
  const Value fields = Value::map({{"source", "gravitation"}});
  for (int wave = 0; wave < Waves; ++wave) person.service->answer("v4/nimbus/drift/salvage", fields);
}

// The show exists on the service before anybody taps on it. Its title is the same text that
// radio_show_by_another_name passes to its page and then looks for in its road.
void host(Writer& person) {
  person.service->answer("v4/nimbus/radio/room/create", Value::map({{"title", "冬夜"}, {"desc", "慢慢聊"}}));
}

// Fields must keep the order of the struct, and those left out keep their defaults. List sentTo in
// the order in which the requests go out, since situations pick them by index. An empty send skips
// whatever needs sending. The name becomes part of the test's name, so it must be unique and made
// of letters, digits and underscores; UnheardLines also picks rows by it.
const PlaceToWrite Places[] = {
    {.name = "room", .script = Room, .params = R"({"roomid": "1001"})", .road = {"说点什么"}, .send = {"发送"}},
    {.name = "room_for_two",
     .script = Room,
     .params = R"({"entry": "loveSmallRoom", "roomid": "1013", "parentRoomId": "1012"})",
     .road = {"发个弹幕吧"},
     .send = {"发送"},
     .sentTo = {"v1/vgift/service/sendGift"},
     .endsWithItsGame = true},
    {.name = "player_in_a_room_for_two",
     .script = Room,
     .params = R"({"entry": "loveSmallRoom", "roomid": "1013", "parentRoomId": "1012"})",
     .begin = moveIn,
     .road = {"说点什么"},
     .send = {"发送"},
     .endsWithItsGame = true},
    {.name = "words_that_fly_by",
     .script = Room,
     .params = R"({"roomid": "1001"})",
     .road = {"说点什么", "@barrage_gray"},
     .send = {"发送"},
     .sentTo = {"v1/vgift/service/sendGift"}},
    {.name = "words_to_the_world",
     .script = Room,
     .params = R"({"roomid": "1001"})",
     .road = {"说点什么", "世"},
     .send = {"发送"},
     .sentTo = {"v3/wolf/nobility/worldBarrageSend"}},
    {.name = "audience_of_a_game",
     .script = Room,
     .params = R"({"roomid": "1101"})",
     .road = {"说点什么"},
     .send = {"发送"},
     .sentTo = {"v2/wolf/game/sendBarrage"}},
    {.name = "guess",
     .script = Room,
     .params = R"({"roomid": "1105"})",
     .begin = mayGuess,
     .road = {"请输入平民词条"},
     .words = "饺子",
     .send = {"确定"},
     .sentTo = {"v3/wolf/spy/guessingWord"},
     .endsWithItsGame = true,
     .endsWithItsAnswer = true},
    {.name = "name_of_a_room",
     .script = Room,
     .params = R"({"roomid": "1002"})",
     .go = [](Writer& person) { openRoomSetting(person, "房间"); },
     .send = {"提交"},
     .sentTo = {"v2/wolf/setting/updateTitle"}},
    {.name = "notice_of_a_room",
     .script = Room,
     .params = R"({"roomid": "1002"})",
     .go = [](Writer& person) { openRoomSetting(person, "公告"); },
     .send = {"保存"},
     .sentTo = {"v2/wolf/setting/updateNotice"}},
    {.name = "password_of_a_room",
     .script = Room,
     .params = R"({"roomid": "1002"})",
     .go = [](Writer& person) { openRoomSetting(person, "密码"); },
     .words = "1234",
     .send = {"保存"},
     .sentTo = {"v2/wolf/setting/updatePwd"}},
    {.name = "password_at_the_door", .script = Room, .params = R"({"roomid": "1003"})", .words = "12345"},
    {.name = "new_room",
     .script = Hall,
     .params = R"({"source": "newplayer", "entry": "person_center"})",
     .road = {"创建房间", "~1", "星星"},
     .words = "的小屋",
     .send = {"创建"},
     .sentTo = {"v2/wolf/center/create"},
     .leave = {},  // who closes the sheet wants no room
     .leadsOn = true},
    {.name = "search",
     .script = Hall,
     .params = R"({"entry": "search_page"})",
     .words = "1001",
     .send = {"搜索"},
     .sentTo = {"v2/wolf/center/doSearch"}},
    {.name = "comment",
     .script = "FeedDetailView.vela",
     .params = R"({"feedid": "1001"})",
     .road = {"@nimbus_comment"},
     .send = {"发送"},
     .sentTo = {"v4/nimbus/comment/add"}},
    {.name = "comment_below_a_vote",
     .script = "NimbusFeedMsgPage.vela",
     .begin = lookForVote,
     .road = {"说说你投票的理由"},
     .send = {"发送"},
     .sentTo = {"v4/nimbus/comment/add"}},
    {.name = "answer_to_a_notice",
     .script = "NoticeDetailPage.vela",
     .road = {"回复"},
     .send = {"发送"},
     .sentTo = {"v4/nimbus/comment/add"}},
    {.name = "answer_to_a_worry",
     .script = "NimbusHelpDetailPage.vela",
     .params = R"({"feedid": "1004"})",
     .road = {"回复"},
     .send = {"发布"},
     .sentTo = {"v4/nimbus/feed/check", "v4/nimbus/feed/helpSend"}},
    {.name = "answer_to_the_next_worry",
     .script = "NimbusAnswerHelpPage.vela",
     .road = {"~1"},
     .send = {"发送"},
     .sentTo = {"v4/nimbus/feed/check", "v4/nimbus/feed/helpSend"}},
    {.name = "public_answer_to_a_found_worry",
     .script = "NimbusAttractionPage.vela",
     .begin = letDriftBy<1>,
     .road = {"点击接收电波", "~4"},
     .send = {"发布"},
     .sentTo = {"v4/nimbus/feed/check", "v4/nimbus/feed/helpSend"},
     .leave = {"扔回"}},
    {.name = "private_answer_to_a_found_worry",
     .script = "NimbusAttractionPage.vela",
     .begin = letDriftBy<3>,
     .road = {"点击接收电波", "~4"},
     .send = {"发送"},
     .sentTo = {"v4/nimbus/drift/reply"},
     .leave = {"扔回"}},
    {.name = "both_answers_to_a_found_worry",
     .script = "NimbusAttractionPage.vela",
     .begin = letDriftBy<5>,
     .road = {"点击接收电波", "~4"},
     .send = {"发送"},
     .sentTo = {"v4/nimbus/feed/check", "v4/nimbus/feed/helpSend"},
     .leave = {"扔回"}},
    {.name = "answer_to_a_wave",
     .script = "NimbusAttractionPage.vela",
     .road = {"点击接收电波", "~4"},
     .send = {"发送"},
     .sentTo = {"v4/nimbus/drift/reply"}},
    {.name = "wave",
     .script = "NimbusAttractionPage.vela",
     .road = {"发布电波", "~1"},
     .send = {"发送"},
     .sentTo = {"v4/nimbus/feed/check", "v4/nimbus/feed/send"}},
    {.name = "post",
     .script = "NimbusPublishWave.vela",
     .params = R"({"userName": "星星"})",
     .send = {"发送"},
     .sentTo = {"v4/nimbus/feed/check", "v4/nimbus/feed/send"}},
    {.name = "vote", .script = "NimbusVoteDialog.vela", .road = {"~1"}},
    {.name = "own_name",
     .script = "NimbusProfilePage.vela",
     .params = R"({"userId": "10001"})",
     .road = {"@nimbus_edit", "继续", "~1"},
     .words = "月月",
     .send = {"保存"},
     .sentTo = {"v4/nimbus/user/edit"}},
    {.name = "name_for_a_friend",
     .script = "NimbusIMRemarks.vela",
     .params = R"({"userId": "20003", "userName": "程小舟"})",
     .road = {"@close_gray"},
     .words = "小舟",
     .send = {"保存"},
     .sentTo = {"v4/nimbus/intimacy/remark"}},
    {.name = "radio_show",
     .script = "NimbusFMRationDialog.vela",
     .road = {"~1", "让更多人了解", "+聊天", "填写节目名称"},
     .send = {"创建"},
     .sentTo = {"v4/nimbus/radio/room/create"},
     .leadsOn = true},
    {.name = "radio_show_by_another_name",
     .script = "NimbusFMRationDialog.vela",
     .params = R"({"source": "editor", "title": "冬夜", "desc": "慢慢聊"})",
     .begin = host,
     .road = {"冬夜"},
     .send = {"保存"},
     .sentTo = {"v4/nimbus/radio/room/edit"}},
    {.name = "radio_vote",
     .script = "NimbusFMStartVoteDialog.vela",
     .begin = host,
     .road = {"~1", "选项一", "+一", "选项二", "+二", "填写投票标题"},
     .send = {"return", "创建"},
     .sentTo = {"v4/nimbus/radio/room/newvote"}},
    {.name = "line_in_a_show",
     .script = "goto_nimbus_radio_room",
     .params = R"({"roomId": "fm1001"})",
     .road = {"说点什么…"},
     .send = {"return"},
     .sentTo = {"v4/nimbus/radio/room/say"}},
    {.name = "private_message",
     .script = "goto_nimbus_chat",
     .params = R"({"remoteId": "20003"})",
     .road = {"说点什么…"},
     .send = {"return"},
     .sentTo = {"v4/nimbus/chat/say"}},
};

class Writing : public testing::TestWithParam<PlaceToWrite> {};

TEST_P(Writing, isNeverLost) {
  for (const auto& [name, faultOf] : Situations) {
    SCOPED_TRACE(name);
    // An exception fails this situation only, and the loop goes on with the next one.
    EXPECT_NO_THROW(EXPECT_EQ(faultOf(GetParam()), ""));
  }
}

INSTANTIATE_TEST_SUITE_P(, Writing, testing::ValuesIn(Places), [](const auto& test) { return test.param.name; });

// Whoever repeats himself because nobody answers doesn't find the words again once they have been heard.
TEST(UnheardLines, stayAwayOnceTheyWereSaid) {
  // These are names of rows in Places. A row that is renamed there silently drops out of this
  // test.
  constexpr std::string_view Lines[] = {"words_to_the_world", "audience_of_a_game", "comment_below_a_vote",
                                        "line_in_a_show", "private_message"};
  for (const PlaceToWrite& place : Places) {
    if (std::ranges::find(Lines, place.name) == std::end(Lines)) continue;
    SCOPED_TRACE(place.name);
    Writer person(place);
    person.line(Writer::Refuses);
    // The answer takes 3, so the same words are sent a second time before the first refusal is
    // back.
    person.phone.http.delay = 3;
    person.send();
    // Some places close the keyboard after sending; there he walks to the field again before he
    // can repeat himself.
    if (!person.phone.window().typing()) person.phone.advance(0.5), person.walk();
    person.phone.type(place.words);
    person.phone.advance(0.4);
    person.send();
    // Both refusals are in by now, so the same words have failed twice.
    person.phone.advance(8);
    person.line(Writer::Answers);
    person.phone.http.delay = 0;
    // They must be offered once more, or the check at the end would prove nothing. When they are
    // then heard, one success has to settle both failures.
    ASSERT_TRUE(person.findsThem());
    person.send();
    person.phone.advance(3);
    EXPECT_FALSE(person.findsThem());
  }
}

// They wait while an input method composes the next line.
TEST(UnheardLines, joinNoOtherWords) {
  for (const PlaceToWrite& place : Places) {
    // Only places whose whole send is the return key take part. radio_vote, which presses return
    // and then a button, doesn't.
    if (place.send != Steps{"return"}) continue;
    SCOPED_TRACE(place.name);
    Writer person(place);
    person.line(Writer::Refuses);
    person.phone.http.delay = 1;
    person.send();
    // The refusal comes after 1, while the letters are still being composed, and the wait of 3
    // carries the test past it.
    person.phone.window().typing()->compose("ni hao", 6);
    person.phone.advance(3);
    person.phone.type("你好");
    // The refused words must not have slipped in beside the new ones. Once the new line is sent
    // and the field is free, they come back.
    EXPECT_FALSE(person.stands());
    takeSteps(person.phone, {"return"});
    EXPECT_TRUE(person.stands());
  }
}

// ---- Cards that come by themselves while somebody writes

struct ComingCard {
  // The lambdas in the table capture nothing, which is what lets them turn into a plain function
  // pointer.
  const char *name, *room;
  void (*comes)(Writer& person);
  std::string_view answer;
  std::string_view answeredAt = {};  // a path; none: the card only goes
};
// GoogleTest finds this through the namespace of the type and prints the name; otherwise it would
// print the bytes of the struct.
void PrintTo(const ComingCard& card, std::ostream* out) { *out << card.name; }

const ComingCard Cards[] = {
    {"seat", R"({"roomid": "1001"})", [](Writer& person) { person.room().invite("10001"); }, "接受",
     "v2/wolf/mic/acceptInvite"},
    {"couple", R"({"roomid": "1001"})",
     [](Writer& person) {
       person.room().push(parseJson(R"({"eventid": 585, "kanuid": "2", "name": "佳佳", "sex": "F", "giftName": "抱抱熊",
                                        "giftIcon": "gift_bear", "giftValue": 520, "countDown": 30})"));
     },
     "接受", "v3/wolf/baby/handleInvite"},
    {"coins", R"({"roomid": "1001"})",
     [](Writer& person) {
       // The gift is answered with an error, and that answer brings the card. The delay of 3
       // leaves him time to open the chat and type before it appears.
       person.phone.http.on("v1/vgift/service/sendGift", parseJson(R"({"ec": 416, "errcode": 416})"));
       person.phone.http.delay = 3;
       takeSteps(person.phone, {"@barrage_gray", "发送", "~1", "说点什么", "+糖留到明天", "~2"});
     },
     "取消"},
    {"vote", R"({"roomid": "1105"})",
     [](Writer& person) {
       person.room().push(parseJson(R"({"eventid": 1601, "outOrPkUsers": [{"seatId": 1, "role": "平民"}], "users": [
           {"seatId": 1, "votes": [2, 4, 5]}, {"seatId": 2, "votes": [1]}, {"seatId": 4, "votes": []},
           {"seatId": 5, "votes": []}]})"));
     },
     "确定"},
};

class ComingCards : public testing::TestWithParam<ComingCard> {};

TEST_P(ComingCards, canBeAnsweredByWhoeverWrites) {
  const ComingCard& card = GetParam();
  // There is no send here: the words are only typed, and must still be found when the card is
  // gone.
  const PlaceToWrite chat{.name = "chat", .script = Room, .params = card.room, .road = {"说点什么"}};
  for (const Size screen : {Size{375, 812}, Size{375, 667}}) {
    // Two screens, each with and without a back key, make four runs. Each has a Writer of its own,
    // because answering the card uses it up.
    for (const bool hasBackKey : {true, false}) {
      SCOPED_TRACE(std::to_string(int(screen.height)) + (hasBackKey ? "" : ", taps only"));
      Writer person(chat);
      TestHost& phone = person.phone;
      phone.unfold(screen);
      card.comes(person);
      phone.advance(1);
      ASSERT_TRUE(phone.shows(card.answer));
      // When the keyboard covers the answer, one back key or one tap beside has to uncover it.
      // That same step must not take the card away, which the next assertion would notice.
      if (!person.reaches(card.answer)) hasBackKey ? phone.back() : phone.tap(Point{187, 60});
      phone.advance(0.5);
      ASSERT_TRUE(person.reaches(card.answer));
      phone.tap(card.answer);
      phone.advance(1);
      EXPECT_FALSE(phone.shows(card.answer));
      // Exactly one request, so an answer that is sent twice fails as well. A card without a path
      // expects none.
      EXPECT_EQ(phone.http.count(card.answeredAt), card.answeredAt.empty() ? 0 : 1);
      EXPECT_TRUE(person.findsThem());
    }
  }
}

INSTANTIATE_TEST_SUITE_P(, ComingCards, testing::ValuesIn(Cards), [](const auto& test) { return test.param.name; });

}  // namespace
}  // namespace kx
