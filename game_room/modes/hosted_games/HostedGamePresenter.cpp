#include "game_room/modes/hosted_games/HostedGamePresenter.h"

#include <array>
#include <memory>

#include "foundation/events/EventBus.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/events/HostedGameEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomInfo.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/modes/GamePlayer.h"
#include "game_room/modes/hosted_games/HostedGameSeat.h"
#include "game_room/parts/seats/KXWolfComponenFunctionMenuView.h"

namespace kx::room {
namespace {

constexpr double Edges = 20;  // beside the row

}  // namespace

class HostedGamePresenter::Seats : public SeatStage {
 public:
  explicit Seats(HostedGamePresenter& mode) : m_mode(mode) {
    effects = Text;
    const ScreenMetrics& screen = mode.services.room.screen();
    const double width = (screen.column - Edges * screen.scale) / SeatCount;
    HostView& row = mode.m_area->add<HostView>().size(SeatCount * width, SeatsHeight * screen.scale).top(0).centerX();
    for (int i = 0; i < SeatCount; ++i) {
      HostView& place = row.add<HostView>().size(width, Dim::match()).left(i * width).top(0);
      m_seats[std::size_t(i)] = std::make_unique<HostedGameSeat>(mode.services.room, mode, place, i + 1);
    }
  }

  std::vector<KXModeCommonBaseHead*> heads() override {
    std::vector<KXModeCommonBaseHead*> all;
    for (const auto& seat : m_seats) all.push_back(seat.get());
    return all;
  }
  void updateUI() override {
    for (int i = 0; i < SeatCount; ++i) m_seats[std::size_t(i)]->updateUI(*m_mode.table().seat(i + 1));
  }

 private:
  HostedGamePresenter& m_mode;
  std::array<std::unique_ptr<HostedGameSeat>, SeatCount> m_seats;
};

HostedGamePresenter::HostedGamePresenter(const ModeServices& given, const Kind& kind)
    : SeatModePresenter(given, {.seatFlag = SeatFlagOfGames,
                                .giftAppId = kind.giftAppId,
                                .refusals = {},
                                .sitsDirectly = true,
                                .closedToSeated = "游戏已开始，不允许更换座位",
                                .sparesGuest = false,
                                .menu = MenuPlace::FromArrow}),
      m_kind(kind),
      m_followTips(given.room) {}
HostedGamePresenter::~HostedGamePresenter() = default;

GameTable& HostedGamePresenter::table() const { return static_cast<GameTable&>(*gameModelDataPool); }

// ---- Its life

void HostedGamePresenter::init() {
  auto players = std::make_unique<GameTable>();
  for (int i = 1; i <= SeatCount; ++i) {
    auto player = std::make_unique<GamePlayer>();
    player->seatIndex = player->position = i;
    players->seats.push_back(std::move(player));
  }
  gameModelDataPool = std::move(players);
  if (services.room.running.sound) services.room.running.sound->muteLocalAudio(true);
  m_area = makeRef<HostView>();
  m_area->size(services.room.screen().column, m_kind.areaHeight * services.room.screen().scale).centerX();
  gameControlPresenter = std::make_unique<Seats>(*this);
  redraw();
  services.room.events().post(OfferWideChat{true});
}

void HostedGamePresenter::destroy() {
  services.room.events().post(OfferWideChat{false});
  SeatModePresenter::destroy();
  m_followTips.clear();
  gameControlPresenter.reset();
  m_area.reset();
}

// ---- Who sits

void HostedGamePresenter::setupGameUserData(const RoomSync& sync) {
  table().takeRecord(sync.roomInfo["game_info"], false);
  redraw();
  services.room.events().post(RefreshMicStatus{});
}

void HostedGamePresenter::receivePushEventIMData(int eventId, const Value& push) {
  if (eventId != ReadyChanged) return;
  auto* player = static_cast<GamePlayer*>(table().seat(asInt(push["seat"])));
  if (!player || !player->isHaveSeatUser()) return;
  player->readyStatus = asInt(push["readyStatus"]);
  redraw();
}

void HostedGamePresenter::refreshUserSeatStatus(const UserId& kanuid, bool isOn, int flag, int seatId,
                                                const Value& record) {
  if (!isOn) {
    services.menuContainerView->removeAll();
    m_followTips.clear();
  }
  SeatModePresenter::refreshUserSeatStatus(kanuid, isOn, flag, seatId, record);
}

void HostedGamePresenter::changeSeatInfo(const UserId& kanuid, int from, int to) {
  if (!clearSeatFor(kanuid, from, to)) return;
  m_followTips.clear();
  SeatModePresenter::changeSeatInfo(kanuid, from, to);
}

void HostedGamePresenter::refreshUserMicStatus(const UserId& kanuid, int status, bool enteredAgain) {
  if (status > 0) SeatModePresenter::refreshUserMicStatus(kanuid, status, enteredAgain);
}

void HostedGamePresenter::playFollowRoomAlertTips(const UserId& kanuid, const std::string& tips, bool) {
  for (const KXModeCommonBaseHead* seat : gameControlPresenter->heads()) {
    if (kanuid.empty() || seat->kanuid() != kanuid || std::exchange(m_hasFollowed, true)) continue;
    m_followTips.show(seat->headView(), tips);
  }
}

// ---- Who plays

bool HostedGamePresenter::getIsKilling() const {
  const auto* own = static_cast<const GamePlayer*>(ownSeat());
  return own && own->readyStatus == Plays;
}

std::string_view HostedGamePresenter::statusOf(const GamePlayer& player) const {
  return player.readyStatus == IsReady ? "已准备" : player.readyStatus == Plays ? "游戏中" : "";
}

std::vector<menuItem> HostedGamePresenter::menuItems(const KXWolfRoomUserModel& user) const {
  std::vector items{user.mic_status == MuteSound ? menuItem::Item_MicOn : menuItem::Item_MicOff};
  if (static_cast<const GamePlayer&>(user).readyStatus != Plays) items.push_back(menuItem::Item_SitOff);
  return items;
}

void HostedGamePresenter::openUserProfile(const UserId& kanuid) const {
  if (kanuid.empty()) return;
  services.avatarViewAction(
      {.kanuid = kanuid,
       .giftData = Value::map({{"kanuid", kanuid}, {"gift_appid", m_kind.giftAppId}}),
       .extraData = Value::map({{"isShowLeaveSeat", mayLeaveSeat(userOf(kanuid))},
                                {"leaveSeatFlag", services.room.store().switches.getRoomFlag()}})});
}

}  // namespace kx::room
