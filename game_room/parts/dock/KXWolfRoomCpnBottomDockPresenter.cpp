/*
 * Turns events of the room, changes in its store and taps into one picture of the dock. What
 * arrives is written to m_facts; refresh adds what the store says at that moment and shows the
 * items that dockItems makes of the whole, so a handler changes its facts first and refreshes
 * last. Taps come back through pressed, which passes them on to events, panels, the navigator or
 * the gift provider. The end of the hand game is kept in the phone's preferences and read from
 * there whenever the countdown starts.
 */
#include "game_room/parts/dock/KXWolfRoomCpnBottomDockPresenter.h"

#include "foundation/events/EventBus.h"
#include "foundation/logs/RecordUtils.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/KXWolfRoomDataProvider.h"
#include "game_room/core/api/PaidActions.h"
#include "game_room/core/api/roomCalls.h"
#include "game_room/core/events/ChannelEvents.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/state/BottomDock.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RedDots.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/parts/dock/EmojiPanel.h"
#include "game_room/parts/dock/chatKeyboard.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/TextStore.h"
#include "platform/views/LastTap.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

// Key in the phone's preferences: missing or "0" until the rose has shaken, "1" from then on, in
// later rooms too.
constexpr std::string_view RoseHasShaken = "kx_wolf_bottom_rose_ani";
// Values of the bottom gift's type field. A tap sends with 1 and with 2, but just 2 is counted in
// the statistics and shakes the rose; 3 leaves the button as it was.
enum GiftType : int { OwnGifts = 1, SentByTap = 2, RedPackets = 3 };

Value shownPanel() { return Value::map({{"show", true}}); }

}  // namespace

KXWolfRoomCpnBottomDockPresenter::KXWolfRoomCpnBottomDockPresenter(RoomContext& room,
                                                                   std::function<void()> showMoreView)
    : m_room(room),
      m_showMoreView(std::move(showMoreView)),
      m_dock(room, [this](menuBottomItem type) { pressed(type); }),
      m_roses(room.page().loop()),
      m_countdown(room.page()) {
  listen();
  watchStore();
  // The list is kept in the room's store, so a dock built later on the same store finds it and
  // need not ask again. The callback holds the room, not the presenter.
  if (!room.store().dock.getInteractionEmojiSource()) {
    interactionList(room, "emoji_pannel", m_life,
                    [&room](const Value& list) { room.store().dock.setInteractionEmojiSource(list); });
  }
  resetBottomDockViewData();
}

// The hand game's countdown is for this stay only.
KXWolfRoomCpnBottomDockPresenter::~KXWolfRoomCpnBottomDockPresenter() {
  TextStore& kept = m_room.host().preferences;
  kept.set(BottomDock::HandleGameRoom, "");
  kept.set(BottomDock::HandleGameTime, "0");
}

void KXWolfRoomCpnBottomDockPresenter::listen() {
  EventBus& events = m_room.events();
  events.on<RefreshBottomMicStatus>(m_life, [this](const RefreshBottomMicStatus& mic) {
    m_facts.micIcon = mic.shown ? std::optional(mic.icon) : std::nullopt;
    refresh();
  });
  // The event tells whether the user is seated; whether the room allows interactions is read from
  // the store. Both changes end in the same method, so their order doesn't matter.
  events.on<RefreshBottomInteractionEmojiEntrance>(m_life, [this](const auto& own) {
    m_isSeated = own.seated;
    updateInteractionEmojiBtn();
  });
  events.on<ShowMoreView>(m_life, [this](const ShowMoreView&) { showMoreView(); });
  events.on<SetupManagerInfo>(m_life, [this](const SetupManagerInfo&) { resetBottomDockViewData(); });
  // An answer, not a notice: the bubble tips ask here for the place of the button they point at.
  events.answer<GetBottomPoint>(m_life, [this](const GetBottomPoint& asked) { return getBottomPoint(asked.button); });
  m_room.host().events.on(channel::KillStepChange, m_life, [this](const Value&) { updateInputBtn(); });
  m_room.page().window().onAppear(m_life, [this] { refresh(); });  // other pages have marked what was seen there
}

