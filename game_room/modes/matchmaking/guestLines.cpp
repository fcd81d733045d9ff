#include "game_room/modes/matchmaking/guestLines.h"

#include "foundation/text/ShortNumber.h"
#include "game_room/modes/seatTag.h"

namespace kx::room {

using Guest = KXWolfRoomModeSSXLGuestMode;

// Builds small rows of views inside a parent once and refills them from a guest with show(), which
// may be called again with any guest. The objects keep references to the views they have to
// change, while the views themselves hang in the parent.
SexNameItem::SexNameItem(HostView& parent, double fontSize, double maxWidth, Weight weight)
    : m_row(parent.add<HostLinearLayout>().across().maxWidth(maxWidth).centerX()),
      m_name(m_row->add<HostLabel>().font(fontSize, weight).color(white()).centerY()),
      m_sex(m_row->add<HostImageView>().size(12, 12).corner(6).centerY().marginLeft(3).priority(1)) {}

void SexNameItem::show(const Guest& guest) {
  m_name->text(guest.name);
  m_sex->image(guest.sex == "M" ? "sex_m" : "sex_f").background(guestColor(guest.sex == "M" ? "M" : "F"));
  // An empty seat has no sex to show either, though the line above has already chosen a picture
  // for it.
  m_sex->gone(guest.maskState == OpenMask || !guest.isHaveSeatUser());
}

FireValueItem::FireValueItem(HostView& parent)
    : m_row(parent.add<HostLinearLayout>().across().height(14).centerX().gap(3)) {
  m_row->add<HostImageView>().image("heart").size(11, 11).centerY();
  m_value = m_row->add<HostLabel>().text("0").font(11, Weight::Semibold).color({255, 196, 217}).centerY();
}

void FireValueItem::show(const Guest& guest) { m_value->text(shortNumber(guest.like_value)); }

TagPills::TagPills(HostView& parent, Color first, Color second, double height) {
  int number = 0;
  for (const Color color : {first, second}) {
    HostLabel& pill = parent.add<HostLabel>().font(9, Weight::Bold).color(white()).align(Align::Center).centerY();
    // Pills start hidden, so nothing is seen of them before the first show().
    pill.height(height).corner(height / 2).padding({5, 0, 5, 0}).marginRight(2).background(color).gone();
    m_pills[number++] = pill;
  }
}

void TagPills::show(const Guest& guest) {
  const std::vector<std::string> tags = guest.tagList();
  std::size_t number = 0;
  for (const Ref<HostLabel>& pill : m_pills) {
    // A guest with one tag gives the second pill an empty text, which hides it and also clears
    // what an earlier guest left there.
    const std::string tag = number < tags.size() ? tags[number] : "";
    pill->text(tag).gone(tag.empty());
    ++number;
  }
}

}  // namespace kx::room
