/*
 * Opens two zoom cards over a feed: an invitation with a button that leads on, and a short notice
 * that a wave arrives. The invitation stays until the user answers it or goes back. The notice
 * lasts a second at most, and its end hands control to the caller's `then`.
 */
#include "nimbus/core/widgets/feedOverlays.h"

#include <memory>

#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/ZoomCard.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::nimbus {
namespace {

constexpr ZoomCard::Look Small{.width = 110, .height = 110, .from = 0.8, .dim = 0.7, .closesOutside = false};

}  // namespace

void gotoEmotionAlterView(NimbusContext& nimbus, std::string gotoText) {
  // `shape` stays 0 here, so the column sets the width and the height of 379 remains.
  ZoomCard& alert = openZoomCard(
      nimbus.page(), {.height = 379, .inColumn = true, .from = Small.from, .dim = Small.dim, .closesOutside = false});
  // The ground doesn't close this card, so the back key gets its own handler.
  alert.onBack([&alert] { alert.dismiss(); });
  HostLinearLayout& card = alert.card().background(Box);
  addText(card, "进入情感驿站", 18, Ink, Weight::Medium).marginTop(30);
  addText(card, "解答或倾诉烦恼赢奖金", 14, Quiet).marginTop(6);
  card.add<HostImageView>().image("nimbus_emotion").size(120, 120).marginTop(22);
  HostView& go = card.add<HostView>().size(200, 50).corner(25).background(Brand).marginTop(24);
  addText(go, "去看看", 15, white(), Weight::Bold).center();
  // The handler owns the text, because it runs after this function has returned.
  go.onTap([&nimbus, &alert, to = std::move(gotoText)] {
    nimbus.app().openGoto(to);
    alert.dismiss();
  });
  addText(card, "取消", 14, Quiet).align(Align::Center).size(200, 44).marginTop(4).onTap([&alert] { alert.dismiss(); });
}

void gotoPreGravityView(NimbusContext& nimbus, const LifeSign& owner, std::function<void()> then) {
  ZoomCard& alert = openZoomCard(nimbus.page(), Small);
  HostView& card = alert.card().background(Pill).corner(12).add<HostView>().fill();
  card.add<HostSvgaPlayer>(nimbus.page()).size(70, 50).centerX().top(16).play("nimbus_wave");
  addText(card, "正在接收电波", 14, Quiet).centerX().top(75.5);

  // Shared, so that it lives on after this function and the timer can end the subscription through
  // it.
  const auto shown = std::make_shared<Lifetime>();
  nimbus.host().events.on("NIMBUS_SHOW_GRAVITY_CLOSE", *shown, [&alert](const Value&) { alert.dismiss(); });
  // The Ref keeps the card alive for the whole second, even if the event has dismissed it by then.
  // The subscription ends before the card is silenced, so a later event doesn't reach it. `then`
  // runs either way.
  nimbus.page().after(1, owner, [shown, alert = Ref<ZoomCard>(alert), then = std::move(then)] {
    shown->restart();
    silence(*alert);
    then();
  });
}

}  // namespace kx::nimbus
