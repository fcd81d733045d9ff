#pragma once
#include <memory>
#include <set>
#include <string>

#include "game_room/parts/gifts/KXWolfActivityEffect.h"
#include "game_room/parts/gifts/NamedQueues.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::room {

// Gifts of a sweet or a goddess level, and couples, have an effect of their own. It waits until a gift has been shown;
// then all that wait play one after another, the sweet beside the others.
class KXWolfGiftPlayerEffectPresenter {
 public:
  KXWolfGiftPlayerEffectPresenter(RoomContext& room, HostView& layer);

  void addGiftSweetQueue(const Value& gift);
  void giftPlayerStop();

 private:
  void addSweet(const Value& gift, int level);
  NamedQueues::Play playIn(std::unique_ptr<KXWolfActivityEffect>& place, KXWolfActivityEffect::EndsWith endsWith);

  RoomContext& m_room;
  const Ref<HostView> m_layer;
  std::set<std::string> m_sweetRuns{""};  // those that have had theirs; a gift without a run has none
  NamedQueues m_queues;
  std::unique_ptr<KXWolfActivityEffect> m_sweet, m_goddess;
  Lifetime m_life;
};

}  // namespace kx::room
