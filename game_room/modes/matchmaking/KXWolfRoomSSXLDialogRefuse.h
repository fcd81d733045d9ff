#pragma once
#include <functional>

#include "platform/values/Value.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

class RoomContext;

// Asks whoever chooses if all who court him shall get a good-guy card, for its price.
class KXWolfRoomSSXLDialogRefuse {
 public:
  // `sure` hears of one tap; the next counts only after `setSureViewEnabled`. In one sentence nothing can be asked
  // about a card that isn't there: then the question can only be cancelled.
  KXWolfRoomSSXLDialogRefuse(RoomContext& room, HostView& layer, int personNumber, const Value& card,
                             bool inOneSentence, std::function<void()> sure);

  void setSureViewEnabled() { m_sure->enabled(true); }
  bool isOpen() const { return bool(m_view); }  // until the user has cancelled it

 private:
  Owned<HostView> m_view;
  Ref<HostLabel> m_sure;
};

}  // namespace kx::room
