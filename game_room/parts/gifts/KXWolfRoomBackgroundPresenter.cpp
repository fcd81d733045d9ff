/*
 * Keeps a picture, a film and an endless animation stacked in one view and shows the one that fits
 * the address, with the others hidden. A second animation player lies over picture and film and
 * plays once on demand, without touching the background. The film player is made on first use and
 * then kept, and a change of window size places the players anew.
 */
#include "game_room/parts/gifts/KXWolfRoomBackgroundPresenter.h"

#include "foundation/events/EventBus.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/state/roomBackground.h"
#include "game_room/core/widgets/looks.h"
#include "platform/Host.h"
#include "platform/services/HostVideoPlayer.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostSvgaPlayer.h"
#include "platform/views/PageWindow.h"

namespace kx::room {

KXWolfRoomBackgroundPresenter::KXWolfRoomBackgroundPresenter(RoomContext& room, HostView& layer)
    : m_room(room), m_view(layer.add<HostView>().fill().touchable(false)) {
  m_picture = m_view->add<HostImageView>().fill();
  const auto addPlayer = [&] { return Ref<HostSvgaPlayer>(m_view->add<HostSvgaPlayer>(room.page()).hidden()); };
  m_once = addPlayer();
  m_animation = addPlayer();
  m_animation->placeAt(initAnimationPlayerSize(room));
  // The last frame stays until the player is hidden here, so there is no empty moment in between.
  m_once->loops(1).keepLastFrame().onFinished(m_life, [this](bool) { m_once->hidden(); });

  room.events().on<RefreshRoomBackground>(
      m_life, [this](const RefreshRoomBackground& change) { setBackGroundImage(change.address); });
  room.page().window().onSizeChanged(m_life, [this](Size) {
    for (const Ref<HostSvgaPlayer>& player : {m_once, m_animation}) player->placeAt(initAnimationPlayerSize(m_room));
    if (m_film) m_film->placeAt(initAnimationPlayerSize(m_room));
  });
  // Another page may have stopped the film.
  room.page().window().onAppear(m_life, [this] {
    // m_showsFilm is set only after the film player has been made, so m_film needs no check of its
    // own.
    if (!m_showsFilm) return;
    m_film->player().pause();
    m_film->player().resume();
  });
}

KXWolfRoomBackgroundPresenter::~KXWolfRoomBackgroundPresenter() = default;

void KXWolfRoomBackgroundPresenter::setBackGroundImage(const std::string& given) {
  // An empty address stands for the room's own background, and its ending is then judged like that
  // of a given one.
  const std::string address = given.empty() ? ownBackground(m_room) : given;
  m_picture->hidden();
  m_animation->hidden().stop();
  if (m_film) m_film->hidden();  // and plays on, so that it can come back as it was
  if (address.ends_with(".mp4")) return showFilm(address);
  if (address.ends_with(".svga")) return m_animation->hidden(false).play(address);
  m_showsFilm = false;
  m_picture->image(address).hidden(false);
}

void KXWolfRoomBackgroundPresenter::showFilm(const std::string& address) {
  if (!m_film && m_room.host().makeVideoPlayer) {
    m_film = m_room.host().makeVideoPlayer();
    m_film->player().loops(MediaPlayer::Forever);
    // Position 1 is right above the picture, which was added first, and below both animation
    // players.
    m_view->insert(Ref<HostView>(m_film), 1);
  }
  if (!m_film) return;
  m_showsFilm = true;
  m_film->placeAt(initAnimationPlayerSize(m_room)).hidden(false);
  // The same film has been playing on while hidden, so showing it is enough and it does not begin
  // again.
  if (address == m_filmAddress) return;
  m_filmAddress = address;
  m_film->stop();
  // Restarting drops a start that is still pending. If a second film is asked for within the 0.1
  // seconds, only that one is played.
  m_start.restart();
  m_room.page().after(0.1, m_start, [this] { m_film->play(m_filmAddress); });
}

void KXWolfRoomBackgroundPresenter::setBackGroundImageWithSvgaAnim(const std::string& svga) {
  if (!svga.empty()) m_once->placeAt(initAnimationPlayerSize(m_room)).hidden(false).play(svga);
}

}  // namespace kx::room
