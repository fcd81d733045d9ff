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

// Makes a visitor a member without a question. `done` gets the new user, and isn't called when the service refuses.
void registerNimUser(NimbusContext& nimbus, std::string_view source, const LifeSign& owner,
                     std::function<void(const Value& user)> done);

// A user who leaves the page before the answer has joined all the same: this tells all pages. Give it to the phone's
// own life: `call(URLType::Register, fields, host.life(), joinedAfterAll(nimbus), m_life, ...)`.
std::function<void(const ApiReply& reply)> joinedAfterAll(const NimbusContext& nimbus);

// The user from the answer to his wish to join. The answer may leave out that he is a member now; this adds it.
Value joinedUser(const Value& answer);

// Tells the app's own pages that the user has joined, and with `alsoScripts` the script pages too.
void registerDoneNotify(const Host& host, bool alsoScripts = false);
void registerDoneUpdateAvatar(const Host& host);

}  // namespace kx::nimbus
