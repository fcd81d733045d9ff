/*
 * Lends the huts beside a show to its couples for a while and brings them back. moveIn() picks a
 * hut, writes the couple with its end time into m_couples, and sends each of the two on, with a
 * timer in welcomeBack() for whoever isn't the person with the phone. begin() picks both up again
 * from m_couples when a room is made anew. The end times there decide what is listed, what is free
 * and how long somebody stays away.
 */
#include "local_service/room/Huts.h"

#include <utility>

#include "local_service/games/love_hut/loveHut.h"
#include "local_service/room/Room.h"
#include "platform/time/Loop.h"

namespace kx::service {
namespace {

enum Event : int { HutsChanged = 809, GoToHut = 812 };

}  // namespace

Huts::Huts(Loop& loop, Links links, const Value& people, std::string person)
    : m_loop(loop), m_links(std::move(links)), m_people(people), m_person(std::move(person)) {}

void Huts::begin(Room& room) {
  if (const Value couple = m_couples[room.id()]) {
    love_hut::moveIn(room, couple["guest"], couple["target"]);
    room.info().set("since", couple["since"]);
  }
  // The timers are set again with the seconds that are left: who moved in 30 seconds ago for 90
  // comes back in 60.
  for (const auto& [user, seconds] : couplesOf(room.id()).entries())
    welcomeBack(room, std::string(user), seconds.num());
  if (Record info = room.info(); info["dating_cabin_switch"].flag()) info.set("cabin_top1", best(room));
}

Value Huts::listed(const Room& show) {
  Record huts = Value::list();
  for (const std::string& id : m_links.beside(show.id())) {
    // isOver() is false for a hut without a record here, so a couple that only the hut's own room
    // knows is listed too.
    if (isOver(m_couples[id])) continue;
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

// One where nobody lives, else the one that has been lived in longest. The person is disturbed by nobody.
std::string Huts::freeFor(const Room& show) {
  // A free hut counts as lived in since 0, so the first free one wins and no later one replaces
  // it. Of two taken since 500 and 300 the one since 300 is given. "" comes out if there is no
  // hut, or the person is in the only one.
  std::string best;
  double earliest = 0;
  for (const std::string& id : m_links.beside(show.id())) {
    const Room& hut = m_links.room(id);
    const bool isFree = !love_hut::listed(hut) || isOver(m_couples[id]);
    const double since = isFree ? 0 : hut.info()["since"].num();
    if (hut.find(m_person) || (!best.empty() && since >= earliest)) continue;
    best = id;
    earliest = since;
  }
  return best;
}

void Huts::moveIn(Room& show, const Value& guest, const Value& target) {
  constexpr double Stay = 90;
  const std::string hut = freeFor(show);
  if (hut.empty()) return;
  const double now = m_links.unixTime();
  m_couples.set(hut, Value::map({{"guest", guest}, {"target", target}, {"since", now}, {"until", now + Stay}}));
  // The record has to be there first: begin() reads it when the hut is made anew, and the push
  // below lists the new couple.
  m_links.renew(hut);
  show.push(best(show).set("eventid", HutsChanged));
  for (const Value& each : {guest, target}) {
    const std::string user = each["kanuid"].text();
    if (user == m_person) {
      show.push(Value::map({{"eventid", GoToHut}, {"goto", love_hut::listed(m_links.room(hut))["goto"]}}));
    } else {
      show.leave(user);
      welcomeBack(show, user, Stay);
    }
  }
}

void Huts::left(const std::string& hut) {
  // One who leaves ends it for both: isOver() also holds when the end is this very moment.
  if (Record couple = m_couples.part(hut)) couple.set("until", m_links.unixTime());
}

// The person with the phone goes where he likes.
Value Huts::couplesOf(std::string_view show) const {
  Record away = Value::map();
  for (const std::string& hut : m_links.beside(show)) {
    const Value couple = m_couples[hut];
    const double left = couple["until"].num() - m_links.unixTime();
    if (left <= 0) continue;
    for (const std::string_view who : {"guest", "target"}) away.set(couple[who]["kanuid"].text(), left);
  }
  return away.remove(m_person);
}

// Nobody leaves a hut while the person is there.
bool Huts::staysWithPerson(const std::string& user, double seconds) {
  const Room* hut = m_links.visited();
  if (!hut || !m_couples.has(hut->id()) || !hut->find(user)) return false;
  // Moving the end forward keeps the hut from counting as over, and from being given away as free,
  // while they stay on.
  m_couples.part(hut->id()).set("until", m_links.unixTime() + seconds);
  return true;
}

void Huts::welcomeBack(Room& show, const std::string& user, double seconds) {
  // The timer keeps a reference to the show, so it hangs on evening(), which ends with the show.
  // If the person is still in the hut after the 90 seconds, it asks again at 100, 110 and so on.
  m_loop.after(seconds, m_links.evening(show.id()), [this, &show, user] {
    constexpr double More = 10;
    if (staysWithPerson(user, More)) return welcomeBack(show, user, More);
    show.push(best(show).set("eventid", HutsChanged));
    show.enter(m_people[user]);
    show.greet(m_people[user]);
  });
}

}  // namespace kx::service
