/*
 * Plays whole visits to a room against a simulated phone and a local game service, and checks that
 * what the server says reaches the page, the app and the network calls. A test enters a room, lets
 * the service push an event or change its state, advances the phone's clock and then looks at the
 * result. Time moves only through advance, so a check made without it would see the state from
 * before the push.
 */
#include <gmock/gmock.h>

#include "game_room/pages.h"
#include "local_service/attach.h"
#include "local_service/games/blind_date/blindDate.h"
#include "local_service/room/Room.h"
#include "platform/services/HostWolfBridge.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

using testing::HasSubstr;
using testing::Not;

// Whole visits: what the server says once is true wherever it is shown.
class Facts : public testing::Test {
 protected:
  Facts() { addGameRoomPages(phone.host); }
  // Checked after each test, so an error on the phone fails a visit even where its own
  // expectations hold.
  ~Facts() override { EXPECT_THAT(phone.errors, testing::IsEmpty()); }

  // Opens the page and lets three seconds pass for the join before the room is handed out. The id
  // must be one that the service knows, since the pointer is followed unchecked.
  service::Room& enter(std::string_view id) {
    phone.open("KXWolfMain.vela", Value::map({{"roomid", id}}));
    phone.advance(3);
    return *service->room(id);
  }
  // Reads what the page has told the app about the host; without an entry the text is empty.
  std::string appsHost() const { return phone.host.wolf.get("kxwolf_host_info").value_or(""); }

  TestHost phone;
  std::shared_ptr<service::GameService> service = service::serve(phone);
};

TEST_F(Facts, ofAFullSyncAreSeenAtOnce) {
  service::Room& room = enter("1001");
  EXPECT_THAT(appsHost(), HasSubstr("知夏")) << "who was there first";
  room.push(
      parseJson(R"({"eventid": 526, "room_name": "月下新名", "show_roomid": "8888", "hot_num": 600, "online_num": 77,
                          "host_info": {"kanuid": "3", "name": "阿远", "avatar": "portrait_2"}})"));
  phone.advance(0.5);
  for (const char* shown : {"月下新名", "77", "阿远"}) EXPECT_TRUE(phone.shows(shown)) << shown;
  // Heat and room number take turns in the same place, so one look cannot find both. Eleven looks,
  // a second apart, remember whether each has been seen at some time.
  bool heat = false, number = false;
  for (int seconds = 0; seconds < 11; ++seconds, phone.advance(1)) {
    heat = heat || phone.shows("600火爆值");
    number = number || phone.shows("ID 8888");
  }
  EXPECT_TRUE(heat && number) << "in turn";
  EXPECT_THAT(appsHost(), HasSubstr("阿远"));
}

TEST_F(Facts, keepAMaskedHostsNameFromTheApp) {
  service::Room& room = enter("1001");
  room.wearMask("2", true);
  phone.advance(0.5);
  EXPECT_THAT(appsHost(), Not(HasSubstr("知夏")));
  // The event concerns another user and carries no mask. It must not bring the host's name back
  // into what the app is told.
  room.push(parseJson(R"({"eventid": 511, "kanuid": "4", "onlineNum": 3})"));  // somebody leaves
  phone.advance(0.5);
  EXPECT_THAT(appsHost(), HasSubstr(R"("maskState":1)"));
  EXPECT_THAT(appsHost(), Not(HasSubstr("知夏")));
}

TEST_F(Facts, leadAPairToItsHut) {
  service::Room& room = enter("1012");
  const auto seat = room.game->freeSeat(2);
  // The seat is read only if one was found, and ASSERT stops the test here, as the match below
  // needs the user seated.
  ASSERT_TRUE(seat && room.sit("10001", *seat));
  phone.advance(1);
  service::blind_date::match(room, "10001");
  phone.advance(7);
  // Exactly one call: the pair is led to the hut, and not twice.
  EXPECT_EQ(phone.http.count("v2/wolf/cabin/join"), 1);
}

TEST_F(Facts, endWithTheGameThatTheyBelongTo) {
  // The record shares its data with the service's room, so later changes to info are what the
  // server goes on to say. The first ones are made before entering, so that the join already finds
  // them.
  Record info = service->room("1114")->info();
  info.set("stage", 1).set("mvp", parseJson(R"({"kanuid": "3", "name": "阿远", "avatar": "best_of_all"})"));
  service::Room& room = enter("1114");
  EXPECT_TRUE(phone.findPicture("best_of_all"));
  info.set("stage", 0).remove("mvp");
  // Goes to game 15 and then to 14, with the mvp already removed on the server. If the old
  // portrait still showed, it could only have been kept by the page.
  for (const int game : {15, 14}) {
    info.set("model_type", game);
    room.push(Value::map({{"eventid", 521}, {"mode", game}}));
    phone.advance(2);
  }
  EXPECT_TRUE(phone.findPicture("couple_mvp"));
  EXPECT_FALSE(phone.findPicture("best_of_all"));
}

}  // namespace
}  // namespace kx::room
