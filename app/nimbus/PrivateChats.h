#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/text/UnsentLines.h"
#include "platform/services/HostHttpClient.h"
#include "platform/time/Listeners.h"

namespace kx {

// What the user and others have said to each other in private. All pages of a phone share it, and the phone keeps it
// until it is cleared, or the user joins the feature anew.
class PrivateChats {
 public:
  PrivateChats(Host& host, std::string service);

  // The feature's own pages send private answers too, to whoever wrote a wave or a worry: the service knows of those.
  void ask(const LifeSign& owner, std::function<void()> answered);

  // The other one answers after a moment, whatever page is open by then. What he can't hear doesn't stay in the chat:
  // the phone says so.
  void say(const std::string& userId, const std::string& text);
  std::string& begunFor(const std::string& userId) { return m_begun[userId]; }  // half a line, until it is said
  UnsentLines& unsentTo(const std::string& userId) { return m_unsent[userId]; }
  Value& profileOf(const std::string& userId) { return m_profiles[userId]; }  // as the service has last told of him
  void clear(const std::string& userId);
  void read(const std::string& userId);  // all that he has said
  int unreadOf(const std::string& userId) const;
  int unread() const;
  Value with(std::string_view userId) const { return m_chats[userId]; }  // lines of "text", "isMine" and "at"
  std::vector<std::string> people() const;                               // whoever was talked to last comes first

  Listeners<const std::string&> onNews;  // with whom somebody has just said something, or whose words were read

 private:
  Value add(const std::string& userId, std::string_view text, bool isMine, const Value& at = {});  // now
  void takeBack(const std::string& userId, const Value& line, const std::string& refusal);
  void forgetAll();

  Host& m_host;
  HostHttpClient m_http;
  Record m_chats = Value::map();  // by user id
  std::map<std::string, int> m_unread;
  std::map<std::string, std::string> m_begun;
  std::map<std::string, UnsentLines> m_unsent;
  std::map<std::string, Value> m_profiles;
  int m_heard = 0;           // of the private answers
  Lifetime m_life, m_talks;  // the second ends when the user joins anew
};

}  // namespace kx
