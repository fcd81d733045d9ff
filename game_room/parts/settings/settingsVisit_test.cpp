/*
 * Runs the game room's pages against a local service in one simulated phone, from the toolbar to
 * the saved record. The notice and the password are written through the settings sheet and looked
 * for first in the service's room, then on the sheet opened anew.
 */
#include <gmock/gmock.h>

#include "game_room/pages.h"
#include "local_service/attach.h"
#include "local_service/room/Room.h"
#include "platform/simulated/TestHost.h"
#include "platform/views/HostEditText.h"

namespace kx::room {
namespace {

// The owner of a room changes it, and the service knows.
TEST(SettingsVisit, changesTheOwnRoom) {
  TestHost phone;
  const auto service = service::serve(phone);
  addGameRoomPages(phone.host);
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1002"}}));
  phone.advance(3);
  const auto tap = [&phone](std::string_view text) {
    phone.tap(text);
    phone.advance(1);
  };
  const auto openSettings = [&] {
    phone.tapPicture("set");
    phone.advance(1);
    const double tools = phone.find("分享")->toWindow().y;
    phone.drag({340, tools}, {140, tools}, 3);  // slowly, so that the row does not run on
    phone.advance(1);
    tap("房间设置");
  };
  // The tap lands at x 350 on the row's own height, because a row opens at its right end.
  const auto edit = [&](std::string_view row, std::string_view text) {
    phone.tap({350, phone.find(row)->frameInWindow().center().y});
    phone.advance(1);
    phone.find<HostEditText>()->text(text);
    phone.turn();
    tap("保存");
  };
  openSettings();
  edit("公告", "今晚有歌");
  edit("密码", "1234");
  // A tap above the sheet closes it, so the second opening has to build its rows afresh.
  phone.tap({180, 60});
  phone.advance(1);
  EXPECT_EQ(service->room("1002")->info()["room_notice"].text(), "今晚有歌");
  EXPECT_EQ(service->room("1002")->rules()["password"].text(), "1234");

  openSettings();
  EXPECT_TRUE(phone.shows("今晚有歌"));
  EXPECT_TRUE(phone.shows("1234"));
  EXPECT_THAT(phone.errors, testing::IsEmpty());
}

}  // namespace
}  // namespace kx::room
