#include "game_room/pages.h"

#include <algorithm>
#include <cstdint>
#include <iterator>
#include <memory>
#include <string>
#include <string_view>

#include "foundation/page/PageParams.h"
#include "game_room/core/KXWolfBuild.h"
#include "game_room/core/RoomVisit.h"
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

template <class Shown>
std::unique_ptr<Page> open(PageHost& page, const RoomSettings& settings) {
  return std::make_unique<Shown>(page, settings);
}

// What the page may show. Each is a `Page` that is made from its host and the settings.
enum class Kind : std::uint8_t {
  Room,
  Card,  // lies over another page, which stays in sight
  Other,
};
constexpr struct {
  std::string_view entry;
  std::unique_ptr<Page> (*open)(PageHost& page, const RoomSettings& settings);
  Kind kind;
} Entries[] = {
    {"wolfMainRoom", open<RoomPage>, Kind::Room},
    {"loveSmallRoom", open<SmallRoomPage>, Kind::Room},
    {"userProfile", open<KXWolfUserProfileMain>, Kind::Card},
    {"test", open<DemoPage>, Kind::Other},
};

// An older app doesn't know what a newer server sends it to.
std::unique_ptr<Page> refuse(PageHost& page) {
  page.toast("功能已更新，请退出星沙夜局再进入", 1);
  page.after(0.4, page.life(), [&page] { page.close(); });
  return nullptr;
}

std::string entryOf(const PageHost& page) { return PageParams(page).text("entry", "wolfMainRoom"); }

const RoomVisit* visitOn(const PageHost& page) { return dynamic_cast<const RoomVisit*>(page.content()); }

// Whoever is in the room already comes back to it, and keeps his seat: the pages above it close, this one unseen. Who
// follows somebody names the room where that person was last, and has yet to hear where he is now.
bool leadsBack(PageHost& page) {
  const PageParams params(page);
  if (params.num("enter_type") == FollowsSomebody) return false;
  HostNavigator& navigator = page.host().navigator;
  const auto& pages = navigator.pages();
  auto there = std::ranges::find_if(pages, [room = params.text("roomid"), entry = entryOf(page)](const auto& open) {
    const RoomVisit* visit = visitOn(*open);
    return visit && visit->isIn(room) && entryOf(*open) == entry;
  });
  if (there == pages.end()) return false;
  visitOn(**there)->getBack(page);
  navigator.close(page, PageAnimation::None);
  navigator.popTo(**there);
  return true;
}

// Whoever is in another room passes its door first.
bool isHeldBack(PageHost& page) {
  return std::ranges::any_of(page.host().navigator.pages(), [&page](const auto& open) {
    const RoomVisit* visit = visitOn(*open);
    return visit && visit->isInside() && visit->holdsBack(page);
  });
}

// Pages that were opened above a room tell it where their user wants to go. It may have closed since.
void openWaysWithoutRoom(Host& host) {
  host.events.on("close_wolfgame_room", host.life(), [&navigator = host.navigator](const Value& message) {
    const bool isHeard = std::ranges::any_of(navigator.pages(), [](const auto& page) {
      const RoomVisit* visit = visitOn(*page);
      return visit && !visit->isOver();
    });
    if (!isHeard) navigator.open(payloadOf(message)["msg"].text());
  });
}

}  // namespace

void addGameRoomPages(Host& host, const RoomSettings& settings) {
  openWaysWithoutRoom(host);
  const auto kept = std::make_shared<const RoomSettings>(settings);
  const auto window = std::make_shared<WindowDoor>();
  host.navigator.add(MainScript,
                     [kept, window](PageHost& page) -> std::unique_ptr<Page> {
                       const std::string entry = entryOf(page);
                       const auto found = std::ranges::find(Entries, entry, [](const auto& row) { return row.entry; });
                       const bool isKnown = found != std::end(Entries);
                       const bool isCard = isKnown && found->kind == Kind::Card;
                       const bool isRoom = isKnown && found->kind == Kind::Room;
                       if (isRoom && (leadsBack(page) || isHeldBack(page) || window->holdsBack(page))) return nullptr;
                       if (page.host().system.keepsStatusBarApart()) page.window().hideStatusBar();
                       if (!isCard) {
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
