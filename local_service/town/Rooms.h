#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "local_service/town/StageTime.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {
class Loop;
}

namespace kx::service {

class Billiards;
class Bonds;
class Echoes;
class Friends;
class Huts;
class MessageServer;
class Radio;
class Room;
class RoomFiles;
class RoomGuide;
class Streams;
class TownTalk;
class Waves;
struct CountedPresent;
struct ServiceSettings;
struct Voice;

// All rooms that the data knows. Each is made when somebody first asks for it. When the person leaves, its evening goes
// on for a while; a later visit finds it as the first did, but for what people have chosen for it.
class Rooms {
 public:
  Rooms(Loop& loop, const ServiceSettings& settings, MessageServer& messages);
  ~Rooms();

  Room* find(std::string_view id);                    // null when there is no such room
  Room* visitedBy(std::string_view user) const;       // the room where a user with a phone is
  Value person(std::string_view id) const;            // absent when nobody knows him
  Room* homeFor(int type);                            // the person's own room for a game, or the one that he lives in
  Room& prepare(Room& home, int type, int part = 0);  // gets the home ready for a game, or for one of a type's games
  const RoomGuide& guide() const { return *m_guide; }

  // Lets the person in, out of any other room, and gives what a phone needs to know there.
  Value enter(Room& room, const Value& person, bool isMasked);
  void leave(Room& room, const std::string& user);
  double minutesInRooms() const;  // how long the person was in rooms since the service runs
  const StageTime& stageTime() const { return m_stageTime; }

  Waves& waves() { return *m_waves; }     // what people write outside all rooms
  Echoes& echoes() { return *m_echoes; }  // what comes back from there
  Bonds& bonds() const { return *m_bonds; }
  Friends& friends() const { return *m_friends; }
  Huts& huts() const { return *m_huts; }
  const Billiards& billiards() const { return *m_billiards; }
  double now() const;  // the time of the loop
  double unixTime() const;
  void later(const Room& room, double seconds, std::function<void(Room& there)> act);
  std::string nod();  // words that fit whatever the person writes, also outside all rooms
  // The user says one of the town's words to the person in a moment, if he is still there.
  void speakSoon(const Room& room, const std::string& user, const char* words);
  // New names and covers are looked at before the room has them.
  void review(Room& room, std::function<void(Room& there)> accept);

  Radio& radio() const { return *m_radio; }  // the radio of the feed
  Streams& streams() { return *m_streams; }

  // The room plays another game from now on.
  void changeGame(Room& room, int type);

  // News from the message server.
  void loggedIn(Room& room);
  void heard(Room& room, const Value& line);
  void lost(Room& room);  // the person's phone says nothing any more

  std::function<void(const std::vector<Voice>& voices)> onVoices;
  std::function<void(std::int64_t uid, bool on)> onCamera;       // somebody else in the person's room switches it
  std::function<void(std::string_view event)> onFeedNews;        // tells the feed's app of an event
  std::function<void(const CountedPresent& present)> onPresent;  // somebody got a present in any room
  std::function<void(const Value& gifts)> onReward;              // the person has won gifts: how many of each, by id

 private:
  struct Visit;
  Visit& make(const std::string& id);
  void listen(Visit& visit);
  void praiseHost(Visit& visit, std::vector<Value> others);  // somebody who isn't one of the others
  void endEvening(Visit& visit);
  void forget(const std::string& room);  // the next visitor finds the room made anew
  std::unique_ptr<RoomGuide> makeGuide();
  std::unique_ptr<Huts> makeHuts();
  const Room* made(std::string_view id) const;  // null while nobody has asked for the room
  void showCameras(const Room& room) const;
  void setUpGame(Visit& visit);
  Value rulesOf(const Value& type) const;
  Value wanderers() const;  // people who look after no room, by id

  Loop& m_loop;
  const ServiceSettings& m_settings;
  const std::string m_person;  // who has the phone
  MessageServer& m_messages;
  Record m_people = Value::map();  // all that there are, by id
  std::unique_ptr<RoomFiles> m_files;
  std::unique_ptr<Bonds> m_bonds;
  std::unique_ptr<TownTalk> m_talk;
  std::unique_ptr<RoomGuide> m_guide;
  std::unique_ptr<Waves> m_waves;
  std::unique_ptr<Echoes> m_echoes;
  std::unique_ptr<Friends> m_friends;
  std::unique_ptr<Huts> m_huts;
  std::unique_ptr<Billiards> m_billiards;
  Record m_games;  // the rules of games, by type
  std::map<std::string, std::unique_ptr<Visit>, std::less<>> m_visits;
  std::unique_ptr<Radio> m_radio;
  std::unique_ptr<Streams> m_streams;
  std::string m_bestCouple;        // the last couple that was celebrated
  std::optional<double> m_cameAt;  // when the person came, while he is in a room
  double m_stayed = 0;
  StageTime m_stageTime;
  Lifetime m_life;
};

}  // namespace kx::service
