#pragma once
#include <functional>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {

class Host;

// Whether the app's message box may tell its user about the game: 1 when it may.
int getMessageBoxStatus(const Host& host);
// Both call `done` with the new state; when the app refuses, `done` isn't called.
using MessageBoxChanged = std::function<void(const Value& status)>;
void turnMessageBoxOn(const Host& host, const LifeSign& owner, MessageBoxChanged done);
// Turns it over. The app may ask its user before.
void changeMessageBoxStatus(const Host& host, const LifeSign& owner, MessageBoxChanged done);

}  // namespace kx
