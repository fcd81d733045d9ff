#include "local_service/Room.h"
#include "local_service/operations/Operation.h"

// What costs coins.
namespace kx::service {
namespace {

constexpr int UsualPrice = 10;
constexpr int TooFewCoins = 508;

// The gift that a room names for it leads to the front of the queue.
Answer sendGift(const Request& request) {
  const Value queueGift = request.room().rules()["queue_gift"];
  const bool jumpsQueue = sameId(queueGift["candidateGiftId"], request.fields["gift_id"]);
  const double price = jumpsQueue ? queueGift["candidateGiftPrice"].num(UsualPrice) : UsualPrice;
  const double left = request.person["balance"].num() - price * request.fields["num"].num(1);
  if (left < 0) return refused(TooFewCoins, "余额不足");
  Value person = request.person;
  person.set("balance", left);
  if (jumpsQueue) {
    request.room().cancel(request.me());
    request.room().apply(request.me(), 0, MicQueue::Priority);
  }
  return {Value::map({{"balance", left}})};
}

constexpr Operation Operations[] = {
    {"v1/vgift/service/sendGift", sendGift},
};

}  // namespace

std::span<const Operation> giftOperations() { return Operations; }

}  // namespace kx::service
