/*
 * Lays out the board in the height the screen leaves and passes changes of the game on to its
 * parts. The constructor builds the middle column, the rules button and then the seats, whose
 * layer lies over both. Taps go out through m_actions, and the game data is only read. The look is
 * kept in m_look so that a host view set up later gets it too; host and chat views come from
 * outside through the setup methods.
 */
#include "game_room/modes/werewolf/KXWolfRoomModeKillBaseMainUI.h"

#include <utility>

#include "foundation/page/ScreenMetrics.h"
#include "foundation/widgets/safeClick.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/state/RoomInfo.h"
#include "game_room/modes/werewolf/showKillRules.h"
#include "game_room/parts/seats/KXWolfRoomCpnHostSeat.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr double OutsideBoard = 234, SeatsTop = 22;  // top bar, dock and what lies beside them

}  // namespace

std::string delayCardText(const Value& card, int phaseTime, int countDown) {
  constexpr double MostLeft = 0.75;
  constexpr int Price = 9;
  // One is taken off countDown first: with a phase of 120, 92 gives 91/120 and no text, while 91
  // gives exactly 0.75 and the card. A phase time of 0 counts as wholly left, which avoids the
  // division and offers nothing.
  const double left = phaseTime > 0 ? double(countDown - 1) / phaseTime : 1;
  if (card["canPhaseDelay"].num() != 1 || left > MostLeft) return "";
  const int cards = asInt(card["cardNum"]);
  return cards > 0 ? "延时卡(剩" + std::to_string(cards) + ")"
                   : "延时卡(" + std::to_string(asInt(card["price"], Price)) + "缇币)";
}

KXWolfRoomModeKillBaseMainUI::KXWolfRoomModeKillBaseMainUI(RoomContext& room, const KXWolfRoomModeKillDataPool& game,
                                                           Actions actions)
    : SeatBoard(game), m_room(room), m_game(game), m_actions(std::move(actions)), m_view(makeRef<HostView>()) {
  const ScreenMetrics& screen = room.screen();
  const double scale = screen.column / 375, height = screen.height - OutsideBoard - room.bridge().windowBottomMargin();
  m_view->size(screen.column, height).centerX();
  buildColumn(height, scale);
  buildRulesButton();
  buildSeats(height, scale);
  keepLayout(room.page(), screen, true);  // seats and buttons fill the height
}

void KXWolfRoomModeKillBaseMainUI::buildColumn(double height, double scale) {
  HostLinearLayout& column = m_view->add<HostLinearLayout>().size(180 * scale, height).centerX().top(0);
  const auto area = [&column](double tall, double above) {
    return Ref<HostView>(column.add<HostView>().size(Dim::match(), tall).marginTop(above));
  };
  m_hostArea = area(90.5 * scale, SeatsTop);
  m_stage = std::make_unique<KXWolfRoomModeKillStageInfoView>(m_room, *area(44 * scale, 5), m_game.variant);
  // Only the chat depends on the height, the other areas follow the width: at scale 1 a height of
  // 600 gives it 350.5.
  m_chatArea = area(height - 249.5 * scale, 10);
  m_operationArea = area(100 * scale, 10);
  m_stepButton = std::make_unique<KXWolfRoomModeKillBaseHostButton>(m_room.page(), *m_operationArea,
                                                                    m_game.variant.buttons, m_actions.stepChosen);
  buildDelayCard();
}

void KXWolfRoomModeKillBaseMainUI::buildDelayCard() {
  // Hidden below the step buttons, which end at 40, until refreshDelayCardInfo has something to
  // say.
  HostLinearLayout& button =
      m_operationArea->add<HostLinearLayout>().across().size(98, 20).centerX().top(48).corner(10).hidden();
  button.background(Gradient{{{140, 52, 255}, {255, 46, 195}}}).contentGravity({Align::Center, Align::Center});
  button.add<HostImageView>().image("clock").size(12, 12).marginRight(3);
  m_delayText = button.add<HostLabel>().font(10, Weight::Medium).color(white());
  button.onTap([this, &button] {
    safeClick(m_room.page(), button);
    m_actions.delayCardTapped();
  });
  m_delayCard = button;
}

void KXWolfRoomModeKillBaseMainUI::buildRulesButton() {
  HostLabel& rules = m_view->add<HostLabel>().text("玩法说明").font(10).color(white()).left(12).top(7);
  rules.height(18).padding({5, 0, 5, 0}).corner(9).background(black(0.1)).border(0.5, white(0.2));
  rules.onTap([this] { showKillRules(m_room, m_game); });
}

// Over the column: what hits no seat reaches it.
void KXWolfRoomModeKillBaseMainUI::buildSeats(double height, double scale) {
  const double width = m_room.screen().column;
  HostView& layer = m_view->add<HostView>().size(width, height - 20).top(SeatsTop);
  const SeatPlan plan = planSeats(m_game.variant, height, scale);
  // seat() looks a number up at number - 1, so the seats are added in ascending order from 1.
  for (int number = 1; number <= m_game.variant.seats; ++number) {
    const Point at = plan.placeOf(number, m_game.variant.seats, width);
    HostView& place = layer.add<HostView>().size(plan.seat.width, plan.seat.height).left(at.x).top(at.y);
    add(m_room, place, plan, number, m_game, m_actions.seats);
  }
}

KXWolfRoomModeKillBaseSeat* KXWolfRoomModeKillBaseMainUI::seat(int number) const {
  return number >= 1 && number <= int(m_seats.size()) ? m_seats[std::size_t(number - 1)].get() : nullptr;
}

// Replaces the host view before it. The host seat is kept as a plain pointer, so it must live as
// long as the board may redraw its ground; null is allowed and draws nothing.
void KXWolfRoomModeKillBaseMainUI::setupHostView(HostView& view, KXWolfRoomCpnHostSeat* host) {
  m_hostArea->removeAll();
  m_hostArea->insert(Ref<HostView>(view));
  m_host = host;
  drawHost();
}

void KXWolfRoomModeKillBaseMainUI::setupChatView(HostView& view) { m_chatArea->insert(Ref<HostView>(view)); }

// The text decides both the label and whether the button shows. Call it again when the card, the
// phase time or the countdown changes, as nothing here watches them.
void KXWolfRoomModeKillBaseMainUI::refreshDelayCardInfo() {
  const std::string text = delayCardText(m_game.delayCard, m_game.phaseTime, m_game.countDown);
  m_delayText->text(text);
  m_delayCard->hidden(text.empty());
}

void KXWolfRoomModeKillBaseMainUI::updateDayNightShow(KillLook look) {
  m_look = look;
  m_stage->updateLook(look);
  for (const auto& seat : m_seats) seat->updateSeatBG(look);
  drawHost();
}

void KXWolfRoomModeKillBaseMainUI::drawHost() {
  constexpr std::string_view grounds[] = {"werewolf_host_before", "werewolf_host_day", "werewolf_host_night"};
  // Taking 1 off relies on KillLook counting from 1 in the order of the pictures; a further look
  // needs its own picture, or the index runs past the array.
  if (m_host) m_host->updateBGImageView(grounds[std::size_t(m_look) - 1]);
}

}  // namespace kx::room
