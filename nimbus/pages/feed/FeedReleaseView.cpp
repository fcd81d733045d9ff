/*
 * Builds the buttons that start a post, with their number, wording and layout chosen by platform,
 * app version and whether the host offers voiceHeartbeat. buttonsOf picks a table; the
 * FeedReleaseView constructor turns an empty one into a single round button and a filled one into
 * a row. A tap hands the button's action string to the callback given, so the page decides what it
 * means. addPublishButton makes a lone pill for pages that need nothing but publishing.
 */
#include "nimbus/pages/feed/FeedReleaseView.h"

#include <span>

#include "nimbus/core/FeedConfig.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/look.h"
#include "platform/Host.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostSystem.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::nimbus {
namespace {

constexpr struct Button {
  std::string_view icon, text, action;
} Pills[] = {{"nimbus_attract", "发引力", ActionType::attraction},
             {"nimbus_worry", "写烦恼", ActionType::publishHelp},
             {"nimbus_publish", "发电波", ActionType::release}},
  Older[] = {{"nimbus_attract", "引力", ActionType::attraction}, {"nimbus_publish", "发布", ActionType::release}};

// An empty result asks for the round button. Without voiceHeartbeat that holds for every version.
// Otherwise iOS 3622 gets none, 3623 to 4822 get Older and 4823 gets Pills; other platforms have
// no lower limit and change from Older to Pills after 9261.
std::span<const Button> buttonsOf(const Host& host) {
  if (!host.nimbus.voiceHeartbeat) return {};
  if (hasNewMenu(host.system)) return Pills;
  return host.system.isIos() && host.system.appVersion < 3623 ? std::span<const Button>() : Older;
}

// The corner is half the height, 22.5 of 45, which makes the ends full half circles. The pill is
// returned so that the caller can place it and set its tap.
HostView& addPill(HostView& parent, std::string_view icon, std::string_view text) {
  HostLinearLayout& pill =
      parent.add<HostLinearLayout>().across().height(45).padding({16, 0, 21, 0}).corner(22.5).background(Pill);
  pill.add<HostImageView>().image(icon).size(24, 24).marginRight(6).centerY();
  addNightText(pill, text, 14, 0.8, Weight::Medium).centerY();
  return pill;
}

// Older buttons share the width.
HostView& addHalf(HostView& row, const Button& button) {
  // Equal weights give both buttons the same width, however long their words are.
  HostView& half = row.add<HostView>().weight(1).height(56).corner(28).background(Pill);
  HostLinearLayout& words = half.add<HostLinearLayout>().across().gap(4).center();
  words.add<HostImageView>().image(button.icon).size(20, 20).centerY();
  addNightText(words, button.text, 14, 0.8, Weight::Medium).centerY();
  return half;
}

}  // namespace

// The limits are the last versions with the older menu, so iOS 4822 is still false and 4823 is
// true.
bool hasNewMenu(const HostSystem& system) { return system.appVersion > (system.isIos() ? 4822 : 9261); }

HostView& addPublishButton(HostView& parent, const HostSystem& system, std::function<void()> publish) {
  return addPill(parent, "nimbus_publish", hasNewMenu(system) ? "发电波" : "发布")
      .right(15)
      .bottom(24)
      .onTap(std::move(publish));
}

FeedReleaseView::FeedReleaseView(HostView& parent, NimbusContext& nimbus,
                                 std::function<void(std::string_view action)> act) {
  const HostSystem& system = nimbus.host().system;
  const std::span<const Button> buttons = buttonsOf(nimbus.host());
  if (buttons.empty()) {
    m_view = parent.add<HostView>().size(55, 55).corner(27.5).background(Pill).right(15).bottom(35).onTap(
        [act] { act(ActionType::release); });
    m_view->add<HostImageView>().image("nimbus_publish").size(26, 26).center();
    return;
  }
  HostLinearLayout& row = parent.add<HostLinearLayout>().across().gap(15);
  // The older row sits 16 above the bottom; the new one needs 70 on iOS and 35 elsewhere.
  row.bottom(!hasNewMenu(system) ? 16 : system.isIos() ? 70 : 35);
  m_view = Ref<HostView>(row);
  if (hasNewMenu(system)) {
    row.centerX();
  } else {
    row.left(15).right(15);
  }
  for (const Button& button : buttons) {
    HostView& pill = hasNewMenu(system) ? addPill(row, button.icon, button.text) : addHalf(row, button);
    // act is copied into each handler because the constructor's parameter is gone by the time of a
    // tap.
    pill.onTap([act, action = button.action] { act(action); });
    // Only Pills holds publishHelp, so with other menus m_help stays empty and helpButton() gives
    // null.
    if (button.action == ActionType::publishHelp) m_help = pill;
  }
}

}  // namespace kx::nimbus
