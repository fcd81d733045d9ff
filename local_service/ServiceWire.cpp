/*
 * Turns the bytes of real servers into calls of the game service and its values back into bytes.
 * Requests are read as fields and answered as JSON; on the message socket, a reader for each
 * connection gathers packets, and m_phones leads from the server's number to the service's socket.
 */
#include "local_service/ServiceWire.h"

#include <utility>

#include "local_service/GameService.h"
#include "platform/values/Json.h"
#include "platform/values/Text.h"

namespace kx::service {

std::string ServiceWire::written(const Value& message) const {
  return replaced(toJson(message), "https://resources.starnight.example/", m_resources);
}

// An uploaded file stands in its field by its address.
Value ServiceWire::fieldsOf(std::string_view body) const {
  if (!body.starts_with("--")) return HttpForm::read(body);
  // A body that begins with "--abc" and a line break has the boundary "abc".
  const std::string_view boundary = body.substr(2, body.find("\r\n") - 2);
  const HttpFilePart file = HttpFilePart::read(HttpFilePart::contentType(boundary), body);
  const std::string address = file.field.empty() || !onFile ? "" : onFile(file);
  return address.empty() ? Value::map() : Value::map({{file.field, address}});
}

void ServiceWire::request(std::string_view path, std::string_view body,
                          const std::function<void(HttpAnswer answer)>& reply) {
  // The service knows paths without their query: "v2/a?b=1" is asked as "v2/a".
  const Value answer = m_service.answer(path.substr(0, path.find('?')), fieldsOf(body));
  if (!answer.isNone()) reply({200, written(answer)});
}

void ServiceWire::opened(int connection, std::function<void(std::string_view bytes)> write) {
  m_phones[connection].socket = m_service.open([this, write = std::move(write)](const Value& packet) {
    // Goes through text and back so that addresses are replaced in packets too.
    write(PacketFrame{0, parseJson(written(packet))}.write());
  });
}

void ServiceWire::received(int connection, std::string_view bytes) {
  const auto phone = m_phones.find(connection);
  if (phone == m_phones.end()) return;
  phone->second.reader.add(bytes);
  // Bytes may bring half a packet or several, so this takes all that are complete.
  while (const auto packet = phone->second.reader.next()) {
    m_service.receive(phone->second.socket, packet->type, packet->body);
  }
}

void ServiceWire::closed(int connection) {
  if (const auto phone = m_phones.extract(connection)) m_service.close(phone.mapped().socket);
}

}  // namespace kx::service
