/*
 * Exercises the room of four guests from three sides: the seat pool alone, the mode inside a
 * fixture with a faked page and network, and whole visits against the local service. In the
 * fixture tests seats() plays a sync of the room, a tap or a call on the mode follows, and the
 * outcome is read from texts, pictures, requests sent and the words that the faked services leave
 * in asked. Those records pile up, so tests drain them with take() or clear the requests before
 * the step they judge. The visits open the real page and check calls to the phone's media instead.
 */
#include <algorithm>
#include <tuple>

#include "game_room/core/defs/GameMode.h"
#include "game_room/core/state/MediaSettings.h"
#include "game_room/modes/ModeFixture.h"
#include "game_room/modes/four_guests/KXWolfRoomModeFourDataPool.h"
#include "game_room/pages.h"
#include "local_service/attach.h"
#include "local_service/games/four_guests/fourGuests.h"
#include "local_service/room/Room.h"

namespace kx::room {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

using Pool = KXWolfRoomModeFourDataPool;
constexpr int Host = Pool::const_host_position, Guest = Pool::const_guest_position;

constexpr std::string_view Apply = "v2/wolf/mic/apply", Change = "v2/wolf/mic/change", Start = "v2/wolf/mic/start",
                           Down = "v2/wolf/mic/down", Enlarge = "v3/wolf/bigShow/alterBigShow";

// The uid is the id with a 0 behind it, so person(3) has kanuid "3" and uid 30, and "show 30"
// below speaks of user 3. What is passed as more goes in just before the closing brace and must
// bring its own leading comma.
std::string person(int id, int position = 0, std::string_view more = "") {
  const std::string name = std::to_string(id);
  return R"({"kanuid": ")" + name + R"(", "uid": )" + name + R"(0, "name": "user)" + name + R"(", "avatar": "face)" +
         name + R"(", "position": )" + std::to_string(position) + std::string(more) + "}";
}

// The own user is 7.
class FourRoom : public ModeFixture {
 protected:
  // The services are replaced by ones that only write down what they were asked, so that a test
  // can compare the order of calls as plain words.
  explicit FourRoom(GameType type) : ModeFixture(type) {
    services.clickGuestApply = [this] { asked.push_back("online"); };
    services.showVideoView = [this](std::int64_t uid, HostView&, double) {
      asked.push_back("show " + std::to_string(uid));
    };
    services.hideVideoView = [this](std::int64_t uid) { asked.push_back("hide " + std::to_string(uid)); };
    services.videoEncodingBitRate = [this](int width, int height, int rate) {
      asked.push_back("send " + std::to_string(width) + "x" + std::to_string(height) + " " + std::to_string(rate));
    };
  }

  // The host and the honoured guest are named by their ids; 0: nobody.
  void seats(int host, int guest, const std::vector<std::string>& guests, std::string_view more = "") {
    // A host or guest of 0 becomes an empty object, which tells the mode that nobody sits there.
    // As in person(), more needs its own leading comma, for it follows the list of players.
    std::string list;
    for (const std::string& each : guests) list += (list.empty() ? "" : ", ") + each;
    sync(R"({"host_info": )" + (host ? person(host, 1) : "{}") + R"(, "guest_info": )" +
         (guest ? person(guest, 1) : "{}") + R"(, "chatting_info": [)" + list + "]" + std::string(more) + "}");
  }
  void sits(int id, int position) {
    mode->refreshUserSeatStatus(std::to_string(id), true, 19, position, parseJson(person(id, position)));
    phone.turn();
  }
  const Value& last(std::string_view path) const { return phone.http.last(path).params; }
};

struct FourAudio : FourRoom {
  FourAudio() : FourRoom(GameType::FourMediaAudio) {}
  // Players sit in two columns 172.5 apart and rows of 122. The row comes from whole-number
  // division, so seat 4 has column 3 % 2 = 1 and row 3 / 2 = 1, which gives {224.5, 279.5}.
  static Point seat(int position) {
    if (position == Host) return {113.5, 58.5};
    if (position == Guest) return {261.5, 58.5};
    return {52 + (position - 1) % 2 * 172.5, 157.5 + (position - 1) / 2 * 122.};
  }
  // Buttons are counted from 1 and stand 42 apart, so the fourth is at x = 27 + 3 * 42 = 153. The
  // number is a place and not a meaning: an icon that joins the row shifts those behind it.
  static Point button(int number) { return {27. + (number - 1) * 42, 395.5}; }
};

