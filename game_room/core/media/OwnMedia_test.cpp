/*
 * Checks when the own user is heard and seen, first as plain rules and then in a whole room. Two
 * tables feed seats and wishes straight into `followSeat` and `decideOwnMedia`, with no engine or
 * server around them. The later tests go through `Speaker`, whose game is a small struct: a test
 * writes `game.seat` as if the server had sent news, and nothing reacts until `update` or a new
 * wish reads it. The result is then read from the sound manager, or from the requests that went to
 * the server.
 */
#include "game_room/core/media/OwnMedia.h"

#include <gtest/gtest.h>

#include "game_room/core/RunningMode.h"
#include "game_room/core/actions/switchMedia.h"
#include "game_room/core/media/TalkRoom.h"
#include "game_room/core/state/MediaSettings.h"
#include "platform/services/HostPermissions.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

using enum OwnSeat::Kind;
// Values left out are zero or false, and that matters here: `Leads` and `LeadsLocked` aren't in
// the game, so no camera wish survives on them, while `LeadsAndPlays` can keep one.
constexpr OwnSeat NoSeat, Open{InGame, OpenSound, OpenVideo, true}, Closed{InGame, CloseSound, CloseVideo, true},
    Locked{InGame, MuteSound, ForbidVideo, true}, Leads{Beside, OpenSound}, LeadsLocked{Beside, MuteSound},
    LeadsAndPlays{Beside, OpenSound, OpenVideo, true}, WithButton{InGame, OpenSound, 0, true, true};
constexpr OwnWishes NoWish, BothOpen{Wish::Open, Wish::Open}, MicOpen{Wish::Open}, MicClosed{Wish::Closed};
constexpr OpenMedia Nothing, Heard{true, false}, Both{true, true};

// Each row stands alone, also where its name continues the one above. Compare the two locks: a
// player's open wish falls to None and then to Closed, so he stays silent when the lock ends. A
// host's stops at None, so he is heard again as soon as his seat is open.
TEST(OwnMedia, forgetsAndKeepsWishesAsTheSeatChanges) {
  const struct {
    const char* name;
    OwnWishes wishes;
    OwnSeat before, now;
    // What `followSeat` must leave of the wishes. It is also the input of the second check, so a
    // row covers the way from news to sound.
    OwnWishes left;
    OpenMedia open;
  } cases[] = {
      {"he sits down", NoWish, NoSeat, Open, NoWish, Heard},
      {"... where he has closed the microphone once", NoWish, NoSeat, Closed, MicClosed, Nothing},
      {"he has lost his seat", BothOpen, Open, NoSeat, NoWish, Nothing},
      {"... and is back where he has closed the microphone", MicClosed, NoSeat, Open, MicClosed, Nothing},
      {"he has opened both before the server agrees", BothOpen, Closed, Closed, BothOpen, Both},
      {"the news that he had closed them are late", BothOpen, Open, Closed, BothOpen, Both},
      {"the news that he had opened it are late", MicClosed, Closed, Open, MicClosed, Nothing},
      {"others close both", BothOpen, Open, Locked, MicClosed, Nothing},
      {"... and allow them again", MicClosed, Locked, Open, MicClosed, Nothing},
      {"others silence who leads", MicOpen, Leads, LeadsLocked, NoWish, Nothing},
      {"... and allow it again", NoWish, LeadsLocked, Leads, NoWish, Heard},
      {"... though he had closed it himself", MicClosed, LeadsLocked, Leads, MicClosed, Nothing},
      {"a player leads the room", BothOpen, Open, LeadsAndPlays, {Wish::None, Wish::Open}, Both},
      {"... and plays no longer", BothOpen, LeadsAndPlays, Leads, MicOpen, Heard},
      {"after a game with a button", NoWish, WithButton, Open, NoWish, Heard},
  };
  for (const auto& [name, wishes, before, now, left, open] : cases) {
    EXPECT_TRUE(followSeat(wishes, before, now) == left) << name;
    // The facts left out are false: no button is held and no phone call is on. So a row that ends
    // on a seat with a button could expect no sound.
    EXPECT_TRUE(decideOwnMedia({now, left}) == open) << name;
  }
}