void KXWolfRoomCpnBottomDockPresenter::watchStore() {
  const KXWolfRoomMsgDataPool& store = m_room.store();
  m_binder.watch([&store] { return store.dock.getBottomGiftInfo(); },
                 [this](const Value& gift) { updateRedPacketBtn(gift); });
  // A new host must be noticed even when the gift stays the same, because his id is part of the
  // offer that updateRedPacketBtn compares.
  m_binder.watch([&store] { return store.roles.getHostInfoKanuId(); },
                 [this, &store] { updateRedPacketBtn(store.dock.getBottomGiftInfo()); });
  // The room may allow interactions after the user has sat down.
  m_binder.watch([&store] { return store.dock.getBottomInteractionEmojiEntrance(); },
                 [this] { updateInteractionEmojiBtn(); });
  // The end time is not taken from this value. startHandleGameTimer reads it from the preferences,
  // so it must be stored there before the game info changes.
  m_binder.watch([&store] { return store.dock.handleGameInfo(); },
                 [this](const BottomDock::HandleGame& game) {
                   m_facts.handleGoto = game.handleGoto;
                   m_facts.handleDesc = game.handleDesc;
                   startHandleGameTimer();
                 });
  m_binder.watch([&store] { return store.redDots.moreBtnRedDotInfo(); }, [this] { refresh(); });
}

// ---- What the buttons show

void KXWolfRoomCpnBottomDockPresenter::resetBottomDockViewData() {
  // Holds until the next KillStepChange, when updateInputBtn asks the running mode.
  m_facts.canSpeak = true;
  startHandleGameTimer();
}

// Mode, role, props and news are read afresh here, while icons, gift, canSpeak and the seconds
// left are set by the handlers. A fact of the first kind that no handler watches shows at the next
// refresh, whatever causes it.
void KXWolfRoomCpnBottomDockPresenter::refresh() {
  const KXWolfRoomMsgDataPool& store = m_room.store();
  m_facts.mode = store.getGameMode();
  m_facts.runsRoom = store.roles.runsRoom();
  m_facts.hasProps = store.getRoomInfo()["propsSwitch"].num() == 1;
  m_facts.hasNews = store.redDots.getBottomSetBtnRedState();
  m_dock.show(dockItems(m_facts));
}

void KXWolfRoomCpnBottomDockPresenter::updateRedPacketBtn(const Value& gift) {
  const int type = int(gift["type"].num());
  if (type == RedPackets) return;
  // The offer as one string: gift 7 out of the user's package for host 42 gives "7 owned to 42".
  // Icon and count are left out, so a count that falls from 5 to 4 during a run of taps doesn't
  // end the run.
  const std::string offered = gift["id"].text() + (gift["is_package"].num() == 1 ? " owned" : "") + " to " +
                              m_room.store().roles.getHostInfoKanuId();
  // exchange stores the new offer and yields the old one, so a call with the same gift and host
  // passes by.
  if (std::exchange(m_facts.gift, offered) != offered) offerAnew();
  m_facts.giftIcon = gift["icon"].text();
  m_facts.giftCount = int(gift["num"].num());
  refresh();
  // Comes after refresh, since the rose must be in the dock before it can be shaken.
  if (type == SentByTap) shakeRoseOnce();
}

// Another gift may cost something, and another host may get it: who gives in a run must see that first.
void KXWolfRoomCpnBottomDockPresenter::offerAnew() {
  m_roses.end();
  if (const HostView* button = m_dock.button(menuBottomItem::Item_Rose)) m_room.host().lastTap.renewed(*button);
}

void KXWolfRoomCpnBottomDockPresenter::shakeRoseOnce() {
  TextStore& kept = m_room.host().preferences;
  HostView* rose = m_dock.button(menuBottomItem::Item_Rose);
  // Without a button nothing is noted, so the shake stays due for a later gift update that finds
  // the rose.
  if (!rose || kept.get(RoseHasShaken, "0") != "0") return;
  m_room.page().animate(*rose).rotate(-15, 15).seconds(0.3).andBack().times(2).restoreAtEnd().start();
  kept.set(RoseHasShaken, "1");
}

void KXWolfRoomCpnBottomDockPresenter::updateInteractionEmojiBtn() {
  const Value entrance = m_room.store().dock.getBottomInteractionEmojiEntrance();
  // Needs both a seat and the room's consent; if either is missing the icon is emptied.
  m_facts.emojiIcon =
      m_isSeated && entrance["isShow"].num() == 1 ? std::optional(entrance["iconUrl"].text()) : std::nullopt;
  refresh();
}

void KXWolfRoomCpnBottomDockPresenter::updateInputBtn() {
  const RunningMode* mode = m_room.running.mode;
  // With no mode running there is nobody to ask, and canSpeak keeps its last value.
  if (!mode) return;
  m_facts.canSpeak = mode->getShowKeyBroadPermission().first;
  refresh();
}

