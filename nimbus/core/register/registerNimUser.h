#pragma once
#include <functional>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx::nimbus {

class NimbusContext;

// Makes a visitor a user without a question. `done` hears of the new user, and nothing when the service refuses.
void registerNimUser(NimbusContext& nimbus, std::string_view source, const LifeSign& owner,
                     std::function<void(const Value& user)> done);

// As the answer to his wish to join tells of him. It needn't say that he is a member now.
Value joinedUser(const Value& answer);

// Somebody has joined: the app's own pages hear of it, and on request the feature's.
void registerDoneNotify(const NimbusContext& nimbus, bool alsoScripts = false);
void registerDoneUpdateAvatar(const NimbusContext& nimbus);

}  // namespace kx::nimbus
