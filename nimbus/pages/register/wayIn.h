#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "platform/values/Value.h"

namespace kx {
class HostSystem;
}

namespace kx::nimbus {

// Where somebody goes who has just joined: to what the service names, to the feed, or to its place on the app's home.
enum class RegisterWay : std::uint8_t { ServersGoto, FeedList, AppHome };
RegisterWay wayIn(const HostSystem& system, bool inExperiment, std::string_view action);

// What the user chose, as the service wants it: ids joined by commas, each answer at the place of its question.
struct Answers {
  std::string questionIds, answerIds;
};
struct Choice {
  Value question, option;  // their ids
};
Answers joinAnswers(std::span<const Choice> choices);

}  // namespace kx::nimbus
