/*
 * Tests how the share component deals with answers from the app's panel, how it manages with the
 * older one, and how the camera component hands over a picture. The fixture's panel just keeps its
 * parameters and callback, so a test decides when an answer comes and how often. With that panel
 * removed, the share data is first fetched from the server, and confirmations arrive as events.
 * The album test keeps the requests in a list and answers them by hand.
 */
#include "game_room/parts/share/KXWolfComponentShare.h"

#include <gmock/gmock.h>

#include "game_room/core/state/StoreFixture.h"
#include "game_room/parts/settings/KXWolfCompentCamera.h"
#include "platform/services/HostCamera.h"
#include "platform/services/HostShare.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

class ShareTest : public StoreFixture {
 protected:
  ShareTest() {
    phone.host.share.open = [this](const Value& params, const LifeSign&, std::function<void(const std::string&)> done) {
      asked = params;
      answer = std::move(done);
    };
  }
  void open(std::string_view scene) { share.showBuninessShareView("100", scene, "", ""); }

  Value asked;
  std::function<void(const std::string&)> answer;
  KXWolfComponentShare share{room};
};

TEST_F(ShareTest, offersFansToWhoRunsTheRoom) {
  // Owner 7 is offered one function in the scene room_share; an empty scene or owner 2 leaves
  // none, though the scene sent is room_share in each case.
  for (const auto& [owner, scene, functions] :
       {std::tuple{"7", "room_share", 1}, {"7", "", 0}, {"2", "room_share", 0}}) {
    store.setRoomInfo(Value::map({{"owner", owner}}));
    open(scene);
    EXPECT_EQ(asked["funcs"].size(), functions) << owner << scene;
    EXPECT_EQ(asked["scene_id"].text(), "room_share");
  }
  answer("finspush");
  answer(R"({"status": 1})");
  answer("nil"), answer(R"({"status": 0})");
  phone.turn();
  EXPECT_EQ(phone.http.count("v2/wolf/share/noticeFans"), 1);
  EXPECT_EQ(phone.http.count("v2/activity/national/report"), 1);
}

TEST_F(ShareTest, worksWithTheOlderPanel) {
  phone.host.share.open = nullptr;
  phone.http.hold("v2/wolf/share/shareFeedInfo");
  open("room_share");
  phone.http.answer("v2/wolf/share/shareFeedInfo", {});  // no connection
  phone.advance(0.3);
  EXPECT_TRUE(phone.shows("网络请求失败"));
  phone.http.on("v2/wolf/share/shareFeedInfo", parseJson(R"({"ec": 0, "data": {"titleString": "title"}})"));
  open("room_share");
  phone.turn();
  EXPECT_EQ(phone.host.share.params["resource"]["title"].text(), "title");
  phone.host.share.onConfirm.fire(parseJson(R"({"sync_type": "kanu_group", "remote_gid": "g5"})"));
  phone.host.share.onConfirm.fire(Value::map());
  phone.advance(0.3);
  const Value& sent = phone.http.last("v2/wolf/share/sendMsg").params;
  // The id g5 and the kind 2 joined make g52, so one comparison checks both.
  EXPECT_EQ(sent["id"].text() + sent["type"].text(), "g52");
  EXPECT_TRUE(phone.shows("分享成功"));
  EXPECT_EQ(phone.http.count("v2/activity/national/report"), 1);
}

TEST_F(ShareTest, deliversAPictureOnceToTheLastWhoAsked) {
  std::vector<HostCamera::Picked> waiting;
  std::vector<LifeSign> owners;
  phone.host.camera.openAlbum = [&](const LifeSign& owner, HostCamera::Picked picked) {
    owners.push_back(owner), waiting.push_back(picked);
  };
  KXWolfCompentCamera camera(room);
  std::vector<std::string> got;
  camera.openAlbum([&](const std::string& file) { got.push_back("first " + file); });
  camera.openAlbum([&](const std::string& file) { got.push_back("second " + file); });
  // Two rounds over two requests give four chances, yet one delivery is expected: the second
  // request replaces the first, and its own first answer uses it up.
  for (int pick = 0; pick < 2; ++pick) {
    for (std::size_t i = 0; i < waiting.size(); ++i) {
      if (owners[i].on()) waiting[i]("a.png");
    }
  }
  EXPECT_THAT(got, testing::ElementsAre("second a.png"));
}

}  // namespace
}  // namespace kx::room
