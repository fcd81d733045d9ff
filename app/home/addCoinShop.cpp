/*
 * Stands in for the coin page by listening to the links that the navigator opens. A link to that
 * page sends a recharge request to the service, and a good reply updates the balance, wakes the
 * top page and calls say. A failed reply changes nothing and says nothing.
 */
#include "app/home/addCoinShop.h"

#include <memory>
#include <string_view>
#include <utility>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostHttpClient.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostUserProfile.h"
#include "platform/views/PageWindow.h"

namespace kx {

void addCoinShop(Host& host, const std::string& service, std::function<void(const std::string& note)> say) {
  const std::shared_ptr<HostHttpClient> http = host.makeHttp();
  http->setBaseUrl(service);
  const auto sell = [&host, http, say = std::move(say)] {
    const auto sold = [&host, say, coins = host.user.balance.ask()](const HttpReply& reply) {
      if (!reply.ok) return;
      // The balance must be set before the page appears again and before the note is made, as both
      // tell the new sum.
      coins(reply.data["data"]["balance"], false);
      if (PageHost* const page = host.navigator.top()) page->window().appear();  // he is back, and reads what he has
      say("已充值，现有" + std::to_string(host.user.balance.left()) + "缇缇币");
    };
    http->post("v1/vgift/shelf/recharge", {}, host.life(), sold);
  };
  // The earlier handler is moved into the new one and runs first, so listeners added before this
  // call go on working.
  host.navigator.onOpen = [sell, before = std::move(host.navigator.onOpen)](std::string_view link,
                                                                            PageAnimation animation, bool replace) {
    if (before) before(link, animation, replace);
    if (link.find("goto_buy_kanu_gold_model") != link.npos) sell();
  };
}

}  // namespace kx
