/*
 * Sends the page's requests to the live service through one of two HTTP clients. The app's version
 * decides both which client is made and whether it gets a bare path or a whole address, so both
 * choices go through isSupportLiveHttp and must stay in step. Requests end in the base class's
 * call(), which draws on the overrides here for addresses, shared parameters and the words of a
 * toast.
 */
#include "live_feed/core/DynamicRequest.h"

#include <utility>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostHttpClient.h"
#include "platform/services/HostSystem.h"
#include "platform/views/PageWindow.h"

namespace kx::live {
namespace {

constexpr Operation Follow{"/qp/home/living/follow",
                           "remoteid src refer_src=nil roomid= time= link_mode=#-1 push_mode=#-1 group_id= pk_type=#0",
                           Toast::Standard, Once};
constexpr std::string_view FollowSource = "m26002";  // where people follow whom no row names another place for

// Without a factory for the live client the version doesn't matter. On iOS the range also has an
// upper end: 3721 passes, 100000 doesn't.
bool isSupportLiveHttp(const Host& host) {
  const HostSystem& system = host.system;
  if (!host.makeLiveHttp) return false;
  return system.isIos() ? system.appVersion >= 3721 && system.appVersion < 100'000 : system.appVersion >= 7345;
}

std::unique_ptr<HostHttpClient> makeClient(const Host& host, const std::string& base) {
  const auto& make = isSupportLiveHttp(host) ? host.makeLiveHttp : host.makeHttp;
  auto client = make ? make() : nullptr;
  if (client) client->setBaseUrl(base);
  return client;
}

}  // namespace

// The base class is initialised before the members, so makeClient still reads `base` before m_base
// takes it over.
DynamicRequest::DynamicRequest(PageHost& page, std::string base)
    : ServiceClient(page, makeClient(page.host(), base)), m_page(page), m_base(std::move(base)) {}

std::string DynamicRequest::getRequestUrl(std::string_view path) const {
  if (isSupportLiveHttp(m_page.host())) return std::string(path);
  // Paths bring their own slash, so those at the end of the base go: "host//" and "/a" give
  // "host/a". A base of nothing but slashes leaves the path alone, as npos + 1 is 0.
  return m_base.substr(0, m_base.find_last_not_of('/') + 1).append(path);
}

// Without a package version app_version is left out as well.
Record DynamicRequest::baseParams() const {
  const std::string& version = m_page.window().packageVersion();
  if (version.empty()) return Value::map();
  return Value::map({{"vela_version", version}, {"app_version", m_page.host().system.appVersion}});
}

ServiceClient::Words DynamicRequest::wording() const {
  return [](const Host&, const Operation&, const ApiReply& reply) {
    return reply.message.empty() ? std::string("网络好像有点问题") : reply.message;
  };
}

void DynamicRequest::say(Toast, std::string_view words) const { m_page.toast(words, toastSeconds()); }

void DynamicRequest::fetchData(std::string_view path, const Value& params, const LifeSign& owner, Done done,
                               unsigned rules) const {
  // The caller's rules are added to AsIs and can't take it away.
  call({path, "", Toast::Standard, AsIs | rules}, params, owner, std::move(done));
}

void DynamicRequest::requestFollow(const Value& streamer, const LifeSign& owner, std::function<void()> followed,
                                   std::function<void(const std::string&)> refused) const {
  call(Follow, {{"remoteid", streamer["kanuid"].text()}, {"src", streamer["followSrc"].text(FollowSource)}}, owner,
       [followed = std::move(followed), refused = std::move(refused)](const ApiReply& reply) {
         // A failed request calls neither function, so a caller must not wait for one of them.
         // `followed` has to be callable, while `refused` may be empty.
         if (!reply.ok) return;
         if (reply.data["status"].flag()) {
           followed();
         } else if (refused) {
           refused(reply.data["msg"].text());
         }
       });
}

}  // namespace kx::live
