#include "game_room/page/components.h"

#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/actions/RoomJumps.h"
#include "game_room/core/actions/entryMarks.h"
#include "game_room/core/media/RoomMedia.h"
#include "game_room/page/RoomFrame.h"
#include "game_room/page/leaving/KXWolfRoomCpnFloatWindowPresenter.h"
#include "game_room/parts/activities/baby/KXWolfRoomCpnWolfBabyPresenter.h"
#include "game_room/parts/activities/carousel/KXWolfRoomCpnActivityCommonsPresenter.h"
#include "game_room/parts/activities/entrances/KXWolfComponentCube.h"
#include "game_room/parts/activities/entrances/KXWolfRoomComponentRedPacketPresenter.h"
#include "game_room/parts/activities/entrances/TopRightEntrance.h"
#include "game_room/parts/activities/flow_card/KXWolfRoomFlowCardPresenter.h"
#include "game_room/parts/activities/nearby/KXWolfRoomCpnActivityNearbyPresenter.h"
#include "game_room/parts/activities/new_player/KXWolfRoomNewPlayerRewardPresenter.h"
#include "game_room/parts/activities/pk/UserPKPresenter.h"
#include "game_room/parts/activities/web/KXWolfActivityPresenter.h"
#include "game_room/parts/card/RoomMiniCards.h"
#include "game_room/parts/chat/KXWolfRoomComponentChatViewPresenter.h"
#include "game_room/parts/chat/KXWolfRoomCpnBarragePresenter.h"
#include "game_room/parts/chat/KXWolfRoomCpnNobilityUpLevelDialog.h"
#include "game_room/parts/chat/KXWolfRoomCpnWorldSendWordPresenter.h"
#include "game_room/parts/dock/KXWolfRoomCpnBottomDockPresenter.h"
#include "game_room/parts/dock/KXWolfRoomCpnBubbleTipPresenter.h"
#include "game_room/parts/dock/KXWolfRoomCpnVideoAudioMenuView.h"
#include "game_room/parts/dock/chatKeyboard.h"
#include "game_room/parts/family/KXWolfComponentFamily.h"
#include "game_room/parts/gifts/KXWolfComponentGift.h"
#include "game_room/parts/gifts/KXWolfComponentGiftPlayer.h"
#include "game_room/parts/gifts/KXWolfFaceGiftViewV2Presenter.h"
#include "game_room/parts/gifts/KXWolfGiftPlayerEffectPresenter.h"
#include "game_room/parts/gifts/KXWolfRoomAllMicGiftEffectPresenter.h"
#include "game_room/parts/gifts/KXWolfRoomBackgroundPresenter.h"
#include "game_room/parts/gifts/KXWolfRoomCommonQueuePresenter.h"
#include "game_room/parts/gifts/KXWolfRoomCpnSoundEffect.h"
#include "game_room/parts/gifts/KXWolfRoomEffectQueuePresenter.h"
#include "game_room/parts/gifts/KXWolfRoomSpecialRelationUpSeatAnim.h"
#include "game_room/parts/notices/KXWolfComponentBroadcastPresenter.h"
#include "game_room/parts/notices/KXWolfComponentFriendWelcomeViewPresenter.h"
#include "game_room/parts/notices/KXWolfComponentWelcomeViewPresenter.h"
#include "game_room/parts/notices/KXWolfRoomActivityPresenter.h"
#include "game_room/parts/notices/KXWolfRoomCompoentCharmUpgradePresenter.h"
#include "game_room/parts/notices/KXWolfRoomNobleLevelUpEffect.h"
#include "game_room/parts/notices/KXWolfRoomVideoEffectPresenter.h"
#include "game_room/parts/notices/RVNewTopMarqueeBroadcastPresenter.h"
#include "game_room/parts/notices/WolfMessageMidOperatePresenter.h"
#include "game_room/parts/people/KXWolfRoomCpnInviteListPresenter.h"
#include "game_room/parts/people/KXWolfRoomCpnOnlineListPresenter.h"
#include "game_room/parts/people/KXWolfRoomInviteMicPopupPresenter.h"
#include "game_room/parts/people/KXWolfRoomUpperSeatRemindDialog.h"
#include "game_room/parts/queue/KXWolfRoomCpnApplyMicPresenter.h"
#include "game_room/parts/ranks/KXWolfComponentRoomInfoPresenter.h"
#include "game_room/parts/ranks/KXWolfNormalRoomListPresenter.h"
#include "game_room/parts/ranks/KXWolfRoomHunterLevelUpAnimation.h"
#include "game_room/parts/ranks/ModeRankPages.h"
#include "game_room/parts/ranks/PairBoards.h"
#include "game_room/parts/ranks/RoomLeavelPresenter.h"
#include "game_room/parts/seats/KXWolfRoomCpnHostAndGuestPresenterV2.h"
#include "game_room/parts/seats/KXWolfRoomCpnHostPresenter.h"
#include "game_room/parts/seats/hostLevels.h"
#include "game_room/parts/settings/KXWolfRoomCpnRedPointPresenter.h"
#include "game_room/parts/settings/KXWolfRoomCpnSetWindow.h"
#include "game_room/parts/share/KXWolfComponentShare.h"
#include "game_room/parts/slots.h"
#include "game_room/parts/top_bar/KXWolfRoomCpnTopViewState.h"
#include "game_room/parts/top_bar/KXWolfRoomGradeEffect.h"
#include "game_room/parts/top_bar/KXWolfRoomNotice.h"
#include "game_room/parts/top_bar/KXWolfRoomSuperPetHelp.h"