struct FourVideo : FourRoom {
  FourVideo() : FourRoom(GameType::FourMediaVideo) {}
  // The cameras form three columns and two rows, in the order host, honoured guest, players 1 to
  // 4. Player 2 has index 3 and so begins the second row, at {69.5, 270.5}.
  static Point seat(int position) {
    const int index = position == Host ? 0 : position == Guest ? 1 : position + 1;
    return {69.5 + index % 3 * 118, 93.5 + index / 3 * 177.};
  }
};

// ---- Seats

TEST(FourSeats, takeOnlyWhomTheyHaveRoomFor) {
  Pool pool;
  // Users 2 and 3 ask for positions 5 and 10, which no player's seat has, and user 5 is the fifth
  // entry. Of the players just 1 and 4 are seated, and seat 1 stays empty although user 5 names
  // it.
  const Value list = parseJson("[" + person(1, 2) + "," + person(2, 5) + "," + person(3, 10) + "," + person(4, 4) +
                               "," + person(5, 1) + "]");
  pool.updateGameGuestInfoList(list, parseJson(person(6, 1)), {}, false);
  const auto who = [&pool] {
    std::string ids;
    for (const int position : {Host, Guest, 1, 2, 3, 4}) ids += pool.seat(position)->kanuid + "/";
    return ids;
  };
  EXPECT_EQ(who(), "6///1//4/") << "four entries count, by their own positions";
  // With the last argument true, players that the list doesn't name keep their seats, while host
  // and honoured guest are replaced in any case: user 6 goes, since the host's record is empty.
  pool.updateGameGuestInfoList(parseJson("[" + person(8, 3) + "]"), {}, parseJson(person(9)), true);
  EXPECT_EQ(who(), "/9//1/8/4/") << "others stay when only seats are told";
  // Moving user 1 from seat 2 to the empty seat 1 must also rewrite the position in the record,
  // which is checked below.
  pool.exchangeGameGuestData(2, 1);
  pool.underSeatByKanuId("4");
  EXPECT_EQ(who(), "/9/1//8//");
  EXPECT_EQ(pool.seat(1)->position, 1);
  EXPECT_FALSE(pool.checkSeatIsFull(0));

  // Seat ids of the service run from 1 to 6: 1 is the host, 2 the honoured guest, and 3 to 6 are
  // players 1 to 4. Ids outside that range give position 0, no seat at all, and have no way back
  // to check.
  for (const auto& [seat, position] : {std::pair{1, Host}, {2, Guest}, {3, 1}, {6, 4}, {0, 0}, {7, 0}, {-1, 0}}) {
    pool.setBigShowPosition(seat);
    EXPECT_EQ(pool.bigShowPosition, position) << seat;
    EXPECT_EQ(position ? Pool::seatIdOf(position) : seat, seat);
  }
}

TEST_F(FourAudio, answersATapOnAFreeSeatByWhoTaps) {
  const struct {
    const char* who;
    int host, guest, ownSeat;
    const char* label;
    const char* toast;
    std::vector<std::string> page;
    int applications, changes;
  } cases[] = {
      {"the host", 7, 0, 0, "邀请", "", {"invite"}, 0, 0},
      {"the guest beside him", 2, 7, 0, "", "您当前正在嘉宾位，无法成为游戏嘉宾，请离座后尝试", {}, 0, 0},
      {"somebody without a host", 0, 0, 0, "", "没有主持人时无法申请成为游戏嘉宾", {}, 0, 0},
      {"a player without a host", 0, 0, 2, "换座", "没有主持人时无法换座", {}, 0, 0},
      {"a player", 2, 0, 2, "换座", "", {}, 0, 1},
      {"somebody", 2, 0, 0, "", "", {"remind"}, 1, 0},
  };
  // The order matters: the case that applies comes last, because the checks after the loop read
  // the request and the labels it leaves behind.
  for (const auto& each : cases) {
    SCOPED_TRACE(each.who);
    phone.http.requests.clear();
    seats(each.host, each.guest, each.ownSeat ? std::vector{person(7, each.ownSeat)} : std::vector<std::string>{});
    EXPECT_TRUE(phone.shows(each.label));
    tap(seat(4));
    EXPECT_TRUE(phone.shows(each.toast));
    EXPECT_EQ(take(), each.page);
    EXPECT_EQ(phone.http.count(Apply), each.applications);
    EXPECT_EQ(phone.http.count(Change), each.changes);
    // Longer than SeatPause, so that the next case's tap isn't taken for a hasty second one.
    phone.advance(2.5);
  }
  EXPECT_EQ(last(Apply)["flag"].num(), 19);
  // One application marks all four free players' seats, not just the tapped one.
  EXPECT_EQ(count("已申请"), 4);
}

