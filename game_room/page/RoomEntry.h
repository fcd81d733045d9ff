#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "game_room/core/PageState.h"
#include "game_room/core/RoomActions.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {
class HostAlert;
struct ApiReply;
}  // namespace kx

namespace kx::room {

class CertificateCheck;
class ExtraInfo;
class GameExpandController;
class KXWolfIMManager;
class KXWolfRoomCpnPasswordPresenter;
class KXWolfRoomFollowManager;
class KXWolfRoomSoundManager;
class RoomActions;
class RoomBubbles;
class RoomContext;
class RoomExit;
class RoomFeatures;
class RoomFrame;
class RoomHostEvents;
class RoomMedia;
struct PageState;
struct RoomComponents;

// The road from the page's parameters to a joined room. Whatever blocks it says why and closes the page.
class RoomEntry {
 public:
  // What it works with.
  struct Uses {
    RoomActions& page;
    RoomContext& room;
    PageState& state;
    std::unique_ptr<RoomComponents>& components;
    RoomFrame& frame;
    KXWolfRoomSoundManager& sound;
    KXWolfIMManager& im;
    KXWolfRoomFollowManager& follow;
    RoomMedia& media;
    GameExpandController& wideChat;
    RoomFeatures& features;
    ExtraInfo& extraInfo;
    RoomBubbles& bubbles;
    CertificateCheck& certificate;
    RoomHostEvents& hostEvents;
    RoomExit& exit;
  };
  explicit RoomEntry(const Uses& uses);
  ~RoomEntry();

  void init(const RoomEntrance& entrance);

 private:
  void closeSmallWindow();
  void keep(const RoomEntrance& entrance);
  bool checkEntrance();
  void buildPage();
  void findFollowedRoom();
  void endOlderRoom();

  void checkHasRoomPwd();
  bool waitsForAnswer(const ApiReply& reply);
  void roomChecked(const ApiReply& reply);
  void showPasswordAlertView();

  void joined(const ApiReply& reply);
  void networkRoomJoin(const std::string& password);
  bool isPlayable();
  void startRoom(const Value& joinReply);
  void traceVersion() const;

  void joinFailed(const ApiReply& reply);
  void askPasswordAgain();
  void offerOtherMode(const std::string& message);
  void joinOtherMode(const std::string& message);

  void showLoading();
  void hideLoading();
  void closeLater(const Closing& closing);
  void fail(std::string_view message, const Closing& closing);

  const Uses m_uses;
  const std::unique_ptr<KXWolfRoomCpnPasswordPresenter> m_password;
  std::unique_ptr<HostAlert> m_question;
  bool m_belongsHere = false;                 // his seat waits there, also while no answer comes
  std::optional<std::string> m_nextPassword;  // typed while the server thinks about another
  Lifetime m_loading;                         // the spinner ends by itself, if nobody else ends it
  Lifetime m_life;
};

}  // namespace kx::room
