/*
 * Gathers the starting points for tests that go over the whole app, and registers its pages on a
 * test phone. An opening carries the script and parameters to open, and its name tells the tests
 * apart.
 */
#include "app/openings.h"

#include <algorithm>

#include "app/home/HomePage.h"
#include "app/knownPages.h"
#include "app/live/LiveRoomPage.h"
#include "app/nimbus/ChatPage.h"
#include "app/nimbus/RadioRoomPage.h"
#include "app/nimbus/addEncounters.h"
#include "app/nimbus/addFeedHome.h"
#include "app/nimbus/addVotes.h"
#include "app/room/addLanternWish.h"
#include "app/room/knownRooms.h"
#include "game_hall/pages.h"
#include "game_room/pages.h"
#include "live_feed/pages.h"
#include "nimbus/pages.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"

namespace kx {

std::vector<Opening> openings() {
  std::vector<Opening> all;
  for (const KnownPage& page : knownPages()) {
    // Rooms aren't taken from the pages: the loop below adds one opening for each known room.
    if (page.name == "gallery" || page.name == "room") continue;
    Record params = Value::map().merge(parseJson(page.params));
    // Set after the merge, so the page's entry wins over one in its params.
    if (!page.entry.empty()) params.set("entry", page.entry);
    all.push_back({std::string(page.name), std::string(page.script), params});
  }
  for (const KnownRoom& room : knownRooms("local_service/data/rooms"))
    all.push_back({"room_" + room.file, "KXWolfMain.vela", room.params()});
  // Sorted by name, so the order doesn't depend on how pages and rooms were listed.
  std::ranges::sort(all, {}, &Opening::name);
  return all;
}

void addAllPages(TestHost& phone) {
  addHomePage(phone.host);
  room::addGameRoomPages(phone.host);
  hall::addGameHallPages(phone.host);
  nimbus::addNimbusPages(phone.host);
  live::addLiveFeedPages(phone.host);
  addLiveRoom(phone.host);
  addRadioRoom(phone.host);
  addPrivateChats(phone.host);
  addVotes(phone.host);
  addEncounters(phone.host);
  addFeedHome(phone.host);
  addLanternWish(phone.host);
}

}  // namespace kx
