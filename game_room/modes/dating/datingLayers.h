#pragma once
#include <functional>
#include <string>
#include <vector>

#include "foundation/people/Person.h"
#include "game_room/modes/dating/KXWolfRoomModeFLWRDataPool.h"
#include "platform/values/Ids.h"
#include "platform/views/HostCanvasView.h"
#include "platform/views/HostLabel.h"

namespace kx {
class LastTap;
}

// What the blind-date show lays over its seats.
namespace kx::room {

class KXWolfRoomModeFLWRPresenter;
class RoomContext;

// With these a guest answers the target.
class KXWolfRoomModeFLWRControllerButton {
 public:
  KXWolfRoomModeFLWRControllerButton(RoomContext& room, KXWolfRoomModeFLWRPresenter& mode, HostView& layer);
  void setTop(double top) { m_row->top(top); }
  void refresh();

 private:
  void guard(const KXModeFLWRGameGuestMode* target);

  KXWolfRoomModeFLWRPresenter& m_mode;
  LastTap& m_lastTap;
  const Owned<HostView> m_row;
  Ref<HostLabel> m_light, m_burst, m_good;
};

// Where the heads of the seats stand in the window.
using PlaceOf = std::function<Rect(int position)>;

// While a guest confesses, all is dark but him and the target.
class KXWolfRoomModeFLWRShadow {
 public:
  KXWolfRoomModeFLWRShadow(RoomContext& room, HostView& layer, PlaceOf placeOf);
  void show(int position) {  // 0: nobody confesses
    m_position = position;
    m_canvas->hidden(!position).refresh();
  }

 private:
  void draw(Painter& painter) const;

  const PlaceOf m_placeOf;
  const Owned<HostCanvasView> m_canvas;
  int m_position = 0;
};

// The target chooses among his guests, each in the place of his seat. `chosen` hears of the answer once, "" is none
// yet.
class KXWolfRoomModeFLWRSelectHeart {
 public:
  KXWolfRoomModeFLWRSelectHeart(RoomContext& room, const KXWolfRoomModeFLWRDataPool& pool, HostView& layer,
                                PlaceOf placeOf, std::function<void(const UserId& kanuid)> chosen);
  void refresh();

 private:
  void addGuest(const KXModeFLWRGameGuestMode& guest);
  void addButtons();
  void confirm();

  RoomContext& m_room;
  const KXWolfRoomModeFLWRDataPool& m_pool;
  const PlaceOf m_placeOf;
  const std::function<void(const std::string&)> m_chosen;
  const Owned<HostView> m_view;
  Ref<HostView> m_guests;
  std::string m_choice;
  struct Shown {
    std::string kanuid, name, avatar;
    Point at;
    bool isChosen;
    bool operator==(const Shown&) const = default;
  };
  std::vector<Shown> m_shown;
};

// The target and his guest, who leave together. A tap beside the card closes it.
void showPairCard(RoomContext& room, HostView& layer, const std::vector<Person>& pair);

}  // namespace kx::room
