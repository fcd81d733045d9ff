#pragma once
#include <functional>
#include <string_view>

#include "nimbus/core/widgets/PagedRows.h"
#include "nimbus/pages/notices/NoticeDetailCell.h"

namespace kx::nimbus {

// One kind of notices: how a goto and the service name it, what the app counts as unread.
struct NoticeKind {
  std::string_view type, pageType, title;
  int unread;
  std::string_view source;
};
const NoticeKind& noticeKind(std::string_view type);

// The notices of a kind. Those that were loaded are read.
class NoticeRows final : public PagedRows {
 public:
  using Reply = std::function<void(const Value& notice)>;
  NoticeRows(NimbusContext& nimbus, const NoticeKind& kind, Reply reply);

 private:
  const Operation& operation() const override;
  Record fields(bool isRefresh) const override;
  Page pageOf(const Value& data, bool isRefresh) override;
  std::string kindOf(const Value& row) const override;
  void createRow(HostCell& cell) override;
  void fillRow(HostCell& cell, int row) override;
  void willAppear(HostCell& cell, RowAt at) override;
  void selected(HostCell& cell, RowAt at) override;
  void fillEmpty(NoResultView& view) override;

  void showThanksTip();
  void operate(const Value& notice, const Value& button);
  void thank(const std::string& path);
  void lookUp();
  void chat(const Value& notice, const std::string& place);
  void recordTap(const Value& notice, std::string_view part) const;

  const NoticeKind& m_kind;
  const Reply m_reply;
  const NoticeDetailCell::Actions m_actions;
  Lifetime m_life;
};

}  // namespace kx::nimbus
