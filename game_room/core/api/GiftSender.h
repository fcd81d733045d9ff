#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>

#include "platform/time/Lifetime.h"
#include "platform/time/Loop.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx {
struct ApiReply;
}

namespace kx::room {

class RoomContext;

// Sends gifts. Equal gifts to one receiver that follow each other within three seconds count as one run; the gift
// service hears when a run has ended. Gifts of a small room belong to its parent room, and name the couple.
class GiftSender {
 public:
  explicit GiftSender(RoomContext& room);

  struct Gift {
    Value appId, receiver, giftId;
    int num = 1;
    bool isCombo = true;
    bool isEachMeant = false;      // false: until the answer comes, a second tap means the same gift
    std::optional<int> isPackage;  // from the user's bag
    Value params = Value::map();   // more for the gift service; over what the room says by itself
    std::string refused = {};      // the toast for a refusal without a message
    std::int64_t price = 0;        // of all gifts, if known: subtracted from the balance at once
  };
  // A refusal for lack of coins is never shown: the caller offers a recharge. `showsFailure` shows all other refusals.
  // A lost answer is always reported.
  void send(const Gift& gift, const LifeSign& owner, std::function<void(const ApiReply& reply)> done,
            bool showsFailure = false);
  // For what is sold once, after a lost answer: `sold` runs when the room shows the gift, or at once if it has.
  void whenShown(const Value& giftId, const Value& receiver, std::function<void()> sold);
  // Call it when the room is left: the last run ends without a request to the service, and nothing more is paid for.
  void stop();

  // Whether the user may be asked to buy coins. Several gifts can fail for the same lack: those that were sent before
  // he was asked don't ask him again.
  bool mayOfferRecharge();
  Ref<HostView> rechargeQuestion;
  void countCoins() const;  // asks how many are left

 private:
  struct Run {
    Value appId, receiver, giftId;
    bool operator==(const Run& other) const;
  };
  void goOn(const Run& run, const Value& params);
  void close(const Run& run, const Value& params) const;
  void tellLost();
  void shown(const Value& push);
  void coinsChanged() const;

  RoomContext& m_room;
  std::optional<Run> m_run;
  int m_sent = 0, m_askedAfter = 0;  // gifts
  std::optional<int> m_answered;     // the gift whose answer is being handled
  double m_lostToldUntil = 0;
  std::set<std::string> m_shown;  // the user's last gift of each kind to somebody
  std::map<std::string, std::function<void()>> m_unheard;
  bool m_isOver = false;
  HostTimer m_timer;
  Lifetime m_life;
};

}  // namespace kx::room
