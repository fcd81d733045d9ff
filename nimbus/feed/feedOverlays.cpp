/*
 * Puts two short overlays above a page: a question that leads to a goto when confirmed, and a
 * waiting card that gives way to the caller's next step after a second.
 */
#include "nimbus/feed/feedOverlays.h"

#include "nimbus/NimbusContext.h"
#include "nimbus/look/look.h"
#include "nimbus/navigation/VelaWidgets.h"
#include "nimbus/widgets/NormalRemindAlert.h"
#include "platform/views/HostDialog.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::nimbus {

void gotoEmotionAlterView(NimbusContext& nimbus, std::string gotoText) {
  const auto go = [&nimbus, to = std::move(gotoText)] { nimbus.app().openGoto(to); };
  showNormalRemindAlert(nimbus, {.title = "进入情感驿站", .message = "解答或倾诉烦恼赢奖金", .confirm = "去看看", .onConfirm = go});
}

void gotoPreGravityView(NimbusContext& nimbus, const LifeSign& owner, std::function<void()> then) {
  const auto dialog = std::make_shared<HostDialog>(nimbus.page());
  HostView& card = dialog->dim(0.7).cancelable(false).content().size(110, 110).corner(10).background(Pill);
  card.add<HostSvgaPlayer>(nimbus.page()).size(70, 50).centerX().top(16).play("nimbus_wave");
  addText(card, "正在接收电波", 13, white(0.8)).centerX().bottom(16);
  dialog->show();
  // The callback shares ownership of the dialog, which keeps it alive after this function returns.
  // It is dismissed before `then` runs.
  nimbus.page().after(1, owner, [dialog, then = std::move(then)] {
    dialog->dismiss();
    then();
  });
}

}  // namespace kx::nimbus
