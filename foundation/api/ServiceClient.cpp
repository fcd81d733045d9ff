#include "foundation/api/ServiceClient.h"

#include <cassert>

#include "foundation/text/Tables.h"
#include "foundation/toast/KZToast.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostHttpClient.h"
#include "platform/services/HostSystem.h"

namespace kx {
namespace {

constexpr std::string_view NetworkFailed = "网络请求失败，请稍后重试";
constexpr double ToastTime = 2;

const Value& first(const Value& a, const Value& b) { return a ? a : b; }

}  // namespace

ServiceClient::ServiceClient(PageHost& page, std::unique_ptr<HostHttpClient> http)
    : m_page(page), m_http(std::move(http)) {}
ServiceClient::~ServiceClient() = default;

Value ServiceClient::codeOf(const ApiReply& reply) { return first(reply.error["errcode"], reply.error["ec"]); }

std::string ServiceClient::messageOf(const ApiReply& reply, bool emFirst) {
  const Value errmsg = reply.error["errmsg"], em = reply.error["em"];
  return (emFirst ? first(em, errmsg) : first(errmsg, em)).text();
}

// The row decides which fields there are, and their order; see Operation.h for its words.
Value ServiceClient::paramsOf(const Operation& operation, const Value& fields) const {
  Value params = Value::map();
  std::string_view rest = operation.fields;
  int taken = 0;
  while (!rest.empty()) {
    const std::string_view word = rest.substr(0, rest.find(' '));
    rest.remove_prefix(std::min(rest.size(), word.size() + 1));
    const std::size_t mark = word.find_first_of("=|?");
    const std::string_view key = word.substr(0, mark), more = mark == word.npos ? "" : word.substr(mark + 1);
    const Value given = fields[key];
    taken += fields.has(key);
    if (mark == word.npos) {
      params.set(key, given);
    } else if (word[mark] == '|') {
      params.set(key, given ? given : Value(more));
    } else if (word[mark] == '?') {
      const std::size_t colon = more.find(':');
      params.set(key, given.flag() ? more.substr(0, colon) : more.substr(colon + 1));
    } else if (given) {
      params.set(key, given);
    } else if (more.starts_with('$')) {
      params.set(key, known(more.substr(1)));
    } else if (more.starts_with('#')) {
      params.set(key, Value(more.substr(1)).whole());
    } else {
      params.set(key, more);
    }
  }
  assert(((operation.rules & AsIs) || taken == fields.size()) && "a field that the row doesn't know");
  if (operation.rules & AsIs) params.merge(fields);
  return params;
}

// ---- The road of a request

void ServiceClient::post(std::string_view path, const Value& params, const LifeSign& owner,
                         std::function<void(const HttpReply&)> done, unsigned rules) const {
  // Without a client there is still an answer: whoever waits for it must go on.
  if (!m_http) {
    m_page.post(owner, [done = std::move(done)] { done({false, {}, {}}); });
    return;
  }
  Value all = rules & Bare ? Value::map() : baseParams();
  if (rules & Unmarked) all.remove("is_test_env");
  m_http->post(path, rules & PageWins ? params.copy().merge(all) : all.merge(params), owner, std::move(done));
}

ApiReply ServiceClient::read(const Operation& operation, const HttpReply& reply) const {
  ApiReply out{reply.ok, 0, "", toTable(reply.data["data"]), reply.data, reply.error, reply.data["timesec"].num()};
  if (!reply.ok) {
    out.code = int(codeOf(out).whole());
    out.message = messageOf(out, operation.toast == Toast::EmFirst);
  } else if ((operation.rules & NeedsEc0) && reply.data["ec"].num() != 0) {
    out.ok = false;
    out.code = int(reply.data["ec"].whole());
    out.message = reply.data["em"].text();
  }
  return out;
}

void ServiceClient::call(const Operation& operation, const Value& fields, const LifeSign& owner, Done done) const {
  const Value params = paramsOf(operation, fields);
  // The toast and the trace belong to the page: they come also when the caller has gone.
  post(
      addressOf(operation), params, m_life,
      [this, operation, params, owner, done = std::move(done)](const HttpReply& http) {
        const ApiReply reply = read(operation, http);
        const LifeSign self = m_life;
        const bool refused = http.ok && !reply.ok;
        const bool shows = refused ? bool(operation.rules & ToastsRefusal) : !reply.ok;
        if (shows && (operation.rules & ToastFirst)) showFailure(operation, reply);
        if (done && owner.on()) done(reply);
        if (!self.on()) return;
        if (shows && !(operation.rules & ToastFirst)) showFailure(operation, reply);
        if (!http.ok && (operation.rules & (Traced | LampTraced))) trace(operation, params, reply);
      },
      operation.rules);
}

void ServiceClient::call(const Operation& operation, Fields fields, const LifeSign& owner, Done done) const {
  call(operation, Value::map(fields), owner, std::move(done));
}

void ServiceClient::call(const Operation& operation, Fields fields) const {
  call(operation, Value::map(fields), m_life, nullptr);
}

// ---- Failures

void ServiceClient::handleServerError(const ApiReply& reply) const {
  const std::string message = messageOf(reply);
  KZToast(m_page, codeOf(reply) && !message.empty() ? message : NetworkFailed, {.seconds = ToastTime});
}

void ServiceClient::showFailure(const Operation& operation, const ApiReply& reply) const {
  const std::string_view message = reply.message.empty() ? operation.otherwise : reply.message;
  switch (operation.toast) {
    case Toast::None: return;
    case Toast::Host:
      if (!message.empty()) m_page.toast(message, m_page.host().system.isIos() ? 1.5 : 1);
      return;
    case Toast::Message:
    case Toast::EmFirst: return KZToast(m_page, message, {.seconds = ToastTime});
    default: return handleServerError(reply);
  }
}

}  // namespace kx
