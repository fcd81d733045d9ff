#include "nimbus/core/widgets/FeedNormalAlert.h"

#include <algorithm>

#include "nimbus/core/widgets/ZoomCard.h"
#include "platform/PageHost.h"
#include "platform/views/HostLabel.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr double Wide = 315;

HostLabel& addWords(HostView& card, std::string_view text, double size, Color color) {
  return card.add<HostLabel>().text(text).font(size).color(color).lines(0).align(Align::Center).maxWidth(Wide - 60);
}

}  // namespace

void showFeedNormalAlert(PageHost& page, const RemindAlert& alert) {
  ZoomCard& ground = openZoomCard(
      page, {.width = std::min(page.window().size().width - 60, Wide), .closesOutside = alert.closesOutside});
  HostLinearLayout& card = ground.card();
  card.background(Color{34, 34, 34}).padding({0, 40, 0, 0});
  addWords(card, alert.title, 18, white());
  addWords(card, alert.message, 14, white(0.5)).marginTop(5).gone(alert.message.empty());
  card.add<HostView>().width(Dim::match()).height(0.5).marginTop(40).background(white(0.1));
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
  addButton(alert.cancel, alert.onCancel, white(), Weight::Regular);
  addButton(alert.confirm, alert.onConfirm, Color{255, 212, 169}, Weight::Medium);
}

}  // namespace kx::nimbus
