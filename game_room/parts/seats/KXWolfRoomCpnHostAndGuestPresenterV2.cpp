/*
 * Lays out the host's and the guest's places at the two ends of a bar, with the room control and
 * the stages of the mode between them. The constructor builds the views first and then calls
 * initGameStep, which fills them from the running mode and the store. From then on a watch on the
 * store's stage recolours the pills through changeGameStep, while refresh decides who sees a
 * control button. Both buttons open the same menu, whose choice goes to controlRoom.
 */
#include "game_room/parts/seats/KXWolfRoomCpnHostAndGuestPresenterV2.h"

#include <string>

#include "foundation/events/EventBus.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/parts/seats/roomControl.h"

namespace kx::room {
namespace {

constexpr double BarHeight = 70, SeatSide = 50;
constexpr double FromEdge = 20, FromEdgeAlone = 75;  // with stages between them, and without

}  // namespace

KXWolfRoomCpnHostAndGuestPresenterV2::KXWolfRoomCpnHostAndGuestPresenterV2(RoomContext& given,
                                                                           const SeatBarActions& actions)
    : HostSeats(given, actions) {
  view().width(Dim::match()).height(BarHeight).top(5);
  m_host = view().add<HostView>().size(SeatSide, SeatSide).centerY();
  m_guest = view().add<HostView>().size(SeatSide, SeatSide).centerY();
  addSeat(*m_host, HostSeatKind::Host);
  addSeat(*m_guest, HostSeatKind::Guest);
  buildControl();
  // A new stage only recolours the pills that are there; another list of stages needs
  // initGameStep. The watch comes after buildControl because changeGameStep reads m_steps.
  m_binder.watch([&store = room().store()] { return store.getGameStage(); },
                 [this](int step) { changeGameStep(step); });
  initGameStep();
}

void KXWolfRoomCpnHostAndGuestPresenterV2::buildControl() {
  // Each handler keeps its own button, so the menu opens at the one that was tapped.
  const auto opens = [this](HostView& button) { button.onTap([this, &button] { showMoreItems(button); }); };
  constexpr std::string_view Title = "房间控制";
  HostView& control =
      view().add<HostView>().size(105.5, 30).centerX().top(0).corner(15, Corners::Bottom).background(white(0.14));
  control.add<HostLabel>().text(Title).font(13, Weight::Bold).color(white()).centerX().centerY(-3);
  control.add<HostImageView>().image("arrow_down").size(9, 9).centerX().bottom(1);
  opens(control);
  m_control = control;

  m_description = view().add<HostLinearLayout>().across().height(20).left(75).top(14);
  m_modeName = m_description->add<HostLabel>().font(13, Weight::Semibold).color(white()).centerY();
  HostLinearLayout& small = m_description->add<HostLinearLayout>().across().size(76, 20).corner(10).marginLeft(5);
  small.centerY().background(white(0.14)).contentGravity({Align::Center, Align::Center});
  small.add<HostLabel>().text(Title).font(10, Weight::Semibold).color(white()).centerY();
  small.add<HostImageView>().image("arrow_down").size(9, 9).marginLeft(4).centerY();
  opens(small);
  m_smallControl = small;
  m_steps = view().add<HostLinearLayout>().across().gap(5).height(20).left(75).top(40);
}

// The stages of the running mode, if it has any.
void KXWolfRoomCpnHostAndGuestPresenterV2::initGameStep() {
  const RunningMode* mode = room().running.mode;
  // No mode and a mode without stages give the same empty list: the seats move inwards to 75 from
  // the edge, and the name and the row of stages take no part in the layout.
  const std::vector<std::string> steps = mode ? mode->getGameStepList() : std::vector<std::string>();
  const double edge = steps.empty() ? FromEdgeAlone : FromEdge;
  m_host->left(edge);
  m_guest->right(edge);
  m_description->gone(steps.empty());
  m_steps->gone(steps.empty());
  // This method can run again for another mode, so the pills of the one before must go first or
  // the new ones would be added behind them.
  m_steps->removeAll();
  m_modeName->text(gameMode(room().store().getGameMode()).name);
  for (const std::string& step : steps) {
    m_steps->add<HostLabel>().text(step).font(10, Weight::Semibold).align(Align::Center).size(52.5, 20).corner(10);
  }
  // New pills have no colours yet; they get them here. refresh comes last because it looks at
  // whether m_steps has children.
  changeGameStep(room().store().getGameStage());
  refresh();
}

// Stages count from 1. With four pills and step 2, the first two turn white on dark and the other
// two stay pale; step 0 leaves all of them pale.
void KXWolfRoomCpnHostAndGuestPresenterV2::changeGameStep(int step) {
  int number = 0;
  for (const Ref<HostView>& pill : m_steps->children()) {
    const bool reached = ++number <= step;
    // The cast holds because initGameStep puts nothing but labels into m_steps.
    static_cast<HostLabel&>(*pill).color(white(reached ? 1 : 0.5)).background(black(reached ? 0.8 : 0.2));
  }
}

// The menu is for whoever sits as host, not for the owner.
void KXWolfRoomCpnHostAndGuestPresenterV2::refresh() {
  HostSeats::refresh();
  const bool hosts = room().store().roles.checkSelfIsHost(), hasSteps = !m_steps->children().empty();
  // The large button gives way as soon as there are stages. The small one need not ask for them,
  // since it lies in m_description, which is gone without stages.
  m_control->hidden(hasSteps || !hosts);
  m_smallControl->hidden(!hosts);
}

void KXWolfRoomCpnHostAndGuestPresenterV2::showMoreItems(const HostView& button) {
  m_menu = showFunctionMenu(room(), room().layers().getLayerView(LAYER::LOW_LEVEL), button, controlItems(room()),
                            m_life, [this](menuItem item) { controlRoom(room(), item); });
}

}  // namespace kx::room
