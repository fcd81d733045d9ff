#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "local_service/core/Phrases.h"
#include "local_service/room/Game.h"
#include "platform/time/Loop.h"
#include "platform/values/Value.h"

namespace kx::service {

// A game at a room's table. Its round begins when those who sit are ready. A player who gets up before its
// end keeps his seat until then.
class SeatedGame : public Game {
 public:
  using Place = GamePlace;
  explicit SeatedGame(Place place);

  void gather() override;  // the others come, get ready and play by themselves
  void setReady(std::string_view user, bool ready);
  virtual bool start() = 0;  // false: the table isn't ready
  virtual bool isRunning() const = 0;

 protected:
  virtual int others() const = 0;                  // how many people sit down and wait for the person
  virtual void tableReady() = 0;                   // called each second while all others are there and ready
  virtual bool needsAll() const { return false; }  // no round begins while a seat is free
  bool areReady(int least) const;                  // all who sit are ready, and at least so many
  bool isHere(std::string_view user) const;        // he hasn't got up during the game
  std::string otherPlayer() const;                 // the first without a phone; "": nobody
  bool isAtHome() const;                           // the person is in a room of her own

  // ---- Where no host begins the game
  void lead();
  void leadNoMore();

  // ---- At the end
  void resetReady();  // nobody is ready any more, but for the leader
  // Somebody says one of the `lines` that hasn't been heard yet, if he is still there in this `pause`.
  void sayLater(std::string user, const Value& lines, double seconds, const LifeSign& pause);

  Loop& m_loop;
  Voices& m_voices;

 private:
  bool somebodyMakesRoom();
  bool somebodySits();
  bool somebodyGetsReady();

  const std::function<Value()> m_people;
  HostTimer m_gathering;
  bool m_hasPlayed = false;  // a round has run since somebody last looked for a seat
  int m_waited = 0;          // how long all have waited for the person, in seconds
  unsigned m_remarks;        // counts what was said, to choose the next remark
  Phrases m_said;
};

SeatedGame* seatedGame(const Room& room);  // null where people only talk, or watch a show

}  // namespace kx::service
