/*
 * Lays out a question on a zooming card: title, message, a thin line and two buttons in a row.
 * `openCard` first clears away a standing card with the same title, then adds the new one to the
 * dialog layer, and `showFeedNormalAlert` fills it. Heights and vertical gaps grow as the card
 * gets narrower.
 */
#include "nimbus/core/widgets/FeedNormalAlert.h"

#include <algorithm>
#include <string>

#include "nimbus/core/widgets/ZoomCard.h"
#include "platform/PageHost.h"
#include "platform/views/HostLabel.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr double DrawnWidth = 315;  // narrower cards are taller
constexpr double NarrowPhone = 320, Raised = 10;

// Remembers the title as its own string, because the view passed in may end before the card does.
// The title alone tells whether two questions are the same; another message doesn't matter.
struct Asked final : ZoomCard {
  Asked(PageHost& page, const Look& look, std::string_view question) : ZoomCard(page, look), title(question) {}
  const std::string title;
};

// Several late answers may lead to one question: the latest takes the place of the one that stands.
ZoomCard& openCard(PageHost& page, std::string_view question, const ZoomCard::Look& look) {
  HostView& dialogs = page.window().above(PageWindow::Above::Dialog);
  const auto isSame = [question](const Ref<HostView>& shown) {
    const auto* const asked = dynamic_cast<const Asked*>(shown.get());
    return asked && asked->title == question;
  };
  const auto same = std::ranges::find_if(dialogs.children(), isSame);
  if (same != dialogs.children().end()) silence(*Ref<HostView>(*same));
  return dialogs.add<Asked>(page, look, question);
}

HostLabel& addWords(HostView& card, std::string_view text, double size, Color color, double side) {
  return card.add<HostLabel>().text(text).font(size).color(color).lines(0).align(Align::Center).left(side).right(side);
}

}  // namespace

ZoomCard& showFeedNormalAlert(PageHost& page, const RemindAlert& alert, const FeedAlertLook& look) {
  const double window = page.window().size().width;
  // A window of 375 gives the full 315 and a factor of 1. One of 320 gives 260 and 315 / 260,
  // about 1.21, so the row of buttons grows from 61.5 to about 74.5.
  const double width = std::min(window - 60, DrawnWidth), grown = DrawnWidth / width;
  const bool isTight = look.hasLongTitle && window <= NarrowPhone;
  const double raised = isTight ? Raised : 0;
  ZoomCard& ground = openCard(page, alert.title, {.width = width, .closesOutside = alert.closesOutside});
  ground.background(look.ground);
  HostLinearLayout& card = ground.card();
  // On a tight phone 10 moves from the padding to the title: 30 + 35 instead of 40 + 25, before
  // scaling. The title begins higher and has more room, while the message keeps its place as long
  // as the title fits.
  card.background(look.card).padding({0, (40 - raised) * grown, 0, 0});
  addWords(card, alert.title, 18, look.ink, 12).font(isTight ? 17 : 18, look.title).minHeight((25 + raised) * grown);
  addWords(card, alert.message, 14, look.soft, 30)
      .minHeight(20 * grown)
      .marginTop(5 * grown)
      .gone(alert.message.empty());
  card.add<HostView>().left(20).right(20).height(0.5).marginTop(40 * grown).background(look.line);
  HostLinearLayout& row = card.add<HostLinearLayout>().across().width(Dim::match()).height(61.5 * grown);
  const auto addButton = [&](std::string_view text, const std::function<void()>& action, Color color, Weight weight) {
    HostView& button = row.add<HostView>().weight(1).height(Dim::match());
    button.add<HostLabel>().text(text).font(16, weight).color(color).center();
    // The action is copied, as `alert` need not outlive this call. The card is dismissed before
    // the action runs, and an empty action just closes it.
    button.onTap([&ground, action] {
      ground.dismiss();
      if (action) action();
    });
  };
  addButton(alert.cancel, alert.onCancel, look.ink, Weight::Regular);
  addButton(alert.confirm, alert.onConfirm, look.confirm, Weight::Medium);
  return ground;
}

}  // namespace kx::nimbus
