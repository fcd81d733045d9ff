/*
 * Shows a card over a dimmed room and, on request, leads from it to the privileges page. The view
 * exists only while the card is open: updateUI builds it when needed and then fills it, and
 * closing destroys it. The target address is kept in the dialog itself, so it outlives the view.
 */
#include "game_room/chat/KXWolfRoomCpnNobilityUpLevelDialog.h"

#include "game_room/RoomContext.h"
#include "game_room/api/KXWolfRoomApiManager.h"
#include "game_room/layers/LayerManager.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"

namespace kx::room {

void KXWolfRoomCpnNobilityUpLevelDialog::updateUI(const std::string& levelName, const std::string& gotoText, const std::string& icon) {
  // Must come first: the picture and the line filled below exist only once build has run.
  if (!m_view) build();
  m_goto = gotoText;
  m_picture->image(icon);
  m_line->text("您已升级为星沙夜局" + levelName + "特权");
}

void KXWolfRoomCpnNobilityUpLevelDialog::build() {
  constexpr Color Ink{50, 51, 51}, Quiet{170, 170, 170}, Blue{78, 127, 255};
  const auto close = [this] { m_view.reset(); };
  m_view = m_room.layers().getLayerView(LAYER::FRONT_LEVEL).add<HostView>().fill().background(black(0.5)).onTap(close);
  // Swallows taps, so that touching the card doesn't reach the backdrop's close.
  HostView& card = m_view->add<HostView>().size(315, 404).center().corner(15).background(white()).swallow();
  card.add<HostImageView>().image("close").size(24, 24).right(12).top(12).onTap(close);
  // The left edge centres the frame: (315 - 198) / 2 = 58.5.
  HostView& frame = card.add<HostView>().size(198, 150).left(58.5).top(40).corner(18).background({244, 245, 247});
  m_picture = frame.add<HostImageView>().size(170.5, 150).corner(30.3).center().fit(PictureFit::Fit);
  card.add<HostLabel>().text("贵族特权").font(18, Weight::Bold).color(Ink).top(220).centerX();
  m_line = card.add<HostLabel>().font(14).color(Quiet).top(248).centerX();
  card.add<HostLabel>().text("众多装饰与特权已解锁").font(14).color(Quiet).top(268).centerX();
  card.add<HostLabel>().text("立即前往").font(14).color(white()).align(Align::Center).size(200, 50).top(324).centerX().corner(25).background(Blue)
      .onTap([this] { openPrivileges(); });
}

void KXWolfRoomCpnNobilityUpLevelDialog::openPrivileges() {
  m_view.reset();
  m_room.api().DDStatistic("click_levelup_oyalButton");
  // The card closes and the press is reported even when there is no address to open.
  if (!m_goto.empty()) m_room.host().navigator.open(m_goto);
}

}  // namespace kx::room