namespace kx::room {

namespace {

// A gift to several lands on the seats, beside the game or in it.
MicGiftSeats seatsFor(const RoomContext& room, RoomComponents& all) {
  return {.showSeatAllMicGiftView =
              [&](const Value& notice) {
                all.hostAndGuestPresenter->showSeatAllMicGiftView(notice);
                if (auto* mode = room.running.mode)
                  mode->showSeatAllMicGiftView(notice["kanuid"].text(), MicGift::from(notice));
              },
          .updateMicGiftNumber =
              [&](const Value& notice) {
                all.hostAndGuestPresenter->updateMicGiftNumber(notice);
                if (auto* mode = room.running.mode)
                  mode->updateMicGiftNumber(notice["kanuid"].text(), MicGift::from(notice));
              }};
}

void fillGifts(RoomComponents& all, RoomContext& room) {
  const LayerManager& layers = room.layers();
  HostView& seats = layers.getLayerView(LAYER::FACE_GIFT);
  HostView& effects = layers.getLayerView(LAYER::GIFT_EFFECT);
  all.giftManger = std::make_unique<KXWolfComponentGift>(room, layers.getLayerView(LAYER::GIFT_KEYBOARD));
  all.giftPlayer = std::make_unique<KXWolfComponentGiftPlayer>(room, effects);
  all.faceGiftViewV2Presenter = std::make_unique<KXWolfFaceGiftViewV2Presenter>(room, seats);
  all.allMicGiftPresenter = std::make_unique<KXWolfRoomAllMicGiftEffectPresenter>(room, seats, seatsFor(room, all));
  all.giftPlayerEffectPresenter = std::make_unique<KXWolfGiftPlayerEffectPresenter>(room, effects);
  const auto hearts = std::make_shared<KXWolfRoomSpecialRelationUpSeatAnim>(room, seats);
  all.normalQueueManager = std::make_unique<KXWolfRoomCommonQueuePresenter>(
      room, [hearts](const SeatPlace& from, const SeatPlace& to, auto finish) {
        hearts->showSeatAnim(from, to, std::move(finish));
      });
  all.effectQueue = std::make_unique<KXWolfRoomEffectQueuePresenter>(room);
  all.roomBackgroundManager =
      std::make_unique<KXWolfRoomBackgroundPresenter>(room, layers.getLayerView(LAYER::ROOM_BACKGROUND));
  all.soundEffectBoard = std::make_unique<KXWolfRoomCpnSoundEffect>(room, layers.getLayerView(LAYER::MIDDLE_LEVEL));
}

// Who comes in, and what the server tells many rooms.
void fillNotices(RoomComponents& all, RoomContext& room, const RoomFrame& frame) {
  HostView& window = room.layers().getLayerView(LAYER::WINDOW);
  const auto jumpTo = [&room](JumpKind kind) {
    return [&room, kind](const std::string& target, const RoomId& roomId) {
      jumptoOtherRoom(room, {.gotoText = withBannerMarks(room, target), .roomId = roomId, .kind = kind});
    };
  };
  all.welcomeViewPresenter = std::make_unique<KXWolfComponentWelcomeViewPresenter>(room);
  all.friendWelcomePresenter = std::make_unique<KXWolfComponentFriendWelcomeViewPresenter>(room);
  all.charmUpgradePresenter = std::make_unique<KXWolfRoomCompoentCharmUpgradePresenter>(room);
  all.roomActivityPresenter =
      std::make_unique<KXWolfRoomActivityPresenter>(room, room.layers().getLayerView(LAYER::FRONT_LEVEL));
  all.broadcastPresenter = std::make_unique<KXWolfComponentBroadcastPresenter>(room, window, jumpTo(JumpKind::Over));
  all.newTopMarqueePresenter =
      std::make_unique<RVNewTopMarqueeBroadcastPresenter>(room, window, jumpTo(JumpKind::Instead));
  all.messageMidOperatePresenter =
      std::make_unique<WolfMessageMidOperatePresenter>(room, [&frame]() -> HostView& { return *frame.chatView; });
  all.videoEffectPresenter = std::make_unique<KXWolfRoomVideoEffectPresenter>(room);
  all.nobleLevelUpEffect = std::make_unique<KXWolfRoomNobleLevelUpEffect>(room);
}

// What the room is and who is best, and the clan in it.
void fillRanks(RoomComponents& all, RoomContext& room) {
  all.roomInfoPresenter = std::make_unique<KXWolfComponentRoomInfoPresenter>(room);
  all.roomLevelSheet = std::make_unique<RoomLeavelPresenter>(room);
  all.popularityBoards = std::make_unique<KXWolfNormalRoomListPresenter>(room);
  all.dayFirstView = std::make_unique<ModeRankPages>(room);
  all.hunterBoard = std::make_unique<PairBoards>(room, PairBoards::Hunters);
  all.loverBoard = std::make_unique<PairBoards>(room, PairBoards::Couples);
  all.hunterLevelUp = std::make_unique<KXWolfRoomHunterLevelUpAnimation>(room);
  all.familyPresenter = std::make_unique<KXWolfComponentFamily>(room);
}

// What goes on in and around the room, and the entrances to it.
void fillActivities(RoomComponents& all, RoomContext& room, const RoomFrame& frame) {
  auto newPlayer = std::make_unique<KXWolfRoomNewPlayerRewardPresenter>(room);
  all.activityCommonsPresenter = std::make_unique<KXWolfRoomCpnActivityCommonsPresenter>(
      room, *newPlayer, [&frame]() -> HostView& { return *frame.activityContainer; });
  all.newPlayerPresenter = std::move(newPlayer);
  all.activityPresenter = std::make_unique<KXWolfActivityPresenter>(
      room, room.layers().getLayerView(), [&all](int tab) { all.loverBoard->show(tab); },
      [&all](int tab) { all.hunterBoard->show(tab); });
  all.redPacketPrsenter = std::make_unique<KXWolfRoomComponentRedPacketPresenter>(room);
  all.cube = std::make_unique<KXWolfComponentCube>(room);
  auto floating = std::make_unique<KXWolfComponentFloatActiveView>(room);
  all.voteInfoBoxFloatActive =
      std::make_unique<KXWolfComponentVoteBoxView>(room, [&other = *floating] { return other.isThere(); });
  all.rightTopFloatActive = std::move(floating);
  all.flowCardPresenter = std::make_unique<KXWolfRoomFlowCardPresenter>(room);
  all.nearbyPresenter = std::make_unique<KXWolfRoomCpnActivityNearbyPresenter>(room);
  all.wolfBabyPresenter = std::make_unique<KXWolfRoomCpnWolfBabyPresenter>(room);
  all.userPKPresenter = std::make_unique<UserPKPresenter>(room);
}

}  // namespace

void fillComponents(RoomComponents& all, RoomContext& room, const RoomFrame& frame, RoomMedia& media) {
  fillGifts(all, room);
  all.shareManager = std::make_unique<KXWolfComponentShare>(room);
  fillNotices(all, room, frame);
  fillRanks(all, room);
  fillActivities(all, room, frame);
  all.onlineListManager = std::make_unique<KXWolfRoomCpnOnlineListPresenter>(room);
  all.miniCardPresenter = std::make_unique<RoomMiniCards>(
      room, [&room](const UserId& kanuid, const std::string& name) { showKeyBoard(room, kanuid, name); });
  all.barrageManger =
      std::make_unique<KXWolfRoomCpnBarragePresenter>(room, room.layers().getLayerView(LAYER::LOW_LEVEL));
  all.wolfRoomCpnHostViewPresenter = std::make_unique<KXWolfRoomCpnHostViewPresenter>(room);
  all.micSwitchPresenter = std::make_unique<KXWolfRoomCpnVideoAudioMenuView>(
      room,
      [&media](const LifeSign& owner, auto preview) { media.openVideoLivePreviewProcess(owner, std::move(preview)); });
  all.roomRedPointPresenter = std::make_unique<KXWolfRoomCpnRedPointPresenter>(room);
  all.TopViewState = std::make_unique<KXWolfRoomCpnTopViewState>(
      room, [&all] { all.roomLevelSheet->show(); },
      TopBarBoards{[&all](int tab) { all.loverBoard->show(tab); }, [&all](int tab) { all.hunterBoard->show(tab); }});
  all.roomGradeEffect = std::make_unique<KXWolfRoomGradeEffect>(room);
  all.superPetHelp = std::make_unique<KXWolfRoomSuperPetHelp>(room);
  all.roomNotice = std::make_unique<KXWolfRoomNotice>(room);
  all.floatWindowPresenter = std::make_unique<KXWolfRoomCpnFloatWindowPresenter>(room);
  all.worldSendWordPresenter = std::make_unique<KXWolfRoomCpnWorldSendWordPresenter>(
      room, [&all](const Value& word) { all.broadcastPresenter->addBroadcast(word); });
  all.roomBottomPresenter =
      std::make_unique<KXWolfRoomCpnBottomDockPresenter>(room, std::make_unique<KXWolfRoomCpnSetWindow>(room));

  all.gameGuestInviteList = std::make_unique<KXWolfRoomCpnInviteListPresenter>(room);
  all.inviteMicPopup = std::make_unique<KXWolfRoomInviteMicPopupPresenter>(room);
  all.upperSeatRemindDialog = std::make_unique<KXWolfRoomUpperSeatRemindDialog>(room);
  all.nobilityDialog = std::make_unique<KXWolfRoomCpnNobilityUpLevelDialog>(room);
  all.bubbleTipPresenter = std::make_unique<KXWolfRoomCpnBubbleTipPresenter>(room);
}

std::unique_ptr<SeatBar> makeSeatBar(RoomContext& room, bool single, const SeatBarActions& actions) {
  if (single) return std::make_unique<KXWolfRoomCpnHostPresenter>(room, actions);
  return std::make_unique<KXWolfRoomCpnHostAndGuestPresenterV2>(room, actions);
}

std::unique_ptr<ChatView> makeChatView(RoomContext& room, const ChatPlace& place,
                                       std::function<void(const ChatCell&)> tapped) {
  return std::make_unique<KXWolfRoomComponentChatViewPresenter>(room, place, std::move(tapped));
}

std::unique_ptr<ApplyQueue> makeApplyQueue(RoomContext& room, const MicQueueQuestions& questions) {
  return std::make_unique<KXWolfRoomCpnApplyMicPresenter>(room, questions);
}

}  // namespace kx::room
