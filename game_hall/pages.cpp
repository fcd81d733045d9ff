/*
 * Registers two scripts with the app's navigator: one shows a user's card over whatever is open,
 * the other is the main script, whose "entry" parameter selects a page from a table. The navigator
 * calls the stored closures each time such a page is opened, so they hold their own copy of the
 * settings. An entry that the table lacks ends in a toast, a trace and a closed page. Known pages,
 * unless marked quiet, also tell the app that the user has entered the game.
 */
#include "game_hall/pages.h"

#include <algorithm>
#include <iterator>
#include <memory>
#include <string_view>

#include "foundation/logs/TraceLogger.h"
#include "foundation/page/PageParams.h"
#include "game_hall/core/HallBuild.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/pages/boards/DavoRureRankPage.h"
#include "game_hall/pages/boards/DavoRureRankSettingView.h"
#include "game_hall/pages/boards/KXWolfGameWeekStarListView.h"
#include "game_hall/pages/boards/PastBoardPage.h"
#include "game_hall/pages/friends/KXWolfFriendShipApplyListView.h"
#include "game_hall/pages/friends/KXWolfFriendShipMessageListView.h"
#include "game_hall/pages/friends/KXWolfGameFriendShipCallView.h"
#include "game_hall/pages/friends/KXWolfGameFriendShipPage.h"
#include "game_hall/pages/friends/KXWolfGameFriendShipSettingView.h"
#include "game_hall/pages/home/DavoRureHomePage.h"
#include "game_hall/pages/home/PromotionBroadcastListPage.h"
#include "game_hall/pages/home/WolfRevenueController.h"
#include "game_hall/pages/mall/KXWolfRoomCpnScoreMallPresenter.h"
#include "game_hall/pages/person/DavoRureFlushSettingView.h"
#include "game_hall/pages/person/KXWolfGamePersonLevelView.h"
#include "game_hall/pages/person/KXWolfGamePersonSetView.h"
#include "game_hall/pages/person/KXWolfPersonMainView.h"
#include "game_hall/pages/rooms/AttentionListPage.h"
#include "game_hall/pages/rooms/GameZonePage.h"
#include "game_hall/pages/rooms/WolfCreateRoomBeforePage.h"
#include "game_hall/pages/search/KXWolfGameSearchView.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostWolfBridge.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

// Gives every page class the same function signature, so that a plain pointer to it fits in the
// constexpr table. A class that lacks a constructor from host and settings fails to compile at its
// row.
template <class Shown>
std::unique_ptr<Page> open(PageHost& page, const HallSettings& settings) {
  return std::make_unique<Shown>(page, settings);
}

// What a page may show. Each is a `Page` that is made from its host and the settings. Servers and other pages name the
// entries, so they never change.
constexpr struct {
  // Compared letter by letter, including case. Several entries share one class, such as the five
  // past boards; as only the host and the settings are passed on, that class has to find out from
  // the host which entry was asked for.
  std::string_view entry;
  std::unique_ptr<Page> (*open)(PageHost& page, const HallSettings& settings);
  // False unless a row says otherwise, so a new page is announced to the app by default.
  bool isQuiet = false;  // the app does not hear that somebody is in the game
} Entries[] = {
    {"attention_things", open<AttentionListPage>},
    {"davo_rure_main", open<DavoRureHomePage>},
    {"friendship_apply_list", open<KXWolfFriendShipApplyListView>},
    {"friendship_callList", open<KXWolfGameFriendShipCallView>},
    {"friendship_message_list", open<KXWolfFriendShipMessageListView>},
    {"friendship_page", open<KXWolfGameFriendShipPage>},
    {"friendship_setting", open<KXWolfGameFriendShipSettingView>},
    {"person_center", open<KXWolfPersonMainView>},
    {"person_charm", open<KXWolfGamePersonLevelView>},
    {"person_flush", open<KXWolfGamePersonLevelView>},
    {"person_flush_setting", open<DavoRureFlushSettingView>},
    {"person_set", open<KXWolfGamePersonSetView>},
    {"rank_page", open<DavoRureRankPage>},
    {"rank_page_charm_yes_page", open<PastBoardPage>},
    {"rank_page_rich_yes_page", open<PastBoardPage>},
    {"rank_page_room_last_week_page", open<PastBoardPage>},
    {"rank_page_room_past_page", open<PastBoardPage>},
    {"rank_page_room_yes_page", open<PastBoardPage>},
    {"rank_page_setting_page", open<DavoRureRankSettingView>},
    {"scoreMallPage", open<KXWolfRoomCpnScoreMallPresenter>},
    {"search_page", open<KXWolfGameSearchView>},
    {"week_star_list_page", open<KXWolfGameWeekStarListView>},
    {"WolfCreateRoomBeforePage", open<WolfCreateRoomBeforePage>},
    {"WolfPromotionBroadcastListPage", open<PromotionBroadcastListPage>, true},
    {"WolfRevenueController", open<WolfRevenueController>, true},
    {"WolfSudGamesPrePage", open<GameZonePage>, true},
};

