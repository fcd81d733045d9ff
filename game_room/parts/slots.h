#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game_room/core/defs/AvatarAction.h"
#include "game_room/core/defs/GameType.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

// The components of the room page as the page sees them. Each kind here does nothing: it is what the page holds while
// a component is not built, so that nobody has to ask whether it is there. What only listens to events needs no kind of
// its own and is a plain `Component`. "game_room/page/components.cpp" says which classes take these places.
namespace kx::room {

class KXWolfRoomCpnHostSeat;
class RoomContext;
struct ChatLine;

struct Component {
  Component() = default;
  Component(const Component&) = delete;
  Component& operator=(const Component&) = delete;
  virtual ~Component() = default;
};

// ---- Seats and microphones
struct SeatBarActions {
  std::function<void(const AvatarAction&)> avatarClicked;
  std::function<void()> guestApplyClicked;  // opens the online list
};
// The host's and guest's seats, or the single host seat of a mode that draws the rest itself.
struct SeatBar : Component {
  virtual Ref<HostView> hostAndGuestView() { return {}; }
  virtual KXWolfRoomCpnHostSeat* getHostViewObj() { return nullptr; }  // of the single seat
  virtual void initGameStep() {}                                       // the strip of the mode's stages
  virtual void clearPopup() {}
  virtual void updateSeatEffectViewAppearStatus(bool visible) {}
  virtual void displayVoiceEffect(const std::map<std::int64_t, double>& volumes) {}
  virtual void showFollowRoomCompanyGiftAnimation(const Value& gift) {}
  virtual void showSeatAllMicGiftView(const Value& item) {}
  virtual void updateMicGiftNumber(const Value& item) {}
};
struct HostLevelNotices : Component {
  virtual void showDegradeAlert(const Value& level, const Value& downTime) {}
};
struct MicQueueQuestions {
  std::function<bool(int kind)> getGameSeatFull;
  std::function<bool(const UserId& kanuid)> getSelfInGameSeat;  // may that user apply for a seat of the game
};
// Who waits for a seat of the game: a button in the corner, which opens the rest.
struct ApplyQueue : Component {
  virtual Ref<HostView> micView() { return {}; }
};
struct InviteList : Component {
  virtual void showInviteList(HostView& parent, std::optional<int> flag, int flagRole, bool showsBack) {}
  virtual void hideInviteList() {}
};
struct OnlineList : Component {
  virtual void showOnlineList(HostView& parent, std::function<void(const UserId& kanuid, int source)> chosen) {}
  virtual void hideOnlineList() {}
};
struct UpperSeatReminder : Component {
  virtual void show(HostView& parent) {}
};
struct BottomDockView : Component {
  static constexpr double height = 49;
  virtual Ref<HostView> getContentView() { return {}; }
  virtual void resetBottomDockViewData() {}
};
struct SetWindow : Component {  // what the dock's "more" button opens
  virtual void initUI(HostView& layer) {}
};
struct SharePanel : Component {
  virtual void showBuninessShareView(const RoomId& roomId, std::string_view scene, std::string_view activityType,
                                     std::string_view activityId) {}
};

// ---- Chat
struct ChatCell {
  int code = 0;  // what was tapped
  Value info;
};
struct ChatPlace {
  double width = 0;
  double left = 10, top = 10;
};
struct ChatView : Component {
  virtual Ref<HostView> getContentView() { return {}; }
  virtual void insertOneMessage(std::shared_ptr<ChatLine> line, bool special = false) {}  // special lines go first
  virtual void clearAndLoadTableViewData() {}
  virtual void setupRoomInfoNoticeData(const Value& joinReply) {}
  // The notices at the head of the list, which are never trimmed: they move to the chat that follows.
  using Rows = std::vector<std::shared_ptr<ChatLine>>;
  virtual Rows takeHeadRows() { return {}; }
  virtual void setupTableViewSources(Rows headRows) {}
};
struct WorldBarrage : Component {
  virtual void setupParentView(Ref<HostView> chatList) {}
  virtual void isSupportWorldSendWord(bool wholeChat) {}
};
struct NobilityDialog : Component {
  virtual void updateUI(const std::string& levelName, const std::string& gotoText, const std::string& icon) {}
};

// ---- Gifts, effects and notices
struct GiftPanel : Component {
  virtual void dismissGiftPanel() {}
};
struct GiftPlayer : Component {
  virtual void cleanTasks() {}
};
struct EffectQueue : Component {  // face gifts, gifts to all seats, the room's own queue
  virtual void clear() {}
};
struct NamedEffectQueues : Component {
  virtual void clearQueue(std::string_view name) {}
};
struct Broadcasts : Component {
  virtual void addBroadcast(const Value& marquee) {}
};
struct OperationMessage : Component {
  virtual void bringToFront() {}
};
struct RoomBackground : Component {
  virtual void setBackGroundImage(const std::string& address) {}
  virtual void setBackGroundImageWithSvgaAnim(const std::string& svga) {}
};

// ---- Top bar and questions
struct TopBar : Component {
  static constexpr double height = 75;
  // What it asks of the page.
  enum Action : int {
    Boards = 1,
    Notice,
    OnlineUsers,
    Close,
    Minimise,
    RoomCardAction,
    Audience,
    CharmStar,
    Family,
    RoomInfoAction,
    Share = 12,
    Introduction = 14,
    LoveRooms,
  };
  using Clicked = std::function<void(int action, const Value& info)>;
  virtual Ref<HostView> initTopInfoView(double height, Clicked clicked) { return {}; }
  virtual void autoOpenRankListPage(int honeyPage, int hunterPage) {}
  virtual Rect getRoomInfoViewFrame() { return {}; }
  virtual void showGameIntroduceView(bool shown) {}
  virtual void updateCharmRank() {}
};
struct RedPoints : Component {
  virtual void updateSkinSetRedDot(bool shown) {}
  virtual void dealCarRedHot() {}
  struct FriendTimes {
    double newFriend = 0, apply = 0, record = 0;
  };
  virtual void updateFriendRedPonit() {}
  virtual void updateFriendRedPonit(const FriendTimes& times) {}
  virtual void friendShipRedDot() {}
  virtual void showRoomSkinAndCarPoint(const Value& extraReply) {}
};
struct FloatWindow : Component {
  virtual void showAppExitWindow() {}
  virtual void hideAppExitWindow() {}
};

// ---- Family, ranks, room card
struct FamilyView : Component {
  virtual void showFamilyCardView() {}
};
struct RoomCard : Component {
  virtual void showUI() {}
  virtual void updateChangeGoodNumber(const std::string& showId, bool good) {}
};
struct RankPage : Component {  // of the running mode, or the room's stars of charm for the type 0
  virtual void show(int rankType) {}
  virtual void dismiss() {}
};
struct RoomLevelSheet : Component {
  virtual void show() {}
};
struct BestBoard : Component {  // the best of all time (1) and of today (2)
  virtual void show(int tab) {}
};
struct PopularityBoards : Component {
  virtual void show() {}
};
struct RoomNotice : Component {
  virtual void show(const std::string& notice) {}
};

// ---- Activities
struct ActivityEntrances : Component {
  virtual void showActivityEntrance(const Value& webActivities, bool opensDragon) {}
  virtual void changeBottom() {}
};
struct ActivityCarousel : Component {
  virtual void initUI() {}  // once the server has named the activities; pushes change them from then on
  virtual void changeBottom() {}
  virtual void insertActivity(const Value& entry) {}
};
struct MagicCube : Component {
  virtual void loadMagicCubeInfoBefore(const Value& wheelStatus) {}
  virtual bool isEntranceShowing() { return false; }
  virtual void changePosition() {}
  virtual void closeAllMagicCubeEntrance() {}
};
struct FloatingEntrance : Component {                       // the countdown and the vote box at the upper right
  virtual void updateFloatActiveData(const Value& data) {}  // absent: there is none any more
  virtual void changeHideState() {}
};
struct RedPacket : Component {
  virtual void showRedPacketGravityButton(const Value& bag, bool right) {}
  virtual void changePosition(bool right) {}
  virtual void setCheckCubeEntranceStatusCallFunc(std::function<bool()> cubeShows) {}
};
struct NewPlayerReward : Component {
  virtual void showPopupGiftGuide(const Value& gift) {}
};

}  // namespace kx::room
