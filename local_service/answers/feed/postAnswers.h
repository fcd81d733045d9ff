#pragma once
#include <algorithm>
#include <string>
#include <string_view>

#include "local_service/feed/Waves.h"
#include "local_service/town/Operation.h"
#include "local_service/town/Rooms.h"

// What the operations on posts, people and comments share.
namespace kx::service {

enum Refused : int { TooFewMeteors = 406, Gone = 501 };

inline Waves& waves(const Request& request) { return request.rooms.waves(); }
inline Answer gone() { return refused(Gone, "这条电波已经消失在云穹里"); }

// The id of the post that the request names. Requests don't agree on what it is called.
std::string postOf(const Request& request);
// The words that the person wrote, which travel as a list of pieces.
std::string wordsIn(const Request& request);
bool isRude(std::string_view words);  // the service refuses such words
// The part of a list that is asked for, under `key`.
Record pageOf(const Request& request, std::string_view key, const Value& rows);
// Takes meteors from the person, and writes down for what. False: he has too few.
bool pay(const Request& request, std::int64_t meteors, std::string_view what);
// Gives meteors to a post, and so to its writer.
void light(const Request& request, Record post, std::int64_t meteors);
// The person has done a task, which brings meteors the first time on a day.
void finishTask(const Request& request, std::string_view task);
// A day begins: all tasks are new, and one is done, which is to come.
void renewTasks(const Request& request);

}  // namespace kx::service
