#include "app/LocalService.h"

#include <QFile>
#include <QRegularExpression>
#include <utility>

#include "desktop/DesktopPhone.h"
#include "desktop/findFolder.h"
#include "local_service/attach.h"
#include "platform/services/HostUserProfile.h"

namespace kx {
namespace {

// Real hosts keep films and sounds in folders by the day, with the time before the name. Here they lie together.
HttpAnswer readMedia(std::string_view path) {
  static const QString folder = findFolder("assets/media");
  static const QRegularExpression name("/(?:\\d+-)?([\\w.]+)$");
  const auto found = name.match(QString::fromUtf8(path.data(), qsizetype(path.size())));
  QFile file(folder + '/' + found.captured(1));
  if (!found.hasMatch() || !file.open(QIODevice::ReadOnly)) return {404, {}};
  return {200, file.readAll().toStdString()};
}

}  // namespace

LocalService::LocalService(DesktopPhone& phone)
    : m_phone(phone), m_service(phone.host.loop, settings()), m_wire(m_service) {
  phone.host.user.avatar = m_service.settings().person["avatar"].text();
  service::attachVoices(m_service, phone.host);
  service::attachHall(m_service, phone.host);
  listen();
}

service::ServiceSettings LocalService::settings() const {
  service::ServiceSettings settings;
  settings.socketPort = m_sockets.port();
  settings.data = findFolder("local_service/data").toStdString();
  settings.unixTime = [&host = m_phone.host] { return host.unixTime(); };
  return settings;
}

// The service lives in the phone's time, so whatever comes in becomes one of its events.
void LocalService::listen() {
  m_http.onPost = [this](std::string_view path, std::string_view body, HttpServer::Reply reply) {
    m_phone.clock.post(m_life, [this, path = std::string(path), body = std::string(body), reply = std::move(reply)] {
      m_wire.request(path, body, reply);
    });
  };
  m_http.onGet = readMedia;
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
