/*
 * Keeps the newest level rise heard on the event bus and plays it as a movie on a layer of the
 * room only when a second event asks for it. The stored rise is cleared when the movie finishes,
 * so a further request shows nothing until another rise has come.
 */
#include "game_room/parts/ranks/KXWolfRoomHunterLevelUpAnimation.h"

#include "foundation/events/EventBus.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/defs/EffectFiles.h"
#include "game_room/core/events/ActivityEvents.h"
#include "platform/values/Text.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::room {

KXWolfRoomHunterLevelUpAnimation::KXWolfRoomHunterLevelUpAnimation(RoomContext& room) : m_room(room) {
  room.events().on<HunterLevelUp>(m_life, [this](const HunterLevelUp& news) { m_upgrade = news.upgrade; });
  room.events().on<PlayHunterUpLevelAnimation>(m_life, [this](const auto&) { play(); });
}

void KXWolfRoomHunterLevelUpAnimation::play() {
  const Value upgrade = m_upgrade;
  // Plays only a real rise: from 3 to 4 goes on, while 4 to 4 or a missing lastLevel ends here.
  if (!upgrade["lastLevel"] || upgrade["lastLevel"].num() >= upgrade["level"].num()) return;
  const double width = m_room.screen().column;
  const std::string avatar = upgrade["avatar"].text();
  HostSvgaPlayer& movie = m_room.layers().getLayerView(LAYER::HIGH_LEVEL).add<HostSvgaPlayer>(m_room.page());
  // The height follows the width at 250 to 372, so a column of 372 gives 250.
  movie.size(width, width * 250 / 372).centerX().top(0).loops(1);
  movie.textKey({.key = "Title1", .text = cutText(upgrade["name"].text(), 4, ".."), .size = 26, .bold = true});
  movie.textKey(
      {.key = "Title2", .text = upgrade["levelStr"].text(), .size = 30, .color = {255, 234, 142}, .bold = true});
  movie.imageKey(
      {.key = "Avatar", .address = avatar.empty() ? "" : m_room.bridge().pictureUrl(avatar), .circle = true});
  movie.onFinished(m_life, [this, &movie](bool) {
    m_upgrade = {};
    silence(movie);
  });
  movie.play(HunterLevelUpSVGA);
}

}  // namespace kx::room
