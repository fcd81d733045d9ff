#pragma once
#include <algorithm>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/values/Value.h"

namespace kx::service {

class Room;
class Rooms;

// The reply to a request: its data and maybe a word about it, or a code and a text that refuse the request.
struct Answer {
  Value data = Value::map();
  int code = 0;
  std::string text = {};
};

inline Answer refused(int code, std::string text) { return {{}, code, std::move(text)}; }

// A request as an operation sees it. From the wire all fields are texts.
struct Request {
  const Value& fields;
  Record person;  // the user who asks
  Rooms& rooms;
  Room* named;       // the room that the request names, if there is one
  Record kept = {};  // what the person has chosen, by groups of settings
  Record row = {};   // the data that "data/answers" has for it

  Record data() const { return row; }  // the row's data, for an operation to complete

  Room& room() const { return *named; }
  std::string me() const { return person["kanuid"].text(); }
  std::string text(std::string_view field) const { return fields[field].text(); }
  // Never so large that prices or places in a list run over.
  int num(std::string_view field) const {
    constexpr std::int64_t Most = 100'000'000;
    return static_cast<int>(std::clamp(fields[field].whole(), -Most, Most));
  }
  // The user whom the request is about. The person names himself by "", by 0 or not at all.
  std::string whom() const {
    const std::string user = text("remoteid");
    return user.empty() || user == "0" ? me() : user;
  }
};

// An operation that does something, or whose answer depends on who is where. All others are rows in "data/answers".
struct Operation {
  enum From : char {
    Anywhere,
    Outside,  // the request names a room that exists
    Inside,   // the person is in that room, too
    Managers  // and manages it
  };
  std::string_view path;
  Answer (*run)(const Request& request);
  From from = Inside;
};

// What the person can spend. `pay` takes nothing and gives false when he has too few coins.
constexpr int TooFewCoins = 508;
double coinsOf(const Request& request);
bool pay(const Request& request, double coins);

}  // namespace kx::service
