/*
 * Holds the presenters, views and dialogs of one room page through owning pointers, so that one
 * object decides how long they live. The classes are only declared here, which keeps their headers
 * out of whoever includes this one; code that calls a part includes that part's own header as
 * well. Members are destroyed from the last to the first, so moving a line changes which parts may
 * still count on which others at the end. The last group is replaced during a visit, so a
 * reference taken from it must not outlast a change of game.
 */
#pragma once
#include <memory>
#include <vector>

namespace kx::room {

class HostSeats;
class KXWolfActivityPresenter;
class KXWolfComponentBroadcastPresenter;
class KXWolfComponentCube;
class KXWolfComponentFamily;
class KXWolfComponentFloatActiveView;
class KXWolfComponentGift;
class KXWolfComponentGiftPlayer;
class KXWolfComponentRoomInfoPresenter;
class KXWolfComponentShare;
class KXWolfComponentVoteBoxView;
class KXWolfFaceGiftViewV2Presenter;
class KXWolfNormalRoomListPresenter;
class KXWolfRoomAllMicGiftEffectPresenter;
class KXWolfRoomBackgroundPresenter;
class KXWolfRoomCommonQueuePresenter;
class KXWolfRoomComponentChatViewPresenter;
class KXWolfRoomComponentRedPacketPresenter;
class KXWolfRoomCpnActivityCommonsPresenter;
class KXWolfRoomCpnApplyMicPresenter;
class KXWolfRoomCpnBottomDockPresenter;
class KXWolfRoomCpnFloatWindowPresenter;
class KXWolfRoomCpnHostViewPresenter;
class KXWolfRoomCpnInviteListPresenter;
class KXWolfRoomCpnNobilityUpLevelDialog;
class KXWolfRoomCpnOnlineListPresenter;
class KXWolfRoomCpnRedPointPresenter;
class KXWolfRoomCpnSetWindow;
class KXWolfRoomCpnWorldSendWordPresenter;
class KXWolfRoomEffectQueuePresenter;
class KXWolfRoomNewPlayerRewardPresenter;
class KXWolfRoomUpperSeatRemindDialog;
class ModeRankPages;
class RoomContext;
class RoomFrame;
class RoomMedia;
class TopBarPresenter;
class WolfMessageMidOperatePresenter;

// The parts of the room page. They are there from before the join until the room has been left: whoever may speak to
// one earlier or later asks first whether the page has them. They end in the reverse order.
struct RoomComponents {
  RoomComponents(RoomContext& room, const RoomFrame& frame, RoomMedia& media);
  // Has to be defined in a source file that sees the full classes: unique_ptr cannot delete a
  // class that is only declared, and an implicit destructor would demand just that wherever a
  // RoomComponents is destroyed.
  ~RoomComponents();

  // Standing first, the gift parts are destroyed last: the members below may still reach them
  // while they end, but not the other way round.
  std::unique_ptr<KXWolfComponentGift> giftManger;
  std::unique_ptr<KXWolfComponentGiftPlayer> giftPlayer;
  std::unique_ptr<KXWolfFaceGiftViewV2Presenter> faceGiftViewV2Presenter;
  std::unique_ptr<KXWolfRoomAllMicGiftEffectPresenter> allMicGiftPresenter;
  std::unique_ptr<KXWolfRoomCommonQueuePresenter> normalQueueManager;
  std::unique_ptr<KXWolfRoomEffectQueuePresenter> effectQueue;  // of the whole room, by priority
  std::unique_ptr<KXWolfRoomBackgroundPresenter> roomBackgroundManager;

  std::unique_ptr<KXWolfComponentBroadcastPresenter> broadcastPresenter;
  std::unique_ptr<WolfMessageMidOperatePresenter> messageMidOperatePresenter;
  std::unique_ptr<KXWolfRoomCpnWorldSendWordPresenter> worldSendWordPresenter;
  std::unique_ptr<KXWolfRoomCpnNobilityUpLevelDialog> nobilityDialog;

  std::unique_ptr<KXWolfComponentRoomInfoPresenter> roomInfoPresenter;
  std::unique_ptr<KXWolfNormalRoomListPresenter> popularityBoards;
  std::unique_ptr<ModeRankPages> dayFirstView;
  std::unique_ptr<KXWolfComponentFamily> familyPresenter;

  std::unique_ptr<KXWolfRoomNewPlayerRewardPresenter> newPlayerPresenter;
  std::unique_ptr<KXWolfRoomCpnActivityCommonsPresenter> activityCommonsPresenter;
  std::unique_ptr<KXWolfActivityPresenter> activityPresenter;
  std::unique_ptr<KXWolfRoomComponentRedPacketPresenter> redPacketPrsenter;
  std::unique_ptr<KXWolfComponentCube> cube;
  std::unique_ptr<KXWolfComponentFloatActiveView> rightTopFloatActive;
  std::unique_ptr<KXWolfComponentVoteBoxView> voteInfoBoxFloatActive;

  std::unique_ptr<KXWolfRoomCpnOnlineListPresenter> onlineListManager;
  std::unique_ptr<KXWolfRoomCpnInviteListPresenter> gameGuestInviteList;
  std::unique_ptr<KXWolfRoomUpperSeatRemindDialog> upperSeatRemindDialog;
  std::unique_ptr<KXWolfRoomCpnHostViewPresenter> wolfRoomCpnHostViewPresenter;

  std::unique_ptr<TopBarPresenter> topBar;
  std::unique_ptr<KXWolfRoomCpnSetWindow> setWindow;
  std::unique_ptr<KXWolfRoomCpnBottomDockPresenter> roomBottomPresenter;
  std::unique_ptr<KXWolfRoomCpnRedPointPresenter> roomRedPointPresenter;
  std::unique_ptr<KXWolfComponentShare> shareManager;
  std::unique_ptr<KXWolfRoomCpnFloatWindowPresenter> floatWindowPresenter;

  // A shared_ptr<void> remembers how to delete the object it was made from, so unrelated types fit
  // into one vector. Standing below the parts, it is destroyed before them, though after the three
  // pointers that follow.
  std::vector<std::shared_ptr<void>> listeners;  // nobody speaks to these

  // ---- Made anew when the game asks for others
  std::unique_ptr<KXWolfRoomComponentChatViewPresenter> chatPresenter;
  // Null is a normal state for this pointer and the next, so test them before use. Assigning a
  // freshly made object deletes the old one only once the new one is constructed; reset the
  // pointer first if the two must not exist together.
  std::unique_ptr<HostSeats> hostAndGuestPresenter;                                 // none before the join
  std::unique_ptr<KXWolfRoomCpnApplyMicPresenter> wolfRoomCpnMicSequencePresenter;  // none where nobody waits
};

}  // namespace kx::room