// Here the wishes and the button ask for more than the seat allows. With a button only holding it
// counts: the wish to open alone gives nothing, and holding it without a wish is heard.
TEST(OwnMedia, sendsWhatIsWantedAndAllowed) {
  const struct {
    const char* name;
    OwnMediaFacts facts;
    OpenMedia open;
  } cases[] = {
      {"without a seat", {NoSeat, BothOpen, true}, Nothing},
      {"closed by others", {Locked, BothOpen, true}, Nothing},
      {"in a phone call", {Open, BothOpen, true, true}, Nothing},
      {"a game with a button", {WithButton, MicOpen}, Nothing},
      {"... that is held", {WithButton, NoWish, true}, Heard},
  };
  for (const auto& [name, facts, open] : cases) EXPECT_TRUE(decideOwnMedia(facts) == open) << name;
}

// ---- In a voice channel

struct Game : RunningMode {
  // `ownSeat` asks with the own user's id, so these tests need a room whose own user is "7".
  // Anyone else gets an empty seat.
  SeatStatus getInSeatStatus(const UserId& kanuid) const override { return kanuid == "7" ? seat : SeatStatus{}; }
  // `ownSeat` turns this round again to fill `OwnSeat::hasButton`, so both flags mean the same in
  // the tests.
  bool defaultAutoMicStyle() const override { return !hasButton; }
  bool isTalking() const override { return talks; }
  SeatStatus seat{1, OpenSound, OpenVideo};
  bool hasButton = false, talks = false;
};

struct Speaker : TalkRoom {
  Speaker() { room.running.mode = &game; }
  // `game` is destroyed before the `TalkRoom` base, so the room must let go of the pointer while
  // the game still exists.
  ~Speaker() { room.running.mode = nullptr; }
  void join() {
    sound.joinChannel({.channelId = "100", .uid = 11, .video = true});
    phone.turn();
    // Drops what joining has asked for, so that the next `asked()` shows only what came later.
    asked();
  }
  // Reads what the sound manager reports, not what `OwnMedia` has decided, so an open wish that
  // never reached the channel shows up as a failure. A camera without a microphone would give "
  // seen", with the space.
  std::string open() const {
    return std::string(sound.getRtcMicStatus() ? "heard" : "") + (sound.getRtcVideoStatus() ? " seen" : "");
  }
  Game game;
};

TEST(OwnMedia, tellsTheChannelOnlyWhatIsNew) {
  Speaker user;
  user.join();
  EXPECT_EQ(user.phone.engine().settings.role, HostMediaEngine::Speaker);
  EXPECT_EQ(user.open(), "heard");
  user.sound.own.wantCamera(true);
  EXPECT_EQ(user.open(), "heard seen");
  user.asked();
  // Neither seat nor wishes have changed, so `tell` finds no difference to `m_told` and the engine
  // must hear nothing.
  user.sound.own.update();
  EXPECT_EQ(user.asked(), "");

  user.game.seat.isAway = true;
  user.sound.own.update();
  EXPECT_EQ(user.open(), "") << "he got up in a round";
  EXPECT_EQ(user.phone.engine().settings.role, HostMediaEngine::Listener);
  user.game.seat.isAway = false;
  user.sound.own.update();
  // The camera doesn't come back with the voice: its wish ended when he was no longer in the game,
  // whereas the microphone follows the seat again.
  EXPECT_EQ(user.open(), "heard") << "and is back";

  user.sound.own.wantMicrophone(false);
  user.phone.engine().onJoined.fire("100", 11);
  EXPECT_EQ(user.open(), "") << "the channel joins anew";
  for (const bool isAway : {true, false}) {
    user.game.seat.isAway = isAway;
    user.sound.own.update();
  }
  EXPECT_EQ(user.open(), "") << "back on the seat where he closed it";
  user.sound.own.wantMicrophone(true);
  // The lock arrives while he is away, and `ownSeat` still passes on the microphone of such a
  // seat. So his open wish becomes Closed at the first status, and neither the unlocking nor his
  // return changes a closed wish.
  for (const SeatStatus& seat :
       {SeatStatus{1, MuteSound, OpenVideo, true}, {1, OpenSound, OpenVideo, true}, {1, OpenSound, OpenVideo}}) {
    user.game.seat = seat;
    user.sound.own.update();
  }
  EXPECT_EQ(user.open(), "") << "others had locked it while he was away";
  // Forgets the closed wish along with the old seat, so the open microphone of the seat decides.
  user.sound.own.satDown();
  EXPECT_EQ(user.open(), "heard") << "nobody had told that he left his old seat";
  user.sound.own.gotUp();
  // The room still shows the same seat, equal to `m_left`, so a second look at it must not bring
  // him back. A new wish for the microphone clears `m_left`.
  user.sound.own.update();
  EXPECT_EQ(user.open(), "") << "the room hasn't heard of all his seats";
  user.sound.own.wantMicrophone(true);
  EXPECT_EQ(user.open(), "heard") << "he plays on";
}

