/*
 * Builds one place of a podium straight into the given area and fills it later through show(). The
 * crown lies in the area itself, while picture, tag, name and value share a column, so view() does
 * not include the crown.
 */
#include "foundation/ranks/PodiumPlace.h"

#include "platform/views/HostLinearLayout.h"

namespace kx {

PodiumPlace::PodiumPlace(HostView& area, PageHost& page, const Look& look) {
  constexpr double Crown = 30;
  // The crown overlaps the picture by 4: with top at 40 it reaches from 14 to 44.
  if (!look.crown.empty())
    area.add<HostImageView>().image(look.crown).size(Crown, Crown).centerX(look.x).top(look.top - Crown + 4);
  HostLinearLayout& column =
      area.add<HostLinearLayout>().width(116).centerX(look.x).top(look.top).contentGravity({.x = Align::Center});
  m_view = column;
  HostView& head = column.add<HostView>().size(look.side, look.side);
  m_face = head.add<HostImageView>().fill().corner(look.side / 2).border(2, look.ring).background(white());
  m_online = head.add<OnlineMark>(page);
  if (!look.tag.empty()) {
    HostLabel& tag = column.add<HostLabel>().text(look.tag).font(10, Weight::Medium).color(white());
    // Pulls the tag up so that 9 of its 16 lie over the picture.
    tag.align(Align::Center).size(50, 16).corner(8).background(look.ring).marginTop(-9);
  }
  m_name = column.add<HostLabel>().font(13, Weight::Medium).color(white()).maxWidth(106).height(18).marginTop(4);
  m_value = column.add<HostLabel>().font(10).color(white(0.8)).height(14);
  // Starts as a free place, with the placeholder picture and empty texts.
  show();
}

void PodiumPlace::show(const std::string& picture, const std::string& name, const std::string& value, bool online) {
  m_face->image(picture.empty() ? "avatar_placeholder" : picture);
  m_name->text(name);
  m_value->text(value);
  m_online->show(online);
}

}  // namespace kx
