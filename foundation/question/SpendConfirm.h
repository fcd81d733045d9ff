#pragma once
#include <functional>
#include <string_view>

#include "platform/time/Lifetime.h"

namespace kx {

class PageHost;
class QuestionCard;

// Asks before something costs coins, unless the user has told this question, known by its key, to be silent: for today
// or for good. `pay` runs once when the answer is yes. Gives the question, for those who may have to take it back;
// nothing when it is silent.
QuestionCard* confirmSpend(PageHost& page, std::string_view key, std::string_view question, const LifeSign& owner,
                           std::function<void()> pay);
bool isSpendSilent(const PageHost& page, std::string_view key);  // it would pay without a word

}  // namespace kx
