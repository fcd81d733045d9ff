#pragma once
#include "platform/values/Value.h"

namespace kx {
class TextStore;
}

// The entries of the personal centre, as the server lists them: chips on the user's card, and further functions.
namespace kx::hall {

class HallContext;
struct RedDotNews;

// Whether something waits behind an entry that the user has not seen. Pages that show it keep the time of the last
// look.
bool hasChipNews(const Value& chip, const RedDotNews& news, const TextStore& preferences);
bool hasFunctionNews(const Value& function, const RedDotNews& news, const TextStore& preferences);

void openPersonItem(HallContext& hall, const Value& item);

}  // namespace kx::hall
