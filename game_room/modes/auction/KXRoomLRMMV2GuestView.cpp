/*
 * Lays out the row of guest chairs and links them with the pool, the server and the menus.
 * updateUI() copies the pool's guests into the chairs, and messages, arrivals and gestures are
 * passed on to the chair they concern. Chairs call back with takeSeat() and openMenu(), and a
 * choice from the menu ends in choose(). Seat numbers start at 1 and array indexes at 0, so the
 * code converts between them at each access by seat number.
 */
#include "game_room/modes/auction/KXRoomLRMMV2GuestView.h"

#include <utility>

#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/SeatRows.h"
#include "game_room/core/api/roomCalls.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/modes/ModeServices.h"
#include "game_room/modes/auction/KXRoomLRMMV2GamePresenter.h"
#include "game_room/parts/seats/honorGuestActions.h"

namespace kx::room {
namespace {

constexpr Size Row{339, 57};
constexpr double BelowRow = 7.5, SeatGap = 49, Shift = 7;
constexpr int HonorFlag = KXRoomLRMMV2Define::HonorGuestFlag;

}  // namespace

KXRoomLRMMV2GuestView::KXRoomLRMMV2GuestView(KXRoomLRMMV2GamePresenter& game, HostView& board)
    : m_game(game), m_view(board.add<HostView>().size(Row.width, Row.height).centerX().bottom(BelowRow)) {
  m_view->add<HostImageView>().image("auction_guests").fill().fit(PictureFit::Stretch);
  constexpr double Width = KXRoomLRMMV2GuestSeat::Width, All = 3 * Width + 2 * SeatGap;
  for (int i = 0; i < int(m_seats.size()); ++i) {
    HostView& place = m_view->add<HostView>().size(Width, Width).top(5);
    // All is 3 * 43 + 2 * 49 = 227, which leaves 56 on either side of the 339 wide row. With the
    // shift of 7 the chairs start at 63, 155 and 247.
    place.left((Row.width - All) / 2 + Shift + i * (Width + SeatGap));
    m_seats[std::size_t(i)] = std::make_unique<KXRoomLRMMV2GuestSeat>(game, *this, place, i + 1);
  }
}

void KXRoomLRMMV2GuestView::updateUI() {
  for (std::size_t i = 0; i < m_seats.size(); ++i) {
    const AuctionPlayer& guest = m_game.pool().honorGuestInfo[i];
    m_seats[i]->updateSeatInfo(guest);
    // Comes after updateSeatInfo(), which hides the arrow of an empty chair. A guest gets no arrow
    // if his menu would be empty, as for a host who is neither owner nor manager.
    m_seats[i]->setMenu(guest && !generateMenuItem(*guest).empty());
  }
}

// The seat must be between 1 and the number of chairs; it isn't checked here.
void KXRoomLRMMV2GuestView::newPeopleSitOn(int seatID) {
  if (seatID == m_requestedSeat) m_requestedSeat = 0;  // whoever has it: it is no longer asked for
  m_seats[std::size_t(seatID - 1)]->newPeopleSitOn();
}

void KXRoomLRMMV2GuestView::somebodyLeft() {
  m_functionMenu.reset();
  m_actionView.reset();
}

void KXRoomLRMMV2GuestView::showMSG(const UserId& kanuid, const std::string& text) {
  // A seat of 0 means that the writer isn't a guest of honour, and his text is dropped.
  if (const int seat = m_game.pool().honorSeatOf(kanuid)) m_seats[std::size_t(seat - 1)]->showMSG(StyledText(text));
}

void KXRoomLRMMV2GuestView::refreshAction(const Value& push) {
  for (const auto& seat : m_seats) {
    const AuctionPlayer& guest = seat->info();
    // Looks at the position stored with the guest, so an empty chair never shows a gesture.
    if (guest && guest->position == push["seatid"].num()) seat->showAction(int(push["actionid"].num()));
  }
}

// ---- Taking a seat

void KXRoomLRMMV2GuestView::takeSeat(int seatID) {
  RoomContext& room = m_game.room();
  if (m_game.isHost()) return room.toast("主持人不能申请成为贵宾", 2);
  if (m_game.pool().honorSeatOf(room.store().self.getKanuId())) return room.toast("你已经在贵宾位上");
  if (m_requestedSeat) return room.toast("不要频繁申请");
  // Set before the request goes out, so that another tap meanwhile ends at the hint above.
  m_requestedSeat = seatID;
  askForSeat(seatID, [this, seatID](bool) {
    // Say he asks for seat 2, the push that fills it clears the field, and he then asks for seat
    // 3. The late answer for 2 finds 3 here and leaves it alone.
    if (m_requestedSeat == seatID) m_requestedSeat = 0;  // he may ask for another one by now
  });
}

// Serves free chairs and replacing a guest alike. Just takeSeat() keeps m_requestedSeat, so a
// replacement isn't held back by it.
void KXRoomLRMMV2GuestView::askForSeat(int seatID, std::function<void(bool)> answered) {
  m_game.room().api().call(op::micStart, {{"flag", HonorFlag}, {"seatid", seatID}}, m_life,
                           [answered = std::move(answered)](const ApiReply& reply) { answered(reply.ok); });
}

// ---- Managing one

std::vector<menuItem> KXRoomLRMMV2GuestView::generateMenuItem(const KXRoomLRMMV2PlayerInfo& guest) const {
  using Who = KXRoomLRMMV2GamePresenter;
  if (m_game.isSelf(guest.kanuid)) return {menuItem::Item_Action};
  const auto viewer = m_game.identityOf();
  std::vector<menuItem> items;
  // The owner may manage any other guest. A manager may manage the audience, but neither the owner
  // nor another manager.
  if (viewer == Who::RoomOwner || (viewer == Who::RoomManager && m_game.identityOf(guest.kanuid) == Who::Audience)) {
    // To a manager a microphone that its user has closed is closed; the owner can still lock it.
    const bool isClosed = viewer == Who::RoomOwner ? guest.mic_status == MuteSound : guest.mic_status != OpenSound;
    // For a guest with CloseSound the owner is offered Item_MicOff, a manager Item_MicOn. With
    // MuteSound both get Item_MicOn.
    items = {isClosed ? menuItem::Item_MicOn : menuItem::Item_MicOff, menuItem::Item_SitOff};
  }
  const RoomRoles& roles = m_game.room().store().roles;
  // The host can't sit here and a guest already has a chair, so neither is offered to take this
  // one.
  if (!roles.checkSelfIsHost() && !roles.checkSelfIsGuest()) items.push_back(menuItem::Item_Replace);
  return items;
}

void KXRoomLRMMV2GuestView::openMenu(const KXRoomLRMMV2PlayerInfo& guest, int seatID, const HostView& arrow) {
  // The id and the seat are copied for the choice, which comes after this call has returned.
  m_functionMenu =
      showFunctionMenu(m_game.room(), *m_game.services().menuContainerView, arrow, generateMenuItem(guest), m_life,
                       [this, kanuid = guest.kanuid, seatID](menuItem chosen) { choose(chosen, kanuid, seatID); });
}

void KXRoomLRMMV2GuestView::choose(menuItem item, const UserId& kanuid, int seatID) {
  RoomContext& room = m_game.room();
  switch (item) {
    case menuItem::Item_SitOff: return room.api().call(op::micDown, {{"remoteid", kanuid}, {"flag", HonorFlag}});
    case menuItem::Item_Replace:
      // The replacement is counted after the server has agreed, not at the tap.
      return askForSeat(seatID, [&room](bool ok) {
        if (ok) room.api().DDStatistic("newpaimai017");
      });
    case menuItem::Item_Action:
      // Held by the row, so that somebodyLeft() can remove the gesture picker together with the
      // menu.
      m_actionView = m_game.services().frontContainerView->add<HostView>().fill();
      return showHonorGuestActions(room, *m_actionView, m_view->frameInWindow().bottom(), seatID);
    // Both microphone items end here; Item_MicOn switches it on, the other one off.
    default: micChangeStatus(room, kanuid, item == menuItem::Item_MicOn, m_life, [](const ApiReply&) {});
  }
}

}  // namespace kx::room