TEST_F(FourAudio, isAskedForASeatOnItsPictureAlone) {
  merge(R"({"owner": "7"})");
  seats(0, 0, {});
  // This point lies beside the picture of seat 4, and the next tap hits the host seat's label. The
  // user owns the room, so the tap on the picture at the end proves that the place was wrong and
  // not his rights.
  tap({seat(4).x + 80, seat(4).y + 20});
  phone.tap("主持");
  phone.advance(0.5);
  EXPECT_EQ(phone.http.count(Apply) + phone.http.count(Start), 0);
  EXPECT_THAT(phone.toasts, IsEmpty());
  tap(seat(Host));
  EXPECT_EQ(phone.http.count(Start), 1);
}

TEST_F(FourAudio, letsPlayersChangeEveryThreeSeconds) {
  seats(2, 0, {person(7, 2)});
  phone.advance(0.1);
  tap(seat(4));
  tap(seat(3));
  EXPECT_TRUE(phone.shows("您换座太频繁啦，休息一下再换吧"));
  phone.advance(2);
  tap(seat(3));
  EXPECT_EQ(phone.http.count(Change), 2);
  // The request names seat 2 as the start although a change to 4 was asked before: no news has
  // moved him, and the seat he holds counts, not the one he wished for.
  EXPECT_EQ(last(Change)["from"].text() + last(Change)["to"].text(), "23");
}

// Each present tells all seats anew.
TEST_F(FourAudio, losesNoTapOnItsButtonsToNewsOfTheSeats) {
  seats(2, 0, {});
  Lifetime life;
  // The news arrives half way through a press of 0.2 seconds, between finger down and finger up. A
  // button that was built anew by it would lose the tap.
  phone.page().after(0.1, life, [this] { seats(2, 0, {person(3, 1)}); });
  phone.press(button(1), 0.2);
  EXPECT_EQ(phone.opened.size(), 1u);
}

TEST_F(FourAudio, keepsTheUpperSeatsForThoseWhoLead) {
  seats(0, 0, {});
  tap(seat(Host));
  tap(seat(Guest));
  // The first text ends in a zero-width space, which the comparison counts like any other
  // character.
  EXPECT_THAT(phone.toasts, ElementsAre("您不是房主或管理员，无法成为主持人\u200B", "获得管理员的邀请才能上座"));
  EXPECT_EQ(phone.http.count(Start), 0);
  merge(R"({"manager_lists": ["7"]})");
  tap(seat(Host));
  tap(seat(Guest));
  EXPECT_EQ(last(Start)["flag"].text() + last(Start)["seatid"].text(), "11");
  EXPECT_THAT(take(), ElementsAre("online"));

  seats(2, 3, {person(4, 1)});
  // A tap on a taken seat opens a page for the user there, and the flag passed along tells the
  // kind of seat to leave: 1 for the host, 2 for the honoured guest, 19 for a player in this room.
  // In the video room a player's flag is 20.
  for (const auto& [position, flag] : {std::pair{Host, "1"}, {Guest, "2"}, {1, "19"}}) {
    phone.advance(1);
    tap(seat(position));
    EXPECT_THAT(take(), ElementsAre(testing::EndsWith("leaves " + std::string(flag))));
  }
}

TEST_F(FourAudio, showsWhoShinesAndWhoWearsTheCrown) {
  const std::string givers =
      R"(, "like_value": 12345, "contributeAvatar": ["a1", "a2", "a3", "a4"], "fortune_icon": "rich")";
  // The two halves meet inside the quotes of cusHeaddress: joined directly they leave it empty,
  // and a word put between them becomes its value.
  const std::string crown = R"(, "crownGame": true, "cusHeaddress": ")",
                    frame = R"(", "headFrame": {"show_pic": "wings"})";
  seats(2, 0, {person(3, 1, givers), person(4, 2, crown + frame)});
  // From ten thousand on, likes are shown in units of 万 with one decimal, so 12345 reads 1.2万. Of
  // the four givers only the first three have their faces shown.
  EXPECT_TRUE(phone.shows("1.2万"));
  EXPECT_TRUE(phone.findPicture("a3") && phone.findPicture("rich") && phone.findPicture("wings"));
  EXPECT_FALSE(phone.findPicture("a4"));
  seats(2, 0, {person(4, 2, crown + "four_headdress" + frame)});
  EXPECT_FALSE(phone.findPicture("wings")) << "the crown has a frame of its own";
  // The second pin carries a companion instead of a gift, and his picture isn't shown here.
  mode->refreshSeatStickGiftData(parseJson(R"({"kanuid": "4", "stick_gift": [
      {"stick": 1, "gift_info": {"img": "rocket"}}, {"stick": 2, "companyInfo": {"kanuid": "3", "avatar": "friend"}}]})"));
  phone.turn();
  EXPECT_TRUE(phone.findPicture("rocket"));
  EXPECT_FALSE(phone.findPicture("friend"));
  mode->refreshSeatStickGiftData(
      parseJson(R"({"kanuid": "4", "stick_gift": [{"stick": 2, "gift_info": {"img": "rose"}}]})"));
  phone.turn();
  EXPECT_TRUE(phone.findPicture("rose"));
  EXPECT_FALSE(phone.findPicture("rocket")) << "the news names all that are pinned";
}

