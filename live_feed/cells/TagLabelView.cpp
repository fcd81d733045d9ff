/*
 * Shows a tag as a capsule with an emoji or a picture and a title, in the tag's colours or a
 * default; a tag without a title hides it.
 */
#include "live_feed/cells/TagLabelView.h"

#include "foundation/text/colorText.h"

namespace kx::live {
namespace {

constexpr double TagHeight = 20;
constexpr Color Pink{255, 12, 91}, Violet{255, 53, 207};

}  // namespace

TagLabelView::TagLabelView(Gradient::Direction way) : m_way(way) {
  across().height(TagHeight).corner(TagHeight / 2).left(6).top(6).touchable(false);
  m_icon = add<HostImageView>().size(13, 13).marginLeft(4).centerY();
  m_label = add<HostLabel>().font(11).color(white()).centerY();
}

void TagLabelView::fillData(const Value& tag) {
  const std::string title = tag["title"].text(), emoji = tag["emoji"].text(), icon = tag["icon_url"].text();
  gone(title.empty());
  if (title.empty()) return;
  // An emoji wins over the picture: it becomes part of the text and needs no view.
  const bool hasIcon = emoji.empty() && !icon.empty();
  m_icon->image(icon).gone(!hasIcon);
  const double side = m_way == Gradient::LeftToRight ? 8 : 7;
  // Beside a picture the words keep 2 and 6; without one they keep 7 on both sides, or 8 for
  // LeftToRight.
  m_label->text(emoji + title).padding({hasIcon ? 2 : side, 0, hasIcon ? 6 : side, 0});
  const std::string start = tag["startARGB"].text(), end = tag["endARGB"].text();
  // Each branch sets a background, or a reused capsule would keep the colours of an earlier tag.
  // One colour without the other does not count.
  if (!start.empty() && !end.empty()) {
    background(Gradient{{alphaFirstColor(start), alphaFirstColor(end)}, m_way});
  } else if (m_way == Gradient::TopToBottom) {
    background(Gradient{{Pink, Violet}, m_way});
  } else {
    background(clear());
  }
}

}  // namespace kx::live
