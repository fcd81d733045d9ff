/*
 * Welcomes a guest together with a friend by playing an animation that carries both round
 * pictures, along with a film when the entry names one. The constructor starts everything, and the
 * end of the animation alone ends the effect; nothing waits for the film. Where the phone can set
 * pictures into an animation they go in by key, otherwise slideIn moves two views across the
 * canvas.
 */
#include <string>

#include "foundation/notices/Film.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/parts/notices/EntryEffect.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::room {
namespace {

constexpr int HighLevel = 6;  // of a relation: the film has two seconds for itself
constexpr double WelcomeSlide = 0.24;

class KXWolfComponentFriendWelcomeSVGAView final : public EntryEffect {
 public:
  KXWolfComponentFriendWelcomeSVGAView(RoomContext& room, HostView& layer, const AddUserToWelcomeQueue& entry)
      : EntryEffect(room, layer),
        m_canvas(filmInMiddle(room.page())),
        m_film(room.page(), room.files(), *m_view, m_canvas) {
    // A negative type means the usual animation, whose picture keys are numbered one lower than
    // those of the others.
    const bool isUsual = entry.effectType < 0;
    const std::string me = room.bridge().pictureUrl(entry.guest.avatar),
                      other = room.bridge().pictureUrl(entry.friendAvatar);
    HostSvgaPlayer& movie = m_view->add<HostSvgaPlayer>(room.page()).loops(1).keepLastFrame().placeAt(m_canvas);
    // Set before either branch below starts the animation, so that its end can't be missed.
    movie.onFinished(m_life, [this](bool) { end(); });
    if (!entry.wingVideo.empty()) m_film.play(entry.wingVideo);

    if (room.bridge().isSupportSvgaExpand()) {
      movie.imageKey({.key = isUsual ? "user_avatar" : "user_avatar1", .address = me, .circle = true});
      movie.imageKey({.key = isUsual ? "user_avatar1" : "user_avatar2", .address = other, .circle = true});
      const bool isHigh = entry.wing["relation"].num() > 0 && entry.wing["level"].num() >= HighLevel;
      // The source is copied because the entry is only a reference and may be gone after two
      // seconds.
      room.page().after(isHigh ? 2 : 0, m_life, [&movie, source = entry.svga] { movie.play(source); });
    } else {  // older phones can't put pictures into an animation: they slide in above it
      const double delay = isUsual ? 0.06 : 0.4;
      // On a canvas 360 wide the friend starts at 360.5, just past the right edge, and rests at
      // 178.25. The guest comes from -135.5 and rests at 119.25.
      slideIn(other, 0.4951388888888889, m_canvas.width + 0.5 * scale(), delay);
      slideIn(me, 0.33125, -135.5 * scale(), delay);
      movie.play(isUsual ? room.resource("custom/svga/fiend_noheader.svga") : entry.svga);
    }
  }

 private:
  double scale() const { return m_canvas.width / 360; }
  void slideIn(const std::string& picture, double place, double from, double delay) {
    const double ring = 67.5 * scale(), side = 58.5 * scale(), left = m_canvas.width * place;
    HostView& person = m_view->add<HostView>().hidden().corner(ring / 2).border(2 * scale(), white());
    person.placeAt({left, m_canvas.y + m_canvas.height * 0.611328125, ring, ring});
    person.add<HostImageView>().image(picture).size(side, side).corner(side / 2).center();
    // The view already stands at its resting place and x is an offset from there, for the friend
    // from 182.25 to 0. It stays hidden through the delay, or it would be seen at rest before it
    // slides.
    m_room.page()
        .animate(person)
        .x(from - left, 0)
        .seconds(WelcomeSlide)
        .after(delay)
        .curve(Curve::Accel)
        .onStart(m_life, [&person] { person.hidden(false); })
        .start();
  }

  // Declared before the film, which is built from it: members are initialised in the order of
  // their declaration.
  const Rect m_canvas;
  Film m_film;
  Lifetime m_life;
};

}  // namespace

std::unique_ptr<EntryEffect> playFriends(RoomContext& room, HostView& layer, const AddUserToWelcomeQueue& entry) {
  return std::make_unique<KXWolfComponentFriendWelcomeSVGAView>(room, layer, entry);
}

}  // namespace kx::room