TEST_F(FourAudio, hearsQuietVoices) {
  seats(2, 0, {person(3, 1)});
  const auto waves = [this] {
    phone.advance(0.4);
    return count("round 32 alpha");
  };
  // The keys are uids, so 20 is the host and 30 the player. Waves start somewhere above 0.0005 and
  // no later than 0.001, and one audible voice is enough.
  mode->displayVoiceEffect({{20, 0.0005}, {30, 0.0005}});
  EXPECT_EQ(waves(), 0);
  mode->displayVoiceEffect({{20, 0.001}, {30, 0}});
  EXPECT_GT(waves(), 0);
}

TEST_F(FourAudio, leavesTheHonouredGuestAlone) {
  merge(R"({"owner": "7"})");
  seats(2, 3, {person(3, 1), person(4, 2)});
  // The three are the host, user 3 on the honoured guest's seat, and user 4. User 3 is on the
  // players' list as well, and that seat adds no fourth.
  EXPECT_EQ(count(" arrow_down\n"), 3) << "his own seat has the menu, a player's seat that he holds too hasn't";
}

TEST_F(FourAudio, tellsTheQueueWhatIsFree) {
  const std::vector<std::string> four{person(11, 1), person(12, 2), person(13, 3), person(14, 4)};
  seats(2, 0, four);
  EXPECT_FALSE(mode->checkSeatIsFull(0)) << "the honoured guest's seat counts too";
  seats(2, 3, four);
  EXPECT_TRUE(mode->checkSeatIsFull(0));
  phone.advance(0.3);
  EXPECT_TRUE(phone.shows("四人麦: 当前没有空闲的游戏嘉宾位啦"));
  // Six places are told: host, honoured guest and four players. Somebody who has no seat gets a
  // place with level 0, as the last check shows.
  EXPECT_EQ(mode->getAllPositionGiftInfo().size(), 6u);
  EXPECT_EQ(mode->getGameUserPosition("3", 0).width, 50);
  EXPECT_EQ(mode->getGameUserPosition("14", 0).point, seat(4));
  EXPECT_EQ(mode->getGameUserPosition("99", 0).level, 0);
}

// ---- Whoever may manage somebody

TEST_F(FourVideo, offersWhatTheViewerMayDo) {
  const struct {
    const char* viewer;  // what the room says of user 7
    int host;
    int menus;
  } cases[] = {
      {R"("owner": "1", "manager_lists": ["4"])", 2, 0},
      {R"("owner": "1", "manager_lists": ["7", "4"])", 2, 2},
      {R"("owner": "1", "manager_lists": ["4"])", 7, 1},
      {R"("owner": "7", "manager_lists": ["4"])", 2, 3},
  };
  // User 4 is a manager in each case. A manager gets menus for the host and user 3 but not for
  // another manager, a host only for user 3, and the owner for all three seats taken.
  for (const auto& each : cases) {
    SCOPED_TRACE(each.viewer);
    merge("{" + std::string(each.viewer) + "}");
    seats(each.host, 0, {person(3, 1, R"(, "mic_status": 3)"), person(4, 2)});
    EXPECT_EQ(count(" more\n"), each.menus);
  }
  const auto openMenu = [this](int position) {
    phone.advance(0.5);
    // The menu button lies 41 to the left of the seat's middle and 42 above it, so for player 1
    // the tap goes to {264.5, 51.5}.
    phone.tap(seat(position) + Point{-41, -42});
  };
  openMenu(Host);
  EXPECT_FALSE(phone.shows("关麦"));
  phone.tap("离座");
  EXPECT_EQ(last(Down)["remoteid"].text() + "/" + last(Down)["flag"].text(), "2/1");
  openMenu(1);
  EXPECT_GT(phone.find("开麦")->frameInWindow().x, seat(1).x - 41)
      << "beside the button, within the screen on the left";
  phone.tap("开麦");
  EXPECT_EQ(last("v2/wolf/mic/switchManage")["status"].num(), 1);
  openMenu(1);
  phone.tap("关摄像头");
  // The text joins two values, remoteid 3 and status 0, and isn't the uid 30.
  EXPECT_EQ(last("v2/wolf/video/switch")["remoteid"].text() + last("v2/wolf/video/switch")["status"].text(), "30");
  openMenu(1);
  phone.tap("离座");
  EXPECT_EQ(last(Down)["flag"].num(), 20);
}

