/*
 * Shows the entries of a DebugLog in a dialog, as a list whose rows unfold on a tap. Buttons
 * choose between packets and exchanges, or clear one of them. show() sets the kind, load() takes
 * the rows from the log, and the table's callbacks turn a row into an Entry according to that
 * kind.
 */
#include "foundation/debug/DebugLogList.h"

#include <string>
#include <utility>

#include "foundation/color/palette.h"
#include "foundation/logs/DebugLog.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostSystem.h"
#include "platform/time/dateText.h"
#include "platform/values/Text.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

constexpr double ToastTime = 2;
constexpr Color Ground{32, 34, 44}, Good{98, 214, 140}, Bad{255, 112, 112};

std::string timeOf(const Value& unixTime, int eastOfUtc) {
  // The zone's offset is added to the number itself: with 28800 seconds east, time 0 is formatted
  // as 28800, eight in the morning.
  return dateText(double(unixTime.whole()) + eastOfUtc, "%Y-%m-%d %H:%M:%S");
}

// `brief` stands on a single line while the row is folded; `whole` replaces it when unfolded.
struct Entry {
  std::string head, brief, whole;
  Color color = white();
};

Entry packetEntry(const Value& row) {
  const std::string type = row["type"].text(), text = row["text"].text();
  // Line breaks become blanks, as a folded row has one line. An empty type with event 7 is headed
  // "空-7".
  return {(type.empty() ? "空" : type) + '-' + std::to_string(row["eventid"].whole()), replaced(text, "\n", " "), text};
}

Entry exchangeEntry(const Value& row) {
  const auto code = row["code"].whole();
  const std::string url = row["url"].text();
  return {"code: " + std::to_string(code) + (code == 0 ? " ✅" : " ❌"), url,
          url + "\n\nheaders:\n" + row["header"].text() + "\n\nrequest:\n" + row["request"].text() + "\n\nresponse:\n" +
              row["response"].text(),
          code == 0 ? Good : Bad};
}

class LogRow {
 public:
  explicit LogRow(HostView& cell) {
    HostLinearLayout& column = cell.add<HostLinearLayout>().width(Dim::match()).gap(4).padding({12, 8, 12, 8});
    HostLinearLayout& line = column.add<HostLinearLayout>().across().width(Dim::match()).gap(8);
    m_time = line.add<HostLabel>().font(10).color(white(0.5)).centerY();
    m_head = line.add<HostLabel>().font(12, Weight::Medium).centerY();
    m_text = column.add<HostLabel>().font(11).color(white(0.8)).width(Dim::match());
    cell.add<HostView>().height(0.5).background(white(0.12)).left(12).right(12).bottom(0);
  }
  // Sets everything that differs between entries, since the same row may be filled again with
  // another one.
  void show(const std::string& time, const Entry& entry, bool unfolded) {
    m_time->text(time);
    m_head->text(entry.head).color(entry.color);
    m_text->text(unfolded ? entry.whole : entry.brief).lines(unfolded ? 0 : 1);
  }

 private:
  Ref<HostLabel> m_time, m_head, m_text;
};

}  // namespace

// A log that isn't offered is treated like none, so the rest needs to test for null alone.
DebugLogList::DebugLogList(PageHost& page, DebugLog* log)
    : m_page(page), m_log(log && log->isOffered() ? log : nullptr), m_dialog(page) {
  // Closing folds the open row, so the next showing starts with all rows folded.
  m_dialog.dim(0.2).onGone(m_life, [this] { m_unfolded = -1; });
  m_list = m_dialog.content().add<HostTableView>().background(Ground).corner(12).clip();
  m_list->rows<LogRow>([this] { return m_rows.size(); },
                       [this](LogRow& row, int at) {
                         const Value entry = m_rows[at];
                         // The two kinds keep their time under different names.
                         const Value time = entry[m_kind == Packets ? "create_timestamp" : "timestamp"];
                         row.show(timeOf(time, m_page.host().system.secondsEastOfUtc),
                                  m_kind == Packets ? packetEntry(entry) : exchangeEntry(entry), at == m_unfolded);
                       });
  m_list->onRowTap(m_life, [this](int row) { unfold(row); }).onRefresh(m_life, [this] {
    m_list->stopRefreshing();
    load();
  });
}

void DebugLogList::addButtons(HostView& area) {
  HostLinearLayout& column = area.add<HostLinearLayout>().width(Dim::match()).gap(6);
  const auto addRow = [&]() -> HostView& { return column.add<HostLinearLayout>().across().width(Dim::match()).gap(6); };
  HostView& packets = addRow();
  addButton(packets, "查看im数据缓存表", [this] { show(Packets); });
  // Uses m_log without a test, because addButton() runs an action only if there is a log.
  addButton(packets, "清空im数据缓存表", [this] {
    m_log->clearPackets();
    m_page.toast("删除im数据缓存表成功", ToastTime);
  });
  HostView& exchanges = addRow();
  addButton(exchanges, "查看网络请求缓存表", [this] { show(Exchanges); });
  addButton(exchanges, "清空网络请求缓存表", [this] {
    m_log->clearExchanges();
    m_page.toast("删除网络缓存表成功", ToastTime);
  });
}

void DebugLogList::addButton(HostView& row, std::string_view text, std::function<void()> action) {
  HostView& button = row.add<HostView>().weight(1).height(28).corner(6).background(Blue);
  button.add<HostLabel>().text(text).font(11).color(white()).center();
  button.onTap(m_life.guard([this, action = std::move(action)] {
    if (m_log) return action();
    m_page.toast("请升级客户端版本", ToastTime);
  }));
}

void DebugLogList::show(Kind kind) {
  // While the dialog is open a second call is ignored, so the kind can't change under the rows
  // shown.
  if (m_dialog.isShown() || !m_log) return;
  m_kind = kind;
  const Size window = m_page.window().size();
  m_list->size(window.width - 60, window.height - 160);
  // The kind must be set by now, since load() chooses by it.
  load();
  m_list->scrollToTop();
  m_dialog.show();
}

void DebugLogList::load() {
  // The rows stay as loaded until the next showing or refresh, even if the log changes meanwhile.
  m_rows = m_kind == Packets ? m_log->packets() : m_log->exchanges();
  m_list->reload();
}

void DebugLogList::unfold(int row) {
  // At most one row is unfolded: with 3 open, a tap on 3 gives -1 and a tap on 5 gives 5.
  m_unfolded = row == m_unfolded ? -1 : row;
  m_list->reload();
  // Unfolding changes the heights of rows, so the tapped one is brought back into sight.
  m_list->scrollToRow(row);
}

}  // namespace kx
