/*
 * Keeps the listeners of each event in a shared list, which a post holds while it calls them, so
 * that handlers may change the bus meanwhile.
 */
#include "foundation/events/EventBus.h"

#include <algorithm>

namespace kx {

void EventBus::Topic::add(const LifeSign& owner, Handler handler) {
  if (!listeners) {
    listeners = std::make_shared<std::vector<Listener>>();
  } else if (listeners.use_count() > 1) {
    // A second holder is a post that is walking the list; adding there could move the elements
    // under it, so it keeps the old one.
    listeners = std::make_shared<std::vector<Listener>>(*listeners);
  }
  // Makes room first by forgetting those who have left, so that a list never grows beyond twice its living.
  if (listeners->size() == listeners->capacity()) {
    std::erase_if(*listeners, [](const Listener& listener) { return !listener; });
  }
  listeners->emplace_back(owner, std::move(handler));
}

const EventBus::Topic* EventBus::findTopic(Key key) const {
  const auto found = m_topics.find(key);
  return found == m_topics.end() ? nullptr : &found->second;
}

void EventBus::call(const Topic& topic, const void* event) {
  // Holding the list keeps it alive even if a handler clears the bus and with it the topic.
  const auto listeners = topic.listeners;
  for (const Listener& listener : *listeners) listener(event);
}

void EventBus::postNamed(std::string_view name, const Value& fields) {
  if (const auto reader = m_readers.find(name); reader != m_readers.end()) reader->second(*this, fields);
}

void EventBus::clear() {
  m_topics.clear();
  m_answers.clear();
  m_readers.clear();
}

}  // namespace kx
