#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "platform/values/Value.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

// What the points mall sells, as the server lists it, and how its parts look in lists and on cards.
namespace kx::hall {

enum class GoodsType : std::int64_t { Bubble = 1, Card, Entrance, Vehicle, Gift = 13, GiftSkin = 50 };
inline GoodsType typeOf(const Value& goods) { return GoodsType(goods["type"].whole()); }

std::string priceOf(const Value& goods);
std::string kindAndDays(const Value& goods);   // "座驾·7天"
std::string refillText(std::int64_t seconds);  // "距离补货:01时02分05秒"
std::string previewOf(const Value& goods);     // a film, an animation or a picture

// A number beside the picture of what it counts.
class AmountView : public Chained<AmountView, HostLinearLayout> {
 public:
  AmountView(std::string_view icon, double iconSize, double fontSize);
  AmountView& show(std::string_view text, Color color);

 private:
  Ref<HostLabel> m_text;
};

// In the upper right corner of a picture. Two levels make a star, and there is room for ten.
class StarStrip : public Chained<StarStrip, HostLinearLayout> {
 public:
  StarStrip();
  void show(std::int64_t level);
};

}  // namespace kx::hall
