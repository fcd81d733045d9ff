#include "desktop/QtStream.h"

#include <QNetworkProxy>
#include <QTcpSocket>
#include <QTimer>
#include <utility>

#include "desktop/PhoneClock.h"

namespace kx {
namespace {

// What was written last, such as a farewell, still goes out; a peer that does not take it is left all the same.
void leave(QTcpSocket* socket) {
  constexpr int Patience = 3000;
  socket->disconnect();
  if (socket->state() != QAbstractSocket::ConnectedState) return socket->deleteLater();
  socket->flush();
  QObject::connect(socket, &QTcpSocket::disconnected, socket, &QObject::deleteLater);
  QTimer::singleShot(Patience, socket, &QObject::deleteLater);
  socket->disconnectFromHost();
}

// A copy is called: the listener may end the stream, or listen otherwise from now on.
template <class... Args>
void tell(std::function<void(Args...)> listener, std::type_identity_t<Args>... args) {
  if (listener) listener(args...);
}

}  // namespace

void QtStream::open(const std::string& host, int port) {
  close();
  m_socket = new QTcpSocket(&m_clock.owner());
  m_socket->setProxy(QNetworkProxy::NoProxy);
  listen();
  if (port <= 0 || port > 65535) return ended("no such port");
  m_socket->connectToHost(QString::fromStdString(host), quint16(port));
}

void QtStream::listen() {
  QObject::connect(m_socket, &QTcpSocket::connected, m_socket, [this] {
    m_socket->setSocketOption(QAbstractSocket::LowDelayOption, 1);
    m_clock.post(m_life, [this] { tell(onOpen); });
  });
  QObject::connect(m_socket, &QTcpSocket::readyRead, m_socket, [this] {
    m_clock.post(m_life, [this, bytes = m_socket->readAll()] {
      tell(onBytes, std::string_view(bytes.data(), std::size_t(bytes.size())));
    });
  });
  QObject::connect(m_socket, &QTcpSocket::errorOccurred, m_socket,
                   [this] { ended(m_socket->errorString().toStdString()); });
}

// Every way to end is an error to Qt, also a server that simply closes.
void QtStream::ended(const std::string& why) {
  m_socket->disconnect();
  std::exchange(m_socket, nullptr)->deleteLater();
  m_clock.post(m_life, [this, why] { tell(onEnd, std::string_view(why)); });
}

void QtStream::write(std::string_view bytes) {
  if (m_socket) m_socket->write(bytes.data(), qint64(bytes.size()));
}

void QtStream::close() {
  m_life.restart();
  if (m_socket) leave(std::exchange(m_socket, nullptr));
}

}  // namespace kx
