/*
 * Lays the phone's own views over its pages, in a page window that the navigator hands out. The
 * bar is built once, with the object; the keyboard when it is first wanted, and merely hidden
 * later; a note anew for each message. PhoneScreen calls update() in each frame before it paints
 * this layer, so the call has to cost little when nothing has changed.
 */
#include "desktop/PhoneGlass.h"

#include <string>

#include "platform/Host.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/values/Text.h"
#include "platform/views/HostCanvasView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"
#include "platform/views/Painter.h"
#include "platform/views/ViewBackend.h"

namespace kx {
namespace {

constexpr double BarSide = 16;  // from the bar's content to the edge of the screen
constexpr double TimeRoom = 7;  // around the time, for the ground of a call
constexpr Color CallGreen{38, 166, 91};

void drawSignalAndBattery(Painter& painter, Rect box, Color ink) {
  // The bars grow upwards from one base line: their tops are at 7, 5, 3 and 1, their heights 4, 6,
  // 8 and 10, so each ends at 11.
  for (int i = 0; i < 4; ++i) painter.fill(Rect{i * 4., 7. - i * 2, 3, 4. + i * 2}, {1}, ink);
  const Rect battery{box.width - 23, 1, 21, 10};
  painter.border(battery, {3}, 1, ink.withAlpha(0.5));
  painter.fill(Rect{battery.x + 2, 3, 13, 6}, {1.5}, ink);
  painter.fill(Rect{battery.right() + 1, 4, 1.5, 4}, {0.75}, ink.withAlpha(0.5));
}

constexpr Color Ground = Color::pair({209, 212, 219}, {43, 43, 46});
constexpr Color Key = Color::pair({255, 255, 255}, {107, 107, 110}),
                QuietKey = Color::pair({173, 179, 188}, {71, 71, 74});
constexpr Color Letter = Color::pair({20, 20, 22}, {255, 255, 255});
constexpr double KeyHeight = 46, KeyGap = 6, LineGap = 13;

HostView& addKey(HostView& row, std::string_view text, Dim width, Color ground = Key) {
  HostView& key = row.add<HostView>().size(width, KeyHeight).background(ground).corner(5);
  // The size counts bytes: a single letter gets the large font, while "123" and the Chinese words
  // get the small one.
  key.add<HostLabel>().text(text).font(text.size() > 1 ? 15 : 21).color(Letter).center();
  return key;
}

}  // namespace

PhoneGlass::PhoneGlass(Host& host) : page(host.navigator.glass()), m_bar(page.window().add<HostView>()) { buildBar(); }

void PhoneGlass::buildBar() {
  m_bar->width(Dim::match()).height(page.host().system.statusBarHeight);
  // The padding gives back what is taken off here: 9 + 7 puts the text itself 16 from the edge.
  m_time = &m_bar->add<HostLabel>().font(12, Weight::Semibold).left(BarSide - TimeRoom).centerY();
  m_time->padding({TimeRoom, 1, TimeRoom, 1}).corner(9);
  m_signs = &m_bar->add<HostCanvasView>().size(46, 12).right(BarSide).centerY();
  // The ink is read while painting, so update() sets m_ink first and then needs no more than a
  // refresh.
  m_signs->onDraw([this](Painter& painter, Rect box) { drawSignalAndBattery(painter, box, m_ink); });
}

void PhoneGlass::update() {
  m_bar->hidden(page.host().system.hidesStatusBar && !m_isCalling);
  const Color ink = page.host().system.lightStatusBar ? white() : black();
  const std::string time = (m_isCalling ? "通话中 " : "") + page.host().localDate("%H:%M");
  // A call that begins or ends gets past this, too, because its prefix is part of the text that is
  // compared.
  if (ink == m_ink && time == m_time->shownText()) return;
  m_ink = ink;
  m_time->text(time).color(m_isCalling ? white() : ink).background(m_isCalling ? CallGreen : clear());
  m_signs->refresh();
}

void PhoneGlass::say(std::string_view note) {
  constexpr double ReadingTime = 2.6, Fade = 0.2;
  m_note = page.window().add<HostView>().touchable(false).centerX().bottom(120).padding({16, 10, 16, 10});
  m_note->background(Color(38, 34, 66, 0.94)).corner(18).border(0.5, white(0.25));
  m_note->add<HostLabel>()
      .text(note)
      .font(13)
      .color(white())
      .align(Align::Center)
      .lines(0)
      .lineSpacing(3)
      .maxWidth(290);
  page.animate(*m_note).alpha(0, 1).y(12, 0).seconds(Fade).start();
  page.animate(*m_note).alpha(1, 0).seconds(Fade).after(ReadingTime).start();
  // Removed at 2.8 seconds, just when the fade that began at 2.6 is over. The timer is bound to
  // this note, as m_note may hold a later one by then.
  page.after(ReadingTime + Fade, *m_note, [this] { m_note.reset(); });
}

void PhoneGlass::calling(bool calls) {
  m_isCalling = calls;
  update();
}

bool PhoneGlass::takes(Point touch) const { return ViewBackend::takerAt(page.window(), touch); }

void PhoneGlass::keyboard(bool shown) {
  if (shown && !m_keyboard) buildKeyboard();
  if (m_keyboard) m_keyboard->gone(!shown);
}

void PhoneGlass::buildKeyboard() {
  HostView& board =
      page.window().add<HostView>().width(Dim::match()).height(page.host().system.keyboardHeight).bottom(0);
  board.background(Ground);
  m_keyboard = board;
  HostLinearLayout& lines = board.add<HostLinearLayout>().left(3).right(3).top(12).gap(LineGap);
  // Ten keys, nine gaps and the margins of 3 fill the longest line: (375 - 6 - 54) / 10 = 31.5.
  // The shorter lines keep this width and are centred.
  const double width = (page.window().size().width - 6 - 9 * KeyGap) / 10;
  for (const std::string_view letters : {"qwertyuiop", "asdfghjkl", "zxcvbnm"}) {
    HostLinearLayout& line = lines.add<HostLinearLayout>().across().gap(KeyGap).centerX();
    for (const char letter : letters) addKey(line, {&letter, 1}, width);
  }
  HostLinearLayout& last = lines.add<HostLinearLayout>().across().gap(KeyGap).width(Dim::match());
  addKey(last, "123", 88, QuietKey);
  addKey(last, "空格", 0.).weight(1);
  addKey(last, "换行", 88, QuietKey);
}

}  // namespace kx
