#pragma once
#include <QTcpServer>
#include <functional>
#include <map>
#include <memory>
#include <string_view>

#include "platform/services/HttpTransport.h"

class QTcpSocket;

namespace kx {

// Small servers for a service that runs beside the phone. They listen on this computer only, on ports that the system
// chooses, and carry bytes: what they mean is the service's business.

// HTTP/1.1 as phones speak it: POST requests with a length, and GET for files, one after another on a connection that
// stays open.
class HttpServer {
 public:
  using Reply = std::function<void(HttpAnswer answer)>;
  HttpServer();

  // The reply may come later or never; only the first counts.
  std::function<void(std::string_view path, std::string_view body, Reply reply)> onPost;
  std::function<HttpAnswer(std::string_view path)> onGet;

  // What is sent for as long as somebody listens, such as the picture of a live room: each call gives what has come of
  // it since the last. Nothing: the path is that of a file.
  using Live = std::function<std::string(double seconds)>;
  std::function<Live(std::string_view path)> onLive;

  int port() const { return m_server.serverPort(); }  // 0: it could not be opened

 private:
  class Connection;
  QTcpServer m_server;  // owns the connections
};

// Connections that carry bytes both ways, each with its own number.
class StreamServer {
 public:
  using Write = std::function<void(std::string_view bytes)>;
  StreamServer();
  ~StreamServer();

  std::function<void(int connection, Write write)> onOpen;  // `write` does nothing once the connection is closed
  std::function<void(int connection, std::string_view bytes)> onBytes;
  std::function<void(int connection)> onClose;  // by the phone

  void close(int connection);
  int port() const { return m_server.serverPort(); }

 private:
  void accept();
  QTcpServer m_server;  // owns the sockets
  std::map<int, QTcpSocket*> m_open;
  int m_last = 0;
};

}  // namespace kx
