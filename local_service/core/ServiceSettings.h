#pragma once
#include <functional>
#include <string>

#include "platform/values/Value.h"

namespace kx::service {

// What programs and tests can set for the small game service.
struct ServiceSettings {
  // Who uses the phone. Requests do not say it: the app's own login does, and there is one phone.
  Record person =
      Value::map({{"kanuid", "10001"},
                  {"uid", 10001},
                  {"name", "星星"},
                  {"avatar", "portrait_7"},
                  {"sex", "F"},
                  {"age", 23},
                  {"balance", 8888},
                  {"profile", Value::map({{"city", "上海"}, {"distance", "0km"}})},
                  {"badge", Value::map({{"name", "月下"}, {"icon", "family"}, {"back_color", "#7a68d6"}})}});

  // Where phones find the message socket.
  std::string socketHost = "127.0.0.1";
  int socketPort = 9001;

  // What packets are signed with: the salt that the app hands to its pages, and the pages' own for apps that have none.
  std::string appSalt = "starnight-app";
  std::string pageSalt = "starnight";
  std::string separator = "_&&_";

  // Makers of hosted games know people by other numbers, which this hides. Phones have the same.
  int gameUserMask = 98'765;

  std::function<double()> unixTime;         // the clock; by default a fixed day, moved by the loop
  int secondsEastOfUtc = 8 * 3600;          // the phone's time zone
  std::string data = "local_service/data";  // the folder of the data files
  bool crowd = true;                        // other people come, talk and go by themselves
  // Gives a number for each visit to a room, with which all chance there begins. By default always 0.
  std::function<int()> draw;

  // The phone's night and winter. At night most people are asleep, and those who talk wonder why they aren't.
  bool isNight() const;
  bool isWinter() const;
};

}  // namespace kx::service
