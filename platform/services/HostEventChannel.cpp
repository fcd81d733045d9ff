/*
 * Delivers named events to the listeners registered for them. `post` picks the listeners at once
 * but leaves each call to the loop, tied to the listener's owner, so handlers run on a later turn
 * and may call `on` or `post` themselves. Lists of listeners are freed of ended owners as new ones
 * register.
 */
#include "platform/services/HostEventChannel.h"

#include <map>
#include <vector>

#include "platform/time/Loop.h"

namespace kx {

struct HostEventChannel::State {
  struct Listener {
    LifeSign owner;
    // Shared with the calls waiting in the loop, which stay valid when the list grows or drops
    // this listener.
    std::shared_ptr<const Handler> handler;
    EventSide side;
  };
  Loop& loop;
  std::map<std::string, std::vector<Listener>, std::less<>> listeners;
  std::size_t sweepSize = 64;  // names

  static void dropEnded(std::vector<Listener>& all) {
    std::erase_if(all, [](const Listener& listener) { return !listener.owner.on(); });
  }
  // Some names hold an id and are heard once: they must not pile up.
  void sweep() {
    if (listeners.size() < sweepSize) return;
    for (auto& [name, all] : listeners) dropEnded(all);
    std::erase_if(listeners, [](const auto& entry) { return entry.second.empty(); });
    // The next sweep waits until the names have doubled and 64 more have come, so its cost spreads
    // over many registrations: 10 names left give 84.
    sweepSize = listeners.size() * 2 + 64;
  }
};

Record eventMessage(Value payload, unsigned to, unsigned from) {
  Record message = Value::map({{"l_evn", from}, {"dst_l_evn", to}});
  return message.set("event_msg", std::move(payload));
}

Value payloadOf(const Value& message) { return message.has("event_msg") ? message["event_msg"] : message; }

HostEventChannel::HostEventChannel(Loop& loop) : m_state(new State{loop}) {}
HostEventChannel::~HostEventChannel() = default;

void HostEventChannel::on(std::string_view name, const LifeSign& owner, Handler handler, EventSide side) {
  // Must come before the reference below is taken, since it may erase names.
  m_state->sweep();
  auto& listeners = m_state->listeners[std::string(name)];
  State::dropEnded(listeners);
  listeners.push_back({owner, std::make_shared<const Handler>(std::move(handler)), side});
}

void HostEventChannel::post(std::string_view name, const Value& message) {
  const auto found = m_state->listeners.find(name);
  const Value copy = message.clone();  // the sender may go on writing
  if (found != m_state->listeners.end()) {
    Record heard = copy.isNone() ? Value::map() : copy.copy();
    heard.set("event_name", name);
    // A sum of sides: 5 reaches script and native listeners but not web ones. Without the entry it
    // is ScriptSide.
    const std::int64_t receivers = message["dst_l_evn"].whole(ScriptSide);
    for (const State::Listener& listener : found->second) {
      if (!listener.owner.on() || !(receivers & listener.side)) continue;
      m_state->loop.post(listener.owner, [handler = listener.handler, heard] { (*handler)(heard); });
    }
  }
  if (onPost) onPost(name, copy);
}

}  // namespace kx
