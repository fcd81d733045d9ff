/*
 * Adds a view to the face gift layer that loads a picture or an SVGA animation, moves it along the
 * given path and then takes it away. The move begins only when loading has succeeded. A picture
 * leaves after a set time, an animation when it has finished.
 */
#include "game_room/parts/gifts/flyingPicture.h"

#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::room {
namespace {

// Owned by its layer.
class FlyingPicture : public HostView {
 public:
  FlyingPicture(RoomContext& room, const FlightPath& path) : m_room(room), m_path(path) {
    // The view lies in the layer's corner, so the x and y of the path, applied as shifts, are
    // places as well.
    touchable(false).left(0).top(0);
  }

  void show(std::string_view address) {
    if (!address.ends_with("svga")) {
      // The listener is set before the address, so that no result can come before anybody hears
      // it.
      add<HostImageView>().fill().onLoaded([this](bool ok) { pictureLoaded(ok); }).image(address);
      return;
    }
    HostSvgaPlayer& player = add<HostSvgaPlayer>(m_room.page()).fill().loops(1).keepLastFrame();
    player.onLoaded(m_life, [this] { move(); }).onFinished(m_life, [this](bool) { leave(); });
    player.play(address);
  }

 private:
  void pictureLoaded(bool ok) {
    if (!ok) return leave();
    move();
    // Counts from the moment of loading. With the defaults the flight takes 0.5 seconds and the
    // picture then rests for another 0.5.
    m_room.page().after(m_path.pictureSeconds, m_life, [this] { leave(); });
  }
  void leave() {
    m_room.page().post(m_life, [this] { silence(*this); });  // one of its own views may be speaking
  }
  void move() {
    HostAnimation flight = m_room.page().animate(*this);
    // Animates only the properties for which the path has a way; the others stay as they are.
    const auto add = [&](const std::optional<FlightPath::Way>& way, auto property) {
      if (way) (flight.*property)(way->from, way->to);
    };
    add(m_path.x, &HostAnimation::x);
    add(m_path.y, &HostAnimation::y);
    add(m_path.scaleX, &HostAnimation::scaleX);
    add(m_path.scaleY, &HostAnimation::scaleY);
    add(m_path.degrees, &HostAnimation::rotate);
    flight.seconds(m_path.seconds).start();
  }

  RoomContext& m_room;
  const FlightPath m_path;
  Lifetime m_life;
};

}  // namespace

void showFlyingPicture(RoomContext& room, std::string_view address, const FlightPath& path, Size size) {
  FlyingPicture& flying = room.layers().getLayerView(LAYER::FACE_GIFT).add<FlyingPicture>(room, path);
  flying.size(size.width, size.height);
  flying.show(address);
}

}  // namespace kx::room
