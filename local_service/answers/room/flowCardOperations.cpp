/*
 * Lists a person's cards and puts them to work in a room. Using one lowers its number, marks it
 * with the room's id, shows it to the room and sets a timer for its end. A card can also end early
 * through endFlowCard. Both ways lead to the same function, which frees the card and tells the
 * room.
 */
#include "local_service/answers/operations.h"
#include "local_service/room/Room.h"
#include "local_service/room/SeatedGame.h"
#include "local_service/town/Rooms.h"

// Cards that bring visitors into a room for a while. The person keeps them; the room says which one works there.
namespace kx::service {
namespace {

constexpr int StateChanged = 568;
constexpr std::string_view OfCard = "流量卡";  // phones add it to the name themselves

std::vector<Record> cardsOf(const Request& request) {
  constexpr std::int64_t Valid = 7 * 86'400;
  Record kept = request.kept;
  std::vector<Record> cards = kept.part("flow_cards").part("list").parts();
  // A card without an expiry gets one a week ahead, in milliseconds: at second 1,000 it is (1,000
  // + 604,800) * 1000 = 605,800,000.
  for (Record& card : cards) {
    if (!card.has("expire")) card.set("expire", (std::int64_t(request.rooms.unixTime()) + Valid) * 1000);
  }
  return cards;
}

void showFlowCard(Room& room, const Value& card) {
  room.answer("v2/wolf/room/extra").set("flow_card", card);
  room.push(card.copy().set("eventid", StateChanged));
}

void end(Room& room, const std::vector<Record>& cards) {
  // With no card at work this does nothing, so a second end changes nothing.
  if (!room.flowCard()) return;
  for (Record card : cards) {
    if (sameId(card["roomid"], room.id())) card.remove("roomid");
  }
  showFlowCard(room, Value::map({{"state", 0}}));
}

Answer list(const Request& request) {
  Record cards = Value::list();
  for (const Record& each : cardsOf(request)) {
    Record card = each.copy();
    cards.add(card);
    // The copy is already in the list and gets its two fields there; the kept card stays without
    // them.
    Room* const room = request.rooms.find(card["roomid"].text());
    if (!room) continue;
    const Value working = room->flowCard();
    card.set("count_down", working["ends"].whole() - std::int64_t(request.rooms.unixTime()))
        .set("enter_num", working["enter_num"]);
  }
  return {Value::map({{"list", cards}})};
}

Answer use(const Request& request) {
  Room& room = request.room();
  if (seatedGame(room)) return refused(410, "狼人杀模版不能使用流量卡");
  if (room.rules().has("password")) return refused(409, "房间已设置密码，不能使用流量卡");
  if (room.flowCard()) return refused(514, "当前房间正在使用流量卡，不能重复使用");
  const std::vector<Record> cards = cardsOf(request);
  for (Record card : cards) {
    if (!sameId(card["id"], request.fields["card_id"]) || card["num"].whole() <= 0 || card.has("roomid")) continue;
    card.set("num", card["num"].whole() - 1).set("roomid", room.id());
    const std::int64_t seconds = card["interval"].whole() * 60;
    // A name without the suffix stays whole, since find then gives npos.
    const std::string name = card["name"].text();
    const Record working = Value::map({{"state", 1},
                                       {"id", card["id"]},
                                       {"name", name.substr(0, name.find(OfCard))},
                                       {"ends", std::int64_t(request.rooms.unixTime()) + seconds},
                                       {"enter_num", 0}});
    showFlowCard(room, working);
    // The card may have ended early and another begun before this runs. The old timer then finds a
    // different end time and leaves the new card alone.
    request.rooms.later(room, double(seconds), [cards, ends = working["ends"]](Room& there) {
      if (there.flowCard()["ends"] == ends) end(there, cards);
    });
    return {};
  }
  return refused(404, "流量卡剩余数量不足");
}

constexpr Operation FlowCardOperations[] = {
    {"v2/wolf/card/list", list},
    {"v2/wolf/card/use", use},
};

}  // namespace

void endFlowCard(const Request& request) { end(request.room(), cardsOf(request)); }

std::span<const Operation> flowCardOperations() { return FlowCardOperations; }

}  // namespace kx::service
