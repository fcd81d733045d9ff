#pragma once
#include <memory>

#include "game_room/core/PageState.h"
#include "game_room/core/RoomActions.h"
#include "game_room/page/RoomFrame.h"
#include "platform/time/Lifetime.h"

namespace kx::room {

class CertificateCheck;
class ChatActions;
class ExtraInfo;
class GameExpandController;
class KXWolfIMManager;
class KXWolfRoomFollowManager;
class KXWolfRoomSoundManager;
class ModeHost;
class RoomBubbles;
class RoomContext;
class RoomEntrances;
class RoomEntry;
class RoomExit;
class RoomFeatures;
class RoomHostEvents;
class RoomMedia;
struct RoomComponents;

// The room page. Its parts do one duty each, and each is given what it uses: nobody reaches the others through the
// page. What components and modes may ask of the page is in RoomActions.
class KXWolfRoomMain final : public RoomActions {
 public:
  explicit KXWolfRoomMain(RoomContext& room);
  ~KXWolfRoomMain() override;
  void init(const RoomEntrance& entrance);

  RoomContext& room;
  PageState state;
  RoomFrame frame;                             // the regions of the page
  std::unique_ptr<RoomComponents> components;  // none for whoever is refused at once, and after the end

  // ---- RoomActions
  void closeRoom(const Closing& closing) override;
  bool switchGameMode(GameType type, ModeSwitch how) override;
  void syncGameData(const RoomSync& sync) override;
  void setupRtcData(const Value& roomInfo) override;
  void refreshRankBubble() override;
  void familyBattleBeginBubble(std::string_view text) override;
  void updateShowRoomInfo() override;
  void showRoomInfo(const Value& showId, const Value& isGood) override;
  void showShareManager(std::string_view scene, std::string_view activityType, std::string_view activityId) override;
  std::string willChangeGameAlertData() override;
  bool isAskedToClose() const override;

  void topViewClickCallback(int action, const Value& info);  // what the top bar's buttons do

 private:
  void minimise();
  void showCharmStar();

  // ---- Its parts: each uses some of those above it
  const std::unique_ptr<KXWolfRoomSoundManager> m_sound;
  const std::unique_ptr<KXWolfIMManager> m_im;
  const std::unique_ptr<KXWolfRoomFollowManager> m_follow;
  const std::unique_ptr<RoomMedia> m_media;                // the voice channel, the own microphone and camera
  const std::unique_ptr<GameExpandController> m_wideChat;  // over a hosted game
  const std::unique_ptr<RoomEntrances> m_entrances;        // activities, microphone queue, invitations
  const std::unique_ptr<RoomBubbles> m_bubbles;            // short reminders beside the game
  const std::unique_ptr<RoomFeatures> m_features;          // the top bar's data, the clan, what the entry asked to open
  const std::unique_ptr<ChatActions> m_chatActions;        // what a tapped chat line does
  const std::unique_ptr<ExtraInfo> m_extraInfo;            // the second reply after the join, and whom it goes to
  const std::unique_ptr<CertificateCheck> m_certificate;   // games are for people who have proved who they are
  const std::unique_ptr<ModeHost> m_modes;                 // the game that runs, and how it is replaced
  const std::unique_ptr<RoomHostEvents> m_hostEvents;      // what other pages, web pages and the phone say
  const std::unique_ptr<RoomExit> m_exit;                  // every way out
  const std::unique_ptr<RoomEntry> m_entry;                // from the parameters to a joined room
  Lifetime m_life;
};

}  // namespace kx::room
