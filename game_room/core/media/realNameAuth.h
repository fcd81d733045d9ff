#pragma once
#include <functional>
#include <optional>
#include <string>

#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"

// Whether the signed-in user has proved who he is. The phone keeps a digest of the last user of whom the server said
// so.
namespace kx::room {

class RoomContext;

void saveRealNameAuthInfo(RoomContext& room, const UserId& kanuid);  // "": nobody
bool checkUserHaveRealNameAuthFromCache(const RoomContext& room, const UserId& kanuid);

// At once when the phone knows it. Nothing: the server could not say.
using AuthAnswer = std::function<void(std::optional<bool> verified)>;
void checkIsHaveRealNameAuthFromServer(RoomContext& room, const LifeSign& owner, AuthAnswer answer);

std::string realNameAuthGoto(const RoomContext& room);  // leads to the page where he can prove it

}  // namespace kx::room
