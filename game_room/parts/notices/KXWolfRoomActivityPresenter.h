#pragma once
#include <memory>
#include <string>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::room {

class KXRoomGiftAddEffectView;
class RoomContext;
struct SweetGiftPush;

// Two activities of the room: somebody asks the user to hold hands, in a line of the chat; and a floating panel offers
// two gifts for somebody.
class KXWolfRoomActivityPresenter {
 public:
  KXWolfRoomActivityPresenter(RoomContext& room, HostView& layer);
  ~KXWolfRoomActivityPresenter();

 private:
  void dealMarryActivity();
  void invite(const Value& invitation, const std::string& key);
  void marryActivityAgreeBtnClick(const Value& line);
  void dealWithSweetIMMessage(const SweetGiftPush& sweet);

  RoomContext& m_room;
  const Ref<HostView> m_layer;  // of the panel
  double m_lastTimestamp = 0;
  std::unique_ptr<KXRoomGiftAddEffectView> m_gifts;
  Lifetime m_life;
};

}  // namespace kx::room
