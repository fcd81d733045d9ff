#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "game_room/modes/VideoSeats.h"
#include "game_room/modes/four_guests/KXWolfRoomModeFourDataPool.h"
#include "platform/values/Ids.h"

namespace kx::room {

class KXWolfRoomFourMenuLayout;
class KXWolfRoomFourVideoGamePresenter;

// Four guests talk with the host and an honoured guest, all on seats of the mode: by voice (type 18), or before their
// cameras (19), where the host may show one of them large.
class KXWolfRoomModeFourPresenter : public VideoSeats {
 public:
  explicit KXWolfRoomModeFourPresenter(const ModeServices& given);
  ~KXWolfRoomModeFourPresenter() override;

  void init() override;
  void destroy() override;
  int getGameMediaType() const override { return m_isVideo; }
  int getHostViewType() const override { return 1; }
  double getHostHeight() const override { return 0; }
  bool checkSeatIsFull(int seatType) override;

  void setupGameUserData(const RoomSync& sync) override;
  void refreshUserSeatStatus(const UserId& kanuid, bool isOn, int flag, int seatId, const Value& record) override;
  void refreshHostInfoData(const Value& record) override;
  void refreshGuestInfoData(const Value& record) override;
  void displayVoiceEffect(const std::map<std::int64_t, double>& volumes) override;
  void playFollowRoomAlertTips(const UserId& kanuid, const std::string& tips, bool hideArrow) override;
  void syncBigShowModeStatus(int seatId, bool isJoin) override;
  void syncPluginGameCode(int code) override;

  // ---- For its seats
  static constexpr double SeatPause = 1;  // a second tap within it is a hasty finger's
  using VideoSeats::showVideo;
  KXWolfRoomModeFourDataPool& pool() const { return m_seats; }
  bool canManage(const KXWolfRoomUserModel& user) const override;
  void tapFreeSeat(int position);
  void scaleSeat(int position) const;

 private:
  Camera cameraOf(const KXWolfRoomUserModel& user) const override;
  KXWolfRoomUserModel* ownSeat() const override;
  int seatFlag(const KXWolfRoomUserModel& user) const override;
  std::vector<menuItem> menuItems(const KXWolfRoomUserModel& user) const override;
  void setupBeside(int position, const Value& record);
  void tapHostSeat();

  const bool m_isVideo;
  KXWolfRoomModeFourDataPool& m_seats;
  std::unique_ptr<KXWolfRoomFourMenuLayout> m_menu;
  KXWolfRoomFourVideoGamePresenter* m_video = nullptr;  // the stage of the video room
};

}  // namespace kx::room
