/*
 * Runs the sound manager against a test phone whose engine records the calls made to it. The tests
 * compare these records, as text in the order of the calls, with what joining, leaving, muting,
 * playing and key renewal should cause. Time and page turns move only when a test says so, which
 * lets it act between a request and its effect.
 */
#include "game_room/core/media/KXWolfRoomSoundManager.h"

#include <gtest/gtest.h>

#include "game_room/core/media/TalkRoom.h"
#include "platform/services/TextStore.h"

namespace kx::room {
namespace {

// Adds a ready host and a completed join to the shared test room.
struct Talk : TalkRoom {
  using TalkRoom::TalkRoom;
  void lead() { room.store().setHostInfo(parseJson(R"({"kanuid": "7", "mic_status": 1})")); }
  void join(MediaChannel with = {}) {
    with.channelId = "100";
    with.channelKey = "key 1";
    with.appId = "app";
    with.uid = 11;
    sound.joinChannel(with);
    // The turn lets the engine confirm the join; asked() then clears the record, so that tests see
    // only what follows.
    phone.turn();
    asked();
  }
};

// One row for each pair of system and engine generation. In `joins` the first muteLocal shuts the
// listener's microphone and the one after join shuts the camera. `role` is empty for the older
// engine on iOS, where a change to the role already held is skipped.
TEST(KXWolfRoomSoundManager, drivesBothGenerationsOnBothSystems) {
  struct Case {
    Os os;
    bool newer;
    const char *joins, *role, *stay, *end;
  };
  const Case cases[] = {
      {Os::Android, false, "recordVolume muteLocal join muteLocal ", "changeRole ", "", "closePreview leave "},
      {Os::iOS, false, "recordVolume muteLocal join muteLocal ", "", "", "closePreview leave "},
      {Os::Android, true, "muteLocal join muteLocal ", "changeRole ", "playEffect effectVolume ",
       "closePreview release "},
      {Os::iOS, true, "muteLocal join muteLocal ", "changeRole ", "playEffect effectVolume ", "closePreview leave "},
  };
  for (const auto& [os, newer, joins, role, stay, end] : cases) {
    SCOPED_TRACE(std::string(newer ? "newer on " : "older on ") + (os == Os::iOS ? "iOS" : "Android"));
    Talk talk(os, newer);
    EXPECT_EQ(talk.sound.getRTCEngineVersionType(), -1);
    talk.sound.joinChannel({.channelId = "100", .uid = 11});
    EXPECT_EQ(talk.asked(), joins);
    // The bool compares as 1 or 0, which are the version types themselves.
    EXPECT_EQ(talk.sound.getRTCEngineVersionType(), newer);

    talk.phone.turn();
    // These calls come from own.joined(), once the turn has confirmed the join.
    EXPECT_EQ(talk.asked(), role + std::string("muteLocal muteLocal "));
    talk.sound.playEffect(1, "a.mp3");
    talk.sound.setEffectVolume(1, 0.5);
    EXPECT_EQ(talk.asked(), stay);

    talk.sound.destroy();
    EXPECT_EQ(talk.asked(), end);
    EXPECT_EQ(talk.sound.getRTCEngine(), nullptr);
  }
}

TEST(KXWolfRoomSoundManager, leavesTheChannelToTheSmallWindow) {
  Talk talk;
  talk.join();
  // This shared pointer stands for the small window: it keeps the engine alive after the manager
  // has dropped its wrapper.
  const auto engine = talk.sound.getRTCEngine();
  int joins = 0;
  Lifetime life;
  talk.sound.onRoomJoinChannel(life, [&] { ++joins; });
  talk.sound.destroy(true);
  EXPECT_EQ(talk.asked(), "closePreview ");
  // The engine still works, but the manager's listener ended with the wrapper's life.
  engine->onJoined.fire("100", 11);
  EXPECT_EQ(joins, 0);  // only the window hears of it now
}

TEST(KXWolfRoomSoundManager, waitsForTheOwnJoin) {
  Talk talk;
  int joins = 0;
  Lifetime life;
  talk.sound.onRoomJoinChannel(life, [&] { ++joins; });
  // Tries the own devices and a forced sound, so that only the missing join can hold them back.
  const auto actAll = [&] {
    talk.sound.own.update();
    talk.sound.playSound("a.mp3", false, true);
  };
  talk.lead();
  talk.sound.joinChannel({.channelId = "100", .uid = 11});
  talk.asked();
  // User 12 is someone else, so the manager still counts as not joined.
  talk.phone.engine().onJoined.fire("100", 12);
  actAll();
  EXPECT_EQ(talk.asked(), "");
  EXPECT_EQ(talk.phone.count("permissions.ask"), 0);

  // An engine may report the own user as 0.
  talk.phone.engine().onJoined.fire("100", 0);
  EXPECT_EQ(joins, 1);
  actAll();
  // There is no playMusic yet, because play() leaves it to the next turn and none has passed.
  EXPECT_EQ(talk.asked(), "changeRole startCapture muteLocal muteLocal stopMusic ");
  EXPECT_TRUE(talk.sound.getRtcMicStatus());

  // Another user's leaving changes nothing, so clearing the host still switches the role. After
  // the own leaving the same steps do nothing, which leaves one changeRole in the record.
  talk.phone.engine().onLeft.fire(12, 0);
  talk.room.store().clearHostInfo();
  actAll();
  talk.phone.engine().onLeft.fire(11, 0);
  talk.lead();
  actAll();
  EXPECT_EQ(talk.asked("changeRole"), "{\"role\":2} ");
}

TEST(KXWolfRoomSoundManager, neverReturnsToAChannelThatWasLeft) {
  for (const bool ends : {false, true}) {
    Talk talk;
    talk.join();
    talk.room.store().setRoomInfo(parseJson(R"({"server": {"channelkey": "key 2"}})"));
    talk.sound.reJoinChannel();
    // Longer than the 0.1 seconds between leaving and joining again, so the new join has happened,
    // with the key taken from the store.
    talk.phone.advance(0.2);
    EXPECT_EQ(talk.asked(), "leave join muteLocal changeRole muteLocal muteLocal ");
    EXPECT_EQ(talk.phone.engine().settings.channelKey, "key 2");

    talk.sound.reJoinChannel();
    // Half of the wait: the second join is still pending when the channel is left or destroyed.
    // The full second afterwards shows that it was cancelled and not merely late.
    talk.phone.advance(0.05);
    if (ends) {
      talk.sound.destroy();
    } else {
      talk.sound.leaveChannel();
    }
    talk.phone.advance(1);
    EXPECT_EQ(talk.asked("join"), "");
  }
}

TEST(KXWolfRoomSoundManager, keepsTheBlackListSilent) {
  Talk talk;
  talk.join();
  const auto update = [&](std::vector<KXWolfRoomSoundManager::Uid> uids) {
    talk.sound.updateLocalBlackList(std::move(uids));
    return talk.asked("muteRemote");
  };
  // Stream 0 is the audio stream, as passed by muteRemoteAudio().
  const std::string mute2 = R"({"stream":0,"uid":2,"mute":true} )", mute3 = R"({"stream":0,"uid":3,"mute":true} )";
  EXPECT_EQ(update({2}), mute2);
  EXPECT_EQ(update({2, 3}), mute2 + mute3);
  // Passing the manager's own list back is allowed: the parameter is a copy, so replacing the list
  // doesn't disturb it.
  EXPECT_EQ(update(talk.sound.getLocalBlackList()), mute2 + mute3);
  // User 3 is muted first, then 2, who is no longer listed, is unmuted.
  EXPECT_EQ(update({3}), mute3 + R"({"stream":0,"uid":2,"mute":false} )");
  EXPECT_EQ(update({}), R"({"stream":0,"uid":3,"mute":false} )");

  talk.sound.updateMuteAudio(true);
  update({2});
  EXPECT_EQ(update({}), "") << "who wants silence hears nobody, whatever the game allows";
  // destroy() doesn't reset the wish for silence, so it holds for the next engine too.
  talk.sound.destroy();
  talk.join();
  talk.sound.playSound("a.mp3");
  talk.phone.turn();
  EXPECT_EQ(talk.asked("playMusic"), "") << "nor after a change of the maker";
}

TEST(KXWolfRoomSoundManager, playsSoundsForThoseWhoWantThem) {
  struct Case {
    const char* wish;
    bool silent, force, plays;
  };
  // The first row leaves the preference unset and plays, as the default is on. The rows with
  // `force` play in spite of the switch or the silence.
  for (const auto& [wish, silent, force, plays] : {Case{"", false, false, true},
                                                   {"1", false, false, true},
                                                   {"0", false, false, false},
                                                   {"0", false, true, true},
                                                   {"1", true, false, false},
                                                   {"1", true, true, true}}) {
    Talk talk;
    if (*wish) talk.phone.host.preferences.set("global_music_switch", wish);
    talk.join();
    talk.sound.updateMuteAudio(silent);
    talk.sound.playSound("a.mp3", true, force);
    talk.phone.turn();
    EXPECT_EQ(talk.asked("playMusic"), plays ? "{\"url\":\"a.mp3\",\"publish\":true,\"repeats\":1} " : "")
        << wish << silent << force;
  }

  Talk talk;
  talk.join();
  talk.sound.playMusic("b.mp3");
  // The music is still waiting for its turn, and its start ends together with the engine.
  talk.sound.destroy();
  talk.phone.turn();
  EXPECT_EQ(talk.asked("playMusic"), "");
}

TEST(KXWolfRoomSoundManager, renewsAnExpiredKey) {
  Talk talk;
  std::vector<double> told;
  Lifetime life;
  talk.sound.onRoomEngineError(
      life, [&](int code, const std::string&) { told.push_back(code == 109 ? talk.phone.host.now() : -1); });
  // Replies carry both a key and a signature; the latter is looked up in the room's info below.
  talk.phone.http.on("v2/wolf/user/channelkey",
                     parseJson(R"({"ec": 0, "data": {"channelkey": "key 2", "user_sign": "sign 2"}})"));
  talk.join();
  const double start = talk.phone.host.now();
  // The pauses add up, so the key expires 0, 0.5 and 1.2 seconds after the start, and each request
  // is answered before the next one.
  for (const double pause : {0., 0.5, 0.7}) {
    talk.phone.advance(pause);
    talk.phone.engine().onKeyNeeded.fire();
  }
  talk.phone.turn();
  // The report at 0.5 falls within a second of the first and is dropped. The key is still fetched
  // and renewed three times.
  ASSERT_EQ(told.size(), 2u);
  EXPECT_NEAR(told[1] - start, 1.2, 0.01);
  EXPECT_EQ(talk.phone.http.count("v2/wolf/user/channelkey"), 3);
  EXPECT_EQ(talk.asked("renewKey"), "{\"key\":\"key 2\"} {\"key\":\"key 2\"} {\"key\":\"key 2\"} ");
  EXPECT_EQ(talk.room.store().getRoomInfo()["server"]["user_sign"].text(), "sign 2");

  // A reply that succeeds but has an empty key counts as a failure: the engine gets no renewKey.
  talk.phone.http.on("v2/wolf/cabin/channelkey", parseJson(R"({"ec": 0, "data": {"channelkey": ""}})"));
  talk.join({.parentRoomId = "99"});
  talk.phone.engine().onKeyNeeded.fire();
  talk.phone.turn();
  EXPECT_EQ(talk.phone.http.last("v2/wolf/cabin/channelkey").params["parent_roomid"].text(), "99");
  EXPECT_EQ(talk.asked("renewKey"), "");
}

TEST(KXWolfRoomSoundManager, reportsErrorsWithoutSecrets) {
  Talk talk;
  int errors = 0;
  Lifetime life;
  talk.sound.onRoomEngineError(life, [&](int, const std::string&) { ++errors; });
  talk.join();
  // 10000 is the code that KXWolfLiveEngine::isError() turns down, so the room doesn't hear of it.
  talk.phone.engine().onError.fire(10000, 0, "nothing");
  EXPECT_EQ(errors, 0);
  talk.phone.engine().onError.fire(3, 17, "no network");
  EXPECT_EQ(errors, 1);
  std::string logs;
  for (const TestHost::Call& call : talk.phone.calls) {
    if (call.name.starts_with("log")) logs += toJson(call.arguments);
  }
  // The error has to be in the logs, while the key that join() set must not be.
  EXPECT_NE(logs.find("no network"), std::string::npos);
  EXPECT_EQ(logs.find("key 1"), std::string::npos);
}

}  // namespace
}  // namespace kx::room
