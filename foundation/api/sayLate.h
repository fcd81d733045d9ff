#pragma once
#include <string_view>

#include "foundation/api/ServiceClient.h"

namespace kx {

// Shows the result of a change as a toast of the phone when the view that would have shown it has gone. Give it to the
// phone's own life, beside the view's handler:
//
//   api.call(op::callFriend, fields, host.life(), sayLate(host, m_life, "召唤成功"), m_life, shows);
//
// A row with `Toast::Lost` reports lost answers itself. One with `Toast::None` doesn't: `failed` is the toast for
// those, and for refusals without a message.
ServiceClient::Done sayLate(const Host& host, const LifeSign& view, std::string_view granted = "",
                            std::string_view failed = "");

}  // namespace kx
