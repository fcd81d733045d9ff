#include "local_service/room/Bonds.h"

#include <algorithm>
#include <vector>

namespace kx::service {
namespace {

Value partnerIn(const Value& one, const Value& other, std::string_view user) {
  return sameId(one, user) ? other : sameId(other, user) ? one : Value();
}

}  // namespace

Bonds::Bonds(const Value& data, const Value& people)
    : m_people(people), m_couples(data["couples"].copy()), m_cubs(data["cubs"].copy()) {}

Value Bonds::shown(const Value& couple) const {
  Record pair = couple.copy();
  for (const char* const side : {"left", "right"}) {
    const Value person = m_people[couple[side].text()];
    pair.set(side, Value::map({{"kanuid", person["kanuid"]}, {"name", person["name"]}, {"avatar", person["avatar"]}}));
  }
  return pair;
}

Value Bonds::unite(std::string_view one, std::string_view other, std::int64_t hearts) {
  const std::vector<Record> couples = m_couples.parts();
  const auto known = std::ranges::find_if(
      couples, [&](const Value& each) { return sameId(partnerIn(each["left"], each["right"], one), other); });
  Record couple = known != couples.end() ? *known : Value::map({{"left", one}, {"right", other}, {"text", "刚刚牵手"}});
  if (known == couples.end()) m_couples.add(couple);
  for (const char* const most : {"value", "today"}) couple.set(most, std::max(couple[most].whole(), hearts));
  return shown(couple);
}

Value Bonds::couples() const {
  Record all = Value::list();
  for (const Value& couple : m_couples.items()) all.add(shown(couple));
  return all;
}

void Bonds::endDay() {
  for (Record& couple : m_couples.parts()) couple.remove("today");
}

void Bonds::adopt(std::string_view one, std::string_view other) {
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

Value Bonds::lovesOf(std::string_view user) const {
  Record loves = Value::map();
  const auto look = [&](const Value& one, const Value& other) {
    if (const Value partner = partnerIn(one, other, user)) loves.set(partner.text(), 1);
  };
  for (const Value& couple : m_couples.items()) look(couple["left"], couple["right"]);
  for (const Value& cub : m_cubs.items()) look(cub["one"], cub["other"]);
  return loves;
}

}  // namespace kx::service
