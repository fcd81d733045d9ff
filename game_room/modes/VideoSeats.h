#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "game_room/modes/SeatModePresenter.h"
#include "platform/values/Ids.h"

namespace kx::room {

// A mode whose players sit before their cameras. Each picture lies on its seat while its camera is on; a mode says
// where that is, and calls `syncVideos` when it has replaced those who sit.
class VideoSeats : public SeatModePresenter {
 public:
  using SeatModePresenter::SeatModePresenter;

  int getGameMediaType() const override { return 1; }
  void destroy() override;
  void refreshUserSeatStatus(const UserId& kanuid, bool isOn, int flag, int seatId, const Value& record) override;
  void refreshSpecialSeatStatus(const Value& push) override;
  void refreshHostInfoData(const Value& record) override;
  void changeSeatInfo(const UserId& kanuid, int from, int to) override;
  void refreshUserVideoStatus(const UserId& kanuid, int status, bool byHost) override;
  void onVideoMute(bool mute, std::int64_t uid) override;
  void onVideoChannelAdded(std::int64_t uid) override { onVideoMute(false, uid); }
  void onLeaveChannel(std::int64_t uid) override;

 protected:
  struct Camera {
    HostView* view = nullptr;  // none: his seat shows no video
    int width = 0, height = 0;
    int rate = 0;  // in bits a second
    double radius = 0;
  };
  virtual Camera cameraOf(const KXWolfRoomUserModel& user) const = 0;
  virtual bool isCameraOn(const KXWolfRoomUserModel& user) const;

  // Anew also where it shows already. The own camera then sends what its seat needs.
  void showVideo(const KXWolfRoomUserModel& user);
  void hideVideos();  // of all, before their seats go
  // Hides whoever has left or closed his camera, and shows who is new or sits elsewhere.
  void syncVideos();
  bool isShown(std::int64_t uid) const { return m_shown.contains(uid); }
  bool isSelf(const UserId& kanuid) const;
  const KXWolfRoomUserModel* whoIs(std::int64_t uid) const;  // in the channel; nothing: nobody of the game
  virtual void closePreview(const UserId& kanuid);           // nothing for anybody but the own user

 private:
  void hideVideo(std::int64_t uid);

  std::map<std::int64_t, const HostView*> m_shown;  // on which seat's view
};

}  // namespace kx::room
