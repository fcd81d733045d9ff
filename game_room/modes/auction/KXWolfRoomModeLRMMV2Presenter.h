/*
 * Declares the presenter through which the room drives an auction, as overrides of the common mode
 * presenter. What is known of the auction lies in the data pool behind m_seats; this class changes
 * it, m_stage draws it and m_game handles the own user's side, such as applying. The short
 * overrides written out here keep nothing of what they are given: they redraw the stage or pass
 * the news to follow. init fills m_game and m_stage, so the methods that use them have to wait for
 * it.
 */
#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "game_room/modes/KXWolfRoomModeBasePresenter.h"
#include "game_room/modes/StageEffect.h"
#include "game_room/modes/auction/KXRoomLRMMV2GamePresenter.h"
#include "platform/values/Ids.h"

namespace kx::room {

class KXRoomLRMMV2GameMainUI;

// The relationship auction: a guest is sold for some days, whoever gives most gets him, and the two may go on to earn a
// relation of their own.
class KXWolfRoomModeLRMMV2Presenter : public KXWolfRoomModeBasePresenter {
 public:
  explicit KXWolfRoomModeLRMMV2Presenter(const ModeServices& given);
  ~KXWolfRoomModeLRMMV2Presenter() override;

  void init() override;
  void destroy() override;
  int getGameMediaType() const override { return 0; }
  std::vector<std::string> getGameStepList() const override { return {"拍卖", "专属关系"}; }
  bool getShowGameIntroduce() const override { return true; }
  void gameIntroduceClick() override { m_game->showInstruction(); }

  bool checkSeatIsFull(int seatType) override;
  bool checkInGameGuest(const UserId& kanuid) override;
  SeatPoint getGameUserPosition(const UserId& kanuid, int flag) override;
  std::vector<GiftTarget> getAllPositionGiftInfo() override;

  void setupGameUserData(const RoomSync& sync) override;
  void receivePushEventIMData(int eventId, const Value& push) override;
  void refreshHostInfoData(const Value& record) override;
  void refreshGuestInfoData(const Value& record) override;

  void refreshUserSeatStatus(const UserId& kanuid, bool isOn, int flag, int seatId, const Value& record) override;
  void refreshUserMicStatus(const UserId& kanuid, int status, bool enteredAgain) override;
  // The id is not needed, as the whole stage is drawn anew; the same goes for the manager's
  // permission.
  void refreshUserMediaStatus(const UserId&) override { redraw(); }
  void refreshSpecialSeatStatus(const Value& push) override;
  // Goes to everybody, the guests of honour included, unlike refreshSpecialSeatStatus.
  void refreshSeatStickGiftData(const Value& push) override { follow(push); }
  void refreshSeatApplyStatus(int status, int flagRole) override;
  void refreshManagerPermissionStatus(const UserId&, bool) override { redraw(); }
  void syncMaskedUserInfo(const UserId& kanuid, int maskState, const std::string& name,
                          const std::string& avatar) override;
  void syncUserHeadFrame(const UserId& kanuid, const Value& frame) override;
  void levelRoom(const UserId& kanuid) override;

  void displayVoiceEffect(const std::map<std::int64_t, double>& volumes) override;
  void audioDidMute(bool mute, std::int64_t uid) override;
  void receiveNormalMsg(const UserId& kanuid, const Value& text, int type) override;
  void refreshAction(const Value& push) override;

 private:
  void redraw();
  // Expects the data of the new step to be in m_seats already, as it redraws at once.
  void enter(int step);

  // ---- The server moves the auction on
  void onAuctionStart(const Value& push);
  void onStepChanged(const Value& push);
  void endCompanyGifts() const;
  void onAuctionReset(const Value& push);
  void updateStepTwoValue(const Value& push);
  void showDeal(const Value& push);
  void playSound(std::string_view file) const;

  // ---- Somebody has changed
  void follow(const Value& news);
  // Sitting down needs the record; for leaving, the id is enough.
  void honorSeatChanged(const UserId& kanuid, bool isOn, const Value& record);
  void auctionSeatChanged(const UserId& kanuid, bool isOn, const Value& record);

  // Bound in the constructor, so it can be used before init, unlike the pointers below.
  KXWolfRoomModeLRMMV2DataPool& m_seats;
  KXRoomLRMMV2GameMainUI* m_stage = nullptr;
  std::unique_ptr<KXRoomLRMMV2GamePresenter> m_game;
  // Set only for a deal with days of its own, and cleared by the film's own callback when it ends.
  std::unique_ptr<StageEffect> m_dealFilm;
  // Holds the guide for as long as it is shown; the pictures go with it.
  Owned<HostView> m_guide;
};

}  // namespace kx::room
