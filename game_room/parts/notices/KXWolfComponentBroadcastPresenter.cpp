/*
 * Brings two kinds of news into the room: banners, from ShowBroadCast events or from greet(), and
 * toasts, from ShowBroadCastToast events. Each kind has its own member to show it, and the event
 * handlers are bound to m_life.
 */
#include "game_room/parts/notices/KXWolfComponentBroadcastPresenter.h"

#include <utility>

#include "foundation/events/EventBus.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"

namespace kx::room {

KXWolfComponentBroadcastPresenter::KXWolfComponentBroadcastPresenter(RoomContext& room, HostView& layer,
                                                                     BroadcastQueue::Tapped tapped)
    : m_room(room), m_banners(room.page(), {layer}, std::move(tapped)), m_toasts(room.page(), layer) {
  room.events().on<ShowBroadCast>(m_life, [this](const ShowBroadCast& push) { addBroadcast(push.broadcast); });
  room.events().on<ShowBroadCastToast>(m_life, [this, &room](const ShowBroadCastToast& toast) {
    // The window type is read when the toast arrives, so the callback doesn't need the event
    // later.
    m_toasts.add({toast.notice, [&room, isMall = toast.notice["windowType"].num() == 0] {
                    if (isMall) room.api().DDStatistic("PointsMall_banner");
                  }});
  });
}

void KXWolfComponentBroadcastPresenter::greet(const Value& texts) {
  if (texts.empty()) return;
  // The greeting is put together as a banner and joins the same queue as the pushed ones.
  addBroadcast(Value::map({{"type", 4},
                           {"texts", texts},
                           {"gotoUrl", "blank"},
                           {"prior", 1},
                           {"extra", Value::map({{"cid", m_room.store().getRoomId()}})}}));
}

}  // namespace kx::room
