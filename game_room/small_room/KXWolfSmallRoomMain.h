#pragma once
#include <memory>
#include <string>

#include "game_room/core/PageState.h"
#include "game_room/core/RoomActions.h"
#include "game_room/core/media/SeatVideos.h"
#include "game_room/modes/ModeServices.h"
#include "game_room/small_room/SmallRoomFrame.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"

namespace kx::room {

class KXWolfRoomModeLMXWPresenter;
class KXWolfRoomSoundManager;
class RoomContext;
class RoomMedia;
class SmallRoomExit;
class SmallRoomMessages;
struct SmallRoomComponents;

// The small room's page: a lighter sibling of the room page, which plays one game, the romantic hut.
class KXWolfSmallRoomMain final : public RoomActions {
 public:
  explicit KXWolfSmallRoomMain(RoomContext& room);
  ~KXWolfSmallRoomMain() override;
  void init(const RoomId& roomId, const RoomId& parentRoomId, const std::string& innerSource);

  RoomContext& room;
  PageState state;
  SmallRoomFrame frame;                             // the regions of the page
  std::unique_ptr<SmallRoomComponents> components;  // none for whoever is refused at once

  // ---- Its parts
  const std::unique_ptr<KXWolfRoomSoundManager> sound;
  const std::unique_ptr<RoomMedia> media;             // the voice channel, the own microphone and camera
  const std::unique_ptr<SmallRoomMessages> messages;  // its own socket, and what comes from there
  const std::unique_ptr<SmallRoomExit> exit;          // every way out
  std::unique_ptr<KXWolfRoomModeLMXWPresenter> hut;   // nothing before the join

  // ---- RoomActions. What only the large room has is left out.
  void closeRoom(const Closing& closing) override;
  bool switchGameMode(GameType type, ModeSwitch how) override;  // false: not the hut, and the page closes
  void syncGameData(const RoomSync& sync) override;
  void setupRtcData(const Value& roomInfo) override;
  void refreshRankBubble() override {}
  void familyBattleBeginBubble(std::string_view) override {}
  void updateShowRoomInfo() override {}
  void showRoomInfo(const Value&, const Value&) override {}
  void showShareManager(std::string_view, std::string_view, std::string_view) override {}
  std::string willChangeGameAlertData() override { return ""; }

 private:
  void release();
  bool checkEntrance(const RoomId& parentRoomId);
  void networkRoomJoin(const std::string& innerSource);
  void joined(const Value& reply);
  void startRoom(const Value& reply);
  void showNotices(const Value& reply);
  void showMarquee(const Value& texts);
  void networkGiftInfo();
  void checkNextPageGoto();
  void setupGameModeView();
  ModeServices makeServices();

  bool m_belongsHere = false;  // his hut waits for him, also while no answer comes
  SeatVideos m_videos;
  ModeServices m_services;

 public:
  Lifetime life;  // stays last: what the page waits for ends with it
};

}  // namespace kx::room
