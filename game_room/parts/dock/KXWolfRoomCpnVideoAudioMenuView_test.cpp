/*
 * Drives the menu through the room's events and a simulated phone, then checks what the dock is
 * told, which requests go out and whether the sound engine is open. The fixture plays a mode whose
 * seat and video flag each test sets by hand; refresh() announces such a change, and press()
 * stands for the dock's button. Several tests delay the server's answers, to see that a late one
 * doesn't override what the user or others have done since.
 */
#include "game_room/parts/dock/KXWolfRoomCpnVideoAudioMenuView.h"

#include <gtest/gtest.h>

#include "foundation/events/EventBus.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/media/TalkRoom.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/MediaSettings.h"
#include "game_room/core/state/RoomRoles.h"
#include "platform/services/HostPermissions.h"
#include "platform/services/HostWolfBridge.h"

namespace kx::room {
namespace {

constexpr std::string_view Mic = "v2/wolf/mic/switchManage", Camera = "v2/wolf/video/switch",
                           SmallMic = "v2/wolf/cabin/voiceSwitch",
                           CameraReport = "v3/wolf/userOption/reportUserCameraStatus";

// Seats nobody but user "7". In the seat's mic, 1 is open, 2 is closed and 3 is muted by others; a
// video of 3 locks the camera. The mode's own video must be 1 for the panel to appear.
struct Game : RunningMode {
  int getGameMediaType() const override { return video; }
  SeatStatus getInSeatStatus(const UserId& kanuid) const override { return kanuid == "7" ? seat : SeatStatus{}; }
  SeatStatus seat;
  int video = 0;
};

struct OwnMediaTest : testing::Test, TalkRoom {
  OwnMediaTest() {
    room.layers().initContainer();
    room.running.mode = &game;
    sound.joinChannel({.channelId = "100", .channelKey = "key 1", .appId = "app", .uid = 11});
    phone.turn();
    room.events().on<RefreshBottomMicStatus>(life, [this](const auto& mic) { button = mic.shown ? mic.icon : "none"; });
    room.events().on<RefreshBottomInteractionEmojiEntrance>(life, [this](const auto& own) { seated = own.seated; });
  }
  // The game is a member here and dies before the room, which comes from a base, so the room must
  // let go of its pointer first.
  ~OwnMediaTest() override { room.running.mode = nullptr; }

  // The first wait outlasts the time in which audioClickHandle() ignores a tap after a change by
  // others. The second lets the tap's effects arrive. One press thus takes 0.9 seconds.
  void press() {
    phone.advance(0.5);  // he has seen what the button shows
    room.events().post(ShowAudioAndVideoMenu{{285, 769}});
    phone.advance(0.4);
  }
  void refresh() {
    room.events().post(RefreshMicStatus{});
    phone.turn();
  }
  std::string status(std::string_view path) const { return phone.http.last(path).params["status"].text(); }

