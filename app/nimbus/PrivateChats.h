#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/services/HostHttpClient.h"

namespace kx {

// What the user and others have said to each other in private. All pages of a phone share it, and the phone keeps it
// until it is cleared.
class PrivateChats {
 public:
  PrivateChats(Host& host, std::string service);

  // The feature's own pages send private answers too, to whoever wrote a wave or a worry: the service knows of those.
  void ask(const LifeSign& owner, std::function<void()> answered);

  void add(std::string_view userId, std::string_view text, bool isMine);
  void clear(std::string_view userId) { m_chats.remove(userId); }
  Value with(std::string_view userId) const { return m_chats[userId]; }  // lines of "text" and "isMine"
  std::vector<std::string> people() const;                               // whoever was talked to last comes first

 private:
  HostHttpClient m_http;
  Record m_chats = Value::map();  // by user id
  int m_heard = 0;                // of the private answers
};

}  // namespace kx
