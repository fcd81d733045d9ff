/*
 * Listens for Room_Word_show and passes a word on twice: to the addBroadcast callback and, once
 * setupParentView has supplied a chat, to a card at the top of that chat. The subscription and the
 * timers of the cards both hang on m_life.
 */
#include "game_room/parts/chat/KXWolfRoomCpnWorldSendWordPresenter.h"

#include <utility>

#include "game_room/core/RoomContext.h"
#include "game_room/core/messages/KXWolfIMManager.h"
#include "game_room/core/messages/chatMessages.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/parts/chat/ChatUserCell.h"

namespace kx::room {
namespace {

constexpr double ShownFor = 5;
const Gradient BlueBubble{{{78, 125, 255}, {78, 181, 255}}};

// The card owns its cell, and the chat owns the card.
class WorldCard : public Chained<WorldCard, HostView> {
 public:
  WorldCard(RoomContext& room, double width, const Value& word) : m_cell(*this, {room, width, [](const ChatCell&) {}}) {
    ChatNormalMessage line = lineOfOther(word);
    // The role is looked up in this room's store by the sender's id, and must be set before
    // chatLine turns the message into what the cell shows.
    line.from.role = room.store().roles.getUserRole(line.from.kanuid);
    m_cell.show(chatLine(line));
    m_cell.bubble().background(BlueBubble);
  }

 private:
  ChatUserCell m_cell;
};

}  // namespace

KXWolfRoomCpnWorldSendWordPresenter::KXWolfRoomCpnWorldSendWordPresenter(RoomContext& room,
                                                                         std::function<void(const Value&)> addBroadcast)
    : m_room(room) {
  room.running.im->named.on("Room_Word_show", m_life,
                            [this, addBroadcast = std::move(addBroadcast)](const Value& word) {
                              // While switched off, a word is dropped for good, banner included;
                              // nothing is kept for later.
                              if (!m_isSupported) return;
                              addBroadcast(word);
                              if (m_chat) showBottomWorldSendWord(word);
                            });
}

void KXWolfRoomCpnWorldSendWordPresenter::showBottomWorldSendWord(const Value& word) {
  const Ref<HostView> card(m_chat->add<WorldCard>(m_room, m_chat->size().width, word).top(0));
  // Each card has its own timer, so a second word within the 5 seconds adds another card at the
  // same top and does not prolong the first.
  m_room.page().after(ShownFor, m_life, [card] { silence(*card); });
}

}  // namespace kx::room
