#pragma once
#include <map>

#include "engine_script_support/script/EngineObject.h"
#include "engine_script_support/script/libraries.h"

namespace kx::engine {

constexpr const char *Tick = "onTick", *GestureClick = "onGestureClick";  // what the engine sends

// What the engine calls by itself. An error ends this one callback and is a warning, so that all others are called.
void runCallback(const Print& warn, const std::function<void()>& callback);

// Takes a handler for each event that it listens to.
class EventListener : public EngineObject {
 public:
  using Handler = std::function<void(const Any& sender, const Any& argument)>;
  using EngineObject::EngineObject;
  void on(std::string event, Handler handler) { m_handlers[std::move(event)] = std::move(handler); }
  void hear(const std::string& event, const Any& sender, const Any& argument);

 private:
  std::map<std::string, Handler> m_handlers;
};

class EventDispatcher : public EngineObject {
 public:
  EventDispatcher(TableRef type, Print warn) : EngineObject(std::move(type)), m_warn(std::move(warn)) {}
  void add(std::shared_ptr<EventListener> listener, const Any& target = {});
  void removeByTarget(const Any& target);
  // Listeners may come and go meanwhile; those that are gone hear nothing more.
  void send(const std::string& event, const Any& argument = {});

 private:
  struct Entry {
    std::shared_ptr<EventListener> listener;
    Any target;
    bool gone = false;
  };
  const Print m_warn;
  std::vector<std::shared_ptr<Entry>> m_entries;
};

}  // namespace kx::engine
