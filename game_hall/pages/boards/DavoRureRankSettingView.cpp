/*
 * Shows one switch for each entry of Rows and keeps them in step with the server. look reads all
 * settings and sets the switches; a tap goes through tapped to modifySetting, which sends one key
 * with its value. Changes are posted as RankSettingChanged with the type of the board they touch.
 * An index into Rows is also the index into m_rows.
 */
#include "game_hall/pages/boards/DavoRureRankSettingView.h"

#include <utility>

#include "foundation/widgets/NavigationBar.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/core/api/RankRows.h"
#include "game_hall/core/widgets/showSettingHint.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

constexpr struct {
  std::string_view name, key;
  int board;  // that others hear of
} Rows[] = {{"参与富豪榜排名", "wealth", 1}, {"参与魅力榜排名", "charm", 2}, {"魅力榜守护显示开关", "guard", 2}};
// On is 0, so a missing value is read with Off as its default; a default of zero would show the
// switch as on.
constexpr int On = 0, Off = 1;  // as the server counts them
constexpr int TooSoon = 5000;

// A reply that is ok has the server's code in ec, any other in its own code, so TooSoon is
// recognised either way.
std::int64_t codeOf(const ApiReply& reply) { return reply.ok ? reply.reply["ec"].whole() : reply.code; }
bool isModified(const ApiReply& reply, std::string_view key) {
  return reply.ok && codeOf(reply) == 0 && reply.data["key"].text() == key;
}

}  // namespace

DavoRureRankSettingView::DavoRureRankSettingView(PageHost& page, const HallSettings& settings)
    : m_hall(page, settings), m_rows(std::size(Rows)) {
  page.window().add<NavigationBar>(page, "设置");
  for (std::size_t row = 0; row < m_rows.size(); ++row) {
    m_rows[row] = page.window().add<SwitchRow>(page, Rows[row].name, [this, row](bool isOn) { tapped(row, isOn); });
    m_rows[row]->top(NavigationBar::heightOn(page) + 50 * double(row));
  }
  look();
}

// The boards behind hear of a change whose own answer was lost.
void DavoRureRankSettingView::look() {
  m_hall.api().call(op::requestRankGetPrivacy, {}, m_life, [this](const ApiReply& reply) {
    if (!reply.ok || !reply.reply["data"]) return;
    // On the first answer before is empty and nothing is posted. If charm later goes from 0 to 1
    // and the rest stay, one event goes out, with type 2.
    const Value before = std::exchange(m_known, reply.data);
    for (std::size_t row = 0; row < m_rows.size(); ++row) {
      const auto& [name, key, board] = Rows[row];
      m_rows[row]->show(m_known[key].num(Off) == On);
      if (before && !(before[key] == m_known[key]))
        m_hall.host().events.post(RankSettingChanged, eventMessage(Value::map({{"type", board}})));
    }
  });
}

void DavoRureRankSettingView::tapped(std::size_t row, bool isOn) {
  if (!isOn) return modifySetting(row, true);
  constexpr std::string_view Hint =
      "切换参与排名状态后24小时内不可再次操作；关闭参与排名后，您将不会出现在榜单中，且不参与榜单奖励。";
  showSettingHint(
      m_hall.page(), Hint, [this, row] { modifySetting(row, false); }, "board_privacy");
}

void DavoRureRankSettingView::modifySetting(std::size_t row, bool on) {
  // The boards behind hear of it also when this page has gone.
  const auto tell = [&host = m_hall.host()](const ApiReply& reply) {
    const Value& error = reply.error;
    if (codeOf(reply) == TooSoon)
      host.navigator.toast(reply.data["msg"].text(error["em"].text(error["errmsg"].text())), 2);
    for (const auto& each : Rows) {
      if (isModified(reply, each.key))
        host.events.post(RankSettingChanged, eventMessage(Value::map({{"type", each.board}})));
    }
  };
  // tell is bound to the life of the host and captures only the host; the second callback touches
  // the switches and is therefore bound to m_life.
  m_hall.api().call(op::requestRankModifyPrivacy, {{"key", Rows[row].key}, {"value", on ? On : Off}},
                    m_hall.host().life(), tell, m_life, [this](const ApiReply& reply) {
                      // After a refusal the switch may not match the server, so look reads the
                      // settings again.
                      if (codeOf(reply) == TooSoon) return look();
                      for (std::size_t each = 0; each < m_rows.size(); ++each) {
                        if (isModified(reply, Rows[each].key)) m_rows[each]->show(reply.data["value"].num(Off) == On);
                      }
                    });
}

}  // namespace kx::hall