// Some phones answer at once when their user has refused it for good.
TEST(OwnMedia, tellsTheServerLastOfARefusedPermission) {
  Speaker user;
  user.game.seat = {1, CloseSound, CloseVideo};
  user.join();
  user.phone.host.permissions.held = [](Permission) { return false; };
  // Answers before `ask` returns, so the refusal can arrive while the switch that asked is still
  // under way. The server's last word must be "0" all the same.
  user.phone.host.permissions.ask = [](Permission, const LifeSign&, auto answered) { answered(false); };
  switchOwnMicrophone(user.room, true);
  user.phone.turn();
  EXPECT_EQ(user.phone.http.last("v2/wolf/mic/switchManage").params["status"].text(), "0");
  switchOwnMicrophone(user.room, true);
  user.phone.host.permissions.held = [](Permission) { return true; };  // he has allowed it in the phone's settings
  // A tap to open clears `m_refused`, so the earlier refusals don't stand in the way once the
  // permission is held.
  switchOwnMicrophone(user.room, true);
  EXPECT_EQ(user.open(), "heard");
}

// The news of a seat and the wish come in one turn.
TEST(OwnMedia, keepsAWishThatIsNewerThanTheSeat) {
  Speaker user;
  user.game.seat = {};
  user.join();
  // No `update` here: the wish itself has to read the new seat first. The other way round, the new
  // seat would turn the fresh open wish into a closed one.
  user.game.seat = {1, CloseSound, CloseVideo};
  user.sound.own.wantMicrophone(true);
  user.sound.own.wantCamera(true);
  EXPECT_EQ(user.open(), "heard seen");
  // Taps on a locked seat must not wait there and take effect when the lock ends. The `update`
  // inside each wish ends it at once.
  user.game.seat = {1, MuteSound, ForbidVideo};
  user.sound.own.wantMicrophone(true);
  user.sound.own.wantCamera(true);
  user.game.seat = {1, OpenSound, OpenVideo};
  user.sound.own.update();
  EXPECT_EQ(user.open(), "") << "others had closed them";
}

// Meanwhile others have closed it, and allowed it again.
TEST(OwnMedia, keepsToTheAnswerToTheLastTap) {
  constexpr std::string_view Switch = "v2/wolf/mic/switchManage";
  Speaker user;
  user.join();
  user.phone.http.hold(Switch);
  switchOwnMicrophone(user.room, true);
  // The lock ends the first tap's life sign and closes its wish, which unlocking doesn't revive.
  for (const int status : {MuteSound, OpenSound}) {
    user.game.seat.mic = status;
    user.sound.own.update();
    EXPECT_EQ(user.open(), "");
  }
  switchOwnMicrophone(user.room, true);
  user.phone.turn();
  EXPECT_EQ(user.phone.http.count(Switch), 2);
  // The first tap's answer is outdated by now, so its refusal must not close what the second tap
  // has opened. Only the next answer, to the second tap, may do that.
  user.phone.http.answer(Switch, parseJson(R"({"ec": 5, "em": "不行"})"));
  user.phone.turn();
  EXPECT_EQ(user.open(), "heard") << "the first tap was refused";
  user.phone.http.answer(Switch, parseJson(R"({"ec": 5, "em": "不行"})"));
  user.phone.turn();
  EXPECT_EQ(user.open(), "") << "the second, too";
}

