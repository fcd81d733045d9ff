#pragma once
#include <functional>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx::hall {

class HallContext;

// A card in which the user turns to the gift that keeps others company. `chosen` hears of the one that the server has
// accepted, `closed` of every end, also when there are no gifts to choose from.
struct CompanyGiftChoice {
  Value current;
  std::function<void(const Value& gift)> chosen;
  std::function<void()> closed;
};
void chooseCompanyGift(HallContext& hall, const LifeSign& owner, const CompanyGiftChoice& choice);

}  // namespace kx::hall
