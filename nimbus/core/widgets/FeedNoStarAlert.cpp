/*
 * Tells the user that his meteors don't suffice, by a toast or by a card whose confirming button
 * opens the task page. The card takes `PaperAlert` with a few changes, and its showing and the tap
 * are recorded under one page and action with different ids.
 */
#include "nimbus/core/widgets/FeedNoStarAlert.h"

#include "foundation/logs/RecordUtils.h"
#include "foundation/page/leadOn.h"
#include "nimbus/core/NimbusCommonUtil.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/FeedNormalAlert.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {

void showNoStarAlert(NimbusContext& nimbus) {
  // Whoever has gone on, or writes, is asked nothing.
  if (!isOnTop(nimbus.page()) || nimbus.page().window().typing()) return nimbus.toast(TooFewMeteorsText);
  constexpr std::string_view Page = "orbelle.failure_alert", Action = "window.meteor_short";
  // Runs at a later tap, so `nimbus` must outlast the card.
  const auto earn = [&nimbus] {
    nimbus.open().gotoTaskPage();
    recordClick(nimbus.host(), {.requireId = "12162", .page = Page, .action = Action});
  };
  FeedAlertLook look = PaperAlert;
  look.ground = Color::pair(black(0.4), clear());
  look.title = Weight::Medium;
  // Keeps the title at 18 on narrow phones too.
  look.hasLongTitle = false;
  look.soft = Color::pair({50, 51, 51, 0.5}, white(0.4));
  showFeedNormalAlert(nimbus.page(),
                      {.title = TooFewMeteorsText,
                       .message = "是否查看流星奖励获得方式",
                       .cancel = "暂不",
                       .confirm = "前往",
                       .onConfirm = earn},
                      look);
  // Counts the card alone: the toast above returns before this.
  recordExposure(nimbus.host(), {.requireId = "12169", .page = Page, .action = Action});
}

}  // namespace kx::nimbus