// An older app doesn't know what a newer server sends it to.
std::unique_ptr<Page> refuse(PageHost& page, const std::string& entry) {
  page.toast("功能已更新，请退出星沙夜局再进入", 1);
  // The short wait lets the toast be seen before the page goes. It is tied to the page's life,
  // because the callback holds the page by reference.
  page.after(0.4, page.life(), [&page] { page.close(); });
  // Records the unknown entry together with the installed package version, which shows how far the
  // package is behind what the server asked for.
  TraceLogger(page.host(), {})
      .logTrace({.biz1 = "Vela",
                 .biz2 = "entry_not_found",
                 .biz3 = PackageIdIos,
                 .content = page.window().packageVersion(),
                 .url = entry});
  // Null tells the caller that there is nothing to show; the page stays blank until it closes.
  return nullptr;
}

// The card of the user whom a link names, which takes the place of this page.
std::unique_ptr<Page> openCard(PageHost& page, const HallSettings& settings) {
  // This context lives only for the call, so nothing that runs later may refer to it; the closing
  // callback below takes just the page.
  const HallContext hall(page, settings);
  const UserId kanuid = hall.params().text("kanuid");
  if (kanuid.empty()) page.toast("参数错误", 1);
  hall.showMinProfile(kanuid, int(hall.params().num("type", HallContext::AboveRoom)));
  // With an id the page closes without a wait, since the card is all the user came for. Without
  // one it stays 0.4 seconds for the toast.
  page.after(kanuid.empty() ? 0.4 : 0, page.life(), [&page] { page.close(); });
  return nullptr;
}

}  // namespace

void addGameHallPages(Host& host, const HallSettings& settings) {
  // The parameter may be the temporary of the default argument, gone when this function returns,
  // while pages are opened much later. Both closures share this one copy.
  const auto kept = std::make_shared<const HallSettings>(settings);
  host.navigator.add(CardScript, [kept](PageHost& page) { return openCard(page, *kept); },
                     {PackageIdIos, PackageIdAndroid});
  host.navigator.add(MainScript,
                     [kept](PageHost& page) {
                       // A reference into the host, also held by the closing callback below, so
                       // the host must outlive its pages.
                       const HostWolfBridge& app = page.host().wolf;
                       // A link without an entry opens the home page.
                       const std::string entry = PageParams(page).text("entry", "davo_rure_main");
                       const auto found = std::ranges::find(Entries, entry, [](const auto& row) { return row.entry; });
                       // An unknown entry leaves `found` at the end of the table, where it must
                       // not be read. Each later use of it is therefore behind this flag.
                       const bool isKnown = found != std::end(Entries);
                       std::unique_ptr<Page> shown = isKnown ? found->open(page, *kept) : refuse(page, entry);
                       // Leaves before both the entering call and the closing callback, so the app
                       // hears nothing at all of a quiet page.
                       if (isKnown && found->isQuiet) return shown;
                       // The page has already been made here, so its constructor runs before the
                       // app hears of it. The app may have left the function unset.
                       if (isKnown && app.enterBusiness) app.enterBusiness(MainScript);
                       // After all that the page itself does in the end.
                       page.window().onDestroy(page.life(), [&app] {
                         // Checked when the page is destroyed and not when it is opened, so it is
                         // the app's function of that moment that counts.
                         if (app.exitBusiness) app.exitBusiness(MainScript);
                       });
                       return shown;
                     },
                     {PackageIdIos, PackageIdAndroid});
}

}  // namespace kx::hall
