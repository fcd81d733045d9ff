/*
 * Puts a ChatBox on the screen. The constructor creates all the views once, and show then sets
 * them from the box, hiding those that it leaves empty. As the same views serve one line after
 * another, show must also undo what an earlier line set, handlers included. A link within the text
 * has no view of its own: the touch handler stores the finger's place, and the tap handler
 * compares it with the place of the last run.
 */
#include "game_room/parts/chat/ChatBoxCell.h"

#include <algorithm>

#include "foundation/widgets/safeClick.h"
#include "game_room/core/RoomContext.h"
#include "game_room/parts/chat/ChatBox.h"
#include "platform/Host.h"
#include "platform/views/LastTap.h"

namespace kx::room {
namespace {

void show(HostImageView& view, const ChatBox::Picture& picture, bool left) {
  view.gone(picture.address.empty());
  if (picture.address.empty()) return;
  view.image(picture.address)
      .size(picture.size.width, picture.size.height)
      .corner(picture.round ? picture.size.height / 2 : 0);
  if (left) {
    view.left(picture.edge);
  } else {
    view.right(picture.edge);
  }
  if (picture.top < 0) {
    view.centerY();
  } else {
    view.top(picture.top);
  }
}

// Whether a finger is on the last run of the text, or close beside it.
bool isOnLink(const HostLabel& label, const StyledText& text, const FontMetrics& fonts, Point finger) {
  constexpr double Slack = 5;
  // Breaks the text again with the label's own style and width, so that the pieces lie where the
  // label shows them.
  const TextLines lines = breakLines(fonts, text, label.style(), label.size().width);
  // The last run starts where the rest of the plain text ends: 20 bytes with a last run of 6 give
  // 14, and pieces from offset 14 on belong to the link.
  const std::size_t start = text.plain().size() - text.runs().back().text.size();
  // The lines stand in the middle of a label that may be higher than they are. With a label of 24
  // and lines of 14, a finger at 12 is at 7 within the lines.
  const Point at{finger.x, finger.y - (label.size().height - lines.size.height) / 2};
  return std::ranges::any_of(lines.pieces, [&](const TextLines::Piece& piece) {
    const Rect& box = piece.box;
    return piece.offset >= start &&
           Rect{box.x - Slack, box.y - Slack, box.width + 2 * Slack, box.height + 2 * Slack}.contains(at);
  });
}

}  // namespace

ChatBoxCell::ChatBoxCell(HostView& cell, RoomContext& room) : m_room(room) {
  m_box = cell.add<HostView>().wrap().left(0).top(0).marginBottom(5).clip();
  // Added first so that it lies beneath the text and the other pictures.
  m_ground = m_box->add<HostImageView>().fit(PictureFit::Stretch).corner(11).left(1).right(3.5).top(0).bottom(0);
  m_lead = m_box->add<HostImageView>();
  m_badge = m_box->add<HostLabel>().font(9, Weight::Bold).color({226, 90, 36}).align(Align::Center);
  m_badge->size(35, 16).left(10).top(6).corner(8).clip();
  m_badge->background(Gradient{{{255, 213, 101}, {255, 236, 175}, {255, 213, 101}}, Gradient::LeftToRight});
  m_text = m_box->add<HostLabel>();
  m_tail = m_box->add<HostImageView>();
  m_button = m_box->add<HostLabel>().font(12).align(Align::Center).centerY();
}

void ChatBoxCell::show(const ChatBox& box) {
  m_box->background(box.back).corner(box.corner).minWidth(box.leastWidth);
  if (box.height > 0) {
    m_box->height(box.height);
  } else {
    // Releases the fixed height that an earlier line, such as a gift, may have left.
    m_box->height(Dim::wrap());
  }
  m_box->onTap(box.tap).onLongPress(box.hold);
  m_room.host().lastTap.guard(*m_box, box.wish);

  m_ground->gone(box.ground.empty()).image(box.ground);
  // The qualifier is needed, since the member show hides the free function of that name.
  room::show(*m_lead, box.lead, true);
  room::show(*m_tail, box.tail, false);
  m_badge->gone(box.badge.empty()).text(box.badge);

  m_text->text(box.text).font(box.size, box.weight).color(box.color).lines(box.lines).align(box.align);
  // Alone it lies between its margins, also where they differ; beside something higher in the middle.
  const Align down = box.margins.top == box.margins.bottom ? Align::Center : Align::Start;
  m_text->minHeight(box.leastHeight).minWidth(box.leastWidth).margin(box.margins).gravity({Align::Start, down});
  followLink(box);

  m_button->gone(box.button.text.empty()).text(box.button.text).color(box.button.color).background(box.button.back);
  m_button->size(box.button.width, box.button.height).corner(box.button.height / 2).right(box.button.edge);
  // Calling an empty `press` would throw, so the button can be touched only if there is one.
  m_button->touchable(bool(box.press)).onTap([this, press = box.press] {
    safeClick(m_room.page(), *m_button);
    press();
  });
}

void ChatBoxCell::followLink(const ChatBox& box) {
  // Clears the handlers of an earlier line, which would otherwise still follow its link.
  if (!box.follow) return void(m_text->onTouch({}).onTap({}));
  m_text->onTouch([this](const Touch& touch) { m_finger = touch.at; });
  // Copies the text and the handler, because the box itself need not live until the tap.
  m_text->onTap([this, text = box.text, follow = box.follow] {
    if (isOnLink(*m_text, text, m_room.host().fonts, m_finger)) follow();
  });
}

}  // namespace kx::room
