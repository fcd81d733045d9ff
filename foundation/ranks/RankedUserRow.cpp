/*
 * Builds a user's row in one of three arrangements and refills it for each user. The constructor
 * fixes what depends on the look alone; show() sets the texts and pictures, then place() moves the
 * lines according to the mask, and showTags() gives the tags the width that is left. The texts
 * have to be set before showTags(), because it measures them.
 */
#include "foundation/ranks/RankedUserRow.h"

#include "foundation/color/palette.h"
#include "foundation/page/AppBridge.h"
#include "foundation/page/ScreenMetrics.h"

namespace kx {
namespace {

constexpr Color Silver{190, 198, 212};

HostImageView& addFace(HostView& to, double side) {
  return to.add<HostImageView>().size(side, side).corner(side / 2).image("avatar_placeholder");
}

}  // namespace

RankedUserRow::RankedUserRow(HostView& row, PageHost& page, const AppBridge& app, const RankedUserLook& look)
    : m_page(page), m_app(app), m_look(look), m_place(row) {
  // Texts start 12 after the picture: 48 + 70 + 12 = 130 with the default side.
  const double left = PlaceMark::Width + look.side + 12;
  HostView& head = row.add<HostView>().size(look.side, look.side).left(PlaceMark::Width).centerY();
  m_avatar = addFace(head, look.side);
  m_online = head.add<OnlineMark>(page, look.online);
  m_name = row.add<HostLabel>().font(15).color(Ink).left(left);
  m_tags = row.add<KXWolfRankTagLayout>().left(left);
  m_value = row.add<HostLabel>().font(12).color(Muted).left(left);
  m_city = row.add<HostLabel>().font(11).color(Muted).left(left).centerY(20).gone();
  if (look.order == RankedUserLook::ValueAtRight) {
    m_name->maxWidth(92);
    m_value->color({255, 61, 124}).gravity({Align::End, Align::Center}).marginRight(15);
  }
  // Without guards m_guards stays empty, which show() tests before it fills them.
  if (look.guard == 0) return;
  // In the Compact order the second guard is 4 smaller. With guard 30 it is 26 wide and reaches 38
  // from the right edge, and the first begins at 41, so 3 remain between them.
  const double second = look.order == RankedUserLook::Compact ? look.guard - 4 : look.guard;
  m_guards = {addFace(row, look.guard).border(1.5, Gold).right(second + 15).centerY(),
              addFace(row, second).border(1.5, Silver).right(12).centerY()};
  HostLabel& mark = row.add<HostLabel>().text("守").font(8, Weight::Bold).color(white()).align(Align::Center);
  mark.size(13, 13).corner(6.5).background({255, 190, 40}).right(second + 14).centerY(look.guard / 2 - 5);
}

void RankedUserRow::show(const Value& user, int place, const std::string& value) {
  const auto picture = [this](const std::string& id) {
    return id.empty() ? "avatar_placeholder" : m_app.pictureUrl(id);
  };
  const RankedPerson who = RankedPerson::from(user);
  const bool masked = who.isMasked();
  // A masked name is also left whole in the Stacked order; other names there and all names in the
  // Compact order are shortened.
  const bool isWhole =
      m_look.order == RankedUserLook::ValueAtRight || (masked && m_look.order == RankedUserLook::Stacked);
  m_place.show(std::to_string(place));
  m_avatar->image(picture(who.avatar));
  m_online->show(user["online"].num() == 1);
  m_name->text(isWhole ? who.name : m_app.substringToIndex(3, who.name));
  m_value->text(value);
  for (std::size_t guard = 0; m_guards[0] && guard < m_guards.size(); ++guard)
    m_guards[guard]->image(picture(user["guards"][guard]["icon"].text()));
  m_city->text(user["city"].text()).gone(masked || m_look.order != RankedUserLook::Compact);
  // The parameter place hides the method of that name, hence the explicit this.
  this->place(masked);
  m_tags->gone(masked);
  if (!masked) showTags(who);
}

// A masked user has no tags, so the remaining lines close up around the middle.
void RankedUserRow::place(bool masked) {
  switch (m_look.order) {
    case RankedUserLook::Stacked:
      m_name->centerY(masked ? -11 : -23);
      m_tags->centerY();
      m_value->centerY(masked ? 11 : 22);
      break;
    case RankedUserLook::Compact:
      m_name->centerY(masked ? -11 : -20);
      m_tags->centerY(-20);
      m_value->centerY(masked ? 11 : 1);
      break;
    case RankedUserLook::ValueAtRight: m_name->centerY(masked ? 0 : -12); m_tags->centerY(12);
  }
}

void RankedUserRow::showTags(const RankedPerson& user) {
  const bool isCompact = m_look.order == RankedUserLook::Compact;
  const double name = m_name->naturalWidth();
  // The text that shares the line with the tags, or takes width beside them: the name in Compact,
  // the value in ValueAtRight, nothing in Stacked.
  const double beside = isCompact ? name : m_look.order == RankedUserLook::ValueAtRight ? m_value->naturalWidth() : 0;
  // In Compact the tags follow the name after a space of 4: a name 40 wide with side 70 puts them
  // at 174.
  m_tags->marginLeft(PlaceMark::Width + m_look.side + 12 + (isCompact ? name + 4 : 0))
      .update(user, ScreenMetrics::of(m_page).width - m_look.tagsLess - beside);
}

}  // namespace kx
