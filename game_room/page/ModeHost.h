#pragma once
#include <memory>
#include <string>

#include "game_room/core/RoomActions.h"
#include "game_room/core/media/SeatVideos.h"
#include "game_room/modes/ModeServices.h"
#include "platform/time/Lifetime.h"

namespace kx::room {

class CertificateCheck;
class GameExpandController;
class KXWolfIMManager;
class KXWolfRoomModeBasePresenter;
class KXWolfRoomSoundManager;
class RoomActions;
class RoomContext;
class RoomEntrances;
class RoomFrame;
class RoomMedia;
struct PageState;
struct RoomComponents;

// The game that the room plays. One mode runs at a time; it is replaced whole when the room changes its game.
class ModeHost {
 public:
  // What it works with.
  struct Uses {
    RoomActions& page;
    RoomContext& room;
    PageState& state;
    const std::unique_ptr<RoomComponents>& components;
    RoomFrame& frame;
    KXWolfRoomSoundManager& sound;
    KXWolfIMManager& im;
    RoomMedia& media;
    GameExpandController& wideChat;
    RoomEntrances& entrances;
    CertificateCheck& certificate;
  };
  explicit ModeHost(const Uses& uses);
  ~ModeHost();

  // False: the type was refused or has been retired, and the page closes itself.
  bool switchGameMode(GameType type, ModeSwitch how);
  void syncGameData(const RoomSync& sync);
  std::string willChangeGameAlertData() const;

  void destroyMode();

 private:
  struct Switch {
    GameType type;
    ModeSwitch how;
    bool discardsGame() const { return how != ModeSwitch::Found; }
  };

  // ---- The steps of a switch. False: it ends here, and the page closes itself.
  bool checkType(const Switch& next);
  bool checkVersion(const Switch& next);
  bool checkRetired(const Switch& next);
  void endOldMode();
  void clearOldGame(const Switch& next);
  void clearQueues();
  void setupGameModeView(const Switch& next);
  void updateRoomHeadUIWithData(GameType type);
  void renewApplyQueue();
  void refreshTopBar();
  bool refuse(std::string_view toast);

  // ---- The steps of a set-up
  void rejoinChannel();
  void shareWithApp();
  void setupBackground();
  void layOutMiddle();
  void layOutHostRow();
  void layOutPlate();
  void layOutChat();
  void placeChat();
  void refreshGameArea();

  ModeServices makeServices();
  void avatarClicked(const AvatarAction& action);
  void playMidContentSvga(const std::string& address);
  void cacheRelation(std::string own, std::string other, const std::string& relation);

  const Uses m_uses;
  SeatVideos m_videos;
  Owned<HostView> m_menus;  // the running mode's own place for them, which it empties at will
  ModeServices m_services;
  std::unique_ptr<KXWolfRoomModeBasePresenter> m_mode;
  Lifetime m_life;
};

}  // namespace kx::room
