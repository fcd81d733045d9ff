#pragma once
#include <functional>
#include <string_view>

#include "platform/time/Lifetime.h"

namespace kx {

class PageHost;

// Asks before something costs coins, unless the user has told this question, known by its key, to be silent: for today
// or for good. `pay` runs once when the answer is yes.
void confirmSpend(PageHost& page, std::string_view key, std::string_view question, const LifeSign& owner,
                  std::function<void()> pay);

}  // namespace kx
