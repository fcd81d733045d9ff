#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "platform/values/Value.h"

namespace kx {
struct HostSystem;
struct Size;
}  // namespace kx

// What the pages around a radio show decide.
namespace kx::nimbus {

// Why a show or a vote can't be sent yet; empty when it can. Spaces alone count as nothing.
std::string_view faultOfShow(std::string_view title, std::string_view desc);
std::string_view faultOfRadioVote(std::string_view title, const std::vector<std::string>& options);

// What the menu of a show offers: to its host, to a listener, and to whoever looks after all shows. Roles are numbers.
enum class RadioItem : std::uint8_t { Edit, ForceClose, Statement, Vote };
std::span<const RadioItem> menuOf(const Value& role);

// The row of stations in the feed. Positions count from 1; the next card looks in at the side.
double stationWidth(const HostSystem& system, Size window, int position, int count);
struct StationMargins {
  double left, right;
};
StationMargins stationMargins(const HostSystem& system, int position, int count);
// What a live station says of itself, one after the other: who listens, then the latest messages.
std::vector<Value> tickerOf(const Value& station);

}  // namespace kx::nimbus
