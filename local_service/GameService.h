#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "local_service/core/ServiceSettings.h"
#include "platform/services/Slot.h"
#include "platform/values/Value.h"

namespace kx {
class Loop;
}

namespace kx::service {

class Room;
struct Voice;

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
