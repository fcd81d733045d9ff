/*
 * Builds all the views of a row once and refills them for each user, so a cell can be used again.
 * The look is fixed at construction and decides the columns; show() sets the texts first, then
 * measures them to share out the width between name, tags, value and button. describe() may then
 * put other words where the value below stands.
 */
#include "game_room/core/widgets/UserRow.h"

#include <utility>

#include "foundation/color/palette.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/text/ShortNumber.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "platform/values/Text.h"

namespace kx::room {
namespace {

constexpr double PlaceWidth = 50, Left = 20, ButtonWidth = 73;
constexpr Color Green{49, 228, 180};

HostView& addHead(HostView& cell, const UserRowLook& look) {
  return cell.add<HostView>().size(look.avatar, look.avatar).left(look.ranked ? PlaceWidth : Left).centerY();
}

}  // namespace

// The initialisers read m_look and m_head, so both must stay declared before the members that use
// them. The frame is made before the badges below, which therefore lie above it.
UserRow::UserRow(HostView& cell, RoomContext& room, UserRowLook look)
    : m_room(room),
      m_look(std::move(look)),
      m_place(cell, Quiet, 18, PlaceWidth),
      m_head(addHead(cell, m_look)),
      m_avatar(m_head->add<HostImageView>().fill().corner(m_look.avatar / 2)),
      m_frame(room.page(), m_head->add<HostView>().fill(), m_look.avatar, HeadFrame::Name) {
  // This mark and the label below share one place; showBadge() shows one of them at most.
  m_flag = m_head->add<HostImageView>().size(30, 16).fit(PictureFit::Fit).centerX().bottom(0);
  m_recommended = m_head->add<HostLabel>().text("推荐").font(10, Weight::Medium).color(white()).align(Align::Center);
  m_recommended->size(30, 16).corner(8).background(Green).centerX().bottom(0);

  // With the default picture of 55 the text starts at 50 + 55 + 12 = 117 in a ranked list and at
  // 87 otherwise.
  const double text = (m_look.ranked ? PlaceWidth : Left) + m_look.avatar + 12;
  m_name = cell.add<HostLabel>().font(16).color(Ink).left(text).centerY(lift());
  if (m_look.nameWidth > 0) m_name->maxWidth(m_look.nameWidth);
  // Offsets from the middle of the row: normally the name is at -12 and the tags at 11; with the
  // value below they are at -22 and 1, and the value at 22.
  m_tags = cell.add<KXWolfRankTagLayout>().left(text).centerY(lift() + 23);
  m_valueBelow = cell.add<HostLabel>().font(12).color(m_look.valueColor).left(text).centerY(lift() + 44);
  m_value = cell.add<HostLabel>().font(12).color(m_look.valueColor).right(15).centerY();
  m_button = cell.add<HostLabel>().text(m_look.button).font(14).color(white()).align(Align::Center);
  // The button and m_value share the right edge, so a look with both a button and a value needs
  // valueBelow.
  m_button->size(58, 30).right(15).centerY().corner(15).background(Blue).gone(m_look.button.empty());
}

ListedUser ListedUser::from(const Value& record) {
  return {RankedPerson::from(record), int(record["flag"].num()), record["headFrame"], record["contribute"]};
}

void UserRow::show(const ListedUser& user, int place) {
  m_place.show(m_look.ranked ? std::to_string(place) : "");
  showBadge(user.flag);
  // Addresses may still hold slashes escaped as `\/`, which are made plain before the address is
  // built.
  m_avatar->image(m_room.bridge().pictureUrl(replaced(user.avatar, "\\/", "/")));
  m_frame.show(user.headFrame);
  m_name->text(user.name);

  const std::string contribution = user.contribute.text();
  // An absent contribution shows nothing, or the bare unit with unitAlone. A "0" is not empty and
  // is shown as a number.
  const bool hasValue = m_look.valued && (m_look.unitAlone || !contribution.empty());
  const std::string number = contribution.empty() ? "" : shortCount(user.contribute),
                    value = hasValue ? number + std::string(m_look.valueUnit) : "";
  m_value->text(m_look.valueBelow ? "" : value);
  const double button = m_button->isGone() ? 0 : ButtonWidth;
  // Must follow the setting of m_value, whose width is measured here. The margin is 15 alone, 15 +
  // 73 = 88 with a button, and 15 + 40 + 10 = 65 with a value 40 wide at the right.
  m_name->marginRight(15 + button + (m_look.valueBelow || value.empty() ? 0 : m_value->naturalWidth() + 10));
  m_valueBelow->text(m_look.valueBelow ? value : "");
  const double valueWidth = (m_look.valueBelow ? m_valueBelow : m_value)->naturalWidth();

  const bool masked = user.isMasked();
  m_tags->gone(masked);
  // A masked user has no tags, so the name moves to the middle unless a value line stands below.
  m_name->centerY(masked && !m_look.valueBelow ? 0 : lift());
  // On a screen 375 wide, with a picture of 55, a value of 40 and no button, the tags get 375 - 98
  // - 55 - 40 = 182.
  m_tags->update(user, m_room.screen().width - 98 - m_look.avatar - valueWidth - button);
}

// Call it after show(), which writes the same label and moves the name again. The tags stay as
// show() left them.
void UserRow::describe(std::string_view words) {
  m_valueBelow->text(words);
  m_name->centerY(words.empty() ? 0 : lift());
}

// Sets both marks on every call, so a reused row loses the badge of its former user. Other flags
// than 1, 2 and 3 hide both.
void UserRow::showBadge(int flag) {
  m_recommended->gone(flag != 1);
  m_flag->gone(flag != 2 && flag != 3).image(flag == 2 ? "flag" : flag == 3 ? "ice" : "");
}

}  // namespace kx::room
