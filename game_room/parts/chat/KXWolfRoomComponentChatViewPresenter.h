#pragma once
#include <functional>
#include <memory>
#include <string>

#include "game_room/parts/chat/ChatCell.h"
#include "game_room/parts/chat/ChatLine.h"
#include "game_room/parts/chat/WaitingLines.h"
#include "platform/time/Lifetime.h"
#include "platform/time/Loop.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::room {

class KXWolfRoomComponentChatView;
class RoomContext;

struct ChatPlace {
  double width = 0;
  double left = 10, top = 10;
};

// The room's chat: all lines come through here, from the page's events, from pushes and from the running game. They
// wait and reach the list in batches, twenty a second.
class KXWolfRoomComponentChatViewPresenter {
 public:
  KXWolfRoomComponentChatViewPresenter(RoomContext& room, const ChatPlace& place,
                                       std::function<void(const ChatCell&)> tapped);
  ~KXWolfRoomComponentChatViewPresenter();

  Ref<HostView> getContentView();
  void insertOneMessage(ChatLinePtr line, bool special = false);  // special lines go first
  void clearAndLoadTableViewData();
  void setupRoomInfoNoticeData(const Value& joinReply);
  // The notices at the head of the list, which are never trimmed: they move to the chat that follows.
  ChatLines takeHeadRows();
  void setupTableViewSources(ChatLines headRows);

 private:
  template <class Event>
  void hear();
  void iconMessage(const ChatSystemIconMessage& message);
  void roomNoticeMsg(const Value& announcements);
  void removeWritten(const std::function<bool(const ChatLine&)>& isUnwanted);
  std::string welfareRoomTaskGoto() const;
  void drain();

  RoomContext& m_room;
  const std::unique_ptr<KXWolfRoomComponentChatView> m_list;
  WaitingLines m_waiting;
  HostTimer m_timer;
  Lifetime m_life;
};

}  // namespace kx::room
