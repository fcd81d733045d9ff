/*
 * Declares a page with a list of companions and the rows that fill it. The rows supply request,
 * cells and taps to PagedRows, while the page owns the context they work with.
 */
#pragma once
#include <optional>

#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/widgets/PagedRows.h"
#include "platform/services/HostNavigator.h"

namespace kx::nimbus {

// Those who like to listen, some of them machines.
class CompanionRows final : public PagedRows {
 public:
  explicit CompanionRows(NimbusContext& nimbus) : PagedRows(nimbus) {}

 private:
  const Operation& operation() const override;
  Page pageOf(const Value& data, bool) override { return {data["lists"], data}; }
  std::string kindOf(const Value& row) const override;
  void createRow(HostCell& cell) override;
  void fillRow(HostCell& cell, int row) override;
  void selected(HostCell& cell, RowAt at) override;
  void fillEmpty(NoResultView& view) override;
};

class NimbusHelpDeskView final : public Page {
 public:
  NimbusHelpDeskView(PageHost& page, const NimbusSettings& settings);

 private:
  // Stands before m_rows, which is built from it: members are made in this order and destroyed in
  // reverse.
  NimbusContext m_nimbus;
  CompanionRows m_rows;
};

}  // namespace kx::nimbus
