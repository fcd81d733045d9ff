/*
 * Registers one page whose "entry" parameter picks what it shows. When it opens, the entry is
 * looked up in a table, the window is prepared, and the function in the matching row makes the
 * content. An entry without a row gets a toast, and the page closes itself. Apart from that, a
 * listener on the host takes requests to go elsewhere, but acts only while no page shows an open
 * room.
 */
#include "game_room/pages.h"

#include <algorithm>
#include <iterator>
#include <memory>
#include <string>
#include <string_view>

#include "foundation/page/PageParams.h"
#include "game_room/core/KXWolfBuild.h"
#include "game_room/core/actions/RoomJumps.h"
#include "game_room/page/RoomPage.h"
#include "game_room/page/debug/DemoPage.h"
#include "game_room/parts/card/KXWolfUserProfileMain.h"
#include "game_room/small_room/SmallRoomPage.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostWolfBridge.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

// Gives different page types one function signature, so that the table can hold plain function
// pointers.
template <class Shown>
std::unique_ptr<Page> open(PageHost& page, const RoomSettings& settings) {
  return std::make_unique<Shown>(page, settings);
}

// What the page may show. Each is a `Page` that is made from its host and the settings.
constexpr struct {
  std::string_view entry;
  std::unique_ptr<Page> (*open)(PageHost& page, const RoomSettings& settings);
  bool isCard = false;  // lies over another page, which stays in sight
} Entries[] = {
    {"wolfMainRoom", open<RoomPage>},
    {"loveSmallRoom", open<SmallRoomPage>},
    {"userProfile", open<KXWolfUserProfileMain>, true},
    {"test", open<DemoPage>},
};

// An older app doesn't know what a newer server sends it to.
std::unique_ptr<Page> refuse(PageHost& page) {
  page.toast("功能已更新，请退出星沙夜局再进入", 1);
  // The page stays for 0.4 seconds after the toast. The timer is tied to the page's life, so it
  // can't close a page that has already gone.
  page.after(0.4, page.life(), [&page] { page.close(); });
  return nullptr;
}

std::string entryOf(const PageHost& page) { return PageParams(page).text("entry", "wolfMainRoom"); }

// The casts give null for other content and for a page that has none, so a card or a refused page
// counts as no room.
bool hearsOfWays(const std::unique_ptr<PageHost>& page) {
  const auto* const large = dynamic_cast<const RoomPage*>(page->content());
  const auto* const hut = dynamic_cast<const SmallRoomPage*>(page->content());
  return (large && !hasClosed(large->room())) || (hut && !hasClosed(hut->room()));
}

// Pages that were opened above a room tell it where their user wants to go. It may have closed since.
void openWaysWithoutRoom(Host& host) {
  host.events.on("close_wolfgame_room", host.life(), [&navigator = host.navigator](const Value& message) {
    if (std::ranges::none_of(navigator.pages(), hearsOfWays)) navigator.open(payloadOf(message)["msg"].text());
  });
}

}  // namespace

void addGameRoomPages(Host& host, const RoomSettings& settings) {
  openWaysWithoutRoom(host);
  // The opener runs long after this call, when the caller's settings, perhaps the temporary
  // default, may be gone. So it shares a copy.
  const auto kept = std::make_shared<const RoomSettings>(settings);
  host.navigator.add(MainScript,
                     [kept](PageHost& page) -> std::unique_ptr<Page> {
                       const std::string entry = entryOf(page);
                       const auto found = std::ranges::find(Entries, entry, [](const auto& row) { return row.entry; });
                       // An unknown entry leaves `found` at the table's end, which must not be
                       // read. Both uses below therefore test this first.
                       const bool isKnown = found != std::end(Entries);
                       const bool isCard = isKnown && found->isCard;
                       if (page.host().system.keepsStatusBarApart()) page.window().hideStatusBar();
                       if (!isCard) {
                         // A refused page isn't a card, so it too reports its exit. A card
                         // doesn't, as the page below it goes on.
                         page.window().background(Color{14, 24, 60}).onDestroy(page.life(), [&wolf = page.host().wolf] {
                           if (wolf.exitBusiness) wolf.exitBusiness(MainScript);
                         });
                       }
                       if (isCard) page.window().leavesOthersInSight();
                       return isKnown ? found->open(page, *kept) : refuse(page);
                     },
                     {PackageIdIos, PackageIdAndroid});
}

}  // namespace kx::room
