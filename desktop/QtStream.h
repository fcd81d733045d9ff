/*
 * Carries a ByteStream over one QTcpSocket at a time and gives the connection a Lifetime of its
 * own.
 */
#pragma once
#include <QObject>
#include <memory>

#include "platform/services/ByteStream.h"
#include "platform/time/Lifetime.h"

class QTcpSocket;

namespace kx {

class PhoneClock;

class QtStream : public ByteStream {
 public:
  explicit QtStream(PhoneClock& clock) : m_clock(clock) {}
  // Within a destructor this calls the class's own close(), not an override of a derived class.
  ~QtStream() override { close(); }

  void open(const std::string& host, int port) override;
  void write(std::string_view bytes) override;
  void close() override;

 private:
  void listen();
  void ended(const std::string& why);

  PhoneClock& m_clock;
  QTcpSocket* m_socket = nullptr;
  Lifetime m_life;  // of the connection
};

}  // namespace kx
