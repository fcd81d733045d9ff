/*
 * Starts a film, an animation or both in one view on construction and tells the caller when they
 * are over. m_playing counts the media that are running, while m_isLoading marks a film that has
 * not begun. The end of a running medium goes to mediumEnded(), which decides by m_endsWith
 * whether to wait for the other; if nothing runs or loads, endIfNothingPlays() brings the end
 * about.
 */
#include "game_room/parts/gifts/KXWolfActivityEffect.h"

#include <string>
#include <utility>

#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::room {
namespace {

constexpr double Tall = 16. / 9;  // what effects are drawn for

// In the middle, if there is room above and below.
Rect placeOf(const RoomContext& room, const Value& resource) {
  Rect place = filmAtBottom(room.page());
  // A film that starts 100 below the top and reaches the bottom moves up to 50. At 0 or less there
  // is no room to share out, so it stays at the bottom.
  if (!resource["notCenter"].flag() && place.y > 0) place.y /= 2;
  return place;
}

}  // namespace

KXWolfActivityEffect::KXWolfActivityEffect(RoomContext& room, HostView& layer, const Value& resource, EndsWith endsWith,
                                           std::function<void()> ended)
    : m_room(room),
      m_endsWith(endsWith),
      m_ended(std::move(ended)),
      m_view(layer.add<HostView>().width(room.screen().column).height(Dim::match()).centerX().touchable(false)) {
  if (room.bridge().isSupportSvgaExpand()) {
    playFilm(resource);
    playAnimation(resource);
  } else {
    room.toast("当前版本暂不支持,请升级", 2);
  }
  endIfNothingPlays();
}

KXWolfActivityEffect::~KXWolfActivityEffect() = default;

// While it is on its way it holds nobody up.
void KXWolfActivityEffect::playFilm(const Value& resource) {
  const std::string address = resource["mp4Url"].text();
  if (address.empty()) return;
  m_isLoading = true;
  m_film.emplace(m_room.page(), m_room.files(), *m_view, placeOf(m_room, resource));
  m_film->play(
      address,
      [this](bool) {
        // An end during loading means that the film never began and was not counted, so m_playing
        // must not be lowered for it.
        if (!std::exchange(m_isLoading, false)) return mediumEnded();
        endIfNothingPlays();
      },
      [this] {
        m_isLoading = false;
        ++m_playing;
      });
}

void KXWolfActivityEffect::playAnimation(const Value& resource) {
  const std::string url = resource["svgaUrl"].text();
  if (url.empty()) return;
  const double width = m_room.screen().column;
  HostSvgaPlayer& player = m_view->add<HostSvgaPlayer>(m_room.page()).size(width, width * Tall).center().loops(1);
  if (resource["isShowAvatar"].flag()) {
    for (const auto& [key, who] : {std::pair{"user_avatar1", "avatar"}, {"user_avatar2", "friendAvatar"}}) {
      player.imageKey(
          {.key = key, .address = m_room.bridge().pictureUrl(resource[who].text()), .circle = true, .radius = 6});
    }
  }
  // Counted before play(), unlike the film, which counts only once it begins.
  ++m_playing;
  player.onFinished(m_life, [this](bool) { mediumEnded(); });
  player.play(url);
}

// Whoever waits for the end must hear of one, though there was nothing to see.
void KXWolfActivityEffect::endIfNothingPlays() {
  // Posted, because the constructor may still be running and its caller does not hold the object
  // yet.
  if (!m_playing && !m_isLoading) m_room.page().post(m_life, [this] { end(); });
}

void KXWolfActivityEffect::mediumEnded() {
  --m_playing;
  // Even with All, a film that is still loading when the animation ends is not waited for, as
  // m_playing is then 0.
  if (m_endsWith == TheFirst || m_playing == 0) end();
}

void KXWolfActivityEffect::end() {
  // The callback is taken out before it is called, so the end of a second medium finds nothing to
  // tell, and the call no longer depends on this object's member.
  if (const auto tell = std::exchange(m_ended, {})) tell();
}

}  // namespace kx::room
