/*
 * Builds one switch for each entry of Rows, then asks the server for the present states and shows
 * them. A tap only sends a request; the switch is set once the server has agreed.
 */
#include "game_hall/pages/person/DavoRureFlushSettingView.h"

#include "foundation/widgets/NavigationBar.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/core/api/PersonRows.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

// The position here is also the index into m_rows, and key names the label both in the list reply
// and in the change request.
constexpr struct {
  std::string_view name, key;
} Rows[] = {{"直刷等级标签", "brushGiftLabel"}, {"魅力等级标签", "charmLabel"}};

}  // namespace

DavoRureFlushSettingView::DavoRureFlushSettingView(PageHost& page, const HallSettings& settings)
    : m_hall(page, settings), m_rows(std::size(Rows)) {
  page.window().add<NavigationBar>(page, "标签管理");
  for (std::size_t row = 0; row < m_rows.size(); ++row) {
    // The row hands over its present state, so the opposite is asked for: a switch that is on
    // sends state 0.
    const auto tapped = [=, this](bool isOn) { modifySetting(row, !isOn); };
    m_rows[row] = page.window().add<SwitchRow>(page, Rows[row].name, tapped, SwitchRow::Large);
    m_rows[row]->standOff().top(NavigationBar::heightOn(page) + 50 * double(row));
  }
  m_hall.api().call(op::requestLabelSettingList, {}, m_life, [this](const ApiReply& reply) {
    if (!reply.ok) return;
    for (std::size_t row = 0; row < m_rows.size(); ++row) m_rows[row]->show(reply.data[Rows[row].key] == Value(1));
  });
}

void DavoRureFlushSettingView::modifySetting(std::size_t row, bool on) {
  m_hall.api().call(op::requestLabelSettingModify, {{"labelKey", Rows[row].key}, {"state", int(on)}}, m_life,
                    [=, this](const ApiReply& reply) {
                      // Both the call and the server's own code must be good, otherwise the row
                      // keeps showing the old state.
                      if (reply.ok && reply.reply["ec"] == Value(0)) m_rows[row]->show(on);
                    });
}

}  // namespace kx::hall
