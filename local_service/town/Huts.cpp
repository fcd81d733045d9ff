#include "local_service/town/Huts.h"

#include <utility>

#include "local_service/room/Room.h"
#include "local_service/room/loveHut.h"

namespace kx::service {
namespace {

enum Event : int { HutsChanged = 809, GoToHut = 812 };

bool isOneOf(const Value& couple, std::string_view user) {
  return sameId(couple["guest"]["kanuid"], user) || sameId(couple["target"]["kanuid"], user);
}

}  // namespace

Huts::Huts(Links links, std::string person) : m_links(std::move(links)), m_person(std::move(person)) {}

void Huts::begin(Room& room) {
  if (const Value couple = m_couples[room.id()]) {
    love_hut::moveIn(room, couple["guest"], couple["target"]);
    room.info().set("since", couple["since"]);
  }
  if (!room.isHut()) room.info().set("cabin_top1", best(room));
}

void Huts::visited(Room& room) {
  constexpr double WayFromTheShow = 10;  // seconds
  const Value couple = m_couples[room.id()], both = Value::list({couple["guest"], couple["target"]});
  const bool isOwn = isOneOf(couple, m_person);             // she is awaited there, or waits herself
  if (!couple || isOwn || !love_hut::listed(room)) return;  // or they have said good night
  if (m_links.unixTime() - couple["since"].num() < WayFromTheShow) return;
  for (const Value& each : both.items()) room.enter(each);
  room.info().set("settled", 1);  // and says nothing any more that one says on coming
}

Value Huts::listed(const Room& show) {
  Record huts = Value::list();
  for (const auto& [id, beside] : m_links.all()) {
    if (beside != show.id() || m_couples[id].has("left")) continue;
    if (const Value hut = love_hut::listed(m_links.room(id))) huts.add(hut);
  }
  return huts;
}

Record Huts::best(const Room& show) {
  const Value huts = listed(show);
  Record best = Value::map({{"total", huts.size()}, {"hidden", huts.empty()}});
  for (const std::string_view who : {"dating_guest", "dating_object"}) best.set(who, huts[0][who]);
  return best;
}

// One where nobody lives, of its own or of another show, else the one that has been lived in longest. The person is
// disturbed by nobody.
std::string Huts::freeFor(const Room& show) {
  std::string best;
  double earliest = 0;
  for (const auto& [id, beside] : m_links.all()) {
    const Room& hut = m_links.room(id);
    const bool isFree = !love_hut::listed(hut) || m_couples[id].has("left"), isOwn = beside == show.id();
    const double since = !isFree ? hut.info()["since"].num() : isOwn ? 0 : 1;
    if ((!isOwn && !isFree) || hut.find(m_person) || (!best.empty() && since >= earliest)) continue;
    best = id;
    earliest = since;
  }
  return best;
}

// Behind a lock only friends come to play, and all of them would live in huts some day. The person is disturbed by
// nobody, and whoever waits for her stays.
void Huts::letFriendsGo(Room& show) {
  if (show.rules()["password"].text().empty()) return;
  for (const auto& [id, beside] : m_links.all()) {
    const Value couple = m_couples[id];
    if (!couple || beside != show.id() || isOneOf(couple, m_person) || m_links.room(id).find(m_person)) continue;
    m_couples.remove(id);
    m_links.renew(id, show);
  }
}

std::string Huts::moveIn(Room& show, const Value& guest, const Value& target) {
  letFriendsGo(show);
  const std::string hut = freeFor(show);
  if (hut.empty()) {  // they go somewhere else
    const bool isWithPerson = sameId(guest["kanuid"], m_person) || sameId(target["kanuid"], m_person);
    for (const Value& each : {guest, target}) {
      if (!isWithPerson) show.leave(each["kanuid"].text());
    }
    return hut;
  }
  // The person is as silent there as in the show. Others open their microphones by themselves.
  const auto mover = [this](const Value& each) -> Value {
    return sameId(each["kanuid"], m_person) ? each : each.copy().remove("mic_status");
  };
  m_couples.set(hut, Value::map({{"guest", mover(guest)}, {"target", mover(target)}, {"since", m_links.unixTime()}}));
  m_links.renew(hut, show);
  show.info().set("cabin_top1", best(show));
  show.push(best(show).set("eventid", HutsChanged));
  for (const Value& each : {guest, target}) {
    if (const std::string user = each["kanuid"].text(); user != m_person) {
      show.leave(user);
    } else {
      show.push(Value::map({{"eventid", GoToHut}, {"goto", love_hut::listed(m_links.room(hut))["goto"]}}));
    }
  }
  return hut;
}

void Huts::left(const std::string& hut) {
  if (Record couple = m_couples.part(hut)) couple.set("left", 1);
}

void Huts::close(Room& show) {
  for (const auto& [id, beside] : m_links.all()) {
    if (beside != show.id()) continue;
    m_couples.remove(id);
    m_links.renew(id, show);
  }
  show.info().set("cabin_top1", best(show));
}

bool Huts::isLivedInBy(std::string_view user) const {
  for (const auto& [hut, couple] : m_couples.entries()) {
    if (isOneOf(couple, user) && !couple.has("left")) return true;
  }
  return false;
}

}  // namespace kx::service
