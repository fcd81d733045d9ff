#pragma once
#include <cstdint>
#include <functional>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

// Requests that do more than ask.
namespace kx {
struct ApiReply;
struct Operation;
}  // namespace kx

namespace kx::room {

class RoomContext;
using ApiDone = std::function<void(const ApiReply& reply)>;

// `way` is `op::joinRoom` or `op::rejoinRoom`.
void joinRoom(RoomContext& room, const Operation& way, std::string_view password, const Value& followId,
              const LifeSign& owner, ApiDone done);

// The own user's relations in this room. `done` runs at once with what the phone still knows, then again with the
// server's answer, which the phone keeps.
void requestRelation(RoomContext& room, const LifeSign& owner, ApiDone done);

// Follows the room or stops following it; the store has the new state before `done` runs.
void followRoom(RoomContext& room, bool follow, const LifeSign& owner, ApiDone done);

// Follows the players of a game that has ended: one of them, or all.
enum class FollowTap : std::uint8_t { One = 1, All = 2 };
void quitByFollowUser(RoomContext& room, std::string_view remoteIds, FollowTap tap, const LifeSign& owner,
                      ApiDone done);

// A choice in the game of questions, by the bits of the user's role in it. Any other role chooses nothing.
enum QuestionRole : unsigned { Questioner = 1, Answerer = 2 };
void setSelection(RoomContext& room, unsigned role, const Value& selection, const Value& status, const LifeSign& owner,
                  ApiDone done);

// Makes a dowry gift out of gifts from the own bag.
void dowryCompose(RoomContext& room, const Value& giftId, int count, const Value& bagGifts, const LifeSign& owner,
                  ApiDone done);

// Shows the result of an application for a seat, unless the user got a seat before the answer came.
void sayApplied(const RoomContext& room, std::string_view words, double seconds = 1.5);

// The server compares ids strictly, and knows the own user as "".
void micChangeStatus(RoomContext& room, const Value& remoteId, int status, const LifeSign& owner, ApiDone done);

// A list that the union service keeps as text: "emoji_pannel" or "room_more_tool_pannel". Empty when there is none.
void interactionList(RoomContext& room, std::string_view key, const LifeSign& owner,
                     std::function<void(const Value& list)> done);
void sendInteraction(RoomContext& room, const Value& entry);

}  // namespace kx::room
