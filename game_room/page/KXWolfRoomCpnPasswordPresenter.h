#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "platform/views/Ref.h"

namespace kx {
class HostDialog;
class HostEditText;
}  // namespace kx

namespace kx::room {

class RoomContext;

// Asks for a room's password. Only its two buttons close it or answer; a wrong password can be typed again.
class KXWolfRoomCpnPasswordPresenter {
 public:
  explicit KXWolfRoomCpnPasswordPresenter(RoomContext& room);
  ~KXWolfRoomCpnPasswordPresenter();

  using Typed = std::function<void(const std::string& password)>;
  void showRoomPasswordAlertView(std::string_view title, std::function<void()> cancelled, Typed done);
  void dismissRoomPasswordAlertView();
  bool isShown() const;

 private:
  void build(std::string_view title);
  void confirm();

  RoomContext& m_room;
  std::unique_ptr<HostDialog> m_dialog;
  Ref<HostEditText> m_input;
  std::function<void()> m_cancelled;
  Typed m_done;
};

}  // namespace kx::room
