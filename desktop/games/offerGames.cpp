/*
 * Replaces the host's makers, so that mini games and web views created from then on are played by
 * this computer. It has to run before the app makes any; a web view made earlier keeps its own
 * load and destroy.
 */
#include "desktop/games/offerGames.h"

#include <memory>
#include <utility>

#include "desktop/games/PlayedGame.h"
#include "desktop/games/PlayedPage.h"
#include "desktop/games/WebCard.h"
#include "platform/Host.h"
#include "platform/services/HostWebView.h"

namespace kx {
namespace {

void playGames(Host& host, HostWebView& view, const std::string& service) {
  // One slot that both functions below share: load fills it, and destroy empties it.
  const auto page = std::make_shared<std::unique_ptr<PlayedPage>>();
  // The former load is moved into the new one, which calls it at the end for games and other pages
  // alike.
  view.load = [&host, &view, service, page, load = std::move(view.load)](std::string_view url, const LifeSign& owner,
                                                                         HostWebView::Loaded done) {
    const Value address = PlayedPage::readAddress(url);
    // The old page goes before the view is cleared, since its board lies in that view.
    page->reset();
    view.removeAll();
    if (address) {
      *page = std::make_unique<PlayedPage>(host, view, service, address);
    } else {
      showWebCard(view, url);
    }
    load(url, owner, std::move(done));
  };
  view.destroy = [page, destroy = std::move(view.destroy)] {
    page->reset();
    destroy();
  };
}

}  // namespace

void offerGames(Host& host, const std::string& service) {
  host.makeGameCenter = nullptr;
  host.makeMiniGame = [&host, service] { return std::make_shared<PlayedGame>(host, service); };
  host.makeWebView = [&host, service, make = std::move(host.makeWebView)] {
    Ref<HostWebView> view = make();
    playGames(host, *view, service);
    return view;
  };
}

}  // namespace kx
