#pragma once
#include <functional>
#include <memory>
#include <string>

#include "game_room/parts/notices/WelcomeBanner.h"
#include "platform/values/Ids.h"
#include "platform/views/HostView.h"

namespace kx::room {

class EntryEffect;

// Greets friends of those who are here with a banner of their own, and shows the large effects of an entry: the car
// first, then the wings of close friends. They take their turns among all large effects of the room.
class KXWolfComponentFriendWelcomeViewPresenter {
 public:
  explicit KXWolfComponentFriendWelcomeViewPresenter(RoomContext& room);
  ~KXWolfComponentFriendWelcomeViewPresenter();

 private:
  using Play = std::function<std::unique_ptr<EntryEffect>()>;
  void addOneEffect(const UserId& kanuid, int flag, Play play);

  RoomContext& m_room;
  const Owned<HostView> m_bannerLayer, m_effectLayer;
  BannerLine m_banners;
  std::unique_ptr<EntryEffect> m_effect;
  Lifetime m_life;
};

}  // namespace kx::room
