#pragma once
#include <functional>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {
class Host;
struct ApiReply;
}  // namespace kx

namespace kx::nimbus {

class NimbusContext;

// Makes a visitor a user without a question. `done` hears of the new user, and nothing when the service refuses.
void registerNimUser(NimbusContext& nimbus, std::string_view source, const LifeSign& owner,
                     std::function<void(const Value& user)> done);

// Whoever has left the page before the answer has joined all the same, and everybody hears of it. For the phone's own
// life: `call(URLType::Register, fields, host.life(), joinedAfterAll(nimbus), m_life, ...)`.
std::function<void(const ApiReply& reply)> joinedAfterAll(const NimbusContext& nimbus);

// As the answer to his wish to join tells of him. It needn't say that he is a member now.
Value joinedUser(const Value& answer);

// Somebody has joined: the app's own pages hear of it, and on request the feature's.
void registerDoneNotify(const Host& host, bool alsoScripts = false);
void registerDoneUpdateAvatar(const Host& host);

}  // namespace kx::nimbus
