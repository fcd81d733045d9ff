#include "desktop/offerFloatingRoom.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <string>
#include <utility>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostMediaEngine.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostWolfBridge.h"
#include "platform/views/HostImageView.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

constexpr double DiscSide = 64, Edge = 8, Foot = 230;  // from the screen's lower edge, above what pages have there
constexpr double Slip = 8;                             // a finger that moves less has tapped

// During a call no room can be entered. The phone may say so.
bool isCalling(const HostWolfBridge& wolf, bool tells) { return wolf.mediaBusy && wolf.mediaBusy(tells); }

class FloatingRoom {
 public:
  explicit FloatingRoom(PageHost& glass) : m_glass(glass), m_glassLives(glass.life()) {
    glass.window().onSizeChanged(m_life, [this](Size) { place(m_corner); });
  }

  void show(const Value& room) {
    if (!m_glassLives.on()) return;
    m_view =
        m_glass.window().add<HostView>().corner(DiscSide / 2).background(white()).shadow({black(0.35), {0, 3}, 10});
    m_view->add<HostImageView>()
        .image(addressOf(room["cover"].text()))
        .size(DiscSide - 5, DiscSide - 5)
        .center()
        .corner(DiscSide / 2);
    m_view->onTouch([this](const Touch& touch) { touched(touch); });
    m_view->onTap([this, back = room["gotoUrl"].text()] {
      if (!m_moved && !isCalling(m_glass.host().wolf, true)) m_glass.host().navigator.open(back);
    });
    place(m_corner);
    m_glass.animate(*m_view).scale(0.3, 1).alpha(0, 1).seconds(0.25).curve(Curve::Decel).start();
  }
  void hide() {
    m_view.reset();
    m_call.restart();
  }
  // A room leaves its voice channel for a call, and has no page here that would come back to it afterwards.
  void listenAfterCall(const HostWolfBridge::Engine& engine) {
    m_call.restart();
    if (!m_glassLives.on() || !engine || !isCalling(m_glass.host().wolf, false)) return;
    m_glass.host().events.on("wolf_game_media_resume", m_call, [this, kept = std::weak_ptr(engine)](const Value&) {
      m_call.restart();
      const HostWolfBridge::Engine there = kept.lock();
      if (!there) return;
      there->settings.role = HostMediaEngine::Listener;
      there->join(false);
    });
  }

 private:
  std::string addressOf(const std::string& cover) const {
    if (cover.empty()) return "home_room";
    const auto& address = m_glass.host().system.pictureUrl;
    return address ? address(cover, "") : cover;
  }

  // Places count from the screen's lower right corner, where it first stands.
  void place(Point corner) {
    const Size screen = m_glass.window().size();
    m_corner = {std::clamp(corner.x, Edge, screen.width - DiscSide - Edge),
                std::clamp(corner.y, Edge, screen.height - DiscSide - m_glass.host().system.statusBarHeight)};
    if (m_view)
      m_view->placeAt(
          {screen.width - DiscSide - m_corner.x, screen.height - DiscSide - m_corner.y, DiscSide, DiscSide});
  }

  void touched(const Touch& touch) {
    if (touch.phase == Touch::Begin) {
      m_moved = false;
      m_start = touch.screen + m_corner;
    }
    const Point corner = m_start - touch.screen, way = corner - m_corner;
    m_moved = m_moved || std::hypot(way.x, way.y) >= Slip;
    if (touch.phase == Touch::Move && m_moved) place(corner);
  }

  PageHost& m_glass;
  const LifeSign m_glassLives;
  Owned<HostView> m_view;
  Point m_corner{Edge, Foot}, m_start;
  bool m_moved = false;
  Lifetime m_call, m_life;
};

}  // namespace

// What keeps the room's voice and socket stays as it is.
void offerFloatingRoom(PageHost& glass) {
  const auto window = std::make_shared<FloatingRoom>(glass);
  HostWolfBridge& wolf = glass.host().wolf;
  wolf.showFloat = [window, keep = std::move(wolf.showFloat)](HostWolfBridge::Engine engine, const Value& room) {
    window->listenAfterCall(engine);
    keep(std::move(engine), room);
    window->show(room);
  };
  wolf.showFloatV2 = [window, keep = std::move(wolf.showFloatV2)](HostWolfBridge::Engine engine,
                                                                  HostWolfBridge::Socket socket, const Value& room) {
    window->listenAfterCall(engine);
    keep(std::move(engine), std::move(socket), room);
    window->show(room);
  };
  // A room that opens ends this one before it asks whether it may begin.
  wolf.hideFloat = [&wolf, window, end = std::move(wolf.hideFloat)] {
    if (isCalling(wolf, false)) return;
    end();
    window->hide();
  };
}

}  // namespace kx
