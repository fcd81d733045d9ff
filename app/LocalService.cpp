/*
 * Runs the game service inside the program and connects it with its two servers. Requests and
 * socket messages are copied and posted to the phone's clock, where the wire hands them to the
 * service. Uploaded files come back from the wire to be kept on disk.
 */
#include "app/LocalService.h"

#include <filesystem>
#include <fstream>
#include <random>
#include <utility>

#include "app/readMedia.h"
#include "desktop/DesktopPhone.h"
#include "desktop/findFolder.h"
#include "local_service/attach.h"
#include "platform/services/HostFiles.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostUserProfile.h"
#include "platform/values/Text.h"

namespace kx {

// The members are made in the order of the header: both servers come first, because the settings
// need the port of the sockets and the wire that of HTTP.
LocalService::LocalService(DesktopPhone& phone, bool byChance)
    : m_phone(phone), m_service(phone.host.loop, settings(byChance)), m_wire(m_service, address()) {
  // Phone and service begin with the same avatar and balance.
  const Value person = m_service.settings().person;
  phone.host.user.avatar = person["avatar"].text();
  phone.host.user.balance = person["balance"].whole();
  service::attachVoices(m_service, phone.host);
  service::attachHall(m_service, phone.host);
  m_wire.onFile = [this](const HttpFilePart& file) { return keep(file); };
  listen();
}

// In the folder of the app, where its pages find it.
std::string LocalService::keep(const HttpFilePart& file) const {
  // The name comes from the content, so the same file uploaded twice takes one place.
  const std::filesystem::path folder = m_phone.host.files.root() + "/uploaded", place = folder / md5Hex(file.bytes);
  // With an error code this doesn't throw. If the folder can't be made, the file doesn't open, and
  // the result is "".
  std::error_code error;
  std::filesystem::create_directories(folder, error);
  std::ofstream kept(place, std::ios::binary);
  kept << file.bytes;
  // Closed before the check, as the last bytes may fail only when they are written out.
  kept.close();
  return kept ? place.string() : "";
}

// Called while m_service is still to be made, so it may use only the phone and the servers.
service::ServiceSettings LocalService::settings(bool byChance) const {
  service::ServiceSettings settings;
  settings.socketPort = m_sockets.port();
  settings.data = findFolder("local_service/data").toStdString();
  // From 0 to 9999. Otherwise the settings keep the draw they come with.
  if (byChance) settings.draw = [] { return int(std::random_device()() % 10'000); };
  settings.unixTime = [&host = m_phone.host] { return host.unixTime(); };
  settings.secondsEastOfUtc = m_phone.host.system.secondsEastOfUtc;
  return settings;
}

// The service lives in the phone's time, so whatever comes in becomes one of its events.
void LocalService::listen() {
  m_http.onPost = [this](std::string_view path, std::string_view body, HttpServer::Reply reply) {
    // The views may not last until the event runs, hence the copies of path and body.
    m_phone.clock.post(m_life, [this, path = std::string(path), body = std::string(body), reply = std::move(reply)] {
      m_wire.request(path, body, reply);
    });
  };
  // These two don't go through the clock, unlike the rest.
  m_http.onGet = readMedia;
  m_http.onLive = readLive;
  m_sockets.onOpen = [this](int connection, StreamServer::Write write) {
    m_phone.clock.post(m_life, [this, connection, write = std::move(write)] { m_wire.opened(connection, write); });
  };
  m_sockets.onBytes = [this](int connection, std::string_view bytes) {
    m_phone.clock.post(m_life, [this, connection, bytes = std::string(bytes)] { m_wire.received(connection, bytes); });
  };
  m_sockets.onClose = [this](int connection) {
    m_phone.clock.post(m_life, [this, connection] { m_wire.closed(connection); });
  };
}

}  // namespace kx
