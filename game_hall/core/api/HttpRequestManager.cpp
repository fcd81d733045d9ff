/*
 * Binds the general service client to the hall. It makes the HTTP client with the game's base
 * address, supplies the parameters that go with the requests, fills in the user's id where a row
 * asks for it, and picks the server by the row's service. Lists take a path of their own through
 * loadList and then go the same way as other calls.
 */
#include "game_hall/core/api/HttpRequestManager.h"

#include <cassert>
#include <utility>

#include "foundation/page/AppBridge.h"
#include "foundation/page/PageParams.h"
#include "game_hall/core/HallBuild.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/core/HallSettings.h"
#include "platform/Host.h"
#include "platform/services/HostHttpClient.h"
#include "platform/services/HostLocation.h"
#include "platform/services/HostSystem.h"

namespace kx::hall {
namespace {

// Gives null when the host offers no way to make a client; otherwise the base address is set
// before anyone can send with it.
std::unique_ptr<HostHttpClient> makeClient(const HallContext& hall) {
  if (!hall.host().makeHttp) return nullptr;
  auto http = hall.host().makeHttp();
  http->setBaseUrl(hall.settings().game);
  return http;
}

}  // namespace

HttpRequestManager::HttpRequestManager(HallContext& hall)
    : ServiceClient(hall.page(), makeClient(hall)), m_hall(hall) {}

// Built anew for each request, so parentTraceId differs every time, while roomTraceId stays the
// same as long as the app keeps its value.
Record HttpRequestManager::baseParams() const {
  const PageParams& page = m_hall.params();
  Record params =
      Value::map({{"parentTraceId", randomId()},
                  {"roomTraceId", m_hall.app().getBusinessDataFromNative("kx_wolf_room_trace_id").value_or("")},
                  {"source", page.text("source")},
                  {"inner_source", page.text("inner_source")},
                  {"ext", page.text("ext")},
                  {"osType", m_hall.host().system.isIos() ? "iOS" : "android"},
                  {"innerVersion", m_hall.host().system.appVersion},
                  {"bv", KXWolfInnerVersion},
                  {"bm", KXWolfInnerModel}});
  // The key is left out on other pages, not sent as 0.
  if (page.showsDebugView()) params.set("is_test_env", 1);
  return params;
}

Value HttpRequestManager::known(std::string_view name) const {
  if (name == "self") return m_hall.app().getCurrentKanuId();
  assert(!"a row names something unknown");
  return {};
}

// Union paths get their server in front; the rest stay relative to the base address from
// makeClient.
std::string HttpRequestManager::addressOf(const Operation& operation) const {
  const std::string path(operation.path);
  return operation.service == Service::Union ? m_hall.settings().unions + path : path;
}

void HttpRequestManager::loadList(const Operation& operation, std::string_view path, Fields fields,
                                  const LifeSign& owner, Done done) const {
  constexpr int ForLists = 7;
  // The rows are shared constants, so the tab's path goes into a copy.
  Operation list = operation;
  list.path = path;
  call(list, fields, owner, std::move(done));
  // Servers sort by the last place that the phone knows; asking makes it find a newer one.
  if (const auto& place = m_hall.host().location.cached) place(ForLists, m_hall.life(), [](const Value&) {});
}

}  // namespace kx::hall
