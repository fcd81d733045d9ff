/*
 * Lets a heart fly between two points and burst where it lands, with one Flight in m_flights for
 * each way in use. showEffect starts the flight, burst replaces the heart by the animation, and a
 * pause after its end the entry goes and the way is free again. The timers hang on the flight's
 * own life, so clearing the map also calls off what is still to come.
 */
#include "game_room/modes/couple_show/KXRoomLCNMSendGiftEffecView.h"

#include "game_room/core/RoomContext.h"
#include "game_room/core/widgets/KXWolfRoomCpnSVGAView.h"
#include "platform/views/HostImageView.h"

namespace kx::room {
namespace {

constexpr double HeartSide = 50, BurstSide = 220, HalfWay = 0.5, Pause = 1;

}  // namespace

// Members die in reverse order: first the life with its timers, then the burst, then the place it
// plays on.
struct KXRoomLCNMSendGiftEffecView::Flight {
  Owned<HostView> heart, place;
  std::unique_ptr<KXWolfRoomCpnSVGAView> burst;
  Lifetime life;
};

KXRoomLCNMSendGiftEffecView::KXRoomLCNMSendGiftEffecView(RoomContext& room, HostView& layer)
    : m_room(room), m_layer(layer) {}
// Stands here because Flight is complete only in this file, and the map's unique_ptr needs that to
// delete it.
KXRoomLCNMSendGiftEffecView::~KXRoomLCNMSendGiftEffecView() = default;

void KXRoomLCNMSendGiftEffecView::clearAnimations() { m_flights.clear(); }

void KXRoomLCNMSendGiftEffecView::showEffect(const Way& way, Point from, Point to) {
  // A way already in use keeps its flight, and the new gift shows nothing.
  const auto [entry, isNew] = m_flights.try_emplace(way, nullptr);
  if (!isNew) return;
  Flight& flight = *(entry->second = std::make_unique<Flight>());
  const Point start = m_layer->fromWindow(from), end = m_layer->fromWindow(to), by = end - start;
  HostImageView& heart = m_layer->add<HostImageView>().image("love_heart").size(HeartSide, HeartSide).touchable(false);
  // Centres the heart on the start: with a start of (100, 200) it lies at (75, 175).
  heart.left(start.x - HeartSide / 2).top(start.y - HeartSide / 2);
  flight.heart = Ref<HostView>(heart);

  // It grows on its first half of the way and shrinks on the second.
  PageHost& page = m_room.page();
  page.animate(heart).x(0, by.x).y(0, by.y).seconds(2 * HalfWay).curve(Curve::Linear).start();
  page.animate(heart)
      .scale(0, 3)
      .rotate(0, 80)
      .seconds(HalfWay)
      .onEnd(flight.life,
             [&page, &heart](bool) { page.animate(heart).scale(3, 0.5).rotate(80, 135).seconds(HalfWay).start(); })
      .start();
  // The way and the end are copied, since the caller's way may be gone after the second the flight
  // takes.
  page.after(2 * HalfWay, flight.life, [this, way, end] { burst(way, end); });
}

void KXRoomLCNMSendGiftEffecView::burst(const Way& way, Point at) {
  Flight& flight = *m_flights.at(way);
  flight.heart.reset();
  flight.place = m_layer->add<HostView>().size(BurstSide, BurstSide).touchable(false);
  flight.place->left(at.x - BurstSide / 2).top(at.y - BurstSide / 2);
  flight.burst = std::make_unique<KXWolfRoomCpnSVGAView>(m_room, *flight.place, Size{BurstSide, BurstSide},
                                                         KXWolfRoomCpnSVGAView::Once);
  // The entry is erased by a later timer and not right here, where it would destroy the burst
  // within its own callback.
  flight.burst->onEnd(
      [this, way, &flight] { m_room.page().after(Pause, flight.life, [this, way] { m_flights.erase(way); }); });
  flight.burst->show("love_burst");
}

}  // namespace kx::room
