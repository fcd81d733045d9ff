/*
 * Starts a flight between two seats for each gift event, or queues the gift when too many are in
 * the air. Each flight reports back when it is seen, and that report starts the next gift in the
 * queue.
 */
#include "game_room/parts/gifts/KXWolfFaceGiftViewV2Presenter.h"

#include <algorithm>
#include <utility>

#include "foundation/events/EventBus.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/state/seatList.h"
#include "game_room/parts/gifts/KXWolfFaceGiftViewV2.h"

namespace kx::room {
namespace {

constexpr std::size_t MostFlying = 6;

}  // namespace

KXWolfFaceGiftViewV2Presenter::KXWolfFaceGiftViewV2Presenter(RoomContext& room, HostView& layer)
    : m_room(room), m_layer(layer) {
  room.events().on<AddFaceGiftEffectQueue>(
      m_life, [this](const AddFaceGiftEffectQueue& gift) { addGiftToQueue(gift.extra, gift.sender, gift.receiver); });
}

KXWolfFaceGiftViewV2Presenter::~KXWolfFaceGiftViewV2Presenter() = default;

void KXWolfFaceGiftViewV2Presenter::addGiftToQueue(const Value& gift, const UserId& sender, const UserId& receiver) {
  Flight flight{gift, sender, receiver};
  // Gifts wait only while all six places are taken, because landed() goes on until one starts or
  // the queue is empty. So a free place means that nobody waits, and a new gift overtakes none.
  if (m_flying.size() < MostFlying) {
    start(flight);
  } else {
    m_waiting.push_back(std::move(flight));
  }
}

bool KXWolfFaceGiftViewV2Presenter::start(const Flight& flight) {
  const auto from = getGameUserPosition(m_room, flight.sender, true), to = getGameUserPosition(m_room, flight.receiver);
  if (!from || !to) return false;
  m_flying.push_back(std::make_unique<KXWolfFaceGiftViewV2>(m_room, *m_layer, flight.gift, from->point, to->point,
                                                            [this](const auto& flown) { landed(flown); }));
  return true;
}

// One that has landed makes room for one that waits.
void KXWolfFaceGiftViewV2Presenter::landed(const KXWolfFaceGiftViewV2& flown) {
  const auto found = std::ranges::find(m_flying, &flown, &std::unique_ptr<KXWolfFaceGiftViewV2>::get);
  m_room.page().loop().retire(std::move(*found));  // it is the one who speaks
  m_flying.erase(found);
  // A gift whose seats are not found does not fill the place, so the next is tried. With three
  // waiting and the first without a receiver's seat, the second starts and the third stays.
  while (!m_waiting.empty()) {
    const Flight next = std::move(m_waiting.front());
    m_waiting.pop_front();
    if (start(next)) return;
  }
}

}  // namespace kx::room
