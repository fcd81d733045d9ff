#pragma once
#include <string>

#include "platform/values/Value.h"

namespace kx::room {

class KXWolfRoomMain;
struct ChatCell;

// What a tapped thing in a chat line does.
class ChatActions {
 public:
  explicit ChatActions(KXWolfRoomMain& page) : m_page(page) {}
  void tapped(const ChatCell& cell);

 private:
  void jump(const std::string& gotoText) const;
  void openLink(int action, const std::string& gotoText) const;
  void joinSubgame() const;
  void playNewGame(int action) const;
  void offerOwnRoom(const std::string& mode) const;

  KXWolfRoomMain& m_page;
};

}  // namespace kx::room
