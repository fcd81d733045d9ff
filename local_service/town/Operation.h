#pragma once
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/values/Value.h"

namespace kx::service {

class Room;
class Rooms;

// What a request gets: the data of its reply and maybe a word about it, or a code and a text that refuse it.
struct Answer {
  Value data = Value::map();
  int code = 0;
  std::string text = {};
};

inline Answer refused(int code, std::string text) { return {{}, code, std::move(text)}; }

// A request as an operation sees it. From the wire all fields are texts.
struct Request {
  const Value& fields;
  Record person;  // who asks
  Rooms& rooms;
  Room* named;       // the room that the request names, if there is one
  Record kept = {};  // what the person has chosen, by groups of settings
  Record row = {};   // the data that "data/answers" has for it

  Record data() const { return row; }  // for an operation to complete

  Room& room() const { return *named; }
  std::string me() const { return person["kanuid"].text(); }
  std::string text(std::string_view field) const { return fields[field].text(); }
  int num(std::string_view field) const { return static_cast<int>(fields[field].whole()); }
  // Whom it is about. One names oneself by "", by 0 or not at all.
  std::string whom() const {
    const std::string user = text("remoteid");
    return user.empty() || user == "0" ? me() : user;
  }
};

// An operation that does something, or whose answer depends on who is where. All others are rows in "data/answers".
struct Operation {
  enum From : char {
    Anywhere,
    Outside,  // names a room that there is
    Inside,   // and the person is in it
    Managers  // and has a say there
  };
  std::string_view path;
  Answer (*run)(const Request& request);
  From from = Inside;
};

// What the person can spend. Who has less than something costs keeps it, and is refused.
constexpr int TooFewCoins = 508;
double coinsOf(const Request& request);
bool pay(const Request& request, double coins);

// The person's words fly over the room's page, and its people hear them.
void letFly(const Request& request, const Value& words);

Value giftRecord(std::string_view id);  // as lists show it
bool turnsDown(std::string_view gift);  // it tells whoever gets it that he isn't the one
// Somebody gives without a phone. Equal gifts that follow each other belong to one run.
void give(Room& room, const std::string& sender, const std::vector<std::string>& receivers, std::string_view gift,
          const std::string& run, int count = 1);

bool isNewcomer(const Request& request);  // who has no room yet

// All people by id, with the way to the room where each is now. For people in the room that asks, it is "blank".
Value peopleFrom(const Request& request);

// The part of a list that the phone asks for: from "index" on, and how many at the most.
Value askedOf(const Request& request, const Value& all, std::string_view count = "count");

// The room's owner, and then those who help him, with the time at which each was appointed.
Value managersOf(const Request& request);
// Phones show at once who may do more now, and who may not any more.
void changeManager(Room& room, const Value& user, bool isAppointed);

void endFlowCard(const Request& request);  // that works in the room, if there is one

std::span<const Operation> roomOperations();
std::span<const Operation> chatOperations();
std::span<const Operation> contestOperations();
std::span<const Operation> peopleOperations();
std::span<const Operation> seatOperations();
std::span<const Operation> giftOperations();
std::span<const Operation> friendOperations();
std::span<const Operation> flowCardOperations();
std::span<const Operation> hallOperations();
std::span<const Operation> newcomerOperations();
std::span<const Operation> personOperations();
std::span<const Operation> pairOperations();
std::span<const Operation> nimbusOperations();
std::span<const Operation> talkOperations();
std::span<const Operation> radioOperations();
std::span<const Operation> liveOperations();
std::span<const Operation> settingOperations();

}  // namespace kx::service
