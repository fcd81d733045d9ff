#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "foundation/question/Sale.h"
#include "foundation/reactive/Cell.h"
#include "game_room/modes/matchmaking/KXWolfRoomModeSSXLPresenter.h"
#include "platform/values/Ids.h"

namespace kx {
class PopoverContainerView;
}  // namespace kx

namespace kx::room {

class KXRoomSSXLVideoStepOnePresenter;

// The matchmaking show before cameras. The host may show one guest large, and let teams play against each other; gifts
// open treasures, and what is in them is used on guests.
class KXWolfRoomModeSSXLVideoPresenter : public KXWolfRoomModeSSXLPresenter {
 public:
  explicit KXWolfRoomModeSSXLVideoPresenter(const ModeServices& given);
  ~KXWolfRoomModeSSXLVideoPresenter() override;

  void init() override;
  void destroy() override;
  int getGameMediaType() const override { return 1; }
  Color getHostAndGameViewColor() const override { return KXWolfRoomModeBasePresenter::getHostAndGameViewColor(); }
  std::vector<GiftTarget> getAllPositionGiftInfo() override;
  void setupGameUserData(const RoomSync& sync) override;
  void refreshUserVideoStatus(const UserId& kanuid, int status, bool byHost) override;
  void onLeaveChannel(std::int64_t uid) override;
  void refreshSpecialSeatStatus(const Value& push) override;
  void showSeatAllMicGiftView(const UserId& kanuid, const MicGift& gift) override;

  // ---- For its seats
  using VideoSeats::showVideo;
  void updateBaseViewHeight(double height);
  void showSendOpenBoxView(const Guest& guest);

 private:
  enum VideoPush : int { BigSeatIdChanged = GuestsChanged + 1, PropsBoxOpen, TeamScoreChanged, ReceivedProps };

  std::unique_ptr<SeatStage> makeStage(HostView& area) override;
  void enter(const StageChange& change) override;
  void pushed(int push, const Value& info) override;
  Step nextStep() const override;
  void stepFailed(Step step, const ApiReply& reply) override;
  void pressed(Step step) const override;
  void sendStep(Step step) override;
  void redraw() override;
  HeartSpot heartAt(const KXModeCommonBaseHead& head, bool isBroken) const override;
  Camera cameraOf(const KXWolfRoomUserModel& user) const override;
  void closePreview(const UserId& kanuid) override;
  std::vector<menuItem> menuItems(const KXWolfRoomUserModel& user) const override;
  void manage(menuItem chosen, const UserId& kanuid, int flag) override;

  KXRoomSSXLVideoStepOnePresenter* talk() const;  // the present stage, if it is the first
  void takeExtraData(const Value& info, bool isWhole);
  void wishCarriedOut();
  void recordStage() const;
  std::vector<UserId> playerIds() const;  // by seat
  Sale& treasureOf(const UserId& guest);
  void showPropPanel();
  void keep(PopoverContainerView& sheet);  // until the stage ends
  void closeSheet();
  void closeProps();

  KXRoomSSXLVideoStepOnePresenter* m_talk = nullptr;  // the last one
  // What the server has said of the crown last. Its answer to a press counts only until it says more.
  enum class Crown : std::uint8_t { AsShown, Asked, Lacking } m_crown = Crown::AsShown;
  Ref<PopoverContainerView> m_sheet, m_props;
  std::map<UserId, Sale> m_treasures;  // by guest; sold until the stage ends, also when the countdown has begun
  std::vector<UserId> m_divided;       // who sat when the host began to make teams
  Binder m_dock;
};

}  // namespace kx::room
