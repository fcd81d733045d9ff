/*
 * Declares a paged list of star records and the page that holds it, with the list made only when
 * the page really shows it.
 */
#pragma once
#include <optional>

#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/widgets/PagedRows.h"
#include "platform/services/HostNavigator.h"

namespace kx::nimbus {

// The meteors of the last month, earned and spent.
class MeteorRecords final : public PagedRows {
 public:
  explicit MeteorRecords(NimbusContext& nimbus) : PagedRows(nimbus) {}

 private:
  const Operation& operation() const override;
  // A refresh and a further page are read alike, so the flag that tells them apart is ignored.
  Page pageOf(const Value& data, bool) override { return {data["recordList"], data}; }
  void createRow(HostCell& cell) override;
  void fillRow(HostCell& cell, int row) override;
  void selected(HostCell& cell, RowAt at) override;
  void dressEmpty(NoResultView& view) override;
  void fillEmpty(NoResultView& view) override;
  std::string_view endTip() const override { return "只展示近一个月流星明细"; }
};

class ProfileMeteorDetailPage final : public Page {
 public:
  ProfileMeteorDetailPage(PageHost& page, const NimbusSettings& settings);

 private:
  // The list is built on this context, so it is declared first and destroyed after the list.
  NimbusContext m_nimbus;
  std::optional<MeteorRecords> m_records;
  Lifetime m_life;
};

}  // namespace kx::nimbus
