/*
 * Runs a mode whose mini-game can change while the room is open. The mode keeps the game's place,
 * the placeholder, the list of games and the question before a change; m_road does the loading,
 * joining and choosing. A choice goes from showGameList() through gameChosen() to the road, and a
 * change that the room pushes goes to roomPlays(). The store's gameId ties this together:
 * showGame() sets it, showNoGame() and destroy() clear it, and gameChosen() and the records read
 * it.
 */
#include "game_room/modes/hosted_games/KXWolfRoomModeSudGamePresenter.h"

#include <utility>

#include "foundation/api/ServiceClient.h"
#include "foundation/events/EventBus.h"
#include "foundation/logs/RecordUtils.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/page/leadOn.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomActions.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/defs/GiftListAppID.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/state/BottomDock.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/modes/hosted_games/CentreRoad.h"
#include "game_room/modes/hosted_games/GameRoad.h"
#include "game_room/modes/hosted_games/VendorRoad.h"
#include "game_room/modes/hosted_games/openGameList.h"
#include "game_room/modes/hosted_games/showEscapeTime.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/views/HostAlert.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr double AreaHeight = 485, GameGap = 8;
enum Push : int { GameChanged = 11102 };

}  // namespace

// The switch is read once, so the road that init() makes and the labels from statusOf() agree even
// if it changes later.
KXWolfRoomModeSudGamePresenter::KXWolfRoomModeSudGamePresenter(const ModeServices& given)
    : HostedGamePresenter(given, {int(GiftListAppID::GiftAPPID_SudGame), AreaHeight}),
      m_byCentre(given.room.store().switches.isSudLoadByGameCenter()) {}
KXWolfRoomModeSudGamePresenter::~KXWolfRoomModeSudGamePresenter() = default;

// ---- Its life

void KXWolfRoomModeSudGamePresenter::init() {
  // Comes first, as it makes m_area, on which gameArea() and the placeholders rest.
  HostedGamePresenter::init();
  m_game = room().layers().getLayerView(LAYER::ROOM_BACKGROUND).add<HostView>().fill();
  m_game->width(room().screen().column).centerX();
  BottomDock& dock = room().store().dock;
  m_dock.watch([&dock] { return dock.sudGameSwitcher(); }, [this] { showGameList(); });
  if (m_byCentre) {
    m_road = std::make_unique<CentreRoad>(*this, room());
  } else {
    m_road = std::make_unique<VendorRoad>(*this, room());
  }
  // A step of its own after the road is made, so that m_road is already set if loading leads
  // straight back into the mode.
  m_road->load();
}

void KXWolfRoomModeSudGamePresenter::destroy() {
  // The dock, the list and the question go before the road: each could still lead to m_road, which
  // is null once it has been handed to the loop.
  m_dock.clear();
  if (m_list) m_list->dismiss(false);
  m_question.reset();
  m_road->leave();
  // What the game has just said may be what ends the mode.
  room().page().loop().retire(std::move(m_road));
  m_empty.reset();
  m_game.reset();
  room().store().gameId.clear();
  showBackground("");
  HostedGamePresenter::destroy();
}

void KXWolfRoomModeSudGamePresenter::receivePushEventIMData(int eventId, const Value& push) {
  HostedGamePresenter::receivePushEventIMData(eventId, push);
  if (eventId == GameChanged) m_road->roomPlays(push);
}

void KXWolfRoomModeSudGamePresenter::chatCellClickJoinGame() {
  m_road->join();
  // Written out in full because record() would name another page.
  recordClick(room().host(),
              {.requireId = "18592",
               .page = "wolf.room_retainpage",
               .action = "content.public_msg_invite_join",
               .args = Value::map({{"room_id", room().store().getRoomId()}, {"game_type", room().store().gameId}})});
}

// ---- Seats

// The centre's games show by themselves who is ready.
std::string_view KXWolfRoomModeSudGamePresenter::statusOf(const GamePlayer& player) const {
  return m_byCentre ? "" : HostedGamePresenter::statusOf(player);
}

void KXWolfRoomModeSudGamePresenter::redraw() {
  // Worked out from m_captain at each redraw, so the mark follows him from seat to seat and he may
  // be named before he sits. Without the first test, having no captain could mark the free seats,
  // whose id may be empty too.
  for (const auto& player : m_seats.seats) player->leads = !m_captain.empty() && player->kanuid == m_captain;
  HostedGamePresenter::redraw();
}

void KXWolfRoomModeSudGamePresenter::setCaptain(const UserId& kanuid) {
  m_captain = kanuid;
  redraw();
}

bool KXWolfRoomModeSudGamePresenter::hasFreeSeat() const { return !m_seats.checkSeatIsFull(0); }

// ---- The game's place

// Below the row of seats and above the chat, which lie on a layer of their own.
Insets KXWolfRoomModeSudGamePresenter::gameArea() const {
  const ScreenMetrics& screen = room().screen();
  // An area that hangs in no other view has to answer with its own frame.
  const HostView* middle = m_area->parent();
  const Rect place = (middle ? *middle : *m_area).frameInWindow();
  const double below = room().host().system.isIos() ? GameGap : 40;
  // On iOS at scale 1, with a screen 812 high and a place from 88 to 573, the game keeps 88 + 46 +
  // 8 = 142 from the top and 812 - 573 + 8 = 247 from the bottom. Elsewhere the latter is 279.
  return {0, place.y + SeatsHeight * screen.scale + GameGap, 0, screen.height - place.bottom() + below};
}