  Game game;
  KXWolfRoomVideoLivePreviewUtils::Preview preview;
  // Keeps the callbacks instead of showing a preview, so that a test can call open, cancel and
  // countEnd itself.
  KXWolfRoomCpnVideoAudioMenuView menu{room, [this](const LifeSign&, auto asked) { preview = std::move(asked); }};
  std::string button;
  bool seated = false;
  Lifetime life;
};

TEST_F(OwnMediaTest, tellsTheDockWhereTheUserSits) {
  struct Case {
    const char* name;
    const char* info;
    SeatStatus seat;
    const char* button;
    bool seated;
  };
  // The host has no seat from the mode; his comes from host_info. The last case sits with an open
  // microphone and still gets "none", because its mode hides the button.
  for (const auto& [name, info, seat, shown, sits] :
       {Case{"a listener", R"({"model_type": 15})", {}, "none", false},
        {"a player", "{}", {1, 1, 0}, "mic_on", true},
        {"a player whom somebody has muted", "{}", {1, 3, 0}, "mic_muted", true},
        {"the host", R"({"host_info": {"kanuid": 7, "mic_status": 2}})", {}, "mic_off", true},
        {"a werewolf, whose game opens microphones",
         R"({"model_type": 101, "host_info": {}})",
         {1, 1, 0},
         "none",
         true}}) {
    room.store().setRoomInfo(parseJson(info));
    game.seat = seat;
    refresh();
    EXPECT_EQ(button, shown) << name;
    EXPECT_EQ(seated, sits) << name;
    EXPECT_EQ(phone.lastCall("wolf.setInSeat")["seated"].flag(), sits) << name;
  }
}

TEST_F(OwnMediaTest, switchesTheMicrophoneAtOnceWithoutVideo) {
  press();
  game.seat = {1, 3, 0};
  press();
  EXPECT_EQ(phone.http.count(Mic), 0) << "not seated, then muted by somebody else";

  // The seat is closed and so is the own microphone, so the tap asks for "1"; the next one asks
  // for "0".
  game.seat = {1, 2, 0};
  press();
  EXPECT_EQ(status(Mic), "1");
  EXPECT_EQ(phone.http.last(Mic).params["remoteid"].text(), "0");
  EXPECT_TRUE(sound.getRtcMicStatus());
  game.seat.mic = 1;
  press();
  EXPECT_EQ(status(Mic), "0");
  EXPECT_FALSE(sound.getRtcMicStatus());

  // The refusal comes after the tap has asked to open, and must leave the microphone closed.
  phone.http.on(Mic, parseJson(R"({"ec": 5, "em": "不行"})"));
  game.seat.mic = 2;
  press();
  EXPECT_FALSE(sound.getRtcMicStatus()) << "nobody hears whom the server has refused";

  // With a parent room set, the same tap goes out by the small room's path.
  room.store().setParentRoomId("55");
  press();
  EXPECT_EQ(phone.http.last(SmallMic).params["parent_roomid"].text(), "55");
}

// The seat still says "open" until the server's news has come.
TEST_F(OwnMediaTest, showsAMicrophoneAsItsUserHasLeftIt) {
  game.seat = {1, 1, 0};
  refresh();
  EXPECT_EQ(button, "mic_on");
  // The seat stays at 1 through the whole test, so the pictures can follow nothing but the user's
  // own taps.
  press();
  refresh();
  EXPECT_EQ(button, "mic_off");
  EXPECT_FALSE(sound.getRtcMicStatus());
  press();
  EXPECT_EQ(button, "mic_on");
}

// The news of the first tap arrive after the second tap.
TEST_F(OwnMediaTest, isHeardAfterTwoTapsOnASlowLine) {
  game.seat = {1, 1, 0};
  refresh();
  // The first request leaves at about 0.5 seconds and the second at 1.4, so neither answer is back
  // when the second press ends at 1.8. The news below come in before both.
  phone.http.delay = 2;
  press();
  press();
  EXPECT_TRUE(sound.getRtcMicStatus());
  for (const int news : {2, 1}) {
    game.seat.mic = news;
    refresh();
  }
  phone.advance(2);
  EXPECT_TRUE(sound.getRtcMicStatus());

  press();
  press();
  // The same two taps, but now a mute by others follows them, and it outweighs what the user
  // wanted last.
  game.seat.mic = 3;
  refresh();
  phone.advance(2);
  EXPECT_FALSE(sound.getRtcMicStatus()) << "others have closed it since";
}

// The server may agree to a tap after its user has changed his mind, or has refused the permission.
TEST_F(OwnMediaTest, staysClosedWhenTheServerAgreesTooLate) {
  phone.http.delay = 2;
  game.seat = {1, 2, 0};
  press();
  EXPECT_TRUE(sound.getRtcMicStatus());
  game.seat.mic = 1;
  refresh();
  // The answer to the tap is still due, as the request left about 0.4 seconds before the press
  // ended and takes 2. When it comes, it must not open the microphone again.
  sound.own.wantMicrophone(false);  // by the menu of his seat
  phone.advance(2);
  EXPECT_FALSE(sound.getRtcMicStatus());

  int questions = 0;
  // From here the permission is missing and the question is answered with no, at once. One tap may
  // ask only once.
  phone.host.permissions.held = [](Permission) { return false; };
  phone.host.permissions.ask = [&](Permission, const LifeSign&, auto answered) { ++questions, answered(false); };
  press();
  phone.advance(2);
  EXPECT_FALSE(sound.getRtcMicStatus());
  EXPECT_EQ(questions, 1);
}

TEST_F(OwnMediaTest, letsAHostCloseWhatHisLateAnswerWouldOpen) {
  phone.http.delay = 2;
  room.store().setRoomInfo(parseJson(R"({"host_info": {"kanuid": 7, "mic_status": 2}})"));
  refresh();
  press();
  // The host's status runs from 2 to 1 and back to 2 while the answer to his tap is under way, so
  // the late answer meets a microphone that he has closed meanwhile.
  room.store().roles.setHostInfoMicStatus(1);
  refresh();
  sound.own.wantMicrophone(false);
  room.store().roles.setHostInfoMicStatus(2);
  refresh();
  phone.advance(3);
  EXPECT_FALSE(sound.getRtcMicStatus());
}

TEST_F(OwnMediaTest, offersBothToThosePlayingWithVideo) {
  game.video = 1;
  game.seat = {1, 2, 2};
  press();
  ASSERT_TRUE(phone.findPicture("camera_off"));
  // Closes the panel that the first press opened, and neither press touches the microphone.
  press();
  EXPECT_FALSE(phone.findPicture("camera_off"));
  EXPECT_EQ(phone.http.count(Mic), 0);

  press();
  phone.unfold({800, 1000});
  EXPECT_FALSE(phone.findPicture("camera_off")) << "its button has moved";

  press();
  phone.tapPicture("camera_off");
  EXPECT_FALSE(phone.findPicture("camera_off"));
  preview.open();
  EXPECT_TRUE(game.media.isOpenShowPrev);
  preview.cancel();
  EXPECT_FALSE(game.media.isOpenShowPrev);
  EXPECT_EQ(phone.http.count(Camera), 0);
  preview.countEnd();
  // Two values joined: the switch request and the camera report must both say "1". Further down
  // "00" means that both say off.
  EXPECT_EQ(status(Camera) + phone.http.last(CameraReport).params["mediaStatus"].text(), "11");
  EXPECT_TRUE(sound.getRtcVideoStatus());

  press();
  phone.tapPicture("camera_on");  // though the server's news haven't come
  EXPECT_EQ(status(Camera) + phone.http.last(CameraReport).params["mediaStatus"].text(), "00");
  EXPECT_FALSE(sound.getRtcVideoStatus());

  // A locked camera makes videoState() empty, so videoClickHandle() returns before it closes the
  // panel. The count stays at 2, one request for opening and one for closing.
  game.seat.video = 3;
  press();
  phone.tapPicture("camera_off");
  EXPECT_TRUE(phone.findPicture("camera_off")) << "a locked camera does nothing";
  EXPECT_EQ(phone.http.count(Camera), 2);
  game.seat = {};
  refresh();
  EXPECT_FALSE(phone.findPicture("camera_off")) << "the panel goes with the seat";
}

TEST_F(OwnMediaTest, closesACameraThatTheServerRefuses) {
  game.video = 1;
  game.seat = {1, 2, 2};
  phone.http.on(Camera, parseJson(R"({"ec": 5, "em": "不行"})"));
  press();
  phone.tapPicture("camera_off");
  // The refusal arrives after the preview has ended, so the camera must be shut again and reported
  // as "0".
  preview.countEnd();
  phone.turn();
  EXPECT_FALSE(sound.getRtcVideoStatus());
  EXPECT_EQ(phone.http.last(CameraReport).params["mediaStatus"].text(), "0");
}

}  // namespace
}  // namespace kx::room
