#include "local_service/room/Hearers.h"

#include <algorithm>
#include <array>
#include <functional>
#include <utility>

#include "local_service/feed/Meanings.h"
#include "local_service/feed/sentences.h"
#include "local_service/games/SeatedGame.h"
#include "local_service/room/Room.h"
#include "platform/time/Loop.h"
#include "platform/values/Text.h"
#include "platform/views/Characters.h"

namespace kx::service {

Hearers::Hearers(const Loop& loop, Room& room, Record people, std::string person)
    : m_loop(loop), m_room(room), m_people(std::move(people)), m_person(std::move(person)) {}

Hearers::Call Hearers::callIn(const Value& line) const {
  const std::string room = m_room.info()["room_name"].text();
  const std::string text = characterCount(room) > 2 ? replaced(line["text"].text(), room, "这里") : line["text"].text();
  const std::string said = line.has("markedKanuid") ? text : withName(withNumber(text));
  const Value spoken = line.copy().set("text", said);
  const std::string user = calledIn(spoken), words = withoutCall(said, m_room.find(user)["name"].text());
  std::string meant = words, spokenOf;
  for (const auto& [id, person] : m_people.entries()) {
    const std::string name = person["name"].text();
    if (id == m_person || name.empty() || said.find(name) == said.npos || isOnlyWord(id)) continue;
    meant = replaced(meant, name, "他");
    if (!m_room.find(id) && !isHere(name)) spokenOf = name;
  }
  return {user, user.empty() ? absentIn(spoken) : "", said, words, meant, spokenOf};
}

void Hearers::earn(const std::string& user, std::string_view words, double seconds) {
  Earned& last = m_earned[std::string(words)];
  const double until = m_loop.now() + seconds;
  if (!user.empty() && until >= last.when) last = {user, until};
}

void Hearers::hasWon(const std::string& user) {
  for (const char* words : {"praise", "congratulated"}) earn(user, words);
}

std::string Hearers::whoEarned(std::string_view words) const {
  constexpr double While = 90;
  const auto last = m_earned.find(words);
  const bool isRecent = last != m_earned.end() && m_loop.now() - last->second.when < While;
  return isRecent && std::ranges::count(all(), last->second.user) > 0 ? last->second.user : "";
}

void Hearers::expectFarewell(const std::string& user, double seconds) { m_farewells[user] = m_loop.now() + seconds; }

// Whoever is still there later has come back.
bool Hearers::leavesWithin(const std::string& user, double seconds) const {
  constexpr double Gone = 10;
  const auto farewell = m_farewells.find(user);
  if (farewell == m_farewells.end() || m_room.seats().placeOf(user) || m_room.queue().find(user)) return false;
  return m_loop.now() > farewell->second - seconds && m_loop.now() < farewell->second + Gone;
}

// What two say in a hut is for nobody else. Nobody answers after his farewell.
std::vector<std::string> Hearers::all() const {
  constexpr double LastAnswer = 3;
  std::vector<std::string> users;
  for (const Value& each : m_room.people().items()) {
    const std::string id = each["kanuid"].text();
    const Value seat = m_room.seats().find(id);
    const bool isWitness = m_room.isHut() && !seat, isAway = m_room.seats().isKeptFor(id);
    const bool isSilent = isWitness || isAway || leavesWithin(id, LastAnswer) || m_room.game->isQuiet(id);
    if (id != m_person && !isSilent) users.push_back(id);
  }
  return users;
}

// 小满，你和阿远认识多久了 calls 小满, and 你觉得阿远怎么样 and 阿远是不是喜欢你 whoever is asked.
std::string Hearers::calledIn(const Value& line) const {
  const std::string said = line["text"].text();
  const auto isSpokenOf = [&said](std::size_t name, std::size_t size) {
    const std::string_view behind = name == said.npos ? "" : std::string_view(said).substr(name + size);
    for (const std::string_view feels : {"是不是喜欢你", "喜欢你", "对你", "想追你", "在追你", "选了你"})
      if (behind.starts_with(feels)) return true;
    const std::string_view before = std::string_view(said).substr(0, std::min(name, said.size()));
    if (before.ends_with("觉得")) return !before.ends_with("我觉得");
    return std::ranges::any_of(std::array{"你和", "你跟", "你对", "你喜欢", "你选"},
                               [before](const char* words) { return before.ends_with(words); });
  };
  std::string called;
  std::size_t first = said.npos;
  for (const std::string& user : all()) {
    if (line.has("markedKanuid") && sameId(line["markedKanuid"], user)) return user;
    const std::string name = m_room.find(user)["name"].text();
    const std::size_t at = line.has("markedKanuid") ? said.npos : said.find(name);
    if (at < first && !isSpokenOf(at, name.size())) {
      first = at;
      called = user;
    }
  }
  if (!called.empty()) return called;
  std::string titled = mentions(said, "主持 主播") ? m_room.host() : "";
  if (titled.empty() && mentions(said, "老板")) titled = m_room.rules()["giver"].text();  // who has just been generous
  const bool isForOwner = mentions(said, "主持 主播 房主 老板") && (titled.empty() || titled == m_person);
  if (isForOwner) titled = m_room.info()["owner"].text();
  return std::ranges::count(all(), titled) > 0 ? titled : "";
}

// On stage 请2号嘉宾介绍一下 and 那二号呢 are for whoever sits there, 12月25号来我家 for nobody. At a table people
// speak of numbers all the time.
std::string Hearers::withNumber(const std::string& said) const {
  constexpr std::array Numerals = {"一", "二", "三", "四", "五", "六", "七", "八"};
  constexpr std::array Titles = {"男嘉宾", "女嘉宾", "嘉宾", "男生",     "女生",    "小姐姐",
                                 "小哥哥", "哥哥",   "姐姐", "的小姐姐", "的小哥哥"};
  constexpr std::array Next = {"麦",   "你", "呢",   "也",   "来",   "唱",   "好", "真", "的声音", "介绍",
                               "说说", "先", "多大", "在哪", "是哪", "是做", "笑", "太", "声音",   "喜欢"};
  for (const std::string& user : seatedGame(m_room) ? std::vector<std::string>() : all()) {
    const auto place = m_room.seats().placeOf(user);
    const int number = place && place->flag == m_room.seats().gameFlag() ? m_room.game->numberOf(place->seat) : 0;
    if (number < 1 || number > int(Numerals.size())) continue;
    for (const std::string& digit : {std::to_string(number), std::string(Numerals[std::size_t(number - 1)])}) {
      const std::string seat = digit + "号";
      const std::size_t at = said.find(seat), end = at + seat.size();
      const auto follows = [&](const char* word) {
        return said.compare(end, std::string_view(word).size(), word) == 0;
      };
      if (at == said.npos) continue;
      const auto title = std::ranges::find_if(Titles, follows);
      if (title == Titles.end() && std::ranges::none_of(Next, follows)) continue;
      const std::string_view before = std::string_view(said).substr(0, at);
      const auto precedes = [before](const std::string& word) { return before.ends_with(word); };
      if (std::ranges::any_of(split("0 1 2 3 十 月 第", " "), precedes)) continue;
      const std::size_t rest = end + (title == Titles.end() ? 0 : std::string_view(*title).size());
      return said.substr(0, at) + m_room.find(user)["name"].text() + said.substr(rest);
    }
  }
  return said;
}

// 鱼鱼，晚安 and 鱼，晚安 are for 一只会唱歌的鱼, and 一舟，晚安 for 罗一舟, but 晚晚，晚安 for 晚晚 alone, who may be
// away. 小哥哥唱得真好 praises him who has just sung, 这位女嘉宾好漂亮 her on whom all look, else the first woman on
// stage. At a table 2号你呢 is for whoever sits there. 白露，会唱歌的鱼走了吗 and 鱼鱼走了吗 ask about who has been
// there.
std::string Hearers::withName(std::string said) const {
  constexpr std::string_view One = "一只";
  constexpr std::size_t Letter = std::string_view("鱼").size(), FullName = 3 * Letter, LongName = 4 * Letter;
  constexpr std::array Woman = {"小姐姐", "姐姐", "美女", "女嘉宾", "个女生", "位女生"};
  constexpr std::array Man = {"小哥哥", "哥哥", "帅哥", "男嘉宾", "个男生", "位男生"};
  for (const auto& [id, user] : m_people.entries()) {
    const std::string name = user["name"].text();
    if (name.starts_with(One) && said.find(name) == said.npos) said = replaced(said, name.substr(One.size()), name);
  }
  for (const auto& [id, user] : m_people.entries()) {
    if (const std::string name = user["name"].text(); !name.empty() && said.starts_with(name)) return said;
  }
  std::vector<std::pair<std::string, std::string>> calls;  // with whose name, given names first
  std::vector<std::string> users = all();
  const auto attention = [this, last = whoEarned("praise")](const std::string& user) {
    const auto place = m_room.seats().placeOf(user);
    const bool isGuest = place && place->flag == m_room.seats().gameFlag();
    return user == last ? 3 : m_room.game->isOnStage(user) ? 2 : int(isGuest);
  };
  std::ranges::stable_sort(users, std::greater(), attention);
  for (const std::string& user : users) {
    const std::string name = m_room.find(user)["name"].text();
    const bool isWoman = m_room.find(user)["sex"].text() == "F";
    for (const std::string title : isWoman ? Woman : Man) {
      if (user == m_room.host() && title.ends_with("嘉宾")) continue;
      for (const char* before : {"", "这", "那", "这位", "那位", "这个", "那个"})
        calls.emplace_back(before + title, name);
    }
    const auto place = m_room.seats().placeOf(user);
    if (place && seatedGame(m_room) && place->flag == m_room.seats().gameFlag())
      calls.emplace_back(std::to_string(place->seat) + "号", name);
    if (name.size() <= Letter || (name.back() & 0x80) == 0) continue;
    const std::string last = name.substr(name.size() - Letter);
    for (const std::string& call : {last + last, "小" + last}) calls.emplace_back(call, name);
    if (name.size() > LongName) calls.emplace_back(last, name);
    if (name.size() == FullName) calls.emplace(calls.begin(), name.substr(Letter), name);
  }
  for (const auto& [call, name] : calls) {
    for (const std::string_view next :
         {"，", ",",  "！", "!",  " ",  "～", "你", "哥", "呢",   "别",   "怎",   "来",   "唱",   "在",    "好",
          "真", "太", "抱", "多", "几", "叫", "再", "给", "晚安", "声音", "喜欢", "是做", "是哪", "做什么"}) {
      if (said.starts_with(call + std::string(next))) return name + said.substr(call.size());
    }
    if (const std::string thanks = "谢谢" + call; said.starts_with(thanks + "的"))
      return "谢谢" + name + said.substr(thanks.size());
    for (const std::string_view before : {"，", ",", " ", "晚安", "谢谢", "恭喜", "欢迎", "拜拜", "再见"}) {
      if (said.ends_with(std::string(before) + call)) return said.substr(0, said.size() - call.size()) + name;
    }
    for (const std::string_view farewell : {"晚安", "拜拜", "再见", "明天见", "下次见", "回头见"}) {
      const std::string last = call + std::string(farewell);  // 我得走了 鱼鱼明天见
      if (said.ends_with(last)) return said.substr(0, said.size() - last.size()) + name + std::string(farewell);
    }
  }
  for (const std::string& visitor : m_room.visitors()) {
    const std::string name = m_people[visitor]["name"].text();
    if (visitor == m_person || m_room.find(visitor) || name.size() <= Letter) continue;
    const std::string last = name.substr(name.size() - Letter);
    if (said.starts_with(last + last)) return name + said.substr(2 * Letter);
  }
  return said;
}

// 许愿，明年不加班 calls nobody where 许愿 has never been, and 谢谢，橙子真甜 thanks whoever is there.
bool Hearers::isOnlyWord(std::string_view user) const {
  return m_people[user]["nameIsWord"].flag() && !m_room.visitors().contains(std::string(user));
}

bool Hearers::isHere(const std::string& name) const {
  return std::ranges::any_of(m_room.people().items(), [&](const Value& each) { return each["name"].text() == name; });
}

// The name of somebody who doesn't hear that he is called. 柚子很甜 calls nobody.
std::string Hearers::absentIn(const Value& line) const {
  const std::string said = line["text"].text();
  for (const auto& [id, user] : m_people.entries()) {
    const std::string name = user["name"].text();
    const bool isAway = m_room.seats().isKeptFor(id);
    if (id == m_person || (m_room.find(id) ? !isAway : isHere(name)) || isOnlyWord(id)) continue;
    const bool isCalled =
        std::ranges::any_of(std::array{"，", ",", " ", "你", "在吗", "呢", "没来", "来了吗", "来了没", "去哪", "不在"},
                            [&](const char* next) { return said.starts_with(name + next); });
    if (isCalled || sameId(line["markedKanuid"], id)) return name;
  }
  return "";
}

// Everybody answers some lines, and then another one does; more of them whoever has been called.
std::string Hearers::next(const std::string& called, bool isForLast) {
  constexpr int Lines = 3, More = 3;
  const std::vector<std::string> users = all();
  if (users.empty()) return "";
  const auto last = std::ranges::find(users, m_last);
  const bool isLast = last == users.end() || last + 1 == users.end();
  if (!called.empty() || last == users.end() || (m_answers >= Lines && !isForLast)) {
    m_last = !called.empty() ? called : isLast ? users.front() : *(last + 1);
    m_answers = called.empty() ? 0 : -More;
  }
  ++m_answers;
  return m_last;
}

}  // namespace kx::service