TEST_F(FourVideo, answersATapOnAFreeSeat) {
  const struct {
    const char* who;
    int host, guest, ownSeat, tapped;
    const char* toast;
    std::vector<std::string> page;
    int applications, starts;
  } cases[] = {
      {"anybody, on the honoured guest's seat", 7, 0, 0, Guest, "", {"online"}, 0, 0},
      {"the host", 7, 0, 0, 3, "", {"invite"}, 0, 0},
      {"somebody without a host", 0, 0, 0, 3, "没有主持人时无法申请成为游戏嘉宾", {}, 0, 0},
      {"the honoured guest", 2, 7, 0, 3, "您当前正在嘉宾位，无法成为游戏嘉宾，请离座后尝试", {}, 0, 0},
      {"a player", 2, 0, 1, 3, "你已经是游戏嘉宾了", {}, 0, 0},
      {"a player who wants to lead", 0, 0, 1, Host, "你已经是游戏嘉宾了", {}, 0, 0},
      {"somebody who wants to lead", 0, 0, 0, Host, "", {}, 0, 1},
      {"somebody", 2, 0, 0, 3, "申请成功，等待主持人操作!", {"remind"}, 1, 0},
  };
  // Two answers differ from the voice room: a player isn't moved to another free seat but told
  // that he has one, and somebody without a seat may start to lead though nothing here makes him
  // owner or manager.
  for (const auto& each : cases) {
    SCOPED_TRACE(each.who);
    phone.http.requests.clear();
    seats(each.host, each.guest, each.ownSeat ? std::vector{person(7, each.ownSeat)} : std::vector<std::string>{});
    phone.advance(0.5);
    // The sync itself may leave words in the record, so they are dropped to leave only what the
    // tap causes.
    take();
    tap(seat(each.tapped));
    EXPECT_TRUE(phone.shows(each.toast));
    EXPECT_EQ(take(), each.page);
    EXPECT_EQ(phone.http.count(Apply), each.applications);
    EXPECT_EQ(phone.http.count(Start), each.starts);
    phone.advance(3);
  }
  EXPECT_TRUE(phone.shows("已申请"));
}

// ---- Cameras

TEST_F(FourVideo, showsCamerasThatAreOn) {
  const std::string on = R"(, "video_status": 1)";
  seats(2, 0, {person(3, 1, on), person(4, 2)});
  EXPECT_THAT(take(), ElementsAre("show 30"));
  phone.advance(0.5);
  EXPECT_THAT(take(), ElementsAre("show 30")) << "again on the seat's last size";

  // User 4 was synced without an open camera, yet the channel's stream shows him. The uid 99
  // belongs to nobody here, so its news leaves no trace.
  mode->onVideoChannelAdded(40);
  mode->refreshUserVideoStatus("2", OpenVideo, false);
  mode->onVideoMute(true, 30);
  mode->onVideoMute(false, 99);
  EXPECT_THAT(take(), ElementsAre("show 40", "show 20", "hide 30"));
  // The sync calls user 3's camera open, but the channel has muted it, so it stays hidden; user 4
  // stays visible because the channel brought his stream. The host's camera was opened by a
  // message of the room alone, and there the sync wins.
  seats(2, 0, {person(3, 1, on), person(4, 2)});
  phone.advance(0.5);
  EXPECT_THAT(take(), ElementsAre("hide 20", "show 40")) << "the channel's word counts more than a sync";

  // A move to another seat shows the same stream again, since the picture must follow to the new
  // seat's view.
  mode->changeSeatInfo("4", 2, 3);
  mode->onVideoChannelAdded(20);
  EXPECT_THAT(take(), ElementsAre("show 40", "show 20"));
  mode->refreshUserSeatStatus("4", false, 20, -1, {});
  mode->refreshHostInfoData({});
  EXPECT_THAT(take(), ElementsAre("hide 40", "hide 20"));
  mode->onVideoMute(false, 30);
  mode->onLeaveChannel(30);
  mode->onVideoChannelAdded(30);
  take();
  end();
  EXPECT_THAT(take(), ElementsAre("hide 30"));
}

