/*
 * Holds the rules for radio shows as functions without state: checks of typed text, the menu for a
 * role, the sizes of station cards and the lines of a ticker. They work from their arguments alone
 * and leave showing the result to the caller.
 */
#include "nimbus/pages/radio/RadioShow.h"

#include <algorithm>

#include "platform/services/HostSystem.h"
#include "platform/values/Text.h"
#include "platform/views/Geometry.h"

namespace kx::nimbus {
namespace {

bool isBlank(std::string_view text) { return trimmed(text).empty(); }

// On an unfolded phone the feed takes a part of the width only.
double baseWidth(const HostSystem& system, Size window) {
  // A window of 800 by 1000 is wide, since 800 is at least 666.7; a screen width of 800 then
  // counts as 450.
  const bool isWide = system.isAndroid() && window.width >= window.height * 2 / 3;
  return isWide ? system.screen.width * 9 / 16 : system.screen.width;
}

}  // namespace

std::string_view faultOfShow(std::string_view title, std::string_view desc) {
  if (isBlank(title)) return isBlank(desc) ? "请填写节目名称及描述" : "请填写节目名称";
  return isBlank(desc) ? "请填写补充描述" : "";
}

std::string_view faultOfRadioVote(std::string_view title, const std::vector<std::string>& options) {
  if (isBlank(title)) return "请填写标题";
  // Blank options are skipped wherever they stand, so words in the first and fourth are enough.
  return std::ranges::count_if(options, [](const std::string& option) { return !isBlank(option); }) < 2
             ? "请至少填写两个选项"
             : "";
}

std::span<const RadioItem> menuOf(const Value& role) {
  using enum RadioItem;
  // static, because the returned spans point into these arrays after the call has ended.
  static constexpr RadioItem Host[] = {Edit, Statement, Vote}, Listener[] = {Statement},
                             Warden[] = {ForceClose, Statement, Vote};
  // A role given as text, or a number outside 1 to 3, gets an empty menu.
  if (!role.isNumber()) return {};
  if (role.num() == 1) return Host;
  if (role.num() == 2) return Listener;
  return role.num() == 3 ? std::span<const RadioItem>(Warden) : std::span<const RadioItem>();
}

double stationWidth(const HostSystem& system, Size window, int position, int count) {
  const double width = baseWidth(system, window);
  if (system.isIos()) return width - (count == 1 ? 30 : 55);
  if (count == 1) return width - 5;
  if (position == 1) return width - 20;
  // With a base width of 400 and three stations off iOS, the cards are 380, 345 and 355 wide.
  return width - (position == count ? 45 : 55);
}

StationMargins stationMargins(const HostSystem& system, int position, int count) {
  if (system.isIos()) return {0, 0};
  // Tested before the last position, so a single card, which is both, gets 15 and 10.
  if (position == 1) return {15, 10};
  return {0, position == count ? 15. : 10.};
}

std::vector<Value> tickerOf(const Value& station) {
  std::vector<Value> entries;
  if (station["audience"].isMap()) entries.push_back(station["audience"]);
  for (const Value& message : station["messages"].items()) entries.push_back(message);
  return entries;
}

}  // namespace kx::nimbus
