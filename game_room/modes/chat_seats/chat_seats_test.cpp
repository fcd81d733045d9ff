/*
 * Plays the chat mode on a simulated phone: tests feed it room data, news and taps, then look at
 * pictures, texts, opened pages and sent requests. User 7 is the one who holds the phone, and the
 * other numbers are guests, hosts or fans. The helpers that seat or remove a guest let the phone
 * run a turn, while tests that call the mode directly do so themselves before they look at the
 * screen. Requests are answered by what a test has set on phone.http, at times late or not at all.
 */
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/modes/ModeFixture.h"

namespace kx::room {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

constexpr std::string_view Apply = "v2/wolf/mic/apply", Change = "v2/wolf/mic/change",
                           Likes = "v2/wolf/couple/likeList", SendGift = "v1/vgift/service/sendGift";

class ChatSeats : public ModeFixture {
 protected:
  ChatSeats() : ModeFixture(GameType::XL) {}

  // Seats are numbered from 1, four in a row.
  static Point seat(int number) { return {58.5 + (number - 1) % 4 * 86, 56. + (number - 1) / 4 * 119}; }
  // The uid is the id with a 0 behind it, so guest 3 speaks in the channel as 30 and a mix-up of
  // the two numbers would show. What is passed as more lands before the closing brace and must
  // begin with a comma.
  static std::string guest(int id, int position, std::string_view more = "") {
    const std::string name = std::to_string(id);
    return R"({"kanuid": ")" + name + R"(", "uid": )" + name + R"(0, "name": "user)" + name +
           R"(", "sex": "F", "position": )" + std::to_string(position) + std::string(more) + "}";
  }
  // The host is user 2 unless told.
  void seats(std::vector<std::string> guests, std::string_view host = "2") {
    std::string list;
    for (const std::string& each : guests) list += (list.empty() ? "" : ", ") + each;
    sync(R"({"host_info": {"kanuid": ")" + std::string(host) + R"("}, "chatting_info": [)" + list + "]}");
  }
  // Takes id and position out of the record itself, so the news and the record can't contradict
  // each other. 14 is the flag that this mode's own requests carry too.
  void sits(const std::string& record) {
    const Value user = parseJson(record);
    mode->refreshUserSeatStatus(user["kanuid"].text(), true, 14, int(user["position"].num()), user);
    phone.turn();
  }
  // The news names neither a seat nor a record, only -1 and an empty value, so the mode has to
  // find the chair by the user's id.
  void leaves(int id) {
    mode->refreshUserSeatStatus(std::to_string(id), false, 14, -1, {});
    phone.turn();
  }
  const Value& last(std::string_view path) const { return phone.http.last(path).params; }
};

// ---- Empty seats

TEST_F(ChatSeats, answerATapByWhoTaps) {
  // An ownSeat of 0 means that user 7 has no chair. A row with a label expects it in place of all
  // eight seat_apply pictures, and a row without one expects all eight.
  const struct {
    const char* who;
    const char* host;
    const char* guest;
    int ownSeat;
    const char* label;
    const char* toast;
    std::vector<std::string> page;
    int applications, changes;
  } cases[] = {
      {"the host", "7", "", 0, "邀请", "", {"invite"}, 0, 0},
      {"the guest beside him", "2", "7", 0, "", "您当前正在嘉宾位，无法成为游戏嘉宾，请离座后尝试", {}, 0, 0},
      {"somebody without a host", "", "", 0, "", "没有主持人时无法申请成为游戏嘉宾", {}, 0, 0},
      {"a player without a host", "", "", 3, "换座", "没有主持人时无法换座", {}, 0, 0},
      {"somebody", "2", "", 0, "", "", {"remind"}, 1, 0},
      {"a player", "2", "", 3, "换座", "", {}, 0, 1},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.who);
    phone.http.requests.clear();
    // Written in every round, also when empty, so that the guest beside the host doesn't stay on
    // for the rows after his.
    merge(R"({"guest_info": {"kanuid": ")" + std::string(each.guest) + R"("}})");
    seats(each.ownSeat ? std::vector{guest(7, each.ownSeat)} : std::vector<std::string>{}, each.host);
    EXPECT_EQ(count("seat_apply"), *each.label ? 0 : 8);
    EXPECT_TRUE(phone.shows(each.label));
    tap(seat(8));
    EXPECT_TRUE(phone.shows(each.toast));
    EXPECT_EQ(take(), each.page);
    EXPECT_EQ(phone.http.count(Apply), each.applications);
    // Without an application the flag reads as 0, so the product fits both cases: 0 * 14 is 0 and
    // 1 * 14 is 14.
    EXPECT_EQ(last(Apply)["flag"].num(), each.applications * 14);
    EXPECT_EQ(phone.http.count(Change), each.changes);
    phone.advance(3);
  }
  // Still there after the loop because the requests are cleared at the start of a round and the
  // last row is the one that changes seats, from 3 to 8.
  const Value& change = last(Change);
  EXPECT_EQ(change["flag"].text() + "/" + change["from"].text() + "/" + change["to"].text(), "14/3/8");
}

