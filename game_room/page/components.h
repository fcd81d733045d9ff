#pragma once
#include "game_room/parts/slots.h"

namespace kx::room {

class KXWolfRoomMain;
class RoomContext;

// A place for one component. An empty place holds the kind itself, which does nothing.
template <class Kind>
class Slot {
 public:
  Kind* operator->() const {
    if (!m_component) m_component = std::make_unique<Kind>();
    return m_component.get();
  }
  Slot& operator=(std::unique_ptr<Kind> component) {
    m_component = std::move(component);
    return *this;
  }
  void reset() { m_component.reset(); }

 private:
  mutable std::unique_ptr<Kind> m_component;
};

// All components that the room page holds. Those above the line are made with the page's frame, in this order; the
// others when something first needs them.
struct RoomComponents {
  Slot<GiftPanel> giftManger;
  Slot<GiftPlayer> giftPlayer;
  Slot<SharePanel> shareManager;
  Slot<Component> welcomeViewPresenter;
  Slot<Component> friendWelcomePresenter;
  Slot<Component> charmUpgradePresenter;
  Slot<OnlineList> onlineListManager;
  Slot<RoomCard> roomInfoPresenter;
  Slot<Component> miniCardPresenter;
  Slot<Component> barrageManger;
  Slot<EffectQueue> faceGiftViewV2Presenter;
  Slot<FamilyView> familyPresenter;
  Slot<EffectQueue> allMicGiftPresenter;
  Slot<HostLevelNotices> wolfRoomCpnHostViewPresenter;
  Slot<Component> giftPlayerEffectPresenter;
  Slot<Component> roomActivityPresenter;
  Slot<Broadcasts> broadcastPresenter;
  Slot<Component> newTopMarqueePresenter;
  Slot<RedPacket> redPacketPrsenter;
  Slot<Component> flowCardPresenter;
  Slot<Component> nearbyPresenter;
  Slot<Component> wolfBabyPresenter;
  Slot<Component> userPKPresenter;
  Slot<TopBar> TopViewState;
  Slot<OperationMessage> messageMidOperatePresenter;
  Slot<Component> micSwitchPresenter;
  Slot<NamedEffectQueues> normalQueueManager;
  Slot<RedPoints> roomRedPointPresenter;
  Slot<EffectQueue> effectQueue;  // of the whole room, by priority
  Slot<FloatWindow> floatWindowPresenter;
  Slot<ActivityEntrances> activityPresenter;
  Slot<WorldBarrage> worldSendWordPresenter;
  Slot<Component> videoEffectPresenter;
  Slot<Component> nobleLevelUpEffect;
  Slot<RoomBackground> roomBackgroundManager;
  Slot<Component> soundEffectBoard;
  Slot<BottomDockView> roomBottomPresenter;
  Slot<Component> roomGradeEffect;
  Slot<Component> superPetHelp;

  // ----
  Slot<SeatBar> hostAndGuestPresenter;
  Slot<ChatView> chatPresenter;
  Slot<ApplyQueue> wolfRoomCpnMicSequencePresenter;
  Slot<InviteList> gameGuestInviteList;
  Slot<Component> inviteMicPopup;
  Slot<UpperSeatReminder> upperSeatRemindDialog;
  Slot<NobilityDialog> nobilityDialog;
  Slot<Component> bubbleTipPresenter;
  Slot<NewPlayerReward> newPlayerPresenter;
  Slot<ActivityCarousel> activityCommonsPresenter;
  Slot<MagicCube> cube;
  Slot<FloatingEntrance> rightTopFloatActive;
  Slot<FloatingEntrance> voteInfoBoxFloatActive;
  Slot<RankPage> dayFirstView;
  Slot<PopularityBoards> popularityBoards;
  Slot<BestBoard> loverBoard;
  Slot<BestBoard> hunterBoard;
  Slot<RoomLevelSheet> roomLevelSheet;
  Slot<RoomNotice> roomNotice;
  Slot<HunterLevelAnimation> hunterLevelUp;
};

// ---- The real components. A kind that has none yet keeps its empty place.
void fillComponents(KXWolfRoomMain& page);
std::unique_ptr<SeatBar> makeSeatBar(RoomContext& room, bool single, const SeatBarActions& actions);
std::unique_ptr<ChatView> makeChatView(RoomContext& room, const ChatPlace& place,
                                       std::function<void(const ChatCell&)> tapped);
std::unique_ptr<ApplyQueue> makeApplyQueue(RoomContext& room, const MicQueueQuestions& questions);

}  // namespace kx::room
