/*
 * Opens a room with a crowd on a simulated phone, lets time pass, and collects the names of the
 * music files that the page has asked for. heardIn also expects each of them to be readable, so a
 * missing file fails the test even if its caller looks for other names.
 */
#include <gtest/gtest.h>

#include <QCoreApplication>
#include <set>

#include "app/readMedia.h"
#include "game_room/pages.h"
#include "local_service/attach.h"
#include "platform/services/HostUserProfile.h"
#include "platform/simulated/TestHost.h"

namespace kx {
namespace {

// What a visitor hears who sits down and listens, by the names of the files.
std::set<std::string> heardIn(const char* room, double seconds) {
  TestHost phone;
  phone.host.user.id = "10001";
  const auto service = service::serve(phone, {.crowd = true});
  room::addGameRoomPages(phone.host);
  phone.open("KXWolfMain.vela", Value::map({{"roomid", room}}));
  phone.advance(seconds);
  std::set<std::string> names;
  for (const TestHost::Call& call : phone.calls) {
    if (call.name != "media.playMusic") continue;
    const std::string address = call.arguments["url"].text();
    EXPECT_EQ(readMedia(address).status, 200) << address;
    // Cuts after the last slash or hyphen: "x/y-couple_found_1.mp3" leaves "couple_found_1.mp3".
    // With neither, npos + 1 is 0 and the whole address stays.
    names.insert(address.substr(address.find_last_of("/-") + 1));
  }
  return names;
}

TEST(RoomSounds, areThereWhenAShowPlaysThem) {
  int count = 1;
  char name[] = "app";
  char* words[] = {name, nullptr};
  const QCoreApplication application(count, words);  // knows where the files lie
  const std::set<std::string> couples = heardIn("1014", 320);
  for (const char* sound : {"found_1", "found_2", "finish_1", "finish_2", "finish_3"})
    EXPECT_TRUE(couples.contains("couple_" + std::string(sound) + ".mp3")) << sound;
  EXPECT_FALSE(heardIn("1017", 150).empty());
}

}  // namespace
}  // namespace kx