TEST_F(ChatSeats, lookAsBeforeWhenOneHasLeft) {
  seats({});
  // The painting is the whole screen as text, so whatever a departed guest leaves behind makes the
  // two differ.
  const std::string before = phone.painting();
  sits(guest(7, 4));
  leaves(7);
  phone.advance(1);
  EXPECT_EQ(phone.painting(), before);
}

TEST_F(ChatSeats, rememberWhoWaits) {
  seats({});
  // A refused request must not mark him as waiting. The mark comes with the second answer, whose
  // ec is 0.
  phone.http.on(Apply, parseJson(R"({"errcode": 3, "errmsg": "full"})"));
  tap(seat(1));
  EXPECT_FALSE(phone.shows("已申请"));
  phone.http.on(Apply, parseJson(R"({"ec": 0, "data": {}})"));
  tap(seat(1));
  EXPECT_TRUE(phone.shows("已申请"));

  // The new host reaches the mode on two ways, through the room's data and through a call of its
  // own. Neither may wipe out the application.
  merge(R"({"host_info": {"kanuid": "3"}})");
  mode->refreshHostInfoData(parseJson(R"({"kanuid": "3"})"));
  phone.advance(2);
  EXPECT_TRUE(phone.shows("已申请")) << "also under a new host";
  tap(seat(2));
  EXPECT_TRUE(phone.shows("你已经申请过了"));
  // The three are the refused one, the accepted one and the tap on seat 2, which is sent in spite
  // of the toast.
  EXPECT_EQ(phone.http.count(Apply), 3) << "and asks again";

  sits(guest(7, 4));
  EXPECT_TRUE(phone.shows("换座"));
  leaves(7);
  // Having had a chair ends the wait: once he leaves, all eight chairs invite him again.
  EXPECT_EQ(count("seat_apply"), 8);
  // Status 1 marks him as waiting without a tap of his, and status 2 takes the mark away.
  mode->refreshSeatApplyStatus(1, 0);
  phone.advance(0.1);
  EXPECT_TRUE(phone.shows("已申请"));
  mode->refreshSeatApplyStatus(2, 0);
  phone.advance(0.1);
  EXPECT_FALSE(phone.shows("已申请"));
}

TEST_F(ChatSeats, letThoseApplyAgainWhoWereRefusedBeforeTheAnswer) {
  seats({});
  // Answers now take two seconds, so both status reports arrive while the question is still open.
  // The success that follows must not bring the mark back.
  phone.http.delay = 2;
  tap(seat(1));
  mode->refreshSeatApplyStatus(1, 0);
  mode->refreshSeatApplyStatus(2, 0);
  phone.advance(5);
  EXPECT_FALSE(phone.shows("已申请"));

  tap(seat(1));
  seats({});  // comes after a break, which hid both from him
  phone.advance(3);
  EXPECT_FALSE(phone.shows("已申请"));
}

