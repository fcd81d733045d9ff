#pragma once
#include <functional>
#include <utility>

#include "foundation/widgets/safeClick.h"
#include "game_room/core/RoomContext.h"
#include "game_room/parts/seats/KXModeCommonBaseHead.h"

namespace kx::room {

// A seat of a mode. It draws what the mode knows of its guest, and asks the mode what is offered to the own user.
template <class Mode, class Guest = KXWolfRoomUserModel>
class ModeSeat : public KXModeCommonBaseHead {
 public:
  ModeSeat(Mode& mode, HostView& seat, HeadLook look)
      : KXModeCommonBaseHead(mode.room(), seat, std::move(look)), m_mode(mode) {}

  virtual void updateUI(const Guest& guest) {
    m_guest = &guest;
    KXModeCommonBaseHead::updateUI(guest);
  }

 protected:
  Mode& mode() const { return m_mode; }
  const Guest& guest() const { return *m_guest; }  // as drawn

  void whenTapped(HostView& view, std::function<void()> action, double pause = TapPause) const {
    view.onTap([&page = room().page(), &view, pause, action = std::move(action)] {
      safeClick(page, view, pause);
      action();
    });
  }

 private:
  Mode& m_mode;
  const Guest* m_guest = nullptr;
};

}  // namespace kx::room
