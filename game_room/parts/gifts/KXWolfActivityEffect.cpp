#include "game_room/parts/gifts/KXWolfActivityEffect.h"

#include <algorithm>
#include <string>
#include <utility>

#include "foundation/files/FilePreLoadUtil.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "platform/Host.h"
#include "platform/services/HostVideoEffectPlayer.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::room {
namespace {

constexpr double Tall = 16. / 9;  // what effects are drawn for

}  // namespace

KXWolfActivityEffect::KXWolfActivityEffect(RoomContext& room, HostView& layer, const Value& resource, EndsWith endsWith,
                                           std::function<void()> ended)
    : m_room(room),
      m_endsWith(endsWith),
      m_ended(std::move(ended)),
      m_view(layer.add<HostView>().fill().touchable(false)) {
  if (room.bridge().isSupportSvgaExpand()) {
    loadFilm(resource);
    playAnimation(resource);
  } else {
    room.toast("当前版本暂不支持,请升级", 2);
  }
  endIfNothingPlays();
}

KXWolfActivityEffect::~KXWolfActivityEffect() = default;

void KXWolfActivityEffect::loadFilm(const Value& resource) {
  const std::string url = resource["mp4Url"].text();
  if (url.empty() || !m_room.host().makeVideoEffect) return;
  const double width = m_room.screen().screenWidth, height = width * Tall;
  const double below = resource["notCenter"].flag() ? 0 : (m_room.screen().screenHeight - height) / 2;
  m_film = m_room.host().makeVideoEffect();
  m_film->size(width, height).centerX().bottom(std::max(below, 0.));
  m_film->onFinish(m_life, [this] { mediumEnded(); });
  m_film->onError(m_life, [this](int, const std::string&) { mediumEnded(); });
  m_view->insert(Ref<HostView>(m_film));
  m_isLoading = true;
  m_room.files().preload(url, m_life, [this, url](bool ready) {
    m_isLoading = false;
    if (!ready) return endIfNothingPlays();
    ++m_playing;
    m_room.page().after(0.01, m_life, [this, url] { m_film->play(m_room.files().absolutePathOf(url)); });
  });
}

void KXWolfActivityEffect::playAnimation(const Value& resource) {
  const std::string url = resource["svgaUrl"].text();
  if (url.empty()) return;
  const double width = m_room.screen().windowWidth;
  HostSvgaPlayer& player = m_view->add<HostSvgaPlayer>(m_room.page()).size(width, width * Tall).center().loops(1);
  if (resource["isShowAvatar"].flag()) {
    for (const auto& [key, who] : {std::pair{"user_avatar1", "avatar"}, {"user_avatar2", "friendAvatar"}}) {
      player.imageKey(
          {.key = key, .address = m_room.bridge().pictureUrl(resource[who].text()), .circle = true, .radius = 6});
    }
  }
  ++m_playing;
  player.onFinished(m_life, [this](bool) { mediumEnded(); });
  player.play(url);
}

// Whoever waits for the end must hear of one, though there was nothing to see.
void KXWolfActivityEffect::endIfNothingPlays() {
  if (!m_playing && !m_isLoading) m_room.page().post(m_life, [this] { end(); });
}

void KXWolfActivityEffect::mediumEnded() {
  --m_playing;
  if (m_endsWith == TheFirst || m_playing == 0) end();
}

void KXWolfActivityEffect::end() {
  if (const auto tell = std::exchange(m_ended, {})) tell();
}

}  // namespace kx::room