// The news of a seat may come before the answer to the question for it.
TEST_F(ChatSeats, changeBeforeTheAnswerForWhoeverSits) {
  // He applies for seat 1 and is seated before the answer, so his next tap must already ask for a
  // change. The same then happens to the change: its news comes first, and four seconds later he
  // can move again. The tap on seat 4 follows at once and sends nothing, which leaves two changes.
  seats({});
  phone.http.delay = 2;
  tap(seat(1));
  sits(guest(7, 1));
  tap(seat(2));
  EXPECT_EQ(phone.http.count(Change), 1);
  mode->changeSeatInfo("7", 1, 2);
  phone.advance(4);
  tap(seat(3));
  tap(seat(4));
  EXPECT_EQ(phone.http.count(Change), 2);
}

TEST_F(ChatSeats, changeNoFasterThanEveryThreeSeconds) {
  seats({guest(7, 1)});
  tap(seat(2));
  tap(seat(3));
  EXPECT_TRUE(phone.shows("您换座太频繁啦，休息一下再换吧"));
  phone.advance(4);
  tap(seat(4));
  // Seats 2 and 4 were asked for. The tap on seat 3 fell into the break and brought only the
  // toast.
  EXPECT_EQ(phone.http.count(Change), 2);
  EXPECT_EQ(last(Change)["to"].num(), 4);
}

TEST_F(ChatSeats, tellTheQueueWhatIsFree) {
  seats({guest(3, 1)});
  // These two questions also speak: a guest who already has a chair, or a full board, gets a toast
  // along with the answer.
  EXPECT_FALSE(mode->checkSeatIsFull(0));
  EXPECT_TRUE(mode->checkInGameGuest("3"));
  phone.advance(0.3);
  EXPECT_TRUE(phone.shows("已在游戏嘉宾位 无法申请排麦队列"));
  phone.advance(4);
  std::vector<std::string> all;
  // Guests 11 to 18 take seats 1 to 8, so no chair is left.
  for (int i = 1; i <= 8; ++i) all.push_back(guest(10 + i, i));
  seats(all);
  EXPECT_TRUE(mode->checkSeatIsFull(0));
  phone.advance(0.3);
  EXPECT_TRUE(phone.shows("当前没有空闲的游戏嘉宾位啦"));
}

// ---- Guests

TEST_F(ChatSeats, showWhoComesMovesAndGoes) {
  // Positions run from 1 to 8. The 9 and the 0 lie just outside and must not put anybody on the
  // board.
  seats({guest(3, 2), guest(4, 9), guest(5, 0)});
  EXPECT_TRUE(phone.shows("user3"));
  EXPECT_FALSE(phone.shows("user4")) << "there are eight seats";
  sits(guest(6, 6));
  // Seat 6 is taken, so the two guests swap: 3 goes to seat 6 and 6 gets seat 2.
  mode->changeSeatInfo("3", 2, 6);
  phone.turn();
  EXPECT_EQ(mode->getGameUserPosition("3", 0).point, seat(6));
  EXPECT_EQ(mode->getGameUserPosition("6", 0).point, seat(2));
  // A move to a chair that doesn't exist is followed by news of a real one. User 3 must count
  // once, which makes two guests together with user 6.
  mode->changeSeatInfo("3", 6, 9);
  sits(guest(3, 8));
  EXPECT_EQ(mode->getGameInMicUserData().size(), 2u) << "nobody sits twice";
  leaves(3);
  mode->refreshSpecialSeatStatus(parseJson(R"({"kanuid": "6", "op": "reback"})"));
  EXPECT_THAT(last("v2/wolf/data/clientLog")["msg"].text(), testing::StartsWith("通知某人回座11:"));
  EXPECT_EQ(mode->getInSeatStatus("3").inSeat, 0);
  EXPECT_EQ(mode->getAllPositionGiftInfo().size(), 1u);

  // User 6 has been here since the swap, and a tap on a taken chair opens the guest's card.
  tap(seat(2));
  EXPECT_THAT(take(), ElementsAre(testing::AllOf(HasSubstr("card 6"), HasSubstr(" 2033"), HasSubstr("leaves 14"))));
}

