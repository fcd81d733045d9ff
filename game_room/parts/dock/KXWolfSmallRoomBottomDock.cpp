/*
 * Builds the row with the text field, the emoji button and the microphone, and hands each press to
 * the owner's callback with its action and place. RefreshBottomMicStatus changes the microphone's
 * picture, while updateControlStyle() decides which buttons are seen.
 */
#include "game_room/parts/dock/KXWolfSmallRoomBottomDock.h"

#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/widgets/safeClick.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomChat.h"
#include "game_room/core/widgets/looks.h"
#include "game_room/parts/dock/dockItems.h"

namespace kx::room {
namespace {

constexpr double ButtonSide = 36, TapPause = 0.25;

}  // namespace

KXWolfSmallRoomBottomDock::KXWolfSmallRoomBottomDock(RoomContext& room, Pressed pressed)
    : m_room(room), m_pressed(std::move(pressed)), m_view(makeRef<HostView>()) {
  m_view->width(Dim::match()).height(DockHeight);
  m_input = m_view->add<HostLabel>().font(13, Weight::Bold).color(white());
  m_input->height(ButtonSide).left(DockMargin).centerY().corner(ButtonSide / 2).background(black(0.25));
  m_input->onTap([this] { press(*m_input, Input); });
  m_emoji = addButton("emoji", DockMargin, Emoji);
  m_microphone = addButton("mic_on", DockMargin + ButtonSide + DockGap, Microphone);
  // Comes after the three views are made, since it touches them all.
  updateControlStyle(Chat);
  room.events().on<RefreshBottomMicStatus>(m_life, [this](const RefreshBottomMicStatus& status) {
    // The picture is the first child because addButton() adds nothing before it; the cast relies
    // on that. A status that isn't to be shown leaves the last picture in place.
    if (status.shown) static_cast<HostImageView&>(*m_microphone->children().front()).image(status.icon);
  });
}

HostView& KXWolfSmallRoomBottomDock::addButton(std::string_view icon, double right, Action action) {
  HostView& button = m_view->add<HostView>()
                         .size(ButtonSide, ButtonSide)
                         .right(right)
                         .centerY()
                         .corner(ButtonSide / 2)
                         .background(black(0.25));
  button.add<HostImageView>().image(icon).size(24, 24).center();
  button.onTap([this, &button, action] { press(button, action); });
  return button;
}

void KXWolfSmallRoomBottomDock::press(HostView& button, Action action) const {
  safeClick(m_room.page(), button, TapPause);
  m_pressed(action, button.toWindow());
}

// In the Chat style the field ends 2 * (36 + DockGap) before the margin, which leaves room for
// both buttons. In the Barrage style they are hidden and it reaches the margin. The store's
// barrageOpen is set along with the looks.
void KXWolfSmallRoomBottomDock::updateControlStyle(Style style) {
  const bool chats = style == Chat;
  m_room.store().chat.barrageOpen = !chats;
  m_input->text(chats ? "    说点什么..." : "    发个弹幕吧...")
      .right(chats ? DockMargin + 2 * (ButtonSide + DockGap) : DockMargin);
  m_emoji->hidden(!chats);
  m_microphone->hidden(!chats);
}

}  // namespace kx::room
