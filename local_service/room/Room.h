#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "local_service/room/MicQueue.h"
#include "local_service/room/Seats.h"
#include "platform/values/Value.h"

namespace kx::service {

class Bonds;
class Game;
struct CountedPresent;

// The "type" of what is worn, as privileges have it.
namespace Worn {
enum : int { Car = 4, Frame = 15 };
}

Value maskFace();  // what others read of somebody who wears a mask

// One room: who is in it, who sits where and who waits for a seat. Each change is told to everybody in the room.
class Room {
 public:
  using Tell = std::function<void(const Value& packet)>;
  // The file says how the room is when nobody has come yet; it names people by their ids.
  Room(const Value& file, const Value& seats, const Value& people, Bonds& bonds, Tell tell);

  // ---- What phones get when they enter. Both may be written: the next ping tells of another "model_type" or another
  // "server_type" by itself.
  Record info() { return m_info; }
  const Value& info() const { return m_info; }
  // "password", "identity", "refuses", "silent": who gets in, and how. The person who closes the room comes to
  // the one that it "leads_on" to.
  Record rules() { return m_rules; }
  const Value& rules() const { return m_rules; }
  // Some rooms want to know who people are, before their "creation", their "entry" or the "camera". The page for that
  // is the app's, and the service hears nothing of it: a user who was sent there counts as proved from then on.
  bool asksWho(std::string_view before);
  Record answer(std::string_view path);  // what this room alone says there, put over the answer of all rooms
  std::string id() const { return m_info["roomid"].text(); }
  bool isHut() const { return m_info.has("parent"); }  // a room for two beside a show; who leaves it keeps his seat

  // ---- People
  const Value& people() const { return m_people; }
  Value find(std::string_view user) const;  // absent when he is not here
  Bonds& bonds() const { return m_bonds; }  // who belongs to whom, here and elsewhere
  std::string host() const { return m_info["host_info"]["kanuid"].text(); }
  bool managedBy(std::string_view user) const;       // he is the owner, a manager or the host
  void enter(const Value& user);                     // does nothing for people who aren't let in
  void greet(const Value& user, bool aloud = true);  // tells the room that he has come
  void leave(std::string_view user);
  void throwOut(std::string_view user);  // he can't come back while this visit lasts
  // Everything that others read of him names the mask, until he takes it off.
  void wearMask(std::string_view user, bool on);
  void learn(std::string_view user, const Value& news);   // others read this of him from now on
  void showLook(const Value& person, const Value& look);  // tells the room what the person has just put on
  void showEndOf(const Value& person, const Value& look);
  void showFrame(const Value& person);             // tells the room of the person's frame, or that he has none any more
  void say(const Value& user, const Value& line);  // the line has "text", "type" and what else belongs to it
  void push(const Value& packet) { m_tell(packet); }
  bool climb();            // the room rises to the next grade; false: it can't now
  Record week();           // how the room stands this week in its race for a grade
  Value grade();           // the room's grade, with its badge
  int fans() const;        // how many people follow the room
  void earn(int points);   // adds points to the week's race
  Value flowCard() const;  // the card that brings visitors now; absent when none does

  // ---- Seats. What can't be done gives false and tells nothing.
  Seats& seats() { return m_seats; }
  bool roundRuns() const;
  void enterStage(int stage);  // the stages of a show; 0 lies between two rounds
  // Two have found each other. People who wear a mask belong to nobody.
  void unite(const Value& one, const Value& other);
  bool hasNewCouple() const;                        // two have found each other a moment ago
  bool hasJustBought(std::string_view user) const;  // he was the buyer of the last sale, a few minutes ago at the most
  bool isClosed(int flag) const;                    // these seats take nobody new while the round runs
  // A player who gets up during a round keeps his seat in the game, and comes back to it when he sits down again.
  bool sit(std::string_view user, SeatPlace place);
  bool stand(std::string_view user);
  void freeKeptSeats();  // called after the round
  bool change(std::string_view user, int seat);
  Record speaker(std::string_view user);  // one who sits, or is among the three who bid most; absent for others
  void switchMicrophones(const std::vector<std::string>& users, MediaState status);
  void switchCameras(const std::vector<std::string>& users, MediaState status);

  // ---- The queue for the game's seats
  const MicQueue& queue() const { return m_queue; }
  void apply(std::string_view user, int role, MicQueue::List list = MicQueue::Common);
  void cancel(std::string_view user);
  void clearQueue(MicQueue::List list);
  // The host's yes to somebody with a phone, which then asks for the seat itself.
  void call(std::string_view user, SeatPlace place);
  bool called(std::string_view user) const { return m_called == user; }
  void forgetCall(std::string_view user);  // he can't have heard it: the host lets him up anew
  void invite(std::string_view user);
  void refuse(std::string_view user);
  bool invited(std::string_view user) const { return m_invited == user; }

  std::function<Value()> standing;  // the room's place on the board of the hour
  std::function<void()> onLead;     // the room has taken the first place there
  std::function<double()> unixTime;
  std::function<bool(std::string_view user)> isElsewhere;  // he can't come now

  std::function<void(std::string_view user)> onLeave;
  std::function<void()> onChange;  // the seats, the queue or the stage have changed
  std::function<void(std::string_view user, bool sits)> onSeat;
  std::function<void(std::int64_t uid, bool on)> onCamera;
  std::function<void(const Value& guest, const Value& target)> onPair;  // a blind date has joined these two
  std::function<void(const Value& deal)> onDeal;                        // an auction has sold somebody
  std::function<void(const Value& pair)> onCouple;                      // the boards have this couple from now on
  std::function<void(const CountedPresent& present)> onPresent;

  std::shared_ptr<Game> game;  // what is played here; where people just talk, one that adds nothing

 private:
  void tell(int event, Record packet) const;
  void showLoves(std::string_view user, int flag) const;
  void tellQueue(bool grew);
  void countVisitor();
  bool comeBack(std::string_view user);
  bool letsIn(const Value& user) const;
  void showCamera(const Value& seat, bool on) const;
  Record seen(const Value& user) const;
  Value withCarShown(const Value& looks) const;
  void switchAll(int event, std::string_view key, const std::vector<std::string>& users, int status);

  Record m_info;
  Record m_rules;
  Record m_people = Value::list();
  Record m_faces = Value::map();  // the real looks of people behind masks, by id
  Seats m_seats;
  MicQueue m_queue;
  std::string m_called;
  std::string m_invited;
  int m_lines = 0;
  double m_coupleFoundAt = 0;
  Bonds& m_bonds;
  Tell m_tell;
};

}  // namespace kx::service
