/*
 * Passes each described effect as JSON to a player view made by the host, as wide as the column
 * and as high as the screen. Effects without a film are skipped, as are all of them where the host
 * can't make such a view.
 */
#include "game_room/parts/notices/KXWolfRoomVideoEffectPresenter.h"

#include "foundation/events/EventBus.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/events/GiftEvents.h"
#include "platform/Host.h"
#include "platform/services/HostVideoEffectPlayer.h"
#include "platform/values/Json.h"

namespace kx::room {

KXWolfRoomVideoEffectPresenter::KXWolfRoomVideoEffectPresenter(RoomContext& room) {
  room.events().on<RoomVideoEffect>(m_life, [&room](const RoomVideoEffect& effect) {
    const auto& make = room.host().makeEffectView;
    if (!effect.film || !make) return;
    const Ref<HostVideoEffectPlayer> player = make();
    player->size(room.screen().column, room.screen().height).centerX().bottom(0);
    // The player joins the layer before it is told to play.
    room.layers().getLayerView(LAYER::HIGH_LEVEL).insert(Ref<HostView>(player));
    player->play(toJson(effect.film));
  });
}

}  // namespace kx::room