void KXWolfRoomModeSudGamePresenter::showBackground(const std::string& address) const {
  room().events().post(RefreshRoomBackground{address});
}

void KXWolfRoomModeSudGamePresenter::showGame(const std::string& game, const std::string& background) {
  m_empty.reset();
  room().store().gameId = game;
  showBackground(background);
}

void KXWolfRoomModeSudGamePresenter::showEmptyView(std::string_view picture, double side, std::string_view words) {
  HostLinearLayout& column = m_area->add<HostLinearLayout>().center();
  column.contentGravity({Align::Center, Align::Start}).gap(12);
  column.add<HostImageView>().image(picture).size(side, side);
  column.add<HostLabel>().text(words).font(16).color(white(0.8));
  // Kept so that showGame() and destroy() can take it away again.
  m_empty = Ref<HostView>(column);
}

void KXWolfRoomModeSudGamePresenter::showNoGame() {
  // With no id here, gameChosen() passes the next choice on without asking first.
  room().store().gameId.clear();
  showEmptyView("game_mini", 40, "请选择游戏");
  const auto choose = [this] {
    // Checked at the tap or the offer itself, because the user's role may change while the
    // placeholder stands.
    if (runsRoom()) showGameList();
  };
  m_empty->onTap(choose);
  // Being called twice leaves one offer waiting, not two.
  m_offer.restart();
  whenUndisturbed(room().page(), m_offer, [this, choose] {
    const RoomActions* page = room().running.page;
    // By then a game may have come and taken m_empty away, or the room may be asking whether to
    // close.
    if (m_empty && !(page && page->isAskedToClose())) choose();
  });
}

void KXWolfRoomModeSudGamePresenter::showFailure(const ApiReply& reply) {
  // Only a refusal for an app that is too old stays on the screen as a placeholder; other codes go
  // to the room's common way of showing failures.
  if (reply.code != TooOld) return room().api().showFailure({.toast = Toast::Standard}, reply);
  showEmptyView("empty_list_white", 85, "版本过低，请更新至最新版本体验");
}

// ---- Choosing a game

bool KXWolfRoomModeSudGamePresenter::runsRoom() const { return room().store().roles.runsRoom(); }

void KXWolfRoomModeSudGamePresenter::showGameList() {
  // Dropped even when the list is already open, so a waiting offer can't bring it up again later.
  m_offer.restart();
  if (m_list) return;
  m_list = openGameList(room(), [this](const Value& game) { gameChosen(game); });
  // Emptying m_list is what lets the list be opened once more.
  m_list->didDisappear(life, [this] { m_list = {}; });
  recordExposure(room().host(), {.requireId = "18562",
                                 .page = "wolf.subgame_room",
                                 .action = "float.game_list",
                                 .args = Value::map({{"room_id", room().store().getRoomId()}})});
}

void KXWolfRoomModeSudGamePresenter::gameChosen(const Value& game) {
  const std::string id = game["gameId"].text();
  record(Seen::Clicked, "18563", "float.game_list", Value::map({{"game_type", id}}));
  // Returns before the list is dismissed, so another game can be picked. An empty id isn't
  // compared, since current() is empty when no game runs.
  if (!id.empty() && id == m_road->current()) return room().toast("当前就是该游戏", 0.5);
  if (room().store().gameId.empty()) {
    m_road->choose(id);
  } else {
    // A running game is left only through the confirming button. It holds its own copy of id, as
    // the answer comes after this call has ended.
    m_question = std::make_unique<HostAlert>(room().page());
    m_question->title("切换到" + game["gameName"].text("其他游戏"))
        .message("切换游戏后，会关闭当前游戏模板")
        .button("返回")
        .button("确认切换", life, [this, id] { m_road->choose(id); })
        .show();
  }
  // The list goes at once, also while the question still waits for its answer.
  if (m_list) m_list->dismiss();
}

// ---- Refusals and records

void KXWolfRoomModeSudGamePresenter::refuseJoin(const std::string& seconds) {
  showEscapeTime(room(), int(Value(seconds).whole()));
  record(Seen::Shown, "18565", "float.exit_game_repeatedly");
}

void KXWolfRoomModeSudGamePresenter::record(Seen how, std::string_view id, std::string_view action, Value more) const {
  const KXWolfRoomMsgDataPool& store = room().store();
  // The room and the running game go into each record made here; more adds what only the single
  // event knows.
  const Value args = Value::map({{"room_id", store.getRoomId()}, {"game_type", store.gameId}}).merge(more);
  const StatisticRecord seen{.requireId = id, .page = "wolf.subgame_room", .action = action, .args = args};
  if (how == Seen::Clicked) return recordClick(room().host(), seen);
  recordExposure(room().host(), seen);
}

void KXWolfRoomModeSudGamePresenter::recordButton(std::string_view id, std::string_view action,
                                                  std::string_view button) const {
  record(Seen::Clicked, id, action, Value::map({{"button_text", button}}));
}

}  // namespace kx::room
