/*
 * Reads and turns the app's switch for this game's messages through the functions in
 * `host.notify`, which answer in JSON. Both ways of turning it go through `change`, which passes
 * on only a confirmed new state.
 */
#include "foundation/page/messageBoxSwitch.h"

#include <utility>

#include "platform/Host.h"
#include "platform/services/HostNotifySwitch.h"
#include "platform/values/Json.h"

namespace kx {
namespace {

constexpr int BusinessId = 52;

Record business() { return Value::map({{"business_id", BusinessId}}); }

void change(const decltype(HostNotifySwitch::open)& turn, bool mayAsk, const LifeSign& owner, MessageBoxChanged done) {
  if (!turn) return;
  const Value which = business().set("business_title", "星沙夜局").set("needAlert", int(mayAsk));
  turn(which, owner, [done = std::move(done)](const std::string& json) {
    const Value answer = parseJson(json);
    if (answer["ec"] == 0 && answer["result"] == 1) done(answer["data"][BusinessId]);
  });
}

}  // namespace

int getMessageBoxStatus(const Host& host) {
  const auto& get = host.notify.get;
  // Without `get` this is 0, so `changeMessageBoxStatus` then chooses `open`.
  return get ? int(parseJson(get(business()))["switch"].whole()) : 0;
}

void turnMessageBoxOn(const Host& host, const LifeSign& owner, MessageBoxChanged done) {
  change(host.notify.open, false, owner, std::move(done));
}

void changeMessageBoxStatus(const Host& host, const LifeSign& owner, MessageBoxChanged done) {
  // The direction follows the state at this moment: two calls before the state has changed ask for
  // the same one.
  change(getMessageBoxStatus(host) == 0 ? host.notify.open : host.notify.close, true, owner, std::move(done));
}

}  // namespace kx
