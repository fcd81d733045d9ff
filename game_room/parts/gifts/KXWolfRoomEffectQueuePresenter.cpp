/*
 * Collects effects from AddRoomEffect events and starts one whenever nothing plays. The finish
 * callback given to each effect leads back to playNext(), which keeps the queue going; the end of
 * a gift's film does so too.
 */
#include "game_room/parts/gifts/KXWolfRoomEffectQueuePresenter.h"

#include <algorithm>
#include <utility>

#include "foundation/events/EventBus.h"
#include "game_room/core/RoomContext.h"

namespace kx::room {

KXWolfRoomEffectQueuePresenter::KXWolfRoomEffectQueuePresenter(RoomContext& room) {
  room.events().on<AddRoomEffect>(m_life, [this](const AddRoomEffect& effect) { addOneEffect(effect); });
  room.events().on<GiftFilmPlays>(m_life, [this](const GiftFilmPlays& film) { setGiftPlayVideoWaiting(film.plays); });
}

KXWolfRoomEffectQueuePresenter::~KXWolfRoomEffectQueuePresenter() {
  // m_current isn't emptied when an effect ends, so `stop` may also reach one that is already
  // over.
  if (m_current && m_current->owner.on() && m_current->stop) m_current->stop();
}

void KXWolfRoomEffectQueuePresenter::addOneEffect(const AddRoomEffect& effect) {
  m_waiting.push_back(effect);
  if (!m_isPlaying) playNext();
}

void KXWolfRoomEffectQueuePresenter::setGiftPlayVideoWaiting(bool waiting) {
  m_filmPlays = waiting;
  if (!waiting && !m_isPlaying) playNext();
}

// Takes nothing from the effect that plays now, even if it belongs to the mode.
void KXWolfRoomEffectQueuePresenter::clear() { std::erase_if(m_waiting, &AddRoomEffect::ofMode); }

void KXWolfRoomEffectQueuePresenter::playNext() {
  std::erase_if(m_waiting, [](const AddRoomEffect& effect) { return !effect.owner.on(); });
  // The lowest level wins, and among equals the oldest: of the levels 2, 1, 1 the second entry is
  // taken.
  const auto next = std::ranges::min_element(m_waiting, {}, &AddRoomEffect::level);
  // If the chosen effect waits for the film, all behind it wait as well, until
  // setGiftPlayVideoWaiting(false) tries again.
  if (next == m_waiting.end() || (next->waitsForFilm && m_filmPlays)) return;
  m_current = std::move(*next);
  m_waiting.erase(next);
  m_isPlaying = true;
  const auto start = m_current->start;  // it may end at once, and another takes its place
  start(m_life.guard([this, play = ++m_plays] {
    if (play != m_plays || !std::exchange(m_isPlaying, false)) return;  // it has said so before
    playNext();
  }));
}

}  // namespace kx::room
