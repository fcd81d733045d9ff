/*
 * Keeps the text of the week-star rules and opens it as a sheet over the page. content turns the
 * table into a list of titled sections, which fillRuleContent lays out in a column that scrolls
 * under a fixed heading.
 */
#include "game_hall/pages/boards/weekStars.h"

#include "foundation/page/AppBridge.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/core/widgets/KXWolfRulePage.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostScrollView.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

// Shorter sections leave the rest of their lines empty, and content skips those. The rewards fill
// all 14, so one more line there needs a larger array.
constexpr struct {
  std::string_view title, lines[14];
} Rules[] = {
    {"活动时间", {"每周一00:00:00至周日23:59:59"}},
    {"活动奖励",
     {"礼物王奖励", "1.进入房间时全站广播，每天1次，持续7天", "2.个人资料卡展示“礼物王”标签",
      "3.获得周星礼物7天冠名权，由官方人员联系安排", "星推官奖励", "1.进入房间时全站广播，每天1次，持续7天",
      "2.个人资料卡展示“星推官”标签", "冠名奖励", "1.冠名全部周星礼物：价值520缇缇币的礼物1个",
      "2.冠名3个周星礼物：价值399缇缇币的礼物1个", "3.冠名2个周星礼物：价值199缇缇币的礼物1个",
      "同时满足多档时，仅发放最高一档奖励", "单项最佳", "仅冠名1个礼物且收到该礼物超过20个：头像框7天"}},
    {"活动规则",
     {"1.活动以自然周为周期，周一0:00至周日24:00；每期有4个指定礼物，不定期更换",
      "2.周星榜统计活动期间用户在房间内收到的指定礼物数量，贡献榜统计送出的指定礼物数量", "3.数量相同时，排名随机先后",
      "4.背包中的礼物不计入榜单", "5.冠名文字限2个字，请于周一14:00前通过“星沙官方小助手”与官方人员确认"}},
    {"注意事项", {"如有违反活动规则或平台行为规范的行为，平台有权收回奖励及礼物收益，情节严重的将依法追究责任"}},
};

Value content() {
  Record sections = Value::list();
  for (const auto& rule : Rules) {
    Record lines = Value::list();
    for (const std::string_view line : rule.lines) {
      if (!line.empty()) lines.add(line);
    }
    sections.add(Value::map({{"title", rule.title}, {"content", lines}}));
  }
  return sections;
}

}  // namespace

// The bar above the area stays in reach, and a strip under it closes the sheet.
void showWeekStarRules(const HallContext& hall, HostView& area) {
  PopoverContainerView& sheet = openSheet(hall.page(), &area).ground({});
  HostLinearLayout& panel = sheet.panel().height(Dim::match());
  // The margin leaves the strip free: 190.5 at a scale of 1. It is set again whenever the window's
  // size changes, as the scale may then differ; hall and panel are held by reference and must
  // outlive this.
  hall.page().window().onSize(panel, [&hall, &panel](Size) { panel.marginTop(190.5 * hall.scale()); });
  HostView& body = panel.corner(15, Corners::Top).add<HostView>().width(Dim::match()).weight(1);
  body.add<HostLabel>().text("活动规则").font(18, Weight::Bold).color({181, 92, 32}).centerX().top(16);
  HostScrollView& scroll = body.add<HostScrollView>().left(20).right(20).top(50).bottom(0);
  HostLinearLayout& column = scroll.indicator(false).add<HostLinearLayout>().width(Dim::match());
  // Lets the last line scroll clear of the window's lower margin, with 15 to spare.
  column.padding({0, 0, 0, hall.app().windowBottomMargin() + 15});
  fillRuleContent(column, content());
}

}  // namespace kx::hall
