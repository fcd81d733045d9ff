/*
 * Shows a paged list of companions below a title bar. The rows class names the request, sorts its
 * rows into two kinds of cell by their type and opens a row's action when it is tapped. The page's
 * constructor lays out window and table and then starts the first request. A row of type "line"
 * becomes a divider with a fixed text instead of a companion.
 */
#include "nimbus/pages/questions/NimbusHelpDeskView.h"

#include <algorithm>

#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/NavView.h"
#include "nimbus/core/widgets/NoMoreDataCell.h"
#include "nimbus/core/widgets/NoResultView.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

// Serves both as the row's type and as the reuse id of its cell, so kindOf and createRow must
// compare with the same constant.
constexpr std::string_view LineId = "line";

class HelpDeskCell {
 public:
  HelpDeskCell(HostView& cell, const NimbusContext& nimbus) : m_nimbus(nimbus) {
    HostLinearLayout& row =
        cell.add<HostLinearLayout>().across().width(Dim::match()).height(79).padding({15, 0, 15, 0});
    m_avatar = row.add<HostImageView>().size(55, 55).corner(27.5).background(Line).centerY();
    HostLinearLayout& words = row.add<HostLinearLayout>().weight(1).marginLeft(12).marginRight(12).centerY();
    HostLinearLayout& name = words.add<HostLinearLayout>().across();
    m_name = addText(name, "", 16).centerY();
    m_ai = addBadge(name, "AI", Brand);
    m_words = addText(words, "", 13, Quiet).marginTop(5);
    // Has no tap handler of its own; opening is done for the whole row in CompanionRows::selected.
    HostView& talk = row.add<HostView>().size(64, 30).corner(15).background(Brand).centerY().priority(1);
    addText(talk, "聊一聊", 13, white(), Weight::Medium).center();
  }

  void fillData(const Value& companion) {
    m_avatar->image(pictureOf(m_nimbus, companion["avatar"].text()));
    m_name->text(companion["name"].text());
    m_words->text(companion["desc"].text());
    m_ai->gone(!(companion["companionAi"] == Value(1)));
  }

 private:
  const NimbusContext& m_nimbus;
  Ref<HostImageView> m_avatar;
  Ref<HostLabel> m_name, m_ai, m_words;
};

}  // namespace

const Operation& CompanionRows::operation() const { return URLType::Companion; }

std::string CompanionRows::kindOf(const Value& row) const {
  return row["type"].text() == LineId ? std::string(LineId) : PagedRows::kindOf(row);
}

void CompanionRows::createRow(HostCell& cell) {
  if (cell.reuseId() == LineId)
    cell.add<NoMoreDataCell>().updateTip("以上为新通知").height(70).padding({0, 10, 0, 0});
  else
    cell.make<HelpDeskCell>(m_nimbus);
}

void CompanionRows::fillRow(HostCell& cell, int row) {
  // A divider holds no HelpDeskCell, so nothing is filled and the text from createRow stays.
  if (const auto companion = cell.find<HelpDeskCell>()) companion->fillData(items()[std::size_t(row)]);
}

void CompanionRows::selected(HostCell& cell, RowAt at) {
  // Dividers are passed over here by the same lookup, for they have no action to open.
  if (cell.find<HelpDeskCell>()) m_nimbus.app().openGoto(items()[std::size_t(at.row)]["action"].text());
}

void CompanionRows::fillEmpty(NoResultView& view) { view.refreshNetError(hasFailed()).description("下拉刷新"); }

NimbusHelpDeskView::NimbusHelpDeskView(PageHost& page, const NimbusSettings& settings)
    : m_nimbus(page, settings), m_rows(m_nimbus) {
  const HostSystem& system = m_nimbus.host().system;
  page.window().background(Paper).statusBarByLook();
  page.window().add<NavView>(page).titleText("解忧馆");
  m_rows.tableView().margin({0, system.statusBarHeight + NavView::Height, 0, 0});
  // The bottom inset is what the status bar has beyond 20, and never negative: a height of 44
  // gives 24, one of 20 or less gives 0.
  m_rows.tableView().contentInset({0, system.isAndroid() ? 10. : 4., 0, std::max(system.statusBarHeight - 20, 0.)});
  page.window().insert(Ref<HostView>(m_rows.tableView()));
  m_rows.startRequest();
}

}  // namespace kx::nimbus
