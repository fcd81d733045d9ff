#pragma once
#include <functional>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// Words that somebody has paid for, so that all rooms read them: a banner, and a card over the chat for five seconds.
class KXWolfRoomCpnWorldSendWordPresenter {
 public:
  KXWolfRoomCpnWorldSendWordPresenter(RoomContext& room, std::function<void(const Value& word)> addBroadcast);

  void setupParentView(Ref<HostView> chatList) { m_chat = std::move(chatList); }
  // Not while a game shows the chat in a place of its own.
  void isSupportWorldSendWord(bool wholeChat) { m_isSupported = wholeChat; }

 private:
  void showBottomWorldSendWord(const Value& word);

  RoomContext& m_room;
  Ref<HostView> m_chat;
  bool m_isSupported = true;
  Lifetime m_life;
};

}  // namespace kx::room
