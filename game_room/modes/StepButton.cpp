/*
 * Draws the host's button and, before it in the same row, an offer that stays gone until a stage
 * makes one. A tap on the button runs the step, and the seconds which that returns say how long
 * the button rests. Both labels are guarded by the room's `lastTap` under a key that changes when
 * they come to mean something else.
 */
#include "game_room/modes/StepButton.h"

#include <utility>

#include "foundation/page/ScreenMetrics.h"
#include "foundation/widgets/safeClick.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomRoles.h"
#include "platform/Host.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/LastTap.h"

namespace kx::room {
namespace {

constexpr double RowHeight = 55;
constexpr Size Usual{128, 44}, High{110, RowHeight};
constexpr double FirstTop = 475. / 667;  // as a part of the window, until the chat has its place
constexpr Color Wine{209, 54, 81}, Dark{52, 36, 3};
const Gradient GreyFill{{{150, 154, 176}, {116, 120, 146}}}, PinkFill{{{255, 96, 160}, {243, 28, 121}}},
    GoldFill{{{255, 241, 214}, {255, 204, 140}}, Gradient::TopToBottom};

}  // namespace

StepButton::StepButton(RoomContext& room, HostView& layer, std::function<double()> step)
    : m_room(room), m_step(std::move(step)), m_row(layer.add<HostView>().size(Dim::match(), RowHeight)) {
  // The row ends 20 above the place assumed for the chat: in a window 667 high, 475 - 20 - 55 puts
  // its top at 400.
  m_row->top(room.screen().height * FirstTop - 20 - RowHeight);
  m_row->add<HostLinearLayout>().across().gap(15).center();
  m_offer = addButton("");
  m_offer->color(white()).background(PinkFill).gone();
  m_button = addButton("开始游戏");
  m_button->onTap([this] { tapped(); });
}

HostLabel& StepButton::addButton(std::string_view text) {
  // The buttons go into the row's first child, so the constructor must add the linear layout
  // before it calls this.
  HostLabel& button =
      m_row->children().front()->add<HostLabel>().text(text).font(14, Weight::Bold).align(Align::Center);
  return button.size(Usual.width, Usual.height)
      .corner(Usual.height / 2)
      .shadow({.color = black(0.25), .offset = {0, 2}, .blur = 6});
}

void StepButton::tapped() {
  // Disabled before the step runs, so that no second tap can start it again meanwhile.
  m_button->enabled(false);
  rest(m_step());
}

void StepButton::rest(double seconds) {
  m_button->enabled(false);
  // The timer hangs on `m_rest`. Restarting it drops the timer of an earlier rest, which would
  // otherwise enable the button too soon.
  m_rest.restart();
  m_room.page().after(seconds, m_rest, [this] { m_button->enabled(true); });
}

void StepButton::show(std::string_view text, int step, Look look) {
  const Size size = look == Look::HighGold ? High : Usual;
  m_room.host().lastTap.guard(*m_button, text.empty() ? "" : "step " + std::to_string(step));
  m_button->text(text).size(size.width, size.height).corner(size.height / 2);
  m_button->color(look == Look::Pink ? white() : look == Look::DarkOnGold ? Dark : Wine);
  // Without text the button is grey whatever the look; the colour of the text still follows the
  // look.
  m_button->background(text.empty() ? GreyFill : look == Look::Pink ? PinkFill : GoldFill);
  // The role is asked at each call, so a change of host shows only with the next `show`.
  m_button->gone(!m_room.store().roles.checkSelfIsHost());
}

void StepButton::offer(std::string_view text, std::function<void()> action) {
  // Counts only when the offer comes back after being gone. The same words offered twice in a row
  // keep their key, say "Join1"; after `withdrawOffer` they get "Join2".
  if (m_offer->isGone()) ++m_offers;  // the next stage may offer something else in the same words
  m_room.host().lastTap.guard(*m_offer, std::string(text) + std::to_string(m_offers));
  m_offer->text(text).gone(false).onTap([this, action = std::move(action)] {
    safeClick(m_room.page(), *m_offer, UsualRest);
    action();
  });
}

}  // namespace kx::room
