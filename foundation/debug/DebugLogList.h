#pragma once
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostDialog.h"
#include "platform/views/HostTableView.h"

namespace kx {

class DebugLog;

// What a DebugLog has kept, as lists above the page. One row at a time shows all that it has.
class DebugLogList {
 public:
  enum Kind : bool { Packets, Exchanges };

  DebugLogList(PageHost& page, DebugLog* log);  // without a log the buttons ask for a newer app
  void addButtons(HostView& area);              // to see and to clear both
  void show(Kind kind);

 private:
  void addButton(HostView& row, std::string_view text, std::function<void()> action);
  void load();
  void unfold(int row);

  PageHost& m_page;
  DebugLog* const m_log;
  HostDialog m_dialog;
  Ref<HostTableView> m_list;
  Kind m_kind = Packets;
  Value m_rows;
  int m_unfolded = -1;
  Lifetime m_life;
};

}  // namespace kx
