/*
 * Lays out one bar of four gestures on a menu ground, and sends the tapped one to the server for
 * the given seat. A tap starts the request and silences the ground in one go, without waiting for
 * the answer.
 */
#include "game_room/parts/seats/honorGuestActions.h"

#include <string_view>

#include "foundation/widgets/menuGround.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/SeatRows.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

// Their places are their ids, from 1.
constexpr struct {
  std::string_view name, picture;
} gestures[] = {
    {"点赞", "gesture_like"}, {"抽烟", "gesture_smoke"}, {"喝茶", "gesture_tea"}, {"鼓掌", "gesture_applause"}};

void honorGuestAction(RoomContext& room, int seatId, int action) {
  // Bound to the room's life and not to the bar's, for the reply needs nothing but the room.
  room.api().call(op::honorGuestAction, {{"seatid", seatId}, {"id", action}}, room.life(),
                  [&room](const ApiReply& reply) {
                    if (reply.ok) room.api().DDStatistic("newpaimai018");
                  });
}

}  // namespace

void showHonorGuestActions(RoomContext& room, HostView& layer, double top, int seatId) {
  HostView& ground = addMenuGround(layer);
  HostLinearLayout& bar = ground.add<HostLinearLayout>()
                              .across()
                              .width(Dim::match())
                              .top(top)
                              .padding({0, 10, 0, 10})
                              .background(black(0.7));
  int id = 0;
  for (const auto& gesture : gestures) {
    HostLinearLayout& item = bar.add<HostLinearLayout>().weight(1);
    item.add<HostImageView>().image(gesture.picture).size(40, 40).centerX();
    item.add<HostLabel>().text(gesture.name).font(12).color(white(0.8)).centerX().marginTop(4);
    // `++id` runs while the closure is made, so each item keeps its own number: 点赞 sends 1, 鼓掌
    // sends 4. Captured by reference, `id` would be gone by the time of a tap.
    item.onTap([&room, &ground, seatId, action = ++id] {
      honorGuestAction(room, seatId, action);
      silence(ground);
    });
  }
}

}  // namespace kx::room
