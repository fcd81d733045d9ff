/*
 * Chooses between a film and an animation, plays it in a common view and brings each outcome to
 * end(), which frees the object for the next show. Callbacks hang on m_life, so dismiss() can cut
 * them all off at once.
 */
#include "game_room/core/widgets/KXWolfRoomCpnVideoEffectCompatView.h"

#include <utility>

#include "game_room/core/RoomContext.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "platform/Host.h"
#include "platform/services/HostFiles.h"
#include "platform/services/HostVideoEffectPlayer.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::room {

KXWolfRoomCpnVideoEffectCompatView::KXWolfRoomCpnVideoEffectCompatView(RoomContext& room, HostView& parent, Size size)
    : m_room(room), m_view(parent.add<HostView>().size(size.width, size.height).touchable(false)) {
  m_view->gravity({Align::Center, Align::Start});
}

void KXWolfRoomCpnVideoEffectCompatView::show(std::string_view videoPath, std::string_view svgaUrl,
                                              std::string_view soundUrl) {
  // After dismiss() there is no view left, and further calls do nothing.
  if (m_isShowing || !m_view) return;
  m_isShowing = true;
  // The last effect's view is cleared only here, not in end(), because end() can run inside a
  // callback of that very player.
  m_view->removeAll();
  // A film that can be played but whose file is missing does not fall back to the animation. The
  // animation is used when no path is given or the host makes no film players.
  const bool isFilm = !videoPath.empty() && m_room.host().makeVideoEffect;
  const bool isThere = isFilm ? m_room.host().files.exists(videoPath) : !svgaUrl.empty();
  // Posted rather than called, so that the end is reported after show() has returned, as with a
  // real effect.
  if (!isThere) return m_room.page().post(m_life, [this] { end(true); });
  if (isFilm) return playFilm(videoPath);
  playAnimation(svgaUrl);
  // Only the animation gets the sound; a film has already returned above.
  if (!soundUrl.empty() && m_room.running.sound) m_room.running.sound->playSound(soundUrl);
}

void KXWolfRoomCpnVideoEffectCompatView::playFilm(std::string_view path) {
  const Ref<HostVideoEffectPlayer> film = m_room.host().makeVideoEffect();
  film->onFinish(m_life, [this] { end(true); });
  film->onError(m_life, [this](int, const std::string&) { end(false); });
  film->fill();
  m_view->insert(Ref<HostView>(film));
  film->play(std::string(path));
}

// An address that fails counts as played; only a broken file of the phone's own is a failure.
void KXWolfRoomCpnVideoEffectCompatView::playAnimation(std::string_view address) {
  const bool isFar = address.starts_with("http");
  HostSvgaPlayer& movie = m_view->add<HostSvgaPlayer>(m_room.page()).fill().loops(1).keepLastFrame();
  movie.onFinished(m_life, [this, isFar](bool ok) { end(ok || isFar); });
  movie.play(address);
}

void KXWolfRoomCpnVideoEffectCompatView::end(bool success) {
  m_isShowing = false;
  // The flag is cleared first so that the callback can show the next effect at once. The copy
  // outlives a callback that replaces m_end.
  if (const auto tell = m_end) tell(success);
}

void KXWolfRoomCpnVideoEffectCompatView::dismiss() {
  // Waiting ends must be cut off before the view goes, or one could still reach the callback.
  // getContentView() must not be used afterwards.
  m_life.restart();
  m_view.reset();
  m_isShowing = false;
}

}  // namespace kx::room