void KXWolfRoomCpnBottomDockPresenter::startHandleGameTimer() {
  TextStore& kept = m_room.host().preferences;
  // A mode without the hand game also wipes the stored end, so a later mode that has the game
  // doesn't pick up the old countdown.
  if (!offersHandleGame(m_room.store().getGameMode())) kept.set(BottomDock::HandleGameTime, "0");
  // The stored value is the Unix second at which the game ends: 1000 stored at 940 leaves 60. One
  // second or less, a past end and "0" all start the countdown at 0. The difference stays in 64
  // bits until it is known to be above 1.
  const std::int64_t left =
      Value(kept.get(BottomDock::HandleGameTime, "0")).whole() - std::int64_t(m_room.host().unixTime());
  m_countdown.start(left > 1 ? int(left) : 0, [this](int seconds) {
    m_facts.secondsLeft = seconds;
    refresh();
  });
}

// RoomTask is answered with a zero point and an unknown button with nothing, which the bubble tip
// then reads as a zero point too.
std::optional<Point> KXWolfRoomCpnBottomDockPresenter::getBottomPoint(int button) const {
  switch (button) {
    case GetBottomPoint::Rose: return m_dock.getBottomRoseBtnPos();
    case GetBottomPoint::Set: return m_dock.getBottomSetBtnPos();
    case GetBottomPoint::RoomTask: return Point{};
    default: return std::nullopt;
  }
}

// ---- What they do

void KXWolfRoomCpnBottomDockPresenter::pressed(menuBottomItem type) {
  using enum menuBottomItem;
  BottomDock& dock = m_room.store().dock;
  switch (type) {
    case Item_InPut: return showKeyBoard(m_room);
    case Item_Rose: return sendRose();
    case Item_Gift: return showGiftPanel();
    case Item_AudioVideo: return m_room.events().post(ShowAudioAndVideoMenu{.anchor = m_dock.getAudioButtonPos()});
    case Item_More: return showMoreView();
    case Item_InteractionEmoji: return showInteractionEmojiPanel();
    case Item_Sud_Game: return showSudGames();
    // Opens what the last handleGameInfo brought.
    case Item_Room_Level: return void(m_room.host().navigator.open(m_facts.handleGoto));
    case Item_SSXLVideo_Prop: return dock.showSSXLVideoPropPanel(shownPanel());
  }
}

// The statistics count the tap before the gift is sent, so refused ones are in them as well. The
// run of roses grows only if sendBottomGift returns true; with other types, such as 0 or 3,
// nothing is sent.
void KXWolfRoomCpnBottomDockPresenter::sendRose() {
  const int type = int(m_room.store().dock.getBottomGiftInfo()["type"].num());
  if (type == SentByTap) m_room.api().DDStatistic("bottomrose");
  if ((type == SentByTap || type == OwnGifts) && m_room.provider().sendBottomGift())
    m_roses.add(*m_dock.button(menuBottomItem::Item_Rose));
}

// Without a receiver the panel chooses the host, else the room's owner.
void KXWolfRoomCpnBottomDockPresenter::showGiftPanel() {
  m_room.api().DDStatistic("fjdblwmb000", "", "");
  ShowGiftPanel2Default panel;
  panel.roomId = m_room.store().getRoomId();
  panel.whiteBackground = panel.showsMore = true;
  m_room.events().post(panel);
}

// Reached by the button and by the ShowMoreView event, so both are counted.
void KXWolfRoomCpnBottomDockPresenter::showMoreView() {
  m_room.api().DDStatistic("fjshezhi", "", "");
  m_showMoreView();
}

void KXWolfRoomCpnBottomDockPresenter::showInteractionEmojiPanel() {
  const Value tabs = m_room.store().dock.getInteractionEmojiSource();
  // The panel refuses a list in which it finds nothing to show, and then the user is told. The
  // callback holds the room, so a choice made there doesn't depend on this presenter.
  const bool opened = openEmojiPanelX(m_room, m_room.layers().getLayerView(LAYER::MIDDLE_LEVEL), tabs,
                                      [&room = m_room](const Value& item) { sendInteraction(room, item); },
                                      {.contentWidth = m_room.screen().column});
  if (!opened) m_room.toast("暂未获取到互动表情资源", 2);
}

void KXWolfRoomCpnBottomDockPresenter::showSudGames() {
  m_room.store().dock.showSudGameSwitcher(shownPanel());
  recordClick(m_room.host(), {.requireId = "18561",
                              .page = "wolf.subgame_room",
                              .action = "content.game_list_button",
                              .args = Value::map({{"room_id", m_room.store().getRoomId()}})});
}

}  // namespace kx::room
