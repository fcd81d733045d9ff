#pragma once
#include <functional>
#include <list>
#include <string>
#include <vector>

#include "game_room/notices/TaskToasts.h"
#include "game_room/page/slots.h"
#include "platform/time/Lifetime.h"
#include "platform/time/Loop.h"

namespace kx::room {

class RoomContext;

// Banners that the server sends to many rooms, one at a time. Some come again and again until their end, and a more
// urgent one goes before those that wait.
class KXWolfComponentBroadcastPresenter final : public Broadcasts {
 public:
  using Tapped = std::function<void(const std::string& gotoText, const std::string& roomId)>;
  static constexpr double BelowTopBar = 85;
  KXWolfComponentBroadcastPresenter(RoomContext& room, HostView& layer, Tapped tapped, double top = BelowTopBar);

  // "type", "texts", "gotoUrl", "prior", "extra"... as the push describes it; a paid word has "name" and "text".
  void addBroadcast(const Value& banner) override;

 private:
  struct Repeat {
    double period, elapsed;
    Value banner;
  };
  Repeat* findRepeat(const Value& banner);
  void repeatLater(const Value& banner);
  void tick();
  void addToQueue(const Value& banner);
  void playNext();

  RoomContext& m_room;
  const Ref<HostView> m_layer;
  const Tapped m_tapped;
  const double m_top;
  std::list<Value> m_queue;  // with the one on screen, which a more urgent one may have overtaken
  std::list<Value>::iterator m_playing;
  Owned<HostView> m_banner;
  std::vector<Repeat> m_repeats;
  HostTimer m_timer;
  TaskToasts m_toasts;
  Lifetime m_life;
};

}  // namespace kx::room
