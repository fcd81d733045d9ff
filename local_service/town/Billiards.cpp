/*
 * Keeps billiards scores, the person's past games and the close of the last season, and makes the
 * pages and cards that show them. A finished game goes through played(), which changes both
 * players' points and wins through scored() and puts the person's own games on record. Past games
 * from the data go another way: the constructor adds them to the record and their victories to the
 * day and week, but leaves the points alone.
 */
#include "local_service/town/Billiards.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "local_service/core/lists.h"
#include "local_service/room/gifts.h"
#include "platform/time/dateText.h"

namespace kx::service {
namespace {

constexpr int Gains[] = {25, -15, -30};  // of points, by outcome
enum Change : int { Up = 1, Down };

std::string gainText(int gain) { return (gain > 0 ? "+" : "") + std::to_string(gain); }

Record pageOf(const Value& rows, int index, int count) {
  const Value page = partOf(rows, index, count);
  // Where the next page starts, even if index lies outside the rows. Of 25 rows, index 20 with a
  // page of 5 gives 25, and nothing remains.
  const int end = std::clamp(index, 0, rows.size()) + page.size();
  return Value::map({{"list", page}, {"index", end}, {"remain", int(end < rows.size())}});
}

}  // namespace

// m_scores is set up with m_person, as the parameter has been moved from by then; so m_person must
// be declared before it. The scores are a clone, so games played here don't change `data`.
Billiards::Billiards(const Value& data, const Value& people, std::string person, std::function<double()> localTime)
    : m_person(std::move(person)),
      m_localTime(std::move(localTime)),
      m_people(people),
      m_levels(data["levels"]),
      m_scores(data["scores"].clone().set(m_person, data["own"].clone())) {
  int wins = 0;
  for (const Value& game : data["games"].items()) {
    const Outcome outcome{int(game["outcome"].whole())};
    // Each goes to the front of the records, so the games in the data have to run from oldest to
    // newest.
    remember(game["other"].text(), outcome, game["ago"].num());
    if (outcome == Won) countBefore(game["ago"].num()), ++wins;
  }
  m_lastSeason = data["last_season"].copy().set("wins", wins);
}

// A victory counts only in its own day and week, which begins on Monday.
void Billiards::countBefore(double ago) {
  // Day 0 of Unix time was a Thursday, so adding 3 makes weeks change on a Monday: day 3, a
  // Sunday, gives 6 / 7 = 0 and day 4 gives 7 / 7 = 1. `ago` is in minutes.
  constexpr std::int64_t Day = 86'400, FromMonday = 3;
  const std::int64_t today = std::int64_t(m_localTime()) / Day, then = std::int64_t(m_localTime() - ago * 60) / Day;
  Record own = scoreOf(m_person);
  own.set("day", own["day"].whole() + int(then == today));
  own.set("week", own["week"].whole() + int((then + FromMonday) / 7 == (today + FromMonday) / 7));
}

// ---- Playing

Record Billiards::scoreOf(const std::string& user) {
  // A user without a score gets an entry of zeros here, which stays in m_scores; ranks() leaves it
  // out until the first victory.
  return m_scores.part(user, Value::map({{"day", 0}, {"week", 0}, {"points", 0}}));
}

Value Billiards::levelOf(const Value& score) const {
  Value reached;
  for (const Value& level : m_levels.items()) {
    // The last level reached stands, so they must be listed with rising "from": of 0, 100 and 200,
    // 150 points reach the second.
    if (score["points"].whole() >= level["from"].whole()) reached = level;
  }
  return reached;
}

Value Billiards::scored(const Value& player, Outcome outcome) {
  Record score = scoreOf(player["kanuid"].text());
  const Value before = levelOf(score);
  const int gain = Gains[outcome - 1], won = outcome == Won;
  // Points stop at 0, though the tag names the full loss: 10 points with a gain of -15 leave 0 and
  // show "-15".
  score.set("points", std::max<std::int64_t>(score["points"].whole() + gain, 0));
  score.set("day", score["day"].whole() + won).set("week", score["week"].whole() + won);
  const Value now = levelOf(score);
  Record entry = Value::map({{"kanuId", player["kanuid"]},
                             {"name", player["name"]},
                             {"avatar", player["avatar"]},
                             {"desc", now["name"]},
                             {"scoreDesc", "积分 " + score["points"].text()},
                             {"scoreTag", outcome == Escaped ? "逃跑" : gainText(gain)},
                             {"escape", int(outcome == Escaped)},
                             {"winner", won}});
  if (now == before) return entry;
  const bool rises = now["from"].whole() > before["from"].whole();
  const std::string words = (rises ? "晋升为" : "降为") + now["name"].text();
  return entry.set("rankChangeSvga",
                   Value::map({{"type", int(rises ? Up : Down)}, {"svga", now["badge"]}, {"desc", words}}));
}

Value Billiards::played(const Value& winner, const Value& loser, bool hasEscaped) {
  const Outcome lost = hasEscaped ? Escaped : Lost;
  const bool isLoser = sameId(loser["kanuid"], m_person);
  // Games between two others change the scores but aren't remembered.
  if (sameId(winner["kanuid"], m_person)) remember(loser["kanuid"].text(), Won);
  if (isLoser) remember(winner["kanuid"].text(), lost);
  return Value::map(
      {{"status", isLoser ? 2 : 1}, {"leftUser", scored(winner, Won)}, {"rightUser", scored(loser, lost)}});
}

void Billiards::remember(const std::string& other, Outcome outcome, double ago) {
  const Value own = m_people[m_person], rival = m_people[other];
  m_records.insert(0, Value::map({{"text", "对战 " + rival["name"].text()},
                                  {"date", dateText(m_localTime() - ago * 60, "%m-%d %H:%M")},
                                  {"kanuid", m_person},
                                  {"avatar", own["avatar"]},
                                  {"otherKanuid", other},
                                  {"otherAvatar", rival["avatar"]},
                                  {"status", int(outcome)},
                                  {"score", gainText(Gains[outcome - 1])}}));
}

Value Billiards::seasons() {
  // Emptied at once, so the cards and the reward come a single time; later calls give an empty
  // value.
  const Value last = std::exchange(m_lastSeason, {});
  if (!last) return {};
  const Value then = levelOf(last), now = levelOf(scoreOf(m_person));
  Record rewards = Value::list();
  for (const std::string& gift : last["rewards"].keys()) rewards.add(giftRecord(gift)["icon"]);
  if (onReward) onReward(last["rewards"]);
  return Value::map(
      {{"first", Value::map({{"svga", then["badge"]},
                             {"title", "上赛季：" + then["name"].text()},
                             {"desc", "胜 " + last["wins"].text() + " 场，积分 " + last["points"].text()}})},
       {"second", Value::map({{"svga", now["badge"]},
                              {"title", "新赛季：" + now["name"].text()},
                              {"desc", "新赛季开始啦，这是上赛季的奖励"},
                              {"rewardIcon", rewards}})}});
}

// ---- Lists

Value Billiards::records(int index, int count) const { return pageOf(m_records, index, count); }

Value Billiards::ranks(Period period, int index, int count) const {
  const std::string_view key = period == Period::Day ? "day" : "week";
  std::vector<std::pair<std::int64_t, std::string>> order;
  for (const auto& [id, score] : m_scores.entries()) {
    if (score[key].whole() > 0) order.emplace_back(score[key].whole(), id);
  }
  // Equal wins keep the order of m_scores, and still get ranks of their own: 5, 3 and 3 wins are
  // ranks 1, 2 and 3.
  std::ranges::stable_sort(order, std::ranges::greater{}, &std::pair<std::int64_t, std::string>::first);
  const auto entryOf = [this](const std::string& id, std::int64_t wins, const std::string& rank) {
    const Value user = m_people[id];
    return Value::map({{"rank", rank},
                       {"kanuid", id},
                       {"name", user["name"]},
                       {"avatar", user["avatar"]},
                       {"winNum", wins},
                       {"follow", user["profile"]["is_follow"].whole()}});
  };
  Record rows = Value::list();
  // Stays if the person has no wins in the period.
  Value own = entryOf(m_person, 0, "未上榜");
  for (const auto& [wins, id] : order) {
    const Value entry = entryOf(id, wins, std::to_string(rows.size() + 1));
    if (id == m_person) own = entry;
    rows.add(entry);
  }
  // The person's own row goes with each page, even if it is listed on another.
  return pageOf(rows, index, count).set("botInfo", own);
}

}  // namespace kx::service
