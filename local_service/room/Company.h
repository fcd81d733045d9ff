#pragma once
#include <functional>
#include <map>
#include <optional>
#include <random>
#include <string>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {
class Loop;
}

namespace kx::service {

class Crowd;
class TownTalk;

// How a room lives beside its script: two who are there talk about this and that, and others look in for some minutes.
class Company {
 public:
  // The `draw` says where chance begins.
  Company(Loop& loop, Crowd& crowd, TownTalk& town, std::string_view person, int draw);

  // People talk about the themes that the room's file names as its "talk". Where it names none, they keep quiet.
  void gather(const Value& file);
  void welcomePerson();  // by whoever belongs to her
  void listen();         // to her: what two would still say to each other would sound like answers
  // Somebody says one of these words of the town to her, if both are still there.
  void speakSoon(const std::string& user, const char* words);
  void thank(const std::string& receiver, bool isTurnedDown);  // for a present of hers

 private:
  void talkLater();
  void talkInAPause();
  void talk();
  void say(const std::string& user, const Value& text);
  void expectSomebody();
  std::string passerby();  // "": nobody
  void lookIn(const std::string& user);
  bool isHeard() const;  // by the person
  bool isPassing(const std::string& user) const;
  double between(double least, double most);

  Loop& m_loop;
  Crowd& m_crowd;
  TownTalk& m_town;
  const std::string m_person;
  Value m_themes;
  struct Stay {
    double hello, farewell;  // when he has said that
  };
  std::map<std::string, Stay> m_stays;  // of those who look in
  std::optional<double> m_thanked;      // the person, when
  std::minstd_rand m_chance;
  Lifetime m_conversation, m_evening;
  Lifetime m_life;
};

}  // namespace kx::service
