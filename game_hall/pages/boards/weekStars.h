#pragma once
#include <string>
#include <string_view>

#include "foundation/text/ShortNumber.h"
#include "platform/values/Value.h"

namespace kx {
class HostView;
}

// What the parts of the week-star page share.
namespace kx::hall {

class HallContext;

constexpr int WeekGifts = 4;

// Who received most of a gift, and who sent most.
struct WeekBoard {
  std::string_view title, last;
  std::string_view verb, more, nothing;
};
constexpr WeekBoard WeekBoards[] = {{"周星榜", "上周周星", "收到", "再收", "未收到礼物"},
                                    {"贡献榜", "上周贡献之星", "送出", "再送", "未送出礼物"}};

constexpr NumberForm StarForm{{{100'000'000, 100'000'000, 0, "亿"}, {10'000'000, 10'000, 0, "万"}}, true};
inline std::string starCount(const Value& count) { return shortCount(count, StarForm) + "个"; }

void showWeekStarRules(const HallContext& hall, HostView& area);

}  // namespace kx::hall
