#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "app/nimbus/PrivateChats.h"
#include "platform/services/HostHttpClient.h"

namespace kx {

// The notices that wait for the user of the feature, by kind, as the service tells of them. All pages of a phone share
// it, and those that show a bell hear when their number changes. The service tells when something has come.
class Inbox {
 public:
  Inbox(Host& host, std::string service, std::shared_ptr<PrivateChats> chats);

  void ask(const LifeSign& owner, std::function<void()> answered = {});
  void readAll(int kind);

  // "type" as the page of notices names it, "title", "icon", "text" and "time" of the latest, and its "feed", the post.
  const Value& kinds() const { return m_kinds; }
  int unreadOf(const Value& kind) const;
  int unread() const;  // with what others have said in private

 private:
  void tell() const;

  Host& m_host;
  HostHttpClient m_http;
  const std::shared_ptr<PrivateChats> m_chats;
  Value m_kinds;
  int m_questions = 0;        // to the service
  int m_answered = 0;         // the latest of them that was
  std::map<int, int> m_read;  // kinds, with how many questions had been asked by then: older ones don't know of it
  Lifetime m_life;
};

}  // namespace kx
