#pragma once
#include <functional>
#include <set>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {
class Loop;
}

namespace kx::service {

// What the game tells a person who looks around in the hall, one piece after another as "data/hall_news.json" has
// them:
//   {"after": 45, "data": {"eventid": 401, ...}}
// The news wait while the person is in a room. What asks "$if" something is so is left out while it isn't. After the
// last it begins anew, but without what can happen only "once".
class HallNews {
 public:
  struct Links {
    std::function<Value()> known;  // what the texts may name, as in answers
    std::function<bool()> isInHall;
    std::function<void(const Value& data)> tell;
  };
  HallNews(Loop& loop, Value news, Links links);

  void begin();  // called at the first login

 private:
  void wait(double seconds);
  void next();

  Loop& m_loop;
  const Value m_news;
  const Links m_links;
  int m_next = 0;
  std::set<int> m_told;  // the news that were told, by their places in the list
  bool m_isRunning = false;
  Lifetime m_life;
};

}  // namespace kx::service
