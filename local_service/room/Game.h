#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "local_service/room/Seats.h"
#include "local_service/room/heat.h"
#include "platform/values/Value.h"

namespace kx {
class Loop;
}

namespace kx::service {

class Billiards;
class Crowd;
class Room;
struct GamePlace;
class Voices;
struct Operation;

// What a step of a room's script can say that somebody does.
struct Act {
  std::string_view does;
  void (*run)(Crowd& crowd, const Value& user, const Value& step);
};

// What somebody gives with a phone.
struct Present {
  Value giver;  // as the others in the room see him
  std::string receiver;
  Value gift;  // the gift's record
  int count = 1;
  int purpose = 0;  // as phones number purposes

  std::string id() const { return gift["id"].text(); }
  int hearts() const { return int(gift["price"].whole()) * count * HeatOfACoin; }
};

// What a game adds to the room that plays it. This one adds nothing.
class Game {
 public:
  explicit Game(Room& room) : m_room(room) {}
  explicit Game(const GamePlace& place);
  virtual ~Game() = default;
  Game(const Game&) = delete;
  Game& operator=(const Game&) = delete;

  // ---- What happens in the room
  virtual void gather() {}                              // the person has come into the room
  virtual void greeted(std::string_view /*user*/) {}    // the user has come, and others have seen it
  virtual void leaves(std::string_view /*user*/) {}     // the user goes, and still has his seat
  virtual void gotUp(SeatPlace /*from*/) {}             // somebody left this seat, which is free now
  virtual void heard(const Value& /*command*/) {}       // the person sent it over the message socket
  virtual void lookAround() {}                          // comes a while after seats or the stage have changed
  virtual bool takes(const Present&) { return false; }  // true: the present says something, and warms nobody
  virtual void warmed(const Value& /*giver*/, std::string_view /*guest*/, int /*hearts*/) {}
  virtual void wants(std::string_view /*part*/) {}  // the owner chooses one of several games of this kind
  virtual void replaced() {}                        // the room plays something else from now on

  void sync() const;  // tells the phones in the room anew how it is

  // ---- What others ask
  virtual bool isQuiet(std::string_view /*user*/) const { return false; }  // the running game lets him say nothing
  virtual bool suits(std::string_view /*user*/) const { return true; }     // one of several may do it, and he can
  virtual bool waits() const { return false; }                             // the game needs the person: scripts rest
  virtual bool isOnStage(std::string_view user) const;                     // everybody looks at him now
  virtual bool keepsSeats() const { return true; }                         // of players who get up during a round
  virtual bool letsGiveSelf(std::string_view) const { return true; }       // he may give himself a present
  virtual std::span<const Act> acts() const { return {}; }                 // what only guests of this game can do
  virtual std::optional<SeatPlace> freeSeat(int role) const;               // the seat for the next in the queue
  virtual Value welcome(const Record& room) const { return room; }         // what a phone gets that comes in
  virtual Value pong() const { return Value::map(); }                      // what phones hear besides with each ping

 protected:
  Room& m_room;
  const std::string m_person;  // who has a phone
};

// Where a game begins.
struct GamePlace {
  Loop& loop;
  Room& room;
  Voices& voices;
  std::function<Value()> people;  // all who may come now, by id
  std::string person;             // who has a phone
  int draw = 0;                   // where all that is left to chance begins
  Value rules = {};               // what "data/games.json" says of this kind of game
  Value data = {};                // the whole of "data/games.json"
  int mask = 0;                   // makes the numbers by which makers of games know people
  Billiards* billiards = nullptr;
  Record own = Value::map();  // what the person takes along from room to room
};

// A kind of game as the service knows it. "games/games.cpp" has the table of all; nothing else names one.
struct GameKind {
  std::shared_ptr<Game> (*begin)(const GamePlace& place);  // nothing: the room plays something else
  std::span<const Operation> (*operations)() = nullptr;    // requests that only its phones send
};
std::span<const GameKind> gameKinds();
std::shared_ptr<Game> beginGame(const GamePlace& place);

}  // namespace kx::service
