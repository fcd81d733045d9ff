#include "game_room/modes/four_guests/FourAudioSeat.h"

#include "foundation/widgets/safeClick.h"
#include "game_room/core/RoomContext.h"
#include "game_room/modes/four_guests/KXWolfRoomModeFourPresenter.h"

namespace kx::room {
namespace {

constexpr double Sticker = 24.5, TopSticker = 28;
constexpr Size Badge{70, 57};

HeadLook lookOf(double side) {
  return {.width = side,
          .height = side,
          .corner = side / 2,
          .follow = {(side - 88) / 2, -side / 2 - 20},
          .badge = Point{(side - Badge.width) / 2, side / 2 - 38},
          .pinned = HeadLook::Pinned{.side = Sticker,
                                     .top = {(side - TopSticker) / 2, -TopSticker / 2},
                                     .down = {side - Sticker / 2, side - Sticker},
                                     .showsCompany = false,
                                     .topSide = TopSticker}};
}

}  // namespace

FourAudioSeat::FourAudioSeat(RoomContext& given, KXWolfRoomModeFourPresenter& mode, HostView& seat, int position,
                             const Look& look)
    : KXModeCommonBaseHead(given, seat, lookOf(look.side)),
      m_mode(mode),
      m_voice(given, ground(), look.side + 2 * look.ripple) {
  const auto tapped = [this, pause = look.tapPause](HostView& view, auto action) {
    view.onTap([this, &view, pause, action] {
      safeClick(room().page(), view, pause);
      action();
    });
  };
  m_free = ground().add<HostView>().fill().corner(look.side / 2).background(black(0.2));
  m_free->add<HostImageView>().image("seat_empty").fill();
  m_invitation = m_free->add<HostLabel>().font(11, Weight::Medium).align(Align::Center);
  m_invitation->fill().corner(look.side / 2).background({58, 44, 104}).border(0.5, white(0.2));
  tapped(*m_free, [this, position] { m_mode.tapFreeSeat(position); });
  tapped(headImage(), [this] { m_mode.openCard(*m_user); });

  m_silent = marks().add<HostView>().size(24, 24).center().corner(12).background(black(0.35)).touchable(false);
  m_silent->add<HostImageView>().image("mic_muted").size(20, 20).center();
  m_arrow = marks().add<HostView>().size(24, 24).top(-6);
  look.menuAtLeft ? m_arrow->left(-8) : m_arrow->right(-8);
  m_arrow->add<HostView>().size(15, 15).center().corner(7.5).background(black(0.5));
  m_arrow->add<HostImageView>().image("arrow_down").size(9, 9).center();
  m_arrow->onTap([this] { m_mode.openMenu(*m_user, *m_arrow); });
}

void FourAudioSeat::updateUI(const KXWolfRoomUserModel& user) {
  KXModeCommonBaseHead::updateUI(user);
  m_user = &user;
  const bool seated = user.isHaveSeatUser();
  m_free->hidden(seated);
  m_silent->hidden(!seated || !m_mode.isSilent(user));
  m_arrow->hidden(!seated || !m_mode.canManage(user));
  if (!seated) m_voice.hiddenContentView();
}

}  // namespace kx::room
