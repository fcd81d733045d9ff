#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "local_service/core/Phrases.h"
#include "local_service/room/Script.h"
#include "local_service/room/Voices.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {
class Loop;
}

namespace kx::service {

class Room;

// The people of a room who are only played: they follow the scripts of the room's file, nod when somebody writes, and
// let up those who wait for a seat while one of them is the host.
class Crowd {
 public:
  // `people` are all that there are, by id, and `person` is the one who has a phone. Where somebody is taken in turns,
  // the `draw` says who comes first.
  Crowd(Loop& loop, Room& room, const Value& file, Record people, std::string_view person, int draw);

  void followScript();
  // The people of another game come and follow its scripts; without a file nobody does. Then all of them are there.
  // Whoever has no part in it leaves soon after, but for those who belong here.
  void changeGame(const Value& file, std::function<void()> then);
  void hear(const Value& line);                     // of the person
  std::function<std::string()> nod;                 // what fits any line
  void invitePerson();                              // once in a visit
  void say(const Value& user, const Value& lines);  // something that hasn't been said yet
  // During a round: nobody hears him for some "seconds", in some rounds. When he is back he says a "line".
  void pause(const Value& player, const Value& step);
  double quietSeconds() const;           // until its scripts have something to say; 0 when somebody has just spoken
  void letIn(const Value& user);         // somebody who isn't here yet
  void seeOff(const std::string& user);  // who leaves for a while
  void whenSilent(const std::string& user, std::function<void()> then);  // nobody goes in the middle of his song
  bool hasJustLeft(std::string_view user) const;
  bool isPersonSittingDown() const;               // a moment ago, so that nothing should distract her
  bool isLockedFor(std::string_view user) const;  // the person has told the number to those alone who belong to her

  Room& room() { return m_room; }
  double now() const;
  Voices& voices() { return m_voices; }
  Value oneOf(const Value& choice) const;                               // of a list another one in each round
  Record personById(std::string_view id) { return m_people.part(id); }  // wherever he is

 private:
  void play(const Value& step, int round);
  void arrive(const Value& file, std::function<void()> then);
  void seeOffOthers(double after);          // whoever came for the last game
  bool stays(std::string_view user) const;  // since he looks after the room, or belongs to the person
  Record known(const Value& user) const;    // what a script can name
  // The step with its gaps filled; absent while it makes no sense, for which the service's README has the list. Nobody
  // talks about himself.
  Value timely(const Value& step, const Value& user);
  bool areHere(const Value& users) const;
  bool isPersonsDeal() const;  // the last sale of an auction
  // Somebody by his id, or by what he does: "@1" sits on that seat of the game, "@" is the first there without a phone,
  // "@bidder" bids most, "@sold" and "@buyer" have just made a deal, and in a contest of two there are "@leader",
  // "@loser" and in the end "@winner". "@crowned" wears the crown. Of a list one who has no seat.
  Value actor(const Value& who);
  bool canAnswer(std::string_view user) const;
  bool greetPerson();  // false: nobody has a greeting that fits now
  void answerSoon(const std::string& user, const Value& line);
  void keepQuiet(double seconds);  // nobody begins with something else
  void lookSoon();                 // at what has changed in the room
  void followStage();              // of a show
  void letUp();

  Loop& m_loop;
  Room& m_room;
  Value m_file;
  Record m_people;
  const std::string m_person;
  Voices m_voices;
  Script m_script, m_stageScript;
  std::string m_stage;
  Phrases m_phrases;
  std::map<std::string, double, std::less<>> m_left;  // when
  int m_turn;
  int m_heard = 0;                  // lines of the person
  int m_round = 0;                  // of the script
  std::optional<double> m_satDown;  // when
  double m_quietUntil = 0;          // for small talk
  bool m_follows = false, m_thinking = false, m_hasInvited = false;
  Lifetime m_arrivals;
  Lifetime m_life;
};

}  // namespace kx::service
