#include "foundation/widgets/NobilityCard.h"

#include <string>
#include <utility>

#include "foundation/color/ink.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx {

Ref<HostView> showNobilityCard(HostView& layer, std::string_view levelName, std::string_view icon,
                               std::function<void()> open) {
  constexpr Color Quiet{170, 170, 170}, Blue{78, 127, 255};
  HostView& ground = layer.add<HostView>().fill().background(black(0.5));
  const auto close = [&ground] { silence(ground); };
  ground.onTap(close);
  HostView& card = ground.add<HostView>().size(315, 404).center().corner(15).background(white()).swallow();
  card.add<HostImageView>().image("close").size(24, 24).right(12).top(12).onTap(close);
  HostView& frame = card.add<HostView>().size(198, 150).left(58.5).top(40).corner(18).background({244, 245, 247});
  frame.add<HostImageView>().image(icon).size(170.5, 150).corner(30.3).center().fit(PictureFit::Fit);
  card.add<HostLabel>().text("贵族特权").font(18, Weight::Bold).color(Ink).top(220).centerX();
  const std::string news = "您已升级为星沙夜局" + std::string(levelName) + "特权\n众多装饰与特权已解锁";
  HostLabel& words =
      card.add<HostLabel>().text(news).font(14).color(Quiet).align(Align::Center).lines(0).lineSpacing(3);
  words.maxWidth(200).top(248).centerX();
  card.add<HostLabel>()
      .text("立即前往")
      .font(14)
      .color(white())
      .align(Align::Center)
      .size(200, 50)
      .top(324)
      .centerX()
      .corner(25)
      .background(Blue)
      .onTap([close, open = std::move(open)] {
        const auto next = open;
        close();
        next();
      });
  return ground;
}

}  // namespace kx
