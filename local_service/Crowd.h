#pragma once
#include <string>
#include <string_view>

#include "local_service/ShowGuests.h"
#include "local_service/Voices.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {
class Loop;
}

namespace kx::service {

class Room;

// The people of a room who are only played: they follow the script of the room's file, answer when somebody writes, and
// let up those who wait for a seat while one of them is the host.
class Crowd {
 public:
  static constexpr double ThinkingSeconds = 1.5;

  // `person` is the one who has a phone.
  Crowd(Loop& loop, Room& room, const Value& file, const Value& people, std::string_view person);

  void followScript();  // from its beginning, again and again
  void hear(const Value& line);
  void invitePerson();  // once in a visit
  // During a round: he says a "line", gets up, and is back after some "seconds".
  void pause(const Value& player, const Value& step);

  Room& room() { return m_room; }
  double now() const;
  Voices& voices() { return m_voices; }
  Value known(const Value& user) const;  // what the packets of a script can name

 private:
  void next();
  void play(const Value& step);
  // Somebody by his id, or whoever sits on a seat of the game: "@1"; "@" is the first there without a phone.
  Value actor(const Value& step);
  void lookSoon();  // at what has changed in the room
  void letUp();

  Loop& m_loop;
  Room& m_room;
  const Value m_file;
  const Value m_people;
  const std::string m_person;
  Voices m_voices;
  ShowGuests m_guests;
  int m_step = 0;
  int m_reply = 0;
  bool m_thinking = false, m_hasInvited = false;
  Lifetime m_life;
};

}  // namespace kx::service
