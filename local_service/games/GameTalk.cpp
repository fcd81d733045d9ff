/*
 * Answers a line of chat from rows of data. answer tries them in the order that talkIn gave them,
 * matches each by isAskedIn, and goes on to the next when a row has nothing to say. nameOf and
 * listed put people into words for such lines.
 */
#include "local_service/games/GameTalk.h"

#include <algorithm>

#include "local_service/feed/Meanings.h"
#include "local_service/feed/sentences.h"
#include "local_service/fill.h"

namespace kx::service {

Value GameTalk::answer(std::string_view line, bool asks, const Value& known, double now, std::string_view user) {
  const auto isKnown = [&known](const Value& part) {
    return !part.text().starts_with('$') || known.has(part.text().substr(1));
  };
  for (const Value& row : m_rows.items()) {
    if (!isAskedIn(line, row[asks ? "asked" : "told"].text())) continue;
    if (const Value tastes = row["tastes"]; !tastes.empty()) {
      if (user.empty() || mentions(line, "他 她 我妈 我爸 我最 我喜欢")) continue;  // for somebody else
      // The number of the user picks the taste, so nothing has to be remembered: of two tastes
      // user 4 gets the first and user 5 the second.
      return tastes[int(Value(user).whole() % tastes.size())];
    }
    Record lines = Value::list();
    for (const Value& each : row["says"].items()) {
      const auto parts = each.items();
      if (std::all_of(parts.begin(), parts.end(), isKnown)) lines.add(fill(Value::map({{"$text", each}}), known));
    }
    // Only remarks move the counter on; a question leaves it and m_said as they are.
    if (const Value next = asks ? lines[0] : m_said.next(lines, m_remarks++, now)) return next;
  }
  return {};
}

bool isAskedIn(std::string_view said, std::string_view words) {
  constexpr std::string_view AboutTheRoom =
      "这里平时 这里干嘛 这里干什么 这里能干 这里可以干 这里能做 这里是干 这里在干 这里都在干 这里是什么 这儿是干 "
      "这是干 这是什么地方 这是什么房间 "
      "节目是干 节目是什么 节目是做 节目干 房间是干 房间干嘛 房间在干 房间干什么 这个房间干";
  return mentions(said, words) || (mentions(words, "room") && mentions(said, AboutTheRoom));
}

Value talkIn(const Value& data, std::string_view list) {
  Record rows = Value::list();
  const std::string_view common = list == "hut_talk" ? "" : "common_talk";
  // The list's own rows come first, so they win over common ones that fit the same words.
  for (const std::string_view each : {list, common, std::string_view("taste_talk")}) {
    for (const Value& row : data[each].items()) rows.add(row);
  }
  return rows;
}

std::string nameOf(const Value& user, std::string_view by, std::string_view person) {
  const std::string id = user["kanuid"].text();
  // The speaker is checked first, so the person speaking of himself says 我, not 你.
  return id == by ? "我" : id == person ? "你" : user["name"].text();
}

std::string listed(const std::vector<std::string>& names) {
  std::string text;
  // With three names the second gets 、 and the last 和; with two there is only 和.
  for (std::size_t i = 0; i < names.size(); ++i) text += (i == 0 ? "" : i + 1 < names.size() ? "、" : "和") + names[i];
  return text;
}

}  // namespace kx::service