TEST_F(FourVideo, sendsWhatTheOwnSeatNeeds) {
  bool isOpen = false;
  store.media.cameraOpen = [&isOpen] { return isOpen; };
  const auto sent = [this] {
    phone.advance(0.5);
    std::vector<std::string> all = take();
    // User 3's picture is shown again whenever seats are laid out, which would only blur what is
    // asked for the own camera.
    std::erase_if(all, [](const std::string& each) { return each.starts_with("show 30"); });
    return all;
  };
  const std::vector<std::string> guests{person(3, 1, R"(, "video_status": 1)"), person(7, 2, R"(, "video_status": 1)")};
  seats(2, 0, guests);
  sent();
  isOpen = true;
  mode->refreshUserVideoStatus("7", OpenVideo, false);
  // The size sent is twice the seat's width of 118, hence 236 each way.
  EXPECT_THAT(sent(), ElementsAre("send 236x236 400000", "show 70"));
  // Seat id 3 is player 1, somebody else, so the own seat stays small and the size sent is the
  // same.
  mode->syncBigShowModeStatus(3, false);
  EXPECT_THAT(sent(), ElementsAre("send 236x236 400000", "show 70"));
  mode->onVideoChannelAdded(30);
  EXPECT_THAT(sent(), IsEmpty()) << "the large picture of somebody else changes nothing here";
  merge(R"({"bigBitRate": 900})");
  // Seat id 4 is player 2, the own seat. It grows to 236, so 472 is sent, and bigBitRate counts in
  // thousands: 900 becomes 900000.
  mode->syncBigShowModeStatus(4, false);
  EXPECT_THAT(sent(), ElementsAre("send 472x472 900000", "show 70"));
}

TEST_F(FourVideo, makesOneSeatLarge) {
  // B is two small sides and T one and a half, so both arrangements fill the same square of 354:
  // three columns of S, and either two rows of T or B above S.
  constexpr double S = 118, B = 236, T = 177;
  const struct {
    int seat;
    std::vector<Rect> frames;  // of the host, the honoured guest, and 1 to 4
  } cases[] = {
      {1, {{S, 0, B, B}, {0, 0, S, S}, {0, S, S, S}, {0, B, S, S}, {S, B, S, S}, {B, B, S, S}}},
      {6, {{0, 0, S, S}, {0, S, S, S}, {0, B, S, S}, {S, B, S, S}, {B, B, S, S}, {S, 0, B, B}}},
      {2, {{0, 0, S, S}, {S, 0, B, B}, {0, S, S, S}, {0, B, S, S}, {S, B, S, S}, {B, B, S, S}}},
      {0, {{0, 0, S, T}, {S, 0, S, T}, {B, 0, S, T}, {0, T, S, T}, {S, T, S, T}, {B, T, S, T}}},
  };
  seats(2, 3, {person(11, 1), person(12, 2), person(13, 3), person(14, 4)});
  for (const auto& each : cases) {
    SCOPED_TRACE(each.seat);
    mode->syncBigShowModeStatus(each.seat, false);
    phone.advance(0.5);
    for (std::size_t i = 0; i < 6; ++i) {
      const SeatPoint place = mode->getGameUserPosition(std::vector{"2", "3", "11", "12", "13", "14"}[i], 0);
      // The frames count from the corner of the seats' area, which lies at {10.5, 5}. A large seat
      // has its middle at {236, 118} there and is told as {246.5, 123}.
      EXPECT_EQ(place.point, each.frames[i].center() + (Point{10.5, 5})) << i;
      EXPECT_EQ(place.width, each.frames[i].width);
    }
  }
}

TEST_F(FourVideo, letsOnlyTheHostChooseTheLargeSeat) {
  seats(2, 0, {});
  EXPECT_EQ(count("video_enlarge"), 0);
  seats(7, 0, {}, R"(, "isBigShow": 5)");
  phone.advance(0.5);
  // Five is the number of the other seats, and only by chance also the id of the large one, which
  // has the button to reduce instead. Seat 0 in the request means that none is to be large.
  EXPECT_EQ(count("video_enlarge"), 5);
  phone.tapPicture("video_reduce");
  EXPECT_EQ(last(Enlarge)["seatid"].text(), "0");
  phone.tapPicture("video_enlarge");
  EXPECT_EQ(last(Enlarge)["seatid"].text(), "6") << "the last of the others";
}

