/*
 * Plays the people of a room who have no phone. Three things set it going: the script, whose steps
 * next() times and play() looks up in Acts; a written line, which hear() answers; and a change in
 * the room, after which letUp() seats whoever waits and the guests of the show have their look.
 * The timers set here hang on m_life and end with it. The person with the phone acts for himself:
 * steps in his name are skipped, and from the queue he is called instead of seated.
 */
#include "local_service/Crowd.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "local_service/Room.h"
#include "local_service/auction.h"
#include "local_service/blindDate.h"
#include "local_service/coupleShow.h"
#include "local_service/fill.h"
#include "local_service/fourGuests.h"
#include "local_service/heat.h"
#include "local_service/loveHut.h"
#include "local_service/matchmaking.h"
#include "local_service/operations/Operation.h"
#include "local_service/presents.h"
#include "local_service/userPk.h"
#include "platform/time/Loop.h"

namespace kx::service {
namespace {

constexpr int RoomSynced = 526;

using Act = void (*)(Crowd& crowd, const Value& user, const Value& step);

// A step that gives no "flag" means the seats of the game the room is playing now.
SeatPlace seatOf(Crowd& crowd, const Value& step) {
  return {static_cast<int>(step["flag"].whole(crowd.room().seats().gameFlag())),
          static_cast<int>(step["seat"].whole())};
}

void enter(Crowd& crowd, const Value& user, const Value&) {
  // The script starts over while people of the last round may still be inside; they are neither
  // entered nor greeted twice.
  if (crowd.room().find(user["kanuid"].text())) return;
  crowd.room().enter(user);
  crowd.room().greet(user);
  auction::follow(crowd.room(), user["kanuid"].text(), true);
}

// In a hut the record says how long the two have been together, and how close they are.
void sync(Crowd& crowd, const Value&, const Value&) {
  const Room& room = crowd.room();
  // Set on a clone, so that the number of the event does not end up in the room's own record.
  const Record record = room.info().clone().set("eventid", RoomSynced);
  crowd.room().push(love_hut::isHut(room) ? love_hut::welcome(room, record, crowd.now()) : Value(record));
}

void leave(Crowd& crowd, const Value& user, const Value&) {
  const std::string id = user["kanuid"].text();
  // A hut has its own way of leaving, which needs the time as well.
  love_hut::isHut(crowd.room()) ? love_hut::leave(crowd.room(), id, crowd.now()) : crowd.room().leave(id);
  auction::follow(crowd.room(), id, false);
}

void switchMicrophone(Crowd& crowd, const Value& user, const Value& step) {
  const std::string id = user["kanuid"].text();
  const Value seat = crowd.room().seats().find(id);
  // Somebody without a seat has no microphone to switch, and a locked one stays locked whatever
  // the step says.
  if (seat && seat["mic_status"].whole() != MediaLocked) {
    crowd.room().switchMicrophones({id}, step["open"].flag() ? MediaOpen : MediaClosed);
  }
}

void bid(Crowd& crowd, const Value& user, const Value& step) {
  // The bid goes to the seller of the room unless the step names somebody else, and is for one
  // gift unless it has a "count".
  const std::string seller = crowd.room().info()["seller_info"]["kanuid"].text();
  auction::bid(crowd.room(), user, step["whom"].text(seller), giftRecord(step["gift"].text()),
               int(step["count"].whole(1)));
}

// Only who isn't one yet becomes a manager, and only a manager ceases to be one.
void appoint(Crowd& crowd, const Value& user, const Value& step) {
  Room& room = crowd.room();
  // The name is filled in first, so a step can point to what known() offers instead of a fixed id.
  // Somebody who is not in the room is passed over.
  const Value whom = room.find(fill(step["whom"], crowd.known(user)).text());
  const bool ends = step["ends"].flag();
  if (whom && room.managedBy(whom["kanuid"].text()) == ends) changeManager(room, whom, !ends);
}

// Players are called for while one can sit down.
bool isSaidNow(Room& room, const Value& words) {
  // Words without "callsPlayers" can be said at any time. The others need a game that is open and
  // has a free seat.
  const int flag = room.seats().gameFlag();
  return !words["callsPlayers"].flag() || (!room.isClosed(flag) && room.seats().free({flag, 0}));
}

// What a step of a script can say that somebody does.
constexpr std::pair<std::string_view, Act> Acts[] = {
    {"enters", enter},
    {"leaves", leave},
    {"says", [](Crowd& crowd, const Value& user, const Value& step) {
       if (isSaidNow(crowd.room(), step)) crowd.room().say(user, step["line"]);
     }},
    {"applies", [](Crowd& crowd, const Value& user, const Value& step) {
       // Nobody queues for a game that is closed.
       if (crowd.room().isClosed(crowd.room().seats().gameFlag())) return;
       crowd.room().apply(user["kanuid"].text(), 0, step["pays"].flag() ? MicQueue::Priority : MicQueue::Common);
     }},
    {"sits", [](Crowd& crowd, const Value& user, const Value& step) {
       crowd.room().sit(user["kanuid"].text(), seatOf(crowd, step));
     }},
    {"stands", [](Crowd& crowd, const Value& user, const Value&) { crowd.room().stand(user["kanuid"].text()); }},
    {"pauses", [](Crowd& crowd, const Value& user, const Value& step) { crowd.pause(user, step); }},
    {"appoints", appoint},
    {"masks", [](Crowd& crowd, const Value& user, const Value& step) {
       crowd.room().wearMask(user["kanuid"].text(), !step["ends"].flag());
     }},
    {"switches", switchMicrophone},
    {"speaks", [](Crowd& crowd, const Value& user, const Value& step) {
       crowd.voices().speak(user["kanuid"].text(), step["seconds"].num(3));
     }},
    {"leads", [](Crowd& crowd, const Value&, const Value&) {
       // The same word serves two shows: a matchmaking room goes on by its own rules, any other
       // room by those of the couple show.
       matchmaking::isShow(crowd.room()) ? matchmaking::goOn(crowd.room()) : couple_show::goOn(crowd.room());
     }},
    {"likes", [](Crowd& crowd, const Value& user, const Value& step) {
       couple_show::choose(crowd.room(), user["kanuid"].text(), step["whom"].text());
     }},
    {"accepts", [](Crowd& crowd, const Value& user, const Value& step) {
       matchmaking::accept(crowd.room(), user["kanuid"].text(), step["whom"].text());
     }},
    {"refuses", [](Crowd& crowd, const Value& user, const Value&) {
       matchmaking::refuseAll(crowd.room(), user["kanuid"].text());
     }},
    {"warms", [](Crowd& crowd, const Value& user, const Value& step) {
       const std::string whom = fill(step["whom"], crowd.known(user)).text();
       // A step that names somebody counts only while he sits on a seat; one without "whom" goes
       // through as it is.
       const bool isThere = !step["whom"] || crowd.room().seats().find(whom);
       if (isThere) warm(crowd.room(), user, whom, static_cast<int>(step["hearts"].whole()));
     }},
    {"sells", [](Crowd& crowd, const Value& user, const Value& step) {
       auction::start(crowd.room(), user["kanuid"].text(), step["relation"].text(), step["time"].text(),
                      giftRecord(step["gift"].text()));
     }},
    {"gives", [](Crowd& crowd, const Value& user, const Value& step) {
       std::vector<std::string> whom;
       // "whom" may be a list of ids or a single one. The single one adds nothing in this loop and
       // is taken as text below.
       for (const Value& each : step["whom"].items()) whom.push_back(each.text());
       if (whom.empty()) whom.push_back(step["whom"].text());
       // The last argument is made from the clock: at 12.5 seconds it is "crowd12.500000". Gifts
       // given at the same moment get the same one.
       give(crowd.room(), user["kanuid"].text(), whom, step["gift"].text(),
            "crowd" + std::to_string(crowd.now()));
     }},
    {"bids", bid},
    {"warmsUp", [](Crowd& crowd, const Value&, const Value&) { auction::next(crowd.room()); }},
    {"deals", [](Crowd& crowd, const Value&, const Value&) { auction::end(crowd.room()); }},
    {"lights", [](Crowd& crowd, const Value& user, const Value& step) {
       blind_date::light(crowd.room(), user["kanuid"].text(), int(step["lamp"].whole(blind_date::On)));
     }},
    {"loves", [](Crowd& crowd, const Value& user, const Value& step) {
       blind_date::love(crowd.room(), fill(step["whom"], crowd.known(user)).text(), true);
     }},
    {"courts", [](Crowd& crowd, const Value&, const Value& step) {
       blind_date::court(crowd.room(), step["whom"].text(), !step["ends"].flag());
     }},
    {"chooses", [](Crowd& crowd, const Value&, const Value& step) {
       blind_date::choose(crowd.room(), step["whom"].text());
     }},
    {"announces", [](Crowd& crowd, const Value&, const Value&) { blind_date::announce(crowd.room()); }},
    {"matches", [](Crowd& crowd, const Value& user, const Value& step) {
       blind_date::match(crowd.room(), fill(step["whom"], crowd.known(user)).text());
     }},
    {"supports", [](Crowd& crowd, const Value&, const Value& step) {
       blind_date::support(crowd.room(), step["whom"].text(), int(step["hearts"].whole()));
     }},
    {"films", [](Crowd& crowd, const Value& user, const Value& step) {
       // A camera goes on unless the step says otherwise.
       crowd.room().switchCameras({user["kanuid"].text()}, step["open"].flag(true) ? MediaOpen : MediaClosed);
     }},
    {"uses", [](Crowd& crowd, const Value&, const Value& step) {
       matchmaking::useProp(crowd.room(), step["whom"].text(), int(step["hearts"].whole()), int(step["addition"].whole()),
                            int(step["seconds"].whole()));
     }},
    {"enlarges", [](Crowd& crowd, const Value&, const Value& step) {
       const int seat = int(step["seat"].whole());
       // As with "leads", the kind of the room decides whose seats are meant: a matchmaking show
       // has its own, other rooms use those of the four guests.
       matchmaking::isShow(crowd.room()) ? matchmaking::enlarge(crowd.room(), seat) : four_guests::enlarge(crowd.room(), seat);
     }},
    {"plays", [](Crowd& crowd, const Value&, const Value& step) {
       four_guests::play(crowd.room(), int(step["game"].whole()));
     }},
    {"shines", [](Crowd& crowd, const Value& user, const Value& step) {
       four_guests::shine(crowd.room(), user, step["whom"].text(), int(step["stars"].whole()));
     }},
    {"contests", [](Crowd& crowd, const Value&, const Value& step) {
       user_pk::show(crowd.room(), step["record"], crowd.now());
     }},
    {"heats", [](Crowd& crowd, const Value&, const Value& step) {
       heat(crowd.room(), step["by"].whole(), step["text"]);
     }},
    {"climbs", [](Crowd& crowd, const Value&, const Value&) { crowd.room().climb(); }},
    {"movesVoices", [](Crowd& crowd, const Value&, const Value& step) {
       crowd.room().info().part("server").set("server_type", step["to"]);  // the next ping tells of it
     }},
    {"syncs", sync},
    {"invites", [](Crowd& crowd, const Value&, const Value&) { crowd.invitePerson(); }},
    {"pushes", [](Crowd& crowd, const Value& user, const Value& step) {
       // Sends a packet as the script has it, with the names from known() filled in. This lets a
       // script show events that have no word of their own here.
       crowd.room().push(fill(step["packet"], crowd.known(user)));
     }},
};

}  // namespace

Crowd::Crowd(Loop& loop, Room& room, const Value& file, const Value& people, std::string_view person)
    : m_loop(loop),
      m_room(room),
      m_file(file),
      m_people(people),
      m_person(person),
      m_voices(loop, room),
      m_guests(loop, room, person) {
  // The room holds on to this crowd from here on, so the crowd has to be there as long as the room
  // reports changes.
  room.onChange = [this] { lookSoon(); };
}

// Put together anew for each use, so that it tells the present state. "me" finds nobody while the
// person is outside. The clock loses its fraction: 12.9 becomes 12.
Value Crowd::known(const Value& user) const {
  return Value::map({{"who", user},
                     {"me", m_room.find(m_person)},
                     {"room", m_room.info()},
                     {"clock", std::int64_t(now())}});  // by which phones tell old news from new
}

double Crowd::now() const { return m_loop.now(); }

// A timer that is already set goes on, so a second call from outside would run two scripts side by
// side. The repeating is done by next().
void Crowd::followScript() {
  m_step = 0;
  next();
}

// Sets one timer for one step, and the step sets the next. "at" counts from the beginning of the
// script, so the wait is the difference to the step before: steps at 2, 5 and 9 wait 2, 3 and 4
// seconds.
void Crowd::next() {
  const Value script = m_file["script"];
  if (script.empty()) return;
  const double since = m_step ? script[m_step - 1]["at"].num() : 0;
  if (m_step == script.size()) {
    // The rest of the round passes before the script starts over: after a last step at 9, a
    // "round" of 20 leaves 11 seconds. At least 1 second is kept, also when the round is shorter
    // than its steps, so that the script cannot repeat without time passing.
    m_loop.after(std::max(m_file["round"].num() - since, 1.), m_life, [this] { followScript(); });
    return;
  }
  // Counted on before the timer runs, so that next() finds the following step. The timer keeps the
  // step itself.
  const Value step = script[m_step++];
  m_loop.after(step["at"].num() - since, m_life, [this, step] {
    play(step);
    next();
  });
}

void Crowd::play(const Value& step) {
  const std::string does = step["does"].text();
  const auto act = std::find_if(std::begin(Acts), std::end(Acts), [&](const auto& each) { return each.first == does; });
  // A word that is not in Acts is a mistake in the file and stops here with its name, instead of
  // being skipped unnoticed.
  if (act == std::end(Acts)) throw std::runtime_error("Nobody in a room's script can do this: " + does);
  const Value user = actor(step);
  // Steps without anybody still run, since acts such as "heats" or "climbs" need no user. Those of
  // the person with the phone do not.
  if (user.isNone() || !sameId(user["kanuid"], m_person)) act->second(*this, user, step);
}

// An id is looked up among the people of the file, whether or not he is in the room. "@3" is
// whoever sits on seat 3 of the current game at this moment.
Value Crowd::actor(const Value& step) {
  const std::string who = step["who"].text();
  if (!who.starts_with('@')) return m_people[who];
  const int flag = m_room.seats().gameFlag();
  if (who != "@") return m_room.seats().at({flag, int(Value(who.substr(1)).whole())});
  // Seats count from 1, and the first number that does not exist ends the search. Empty seats and
  // the person with the phone are passed over; if nobody else sits there, the result is none.
  for (int seat = 1; m_room.seats().exists({flag, seat}); ++seat) {
    const Value user = m_room.seats().at({flag, seat});
    if (user && !sameId(user["kanuid"], m_person)) return user;
  }
  return {};
}

void Crowd::hear(const Value& line) {
  const Value replies = m_file["replies"];
  if (line["text"].text().empty()) return;
  Value reply;
  // Takes the replies in turn, also across calls, and goes round once at most. With 3 replies and
  // m_reply at 4 it starts with index 1. A reply that does not fit now is passed over until its
  // next turn; if none fits, or there are none, nobody answers.
  for (int i = 0; i < replies.size() && !reply; ++i) {
    const Value next = replies[m_reply++ % replies.size()];
    if (isSaidNow(m_room, next)) reply = next;
  }
  if (!reply) return;
  m_loop.after(ThinkingSeconds, m_life, [this, reply] {
    // Who speaks is settled only now, after the thinking: a seat may have changed hands, and
    // whoever has left the room stays silent.
    const Value user = m_room.find(actor(reply)["kanuid"].text());
    if (user) m_room.say(user, fill(reply["line"], known(user)));
  });
}

void Crowd::invitePerson() {
  // Checked before the invitation is marked as given, so that a call while the person is outside
  // or already seated does not use it up.
  if (m_hasInvited || !m_room.find(m_person) || m_room.seats().placeOf(m_person)) return;
  m_hasInvited = true;
  m_room.invite(m_person);
}

void Crowd::pause(const Value& player, const Value& step) {
  const std::string id = player["kanuid"].text();
  // Without a running round, or when he had no seat to get up from, nothing is said and no return
  // is planned.
  if (!m_room.roundRuns() || !m_room.stand(id)) return;
  if (step["line"]) m_room.say(player, step["line"]);
  // The round is not looked at again: he is seated after the wait even if it has ended. The id is
  // kept because the player's record may be gone by then.
  m_loop.after(step["seconds"].num(), m_life, [this, id] { m_room.sit(id, {}); });
}

void Crowd::lookSoon() {
  // Many changes lead to one look: for changes at 10, 10.4 and 11.2 seconds it comes at 11.5,
  // counted from the first.
  if (std::exchange(m_thinking, true)) return;
  m_loop.after(ThinkingSeconds, m_life, [this] {
    // Cleared before anything is done, so that changes made by letUp() or by the guests can ask
    // for the next look.
    m_thinking = false;
    letUp();
    m_guests.look();
  });
}

// Lets up one person at most, the first in the queue.
void Crowd::letUp() {
  const Value first = m_room.queue().first();
  const std::string user = first["kanuid"].text();
  const int flag = m_room.seats().gameFlag();
  // In a blind date the free seat depends on the role he has applied for; elsewhere any free seat
  // of the game will do.
  const auto seat = flag == blind_date::SeatFlag ? blind_date::freeSeat(m_room, int(first["flagRole"].whole()))
                                                 : m_room.seats().free({flag, 0});
  const std::string host = m_room.host();
  // The seat is tested before its flag is read. Without a host nobody is let up, and when the
  // person with the phone is the host the choice is left to him. Somebody who is called already is
  // not called again.
  if (user.empty() || !seat || m_room.isClosed(seat->flag) || host.empty() || host == m_person || m_room.called(user))
    return;
  // The person with the phone is only called and takes the seat himself; the played ones sit down
  // at once.
  if (user == m_person) {
    m_room.call(user, *seat);
  } else {
    m_room.sit(user, *seat);
  }
}

}  // namespace kx::service
