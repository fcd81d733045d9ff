#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "foundation/question/Sale.h"
#include "game_room/parts/queue/MicQueue.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::room {

class KXWolfRoomCpnMicSequenceView2;
class KXWolfRoomCpnSelectVIPGiftList;
class RoomContext;

struct MicQueueQuestions {
  std::function<bool(int kind)> getGameSeatFull;
  std::function<bool(const UserId& kanuid)> getSelfInGameSeat;  // may that user apply for a seat of the game
};

// Somebody came, went or put on a mask, the gift changed, or the viewer may do other things than before.
struct QueueChanged {
  static constexpr std::string_view name = "QueueChanged";
  const MicQueue &before, &after;
};

// The queue of the running mode, and all that can be done with it. Seats and lists change only when the server's pushes
// arrive, never by the answer to a request.
class KXWolfRoomCpnMicSequencePresenter {
 public:
  KXWolfRoomCpnMicSequencePresenter(RoomContext& room, MicQueueQuestions questions);
  ~KXWolfRoomCpnMicSequencePresenter();

  const MicQueue& queue() const { return m_queue; }

  void show();  // the sheet; before the queue is known it is asked for first
  void close();

  // ---- The viewer
  std::string self() const;
  bool isHost() const;
  bool isHaveManagerPower() const;
  bool isSingleRoleMode() const;
  void setFlagRole(INTERACT_ROLE role) { m_role = role; }
  int getFlagRole() const { return isSingleRoleMode() ? 0 : m_role; }

  // ---- His own place
  void micApply();
  void micCancel();
  void giftPressed();  // buys a place in the priority channel
  void networkUpperSeatNoticeSwitch(bool on);

  // ---- For managers
  void micInvite(const UserId& kanuid);
  void micClear(const UserId& kanuid = "");  // without an id everybody
  void micClearAll();
  void showChangeGiftView();

 private:
  void listen();
  void syncMaskedUserInfo(const struct SyncMaskedUserInfo& user);
  void loadGifts();
  void askAnew();
  void queryMicInfo();
  void openQueue();
  void getPriorityVgiftSkin();
  void sendGiftRequestWitBidding(const Value& gift, int role, const Sale::Ended& ended);
  void change(const std::function<void(MicQueue&)>& write);
  void tellGame(const MicQueue& before) const;
  void redrawSoon();

  RoomContext& m_room;
  const MicQueueQuestions m_questions;
  MicQueue m_queue, m_asked;  // as it is, and as it was when the server was asked, or answered, last
  Record m_gifts = Value::list();
  INTERACT_ROLE m_role = INTERACT_GUST;
  bool m_asksQueue = false;
  bool m_opens = false;  // the sheet was asked for before the server has said who waits
  double m_invitesAgain = 0;
  std::unique_ptr<KXWolfRoomCpnMicSequenceView2> m_sheet;
  Owned<KXWolfRoomCpnSelectVIPGiftList> m_giftPage;
  Owned<HostView> m_question;  // whether to give up the own place
  Owned<HostView> m_clearing;  // whether to send everybody away
  Sale m_front;                // a place there, for the gift that the host has set
  Lifetime m_asking;           // restarted by the room's whole record: an earlier answer no longer counts
  Lifetime m_life;
};

}  // namespace kx::room
