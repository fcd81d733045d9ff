/*
 * Joins the queue's button, sheet and banners: each QueueChanged redraws the button once the queue
 * is known, and between two known states it also announces the newcomers.
 */
#include "game_room/parts/queue/KXWolfRoomCpnApplyMicPresenter.h"

#include <utility>

#include "foundation/events/EventBus.h"
#include "game_room/core/RoomContext.h"

namespace kx::room {

KXWolfRoomCpnApplyMicPresenter::KXWolfRoomCpnApplyMicPresenter(RoomContext& room, MicQueueQuestions questions)
    : m_queue(room, std::move(questions)), m_button(room, [this] { m_queue.show(); }), m_banners(room) {
  room.events().on<QueueChanged>(m_life, [this](const QueueChanged& change) { changed(change); });
}

void KXWolfRoomCpnApplyMicPresenter::changed(const QueueChanged& change) {
  const auto& [before, after] = change;
  if (!after.known) return;
  m_button.setupViewFun(buttonState(after, m_queue.self(), m_queue.isHaveManagerPower()), after);
  if (!before.known) return;  // all of them would be new
  const Value first = after.priority[0]["kanuid"];
  // Taken from the new list, so a newcomer counts as first if he stands there now, whoever stood
  // there before.
  for (const Value& user : newcomers(before, after)) m_banners.enqueue(user, sameId(user["kanuid"], first));
}

}  // namespace kx::room
