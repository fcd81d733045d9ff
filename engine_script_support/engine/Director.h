#pragma once
#include <set>

#include "engine_script_support/engine/QNWorldController.h"

namespace kx::engine {

// Keeps the stack of world controllers. Only the one on top is shown and ticks.
class Director : public Table {
 public:
  explicit Director(Host3DEngine& engine) : m_engine(engine) {}

  void PushWorldController(const std::shared_ptr<QNWorldController>& controller);
  void PopWorldController();
  std::shared_ptr<QNWorldController> GetTopWorldController() const { return fromTop(0); }
  const TableRef& GetRunningWorldController() const { return m_stack; }  // the stack itself, the lowest first

 private:
  std::shared_ptr<QNWorldController> fromTop(std::size_t depth) const;
  bool holds(const std::shared_ptr<QNWorldController>& controller) const;
  void pauseForGood(const std::shared_ptr<QNWorldController>& top);
  void listen();

  Host3DEngine& m_engine;
  const TableRef m_stack = makeTable();
  std::set<std::shared_ptr<QNWorldController>> m_leaving;  // while they are paused by their pop
  bool m_listens = false;
};

// The director as scripts know it, with all that it says of the engine.
std::shared_ptr<Director> addDirector(Host3DEngine& engine);

}  // namespace kx::engine
