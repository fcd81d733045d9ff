#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "game_room/core/PageState.h"
#include "game_room/core/RoomActions.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {
struct ApiReply;
class HostAlert;
}  // namespace kx

namespace kx::room {

class KXWolfRoomMain;

// The road from the page's parameters to a joined room. Whatever blocks it says why and closes the page.
class RoomEntry {
 public:
  explicit RoomEntry(KXWolfRoomMain& page);
  ~RoomEntry();

  void init(const RoomEntrance& entrance);
  void networkRoomJoin(const std::string& roomId, const std::string& password);
  // Games are for people who have proved who they are. True: the user has been asked to.
  bool certificateBeforeEnterRoomBlock(GameType mode);

 private:
  void keep(const RoomEntrance& entrance);
  bool checkEntrance();
  void buildPage();
  void findFollowedRoom();

  void checkHasRoomPwd();
  void roomChecked(const ApiReply& reply);
  void certify();

  void joined(const ApiReply& reply);
  bool takeGameType();
  void startRoom(const Value& joinReply);
  void traceVersion() const;

  void joinFailed(const ApiReply& reply);
  void askPasswordAgain();
  void offerOtherMode(const std::string& message);
  void joinOtherMode(const std::string& message);

  void hideLoading();
  void closeLater(const Closing& closing);
  void fail(std::string_view message, const Closing& closing);

  KXWolfRoomMain& m_page;
  std::unique_ptr<HostAlert> m_question;
  Lifetime m_loading;  // the spinner ends by itself, if nobody else ends it
  Lifetime m_life;
};

}  // namespace kx::room
