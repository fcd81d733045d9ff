/*
 * Plays the meteor films in the page's window and rolls the number beside them. `start` opens a
 * shower whose films repeat while `m_isOn` holds, `count` changes the number, and `stop` lets the
 * films run out while the number fades; `once` needs none of these.
 */
#include "nimbus/cards/MeteorShower.h"

#include <string>

#include "nimbus/core/NimbusContext.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr std::string_view Glow = "nimbus_glow", Flower = "nimbus_flower", Meteor = "nimbus_meteor";
constexpr Size GlowSize{175, 175}, FlowerSize{90, 75};
// The later ones, and when they join.
constexpr struct { double after, side; } Later[] = {{0.4, 131}, {0.7, 87}, {1.1, 149}};
constexpr double AboveEnd = 100;  // flower and number

}  // namespace

// `end` is the lower right corner of the film: with an end of (300, 400) and a size of 175 by 175
// it is placed at (125, 225).
void MeteorShower::fall(std::string_view movie, Size size, Point end, bool again) {
  HostSvgaPlayer& player = m_nimbus.page().window().add<HostSvgaPlayer>(m_nimbus.page());
  player.placeAt({end.x - size.width, end.y - size.height, size.width, size.height}).touchable(false).loops(1);
  // It belongs to the page: a card that scrolls away leaves it to its end.
  player.onFinished(m_nimbus.life(), [this, sign = LifeSign(m_shower), player = &player, movie, again](bool ok) {
    // `sign` is asked before `m_isOn`, since the shower may be gone while its film still plays.
    if (ok && again && sign.on() && m_isOn) return player->play(movie);
    player->removeFromParent();
  });
  player.play(movie);
}

void MeteorShower::once(Point end) {
  fall(Glow, GlowSize, end, false);
  fall(Meteor, GlowSize, end, false);
}

void MeteorShower::start(Point end) {
  m_isOn = true;
  // Cuts off films and timers of an earlier shower, also a removal still waiting from `stop`,
  // which would take the new number away.
  m_shower.restart();
  fall(Glow, GlowSize, end, true);
  fall(Meteor, GlowSize, end, true);
  fall(Flower, FlowerSize, end - Point{20, AboveEnd}, true);
  for (const auto& [after, side] : Later) {
    m_nimbus.page().after(after, m_shower, [this, side, end] {
      if (m_isOn) fall(Meteor, {side, side}, end, true);
    });
  }
  m_place =
      m_nimbus.page().window().add<HostView>().placeAt({end.x - 162, end.y - AboveEnd - 35, 50, 35}).touchable(false);
  m_count = std::make_unique<RollingText>(m_nimbus.page(), *m_place, 21, Weight::Medium);
  m_nimbus.page().animate(*m_place).alpha(0, 1).seconds(0.2).start();
}

void MeteorShower::count(int meteors) {
  if (m_count) m_count->roll("x" + std::to_string(meteors), Brand, RollingText::Drop);
}

void MeteorShower::stop() {
  if (!std::exchange(m_isOn, false) || !m_place) return;
  m_nimbus.page().animate(*m_place).alpha({}, 0).seconds(0.3).start();
  m_nimbus.page().after(0.3, m_shower, [this] {
    // The rolling text was built on `m_place`, so it goes first.
    m_count.reset();
    m_place.reset();
  });
}

}  // namespace kx::nimbus
