/*
 * Turns the fields of a goods Value into texts and a preview for the mall, and fills two small
 * views, an amount beside an icon and a row of stars. The text functions keep no state, and both
 * views can be shown anew with other values.
 */
#include "game_hall/pages/mall/Goods.h"

#include <algorithm>

#include "platform/views/HostImageView.h"

namespace kx::hall {
namespace {

// An empty result tells kindAndDays to leave out the kind and its dot.
std::string_view kindOf(const Value& goods) {
  switch (typeOf(goods)) {
    case GoodsType::Bubble: return "气泡";
    case GoodsType::Card: return "卡片";
    case GoodsType::Entrance: return "入场";
    case GoodsType::Vehicle: return "座驾";
    case GoodsType::GiftSkin: return "礼物皮肤";
    default: return "";
  }
}

std::string twoDigits(std::int64_t number) { return (number < 10 ? "0" : "") + std::to_string(number); }

}  // namespace

std::string priceOf(const Value& goods) { return goods["price"].text("50000"); }

// expire is in seconds and cut to whole days: a vehicle with 604800 gives "座驾·7天". Zero or less
// adds no days.
std::string kindAndDays(const Value& goods) {
  constexpr int Day = 86'400;
  const std::string_view kind = kindOf(goods);
  std::string text = kind.empty() ? "" : std::string(kind) + "·";
  if (const std::int64_t valid = goods["expire"].whole(); valid > 0) text += std::to_string(valid / Day) + "天";
  return text;
}

// 3725 gives 01时02分05秒, while 125 has no hour part and gives 02分05秒.
std::string refillText(std::int64_t seconds) {
  const std::string hours = seconds >= 3600 ? twoDigits(seconds / 3600) + "时" : "";
  return "距离补货:" + hours + twoDigits(seconds / 60 % 60) + "分" + twoDigits(seconds % 60) + "秒";
}

std::string previewOf(const Value& goods) {
  return goods[goods["preview_type"].num() == 2 ? "preview_svga" : "preview_pic"].text();
}

AmountView::AmountView(std::string_view icon, double iconSize, double fontSize) {
  across().gap(3).contentGravity({.y = Align::Center});
  add<HostImageView>().image(icon).size(iconSize, iconSize);
  m_text = add<HostLabel>().font(fontSize, Weight::Bold);
}

AmountView& AmountView::show(std::string_view text, Color color) {
  m_text->text(text).color(color);
  return *this;
}

StarStrip::StarStrip() {
  across().gap(2).height(26).corner(13).background(black(0.34)).padding({6, 0, 6, 0}).right(8).top(8);
  contentGravity({.y = Align::Center});
}

// Two levels make one star and an odd rest makes a half: level 5 runs through 5, 3, 1 and gives
// two stars and a half. The cap of 20 allows ten stars. Old stars are removed first, or each call
// would add to them.
void StarStrip::show(std::int64_t level) {
  constexpr std::int64_t Highest = 20;
  removeAll();
  gone(level <= 0);
  for (level = std::min(level, Highest); level > 0; level -= 2)
    add<HostImageView>().image(level > 1 ? "star" : "star_half").size(10, 10);
}

}  // namespace kx::hall
