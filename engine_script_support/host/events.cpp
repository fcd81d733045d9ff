/*
 * Delivers named events: send walks the entries, hear looks up the handler, and runCallback keeps
 * one handler's exception from ending the round.
 */
#include "engine_script_support/host/events.h"

namespace kx::engine {

void runCallback(const Print& warn, const std::function<void()>& callback) {
  try {
    callback();
  } catch (const std::exception& error) {
    warn(error.what());
  }
}

void EventListener::hear(const std::string& event, const Any& sender, const Any& argument) {
  const auto found = m_handlers.find(event);
  if (found == m_handlers.end()) return;
  const Handler handler = found->second;  // it may be replaced while it runs
  if (handler) handler(sender, argument);
}

void EventDispatcher::add(std::shared_ptr<EventListener> listener, const Any& target) {
  if (listener) m_entries.push_back(std::make_shared<Entry>(Entry{std::move(listener), target}));
}

void EventDispatcher::removeByTarget(const Any& target) {
  if (target.isNil()) return;
  // The assignment also marks the entry: a send under way still holds it in its copy and skips it
  // by that mark.
  std::erase_if(m_entries, [&](const auto& entry) { return entry->gone = entry->target == target; });
}

void EventDispatcher::send(const std::string& event, const Any& argument) {
  // Walks a copy, because handlers may add or remove entries. A listener added meanwhile first
  // hears the next event.
  for (const auto& entry : std::vector(m_entries))
    if (!entry->gone) runCallback(m_warn, [&] { entry->listener->hear(event, Any(), argument); });
}

}  // namespace kx::engine
