/*
 * Builds the room page from parts with one duty each and passes on to them what components, game
 * modes and the top bar ask for. The constructor hands the parts references to the page's data and
 * to parts made before them, and then makes the page known in room.running. Requests from
 * RoomActions go to the part in charge, many of them in a single line. Taps on the top bar come in
 * through the frame, and topViewClickCallback sends them to a component, a part or the running
 * mode. Minimising also ends in closeRoom, with a quit type of its own.
 */
#include "game_room/page/KXWolfRoomMain.h"

#include <string>

#include "foundation/page/leadOn.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/actions/userCards.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/RoomRows.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/media/RoomMedia.h"
#include "game_room/core/messages/KXWolfIMManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/page/CertificateCheck.h"
#include "game_room/page/ChatActions.h"
#include "game_room/page/ExtraInfo.h"
#include "game_room/page/GameExpandController.h"
#include "game_room/page/KXWolfRoomFollowManager.h"
#include "game_room/page/ModeHost.h"
#include "game_room/page/RoomBubbles.h"
#include "game_room/page/RoomEntrances.h"
#include "game_room/page/RoomEntry.h"
#include "game_room/page/RoomFeatures.h"
#include "game_room/page/RoomFrame.h"
#include "game_room/page/components.h"
#include "game_room/page/leaving/RoomExit.h"
#include "game_room/page/leaving/RoomHostEvents.h"
#include "game_room/parts/family/KXWolfComponentFamily.h"
#include "game_room/parts/ranks/KXWolfComponentRoomInfoPresenter.h"
#include "game_room/parts/ranks/KXWolfNormalRoomListPresenter.h"
#include "game_room/parts/ranks/ModeRankPages.h"
#include "game_room/parts/seats/HostSeats.h"
#include "game_room/parts/share/KXWolfComponentShare.h"
#include "game_room/parts/top_bar/KXWolfRoomNotice.h"
#include "game_room/parts/top_bar/TopBar.h"
#include "game_room/parts/top_bar/TopBarPresenter.h"

