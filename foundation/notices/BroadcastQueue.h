#pragma once
#include <functional>
#include <list>
#include <string>
#include <vector>

#include "platform/time/Lifetime.h"
#include "platform/time/Loop.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx {

class PageHost;

// Banners that the server sends to many pages, one at a time. Some come again and again until their end, and a more
// urgent one goes before those that wait.
class BroadcastQueue {
 public:
  struct Place {
    HostView& layer;
    double top = 85;
  };
  using Tapped = std::function<void(const std::string& gotoText, const RoomId& roomId)>;
  BroadcastQueue(PageHost& page, const Place& place, Tapped tapped);

  // "type", "texts", "gotoUrl", "prior", "extra"... as the push describes it; a paid word has "name" and "text".
  void addBroadcast(const Value& banner);

 private:
  struct Repeat {
    double period, elapsed;
    Value banner;
  };
  bool suits(const Value& extra) const;
  Repeat* findRepeat(const Value& banner);
  void repeatLater(const Value& banner);
  void tick();
  void addToQueue(const Value& banner);
  void dropOne();
  void playNext();

  PageHost& m_page;
  const Ref<HostView> m_layer;
  const double m_top;
  const Tapped m_tapped;
  std::list<Value> m_queue;  // with the banner on screen, which may no longer be the first
  std::list<Value>::iterator m_playing;
  Owned<HostView> m_banner;
  std::vector<Repeat> m_repeats;
  HostTimer m_timer;
  Lifetime m_life;
};

}  // namespace kx
