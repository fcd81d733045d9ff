#pragma once
#include <memory>

#include "game_room/parts/slots.h"
#include "platform/time/Lifetime.h"

namespace kx::room {

class KXRoomGiftAddEffectView;
class RoomContext;

// Two activities of the room: somebody asks the user to hold hands, in a line of the chat; and a floating panel offers
// two gifts for somebody.
class KXWolfRoomActivityPresenter final : public Component {
 public:
  KXWolfRoomActivityPresenter(RoomContext& room, HostView& layer);
  ~KXWolfRoomActivityPresenter() override;

 private:
  void dealMarryActivity();
  void invite(const Value& invitation, const std::string& key);
  void marryActivityAgreeBtnClick(const Value& line);
  void dealWithSweetIMMessage(const Value& push);

  RoomContext& m_room;
  const Ref<HostView> m_layer;  // of the panel
  double m_lastTimestamp = 0;
  std::unique_ptr<KXRoomGiftAddEffectView> m_gifts;
  Lifetime m_life;
};

}  // namespace kx::room
