#include <algorithm>
#include <optional>
#include <string>

#include "foundation/notices/Film.h"
#include "foundation/notices/linkedPicture.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/parts/notices/EntryEffect.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::room {
namespace {

// Cars are drawn on a canvas of so many pixels, twice as fine as its points.
constexpr Size Drawn{720, 1280};
constexpr double Face = 117, Frame = 150;

// The whole canvas is seen, in the middle of the window. Its layer may be narrower than that.
Rect canvasIn(const ScreenMetrics& screen) {
  const double scale = std::min(screen.width / Drawn.width, screen.height / Drawn.height);
  const Size size{Drawn.width * scale, Drawn.height * scale};
  return {(screen.column - size.width) / 2, (screen.height - size.height) / 2, size.width, size.height};
}

class KXWolfComponentCarSVGAView final : public EntryEffect {
 public:
  KXWolfComponentCarSVGAView(RoomContext& room, HostView& layer, const AddCarSvgaToWelcomeQueue& car)
      : EntryEffect(room, layer), m_car(car) {
    play(car.carSvgaUrl);
  }

 private:
  void play(const std::string& source) {
    const bool isFilm = source.ends_with(".mp4");
    if (source.empty() || (isFilm && !m_room.host().makeVideoEffect)) return endSoon();
    if (!m_car.sound.empty() && m_room.running.sound) m_room.running.sound->playSound(m_car.sound);
    if (isFilm) {
      playFilm(source);
    } else if (source.ends_with(".svga")) {
      playMovie(source);
    } else {
      endSoon();
    }
  }
  void endSoon() {
    m_room.page().post(m_life, [this] { end(); });
  }
  void playFilm(const std::string& source) {
    const Rect place = m_room.host().system.isIos() ? filmInMiddle(m_room.page()) : filmAtBottom(m_room.page());
    m_film.emplace(m_room.page(), m_room.files(), *m_view, place);
    addPeople(place);
    m_film->play(
        source, [this](bool) { end(); }, [this] { showPeople(); });
  }
  void playMovie(const std::string& source) {
    // The car comes from beyond its canvas, and is seen from edge to edge of the window.
    const ScreenMetrics& screen = m_room.screen();
    HostSvgaPlayer& movie = m_view->add<HostSvgaPlayer>(m_room.page()).loops(1).keepLastFrame();
    movie.size(screen.width, screen.height).center();
    addPeople(canvasIn(screen));
    movie.onLoaded(m_life, [this] { showPeople(); }).onFinished(m_life, [this](bool) { end(); }).play(source);
  }

  void addPeople(const Rect& canvas) {
    if (m_car.passengers.empty()) return;
    m_people = m_view->add<HostView>().placeAt(canvas).hidden();
    const double scale = canvas.width / Drawn.width;
    for (const auto& passenger : m_car.passengers) {
      if (passenger.avatar.empty()) continue;
      const std::string picture = m_room.bridge().pictureUrl(passenger.avatar);
      m_people->add<HostImageView>().image(picture).corner(Face * scale / 2).placeAt(placeOf(passenger, Face, scale));
    }
    for (const auto& passenger : m_car.passengers) {  // who sits close beside another covers no frame
      if (passenger.frame.empty()) continue;
      addLinkedPicture(m_room.page(), *m_people, passenger.frame).placeAt(placeOf(passenger, Frame, scale));
    }
  }
  // A frame stands out around the picture.
  static Rect placeOf(const AddCarSvgaToWelcomeQueue::Passenger& passenger, double side, double scale) {
    const double out = (side - Face) / 2;
    return {(passenger.place.x - out) * scale, (passenger.place.y - out) * scale, side * scale, side * scale};
  }
  // They sit in the car from the beginning to the end, or for the time that the car names.
  void showPeople() {
    if (!m_people) return;
    if (!m_car.avatar_into || !m_car.avatar_duration) return void(m_people->hidden(false));
    const double from = *m_car.avatar_into / 1000;
    m_room.page().after(from, m_life, [this] { m_people->hidden(false); });
    m_room.page().after(from + *m_car.avatar_duration / 1000, m_life, [this] { m_people->hidden(); });
  }

  const AddCarSvgaToWelcomeQueue m_car;
  std::optional<Film> m_film;
  Ref<HostView> m_people;
  Lifetime m_life;
};

}  // namespace

std::unique_ptr<EntryEffect> playCar(RoomContext& room, HostView& layer, const AddCarSvgaToWelcomeQueue& car) {
  return std::make_unique<KXWolfComponentCarSVGAView>(room, layer, car);
}

}  // namespace kx::room
