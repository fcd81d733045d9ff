#include "foundation/page/messageBoxSwitch.h"

#include <utility>

#include "platform/Host.h"
#include "platform/services/HostNotifySwitch.h"
#include "platform/values/Json.h"

namespace kx {
namespace {

constexpr int BusinessId = 52;

Value business() { return Value::map({{"business_id", BusinessId}}); }

int statusOf(const Host& host, const Value& business) {
  const auto& get = host.notify.get;
  return get ? int(parseJson(get(business))["switch"].whole()) : 0;
}

}  // namespace

int getMessageBoxStatus(const Host& host) { return statusOf(host, business()); }

void changeMessageBoxStatus(const Host& host, const LifeSign& owner, std::function<void(const Value& status)> done,
                            bool mayAsk) {
  const Value which = business().set("business_title", "星沙夜局").set("needAlert", int(mayAsk));
  const auto& change = statusOf(host, which) == 0 ? host.notify.open : host.notify.close;
  if (!change) return;
  change(which, owner, [done = std::move(done)](const std::string& json) {
    const Value answer = parseJson(json);
    if (answer["ec"] == 0 && answer["result"] == 1) done(answer["data"][BusinessId]);
  });
}

}  // namespace kx
