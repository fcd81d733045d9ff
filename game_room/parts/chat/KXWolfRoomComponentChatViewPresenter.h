#pragma once
#include <functional>
#include <memory>

#include "game_room/parts/chat/ChatLine.h"
#include "game_room/parts/chat/WaitingLines.h"
#include "game_room/parts/slots.h"
#include "platform/time/Lifetime.h"
#include "platform/time/Loop.h"

namespace kx::room {

class KXWolfRoomComponentChatView;
class RoomContext;

// The room's chat: all lines come through here, from the page's events, from pushes and from the running game. They
// wait and reach the list in batches, twenty a second.
class KXWolfRoomComponentChatViewPresenter final : public ChatView {
 public:
  KXWolfRoomComponentChatViewPresenter(RoomContext& room, const ChatPlace& place,
                                       std::function<void(const ChatCell&)> tapped);
  ~KXWolfRoomComponentChatViewPresenter() override;

  Ref<HostView> getContentView() override;
  void insertOneMessage(ChatLinePtr line, bool special = false) override;
  void clearAndLoadTableViewData() override;
  void setupRoomInfoNoticeData(const Value& joinReply) override;
  ChatLines takeHeadRows() override;
  void setupTableViewSources(ChatLines headRows) override;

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
