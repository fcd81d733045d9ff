/*
 * Keeps the bonds between people in four lists (couples, cubs, deals, and the person's friends and
 * sect) and answers questions across them. The writing methods, unite, sell, adopt, befriend and
 * teach, touch one list each, while ofPerson and lovesOf gather from several at each call, so
 * nothing has to be kept in step. Deals run out by the clock when they are read, through dealsNow,
 * and are not deleted for it. Nearly all lookups go through partnerIn, which doesn't care which of
 * the two is named first.
 */
#include "local_service/room/Bonds.h"

#include <algorithm>
#include <cstdlib>
#include <utility>
#include <vector>

#include "local_service/room/Room.h"

namespace kx::service {
namespace {

// Gives the one of the two who isn't `user`, or an absent value if he is neither, so the result
// serves as a yes or no as well.
Value partnerIn(const Value& one, const Value& other, std::string_view user) {
  return sameId(one, user) ? other : sameId(other, user) ? one : Value();
}

}  // namespace

Bonds::Bonds(const Value& data, const Value& people, std::string person, std::function<double()> unixTime)
    : m_people(people),
      m_person(std::move(person)),
      m_unixTime(std::move(unixTime)),
      m_couples(data["couples"].copy()),
      m_cubs(data["cubs"].copy()),
      m_deals(data["deals"].copy()),
      m_sect(data["sect"].copy()) {
  constexpr double Minute = 60;
  // Names and faces are written into the deal once, here. A side whose mask state is 1 gets the
  // mask's face instead of its own.
  for (Record& deal : m_deals.parts()) {
    for (const std::string side : {"_from", "_to"}) {
      const Value user = m_people[deal["kanuid" + side].text()];
      const Value face = deal["maskState" + side].num() == 1 ? maskFace() : user;
      deal.set("name" + side, face["name"]).set("avatar" + side, face["avatar"]);
    }
    // Minutes before the start become a fixed moment: an "ago" of 30 gives the present time less
    // 1800 seconds.
    deal.set("time", std::int64_t(m_unixTime() - deal["ago"].num() * Minute)).remove("ago");
  }
}

Value Bonds::shown(const Value& couple) const {
  Record pair = couple.copy();
  for (const char* const side : {"left", "right"}) {
    const Value person = m_people[couple[side].text()];
    pair.set(side, Value::map({{"kanuid", person["kanuid"]}, {"name", person["name"]}, {"avatar", person["avatar"]}}));
  }
  // A couple with a "text" of its own keeps it. Otherwise 12 days give "携手走过第12天", and no days
  // "今天牵手".
  const std::string days = couple["days"].text();
  if (!couple.has("text")) pair.set("text", days.empty() ? "今天牵手" : "携手走过第" + days + "天");
  return pair;
}

// Those who had one of them before have lost him, but for the person, whom nobody forgets. Boards keep what was.
Value Bonds::unite(std::string_view one, std::string_view other, std::int64_t hearts, const Value& where) {
  // Ended couples are marked and not removed, so couples() goes on listing them while lovesOf
  // passes them over. If these two were a couple already, their own entry may be marked here too;
  // the remove("isOver") below takes that back, so it has to come after this loop.
  for (Record& last : m_couples.parts()) {
    const bool hasOne = partnerIn(last["left"], last["right"], one) || partnerIn(last["left"], last["right"], other);
    if (hasOne && !partnerIn(last["left"], last["right"], m_person)) last.set("isOver", 1);
  }
  const std::vector<Record> couples = m_couples.parts();
  const auto known = std::ranges::find_if(
      couples, [&](const Value& each) { return sameId(partnerIn(each["left"], each["right"], one), other); });
  Record couple = known != couples.end() ? *known : Value::map({{"left", one}, {"right", other}});
  if (known == couples.end()) m_couples.add(couple);
  couple.remove("isOver").merge(where);
  // Neither count ever falls: with 80 in "value" and 50 in "today", a round of 60 leaves 80 and
  // makes the other 60.
  for (const char* const most : {"value", "today"}) couple.set(most, std::max(couple[most].whole(), hearts));
  return shown(couple);
}

Value Bonds::couples() const {
  Record all = Value::list();
  for (const Value& couple : m_couples.items()) all.add(shown(couple));
  return all;
}

void Bonds::adopt(std::string_view one, std::string_view other) {
  // Backwards, since removeAt moves up whatever lies behind. Both of the new parents lose the cubs
  // they had with others.
  for (int at = m_cubs.size(); at-- > 0;) {
    const Value cub = m_cubs[at];
    if (partnerIn(cub["one"], cub["other"], one) || partnerIn(cub["one"], cub["other"], other)) m_cubs.removeAt(at);
  }
  m_cubs.add(Value::map({{"one", one}, {"other", other}, {"level", 1}, {"name", "狼宝"}}));
}

Value Bonds::cubOf(std::string_view user) const {
  const auto parent = [this](const Value& id) {
    return Value::map({{"kanuid", id}, {"avatar", m_people[id.text()]["avatar"]}, {"hide", 0}});
  };
  for (const Value& cub : m_cubs.items()) {
    const Value partner = partnerIn(cub["one"], cub["other"], user);
    if (!partner) continue;
    const Value baby = Value::map({{"level", cub["level"]},
                                   {"name", cub["name"]},
                                   {"svgaResource", "wolf_cub.svga"},
                                   {"personalCardSvgaResource", "card_pair.svga"}});
    return parent(user).set("relationState", 1).set("cpProperty", parent(partner)).set("babyProperty", baby);
  }
  return {};
}

// ---- Auctions

// Of older ones the cheapest is forgotten, which stands on no board, but none of the person's.
void Bonds::sell(const Value& deal) {
  constexpr int Latest = 60, Most = 120;
  m_deals.insert(0, deal.copy().set("time", std::int64_t(m_unixTime())));
  int cheapest = -1;
  // The newest 60 are never looked at. With 121 deals the places 60 to 120 are searched, and "<="
  // lets the oldest of equally cheap ones go. If all of those are the person's, none goes and the
  // list grows beyond 120.
  for (int at = Latest; m_deals.size() > Most && at < m_deals.size(); ++at) {
    const Value old = m_deals[at];
    if (sameId(old["kanuid_from"], m_person) || sameId(old["kanuid_to"], m_person)) continue;
    if (cheapest < 0 || old["price"].whole() <= m_deals[cheapest]["price"].whole()) cheapest = at;
  }
  if (cheapest >= 0) m_deals.removeAt(cheapest);
}

Value Bonds::dealsIn(std::string_view room) const {
  Record all = Value::list();
  for (const Value& deal : m_deals.items()) {
    if (sameId(deal["room"], room)) all.add(deal);
  }
  return all;
}

Value Bonds::deals() const {
  Record all = Value::list();
  for (const Value& deal : m_deals.items()) {
    // One masked side is enough to hide a deal here; dealsIn still shows it to its own room. As
    // dealsNow builds on this list, masked deals bind nobody in ofPerson and lovesOf either.
    if (deal["maskState_from"].num() != 1 && deal["maskState_to"].num() != 1) all.add(deal);
  }
  return all;
}

Value Bonds::dealsNow() const {
  constexpr double Day = 86'400;
  Record all = Value::list();
  for (const Value& deal : deals().items()) {
    // A duration of 7 holds for 604800 seconds from the sale. A text that doesn't begin with a
    // number counts as 0 days, which is over at once.
    if (deal["time"].num() + std::atoi(deal["duration"].text().c_str()) * Day > m_unixTime()) all.add(deal);
  }
  return all;
}

// ---- The person

void Bonds::befriend(std::string_view user, std::int64_t friendship) { m_friends.set(user, friendship); }

void Bonds::teach(std::string_view user, bool isMaster) { m_sect.set(user, isMaster ? "师父" : "徒弟"); }

Value Bonds::ofPerson() const {
  static constexpr std::string_view Friendships[] = {Heart, "闺蜜", "兄弟"};
  Record auction = Value::list(), dating = Value::list(), marry = Value::list(), sect = Value::map();
  const auto add = [](Record list, const Value& user, const Value& relation) {
    if (user) list.add(Value::map({{"remoteid", user}, {"relation", relation}, {"type", 1}}));
  };
  for (const Value& deal : dealsNow().items())
    add(auction, partnerIn(deal["kanuid_from"], deal["kanuid_to"], m_person), deal["relation"]);
  for (const Value& cub : m_cubs.items()) add(dating, partnerIn(cub["one"], cub["other"], m_person), "CP");
  for (const auto& [user, friendship] : m_friends.entries()) {
    const std::int64_t kind = friendship.whole();
    // Lover is 1 and stands at index 0, Brother is 3 and stands at index 2. The range check keeps
    // plain friends, at 0, out of the table.
    if (kind >= Lover && kind <= Brother) add(dating, user, Friendships[kind - Lover]);
  }
  for (const auto& [user, relation] : m_sect.entries()) {
    add(dating, user, relation);
    sect.set(user, 1);
  }
  for (const Value& couple : m_couples.items())  // a round together makes nobody a lover
    add(marry, partnerIn(couple["left"], couple["right"], m_person), "配对");
  return Value::map({{"auction", auction}, {"dating", dating}, {"marry", marry}, {"sect", sect}});
}

Value Bonds::lovesOf(std::string_view user) const {
  Record loves = Value::map();
  const auto look = [&](const Value& one, const Value& other) {
    if (const Value partner = partnerIn(one, other, user)) loves.set(partner.text(), 1);
  };
  for (const Value& couple : m_couples.items()) {
    if (!couple.has("isOver")) look(couple["left"], couple["right"]);
  }
  for (const Value& cub : m_cubs.items()) look(cub["one"], cub["other"]);
  for (const Value& deal : dealsNow().items()) {
    if (deal["relation"].text() == Heart) look(deal["kanuid_from"], deal["kanuid_to"]);
  }
  // These friendships are all the person's, so she is one side of each pair. That way look answers
  // for her and for her friend alike.
  for (const auto& [id, friendship] : m_friends.entries()) {
    if (friendship.whole() == Lover) look(m_person, id);
  }
  return loves;
}

// Somebody whose one love is the person belongs to nobody else; with a second love besides her he
// does.
bool Bonds::belongsToAnother(std::string_view user) const { return !lovesOf(user).copy().remove(m_person).empty(); }

}  // namespace kx::service
