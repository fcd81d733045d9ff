/*
 * Builds a modal card that asks the user to verify their identity and offers a cancel and a
 * confirm button. Both are made by one helper, and their actions run only while the given owner is
 * still alive.
 */
#include "game_room/page/KXCertificateDialog.h"

#include <string_view>

#include "foundation/color/palette.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
HostView& showCertificateDialog(RoomContext& room, const LifeSign& owner, std::function<void()> cancel,
                                std::function<void()> confirm) {
  const Ref<HostView> ground = makeRef<HostView>();
  // The ground fills the window and swallows taps, so the room beneath can't be used meanwhile.
  ground->fill().background(black(0.7)).swallow();
  HostLinearLayout& card = ground->add<HostLinearLayout>()
                               .width(room.screen().column - 60)
                               .center()
                               .corner(10)
                               .background(white())
                               .padding({20, 28, 20, 28});
  card.add<HostLabel>().text("实名认证").font(18, Weight::Semibold).color(Ink).centerX();
  card.add<HostLabel>()
      .text("您暂未完成实名认证，请认证后再进入")
      .font(14)
      .color(Muted)
      .lines(0)
      .align(Align::Center)
      .centerX()
      .marginTop(18)
      .marginBottom(26);
  HostLinearLayout& buttons = card.add<HostLinearLayout>().across().gap(20).centerX();
  const auto add = [&](std::string_view text, bool filled, std::function<void()> action) {
    HostLabel& button =
        buttons.add<HostLabel>().text(text).font(16).align(Align::Center).color(filled ? white() : Blue);
    button.size(120, 50).corner(25).background(filled ? Blue : white()).border(1, Blue);
    // The view is captured as a plain pointer, since a counted one would make the view keep itself
    // alive through its own handler. The owner's sign is copied, because the tap comes long after
    // this call.
    button.onTap([view = ground.get(), owner, action = std::move(action)] {
      silence(*view);
      if (owner.on()) action();
    });
  };
  add("取消", false, std::move(cancel));
  add("确认", true, std::move(confirm));
  // The local reference ends with this function, so the returned view lives on through the layer
  // that shows it.
  room.layers().showWindowView(ground);
  return *ground;
}

}  // namespace kx::room
