#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/services/Slot.h"
#include "platform/values/Value.h"

namespace kx {
class Loop;
}

namespace kx::service {

class Room;
struct Voice;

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

  std::function<double()> unixTime;         // by default a fixed day, moved by the loop
  int secondsEastOfUtc = 8 * 3600;          // where the phone is
  std::string data = "local_service/data";  // a folder
  bool crowd = true;                        // other people come, talk and go by themselves
  // A number for each visit to a room: where all that is left to chance there begins. By default always 0.
  std::function<int()> draw;

  // Where the phone is. At night most are asleep, and those who talk wonder why they aren't.
  bool isNight() const;
  bool isWinter() const;
};

// A small game service: rooms in which other people already sit. Its answers and pushes are files in `data`; only what
// depends on who is where is code. It has no sockets and no threads: tests call it directly, programs put
// `ServiceWire` behind real servers. Its time is the loop's.
class GameService {
 public:
  explicit GameService(Loop& loop, ServiceSettings settings = {});
  ~GameService();

  // The JSON that answers a request with these form fields. An absent value: this request is never answered.
  Value answer(std::string_view path, const Value& fields);

  // ---- Message sockets. A phone opens one, sends packets and gets packets until it closes.
  int open(std::function<void(const Value& packet)> send);
  void receive(int socket, int type, const Value& packet);
  void close(int socket);

  // Who is heard in the voice channel of the person's room, twice a second while somebody speaks.
  Slot<const std::vector<Voice>&> onVoices;
  Slot<std::int64_t, bool> onCamera;  // and whose camera goes on or off there

  // What the game tells a person in the hall, from his first login on: the data of a push. Only with the crowd.
  Slot<const Value&> onHallNews;
  Slot<std::string_view> onFeedNews;  // an event of the feed's app, such as that a task is done

  // ---- What a test or a script changes while people are there
  Room* room(std::string_view id);  // nothing when there is no such room
  void push(std::string_view room, const Value& packet);

  const ServiceSettings& settings() const;

 private:
  struct Parts;
  std::unique_ptr<Parts> m_parts;
};

}  // namespace kx::service
