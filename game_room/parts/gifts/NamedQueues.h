#pragma once
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "platform/values/Value.h"

namespace kx::room {

// Any number of queues, each under a name. One item of a queue plays at a time; it is over when its player calls
// `finish`. The latest addition says how all that wait in its queue are played.
class NamedQueues {
 public:
  using Finish = std::function<void()>;
  using Play = std::function<void(const Value& item, Finish finish)>;

  void addToQueue(std::string_view name, Value item, Play play) {
    hold(name, std::move(item), std::move(play));
    tryPlayNext(name);
  }
  // The same, but nothing plays before the next `tryPlayNext`.
  void hold(std::string_view name, Value item, Play play);

  void tryPlayNext(std::string_view name);
  void clearQueue(std::string_view name) { m_queues.erase(std::string(name)); }  // what plays goes on

 private:
  struct Queue {
    std::deque<Value> waiting;
    Play play;
    bool isPlaying = false;
    int plays = 0;
  };
  static void next(const std::shared_ptr<Queue>& queue);
  std::map<std::string, std::shared_ptr<Queue>, std::less<>> m_queues;
};

}  // namespace kx::room
