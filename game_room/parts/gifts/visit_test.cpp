/*
 * Plays whole visits to a game room, with the room's pages on a simulated phone and a local
 * service that answers them. A test taps pictures, sends gifts through the service or pushes room
 * events, and then moves the clock on so that the pages can react. What came of it is read from
 * the calls to the phone's gift panel and player, from the painted page, or from the tree of
 * views.
 */
#include <gmock/gmock.h>

#include "game_room/pages.h"
#include "local_service/attach.h"
#include "local_service/room/Room.h"
#include "platform/services/HostGiftPanel.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/TextStore.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::room {
namespace {

// Somebody opens the panel from the dock and gives, first to the host, then to two at once.
TEST(GiftVisit, everybodySeesTheGift) {
  TestHost phone;
  const auto service = service::serve(phone);
  addGameRoomPages(phone.host);
  // As the small window leads back to the room
  phone.open("KXWolfMain.vela", parseJson(R"({"roomid": "1001", "params": {"source": "hall", "ext": {"a": 1}}})"));
  phone.advance(3);
  phone.tapPicture("gift");
  const Value shown = phone.lastCall("gifts.show");
  EXPECT_EQ(shown["id"], "2");
  EXPECT_EQ(phone.giftPanel().sendParams()["source"], "hall");
  EXPECT_EQ(phone.giftPanel().listParams()["ext"], R"({"a":1})");

  const auto give = [&](const char* receivers, const char* id = "304") {
    // The receivers serve as the repeat_id too, so the gift to "2" and the one to "2,3" belong to
    // different runs.
    const Value gift = Value::map({{"gift_id", id}, {"remote_id", receivers}, {"repeat_id", receivers}});
    const Value reply = service->answer("v1/vgift/shelf/send", phone.giftPanel().sendParams().copy().merge(gift));
    // The default of -1 makes a reply without a code fail as well.
    EXPECT_EQ(reply["ec"].num(-1), 0) << toJson(reply);
    phone.advance(1.5);
  };
  give("2");
  EXPECT_EQ(phone.lastCall("gifts.play")["desc"], "送知夏生日蛋糕");
  EXPECT_TRUE(phone.shows("送了知夏1个生日蛋糕"));
  give("2,3");
  EXPECT_EQ(phone.count("gifts.playMulti"), 1);
  EXPECT_TRUE(phone.shows("送了知夏等2人1个生日蛋糕"));
  const std::string page = phone.painting();
  std::size_t badges = 0;
  for (std::size_t at = page.find("gift_cake"); at != page.npos; at = page.find("gift_cake", at + 1)) ++badges;
  EXPECT_EQ(badges, 2u) << "one on each seat";
  give("2", "314");
  const Value crown = phone.lastCall("gifts.play");
  EXPECT_EQ(crown["level"].num(), 6);
  EXPECT_EQ(crown["gift_effect"]["video"], "asset:media/gift_crown.mp4");
  EXPECT_EQ(crown["sender"], crown["receiver"]) << "she alone is crowned";
}

TEST(GiftVisit, showsWhoHasPaidToKeepSomebodyCompany) {
  TestHost phone;
  phone.host.user.avatar = "portrait_7";
  const auto service = service::serve(phone);
  addGameRoomPages(phone.host);
  phone.host.preferences.set("whereIsMyHusbandLastAlertTime_1", "9999-99-99");
  const auto enter = [&phone] {
    phone.open("KXWolfMain.vela", Value::map({{"roomid", "1021"}}));
    phone.advance(4);
  };
  enter();
  phone.tapPicture("gift_lollipop");
  // The first pass looks at the room where the gift was given. The second enters it anew and
  // expects the same portrait without another tap, so the service must have kept it.
  for (const bool isBack : {false, true}) {
    if (isBack) enter();
    phone.advance(8);
    EXPECT_THAT(phone.painting(), testing::HasSubstr("25x25 portrait_7")) << isBack;
    EXPECT_FALSE(phone.findPicture("gift_lollipop")) << isBack;
  }
}

// Claws wait for the one that flies. It goes with the seats of the game.
TEST(GiftVisit, clawsFlyInTheNextGameToo) {
  TestHost phone;
  const auto service = service::serve(phone);
  addGameRoomPages(phone.host);
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}}));
  phone.advance(3);
  service::Room& room = *service->room("1001");
  const auto throwClaw = [&] { room.push(parseJson(R"({"eventid": 597})")); };
  // Walks down from a view and counts the movies that play at the size of a claw. It is a
  // std::function because it calls itself by name, which a lambda held by `auto` can't do.
  const std::function<int(HostView&)> claws = [&](HostView& view) {
    const auto* film = dynamic_cast<HostSvgaPlayer*>(&view);
    int count = film && film->playing() && film->size() == Size{72.5, 67.5};
    for (const Ref<HostView>& child : view.children()) count += claws(*child);
    return count;
  };
  throwClaw();
  phone.advance(0.3);
  EXPECT_EQ(claws(phone.window()), 1);
  for (const int game : {14, 15}) {
    // The last claw was thrown only 0.3 seconds ago. If it kept its turn after the seats have
    // changed, the next one would wait and the count would be 0.
    room.info().set("model_type", game);
    room.push(Value::map({{"eventid", 521}, {"mode", game}}));
    phone.advance(2);
    throwClaw();
    phone.advance(0.3);
    EXPECT_EQ(claws(phone.window()), 1) << game;
  }
}

}  // namespace
}  // namespace kx::room
