#include "local_service/room/Crowd.h"

#include <algorithm>
#include <ranges>
#include <utility>
#include <vector>

#include "local_service/Operation.h"
#include "local_service/feed/Meanings.h"
#include "local_service/feed/sentences.h"
#include "local_service/fill.h"
#include "local_service/games/SeatedGame.h"
#include "local_service/room/Bonds.h"
#include "local_service/room/Room.h"
#include "local_service/room/acts.h"
#include "local_service/room/heardTable.h"
#include "local_service/room/userPk.h"
#include "platform/time/Loop.h"
#include "platform/values/Text.h"

namespace kx::service {
namespace {

constexpr std::string_view Secrets = "secrets";

}  // namespace

Crowd::Crowd(Loop& loop, Room& room, const Value& file, const Value& cast, Record people, std::string_view person,
             int draw, Phrases& said)
    : m_loop(loop),
      m_room(room),
      m_file(file),
      m_cast(cast),
      m_people(std::move(people)),
      m_person(person),
      m_voices(loop, room),
      m_hearers(loop, room, m_people, m_person),
      m_script(
          loop,
          [this](const Value& step, int round) {
            const bool isShow = m_file["info"].has("stage");  // which has rounds of its own
            if (std::exchange(m_round, round) < round && !isShow) ++m_turn;
            play(step, round);
          },
          [this] { return m_room.game->waits(); }),
      m_stageScript(
          loop, [this](const Value& step, int round) { play(step, round); }, [this] { return m_room.game->waits(); }),
      m_phrases(said),
      m_turn(draw),
      m_reply(draw) {
  room.onChange = [this] { lookSoon(); };
}

Record Crowd::known(const Value& user) const {
  return Value::map({{"who", user},
                     {"me", m_room.find(m_person)},
                     {"room", m_room.info()},
                     {"loves", m_room.bonds().lovesOf(m_person)},
                     {"hasCub", int(bool(m_room.bonds().cubOf(m_person)))},
                     {"seen", m_room.rules()["seen"]},        // she knows an earlier evening here
                     {"left", m_room.rules()["left"]},        // the room from which the person came, by id
                     {"taken", m_room.rules()["taken"]},      // those that her clan had then
                     {"callers", m_room.rules()["callers"]},  // who of it was in each
                     {"clock", std::int64_t(now())}});        // by which phones tell old news from new
}

double Crowd::now() const { return m_loop.now(); }

// ---- Scripts

void Crowd::followScript() {
  if (std::exchange(m_follows, true)) return;
  m_script.begin(m_file);
  followStage();
}

void Crowd::changeGame(const Value& file, const Value& cast, std::function<void()> then) {
  m_file = file;
  m_cast = cast;
  m_stage.clear();
  m_follows = false;
  arrive(file, std::move(then));
  followScript();
}

void Crowd::arrive(const Value& file, std::function<void()> then) {
  constexpr double Apart = 0.6;
  m_arrivals.restart();
  double when = 0;
  for (const Value& id : file["people"].items()) {
    if (id.text() == m_person) continue;
    m_loop.after(when += Apart, m_arrivals, [this, user = m_cast[id.text()], seat = file["seated"][id.text()]] {
      letIn(user);
      if (seat) m_room.sit(user["kanuid"].text(), {int(seat[0].whole()), int(seat[1].whole())});
    });
  }
  m_loop.after(when, m_arrivals, std::move(then));
  seeOffOthers(when);
}

// One after another, when all who are wanted for the new game have found a seat.
void Crowd::seeOffOthers(double after) {
  constexpr double Soon = 20, Apart = 4;
  double when = after + Soon;
  for (const Value& user : m_room.people().items()) {
    const std::string id = user["kanuid"].text();
    if (id == m_person || hasPart(id) || stays(id)) continue;
    m_loop.after(when += Apart, m_arrivals, [this, id] {
      if (!m_room.seats().placeOf(id) && !m_room.queue().find(id)) seeOff(id);
    });
  }
}

bool Crowd::stays(std::string_view user) const {
  return m_room.managedBy(user) || m_room.bonds().lovesOf(m_person)[user];
}

void Crowd::followStage() {
  const std::string stage = m_room.info()["stage"].text("0");
  if (!m_follows || m_stage == stage) return;
  if (stage == "0" && !m_stage.empty()) ++m_turn;  // a show has ended
  m_stage = stage;
  m_stageScript.begin(m_file["stages"][stage]);
}

void Crowd::play(const Value& step, int round) {
  const Act& act = actOf(m_room, step["does"].text());
  const Value user = actor(step["who"]);
  const bool isOwn = sameId(user["kanuid"], m_person);  // who has a phone acts himself
  if (isOwn || (step["once"].flag() && round > 0) || round % step["every"].whole(1) != 0) return;
  if (step["does"].text() == "enters") {
    const std::string id = user["kanuid"].text();
    if (isLockedFor(id) || (round > 0 && hasJustLeft(id))) return;
    m_left.erase(id);
    if (m_room.find(id) && !m_room.isHut()) m_stayed[id] = now();
  }
  if (const Value now = timely(step, user)) act.run(*this, user, now);
}

bool Crowd::areHere(const Value& users) const {
  if (!users.isList()) return users.text().empty() || m_room.find(users.text());
  const auto all = users.items();
  return std::all_of(all.begin(), all.end(), [this](const Value& each) { return areHere(each); });
}

Value Crowd::timely(const Value& step, const Value& user) {
  const int flag = m_room.seats().gameFlag();
  const bool comes = step["does"].text() == "enters", hasName = step.has("who"), calls = step["callsPlayers"].flag();
  if (hasName && (!user || (!comes && !areHere(user["kanuid"])))) return {};
  if ((calls || step["toVisitors"].flag()) && m_room.seats().placeOf(m_person)) return {};
  if (step["toPartner"].flag() && !m_room.seats().placeOf(m_person)) return {};
  if (step["toCouple"].flag() && !m_room.hasNewCouple()) return {};
  if (step["proposes"].flag() && (m_room.bonds().isTaken(user["kanuid"].text()) || m_room.bonds().cubOf(m_person)))
    return {};
  if (step.has("withPerson") && step["withPerson"].flag() != isPersonsDeal()) return {};
  if (step.has("hasChosen") && step["hasChosen"].flag() != m_room.game->hasChosen()) return {};
  if (step["waits"].flag() && !m_room.queue().find(user["kanuid"].text())) return {};
  if (step.has("inRound") && step["inRound"].flag() != m_room.roundRuns()) return {};
  if (step["does"].text() == "says" && hasStayed(user["kanuid"].text())) return {};
  if (calls && (m_room.isClosed(flag) || !m_room.seats().free({flag, 0}))) return {};
  Record known = this->known(user);
  for (const std::string_view bond : {"about", "misses"}) {
    for (const auto& [name, who] : step[bond].entries()) {
      const Value person = m_room.find(actor(who)["kanuid"].text());
      const bool isAway = m_room.seats().isKeptFor(person["kanuid"].text());
      if (!person || sameId(person["kanuid"], user["kanuid"]) || (bond == "misses" && !isAway)) return {};
      known.set(name, person);
    }
  }
  const Value filled = fill(step.copy().set("whom", idsOf(step["whom"])), known);
  const bool isForNobody = step.has("whom") && !filled.has("whom");
  return !isForNobody && areHere(filled["whom"]) ? filled : Value();
}

bool Crowd::isPersonsDeal() const {
  const Value deal = m_room.info()["sold"];
  return sameId(deal["seller"], m_person) || sameId(deal["buyer"], m_person);
}

Value Crowd::idsOf(const Value& names) const {
  if (!names.isList()) return m_cast.has(names.text()) ? m_cast[names.text()]["kanuid"] : names;
  Record ids = Value::list();
  for (const Value& name : names.items()) ids.add(idsOf(name));
  return ids;
}

Value Crowd::oneOf(const Value& choice) const {
  return choice.isList() && !choice.empty() ? choice[m_turn % choice.size()] : choice;
}

Value Crowd::actor(const Value& who) {
  const int flag = m_room.seats().gameFlag();
  if (who.isList()) {  // those first who belong to nobody, and whom the game suits
    Value other;
    for (int tries = 0; tries < who.size(); ++tries) {
      const std::string next = m_cast[who[(m_turn + tries) % who.size()].text()]["kanuid"].text();
      const Value sale = m_room.info()["sold"];  // of a moment ago
      const bool isSold = sameId(sale["seller"], next) || sameId(sale["buyer"], next) || m_room.hasJustBought(next);
      if (isSold || !m_room.find(next) || m_room.seats().placeOf(next)) continue;
      if (!m_room.bonds().isTaken(next) && m_room.game->suits(next)) return m_people[next];
      if (!other) other = m_people[next];
    }
    return other;
  }
  const std::string name = who.text();
  if (!name.starts_with('@')) {  // in a hut somebody who looks in, and not one of the two
    const Value user = m_cast[name];
    return m_room.isHut() && m_room.seats().placeOf(user["kanuid"].text()) ? Value() : user;
  }
  if (name == "@bidder") return m_room.info()["bidder_info"][0];
  if (name == "@sold" || name == "@buyer")
    return m_people[m_room.info()["sold"][name == "@sold" ? "seller" : "buyer"].text()];
  for (const auto& [player, is] : {std::pair{"@leader", user_pk::Standing::Leads},
                                   {"@loser", user_pk::Standing::IsBehind},
                                   {"@winner", user_pk::Standing::HasWon}}) {
    if (name == player) return m_room.find(user_pk::playerWho(m_room, is));
  }
  if (name == "@crowned") {
    const auto guests = m_room.info()["chatting_info"].items();
    const auto king = std::ranges::find_if(guests, [](const Value& guest) { return guest["crownGame"].flag(); });
    return king == guests.end() ? Value() : *king;
  }
  if (name != "@") return m_room.seats().at({flag, int(Value(name.substr(1)).whole())});
  for (int seat = 1; m_room.seats().exists({flag, seat}); ++seat) {
    const Value user = m_room.seats().at({flag, seat});
    if (user && !sameId(user["kanuid"], m_person)) return user;
  }
  return {};
}

// ---- Answers

// What the room's people know comes first, and then its own words. All else is answered as people do anywhere, and
// whoever is called by name answers himself.
void Crowd::hear(const Value& line) {
  constexpr double HerTurn = 15;
  if (line["text"].text().empty()) return;
  keepQuiet(HerTurn);  // while she writes on
  const Hearers::Call call = m_hearers.callIn(line);
  m_room.game->hears(call.said);
  m_question = line;
  answer(call);
  m_question = {};
}

void Crowd::answer(const Hearers::Call& call) {
  constexpr double Comfort = 35;
  if (m_file["replies"].empty() && m_file["talk"].empty()) return;
  if (m_room.game->isSecret(call.said)) return void(answerForTheRoom(Secrets, ""));
  if (answerWhatIsKnown(call.said)) return;
  const Value absent = Value::map({{"name", call.absent.empty() ? call.spokenOf : call.absent}});
  if (!call.absent.empty()) return answerSoon(m_hearers.next(""), Value::map({{"text", answerTo("absent", absent)}}));
  const auto [meaning, called] = understand(call);
  m_heard = call.words;
  const bool isForAbsent = meaning == "absent", asks = isForAbsent || isQuestion(meaning);
  const bool tells = meaning == "told" || meaning == "story" || meaning == "voted";
  std::string_view remark = tells ? remarkIn(call.meant) : meaning;
  if (remark == "sight" && !call.spokenOf.empty()) remark = "agreed";  // she has gone
  if (remark == "day" && meaning != "story") remark = "told";          // a few words may be anything
  if (remark == "sad" || remark == "despairs") keepQuiet(Comfort);     // nobody jokes at once
  if (answerForTheRoom(remark == "day" ? "told" : remark, called)) return;
  if (const StageTalk::Answer own = answerOnStage(call.said, call.user); !own.text.empty())
    return answerSoon(m_hearers.next(own.user), Value::map({{"text", own.text}}));
  if (!isForAbsent && sing(call.meant, meaning, called)) return;
  const bool isForLast = meaning == "yes" || mentions(without(call.said, "你们"), "你");
  const std::string user = m_hearers.next(called, isForLast);
  if (user.empty()) return;
  const Value known = asks || tells ? m_room.game->answer(call.words, asks, isForAbsent ? "" : user) : Value();
  const std::string answer = answerTo(remark, isForAbsent ? absent : m_room.find(user));
  answerSoon(user, Value::map({{"text", known ? known.text() : answer}}));
}

// What is meant, and who feels meant; "": anybody.
std::pair<std::string_view, std::string> Crowd::understand(const Hearers::Call& call) const {
  using namespace heard_table;
  constexpr double JustNow = 20;
  std::string_view meaning = call.words.empty() ? "greeting" : meaningOf(call.meant, m_heard);
  const bool isStory = meaning == "told" || meaning == "story", isPraised = !m_hearers.whoEarned("praise").empty();
  for (const Clause& each : clausesOf(call.meant) | std::views::take(2)) {  // 哇，好听！小时候常听这首
    if (isStory && isPraised && meaningOf(each.words) == "praise") meaning = "praise";
  }
  std::map<Hearer, std::string> hearers = {{Anyone, call.user}};
  const Value seat = m_room.seats().find(m_person);
  if (!call.user.empty()) hearers[Called] = call.user;
  if (!call.spokenOf.empty()) hearers[Absent] = call.user;
  if (isQuestion(meaning)) hearers[Asked] = call.user;
  if (isQuestion(meaning) && !call.spokenOf.empty()) hearers[Sought] = call.user;
  if (m_room.managedBy(m_person)) hearers[Host] = call.user;
  if (seat["mic_status"].whole() != MediaOpen) hearers[Unheard] = call.user;
  if (seat["video_status"].whole() != MediaOpen) hearers[Unseen] = call.user;
  if (m_room.find(m_answered.user) && now() - m_answered.when < JustNow) hearers[Speaker] = m_answered.user;
  for (const auto& [hearer, words] :
       {std::pair(Gifted, std::string_view("present")), {Newcomer, "welcomed"}, {Earner, meaning}}) {
    const std::string user = m_hearers.whoEarned(words);
    if (!user.empty() && (call.user.empty() || call.user == user)) hearers[hearer] = user;
  }
  for (const Value& each : m_room.people().items()) {
    const Decision decision = m_room.game->decisionOf(each["kanuid"].text());
    const bool hasFound = decision.state == Decision::Known && !decision.whom.empty();
    if (hasFound && !sameId(each["kanuid"], m_person)) hearers.try_emplace(Couple, each["kanuid"].text());
  }
  const std::string name = m_room.find(call.user)["name"].text();
  for (const Sense& row : Senses) {
    const bool isMeant = row.meanings.empty() || mentions(row.meanings, meaning);
    const bool isSaid = row.words.empty() || mentions(call.said, replaced(std::string(row.words), "%", name));
    if (isMeant && isSaid && hearers.contains(row.hearer))
      return {row.heard.empty() ? meaning : row.heard, hearers[row.hearer]};
  }
  return {meaning, ""};
}

// What people are often asked there, each time.
bool Crowd::answerWhatIsKnown(std::string_view said) {
  for (const Value& reply : m_file["replies"].items()) {
    if (!isAskedIn(said, reply["asked"].text())) continue;
    const Value user = actor(reply["who"]), answer = timely(reply, user);
    const std::string id = user["kanuid"].text();
    if (answer && id != m_person && !m_room.game->isQuiet(id))
      return answerSoon(m_hearers.next(id), answer["line"]), true;
  }
  return false;
}

// Each answer once in an evening, but for those that remind of a rule.
bool Crowd::answerForTheRoom(std::string_view meaning, const std::string& called) {
  const Value replies = m_file["replies"];
  for (int i = 0; i < replies.size(); ++i) {
    const Value next = replies[m_reply++ % replies.size()], user = actor(next["who"]);
    const std::string id = user["kanuid"].text();
    const bool isOther = next.has("asked") || next["to"].text("greeting") != meaning;
    const bool isAnothers = !called.empty() && (id != called || !next.has("to"));
    if (isOther || isAnothers || id == m_person || m_room.game->isQuiet(id)) continue;
    const Value reply = timely(next, user);
    const Value line = reply && meaning != Secrets ? m_phrases.next(reply["line"], 0, now()) : reply["line"];
    if (!line) continue;
    return answerSoon(m_hearers.next(id), line), true;
  }
  return false;
}

// Whoever is asked for a song sings, if he has a microphone; when nobody is named, one after the other, but 再来一首 is
// for the last singer, and 你会唱歌吗 for whoever has just answered.
bool Crowd::sing(std::string_view said, std::string_view meaning, std::string called) {
  constexpr double Song = 14, Applause = 20;
  if (meaning != "wish" && !(meaning == "calls" && mentions(said, "唱"))) return false;
  if (seatedGame(m_room) && !mentions(said, "唱 歌 首")) return false;  // 再来 is for another round
  if (called.empty() && mentions(said, "再")) called = m_hearers.whoEarned("praise");
  std::vector<std::string> singers = called.empty() ? m_room.seats().users() : std::vector{called};
  std::erase_if(singers, [this](const std::string& user) {
    const bool canSing = m_room.find(user) && m_room.seats().find(user)["mic_status"].whole() == MediaOpen;
    return user == m_person || !canSing;
  });
  const bool isForLast = called.empty() && mentions(without(std::string(said), "你们"), "你");
  if (isForLast && std::ranges::count(singers, m_answered.user) > 0) singers = {m_answered.user};
  if (singers.empty() || m_room.roundRuns()) return false;
  const std::string singer = m_hearers.next(singers[m_songs++ % singers.size()]);
  answerSoon(singer, Value::map({{"text", answerTo("sings", {})}}));
  m_loop.after(2 * ThinkingSeconds, m_life, [this, singer] {
    speak(singer, Song);
    if (m_voices.speaks(singer)) m_hearers.earn(singer, "praise", Song + Applause);
  });
  return true;
}

void Crowd::speak(const std::string& user, double seconds) {
  constexpr double LongEnough = 4;  // for praise: shorter ones are remarks
  m_voices.speak(user, seconds);
  if (m_voices.speaks(user) && seconds >= LongEnough) m_hearers.earn(user, "praise", seconds);
}

// Whoever must go at once, as a couple into its hut, leaves the answer to others.
void Crowd::answerSoon(const std::string& user, const Value& line) {
  m_answered = {user, now()};  // he doesn't leave before, if he can wait
  m_loop.after(ThinkingSeconds, m_life, [this, user, line, question = m_question] {
    const Value here = m_room.find(user);
    if (!here && question) return answer(m_hearers.callIn(question));
    if (!here || m_room.game->isQuiet(user) || m_room.seats().isKeptFor(user)) return;
    m_answered = {user, now()};
    m_room.say(here, line);
  });
}

// Once for some presents that follow each other.
void Crowd::answerPresent(const std::string& receiver, std::string_view gift) {
  constexpr double Apart = 30;
  if (receiver != m_person) m_hearers.next(receiver);  // to whom the person also talks then
  if (receiver != m_person && !turnsDown(gift)) m_hearers.earn(receiver, "present");
  if (!m_follows || receiver == m_person || (m_thanked && now() - *m_thanked < Apart)) return;
  m_thanked = now();
  answerSoon(receiver, Value::map({{"text", answerTo(turnsDown(gift) ? "turnedDown" : "present", {})}}));
}

void Crowd::invitePerson() {
  if (m_hasInvited || !m_room.find(m_person) || m_room.seats().placeOf(m_person)) return;
  m_hasInvited = true;
  m_room.invite(m_person);
}

void Crowd::keepQuiet(double seconds) { m_quietUntil = std::max(m_quietUntil, now() + seconds); }

double Crowd::quietSeconds() const {
  if (now() < m_quietUntil) return 0;
  return std::min(m_script.secondsUntil("says"), m_stageScript.secondsUntil("says"));
}

void Crowd::letIn(const Value& user) {
  const std::string id = user["kanuid"].text();
  if (m_room.find(id) || m_room.isElsewhere(id)) return;
  m_room.enter(m_people[id]);  // not as a game had him in its lists
  if (!m_room.find(id)) return;
  m_room.greet(m_people[id], !isPersonSittingDown());
  m_hearers.earn(id, "welcomed");
}

// On a stage and in a hut others wait for him to go, as does whoever has found him; whoever has said goodbye goes.
bool Crowd::talksWithPerson(const std::string& user) const {
  constexpr double Politely = 20;
  const Value couple = m_room.rules()["pair"];
  const auto isHe = [&user](const Value& each) { return sameId(each["kanuid"], user); };
  const bool isAwaited = std::ranges::any_of(couple.items(), isHe) ||
                         (m_room.seats().placeOf(user) && (m_room.info().has("stage") || m_room.isHut()));
  return user == m_answered.user && now() - m_answered.when < Politely && !isAwaited &&
         !m_hearers.leavesWithin(user, 0);
}

// Nobody goes whom the person has just heard answer her, nor whoever has found a seat meanwhile.
void Crowd::seeOff(const std::string& user) {
  if (talksWithPerson(user)) {
    return m_loop.after(ThinkingSeconds, m_life, [this, user, sat = bool(m_room.seats().placeOf(user))] {
      if (sat || !m_room.seats().placeOf(user)) seeOff(user);
    });
  }
  whenSilent(user, [this, user] {
    m_left[user] = now();
    m_room.leave(user);
  });
}

void Crowd::whenSilent(const std::string& user, std::function<void()> then) {
  if (!m_voices.speaks(user)) return then();
  m_loop.after(ThinkingSeconds, m_life, [this, user, then = std::move(then)] { whenSilent(user, then); });
}

bool Crowd::isLockedFor(std::string_view user) const {
  const bool isLocked = sameId(m_room.info()["owner"], m_person) && !m_room.rules()["password"].text().empty();
  return isLocked && !stays(user);
}

// A script that begins anew brings nobody back who has just said good night.
bool Crowd::hasJustLeft(std::string_view user) const {
  constexpr double Away = 180;
  const auto left = m_left.find(user);
  return left != m_left.end() && now() - left->second < Away;
}

// What he says then is for those who see him come.
bool Crowd::hasStayed(std::string_view user) const {
  constexpr double Greeting = 8;
  const auto stayed = m_stayed.find(user);
  return stayed != m_stayed.end() && now() - stayed->second < Greeting;
}

void Crowd::say(const Value& user, const Value& lines) {
  constexpr double Breath = 5;
  const Value line = m_phrases.next(lines, unsigned(m_turn), now());
  if (!line) return;
  keepQuiet(Breath);
  if (sameId(user["kanuid"], m_answered.user)) m_answered.user.clear();
  const std::string person = m_room.find(m_person)["name"].text();
  if (!person.empty() && line["text"].text().find(person) != std::string::npos)
    m_hearers.next(user["kanuid"].text());  // to whom she may answer
  m_room.say(user, line);
}

void Crowd::pause(const Value& player, const Value& step) {
  const std::string id = player["kanuid"].text();
  const double seconds = oneOf(step["seconds"]).num();
  if (seconds == 0 || !m_room.roundRuns() || !m_room.stand(id)) return;
  m_loop.after(seconds, m_life, [this, id, lines = step["line"]] {
    m_room.sit(id, {});
    if (const Value here = m_room.find(id); here && lines) say(here, lines);
  });
}

// A card comes when one first asks for a seat, and would lie under the words about whoever comes in.
bool Crowd::isPersonSittingDown() const {
  constexpr double Reading = 15;
  return m_satDown && now() - *m_satDown < Reading;
}

void Crowd::lookSoon() {
  const bool wantsSeat = m_room.queue().find(m_person) || m_room.seats().placeOf(m_person);
  if (!wantsSeat) {
    m_satDown.reset();
  } else if (!m_satDown) {
    m_satDown = now();
  }
  if (std::exchange(m_thinking, true)) return;
  m_loop.after(ThinkingSeconds, m_life, [this] {
    m_thinking = false;
    letUp();
    followStage();
    m_room.game->lookAround();
  });
}

void Crowd::letUp() {
  const Value first = m_room.queue().first();
  const std::string user = first["kanuid"].text();
  const auto seat = m_room.game->freeSeat(int(first["flagRole"].whole()));
  const std::string host = m_room.host();
  if (user.empty() || !seat || m_room.isClosed(seat->flag) || host.empty() || host == m_person || m_room.called(user))
    return;
  if (user == m_person) {
    m_room.call(user, *seat);
    m_hearers.earn(host, "thanks");
  } else {
    m_room.sit(user, *seat);
  }
}

}  // namespace kx::service