TEST_F(ChatSeats, wearCrownsAndWarmHearts) {
  // 5199 is one short of the first warm colour, so both guests still show the small heart. The
  // 13140 below meets its threshold exactly.
  seats({guest(3, 1, R"(, "crown": 1, "like_value": 5199)"), guest(4, 2)});
  EXPECT_EQ(count("crown_1"), 1);
  EXPECT_EQ(count(" heart\n"), 2);
  mode->receivePushEventIMData(1201, parseJson(R"({"syncKanuid": "3", "syncLoveValue": 13140})"));
  phone.turn();
  EXPECT_TRUE(phone.shows("1.3万"));
  EXPECT_EQ(count("crown_1"), 1) << "the crown stays";
  mode->receivePushEventIMData(1201, parseJson(R"({"crownKanuid": "4"})"));
  // Another event with the same field. If the mode listened to it, the crown would go back to
  // guest 3.
  mode->receivePushEventIMData(1202, parseJson(R"({"crownKanuid": "3"})"));
  phone.turn();
  EXPECT_EQ(count("crown_1"), 1);
  // Chairs are 60 wide, so 30 beyond the centre is the right edge of seat 1. A crown further right
  // belongs to seat 2.
  EXPECT_GT(phone.findPicture("crown_1")->frameInWindow().x, seat(1).x + 30);
}

TEST_F(ChatSeats, followMasksAndFrames) {
  // Guest 4 wears the face of guest 3 as his company. A mask on 3 therefore has to change two
  // pictures, on two chairs.
  seats(
      {guest(3, 1), guest(4, 2, R"(, "stick_gift": [{"stick": 2, "companyInfo": {"kanuid": "3", "avatar": "old"}}])")});
  EXPECT_TRUE(phone.findPicture("old"));
  mode->syncMaskedUserInfo("3", 1, "masked", "mask_face");
  mode->syncUserHeadFrame("4", parseJson(R"({"show_pic": "wings"})"));
  phone.turn();
  EXPECT_TRUE(phone.shows("masked"));
  EXPECT_EQ(count("mask_face"), 2) << "his own and his friend's seat";
  EXPECT_TRUE(phone.findPicture("wings"));
  mode->levelRoom("3");
  phone.turn();
  EXPECT_EQ(count("mask_face"), 1);
  mode->refreshSeatStickGiftData(
      parseJson(R"({"kanuid": "4", "stick_gift": [{"stick": 1, "gift_info": {"img": "rocket"}}]})"));
  phone.turn();
  EXPECT_TRUE(phone.findPicture("rocket"));
  // Frame and pinned gift belong to the guest and not to the chair, so both go when he does.
  leaves(4);
  EXPECT_FALSE(phone.findPicture("rocket"));
  EXPECT_FALSE(phone.findPicture("wings"));
}

TEST_F(ChatSeats, showWhatWasPinnedLast) {
  constexpr std::string_view Friend = R"({"stick": 2, "companyInfo": {"kanuid": "3", "avatar": "friend"}})",
                             Rose = R"({"stick": 2, "gift_info": {"img": "rose"}})",
                             Ring = R"({"stick": 3, "gift_info": {"img": "ring"}})";
  // Of two entries with stick 2 the later one shows, be it a friend or a gift. The ring has stick
  // 3 and doesn't displace the rose, although it comes last.
  const struct {
    std::vector<std::string_view> pinned;
    const char* shown;
  } cases[] = {{{Friend, Rose}, "rose"}, {{Rose, Friend}, "friend"}, {{Rose, Ring}, "rose"}};
  for (const auto& [pinned, shown] : cases) {
    SCOPED_TRACE(shown);
    std::string list;
    for (const std::string_view each : pinned) list += (list.empty() ? "" : ", ") + std::string(each);
    seats({guest(4, 2, R"(, "stick_gift": [)" + list + "]")});
    for (const char* picture : {"friend", "rose", "ring"})
      EXPECT_EQ(bool(phone.findPicture(picture)), std::string_view(picture) == shown) << picture;
  }
}

// ---- Voices

