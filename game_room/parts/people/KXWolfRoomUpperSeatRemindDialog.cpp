/*
 * Puts a card over the parent that offers to have the user's fans told when he takes a seat, and
 * asks the server to switch this on if he agrees. m_view owns all that is on show, so resetting it
 * is the whole of closing, and it also tells show whether the dialog is up. Nothing is remembered
 * between openings, so how often the offer is made is up to the caller.
 */
#include "game_room/parts/people/KXWolfRoomUpperSeatRemindDialog.h"

#include <algorithm>

#include "foundation/color/palette.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/RoomRows.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomRoles.h"
#include "platform/PageHost.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
void KXWolfRoomUpperSeatRemindDialog::show(HostView& parent) {
  if (m_view) return;
  const auto close = [this] { m_view.reset(); };
  m_view = parent.add<HostView>().fill().background(black(0.4)).onLeave(close);
  HostView& card = m_view->add<HostView>().size(315, 384.5).center().corner(15).background(white()).clip().swallow();
  // Shrinks the card on small screens but never enlarges it: a scale of 0.8 makes it 252 wide, one
  // of 1.2 leaves it at 315.
  card.scale(std::min(1., m_room.screen().scale));
  HostView& cover = card.add<HostView>()
                        .width(Dim::match())
                        .height(150)
                        .background(Gradient{{Blue, {143, 108, 255}}, Gradient::TopLeftToBottomRight});
  cover.add<HostImageView>().image("bell").size(72, 72).fit(PictureFit::Fit).center();
  card.add<HostLabel>().text("上麦时通知我的粉丝").font(18, Weight::Medium).color(Ink).centerX().top(178);
  card.add<HostLabel>()
      .text("开启后，每天前三次上麦将提醒我的粉丝来捧场")
      .font(14)
      .color(Quiet)
      .lines(0)
      .align(Align::Center)
      .left(24)
      .right(24)
      .top(214);
  card.add<HostLabel>().text("功能开关位于房间右下角「申请上麦」入口内").font(12).color(Quiet).centerX().top(282);
  card.add<HostView>().width(Dim::match()).height(0.5).background({240, 240, 240}).bottom(50);
  // Two buttons of 157.5 fill the card's 315 exactly, and their height of 50 reaches up to the
  // line drawn at bottom 50.
  const auto button = [&card](std::string_view text, Color color) -> HostLabel& {
    return card.add<HostLabel>().text(text).font(16).color(color).align(Align::Center).size(157.5, 50).bottom(0);
  };
  button("暂不开启", Quiet).left(0).onTap(close);
  button("开启提醒", Blue).right(0).onTap([this, close] {
    close();
    switchOn();
  });
  card.add<HostImageView>().image("close").size(24, 24).right(12).top(12).onTap(close);
}

void KXWolfRoomUpperSeatRemindDialog::switchOn() {
  // Sent without a handler for the reply: the dialog is closed by then, and a failure isn't dealt
  // with here.
  m_room.api().call(op::changeSetSwitch, {{"type", "fans_switch"}, {"status", true}});
}

}  // namespace kx::room
