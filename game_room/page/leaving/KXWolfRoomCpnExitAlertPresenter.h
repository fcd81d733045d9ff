#pragma once
#include <functional>
#include <memory>
#include <string>

#include "platform/views/Ref.h"

namespace kx {
class HostDialog;
class HostImageView;
class HostLabel;
}  // namespace kx

namespace kx::room {

class RoomContext;

// Asks whether to leave, and offers to follow the room on the way out.
class KXWolfRoomCpnExitAlertPresenter {
 public:
  explicit KXWolfRoomCpnExitAlertPresenter(RoomContext& room);
  ~KXWolfRoomCpnExitAlertPresenter();

  struct Question {
    bool isKilling = false;   // the user plays a game that he would run away from
    bool hasFocused = false;  // he follows the room
    std::string cover;        // stays as it was the first time
    std::function<void()> left, right;
  };
  void showExitAlert(Question question);
  void dismissExitAlert();

 private:
  void build(const std::string& cover);

  RoomContext& m_room;
  Question m_question;
  std::unique_ptr<HostDialog> m_dialog;
  Ref<HostLabel> m_hint, m_left, m_right;
  Ref<HostImageView> m_close;
};

}  // namespace kx::room
