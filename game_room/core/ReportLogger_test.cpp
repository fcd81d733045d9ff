/*
 * Checks the filter on reports: closed before the switches load, then open for the listed
 * categories, and open for everything on a test page.
 */
#include "game_room/core/ReportLogger.h"

#include "game_room/core/state/StoreFixture.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

using Reports = StoreFixture;

TEST_F(Reports, areSentWhenTheirKindIsWanted) {
  constexpr const char* Path = "report";
  // reportLogan returns nothing, so a report counts as sent when the number of requests to its
  // path has grown.
  const auto sent = [&](RoomContext& of, const char* category) {
    const int before = phone.http.count(Path);
    of.reports().reportLogan(Path, category);
    return phone.http.count(Path) > before;
  };
  EXPECT_FALSE(sent(room, "wolf_room_join")) << "before anybody said so";
  phone.http.on("common/dynamic/getConfig", parseJson(R"({"ec":0,"data":{"wolf_room_kibana_config":
      "{\"report_kibana_switch\":1,\"report_kibana_category\":[\"wolf_room_join\",5]}"}})"));
  room.reports().loadRoomConfigInfo();
  phone.turn();
  EXPECT_TRUE(sent(room, "wolf_room_join"));
  EXPECT_EQ(phone.http.last(Path).params["roomid"], "100");
  EXPECT_TRUE(sent(room, "5"));
  EXPECT_FALSE(sent(room, "wolf_room_quit"));

  // This room has a logger of its own that never loaded switches, so its report passes because of
  // the page alone.
  RoomContext test{phone.host.openPage({"x.vela", parseJson(R"({"url":"https://test/x"})"), ""}), settings};
  EXPECT_TRUE(sent(test, "wolf_room_quit")) << "test pages report everything";
}

}  // namespace
}  // namespace kx::room
