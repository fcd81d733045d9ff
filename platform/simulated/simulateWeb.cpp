#include <string>

#include "platform/services/HostWebView.h"
#include "platform/simulated/Offer.h"
#include "platform/simulated/simulateServices.h"

namespace kx {

// The pages that it would show are not ours: an address loads, and its place stays clear.
void simulateWeb(Host& host) {
  host.makeWebView = [&host] {
    Ref<HostWebView> view = makeRef<HostWebView>();
    const Offer offer(host);
    offer(view->load, "web.load url", [&host](std::string_view, const LifeSign& owner, HostWebView::Loaded done) {
      answerLater(host, owner, std::move(done), true, std::string());
    });
    offer(view->call, "web.call method json");
    offer(view->destroy, "web.destroy");
    return view;
  };
}

}  // namespace kx
