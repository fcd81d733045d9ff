/*
 * Runs a small chat: bubbles in a scrolling column and an input bar at the bottom of the page. The
 * return key and the send pill both lead to send(), which checks the text and passes it to say(),
 * the one place where bubbles are made. The column must exist before say() is called, and the bar
 * before the keyboard handler is set.
 */
#include "app/gallery/WritingWall.h"

#include <string>

#include "app/gallery/look.h"
#include "platform/PageHost.h"
#include "platform/values/Text.h"
#include "platform/views/HostEditText.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostScrollView.h"
#include "platform/views/PageWindow.h"

namespace kx::gallery {
namespace {

// Both the limit of the field and the counter use it, so the two agree.
constexpr int Longest = 60;
// The bar with one line of text: 38 for the field and 8 + 10 of padding. The list keeps this much
// free, and 12 more, so its last bubble can scroll clear of the bar.
constexpr double BarHeight = 56;

}  // namespace

WritingWall::WritingWall(HostView& in, PageHost& page) : m_page(page) {
  m_scroll = in.add<HostScrollView>().fill().contentInset({0, 8, 0, BarHeight + 12});
  m_talk = m_scroll->add<HostLinearLayout>().width(Dim::match()).gap(12).padding({Side, 0, Side, 0});
  say("今晚八点，老地方见？", false);
  say("来！我带上次没讲完的那个故事", true);
  say("那说好了，输的人唱歌。", false);
  buildBar(in);
  // Lifts the bar by the height of the keyboard, so that it stands on top of it.
  page.window().onKeyboard(m_life, *m_bar, [this](PageWindow::Keyboard now) { m_bar->bottom(now.height); });
}

void WritingWall::buildBar(HostView& in) {
  HostLinearLayout& bar =
      in.add<HostLinearLayout>().across().width(Dim::match()).bottom(0).gap(10).padding({Side, 8, Side, 10});
  // Aligning to the end keeps the send pill at the bottom while the field grows from 38 up to 96.
  bar.background(Dusk).contentGravity({Align::Start, Align::End}).swallow();
  m_bar = bar;
  HostView& box = bar.add<HostView>().weight(1).background(white(0.1)).corner(19);
  // The 52 on the right keeps the text away from the counter, which lies over the same box.
  m_field = box.add<HostEditText>().width(Dim::match()).minHeight(38).maxHeight(96).padding({14, 9, 52, 9});
  m_field->font(15)
      .color(white())
      .cursorColor(Pink)
      .placeholder("说点什么…", white(0.4))
      .maxLength(Longest)
      .returnKey(ReturnKey::Send);
  m_count = box.add<HostLabel>().font(11).color(white(0.4)).right(14).bottom(12);
  m_field->onChange(m_life, [this](const std::string& text) {
    // Counts characters, not bytes: a Chinese one takes three bytes in UTF-8 but counts as one
    // here.
    m_count->text(text.empty() ? "" : std::to_string(characterCount(text)) + "/" + std::to_string(Longest));
  });
  m_field->onReturn(m_life, [this] { send(); });
  addPill(bar, "发送").onTap([this] { send(); });
}

void WritingWall::send() {
  // Spaces alone count as nothing: the user gets a hint and the field stays as it is. The text is
  // a copy, so the field can be emptied before say() uses it.
  const std::string text = trimmed(m_field->text());
  if (text.empty()) return m_page.toast("先写点什么吧");
  m_field->text("");
  say(text, true);
  // Posted and not called at once, so that the new bubble can be laid out before the list looks
  // for its end.
  m_page.post(m_life, [this] { m_scroll->scrollToEnd(true); });
}

void WritingWall::say(std::string_view text, bool own) {
  HostView& line = m_talk->add<HostView>().width(Dim::match());
  HostView& bubble = line.add<HostView>().padding({14, 10, 14, 10}).maxWidth(250);
  // The lower corner on the speaker's side stays square: right for own words, left for the
  // other's. The line spans the column, so that the bubble can stick to either side of it.
  bubble.background(own ? Pink : white(0.12))
      .corner(18, own ? Corners::All & ~Corners::BottomRight : Corners::All & ~Corners::BottomLeft);
  bubble.add<HostLabel>().text(text).font(15).color(white()).lines(0).lineSpacing(3);
  if (own) {
    bubble.right(0);
  } else {
    bubble.left(0);
  }
}

}  // namespace kx::gallery
