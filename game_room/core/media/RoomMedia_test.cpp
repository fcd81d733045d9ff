/*
 * Runs RoomMedia with the sound manager on a simulated phone, whose clock moves only when a test
 * calls turn or advance. A test fires engine events by hand and then looks at the calls the engine
 * got, the toasts, the server requests and what the fake game and page have recorded. Since asked
 * returns what came since it was last called, many tests call it once just to discard earlier
 * calls. The time steps are chosen around the 0.5 s before a retry and the shorter delays of a
 * pause and of closing the room.
 */
#include "game_room/core/media/RoomMedia.h"

#include <gtest/gtest.h>

#include "game_room/core/PageState.h"
#include "game_room/core/RoomActions.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/media/TalkRoom.h"
#include "game_room/core/state/MediaSettings.h"
#include "platform/services/HostPackageManager.h"

namespace kx::room {
namespace {

// A game that records what it is told. Only user "7", the own user of TalkRoom, has the seat a
// test sets; others get an empty one.
struct Game : RunningMode {
  SeatStatus getInSeatStatus(const UserId& kanuid) const override { return kanuid == "7" ? seat : SeatStatus{}; }
  void displayVoiceEffect(const std::map<std::int64_t, double>& volumes) override { heard = volumes; }
  void gameToJoinChannelSuccess() override { ++joins; }

  SeatStatus seat;
  std::map<std::int64_t, double> heard;
  int joins = 0;
};

// Keeps the quit type and leave reason of the last closeRoom as two numbers, with 0 for a missing
// reason; the other actions do nothing.
struct Page : RoomActions {
  std::vector<int> closed;
  void closeRoom(const Closing& closing) override { closed = {closing.quitType, closing.leaveReason.value_or(0)}; }
  bool switchGameMode(GameType, ModeSwitch) override { return false; }
  void syncGameData(const RoomSync&) override {}
  void setupRtcData(const Value&) override {}
  void refreshRankBubble() override {}
  void familyBattleBeginBubble(std::string_view) override {}
  void updateShowRoomInfo() override {}
  void showRoomInfo(const Value&, const Value&) override {}
  void showShareManager(std::string_view, std::string_view, std::string_view) override {}
  std::string willChangeGameAlertData() override { return ""; }
};

// The room under test with its fake game and page. The base builds room and sound first, so media
// can take references to them.
struct Media : TalkRoom {
  explicit Media(Os os = Os::Android) : TalkRoom(os) {
    room.running.mode = &game;
    room.running.page = &page;
  }
  // The game is destroyed before the room in the base, so the room's pointer to it has to go
  // first.
  ~Media() { room.running.mode = nullptr; }
  void setUp() { media.setupRtcData(room.store().getRoomInfo()); }
  void join() {
    setUp();
    phone.turn();
    // Discards the calls of this join, so that a later asked shows only what followed.
    asked();
  }
  // Reaches RoomMedia::failed by way of the sound manager, as an engine's error does.
  void error() { phone.engine().onError.fire(3, 0, "lost"); }

