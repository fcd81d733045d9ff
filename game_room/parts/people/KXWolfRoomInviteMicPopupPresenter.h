#pragma once
#include <memory>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// "Come up and play": the host's invitation, which lasts ten seconds. A newer one takes its place without an answer.
class KXWolfRoomInviteMicPopupPresenter {
 public:
  explicit KXWolfRoomInviteMicPopupPresenter(RoomContext& room);

 private:
  void showPopupInviteMic(const Value& invitation);
  void build(const Value& invitation);
  void addFansLine(HostView& card);
  void showFansLine();
  void fansTapped();
  void countDown(int seconds);
  void accept();
  void refuse();
  void close();

  struct Fans {
    bool known = false, on = false;
    int limit = 3, used = 0;
    bool usedUp() const { return used >= limit; }
  };

  RoomContext& m_room;
  Value m_invitation;
  Fans m_fans;
  Owned<HostView> m_view;
  Ref<HostImageView> m_box;
  Ref<HostLabel> m_wait;
  Lifetime m_listening, m_life;
};

}  // namespace kx::room
