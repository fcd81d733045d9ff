#pragma once
#include <string>

#include "desktop/ServiceSockets.h"
#include "local_service/GameService.h"
#include "local_service/ServiceWire.h"
#include "platform/time/Lifetime.h"

namespace kx {

class DesktopPhone;

// The small game service, reached by the phone as a real one is: over HTTP and a message socket.
class LocalService {
 public:
  // `byChance`: what is left to chance comes out anew at each visit. Else pages can be compared.
  LocalService(DesktopPhone& phone, bool byChance);

  std::string address() const { return "http://127.0.0.1:" + std::to_string(m_http.port()) + '/'; }

 private:
  void listen();
  std::string keep(const HttpFilePart& file) const;  // gives its address; "": the disk takes none
  service::ServiceSettings settings(bool byChance) const;

  DesktopPhone& m_phone;
  HttpServer m_http;
  StreamServer m_sockets;
  service::GameService m_service;
  service::ServiceWire m_wire;
  Lifetime m_life;
};

}  // namespace kx
