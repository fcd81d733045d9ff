#pragma once
#include <memory>
#include <string>

#include "app/nimbus/PrivateChats.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/NimbusSettings.h"
#include "nimbus/core/widgets/NavView.h"
#include "platform/services/HostNavigator.h"
#include "platform/time/Loop.h"
#include "platform/views/HostEditText.h"
#include "platform/views/HostTableView.h"

namespace kx {

// The app's own private chat, in the place of the phone app's. What can be done about a chat is a page of the feature,
// which opens from here.
class ChatPage final : public Page {
 public:
  ChatPage(PageHost& page, const nimbus::NimbusSettings& settings, std::shared_ptr<PrivateChats> chats);

 private:
  void build();
  void buildFoot();
  void makeRoom(bool isWriting);
  void listen();
  void askWho();
  void show(const Value& profile);
  void showLines();
  void offerUnsent();
  void showLatest();

  nimbus::NimbusContext m_nimbus;
  const std::string m_userId;
  const std::shared_ptr<PrivateChats> m_chats;
  Record m_profile;
  Ref<nimbus::NavView> m_bar;
  Ref<HostTableView> m_table;
  Ref<HostLabel> m_silence;
  Ref<HostView> m_foot;
  Ref<HostEditText> m_field;
  bool m_isInSight = false;
  HostTimer m_news;
  Lifetime m_life;
};

// Chats open by the action "goto_nimbus_chat", and their list by one of its own. The phone keeps them until they are
// cleared.
void addPrivateChats(Host& host, const nimbus::NimbusSettings& settings = {});

}  // namespace kx
