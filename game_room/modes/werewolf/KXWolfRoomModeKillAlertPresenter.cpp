/*
 * Shows the werewolf game's cards over the table one at a time and keeps the others waiting in
 * order. show opens a card or queues it, open builds the cover and its content, and close takes
 * both away and opens the next in line. A result goes before everything and empties the queue.
 * Cards close by themselves after CardSeconds, except an offer of roles and a result. Apart from
 * these, useGameCard sends a paid action and deals with its answer.
 */
#include "game_room/modes/werewolf/KXWolfRoomModeKillAlertPresenter.h"

#include "foundation/api/keepCoins.h"
#include "foundation/api/sayLate.h"
#include "foundation/widgets/coverPage.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/PaidActions.h"
#include "game_room/modes/ModeServices.h"
#include "game_room/modes/werewolf/KXWolfRoomModeKillRobRoleView.h"
#include "game_room/modes/werewolf/killCards.h"
#include "platform/Host.h"

namespace kx::room {
namespace {

constexpr double CardSeconds = 3;

}  // namespace

KXWolfRoomModeKillAlertPresenter::KXWolfRoomModeKillAlertPresenter(const ModeServices& services,
                                                                   const KXWolfRoomModeKillDataPool& game)
    : m_services(services), m_game(game) {}
KXWolfRoomModeKillAlertPresenter::~KXWolfRoomModeKillAlertPresenter() = default;

void KXWolfRoomModeKillAlertPresenter::show(AlertType type, const Value& data) {
  if (type == AlertType::result) {
    m_waiting.clear();
    return open({type, data});
  }
  if (!m_cover) return open({type, data});
  m_waiting.emplace_back(type, data);
}

void KXWolfRoomModeKillAlertPresenter::open(const Alert& alert) {
  // The names refer to m_shown, not to the argument: they change as soon as another card is
  // opened.
  const auto& [type, data] = m_shown = alert;
  HostView& cover = openCover();
  switch (type) {
    case AlertType::robrole:
      // Takes away the closing handler that openCover has set; the offer brings its own way to
      // close.
      cover.background(black(0.8)).onLeave(nullptr).swallow();
      m_offer =
          std::make_unique<KXWolfRoomModeKillRobRoleView>(m_services.room, cover, m_game, data, [this] { close(); });
      return;
    case AlertType::result: return addResult(cover, m_services.room, m_game, data);
    case AlertType::role: addRoleCard(cover, roleType(data)); break;
    case AlertType::situate: addSituationCard(cover, Situation(data.whole())); break;
    case AlertType::identity: addIdCard(cover, m_services.room, m_game, data); break;
    case AlertType::destiny: addDestiny(cover, m_services.room, m_game, data); break;
  }
  closeLater(alert);
}

HostView& KXWolfRoomModeKillAlertPresenter::openCover() {
  // close may run inside the offer's own callback, so the offer is handed to the loop instead of
  // being destroyed on the spot.
  m_services.room.page().loop().retire(std::move(m_offer));
  m_cover = m_services.beforeGameContainerView->add<HostView>().background(black(0.4));
  coverPage(*m_cover);
  m_cover->onLeave([this] { close(); });
  m_services.room.page().animate(*m_cover).alpha(0.3, 1).seconds(0.2).start();
  return *m_cover;
}

// A card that comes back meanwhile goes with its first showing; of situations only the same one does.
void KXWolfRoomModeKillAlertPresenter::closeLater(const Alert& alert) {
  // The alert is captured by value, as m_shown may be another by then. If situation A is closed
  // after 1 second and B follows, A's timer at 3 leaves B alone, and B goes at 4. A second role
  // card in its place would go at 3.
  m_services.room.page().after(CardSeconds, m_life, [this, alert] {
    const bool isSame = alert.first != AlertType::situate || alert.second == m_shown.second;
    if (m_cover && m_shown.first == alert.first && isSame) close();
  });
}

void KXWolfRoomModeKillAlertPresenter::close() {
  m_services.room.page().loop().retire(std::move(m_offer));
  m_cover.reset();
  // Cards that were queued while the result was on show are dropped with it.
  if (m_shown.first == AlertType::result) m_waiting.clear();
  if (m_waiting.empty()) return;
  const Alert next = std::move(m_waiting.front());
  m_waiting.pop_front();
  open(next);
}

// Also an offer that waits behind another card: nobody could buy a role of it any more.
void KXWolfRoomModeKillAlertPresenter::closeRobRoleCard() {
  // The queue is cleaned first, or close would open the next offer waiting there.
  std::erase_if(m_waiting, [](const Alert& alert) { return alert.first == AlertType::robrole; });
  if (m_offer) close();
}

void useGameCard(RoomContext& room, const Operation& operation, const Value& fields, ServiceClient::Done ended) {
  constexpr int NoCoins = 501;
  constexpr const char* Failed = "网络异常";
  Host& host = room.host();
  // Bound to the host's life, while the handler below is bound to the room's: an answer that comes
  // after he has left the room still reaches the coins.
  const auto paid = [coins = keepCoins(host), late = sayLate(host, room.life(), "", Failed)](const ApiReply& reply) {
    coins(reply);
    late(reply);
  };
  room.api().call(operation, fields, host.life(), paid, room.life(),
                  [&room, ended = std::move(ended)](const ApiReply& reply) {
                    // Told of success and failure alike, before any message about the failure.
                    if (ended) ended(reply);
                    if (reply.ok) return;
                    if (reply.code == NoCoins) return offerRecharge(room);
                    room.toast(reply.message.empty() ? Failed : reply.message, 2);
                  });
}

}  // namespace kx::room
