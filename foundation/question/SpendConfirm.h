#pragma once
#include <functional>
#include <string_view>

#include "platform/time/Lifetime.h"

namespace kx {

class PageHost;
class QuestionCard;

// Asks before something costs coins, and calls `pay` once when the user agrees. When he has silenced the question of
// this key, for today or for good, `pay` runs at once. Gives the question, so that the caller can close it, or nothing.
QuestionCard* confirmSpend(PageHost& page, std::string_view key, std::string_view question, const LifeSign& owner,
                           std::function<void()> pay);
bool isSpendSilent(const PageHost& page, std::string_view key);  // a purchase would not ask

}  // namespace kx
