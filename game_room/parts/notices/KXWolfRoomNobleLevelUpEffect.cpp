/*
 * Plays a film and an animation together over a dimmed page and ignores further rises until the
 * run is over. The two can end in either order, so m_isBusy and m_hasFilm are settled between
 * their two end handlers. The animation's end also fades the dimming out.
 */
#include "game_room/parts/notices/KXWolfRoomNobleLevelUpEffect.h"

#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/events/GiftEvents.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

constexpr double FadeTime = 0.25;

}  // namespace

KXWolfRoomNobleLevelUpEffect::KXWolfRoomNobleLevelUpEffect(RoomContext& room) : m_room(room) {
  room.events().on<ShowNobleLevelUp>(m_life, [this](const ShowNobleLevelUp& rise) { play(rise); });
}

// It lasts as long as its film, or as its animation where the film can't be had.
void KXWolfRoomNobleLevelUpEffect::play(const ShowNobleLevelUp& rise) {
  if (std::exchange(m_isBusy, true)) return;
  // m_isBusy stays true on this way out, so later rises stop at the line above.
  if (!m_room.bridge().isSupportSvgaExpand())
    return m_room.toast("当前版本暂不支持,请升级", 2);  // this is said only once
  // The animation of an earlier run may still be playing if its film ended first. Its end must not
  // fade the new page.
  m_run.restart();
  m_dim = m_room.page().window().add<HostView>().fill().background(black(0.6)).touchable(false);
  m_room.page().animate(*m_dim).alpha(0, 1).seconds(FadeTime).start();
  m_canvas = m_dim->add<HostView>().width(m_room.screen().column).height(Dim::match()).centerX();
  m_film.emplace(m_room.page(), m_room.files(), *m_canvas, filmInMiddle(m_room.page()));
  // The animation comes first because the film's handler asks m_movie whether it is still playing.
  // m_hasFilm is likewise set before the film starts.
  playMovie(rise);
  m_hasFilm = true;
  m_film->play(rise.mp4, [this](bool seen) {
    m_hasFilm = false;
    // A film that was seen ends the run. Otherwise the run lasts until the animation is over.
    m_isBusy = !seen && m_movie->playing();
  });
}

void KXWolfRoomNobleLevelUpEffect::playMovie(const ShowNobleLevelUp& rise) {
  m_movie = m_canvas->add<HostSvgaPlayer>(m_room.page()).loops(1).placeAt(filmInMiddle(m_room.page()));
  m_movie->imageKey({.key = "user_avatar", .address = rise.avatar, .circle = true});
  m_movie->textKey({.key = "user_name", .text = rise.tip1, .size = 32, .bold = true});
  m_movie->textKey({.key = "user_text", .text = rise.tip2, .size = 24, .color = white(0.7)});
  m_movie->onFinished(m_run, [this](bool) {
    // If the film is still running, the run stays busy and the film's handler ends it.
    m_isBusy = m_isBusy && m_hasFilm;
    m_room.page().animate(*m_dim).alpha(1, 0).seconds(FadeTime).start();
  });
  m_movie->play(rise.svga);
}

}  // namespace kx::room
