#pragma once
#include <algorithm>
#include <deque>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "local_service/GameService.h"
#include "platform/services/HttpForm.h"
#include "platform/simulated/TestHost.h"
#include "platform/time/Loop.h"

namespace kx {

// What lies between the phone of a test and the small game service, and what can happen to it. Answers and news come at
// once unless something is set here, and always in their order.
class UnsteadyLine {
 public:
  UnsteadyLine(TestHost& phone, std::shared_ptr<service::GameService> service)
      : m_phone(phone), m_service(std::move(service)) {
    phone.http.otherwise([this](const SimulatedHttp::Request& request) { return answer(request); });
    phone.sockets.onPacket = [this](const SimulatedSockets::Packet& packet) { send(packet); };
  }

  double newsDelay = 0;  // seconds; answers have `http.delay`
  // The service does what is asked, but nobody hears of it.
  bool losesAnswers = false;
  int lostAnswer = 0;                    // only this one from now on, counted from 1
  std::set<std::string_view> safe = {};  // paths whose answers are never lost
  std::vector<std::string> lost;         // those that were

  void breakOff() { m_phone.sockets.breakOff(); }
  // Nothing goes out or comes in. The news wait there for a phone that hasn't given up its connection meanwhile.
  void enterTunnel() { m_isInTunnel = true; }
  void leaveTunnel() {
    if (!m_phone.sockets.reachable) return;
    m_isInTunnel = false;
    for (const auto& packet : std::exchange(m_sent, {})) send(packet);
    for (const auto& [socket, news] : std::exchange(m_held, {})) arrive(socket, news);
  }
  // For long enough that the connection ends. Whatever is told meanwhile is lost.
  void go() {
    enterTunnel();
    m_phone.sockets.reachable = false;
    breakOff();
  }
  void heal() {
    m_phone.sockets.reachable = true;
    newsDelay = m_phone.http.delay = 0;
    lostAnswer = 0;
    losesAnswers = false;
    leaveTunnel();
  }

 private:
  Value answer(const SimulatedHttp::Request& request) {
    const bool isSafe = safe.contains(request.path) || isNoQuestion(request.path);
    if (!isSafe && m_isInTunnel) return lost.push_back(request.path), Value();
    const Value reply = m_service->answer(request.path, HttpForm::read(request.body));
    if (isSafe || !(losesAnswers || (lostAnswer > 0 && --lostAnswer == 0))) return reply;
    lost.push_back(request.path);
    return "";
  }
  // Downloads and logs.
  static bool isNoQuestion(const std::string& path) {
    return !path.starts_with('v') || path.find('.') != path.npos || path.ends_with("Log");
  }
  void send(const SimulatedSockets::Packet& packet) {
    if (m_isInTunnel) return m_sent.push_back(packet);
    const auto [socket, isNew] = m_open.try_emplace(packet.socket);
    if (isNew)
      socket->second = m_service->open([this, number = packet.socket](const Value& news) { arrive(number, news); });
    m_service->receive(socket->second, packet.type, packet.body);
  }
  void arrive(int socket, const Value& news) {
    if (m_isInTunnel) return void(m_held.emplace_back(socket, news.clone()));
    Loop& loop = m_phone.host.loop;
    m_nextNews = std::max(m_nextNews, loop.now() + newsDelay);
    if (m_nextNews <= loop.now()) return m_phone.sockets.pushTo(socket, news);
    loop.after(m_nextNews - loop.now(), m_life,
               [this, socket, late = news.clone()] { m_phone.sockets.pushTo(socket, late); });
  }

  TestHost& m_phone;
  std::shared_ptr<service::GameService> m_service;
  std::map<int, int> m_open;  // the service's sockets by the phone's
  std::deque<SimulatedSockets::Packet> m_sent;
  std::deque<std::pair<int, Record>> m_held;
  double m_nextNews = 0;  // the earliest time at which any can come
  bool m_isInTunnel = false;
  Lifetime m_life;
};

}  // namespace kx
