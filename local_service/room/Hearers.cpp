/*
 * Finds out whom a written line calls, and which of the played users answers it. callIn() lets
 * withName() turn a nickname into a full name first, since calledIn() and the search for absent
 * people look for full names. all() works out anew who can speak, and calledIn(), whoEarned() and
 * next() choose from it. What earn() and expectFarewell() note down acts later: praise helps to
 * settle whom a nickname means, and a farewell silences.
 */
#include "local_service/room/Hearers.h"

#include <algorithm>
#include <array>
#include <functional>
#include <utility>

#include "local_service/feed/Meanings.h"
#include "local_service/feed/sentences.h"
#include "local_service/games/SeatedGame.h"
#include "local_service/room/Bonds.h"
#include "local_service/room/Room.h"
#include "platform/time/Loop.h"
#include "platform/values/Text.h"
#include "platform/views/Characters.h"

namespace kx::service {
namespace {

// Where one of the phrases calls him so; npos: nowhere.
std::size_t placeOf(const std::string& call, const std::string& said, std::string_view phrases) {
  if (said.find(call) == said.npos) return said.npos;
  // With both ends marked, a phrase can ask for the start or the end of the line. A comma is as
  // long as the space it replaces, so places stay valid.
  const std::string line = "^" + replaced(said, " ", ",") + "$";
  for (const std::string& phrase : split(phrases, " ")) {
    const std::string words = replaced(phrase, "%", call);
    // The 1 taken off is the ^ in front: for the phrase "^%," and the line "小满 你好" it is 0 + 1 -
    // 1, the line's start.
    if (const std::size_t at = line.find(words); at != line.npos) return at + words.find(call) - 1;
  }
  return said.npos;
}

}  // namespace

Hearers::Hearers(const Loop& loop, Room& room, Record people, std::string person)
    : m_loop(loop), m_room(room), m_people(std::move(people)), m_person(std::move(person)) {}

Hearers::Call Hearers::callIn(const Value& line) const {
  const std::string room = m_room.info()["room_name"].text(), marked = line["markedKanuid"].text();
  // A user's name within the room's name would otherwise pass for a call.
  const std::string text = characterCount(room) > 2 ? replaced(line["text"].text(), room, "这里") : line["text"].text();
  Call call{.said = marked.empty() ? withName(text) : text};
  call.user = calledIn(call.said, marked);
  call.words = call.meant = withoutCall(call.said, m_room.find(call.user)["name"].text());
  for (const auto& [id, person] : m_people.entries()) {
    const std::string name = person["name"].text();
    const bool isSaid = !name.empty() && call.said.find(name) != name.npos;
    const bool isOnlyWord = person["nameIsWord"].flag() && !m_room.visitors().contains(std::string(id));
    if (id == m_person || isOnlyWord || (!isSaid && id != marked)) continue;
    if (isSaid) call.meant = replaced(call.meant, name, "他");
    const bool isHere = bool(m_room.find(id));
    const auto isHis = [&name](const Value& each) { return each["name"].text() == name; };  // 神秘人 is that of several
    // Only those who can't reply go on: away from a kept seat, or not in the room while nobody
    // there bears the same name.
    if (isHere ? !m_room.seats().isKeptFor(id) : std::ranges::any_of(m_room.people().items(), isHis)) continue;
    if (!isHere) call.spokenOf = name;
    const bool isCalled = id == marked || placeOf(name, call.said, heard_table::CallsAbsent) != name.npos;
    // The first one found stays, and only if nobody present was called; spokenOf keeps the last.
    if (isCalled && call.user.empty() && call.absent.empty()) call.absent = name;
  }
  return call;
}

void Hearers::earn(const std::string& user, std::string_view words, double seconds) {
  Earned& last = m_earned[std::string(words)];
  // The claim that runs longest wins. One made at 100 for 60 seconds ends at 160, so another at
  // 110 for 20 seconds is dropped; of equal ends the newer counts.
  const double until = m_loop.now() + seconds;
  if (!user.empty() && until >= last.when) last = {user, until};
}

void Hearers::hasWon(const std::string& user) {
  for (const char* words : {"praise", "congratulated"}) earn(user, words);
}

std::string Hearers::whoEarned(std::string_view words) const {
  constexpr double While = 90;
  const auto last = m_earned.find(words);
  // Counts from the claim's end, not from when it was made: an end at 160 holds until 250.
  const bool isRecent = last != m_earned.end() && m_loop.now() - last->second.when < While;
  return isRecent && std::ranges::count(all(), last->second.user) > 0 ? last->second.user : "";
}

void Hearers::expectFarewell(const std::string& user, double seconds) { m_farewells[user] = m_loop.now() + seconds; }

// Whoever is still there later has come back.
bool Hearers::leavesWithin(const std::string& user, double seconds) const {
  constexpr double Gone = 10;
  const auto farewell = m_farewells.find(user);
  // A seat or a place in the queue cancels the farewell. Otherwise one due at 100 gives true from
  // 97 to 110 if `seconds` is 3.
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

std::string Hearers::calledIn(const std::string& said, const std::string& marked) const {
  const std::vector<std::string> users = all();
  const auto canAnswer = [&users](const std::string& user) { return std::ranges::count(users, user) > 0; };
  if (canAnswer(marked)) return marked;
  std::map<std::size_t, std::string> called;  // by their places in the line
  for (const std::string& user : users) {
    const std::string name = m_room.find(user)["name"].text();
    const std::string others = without(said, "我觉得");  // 我觉得小满很好 is for her
    const bool isSpokenOf = placeOf(name, others, heard_table::SpeaksOf) != said.npos;
    // Of two names that begin at the same place, the map keeps the one whose user comes first in
    // all().
    if (said.find(name) != said.npos && !isSpokenOf) called.emplace(said.find(name), user);
  }
  if (marked.empty() && !called.empty()) return called.begin()->second;
  for (const Value& each : m_room.bonds().ofPerson()["dating"].items()) {
    const std::string user = each["remoteid"].text(), relation = each["relation"].text();  // 师父，我来了
    if ((said.starts_with(relation) || said.ends_with(relation)) && canAnswer(user)) return user;
  }
  for (const auto& [title, user] : {std::pair{"主持 主播", m_room.host()},
                                    {"老板", m_room.rules()["giver"].text()},  // who has just been generous
                                    {"主持 主播 房主 老板", m_room.info()["owner"].text()}}) {
    // The first title that fits decides, even if its bearer can't answer. 老板 thus reaches the
    // owner only when there is no giver, or the giver is the person.
    if (mentions(said, title) && !user.empty() && user != m_person) return canAnswer(user) ? user : "";
  }
  return "";
}

// The `number` is that of his seat in the game; 0: he has none.
std::vector<std::string> Hearers::callsOf(const Value& user, int number, const heard_table::Nickname& row) const {
  using namespace heard_table;
  constexpr std::array Numerals = {"", "一", "二", "三", "四", "五", "六", "七", "八"};
  const std::string id = user["kanuid"].text(), name = user["name"].text();
  const int letters = characterCount(name);
  int looks = Here | (user["sex"].text() == "F" ? Woman : Man) | (id == m_room.host() ? 0 : Guest);
  if (number > 0) looks |= seatedGame(m_room) ? Player : OnStage;
  if (letters != 2) looks |= letters == 3 ? Surnamed : Long;
  // He needs all the looks of the row. Whoever isn't in the room has Gone alone, so a row that
  // asks for a sex or a seat gives no calls for him.
  if ((row.looks & ~(m_room.find(id) ? looks : Gone)) != 0) return {};
  // In a row, & is the name without its first character and ~ its last: 林小满 gives 小满 and 满.
  std::string calls = replaced(std::string(row.calls), "&", name.substr(cutText(name, 1).size()));
  calls = replaced(calls, "~", name.substr(cutText(name, letters - 1).size()));
  // Has to come before the digits, while # is still there. For seat 2, "#号" becomes "#号 二号" and
  // then "2号 二号"; from 9 on there are digits only.
  if (number < int(Numerals.size())) calls += " " + replaced(calls, "#", Numerals[std::size_t(number)]);
  std::string all = calls = replaced(calls, "#", std::to_string(number));
  for (const std::string which : {"这", "那", "这位", "那位", "这个", "那个"})
    all += " " + which + replaced(calls, " ", " " + which);
  return split(all, " ");
}

// 晚晚，晚安 is for 晚晚 alone, who may be away, and not for 向晚.
std::string Hearers::withName(std::string said) const {
  bool isNamed = false;
  for (const auto& [id, user] : m_people.entries()) {
    const std::string name = user["name"].text(), part = user["alsoCalled"].text();
    // Where the full name is already said, 小满 within 林小满 would become 林林小满.
    if (!part.empty() && said.find(name) == said.npos) said = replaced(said, part, name);
    isNamed |= !name.empty() && said.starts_with(name);
  }
  if (isNamed) return said;
  std::vector<std::string> users = all();
  const auto numberOf = [this](const std::string& user) {
    const auto place = m_room.seats().placeOf(user);
    return place && place->flag == m_room.seats().gameFlag() ? m_room.game->numberOf(place->seat) : 0;
  };
  // Settles whom a nickname means when it fits several. The stable sort leaves equals in the
  // room's order.
  const auto attention = [&, last = whoEarned("praise")](const std::string& user) {
    return user == last ? 3 : m_room.game->isOnStage(user) ? 2 : int(numberOf(user) > 0);
  };
  std::ranges::stable_sort(users, std::greater(), attention);
  const auto hasGone = [this](const std::string& visitor) { return !m_room.find(visitor); };
  std::ranges::copy_if(m_room.visitors(), std::back_inserter(users), hasGone);
  // Rows go before people: an early row that fits a visitor who has gone beats a later one that
  // fits somebody on stage.
  for (const heard_table::Nickname& row : heard_table::Nicknames) {
    for (const std::string& id : users) {
      const Value user = hasGone(id) ? Value(m_people[id]) : m_room.find(id);
      for (const std::string& call : callsOf(user, numberOf(id), row)) {
        const std::size_t at = placeOf(call, said, row.phrases);
        const bool isCalled = at != said.npos && placeOf(call, said, heard_table::Dates) == said.npos;
        if (isCalled) return said.replace(at, call.size(), user["name"].text());
      }
    }
  }
  return said;
}

// Everybody answers some lines, and then another one does; more of them whoever has been called.
std::string Hearers::next(const std::string& called, bool isForLast) {
  constexpr int Lines = 3, More = 3;
  const std::vector<std::string> users = all();
  if (users.empty()) return "";
  const auto last = std::ranges::find(users, m_last);
  const bool isLast = last == users.end() || last + 1 == users.end();
  // Without a call one user gives 3 answers, then the next in the order of all() follows, and
  // after the last the first. Whoever is no longer in all() loses his turn at once; isForLast lets
  // him go beyond the limit.
  if (!called.empty() || last == users.end() || (m_answers >= Lines && !isForLast)) {
    m_last = !called.empty() ? called : isLast ? users.front() : *(last + 1);
    // Counting up from -3, whoever was called reaches the limit after 6 answers, and another call
    // starts the count again.
    m_answers = called.empty() ? 0 : -More;
  }
  ++m_answers;
  return m_last;
}

}  // namespace kx::service