TEST_F(FourVideo, pointsAtSeatsWithoutWords) {
  seats(2, 0, {person(3, 1)});
  mode->playFollowRoomAlertTips("3", "她在这里", true);
  phone.advance(1);
  EXPECT_FALSE(phone.shows("她在这里"));
  EXPECT_TRUE(phone.findPicture("follow_arrow"));
  // Seat id 1 is the host's. When it grows, player 1 moves from the end of the top row to the left
  // column, so an arrow at the old place would point at the wrong seat.
  mode->syncBigShowModeStatus(1, false);
  phone.turn();
  EXPECT_FALSE(phone.findPicture("follow_arrow")) << "his seat grows, and stands elsewhere";
}

// ---- The host's buttons

TEST_F(FourAudio, givesTheHostHisButtons) {
  const auto icons = [this] {
    std::string shown;
    for (const char* icon : {"help", "set", "change", "close", "game"}) {
      if (count(" " + std::string(icon) + "\n")) shown += std::string(icon) + " ";
    }
    return shown;
  };
  // An empty choice means that the tap before has already brought up the question.
  const auto confirm = [this](std::string_view choice, std::string_view question) {
    if (!choice.empty()) phone.tap(choice);
    EXPECT_TRUE(phone.shows(question));
    phone.tap("确认");
    phone.advance(0.1);
  };
  merge(R"({"owner": "7"})");
  seats(2, 0, {});
  EXPECT_EQ(icons(), "help ") << "also for the owner";
  phone.tap(button(1));
  EXPECT_THAT(phone.opened,
              ElementsAre(AllOf(HasSubstr("goto_show_web_panel"), HasSubstr("pageId=wolf_room_mode_four"))));

  merge(R"({"host_info": )" + person(7) + "}");
  mode->refreshHostInfoData(store.getRoomInfo()["host_info"]);
  phone.turn();
  EXPECT_EQ(icons(), "help set change game ");
  phone.tap(button(4));
  confirm("抢皇冠", "开启抢皇冠");
  EXPECT_EQ(last("v3/wolf/plugin/start")["code"].text(), "1");
  mode->syncPluginGameCode(1);
  // The code -1 doesn't end game 1: the button to close stays, and being put before the last one
  // it is now the fourth, where the games were.
  mode->syncPluginGameCode(-1);
  phone.turn();
  EXPECT_EQ(icons(), "help set change close game ");
  phone.tap(button(4));
  mode->syncPluginGameCode(2);
  phone.turn();
  EXPECT_FALSE(phone.shows("关闭玩法")) << "another game is not the one that he wanted to end";
  mode->syncPluginGameCode(1);
  phone.advance(1);
  phone.tap(button(4));
  confirm("", "关闭玩法");
  EXPECT_EQ(last("v3/wolf/plugin/end")["code"].text(), "1");
  phone.tap(button(3));
  confirm("视频房", "是否确认切换?");
  EXPECT_EQ(last("v2/wolf/setting/updateModel")["model"].text(), "19");

  phone.tap(button(2));
  EXPECT_FALSE(phone.shows("全关摄像头"));
  phone.tap({300, 700});
  phone.tap(button(2));
  EXPECT_FALSE(phone.shows("全关麦")) << "it rests";
  phone.advance(0.5);
  phone.tap(button(2));
  phone.tap("全开麦");
  phone.advance(0.3);
  EXPECT_EQ(last("v2/wolf/mic/allControl")["status"].num(), 1);
  EXPECT_TRUE(phone.shows("开麦成功"));
}

// ---- A visit to a room whose owner is the own user

TEST(FourVisit, leadsFromVoicesToCameras) {
  TestHost phone;
  const auto service = service::serve(phone);
  addGameRoomPages(phone.host);
  phone.open("KXWolfMain.vela", parseJson(R"({"roomid": "1118"})"));
  phone.advance(2);
  phone.tap({113.5, 158});  // the host's seat
  phone.advance(1);
  service::Room& room = *service->room("1118");
  service::four_guests::shine(room, room.find("4"), "3", 5200);
  service::four_guests::play(room, 1);
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("5200"));
  phone.tapPicture("change");
  // The place is looked up once, because the first tap may take the menu away and a second search
  // would then find nothing to tap.
  const Point choice = phone.find("视频房")->frameInWindow().center();
  phone.tap(choice), phone.tap(choice);
  phone.advance(0.5);
  phone.tap("确认");  // the hasty second tap hasn't
  phone.advance(2);
  EXPECT_TRUE(phone.shows("主持人") && phone.shows("1号") && phone.shows("5200"));
  room.switchCameras({"3"}, service::MediaOpen);
  phone.advance(0.5);
  // The local service gives user 3 the uid 13; the rule of person() holds only for the fixture's
  // records.
  EXPECT_EQ(phone.lastCall("media.showVideo")["uid"].num(), 13);
  phone.tapPicture("video_enlarge");
  phone.advance(1);
  EXPECT_TRUE(phone.findPicture("video_reduce"));
  EXPECT_THAT(phone.errors, IsEmpty());
}

