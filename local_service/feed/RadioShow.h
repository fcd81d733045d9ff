#pragma once
#include <functional>
#include <random>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "local_service/core/SmallTalk.h"
#include "local_service/feed/RadioVote.h"
#include "platform/values/Value.h"

namespace kx::service {

// A radio show: who hosts it, who listens and speaks, what is written and voted on. Its file says who comes and what
// they write, each line once; between them, and then all the evening, the host says more and listeners write what
// people write on any show. The host's letters are read while the person is there, each once in an evening. Who gets
// the microphone tells what he came for, and goes down again. Each `goOn` lets the next things happen. Votes begin
// while the person is there, and end by themselves.
class RadioShow {
 public:
  using People = std::function<Value(std::string_view id)>;  // "userId", "name", "avatar", "sex" and "desc"
  enum Role : int { Host = 1, Listener, Warden };            // what the person may do here

  // What the shows of an evening share, so that nothing is said in two of them.
  struct Town {
    People people;
    std::string me;                                       // the person with the phone: he says only what he says
    std::function<Value(std::string_view id)> nextStory;  // what somebody has to tell, line by line
    std::function<bool(std::string_view id, const RadioShow& show)> comes;  // there, and listens to no other one
    std::function<std::string()> nod;                                       // to what the person writes
    SmallTalk chatter, touched;     // what listeners write on any show, and after a letter
    SmallTalk greetings, requests;  // what guests write on his own show: as they come, and for the microphone
    SmallTalk awaits;               // and while he says nothing
    std::minstd_rand chance;
  };
  RadioShow(const Value& file, Town& town, double now);

  const std::string& id() const { return m_id; }
  Role role() const { return m_role; }
  int heardBy() const { return m_heardBy; }
  bool isHostedBy(std::string_view user) const { return m_host["userId"].text() == user; }
  Value station() const;            // as the feed shows it
  Value live(double now) const;     // all that its room shows
  Value summary(double now) const;  // what became of it
  Value card(std::string_view user) const;
  Value applicants() const { return known(m_applicants); }

  void goOn();       // the person is there
  void goOnAlone();  // he isn't, and less is said
  void join(const Value& listener);
  bool leave(std::string_view user);  // not while he speaks
  bool has(std::string_view user) const;
  void edit(std::string_view title, std::string_view desc);
  void say(std::string_view text);  // the person
  void startVote(std::string_view title, const Value& options);
  Value vote(int choice);  // from 1; the vote as it stands then, absent without such a choice, or when he has voted
  Value permit(std::string_view user);  // the applicant who may speak now
  bool silence(std::string_view user);  // a speaker listens again
  bool remove(std::string_view user);   // for the whole evening

 private:
  struct Story {
    std::string teller;
    Value lines;
    int told = 0;
  };

  Value known(const Value& people) const;
  Value button(std::string_view user) const;
  void letIn(const Value& guest, bool asksToSpeak);
  bool askToSpeak(const Value& guest);
  bool canAsk(std::string_view user) const;  // for the microphone
  void plan(const Value& from, std::string_view text, bool asks);
  void comeAndVote();
  void write(const Value& from, std::string_view text);
  void goOnTalking(bool isHeard);
  bool goOnTelling();
  bool writeNextLine();
  std::string hostsWords(bool isHeard);
  void nod();
  void chat(std::string_view text);
  Value whoChats();  // one of the listeners; absent when nobody can
  int placeOfGreeting(const Value& user) const;
  void forget(std::string_view user);
  void startPlannedVote();
  void endVote();
  void comeAndGo();

  Town& m_town;
  const std::string m_id;
  const Role m_role;
  const double m_begun;
  const std::string m_toWarden;                 // what the host says when the person comes
  const Value m_host, m_guests, m_plannedVote;  // of guests it is each one's turn
  Record m_lines;                               // those that are still to be said
  SmallTalk m_says;                             // the host
  std::vector<std::string> m_letters;           // that he will still read
  bool m_hasRead = false;                       // one, and nobody has said anything since
  std::string m_said;                           // by the person, and not answered yet
  std::string m_title, m_desc;
  int m_heardBy, m_written = 0, m_paces = 0, m_heardPaces = 0;
  int m_pause = 0;       // so many paces nobody writes
  int m_silentFrom = 0;  // the person's own show, when nobody speaks there
  int m_turns = 0, m_hostsTurns = 0;
  std::vector<Story> m_stories;                           // of those who have the microphone, one after another
  std::set<std::string, std::less<>> m_tellers;           // also those who are done: they don't ask again
  std::set<std::string, std::less<>> m_sentAway, m_came;  // to listen, for however long
  Record m_speakers = Value::list(), m_listeners = Value::list(), m_applicants = Value::list();
  Record m_messages = Value::list();
  RadioVote m_vote;
};

}  // namespace kx::service
