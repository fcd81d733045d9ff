/*
 * Shows the picture of the leading guest in a frame and passes his value to the callback on a tap.
 * Without a picture the head is hidden and the seat takes no taps.
 */
#include "game_room/modes/couple_show/KXRoomLCNMmvpSeat.h"

#include <string>
#include <utility>

#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

KXRoomLCNMmvpSeat::KXRoomLCNMmvpSeat(RoomContext& room, HostView& parent, std::function<void(const Value&)> clicked)
    : m_room(room), m_clicked(std::move(clicked)), m_seat(parent.add<HostView>().size(76.5, 50).right(5).top(0)) {
  m_seat->add<HostImageView>().image("couple_mvp").fill();
  // Added before the head and at nearly the same spot, so it is seen while the head is hidden.
  m_seat->add<HostLabel>().text("暂无").font(8).color({238, 143, 159}).left(31).bottom(19.5);
  m_head = m_seat->add<HostImageView>().size(26.5, 26).corner(13).left(26).bottom(10.5);
  HostLabel& label =
      m_seat->add<HostLabel>().text("MVP").font(8, Weight::Bold).color({120, 60, 0}).align(Align::Center);
  label.size(26.5, 11).left(26.5).bottom(4.75).corner(5.5).background(Gradient{{{255, 226, 150}, {255, 190, 90}}});
  // Starts with nobody; m_head must be set by now.
  changeMVP({});
}

void KXRoomLCNMmvpSeat::changeMVP(const Value& mvp) {
  const std::string avatar = mvp["avatar"].text();
  m_head->image(avatar.empty() ? "" : m_room.bridge().pictureUrl(avatar)).hidden(avatar.empty());
  // Keeps a copy of the value, so a tap reports the guest last set here.
  m_seat->onTap([this, mvp] { m_clicked(mvp); }).touchable(!avatar.empty());
}

}  // namespace kx::room
