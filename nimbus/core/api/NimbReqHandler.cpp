/*
 * Adapts the general `ServiceClient` to this package: it supplies the HTTP client, the common
 * fields, the addresses, the words for failures and what to do after a lost wish. Requests of a
 * page run through the inherited `call`, while `later` makes a separate client for a request that
 * may outlive the page.
 */
#include "nimbus/core/api/NimbReqHandler.h"

#include <memory>
#include <utility>

#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/NimbusSettings.h"
#include "nimbus/core/Posts.h"
#include "platform/Host.h"
#include "platform/services/HostHttpClient.h"
#include "platform/values/Json.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

std::unique_ptr<HostHttpClient> makeClient(const NimbusContext& nimbus) {
  // A host that can't make clients gives null, which `later` has to test for.
  std::unique_ptr<HostHttpClient> http = nimbus.host().makeHttp ? nimbus.host().makeHttp() : nullptr;
  if (http) http->setBaseUrl(nimbus.settings().service);
  return http;
}

}  // namespace

NimbReqHandler::NimbReqHandler(NimbusContext& nimbus)
    : ServiceClient(nimbus.page(), makeClient(nimbus)), m_nimbus(nimbus) {}

Record NimbReqHandler::baseParams() const {
  const std::string& version = m_nimbus.page().window().packageVersion();
  return Value::map({{"is_vela", 1}, {"vela_version", version.empty() ? "bundle" : version}, {"nimbusVersion", "3"}});
}

NimbReqHandler::Later NimbReqHandler::later(const Operation& operation) const {
  // Address and common fields are worked out now, because the page may be gone when the fields
  // arrive. The lambda therefore holds no `this`, only the host by reference. The client is shared
  // because a `std::function` must be copyable.
  return [http = std::shared_ptr<HostHttpClient>(makeClient(m_nimbus)), address = addressOf(operation),
          common = Value(baseParams()), &host = m_nimbus.host()](const Value& fields, std::function<void(bool)> done) {
    if (!http) return done(false);
    // Each call merges into its own copy, so fields of one request don't stay for the next. The
    // host's life, not the page's, keeps the request going.
    http->post(address, common.copy().merge(fields), host.life(),
               [done = std::move(done)](const HttpReply& reply) { done(reply.ok); });
  };
}

std::string NimbReqHandler::addressOf(const Operation& operation) const {
  const std::string path(operation.path);
  // Gift operations get a whole address of their own; other paths are left for the client's base
  // address.
  return operation.service == Service::Gift ? m_nimbus.settings().gifts + path : path;
}

ServiceClient::Words NimbReqHandler::wording() const {
  return [](const Host&, const Operation& operation, const ApiReply& reply) -> std::string {
    if (operation.toast == Toast::Lost && !reply.isLost()) return "";
    const std::string_view failed = operation.otherwise.empty() ? NetworkFailed : operation.otherwise;
    // The service's own words come first. Without them a lost answer gives the operation's words
    // or the general ones, and a refusal gives none.
    return reply.error["errmsg"].text(reply.isLost() ? failed : "");
  };
}

void NimbReqHandler::say(Toast, std::string_view words) const { m_nimbus.page().toast(words, 1.5, 1); }

// It was about a post, which may stand in several lists, or answered a worry.
void NimbReqHandler::wishWasLost(const Value& params) const {
  // Both ids are tried, and one that is absent is skipped, so a request with neither looks up
  // nothing.
  for (const Value& post : {postIdIn(params), worryIdIn(params)}) {
    if (!post.text().empty()) m_nimbus.posts().lookUp(post);
  }
}

std::string commentContent(std::string_view text) {
  return toJson(Value::list({Value::map({{"type", 1}, {"text", text}})}));
}

}  // namespace kx::nimbus
