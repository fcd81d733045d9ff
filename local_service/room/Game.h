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
  Value gift;  // its record
  int count = 1;
  int purpose = 0;  // by the phone's numbers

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
  virtual void gather() {}                              // the person has come
  virtual void greeted(std::string_view /*user*/) {}    // who has come
  virtual void leaves(std::string_view /*user*/) {}     // and still sits where he sat
  virtual void gotUp(SeatPlace /*from*/) {}             // somebody, and the seat is free
  virtual void heard(const Value& /*command*/) {}       // of the person, over the message socket
  virtual void lookAround() {}                          // a while after seats or the stage have changed
  virtual bool takes(const Present&) { return false; }  // true: it says something, and warms nobody
  virtual void warmed(const Value& /*giver*/, std::string_view /*guest*/, int /*hearts*/) {}
  virtual void wants(std::string_view /*part*/) {}  // the owner, one of several games of this kind
  virtual void replaced() {}                        // the room plays something else from now on

  void sync() const;  // phones in the room hear anew how it is

  // ---- What others ask
  virtual bool isQuiet(std::string_view /*user*/) const { return false; }  // the running game lets him say nothing
  virtual bool suits(std::string_view /*user*/) const { return true; }     // for what one of several does next
  virtual bool waits() const { return false; }                             // for the person, and all others with it
  virtual bool isOnStage(std::string_view user) const;                     // all look at him: no time for small talk
  virtual bool letsGiveSelf(std::string_view) const { return true; }       // he may give himself a present
  virtual std::span<const Act> acts() const { return {}; }                 // that only its guests can do
  virtual std::optional<SeatPlace> freeSeat(int role) const;               // for the next who waits
  virtual Value welcome(const Record& room) const { return room; }         // to a phone that comes in
  virtual Value pong() const { return Value::map(); }                      // what phones hear with each ping besides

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
  Value data = {};                // and all that it says
  int mask = 0;                   // under which makers of games know people
  Billiards* billiards = nullptr;
  Record own = Value::map();  // what the person takes along from room to room
};

// A kind of game as the service knows it: a folder here and a row in `gameKinds`. Nobody else names it.
struct GameKind {
  std::shared_ptr<Game> (*begin)(const GamePlace& place);  // nothing: the room plays something else
  std::span<const Operation> (*operations)() = nullptr;    // requests that only its phones send
};
std::span<const GameKind> gameKinds();
std::shared_ptr<Game> beginGame(const GamePlace& place);

}  // namespace kx::service
