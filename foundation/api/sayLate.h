#pragma once
#include <string_view>

#include "foundation/api/ServiceClient.h"

namespace kx {

// For a change whose view tells by itself what came of it: once that view has gone, the phone says it. Its own life
// keeps this, beside what the view shows:
//
//   api.call(op::callFriend, fields, host.life(), sayLate(host, m_life, "召唤成功"), m_life, shows);
//
// A row that says `Toast::Lost` tells of lost answers itself. One that says `Toast::None` doesn't: `failed` is said of
// those, and of refusals without a word.
ServiceClient::Done sayLate(const Host& host, const LifeSign& view, std::string_view granted = "",
                            std::string_view failed = "");

}  // namespace kx
