#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "foundation/widgets/Countdown.h"
#include "game_room/modes/StageEffect.h"
#include "game_room/modes/VideoSeats.h"
#include "game_room/modes/love_hut/KXWolfRoomModeLMXWDataPool.h"
#include "platform/values/Ids.h"

namespace kx::room {

class HutClock;
class HutHeart;
class HutSeats;

// The romantic hut: a pair from the blind-date show sits before their cameras, and gifts fill their heart. When one of
// them has left, the hut closes after a while.
class KXWolfRoomModeLMXWPresenter : public VideoSeats {
 public:
  explicit KXWolfRoomModeLMXWPresenter(const ModeServices& given);
  ~KXWolfRoomModeLMXWPresenter() override;

  void init() override;
  void destroy() override;
  bool checkInGameGuest(const UserId& kanuid) override { return userOf(kanuid); }
  std::vector<GiftTarget> getAllPositionGiftInfo() override;
  std::string player(int position) const;  // gifts name both: 1 is the "dating_guest", 2 the "dating_object"

  void setupGameUserData(const RoomSync& sync) override;
  void receivePushEventIMData(int eventId, const Value& push) override;
  void refreshUserVideoStatus(const UserId& kanuid, int status, bool byHost) override;

  // ---- Who is here
  void enterRoom(const Value& push);
  void exitRoom(const Value& push);
  void dealPoModeWithGame(const Value& answer);  // to a ping

  // ---- The channel. Whoever is heard or seen there has come.
  void displayVoiceEffect(const std::map<std::int64_t, double>& volumes) override;
  void onVideoMute(bool mute, std::int64_t uid) override;
  void onVideoChannelAdded(std::int64_t uid) override;

 private:
  bool namesAllVoices() const override { return false; }
  Camera cameraOf(const KXWolfRoomUserModel& user) const override;
  bool isCameraOn(const KXWolfRoomUserModel& user) const override;
  void tapSeat(int place);
  void arrived(std::int64_t uid);
  void startLeaving(int seconds);
  void celebrate();

  KXWolfRoomModeLMXWDataPool& m_seats;
  HutSeats* m_stage = nullptr;
  double m_scale = 1;  // of the design
  std::unique_ptr<HutClock> m_clock;
  std::unique_ptr<HutHeart> m_heart;
  std::unique_ptr<StageEffect> m_celebration;
  Countdown m_leaving;  // of the hut, whoever has gone
  std::optional<std::int64_t> m_lastTap;
};

}  // namespace kx::room
