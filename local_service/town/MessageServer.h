#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {
class Loop;
}

namespace kx::service {

class Room;
struct ServiceSettings;

// The other end of the phones' message sockets: logins, pings, chat lines and commands in, answers and pushes out.
class MessageServer {
 public:
  enum Code : int { Fine = 200, Broken = 400, Unknown = 401, NotLoggedIn = 403, OtherMedia = 473 };
  // Pushes come a moment after the answer to the request that caused them.
  static constexpr double PushSeconds = 0.05;
  static constexpr int KeepAliveSeconds = 5, KeepAliveTimeout = 30;

  using Send = std::function<void(const Value& packet)>;
  struct Town {  // what the server knows of the rooms
    std::function<Room*(std::string_view id)> room;
    std::function<void(Room& room)> onLogin;
    std::function<void(Room& room, const Value& line)> onLine;
    std::function<void(Room& room)> onSilence;  // no phone has been logged in there for `KeepAliveTimeout`
  };
  MessageServer(Loop& loop, const ServiceSettings& settings, Town town);

  // A session lets a phone log in to one room. A new one ends the last.
  std::string makeSession(const std::string& room);
  void endSession(const std::string& room);  // and logs out the phones there

  int open(Send send);
  void receive(int socket, int type, const Value& packet);
  void close(int socket);
  void push(const std::string& room, const Value& packet);  // reaches all phones that are logged in there

 private:
  struct Phone {
    Send send;
    std::string room;  // "" until the login
    Value busi;        // what the phone sent with its login; it drops packets that have another one
  };
  struct Session {
    std::string id;
    Lifetime silence;  // while no phone is logged in
  };
  struct Verdict {
    int code = Fine;
    std::string text;
  };
  void awaitPhone(const std::string& room);
  Verdict check(const Phone& phone, int type, const Value& packet) const;
  std::string signature(const Value& packet) const;
  Value answer(Phone& phone, Room& room, const Value& packet);
  Value answerPing(Room& room, const Value& packet) const;
  void send(int socket, const Value& packet);

  Loop& m_loop;
  const ServiceSettings& m_settings;
  Town m_town;
  std::map<std::string, Session> m_sessions;  // by room
  std::map<int, Phone> m_phones;
  int m_opened = 0;
  int m_madeSessions = 0, m_pushed = 0;
  Lifetime m_life;
};

}  // namespace kx::service
