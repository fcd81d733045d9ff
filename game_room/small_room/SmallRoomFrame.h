#pragma once
#include <memory>

#include "platform/views/HostView.h"

namespace kx::room {

class KXWolfSmallRoomBottomDock;
class KXWolfSmallRoomMain;
class KXWolfSmallRoomTopInfo;

// The page's regions, from top to bottom: its bar, the game, the chat and the dock. The chat takes what the game
// leaves.
class SmallRoomFrame {
 public:
  explicit SmallRoomFrame(KXWolfSmallRoomMain& page);
  ~SmallRoomFrame();

  void initUI();  // once, before the join
  void showGame(HostView& game);

  std::unique_ptr<KXWolfSmallRoomTopInfo> top;
  std::unique_ptr<KXWolfSmallRoomBottomDock> dock;

 private:
  double chatWidth() const;
  void initChatView();
  void initBottomView();
  void layOut(double gameHeight);

  KXWolfSmallRoomMain& m_page;
  Ref<HostView> m_game, m_chat, m_dock;
};

}  // namespace kx::room
