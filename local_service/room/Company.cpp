#include "local_service/room/Company.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "local_service/room/Bonds.h"
#include "local_service/room/Crowd.h"
#include "local_service/room/Game.h"
#include "local_service/room/Room.h"
#include "local_service/room/TownTalk.h"
#include "platform/time/Loop.h"

namespace kx::service {
namespace {

// Until somebody has read it, and written an answer.
double secondsFor(const Value& text) {
  constexpr double Least = 2.5, OfAByte = 0.05;
  return Least + OfAByte * double(text.text().size());
}

}  // namespace

Company::Company(Loop& loop, Crowd& crowd, TownTalk& town, std::string_view person, int draw)
    : m_loop(loop), m_crowd(crowd), m_town(town), m_person(person), m_chance(unsigned(draw) + 1) {}

void Company::gather(const Value& file) {
  const Value last = std::exchange(m_themes, file["talk"]);
  if (Value::sameContent(last, m_themes)) return;
  m_evening.restart();
  m_conversation.restart();
  if (m_themes.empty()) return;
  talkLater();
  if (!m_crowd.room().isHut()) expectSomebody();
}

// Nobody sees who comes behind a mask, and in a hut the two have words of their own.
void Company::welcomePerson() {
  const Room& room = m_crowd.room();
  if (room.isHut() || room.find(m_person)["maskState"].num() == 1) return;
  const std::vector<std::string> loves = room.bonds().lovesOf(m_person).keys();
  const auto here = std::ranges::find_if(loves, [&room](const std::string& id) { return bool(room.find(id)); });
  if (here != loves.end()) speakSoon(*here, "welcomes");
}

void Company::listen() { m_conversation.restart(); }

void Company::speakSoon(const std::string& user, const char* words) {
  constexpr double Breath = 3;
  m_loop.after(Breath, m_life, [this, user, words] {
    Room& room = m_crowd.room();
    const bool isSilent = room.game->isQuiet(user) || room.seats().isKeptFor(user);
    const Value here = isHeard() && !isSilent ? room.find(user) : Value();
    if (here) room.say(here, Value::map({{"text", m_town.next(words)}}));
  });
}

// Once for some presents that follow each other.
void Company::thank(const std::string& receiver, bool isTurnedDown) {
  constexpr double Apart = 30;
  if (receiver == m_person || (m_thanked && m_loop.now() - *m_thanked < Apart)) return;
  m_thanked = m_loop.now();
  speakSoon(receiver, isTurnedDown ? "turned_down" : "thanks");
}

// Nobody begins a conversation before he has said hello, or while he is about to say goodbye.
bool Company::isPassing(const std::string& user) const {
  constexpr double LongestTalk = 25;
  const auto stay = m_stays.find(user);
  return stay != m_stays.end() &&
         (m_loop.now() < stay->second.hello || m_loop.now() > stay->second.farewell - LongestTalk);
}

bool Company::isHeard() const { return bool(m_crowd.room().find(m_person)); }

double Company::between(double least, double most) {
  return std::uniform_real_distribution<double>(least, most)(m_chance);
}

void Company::talkLater() {
  m_loop.after(between(30, 65), m_evening, [this] { talkInAPause(); });
}

// Nobody begins while somebody else is about to speak, or he would talk in between.
void Company::talkInAPause() {
  constexpr double Pause = 11, Again = 2;
  if (m_crowd.quietSeconds() < Pause) return m_loop.after(Again, m_evening, [this] { talkInAPause(); });
  if (isHeard()) talk();
  talkLater();
}

void Company::talk() {
  Room& room = m_crowd.room();
  std::vector<std::string> users;
  for (const Value& user : room.people().items()) {
    const std::string id = user["kanuid"].text();
    const bool isWitness = room.isHut() && !room.seats().placeOf(id);  // what two say to each other isn't for her
    const bool isBusy = isPassing(id) || room.game->isOnStage(id) || m_crowd.voices().speaks(id);
    if (id != m_person && !isWitness && !isBusy) users.push_back(id);
  }
  if (users.size() < 2) return;
  std::ranges::shuffle(users, m_chance);
  double when = 0;
  const Value lines = m_town.conversation(m_themes, unsigned(m_chance()), m_loop.now());
  for (int line = 0; line < lines.size(); ++line) {
    m_loop.after(when, m_conversation, [this, user = users[line % 2], text = lines[line]] { say(user, text); });
    when += secondsFor(lines[line]);
  }
}

// Nobody goes on talking to somebody who has left, or has come onto the stage.
void Company::say(const std::string& user, const Value& text) {
  const Value here = m_crowd.room().find(user);
  if (here && !m_crowd.room().game->isOnStage(user)) {
    m_crowd.room().say(here, Value::map({{"text", text}}));
  } else {
    m_conversation.restart();
  }
}

void Company::expectSomebody() {
  m_loop.after(between(100, 200), m_evening, [this] {
    expectSomebody();
    if (!isHeard()) return;
    if (const std::string user = passerby(); !user.empty() && !m_crowd.isLockedFor(user)) lookIn(user);
  });
}

std::string Company::passerby() {
  const std::string next = m_town.next("passersby");
  return m_crowd.room().find(next) ? "" : next;
}

// Whoever has found a seat stays, as does whoever waits for one.
void Company::lookIn(const std::string& user) {
  const auto isStanding = [this, user] {
    return !m_crowd.room().seats().placeOf(user) && !m_crowd.room().queue().find(user);
  };
  const auto sayLater = [this, user, isStanding](double seconds, const char* words) {
    m_loop.after(seconds, m_life, [this, user, isStanding, words] {
      const Value here = isStanding() ? m_crowd.room().find(user) : Value();
      if (here) m_crowd.room().say(here, Value::map({{"text", m_town.next(words)}}));
    });
  };
  constexpr double Hello = 10;
  const double stay = between(120, 320), farewell = stay - between(3, 6);
  m_stays[user] = {m_loop.now() + Hello, m_loop.now() + farewell};
  m_crowd.letIn(m_crowd.personById(user));
  sayLater(between(3, 6), "coming");
  sayLater(farewell, "going");
  m_loop.after(stay, m_life, [this, user, isStanding] {
    m_stays.erase(user);
    if (isStanding()) m_crowd.seeOff(user);
  });
}

}  // namespace kx::service
