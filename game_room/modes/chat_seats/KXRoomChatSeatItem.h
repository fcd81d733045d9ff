#pragma once
#include "game_room/core/widgets/KXWolfRoomCpnSeatVoiceEffect.h"
#include "game_room/parts/seats/KXModeCommonBaseHead.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

class KXWolfRoomModeChatPresenter;

// One of the eight chairs: the guest's head, name and heart value, or an invitation to sit down.
class KXRoomChatSeatItem : public KXModeCommonBaseHead {
 public:
  static constexpr Size Whole{60, 98};
  KXRoomChatSeatItem(RoomContext& room, KXWolfRoomModeChatPresenter& mode, HostView& seat, int number);

  void updateUI(const KXWolfRoomUserModel& guest) override;
  void updateSeatVoiceEffect(bool speaking) override;
  void silence() { m_voice.hiddenContentView(); }  // whoever spoke while the room was covered

 private:
  void buildEmptySeat();
  void buildMarks();
  void buildLines(HostView& seat);
  void showEmptySeat();
  void showHeartValue(std::int64_t value);
  void tapped(HostView& view, const std::function<void()>& action);

  KXWolfRoomModeChatPresenter& m_mode;
  const int m_number;
  const KXWolfRoomUserModel* m_guest = nullptr;
  KXWolfRoomCpnSeatVoiceEffect m_voice;
  Ref<HostView> m_place, m_more, m_heartRow;  // the first is the empty chair
  Ref<HostImageView> m_applyIcon, m_micOff, m_crown, m_fire;
  Ref<HostLabel> m_invitation, m_badge, m_name, m_hearts;
};

}  // namespace kx::room
