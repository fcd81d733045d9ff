/*
 * Takes the room's messages about gifts and turns each into an effect that owns its film, its
 * animation and a count of what still runs. dealMessage() builds the views, play() starts them,
 * and ended() counts down and removes the effect with the last part. Effects are independent, so
 * several may play over each other.
 */
#include "game_room/parts/gifts/KXWolfGiftPlayer.h"

#include <algorithm>
#include <optional>
#include <string>
#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/files/FilePreLoadUtil.h"
#include "foundation/notices/Film.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/messages/KXWolfIMManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/core/widgets/KXWolfRoomCpnSVGAView.h"
#include "platform/Host.h"
#include "platform/values/Text.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::room {
namespace {

constexpr std::string_view UsualVideo = "s1/u/dghhcccbf/priceGiftVideo.mp4";  // fetched before the first gift

// Further parts may follow the address, such as a width and a height.
std::string addressOf(const Value& animation) {
  for (std::string& part : split(animation["url"].text(), "&")) {
    if (!part.empty()) return std::move(part);
  }
  return "";
}

}  // namespace

// Its views are there while it plays.
struct KXWolfGiftPlayer::Effect {
  std::optional<Film> film;
  Owned<HostSvgaPlayer> svga;
  int running = 0;
  bool hasBegun = false;
  Lifetime life;
};

KXWolfGiftPlayer::KXWolfGiftPlayer(RoomContext& room) : m_room(room) {
  room.running.im->named.on("room_price_gift", m_life, [this](const Value& gift) { dealMessage(gift); });
  // This drops running effects at once, without going through ended().
  room.events().on<CloseEffect>(m_life, [this](const CloseEffect&) { m_effects.clear(); });
  room.files().preload(room.resource(UsualVideo), m_life, [](bool) {});
}
KXWolfGiftPlayer::~KXWolfGiftPlayer() = default;

void KXWolfGiftPlayer::dealMessage(const Value& gift) {
  const Host& host = m_room.host();
  if (gift["gsjrFlag"].num() == 1 && host.makeEffectView) return;  // the gift panel plays it there
  if (m_room.store().switches.getSimpleScreen() == 0) return;
  // The effect lies on the heap, so the reference which the callbacks keep stays good when the
  // vector grows or loses others.
  Effect& effect = *m_effects.emplace_back(std::make_unique<Effect>());
  HostView& layer = m_room.layers().getLayerView(LAYER::HIGH_LEVEL);
  const ScreenMetrics& screen = m_room.screen();
  const double width = screen.column, height = screen.height;

  const std::string film = gift["video"].text(), svga = addressOf(gift["svgaInfo"]);
  if (!film.empty() && host.makeVideoEffect)
    effect.film.emplace(m_room.page(), m_room.files(), layer, filmInMiddle(m_room.page()));
  if (!svga.empty()) {
    effect.svga = makeRef<HostSvgaPlayer>(m_room.page());
    effect.svga->loops(1).onFinished(effect.life, [this, &effect](bool) { ended(effect); });
    effect.svga->size(width, height).gravity({Align::Center, Align::End});
    fillSvga(*effect.svga, gift["svgaInfo"]["params"]);
    layer.insert(Ref<HostView>(*effect.svga));
  }
  play(effect, film, svga);
}

// Both begin together, and the last to end takes the views away. A film that could not be fetched is none.
void KXWolfGiftPlayer::play(Effect& effect, const std::string& film, const std::string& svga) {
  // The extra one stands for play() itself, so that a part that ends at once cannot remove the
  // effect while it is still being started. With film and animation the count goes 3, 2 when
  // play() is done, 1 after the first part and 0 after the second. With neither it goes from 1 to
  // 0 here, and the effect is gone again.
  effect.running = 1 + bool(effect.film) + bool(effect.svga);
  const auto playSvga = [&effect, svga] {
    // Both the film's callbacks come here, and hasBegun lets only the first of them start the
    // animation.
    if (!std::exchange(effect.hasBegun, true) && effect.svga) effect.svga->play(svga);
  };
  if (effect.film) {
    effect.film->play(
        film,
        [this, &effect, playSvga](bool) {
          // If the film ends without having begun, the animation still gets its start here. It
          // must come before ended(), which may remove the effect.
          playSvga();
          ended(effect);
        },
        playSvga);
  } else {
    playSvga();
  }
  ended(effect);  // the beginning itself
}

void KXWolfGiftPlayer::ended(Effect& effect) {
  if (--effect.running > 0) return;
  const auto found = std::ranges::find(m_effects, &effect, &std::unique_ptr<Effect>::get);
  m_room.page().loop().retire(std::move(*found));  // one of its players is speaking
  m_effects.erase(found);
}

}  // namespace kx::room
