#pragma once
#include <memory>
#include <vector>

namespace kx::room {

class KXWolfComponentBroadcastPresenter;
class KXWolfRoomBackgroundPresenter;
class KXWolfRoomComponentChatViewPresenter;
class KXWolfSmallRoomMain;

// What the small room has of the room's parts. Most only listen to events.
struct SmallRoomComponents {
  explicit SmallRoomComponents(KXWolfSmallRoomMain& page);
  ~SmallRoomComponents();

  std::unique_ptr<KXWolfComponentBroadcastPresenter> broadcastPresenter;
  std::unique_ptr<KXWolfRoomBackgroundPresenter> roomBackgroundManager;
  std::unique_ptr<KXWolfRoomComponentChatViewPresenter> chatPresenter;
  std::vector<std::shared_ptr<void>> listeners;

  void endStay();  // the chat and the gifts go; what else there is to see stays as long as the page
};

}  // namespace kx::room
