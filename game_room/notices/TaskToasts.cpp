/*
 * Shows pushed words as a label near the top, one at a time. The queue calls show(), and only when
 * the label has faded out does show() tell the queue to go on.
 */
#include "game_room/notices/TaskToasts.h"

#include <string>

#include "foundation/events/EventBus.h"
#include "game_room/RoomContext.h"
#include "game_room/api/KXWolfRoomApiManager.h"
#include "game_room/events/GiftEvents.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

TaskToasts::TaskToasts(RoomContext& room, HostView& layer) : m_room(room), m_layer(layer) {
  room.events().on<ShowBroadCastToast>(m_life, [this](const ShowBroadCastToast& toast) { m_queue.add(toast.push); });
}

void TaskToasts::show(const Value& toast) {
  constexpr double Top = 120, Fade = 0.3, Shown = 3;
  HostLabel& label =
      m_layer->add<HostLabel>().text(toast["text"].text()).font(15).color(white()).lines(2).align(Align::Center);
  label.background(black(0.65))
      .corner(10)
      .padding({14, 9, 14, 9})
      .maxWidth(m_layer->size().width * 0.8)
      .centerX()
      .top(Top);
  label.onTap([this, toast] { tapped(toast); });
  m_toast = Ref<HostView>(label);
  m_room.page().animate(label).alpha(0, 1).seconds(Fade).start();
  // Counted from the start of the fade-in, so a toast begins to fade at 3 seconds and is gone at
  // about 3.3.
  m_room.page().after(Shown, m_life, [this] {
    m_room.page()
        .animate(*m_toast)
        .alpha(1, 0)
        .seconds(Fade)
        .onEnd(m_life,
               [this](bool) {
                 // The old label goes before over(), which may show the next toast and fill
                 // m_toast again.
                 m_toast.reset();
                 m_queue.over();
               })
        .start();
  });
}

void TaskToasts::tapped(const Value& toast) const {
  // Counted even if the toast has no page to open.
  if (toast["windowType"].num() == 0) m_room.api().DDStatistic("PointsMall_banner");
  const std::string page = toast["gotoUrl"].text();
  if (!page.empty()) m_room.host().navigator.open(page);
}

}  // namespace kx::room
