/*
 * Plays the people of a room who have no phone: they come, speak, act and go by script, and answer
 * the person. followScript starts one script for the file and one for the current stage. A step
 * that is due goes through play, which finds its actor, has timely check and fill it, and runs the
 * act. m_turn chooses where a script offers several people or lines, so rounds differ. Changes in
 * the room arrive at lookSoon, which waits a moment and then fills a seat, follows the stage and
 * lets the game react.
 */
#include "local_service/room/Crowd.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "local_service/core/fill.h"
#include "local_service/room/Bonds.h"
#include "local_service/room/Game.h"
#include "local_service/room/Room.h"
#include "local_service/room/acts.h"
#include "local_service/room/userPk.h"
#include "platform/time/Loop.h"
#include "platform/values/Json.h"

namespace kx::service {
namespace {

// Besides the pause before an answer, this is how often whenSilent asks again and how long
// lookSoon gathers changes.
constexpr double ThinkingSeconds = 1.5;

}  // namespace

Crowd::Crowd(Loop& loop, Room& room, const Value& file, Record people, std::string_view person, int draw)
    : m_loop(loop),
      m_room(room),
      m_file(file),
      m_people(std::move(people)),
      m_person(person),
      m_voices(loop, room),
      m_script(
          loop,
          [this](const Value& step, int round) {
            const bool isShow = m_file["info"].has("stage");  // which has rounds of its own
            // The exchange stands first so that the round is noted in a show as well. There the
            // turn moves on in followStage instead, when the show ends.
            if (std::exchange(m_round, round) < round && !isShow) ++m_turn;
            play(step, round);
          },
          [this] { return m_room.game->waits(); }),
      m_stageScript(
          loop, [this](const Value& step, int round) { play(step, round); }, [this] { return m_room.game->waits(); }),
      m_turn(draw) {
  room.onChange = [this] { lookSoon(); };
}

// All that a step's placeholders can be filled from. timely adds the people whom the step talks
// about.
Record Crowd::known(const Value& user) const {
  return Value::map({{"who", user},
                     {"me", m_room.find(m_person)},
                     {"room", m_room.info()},
                     {"loves", m_room.bonds().lovesOf(m_person)},
                     {"hasCub", int(bool(m_room.bonds().cubOf(m_person)))},
                     {"left", m_room.rules()["left"]},        // the room from which the person came, by id
                     {"taken", m_room.rules()["taken"]},      // those that her clan had then
                     {"callers", m_room.rules()["callers"]},  // who of it was in each
                     {"clock", std::int64_t(now())}});        // by which phones tell old news from new
}

double Crowd::now() const { return m_loop.now(); }

// ---- Scripts

void Crowd::followScript() {
  // Further calls do nothing until changeGame clears the flag; otherwise the script would start
  // over.
  if (std::exchange(m_follows, true)) return;
  m_script.begin(m_file);
  followStage();
}

void Crowd::changeGame(const Value& file, std::function<void()> then) {
  // The file comes first, as arrive and seeOffOthers read it. An emptied stage makes followStage
  // begin again even if the new game has a stage of the same name.
  m_file = file;
  m_stage.clear();
  m_follows = false;
  arrive(file, std::move(then));
  followScript();
}

void Crowd::arrive(const Value& file, std::function<void()> then) {
  constexpr double Apart = 0.6;
  // Drops comings and goings that were still planned for the game before.
  m_arrivals.restart();
  double when = 0;
  for (const Value& id : file["people"].items()) {
    if (id.text() == m_person) continue;
    // The third guest comes after 1.8 seconds. The person is skipped without leaving a gap.
    m_loop.after(when += Apart, m_arrivals,
                 [this, user = Value(m_people[id.text()]), seat = file["seated"][id.text()]] {
                   letIn(user);
                   if (seat) m_room.sit(user["kanuid"].text(), {int(seat[0].whole()), int(seat[1].whole())});
                 });
  }
  // Due at the moment of the last arrival, or right away if nobody is to come.
  m_loop.after(when, m_arrivals, std::move(then));
  seeOffOthers(when);
}

// One after another, when all who are wanted for the new game have found a seat.
void Crowd::seeOffOthers(double after) {
  constexpr double Soon = 20, Apart = 4;
  // If the last guest comes after 1.8 seconds, the first goodbye is due at 25.8 and the next at
  // 29.8.
  double when = after + Soon;
  const std::string script = toJson(m_file);
  for (const Value& user : m_room.people().items()) {
    const std::string id = user["kanuid"].text();
    // Anybody whose id stands anywhere in the file has a part. The quotes keep "1" from being
    // found in "12".
    const bool hasPart = script.find('"' + id + '"') != script.npos;
    if (id == m_person || hasPart || stays(id)) continue;
    m_loop.after(when += Apart, m_arrivals, [this, id] {
      // Asked again when the time has come, since he may have found a seat or joined the queue
      // meanwhile.
      if (!m_room.seats().placeOf(id) && !m_room.queue().find(id)) seeOff(id);
    });
  }
}

bool Crowd::stays(std::string_view user) const {
  // Managers and those whom the person loves are neither sent away for a new game nor kept out by
  // a password.
  return m_room.managedBy(user) || m_room.bonds().lovesOf(m_person)[user];
}

void Crowd::followStage() {
  const std::string stage = m_room.info()["stage"].text("0");
  // Every look at the room comes by here, so an unchanged stage must not begin its script anew.
  if (!m_follows || m_stage == stage) return;
  // An empty m_stage means that no stage has been followed yet, and opening at "0" ends no show.
  if (stage == "0" && !m_stage.empty()) ++m_turn;  // a show has ended
  m_stage = stage;
  m_stageScript.begin(m_file["stages"][stage]);
}

void Crowd::play(const Value& step, int round) {
  const Act& act = actOf(m_room, step["does"].text());
  const Value user = actor(step["who"]);
  const bool isOwn = sameId(user["kanuid"], m_person);  // who has a phone acts himself
  // With "every" at 3 a step plays in rounds 0, 3 and 6; without it, in each round. A step marked
  // "once" plays in round 0 alone.
  if (isOwn || (step["once"].flag() && round > 0) || round % step["every"].whole(1) != 0) return;
  if (step["does"].text() == "enters") {
    const std::string id = user["kanuid"].text();
    if (isLockedFor(id) || (round > 0 && hasJustLeft(id))) return;
    m_left.erase(id);
  }
  // A step that doesn't fit now is dropped for this round and not put off.
  if (const Value now = timely(step, user)) act.run(*this, user, now);
}

bool Crowd::areHere(const Value& users) const {
  // Naming nobody counts as being here, so a step without an addressee passes. Of a list,
  // everybody has to be in the room.
  if (!users.isList()) return users.text().empty() || m_room.find(users.text());
  const auto all = users.items();
  return std::all_of(all.begin(), all.end(), [this](const Value& each) { return areHere(each); });
}

Value Crowd::timely(const Value& step, const Value& user) {
  const int flag = m_room.seats().gameFlag();
  const bool comes = step["does"].text() == "enters", hasName = step.has("who"), calls = step["callsPlayers"].flag();
  const bool sits = m_room.seats().placeOf(m_person).has_value();
  // Whoever enters can't be here yet; any other actor must be.
  if (hasName && (!user || (!comes && !areHere(user["kanuid"])))) return {};
  // With "toVisitors" true the step waits for a person without a seat, with false for one who has
  // a seat. Left out, it fits both.
  if (step.has("toVisitors") && step["toVisitors"].flag() == sits) return {};
  if (step["toCouple"].flag() && !m_room.hasNewCouple()) return {};
  if (step.has("withPerson") && step["withPerson"].flag() != isPersonsDeal()) return {};
  if (step.has("inRound") && step["inRound"].flag() != m_room.roundRuns()) return {};
  // Calling for players makes sense only while the person has no seat, the game's seats are open
  // and one of them is free.
  if (calls && (sits || m_room.isClosed(flag) || !m_room.seats().free({flag, 0}))) return {};
  Record known = this->known(user);
  // Both name people for the words to come. They have to be in the room and be somebody other than
  // the speaker, and for "misses" their seat must be kept for them while they are away.
  for (const std::string_view bond : {"about", "misses"}) {
    for (const auto& [name, who] : step[bond].entries()) {
      const Value person = m_room.find(actor(who)["kanuid"].text());
      const bool isAway = m_room.seats().isKeptFor(person["kanuid"].text());
      if (!person || sameId(person["kanuid"], user["kanuid"]) || (bond == "misses" && !isAway)) return {};
      known.set(name, person);
    }
  }
  const Value filled = fill(step, known);
  // If filling has lost the "whom", its placeholder stood for nobody, and the words would have no
  // addressee.
  const bool isForNobody = step.has("whom") && !filled.has("whom");
  return !isForNobody && areHere(filled["whom"]) ? filled : Value();
}

bool Crowd::isPersonsDeal() const {
  const Value deal = m_room.info()["sold"];
  return sameId(deal["seller"], m_person) || sameId(deal["buyer"], m_person);
}

Value Crowd::oneOf(const Value& choice) const {
  // Turn 7 of three choices takes index 1. An empty list is handed back as it is, which also
  // avoids dividing by its size of 0.
  return choice.isList() && !choice.empty() ? choice[m_turn % choice.size()] : choice;
}

Value Crowd::actor(const Value& who) {
  const int flag = m_room.seats().gameFlag();
  if (who.isList()) {  // those first who belong to nobody, and whom the game suits
    Value other;
    // Goes once around from the current turn: at turn 4 three names are tried as 1, 2, 0.
    for (int tries = 0; tries < who.size(); ++tries) {
      const std::string next = who[(m_turn + tries) % who.size()].text();
      const Value sale = m_room.info()["sold"];  // of a moment ago
      const bool isSold = sameId(sale["seller"], next) || sameId(sale["buyer"], next) || m_room.hasJustBought(next);
      if (isSold || !m_room.find(next) || m_room.seats().placeOf(next)) continue;
      if (!m_room.bonds().isTaken(next) && m_room.game->suits(next)) return m_people[next];
      // The first who is here and has no seat is remembered, though he is taken or doesn't suit,
      // in case nobody better follows.
      if (!other) other = m_people[next];
    }
    return other;
  }
  const std::string name = who.text();
  if (!name.starts_with('@')) {  // in a hut somebody who looks in, and not one of the two
    const Value user = m_people[name];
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
  // "@3" is whoever sits on seat 3 of the game. A bare "@" is the first one seated from seat 1 on,
  // the person left out.
  if (name != "@") return m_room.seats().at({flag, int(Value(name.substr(1)).whole())});
  for (int seat = 1; m_room.seats().exists({flag, seat}); ++seat) {
    const Value user = m_room.seats().at({flag, seat});
    if (user && !sameId(user["kanuid"], m_person)) return user;
  }
  return {};
}

// ---- Answers

// Nobody reads what she writes. The first line gets the room's own greeting; after that somebody nods, whoever is
// marked or named first.
void Crowd::hear(const Value& line) {
  constexpr double HerTurn = 15;
  const std::string said = line["text"].text();
  if (said.empty()) return;
  // Comes before the search for a hearer, so others hold back even if nobody answers her.
  keepQuiet(HerTurn);  // while she writes on
  std::vector<std::string> hearers;
  for (const Value& each : m_room.people().items()) {
    const std::string id = each["kanuid"].text();
    if (!canAnswer(id)) continue;
    const bool isCalled = sameId(line["markedKanuid"], id) || said.find(each["name"].text()) != said.npos;
    // Somebody called by name answers without touching m_heard, so the room's greeting is still
    // due for her first line to nobody in particular.
    if (isCalled) return answerSoon(id, Value::map({{"text", nod()}}));
    hearers.push_back(id);
  }
  // If no greeting fits, somebody nods instead. With three hearers the second such line goes to
  // index 2 and the third to index 0.
  if (hearers.empty() || (m_heard++ == 0 && greetPerson())) return;
  answerSoon(hearers[std::size_t(m_heard) % hearers.size()], Value::map({{"text", nod()}}));
}

// What two say in a hut is for nobody else.
bool Crowd::canAnswer(std::string_view user) const {
  const bool isWitness = m_room.isHut() && !m_room.seats().placeOf(user);
  return user != m_person && m_room.find(user) && !isWitness && !m_room.seats().isKeptFor(user) &&
         !m_room.game->isQuiet(user);
}

bool Crowd::greetPerson() {
  for (const Value& each : m_file["greetings"].items()) {
    // Greetings are written like steps and pass the same conditions; the first that fits is used.
    const Value user = actor(each["who"]), greeting = timely(each, user);
    if (!greeting || !canAnswer(user["kanuid"].text())) continue;
    answerSoon(user["kanuid"].text(), greeting["line"]);
    return true;
  }
  return false;
}

void Crowd::answerSoon(const std::string& user, const Value& line) {
  m_loop.after(ThinkingSeconds, m_life, [this, user, line] {
    // Asked again, because he may have left or fallen silent while he was thinking.
    if (canAnswer(user)) m_room.say(m_room.find(user), line);
  });
}

void Crowd::invitePerson() {
  // The one invitation isn't used up by a call that comes while she is away or has a seat.
  if (m_hasInvited || !m_room.find(m_person) || m_room.seats().placeOf(m_person)) return;
  m_hasInvited = true;
  m_room.invite(m_person);
}

// The later end wins: the 5 seconds after somebody's line don't shorten the 15 that she was given.
void Crowd::keepQuiet(double seconds) { m_quietUntil = std::max(m_quietUntil, now() + seconds); }

double Crowd::quietSeconds() const {
  if (now() < m_quietUntil) return 0;
  // Whichever script speaks sooner ends the pause, so small talk can see whether there is room for
  // it.
  return std::min(m_script.secondsUntil("says"), m_stageScript.secondsUntil("says"));
}

void Crowd::letIn(const Value& user) {
  const std::string id = user["kanuid"].text();
  if (m_room.find(id) || m_room.isElsewhere(id)) return;
  m_room.enter(m_people[id]);  // not as a game had him in its lists
  // Greets nobody whom the room didn't take in.
  if (!m_room.find(id)) return;
  m_room.greet(m_people[id], !isPersonSittingDown());
}

void Crowd::seeOff(const std::string& user) {
  whenSilent(user, [this, user] {
    m_left[user] = now();
    m_room.leave(user);
  });
}

void Crowd::whenSilent(const std::string& user, std::function<void()> then) {
  // Runs at once if he isn't speaking, otherwise asks again every 1.5 seconds. seeOff relies on
  // this so that nobody vanishes in the middle of a sentence.
  if (!m_voices.speaks(user)) return then();
  m_loop.after(ThinkingSeconds, m_life, [this, user, then = std::move(then)] { whenSilent(user, then); });
}

bool Crowd::isLockedFor(std::string_view user) const {
  return !m_room.rules()["password"].text().empty() && !stays(user);
}

// A script that begins anew brings nobody back who has just said good night.
bool Crowd::hasJustLeft(std::string_view user) const {
  constexpr double Away = 180;
  const auto left = m_left.find(user);
  return left != m_left.end() && now() - left->second < Away;
}

void Crowd::say(const Value& user, const Value& lines) {
  constexpr double Breath = 5;
  const Value line = m_phrases.next(lines, unsigned(m_turn), now());
  // With no line to say, no silence is asked of the others either.
  if (!line) return;
  keepQuiet(Breath);
  m_room.say(user, line);
}

void Crowd::pause(const Value& player, const Value& step) {
  const std::string id = player["kanuid"].text();
  const double seconds = oneOf(step["seconds"]).num();
  // Standing up comes last because it changes the room: without seconds or a running round he has
  // to keep his seat.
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
  // m_satDown is when she first asked for a seat. Moving from the queue to a seat doesn't renew
  // it, and giving up both clears it.
  if (!wantsSeat) {
    m_satDown.reset();
  } else if (!m_satDown) {
    m_satDown = now();
  }
  // One look is planned at a time, and further changes within the 1.5 seconds share it.
  if (std::exchange(m_thinking, true)) return;
  m_loop.after(ThinkingSeconds, m_life, [this] {
    // Cleared before the work below, so that changes made by it can plan the next look.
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
  // Where the person is the host she decides herself who comes up, and without a host nobody does.
  // Whoever has been called already isn't called twice.
  if (user.empty() || !seat || m_room.isClosed(seat->flag) || host.empty() || host == m_person || m_room.called(user))
    return;
  // The person is only called and takes the seat herself; the others sit down right away.
  if (user == m_person) {
    m_room.call(user, *seat);
  } else {
    m_room.sit(user, *seat);
  }
}

}  // namespace kx::service