TEST_F(ChatSeats, showClosedMicrophones) {
  seats({guest(3, 1), guest(4, 2, R"(, "mic_status": 2)")});
  EXPECT_EQ(count("seat_mic_off"), 1);
  // 30 is the uid of guest 3. His microphone is now closed by the channel's report, that of guest
  // 4 by the room's record.
  mode->audioDidMute(true, 30);
  phone.turn();
  EXPECT_EQ(count("seat_mic_off"), 2);
  // The new records hold no mic_status, which opens guest 4 again, while the report about guest 3
  // stays in force.
  seats({guest(3, 1), guest(4, 2)});
  EXPECT_EQ(count("seat_mic_off"), 1) << "a sync doesn't forget whom the channel reported";
  // Room and channel are kept apart: the channel's report of an open microphone doesn't lift the
  // room's mute. Only when the room opens it too does the picture go.
  mode->refreshUserMicStatus("3", MuteSound, false);
  mode->audioDidMute(false, 30);
  EXPECT_EQ(mode->getInSeatStatus("3").mic, MuteSound);
  mode->refreshUserMicStatus("3", OpenSound, false);
  phone.turn();
  EXPECT_EQ(count("seat_mic_off"), 0);
}

TEST_F(ChatSeats, leaveTheOwnMicrophoneToItsUser) {
  KXWolfRoomSoundManager sound(room);
  // Passes the sound manager's local reports on to the mode, so that the viewer's own switch can
  // reach his chair.
  sound.onAudioLocalDidMute(room.life(), [this](bool mute, std::int64_t uid) { mode->audioDidMute(mute, uid); });
  seats({guest(7, 1, R"(, "mic_status": 3)")});
  sound.joinChannel({.channelId = "100", .serverType = 1, .uid = 70, .role = HostMediaEngine::Speaker});
  phone.advance(1);
  mode->refreshUserMicStatus("7", OpenSound, false);
  phone.turn();
  EXPECT_EQ(count("seat_mic_off"), 1) << "a manager may allow it, not switch it on";
  EXPECT_FALSE(sound.getRtcMicStatus());

  // Now the user himself asks for the microphone, and that is what clears the picture.
  sound.own.wantMicrophone(true);
  phone.advance(1);
  EXPECT_EQ(count("seat_mic_off"), 0);
}

TEST_F(ChatSeats, rippleWithEachVoice) {
  seats({guest(3, 1), guest(4, 2)});
  constexpr std::string_view Wave = "65.4x65.4 (255,255,255) round 30";
  // Each pair is a uid and a loudness, here for guests 3 and 4.
  mode->displayVoiceEffect({{30, 0.4}, {40, 0.7}});
  phone.advance(0.4);
  EXPECT_EQ(count(Wave), 2);
  mode->audioDidMute(true, 30);
  phone.turn();
  EXPECT_EQ(count(Wave), 1) << "who is muted doesn't silence the others";
  phone.advance(2);
  EXPECT_EQ(count("round 30 alpha"), 0) << "no voice, no wave";
  mode->displayVoiceEffect({{30, 0.4}, {40, 0.7}});
  phone.advance(0.4);
  // Uid 30 is missing from this report, so his wave has to stop at once, without waiting for it to
  // run out.
  mode->displayVoiceEffect({{40, 0.7}});
  phone.turn();
  EXPECT_EQ(count(Wave), 1) << "whom a report leaves out is silent";
}

// ---- Managing a seat

