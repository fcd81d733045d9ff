/*
 * Plays what happens to a guest's treasure box: a tip widens in its place, then either the closed
 * box fades in or the open one lets its prize rise. m_plays stays set through the whole run, so a
 * static state asked for meanwhile does not cut in. The delayed steps hang on m_life, which
 * clearup() restarts to end a run.
 */
#include "game_room/modes/matchmaking/KXRoomSSXLVideoPropBox.h"

#include <utility>

#include "foundation/widgets/safeClick.h"
#include "platform/PageHost.h"
#include "platform/views/HostLabel.h"

namespace kx::room {
namespace {

constexpr double Side = 45, BoxEdge = 7.5, TipWidth = 115, TipSeconds = 3, OpenSeconds = 1.6;

}  // namespace

KXRoomSSXLVideoPropBox::KXRoomSSXLVideoPropBox(PageHost& page, HostView& seat, std::function<void()> tapped)
    : m_page(page), m_seat(seat), m_box(seat.add<HostImageView>().size(Side, Side).left(0).top(0).hidden()) {
  m_box->onTap([this, tapped = std::move(tapped)] {
    if (m_isOpen) return;
    safeClick(m_page, *m_box);
    tapped();
  });
}

void KXRoomSSXLVideoPropBox::showStaticBoxAnimation(bool hasOpened) {
  if (!m_plays) showBox(hasOpened);
}

void KXRoomSSXLVideoPropBox::showBox(bool isOpen) {
  m_isOpen = isOpen;
  m_box->image(isOpen ? "marry_box_open" : "marry_box").hidden(false);
}

void KXRoomSSXLVideoPropBox::playGameStartTipAnimation() {
  if (m_plays) return;
  showTip("送指定礼物，开彩蛋宝箱", [this] {
    // This must fall first, or showStaticBoxAnimation() would do nothing.
    m_plays = false;
    showStaticBoxAnimation(false);
    m_page.animate(*m_box).alpha(0.3, 1).seconds(0.15).start();
  });
}

// It does not wait for a start tip that still plays, but replaces it, since showTip() clears up
// first.
void KXRoomSSXLVideoPropBox::playBoxAchievedTipAnimation(const std::string& icon) {
  showTip("彩蛋任务完成，宝箱开启", [this, icon] { open(icon); });
}

void KXRoomSSXLVideoPropBox::showTip(std::string_view words, std::function<void()> then) {
  clearup();
  // Set after clearup(), which lowers it.
  m_plays = true;
  HostView& tip = m_seat->add<HostView>().height(20).left(BoxEdge).top(BoxEdge).corner(10).clip();
  tip.background(Gradient{{{255, 196, 18}, {255, 225, 79}}});
  HostLabel& label = tip.add<HostLabel>().text(words).font(9, Weight::Bold).color({129, 32, 5}).align(Align::Center);
  label.size(TipWidth, 20).alpha(0);
  m_tip = Ref<HostView>(tip);
  m_page.animate(tip).frame({.width = 50}, {.width = TipWidth}).alpha(0, 1).seconds(0.3).start();
  m_page.animate(label).alpha(0, 1).after(0.15).seconds(0.3).start();
  // The words are fully there after 0.45 seconds, a wait of 0.15 and a fade of 0.3, and then stand
  // for TipSeconds.
  m_page.after(TipSeconds + 0.45, m_life, [this, &tip, &label, then = std::move(then)] {
    m_page.animate(label).alpha(1, 0).start();
    m_page.animate(tip)
        .frame({.width = 10})
        .alpha(1, 0)
        .onEnd(m_life,
               [this, then](bool) {
                 // The tip goes before the next step runs, because open() keeps the prize in the
                 // same m_tip.
                 m_tip.reset();
                 then();
               })
        .start();
  });
}

// What was in it rises out of the box.
void KXRoomSSXLVideoPropBox::open(const std::string& icon) {
  showBox(true);
  HostImageView& prop =
      m_seat->add<HostImageView>().image(icon).size(34, 34).left((Side - 34) / 2).top(4).fit(PictureFit::Fit);
  // Held where the tip was, so that clearup() takes away a prize as well.
  m_tip = Ref<HostView>(prop);
  m_page.animate(prop).y(12, -2).scale(0.2, 1.15).alpha(0.3, 1).seconds(0.5).curve(Curve::Overshoot).start();
  m_page.after(OpenSeconds, m_life, [this] {
    m_tip.reset();
    m_plays = false;
  });
}

void KXRoomSSXLVideoPropBox::clearup() {
  m_life.restart();
  m_tip.reset();
  m_plays = false;
  m_box->hidden();
}

}  // namespace kx::room