// He leads the video room 1119, and his microphone and camera are open.
struct FourHost : testing::Test {
  FourHost() {
    addGameRoomPages(phone.host);
    phone.open("KXWolfMain.vela", parseJson(R"({"roomid": "1119"})"));
    phone.advance(2);
    phone.tap("主持位");
    phone.advance(1);
    phone.tap({302, 788});  // the microphone in the dock
    phone.advance(0.5);
    phone.tapPicture("camera_off");
    phone.advance(4);
  }
  // Reads the latest mute call for the stream, 0 for the microphone and 1 for the camera. A stream
  // that was never switched counts as closed.
  bool isOpen(int stream) const {
    const auto switches = [stream](const auto& call) {
      return call.name == "media.muteLocal" && call.arguments["stream"].num() == stream;
    };
    const auto last = std::find_if(phone.calls.rbegin(), phone.calls.rend(), switches);
    return last != phone.calls.rend() && !last->arguments["mute"].flag();
  }
  void tapAndWait(Point at) { phone.tap(at), phone.advance(1); }
  Point pictureAt(std::string_view name) const { return phone.findPicture(name)->frameInWindow().center(); }
  void chooseForAll(std::string_view item) {
    const Point next = pictureAt("change");
    // The button for settings stands one step of 42 before the one to change the mode, so it is
    // found from there. The picture must be on the screen, for its result is used unchecked.
    tapAndWait({next.x - 42, next.y});
    phone.tap(item);
    phone.advance(1);
  }
  TestHost phone;
  // Members are set up in this order and before the constructor's body, so the service already
  // answers when the page opens.
  const std::shared_ptr<service::GameService> service = service::serve(phone);
};

TEST_F(FourHost, putsTheOwnCameraOnTheOwnSeat) {
  EXPECT_EQ(phone.lastCall("media.showVideo")["uid"].num(), 10001);
  service->room("1119")->switchCameras({"10001"}, service::MediaLocked);
  phone.advance(0.5);
  EXPECT_EQ(phone.lastCall("media.hideVideo")["uid"].num(), 10001);
  EXPECT_THAT(phone.errors, IsEmpty());
}

TEST_F(FourHost, closesAllAndOpensHisOwnAgain) {
  phone.http.delay = 0.1;  // the news come first
  for (const auto& [stream, closes, icon] : {std::tuple{0, "全关麦", "mic_off"}, {1, "全关摄像头", "camera_off"}}) {
    ASSERT_TRUE(isOpen(stream));
    // Closing all must shut the own camera without a request of its own for it, so the count may
    // not rise.
    const int asked = phone.http.count("v2/wolf/video/switch");
    chooseForAll(closes);
    EXPECT_FALSE(isOpen(stream)) << closes;
    EXPECT_EQ(phone.http.count("v2/wolf/video/switch"), asked) << closes;
    tapAndWait({302, 788});  // the menu of both
    tapAndWait(pictureAt(icon));
    phone.advance(3);  // a camera opens after a countdown
    EXPECT_TRUE(isOpen(stream)) << closes;
  }
  // Opening his own again leaves the other guests closed: user 3 is still locked for both.
  for (const char* const status : {"mic_status", "video_status"})
    EXPECT_EQ(service->room("1119")->seats().find("3")[status].whole(), service::MediaLocked);
}

// His requests go through, also while the line for the room's news is broken.
TEST_F(FourHost, isNotSeenWhenHeHasClosedAllCameras) {
  ASSERT_TRUE(isOpen(1));
  phone.sockets.reachable = false;
  // Without the socket no news can tell him that all cameras are closed, so the answer to his own
  // request has to do it. The news after reconnecting must not open his camera either.
  phone.sockets.breakOff();
  chooseForAll("全关摄像头");
  EXPECT_FALSE(isOpen(1));
  phone.sockets.reachable = true;
  phone.advance(6);
  EXPECT_FALSE(isOpen(1));
}

TEST_F(FourHost, isSeenWhenHeHasOpenedHisOwnCameraBeforeTheAnswer) {
  // The news closes his camera long before the answer comes. He opens it again in between, and the
  // late answer to the older request must not shut it.
  phone.http.delay = 8;
  chooseForAll("全关摄像头");
  ASSERT_FALSE(isOpen(1));
  tapAndWait({302, 788});  // the menu of both
  tapAndWait(pictureAt("camera_off"));
  phone.advance(10);
  EXPECT_TRUE(isOpen(1));
}

}  // namespace
}  // namespace kx::room