// On his own phone he is silent at once. The others see what the server knows.
TEST(OwnMedia, tellsTheServerUntilItHasAnswered) {
  constexpr std::string_view Switch = "v2/wolf/mic/switchManage";
  const struct {
    const char* name;
    SeatStatus then;
    bool opens;
    // Requests in all. Failed ones are repeated while the wish lives, which makes 3 on an
    // unchanged seat. A lock or a lost seat ends the wish after 1. Opening again ends the closing
    // after 1 and is itself sent 3 times, so 4.
    int told;
  } cases[] = {{"he stays on his seat", {1, OpenSound}, false, 3},
               {"others lock it", {1, MuteSound}, false, 1},
               {"he has lost his seat", {}, false, 1},
               {"he opens it again", {1, OpenSound}, true, 4}};
  for (const auto& [name, then, opens, told] : cases) {
    Speaker user;
    user.join();
    user.phone.http.fail(Switch);
    switchOwnMicrophone(user.room, false);
    user.phone.turn();
    user.game.seat = then;
    user.sound.own.update();
    if (opens) switchOwnMicrophone(user.room, true);
    user.phone.advance(6);
    user.phone.http.on(Switch, parseJson(R"({"ec": 0})"));
    user.phone.advance(20);
    EXPECT_EQ(user.phone.http.count(Switch), told) << name;
    EXPECT_EQ(user.phone.http.last(Switch).params["status"].text(), opens ? "1" : "0") << name;
  }
}

// He closed it, others have opened it since, and he comes back to the room from the small window.
TEST(OwnMedia, tellsTheServerHowHeLeftItOnlyFromASeat) {
  constexpr std::string_view Switch = "v2/wolf/mic/switchManage";
  for (const bool isAway : {false, true}) {
    Speaker user;
    user.join();
    user.sound.own.wantMicrophone(false);
    rememberOwnMicrophone(user.room);
    user.game.seat.isAway = isAway;
    restoreOwnMicrophone(user.room);
    user.phone.turn();
    // `wantMicrophone` doesn't tell the server by itself, so the one request comes from restoring.
    EXPECT_EQ(user.phone.http.count(Switch), isAway ? 0 : 1);
    user.game.seat.isAway = false;
    user.sound.own.update();
    EXPECT_EQ(user.open(), "");
  }
}

TEST(OwnMedia, asksForThePermissionOnce) {
  struct Case {
    const char* name;
    bool granted, changesHisMind, hasButton;
    const char* open;
    std::size_t toasts;
  };
  for (const auto& [name, granted, changesHisMind, hasButton, open, toasts] :
       {Case{"granted", true, false, false, "heard", 0}, Case{"refused", false, false, false, "", 1},
        Case{"closed meanwhile", true, true, false, "", 0},
        Case{"refused while he holds a button", false, false, true, "", 1}}) {
    SCOPED_TRACE(name);
    Speaker user;
    user.phone.host.permissions.held = [](Permission) { return false; };
    std::function<void(bool)> answer;
    int questions = 0;
    user.phone.host.permissions.ask = [&](Permission, const LifeSign&, auto answered) {
      // Keeps the question open instead of answering, so that updates and taps can fall between
      // question and answer.
      answer = answered, ++questions;
    };
    user.game.hasButton = user.game.talks = hasButton;
    user.join();
    // Must not ask again: `m_asksPermission` stays set until the answer comes.
    user.sound.own.update();
    EXPECT_EQ(user.open(), "");
    if (changesHisMind) user.sound.own.wantMicrophone(false);
    answer(granted);
    // After a refusal without a button the wish is closed, so nothing wants to open. With the
    // button still held the microphone is still wanted, and only `m_refused` keeps each packet
    // from asking again.
    for (int packet = 0; packet < 3; ++packet) user.sound.own.update();
    EXPECT_EQ(questions, 1);
    EXPECT_EQ(user.open(), open);
    EXPECT_EQ(user.phone.toasts.size(), toasts);
    const Value told = user.phone.http.last("v2/wolf/mic/switchManage").params["status"];
    EXPECT_EQ(told.text(), granted || hasButton ? "" : "0") << "others see whether he can be heard";
    if (granted) continue;
    // Letting go of the button ends the refusal, as nothing needs the microphone for a moment. The
    // wish below then asks a second time.
    user.game.talks = false;
    user.sound.own.update();
    user.game.talks = hasButton;
    user.sound.own.wantMicrophone(true);
    EXPECT_EQ(questions, 2) << "he asks for it himself";
  }
}

}  // namespace
}  // namespace kx::room
