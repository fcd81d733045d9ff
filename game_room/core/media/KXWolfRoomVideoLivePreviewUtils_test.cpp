/*
 * Checks the way to the camera preview: identity, permission, countdown and the changes that may
 * happen while each of them is awaited. The fixture joins a video channel, and its handlers append
 * words to `heard`, so one string shows which of them ran and in what order.
 */
#include "game_room/core/media/KXWolfRoomVideoLivePreviewUtils.h"

#include <gtest/gtest.h>

#include "game_room/core/media/TalkRoom.h"
#include "game_room/core/media/realNameAuth.h"
#include "platform/services/HostPermissions.h"
#include "platform/services/TextStore.h"

namespace kx::room {
namespace {

constexpr auto Identity = "v2/wolf/vmarry/isIdentify";

struct Camera : TalkRoom {
  explicit Camera(Os os = Os::Android) : TalkRoom(os) {
    sound.joinChannel({.channelId = "100", .uid = 11, .video = true});
    phone.turn();
    asked();
  }
  void answer(const char* data) { phone.http.on(Identity, Value::map({{"ec", 0}, {"data", parseJson(data)}})); }
  // `name` marks the words of one opening, which tells two openings apart.
  void open(std::string name = "") {
    preview.openVideoLivePreviewProcess(life, {.open = [this, name] { heard += name + "open "; },
                                               .countEnd = [this, name] { heard += name + "end "; },
                                               .cancel = [this, name] { heard += name + "cancel "; }});
    // Lets replies without a delay arrive before the test looks.
    phone.turn();
  }

  std::string heard;
  bool sits = true;
  KXWolfRoomVideoLivePreviewUtils preview{room, sound, [this] { return sits; }};
  Lifetime life;
};

TEST(VideoLivePreview, opensForVerifiedUsersOnly) {
  struct Case {
    const char *data, *heard, *toast;
    bool asks, kept;
  };
  // Flag 1 opens the preview, flag 0 asks the user to prove the identity, and a reply without the
  // flag is treated like a failed connection.
  for (const auto& [data, heard, toast, asks, kept] : {Case{R"({"flag": 1})", "open ", "", false, true},
                                                       {R"({"flag": 0})", "", "", true, false},
                                                       {"{}", "", "网络连接失败，请稍后重试", false, false}}) {
    SCOPED_TRACE(data);
    Camera camera;
    camera.answer(data);
    camera.open();
    EXPECT_EQ(camera.heard, heard);
    EXPECT_EQ(camera.phone.toasts, *toast ? std::vector<std::string>{toast} : std::vector<std::string>{});
    EXPECT_EQ(camera.phone.shows("需要实名认证后，才能开启视频哦"), asks);
    if (asks) {
      camera.phone.tap("去实名");
      EXPECT_EQ(camera.phone.opened, std::vector{"[实名认证|url|" + camera.settings.identityPage + "]"});
    }
    camera.open();
    // A positive answer is kept, so the second opening sends no request; the other two cases ask
    // the server again.
    EXPECT_EQ(camera.phone.http.count(Identity), kept ? 1 : 2);  // the phone knows who is verified
  }
}

TEST(VideoLivePreview, opensOnceForAHastyFinger) {
  Camera camera;
  camera.answer(R"({"flag": 1})");
  // Keeps the first check unanswered while the second opening is tried half a second later.
  camera.phone.http.delay = 2;
  camera.open();
  camera.phone.advance(0.5);
  camera.open();
  // At 3.5 seconds the delay has passed for both openings, yet there is one preview.
  camera.phone.advance(3);
  EXPECT_EQ(camera.asked(), "openPreview ");
}

TEST(VideoLivePreview, keepsOneVerifiedUser) {
  Camera camera;
  saveRealNameAuthInfo(camera.room, "7");
  EXPECT_EQ(camera.phone.host.preferences.get("kx_auth_id", ""), "8f14e45fceea167a5a36dedd4bea2543");
  EXPECT_TRUE(checkUserHaveRealNameAuthFromCache(camera.room, "7"));
  // Only the latest verified user is kept, and another id doesn't match.
  EXPECT_FALSE(checkUserHaveRealNameAuthFromCache(camera.room, "8"));
  // An empty id never counts as verified, not even after it was saved.
  saveRealNameAuthInfo(camera.room, "");
  EXPECT_FALSE(checkUserHaveRealNameAuthFromCache(camera.room, ""));
}

TEST(VideoLivePreview, tellsTheLatestWhoOpenedIt) {
  Camera camera;
  saveRealNameAuthInfo(camera.room, "7");
  camera.open("first ");
  camera.open("second ");
  camera.phone.engine().onPreviewCancel.fire();
  camera.phone.advance(5);
  // The cancel and the later end of the countdown both go to the second opening, which replaced
  // the listeners of the first.
  EXPECT_EQ(camera.heard, "first open second open second cancel second end ");
}

TEST(VideoLivePreview, needsTheCameraAndItsOwner) {
  for (const bool granted : {true, false}) {
    for (const std::string_view lost : {"", "owner", "seat", "sight"}) {
      Camera camera;
      saveRealNameAuthInfo(camera.room, "7");
      camera.phone.host.permissions.held = [](Permission) { return false; };
      std::function<void(bool)> answer;
      // Holds the answer back, so that the test can take something away while the user is being
      // asked.
      camera.phone.host.permissions.ask = [&](Permission, const LifeSign&, auto answered) { answer = answered; };
      camera.open();
      EXPECT_EQ(camera.asked(), "");
      // Ends the life that was given as the owner. "seat" makes the caller's own check fail, and
      // "sight" puts another page on top.
      if (lost == "owner") camera.life.restart();
      camera.sits = lost != "seat";
      if (lost == "sight") camera.phone.openEmpty();
      answer(granted);
      EXPECT_EQ(camera.asked(), granted && lost.empty() ? "openPreview " : "") << lost;
    }
  }
}

TEST(VideoLivePreview, showsNobodyWhoHasLostHisSeatMeanwhile) {
  Camera camera;
  saveRealNameAuthInfo(camera.room, "7");
  camera.open();
  camera.sits = false;
  // Long enough for the countdown to end, when the seat is checked a second time.
  camera.phone.advance(5);
  EXPECT_EQ(camera.heard, "open cancel ");
}

TEST(VideoLivePreview, isNotSentYetByOneMaker) {
  for (const auto& [os, maker, mutes] :
       {std::tuple{Os::Android, 3, true}, {Os::Android, 1, false}, {Os::iOS, 3, false}}) {
    Camera camera(os);
    camera.room.store().setRoomInfo(Value::map({{"server", Value::map({{"server_type", maker}})}}));
    saveRealNameAuthInfo(camera.room, "7");
    camera.open();
    // Past the 0.3 seconds after which cameraStarted() is called; the muteLocal for Android with
    // type 3 comes from there.
    camera.phone.advance(0.4);
    EXPECT_EQ(camera.asked(), mutes ? "openPreview muteLocal " : "openPreview ") << maker;
  }
}

}  // namespace
}  // namespace kx::room
