/*
 * Makes a visitor a member with one service call and spreads the news. The handler on the owner's
 * life passes the user to `done` and then tells the app and the pages. The one from joinedAfterAll
 * keeps silent while the page lives and does the telling once it has gone.
 */
#include "nimbus/core/register/registerNimUser.h"

#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/FeedConfig.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostSystem.h"

namespace kx::nimbus {

void registerNimUser(NimbusContext& nimbus, std::string_view source, const LifeSign& owner,
                     std::function<void(const Value& user)> done) {
  const Value fields = Value::map({{"source_type", source}, {"registerSource", 0}});
  const auto joined = [&nimbus, done = std::move(done)](const ApiReply& reply) {
    if (!reply.ok || reply.data.empty()) return;
    // `done` comes first, so whatever it does at once with the user is finished before others hear
    // of him.
    done(joinedUser(reply.data));
    nimbus.app().registerDone();
    registerDoneUpdateAvatar(nimbus.host());
    registerDoneNotify(nimbus.host());
  };
  nimbus.api().call(URLType::RegisterV2, fields, nimbus.host().life(), joinedAfterAll(nimbus), owner, joined);
}

std::function<void(const ApiReply&)> joinedAfterAll(const NimbusContext& nimbus) {
  // Takes the host and a sign of the page's life, not `nimbus` itself, because its work begins
  // when that has ended.
  return [&host = nimbus.host(), page = LifeSign(nimbus.life())](const ApiReply& reply) {
    if (page.on() || !reply.ok || reply.data.empty()) return;
    FeatureUser::tellApp(host, joinedUser(reply.data));
    if (const auto& done = host.nimbus.registered) done();
    registerDoneUpdateAvatar(host);
    registerDoneNotify(host, true);
  };
}

Value joinedUser(const Value& answer) {
  // An existing "register" is kept whatever its value; otherwise the mark goes into a copy and the
  // answer stays as it was.
  return answer.has("register") ? answer : Value(answer.copy().set("register", 1));
}

void registerDoneNotify(const Host& host, bool alsoScripts) {
  host.events.post(Noti::RegisterDone, eventMessage({}, alsoScripts ? NativeSide | ScriptSide : NativeSide));
}

void registerDoneUpdateAvatar(const Host& host) {
  if (host.system.isIos()) host.events.post(Noti::RegisterDoneAvatar, eventMessage({}, NativeSide));
}

}  // namespace kx::nimbus