TEST_F(ChatSeats, openTheirMenuForThoseWhoMay) {
  // The guests listed are those whose chairs get an arrow: none for a plain guest, only 3 for a
  // manager because 4 is a manager too, and both for the owner. The test compares just their
  // number.
  const struct {
    const char* viewer;  // what the room says of user 7
    std::vector<int> managed;
  } cases[] = {
      {R"("owner": "1", "manager_lists": ["4"])", {}},
      {R"("owner": "1", "manager_lists": ["7", "4"])", {3}},
      {R"("owner": "7", "manager_lists": ["4"])", {3, 4}},
  };
  for (const auto& [viewer, managed] : cases) {
    SCOPED_TRACE(viewer);
    merge("{" + std::string(viewer) + "}");
    seats({guest(3, 1), guest(4, 2), guest(7, 3)});
    mode->refreshManagerPermissionStatus("7", true);
    phone.turn();
    EXPECT_EQ(count(" arrow_down\n"), int(managed.size()));
  }
  // The arrow stands 26 right of the chair's centre and 22 above it, for seat 1 at 84.5, 34.
  phone.tap(seat(1) + Point{26, -22});
  phone.tap("关麦");
  // Once the room reports guest 3 as muted, the menu no longer offers to mute him.
  mode->refreshUserMicStatus("3", MuteSound, false);
  phone.tap(seat(1) + Point{26, -22});
  EXPECT_FALSE(phone.shows("关麦"));
  phone.tap("离座");
  // Two fields joined: remoteid 3 and status 0. The next check reads the same way, as remoteid 3
  // and flag 14.
  EXPECT_EQ(last("v2/wolf/mic/switchManage")["remoteid"].text() + last("v2/wolf/mic/switchManage")["status"].text(),
            "30");
  EXPECT_EQ(last("v2/wolf/mic/down")["remoteid"].text() + last("v2/wolf/mic/down")["flag"].text(), "314");

  phone.advance(1);
  phone.tap(seat(1) + Point{26, -22});
  EXPECT_TRUE(phone.shows("离座"));
  // The menu is open at this moment and must close by itself, since its guest is gone.
  mode->refreshUserSeatStatus("3", false, 14, -1, parseJson(R"({"kanuid": "3"})"));
  phone.turn();
  EXPECT_FALSE(phone.shows("离座")) << "he has left";
}

// ---- Effects

TEST_F(ChatSeats, takeTheirBadgesAlong) {
  seats({guest(3, 1)});
  // The badge starts on seat 1 and has to follow its guest to seat 7, which the height above 100
  // confirms: the lower row begins at 145.
  mode->showSeatAllMicGiftView("3", {.giftNumType = 2, .num = 5, .gift_icon_url = "rocket"});
  mode->changeSeatInfo("3", 1, 7);
  phone.advance(1.5);
  mode->updateMicGiftNumber("3", {1, 6, "rose"});
  phone.advance(0.1);
  EXPECT_EQ(count("rocket"), 1);
  EXPECT_TRUE(phone.shows("×6"));
  EXPECT_GT(phone.findPicture("rocket")->frameInWindow().y, 100);
  // At 3.1 seconds the badge would be gone if only its start counted. The number that came at 1.5
  // keeps it until 3.5, so it is still here now and gone at 4.1.
  phone.advance(1.5);
  EXPECT_TRUE(phone.shows("×6")) << "each number keeps it two more seconds";
  phone.advance(1);
  EXPECT_FALSE(phone.findPicture("rocket"));
  // A further move must not bring back a badge whose time is over.
  mode->changeSeatInfo("3", 7, 1);
  phone.turn();
  EXPECT_FALSE(phone.findPicture("rocket"));
}

TEST_F(ChatSeats, offerTheirCompany) {
  const Value gift = parseJson(R"({"switch": 1, "kanuid": "3", "category": 9, "gift_id": 8, "icon": "lamp"})");
  seats({guest(3, 1)});
  const auto buy = [this] {
    phone.tapPicture("lamp");
    phone.advance(0.5);
  };
  // The offer is for user 3, but user 4 has his chair before it appears. It must not show up
  // beside the wrong guest.
  mode->showFollowRoomCompanyGiftAnimation(gift);
  leaves(3);
  sits(guest(4, 1));
  phone.advance(1);
  EXPECT_FALSE(phone.findPicture("lamp")) << "another user sits there by now";

  sits(guest(3, 2));
  mode->showFollowRoomCompanyGiftAnimation(gift);
  phone.advance(1);
  buy();
  EXPECT_TRUE(phone.shows("确认支付吗"));
  // The offer runs out while the question is open, and the question has to go with it.
  phone.advance(60);
  EXPECT_FALSE(phone.shows("确认支付吗")) << "there is nothing left to pay for";

  mode->showFollowRoomCompanyGiftAnimation(gift);
  phone.advance(1);
  // The first purchase was never confirmed, so no gift has been sent yet. This one is confirmed
  // and fails, and the next goes out without a question, which makes two requests.
  phone.http.on(SendGift, parseJson(R"({"errcode": 5, "errmsg": "later"})"));
  buy();
  EXPECT_TRUE(phone.shows("本次消费你需要支付10缇缇币,确认支付吗?"));
  phone.tap("确认，今日不再提示");
  phone.advance(3);
  buy();
  EXPECT_EQ(phone.http.count(SendGift), 2) << "a failure can be tried again, and the question rests today";
  phone.advance(60);
  EXPECT_FALSE(phone.findPicture("lamp"));

  mode->showFollowRoomCompanyGiftAnimation(gift);
  phone.advance(1);
  EXPECT_TRUE(phone.findPicture("lamp"));
  // User 4 leaves, not user 3 whose company is offered, and the offer ends all the same.
  leaves(4);
  EXPECT_FALSE(phone.findPicture("lamp")) << "whoever gets up ends it";
}

