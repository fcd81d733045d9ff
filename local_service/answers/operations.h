#pragma once
#include <span>
#include <string_view>

#include "local_service/town/Operation.h"
#include "platform/values/Value.h"

// What the service answers: a list of operations for each source here, and what they share.
namespace kx::service {

// The person's words fly over the room's page, and its people hear them.
void letFly(const Request& request, const Value& words);

bool isNewcomer(const Request& request);  // the person has no room yet

// All people by id, with the way to the room where each is now. For people in the room that asks, it is "blank".
Value peopleFrom(const Request& request);

// The part of a list that the phone asks for: from "index" on, and how many at the most.
Value askedOf(const Request& request, const Value& all, std::string_view count = "count");

// The room's owner, and then those who help him, with the time at which each was appointed.
Value managersOf(const Request& request);

void endFlowCard(const Request& request);  // ends the card that brings visitors now, if there is one

std::span<const Operation> roomOperations();
std::span<const Operation> chatOperations();
std::span<const Operation> contestOperations();
std::span<const Operation> peopleOperations();
std::span<const Operation> seatOperations();
std::span<const Operation> giftOperations();
std::span<const Operation> friendOperations();
std::span<const Operation> flowCardOperations();
std::span<const Operation> hallOperations();
std::span<const Operation> newcomerOperations();
std::span<const Operation> personOperations();
std::span<const Operation> pairOperations();
std::span<const Operation> nimbusOperations();
std::span<const Operation> talkOperations();
std::span<const Operation> radioOperations();
std::span<const Operation> liveOperations();
std::span<const Operation> settingOperations();

}  // namespace kx::service
