/*
 * Turns what the service sends into what views show: colour strings into colours, users into names
 * and pictures, counts into short texts. The label helpers build on one another, and nothing here
 * keeps state.
 */
#include "nimbus/core/look.h"

#include <cmath>
#include <vector>

#include "foundation/color/darkTwins.h"
#include "nimbus/core/NimbusContext.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/values/Text.h"
#include "platform/values/Value.h"

namespace kx::nimbus {

// "255,238,219" becomes "255,238,219,1" and so opaque. If the text already has an alpha, that
// stays the fourth number and the added 1 is ignored. Five characters is the length of "0,0,0".
Color StringRGB(std::string_view text) { return text.size() < 5 ? clear() : StringRGBA(trimmed(text) + ",1"); }

Color StringRGBA(std::string_view text) {
  if (text.size() < 7) return clear();
  std::vector<double> channels;
  for (const std::string& run : split(trimmed(text), ",")) {
    // Empty runs don't count as channels, so a doubled comma does no harm, but fewer than four
    // numbers give a clear colour.
    if (!run.empty()) channels.push_back(Value(run).num());
  }
  if (channels.size() < 4) return clear();
  return {int(channels[0]), int(channels[1]), int(channels[2]), channels[3]};
}

HostLabel& addText(HostView& parent, std::string_view text, double size, Color color, Weight weight) {
  return parent.add<HostLabel>().text(text).font(size, weight).color(textPair(color));
}

HostLabel& addNightText(HostView& parent, std::string_view text, double size, double alpha, Weight weight) {
  return parent.add<HostLabel>().text(text).font(size, weight).color(white(alpha));
}

HostLabel& addBadge(HostView& row, std::string_view text, Color ground) {
  HostLabel& badge = addText(row, text, 9, white(), Weight::Bold).align(Align::Center);
  return badge.height(12).padding({4, 0, 4, 0}).corner(6).background(ground).marginLeft(5).centerY().priority(1);
}

std::string pictureOf(const NimbusContext& nimbus, std::string_view idOrAddress) {
  const auto& make = nimbus.host().system.pictureUrl;
  // An address, an empty text or a host without `pictureUrl` gives the text back unchanged.
  if (idOrAddress.empty() || idOrAddress.find("http") != idOrAddress.npos || !make) return std::string(idOrAddress);
  return make(idOrAddress, "");
}

bool isPhoto(std::string_view idOrAddress) { return idOrAddress.size() >= 4; }

std::string nameOf(const Value& user) {
  const std::string remark = user["remark"].text();
  return remark.empty() ? user["name"].text() : remark;
}

std::string formatNumber(double count) { return count > 0 ? countText(count) : ""; }

std::string countText(double count) {
  // Rounds down to one decimal, so a count is never overstated: 1999 gives 19, then 1.9K; 123,456
  // gives 123, then 12.3W.
  if (count >= 10'000) return Value(std::floor(count / 1000) / 10).text() + 'W';
  if (count >= 1000) return Value(std::floor(count / 100) / 10).text() + 'K';
  return Value(count).text();
}

}  // namespace kx::nimbus
