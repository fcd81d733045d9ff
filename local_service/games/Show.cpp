/*
 * Gathers what can be told of a show: facts() adds rules, stage, host, pair and guest count to the
 * common facts, plus the seat for anybody but the host, and present() adds the guest in view.
 */
#include "local_service/games/Show.h"

#include "local_service/room/Room.h"

namespace kx::service {

Show::Show(const GamePlace& place)
    : Game(place, talkIn(place.data, "show_talk")), m_loop(place.loop), m_rules(place.rules) {}

Record Show::facts(std::string_view user) const {
  Record known = commonFacts(user).set("rules", m_rules["rules"]);
  // Stages count from 1 and the list from 0, so stage 2 reads entry 1.
  if (const Value stage = m_rules["stages"][int(m_room.info()["stage"].whole()) - 1]) known.set("stage", stage);
  if (const Value host = m_room.info()["host_info"]; host["kanuid"]) known.set("host", called(host, user));
  if (const Value pair = m_room.rules()["pair"]) {  // who leave one after the other
    const auto isHere = [this](const Value& each) { return bool(m_room.find(each["kanuid"].text())); };
    const bool stays = isHere(pair[0]);
    // Named when both are here or both have gone. While just one has left, neither fact is set.
    if (stays == isHere(pair[1])) known.set("pair", called(pair[0], user) + "和" + called(pair[1], user));
    if (stays && isHere(pair[1])) known.set("pairStays", "");
  }
  if (m_room.roundRuns()) known.set("runs", "");
  int guests = 0;
  const int flag = m_room.seats().gameFlag();
  // Counting stops at the first seat that does not exist, so seat numbers must run on from 1
  // without a gap.
  for (int seat = 1; m_room.seats().exists({flag, seat}); ++seat) guests += int(bool(m_room.seats().at({flag, seat})));
  known.set("guests", guests);
  return m_room.host() == m_person ? known : known.merge(seatFacts(m_person));
}

// Whom all look at. The person needs nobody to tell how old she is.
void Show::present(Record known, const Value& one, std::string_view user) const {
  const Value person = m_room.find(one["kanuid"].text());
  known.set("one", called(one, user));
  if (!sameId(one["kanuid"], m_person)) known.set("age", person["age"]).set("city", person["profile"]["city"]);
}

}  // namespace kx::service
