#include "engine_script_support/engine/Director.h"

#include <algorithm>

#include "engine_script_support/script/calls.h"
#include "engine_script_support/script/tablib.h"

namespace kx::engine {

std::shared_ptr<QNWorldController> Director::fromTop(std::size_t depth) const {
  const std::vector<Any>& stack = m_stack->items();
  return depth < stack.size() ? stack[stack.size() - 1 - depth].share<QNWorldController>() : nullptr;
}

bool Director::holds(const std::shared_ptr<QNWorldController>& controller) const {
  return tablib::indexof(*m_stack, controller).has_value();
}

// A hook may push and pop others, and its own controller too. Both calls therefore settle first which two controllers
// they mean, and only the one that is on top by then resumes.
void Director::PushWorldController(const std::shared_ptr<QNWorldController>& controller) {
  if (!controller) throw ScriptError("there is no world controller to push");
  listen();
  const std::shared_ptr<QNWorldController> below = GetTopWorldController();
  m_stack->set(m_stack->items().size() + 1, controller);
  m_engine.viewport->world = controller->GetWorld();
  controller->onStart();
  if (!holds(controller)) return;
  if (below) below->onPause();
  if (GetTopWorldController() == controller) controller->onResume();
}

// In this hook a controller may pop itself. It is on its way out then, and isn't asked again.
void Director::pauseForGood(const std::shared_ptr<QNWorldController>& top) {
  if (!m_leaving.insert(top).second) return;
  try {
    top->onPause();
  } catch (...) {  // it stays
    m_leaving.erase(top);
    throw;
  }
  m_leaving.erase(top);
}

void Director::PopWorldController() {
  const std::shared_ptr<QNWorldController> top = GetTopWorldController(), below = fromTop(1);
  if (!top) return;
  pauseForGood(top);
  if (!holds(top)) return;
  m_engine.deleteWorld(top->GetWorld());
  std::vector<Any> stack = m_stack->items();
  if (const auto last = std::find(stack.rbegin(), stack.rend(), Any(top)); last != stack.rend())
    stack.erase(std::next(last).base());
  m_stack->setItems(std::move(stack));
  if (below && GetTopWorldController() == below) {
    m_engine.viewport->world = below->GetWorld();
    below->onResume();
  }
  m_engine.events->removeByTarget(top);
  top->onEnd();
}

void Director::listen() {
  if (m_listens) return;
  m_listens = true;
  const auto listener = std::make_shared<EventListener>(m_engine.globals->get("DataEventListener").share<Table>());
  listener->on(Tick, [director = weak_from_this()](const Any&, const Any&) {
    const auto self = std::static_pointer_cast<Director>(director.lock());
    const auto top = self ? self->GetTopWorldController() : nullptr;
    if (!top) return;
    const Any scripted = top->get("__tick__");
    if (scripted.isNil()) return top->tick();
    call(scripted, std::array<Any, 1>{top});
  });
  m_engine.events->add(listener);
}

}  // namespace kx::engine
