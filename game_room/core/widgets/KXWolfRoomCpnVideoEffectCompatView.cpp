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
    : m_room(room) {
  const auto& makeVideo = room.host().makeVideoEffect;
  if (const Ref<HostVideoEffectPlayer> video = makeVideo ? makeVideo() : nullptr) {
    video->onFinish(m_life, [this] { end(true); });
    video->onError(m_life, [this](int, const std::string&) { end(false); });
    m_video = video.get();
    m_view = Ref<HostView>(video);
  } else {
    const Ref<HostSvgaPlayer> svga = makeRef<HostSvgaPlayer>(room.page());
    // An address that fails counts as played; only a broken file of the phone's own is a failure.
    svga->loops(1).keepLastFrame().onFinished(m_life, [this](bool ok) { end(ok || m_svgaUrl.starts_with("http")); });
    m_svga = svga.get();
    m_view = Ref<HostView>(svga);
  }
  m_view->size(size.width, size.height).touchable(false).gravity({Align::Center, Align::Start});
  parent.insert(Ref<HostView>(*m_view));
}

void KXWolfRoomCpnVideoEffectCompatView::show(std::string_view videoPath, std::string_view svgaUrl,
                                              std::string_view soundUrl) {
  if (m_isShowing || !m_view) return;
  m_isShowing = true;
  m_svgaUrl = svgaUrl;
  const bool isThere = m_video ? m_room.host().files.exists(videoPath) : !svgaUrl.empty();
  if (!isThere) return m_room.page().post(m_life, [this] { end(true); });
  if (m_video) return m_video->play(std::string(videoPath));
  m_svga->play(svgaUrl);
  if (!soundUrl.empty() && m_room.running.sound) m_room.running.sound->playSound(soundUrl);
}

void KXWolfRoomCpnVideoEffectCompatView::end(bool success) {
  m_isShowing = false;
  if (const auto tell = m_end) tell(success);
}

void KXWolfRoomCpnVideoEffectCompatView::dismiss() {
  m_life.restart();
  m_view.reset();
  m_isShowing = false;
}

}  // namespace kx::room
