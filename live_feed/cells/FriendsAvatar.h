#pragma once
#include "platform/time/Loop.h"
#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"

namespace kx {
class PageHost;
}

namespace kx::live {

// The pictures of friends who watch, one after another: each slides up out of the row while the next one follows.
class FriendsAvatar {
 public:
  FriendsAvatar(HostView& parent, PageHost& page);

  void show(const Value& pictures);  // the same ones go on where they were
  void startMove();
  void stopMove() { m_timer.stop(); }

 private:
  void move();

  PageHost& m_page;
  Value m_pictures;
  int m_index = 0;
  Ref<HostImageView> m_shown, m_next;
  HostTimer m_timer;
};

}  // namespace kx::live
