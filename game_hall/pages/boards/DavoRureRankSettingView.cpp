#include "game_hall/pages/boards/DavoRureRankSettingView.h"

#include "foundation/widgets/NavigationBar.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/core/api/RankRows.h"
#include "game_hall/core/widgets/showSettingHint.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

constexpr struct {
  std::string_view name, key;
  int board;  // that others hear of
} Rows[] = {{"参与富豪榜排名", "wealth", 1}, {"参与魅力榜排名", "charm", 2}, {"魅力榜守护显示开关", "guard", 2}};
constexpr int On = 0, Off = 1;  // as the server counts them
constexpr int TooSoon = 5000;

}  // namespace

DavoRureRankSettingView::DavoRureRankSettingView(PageHost& page, const HallSettings& settings)
    : m_hall(page, settings) {
  page.window().add<NavigationBar>(page, "设置");
  for (std::size_t row = 0; row < m_rows.size(); ++row) {
    m_rows[row] = page.window().add<SwitchRow>(page, Rows[row].name, [this, row](bool isOn) { tapped(row, isOn); });
    m_rows[row]->top(NavigationBar::heightOn(page) + 50 * double(row));
  }
  m_hall.api().call(op::requestRankGetPrivacy, {}, m_life, [this](const ApiReply& reply) {
    if (!reply.ok || !reply.reply["data"]) return;
    for (std::size_t row = 0; row < m_rows.size(); ++row) m_rows[row]->show(reply.data[Rows[row].key].num(Off) == On);
  });
}

void DavoRureRankSettingView::tapped(std::size_t row, bool isOn) {
  if (!isOn) return modifySetting(row, true);
  constexpr std::string_view Hint =
      "切换参与排名状态后24小时内不可再次操作；关闭参与排名后，您将不会出现在榜单中，且不参与榜单奖励。";
  showSettingHint(m_hall.page(), Hint, [this, row] { modifySetting(row, false); });
}

void DavoRureRankSettingView::modifySetting(std::size_t row, bool on) {
  m_hall.api().call(op::requestRankModifyPrivacy, {{"key", Rows[row].key}, {"value", on ? On : Off}}, m_life,
                    [this](const ApiReply& reply) { modified(reply); });
}

void DavoRureRankSettingView::modified(const ApiReply& reply) const {
  const std::int64_t code = reply.ok ? reply.reply["ec"].whole() : reply.code;
  if (code == TooSoon) {
    const Value& error = reply.error;
    return m_hall.toast(reply.data["msg"].text(error["em"].text(error["errmsg"].text())), 2);
  }
  if (!reply.ok || code != 0) return;
  for (std::size_t row = 0; row < m_rows.size(); ++row) {
    if (reply.data["key"].text() != Rows[row].key) continue;
    m_rows[row]->show(reply.data["value"].num(Off) == On);
    m_hall.host().events.post(RankSettingChanged, eventMessage(Value::map({{"type", Rows[row].board}})));
  }
}

}  // namespace kx::hall
