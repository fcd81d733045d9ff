/*
 * Leads an undercover game through timed stages: the deal, a turn to speak for each player, the
 * vote, perhaps a second vote between two, and the result. Each stage is begun by enter(), which
 * keeps what follows in m_next, tells the room and sets a timer under m_stageTime. endStage()
 * brings the same continuation forward, so a stage ends in one way whether time runs out or
 * somebody acts. After a vote count() leads to putOut() or goOn(), and these begin another round()
 * or finish(). Players are known by seat number throughout, and seat 0 means nobody.
 */
#include "local_service/games/undercover/UndercoverGame.h"

#include <algorithm>
#include <map>
#include <utility>

#include "local_service/core/lists.h"
#include "local_service/room/Room.h"
#include "local_service/room/Voices.h"
#include "platform/values/Text.h"

namespace kx::service {
namespace {

enum Push : int { StageChanged = 1600, VoteCounted, GameOver };
enum Outcome : int { Draw = 0, CiviliansWin, UndercoverWins };
enum Guess : int { None = 0, Failed, Succeeded };

// A game needs four ready players, ends in a draw after round 50, and lets an undercover guess the
// word if he is voted out in round 1 or 2.
constexpr int Enough = 4, LastRound = 50, GuessRounds = 2;
constexpr int PatienceWithout = 40, PatienceWithHost = 60;  // seconds that a table waits for the person
constexpr double DealSeconds = 8, TurnSeconds = 30, SpeechSeconds = 8, VoteSeconds = 30, GuessSeconds = 30,
                 LookSeconds = 1.5;
constexpr std::string_view Games = "undercover_games";  // in each other words, also at the next visit

}  // namespace

// The draw seeds the votes, starts the choice of lines and stands in for the number of games where
// none is stored. m_games is read from m_own, so m_own has to stay declared before it.
UndercoverGame::UndercoverGame(Place place, const Value& words)
    : SeatedGame(place),
      m_words(words),
      m_rules(place.rules),
      m_own(place.own),
      m_games(int(m_own[Games].whole(place.draw))),
      m_picks(place.draw),
      m_chance(unsigned(place.draw) + 1) {}

std::shared_ptr<Game> beginUndercover(const GamePlace& place) {
  const Value words = place.rules["words"];
  return words ? std::make_shared<UndercoverGame>(place, words) : nullptr;
}

// Whoever has been voted out stays quiet until the result is shown, so that he can't influence the
// rest of the game.
bool UndercoverGame::isQuiet(std::string_view user) const {
  return isRunning() && m_stage != GameResult &&
         std::ranges::any_of(m_players, [user](const Player& player) { return player.user == user && player.isOut; });
}

void UndercoverGame::heard(const Value& command) {
  if (me() && command["spyVote"].num() == 1) choose(me()->seat, int(command["seatId"].whole()));
}

// Null for a seat that isn't in the game. Callers dereference the result at once, since the seats
// they pass were taken from m_players.
UndercoverGame::Player* UndercoverGame::at(int seat) {
  const auto player = std::ranges::find(m_players, seat, &Player::seat);
  return player == m_players.end() ? nullptr : &*player;
}

// Null when the person wasn't seated at the start of the game and only watches.
UndercoverGame::Player* UndercoverGame::me() {
  const auto player = std::ranges::find(m_players, m_person, &Player::user);
  return player == m_players.end() ? nullptr : &*player;
}

// ---- Before the game

void UndercoverGame::tableReady() {
  lead();
  const Value own = m_room.seats().find(m_person);
  // Counts the calls made while the table waits. A person at the table who doesn't lead is waited
  // for until she is ready. If she has no seat, the game may start from the 41st call on.
  ++m_waited;
  if (own["isTempHost"].num() == 1) {
    remind();
  } else if (own ? own["readyStatus"].num() == 1 : m_waited > PatienceWithout) {
    start();
  }
}

// The person leads, and hasn't begun. In somebody else's room the table goes on without her after a while.
void UndercoverGame::remind() {
  const std::string who = otherPlayer();
  // The remainder is 30 on calls 30, 90, 150 and so on, so the reminder comes back as long as she
  // leads. In somebody else's room she loses her seat on call 61.
  if (m_waited % PatienceWithHost == PatienceWithHost / 2) sayLater(who, m_rules["reminders"]["begin"], 0, m_stageTime);
  if (isAtHome() || m_waited <= PatienceWithHost || !m_room.stand(m_person)) return;
  sayLater(who, m_rules["reminders"]["without"], 0, m_stageTime);
  // The table without her counts its own patience from zero, or it would start at once.
  m_waited = 0;
}

bool UndercoverGame::start() {
  if (isRunning() || !areReady(Enough)) return false;
  const Value seated = m_room.info()["game_info"];
  m_players.clear();
  for (const Value& record : seated.items())
    m_players.push_back({record["kanuid"].text(), int(record["position"].whole())});
  // Order by seat decides both who speaks first and whom the index below hits.
  std::ranges::sort(m_players, {}, &Player::seat);
  m_own.set(Games, ++m_games);
  m_clues = {};
  // With six players the index moves on by one each game: game 1 gives 8 % 6 = 2, game 2 gives 15
  // % 6 = 3. The undercover therefore changes from game to game.
  m_players[std::size_t((m_games * 7 + 1) % int(m_players.size()))].role = Undercover;
  m_round = m_winner = m_waited = 0;
  round();
  return true;
}

// ---- Stages

void UndercoverGame::enter(Stage stage, double seconds, Then then) {
  // Everything that gameData() reads is set before tell(), or the room would be told the old stage
  // or countdown. Restarting m_stageTime then drops whatever the last stage had still planned.
  m_stage = stage;
  m_next = std::move(then);
  m_stageSeconds = seconds;
  m_stageEnd = m_loop.now() + seconds;
  tell();
  m_stageTime.restart();
  // m_next is emptied before the call, because the continuation usually enters the next stage and
  // sets m_next anew. Emptying it afterwards would wipe that.
  if (m_next) m_loop.after(seconds, m_stageTime, [this] { Then(std::exchange(m_next, nullptr))(); });
}

void UndercoverGame::tell() { m_room.push(gameData().set("eventid", StageChanged)); }

void UndercoverGame::endStage(double wait) {
  // The stage's own timer goes, and so do actions still planned in it, but m_next stays and runs
  // after the wait.
  m_stageTime.restart();
  m_loop.after(wait, m_stageTime, [this] { Then(std::exchange(m_next, nullptr))(); });
}

Record UndercoverGame::gameData() const {
  if (!isRunning()) return Value::map({{"stageType", int(Ready)}, {"seatInfos", readyInfos()}});
  int civilians = 0, undercover = 0;
  for (const Player& player : m_players) {
    if (!player.isOut) ++(player.role == Civilian ? civilians : undercover);
  }
  return Value::map(
      {{"stageType", m_stage},
       {"round", m_round},
       {"currentVoiceSeatId", m_speaker},
       {"countDown", int(m_stageEnd - m_loop.now())},
       {"stageTime", m_stageSeconds},
       {"winType", m_winner},
       {"roleInfos", Value::list({Value::map({{"type", int(Civilian)}, {"num", civilians}, {"name", "平民"}}),
                                  Value::map({{"type", int(Undercover)}, {"num", undercover}, {"name", "卧底"}})})},
       {"seatInfos", seatInfos()}});
}

Value UndercoverGame::readyInfos() const {
  Record list = Value::list();
  for (const Value& record : m_room.info()["game_info"].items()) {
    list.add(Value::map({{"kanuid", record["kanuid"]},
                         {"seatId", record["position"]},
                         {"readyStatus", record["readyStatus"].whole()}}));
  }
  return list;
}

// What the others are and which word they have nobody is told.
Value UndercoverGame::seatInfos() const {
  const bool isVote = m_stage == Voting || m_stage == PKVote;
  Record list = Value::list();
  for (const Player& player : m_players) {
    const bool isOwn = player.user == m_person;
    // A roleType of 0 hides the role of the others. voteSeat keeps the last choice until the next
    // vote() clears it, while votes is filled only during a vote.
    Record info = Value::map({{"kanuid", player.user},
                              {"seatId", player.seat},
                              {"voiceState", 1},
                              {"roleType", isOwn ? int(player.role) : 0},
                              {"roleStatus", player.isOut ? 2 : 1},
                              {"canVote", isVote && !player.isOut && isHere(player.user) ? 1 : 0},
                              {"beVote", isVote && std::ranges::count(m_candidates, player.seat) ? 1 : 0},
                              {"voteStatus", player.vote ? 1 : 2},
                              {"voteSeat", player.vote},
                              {"votes", listOf(isVote ? votersOf(player.seat) : std::vector<int>())},
                              {"readyStatus", 1}});
    if (isOwn) info.set("word", Value::map({{player.word(), words()[player.word()]}}));
    list.add(info);
  }
  return list;
}

// start() raises m_games first, so game 1 uses pair 0, and with ten pairs game 11 uses pair 0
// again. The lower bound of 1 avoids a division by zero on an empty list.
Value UndercoverGame::words() const { return m_words[(m_games - 1) % std::max(m_words.size(), 1)]; }

std::vector<int> UndercoverGame::living() const {
  std::vector<int> seats;
  for (const Player& player : m_players) {
    if (!player.isOut) seats.push_back(player.seat);
  }
  return seats;
}

std::vector<int> UndercoverGame::votersOf(int seat) const {
  std::vector<int> seats;
  for (const Player& player : m_players) {
    if (player.vote == seat) seats.push_back(player.seat);
  }
  return seats;
}

// ---- A round

void UndercoverGame::round() {
  ++m_round;
  for (const Player& player : m_players) {  // whoever was taken off his seat is back for the next round
    if (player.user != m_person) m_room.sit(player.user, {m_room.seats().gameFlag(), player.seat});
  }
  m_candidates = living();
  // Both calls of living() run when they are needed, not here. The candidates are thus those still
  // in the game once the speeches are over.
  const auto talk = [this] { speeches(Speak, living(), [this] { vote(Voting, living()); }); };
  // Set before the deal is announced, so that the room already sees who will begin.
  m_speaker = living().front();
  if (m_round == 1) return enter(Start, DealSeconds, talk);
  talk();
}

void UndercoverGame::speeches(Stage stage, std::vector<int> seats, Then then) {
  // Presence is checked turn by turn. With seats 2, 4 and 5 left and 2 away, seat 4 speaks and
  // only 5 remains for later. If nobody is left, the next step follows without a stage.
  const auto next = std::ranges::find_if(seats, [this](int seat) { return isHere(at(seat)->user); });
  if (next == seats.end()) return then();
  m_speaker = *next;
  seats.erase(seats.begin(), next + 1);  // whoever comes back before his turn still has it
  enter(stage, TurnSeconds, [this, stage, seats, then] { speeches(stage, seats, then); });
  // This has to follow enter(), which would drop the timers that describe() sets.
  if (at(m_speaker) != me()) describe(*at(m_speaker));
}

void UndercoverGame::describe(const Player& player) {
  m_voices.speak(player.user, SpeechSeconds - 2);
  const Value clues = words()[player.role == Civilian ? "goodLines" : "badLines"];
  // Defences are used only in the speeches between two, and the usual clues fill in where the
  // rules have none.
  const Value defences = m_stage == PKSpeak ? m_rules["defences"] : Value(), lines = defences ? defences : clues;
  const Value line = m_clues.next(lines, unsigned(m_picks++));
  // The user is looked up again when the line is due, as he may have left the room within the two
  // seconds.
  m_loop.after(2, m_stageTime, [this, user = player.user, line] {
    if (const Value here = m_room.find(user)) m_room.say(here, Value::map({{"text", line}}));
  });
  m_loop.after(SpeechSeconds, m_stageTime, [this] { endStage(); });
}

bool UndercoverGame::skip() {
  if ((m_stage != Speak && m_stage != PKSpeak) || !me() || me()->seat != m_speaker) return false;
  endStage();
  return true;
}

// Now and then the right one.
int UndercoverGame::talkedAbout() {
  constexpr unsigned OneIn = 10;
  // With six candidates, the undercover among them, he is hit in 1/10 + 9/10 × 1/6 = 25% of the
  // votes. The candidates must not be empty, or the remainder below divides by zero.
  const auto found = std::ranges::find_if(m_candidates, [this](int seat) { return at(seat)->role == Undercover; });
  if (found != m_candidates.end() && m_chance() % OneIn == 0) return *found;
  return m_candidates[m_chance() % m_candidates.size()];
}

// Most go with the talk, and between two of them all do, so that somebody is voted out.
void UndercoverGame::vote(Stage stage, std::vector<int> candidates) {
  constexpr unsigned All = 10, WithTheTalk = 6;
  m_speaker = 0;
  m_candidates = std::move(candidates);
  // A vote of 0 means not yet chosen, so a second vote has to clear the first one.
  for (Player& player : m_players) player.vote = 0;
  enter(stage, VoteSeconds, [this] { count(); });
  double when = 3;
  const int talked = talkedAbout();
  for (const int seat : living()) {
    if (at(seat) == me()) continue;
    // The first votes after 4.5 seconds and the others 1.5 apart, so that five are done after 10.5
    // of the 30 seconds.
    m_loop.after(when += 1.5, m_stageTime, [this, seat, talked] {
      std::vector<int> others = m_candidates;
      std::erase(others, seat);
      // Whoever is talked about picks somebody else. In a first vote six in ten follow the talk,
      // and the rest pick at random, which may hit the same seat.
      const bool agrees = seat != talked && (m_stage == PKVote || m_chance() % All < WithTheTalk);
      if (!others.empty()) choose(seat, agrees ? talked : others[m_chance() % others.size()]);
    });
  }
}

void UndercoverGame::choose(int voter, int seat) {
  Player* player = at(voter);
  const bool isVote = m_stage == Voting || m_stage == PKVote;
  // Votes of the person and of the others both pass here. A choice is final, nobody votes for
  // himself, and only candidates count.
  if (!isVote || player->isOut || !isHere(player->user) || player->vote || voter == seat ||
      !std::ranges::count(m_candidates, seat))
    return;
  player->vote = seat;
  tell();
  // Those who are out or away aren't waited for. The short wait lets the room see the last vote
  // before it is counted.
  const bool allHave = std::ranges::all_of(
      m_players, [this](const Player& each) { return each.isOut || each.vote || !isHere(each.user); });
  if (allHave) endStage(LookSeconds);
}

void UndercoverGame::count() {
  std::map<int, int> counts;
  int most = 0;
  Record record = Value::list();
  std::vector<int> first, waivers;
  for (const int seat : living()) {
    const std::vector<int> voters = votersOf(seat);
    if (!at(seat)->vote) waivers.push_back(seat);
    if (!voters.empty()) record.add(described(*at(seat)).set("votes", listOf(voters)));
    // A higher number starts the list of leaders anew and an equal one joins it: 2, 3, 3 leaves
    // the two seats with 3. Without any vote the list stays empty and nobody goes out.
    if (int(voters.size()) > most) most = int(voters.size()), first.clear();
    if (most && int(voters.size()) == most) first.push_back(seat);
  }
  // Read now, because enter() replaces the stage before the continuation runs.
  const bool wasPK = m_stage == PKVote;
  Record leaders = Value::list();
  for (const int seat : first) leaders.add(described(*at(seat)));
  // Done before enter(), so that the stage it announces already shows him as out.
  if (first.size() == 1) at(first.front())->isOut = true;
  enter(VotingResult, 6, [this, first, wasPK] {
    if (first.size() == 1) return putOut(*at(first.front()));
    // Two leaders speak and face a second vote once. Three or more, or another tie, put nobody out
    // and the game goes on.
    if (first.size() == 2 && !wasPK) return speeches(PKSpeak, first, [this, first] { vote(PKVote, first); });
    goOn();
  });
  m_room.push(Value::map(
      {{"eventid", VoteCounted}, {"outOrPkUsers", leaders}, {"users", record}, {"waivers", listOf(waivers)}}));
}

Record UndercoverGame::described(const Player& player) const {
  const Value user = m_room.seats().find(player.user);
  return Value::map({{"seatId", player.seat},
                     {"role", player.role == Civilian ? "平民" : "卧底"},
                     {"userInfo", Value::map({{"avatar", user["avatar"]}, {"sex", user["sex"]}})}});
}

void UndercoverGame::putOut(Player& player) {
  if (player.role == Civilian) return goOn();
  if (m_round > GuessRounds || !isHere(player.user)) return finish(CiviliansWin, None);
  // Silence until the end counts as a failed guess.
  enter(GuessWord, GuessSeconds, [this] { finish(CiviliansWin, Failed); });
  // The others are no good at it.
  if (&player != me()) m_loop.after(6, m_stageTime, [this] { endStage(); });
}

bool UndercoverGame::guess(const std::string& word, bool givesUp) {
  if (m_stage != GuessWord || !me() || me()->role != Undercover) return false;
  const bool isRight = !givesUp && trimmed(word) == words()["goodWord"].text();
  // This replaces the continuation that putOut() left, which would report a failure in any case.
  // endStage() then runs it.
  m_next = [this, isRight] { finish(isRight ? UndercoverWins : CiviliansWin, isRight ? Succeeded : Failed); };
  endStage();
  return true;
}

void UndercoverGame::goOn() {
  int civilians = 0, undercover = 0;
  for (const Player& player : m_players) {
    if (!player.isOut) ++(player.role == Civilian ? civilians : undercover);
  }
  if (!undercover) return finish(CiviliansWin, None);
  // With a single undercover this ends the game when one civilian is left, since a vote between
  // two could decide nothing.
  if (civilians <= undercover) return finish(UndercoverWins, None);
  if (m_round < LastRound) return round();
  finish(Draw, None);
}

void UndercoverGame::finish(int winner, int guessStatus) {
  m_winner = winner;
  Record civilians = Value::list(), undercover;
  for (const Player& player : m_players) {
    if (player.role == Undercover) undercover = described(player);
    if (player.role == Civilian) civilians.add(described(player));
  }
  const Value word = Value::map({{"goodWord", words()["goodWord"]}, {"badWord", words()["badWord"]}});
  enter(GameResult, 12, [this] {
    // Ready has no timer and isn't entered through enter(). It must be set before tell(), which
    // then reports who is ready for the next game.
    m_stage = Ready;
    resetReady();
    tell();
    m_room.freeKeptSeats();
  });
  m_room.push(Value::map({{"eventid", GameOver},
                          {"winType", winner},
                          {"guessStatus", guessStatus},
                          {"word", word},
                          {"civilianUsers", civilians},
                          {"spyUser", undercover}}));
  constexpr double Reading = 5;
  // The first civilian by seat who is still in the room and isn't the person comments on the
  // result, within the 12 seconds that it is shown.
  const auto speaker = std::ranges::find_if(m_players, [this](const Player& player) {
    return player.role == Civilian && player.user != m_person && m_room.find(player.user);
  });
  if (speaker != m_players.end())
    sayLater(speaker->user, m_rules["verdicts"][Value(winner).text()], Reading, m_stageTime);
}

}  // namespace kx::service
