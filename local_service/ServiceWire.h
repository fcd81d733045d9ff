#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <utility>

#include "platform/services/HttpForm.h"
#include "platform/services/HttpTransport.h"
#include "platform/services/PacketFrame.h"

namespace kx::service {

class GameService;

// The game service in bytes, for real servers. They call it on the loop's thread. Its data names films as the game's
// own content host has them; `resources` is where this phone finds them.
class ServiceWire {
 public:
  ServiceWire(GameService& service, std::string resources) : m_service(service), m_resources(std::move(resources)) {}

  // Somebody uploads one. Gives its address, or "" when it can't be kept.
  std::function<std::string(const HttpFilePart& file)> onFile;

  // The body of a POST, and what it gets. `reply` is never called when the service never answers.
  void request(std::string_view path, std::string_view body, const std::function<void(HttpAnswer answer)>& reply);

  // A connection of the message socket, by a number that the server chose. `write` may be called at any time until
  // `closed`.
  void opened(int connection, std::function<void(std::string_view bytes)> write);
  void received(int connection, std::string_view bytes);
  void closed(int connection);

 private:
  struct Phone {
    int socket = 0;
    PacketReader reader;
  };
  std::string written(const Value& message) const;
  Value fieldsOf(std::string_view body) const;

  GameService& m_service;
  const std::string m_resources;
  std::map<int, Phone> m_phones;
};

}  // namespace kx::service
