#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "app/nimbus/Inbox.h"
#include "app/nimbus/PrivateChats.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/widgets/NoResultView.h"
#include "platform/services/HostNavigator.h"
#include "platform/values/Ids.h"
#include "platform/views/HostTableView.h"

namespace kx {

// What the bell of the feed opens, in the place of the phone app's own list: the kinds of notices, then the people with
// whom the user has talked: pinned chats first, then the latest.
class SessionListPage final : public Page {
 public:
  SessionListPage(PageHost& page, const nimbus::NimbusSettings& settings, std::shared_ptr<Inbox> inbox,
                  std::shared_ptr<PrivateChats> chats);

  struct Session {
    std::string picture, title, text, time;
    int unread = 0;
    std::string person;  // empty for notices
    std::function<void()> open;
  };

 private:
  void load();
  void askWho(const UserId& userId);
  void askPinned();
  void show();
  Session noticesOf(const Value& kind) const;
  Session chatWith(const UserId& userId) const;

  nimbus::NimbusContext m_nimbus;
  const std::shared_ptr<Inbox> m_inbox;
  const std::shared_ptr<PrivateChats> m_chats;
  std::map<std::string, bool> m_pinned;
  std::vector<Session> m_sessions;
  Ref<HostTableView> m_table;
  Ref<nimbus::NoResultView> m_error;  // as long as nothing is known
  Lifetime m_life;
};

// The list opens by the action "goto_nimbus_session_list".
void addSessionList(Host& host, std::shared_ptr<const nimbus::NimbusSettings> settings,
                    std::shared_ptr<PrivateChats> chats);

}  // namespace kx
