/*
 * Shows one seat as a stack of views that are built once and then only hidden, shown or given new
 * text. The constructor lays down the empty picture and the head, buildMarks() adds the marks, and
 * updateUI() decides from the player's record which of them are seen. Taps ask for the guest at
 * that moment, so the handlers stay right when somebody else sits down.
 */
#include "game_room/modes/hosted_games/HostedGameSeat.h"

#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/RoomContext.h"
#include "game_room/modes/hosted_games/HostedGamePresenter.h"

namespace kx::room {
namespace {

constexpr double Side = 36;
constexpr Color Green{59, 177, 104};

HeadLook lookOf(double scale) {
  return {.width = Side * scale,
          .height = Side * scale,
          .corner = Side * scale / 2,
          .emojiSize = 22,
          .coin = {-22 * scale, -22 * scale}};
}

}  // namespace

HostedGameSeat::HostedGameSeat(HostedGamePresenter& mode, HostView& place, int position)
    : ModeSeat(mode, place, lookOf(mode.room().screen().scale)),
      m_voice(room(), ground(), Side * room().screen().scale) {
  headView().center();
  m_empty = ground().add<HostImageView>().image("seat_empty").fill().onTap([this, position] {
    // A bare mode would be the constructor's parameter, which the lambda doesn't capture.
    this->mode().tapEmptySeat(position);
  });
  headImage().border(1, white(0.1)).onTap([this] { this->mode().openSeated(guest()); });
  buildMarks(room().screen().scale);
}

void HostedGameSeat::buildMarks(double scale) {
  // The marks that only tell something aren't touchable, so they don't take the taps meant for the
  // head; the arrow has a tap of its own.
  m_silent = marks().add<HostView>().fill().corner(Side * scale / 2).background(black(0.45)).touchable(false);
  m_silent->add<HostImageView>().image("seat_mic_off").size(16 * scale, 16 * scale).center();
  m_status = marks().add<HostLabel>().font(9).color(white()).align(Align::Center).touchable(false);
  m_status->size(35 * scale, 12 * scale).corner(6 * scale).background(Green.withAlpha(0.8)).centerX().bottom(0);
  m_captain = marks().add<HostImageView>().image("seat_captain").size(15 * scale, 15 * scale).right(0).top(0);
  m_captain->touchable(false);
  m_arrow = marks().add<HostView>().size(20, 20).left(-6).top(-4);
  // The disc is 15 wide, but the whole 20 of the arrow's view take the tap.
  m_arrow->add<HostView>().size(15, 15).center().corner(7.5).background(black(0.5));
  m_arrow->add<HostImageView>().image("arrow_down").size(9, 9).center();
  m_arrow->onTap([this] { mode().openMenu(guest(), *m_arrow); });
}

void HostedGameSeat::updateUI(const GamePlayer& player) {
  ModeSeat::updateUI(player);
  // Somebody without a picture leaves the empty seat's image in view, while his marks still show.
  const bool isTaken = player.isHaveSeatUser(), hasFace = isTaken && !player.avatar.empty();
  const std::string_view status = isTaken ? mode().statusOf(player) : "";
  headImage().hidden(!hasFace);
  m_empty->hidden(hasFace);
  m_silent->hidden(!isTaken || player.mic_status == OpenSound);
  m_status->text(status).hidden(status.empty());
  m_captain->hidden(!isTaken || !player.leads);
  m_arrow->hidden(!isTaken || !mode().canManage(player));
  // Only switched off here; updateSeatVoiceEffect() turns it on. Whoever leaves while speaking
  // would otherwise leave it running.
  if (!isTaken) m_voice.show(false);
}

}  // namespace kx::room
