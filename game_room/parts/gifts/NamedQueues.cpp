/*
 * Keeps named queues of values and plays each queue one item at a time. The `finish` given to a
 * player starts the next item of the same queue.
 */
#include "game_room/parts/gifts/NamedQueues.h"

#include <utility>

namespace kx::room {

void NamedQueues::hold(std::string_view name, Value item, Play play) {
  std::shared_ptr<Queue>& queue = m_queues[std::string(name)];
  if (!queue) queue = std::make_shared<Queue>();
  queue->play = std::move(play);
  queue->waiting.push_back(std::move(item));
}

void NamedQueues::tryPlayNext(std::string_view name) {
  // Hands on its own share of the queue, so that a player may call clearQueue() while next() is
  // still at work on it.
  if (const auto found = m_queues.find(name); found != m_queues.end()) next(std::shared_ptr(found->second));
}

void NamedQueues::next(const std::shared_ptr<Queue>& queue) {
  if (queue->isPlaying || queue->waiting.empty()) return;
  const Value item = std::move(queue->waiting.front());
  queue->waiting.pop_front();
  queue->isPlaying = true;
  // A copy, because the player may add to this queue and so replace `queue->play` while it runs.
  const Play play = queue->play;
  // A queue that was cleared meanwhile has gone, and its last item ends for nobody.
  play(item, [weak = std::weak_ptr(queue), turn = ++queue->plays] {
    const auto playing = weak.lock();
    if (!playing || playing->plays != turn || !std::exchange(playing->isPlaying, false)) return;
    next(playing);
  });
}

}  // namespace kx::room
