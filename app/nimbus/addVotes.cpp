/*
 * Adds an action whose page shows nothing: its maker opens two other pages, closes itself and
 * returns no page.
 */
#include "app/nimbus/addVotes.h"

#include <memory>

#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/VelaWidgets.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"

namespace kx {

// The maker runs after this call has ended, when the settings, which may be a temporary default,
// can be gone. So it shares ownership of a copy.
void addVotes(Host& host, const nimbus::NimbusSettings& settings) {
  const auto kept = std::make_shared<const nimbus::NimbusSettings>(settings);
  host.navigator.add("goto_nimbus_vote", [kept](PageHost& page) {
    nimbus::NimbusContext nimbus(page, *kept);
    const Value me = nimbus.user().info();
    const auto open = [&nimbus](std::string_view file, const Value& params) {
      nimbus.host().navigator.open(nimbus.app().gotoVelaString(file, params), PageAnimation::BottomToTop);
    };
    open("NimbusPublishWave.vela", Value::map({{"userName", me["nickName"]}, {"userAvatar", me["userAvatar"]}}));
    open("NimbusVoteDialog.vela", Value::map());
    page.close();  // it has nothing to show itself
    return std::unique_ptr<Page>();
  });
}

}  // namespace kx