  Page page;
  PageState state;
  Game game;
  RoomMedia media{room, sound, state};
};

// Role 1 speaks and role 2 listens. The silent guest shows that the role follows the place, not
// the microphone: he joins with role 1 while his microphone stays closed.
TEST(RoomMedia, joinsAsWhoTheUserIs) {
  struct Case {
    const char* name;
    const char* info;
    SeatStatus seat;
    int role;
    bool micOpen;
  };
  for (const auto& [name, info, seat, role, micOpen] :
       {Case{"a visitor", "{}", {}, 2, false},
        {"the host", R"({"host_info": {"kanuid": 7, "mic_status": 1}})", {}, 1, true},
        {"a silent guest", R"({"guest_info": {"kanuid": 7, "mic_status": 2}})", {}, 1, false},
        {"a player", "{}", {1, 1, 0}, 1, true}}) {
    SCOPED_TRACE(name);
    Media room;
    room.room.store().setRoomInfo(parseJson(info));
    room.game.seat = seat;
    room.setUp();
    // Checked before the engine has answered, since the join itself must carry the role, and again
    // after the turn, since the answer must not change it.
    EXPECT_EQ(room.phone.engine().settings.role, role);
    room.phone.turn();
    EXPECT_EQ(room.phone.engine().settings.role, role);
    EXPECT_EQ(room.sound.getRtcMicStatus(), micOpen);
    EXPECT_EQ(room.game.joins, 1);
  }
}

TEST(RoomMedia, tellsTheServerThatAJoinClosedTheCamera) {
  Media room;
  // Seat, microphone and camera are all 1, so the join finds a camera marked open and has to
  // report status 0.
  room.game.seat = {1, 1, 1};
  room.join();
  EXPECT_EQ(room.phone.http.last("v2/wolf/video/switch").params["status"].text("none"), "0");
}

TEST(RoomMedia, staysSilentWhenAskedTo) {
  Media room;
  // Set before the join, as joined reads it when the engine answers.
  room.state.muteAudio = true;
  room.setUp();
  room.phone.turn();
  EXPECT_EQ(room.phone.lastCall("media.muteAllRemote")["mute"], Value(true));
  room.phone.advance(0.5);
  EXPECT_TRUE(room.phone.shows("游戏已静音, 按音量键+即可听到对方声音"));
}

// The first error starts the 0.5 s wait; the second finds the try used up and shows the toast. At
// 0.75 s exactly one more join has been asked for.
TEST(RoomMedia, triesOnceMoreAfterAnError) {
  Media room;
  room.join();
  room.error();
  room.error();  // before the next join: there is no second try
  room.phone.advance(0.55);
  EXPECT_TRUE(room.phone.shows("音视频服务接入失败，请退出重试"));
  room.phone.advance(0.2);
  EXPECT_EQ(room.asked("join"), R"({"channel":"100","uid":11,"role":2,"vendor":1,"video":true} )");

  // The success has reset the count, so this error leads to another join within the 5 s.
  room.error();  // the join has succeeded
  room.phone.advance(5);
  EXPECT_NE(room.asked("join"), "");
  // With no join to answer, no success can reset the count, and the second error below takes the
  // branch of the toast.
  room.phone.engine().join = nullptr;
  room.error();
  room.error();
  room.phone.advance(0.5);
  EXPECT_FALSE(room.phone.shows("音视频服务接入失败，请退出重试"));  // said once
}

// The engine refuses the old key, and the line is slow.
TEST(RoomMedia, comesBackWithANewKey) {
  struct Case {
    const char* name;
    void (*meanwhile)(Media&);
    bool returns;
    bool hadError = false;
  };
  for (const auto& [name, meanwhile, returns, hadError] :
       {Case{"waits", [](Media&) {}, true},
        Case{"hears of errors", [](Media& room) { room.error(), room.error(); }, true},
        Case{"takes a call", [](Media& room) { room.media.pauseMediaBusiness(); }, false},
        Case{"has ended a call", [](Media& room) { room.media.pauseMediaBusiness(), room.media.resumeMediaBusiness(); },
             true},
        Case{"leaves", [](Media& room) { room.state.hadDestroy = true; }, false},
        Case{"has tried again before", [](Media&) {}, true, true}}) {
    SCOPED_TRACE(name);
    Media room;
    room.phone.http.on("v2/wolf/user/channelkey", parseJson(R"({"ec": 0, "data": {"channelkey": "key 2"}})"));
    // The new key takes 2 s, so what happens 1 s after the request falls into the wait for it.
    room.phone.http.delay = 2;
    room.join();
    HostMediaEngine& engine = room.phone.engine();
    // The old key is answered with another call for a key; the copy of the former join, taken
    // before it is replaced, runs once "key 2" is set.
    engine.join = [&engine, join = engine.join](bool video) {
      if (engine.settings.channelKey == "key 2") return join(video);
      engine.onKeyNeeded.fire();
    };
    // Uses up the retry of failed first, to show that coming back with a new key does not depend
    // on it.
    if (hadError) room.error();
    // The own user 11 drops out of the channel, and the engine asks for a key.
    engine.onLeft.fire(11, 0);
    engine.onKeyNeeded.fire();
    room.phone.advance(1);
    meanwhile(room);
    // Four seconds in steps of 0.5, well past the late answer. Looking at each step catches a
    // toast that would be gone by the end. Two errors would show it if they reached failed, so the
    // case that hears of errors proves that they don't during the wait.
    for (int half = 0; half < 8; ++half) {
      room.phone.advance(0.5);
      EXPECT_FALSE(room.phone.shows("音视频服务接入失败，请退出重试"));
    }
    // Only the call still going on and the page that has left keep the user out.
    EXPECT_EQ(room.sound.isJoined(), returns);
  }
}

// In a small room the closed camera is reported to the cabin's address with the parent's id.
// Unlike the toast of other rooms, which is said once, this one has to come back for each further
// error.
TEST(RoomMedia, speaksForASmallRoomThroughItsParent) {
  Media room;
  room.room.store().setParentRoomId("99");
  room.game.seat = {1, 1, 1};
  room.join();
  EXPECT_EQ(room.phone.http.last("v2/wolf/cabin/videoSwitch").params["parent_roomid"].text(), "99");
  room.phone.engine().join = nullptr;
  // Uses up the one retry, so that the errors in the loop go straight to the toast.
  room.error();
  for (int again = 0; again < 2; ++again) {
    room.error();
    room.phone.advance(0.5);
    EXPECT_TRUE(room.phone.shows("音频服务接入失败，请退出重试"));
    // Lets the first toast disappear, so that the second round can't be satisfied by it.
    room.phone.advance(3);
  }
}

// The flag is set after the error but before the 0.5 s are over, so the check made when the timer
// fires has to stop the retry. Either flag is enough.
TEST(RoomMedia, doesNotTryAgainOnceThePageHasLeft) {
  for (bool PageState::*left : {&PageState::leaveChannel, &PageState::hadDestroy}) {
    Media room;
    room.join();
    room.error();
    room.state.*left = true;
    room.phone.advance(5);
    EXPECT_EQ(room.asked(), "");
  }
}

// Whatever was under way when the user left, or another business took the microphone: he stays out.
TEST(RoomMedia, neverReturnsByItself) {
  struct Step {
    const char* name;
    void (*act)(Media&);
  };
  // Ways to have a join still pending. The 0.55 s lie just after the retry's timer, when the sound
  // manager has begun to join again but has not finished.
  const Step underWay[] = {
      {"a first join", [](Media& room) { room.setUp(); }},
      {"another try", [](Media& room) { room.join(), room.error(); }},
      {"the second half of another try", [](Media& room) { room.join(), room.error(), room.phone.advance(0.55); }},
      {"a join after a change of the game",
       [](Media& room) {
         room.join();
         room.state.leaveChannel = true;
         room.sound.leaveChannel();
         // Stands for the new game's set-up, which comes a second later and finds the page paused
         // or destroyed.
         room.room.page().after(1, room.room.life(), [&room] { room.setUp(); });
       }},
      {"resources",
       [](Media& room) {
         // Says that the resources are missing and reports them 1 s later under the owner it was
         // given, so a join that is no longer wanted can be cut off in between.
         room.phone.host.packages.checkResources = [&room](const Value&, const LifeSign& owner,
                                                           HostPackageManager::Check check) {
           room.room.page().after(1, owner, [check] { check.done(true); });
           return false;
         };
         room.setUp();
       }},
  };
  // The late resume clears the pause, so there hadDestroy alone has to keep the user out.
  const Step leaves[] = {
      {"a pause", [](Media& room) { room.media.pauseMediaBusiness(); }},
      {"the way out", [](Media& room) { room.state.hadDestroy = true, room.sound.destroy(); }},
      {"the way out with a late resume",
       [](Media& room) { room.state.hadDestroy = true, room.sound.destroy(), room.media.resumeMediaBusiness(); }},
  };
  // Five beginnings with three ways to leave give 15 pairs, each in a fresh room.
  for (const Step& first : underWay) {
    for (const Step& then : leaves) {
      SCOPED_TRACE(std::string(first.name) + ", then " + then.name);
      Media room;
      first.act(room);
      then.act(room);
      // Joins asked for before this point are allowed; those in the next 5 s, longer than the
      // delays above, are not.
      room.asked();
      room.phone.advance(5);
      EXPECT_EQ(room.asked("join"), "");
    }
  }
}

// A pause closes the microphone in the engine but not in the game's seat, so it is open again
// after the resume without the user doing anything.
TEST(RoomMedia, comesBackAfterAPause) {
  Media room(Os::iOS);
  room.game.seat = {1, 1, 0};
  room.join();
  room.media.pauseMediaBusiness();
  // Past the 0.1 s after which the pause sends the game a volume of 0 for user 11.
  room.phone.advance(0.2);
  EXPECT_FALSE(room.sound.getRtcMicStatus());
  EXPECT_EQ(room.game.heard, (std::map<std::int64_t, double>{{11, 0}}));
  room.media.resumeMediaBusiness();
  room.phone.turn();
  EXPECT_TRUE(room.sound.getRtcMicStatus());
  // The pause had set this flag, and without its reset a later error would get no retry.
  EXPECT_FALSE(room.state.leaveChannel);
  // Reported by the resume and on iOS alone, hence the phone chosen above.
  EXPECT_EQ(room.phone.count("wolf.setMediaBusy"), 1);
}

// Who joins again after the page had left wants to be in, also when the engine fails at first.
TEST(RoomMedia, triesAgainWhenTheWayBackFails) {
  // The second way has an error during the pause, which uses up the retry; the join after it has
  // to give a new one.
  const std::pair<const char*, void (*)(Media&)> ways[] = {
      {"after a call", [](Media& room) { room.media.pauseMediaBusiness(), room.media.resumeMediaBusiness(); }},
      {"after a call that has cut the line",
       [](Media& room) { room.media.pauseMediaBusiness(), room.error(), room.media.resumeMediaBusiness(); }},
      {"after a change of the game", [](Media& room) {
         room.state.leaveChannel = true;
         room.sound.leaveChannel();
         room.setUp();
       }}};
  for (const auto& [name, comesBack] : ways) {
    SCOPED_TRACE(name);
    Media room;
    room.join();
    HostMediaEngine& engine = room.phone.engine();
    // The first call finds fails true, sets it to false and fires the error; later calls go
    // through to the real join.
    engine.join = [&engine, join = engine.join, fails = true](bool video) mutable {
      if (!std::exchange(fails, false)) return join(video);
      engine.onError.fire(3, 0, "lost");
    };
    comesBack(room);
    // Enough for the failed join, the 0.5 s and the second join.
    room.phone.advance(2);
    EXPECT_TRUE(room.sound.isJoined());
  }
}

// The resume ends the pause but must not join before the room is entered. Once the status is Init,
// an ordinary setUp gets in, which shows that the pause has left nothing behind.
TEST(RoomMedia, staysOutsideALockedRoomAfterACall) {
  Media room;
  room.room.store().roomStatus = KX_WOLF_ROOM_STATUS::UnInit;
  room.media.pauseMediaBusiness();
  room.media.resumeMediaBusiness();
  room.phone.advance(1);
  EXPECT_EQ(room.asked("join"), "") << "the password is still awaited";
  room.room.store().roomStatus = KX_WOLF_ROOM_STATUS::Init;
  room.setUp();
  room.phone.turn();
  EXPECT_NE(room.asked("join"), "");
}

// The first room is still paused when the error comes, so nothing may follow. The second has
// resumed but not yet joined: a small room's pause does not set leaveChannel, so the error still
// earns a retry.
TEST(RoomMedia, triesAgainInASmallRoomRightAfterAPause) {
  Media room;
  room.room.store().setParentRoomId("99");
  room.join();
  room.media.pauseMediaBusiness();
  room.asked();
  room.error();
  room.phone.advance(5);
  EXPECT_EQ(room.asked("join"), "") << "not during the pause";

  Media other;
  other.room.store().setParentRoomId("99");
  other.join();
  other.media.pauseMediaBusiness();
  // Keeps the join after the resume unanswered, so that joined can't be what allows the retry.
  other.phone.engine().join = nullptr;
  other.media.resumeMediaBusiness();
  other.phone.turn();
  other.asked();
  other.error();
  other.phone.advance(1);
  EXPECT_NE(other.asked(), "");
  // One error spends the retry in silence; a toast would need a second one.
  EXPECT_FALSE(other.phone.shows("音频服务接入失败，请退出重试"));
}

// Keeps the callbacks so that the test can fire them one by one. The fourth name is there because
// this phone can make a live engine.
TEST(RoomMedia, waitsForResources) {
  Media room;
  HostPackageManager::Check check;
  Value names;
  room.phone.host.packages.checkResources = [&](const Value& wanted, const LifeSign&, HostPackageManager::Check given) {
    names = wanted;
    check = std::move(given);
    return false;
  };
  room.setUp();
  EXPECT_EQ(toJson(names), R"(["record_effects_video","quick_chat_video","vela_source","media_effect"])");
  // A failed check alone neither joins nor closes the room.
  check.done(false);
  EXPECT_EQ(room.asked(), "");
  check.closed();
  // The room is closed 0.2 s after closed, with 14 as the quit type and 1014 as the reason.
  room.phone.advance(0.3);
  EXPECT_EQ(room.page.closed, (std::vector{14, 1014}));
  check.done(true);
  EXPECT_NE(room.asked("join"), "");
}

// Reports are sent for the own user as 0, for 12, who is muted, and for 13, who was muted and has
// opened again. Android drops 12, iOS keeps him.
TEST(RoomMedia, showsWhoSpeaks) {
  using Volumes = std::map<std::int64_t, double>;
  struct Case {
    const char* name;
    Os os;
    int maker;
    bool micOpen;
    Volumes seen;
  };
  for (const auto& [name, os, maker, micOpen, seen] :
       {Case{"muted users are left out", Os::Android, 1, true, {{11, 0.3}, {13, 0.7}}},
        {"the own closed microphone says nothing", Os::Android, 1, false, {{11, 0}, {13, 0.7}}},
        {"all stay", Os::iOS, 1, true, {{11, 0.3}, {12, 0.6}, {13, 0.7}}},
        {"the own voice is not measured", Os::iOS, 3, true, {{11, 0.5}, {12, 0.6}, {13, 0.7}}}}) {
    SCOPED_TRACE(name);
    Media room(os);
    room.room.store().setRoomInfo(Value::map({{"server", Value::map({{"server_type", maker}})}}));
    // The seat's second number opens or closes the own microphone, which decides whether 0.3, 0.5
    // or 0 is shown for user 11.
    room.game.seat = {1, micOpen, 0};
    room.join();
    HostMediaEngine& engine = room.phone.engine();
    engine.onRemoteMuted.fire(HostMediaEngine::Stream::Audio, true, 12);
    engine.onRemoteMuted.fire(HostMediaEngine::Stream::Audio, true, 13);
    engine.onRemoteMuted.fire(HostMediaEngine::Stream::Audio, false, 13);
    const std::vector<HostMediaEngine::Speaking> speaking{{0, 0.3}, {12, 0.6}, {13, 0.7}};
    engine.onVolumes.fire(speaking);
    EXPECT_EQ(room.game.heard, seen);
    EXPECT_EQ(room.room.store().media.uid_volumes, seen);

    // Leaving takes 12 off the list of muted users, so on Android too his next volume is shown.
    engine.onLeft.fire(12, 0);
    engine.onVolumes.fire(speaking);
    EXPECT_TRUE(room.game.heard.contains(12));
  }
}

// Same phone, maker and open microphone as the case above that gives 0.5, but in a small room. The
// report does not name the own user, and no entry for 11 may be added.
TEST(RoomMedia, makesUpNoVoiceInASmallRoom) {
  Media room(Os::iOS);
  room.room.store().setRoomInfo(Value::map({{"server", Value::map({{"server_type", 3}})}}));
  room.room.store().setParentRoomId("99");
  room.game.seat = {1, 1, 0};
  room.join();
  room.phone.engine().onVolumes.fire(std::vector<HostMediaEngine::Speaking>{{12, 0.6}});
  EXPECT_EQ(room.game.heard, (std::map<std::int64_t, double>{{12, 0.6}}));
}

// The sound manager still holds its channel here; the page's leaveChannel is enough to refuse. The
// request count of 0 shows that the preview was not started.
TEST(RoomMedia, refusesTheCameraOutsideTheChannel) {
  Media room;
  room.join();
  Lifetime life;
  room.state.leaveChannel = true;
  room.media.openVideoLivePreviewProcess(life, {});
  room.phone.turn();
  EXPECT_EQ(room.phone.toasts, std::vector<std::string>{"音视频服务接入失败，请退出重试"});
  EXPECT_EQ(room.phone.http.count("v2/wolf/vmarry/isIdentify"), 0);
}

}  // namespace
}  // namespace kx::room
