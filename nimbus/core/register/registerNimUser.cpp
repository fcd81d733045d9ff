#include "nimbus/core/register/registerNimUser.h"

#include "nimbus/core/FeedConfig.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostSystem.h"

namespace kx::nimbus {

void registerNimUser(NimbusContext& nimbus, std::string_view source, const LifeSign& owner,
                     std::function<void(const Value& user)> done) {
  const Value fields = Value::map({{"source_type", source}, {"registerSource", 0}});
  nimbus.api().call(URLType::RegisterV2, fields, owner, [&nimbus, done = std::move(done)](const ApiReply& reply) {
    if (!reply.ok || reply.data.empty()) return;
    done(joinedUser(reply.data));
    nimbus.app().registerDone();
    registerDoneUpdateAvatar(nimbus);
    registerDoneNotify(nimbus);
  });
}

Value joinedUser(const Value& answer) {
  return answer.has("register") ? answer : Value(answer.copy().set("register", 1));
}

void registerDoneNotify(const NimbusContext& nimbus, bool alsoScripts) {
  nimbus.host().events.post(Noti::RegisterDone, eventMessage({}, alsoScripts ? NativeSide | ScriptSide : NativeSide));
}

void registerDoneUpdateAvatar(const NimbusContext& nimbus) {
  if (nimbus.host().system.isIos()) nimbus.host().events.post(Noti::RegisterDoneAvatar, eventMessage({}, NativeSide));
}

}  // namespace kx::nimbus
