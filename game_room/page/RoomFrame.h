#pragma once
#include <cmath>
#include <functional>

#include "game_room/core/widgets/looks.h"
#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostSvgaPlayer.h"
#include "platform/views/HostView.h"

namespace kx::room {

class KXWolfRoomModeBasePresenter;
class RoomContext;
struct ChatCell;
struct ChatPlace;
struct RoomComponents;

// The page's fixed regions on the normal layer and the wiring of its components. It is built once, before the join;
// modes fill the middle and may move the regions.
class RoomFrame {
 public:
  struct Taps {
    std::function<void(int action, const Value& info)> topBar;
    std::function<void(const ChatCell& cell)> chat;
  };
  RoomFrame(RoomContext& room, const std::unique_ptr<RoomComponents>& components, Taps taps);

  // Points of the layout
  double windowW = 375, windowH = 812;
  double htop = 0, hbot = 0;  // the phone's status bar and home bar
  double midHeight = 0;       // the game
  double hostHeight = 75;     // the seat bar
  double applyBottomHeight() const { return hbot + DockHeight; }
  double chatWidth() const { return 10 + std::ceil(windowW * 245 / 375); }

  Ref<HostView> topView, midContentView, chatView, activityContainer, hostAndGuestContentView, botView;
  Ref<HostImageView> rankBubble;
  // Behind the seat bar and the game
  Ref<HostView> midContentViewBG, midSVGAContainer;
  Ref<HostSvgaPlayer> midContentSVGAView;

  void initUI();
  // The seat bar, and who sits there. `mode`: the game that runs; it may have a bar of its own.
  void initHostGuestView(KXWolfRoomModeBasePresenter* mode = nullptr);
  void showOnlineList(bool endsWithChoice);  // of a user, whose card then opens
  void initChatView(const ChatPlace& place);

 private:
  void addRegions();
  void addPlates();

  RoomContext& m_room;
  const std::unique_ptr<RoomComponents>& m_components;
  const Taps m_taps;
};

}  // namespace kx::room