namespace kx::room {

// Members are constructed in the order of the header, whatever the order here, so a part may be
// given only what is declared above it; moved below one of its users, it would be dereferenced
// before its pointer is set. The frame comes before components and gets a reference to a pointer
// that isn't constructed yet, which its constructor must not read. The callbacks of the frame use
// m_chatActions and components, so they must not run before those exist.
KXWolfRoomMain::KXWolfRoomMain(RoomContext& given)
    : room(given),
      frame(room, components,
            {.topBar = [this](int action, const Value& info) { topViewClickCallback(action, info); },
             .chat = [this](const ChatCell& cell) { m_chatActions->tapped(cell); }}),
      m_sound(std::make_unique<KXWolfRoomSoundManager>(room)),
      m_im(std::make_unique<KXWolfIMManager>(room)),
      m_follow(std::make_unique<KXWolfRoomFollowManager>(room, state)),
      m_media(std::make_unique<RoomMedia>(room, *m_sound, state,
                                          [this](const RoomMedia::Volumes& heard) {
                                            // Volumes may be reported while the page has no
                                            // components, as for somebody who was refused or after
                                            // the end, and the presenter can be missing on its
                                            // own.
                                            if (components && components->hostAndGuestPresenter)
                                              components->hostAndGuestPresenter->displayVoiceEffect(heard);
                                          })),
      m_wideChat(std::make_unique<GameExpandController>(room, frame)),
      m_entrances(std::make_unique<RoomEntrances>(room, components, frame)),
      m_bubbles(std::make_unique<RoomBubbles>(room, state, components, frame)),
      m_features(std::make_unique<RoomFeatures>(room, state, components)),
      m_chatActions(std::make_unique<ChatActions>(room, state, *m_features)),
      m_extraInfo(std::make_unique<ExtraInfo>(ExtraInfo::Uses{room, components, *m_features, *m_entrances})),
      m_certificate(std::make_unique<CertificateCheck>(room, *this)),
      m_modes(std::make_unique<ModeHost>(ModeHost::Uses{*this, room, state, components, frame, *m_sound, *m_im,
                                                        *m_media, *m_wideChat, *m_entrances, *m_certificate})),
      m_hostEvents(std::make_unique<RoomHostEvents>(
          RoomHostEvents::Uses{*this, room, state, components, *m_sound, *m_media, *m_features, *m_entrances})),
      m_exit(std::make_unique<RoomExit>(
          RoomExit::Uses{room, state, components, *m_sound, *m_im, *m_follow, *m_modes, *m_bubbles, *m_hostEvents})),
      m_entry(std::make_unique<RoomEntry>(RoomEntry::Uses{*this, room, state, components, frame, *m_sound, *m_im,
                                                          *m_follow, *m_media, *m_wideChat, *m_features, *m_extraInfo,
                                                          *m_bubbles, *m_certificate, *m_hostEvents, *m_exit})) {
  // Done in the body, when the parts are complete: whoever finds the page through room.running can
  // reach them. The constructors of the parts don't find this page there yet.
  room.running.page = this;
}

// The body runs before the members are destroyed, so nobody finds a half dismantled page through
// room.running. After it m_life goes first, being declared last, and then the parts in reverse
// order, each before those it was given.
KXWolfRoomMain::~KXWolfRoomMain() { room.running.page = nullptr; }

// Separate from the constructor, because m_entry works with the page and nearly all its parts,
// which are complete only now.
void KXWolfRoomMain::init(const RoomEntrance& entrance) { m_entry->init(entrance); }

void KXWolfRoomMain::closeRoom(const Closing& closing) { m_exit->closeRoom(closing); }
bool KXWolfRoomMain::isAskedToClose() const { return m_exit->isAsked(); }
bool KXWolfRoomMain::switchGameMode(GameType type, ModeSwitch how) { return m_modes->switchGameMode(type, how); }
void KXWolfRoomMain::syncGameData(const RoomSync& sync) { m_modes->syncGameData(sync); }
void KXWolfRoomMain::setupRtcData(const Value& roomInfo) { m_media->setupRtcData(roomInfo); }
void KXWolfRoomMain::refreshRankBubble() { m_bubbles->refreshRankBubble(); }
void KXWolfRoomMain::familyBattleBeginBubble(std::string_view text) {
  // A string_view doesn't turn into a std::string by itself, so the text is copied here, and the
  // caller's need not outlive the call.
  m_bubbles->familyBattleBeginBubble(std::string(text));
}
void KXWolfRoomMain::updateShowRoomInfo() { m_features->updateShowRoomInfo(); }
void KXWolfRoomMain::showRoomInfo(const Value& showId, const Value& isGood) {
  m_extraInfo->showRoomInfo(showId, isGood);
}
std::string KXWolfRoomMain::willChangeGameAlertData() { return m_modes->willChangeGameAlertData(); }
// Not for somebody who has just been sent out of a room, nor over the page to which he has gone on.
void KXWolfRoomMain::showShareManager(std::string_view scene, std::string_view activityType,
                                      std::string_view activityId) {
  // The three views may point to texts that are gone when the reply comes, so the callback holds
  // copies. It also uses the page, which is why the request is tied to m_life.
  room.api().call(op::queryUserKickStatus, {}, m_life,
                  [this, scene = std::string(scene), type = std::string(activityType),
                   id = std::string(activityId)](const ApiReply& reply) {
                    // Only the success of the request counts; its data isn't read. hadDestroy has
                    // to be tested before components is used, since that is empty after the end.
                    if (reply.ok && !state.hadDestroy && isOnTop(room.page()))
                      components->shareManager->showBuninessShareView(room.store().getRoomId(), scene, type, id);
                  });
}

// ---- The top bar

void KXWolfRoomMain::topViewClickCallback(int action, const Value& info) {
  using enum TopBar::Action;
  // Dereferenced before the action is looked at, so components must exist for every tap, also for
  // Close and Minimise, which don't use them.
  const RoomComponents& all = *components;
  // Null while no mode runs. Introduction and LoveRooms then do nothing; the other actions don't
  // need a mode here.
  RunningMode* mode = room.running.mode;
  switch (action) {
    case Boards: return all.popularityBoards->show();
    case Notice: return KXWolfRoomNotice(room).show(room.store().getRoomNotice());
    case OnlineUsers: return frame.showOnlineList(false);
    // The two ways out differ: this one leaves the rest to RoomExit, while minimise makes its own
    // checks and calls closeRoom with a reason.
    case Close: return m_exit->closeBtnClick();
    case Minimise: return minimise();
    case RoomCardAction: return all.roomInfoPresenter->showUI();
    case Audience: return openUserCard(room, info["kanuid"].text(), int(info["source"].num(TYPE_ROOM)));
    case CharmStar: return showCharmStar();
    case Family: return all.familyPresenter->showFamilyCardView();
    case RoomInfoAction: return showRoomInfo(info["show_roomid"], info["is_good"]);
    // The room itself is shared, so there is no activity to name.
    case Share: return showShareManager("room_share", "", "");
    case Introduction:
      if (mode) mode->gameIntroduceClick();
      return;
    case LoveRooms:
      if (mode) mode->showLoveRoomList();
      return;
    default: return;
  }
}

// Both checks come before closeRoom, so a refusal leaves the user in the room as he was. Without
// the permission it ends here without a toast; with the permission but no voice engine, a toast
// says that the audio and video service couldn't be connected.
void KXWolfRoomMain::minimise() {
  if (!room.bridge().checkFloatWindowPermission()) return;
  if (!m_sound->getRTCEngine()) return room.page().toast("音视频服务接入失败");
  closeRoom({.quitType = Minimised, .leaveReason = KX_WOLF_SMALL_WINDOW_LEAVE_REASON});
}

// The best of the running mode; the room's stars of charm where it has no open rank.
void KXWolfRoomMain::showCharmStar() {
  // The mode's rank counts only if it has one and the switch for it is open; otherwise type is 0.
  // The number is appended to the statistics key without padding: rank 4 would give typelist004,
  // rank 12 typelist0012, and the fallback gives room013. The same type then selects the list that
  // dayFirstView shows.
  const KXModeRankType rank = gameMode(room.store().getGameMode()).rank;
  const bool ofMode = rank != KXModeRankType::None && room.store().switches.isRankTypeOpened(rank);
  const int type = ofMode ? int(rank) : 0;
  room.api().DDStatistic(ofMode ? "typelist00" + std::to_string(type) : "room013");
  components->dayFirstView->show(type);
}

}  // namespace kx::room
