/*
 * Puts a search button and a welfare button side by side and logs their taps. The red dot follows
 * a stored mark: it is read once when the bar is built, and written when WelfareSeen arrives. A
 * tap on welfare only posts that event, and the bar hears it like any other listener.
 */
#include "game_hall/core/widgets/WolfSearchBar.h"

#include "foundation/events/EventBus.h"
#include "foundation/widgets/safeClick.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/core/HallEvents.h"
#include "platform/Host.h"
#include "platform/services/TextStore.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::hall {
namespace {

constexpr std::string_view HasTasks = "WOLF_GAME_ROOM_TASK_TIPS";
constexpr double Height = 37;

void fillBox(HostView& box, std::string_view icon, double iconSize, std::string_view text, double textLeft) {
  box.height(Height).corner(8).background(white(0.2));
  box.add<HostImageView>().image(icon).size(iconSize, iconSize).left(15).centerY();
  box.add<HostLabel>().text(text).font(15).color(white(0.5)).left(textLeft).centerY();
}

}  // namespace

WolfSearchBar::WolfSearchBar(HallContext& hall) : m_hall(hall) {
  across().width(Dim::match()).height(Height).gap(11);
  // Takes the width that the 96 of the welfare button and the gap of 11 leave.
  fillBox(add<HostView>().weight(1).onTap([this] { search(); }), "search", 16, "搜索", 36);
  HostView& welfare = add<HostView>().width(96).onTap([this] { openWelfare(); });
  fillBox(welfare, "welfare", 20, "福利", 37);
  m_dot = welfare.add<HostView>().size(7, 7).corner(3.5).background(Color{241, 10, 14}).right(21).top(7);
  // A missing mark counts as "1", so the dot shows until "0" has been stored.
  m_dot->hidden(hall.host().preferences.get(HasTasks, "1") != "1");
  hall.events().on<WelfareSeen>(m_life, [this](const WelfareSeen&) { hiddenRoomTaskRedDot(); });
}

void WolfSearchBar::search() {
  safeClick(m_hall.page(), *this);
  m_hall.appLogClick("hall001");
  m_hall.gotoPage("search_page");
}

void WolfSearchBar::openWelfare() {
  safeClick(m_hall.page(), *this);
  m_hall.appLogClick("flzx001");
  // As long as the target isn't known the tap is logged but nothing opens, and the dot has to
  // stay.
  if (m_hall.known.welfareGoto.empty()) return;
  m_hall.open(m_hall.known.welfareGoto);
  m_hall.events().post(WelfareSeen{});
}

void WolfSearchBar::hiddenRoomTaskRedDot() const {
  m_dot->hidden();
  m_hall.host().preferences.set(HasTasks, "0");
}

}  // namespace kx::hall
