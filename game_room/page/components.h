#pragma once
#include "game_room/parts/slots.h"

namespace kx::room {

class RoomContext;
class RoomFrame;
class RoomMedia;

// A place for one component. An empty place holds the kind itself, which does nothing.
template <class Kind>
class Place {
 public:
  Kind* operator->() const {
    if (!m_component) m_component = std::make_unique<Kind>();
    return m_component.get();
  }
  Place& operator=(std::unique_ptr<Kind> component) {
    m_component = std::move(component);
    return *this;
  }
  void reset() { m_component.reset(); }

 private:
  mutable std::unique_ptr<Kind> m_component;
};

// All components that the room page holds. Those above the line are made with the page's frame, in this order, the
// others right after it.
struct RoomComponents {
  Place<GiftPanel> giftManger;
  Place<GiftPlayer> giftPlayer;
  Place<SharePanel> shareManager;
  Place<Component> welcomeViewPresenter;
  Place<Component> friendWelcomePresenter;
  Place<Component> charmUpgradePresenter;
  Place<OnlineList> onlineListManager;
  Place<RoomCard> roomInfoPresenter;
  Place<Component> miniCardPresenter;
  Place<Component> barrageManger;
  Place<EffectQueue> faceGiftViewV2Presenter;
  Place<FamilyView> familyPresenter;
  Place<EffectQueue> allMicGiftPresenter;
  Place<HostLevelNotices> wolfRoomCpnHostViewPresenter;
  Place<Component> giftPlayerEffectPresenter;
  Place<Component> roomActivityPresenter;
  Place<Broadcasts> broadcastPresenter;
  Place<Component> newTopMarqueePresenter;
  Place<RedPacket> redPacketPrsenter;
  Place<Component> flowCardPresenter;
  Place<Component> nearbyPresenter;
  Place<Component> wolfBabyPresenter;
  Place<Component> userPKPresenter;
  Place<TopBar> TopViewState;
  Place<OperationMessage> messageMidOperatePresenter;
  Place<Component> micSwitchPresenter;
  Place<NamedEffectQueues> normalQueueManager;
  Place<RedPoints> roomRedPointPresenter;
  Place<EffectQueue> effectQueue;  // of the whole room, by priority
  Place<FloatWindow> floatWindowPresenter;
  Place<ActivityEntrances> activityPresenter;
  Place<WorldBarrage> worldSendWordPresenter;
  Place<Component> videoEffectPresenter;
  Place<Component> nobleLevelUpEffect;
  Place<RoomBackground> roomBackgroundManager;
  Place<Component> soundEffectBoard;
  Place<BottomDockView> roomBottomPresenter;
  Place<Component> roomGradeEffect;
  Place<Component> superPetHelp;

  // ----
  Place<SeatBar> hostAndGuestPresenter;
  Place<ChatView> chatPresenter;
  Place<ApplyQueue> wolfRoomCpnMicSequencePresenter;
  Place<InviteList> gameGuestInviteList;
  Place<Component> inviteMicPopup;
  Place<UpperSeatReminder> upperSeatRemindDialog;
  Place<NobilityDialog> nobilityDialog;
  Place<Component> bubbleTipPresenter;
  Place<NewPlayerReward> newPlayerPresenter;
  Place<ActivityCarousel> activityCommonsPresenter;
  Place<MagicCube> cube;
  Place<FloatingEntrance> rightTopFloatActive;
  Place<FloatingEntrance> voteInfoBoxFloatActive;
  Place<RankPage> dayFirstView;
  Place<PopularityBoards> popularityBoards;
  Place<BestBoard> loverBoard;
  Place<BestBoard> hunterBoard;
  Place<RoomLevelSheet> roomLevelSheet;
  Place<RoomNotice> roomNotice;
  Place<Component> hunterLevelUp;
};

// ---- The real components. A kind that has none yet keeps its empty place.
void fillComponents(RoomComponents& all, RoomContext& room, const RoomFrame& frame, RoomMedia& media);
std::unique_ptr<SeatBar> makeSeatBar(RoomContext& room, bool single, const SeatBarActions& actions);
std::unique_ptr<ChatView> makeChatView(RoomContext& room, const ChatPlace& place,
                                       std::function<void(const ChatCell&)> tapped);
std::unique_ptr<ApplyQueue> makeApplyQueue(RoomContext& room, const MicQueueQuestions& questions);

}  // namespace kx::room
