#include "platform/services/HostShare.h"
#include "platform/simulated/Offer.h"
#include "platform/simulated/simulateServices.h"
#include "platform/values/Json.h"

namespace kx {

// The united panel ends with something shared. The older one stays open until somebody fires its slots.
void simulateShare(Host& host) {
  const Offer offer(host);
  HostShare& share = host.share;
  offer(share.open, "share.open", [&host](const Value&, const LifeSign& owner, auto answer) {
    answerLater(host, owner, std::move(answer),
                toJson(Value::map({{"platformString", "kanu_contacts"}, {"status", 1}})));
  });
  share.show = [&host] { Offer::report(host, "share.show", {host.share.params}); };
  offer(share.closeContacts, "share.closeContacts");
}

}  // namespace kx
