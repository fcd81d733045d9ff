#pragma once
#include <string>

#include "foundation/api/ServiceClient.h"

namespace kx {

// For a change whose page tells by itself what came of it, in a row that says `Toast::Lost`: once that page has gone,
// or another lies above it, it is said on the one that people see now. The phone's own life keeps it, beside what the
// page shows:
//
//   api.call(op::callFriend, fields, host.life(), sayLate(host, m_life, "召唤成功"), m_life, shows);
//
// A row that says `Toast::None` is silent about lost answers too: `failed` is said of those, and of refusals without a
// word.
ServiceClient::Done sayLate(const Host& host, const LifeSign& page, std::string granted = "", std::string failed = "");

}  // namespace kx
