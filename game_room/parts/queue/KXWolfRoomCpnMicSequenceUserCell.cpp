/*
 * Builds and fills the row of somebody who waits. The constructor lays out a content wider than
 * the cell, with the delete label in the hidden part, and the sheet shifts that content to reveal
 * it. fillData() runs for each user the cell is reused for, so it has to set everything that
 * differs between rows, and the id it notes is what onTap() later hands out.
 */
#include "game_room/parts/queue/KXWolfRoomCpnMicSequenceUserCell.h"

#include <utility>

#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/RoomContext.h"
#include "platform/views/HostAnimation.h"

namespace kx::room {
namespace {

Value firstOf(const Value& preferred, const Value& otherwise) { return preferred ? preferred : otherwise; }

ListedUser applicant(const Value& entry) {
  ListedUser user{RankedPerson::from(entry)};
  user.nobility = int(firstOf(entry["nobleLevelNew"], entry["nobleLevel"]).num());
  user.superKing = int(firstOf(entry["nobleSuperKingRank"], entry["super_level"]).num());
  user.fortune = int(entry["fortune_level"].num(1));
  user.fortuneIcon = entry["fortuneIcon"].text();
  return user;
}

}  // namespace

// The content is 70 wider than the clipped cell, and the user's part ends 70 before its edge, so
// it fills just what is visible. The gray icon at 70 + 32 = 102 thus stands 32 inside the cell.
KXWolfRoomCpnMicSequenceUserCell::KXWolfRoomCpnMicSequenceUserCell(HostView& cell, RoomContext& room)
    : content(cell.clip().add<HostView>().height(Height).left(0).right(-DeleteWidth).top(0)),
      detail(content->add<HostImageView>().image("more_gray").size(24, 24).right(DeleteWidth + 32).centerY(-20)),
      remove(content->add<HostLabel>().text("删除").font(15).color(white()).align(Align::Center)),
      m_user(content->add<HostView>().height(Height).left(0).right(DeleteWidth).top(0), room,
             {.valueBelow = true, .button = "通过", .avatar = 70, .nameWidth = 220}) {
  remove->size(DeleteWidth, Height).right(0).top(0).background({255, 76, 76});
  // The user's part is created later and covers the same area, so the icon has to be raised above
  // it.
  detail->bringToFront();
}

void KXWolfRoomCpnMicSequenceUserCell::fillData(const QueueRow& row, bool manages) {
  const bool paid = row.kind == QueueRow::PriorityUser;
  // The cell may come from a row that was open or still sliding. The animation goes first, or it
  // could move the content again after the reset.
  clearAnimations(*content);
  content->shift({});
  approve().gone(!manages).centerY(paid ? 0 : 14);
  const ListedUser user = applicant(row.user);
  m_shown = user.kanuid;
  m_user.show(user, 0);
  const std::string words = paid ? "已送出" + row.user["score"].text("0") + "缇缇币礼物" : "我正在星沙夜局聊天交友";
  m_user.describe(user.isMasked() ? "" : words);
  detail->gone(!manages || paid);
}

void KXWolfRoomCpnMicSequenceUserCell::onTap(HostView& button, std::function<void(const UserId& kanuid)> tapped) {
  button.onTouch([this](const Touch& touch) {
    if (touch.phase == Touch::Begin) m_pressed = m_shown;
  });
  button.onTap([this, tapped = std::move(tapped)] { tapped(m_pressed); });
}

}  // namespace kx::room
