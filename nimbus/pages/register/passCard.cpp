/*
 * Builds the pass that ends the registration: a card with the picture and name, a line at its
 * foot, and the button into the feed below it. The whole is returned as one view, so that the
 * caller can fade it in together.
 */
#include "nimbus/pages/register/passCard.h"

#include <utility>

#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/look.h"
#include "nimbus/pages/register/SystemConversationView.h"

namespace kx::nimbus {
namespace {

constexpr double Width = 200, CardHeight = 225, PassFaceSize = 69;

void addFoot(HostLinearLayout& card) {
  HostLinearLayout& foot = card.add<HostLinearLayout>().across().centerX().marginTop(12);
  const auto addDot = [&foot] { foot.add<HostView>().size(4, 4).corner(2).background(white(0.1)).centerY(); };
  addDot();
  addNightText(foot, "你的云穹通行证", 12, 0.3).marginLeft(10).marginRight(10);
  addDot();
}

}  // namespace

HostLinearLayout& addPassCard(HostLinearLayout& column, const NimbusContext& nimbus, std::string_view name,
                              std::string_view photo, std::function<void()> enter) {
  HostLinearLayout& pass = column.add<HostLinearLayout>().width(Width).marginTop(20).marginBottom(70);
  // The pass starts where the bubbles above it do.
  pass.marginLeft(SystemConversationView::Inset);
  HostLinearLayout& card = pass.add<HostLinearLayout>().size(Width, CardHeight).corner(12).background(Pill);
  // 190 in a card of 200 leaves 5 at each side, the same as above. Below it 225 - 5 - 175 = 45
  // remain for the foot.
  HostView& head = card.add<HostView>().size(190, 175).corner(10).clip().centerX().marginTop(5);
  head.add<HostImageView>().image("nimbus_pass").fill();
  head.add<HostImageView>()
      .image(pictureOf(nimbus, photo))
      .size(PassFaceSize, PassFaceSize)
      .corner(PassFaceSize / 2)
      .centerX()
      .top(35.5);
  // The name begins 14 below the picture, at 35.5 + 69 + 14 = 118.5.
  addNightText(head, name, 15).align(Align::Center).left(10).right(10).top(35.5 + PassFaceSize + 14);
  addFoot(card);

  HostView& button = pass.add<HostView>().size(110, 45).corner(22.5).background(Apricot).centerX().marginTop(30);
  button.onTap(std::move(enter)).add<HostLabel>().text("进入小云穹").font(14, Weight::Bold).color(black()).center();
  return pass;
}

}  // namespace kx::nimbus
