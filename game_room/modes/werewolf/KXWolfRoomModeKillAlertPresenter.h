#pragma once
#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <utility>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx {
struct ApiReply;
struct Operation;
}  // namespace kx

namespace kx::room {

class KXWolfRoomModeKillRobRoleView;
class RoomContext;
struct KXWolfRoomModeKillDataPool;
struct ModeServices;

enum class AlertType : std::uint8_t { role = 1, situate, identity, result, destiny, robrole };
enum class Situation : std::uint8_t { VotingStarts = 1, NobodyDied, CampaignStarts, BearRoared, BearWasSilent };
enum class Destiny : std::uint8_t { VotedOut = 1, Dead };
inline constexpr int SheriffCard = 3;  // an identity, beside the two camps

// The cards that lie over the board at the great moments of a game. One shows at a time, the others wait; the result
// pushes them all aside.
class KXWolfRoomModeKillAlertPresenter {
 public:
  KXWolfRoomModeKillAlertPresenter(const ModeServices& services, const KXWolfRoomModeKillDataPool& game);
  ~KXWolfRoomModeKillAlertPresenter();

  // The data: a role, a situation, or a record with "seatId" and "group" or "type"; else the server's message.
  void show(AlertType type, const Value& data);
  void closeRobRoleCard();

 private:
  using Alert = std::pair<AlertType, Value>;
  void open(const Alert& alert);
  HostView& openCover();
  void closeLater(const Alert& alert);
  void close();  // and opens the next

  const ModeServices& m_services;
  const KXWolfRoomModeKillDataPool& m_game;
  std::deque<Alert> m_waiting;
  Alert m_shown;
  Owned<HostView> m_cover;
  std::unique_ptr<KXWolfRoomModeKillRobRoleView> m_offer;
  Lifetime m_life;
};

// Uses a card of the game, which may cost coins. Why it was refused is told also when what offered it has gone.
void useGameCard(RoomContext& room, const Operation& operation, const Value& fields,
                 std::function<void(const ApiReply& reply)> ended = {});

}  // namespace kx::room
