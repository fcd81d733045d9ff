#include "game_room/core/media/OwnMedia.h"

#include <gtest/gtest.h>

#include "game_room/core/RunningMode.h"
#include "game_room/core/media/TalkRoom.h"
#include "game_room/core/state/MediaSettings.h"
#include "platform/services/HostPermissions.h"

namespace kx::room {
namespace {

using enum OwnSeat::Kind;
constexpr OwnSeat NoSeat, Open{InGame, OpenSound, OpenVideo, true}, Closed{InGame, CloseSound, CloseVideo, true},
    Locked{InGame, MuteSound, ForbidVideo, true}, Leads{Beside, OpenSound}, LeadsSilently{Beside, CloseSound},
    LeadsAndPlays{Beside, OpenSound, OpenVideo, true}, WithButton{InGame, OpenSound, 0, true, true};
constexpr OwnWishes Nothing, Heard{true, false}, Both{true, true};

TEST(OwnMedia, forgetsAndKeepsWishesAsTheSeatChanges) {
  const struct {
    const char* name;
    OwnWishes wishes;
    OwnSeat before, now;
    OwnWishes left;
  } cases[] = {
      {"he sits down", Nothing, NoSeat, Open, Heard},
      {"... on a closed seat", Nothing, NoSeat, Closed, Nothing},
      {"he has lost his seat", Both, Open, NoSeat, Nothing},
      {"nothing is new", Both, Open, Open, Both},
      {"... and he has closed both", Nothing, Open, Open, Nothing},
      {"he has opened both before the server agrees", Both, Closed, Closed, Both},
      {"others close both", Both, Open, Locked, Nothing},
      {"others allow them again", Nothing, Locked, Open, Nothing},
      {"he leads, and the server opens", Nothing, LeadsSilently, Leads, Heard},
      {"... and closes", Heard, Leads, LeadsSilently, Nothing},
      {"a player leads the room", Both, Open, LeadsAndPlays, Both},
      {"... and plays no longer", Both, LeadsAndPlays, Leads, Heard},
      {"after a game with a button", Nothing, WithButton, Open, Heard},
  };
  for (const auto& [name, wishes, before, now, left] : cases)
    EXPECT_TRUE(followSeat(wishes, before, now) == left) << name;
}

TEST(OwnMedia, sendsWhatIsWantedAndAllowed) {
  const struct {
    const char* name;
    OwnMediaFacts facts;
    OwnWishes open;
  } cases[] = {
      {"without a seat", {NoSeat, Both, true}, Nothing},
      {"on a seat", {Open, Both}, Both},
      {"on a seat that the server has not opened yet", {Closed, Both}, Both},
      {"closed by others", {Locked, Both, true}, Nothing},
      {"in a phone call", {Open, Both, true, true}, Nothing},
      {"a game with a button", {WithButton, Heard}, Nothing},
      {"... that is held", {WithButton, Nothing, true}, Heard},
  };
  for (const auto& [name, facts, open] : cases) EXPECT_TRUE(decideOwnMedia(facts) == open) << name;
}

// ---- In a voice channel

struct Game : RunningMode {
  SeatStatus getInSeatStatus(const UserId& kanuid) const override { return kanuid == "7" ? seat : SeatStatus{}; }
  bool defaultAutoMicStyle() const override { return !hasButton; }
  bool isTalking() const override { return talks; }
  SeatStatus seat{1, OpenSound, OpenVideo};
  bool hasButton = false, talks = false;
};

struct Speaker : TalkRoom {
  Speaker() { room.running.mode = &game; }
  ~Speaker() { room.running.mode = nullptr; }
  void join() {
    sound.joinChannel({.channelId = "100", .uid = 11, .video = true});
    phone.turn();
    asked();
  }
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
  user.sound.own.look();
  EXPECT_EQ(user.asked(), "");

  user.game.seat.isAway = true;
  user.sound.own.look();
  EXPECT_EQ(user.open(), "") << "he got up in a round";
  EXPECT_EQ(user.phone.engine().settings.role, HostMediaEngine::Listener);
  user.game.seat.isAway = false;
  user.sound.own.look();
  EXPECT_EQ(user.open(), "heard") << "and is back";

  user.sound.own.wantMicrophone(false);
  user.phone.engine().onJoined.fire("100", 11);
  EXPECT_EQ(user.open(), "") << "the channel joins anew";
  for (const bool isAway : {true, false}) {
    user.game.seat.isAway = isAway;
    user.sound.own.look();
  }
  EXPECT_EQ(user.open(), "") << "back on the seat where he closed it";
  user.sound.own.sitDown();
  EXPECT_EQ(user.open(), "heard") << "nobody had told that he left his old seat";
  user.sound.own.getUp();
  user.sound.own.look();
  EXPECT_EQ(user.open(), "") << "the room hasn't heard of all his seats";
  user.sound.own.wantMicrophone(true);
  EXPECT_EQ(user.open(), "heard") << "he plays on";
}

// The news of a seat and the wish come in one turn.
TEST(OwnMedia, keepsAWishThatIsNewerThanTheSeat) {
  Speaker user;
  user.game.seat = {};
  user.join();
  user.game.seat = {1, CloseSound, CloseVideo};
  user.sound.own.wantMicrophone(true);
  user.sound.own.wantCamera(true);
  EXPECT_EQ(user.open(), "heard seen");
  user.game.seat = {1, MuteSound, ForbidVideo};
  user.sound.own.wantMicrophone(true);
  user.sound.own.wantCamera(true);
  user.game.seat = {1, OpenSound, OpenVideo};
  user.sound.own.look();
  EXPECT_EQ(user.open(), "") << "others had closed them";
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
      answer = answered, ++questions;
    };
    user.game.hasButton = user.game.talks = hasButton;
    user.join();
    user.sound.own.look();
    EXPECT_EQ(user.open(), "");
    if (changesHisMind) user.sound.own.wantMicrophone(false);
    answer(granted);
    for (int packet = 0; packet < 3; ++packet) user.sound.own.look();
    EXPECT_EQ(questions, 1);
    EXPECT_EQ(user.open(), open);
    EXPECT_EQ(user.phone.toasts.size(), toasts);
    if (granted) continue;
    user.game.talks = false;
    user.sound.own.look();
    user.game.talks = hasButton;
    user.sound.own.wantMicrophone(true);
    EXPECT_EQ(questions, 2) << "he asks for it himself";
  }
}

}  // namespace
}  // namespace kx::room
