/*
 * Tells the phone's navigator how to make this package's pages. A table pairs script names with
 * factory functions of one signature; addNimbusPages walks it once and registers a closure for
 * each row, and the navigator is handed the script, that closure and the package id. The page
 * itself is made when its closure is called. All closures share one constant copy of the settings,
 * which also carries the functions by which pages show parts of each other.
 */
#include "nimbus/pages.h"

#include <memory>
#include <string_view>

#include "nimbus/core/NimbusSettings.h"
#include "nimbus/core/widgets/FeedInputBar.h"
#include "nimbus/pages/attraction/AttractionFeedDialog.h"
#include "nimbus/pages/attraction/NimbusAttractionPage.h"
#include "nimbus/pages/attraction/PairDialog.h"
#include "nimbus/pages/chats/NimbusIMRemarks.h"
#include "nimbus/pages/chats/NimbusIMSettingPage.h"
#include "nimbus/pages/chats/NimbusNoSpeaAlterView.h"
#include "nimbus/pages/composer/NimbusPublishWave.h"
#include "nimbus/pages/composer/NimbusVoteDialog.h"
#include "nimbus/pages/detail/FeedDetailView.h"
#include "nimbus/pages/detail/FeedNearbyDetailView.h"
#include "nimbus/pages/feed/NimbusFeedMsgPage.h"
#include "nimbus/pages/feed/NimbusFeedPage.h"
#include "nimbus/pages/feed/NimbusHotListView.h"
#include "nimbus/pages/notices/NoticeDetailPage.h"
#include "nimbus/pages/profile/FMHostProfilePage.h"
#include "nimbus/pages/profile/NimbusPersonMiniCardView.h"
#include "nimbus/pages/profile/NimbusProfilePage.h"
#include "nimbus/pages/profile/ProfileMeteorDetailPage.h"
#include "nimbus/pages/profile/ProfileMeteorTaskPage.h"
#include "nimbus/pages/questions/NimbusAnswerHelpDialogView.h"
#include "nimbus/pages/questions/NimbusAnswerHelpPage.h"
#include "nimbus/pages/questions/NimbusAnswerPublishView.h"
#include "nimbus/pages/questions/NimbusHelpDeskView.h"
#include "nimbus/pages/questions/NimbusHelpDetailPage.h"
#include "nimbus/pages/radio/FMFinishedView.h"
#include "nimbus/pages/radio/FMShangMaiPage.h"
#include "nimbus/pages/radio/FeedTopStationView.h"
#include "nimbus/pages/radio/NimbusFMMoreDialog.h"
#include "nimbus/pages/radio/NimbusFMRationDialog.h"
#include "nimbus/pages/radio/NimbusFMStartVoteDialog.h"
#include "nimbus/pages/radio/NimbusFMUserInfoDialog.h"
#include "nimbus/pages/radio/NimbusFMVotePage.h"
#include "nimbus/pages/register/NimbusRegisterPage.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr std::string_view PackageId = "1001546";

// Gives page classes with different types one function signature, so that their factories fit into
// a plain constexpr table. `Shown` must derive from Page and be constructible from a page host and
// the settings; a class that isn't fails to compile in its row.
template <class Shown>
std::unique_ptr<Page> open(PageHost& page, const NimbusSettings& settings) {
  return std::make_unique<Shown>(page, settings);
}

// Each page has a script of its own, by which gotos name it. All are made from their host and the settings.
constexpr struct {
  // The name the navigator gets for this row. It points to a literal, so it stays valid for the
  // whole run.
  std::string_view script;
  std::unique_ptr<Page> (*open)(PageHost& page, const NimbusSettings& settings);
  // Set it by how the page is shown and not by its class name: FMShangMaiPage is a card, while
  // NimbusFMRationDialog is none. A row that leaves it out is no card.
  bool isCard = false;  // lies over another page, which stays in sight
} Pages[] = {
    {"FeedDetailView.vela", open<FeedDetailView>},
    {"FeedNearbyDetailView.vela", open<FeedNearbyDetailView>},
    {"NimbusFeedMsgPage.vela", open<NimbusFeedMsgPage>},
    {"NimbusFeedPage.vela", open<NimbusFeedPage>},
    {"NimbusHotListView.vela", open<NimbusHotListView>},
    {"NimbusAttractionPage.vela", open<NimbusAttractionPage>},
    {"NoticeDetailPage.vela", open<NoticeDetailPage>},
    {"FMHostProfilePage.vela", open<FMHostProfilePage>},
    {"NimbusPersonMiniCardView.vela", open<NimbusPersonMiniCardView>, true},
    {"NimbusProfilePage.vela", open<NimbusProfilePage>},
    {"ProfileMeteorDetailPage.vela", open<ProfileMeteorDetailPage>},
    {"ProfileMeteorTaskPage.vela", open<ProfileMeteorTaskPage>},
    {"NimbusHelpDetailPage.vela", open<NimbusHelpDetailPage>},
    {"NimbusAnswerHelpPage.vela", open<NimbusAnswerHelpPage>},
    {"NimbusHelpDeskView.vela", open<NimbusHelpDeskView>},
    {"NimbusPublishWave.vela", open<NimbusPublishWave>},
    {"NimbusVoteDialog.vela", open<NimbusVoteDialog>, true},
    {"NimbusIMSettingPage.vela", open<NimbusIMSettingPage>},
    {"NimbusIMRemarks.vela", open<NimbusIMRemarks>},
    {"NimbusNoSpeaAlterView.vela", open<NimbusNoSpeaAlterView>, true},
    {"NimbusRegisterPage.vela", open<NimbusRegisterPage>},
    {"FMFinishedView.vela", open<FMFinishedView>},
    {"FMShangMaiPage.vela", open<FMShangMaiPage>, true},
    {"NimbusFMMoreDialog.vela", open<NimbusFMMoreDialog>, true},
    {"NimbusFMRationDialog.vela", open<NimbusFMRationDialog>},
    {"NimbusFMStartVoteDialog.vela", open<NimbusFMStartVoteDialog>},
    {"NimbusFMUserInfoDialog.vela", open<NimbusFMUserInfoDialog>, true},
    {"NimbusFMVotePage.vela", open<NimbusFMVotePage>, true},
};

}  // namespace

// Hands out plain functions, so that a page can open another's dialog or bar through its settings
// without including that page's header.
InPageViews inPageViews() {
  return {.answerComposer = openAnswerComposer,
          .worryDialog = openReceivedWorry,
          .driftDialog = openDriftDialog,
          .pairDialog = openPairDialog,
          .stations = makeStations,
          .commentBar = openCommentBar};
}

void addNimbusPages(Host& host, NimbusSettings settings) {
  // Replaces whatever views the caller had put into the settings. It has to happen before the next
  // line, which moves them into a constant object.
  settings.views = inPageViews();
  const auto kept = std::make_shared<const NimbusSettings>(std::move(settings));
  for (const auto& page : Pages) {
    // The closure outlives this function. `kept` is captured by value and so shares ownership of
    // the settings; `page` may be captured by reference because it names a row of the table, which
    // has static storage.
    const auto make = [kept, &page](PageHost& opened) {
      // The window learns that it is a card before the page's constructor runs.
      if (page.isCard) opened.window().leavesOthersInSight();
      return page.open(opened, *kept);
    };
    host.navigator.add(page.script, make, {PackageId});
  }
}

}  // namespace kx::nimbus
