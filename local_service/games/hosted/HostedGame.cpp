/*
 * Runs the rounds of a game that is not really played here. Who plays stands in the readyStatus of
 * the seats' records, and start sets it, calls begun and sets a timer. Either that timer or a
 * caller reaches finishRound, which collects the players, lets ended name the winner and keeps the
 * result for table. The person counts as joined only while m_hasJoined is set and he has a seat.
 */
#include "local_service/games/hosted/HostedGame.h"

#include <algorithm>

#include "local_service/games/hosted/BilliardsGame.h"
#include "local_service/room/Room.h"

namespace kx::service {
namespace {

enum HostedPush : int { ReadyChanged = 11000, GameChanged = 11102 };
enum Status : int { NotReady, Ready, Plays };
// In seconds: a round without the person whose game names no length, the rest of a round that is
// cut short, a round with the person, and how long he is barred after running away.
constexpr double RoundSeconds = 30, LastMoves = 1, OwnRoundSeconds = 180, Penalty = 60;
constexpr int AllSeats = 8;

}  // namespace

HostedGame::HostedGame(Place place, const Value& games, std::string_view first, int mask)
    : SeatedGame(place),
      m_games(games),
      m_words(place.data["after_a_round"]),
      m_mask(mask),
      m_game(first),
      m_chance(unsigned(place.draw)) {}

std::shared_ptr<Game> beginHostedGame(const GamePlace& place) {
  const Value games = place.rules["games"], billiards = place.rules["billiards"];
  // Billiards goes first, so rules that name both give a BilliardsGame. Such a place must bring
  // its book, which is dereferenced here.
  if (billiards) return std::make_shared<BilliardsGame>(place, billiards, place.mask, *place.billiards);
  if (!games) return nullptr;
  return std::make_shared<HostedGame>(place, games, place.room.info()["mini_game"].text(), place.mask);
}

// ---- Which game

Value HostedGame::game() const {
  for (const Value& game : m_games.items()) {
    if (sameId(game["gameId"], m_game)) return game;
  }
  // An absent value counts as false, which is how choose, tableReady and start notice that there
  // is no game.
  return {};
}

Value HostedGame::list() const {
  Record list = Value::list();
  // Each game is copied, so that the status, 1 for the chosen one and 0 for others, stays out of
  // m_games.
  for (const Value& game : m_games.items()) list.add(game.copy().set("status", int(sameId(game["gameId"], m_game))));
  return list;
}

bool HostedGame::choose(std::string_view id) {
  if (m_game == id) return false;
  const std::string before = std::exchange(m_game, std::string(id));
  // The new id is stored first because game() looks for m_game. If nothing is found, the old one
  // is put back and the round goes on.
  if (!game()) return m_game = before, false;
  m_room.info().set("mini_game", m_game);  // nobody asks any more which one it shall be
  // Comes before the statuses are cleared, as finishRound finds its players by them. The result it
  // leaves is dropped below, since it belongs to the game before.
  finishRound();
  for (const Record& record : m_room.info().part("game_info").parts()) setStatus(record, NotReady);
  m_hasJoined = false;
  m_result = {};
  m_room.push(game().copy().set("eventid", GameChanged));
  return true;
}

// ---- Who is in it

// He may have left his seat meanwhile.
bool HostedGame::hasJoined() const { return m_hasJoined && m_room.seats().find(m_person); }
// Others are in the game as soon as they sit; the person has to join as well.
bool HostedGame::isIn(const Value& record) const { return m_hasJoined || !sameId(record["kanuid"], m_person); }

bool HostedGame::isPlaying() const {
  return hasJoined() && m_room.seats().find(m_person)["readyStatus"].whole() == Plays;
}

// Fractions are cut off, so 59.4 seconds are told as 59.
int HostedGame::barredFor() const { return int(std::max(m_barredUntil - m_loop.now(), 0.)); }

bool HostedGame::join() {
  if (!m_room.seats().find(m_person) && !m_room.sit(m_person, {m_room.seats().gameFlag(), 0})) return false;
  // The others have only passed the time, and soon have a winner.
  if (!std::exchange(m_hasJoined, true) && m_isRunning) endRoundAfter(LastMoves);
  changed();
  return true;
}

void HostedGame::leave() {
  // Cleared first, so that a round which ends through ranAway no longer counts as the person's
  // own, and nobody speaks to him about it.
  if (!std::exchange(m_hasJoined, false)) return;
  const Record record = m_room.seats().find(m_person);
  // The status must still say Plays here, or a finishRound called from ranAway would miss the one
  // who left.
  if (record["readyStatus"].whole() == Plays) ranAway();
  if (record) setStatus(record, NotReady);
  changed();
}

// Nobody plays against somebody who has gone.
void HostedGame::leaves(std::string_view user) {
  if (user == m_person) return leave();
  if (m_room.seats().find(user)["readyStatus"].whole() != Plays) return;
  const auto records = m_room.info()["game_info"].items();
  const auto playOn = std::ranges::count_if(records, [user](const Value& record) {
    return record["readyStatus"].whole() == Plays && !sameId(record["kanuid"], user);
  });
  // The one who leaves isn't counted. Of three players two go on, but of two only one is left and
  // the round soon ends.
  if (playOn < 2) endRoundAfter(LastMoves);
}

void HostedGame::ranAway() { m_barredUntil = m_loop.now() + Penalty; }

void HostedGame::getReady(bool ready) {
  const Record record = m_room.seats().find(m_person);
  if (record && m_hasJoined && record["readyStatus"].whole() != Plays) setStatus(record, ready ? Ready : NotReady);
}

void HostedGame::setStatus(Record record, int status) {
  // Only real changes are pushed, so callers may set a status without looking first.
  if (record["readyStatus"].whole() == status) return;
  record.set("readyStatus", status);
  m_room.push(Value::map({{"eventid", ReadyChanged}, {"seat", record["position"]}, {"readyStatus", status}}));
}

// ---- Rounds

void HostedGame::tableReady() {
  changed();
  // Without the person a round begins by itself; once he has joined, somebody has to start it.
  if (!hasJoined() && game()) start();
}

// The person comes first where not all can play at once.
std::vector<Record> HostedGame::nextPlayers() {
  std::vector<Record> players;
  for (const Record& record : m_room.info().part("game_info").parts()) {
    if (isIn(record)) players.insert(sameId(record["kanuid"], m_person) ? players.begin() : players.end(), record);
  }
  // With five people in a game for two, the person and the first of the others play. A game that
  // names no number takes up to eight.
  players.resize(std::min(players.size(), std::size_t(game()["players"].whole(AllSeats))));
  return players;
}

bool HostedGame::start() {
  if (m_isRunning || !game()) return false;
  m_isRunning = true;
  m_result = {};
  for (const Record& record : nextPlayers()) setStatus(record, Plays);
  begun();
  endRoundAfter(hasJoined() ? OwnRoundSeconds : game()["seconds"].num(RoundSeconds));
  return true;
}

void HostedGame::endRoundAfter(double seconds) {
  // Restarting replaces the end that was set before, so a round can be shortened.
  m_round.restart();
  m_loop.after(seconds, m_round, [this] { finishRound(); });
}

void HostedGame::finishRound() {
  // Lets a round end only once, whether the timer or somebody's request comes first.
  if (!std::exchange(m_isRunning, false)) return;
  m_round.restart();
  // Has to be asked before the loop below, which resets the status that isPlaying reads.
  const bool isOwn = isPlaying();
  Record players = Value::list(), records = Value::list();
  for (const Record& record : m_room.info().part("game_info").parts()) {
    if (record["readyStatus"].whole() != Plays) continue;
    // The person goes to the front of the records, on which speakOf and the billiards rely, while
    // players keeps the order of the seats.
    records.insert(sameId(record["kanuid"], m_person) ? 0 : records.size(), record);
    players.add(Value::map(
        {{"uid", makersId(record["kanuid"].text())}, {"kanuid", record["kanuid"]}, {"name", record["name"]}}));
    setStatus(record, NotReady);
    if (isOwn && !sameId(record["kanuid"], m_person)) m_partners.insert(record["kanuid"].text());
  }
  ++m_rounds;
  const Value won = ended(records)["kanuid"];
  if (players.empty()) return;
  Value winner;
  for (const Value& player : players.items()) {
    if (sameId(player["kanuid"], won)) winner = player;
  }
  m_result = Value::map({{"round", m_rounds}, {"winner", winner}, {"players", players}});
  if (isOwn) speakOf(winner, records);
}

Value HostedGame::ended(const Value& players) { return players[anyOf(players.size())]; }

// Gives 0 for a count of 0, where the remainder would divide by zero.
int HostedGame::anyOf(int count) { return count ? int(m_chance() % unsigned(count)) : 0; }

// Whoever has won, or one of those whom the person has beaten.
void HostedGame::speakOf(const Value& winner, const Value& players) {
  constexpr double Breath = 2;
  const bool isOwn = sameId(winner["kanuid"], m_person);
  // This is called only after the person's own round, so he is players[0] and players[1] is
  // somebody he has beaten.
  const Value speaker = isOwn ? players[1] : winner;
  // Tied to m_round, which is restarted when the next round begins.
  sayLater(speaker["kanuid"].text(), m_words[isOwn ? "lost" : "won"], Breath, m_round);
}

// Whoever has come with a phone leads the others.
std::string HostedGame::captain() const {
  if (hasJoined()) return m_person;
  for (const Value& record : m_room.info()["game_info"].items()) {
    if (isIn(record)) return record["kanuid"].text();
  }
  return "";
}

// ---- For the makers

std::string HostedGame::makersId(std::string_view user) const {
  const std::int64_t number = Value(user).whole(-1);
  // The same mask turns the number back, and so userOf can use this, too: with mask 5, 12 becomes
  // 9 and 9 becomes 12. What isn't a number, or is negative, gives an empty id.
  return number < 0 ? "" : std::to_string(number ^ m_mask);
}

Value HostedGame::table() const {
  Record players = Value::list();
  for (const Value& record : m_room.info()["game_info"].items()) {
    // A person who sits there without having joined is not shown to the makers.
    if (!isIn(record)) continue;
    players.add(Value::map({{"uid", makersId(record["kanuid"].text())},
                            {"kanuid", record["kanuid"]},
                            {"name", record["name"]},
                            {"avatar", record["avatar"]},
                            {"status", record["readyStatus"].whole()}}));
  }
  return Value::map({{"game", game()},
                     {"running", m_isRunning},
                     {"players", players},
                     {"captain", makersId(captain())},
                     {"result", m_result}});
}

}  // namespace kx::service
