/*
 * Shows a sheet with a grid of users on seats and hands the chosen one to a callback. The short
 * `chooseMicUser` collects those who sit now and passes them to the long one, which builds the
 * sheet. Its grid makes a `KXWolfActivityMicUserCell` and fills it by `updateInfo` from a copy of
 * the list, so rows and taps refer to the same entries.
 */
#include "game_room/core/widgets/micUsers.h"

#include <utility>

#include "foundation/color/palette.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "foundation/widgets/KXVelaSexTagView.h"
#include "foundation/widgets/KXWolfNoDataView.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/state/seatList.h"
#include "platform/views/HostCollectionView.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr double AvatarSize = 60, CellHeight = 87.5;

struct Badge {
  int role;
  std::string_view text;
  Color color;
};
// `Others` has no entry here, which leaves room for the tag with sex and age.
constexpr Badge badges[] = {{SeatEntry::Self, "自己", {49, 228, 180}},
                            {SeatEntry::Host, "主持人", {245, 166, 35}},
                            {SeatEntry::Owner, "房主", {245, 166, 35}}};

}  // namespace

// Builds the fixed views once and keeps references to those that `updateInfo` fills. The badge
// wraps its content and hangs 4 points below the picture.
KXWolfActivityMicUserCell::KXWolfActivityMicUserCell(HostView& cell, RoomContext& room) : m_room(room) {
  cell.height(CellHeight);
  HostView& head = cell.add<HostView>().size(AvatarSize, AvatarSize).centerX().top(0);
  m_avatar = head.add<HostImageView>().fill().corner(AvatarSize / 2);
  m_badge = head.add<HostView>().wrap().centerX().bottom(-4);
  m_name = cell.add<HostLabel>().font(13).color(Ink).align(Align::Center).width(AvatarSize).centerX().top(65);
}

void KXWolfActivityMicUserCell::updateInfo(const SeatEntry& entry) {
  const auto& [user, role] = entry;
  m_avatar->image(m_room.bridge().pictureUrl(user.avatar));
  m_name->text(user.name);
  // A cell can be filled again for another user; without this the old badge would stay beside the
  // new one.
  m_badge->removeAll();
  for (const Badge& badge : badges) {
    if (badge.role != role) continue;
    m_badge->add<HostLabel>()
        .text(badge.text)
        .font(10)
        .color(white())
        .padding({6, 1, 6, 1})
        .corner(7)
        .background(badge.color);
  }
  // Only a user without a role shows an age, and a masked one never does. An age of 0 passes, a
  // negative one means no tag.
  if (role != SeatEntry::Others || user.isMasked() || user.sex.empty() || user.age < 0) return;
  if (user.sex == "F" || user.sex == "M") {
    m_badge->add<KXVelaSexTagView>().update(user.sex, user.age);
  } else {
    // Any other text for the sex leaves just the number.
    m_badge->add<HostLabel>().text(std::to_string(user.age)).font(9).color(white());
  }
}

void chooseMicUser(RoomContext& room, std::function<void(const Person& user)> chosen) {
  chooseMicUser(room, whoSits(room), std::move(chosen));
}

void chooseMicUser(RoomContext& room, const std::vector<SeatEntry>& users,
                   std::function<void(const Person& user)> chosen, HostView* layer, double height) {
  PopoverContainerView& sheet = openSheet(room.page(), layer);
  HostLinearLayout& panel = sheet.ground(black(0.7)).panel();
  panel.corner(10, Corners::Top).height(height).clip();
  HostView& head = panel.add<HostView>().width(Dim::match()).height(50);
  head.add<HostImageView>().image("back_dark").size(24, 24).left(15).centerY().onTap([&sheet] { sheet.dismiss(); });
  head.add<HostLabel>().text("选择赠送对象").font(16, Weight::Bold).color(Ink).center();

  // With nobody to choose the sheet has only its head and a notice, and `chosen` is never called.
  if (users.empty()) {
    panel.add<KXWolfNoDataView>(40).setNoDataIconAndText("empty_list", "当前无人在麦上").width(Dim::match()).weight(1);
    return;
  }
  HostCollectionView& grid = panel.add<HostCollectionView>().width(Dim::match()).weight(1);
  grid.grid({.span = 4, .itemGap = 15, .inset = {20, 0, 20, 0}});
  // The callbacks hold copies of `users`, because they outlive this call and the short overload
  // passes a temporary list. `std::ref` hands the cells the room itself.
  grid.rows<KXWolfActivityMicUserCell>(
      [users] { return int(users.size()); },
      [users](KXWolfActivityMicUserCell& cell, int at) { cell.updateInfo(users[std::size_t(at)]); }, std::ref(room));
  grid.onRowTap(room.life(), [&sheet, users, chosen = std::move(chosen)](int at) {
    // The sheet is told to go before `chosen` runs.
    sheet.dismiss();
    chosen(users[std::size_t(at)].user);
  });
}

}  // namespace kx::room
