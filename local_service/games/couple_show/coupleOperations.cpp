#include "local_service/Operation.h"
#include "local_service/games/couple_show/coupleShow.h"
#include "local_service/room/Room.h"
#include "local_service/room/presents.h"

namespace kx::service::couple_show {
namespace {

Answer nextStage(const Request& request) {
  const int stage = int(request.room().info()["stage"].whole());
  if (request.num("noticeid") != stage + 1) return refused(409, "当前阶段已变更");
  couple_show::goOn(request.room());
  return {};
}

Answer chooseGuest(const Request& request) {
  if (!request.room().seats().find(request.me())) return refused(403, "您不是游戏嘉宾");
  couple_show::choose(request.room(), request.me(), request.text("like_kanuid"));
  return {};
}

Answer likes(const Request& request) {
  return {Value::map({{"user", request.room().seats().find(request.whom())},
                      {"lists", supportersOf(request.room(), request.whom(), "like_value")},
                      {"remain", 0},
                      {"index", 0}})};
}

constexpr Operation Operations[] = {
    {"v2/wolf/couple/likeList", likes},
    {"v2/wolf/couple/notice", nextStage, Operation::Managers},
    {"v2/wolf/couple/select", chooseGuest},
};

}  // namespace

std::span<const Operation> operations() { return Operations; }

}  // namespace kx::service::couple_show
