#pragma once
#include <functional>
#include <optional>
#include <string>

#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"

// Whether the signed-in user has proved his identity. The phone keeps a digest of the last user for whom the server
// confirmed it.
namespace kx::room {

class RoomContext;

void saveRealNameAuthInfo(RoomContext& room, const UserId& kanuid);  // "" forgets the user
bool checkUserHaveRealNameAuthFromCache(const RoomContext& room, const UserId& kanuid);

// Answers at once when the phone knows it. Nothing: the server could not say.
using AuthAnswer = std::function<void(std::optional<bool> verified)>;
void checkIsHaveRealNameAuthFromServer(RoomContext& room, const LifeSign& owner, AuthAnswer answer);

std::string realNameAuthGoto(const RoomContext& room);  // leads to the page where the user can prove his identity

}  // namespace kx::room
