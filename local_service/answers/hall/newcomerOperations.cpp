/*
 * Answers the newcomer's requests from three marks in the "newcomer" part of what is kept for the
 * person: the capsule shown last, whether a package was sold, and whether the reward was taken.
 * The bag and both capsules go through sell and share one mark, so whoever has bought one of them
 * can buy none of the others.
 */
#include <string>
#include <string_view>

#include "local_service/answers/hall/bag.h"
#include "local_service/answers/hall/looks.h"
#include "local_service/answers/operations.h"
#include "local_service/room/Room.h"

// What newcomers get cheaply or for nothing, each of it once.
namespace kx::service {
namespace {

// The part shares its content with what is kept, so a set on it is found again by the next call.
Record newcomer(const Request& request) {
  Record kept = request.kept;
  return kept.part("newcomer");
}

Answer showBag(const Request& request) { return {request.data().set("balance", coinsOf(request))}; }

// The machine gives its two capsules in turn.
Answer twist(const Request& request) {
  // With nothing kept yet this is 1, then 2, then 1 again.
  const int capsule = newcomer(request)["capsule"].num() == 1 ? 2 : 1;
  newcomer(request).set("capsule", capsule);
  // The row is copied, so that the balance of one person is not written into it.
  return {request.row["capsules"][capsule - 1].copy().set("balance", coinsOf(request))};
}

struct Package {
  double price;
  std::string_view gift;
  int count, daysOfFrame, daysOfCar;  // 0: there is none in it
};

// The person wears the looks at once, and the dock of the room gives the gift in place of a rose.
Answer sell(const Request& request, const Package& package) {
  constexpr int AlreadySold = 409;
  constexpr double Day = 86'400;
  // The mark is checked before any coins are taken, and set only once they are paid, so a refusal
  // leaves everything as it was.
  if (newcomer(request)["bag"].num() == 1) return refused(AlreadySold, "你已经购买过了");
  if (!pay(request, package.price)) return refused(TooFewCoins, "余额不足");
  newcomer(request).set("bag", 1);
  putIntoBag(request.kept, Value::map({{package.gift, package.count}}));
  putOnDock(request, package.gift);
  const Value frame = Value::map({{"type", int(Worn::Frame)}, {"show_type", 1}, {"show_pic", "head_frame"}});
  const Value car = Value::map(
      {{"type", int(Worn::Car)}, {"small_source_pic", "sports_car"}, {"big_source", "asset:media/star_car.mp4"}});
  if (package.daysOfFrame > 0) wearFor(request, frame, package.daysOfFrame * Day);
  if (package.daysOfCar > 0) wearFor(request, car, package.daysOfCar * Day);
  return {Value::map({{"balance", coinsOf(request)}})};
}
Answer buyBag(const Request& request) { return sell(request, {12, "306", 2, 3, 7}); }
Answer buyCapsule(const Request& request) {
  // Any package_type but 2, or none, means the capsule for one coin.
  return sell(request, request.num("package_type") == 2 ? Package{3, "306", 1, 3, 0} : Package{1, "304", 1, 0, 3});
}

Answer takeReward(const Request& request) {
  // A second request gets the same answer but puts nothing more into the bag.
  if (newcomer(request)["task"].num() != 1) putIntoBag(request.kept, Value::map({{"1", 5}, {"301", 1}}));
  newcomer(request).set("task", 1);
  return {request.data()};
}

constexpr Operation NewcomerOperations[] = {
    {"v2/wolf/mall/draw", takeReward, Operation::Anywhere},
    {"v2/wolf/novice/buy", buyBag, Operation::Anywhere},
    {"v2/wolf/novice/home", showBag, Operation::Anywhere},
    {"v2/wolf/novice/packingBuy", buyCapsule, Operation::Anywhere},
    {"v2/wolf/novice/twist", twist, Operation::Anywhere},
};

}  // namespace

std::span<const Operation> newcomerOperations() { return NewcomerOperations; }

}  // namespace kx::service
