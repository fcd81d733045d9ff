#pragma once
#include <concepts>
#include <functional>
#include <memory>
#include <optional>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <vector>

#include "platform/time/Callback.h"
#include "platform/values/Value.h"

namespace kx {

// News between the components of one page. An event is a struct that knows its name:
//
//   struct ShowBubbleTip { static constexpr std::string_view name = "ShowBubbleTip"; int type; std::string text; };
//   bus.on<ShowBubbleTip>(m_life, [this](const ShowBubbleTip& tip) { show(tip); });
//   bus.post(ShowBubbleTip{.type = 2});
//
// Listeners are called in order of registration, inside `post`. A listener may join, leave, post again, clear the
// bus or destroy the sender meanwhile: those that leave are skipped, those that join hear the next post.
//
// A question has one answerer, the latest: `struct GetBottomPoint { using Answer = Point; ... }`.
class EventBus {
 public:
  template <class Event>
  void on(const LifeSign& owner, std::type_identity_t<std::function<void(const Event&)>> handler) {
    Topic& topic = topicOf<Event>();
    if constexpr (requires(const Value& v) { Event::from(v); }) m_readers[Event::name] = &postRead<Event>;
    topic.add(owner, [handler = std::move(handler)](const void* event) { handler(*static_cast<const Event*>(event)); });
  }

  template <class Event>
  void post(const Event& event) {
    if (const Topic* topic = findTopic(key<Event>())) call(*topic, &event);
  }

  // For event names that are kept in data, such as the event that a tapped banner posts. Only events that can be read
  // from a value (`static Event from(const Value&)`) are reached; any other name does nothing.
  void postNamed(std::string_view name, const Value& fields);

  template <class Question>
  void answer(const LifeSign& owner,
              std::type_identity_t<std::function<typename Question::Answer(const Question&)>> handler) {
    m_answers.insert_or_assign(key<Question>(),
                               Answerer{owner, std::make_shared<decltype(handler)>(std::move(handler))});
  }

  // Nothing when no `answer` is registered.
  template <class Question>
  std::optional<typename Question::Answer> ask(const Question& question) const {
    const auto found = m_answers.find(key<Question>());
    if (found == m_answers.end() || !found->second.owner.on()) return std::nullopt;
    const auto handler =
        std::static_pointer_cast<std::function<typename Question::Answer(const Question&)>>(found->second.handler);
    return (*handler)(question);
  }

  // Forgets all listeners and answerers. A post that is running still reaches the listeners it started with.
  void clear();
  template <class Event>
  void clear() {
    m_topics.erase(key<Event>());
  }

 private:
  using Key = const void*;
  using Handler = std::function<void(const void*)>;
  using Listener = Callback<const void*>;
  struct Topic {
    // A running post holds the list; listeners that are added meanwhile go into a new one.
    std::shared_ptr<std::vector<Listener>> listeners;
    void add(const LifeSign& owner, Handler handler);
  };
  struct Answerer {
    LifeSign owner;
    std::shared_ptr<void> handler;
  };

  template <class T>
  static constexpr char tag = 0;
  template <class T>
  static Key key() {
    return &tag<T>;
  }
  template <class Event>
  Topic& topicOf() {
    return m_topics[key<Event>()];
  }
  const Topic* findTopic(Key key) const;
  static void call(const Topic& topic, const void* event);
  template <class Event>
  static void postRead(EventBus& bus, const Value& fields) {
    bus.post(Event::from(fields));
  }

  std::unordered_map<Key, Topic> m_topics;
  std::unordered_map<Key, Answerer> m_answers;
  std::unordered_map<std::string_view, void (*)(EventBus&, const Value&)> m_readers;
};

}  // namespace kx
