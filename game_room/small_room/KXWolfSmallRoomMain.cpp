/*
 * Takes a user into a small room and keeps the page together until he leaves. init checks the
 * entrance, builds the components and the frame, and posts the join; its reply goes through
 * joined, which has switchGameMode build the hut, and then startRoom fills the page from the same
 * reply. A refusal on the way shows a toast or just waits a moment, then goes out through exit.
 * Delayed steps are bound to life, so they fall away with the page. The hut and the page are also
 * known to the rest of the room through room.running, which has to be cleared when they go.
 */
#include "game_room/small_room/KXWolfSmallRoomMain.h"

#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/page/PageParams.h"
#include "foundation/page/leadOn.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/RoomJumps.h"
#include "game_room/core/actions/planExit.h"
#include "game_room/core/actions/switchMedia.h"
#include "game_room/core/actions/userCards.h"
#include "game_room/core/api/EntryRows.h"
#include "game_room/core/api/GiftRows.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/events/PageEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/media/RoomMedia.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/MediaSettings.h"
#include "game_room/core/state/RoomGifts.h"
#include "game_room/core/state/smallRoom.h"
#include "game_room/modes/love_hut/KXWolfRoomModeLMXWPresenter.h"
#include "game_room/parts/chat/ChatLine.h"
#include "game_room/parts/chat/KXWolfRoomComponentChatViewPresenter.h"
#include "game_room/parts/dock/KXWolfSmallRoomBottomDock.h"
#include "game_room/parts/dock/chatKeyboard.h"
#include "game_room/parts/gifts/KXWolfRoomBackgroundPresenter.h"
#include "game_room/parts/notices/KXWolfComponentBroadcastPresenter.h"
#include "game_room/parts/top_bar/KXWolfSmallRoomTopInfo.h"
#include "game_room/small_room/SmallRoomComponents.h"
#include "game_room/small_room/SmallRoomExit.h"
#include "game_room/small_room/SmallRoomMessages.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"

