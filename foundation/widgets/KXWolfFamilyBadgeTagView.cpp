/*
 * Lays out a clan's icon and name pill once, then fills them from a record that may use either of
 * two sets of keys.
 */
#include "foundation/widgets/KXWolfFamilyBadgeTagView.h"

#include "foundation/text/colorText.h"

namespace kx {
namespace {

constexpr Color Violet{122, 104, 214};

}  // namespace

KXWolfFamilyBadgeTagView::KXWolfFamilyBadgeTagView() {
  height(16);
  // The pill begins at 8, under the middle of the 16 wide icon. The name begins 9 further on, at
  // 17, just clear of it.
  m_pill = add<HostView>().height(12).corner(6).left(8).centerY();
  m_name =
      m_pill->add<HostLabel>().font(9, Weight::Bold).height(12).padding({0, 0, 2, 0}).left(9).marginRight(2).centerY();
  m_icon = add<HostImageView>().size(16, 16).corner(8).left(0).centerY();
}

void KXWolfFamilyBadgeTagView::update(const Value& badge) {
  // The first key wins as soon as the record has it, even with an empty text: with "name" empty
  // and "text" set, the name stays empty.
  const auto text = [&badge](std::string_view key, std::string_view otherwise) {
    return badge[badge.has(key) ? key : otherwise].text();
  };
  m_icon->image(badge["icon"].text());
  m_name->text(text("name", "text")).color(colorText(text("font_color", "textColor"), white()));
  m_pill->background(colorText(text("bgColor", "back_color"), Violet));
}

}  // namespace kx
