/*
 * Declares the HTTP transport on top of Qt, which owns every request from `send` until its answer
 * is delivered or it is dropped.
 */
#pragma once
#include <QNetworkAccessManager>
#include <memory>
#include <vector>

#include "platform/services/HttpTransport.h"

namespace kx {

class PhoneClock;

class QtHttp : public HttpTransport {
 public:
  explicit QtHttp(PhoneClock& clock);
  ~QtHttp() override;

  void send(HttpExchange exchange, Listener listener) override;
  void drop(int id) override;

  int waiting() const { return int(m_running.size()); }

 private:
  struct Running;
  void start(Running& running);
  void take(Running& running);
  void ended(Running& running);

  PhoneClock& m_clock;
  QNetworkAccessManager m_network;
  // Must stay below `m_network`, so that the replies are gone before their manager.
  std::vector<std::unique_ptr<Running>> m_running;
};

}  // namespace kx