namespace kx::room {
namespace {

constexpr GameType Hut = GameType::FLWR_SMALL_ROOM;
// Seconds that a toast has on the page before the page closes under it.
constexpr double BeforeClose = 0.3;

// Tries errmsg before em, and takes the literal text "nil" for no text. With errmsg "nil" and em
// "full" the answer is "full"; with neither, the general sentence.
std::string whyRefused(const Value& error) {
  for (const std::string_view key : {"errmsg", "em"}) {
    if (std::string words = error[key].text(); !words.empty() && words != "nil") return words;
  }
  return "获取房间信息失败，请稍后重试";
}

}  // namespace

// Members are built in the order of their declaration in the header, whatever this list says.
// media needs sound, and m_services comes after both, so those lines can't be moved freely there.
// frame, messages and exit receive a page that is still being built, so their constructors must
// not reach for parts declared after them.
KXWolfSmallRoomMain::KXWolfSmallRoomMain(RoomContext& given)
    : room(given),
      frame(*this),
      sound(std::make_unique<KXWolfRoomSoundManager>(room)),
      media(std::make_unique<RoomMedia>(room, *sound, state)),
      messages(std::make_unique<SmallRoomMessages>(*this)),
      exit(std::make_unique<SmallRoomExit>(*this)),
      m_videos(room, *sound),
      m_services(makeServices()) {
  room.running.page = this;
}

// release has to run here and can't be left to the members' own destruction: components is
// declared before sound and media, so it would outlive them, though one of its listeners calls
// into media. running.page is cleared last, so the parts can still find the page while they go.
KXWolfSmallRoomMain::~KXWolfSmallRoomMain() {
  release();
  room.running.page = nullptr;
}

void KXWolfSmallRoomMain::release() {
  if (hut) {
    // Cleared before destroy, so that nobody reaches a half-dismantled hut through room.running.
    // The components go after the hut; their gift callbacks test the pointer first.
    room.running.mode = nullptr;
    hut->destroy();
    hut.reset();
  }
  components.reset();
}

// ---- Coming in

void KXWolfSmallRoomMain::init(const RoomId& roomId, const RoomId& parentRoomId, const std::string& innerSource) {
  forgetOpenMicrophone(room);
  room.bridge().hideFloatWindow();
  KXWolfRoomMsgDataPool& store = room.store();
  store.roomStatus = KX_WOLF_ROOM_STATUS::UnInit;
  state.leaveChannel = true;  // until the first join has succeeded
  exit->listen();
  // checkEntrance reads this id back from the store, while the parent's id is handed to it
  // directly, because the store gets that one after the check.
  store.setRoomId(roomId);
  // After a refusal neither the components nor the page's views exist, and the close is already
  // scheduled. exit has been listening since before the check.
  if (!checkEntrance(parentRoomId)) return;
  m_belongsHere = belongsHere(room);
  exit->endOlderRoom();
  forgetLargeRoom(room);
  store.setParentRoomId(parentRoomId);
  components = std::make_unique<SmallRoomComponents>(*this);
  frame.initUI();
  // An older room, which has to say first that it needs the microphone no longer, has left by then.
  room.page().post(life, [this, innerSource] { networkRoomJoin(innerSource); });
}

bool KXWolfSmallRoomMain::checkEntrance(const RoomId& parentRoomId) {
  // Closes later and answers false at once, so init can return in the meantime. The closing is
  // copied into the callback, since the reference would be gone by then.
  const auto refuse = [this](double seconds, const Closing& closing) {
    room.page().after(seconds, life, [this, closing] { closeRoom(closing); });
    return false;
  };
  if (room.store().getRoomId().empty() || parentRoomId.empty()) {
    room.page().toast("参数错误，请稍后重试。", 2);
    return refuse(BeforeClose, {.quitType = EmptyRoomId, .leaveReason = 1001});
  }
  // Closes without a toast from here, after a slightly longer wait.
  if (room.bridge().checkMediaIsBusy()) return refuse(0.5, {.quitType = MediaTaken, .leaveReason = 1011});
  return true;
}

void KXWolfSmallRoomMain::networkRoomJoin(const std::string& innerSource) {
  // exchange gives back the old flag, so the bridge hears of the busy media on the first join and
  // not again on a repeated one.
  if (!std::exchange(room.store().media.hadMediaBusy, true)) room.bridge().setupMediaBusyStatus(true);
  room.page().showLoading();
  KXWolfRoomMsgDataPool& store = room.store();
  store.isJoining = true;
  // The reply has three ways on. Success goes to joined. A lost answer for someone who belongs
  // here returns early and leaves the spinner up. Anything else takes the spinner away, gives the
  // reason and closes.
  room.api().call(
      m_belongsHere ? op::joinOwnHut : op::smallRoomjoinRoom,
      {{"roomid", store.getRoomId()}, {"parent_roomid", store.getParentId()}, {"inner_source", innerSource}},
      state.entry, [this](const ApiReply& reply) {
        room.store().isJoining = reply.isLost();  // then the server may have let him in, and hears a farewell
        if (reply.ok) return joined(reply.data);
        if (m_belongsHere && reply.isLost()) return;  // he waits until his line is back
        room.page().hideLoading();
        room.page().toast(whyRefused(reply.error), 2);
        room.page().after(BeforeClose, life, [this] { closeRoom({.quitType = JoinFailed, .leaveReason = 1009}); });
      });
}

void KXWolfSmallRoomMain::joined(const Value& reply) {
  KXWolfRoomMsgDataPool& store = room.store();
  room.bridge().forbiddenAutoLockScreen(true);
  store.roomStatus = KX_WOLF_ROOM_STATUS::Init;
  // Has to come before the mode is asked for below and before setupGameModeView, which reads the
  // room info back from the store.
  store.setRoomInfo(reply);
  exit->setWayBack(reply);
  if (store.getGameMode() != Hut) {
    room.page().hideLoading();
    room.page().toast("当前版本暂不支持此模式，请升级", 2);
    // The join has succeeded by now, so the way out is leave; a refused join goes through
    // closeRoom.
    return room.page().after(BeforeClose, life,
                             [this] { exit->leave({.quitType = UnknownMode, .leaveReason = 1013}); });
  }
  if (switchGameMode(Hut, ModeSwitch::Found)) startRoom(reply);
}

// The spinner goes when the socket has said whether it can connect.
void KXWolfSmallRoomMain::startRoom(const Value& reply) {
  frame.top->refreshRoomId(reply["show_roomid"].text());
  // A reply without a count shows 0.
  frame.top->refreshOnlineNum(reply["online_num"].text("0"));
  frame.top->refreshHot(reply["hot_value"]);
  frame.dock->updateControlStyle(isOneOfCouple(room) ? KXWolfSmallRoomBottomDock::Chat
                                                     : KXWolfSmallRoomBottomDock::Barrage);
  showNotices(reply);
  showMarquee(reply["horse_light_texts"]);
  messages->setupRoomInfoIMData(reply);
  restoreOwnMicrophone(room);
  setupRtcData(reply);
  restoreWords(room);
  networkGiftInfo();
  checkNextPageGoto();
}

void KXWolfSmallRoomMain::showNotices(const Value& reply) {
  const Value first = reply["msg_notice"], risk = reply["msg_risk"];
  // Pairs of text and colour, inserted in this order: notice, verification, risk. The verification
  // text comes without a colour of its own, and empty texts are skipped.
  for (const auto& [text, color] :
       {std::pair{first["text"], first["color"]}, {reply["verify_text"], Value()}, {risk["text"], risk["color"]}}) {
    if (!text.text().empty()) components->chatPresenter->insertOneMessage(noticeLine(text.text(), color.text()), true);
  }
}

void KXWolfSmallRoomMain::showMarquee(const Value& texts) {
  room.page().after(1, life, [this, texts] {
    // The wait ends with the page object; hadDestroy covers a page that has been torn down while
    // its object still stands.
    if (!state.hadDestroy) components->broadcastPresenter->greet(texts);
  });
}

void KXWolfSmallRoomMain::networkGiftInfo() {
  room.api().call(op::smallRoomgetGiftInfo, {}, life, [this](const ApiReply& reply) {
    const Value gifts = reply.data["gift_config"];
    if (!reply.ok || !gifts) return;
    // Kept in the store as well as handed to the hut, so the gifts are not lost if there is no hut
    // when the answer comes. A failed or empty answer leaves the stored ones as they are.
    room.store().gifts.specailGiftData = gifts;
    if (hut) hut->setupSpecailGiftData(gifts);
  });
}

void KXWolfSmallRoomMain::checkNextPageGoto() {
  const std::string next = room.params().text("goto");
  if (next.empty()) return;
  room.page().after(room.host().system.isIos() ? 0.5 : 0.2, life, [this, next] {
    if (!state.hadDestroy) leadOn(room.page(), next);
  });
}

// ---- The game

bool KXWolfSmallRoomMain::switchGameMode(GameType type, ModeSwitch) {
  // The way of switching plays no part here; the type alone decides. On false the close is already
  // scheduled, so a caller has nothing more to do than stop.
  if (type != Hut) {
    room.page().hideLoading();
    room.page().toast("当前版本暂不支持此模式，请升级.", 2);
    room.page().after(BeforeClose, life, [this] { closeRoom({.quitType = UnknownMode, .leaveReason = 1013}); });
    return false;
  }
  // Set before the view is built, so the hut's init already finds the new mode in the store.
  room.store().setGameMode(type);
  setupGameModeView();
  return true;
}

void KXWolfSmallRoomMain::setupGameModeView() {
  hut = std::make_unique<KXWolfRoomModeLMXWPresenter>(m_services);
  hut->init();
  // Made known after init, so others don't meet a hut that isn't ready.
  room.running.mode = hut.get();

  const Value info = room.store().getRoomInfo();
  // The backgrounds are keyed by the mode's id written as text, and the first one listed is taken.
  components->roomBackgroundManager->setBackGroundImage(info["room_background"][std::to_string(idOf(Hut))][0].text());
  frame.showGame(hut->getContentView());
  // Comes last because syncGameData passes the info to the hut and does nothing without one.
  syncGameData({.roomInfo = info});
}

// Runs while the page is being constructed. The callbacks hold the page itself and look up
// m_videos and sound when called, so the services must not be used longer than the page lives.
ModeServices KXWolfSmallRoomMain::makeServices() {
  const auto layer = [this](LAYER which) { return Ref<HostView>(room.layers().getLayerView(which)); };
  ModeServices given{.room = room};
  // A view of its own inside the layer, since the barrage listener is given the same layer; the
  // other containers are the layers themselves.
  given.menuContainerView = layer(LAYER::LOW_LEVEL)->add<HostView>().fill();
  given.gameControlView = layer(LAYER::GAME_CONTROL);
  given.beforeGameContainerView = layer(LAYER::BEFORE);
  given.frontContainerView = layer(LAYER::FRONT_LEVEL);
  given.avatarViewAction = [this](const AvatarAction& action) {
    room.events().post(ShowGiftAndProfilePanel{.user = action.user,
                                               .showsGifts = action.showGift,
                                               .showsCard = action.showCard,
                                               .giftListId = action.giftListId,
                                               .source = action.source,
                                               .ignoresOwnGifts = true});
  };
  given.showVideoView = [this](std::int64_t uid, HostView& view, double radius) { m_videos.show(uid, view, radius); };
  given.hideVideoView = [this](std::int64_t uid) { m_videos.hide(uid); };
  given.videoEncodingBitRate = [this](int width, int height, int rate) {
    sound->setVideoEncodingBitRate(width, height, rate);
  };
  return given;
}

// ---- For those below

void KXWolfSmallRoomMain::closeRoom(const Closing& closing) { exit->closeRoom(closing); }
void KXWolfSmallRoomMain::setupRtcData(const Value& roomInfo) { media->joinMediaChannel(roomInfo); }
void KXWolfSmallRoomMain::syncGameData(const RoomSync& sync) {
  // Data that comes before the join or after the hut has gone is dropped.
  if (hut) hut->setupGameUserData(sync);
}

}  // namespace kx::room
