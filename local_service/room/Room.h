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
  // "password", "identity", "refuses", "silent": who gets in, and how. Who closes the room comes to the one that it
  // "leads_on" to.
  Record rules() { return m_rules; }
  const Value& rules() const { return m_rules; }
  // Some rooms want to know who people are, before their "creation", their "entry" or the "camera". The page for that
  // is the app's, and the service hears nothing of it: whoever was sent there counts as proved from then on.
  bool asksWho(std::string_view before);
  Record answer(std::string_view path);  // of this room alone, put over what all rooms answer there
  std::string id() const { return m_info["roomid"].text(); }
  bool isHut() const { return m_info.has("parent"); }  // for two, beside a show; who leaves keeps his seat

  // ---- People
  const Value& people() const { return m_people; }
  Value find(std::string_view user) const;  // absent when he is not here
  Bonds& bonds() const { return m_bonds; }  // of everybody, here and elsewhere
  std::string host() const { return m_info["host_info"]["kanuid"].text(); }
  bool managedBy(std::string_view user) const;       // the owner, a manager or the host
  void enter(const Value& user);                     // who isn't let in stays outside
  void greet(const Value& user, bool aloud = true);  // tells that he has come
  void leave(std::string_view user);
  void throwOut(std::string_view user);  // for as long as this visit lasts
  // From then on everything that others read of him names the mask, until he takes it off.
  void wearMask(std::string_view user, bool on);
  void learn(std::string_view user, const Value& news);   // what else others read of him from now on
  void showLook(const Value& person, const Value& look);  // that he has just put on
  void showEndOf(const Value& person, const Value& look);
  void showFrame(const Value& person);             // or that there is none any more
  void say(const Value& user, const Value& line);  // "text", "type" and what else belongs to a chat line
  void push(const Value& packet) { m_tell(packet); }
  bool climb();            // to the next grade, until the highest; whoever comes later finds it there
  Record week();           // of its race for that
  Value grade();           // as it stands there, with its badge
  int fans() const;        // how many people follow it
  void earn(int points);   // in it
  Value flowCard() const;  // the card that brings visitors now; absent when none does

  // ---- Seats. What can't be done gives false and tells nothing.
  Seats& seats() { return m_seats; }
  bool roundRuns() const;
  void enterStage(int stage);  // of a show; 0 lies between two rounds
  // Two have found each other. Whoever wears a mask belongs to nobody.
  void unite(const Value& one, const Value& other);
  bool hasNewCouple() const;                        // found a moment ago
  bool hasJustBought(std::string_view user) const;  // somebody in the last sale, a few minutes ago at the most
  bool isClosed(int flag) const;                    // these seats take nobody new while the round runs
  // Whoever gets up during a round keeps his seat in the game, and comes back to it when he sits down again.
  bool sit(std::string_view user, SeatPlace place);
  bool stand(std::string_view user);
  void freeKeptSeats();  // after the round
  bool change(std::string_view user, int seat);
  Record speaker(std::string_view user);  // who sits, or is one of the three who bid most; absent for others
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
  void invite(std::string_view user);
  void refuse(std::string_view user);
  bool invited(std::string_view user) const { return m_invited == user; }

  std::function<Value()> standing;  // on the board of the hour
  std::function<void()> onLead;     // when it takes the first place there
  std::function<double()> unixTime;
  std::function<bool(std::string_view user)> isElsewhere;  // and can't come

  std::function<void(std::string_view user)> onLeave;
  std::function<void()> onChange;  // of its seats, its queue or its stage
  std::function<void(std::string_view user, bool sits)> onSeat;
  std::function<void(std::int64_t uid, bool on)> onCamera;
  std::function<void(const Value& guest, const Value& target)> onPair;  // of a blind-date show
  std::function<void(const Value& deal)> onDeal;                        // of an auction
  std::function<void(const Value& pair)> onCouple;                      // as the boards have it from now on
  std::function<void(const CountedPresent& present)> onPresent;

  std::shared_ptr<Game> game;  // that is played here; where people just talk, one that adds nothing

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
  Record m_faces = Value::map();  // those behind masks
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