TEST_F(ChatSeats, sayWhatTheirGuestsSay) {
  seats({guest(3, 1), guest(4, 2)});
  // Kind 1 is text, kind 2 a dice record, and kind 0 shows nothing. Neither do words from user 9,
  // who has no chair.
  mode->receiveNormalMsg("3", "喵", 1);
  mode->receiveNormalMsg("4", "", 1);
  mode->receiveNormalMsg("9", "nobody", 1);
  phone.advance(1.5);
  mode->receiveNormalMsg("3", "汪", 1);
  mode->receiveNormalMsg("3", "nothing", 0);
  phone.advance(1.5);
  EXPECT_TRUE(phone.shows("汪"));
  EXPECT_FALSE(phone.shows("喵") || phone.shows("nobody") || phone.shows("nothing"));
  mode->receiveNormalMsg("3", parseJson(R"({"dice_num": 5})"), 2);
  phone.advance(2.5);
  EXPECT_FALSE(phone.shows("汪"));
  EXPECT_TRUE(phone.findPicture("dice_5"));
  phone.advance(1.5);
  EXPECT_FALSE(phone.findPicture("dice_5"));
  // A known word in brackets turns into its picture.
  mode->receiveNormalMsg("3", "[加油]", 1);
  phone.advance(0.1);
  ASSERT_TRUE(phone.findPicture("emote_cheer"));
  EXPECT_GE(phone.findPicture("emote_cheer")->size().width, 39) << "what sticks out stays on the screen when it goes";

  mode->playSeatRelationshipTips("4", "闺蜜");
  mode->playSeatRelationshipTips("4", "师父");
  mode->playFollowRoomAlertTips("4", "她在这里", false);
  phone.advance(1);
  EXPECT_TRUE(phone.shows("我的闺蜜"));
  EXPECT_TRUE(phone.shows("她在这里"));
  EXPECT_TRUE(phone.findPicture("follow_arrow"));
  // Tips and arrow hang on the guest, so they must all go in the moment he leaves.
  leaves(4);
  EXPECT_FALSE(phone.shows("我的闺蜜") || phone.shows("她在这里") || phone.findPicture("follow_arrow"));
}

// ---- Sheets

