/*
 * Turns a board and a period into a server request, and decides what a tap on an entry does and
 * how its value reads. Rooms and users go to different operations with different fields, and
 * Board::isOfRooms() makes that choice throughout.
 */
#include "game_hall/pages/boards/Board.h"

#include <utility>

#include "game_hall/core/HallContext.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/core/api/RankRows.h"

namespace kx::hall {

void askBoard(const HallContext& hall, const Board& board, Period period, std::int64_t start, int limit,
              const LifeSign& owner, std::function<void(const ApiReply& reply)> done) {
  // The period goes out as its number, 1 for the current one and 2 for the past. The second whole
  // page of a board has start 20 and limit 20.
  Record fields = Value::map({{"type", board.type}, {"flag", int(period)}, {"start", start}, {"limit", limit}});
  if (!board.isOfRooms()) {
    fields.set("scene", 1);
    if (limit == BoardPage) fields.set("flag", fields["flag"].text());  // as the server knows it from whole pages
  }
  // Holds the hall and the board by reference, so both must live until the answer. A message is
  // shown even with a successful reply, and `done` runs after it either way.
  const auto answered = [&hall, &board, period, done = std::move(done)](const ApiReply& reply) {
    const bool isOfApp = board.isOfRooms() && period == Period::Past;
    if (!reply.message.empty()) isOfApp ? hall.page().toast(reply.message, 2) : hall.toast(reply.message, 2);
    done(reply);
  };
  hall.api().call(board.isOfRooms() ? op::requestRankRoom : op::requestRankPerson, fields, owner, answered);
}

void meet(const HallContext& hall, const Board& board, const Value& entry) {
  if (entry.empty()) return;
  const std::string target = entry["gotoStr"].text();
  // A room is entered by its "status", a user is followed by "online"; either also needs a target
  // to go to. A user without one gets his card instead, a room only a toast.
  if (entry[board.isOfRooms() ? "status" : "online"].num() == 1 && !target.empty()) return hall.open(target);
  if (board.isOfRooms()) return hall.page().toast("该房间暂未激活", 2);
  showCard(hall, entry);
}

void showCard(const HallContext& hall, const Value& user) {
  hall.showMinProfile(user["kanuid"].text(), HallContext::FromHall);
}

std::string valueInRow(const Board& board, Period period, const Value& entry) {
  const std::string value = entry["value"].text("0");
  if (board.kind == Board::Wealth) return value + "人气豪气值";
  return (period == Period::Past ? "昨日人气魅力值：" : "今日人气魅力值：") + value;
}

}  // namespace kx::hall
