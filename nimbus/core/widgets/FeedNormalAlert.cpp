#include "nimbus/core/widgets/FeedNormalAlert.h"

#include <algorithm>

#include "nimbus/core/widgets/ZoomCard.h"
#include "platform/PageHost.h"
#include "platform/views/HostLabel.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr double Wide = 315;

HostLabel& addWords(HostView& card, std::string_view text, double size, Color color, Weight weight = Weight::Regular) {
  return card.add<HostLabel>()
      .text(text)
      .font(size, weight)
      .color(color)
      .lines(0)
      .align(Align::Center)
      .maxWidth(Wide - 60);
}

}  // namespace

void showFeedNormalAlert(PageHost& page, const RemindAlert& alert, const FeedAlertLook& look) {
  ZoomCard& ground = openZoomCard(
      page, {.width = std::min(page.window().size().width - 60, Wide), .closesOutside = alert.closesOutside});
  ground.background(look.ground);
  HostLinearLayout& card = ground.card();
  card.background(look.card).padding({0, 40, 0, 0});
  addWords(card, alert.title, 18, look.ink, look.title);
  addWords(card, alert.message, 14, look.soft).marginTop(5).gone(alert.message.empty());
  card.add<HostView>().width(Dim::match()).height(0.5).marginTop(40).background(look.line);
  HostLinearLayout& row = card.add<HostLinearLayout>().across().width(Dim::match()).height(62);
  const auto addButton = [&](std::string_view text, const std::function<void()>& action, Color color, Weight weight) {
    HostView& button = row.add<HostView>().weight(1).height(Dim::match());
    button.add<HostLabel>().text(text).font(16, weight).color(color).center();
    button.onTap([&ground, action] {
      const auto then = action;  // it may close the page
      ground.dismiss();
      if (then) then();
    });
  };
  addButton(alert.cancel, alert.onCancel, look.ink, Weight::Regular);
  addButton(alert.confirm, alert.onConfirm, look.confirm, Weight::Medium);
}

}  // namespace kx::nimbus
