/*
 * Lays out a card of news about nobility and can show it over a layer. fillNobilityCard works in
 * any view it is given and leaves closing to its two callbacks. showNobilityCard supplies a dark
 * ground, puts the card in its centre and ties the cross, leaving and the button to one close
 * function.
 */
#include "foundation/widgets/NobilityCard.h"

#include <utility>

#include "foundation/color/palette.h"
#include "foundation/widgets/coverPage.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx {

void fillNobilityCard(HostView& view, const NobilityCard& card, const std::function<void()>& close,
                      std::function<void()> pressed) {
  const NobilityCard::Look& look = card.look;
  view.size(315, look.height).corner(15).background(white()).swallow();
  HostView& frame = view.add<HostView>().size(198, 150).centerX().top(look.frameTop).corner(18);
  frame.background({244, 245, 247})
      .add<HostImageView>()
      .image(card.icon)
      .corner(30.3)
      .center()
      .fit(PictureFit::Fit)
      .size(look.picture.width, look.picture.height);
  view.add<HostImageView>().image("close_gray").size(24, 24).right(12).top(12).onTap(close);
  view.add<HostLabel>().text(card.title).font(18, Weight::Bold).color(Ink).top(look.titleTop).centerX();
  HostLabel& words = view.add<HostLabel>().text(card.text).font(14).color(Quiet).align(Align::Center).lines(0);
  // The text begins 28 below titleTop and the button 80 above the card's bottom. With the usual
  // look that is 248 to 324, so a lower height or longer text has to fit that gap.
  words.lineSpacing(3).maxWidth(200).top(look.titleTop + 28).centerX();
  HostLabel& button = view.add<HostLabel>().text(card.button).font(14).color(white()).align(Align::Center);
  button.size(200, 50).bottom(30).centerX().corner(25).background(Blue).onTap(std::move(pressed));
}

std::string nobilityRise(const std::string& levelName) {
  return "您已升级为星沙夜局" + levelName + "特权\n众多装饰与特权已解锁";
}

Ref<HostView> showNobilityCard(HostView& layer, const NobilityCard& card, std::function<void()> open) {
  HostView& ground = layer.add<HostView>().background(black(0.5));
  coverPage(ground);
  const auto close = [&ground] { silence(ground); };
  ground.onLeave(close);
  fillNobilityCard(ground.add<HostView>().center(), card, close, [close, open = std::move(open)] {
    // The card is dismissed before `open` runs, so what it opens does not find the card in its
    // way.
    close();
    open();
  });
  return ground;
}

}  // namespace kx
