/*
 * Shows how labels follow reactive data: a row of three labels and a button are built, then
 * watchers are bound that rewrite the labels or the log when a cell they read changes. The
 * constructor needs this order, since the watchers write into labels that buildLabels has to
 * create first. A tap changes m_data.name, which reaches the first two labels and, through
 * funName, the log.
 */
#include "game_room/page/debug/DemoPage.h"

#include "foundation/logs/TraceLogger.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/ReportLogger.h"
#include "platform/PageHost.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

HostLabel& addBox(HostView& parent, std::string_view text, double inside) {
  return parent.add<HostLabel>().text(text).background(white()).corner(6).padding(Insets::all(inside));
}

// Gives two lines, such as "new: false" above "old: lll" after the first tap; the labels are set
// to two lines for this.
std::string change(const std::string& now, const std::string& before) { return "new: " + now + "\nold: " + before; }

}  // namespace

DemoPage::DemoPage(PageHost& page, const RoomSettings& settings) : m_room(page, settings), m_debug(m_room) {
  m_room.reports().loadRoomConfigInfo();
  const auto column = makeRef<HostLinearLayout>();
  column->width(Dim::match()).center();
  buildLabels(*column);
  watch();
  m_room.layers().showWindowView(column);
}

void DemoPage::buildLabels(HostView& column) {
  HostLinearLayout& row = column.add<HostLinearLayout>().across().centerX();
  int number = 0;
  for (Ref<HostLabel>& label : m_labels) {
    // The reference from addBox is kept in m_labels, where the watchers find it. The number is
    // raised before it is used, so the labels start as 1, 2 and 3.
    label = addBox(row, std::to_string(++number), 6).lines(2).marginLeft(10).marginRight(10);
    // The 20 taken off are the two side margins of 10. In a column of 375 each label is 125 - 20 =
    // 105 wide, and three of them with their margins fill the 375 exactly.
    label->width(m_room.screen().column / 3 - 20);
  }
  addBox(column, "点击", 10).centerX().marginTop(20).onTap([this] { m_data.name = "false"; });
}

void DemoPage::watch() {
  m_binder.watch([this] { return m_data.name(); },
                 [this](const std::string& now, const std::string& before) {
                   m_labels[0]->text(change(now, before));
                   m_labels[1]->text(change(now, before));
                 });
  m_binder.watch([this] { return m_data.list.name(); },
                 [this](const std::string& now, const std::string& before) { m_labels[2]->text(change(now, before)); });
  // funName reads both name and id, so this watcher depends on two cells and logs the whole map
  // when either changes.
  m_binder.watch([this] { return m_data.funName(); },
                 [this](const Value& now) { m_room.trace().logInfo("demo", now); });
}

}  // namespace kx::room
