#pragma once
#include <algorithm>
#include <iterator>
#include <string>
#include <string_view>
#include <vector>

#include "local_service/GameService.h"
#include "local_service/games/auction/auction.h"
#include "local_service/games/couple_show/coupleShow.h"
#include "local_service/games/matchmaking/matchmaking.h"
#include "local_service/room/Game.h"
#include "local_service/room/Room.h"
#include "local_service/room/SeatedGame.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/HttpForm.h"
#include "platform/simulated/TestHost.h"

namespace kx::service {

// What others do in a room while the user of a test's phone is there, at the moment that the test chooses.
class RoomLife {
 public:
  RoomLife(TestHost& phone, GameService& service, Room& room)
      : m_phone(phone), m_service(service), m_room(room), m_me(phone.host.user.id) {}

  std::string stranger() {
    const std::string id = std::to_string(++m_strangers);
    m_room.enter(Value::map({{"kanuid", id}, {"uid", m_strangers}, {"name", "路人"}, {"sex", "M"}}));
    return id;
  }
  void empty(SeatPlace place) {
    if (const Value there = m_room.seats().at(place)) m_room.stand(there["kanuid"].text());
  }
  void sitDown(SeatPlace place) {
    if (!m_room.seats().free(place)) empty({place.flag, 1});
    m_room.sit(m_me, place);
  }
  void changeTo(int flag) {  // the host's seat, or the guest of honour's
    m_room.stand(m_me);
    sitDown({flag, 1});
  }
  void loseSeatToAnother() {
    const auto place = m_room.seats().placeOf(m_me);
    if (place && m_room.stand(m_me)) m_room.sit(stranger(), *place);
  }

  void goOn() {
    enum Game : int { Couples = 14, Auction = 17 };
    switch (m_room.info()["model_type"].whole()) {
      case matchmaking::Voice:
      case matchmaking::Video: return matchmaking::goOn(m_room);
      case Couples: return couple_show::goOn(m_room);
      case Auction:
        if (m_room.info()["stage"].whole() > 0) return auction::end(m_room);
        auction::start(m_room, m_room.info()["seller_info"]["kanuid"].text(), "1", "1",
                       Value::map({{"id", "301"}, {"price", 10}}));
        return;
      default: break;
    }
    SeatedGame* const table = seatedGame(m_room);
    if (!table || table->isRunning()) return;
    const SeatPlace any{m_room.seats().gameFlag(), 0};
    while (m_room.seats().free(any)) m_room.sit(stranger(), any);
    for (const std::string& user : m_room.seats().users()) table->setReady(user, true);
    table->start();
  }
  void give() {
    const std::vector<std::string> seated = m_room.seats().users();
    if (seated.empty()) return;
    const Value giver = m_room.find(stranger()), gift = Value::map({{"id", "301"}, {"price", 10}});
    m_room.game->takes({.giver = giver, .receiver = seated.back(), .gift = gift});
    m_room.game->warmed(giver, seated.back(), 10);
  }

  static constexpr int Games[] = {1, 3, 11, 14, 15, 17, 18, 19, 101, 105, 106, 107};
  // The own user may do that for as long as it takes.
  void playAnotherGame(int draw) {
    const bool isManager = m_room.managedBy(m_me);
    Record managers = m_room.info().part("manager_lists", Value::list());
    if (!isManager) managers.add(m_me);
    const Value common = HttpForm::read(m_phone.http.last("v2/wolf/room/join").body);
    m_service.answer("v2/wolf/setting/updateModel", common.copy().set("model", Games[draw % int(std::size(Games))]));
    if (!isManager) managers.removeAt(managers.size() - 1);
  }

 private:
  TestHost& m_phone;
  GameService& m_service;
  Room& m_room;
  const std::string m_me;
  int m_strangers = 900;
};

}  // namespace kx::service
