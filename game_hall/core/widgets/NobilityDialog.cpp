/*
 * Shows a change of nobility level in two ways that share one look: a rise as a card on a layer of
 * the page, whose tap is logged and opens the target, and a loss as a dialog of its own that the
 * caller holds.
 */
#include "game_hall/core/widgets/NobilityDialog.h"

#include "foundation/widgets/NobilityCard.h"
#include "game_hall/core/HallContext.h"
#include "platform/views/HostDialog.h"

namespace kx::hall {
namespace {

constexpr NobilityCard::Look Look{353, 12, 170, {119, 119}};

}  // namespace

void showNobilityRise(const HallContext& hall, HostView& layer, const NobilityNews& news) {
  showNobilityCard(layer, {.icon = news.icon, .text = nobilityRise(news.levelName), .look = Look},
                   [&hall, target = news.gotoUrl] {
                     hall.appLogClick("click_levelup_oyalButton");
                     hall.open(target);
                   });
}

std::unique_ptr<HostDialog> showNobilityLoss(const HallContext& hall, const NobilityNews& news) {
  auto dialog = std::make_unique<HostDialog>(hall.page());
  // Refers to the dialog itself and not to the pointer, so it stays valid when the pointer is
  // returned.
  const auto close = [&shown = *dialog] { shown.dismiss(); };
  const std::string now =
      news.levelName.empty() ? "保级标准，现在贵族身份失效" : "保级标准，现在贵族等级下降为" + news.levelName;
  fillNobilityCard(dialog->content(),
                   {.icon = news.icon.empty() ? "nobility_none" : news.icon,
                    .text = "很遗憾，因为您近30天累计缇币消费未达到" + news.before + now,
                    .title = news.levelName + "特权",
                    .button = "确定",
                    .look = Look},
                   close, close);
  dialog->show();
  return dialog;
}

}  // namespace kx::hall
