#include "game_room/modes/chat_seats/KXWolfRoomModeChatPresenter.h"

#include <algorithm>
#include <array>
#include <memory>

#include "foundation/events/EventBus.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/defs/GiftListAppID.h"
#include "game_room/core/events/ChannelEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/modes/SupportList.h"
#include "game_room/modes/chat_seats/KXRoomChatSeatItem.h"
#include "game_room/modes/chat_seats/showChatRules.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"

namespace kx::room {
namespace {

constexpr Size Board{375, 265};
constexpr int SeatCount = 8, InRow = 4, ModeFlag = 14, CrownPush = 1201;
constexpr double ColumnStep = 86, RowStep = 119, FirstRow = 26;
constexpr double FirstColumn = (Board.width - ((InRow - 1) * ColumnStep + KXRoomChatSeatItem::Whole.width)) / 2;

}  // namespace

// The whole mode has one stage.
class KXWolfRoomModeChatPresenter::Seats : public SeatStage {
 public:
  explicit Seats(KXWolfRoomModeChatPresenter& mode) : m_mode(mode) {
    RoomContext& room = mode.services.room;
    mode.m_board->add<HostView>().size(335, 0.5).top(0).centerX().background(white(0.09));
    for (int i = 0; i < SeatCount; ++i) {
      HostView& place =
          mode.m_board->add<HostView>().size(KXRoomChatSeatItem::Whole.width, KXRoomChatSeatItem::Whole.height);
      place.left(FirstColumn + i % InRow * ColumnStep).top(FirstRow + i / InRow * RowStep);
      m_items[std::size_t(i)] = std::make_unique<KXRoomChatSeatItem>(room, mode, place, i + 1);
    }
    room.host().events.on(channel::WindowAppear, m_life, [this](const Value&) {
      for (const auto& item : m_items) item->silence();
    });
  }

  std::vector<KXModeCommonBaseHead*> heads() override {
    std::vector<KXModeCommonBaseHead*> all;
    for (const auto& item : m_items) all.push_back(item.get());
    return all;
  }

  void updateUI() override {
    for (int i = 0; i < SeatCount; ++i) m_items[std::size_t(i)]->updateUI(*m_mode.gameModelDataPool->seat(i + 1));
  }

 private:
  KXWolfRoomModeChatPresenter& m_mode;
  std::array<std::unique_ptr<KXRoomChatSeatItem>, SeatCount> m_items;
  Lifetime m_life;
};

KXWolfRoomModeChatPresenter::KXWolfRoomModeChatPresenter(const ModeServices& given)
    : SeatModePresenter(given, {.seatFlag = ModeFlag,
                                .giftAppId = int(GiftListAppID::GiftAppID_XL),
                                .deviceMic = true,
                                .endsCompany = SeatRules::Moving,
                                .logsReturn = true}) {}

void KXWolfRoomModeChatPresenter::init() {
  gameModelDataPool = std::make_unique<KXWolfRoomModeBaseDataPool>();
  for (int i = 1; i <= SeatCount; ++i) {
    auto seat = std::make_unique<KXWolfRoomUserModel>();
    seat->seatIndex = seat->position = i;
    gameModelDataPool->seats.push_back(std::move(seat));
  }
  const ScreenMetrics& screen = services.room.screen();
  const double scale = std::min(screen.column / Board.width, screen.height / Board.height);
  m_area = makeRef<HostView>();
  m_area->size(Board.width * scale, Board.height * scale).centerX();
  m_board = m_area->add<HostView>().size(Board.width, Board.height).center().scale(scale);
}

void KXWolfRoomModeChatPresenter::destroy() {
  SeatModePresenter::destroy();
  gameControlPresenter.reset();
  m_area.reset();
}

void KXWolfRoomModeChatPresenter::setupGameUserData(const RoomSync& sync) {
  gameModelDataPool->updateEterGame(sync.roomInfo["chatting_info"]);
  setApplied(false);  // the room says at once if the own user still waits
  if (!gameControlPresenter) gameControlPresenter = std::make_unique<Seats>(*this);
  redraw();
  services.room.events().post(RefreshMicStatus{});
}

void KXWolfRoomModeChatPresenter::receivePushEventIMData(int eventId, const Value& push) {
  if (eventId != CrownPush) return;
  if (const std::string crowned = push["crownKanuid"].text(); !crowned.empty()) {
    for (const auto& guest : gameModelDataPool->seats) guest->crown = guest->kanuid == crowned;
  }
  if (KXWolfRoomUserModel* guest = userOf(push["syncKanuid"].text())) guest->like_value = push["syncLoveValue"].whole();
  redraw();
}

void KXWolfRoomModeChatPresenter::openSupportList(const KXWolfRoomUserModel& guest) const {
  services.room.api().DDStatistic("chat002");
  showSupportList(services.room, *services.beforeGameContainerView, {.kanuid = guest.kanuid, .name = guest.name},
                  services.avatarViewAction);
}

void KXWolfRoomModeChatPresenter::gameIntroduceClick() {
  services.room.api().DDStatistic("chat001");
  if (!m_rules || !m_rules->parent()) m_rules = showChatRules(services.room);
}

}  // namespace kx::room
