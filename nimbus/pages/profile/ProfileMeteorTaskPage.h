/*
 * Declares the page that is its own table's adapter: the table asks it for sections, rows and
 * cells, and the answers come from the members the last good reply filled.
 */
#pragma once
#include "nimbus/core/NimbusContext.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostTableView.h"

namespace kx::nimbus {

// How meteors are earned, below how many the user has.
class ProfileMeteorTaskPage final : public Page, private HostListAdapter {
 public:
  ProfileMeteorTaskPage(PageHost& page, const NimbusSettings& settings);

 private:
  void netTasks();
  void open(const Value& task) const;

  int sections() override { return 2; }  // the head, then the tasks
  // The flag serves as a number: no head before the first answer, one afterwards.
  int rows(int section) override { return section == 0 ? m_isAnswered : m_tasks.size(); }
  std::string reuseId(RowAt at) override { return at.section == 0 ? "head" : "task"; }
  void create(HostCell& cell) override;
  void fill(HostCell& cell, RowAt at) override;

  NimbusContext m_nimbus;
  bool m_isAnswered = false, m_hasTasks = false;
  std::int64_t m_meteors = 0;
  Value m_tasks = Value::list();
  Ref<HostTableView> m_table;
  // Two lifetimes, since m_asking restarts with every question while m_life lasts as long as the
  // page.
  Lifetime m_asking, m_life;
};

}  // namespace kx::nimbus