TEST_F(ChatSeats, listWhoWarmedAHeart) {
  // Fan 23 stands on both pages, as happens when the ranking shifts between two requests. The list
  // must show him once. A remain of 1 says that another page follows, 0 that this was the last.
  const auto page = [](int index, int remain, std::vector<int> ids) {
    Record rows = Value::list();
    for (const int id : ids) {
      const std::string number = std::to_string(id);
      rows.add(
          Value::map({{"kanuid", id}, {"name", "fan" + number}, {"avatar", "face" + number}, {"like_value", 12'345}}));
    }
    const Value user = parseJson(R"({"name": "user3", "like_value": 520})");
    return Value::map(
        {{"ec", 0}, {"data", Value::map({{"index", index}, {"remain", remain}, {"lists", rows}, {"user", user}})}});
  };
  phone.http.on(Likes, [&](const auto& request) {
    return request.params["index"].num() == 0 ? page(0, 1, {21, 22, 23}) : page(1, 0, {23, 24, 25});
  });
  seats({guest(3, 1, R"(, "like_value": 520)")});
  // The heart row starts at 85 in the chair and is 14 high, so its middle is at 92. With the
  // chair's top at 26 that is 118, or 62 below the centre at 56.
  const Point heart = seat(1) + Point{0, 62};
  tap(heart);
  phone.advance(1);
  EXPECT_TRUE(phone.shows("的心动榜"));
  EXPECT_TRUE(phone.shows("520心动"));
  EXPECT_TRUE(phone.shows("1.2万心动"));
  phone.drag({180, 600}, {180, 400});
  phone.advance(1);
  EXPECT_EQ(phone.http.count(Likes), 2);
  EXPECT_EQ(last(Likes)["index"].num(), 1) << "pages are counted";
  EXPECT_TRUE(phone.shows("所有用户"));
  EXPECT_EQ(count("\"fan23\""), 1);

  // The list was opened from the mode but must not depend on it: a tap on a fan still opens his
  // card after the mode has ended.
  end();  // the list stays, and still works
  phone.advance(1);
  phone.tapPicture("face25");
  EXPECT_THAT(take(), ElementsAre(HasSubstr("card 25")));
  phone.tap({180, 100});
  phone.advance(1);
  EXPECT_FALSE(phone.shows("fan21"));
}

TEST_F(ChatSeats, listsEndWhereTheSystemsOwnBarStands) {
  // The reported bar of 34 must not push the viewer's row up a second time, so that row is
  // expected below 770.
  phone.host.system.homeBarHeight = 34;
  phone.http.on(Likes, parseJson(R"({"ec": 0, "data": {"lists": [], "user": {"name": "user3", "like_value": 520}}})"));
  seats({guest(3, 1, R"(, "like_value": 520)")});
  tap(seat(1) + Point{0, 62});
  phone.advance(1);
  EXPECT_GT(phone.find("520心动")->frameInWindow().center().y, 770) << "Android keeps pages above its bar";
}

TEST_F(ChatSeats, fillTheirListsWhenTheLineIsBack) {
  // The first request fails and nobody taps again. The list has to ask anew by itself, which the
  // five seconds below give it time for.
  phone.http.fail(Likes);
  seats({guest(3, 1)});
  tap(seat(1) + Point{0, 62});
  phone.advance(1);
  EXPECT_TRUE(phone.shows("暂无排行"));
  EXPECT_TRUE(phone.shows("在等你做第一位"));
  // Page 0 holds fan0 to fan9 and page 1 fan10 to fan19. Remain is 1 - index, so page 0 promises
  // one more and page 1 none.
  const auto page = [](int index) {
    Record fans = Value::list();
    for (int i = 0; i < 10; ++i)
      fans.add(Value::map({{"kanuid", 10 * index + i + 10}, {"name", "fan" + std::to_string(10 * index + i)}}));
    return Value::map({{"ec", 0}, {"data", Value::map({{"index", index}, {"remain", 1 - index}, {"lists", fans}})}});
  };
  phone.http.on(Likes, page(0));
  phone.advance(5);
  EXPECT_TRUE(phone.shows("fan0") && !phone.shows("暂无排行"));
  // The same again for the second page: the drag asks for it and fails, and the retry must fetch
  // that page without losing the first.
  phone.http.fail(Likes);
  phone.drag({180, 600}, {180, 100});
  phone.advance(1);
  phone.http.on(Likes, page(1));
  phone.advance(5);
  phone.drag({180, 600}, {180, 100});
  phone.drag({180, 600}, {180, 100});
  phone.advance(1);
  EXPECT_TRUE(phone.shows("fan19")) << "also a later page";
}

TEST_F(ChatSeats, explainThemselvesOnce) {
  mode->gameIntroduceClick();
  // The sheet from the first call is still up, so this one adds nothing and its title counts once.
  mode->gameIntroduceClick();
  phone.advance(0.5);
  EXPECT_EQ(count("闲聊场玩法"), 1);
  phone.tap("闲聊场玩法");
  EXPECT_TRUE(phone.shows("闲聊场玩法"));
  // A tap on the sheet itself leaves it open, one above it closes it. After that the next click
  // has to build a new one.
  phone.tap({180, 60});
  phone.turn();
  EXPECT_FALSE(phone.shows("闲聊场玩法"));
  mode->gameIntroduceClick();
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("闲聊场玩法"));
}

}  // namespace
}  // namespace kx::room
