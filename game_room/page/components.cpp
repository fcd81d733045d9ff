/*
 * Builds the parts of a room and ties them together. Parts that others have to call become named
 * members of RoomComponents, while those that need only to live go into its list of listeners.
 * They mostly reach each other through callbacks that hold references to the room, the frame or
 * RoomComponents itself, so these have to outlive the parts and RoomComponents must stay where it
 * was built. The order of construction counts where one part is handed to another, as with the new
 * player's rewards and the activities.
 */
#include "game_room/page/components.h"

#include <string>
#include <utility>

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
#include "game_room/parts/seats/HostSeats.h"
#include "game_room/parts/seats/hostLevels.h"
#include "game_room/parts/settings/KXWolfRoomCpnRedPointPresenter.h"
#include "game_room/parts/settings/KXWolfRoomCpnSetWindow.h"
#include "game_room/parts/share/KXWolfComponentShare.h"
#include "game_room/parts/top_bar/KXWolfRoomCpnTopViewState.h"
#include "game_room/parts/top_bar/KXWolfRoomGradeEffect.h"
#include "game_room/parts/top_bar/KXWolfRoomSuperPetHelp.h"

namespace kx::room {

namespace {

// A gift to several lands on the seats, beside the game or in it.
MicGiftSeats seatsFor(const RoomContext& room, RoomComponents& all) {
  // Both callbacks look for their targets at the time of the gift, since neither the seats nor a
  // game need be there when this is built. If both are there, both are told.
  return {.showSeatAllMicGiftView =
              [&](const UserId& kanuid, const MicGift& gift) {
                if (all.hostAndGuestPresenter) all.hostAndGuestPresenter->showSeatAllMicGiftView(kanuid, gift);
                if (auto* mode = room.running.mode) mode->showSeatAllMicGiftView(kanuid, gift);
              },
          .updateMicGiftNumber =
              [&](const UserId& kanuid, const MicGift& gift) {
                // The number follows the same two ways as the gift itself, so that the count
                // appears wherever the gift was shown.
                if (all.hostAndGuestPresenter) all.hostAndGuestPresenter->updateMicGiftNumber(kanuid, gift);
                if (auto* mode = room.running.mode) mode->updateMicGiftNumber(kanuid, gift);
              }};
}

// Makes a part that no other code here calls by name and keeps it alive through the list. The part
// gets the room first and then whatever else was given, with temporaries moved and not copied.
template <class Part, class... Given>
void listen(RoomComponents& all, RoomContext& room, Given&&... given) {
  all.listeners.push_back(std::make_shared<Part>(room, std::forward<Given>(given)...));
}

void makeGifts(RoomComponents& all, RoomContext& room) {
  const LayerManager& layers = room.layers();
  // The gifts on faces, those to several seats and the hearts between two seats share this layer,
  // while the player and its effects share the next one.
  HostView& seats = layers.getLayerView(LAYER::FACE_GIFT);
  HostView& effects = layers.getLayerView(LAYER::GIFT_EFFECT);
  all.giftManger = std::make_unique<KXWolfComponentGift>(room, layers.getLayerView(LAYER::GIFT_KEYBOARD));
  all.giftPlayer = std::make_unique<KXWolfComponentGiftPlayer>(room, effects);
  all.faceGiftViewV2Presenter = std::make_unique<KXWolfFaceGiftViewV2Presenter>(room, seats);
  // The callbacks keep a reference to all, which is still being filled here. That works because
  // they read its members only when a gift arrives.
  all.allMicGiftPresenter = std::make_unique<KXWolfRoomAllMicGiftEffectPresenter>(room, seats, seatsFor(room, all));
  listen<KXWolfGiftPlayerEffectPresenter>(all, room, effects);
  // Not in the list of listeners: the callback below holds the shared pointer, so the animation
  // lives as long as the queue keeps that callback.
  const auto hearts = std::make_shared<KXWolfRoomSpecialRelationUpSeatAnim>(room, seats);
  all.normalQueueManager = std::make_unique<KXWolfRoomCommonQueuePresenter>(
      room, [hearts](const SeatPlace& from, const SeatPlace& to, auto finish) {
        // The queue's finish is handed on to the animation and called nowhere else here, so the
        // animation has to call it for the queue to hear of the end.
        hearts->showSeatAnim(from, to, std::move(finish));
      });
  all.effectQueue = std::make_unique<KXWolfRoomEffectQueuePresenter>(room);
  all.roomBackgroundManager =
      std::make_unique<KXWolfRoomBackgroundPresenter>(room, layers.getLayerView(LAYER::ROOM_BACKGROUND));
  listen<KXWolfRoomCpnSoundEffect>(all, room, layers.getLayerView(LAYER::MIDDLE_LEVEL));
}

// Who comes in, and what the server tells many rooms.
void makeNotices(RoomComponents& all, RoomContext& room, const RoomFrame& frame) {
  // Broadcasts and the marquee at the top are both drawn in this layer.
  HostView& window = room.layers().getLayerView(LAYER::WINDOW);
  // Makes the jump for a banner. The kind is copied into the inner callback because the parameter
  // is gone by the time somebody taps, while the room is only referred to.
  const auto jumpTo = [&room](JumpKind kind) {
    return [&room, kind](const std::string& target, const RoomId& roomId) {
      // The target gets the marks of a banner before the jump, so both kinds of banner are marked
      // in the same way.
      jumptoOtherRoom(room, {.gotoText = withBannerMarks(room, target), .roomId = roomId, .kind = kind});
    };
  };
  listen<KXWolfComponentWelcomeViewPresenter>(all, room);
  listen<KXWolfComponentFriendWelcomeViewPresenter>(all, room);
  listen<KXWolfRoomCompoentCharmUpgradePresenter>(all, room);
  listen<KXWolfRoomActivityPresenter>(all, room, room.layers().getLayerView(LAYER::FRONT_LEVEL));
  // A named member, since words sent to the world are later added to it. Its jumps go over the
  // present room, those of the marquee below take its place.
  all.broadcastPresenter = std::make_unique<KXWolfComponentBroadcastPresenter>(room, window, jumpTo(JumpKind::Over));
  listen<RVNewTopMarqueeBroadcastPresenter>(all, room, window, jumpTo(JumpKind::Instead));
  // The chat view is looked up at each call, so it may be missing now but has to be there when the
  // part first asks. The return type is spelled out because a lambda would otherwise return a copy
  // of the view and not the view itself.
  all.messageMidOperatePresenter =
      std::make_unique<WolfMessageMidOperatePresenter>(room, [&frame]() -> HostView& { return *frame.chatView; });
  listen<KXWolfRoomVideoEffectPresenter>(all, room);
  listen<KXWolfRoomNobleLevelUpEffect>(all, room);
}

// What the room is and who is best, and the clan in it.
void makeRanks(RoomComponents& all, RoomContext& room) {
  // The named ones can be opened or refreshed from outside, while the hunter's animation only
  // waits for its event in the list.
  all.roomInfoPresenter = std::make_unique<KXWolfComponentRoomInfoPresenter>(room);
  all.popularityBoards = std::make_unique<KXWolfNormalRoomListPresenter>(room);
  all.dayFirstView = std::make_unique<ModeRankPages>(room);
  listen<KXWolfRoomHunterLevelUpAnimation>(all, room);
  all.familyPresenter = std::make_unique<KXWolfComponentFamily>(room);
}

TopBarBoards boardsOf(RoomContext& room) {
  // A PairBoards is made for each opening and is gone when show() returns, so whatever the open
  // board needs later must not depend on that object. The tab says which page comes first.
  return {.lovers = [&room](int tab) { PairBoards(room, PairBoards::Couples).show(tab); },
          .hunters = [&room](int tab) { PairBoards(room, PairBoards::Hunters).show(tab); }};
}

// What goes on in and around the room, and the entrances to it.
void makeActivities(RoomComponents& all, RoomContext& room, const RoomFrame& frame) {
  // Has to come before the activities, which take a reference to it: dereferencing the pointer
  // while it is still empty would be undefined.
  all.newPlayerPresenter = std::make_unique<KXWolfRoomNewPlayerRewardPresenter>(room);
  // The container is asked for through a callback, as with the chat view, so the frame can set it
  // later.
  all.activityCommonsPresenter = std::make_unique<KXWolfRoomCpnActivityCommonsPresenter>(
      room, *all.newPlayerPresenter, [&frame]() -> HostView& { return *frame.activityContainer; });
  const TopBarBoards boards = boardsOf(room);
  // The web activities can open the same two boards as the top bar. Each side gets callbacks of
  // its own, and there is no shared board between them.
  all.activityPresenter =
      std::make_unique<KXWolfActivityPresenter>(room, room.layers().getLayerView(), boards.lovers, boards.hunters);
  all.redPacketPrsenter = std::make_unique<KXWolfRoomComponentRedPacketPresenter>(room);
  all.cube = std::make_unique<KXWolfComponentCube>(room);
  // Made before the vote box, which asks it whether it is on the screen.
  all.rightTopFloatActive = std::make_unique<KXWolfComponentFloatActiveView>(room);
  // The reference is bound to the view itself and not to the pointer that owns it. Replacing
  // rightTopFloatActive later would leave the vote box with a dead reference, so the two have to
  // be replaced together.
  all.voteInfoBoxFloatActive = std::make_unique<KXWolfComponentVoteBoxView>(
      room, [&other = *all.rightTopFloatActive] { return other.isThere(); });
  listen<KXWolfRoomFlowCardPresenter>(all, room);
  listen<KXWolfRoomCpnActivityNearbyPresenter>(all, room);
  listen<KXWolfRoomCpnWolfBabyPresenter>(all, room);
  listen<UserPKPresenter>(all, room);
}

}  // namespace

// Members are empty until their line has run, so a part must not call back into a later one from
// its constructor. Callbacks that name a member read it only when they are called.
RoomComponents::RoomComponents(RoomContext& room, const RoomFrame& frame, RoomMedia& media) {
  makeGifts(*this, room);
  shareManager = std::make_unique<KXWolfComponentShare>(room);
  makeNotices(*this, room, frame);
  makeRanks(*this, room);
  makeActivities(*this, room, frame);
  onlineListManager = std::make_unique<KXWolfRoomCpnOnlineListPresenter>(room);
  // The card knows nothing of the keyboard: it passes on the user and the name, and the callback
  // opens the keyboard addressed to them.
  listen<RoomMiniCards>(*this, room,
                        [&room](const UserId& kanuid, const std::string& name) { showKeyBoard(room, kanuid, name); });
  listen<KXWolfRoomCpnBarragePresenter>(*this, room, room.layers().getLayerView(LAYER::LOW_LEVEL));
  wolfRoomCpnHostViewPresenter = std::make_unique<KXWolfRoomCpnHostViewPresenter>(room);
  // The menu gets only this one way into the media. The owner goes along with the request, and the
  // preview is moved on, so the callback keeps nothing of it.
  listen<KXWolfRoomCpnVideoAudioMenuView>(*this, room, [&media](const LifeSign& owner, auto preview) {
    media.openVideoLivePreviewProcess(owner, std::move(preview));
  });
  roomRedPointPresenter = std::make_unique<KXWolfRoomCpnRedPointPresenter>(room);
  // The page of the room's level is made anew at each tap, like the boards, and the object does
  // not outlast the call.
  topBar = std::make_unique<KXWolfRoomCpnTopViewState>(
      room, [&room] { RoomLeavelPresenter(room).show(); }, boardsOf(room));
  listen<KXWolfRoomGradeEffect>(*this, room);
  listen<KXWolfRoomSuperPetHelp>(*this, room);
  floatWindowPresenter = std::make_unique<KXWolfRoomCpnFloatWindowPresenter>(room);
  // Words to the world are shown by the broadcasts that makeNotices() has made above. The callback
  // holds this, one more reason why the object must not move.
  worldSendWordPresenter = std::make_unique<KXWolfRoomCpnWorldSendWordPresenter>(
      room, [this](const Value& word) { broadcastPresenter->addBroadcast(word); });
  setWindow = std::make_unique<KXWolfRoomCpnSetWindow>(room);
  // The dock does not hold the settings but has them drawn when asked. They were made on the line
  // before, so even an early call finds them.
  roomBottomPresenter = std::make_unique<KXWolfRoomCpnBottomDockPresenter>(
      room, [this, &room] { setWindow->initUI(room.layers().getLayerView(LAYER::MIDDLE_LEVEL)); });

  gameGuestInviteList = std::make_unique<KXWolfRoomCpnInviteListPresenter>(room);
  listen<KXWolfRoomInviteMicPopupPresenter>(*this, room);
  upperSeatRemindDialog = std::make_unique<KXWolfRoomUpperSeatRemindDialog>(room);
  nobilityDialog = std::make_unique<KXWolfRoomCpnNobilityUpLevelDialog>(room);
  listen<KXWolfRoomCpnBubbleTipPresenter>(*this, room);
}

// Stands here because a unique_ptr can destroy only a complete type, and the headers of the parts
// are included in this place. Members are destroyed in the reverse order of their declaration in
// the class, whatever order the constructor filled them in.
RoomComponents::~RoomComponents() = default;

}  // namespace kx::room
