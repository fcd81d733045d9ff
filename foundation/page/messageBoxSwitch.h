#pragma once
#include <functional>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {

class Host;

// Whether the app's message box may tell its user about the game: 1 when it may.
int getMessageBoxStatus(const Host& host);
// Turns it over; `done` hears the new state, and nothing when the app refused. The app may ask its user before.
void changeMessageBoxStatus(const Host& host, const LifeSign& owner, std::function<void(const Value& status)> done,
                            bool mayAsk = false);

}  // namespace kx
