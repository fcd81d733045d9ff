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

constexpr double AvatarSize = 55, CellHeight = 104;

struct Badge {
  int role;
  std::string_view text;
  Color color;
};
constexpr Badge badges[] = {{4, "自己", {49, 228, 180}}, {3, "主持人", {245, 166, 35}}, {1, "房主", {245, 166, 35}}};
constexpr int Nobody = -1;

}  // namespace

KXWolfActivityMicUserCell::KXWolfActivityMicUserCell(HostView& cell, RoomContext& room) : m_room(room) {
  cell.height(CellHeight);
  HostView& head = cell.add<HostView>().size(AvatarSize, AvatarSize).centerX().top(12);
  m_avatar = head.add<HostImageView>().fill().corner(AvatarSize / 2);
  m_badge = head.add<HostView>().wrap().centerX().bottom(-4);
  m_name = cell.add<HostLabel>().font(12).color(Ink).align(Align::Center).left(4).right(4).top(78);
}

void KXWolfActivityMicUserCell::updateInfo(const Value& user) {
  m_avatar->image(m_room.bridge().pictureUrl(user["avatar"].text()));
  m_name->text(user["name"].text());
  m_badge->removeAll();
  const int role = int(user["role"].num());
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
  if (role != Nobody) return;
  const std::string sex = user["sex"].text();
  if (sex == "F" || sex == "M") {
    m_badge->add<KXVelaSexTagView>().update(sex, user["age"]);
  } else {
    m_badge->add<HostLabel>().text(user["age"].text()).font(9).color(white());
  }
}

void chooseMicUser(RoomContext& room, std::function<void(const Value& user)> chosen) {
  chooseMicUser(room, getInSeatList(room), std::move(chosen));
}

void chooseMicUser(RoomContext& room, const Value& users, std::function<void(const Value& user)> chosen,
                   HostView* layer) {
  PopoverContainerView& sheet = openSheet(room.page(), layer);
  HostLinearLayout& panel = sheet.ground(black(0.7)).panel();
  panel.corner(10, Corners::Top).height(401).clip();
  HostView& head = panel.add<HostView>().width(Dim::match()).height(50);
  head.add<HostImageView>().image("back_dark").size(24, 24).left(12).centerY().onTap([&sheet] { sheet.dismiss(); });
  head.add<HostLabel>().text("选择赠送对象").font(16, Weight::Bold).color(Ink).center();

  if (users.empty()) {
    panel.add<KXWolfNoDataView>().setNoDataIconAndText("empty_list", "当前无人在麦上").width(Dim::match()).weight(1);
    return;
  }
  HostCollectionView& grid = panel.add<HostCollectionView>().grid({.span = 4}).width(Dim::match()).weight(1);
  grid.rows<KXWolfActivityMicUserCell>([users] { return users.size(); },
                                       [users](KXWolfActivityMicUserCell& cell, int at) { cell.updateInfo(users[at]); },
                                       std::ref(room));
  grid.onRowTap(room.life(), [&sheet, users, chosen = std::move(chosen)](int at) {
    sheet.dismiss();
    chosen(users[at]);
  });
}

}  // namespace kx::room
